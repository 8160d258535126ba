#pragma once
#include "cosmetics/OptionFamily.hpp"

/// What flies over the goal when one falls.
class GoalEffectsManager_Script : public OptionFamily {
public:
    static inline Instance<GoalEffectsManager_Script> instance;
    GoalEffectsManager_Script();
    void Klik_Test_Explosion();   ///< each press the next one

    int goalEffect = 1;   ///< the row for the next goal; 14 sinks the frame, 16 shows nothing

private:
    void ApplyToGame() override;
    int goalEffectCounter = 0;
};
