#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/OrderedMap.hpp"
#include "engine/animation/animator.hpp"
#include "engine/core.hpp"

class BubbleExpreso;
class Collider;
class InGameState_Script;
class LimbColliders;
class Sphere;
class Widget;

enum class GoalKeeper_State {
    RESTING = 0,         ///< on guard at his spot
    GO_ORIGIN = 1,       ///< on his way back to it
    STOLE_BALL = 2,      ///< coming out for the ball
    GET_BALL_DOWN = 3,   ///< scooping up a loose ball
    UP_WITH_BALL = 4,    ///< holding it
    PASS_HAND = 5,       ///< throwing it out
    GOAL_KICK = 6,       ///< the match controller leads him
    JUMP_LEFT = 7,
    JUMP_RIGHT = 8,
    JUMP_LEFT_DOWN = 9,
    JUMP_RIGHT_DOWN = 10,
    JUMP_LEFT_ATAS = 11,
    JUMP_RIGHT_ATAS = 12,
    JUMP_INPLACE_LOW = 13,
    JUMP_INPLACE_MIDDLE = 14,
    JUMP_INPLACE_ATAS = 15,
    KEGOALAN = 16,     ///< beaten, until the kick-off
    KICK_AWAY = 17,    ///< never entered
    KICK_SLOW = 18,    ///< a short pass along the ground
    KICK_KIPER = 19,   ///< never entered
    BAHAGIA = 20,      ///< glad after a penalty
    SEDIH = 21,        ///< sad after one
};

/// How every shooter tells both keepers that a shot is in flight. The first keeper to start a save consumes it.
struct ShotSignal {
    static inline bool afterShoot = false;
    static inline std::string afterShootTag;            ///< of the shooter's team
    static inline int afterShootStep = 0;               ///< 1 once a keeper has made his final prediction
    static inline float seenComing_s = 0;               ///< for so long the shooter had carried the ball
    static inline Vec3 afterShootPosition{1, 1, 1};     ///< where a shot of open play was struck
    static inline bool afterShootKiperTouch = false;    ///< a keeper has touched it: applause is owed
    static inline float afterShootKiperTouchTime = 0;   ///< s since then
};

/// What he is tied to in the scene.
struct KeeperLinks {
    Ref<InGameState_Script> inGame;
    Ref<Sphere> sphere;
    Ref<Animator> animator;
    bool isAnimatorBased = false;
    /// The five guard spots: the middle, and near and far towards +x and -x.
    Ref<Object> posisiBerdiriNetral, posisiBerdiriPositifDekat, posisiBerdiriPositifJauh, posisiBerdiriNegatifDekat,
        posisiBerdiriNegatifJauh;
    Bone hand_bone, foot_bone, headTransform;
    Ref<Collider> capsuleCollider;                           ///< his upright body
    Ref<LimbColliders> meshCollider;                         ///< the pieces that follow his limbs in a dive
    Ref<Object> dummy;                                       ///< a marker, put 3 m before him at the start
    Ref<Object> dummyObject;                                 ///< where his last side step has taken him
    Ref<Object> triggerLong, triggerShort;                   ///< the two sets of dive zones
    bool triggerLong_Val = true, triggerShort_Val = false;   ///< whether they are on
    bool isGoalKeeperKita = false;   ///< the user's keeper, at negative z; known once `inGame` is
    bool isKiperKita = true;         ///< the same from his first frame on, for the debug log
    bool DEBUG_ANIMATOR = false;     ///< writes his debug lines
};

/// Where he stands and how he moves.
struct KeeperMotion {
    float kecepatanKiper = 6;   ///< running speed, m/s
    Vec3 initial_Position;      ///< the guard spot in force
    Vec3 centro_campo{0, 0.255f, 0};
    SquaredDistance distanceToBola, distanceToOrigin;                          ///< to the ball, to the guard spot
    float distanceToBolaX = 0, distanceToBolaZ = 0, distanceToBolaLiner = 0;   ///< m along x, along z, the larger
    bool onPenguasaanSendiri = false;                                          ///< his own team has the ball
    bool isTimingToStoleBall = false;                                          ///< the moment to come out
    bool originArahMoveKeBelakang = true;                                 ///< he goes home with his eyes on a carrier
    std::string animasiAnimateMovement;                                   ///< the clip of that walk
    float animasiAnimateMovementElapsedPrev = 0;                          ///< s for which another has been wanted
    Vec3 lookAtCustomLastRejected;                                        ///< the last point too near to turn to
    GoalKeeper_State stateAnimationCurrent = GoalKeeper_State::RESTING;   ///< noted when a return begins,
    Vec3 stateAnimationGoOriginTo;                                        ///< with its goal
};

/// Coming out for the ball.
struct KeeperSortie {
    Vec3 lokasiBlocking;                       ///< where he closes the angle
    bool isKiperStoleToBolaDirectly = false;   ///< he runs straight at the ball
    bool isRestingOnStole = false;             ///< he waits for the carrier's move,
    float isRestingOnStoleTime = 0;            ///< for so many s
    bool isJumping = false;                    ///< he throws himself at the carrier's feet
    int AnimJumpTrialRetry = 0;                ///< how often that clip was asked for again
    std::string animasiTackle = "sliding_depan_kiri";
    bool isOnJumpInplaceAtas = false;        ///< he punches a high ball,
    float isOnJumpInplaceAtasDuration = 0;   ///< for so many s
};

/// Reading a shot, and the save.
struct KeeperSave {
    bool kiperUseLogic = false;         ///< he predicts this shot, and steps towards it
    bool bolaKeArahKiper = false;       ///< the ball will be behind him within a second
    bool antisipasiKiper = false;       ///< he steps sideways ahead of a long shot
    bool timeToRestDulu = true;         ///< and has paused in that,
    float timeToRestDuluDuration = 0;   ///< for so many s
    bool antisipasiKiperDecisionMade = false;
    int antisipasiKiperDecisionMadeTipe = 0;
    Vec3 prediksiPosisiShoot;           ///< where the shot will pass him
    bool isSeranganJarakJauh = false;   ///< from beyond 30 m, or a lob
    float xDistanceJumpDown = 0;        ///< m to the side, 0 to 2.6

    bool kiperOnAction = false;           ///< a save runs
    bool isSaveOfShot = false;            ///< of a shot, not of a pass that strayed into a dive zone
    int kiperOnActionMinutes = 0;         ///< match minute of its start
    int kiperOnActionStep = 0;            ///< 0 start, 1 catch window, 2 after the dive, 3 getting up, 4 over
    int kiperOnActionBolaBawah = 0;       ///< 0 low, 1 middle, 2 upper
    int kiperOnActionArah = 0;            ///< -1 his left, 0 straight, +1 his right
    float kiperOnActionTimeElapsed = 0;   ///< s since its clip began
    int arahCurrent = 0;                  ///< side of the last save
    bool isAfterAction = false, isOnPreCatchBall = false;
    float timeAfterAction = 0;
    bool isOnSlowMotion = false;               ///< the ball is near in a save; early in a half he then slows the game
    bool isCatchBallSuccessCollided = false;   ///< a touch was used in this save
    bool isCatchBallSuccessTaken = false;      ///< the ball is in his hands
    float driftsInSave_mps = 0;                ///< towards the ball, while he flies
    bool turnsShotAside = false;               ///< he pushes this shot over the bar or round the post
    std::string_view parryClip;                ///< with which he has done so, if it came at his body
    bool knowsTheirCurl = false;               ///< met one lately; the user's own: was beaten by one
    int learntTheirCurl_min = 0;               ///< the match's minute; he forgets it again
    std::vector<Vec3> shotsMet;                ///< where each crossed his line; x counts from the side it came from
    Vec3 latestShotFrom;                       ///< each is looked at once
    bool expectsShot = false;                  ///< he has met one like it in this match
    bool guessesShot = false;                  ///< he leaps in time without having met one
    int instantShotsMet = 0;
    bool isOnCollisionNow = false;             ///< the ball has touched him, and nothing has come of it yet
    int64_t isOnCollisionNowTime = 0;          ///< ms since the start, at that touch
    float touchedFromHands_m = 0;              ///< so far from his hands was the ball then
    std::string standupAnimasi = "jump_kip";   ///< how he gets up from this dive
    int trialAnim = 0;                         ///< how often that was asked for
};

/// Holding the ball and giving it away.
struct KeeperHolding {
    static inline int urutanKananKiri = 0;   ///< throws of both keepers

    bool isBallInHands = false;          ///< his last step put it there: it goes with his hands until the next
    float timeToSacar = 1;               ///< s; he throws 0.3 s after it has run out, or later if nobody is free
    int getBallDownStep = 0;             ///< 0 scooping, 1 rising
    float getBallDownPrevTime = 0;       ///< share of the scoop's clip at his last look
    float AnimRunTrialRetry = 0;         ///< s until a clip that does not play is asked for again
    bool isTimeToResetFormasi = false;   ///< both teams must still take their places for his throw
    bool isCekApakahKiperLewatiGawang = false;              ///< he has checked whether he stands too deep
    bool isCekApakahKiperLewatiGawang_HarusBalik = false;   ///< he does, and walks out first
    bool isBelumOwneredAfterPassHand = false;               ///< his own throw is still near him
    bool bolaTerlempar = false;                             ///< the ball has left the hand,
    Vec3 sphereLemparLastPosition;                          ///< here
    std::string animasiPassHand = "3D_GK_over_throw";
    bool passHandAfterWaiting = false;        ///< he looks after his throw,
    float passHandAfterWaitingDuration = 0;   ///< for so many s
    bool isOnPassHandPeralihan = false;       ///< the throw is about to begin
    int isOnPassHandPeralihanStep = 0;
    int kickSlowStep = 0;   ///< 0 aiming, 1 swinging, 2 following through
    Vec3 kickSlowTarget;
    bool kickSlowAfterWaiting = false;        ///< he looks after his pass,
    float kickSlowAfterWaitingDuration = 0;   ///< for so many s
};

/// Penalties and skill challenges: his guess, his pacing, his joy and sorrow.
struct KeeperReactions {
    bool defineJarakToTebakAction = false;     ///< the depth at which he guesses has been drawn:
    float defineJarakToTebakActionValue = 0;   ///< the ball's z
    int arahKepiting_v2 = 1;                   ///< pacing on his line: 1 to his right, -1 to his left
    int stepBahagiaOrSedih = 0;
    float timeToRestAgainAfterSedihBahagia = 0;               ///< s in that mood
    int animasiDudukSelected = 0, animasiHoreeSelected = 0;   ///< his next pose, beaten and not beaten
    float afterKegolanActionYellingTime = 0;   ///< a goal against him zeroes these two, and nobody reads them
    int afterKegolanActioStep = 0;
    bool isKiperAfterActionBeud = true;   ///< he does nothing for 2 s: after a penalty, and when he is new
    int isKiperAfterActionBeud_Step = 0;
    float isKiperAfterActionBeud_Duration = 0;
};

/// The names of his clips.
struct KeeperClips {
    static constexpr const char *animasiPassHand_Over = "3D_GK_over_throw",
                                *animasiPassHand_Under = "3D_GK_under_throw", *animasiKickKiper = "3D_GK_kick",
                                *animasiUpWithBall = "3D_GK_genggam_bola", *animasiGetBallDown_v2 = "3D_GK_down_catch",
                                *animasiGetBallDown_Ambil = "3D_GK_down_ambil",
                                *animasiKepitingKanan = "3D_kepiting_kanan", *animasiKepitingKiri = "3D_kepiting_kiri",
                                *animasiKickSlow = "3D_short_pass", *animasiTackle_kiri = "sliding_depan_kiri",
                                *animasiTackle_kanan = "sliding_depan_kanan";
    static constexpr std::array arrBahagia{"3D_yess", "victory", "mxn_ketawa"};
    static constexpr std::array arrSedih{"praying", "mxn_kiper_pasrah"};
    /// Poses in a skill challenge: beaten, and after an attempt that failed.
    static constexpr std::array arrAnimasiChallengeDudukNew{
        "tolak_pinggang", "praying", "mxn_kiper_pasrah", "praying", "mxn_kiper_pasrah"};
    static constexpr std::array arrAnimasiHoree{
        "mx_celebrate_semangat2", "3D_yess", "sujud_new", "praying_2020_standard", "clapping_4", "mx_celebrate_cheer"};
};

/// Between his rules and his animator: every change of clip passes through the hub, but for a few direct chains.
struct KeeperAnimation {
    enum class RUNNING_STATE { NONE, IDDLE_GUARD, IDDLE, RUNNING, RUNNING_ANIM_ONLY, END_RUNNING };

    std::string stateLastKnown;                                    ///< the clip last asked for, or "RunningBlend"
    std::string animationStatePrev;                                ///< the one whose parameter was last set
    OrderedMap<std::string, std::string> mapStateParamsActively;   ///< parameters that may still be on
    bool isOnPeralihanStateAnimator = false;                       ///< on his way through the hub,
    std::string isOnPeralihanStateAnimator_NextState;              ///< to this clip
    float isOnPeralihanStateAnimator_Elapsed = 0;
    bool isOnPeralihanStateAnimator_Validate = false;   ///< the next frame checks that he has arrived
    std::string isOnPeralihanStateAnimator_Validate_Prev, isOnPeralihanStateAnimator_Validate_Next;
    int switchOverTries = 0;       ///< checks that have failed in a row
    bool RunningBlendOn = false;   ///< the hub moves his bones
    RUNNING_STATE RunningState = RUNNING_STATE::IDDLE, RunningBlendLastState = RUNNING_STATE::NONE;
    float RunningSpeedCurrent = 0;   ///< place in the hub: -1 guard, 0 idle, 3 to 4 running
    float animatorLastDuration = 0;
    bool isDisableAnimatorIK = false;   ///< his head does not follow the ball
};

/// For developers: an endless round of clips in place of his play.
struct KeeperTesting {
    bool TestingOn = false;
    int TestingStep = 0;
    Vec3 TestingSource;           ///< he stands here at the start
    Vec3 TestingDirection;        ///< and looks there throughout
    float TestingElapsed = 0;     ///< s in the current step
    Ref<Object> testPosisiBola;   ///< stands for the ball in testKiperAction
};

/// What is shown over his head.
struct KeeperLabels {
    Ref<BubbleExpreso> bubbleTop, bubbleKanan, bubbleSelected;
    bool isShowExpresso = false;         ///< a bubble shows
    bool updateBubblePosition = false;   ///< and follows his head
    bool isShowKerlapKerlip = false;     ///< the sparkle shows
    bool isTestShowBubble = false;
    Ref<Widget> playerName;
    bool playerNameEnabled = false;
    std::string nama;   ///< as the label shows it
};
