#include <algorithm>
#include <cmath>

#include "match/ball/GoalKeeper_Steps.hpp"

namespace keeping {
bool HeadsBeyond(const Sphere& ball, float depth) {
    const float inASecond = ball.position().z + ball.rgBody->velocity().z;
    return depth < 0 ? inASecond < depth : depth > 0 && inASecond > depth;
}

bool IsStillBefore(const Sphere& ball, const Keeper& keeper) {
    const float ballZ = ball.position().z, keeperZ = keeper.position().z;
    return (ballZ < 0 && ballZ >= keeperZ) || (ballZ > 0 && ballZ <= keeperZ);
}

std::vector<Vec3> StraightWayTo(const BallBody& body, float depth, float beyond_m, float step_s) {
    constexpr float kDeepest_z = 58, kHeadStart_s = 0.01f;
    constexpr size_t kMostSteps = 100;
    const Vec3 from = body.object().position(), velocity = body.velocity();
    if (std::abs(depth) > kDeepest_z || (depth - from.z) * velocity.z <= 0) return {};
    const float until = depth + std::copysign(beyond_m, velocity.z);
    std::vector<Vec3> way{from + velocity * kHeadStart_s};
    while (way.size() <= kMostSteps && (until - way.back().z) * velocity.z > 0)
        way.push_back(way.back() + velocity * step_s);
    return way;
}
}   // namespace keeping

std::vector<Vec3> GoalKeeper_Script::Plot(const BallBody& body, Vec3 from, Vec3 velocity, int steps) {
    return plotFlight(body.drag(), from, velocity, steps);
}

std::vector<Vec3> GoalKeeper_Script::PlotCustomTimeStep(const BallBody& body, Vec3 from, Vec3 velocity, int steps,
                                                        float timeMultiplier) {
    // Every fifteenth sub-step of three a step, with the way from the start stretched.
    const std::vector<Vec3> flight = Plot(body, from, velocity, (steps + 4) / 5);
    std::vector<Vec3> trail;
    for (size_t i = 0; i < flight.size(); i += 3) trail.push_back(mix(from, flight[i], timeMultiplier));
    return trail;
}

Vec3 GoalKeeper_Script::GetPrediksiBola(float zTarget) const {
    constexpr float kHighestWithinReach = 2.2f, kDeepest_z = 53.5f;
    const int steps = distanceToBola < 25_m ? 150 : distanceToBola < 35_m ? 200 : 250;
    const float end = keeping::EndOf(*this);
    const std::vector<Vec3> trail = Plot(*sphere->rgBody, sphere->position(), sphere->rgBody->velocity(), steps);
    const auto passes = std::ranges::find_if(
        trail, [&](Vec3 point) { return point.z * end > zTarget * end && point.y <= kHighestWithinReach; });
    Vec3 answer = passes == trail.end() ? Vec3{0, 0, zTarget} : *passes;
    answer.z = std::clamp(answer.z, -kDeepest_z, kDeepest_z);
    return answer;
}

bool GoalKeeper_Script::bolaMengarahKeKiper() const { return keeping::HeadsBeyond(*sphere, position().z); }

bool GoalKeeper_Script::bolaMengarahKeKiperPrev() const {
    const std::vector<Vec3> trail = Plot(*sphere->rgBody, sphere->position(), sphere->rgBody->velocity(), 10);
    return (trail.back().z - trail.front().z) * position().z > 0;
}

Vec3 GoalKeeper_Script::GetVectorBasedOnZ(const BallBody& body, float zTarget) {
    const float beyond_m = body.velocity().z < 0 ? 1 : 0;
    const std::vector<Vec3> way = keeping::StraightWayTo(body, zTarget, beyond_m, Physics::kStep_s);
    return way.empty() ? Vec3{} : way.back();
}
