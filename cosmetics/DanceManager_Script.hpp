#pragma once
#include "engine/core.hpp"

/// How the team dances after a goal: the player's choices for each competition.
class DanceManager_Script : public Component {
public:
    static inline Instance<DanceManager_Script> instance;
    void Load(int /*gameId*/) {}
};
