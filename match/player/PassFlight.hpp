#pragma once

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

}   // namespace kicks
