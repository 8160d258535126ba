#pragma once
#include "engine/core.hpp"

/// How hard the computer plays. It follows score and clock, and starts anew with each match.
struct MatchDifficulty {
    int levelOfRevengeLawan = 0;   ///< the user's lead at the last goal; 4 from minute 25 of a half to the next goal
    int tingkatKesulitan = 0;      ///< 1 while the user has scored and is less than two behind
};

/// What ball and keepers note during play.
struct MatchBall {
    float isShootBananaDuration = 0;    ///< s since the curled shot was struck
    float timeToMatikanSementara = 0;   ///< s left of the mark "the ball has just been released",
    Vec3 matikanSementaraPosisi;        ///< and where that was
    Vec3 posisiKiperPassHand;           ///< where a keeper began his throw
    bool isKiperUseLogic = false;       ///< in skill challenges: the keeper predicts this shot
};

/// Numbers of the carried ball, the curled shot and the keepers.
struct MatchBallTuning {
    float movementBolaAnimateStay = 1.2f;                                 ///< m before a carrier who stands
    float movementBolaAnimateMin = 0.9f, movementBolaAnimateMax = 1.6f;   ///< before one who runs
    float test_ownere_bola_forward_pengali_incrementer = 2;               ///< m/s at which that gap grows
    float test_ownere_bola_forward_pengali_reducer = 0.4f;                ///< and shrinks
    bool DISABLE_SERANGAN_KITA = false, DISABLE_SERANGAN_LAWAN = false;   ///< that side gets no active man
    float TACKLE_DELAY_BETWEEN_v2 = 0.5f;   ///< s between two presses of the tackle button

    float banana_kick_start = 0.7f, banana_kick_end = 1;               ///< shares of its way in which a shot bends
    float test_kiper_banana_start = 0.7f, test_kiper_banana_end = 1;   ///< the same in the keeper's challenge
    float banana_max_height_v4 = 2.8f;                                 ///< from this height its lift fades
    float banana_min_arah_bawah_decrease_v2 = -0.11f;                  ///< to this
    float banana_perlambatan_tanah = 0.99f;                            ///< of its speed is left after a low frame

    SquaredDistance kiperJumpDistanceMinm_v2 = 0.4_m;   ///< he slides at a ball that near
    float kiperJumpArahOffset = 0.15f;                  ///< m before the carrier at which he aims
    SquaredDistance KiperShortTriggerMinima_v2 = 15_m,
                    KiperShortTriggerMaxima_v2 = 35_m;   ///< shots for the long zones
    float kecepatanKepiting = 1.7f;                      ///< m/s of his pacing before a penalty
    Ref<Object> sasaranShootingPrediksi;                 ///< where he expects the shot

    bool isDebugOwnershipSphere = false, isDebugCollider = false, isTraceBananaKick = false;
    bool isDebugGameplay = false;
    bool isEnableDebug = false;           ///< men print their debug lines
    bool isDebugSpeficicPlayer = false;   ///< only one of them does
    bool terpaksaArahBola = false;        ///< who backs off always faces the carrier
    bool isDebugKiperKita =
        false;   ///< whose lines are printed when only one man's are: the user's keeper or the other
};
