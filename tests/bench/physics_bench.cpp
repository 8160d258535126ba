/*
 * Measures one world step of a full pitch. fillPitch builds the men, their trigger zones and the
 * boxes anew, and MatchStep then runs frames while it keeps the ball moving through them. In all
 * there are 71 triggers: 23 spheres, 8 wedges, 10 cylinders and 30 boxes.
 */
#include <benchmark/benchmark.h>

#include "engine/core.hpp"
#include "engine/physics/physics.hpp"

namespace {
/// All that a match switches on: 22 men and a referee, the eight sectors of the carrier, a circle round each man of his
/// team, lines, goals, dive zones.
void fillPitch() {
    world.clear();
    world.rate(50);
    Object& ball = world.create("Ball");
    ball.place({0, 0.255f, 0});
    ball.add<BallBody>();
    const auto zone = [](Object& parent, Volume volume, Vec3 at, float yaw) {
        Object& o = world.create("zone", &parent);
        // Switched off until the Trigger has its volume, so that the zone never becomes active
        // half built.
        o.setActive(false);
        o.placeLocal({at, fromAngles({0, yaw, 0})});
        o.add<Trigger>().volume = volume;
        o.setActive(true);
    };
    for (int i = 0; i < 23; ++i) {
        Object& man = world.create("man");
        man.setActive(false);
        man.place({float(i % 6) * 10 - 25, 0.255f, float(i / 6) * 20 - 30});
        Collider& body = man.add<Collider>();
        body.volume = {Volume::Kind::Capsule, 0.24f, 1.8f, {}, 0};
        body.offset = {0, 0.645f, 0};
        man.setActive(true);
        zone(man, {Volume::Kind::Sphere, 0.7f, 0, {}, 0}, {}, 0);
        // Only the first man gets the wedges: eight of 45 degrees, turned by 0 to 315, close the
        // full circle.
        if (i == 0)
            for (int w = 0; w < 8; ++w) zone(man, {Volume::Kind::Wedge, 5, 2, {}, 45}, {0, 1, 0}, 45.0f * float(w));
        if (i < 10) zone(man, {Volume::Kind::Cylinder, 6, 2, {}, 0}, {}, 0);
    }
    // Even boxes go to one end and odd ones to the other: box 0 is centred at x -5, z -49, box 1
    // at x -2, z 49.
    for (int i = 0; i < 30; ++i)
        zone(world.root(), {Volume::Kind::Box, 0, 0, {7.5f, 1.1f, 0.5f}, 0},
             {float(i % 4) * 3 - 5, 1, i % 2 ? 49.0f : -49.0f}, 0);
}

void MatchStep(benchmark::State& state) {
    fillPitch();
    BallBody& ball = *world.findObject("Ball")->get<BallBody>();
    int frame = 0;
    for (auto _ : state) {
        // A kick every 100 frames keeps the ball from coming to rest: frame 100 gives {0, 5, -25},
        // frame 200 {-20, 5, -25}. Every 500 frames it goes back to the middle.
        if (++frame % 100 == 0) ball.velocity({float(frame % 40) - 20, 5, float(frame % 50) - 25});
        if (frame % 500 == 0) ball.place({0, 0.255f, 0});
        world.frame();
    }
    world.clear();
}
BENCHMARK(MatchStep)->Unit(benchmark::kMicrosecond);
}   // namespace
