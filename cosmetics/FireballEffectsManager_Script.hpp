#pragma once
#include <set>

#include "cosmetics/OptionFamily.hpp"

/// What a power shot trails behind it.
class FireballEffectsManager_Script : public OptionFamily {
public:
    static inline Instance<FireballEffectsManager_Script> instance;
    FireballEffectsManager_Script() : OptionFamily("Red Fireball") {}

    std::set<int> mapActiveData{0, 1};   ///< the chosen rows, two at most: the ball's effects stand in the same order
};
