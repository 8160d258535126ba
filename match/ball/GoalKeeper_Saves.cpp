// A save that runs: its slow motion, how far the leap carries him, and its end.
#include <algorithm>
#include <cmath>

#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "modes/InGameExtended.hpp"

namespace keeping {
namespace {
constexpr float kSlowMotionScale = 0.2f;
constexpr SquaredDistance kSlowMotionWithin = rootOf(10);   // 3.2 m
constexpr SquaredDistance kSlowMotionEndsAt = 5_m;   // a parried ball is back in play long before he is on his feet

bool HasOutlastedItself(const Keeper& keeper) {
    const int minutes = std::abs(ScorerTimeHUD::instance->minutes - keeper.kiperOnActionMinutes);
    return minutes >= (keeper.isOnJumpActions() ? 4 : 6);
}

/// A last shot may still be on its way when the half is over.
bool IsEarlyInHalf(const Keeper& keeper) {
    constexpr int kHalf_min = 45, kLastMinute = 9;
    const InGameState_Script& match = *keeper.inGame;
    const int minutes = ScorerTimeHUD::instance->minutes;
    const float end_min = float(kHalf_min * (match.bFirstHalf + 1)) + match.additionalTime;
    const bool isOver = IsInOpenPlay(keeper) && float(minutes) >= end_min;
    return !isOver && minutes % kHalf_min <= kLastMinute;
}

void SlowDownNearBall(Keeper& keeper) {
    const Sphere& ball = *keeper.sphere;
    const auto toKeeper = ball.position().z < 0 ? ball.distanceToKeeper : ball.distanceToKeeperLawan;
    if (!keeper.isOnSlowMotion && !keeper.isCatchBallSuccessCollided && toKeeper < kSlowMotionWithin &&
        !GoesWellWide(keeper) && keeper.inGame->slowMotionOnGoal_OnOff && ball.kecepatanBola > 2) {
        if (IsEarlyInHalf(keeper)) keeper.SetTimeScale(kSlowMotionScale);
        keeper.isOnSlowMotion = true;
    }
    if (ball.kecepatanBola < 1.1f || toKeeper > kSlowMotionEndsAt) keeper.ResetSlowMotionKiper();
}

/// His leap carries him on towards the ball: what comes in near his body, he still gets behind.
void DriftBehindBall(Keeper& keeper, float dt_s) {
    constexpr float kInTheAir_s = 0.5f;
    const Sphere& ball = *keeper.sphere;
    const bool comesIn = ball.rgBody->velocity().z * EndOf(keeper) > 0 && IsStillBefore(ball, keeper);
    const bool flies = keeper.kiperOnActionStep <= kCatchWindow && keeper.kiperOnActionTimeElapsed < kInTheAir_s &&
                       !keeper.isCatchBallSuccessCollided;
    if (!flies || !comesIn || !IsInOpenPlay(keeper)) return;
    // What comes in high he must meet with his hands, not with his body.
    constexpr float kHisArms_m = 1.3f;
    const Vec3 here = keeper.position();
    const float short_m = keeper.kiperOnActionArah != 0 && keeper.kiperOnActionBolaBawah == kUpper ? kHisArms_m : 0;
    const float aside_m = ball.ComesTo(here.z, 1).x - here.x, left_m = std::max(std::fabs(aside_m) - short_m, 0.0f);
    const Vec3 place = here + Vec3{std::copysign(left_m, aside_m), 0, 0};
    keeper.object().position(towards(here, place, keeper.driftsInSave_mps * dt_s));
}

void EndSave(Keeper& keeper) {
    keeper.kiperOnAction = false;
    keeper.kiperOnActionStep = kDiveStarts;
    if (keeper.isCatchBallSuccessTaken) {
        keeper.isTimeToResetFormasi = true;
        keeper.SetState(Keeper::UP_WITH_BALL);
    }
    const bool oneShotOnly =
        InGameExtended::instance->isOnChallengeKiper() || keeper.inGame->state == InGameState::PINALTI;
    if (!oneShotOnly || keeper.isKiperAfterActionBeud) return;
    keeper.SetKiperAfterActionBeud(true);
    GoHome(keeper);
}

Frame CarryOnSave(Keeper& keeper) {
    if (HasOutlastedItself(keeper)) keeper.kiperOnAction = false;
    keeper.KiperAction_Animator(keeper.kiperOnActionBolaBawah, keeper.kiperOnActionArah);
    if (keeper.kiperOnActionStep == kSaveOver) EndSave(keeper);
    return Frame::Ends;
}

/// Beaten in a dive, he lets the ball lie, lands and gets up.
Frame FinishDiveInVain(Keeper& keeper) {
    keeper.isCatchBallSuccessTaken = keeper.isOnCollisionNow = false;
    const Frame frame = CarryOnSave(keeper);
    keeper.state = Keeper::KEGOALAN;
    return frame;
}
}   // namespace

bool GoesWellWide(const Keeper& keeper) {
    constexpr float kClearOfTheBar = 2.75f;
    const Vec3 crosses = CrossesLineAt(keeper);
    return IsInOpenPlay(keeper) && (crosses.y > kClearOfTheBar || std::abs(crosses.x) > kOnTargetWithin_x);
}

/// Clips know three heights and sides: his hands go to where the ball really comes, also when that is too far.
void StretchForShot(const Keeper& keeper) {
    constexpr float kShot_mps = 5, kSoon_s = 0.3f, kMeetsAhead_m = 0.6f, kPast_m = 0.8f, kWide_m = 5, kHigh_y = 4;
    const Sphere& ball = *keeper.sphere;
    const bool touched = keeper.kiperOnAction && keeper.isCatchBallSuccessCollided;
    if (touched || keeper.isBallInHands || ball.owner || ball.isKinematicState) return;
    const float end = EndOf(keeper), flies_mps = ball.rgBody->velocity().z * end;
    const Vec3 meets = keeper.position() - Vec3{0, 0, kMeetsAhead_m * end};
    const float left_m = (meets.z - ball.position().z) * end;
    if (flies_mps < kShot_mps || left_m < -kMeetsAhead_m - kPast_m || left_m > kSoon_s * flies_mps) return;
    const Vec3 comes = left_m > 0 ? ball.ComesTo(meets.z, 1) : ball.position();
    if (std::abs(comes.x - meets.x) < kWide_m && comes.y < kHigh_y) keeper.animator->stretchFor(comes);
}

Frame PlaySave(Keeper& keeper, float dt_s) {
    SlowDownNearBall(keeper);
    DriftBehindBall(keeper, dt_s);
    return CarryOnSave(keeper);
}

Frame WatchDeadBall(Keeper& keeper) {
    Keeper::afterShoot = false;
    Keeper::afterShootTag.clear();
    keeper.ResetSlowMotionKiper();
    if (keeper.kiperOnAction && keeper.state == Keeper::KEGOALAN) return FinishDiveInVain(keeper);
    if (keeper.kiperOnAction && IsIn(keeper, Keeper::JUMP_LEFT, Keeper::JUMP_INPLACE_ATAS)) return CarryOnSave(keeper);
    keeper.kiperOnAction = keeper.isCatchBallSuccessTaken = false;
    return Frame::GoesOn;
}
}   // namespace keeping
