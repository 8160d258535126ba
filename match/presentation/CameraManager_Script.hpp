#pragma once
#include "engine/core.hpp"

/// The cameras of the match.
class CameraManager_Script : public Component {
public:
    static inline Instance<CameraManager_Script> instance;
    void RestartMain() {}
};
