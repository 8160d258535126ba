#pragma once
#include "engine/base/math.hpp"

namespace kicks {

/// How a ball leaves the foot, in m/s: towards its target, and upwards.
struct Flight {
    float speed = 0, lift = 0;
};

/// `longest`: the most that the passer's power gives, before a short pass is sped up.
Flight UserPassFlight(float way_m, float longest, bool high);
Flight ComputerPassFlight(float way_m, float longest, bool lobbed);
/// Upward speed of the computer's lob at that pace.
constexpr float LobLift(float speed) { return speed < 30 ? 7 : 7.5f; }

// ---- curled shots, the user's and the computer's
float CurlPower(bool fromTheWing, SquaredDistance toGoal);
/// How much it bends, for a ball so far from the middle line: the fuller the charge, the less.
float CurlAngle(float ball_x, SquaredDistance toGoal, float charge);

}   // namespace kicks
