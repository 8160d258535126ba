#pragma once
#include "engine/scene/component.hpp"

/// A stronger glow round the bright parts of the picture, for as long as it is switched on. The interface stays sharp.
class Bloom : public Component {
public:
    float strength = 1.4f;
    void onEnable() override;
    void onDisable() override;
};
