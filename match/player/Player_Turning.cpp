/*
 * Turns a player towards a point, at a pace that depends on his distance to the ball. With smooth
 * looking on, LookAtCustom only notes the target; otherwise LookAtCustom_Biasane turns him at
 * once, by steering or by easing. The check that comes first stores the point in targetNewView,
 * and the turning helpers read it from there, so they must not be called without that check. Arc
 * turns, where they apply, go before the choice by distance.
 */
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Gait.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Turning.hpp"

namespace {
// How he turns depends on how far the ball is: near it turns are eased, further off steered, far off made at once.
constexpr SquaredDistance kEasedTurnsWithin = 8_m, kSteeredTurnsWithin = 13_m;
constexpr SquaredDistance kSuddenTurnsWithin = rootOf(5), kAtTurnTarget = rootOf(1.1f);   // 2.2 and 1.05 m
constexpr float kSteerStep_deg = 40;   // in one logic frame, for a target right beside him
constexpr float kOwnSpot_m = 0.1f, kRunsPast_m = 0.3f, kBrakesPast_m = 1.2f;

/// Notes the target at his own height. False when there is no direction to it.
bool TakeTurnTarget(Player_Script& man, const Object& source, Vec3 target) {
    const Vec3 here = source.position();
    man.targetNewView = atHeight(target, here.y);
    return std::fabs(target.x - here.x) >= kOwnSpot_m || std::fabs(target.z - here.z) >= kOwnSpot_m;
}

bool NeedsTurn(Player_Script& man, const Object& source, Vec3 target) {
    // The order is needed: the first call fills targetNewView, and it rules out the zero vector,
    // which has no direction to look along.
    return TakeTurnTarget(man, source, target) && lookAlong(man.targetNewView - source.position()) != source.turn();
}

/// His run carries him where he faces, also while he brakes. Kept facing something so near, he would circle round it or
/// turn about in every frame.
bool IsRunningPast(const Player_Script& man, Vec3 target) {
    if (!man.RunningBlendOn || man.RunningSpeedCurrent < 0.3f) return false;
    // While he brakes, the wider 1.2 m applies, since the blend already idles but the speed still
    // carries him on.
    return flatDistance(man.position(), target) < (man.IsStandingInHub() ? kBrakesPast_m : kRunsPast_m);
}

bool IsTurnWatched(const Player_Script& man) {
    return man.inGame->isDebugLookAtDekat &&
           (man.state == Player_State::CONTROLLING || man.state == Player_State::OPONENT_ATTACK);
}

bool IsFarTurn(const Player_Script& man) {
    // Both distances are squared, so no root is needed here.
    return man.inGame->ENABLE_LOOK_AT_ALL_DIRECT || man.distanceToBola >= kEasedTurnsWithin;
}

void TurnFarFromBall(Player_Script& man) {
    if (man.distanceToBola > kSteeredTurnsWithin) return man.LookAtCustomDirectly(man.targetNewView);
    const Vec3 own = man.object().toOwn(man.targetNewView);
    // For a target behind him the sideways share fades to nothing, and he would run on away from it.
    man.inputSteer = own.z < 0 ? std::copysign(1.0f, own.x) : own.x / length(own);
    man.TurnBy(man.inputSteer * kSteerStep_deg);
}

void EaseTurn(Player_Script& man, float rate) {
    man.EaseTurnTowards(man.targetNewView, rate);
    man.lookAtSasaran = man.targetNewView;
}
}   // namespace

// Builds the turn anew from the heading alone, so he stays upright whatever tilt he had.
void Player_Script::TurnBy(float angle_deg) { object().turn(turnAbout({0, 1, 0}, yawOf(forward()) + angle_deg)); }

void Player_Script::EaseTurnTowards(Vec3 target, float rate) {
    // Turns by a share of what is left. With rate 10 and a frame of 0.02 s, 90 degrees shrink by
    // 18. The cap at 1 keeps a long frame from swinging him past the target.
    TurnBy(GetAngle(target) * std::min(rate * Clock::delta, 1.0f));
}

// With smoothing on nothing turns here: the target is noted and a flag raised. The direction is
// judged from source, which need not be the player's own object.
void LookAtCustomFrom(Player_Script& man, const Object& source, Vec3 target) {
    if (!man.inGame->isEnableSmoothLookAt) return man.LookAtCustom_Biasane(target);
    if (!NeedsTurn(man, source, target)) return;
    man.isOnLookAtValidation = true;
    man.SetIsOnLookAtValidation_Target(man.targetNewView);
    if (IsTurnWatched(man))
        man.WriteLog(text("LookAtCustom isOnLookAtValidation ", man.nama, " | from ", exposed::json(source.position()),
                          " to ", exposed::json(target)));
}

void Player_Script::LookAtCustom(Vec3 target) { LookAtCustomFrom(*this, object(), target); }

void Player_Script::LookAtCustom_Biasane(Vec3 target) {
    // Cleared before the early returns, so no rest of an earlier turn survives a call that does
    // not turn him.
    turnLeft_deg = 0;
    if (!NeedsTurn(*this, object(), target) || IsRunningPast(*this, target)) return;
    if (gait::TurnsInArc(*this)) return gait::TurnInArc(*this);
    if (IsFarTurn(*this)) return TurnFarFromBall(*this);
    // Close to the ball or to the target he turns at once; easing is left for the band between
    // this and 8 m from the ball.
    if (distanceToBola <= 2.1_m || squaredDistance(position(), targetNewView) < kAtTurnTarget)
        return LookAtCustomDirectly(target);
    EaseTurn(*this, inGame->LookAtSpeed_v4);
    if (IsTurnWatched(*this))
        WriteLog(text("LookAtCustom_Biasane nama ", nama, " - ", stateLastKnown, " | rotation ", yawOf(forward()),
                      " -- targetRotation ", yawOf(target - position())));
}

// Differs from LookAtCustom_Biasane in its speed, in a slightly wider range for turns at once, and
// in not asking whether he faces the target already.
void Player_Script::LookAtCustomSooner(Vec3 target) {
    turnLeft_deg = 0;
    if (!TakeTurnTarget(*this, object(), target) || IsRunningPast(*this, target)) return;
    if (gait::TurnsInArc(*this)) return gait::TurnInArc(*this);
    if (IsFarTurn(*this)) return TurnFarFromBall(*this);
    if (distanceToBola < kSuddenTurnsWithin) return LookAtCustomDirectly(target);
    EaseTurn(*this, inGame->LookAtSpeed);
}

void Player_Script::LookAtCustomDirectly(Object& source, Vec3 target) {
    if (!NeedsTurn(*this, source, target)) return;
    source.lookAt(targetNewView);
    // Remembered only when a turn was made; a target he already faces leaves the older values.
    lookAtCustomDirectlyLast = lookAtSasaran = targetNewView;
    if (IsTurnWatched(*this))
        WriteLog(text("LookAtCustomDirectly ", nama, " | from ", exposed::json(source.position()), " to ",
                      exposed::json(target)));
}

void Player_Script::LookAtCustomDynamic(Vec3 target) {
    const bool celebrates = state == GOL_CELEBRATE;   // a ball carried into the goal still has its owner
    // While someone has the ball, only those involved in play follow the target; with a free ball
    // everyone does.
    if (!sphere->owner || celebrates || IsInvolvedInPlay()) LookAtCustom(target);
}

void Player_Script::LookAtAssistPenerima() {
    if (inGame->assistMode == inGame->ASSIST_MODE_BICYCLE) return LookAtCustom_Biasane(OwnGoal());
    const bool stepsBackToSpot = inGame->assistMode == inGame->ASSIST_MODE_VOLLEY && !isOnAssistPenerima_NyampeDekat &&
                                 squaredDistance(position(), isOnAssistPenerima_MoveOriginPosisi) > 1_m;
    if (!stepsBackToSpot) return LookAtCustom_Biasane(sphere->position());
    LookAtCustom_Biasane(isOnAssistPenerima_MoveOriginPosisi);
    // Set in the same call that faces the spot, so from the next call on he looks at the ball.
    isOnAssistPenerima_NyampeDekat = true;
}

// Signed, so that TurnBy can take it as it is and goes the shorter way round.
float Player_Script::GetAngle(Vec3 target) const { return signedAngle(forward(), target - position()); }

void Player_Script::SetIsOnLookAtValidation_Target(Vec3 point) {
    if (inGame->isDebugValidationTarget)
        WriteLog(text("SetIsOnLookAtValidation_Target ", exposed::json(isOnLookAtValidation_Target), " -> ",
                      exposed::json(point)));
    isOnLookAtValidation_Target = point;
}

void Player_Script::SetOnLookAtAnimated(bool on, Vec3 point) {
    // The zero vector and kNoPoint both stand for no new point: the former target stays and only
    // the flag changes.
    if (point != Vec3{} && point != kNoPoint) isOnLookAtAnimated_Target = atHeight(point, position().y);
    SetOnLookAtAnimated(on);
    if (inGame->isDebugGameplay && distanceToBola < 5_m)
        WriteLog(text("SetOnLookAtAnimated rotationCheck self ", yawOf(forward()), " -> target ",
                      yawOf(isOnLookAtAnimated_Target - position()), " "));
}

void Player_Script::SetOnLookAtAnimated(bool on) {
    const bool was = std::exchange(isOnLookAtAnimated, on);
    if (!inGame->isDebugGameplay || distanceToBola >= 5_m) return;
    WriteLog(text("SetOnLookAtAnimated valCheck ", was, " -> val ", on, " "));
    if (on)
        WriteLog(text("SetOnLookAtAnimated sudutCheck ", nama, " -> sudut ", GetAngle(isOnLookAtAnimated_Target), " "));
}

void Player_Script::StabilizePosisiPemain() {
    const Vec3 here = position();
    // Only the height is corrected; his place on the pitch stays.
    if (!IsOnTheGrass(here)) object().position(atHeight(here, kStandingHeight));
}
