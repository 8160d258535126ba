#pragma once
#include <array>
#include <string>

#include "engine/core.hpp"
#include "match/engine/MatchBasics.hpp"

class Player_Script;

/// Fields of a player: the pass or shot that he is about to play.
struct PlayerKicks {
    // ---- passes
    Vec3 sasaranPassingTouch = kNoPoint;   ///< where the user has tapped for it
    bool isOnTikiTaka_JumpHigh = false;    ///< a computer's man lobs his passes
    int passingOnAreaSendiriCounter = 0;   ///< his choices of a receiver in the first ten minutes
    int targetPassingSourceType = 0;       ///< all of them
    bool isAfterGoalKicker = false;        ///< he takes the kick-off after a goal

    // ---- shots
    std::string animasiShooting = "3D_shot";
    Vec3 goalTarget;                        ///< the aim, fixed while the clip winds up
    Vec3 curlComesInAt = kNoPoint;          ///< the place in the goal that his curled shot is meant for
    bool shootByDrag = false;               ///< the shot is steered by a drag
    int shootLawanIterator = 0;             ///< shots of a computer's man: every fifth one is curled
    float timeOnRestingAfterShooting = 0;   ///< s in RESTING_AFTER_SHOOT
    int counterOnRestingAfterShooting = 0;
};

/// Fields of a player: gathering a loose ball and carrying it for a moment, the "light transition".
struct PlayerGathering {
    bool isOnPeralihanRingan = false;                                   ///< it runs, in place of his state
    std::string isOnPeralihanRinganAnimasi = "3D_tackle_ringan_kiri";   ///< the touch clip
    int isOnPeralihanRinganTrial = 0;                                   ///< its replays
    bool isOnPeralihanRinganLari = false;                               ///< a computer's man has shot out of it
    bool isOnPeralihanRingan_Owned = false;                             ///< he has run on to the ball
    float isOnPeralihanRingan_OwnedDuration = 0;                        ///< s since
    bool lokasiAmanOnPeralihan_Captured = false;                        ///< he has chosen a free spot to take it to
    Vec3 lokasiAmanOnPeralihan_Posisi = kNoPoint;

    // ---- carrying it towards the goal
    bool isOnPeralihanRingan_Pasca = false;
    float isOnPeralihanRingan_PascaDuration = 0;                     ///< s
    Vec3 arahPeralihanBase, arahPeralihanAwal, arahPeralihanAkhir;   ///< where he began, 50 m ahead of that, the goal
    bool arahPeralihanBelokanCheck = false;                          ///< whether he needs a turn is still to be asked
    bool arahPeralihanBelokanGaya = false;                           ///< he turns with a clip
    std::string arahPeralihanBelokanAnimasi;
    int arahPeralihanBelokanGayaStep = 0;          ///< 0 the clip, 1 a pause after it
    float arahPeralihanBelokanRetryDuration = 0;   ///< s that the clip has failed to play
    float arahPeralihanBelokanGayaIddle = 0;       ///< s in that pause, over the whole match: only his first is long
};

/// Fields of a player: which tackle he makes, and small helpers of his runs.
struct PlayerChoices {
    static constexpr std::array<const char*, 2> tackleAnimasiArr_v2{"mx_tackle_new", "sliding_depan_"};
    int tackleAnimasiSelected = 0;         ///< 0 standing, 1 sliding
    bool arahTackleViaGeserKiri = false;   ///< the slide goes to the left

    // ---- the box round his home spot: within it the spot need not move
    float xStart = 0, xEnd = 0, zStart = 0, zEnd = 0;
    float boundPadding = 2, adjustPadding = 0;   ///< m: half its size; how far it runs ahead of a point that pushes it
    Vec3 posisiLastAdjust;                       ///< the last such point
};
