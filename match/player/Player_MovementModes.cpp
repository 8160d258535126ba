/*
 * Moves a player for one frame according to the movement mode last asked for. The two
 * ChangeStateAnimation methods merely store a mode and a target; ExecuteAnimation later takes the
 * mode over, sets the step factor and runs the one routine that belongs to it. A new mode may have
 * to wait its turn, while a new target counts from the next frame on. Going to a place and chasing
 * a target keep their rests, pauses and choice of direction in fields of the player, so these last
 * from frame to frame.
 */
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Gait.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Teams.hpp"

namespace {
constexpr float kModeHolds_s = 0.85f;   // no sooner does one mode follow another, but at the ball
constexpr SquaredDistance kModeAtOnce = rootOf(1.2f), kSetsOffAtOnce = rootOf(5);   // 1.1 and 2.2 m
constexpr float kRestOnArrival_s = 1;
// The gap between the two keeps a man who has arrived from setting off again at once: he rests
// within 1.3 m and is roused by distance only beyond 2 m.
constexpr SquaredDistance kArrived = 1.3_m, kPushedAway = 2_m;
constexpr float kOnRunTarget_m = 0.3f;
constexpr float kBackwardChoiceHolds_s = 0.7f;   // under way: each change is an about-turn
constexpr float kChasePause_s = 0.25f, kChaseWithoutPause_s = 1.5f;
constexpr SquaredDistance kChaseArrived = 1_m;

// Lets the applied mode follow the requested one. The clock runs since the last change, so a mode
// held for 0.3 s must wait until 0.85 s have passed, while one held for 2 s gives way at once.
// Within about 1.1 m of the ball there is no wait.
void ApplyRequestedMode(Player_Script& man) {
    const StateAnimation wanted = man.stateAnimationCurrent;
    StateAnimation& applied = man.state_Controlling_InputPlayer;
    const bool usersManSetsOff = man.state == Player_State::CONTROLLING && applied == StateAnimation::REST_GUARD &&
                                 wanted == StateAnimation::RUNNING_KEJAR_TARGET && man.distanceToBola > kSetsOffAtOnce;
    const bool goesAfterIt =
        !man.isPlayerKita && man.state == Player_State::STOLE_BALL && wanted != StateAnimation::REST;
    // A value of 1 is already past the 0.85 s, so these two cases skip the wait: a man on guard
    // who sets off after a distant ball, and an opponent out to steal it.
    if (usersManSetsOff || goesAfterIt) man.timeStateElapsed = 1;
    man.timeStateElapsed += Clock::delta;
    if (applied == wanted || (man.timeStateElapsed <= kModeHolds_s && man.distanceToBola >= kModeAtOnce)) return;
    applied = wanted;
    man.timeStateElapsed = 0;
}

void StandFacingPlay(Player_Script& man, RUNNING_STATE stance) {
    // Counted along z in his direction of attack, so negative means that he is on his own goal's
    // side of the mark. Between 0 and 1 m the flag keeps its value: with AttackSign 1 and the mark
    // at z 10, he sets it at 9, keeps it at 10.5 and clears it at 11.5.
    const float beyondBlock = (man.position().z - man.spherePosisiBlockingMid.z) * man.AttackSign();
    if (beyondBlock < 0) man.isPlayerDepanPathBlocker = true;
    if (beyondBlock > 1) man.isPlayerDepanPathBlocker = false;
    man.LookAtCustom(man.BallOrCarrier());
    man.AnimateRunningBlend(stance);
}

void StepAlongBlockLine(Player_Script& man, float pace) {
    // With a carrier he faces the blocking mark, with a loose ball the ball itself. A negative
    // pace takes him backwards along the same line.
    man.LookAtCustom(man.sphere->owner ? man.spherePosisiBlockingMid : man.sphere->position());
    man.MoveForward(pace * Player_Script::kStepShare * man.Speed);
}

void WalkToBlockPoint(Player_Script& man) {
    StepAlongBlockLine(man, man.inGame->runFactorLain * 0.5f);
    man.PlayAnimator_Walking();
}

void BackAwayFromBlockPoint(Player_Script& man) {
    // The pace falls with the factor: 3 gives -2 here and 1.5 in WalkToBlockPoint, and 1 leaves
    // him on the spot.
    StepAlongBlockLine(man, -(man.inGame->runFactorLain - 1));
    man.PlayAnimator_Backward();
}

/// A step is longer than the last bit of the way: who ran past his target would turn about in every frame.
void RunStraightTo(Player_Script& man, Vec3 target) {
    // His place is taken before the running blend moves him, as the correction at the end measures
    // from it.
    const Vec3 here = man.position(), way = flat(target - here);
    const bool onIt = length(way) < kOnRunTarget_m;
    if (!onIt) man.LookAtCustom(target);
    man.AnimateRunningBlend_RunningWithDistance(squaredDistance(here, target));
    // Within 0.3 m he keeps his facing and his step is cut to the part of the way that lies ahead
    // of him. A target 0.2 m straight ahead allows 0.2 m, one at 60 degrees 0.1 m, and one behind
    // him nothing.
    if (onIt) man.object().position(towards(here, man.position(), std::max(dot(way, man.forward()), 0.0f)));
}

void RunToTappedPoint(Player_Script& man) {
    // A zero point means that nothing has been tapped, and he gets no movement at all.
    if (man.sasaranPassingByTouchPosition != Vec3{}) RunStraightTo(man, man.sasaranPassingByTouchPosition);
}

/// Where one backward step towards the target brings him.
Vec3 AfterBackStep(const Player_Script& man, Vec3 target) {
    constexpr float kLeast_mps = 1.2f, kMost_mps = 3.6f, kGains_mps2 = 5.5f;
    float step_m = (man.inGame->runFactorLain - 0.25f) * Clock::delta * Player_Script::kStepShare * man.Speed;
    // With weight, the metres still to go serve as the wanted speed, held between 1.2 and 3.6 m/s:
    // 2 m away means 2 m/s. He nears it by 5.5 m/s each second, so from a stand a frame of 0.02 s
    // brings 0.11 m/s. The place is just returned; the caller moves him.
    if (gait::HasWeight(man)) {
        const float wanted = std::clamp(flatDistance(man.position(), target), kLeast_mps, kMost_mps);
        step_m = towards(man.groundSpeed, wanted, kGains_mps2 * Clock::delta) * Clock::delta;
    }
    return man.position() + normalised(flat(target - man.position())) * step_m;
}

// ---- GO_ORIGIN

/// A blocker who is in line with his mark gives way backwards before a carrier who comes at him.
bool IsBlockerPressed(const Player_Script& man, Vec3 target) {
    constexpr float kInLine_m = 1.2f;
    if (!man.sphere->owner) return false;
    const Vec3 here = man.position(), carrier = man.sphere->owner->position(), heading = man.sphere->owner->forward();
    // The larger part of the carrier's heading decides along which axis he is coming. With both
    // equal there is no such axis, and the blocker doesn't count as pressed.
    const float across = std::fabs(heading.x), along = std::fabs(heading.z);
    if (along > across)
        return std::fabs(here.x - target.x) < kInLine_m && (man.isPlayerKita ? carrier.z > here.z : carrier.z < here.z);
    if (across == along || std::fabs(here.z - target.z) >= kInLine_m) return false;
    return heading.x > 0 ? carrier.x < here.x : carrier.z < here.z;
}

/// Only a few steps near the ball, for who has the target behind him already: nobody turns about for it.
bool IsWorthGoingBackwards(const Player_Script& man, Vec3 target) {
    // Going on is easier than starting, so that small changes don't flip him. With the target 95
    // degrees off he keeps going backwards but wouldn't begin to, as that takes more than 110.
    const bool does = man.originArahMoveKeBelakang;
    return squaredDistance(man.position(), target) < (does ? 7.5_m : 5_m) &&
           man.distanceToBola < (does ? 27_m : 18_m) && std::fabs(man.GetAngle(target)) > (does ? 80 : 110);
}

void ChooseWayHome(Player_Script& man, Vec3 target) {
    const bool backwards = (man.isPemainBlocker ? IsBlockerPressed(man, target) : man.IsDiharuskanArahMundur(target)) &&
                           IsWorthGoingBackwards(man, target);
    man.originArahMoveKeBelakangCalon = backwards;
    // A man standing in the hub may change at once, as no run is broken off. One under way has to
    // keep his direction for 0.7 s.
    const bool mayChange = man.IsStandingInHub() || man.timeToChangeOriginArahMove >= kBackwardChoiceHolds_s;
    if (mayChange && backwards != man.originArahMoveKeBelakang) {
        man.originArahMoveKeBelakang = backwards;
        man.timeToChangeOriginArahMove = 0;
    }
    man.timeToChangeOriginArahMove += Clock::delta;
}

void RestOnArrival(Player_Script& man, SquaredDistance gap) {
    man.isRestingTime += Clock::delta;
    // When the second is over he is tested afresh in the next frame: still within 1.3 m he rests
    // again, between 1.3 and 2 m he walks back.
    if (man.isRestingTime > kRestOnArrival_s || gap > kPushedAway) {
        man.isResting = false;
        man.isRestingTime = 0;
    }
    man.LookAtCustom(man.BallOrCarrier());
    man.AnimateRunningBlend(RUNNING_STATE::IDDLE);
}

void RunBackwardsTo(Player_Script& man, Vec3 target) {
    // The step is worked out before he turns and the clip starts, and is written last, so that it
    // alone decides where he ends up.
    const Vec3 next = AfterBackStep(man, target);
    // A point 120 m out on his own side of the target makes him face straight away from it: with
    // the target at z 0 and him at z 3, he looks at z 120.
    man.LookAtCustom(target + normalised(flat(man.position() - target)) * 120);
    man.PlayAnimator_Custom(man.animasiBackward);
    man.object().position(next);
}

/// On his way he keeps some distance from team-mates, but for his last steps, and not where the others' carrier is
/// near: there he would come too late.
Vec3 PastMates(const Player_Script& man, Vec3 target) {
    constexpr float kRoom_m = 4.2f, kPush = 1.9f;   // of who touches him, against the pull of his target
    const bool defends = man.inGame->sphereState == MatchFlow::HeldBy(!man.isPlayerKita);
    if (!man.IsInPlay() || (defends && man.distanceToBola < 8.5_m)) return target;
    const Vec3 here = man.position(), way = flat(target - here);
    // The push fades over the last 4.2 m, so mates can't hold him off his spot: at 2.1 m to go it
    // is half, 0.95.
    const float push = kPush * std::min(length(way) / kRoom_m, 1.0f);
    Vec3 course = normalised(way);
    for (const auto& mate : OwnTeam(man)) {
        const Vec3 apart = flat(here - mate->position());
        const float gap_m = length(apart);   // 0: himself
        if (gap_m > 0 && gap_m < kRoom_m && mate->object().active())
            course = course + apart / gap_m * (push * (1 - gap_m / kRoom_m));
    }
    // The point is as far away as the real target, because the running blend takes its speed from
    // the distance.
    return here + normalised(course) * length(way);
}

void GoToOrigin(Player_Script& man) {
    man.StabilizePosisiPemain();
    const Vec3 target = man.stateAnimationGoOriginTo;
    const auto gap = squaredDistance(man.position(), target);
    // Asked before the test for a zero target, so a rest runs to its end even when he has been
    // sent nowhere.
    if (man.isResting) return RestOnArrival(man, gap);
    if (target == Vec3{}) return;
    ChooseWayHome(man, target);
    if (gap < kArrived) {
        man.isResting = true;
        man.isRestingTime = 0;
    } else if (man.originArahMoveKeBelakang) {
        RunBackwardsTo(man, target);
    } else {
        RunStraightTo(man, PastMates(man, target));
    }
}

// ---- RUNNING_KEJAR_TARGET

void StartChasePause(Player_Script& man) {
    man.isOnJedaPeristirahatan = true;
    man.isOnJedaPeristirahatanDuration = 0;
}

void PauseInChase(Player_Script& man) {
    man.isOnJedaPeristirahatanDuration += Clock::delta;
    if (man.isOnJedaPeristirahatanDuration > kChasePause_s) man.isOnJedaPeristirahatan = false;
    man.LookAtCustomSooner(man.BallOrCarrier());
    man.AnimateRunningBlend(RUNNING_STATE::IDDLE);
}

bool MustChaseBackwards(const Player_Script& man, Vec3 target) {
    if (man.HoldsBall() || !man.sphere->owner || !man.IsDiharuskanArahMundur(target)) return false;
    // The user's men back off whenever the positions call for it, the others just while
    // delayHold_OnOwned is running.
    return man.isPlayerKita || man.sphere->delayHold_OnOwned > 0;
}

/// He gives way towards his own goal and keeps the carrier before him.
void ChaseBackwards(Player_Script& man, Vec3 target) {
    // His own goal is towards lower z for the user's side. The point is 15 m off, so with weight
    // the wanted speed is the full 3.6 m/s.
    const Vec3 here = man.position(), next = AfterBackStep(man, here + Vec3{0, 0, man.isPlayerKita ? -15.0f : 15.0f});
    const Object& carrier = *man.sphere->owner;
    // When the movement model declines the step, the ordinary running blend takes over, paced by
    // the distance to the real target.
    if (man.AnimateMovement_New(here, next, carrier.position(), carrier.position() + carrier.forward() * 100)) return;
    man.AnimateRunningBlend_RunningWithDistance(squaredDistance(here, target));
}

void ChaseTarget(Player_Script& man) {
    const Vec3 target = man.runningKejarTargetPos;
    const bool carried = man.sphere->owner && man.inGame->sphereState != MatchFlow::SPHERE_STATE_FREE;
    // The pause counts only while the ball is carried. A ball that comes free sends him off at
    // once, whatever is left of the 0.25 s.
    if (carried && man.isOnJedaPeristirahatan) return PauseInChase(man);

    const bool backwards = MustChaseBackwards(man, target);
    const bool changes = backwards != man.kejarTargetArahMoveKeBelakang;
    // Until he has chased for more than 1.5 s in total, a change of direction is carried out
    // without a pause and without being noted. If the difference still stands after that, it is
    // noted here and he pauses once.
    if (carried && changes && man.kejarTargetArahMoveKeBelakangLastDuration > kChaseWithoutPause_s) {
        man.kejarTargetArahMoveKeBelakang = backwards;
        return StartChasePause(man);
    }
    man.kejarTargetArahMoveKeBelakangLastDuration += Clock::delta;
    if (carried && backwards) return ChaseBackwards(man, target);
    if (carried && squaredDistance(man.position(), target) < kChaseArrived) return StartChasePause(man);
    RunStraightTo(man, target);
}

bool LiesBetween(float value, float one, float other) {
    // Both ends are excluded and may come in either order: 5 lies between 8 and 2, but 8 does not.
    return (one < value && value < other) || (other < value && value < one);
}
}   // namespace

void Player_Script::ChangeStateAnimationGoOrigin(StateAnimation stateVal, Vec3 to) {
    stateAnimationCurrent = stateVal;
    // A zero vector stands for nowhere: GoToOrigin then leaves him where he is, once a rest has
    // ended.
    stateAnimationGoOriginTo = to;
}

void Player_Script::ChangeStateAnimationKejarTarget(StateAnimation stateVal, Vec3 targetVal) {
    stateAnimationCurrent = stateVal;
    runningKejarTargetPos = targetVal;
    if (stateVal == StateAnimation::RUNNING_KEJAR_TARGET) timeToChangeKerjarTargetArahMove = 0;
    if (no == inGame->no_WatchStateAnimation && isPlayerKita == inGame->isPlayerKita_WatchStateAnimation)
        logLine("ChangeStateAnimationKejarTarget ", NameOf(stateVal));
}

void Player_Script::ExecuteAnimation() {
    ApplyRequestedMode(*this);
    // Has to be set before the switch, as the blocking steps and the backward step multiply by it.
    Speed = specialSprintNew + 0.96f;
    switch (state_Controlling_InputPlayer) {
    case StateAnimation::REST:                         return StandFacingPlay(*this, RUNNING_STATE::IDDLE);
    case StateAnimation::RUNNING:                      return AnimateRunningBlend(RUNNING_STATE::RUNNING);
    case StateAnimation::WALKING:                      return WalkToBlockPoint(*this);
    case StateAnimation::BACKWARD:                     return BackAwayFromBlockPoint(*this);
    case StateAnimation::KEJAR_TARGET_PASSING:         return RunToTappedPoint(*this);
    case StateAnimation::GO_ORIGIN:                    return GoToOrigin(*this);
    case StateAnimation::RUNNING_KEJAR_TARGET:         return ChaseTarget(*this);
    case StateAnimation::REST_GUARD:                   return StandFacingPlay(*this, RUNNING_STATE::IDDLE_GUARD);
    case StateAnimation::RUNNING_KEJAR_TARGET_FORWARD: return RunStraightTo(*this, runningKejarTargetPos);
    }
}

// True when he stands between target and ball along the longer axis of his way, so that going
// backwards keeps the ball before him. At z 10, with the target at 4 and the ball at 30, he
// qualifies if 20 exceeds the match's limit for z. Equal distances on both axes give false.
bool Player_Script::IsDiharuskanArahMundur(Vec3 target) const {
    const Vec3 here = position(), ball = sphere->position();
    const float across = std::fabs(here.x - target.x), along = std::fabs(here.z - target.z);
    if (along > across && std::fabs(here.z - ball.z) > inGame->arahMundurSelisihZBola_v2)
        return LiesBetween(here.z, target.z, ball.z);
    if (across > along && std::fabs(here.x - ball.x) > inGame->arahMundurSelisihXBola_v2)
        return LiesBetween(here.x, target.x, ball.x);
    return false;
}
