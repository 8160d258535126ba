#include "scenery/stadium/stature.hpp"

#include <algorithm>
#include <vector>

#include "engine/render/renderer.hpp"

namespace {
std::vector<Vec3> told, shown;   // of this picture so far, and of the last one: the ball does not wait for all men
}

void stature::stands(Vec3 foot) {
    static const bool once = (Renderer::beforePicture(-20, [](float) { std::swap(told, shown), told.clear(); }), true);
    (void)once;
    told.push_back(foot);
}

Vec3 stature::besideMen(Vec3 place) {
    constexpr float kReach = 0.9f, kAway = 2.2f;   // m from a man: all of it, and nothing
    constexpr float kResting = 0.25f;              // the ball's middle when it lies on the grass
    Vec3 moved;
    float most = 0;
    for (const Vec3 foot : shown) {
        const Vec3 from = place - foot - Vec3{0, std::min(place.y - foot.y, kResting), 0};
        const float near = std::clamp((kAway - length(flat(from))) / (kAway - kReach), 0.f, 1.f);
        const float share = near * near * (3 - 2 * near) * std::clamp(4 - from.y, 0.f, 1.f);
        moved += from * ((kLarger - 1) * share * share);
        most += share;
    }
    return place + (most > 0 ? moved / most : Vec3{});
}
