#pragma once
#include "cosmetics/OptionFamily.hpp"

/// How a man celebrates or mourns his attempt in a shoot-out or a challenge.
class CelebrationManager_Script : public OptionFamily {
public:
    static inline Instance<CelebrationManager_Script> instance;
    CelebrationManager_Script() : OptionFamily("Keep Spirit - Mode") {}

    std::string getAnimasiSukses() const { return chance.odds(0.5f) ? "mx_celebrate_semangat2" : "3D_yess"; }
    std::string challengeAnimasiGagal = "nyesel_gol_gagal";                ///< after a miss
    std::string challengeAnimasiResultGagalEnd = "duduk_lemas_merenung";   ///< after a lost challenge
};
