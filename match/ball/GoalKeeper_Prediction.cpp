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
    const int steps = distanceToBola < 25 * 25 ? 150 : distanceToBola < 35 * 35 ? 200 : 250;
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
    const Vec3 velocity = body.velocity();
    Vec3 place = body.object().position();
    if (std::abs(zTarget) > 58 || (zTarget - place.z) * velocity.z <= 0) return {};
    const float until = velocity.z < 0 ? zTarget - 1 : zTarget;
    place += velocity * 0.01f;
    for (int step = 0; step < 100 && (until - place.z) * velocity.z > 0; ++step) place += velocity * Physics::kStep_s;
    return place;
}
