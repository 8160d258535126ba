/*
 * Turns the length of a pass into a speed along the aim and an upward speed, and gives the power
 * and bend of curled shots. Everything is computed from the arguments alone. `longest` must not
 * lie below the lower bound of the clamp, 2 for the user and 5 for the computer.
 */
#include "match/player/PassFlight.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

namespace kicks {
namespace {

constexpr float kPacePerMetre = 1.2f;

/// The first row whose limit the pace does not pass counts.
constexpr struct {
    float upTo;
    float low, high;   // factors on the pace
    float highLift;    // added for a high pass
} kUserPasses[] = {
    {10, 1.6f, 1.6f, 5.6f},
    {20, 1.1f, 1.1f, 5.6f},
    {25, 1.1f, 1.0f, 6.1f},
    {30, 1.0f, 1.0f, 6.1f},
    {std::numeric_limits<float>::infinity(), 0.9f, 0.9f, 8.7f},
};

}   // namespace

Flight UserPassFlight(float way_m, float longest, bool high) {
    const float pace = std::clamp(kPacePerMetre * way_m, 2.0f, longest), lift = pace / 5;
    // The infinite last limit guarantees a match. A 10 m pass has pace 12 and takes the second
    // row: 13.2 m/s with lift 2.4, or 8 if high.
    const auto& row = *std::ranges::find_if(kUserPasses, [&](const auto& r) { return pace <= r.upTo; });
    return high ? Flight{pace * row.high, lift + row.highLift} : Flight{pace * row.low, lift};
}

Flight ComputerPassFlight(float way_m, float longest, bool lobbed) {
    const float pace = std::clamp(kPacePerMetre * way_m, 5.0f, longest);
    return {pace, lobbed ? LobLift(pace) : pace / 4.9f};
}

float CurlPower(bool fromTheWing, SquaredDistance toGoal) {
    constexpr SquaredDistance kFurthest = 40_m;
    if (fromTheWing) return 2.234f;
    // Squared distances cancel under the root: 40 m gives about 2.0.
    return toGoal > 35_m ? std::sqrt(0.9f * toGoal.m2() / kFurthest.m2()) + 1.05f : 1.4f;
}

float CurlAngle(float ball_x, SquaredDistance toGoal, float charge) {
    if (std::abs(ball_x) >= 20) return 2.7f - 0.3f * charge;
    if (toGoal <= 30_m) return 1.45f - 0.3f * charge;
    return toGoal <= 35_m ? 1.75f - 0.3f * charge : 2.55f - 0.6f * charge;
}

}   // namespace kicks
