#include "scenery/stadium/stature.hpp"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/render/finish.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/clock.hpp"

namespace {
std::vector<Vec3> told, shown;   // of this picture so far, and of the last one: the ball does not wait for all men

/// Close up, the camera focuses on the men who fill the picture, and leaves the stands soft.
void focusOnMen(float share) {
    constexpr float kChest_m = 1.2f, kMan_m = 1.9f, kClose = 0.28f, kVeryClose = 0.5f, kAsNear = 0.55f;
    constexpr float kBlur = 0.0085f, kQuick = 7;   // it turns to another focus within a quarter of a second
    static float distance_m = 10, blur = 0;
    static double last = 0;
    const float turned = 1 - std::exp(-kQuick * float(std::fabs(Clock::now - std::exchange(last, Clock::now))));
    const Lens* lens = Lens::filming();
    if (!lens) return;
    const float whole = 2 * std::tan(lens->shownView(share) / 2 * kDegree);
    std::vector<float> near;   // how far away those are who stand in the middle
    for (const Vec3 foot : told) {
        const Vec3 at = lens->toScreen(foot + Vec3{0, kChest_m, 0}, share),
                   size{Renderer::size().x, Renderer::size().y, 1};
        if (at.z > 0.5f && at.x > 0.1f * size.x && at.x < 0.9f * size.x && at.y > 0 && at.y < size.y)
            near.push_back(at.z);
    }
    const float nearest = near.empty() ? 1000 : std::ranges::min(near);
    float aim_m = nearest;
    for (const float each : near)
        if (nearest / each > kAsNear) aim_m = std::max(aim_m, each);
    const float high = kMan_m / (nearest * whole);   // of the picture
    distance_m = mix(distance_m, aim_m, turned);
    blur = mix(blur, kBlur * std::clamp((high - kClose) / (kVeryClose - kClose), 0.f, 1.f), turned);
    finish::focus(distance_m, blur < kBlur / 20 ? 0 : blur);
}
}   // namespace

void stature::stands(Vec3 foot) {
    static const bool once = [] {
        Renderer::beforePicture(-20, [](float) { std::swap(told, shown), told.clear(); });
        if (!Renderer::software()) Renderer::beforePicture(60, focusOnMen);
        return true;
    }();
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
