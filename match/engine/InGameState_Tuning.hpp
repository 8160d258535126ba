#pragma once
#include <array>
#include <string_view>

#include "engine/core.hpp"
#include "match/engine/MatchBasics.hpp"

/// Numbers on the match controller by which the men run, turn and change their clips.
struct MovementTuning {
    float runFactor = 5, runFactorLain = 5;                                    ///< m/s of a run
    float runFactorCaseControlling = 0.02f;                                    ///< what the user's carrier gains
    float test_running_speed = 0.96f;                                          ///< on all running
    float TimeToRunningNormal_v2 = 3, TimeToRunningNormal_AsOwner_v2 = 2.5f;   ///< s to full speed; with the ball
    float kecepatanBlendIddle = 5,
          kecepatanBlendRunning = 3;   ///< places of the blend a second: to standing, to running
    bool animatorBlendFast = true;
    float paramPengaliAdderFast = 5, paramPengaliAdderNew = 5;     ///< how fast standing poses change
    float isAnimateSlowSpeed = 1.02f, isAnimateFastSpeed = 8.2f;   ///< the same for slow and for quick men
    float timeToWaitPeralihanAnimator = 0.25f;                     ///< s that the referee stands between two clips
    float isOnPeralihanRingan_DiemDuluDurationMax_v2 = 3;          ///< s that a chaser waits before he goes in

    float LookAtSpeed = 11, LookAtSpeed_v4 = 10;   ///< how fast he turns
    int isOnLookAtAnimated_Tipe = 1;               ///< which way of turning with a clip
    float isOnLookAtAnimated_NormMaxPrediksi = 15;
    bool ENABLE_SMOOTHING_OWNER_v2 = true;   ///< the carrier turns gradually
    float arahMundurSelisihZBola_v2 = 2,
          arahMundurSelisihXBola_v2 = 2;   ///< m from the ball beyond which he backs away

    float sizePemainInitial = 1;
    float posisiNamaPemainAdderX = -5;   ///< units by which a name stands beside its head

    // ---- whose lines developers see; -1 nobody's
    int isDebugSpeficicPlayerNo = -1, isDebugLookAt_No = -1, no_WatchStateAnimation = -1;
    int DEBUG_PARAM_SET_PLAYER_NO_v2 = -1, isDebugRunningBlendOnAnomaliNo_v2 = 8;
    std::string_view ANIMATOR_DEBUG_TAG = tags::kPlayerKita, ANIMATOR_DEBUG_TAG_LAWAN = tags::kPlayerLawan;

    // ---- switches, all off in the game
    bool isEnableSmoothLookAt = false;               ///< turns are asked for in one frame and made over the next ones
    bool ENABLE_LOOK_AT_ALL_DIRECT = false;          ///< none is eased, not even near the ball
    bool inTestGerakan = false;                      ///< the men do nothing
    int test_pergerakan_pemain = 0;                  ///< not 0: they only run at the other goal
    bool isDebugSpeficicPlayerKita = false;          ///< and he is of the user's team
    bool isPlayerKita_WatchStateAnimation = false;   ///< the team of no_WatchStateAnimation
    bool isDebugLookAt = false, isDebugLookAtDekat = false, isDebugOnLookAnimated = false;   ///< lines on turns
    bool isDebugValidationTarget = false;
    bool isDebugPeralihan = false, isDebugRunningBlendOnAnomali = false;   ///< on the way through the hub
    bool ANIMATOR_DEBUG = false;                                           ///< on the clips of one man
    int ANIMATOR_DEBUG_NO = 0;                                             ///< his number
    bool ANIMATOR_ASSIST_PENERIMA_DEBUG = false,
         DEBUG_ANIMATOR_OWNER_DKK = false;   ///< of receivers, of those at the ball
};

/// Numbers on the match controller for passes, shots and tackles.
struct KickTuning {
    float multiplierPassLawan_v2 = 1.05f;                                            ///< on the computer's passes
    float power_multiplier_adder_kita = 0.2f, power_multiplier_adder_lawan = 0.2f;   ///< added to a shot's power
    float test_shooting_max_passYDist = 10;                                          ///< most lift of a shot
    /// Power of a shot that was aimed by a drag, by the drag's length.
    std::array<float, 11> arrMultiplierDrag{5.5f, 5, 4.7f, 4.5f, 3.7f, 3.5f, 3.2f, 2.5f, 2, 1, 0.2f};
    std::array<float, 4> arrJarakZ{15, 25, 35, 45};   ///< m from the goal at which test shots are struck
    /// m beside the goal's middle that shots aim at.
    std::array<float, 9> xRandom{-1, 1, -2, 2.5f, -2.5f, 2.3f, -2.7f, 2.7f, 0};

    // ---- curled shots
    float passYDist_Banana_v2 = 7;   ///< their lift
    float power_banana_start = 1;
    float banana_sudut_belok_challenge_v3 = 3.5f;         ///< how much they bend in a challenge
    float banana_adder_z_v2 = 3, banana_adder_x = 4.5f;   ///< m by which they are aimed past their target

    float TacklePowerEfek_v4 = 600;   ///< N with which a tackle pokes the ball
};
