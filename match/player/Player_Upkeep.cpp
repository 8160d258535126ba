/*
 * Keeps a player's timers, counters and short-lived flags up to date, apart from his movement.
 * Most functions add or take away the frame's time and switch something when a limit is passed, so
 * calling one twice in a frame would run its clock at double speed. Colliders that were turned off
 * come back through RestoreColliders, after a delay or by distance. Much of what is kept here is
 * read by the state steps.
 */
#include "match/ball/Sphere.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"

namespace player_steps {
namespace {
constexpr float kClipRequestWindow_s = 0.2f;
constexpr float kCollidersOff_s = 2;
constexpr SquaredDistance kCollidersOffWithin = rootOf(20);   // 4.5 m
constexpr int64_t kCollidersOffAfterKickOff_ms = 4000;
constexpr float kTiredPerQuarter = 3;   // of his performance

// Clears the request and its clock together with the switch, so the next wait starts from 0.
void RestoreColliders(Player_Script& man) {
    man.EnableCollider(true);
    man.enableColliderLater = false;
    man.enableColliderLaterTime = 0;
}

void RestoreTakersColliders(Player_Script& man) {
    const int64_t since_ms = Clock::sinceStart_ms() - man.isAfterKickOffer_ColliderTrick_Started;
    // Both are needed: 4 s since the kick-off and the running blend back on. Until then the taker
    // stays without colliders.
    if (since_ms < kCollidersOffAfterKickOff_ms || !man.RunningBlendOn) return;
    man.isAfterKickOffer_ColliderTrick = false;
    RestoreColliders(man);
    if (man.IsLogging())
        man.WriteLog(text(
            "After KickOffer isKinematic ", man.sphere->isKinematicState, " | posisi bola ",
            exposed::json(man.sphere->position()), " | stateLastKnown ", man.stateLastKnown, " | isRunningBlend ",
            man.isOnRunningState(), " | isResting ", man.isOnRestingState(), " | RunningBlendOn ", man.RunningBlendOn));
}

/// A ball that already touches him would never report a contact.
void PulseNearSlowBall(Player_Script& man) {
    const Sphere& ball = *man.sphere;
    if (!man.isBelumCollideSaatDekat || man.distanceToBola >= 5_m || ball.owner || ball.kecepatanBola >= 5) return;
    man.EnableCollider(false);
    man.EnableCollider(true);
    // Limits the pulse to one per arming; otherwise the colliders would flicker in every frame
    // near the ball.
    man.isBelumCollideSaatDekat = false;
}

/// At minutes 14, 29, 44 and so on, for those who played in the minute before.
void TireEachQuarter(Player_Script& man) {
    const int minute = int(ScorerTimeHUD::instance->minutes) % 15;
    if (minute == 13) man.isTimeToDecreasePower = true;
    // The exchange takes the mark away, so he tires once although minute 14 lasts many frames.
    // Example: 28 % 15 is 13 and sets the mark, 29 % 15 is 14 and uses it.
    if (minute == 14 && std::exchange(man.isTimeToDecreasePower, false))
        PerformanceClass::instance->SubPerformance(man.tag, man.no, kTiredPerQuarter);
}
}   // namespace

void ClearServedClipRequest(Player_Script& man) {
    man.validateAnimatorParamDuration += Clock::delta;
    if (man.validateAnimatorParamDuration > kClipRequestWindow_s) return;
    // A negative time means the clip has not begun, so the request stays up and is looked at again
    // in the next frame, as long as the window is open.
    if (man.GetNormalizedTime_Animator(man.animationStatePrev) < 0) return;
    man.validateAnimatorParam = false;
    man.SetParamAnimator(man.animationStatePrev, false);
}

void KeepCarrierAndTackleClocks(Player_Script& man) {
    // The subtraction is part of the test, so the block runs once, in the frame that crosses 0.
    // With 0.01 s left and a frame of 0.02 s the clock reaches -0.01, the tackle is allowed and
    // the clock is set to 0.
    if (man.tackleDelayBetween > 0 && (man.tackleDelayBetween -= Clock::delta) <= 0) {
        man.tackleAllowed = true;
        man.tackleDelayBetween = 0;
    }
    if (man.HoldsBall()) return;
    man.timeOnRunningTerus = 0;
    // A count below the maximum is kept when he loses the ball; a full one is reset only once
    // somebody else owns it.
    if (man.hindariTackleCounter >= man.hindariTackleCounterMax && man.sphere->owner) man.hindariTackleCounter = 0;
    if (man.isOnRunningPre) man.SetIsOnRunningPre(false);
}

void AgeStealGuard(Player_Script& man) {
    if (!man.prevIsStoleGuard) return;
    man.prevIsStoleGuardTime -= Clock::delta;
    // The guard ends as soon as one condition fails: time used up, no other trigger touching, or a
    // ball without owner.
    man.prevIsStoleGuard = man.prevIsStoleGuardTime >= 0 && !man.mapTriggerLain.empty() && man.sphere->owner;
}

void CarrySparkle(Player_Script& man) {
    // The sparkle belongs to the match and is shared, so the last man to call this has it over his
    // head.
    man.inGame->kerlapKerlipAtasKepala->position(man.headTransform.position() + Vec3{0, 1, 0});
    man.inGame->EnableKerlapKerlip_(true);
}

void RestoreCollidersWhenDue(Player_Script& man) {
    // The taker's own rule goes first, so the ordinary 2 s and the distance cannot give him his
    // colliders early.
    if (man.isAfterKickOffer_ColliderTrick) return RestoreTakersColliders(man);
    man.enableColliderLaterTime += Clock::delta;
    if (man.enableColliderLaterTime > kCollidersOff_s || man.distanceToBola >= kCollidersOffWithin)
        RestoreColliders(man);
}

void WatchOpenPlay(Player_Script& man) {
    PulseNearSlowBall(man);
    if (man.isPlayerKita) return man.inGame->SetPlayerKitaTerdekatPertahanan(man);
    man.inGame->SetPlayerLawanTerdekatPertahanan(man);
}

void KeepOpenPlayClocks(Player_Script& man) {
    // These counters belong to one state each and are held at 0 outside it, so the state always
    // begins afresh.
    if (man.state != Player_State::SHOOTING) man.shootingKitaTrial = 0;
    // Without a mark the last position stays in use.
    if (const Object* mark = man.FirstBlockingMark()) man.spherePosisiBlockingMid = mark->position();
    TireEachQuarter(man);
    if (man.state != Player_State::CONTROLLING) man.specialSprintNew = 0;
    man.timeToRunBeforePassing -= Clock::delta;
    if (man.state != Player_State::TACKLE_AND_SHOOT) man.actionTackleAndShootStep = 0;
}

void RefreshHomeSpot(Player_Script& man) {
    // While the ball is kinematic the home spots stay where they were.
    if (man.sphere->isKinematicState) return;
    if (man.isPlayerKita) man.UpdateLogicInitialPositionKita();
    else man.UpdateLogicInitialPositionLawan();
}

void CountDownToSelectable(Player_Script& man) {
    man.timeToBeSelectable -= Clock::delta;
    // The clock runs on below 0, where he stays selectable until something sets it again.
    man.temporallyUnselectable = man.timeToBeSelectable >= 0;
}

// Two kinds of clocks: those reduced are waits that somebody sets, those increased measure the age
// of a choice and are for others to reset.
void AgeDecisions(Player_Script& man) {
    const float dt_s = Clock::delta;
    man.sprintSpeedAdderTimeToUpdate -= dt_s;
    man.timeToUpdateTargetKejarKitaValidate -= dt_s;
    man.animasiAnimateMovementElapsedPrev += dt_s;
    man.originValidatedElapsed += dt_s;
    man.targetControllingElapsed += dt_s;
    man.targetStoleElapsed += dt_s;
    man.timeToAdjustBoundExtra += dt_s;
    // The wait for the next leap runs only between leaps, not during one.
    if (man.hindariTackleStep == 0) man.hindariTackleNextAfter -= dt_s;
    if (man.HoldsBall()) man.foot_bone_position = man.foot_bone.position();   // a pose costs: only where it is wanted
}
}   // namespace player_steps
