#include "match/player/PassFlight.hpp"

#include <algorithm>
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
    const auto& row = *std::ranges::find_if(kUserPasses, [&](const auto& r) { return pace <= r.upTo; });
    return high ? Flight{pace * row.high, lift + row.highLift} : Flight{pace * row.low, lift};
}

Flight ComputerPassFlight(float way_m, float longest, bool lobbed) {
    const float pace = std::clamp(kPacePerMetre * way_m, 5.0f, longest);
    return {pace, lobbed ? LobLift(pace) : pace / 4.9f};
}

}   // namespace kicks
