#pragma once
#include "cosmetics/OptionFamily.hpp"

/// How a team dances after a goal.
class DanceManager_Script : public OptionFamily {
public:
    static inline Instance<DanceManager_Script> instance;
    DanceManager_Script() : OptionFamily("Capoeira Dance") {}

    std::string selectedDanceAnimasi_v2 = "sujud_new";                ///< the clip of the user's team
    std::string selectedDanceAnimasiLawanNew = "breakdance_freeze";   ///< the last one of the computer's
    const std::string& getDanceAnimasiLawan() { return selectedDanceAnimasiLawanNew; }
};
