#pragma once
#include <algorithm>
#include <cmath>

#include "engine/physics/physics.hpp"
#include "match/engine/MatchBasics.hpp"

/// A ball's way through the air and over the grass, looked at before it has flown. (`plotFlight` knows no grass.)
struct BallFlight {
    static constexpr float kStep_s = 0.005f;

    Vec3 at, velocity;
    float drag;
    float spin_mps = 0;   ///< how fast its surface turns; it rolls as soon as that is its pace

    /// The harder it lands, the more pace the grass takes, until it rolls.
    void Step(Vec3 pull) {
        constexpr float kRolls_mps = 0.5f, kBounce = 0.6f, kGrip = 0.96f, kToPace = 2 / 7.0f, kToSpin = 2.5f;
        velocity = (velocity + pull * kStep_s) * (1 - drag * kStep_s);
        at += velocity * kStep_s;
        if (at.y >= kStandingHeight) return;
        at.y = kStandingHeight;
        const float along_mps = length(flat(velocity)), most_mps = kGrip * std::abs(velocity.y),
                    taken_mps = std::clamp((along_mps - spin_mps) * kToPace, -most_mps, most_mps);
        spin_mps += taken_mps * kToSpin;
        velocity = atHeight(velocity * ((along_mps - taken_mps) / std::max(along_mps, 0.01f)),
                            velocity.y > -kRolls_mps ? 0 : -velocity.y * kBounce);
    }
};

/// What takes a ball along `way` in that time, slowed by the air and pulled down.
inline Vec3 VelocityFor(Vec3 way, float time_s, float drag) {
    const float fall_mps = -Physics::kGravity.y / drag, reach_s = (1 - std::exp(-drag * time_s)) / drag;
    return atHeight(way / reach_s, (way.y + fall_mps * time_s) / reach_s - fall_mps);
}
