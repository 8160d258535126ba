#pragma once
#include "cosmetics/OptionFamily.hpp"

/// What burns round a power shot. The ball asks for the chosen rows itself.
class FireballEffectsManager_Script : public OptionFamily {
public:
    static inline Instance<FireballEffectsManager_Script> instance;
    FireballEffectsManager_Script();

    void Klik_Open() override;
    void Toggle(int index) override;   ///< two at most: a third one takes the place of both
    void Klik_Tester_Fireball();       ///< each press shoots the next one

private:
    int fireballIndex = 0;
};
