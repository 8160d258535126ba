/*
 * Fills one byte of brightness for each texel of the ground, row by row. With floodlights on it
 * comes from the pools of the stadium's plan, otherwise from the sun that the current roof opening
 * lets through.
 */
#include "scenery/stadium/ground_light.hpp"

#include <algorithm>

#include "engine/render/mood.hpp"
#include "scenery/stadium/stadium_plans.hpp"

namespace groundLight {
namespace {

/// The shaders' lampsAt() is the same without pools.
float lampsAt(const StadiumPlan& plan, float x, float z) {
    const float far = x * x * 0.00105f + z * z * 0.00052f;
    float light = 0.17f + 0.38f / (1 + 0.6f * far * far);
    for (const Pool& pool : plan.pools) {
        const float dx = (x - pool.x) / pool.radius, dz = (z - pool.z) / pool.radius, d = dx * dx + dz * dz;
        light += pool.bright / (1 + d * d * d);   // flat in its middle, and with an edge
    }
    return light;
}

}   // namespace

std::vector<uint8_t> paint(const StadiumPlan& plan, const Mood& mood) {
    const Vec3 toSun = mood.towardsSun();
    std::vector<uint8_t> bytes;
    bytes.reserve(size_t(kTexels) * kTexels);
    for (int i = 0; i < kTexels * kTexels; ++i) {
        // The half samples the middle of a texel: the first one lies at x = -61.88, z = 79.84.
        const float x = ((float(i % kTexels) + 0.5f) / kTexels * 2 - 1) * kHalfWidth,
                    z = (1 - (float(i / kTexels) + 0.5f) / kTexels * 2) * kHalfLength;
        const float light =
            mood.floodlights > 0 ? lampsAt(plan, x, z) / kBrightest : RoofOpening::now().sunOnGrass({x, z}, toSun);
        // Light beyond a full texel ends at 255; the added half rounds.
        bytes.push_back(uint8_t(std::clamp(light, 0.f, 1.f) * 255 + 0.5f));
    }
    return bytes;
}

}   // namespace groundLight
