#pragma once
#include <cstdint>
#include <string>

#include "engine/core.hpp"

class Player_Script;

/// The clocks and flags that a player's frame keeps for everybody. Times are s of game time.
struct PlayerFrame {
    float MAX_RUN_BEFORE_PASSING = 1;   ///< s that he runs with a won ball before he may pass; the controller draws it
    // ---- after a shot
    bool isWaitingAfterShoot = false;
    std::string isWaitingAfterShoot_LastState;   ///< the shot's clip
    float isWaitingAfterShootDuration = 0;
    int shootingKitaTrial = 0;   ///< tries of the shot's clip; 0 outside SHOOTING

    // ---- being chosen and taking the ball
    float timeToBeSelectable = 1;          ///< counts down in play
    bool temporallyUnselectable = true;    ///< he cannot become his team's active player until that is below 0
    float timeToAmbilBolaAgain = 0;        ///< since he could last take the ball
    bool isBelumCollideSaatDekat = true;   ///< his colliders may pulse once when he nears a slow free ball
    bool enableColliderLater = false;      ///< his colliders are off for a while
    float enableColliderLaterTime = 0;     ///< and have been for so long

    // ---- as the carrier
    float timeOnRunningTerus = 0;       ///< running without a break
    float timeToRunBeforePassing = 0;   ///< counts down in play
    float specialSprintNew = 0;         ///< above 0: the user's sprint; 0 outside CONTROLLING

    // ---- tackling
    bool tackleAllowed = true;
    float tackleDelayBetween = 0;        ///< until it is allowed again
    int actionTackleAndShootStep = 0;    ///< 0 outside TACKLE_AND_SHOOT
    float timeToNextSlidingOnRest = 0;   ///< until a resting defender of the computer's may slide again
    bool prevIsStoleGuard = false;       ///< he has just stood guard before the carrier
    float prevIsStoleGuardTime = 0;      ///< and that counts for so much longer

    // ---- meeting a pass
    Ref<Player_Script> sasaranPassingByTouchTarget;   ///< he himself, while he runs for a tapped pass
    Ref<Player_Script> sasaranPassingByTouchSumber;   ///< who plays it
    Vec3 sasaranPassingByTouchPosition;               ///< where to; zero: nowhere
    float timeToWaitLawanJemputAssist = 0;            ///< in LAWAN_JEMPUT_BOLA_ASSIST
    Vec3 lawanJumputBolaAssistTarget;                 ///< where he meets it then

    // ---- ages of what the decisions have worked out
    float originValidatedElapsed = 0;                             ///< of the home spot
    float targetControllingElapsed = 0, targetStoleElapsed = 0;   ///< of the user's and the computer's chase target
    float timeToAdjustBoundExtra = 0;                             ///< of the box round his home
    float timeToUpdateTargetKejarKitaValidate = 0;                ///< counts down

    bool isUpdateOnKiperEvent = false;     ///< he is on his way home because a keeper holds the ball
    bool isTimeToDecreasePower = false;    ///< this quarter of an hour is about to tire him
    bool playerLogicOffResponse = false;   ///< he has come to rest since the players' logic was switched off
};

/// The one who takes a kick-off, and the one beside him.
struct PlayerKickOff {
    bool isOnKickOffPosition = false;                     ///< he is one of the two
    Ref<Player_Script> isAfterGoalKickerTarget;           ///< the taker's receiver
    int noTargetKitaKickOff = -1;                         ///< and that man's number
    bool isAfterKickOffer_ColliderTrick = false;          ///< he has just kicked off: his colliders stay off for 4 s
    int64_t isAfterKickOffer_ColliderTrick_Started = 0;   ///< ms since the start
};

/// The passer of an assist.
struct PlayerAssistPasser {
    bool isOnAssistPengumpan = false;
    int pengumpanStep = 0;                                   ///< 0 winds up, 1 waits for the clip's kick, 2 has kicked
    int trialPengumpan = 0;                                  ///< starts of the kick's clip
    float trialPengumpanDelay = 0;                           ///< s since the last one
    float timeOnAssistPengumpan = 0;                         ///< s in step 1
    float isTimeToStopAsPengumpanSementara = 0;              ///< s in step 2
    std::string isOnAssistPengumpanAnimasi = "kick_keras";   ///< the clip of this kick
    std::string isOnAssistPengumpanAnimasi_Hard = "kick_keras";        ///< for a long one
    std::string isOnAssistPengumpanAnimasi_Santuy = "3D_short_pass";   ///< for a short one
    bool umpanMode_Lari = true;                                        ///< he first runs to a free spot
    Vec3 umpanMode_LariLokasi;                                         ///< that spot
    Vec3 posisiPrePassResult;                                          ///< where the pass goes; zero: not known yet
};

/// Where the states off the ball lead him.
struct PlayerErrands {
    Vec3 backPosition;          ///< MOVE_BACK: his spot for the set piece
    Vec3 taka_position;         ///< MOVE_TIKI_TAKA; zero: none
    int taka_lawan_no = 0;      ///< MOVE_TIKI_TAKA_LAWAN: which of the four spots
    Vec3 taka_position_lawan;   ///< and where that is now
};

/// GOL_CELEBRATE.
struct PlayerGoalJoy {
    int GolCelebrationStepLocal = 0;   ///< 0 runs to his spot, 1 is there
    int GolCelebrationWaitDone = 0;    ///< the clip at the spot: 0 not asked for, 1 asked for once, 2 done with
    float timeToCelebGolRunning = 0;   ///< s since he set off
    float timeToAnimateWait = 0;       ///< s that the clip at the spot has played
    Vec3 posLihatCelebrate;            ///< he faces it in the dance; zero: not chosen yet
    bool goalerPindahTempat = false;   ///< the scorer has shown his trick and runs on
    bool isPilihAnimasiDone = false;   ///< the scorer has drawn his clip for the spot
    int goalerAnimTrial = 0;           ///< times that his trick had to be asked for again
    float goalerAnimTrialDelay = 0;    ///< s since it last was
};

/// His reaction in a special scene.
struct PlayerReaction {
    static constexpr int kEventMissed = 100, kEventGoal = 200;
    bool isOnSceneKhususPlayer = false;   ///< the scene is his
    int sceneKhususPlayerState = 0;       ///< its step
    int sceneKhususPeristiwa = 0;         ///< what he reacts to: kEvent...
    std::string sceneKhususAnimasi;       ///< with this clip
};

/// Measured at each physics step in play, else every 0.1 s.
struct PlayerDistances {
    SquaredDistance distanceToBola = 1_m;
    SquaredDistance distanceToOrigin = 100_m;   ///< initialPosition
    SquaredDistance distanceToPathBlocking;     ///< the first mark of his side's blocking path
    SquaredDistance distanceToMoncongOwner;     ///< the point ahead of the carrier, else where he sees the ball come to
    SquaredDistance distanceToGawangLawan = 100_m, distanceToGawangSendiri = 100_m;   ///< the goal he attacks, his own
    SquaredDistance distanceToKiperLawan = 100_m, distanceToKiperSendiri = 100_m;     ///< their keepers
    float distanceToBolaX = 0, distanceToBolaZ = 0;                                   ///< m across and along
    float distanceToBolaLiner = 0, distanceToBolaLinerSum = 0;   ///< the larger of those two, their sum

    float timeToUpdateDistance = 0;   ///< s since they were measured
    float lastKnownZReported = 0;     ///< where he last told the offside line that he stands
};
