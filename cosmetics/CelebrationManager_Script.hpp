#pragma once
#include "cosmetics/OptionFamily.hpp"

/// How a man celebrates or mourns his attempt in a shoot-out or a challenge.
class CelebrationManager_Script : public OptionFamily {
public:
    static inline Instance<CelebrationManager_Script> instance;
    CelebrationManager_Script();

    void Load(int gameId) override;   ///< in a challenge only one can be chosen
    void Toggle(int index) override;
    std::string getAnimasiSukses() const;   ///< any of the chosen clips
    void Klik_Tester_Dance() { TestNextClip(); }

    std::string challengeAnimasiGagal = "nyesel_gol_gagal";                ///< after a miss
    std::string challengeAnimasiResultGagalEnd = "duduk_lemas_merenung";   ///< after a lost challenge
    std::vector<int> listAktif;                                            ///< the rows chosen at the last Load

private:
    void ApplyToGame() override;
};
