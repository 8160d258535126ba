#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "engine/core.hpp"
#include "match/engine/MatchBasics.hpp"

class BubbleExpreso;

/// Fields of a player: what floats over his head or lies at his feet.
struct PlayerLabels {
    std::string playerNameLast;                  ///< what SetPlayerName last wrote
    Ref<BubbleExpreso> bubbleTop, bubbleKanan;   ///< above his head, to the right of it
    Ref<BubbleExpreso> bubbleSelected;           ///< the one in use
    bool isShowExpresso = false;                 ///< it follows his head
    bool callsForPass = false;                   ///< in that bubble
    float durationExpresso = 0;                  ///< s that it has
    bool isShowKerlapKerlip = false;             ///< the sparkle is over him
    Ref<Object> manualMoveDragCircle;            ///< says that he can be dragged
    bool signal_circle_state = false;            ///< it is shown
    Run showingBubble, showingSparkle;
};

/// The clips that celebrations are drawn from.
struct PlayerCelebrationClips {
    /// How a scorer begins.
    static constexpr std::array<const char*, 11> GolCelebStyleCelebrationPreArr{
        "salto_nemplok_tanah",          "nux_celeb_jumpover",           "action_taichi",
        "salto_nemplok_tanah",          "mx_celebrate_front_flip_jauh", "action_flying_fist_knee",
        "mx_celebrate_front_flip_jauh", "salto_nemplok_tanah",          "mx_celebrate_kick_putar",
        "mx2_atraksi_backflip_v2",      "action_flying_fist_knee"};
    static constexpr std::array<const char*, 11> GolCelebStyleDanceArr{
        "mx_dance_breakdance_gaya",  "celeb_dance_marvo", "mx_dance_samba_dangdut",
        "celeb_dance_menang_jantan", "mx_dance_chicken",  "mx_dance_silly_hadrik_molten",
        "celeb_dance_despacito",     "celeb_dance_kpop2", "celeb_dance_keren",
        "mx_dance_gangnam",          "celeb_dance_minang"};
    /// On the podium: first thanks, then joy.
    static constexpr std::array<const char*, 3> GolCelebStyleCelebrationWaitSpiritualMixedArr{
        "praying_2020_standard", "sujud_new", "praying_2020_standard"};
    static constexpr std::array<const char*, 12> GolCelebStyleCelebrationWaitOtherArr{
        "nuw_selebrasi_dengar", "clapping_2", "gaya_tough",         "3D_yess", "mx_celebrate_semangat2",
        "nuw_selebrasi_dengar", "clapping_4", "mx_celebrate_cheer", "hormat",  "mx_dansa_hore",
        "celeb_dada2",          "clapping_3"};
    static inline int GolCelebStyleCelebrationWaitTipe = -1;   ///< 0 to 2: how the scorer's team-mates wait for him

    static constexpr std::array<const char*, 2> bahagiaMassalAnimasiArr{"clapping_4", "mx_celebrate_cheer"};
    static constexpr std::array<const char*, 5> sedihMassalAnimasiArr{
        "iddle_kneel", "duduk_lemas_santai", "duduk_lemas_merenung", "duduk_lemas_bersila", "duduk_lemas_merenung"};
    static constexpr std::array<const char*, 4> arrAnimasiPemanasan{
        "pemanasan_0", "pemanasan_1", "pemanasan_2", "pemanasan_3"};
};

/// Fields of a player: joy, sorrow, waving and the ceremonies before and after a match.
struct PlayerExpressions {
    // ---- with the whole team; a step is 0 until the clip has been asked for
    bool bahagiaMassal = false, sedihMassal = false;   ///< happy, sad. Sorrow wins
    int bahagiaMassalStep = 0, sedihMassalStep = 0;
    std::string bahagiaMassalAnimasi, sedihMassalAnimasi;
    int trialSedihAnim = 0;   ///< replays of the sad clip, two in his life

    // ---- calling for the ball
    bool isOnWavingAnimasi = false;
    std::string animasiWave = "waving_single";
    float animasiWaveStart = 0;             ///< s since he began
    int isOnWavingAnimasi_BubbleStep = 0;   ///< 1 once he has called
    int64_t waveLastTime = 0;               ///< ms

    // ---- the opening
    Vec3 openingCeremonyOrigin = kNoPoint;       ///< his place in it
    bool isOpeningWalkingDone = false;           ///< he has reached the line-up
    int openingCeremonyShakehandStep = 0;        ///< 1 once the handshake was asked for
    float timeToRetryShakehand = 0;              ///< s since
    bool isOpening_GoOrigin_SudahRest = false;   ///< he has come to rest on his place for the kick-off
    int noPemanasan = 0;                         ///< his warm-up clip

    // ---- the end
    bool isOnEndGamePlayer = true;     ///< he has yet to leave the pitch
    int endGameFase = 0;               ///< END_GAME_FASE_PRE: waiting; then to the first point, to the last
    float timeToNextEndGameFase = 0;   ///< s waited
    int podiumSelebrasiAksiSyukur = 0, podiumSelebrasiAksiBebas = 0;   ///< his two clips on the podium

    float timeToWaitSceneKhususEndSebentar = 0;   ///< s in this step of his reaction to a goal or a miss
    bool isPlayAnimationModelChallenge = false;   ///< one look towards the far end is due
};
