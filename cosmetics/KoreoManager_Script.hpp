#pragma once
#include "engine/core.hpp"

struct Bitmap;

/// What the supporters show on the four stands.
class KoreoManager_Script : public Component {
public:
    static inline Instance<KoreoManager_Script> instance;

    // ---- whose pictures the stands hold
    void LoadForGame() {}   ///< those of the match that begins
    void LoadOnStartGame() {}
    void LoadOnBabakPertama() {}   ///< each team's behind the goal it defends
    void LoadOnBabakKedua() {}
    void LoadOnKitaMenang() {}   ///< one team's on all four
    void LoadOnLawanMenang() {}
    void ResetLoadState() {}   ///< the next load is done in any case

    // ---- their motion
    void Klik_Animate() {}             ///< starts it, or ends it when it runs
    void Klik_Animate_OnStartup() {}   ///< three times as fast
    void StopKoreoForce() { isAnimateLogo = false; }
    bool isAnimateLogo = false;   ///< it runs
    int koreoAnimateStep = 0;     ///< 2: the preview has been seen

    // ---- the player's own pictures: front, back, left, right
    void Klik_Open() {}
    void Klik_Preview() {}
    void SaveLogoDepan(const Bitmap& texture);
    void SaveLogoBelakang(const Bitmap& texture);
    void SaveLogoKiri(const Bitmap& texture);
    void SaveLogoKanan(const Bitmap& texture);
};
