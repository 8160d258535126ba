#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "match/player/Player_State.hpp"

/// What he has asked of his animator. He is in the hub (the running blend), in a clip, or held on the way from one clip
/// through the hub to the next.
struct PlayerClips {
    std::string stateLastKnown;                ///< the state last asked for; "RunningBlend" in the hub
    std::string animationStatePrev;            ///< the state whose parameter was last set
    float animatorLastDuration = 0;            ///< s since the last clip was asked for
    int64_t stateLastKnownPassOrShoot = 0;     ///< ms since the start, when that was a pass or a shot
    bool isNormalizeAfterTransition = false;   ///< cleared while the animator is between two states
    std::string running_state = "running_30us";

    // ---- the hub
    bool RunningBlendOn = false;
    RUNNING_STATE RunningState = RUNNING_STATE::IDDLE;
    RUNNING_STATE RunningBlendLastState = RUNNING_STATE::NONE;   ///< of the request before
    float RunningSpeedCurrent = 0;                ///< its position: -1 guard, 0 idle, 1 walk, 3.5 run, 4.5 sprint
    float legsBlend = 0;                          ///< what his legs show of that
    int framesStanding = 0;                       ///< in which nothing has moved him
    Vec3 legsPlace;                               ///< where they last carried him
    float groundSpeed = 0;                        ///< m/s, of his last frame
    float speedAdderKonon = 0.5f;                 ///< raises every limit of that
    float timeToRunningNormal = 0;                ///< s of running without a break
    bool timeToRunningNormalValidSprint = true;   ///< long enough for a sprint
    static constexpr SquaredDistance kNoSlowingDown = 100_m;
    SquaredDistance distanceToRunningBlend;   ///< to where he runs, near which he slows down
    float pengaliBlendRunning = 1;            ///< by this factor

    // ---- parameters: at most one is on
    std::string paramAnimatorKey_Last;
    bool paramAnimatorVal_Last = false;
    std::vector<std::string> mapStateParamsActively;   ///< those that are on
    bool validateAnimatorParam = false;                ///< a clip's is on until the clip plays
    float validateAnimatorParamDuration = 0;           ///< s since it was set

    // ---- the hold between two clips
    bool isOnPeralihanStateAnimator = false;
    std::string isOnPeralihanStateAnimator_NextState;

    // ---- what comes back after a turning clip
    bool isPlayAnimatorLookAt_BlendOn = false;
    std::string isPlayAnimatorLookAt_LastState;
    RUNNING_STATE isPlayAnimatorLookAt_BlendState = RUNNING_STATE::NONE;
};

/// Easing four floats of the animator to a wanted pose before a state is played. No rule asks for it: it is switched on
/// from the scene or the test channel. The poses lie in two planes, 0 of guard and running, 1 of idles.
struct PlayerPoseBlend {
    bool paramAdjust = false;   ///< it runs, in place of his frame; he cannot be robbed meanwhile
    int paramLokasiCurrent = 0, paramLokasiTarget = 0;   ///< the plane; a current -1 takes the target at once
    float paramPGuard = 0, paramPRunning = 0, paramPGuardTarget = 0, paramPRunningTarget = 0;
    float paramIddleX = 0, paramIddleY = 0, paramIddleXTarget = 0, paramIddleYTarget = 0;
    Vec2 paramLokasiNolCenter{0, 0},
        paramLokasiSatuCenter{0.75f, -1.75f};            ///< guard and running of each plane's middle
    float paramPengali = 0;                              ///< the rate a second; grows in each frame
    bool isAnimateFast = false, isAnimateSlow = false;   ///< by more, by less
    bool DEBUG_TES = false;                              ///< logs its end
};

/// How he covers ground. Times are s of game time.
struct PlayerMoving {
    StateAnimation stateAnimationCurrent = StateAnimation::REST;           ///< the mode asked for
    StateAnimation state_Controlling_InputPlayer = StateAnimation::REST;   ///< the one applied, up to 0.85 s later
    float timeStateElapsed = 0;                                            ///< since that changed
    float Speed = 0.8f;                                                    ///< factor of this frame's step
    bool isRunningSprint = false;
    float sprintSpeedAdder = 0;               ///< m/s that his power adds
    float sprintSpeedAdderTimeToUpdate = 0;   ///< counts down
    Vec3 spherePosisiBlockingMid;             ///< the first mark of his side's blocking path
    bool isPlayerDepanPathBlocker = true;     ///< he stands between it and his own goal

    // ---- GO_ORIGIN
    Vec3 stateAnimationGoOriginTo;   ///< zero: nowhere
    bool isResting = false;          ///< he has arrived
    float isRestingTime = 0;
    bool originArahMoveKeBelakang = true;        ///< he goes there backwards
    bool originArahMoveKeBelakangCalon = true;   ///< he would, by this frame alone
    float timeToChangeOriginArahMove = 0;        ///< since that choice changed
    std::string animasiBackward = "3D_back_run_ori";

    // ---- RUNNING_KEJAR_TARGET
    Vec3 runningKejarTargetPos;
    float timeToChangeKerjarTargetArahMove = 0;
    bool kejarTargetArahMoveKeBelakang = true;             ///< he chases backwards
    float kejarTargetArahMoveKeBelakangLastDuration = 0;   ///< of chasing
    bool isOnJedaPeristirahatan = true;                    ///< a short pause in the chase
    float isOnJedaPeristirahatanDuration = 0;
    std::string animasiAnimateMovement;            ///< the clip that the movement model chose last
    float animasiAnimateMovementElapsedPrev = 0;   ///< since then

    // ---- the carrier's turning clip
    bool isOnRunningSmoothing = false;
    std::string isOnRunningSmoothingAnimasi;
    Vec3 isOnRunningSmoothingEndArah;         ///< he faces this point at its end
    bool isOnRunningSmoothingPasca = false;   ///< the clip is over, the run after it is not
    float isOnRunningSmoothingPraDuration = 0;
    int64_t isOnRunningSmoothingLast = 0;   ///< ms since the start, when it began

    // ---- the carrier's trick before he runs on
    bool isOnRunningPre = false;
    bool isOnRunningPre_Pasca = false;   ///< the trick is over, the run after it is not
    float isOnRunningPre_PascaDuration = 0;

    // ---- the leap over a tackle
    bool isHindariTackle = false;
    int hindariTackleStep = -1;   ///< -1 none, 0 starts, 1 in the air, 2 ends
    std::string hindariTackleAnimasi;
    int hindariTackleAnimasiTipe = -1;                           ///< its row among the leaps
    float hindariTackleNextAfter = 0;                            ///< until he may leap again
    int hindariTackleCounter = 0, hindariTackleCounterMax = 3;   ///< leaps with this ball, and the most
    Vec3 foot_bone_position;                                     ///< where his right foot was last seen
};

/// Where he turns body and head.
struct PlayerTurning {
    Vec3 targetNewView;              ///< the last point asked for, at his own height
    Vec3 lookAtSasaran;              ///< the last one that he was turned to
    Vec3 lookAtCustomDirectlyLast;   ///< the last one that he was turned to at once
    float inputSteer = 0;            ///< of the last steered turn: -1 left to 1 right
    float turnLeft_deg = 0;          ///< from his facing to where he wants to run

    bool isOnLookAtValidation = false;   ///< a smooth turn is asked for; the next frame sees to it
    Vec3 isOnLookAtValidation_Target;

    // ---- the turn before an action
    bool isOnLookAtAnimated = false;
    Vec3 isOnLookAtAnimated_Target;
    std::string isOnLookAtAnimated_Animasi;         ///< its clip, where turns are made with clips
    float isOnLookAtAnimated_NormMaxPrediksi = 0;   ///< tenths of that clip after which it is done
    bool isOnLookAtAnimated_RunAndPass = false;     ///< a pass on the run follows
    bool isOnLookAtAnimated_TouchAndPass = false;   ///< a pass to a tapped point
    bool isOnLookAtAnimated_Pengumpan = false;      ///< the kick of an assist

    float timeToLookAtBola = 0;   ///< s of his right hand's aim; goes round in 5
};
