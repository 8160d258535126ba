#pragma once
#include <string>

#include "engine/core.hpp"

class Surface;

/// Fields of the match controller: the champions' podium.
struct MatchPodium {
    int animateSelebrasiPanggungStep = 0;          ///< 0 set-up, 1 effects, 2 the camera circles, 3 waits for the user
    float animateSelebrasiTimeChange = 0;          ///< s in this step
    int animateSelebrasiPanggungStepAnimasi = 0;   ///< the men give thanks (0), celebrate (1), beat their chests (2)
    Ref<Object> endGameTujuanAwal, endGameTujuanAkhir;   ///< the way off the pitch: its first point, the tunnel
    Ref<Object> btnSkipCelebrationPodium;
    Ref<Object> podiumTrophy;                                  ///< lies on it, and is lifted, when a title has been won
    Ref<Surface> matPodiumTexture;                             ///< its front, which shows the champions
    std::string filenamePodiumTexture = "podium_winner.png";   ///< where that picture is kept
};
