#pragma once
#include <cstdint>
#include <vector>

class Mood;
struct StadiumPlan;

/// The light on the pitch of one stadium, seen from above: by day the shade of its roof, by night the pools below its
/// lamps. Grass, men and ball read it from one picture, so that a roof costs no time.
namespace groundLight {
constexpr float kHalfWidth = 62, kHalfLength = 80;   ///< m of ground that the picture shows
constexpr int kTexels = 512;
constexpr float kBrightest = 1.25f;   ///< by night, of a full texel

/// A share of the light for each texel; z falls from row to row.
std::vector<uint8_t> paint(const StadiumPlan& plan, const Mood& mood);
}   // namespace groundLight
