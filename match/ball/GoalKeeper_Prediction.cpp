/*
 * Looks ahead of the ball, to tell where it will pass and where the keeper can meet it. GathersAt
 * and GetPrediksiBola follow a flight with drag, step by step, while HeadsBeyond and StraightWayTo
 * simply extend its present velocity. Nothing here moves ball or keeper.
 */
#include <algorithm>
#include <cmath>

#include "match/ball/BallFlight.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"

namespace keeping {
// A ball at z 40 with 12 m/s gets beyond 50 within the second. A depth of 0 belongs to neither end
// and gives false.
bool HeadsBeyond(const Sphere& ball, float depth) {
    const float inASecond = ball.position().z + ball.rgBody->velocity().z;
    return depth < 0 ? inASecond < depth : depth > 0 && inASecond > depth;
}

bool IsStillBefore(const Sphere& ball, const Keeper& keeper) {
    const float ballZ = ball.position().z, keeperZ = keeper.position().z;
    return (ballZ < 0 && ballZ >= keeperZ) || (ballZ > 0 && ballZ <= keeperZ);
}

Vec3 GathersAt(const Keeper& keeper) {
    constexpr float kRuns_mps = 4.5f, kReach_m = 0.5f, kLongest_s = 4, kLowEnough_m = 1.2f;
    constexpr float kBetweenThePosts_x = 4.2f;
    const bool feebleTry = keeper.inGame->state == InGameState::CHALLENGE && Keeper::afterShoot;
    // Outside open play and such a try the limit is 0, which no speed is below, so he gathers
    // nothing.
    const float slow_mps = IsInOpenPlay(keeper) ? 13 : feebleTry ? 6 : 0;
    const Sphere& ball = *keeper.sphere;
    BallFlight flight{ball.position(), ball.rgBody->velocity(), ball.rgBody->drag()};
    const bool comesSlowly = !ball.owner && !ball.isKinematicState && flight.velocity.z * EndOf(keeper) > 0 &&
                             length(flight.velocity) < slow_mps && IsStillBefore(ball, keeper);
    if (!comesSlowly) return kNoPoint;
    Vec3 place = kNoPoint;
    for (float flown_s = 0; flown_s < kLongest_s; flown_s += BallFlight::kStep_s) {
        // The flight is followed past the meeting point to see where it ends: a ball that crosses
        // the line well wide is left alone.
        if (std::abs(flight.at.z) > kGoalLine_z) return std::abs(flight.at.x) < kBetweenThePosts_x ? place : kNoPoint;
        const bool inTime = flatDistance(keeper.position(), flight.at) < kReach_m + kRuns_mps * flown_s;
        // Only the first place counts. After 2 s he is allowed 9.5 m.
        if (place == kNoPoint && inTime && flight.at.y < kLowEnough_m) place = flight.at;
        flight.Step(Physics::kGravity);
    }
    return keeper.isOnAreaKiper(place) ? place : kNoPoint;
}

std::vector<Vec3> StraightWayTo(const BallBody& body, float depth, float beyond_m, float step_s) {
    constexpr float kDeepest_z = 58, kHeadStart_s = 0.01f;
    constexpr size_t kMostSteps = 100;
    const Vec3 from = body.object().position(), velocity = body.velocity();
    // A product of zero or less means that the ball stands still or moves away from this depth.
    if (std::abs(depth) > kDeepest_z || (depth - from.z) * velocity.z <= 0) return {};
    const float until = depth + std::copysign(beyond_m, velocity.z);
    std::vector<Vec3> way{from + velocity * kHeadStart_s};
    // Ends beyond the depth by beyond_m, or at 101 points if the ball is too slow.
    while (way.size() <= kMostSteps && (until - way.back().z) * velocity.z > 0)
        way.push_back(way.back() + velocity * step_s);
    return way;
}
}   // namespace keeping

std::vector<Vec3> GoalKeeper_Script::Plot(const BallBody& body, Vec3 from, Vec3 velocity, int steps) {
    return plotFlight(body.drag(), from, velocity, steps);
}

Vec3 GoalKeeper_Script::GetPrediksiBola(float zTarget) const {
    constexpr float kHighestWithinReach = 2.2f, kDeepest_z = 53.5f;
    const int steps = distanceToBola < 25_m ? 150 : distanceToBola < 35_m ? 200 : 250;
    const float end = keeping::EndOf(*this);
    const std::vector<Vec3> trail = Plot(*sphere->rgBody, sphere->position(), sphere->rgBody->velocity(), steps);
    // A ball that passes zTarget too high may still count further on, where it has dropped to 2.2
    // m. If none does, the answer is the middle of the goal at ground level.
    const auto passes = std::ranges::find_if(
        trail, [&](Vec3 point) { return point.z * end > zTarget * end && point.y <= kHighestWithinReach; });
    Vec3 answer = passes == trail.end() ? Vec3{0, 0, zTarget} : *passes;
    answer.z = std::clamp(answer.z, -kDeepest_z, kDeepest_z);
    return answer;
}

bool GoalKeeper_Script::bolaMengarahKeKiper() const { return keeping::HeadsBeyond(*sphere, position().z); }
