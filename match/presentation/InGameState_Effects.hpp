#pragma once
#include <string>

#include "engine/core.hpp"

class Effect;

/// Fields of the match controller: particles in the stadium, and what strikes a goal frame.
struct MatchEffects {
    Ref<Effect> particlesSampingDepan, particlesSampingBelakang;        ///< glitter along the near and the far stand
    Ref<Effect> particlesKita, particlesLawan;                          ///< behind the goals
    Ref<Effect> explodeStarNew, explodePetirNew, explodeBunuhDiriNew;   ///< goal scored, conceded, own goal
    Ref<Effect> particle;                                               ///< the one of these that burst last
    Ref<Object> kembangApiKita, kembangApiLawan;                        ///< fireworks, five bursts each
    Ref<Object> efekKameraSplash;                                       ///< photographers' flashes on all four sides
    Ref<Object> kerlapKerlipAtasKepala;                                 ///< sparkle over a man's head
    bool enableKerlapKerlip = false;

    // The three goal bursts throw a picture: one of the user's own in turn, else these.
    Ref<Effect> matParticleGol, matParticleKeGolAn, matParticleGolBunuhDiri;
    std::string particleGolDefault, particleKeGolAnDefault, particleGolBunuhDiriDefault;
    int particleCounterGol = -1, particleCounterKeGolAn = -1, particleCounterGolBunuhDiri = -1;
    Ref<Effect> particleGolMaterial;
    std::string particleGolTextureCustom;

    Ref<Object> waterGuyuran;          ///< gushes while a goal sinks
    Ref<Object> popupTenggelamkan;     ///< the sign for it on the screen
    int goalFramesRestored = 0;        ///< counts up to end whatever strikes a frame at that moment
    bool isGoalFramePreview = false;   ///< it is only shown for the settings, while the match stands still
    float GoalFrameDelta() const { return isGoalFramePreview ? Clock::realDelta : Clock::delta; }

    bool isOnEndGame = false;   ///< the men show how the match went
};
