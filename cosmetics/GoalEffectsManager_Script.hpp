#pragma once
#include "cosmetics/OptionFamily.hpp"

/// What flies over the goal when one falls.
class GoalEffectsManager_Script : public OptionFamily {
public:
    static inline Instance<GoalEffectsManager_Script> instance;
    GoalEffectsManager_Script() : OptionFamily("BIG EXPLOSION") {}

    int goalEffect = 0;   ///< the row for the next goal; 14 sinks the frame, 16 shows nothing
};
