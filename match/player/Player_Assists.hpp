#pragma once
#include <cstdint>
#include <string>

#include "engine/core.hpp"

class Player_Script;

/// Fields of a player: his part in an assist, as receiver or (with those of the frame's overlays) as passer.
struct PlayerAssists {
    // ---- the passer
    Ref<Player_Script> isOnAssistPengumpan_AssistPenerima;   ///< his receiver
    bool isOnAssistKickCorner_AsPengumpan = false;           ///< he may kick further, as from a corner
    bool isAssistStopAtas = true;                            ///< a ball to be stopped is played high

    // ---- the receiver
    bool isOnAssistPenerima = false;
    int penerimaStep = 0;                     ///< 0 he takes his place and waits, 1 his clip runs, 2 the ball is played
    float isOnAssistPenerimaDurasi = 0;       ///< s in the role
    bool isOnAssistPenerimaByTouch = false;   ///< the ball has touched him: that counts as met
    bool isOnAssistSasaran_CornerKick = false;   ///< the target of a corner, with the marker over him
    float assistTimeoutAsOwnerThen = 0;          ///< s that a slow free ball has lain near him
    float timeToNextTouchPenerima = 0;
    bool timeToNextTouchPenerimaValid = false;

    // ---- taking his place
    bool penerimaMode_Lari = false;   ///< he first runs to a free spot
    int penerimaMode_LariStep = 0;
    Vec3 penerimaMode_LariLokasi;
    bool isOnAssistPenerima_MoveOrigin = false;               ///< forwards or backwards is still to be decided
    bool isOnAssistPenerima_MoveOriginArahBelakang = false;   ///< backwards, with the ball in view
    Vec3 isOnAssistPenerima_MoveOriginPosisi;                 ///< where the role began
    bool isOnAssistPenerima_NyampeDekat = false;              ///< for a volley he has turned towards that place

    // ---- timing the ball: how fast it slows down, from two samples on the last part of its way
    int isAkselerasi_CountStep = 0;                     ///< samples taken; 3: the value is known
    SquaredDistance isAkselerasi_DistanceTotal;         ///< to the ball at the start
    SquaredDistance isAkselerasi_DistanceMid;           ///< 0.7 of that way
    float isAkselerasi_v0 = 0, isAkselerasi_v1 = 0;     ///< m/s
    int64_t isAkselerasi_t0 = 0, isAkselerasi_t1 = 0;   ///< ms
    Vec3 isAkselerasi_Pos0, isAkselerasi_Pos1;
    float isAkselerasi_Value = 0;                                     ///< m/s², below 0 when it slows
    bool isTimeToShootVolley = false, isTimeToShootBicycle = false;   ///< it arrives within the clip's wind-up
    bool isOnAssistPenerimaCheckPrediksi = false;   ///< where it will pass him is still to be predicted
    Vec3 isOnAssistPenerimaCheckPrediksiPosisi;     ///< zero: nowhere near

    // ---- meeting it
    double meetsBallAt_s = 0;                            ///< by the game's clock; 0: it is not known
    Vec3 meetsBallAt, meetsBallFrom, meetsBallFacing;    ///< the ball's place then, his own, and his direction
    bool assistPenerimaDoneAnimasi = false;              ///< the clip is over, or the ball is stopped
    bool isAssistBolaSudahPernahJarakTerdekat = false;   ///< it has come close during the clip
    float timeToRetry = 0;                               ///< s since the clip was last asked for
    float timeToReleaseFromAssist = 0;                   ///< s since the ball or the clip has gone
    bool isResetSpeedOnStopBola = false;                 ///< the ball is still to be stopped dead
    Vec3 isResetSpeedOnStopBolaPosisi;                   ///< where that was

    // ---- stop and shoot
    int stopAndShootStep = 0;   ///< 0 deciding, 1 the clip starts, 2 it runs, 3 shot
    int stopAndShootStepAnimTrial = 0;
    float normTimeStopAndShoot = 0;                              ///< of the clip
    std::string actionTacklingGawangAnimResult = "kick_keras";   ///< the clip
    bool stopAndShoot_ReAssist = false;                          ///< he is too far from the goal to shoot
    Ref<Player_Script> stopAndShoot_ReAssist_Penerima;           ///< so he passes on to him
    bool stopAndShoot_RunCloser = false;                         ///< or, with nobody ahead, runs on
};
