/*
 * Holds the one simulation and answers questions about it: the curve of a free ball, the outlines
 * of what is switched on, and a watcher for events. Nothing here advances the simulation.
 */
#include "engine/physics/physics_world.hpp"

using namespace physics;

Physics::World& Physics::self() {
    static World* world = new World;   // outlives every component; the system takes the memory back
    return *world;
}

std::vector<Vec3> plotFlight(float drag, Vec3 from, Vec3 velocity, int steps) {
    std::vector<Vec3> trail;
    trail.reserve(size_t(std::max(0, 3 * steps)));
    const Vec3 fall = Physics::kGravity * (kSub_s * kSub_s);
    const float slower = 1 - kSub_s * drag;
    Vec3 way = velocity * kSub_s;
    // Fifteen sub-steps with every fifth kept give three places: for steps = 2, those after i = 0,
    // 5, 10, 15, 20 and 25. Zero or fewer steps give an empty trail.
    for (int i = 0; i < 15 * steps; ++i) {
        way = (way + fall) * slower;
        from += way;
        if (i % 5 == 0) trail.push_back(from);
    }
    return trail;
}

std::vector<Physics::Outline> Physics::outlines() {
    auto& physics = self();
    std::vector<Outline> all;
    // The ball's own entry has no collider, so it is passed over here and added below.
    for (const auto& body : physics.bodies)
        if (body.on && body.collider) all.push_back({body.volume, body.place, false, body.touched});
    for (const auto& zone : physics.zones)
        if (zone.on) all.push_back({zone.volume, zone.place, true, !zone.inside.empty()});
    if (physics.ball) {
        Volume ball;
        ball.radius = physics.ball->radius_;
        all.push_back({ball, physics.ball->object().pose(), false, false});
    }
    return all;
}

void Physics::watch(std::function<void(const char*, const Object&, const Object&)> watcher) {
    self().watcher = std::move(watcher);
}
