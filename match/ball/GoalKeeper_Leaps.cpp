// When a keeper leaps for a shot: how soon he must, whether it surprises him, and whether he has met it before.
#include <algorithm>
#include <cmath>
#include <utility>

#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/player/Player_Script.hpp"

namespace keeping {
int LevelOf(const Keeper& keeper) {
    const PerformanceClass& squads = *PerformanceClass::instance;
    if (keeper.isGoalKeeperKita) return squads.performanceKitaArr_Old[0];
    return squads.performanceLawanArr_Old.empty() ? 0 : squads.performanceLawanArr_Old[0];
}

float TimeLeft_s(const Keeper& keeper) {
    const Sphere& ball = *keeper.sphere;
    const float ahead_m = std::abs(keeper.position().z - ball.position().z);
    return ahead_m / std::max(std::abs(ball.rgBody->velocity().z), 1.0f);
}

static bool SeesHardShot(const Keeper& keeper) {
    return IsInOpenPlay(keeper) && Keeper::afterShoot && keeper.sphere->kecepatanBola > 5 && keeper.bolaKeArahKiper;
}

/// Passed from beside the goal: that could only mean a shot.
static bool IsPulledBack(const Keeper& keeper, Vec3 from) {
    constexpr float kBeside_x = 9, kLevel_m = 2;
    const Vec3 passed = keeper.sphere->passedFrom;
    return std::abs(passed.x) > kBeside_x && std::abs(passed.z) > std::abs(from.z) - kLevel_m;
}

/// He leaves the shooter little of the goal.
static bool IsFromNarrowAngle(Vec3 from) {
    constexpr float kNarrow = 0.8f;
    return std::abs(from.x) > kNarrow * (kGoalLine_z - std::abs(from.z));
}

/// Pulled back, from a narrow angle, or after one man has run at him for so long that nothing else can come.
static bool IsForeseeable(const Keeper& keeper, Vec3 from) {
    constexpr float kAtOnce_s = 1.2f, kAllAlone_s = 13;
    if (Keeper::seenComing_s > kAllAlone_s) return true;
    return Keeper::seenComing_s < kAtOnce_s ? IsPulledBack(keeper, from) : IsFromNarrowAngle(from);
}

/// They are aimed for the user, one like the other.
static bool IsInstantShot(const Keeper& keeper) {
    return !keeper.isGoalKeeperKita && !keeper.inGame->isShootFree && !keeper.sphere->IsCurled();
}

/// So near to a shot that he has met must one be for him to know it. The computer's keeper knows ever more of them.
static float KnownWithin_m(const Keeper& keeper) {
    constexpr float kUsers_m = 1.2f, kAtFirst_m = 0.5f, kInTheEnd_m = 1, kEachShot_m = 0.2f, kNeedsShots = 4;
    if (keeper.isGoalKeeperKita) return kUsers_m;
    return std::clamp(kEachShot_m * (float(keeper.shotsMet.size()) - kNeedsShots), kAtFirst_m, kInTheEnd_m);
}

/// Who always shoots alike is found out: the same height and the same place, seen from where the shooter stands; the
/// computer's keeper knows a shot at either post again. To instant shots he gets used.
void RecogniseShot(Keeper& keeper) {
    constexpr float kAsHigh_m = 0.25f;
    const bool eitherPost = !keeper.isGoalKeeperKita;
    const float asWide_m = KnownWithin_m(keeper);
    constexpr int kGuesses_percent = 70, kNewToHim = 3;

    const Vec3 from = Keeper::afterShootPosition;
    if (!SeesHardShot(keeper) || std::exchange(keeper.latestShotFrom, from) == from) return;
    keeper.expectsShot = keeper.guessesShot = false;
    if (Keeper::seenComing_s == 0) return;
    Vec3 crosses = CrossesLineAt(keeper);
    if (from.x < 0) crosses.x = -crosses.x;
    keeper.guessesShot = (IsInstantShot(keeper) && keeper.instantShotsMet++ >= kNewToHim) ||
                         (IsForeseeable(keeper, from) && chance.whole(0, 99) < kGuesses_percent);
    keeper.expectsShot = std::ranges::any_of(keeper.shotsMet, [=](Vec3 met) {
        const float apart_m = eitherPost ? std::abs(met.x) - std::abs(crosses.x) : met.x - crosses.x;
        return std::abs(apart_m) < asWide_m && std::abs(met.y - crosses.y) < kAsHigh_m;
    });
    keeper.shotsMet.push_back(crosses);
}

/// So long before the ball he leaps at the earliest, out of his steps before a long shot. The best give up their steps
/// in time, and fly flat out to the post.
static float EarliestOutOfSteps_s(const Keeper& keeper, float aside_m, bool high) {
    if (high) return 0.29f;
    if (LevelOf(keeper) < kBest || aside_m <= 1.5f) return 0.14f;
    return aside_m > 2.2f ? 0.32f : 0.2f;
}

/// Unready, he is too late for high balls and for what passes close beside him; further aside he throws himself in
/// time. A curl gives him time, and so does a soft shot. The better he is, the sooner he is off.
static float EarliestFromClose_s(const Keeper& keeper, float aside_m, bool high, bool ready) {
    constexpr float kFlat_s = 0.24f;         // sooner, and he is past the ball
    constexpr float kNeverLater_s = 0.03f;   // he falls at least, and does not stand there as if it were not his goal
    constexpr float kEachMetre_s = 0.35f;
    constexpr float kHard_mps = 33.5f, kSoftGives_s = 0.07f;
    if (ready || keeper.sphere->IsCurled()) return kFlat_s;
    const float tiesHimUp_m = keeper.isGoalKeeperKita ? 1.75f : 1.4f;
    const float softer_mps = kHard_mps - length(keeper.sphere->rgBody->velocity());
    const float sooner_s = 0.004f * float(LevelOf(keeper)) + std::clamp(softer_mps * 0.02f, 0.0f, kSoftGives_s);
    const float latest_s = kNeverLater_s + sooner_s;
    if (high) return latest_s;
    return std::clamp((aside_m - tiesHimUp_m) * kEachMetre_s + sooner_s, latest_s, kFlat_s);
}

/// The further aside a shot comes in, the sooner he must leave the ground. Too soon, and he is past the ball.
static float LeapTakes_s(float aside_m, bool high, bool steps, bool guessed) {
    if (steps) return aside_m * (high ? 0.08f : 0.12f);
    return guessed ? 0.12f + aside_m * 0.04f : 0.04f + aside_m * 0.12f;
}

bool HasToLeap(const Keeper& keeper) {
    constexpr float kStandingReach_m = 0.8f, kHigh = 2;
    const Vec3 place = keeper.position(), comesTo = keeper.sphere->ComesTo(place.z, 1);
    const float aside_m = std::abs(comesTo.x - place.x);
    const bool high = comesTo.y > kHigh, steps = keeper.antisipasiKiper;
    const bool knowsCurl = keeper.knowsTheirCurl && keeper.sphere->IsCurled();
    const bool meetsCross = Keeper::seenComing_s == 0;
    const bool ready = meetsCross || keeper.expectsShot || keeper.guessesShot || knowsCurl;
    if (aside_m <= kStandingReach_m) {
        // Before his goal the dive zones tell him what comes at his body.
        const bool raisesHands = high || keeper.state == Keeper::STOLE_BALL;
        return raisesHands && TimeLeft_s(keeper) < (IsSurprised(keeper) ? 0.1f : 0.2f);
    }
    const float earliest_s =
        steps ? EarliestOutOfSteps_s(keeper, aside_m, high) : EarliestFromClose_s(keeper, aside_m, high, ready);
    return TimeLeft_s(keeper) < std::min(LeapTakes_s(aside_m, high, steps, keeper.guessesShot), earliest_s);
}

/// Quick shots from close by surprise him, but not by a man whom he has seen run at him for seconds; the better he is,
/// the sooner he is awake. Nor when he knows this shot, or guesses it.
float Surprise(const Keeper& keeper) {
    constexpr float kUntrained_s = 6.5f, kEachLevel_s = 0.7f, kWakesUpWithin_s = 5;
    if (!Keeper::afterShoot || keeper.expectsShot || keeper.guessesShot || keeper.kiperUseLogic ||
        keeper.sphere->IsCurled())
        return 0;
    const float halfAwake_s = kUntrained_s - kEachLevel_s * float(LevelOf(keeper));
    return std::clamp(0.5f + (halfAwake_s - Keeper::seenComing_s) / kWakesUpWithin_s, 0.0f, 1.0f);
}

bool IsSurprised(const Keeper& keeper) { return Surprise(keeper) > 0.5f; }

/// From close by he leaps when he must, also before the ball is in a dive zone.
bool MustLeapFromClose(const Keeper& keeper) {
    return SeesHardShot(keeper) && IsStillBefore(*keeper.sphere, keeper) && !IsGettingUp(keeper) && HasToLeap(keeper);
}
}   // namespace keeping
