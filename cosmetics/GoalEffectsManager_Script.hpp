#pragma once
#include "engine/core.hpp"

/// What flies over the goal when one falls: the player's choices for each competition.
class GoalEffectsManager_Script : public Component {
public:
    static inline Instance<GoalEffectsManager_Script> instance;
    void Load(int /*gameId*/) {}
};
