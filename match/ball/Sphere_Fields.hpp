#pragma once
#include <string>
#include <vector>

#include "core/OrderedMap.hpp"
#include "engine/core.hpp"

class Player_Script;

/// Who has the ball, who had it, and when it may change hands. Times are seconds of game time.
struct BallOwnership {
    Ref<Object> owner;   ///< the carrier; none while the ball is free or in a keeper's hands
    Ref<Player_Script> owner_script;
    Ref<Object> currentOwner;               ///< always the same as `owner`
    Ref<Object> prevOwner;                  ///< the carrier when setOwner last freed the ball
    Ref<Player_Script> owner_script_prev;   ///< the last man given the ball; stays when it is freed
    std::string owner_script_prev_tag;      ///< his team's tag
    double ownedSince_s = 0;                ///< game time at which that man was given it, or shot
    bool owner_current_is_null = false;     ///< setOwner has freed the ball and given it to nobody since
    Ref<Object> goaler;                     ///< credited with the last goal
    Ref<Object> tolvasher;                  ///< the last man from whose foot a shot left

    float kickFlagTime = 0;              ///< above 0 nobody is given the ball: it has just been kicked
    float delayHold_OnFree = 2;          ///< above 0 a free ball is hard to take by contact
    float delayHold_OnOwned = 3;         ///< above 0 the carrier is not robbed by contact
    float maxHoldBolaDefault = 3;        ///< where `delayHold_OnOwned` restarts; shrinks with minute and adaptive level
    float delayTangkapOnFly = 0;         ///< above 0 nobody steals a ball in the air
    float hangsFor_s = 0;                ///< it has rested in the air
    float timeToUpdateSphereState = 0;   ///< since possession was last worked out from the carrier
};

/// The last kick.
struct BallKick {
    Ref<Player_Script> kickerOrShooter;
    bool isLagiDiKickPassOrShoot = false;   ///< the ball is still leaving that man
    float timeOnKickOrShoot = 0;            ///< s since then
    Ref<Player_Script> kickerBola;          ///< his colliders come on again when the pass is over; none: a keeper
    bool isOnPassed = false;                ///< a pass is travelling
    Vec3 passedFrom;                        ///< where the last pass was played
    bool isThrown = false;                  ///< from a throw-in, and nobody has touched it since
    bool isSoundEffectAtas = false;         ///< the sound of a special shot is still owed
};

/// Each side's active man, and the clocks that keep the choice from flickering.
struct BallActivePlayers {
    Ref<Object> inputPlayer;   ///< whom the user controls
    Ref<Player_Script> inputPlayerScript;
    Ref<Object> inputPlayerOponent;   ///< the computer's chaser
    Ref<Player_Script> inputPlayerOponentScript;
    float timeToUpdateInputPlayerOrOponent = 2;                            ///< s to the next automatic choice
    float timeToUpdateCandidateKita = 0, timeToUpdateCandidateLawan = 0;   ///< s for which a side's switch is locked
};

/// What the ball measures in every frame.
struct BallReadings {
    float kecepatanBola = 0;   ///< speed, m/s
    /// To the user's keeper, the computer's keeper, the user's goal, the computer's goal.
    SquaredDistance distanceToKeeper, distanceToKeeperLawan, distanceToGawang, distanceToGawangLawan;
    bool visible = false;   ///< in the picture of the camera that films

    float movementBolaAnimate = 0;              ///< m before a running carrier
    bool movementBolaAnimateIncrement = true;   ///< he has just touched it: the gap grows

    /// Whose bodies are inside the ball's trigger: players by their object's name, keepers by their tag.
    OrderedMap<std::string, std::string> mapTriggerPemain, mapTriggerKiper;
    std::vector<std::string> listTriggerPemain, listTriggerKiper;
    double mendalLast = 0;   ///< real time of the last bounce sound
};

/// A curled shot: the ball bends its own flight inside a window of its way.
struct BallCurl {
    bool isBananaStarted = false;
    Vec3 bananaStartPos;
    bool isKickBananaKita = true;                          ///< towards the computer's goal
    float banana_arah_bawah = 0.4f;                        ///< upward part of the push
    float sudutBelok = 12;                                 ///< its sideways and forward part
    SquaredDistance distanceToBelok, distanceToBelokMax;   ///< from the start: the window of the push
    SquaredDistance lastDistanceToCalculate;               ///< the length of the shot that this window belongs to
    SquaredDistance distanceCurrent_Safe;                  ///< from the start, now
    bool isTimeToKurangiBanana = false;                    ///< the upward push is fading
    Vec3 sentuhBelokanOnPos, sentuhMaxHeightOnPos;         ///< where the push and where the fade began; zero: not yet
    Vec3 arahUpFromNegative, arahDownFromNegative;         ///< the push towards -x and towards +x
    Vec3 arahEkspektasiLengkungVector;                     ///< the one in force
    bool isSudahKepegangOrang = false;                     ///< it has hit a man or the frame: no more push
};

/// Set in the scene: a second tuning of the curl, and small upward forces in newtons.
struct BallCurlTuning {
    bool isOnSimulasiBanana = false;
    float isOnSimulasiBanana_SudutBelok_v1 = 2;
    float isOnSimulasiBanana_bananaArahBawah_v2 = 1.2f;
    float isOnSimulasiBanana_PowerEndMax_Samping = 2.2f, isOnSimulasiBanana_PowerEndMax_Depan = 1.5f;   ///< side, front
    float freekick_kiper_bawah_dekat = -0.01f, freekick_kiper_bawah_jauh = 0.01f;   ///< keeper's challenge: near, far
    float shoot_lawan_bawah_naik = 3;                                               ///< on the computer's shots
};

/// Fire and light round the ball.
struct BallEffects {
    Ref<Object> efekParent;                        ///< of them all; follows the ball and looks along its flight
    Ref<Object> efekTrail, efekBasicOrbs, trail;   ///< the plain fireball, switched as one
    Ref<Object> efekOrbsMerah, efekOrbsPutih, efekSuperGaruda, efekOrbsBlackFire, efekSuperRedRasengan,
        efekSuperYellowRasengan, efekSuperGreenRasengan, efekSuperBlueRasengan, efekSuperOrangeRasengan,
        efekWindShuriken, efekRasenShurikenV2, efekAnginLisus, efekSuperTiger, efekSuperBlackRasengan;
    std::vector<Ref<Object>> arrEffects;    ///< the special ones, by their number in the shop
    bool fireballOnHighStatePrev = false;   ///< the bought ones are showing
};
