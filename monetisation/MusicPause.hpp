#pragma once
#include "engine/core.hpp"

/// The game's music waits while this object is on: for windows that have a sound of their own.
class MusicPause : public Component {
public:
    void onUpdate() override;
    void onDisable() override;

private:
    bool paused = false;
};
