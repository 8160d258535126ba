/*
 * Gives a goalkeeper checks on where the ball is and is heading, a scoop at his feet, and clip
 * shortcuts. Each instance method works on the GoalKeeper_Script that this object is part of,
 * reached through keeper(); the static ones need only a ball's body. Flight questions go to
 * GoalKeeper_Script::Plot or the keeping helpers, and their points are then sampled or compared.
 */
#include "match/ball/GoalKeeper_Steps.hpp"

// The cast is unchecked, so a KeeperAttic may exist only as the base part of a GoalKeeper_Script.
GoalKeeper_Script& KeeperAttic::keeper() { return static_cast<GoalKeeper_Script&>(*this); }
const GoalKeeper_Script& KeeperAttic::keeper() const { return static_cast<const GoalKeeper_Script&>(*this); }

bool KeeperAttic::isOnAreaCriticalKiper(Vec3 pos) const {
    // Turning the sign of z for the user's keeper lets one limit serve both ends: at z = -45 he
    // gets 45 > 43.
    return GoalKeeper_Script::isInBatas(pos.x, -7, 7) && (keeper().isGoalKeeperKita ? -pos.z : pos.z) > 43;
}

void KeeperAttic::ScoopUpBallAtFeet(const Object& touched) {
    constexpr float kAnkleHigh_m = 0.35f;
    if (touched.tag != tags::kBall || touched.position().y - object().position().y >= kAnkleHigh_m) return;
    keeper().sphere->Free();
    keeping::BeginScoop(keeper());
}

// ---- where the ball will be

std::vector<Vec3> KeeperAttic::PlotCustomTimeStep(const BallBody& body, Vec3 from, Vec3 velocity, int steps,
                                                  float timeMultiplier) {
    // Every fifteenth sub-step of three a step, with the way from the start stretched.
    const std::vector<Vec3> flight = GoalKeeper_Script::Plot(body, from, velocity, (steps + 4) / 5);
    std::vector<Vec3> trail;
    // The plotted step count is rounded up, so 11 steps ask Plot for 3.
    for (size_t i = 0; i < flight.size(); i += 3) trail.push_back(mix(from, flight[i], timeMultiplier));
    return trail;
}

bool KeeperAttic::bolaMengarahKeKiperPrev() const {
    const Sphere& ball = *keeper().sphere;
    const std::vector<Vec3> trail = GoalKeeper_Script::Plot(*ball.rgBody, ball.position(), ball.rgBody->velocity(), 10);
    // Equal signs mean travel towards his end: a ball going from z 10 to 4 before a keeper at -48
    // gives -6 * -48 > 0. No travel along z gives false.
    return (trail.back().z - trail.front().z) * object().position().z > 0;
}

Vec3 KeeperAttic::GetVectorBasedOnZ(const BallBody& body, float zTarget) {
    const float beyond_m = body.velocity().z < 0 ? 1 : 0;
    const std::vector<Vec3> way = keeping::StraightWayTo(body, zTarget, beyond_m, Physics::kStep_s);
    // With no way to the target the result is the zero vector.
    return way.empty() ? Vec3{} : way.back();
}

// ---- clips

void KeeperAttic::AnimateRunningBlend_RunningWithDistance(SquaredDistance way) {
    distanceToRunningBlend = keeper().state == GoalKeeper_State::STOLE_BALL ? 100_m : way;
    keeper().PlayAnimator_Running();
}
void KeeperAttic::PlayAnimator_Running(float customSpeed) {
    keeper().AnimateRunningBlend(KeeperAnimation::RUNNING_STATE::RUNNING, customSpeed);
}
void KeeperAttic::PlayResting() { keeper().PlayAnimator_RestGuard(); }
void KeeperAttic::PlayKepitingKiri() { keeper().PlayAnimator_Custom(KeeperClips::animasiKepitingKiri); }
void KeeperAttic::PlayKepitingKanan() { keeper().PlayAnimator_Custom(KeeperClips::animasiKepitingKanan); }
void KeeperAttic::PlayKepitingKiriV2() { PlayKepitingKiri(); }
void KeeperAttic::PlayKepitingKananV2() { PlayKepitingKanan(); }
