#pragma once
#include "engine/core.hpp"

/// How a scorer celebrates: the player's choices for each competition.
class CelebrationManager_Script : public Component {
public:
    static inline Instance<CelebrationManager_Script> instance;
    void Load(int /*gameId*/) {}
};
