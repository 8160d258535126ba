/*
 * Keeps the measures and colours of the stadiums in one table and turns a plan's corner radius
 * into the shape of the wall round the pitch. A caller looks a plan up by name, asks for the
 * points of one of eight sectors to build along, or goes the other way, from a place to its sector
 * and distance. Both directions share one numbering, even for straight sides and odd for corners,
 * so a change to one has to be made in the other.
 */
#include "scenery/stadium/stadium_plans.hpp"

#include <cmath>

#include "engine/base/log.hpp"

// Plans are found by name, so their order is free, but the fields of each must follow the order in
// StadiumPlan. What is left out takes its default there. A tier ends at from + rows * depth: in
// "standard" the first ends 12.1 m out and 7.41 m high, and the second begins at 13.3 and 7.4, so
// one slope goes on behind a way of 1.2 m.
static const std::vector<StadiumPlan> kPlans{
    {.name = "standard",
     .corner = 18,
     .tiers = {{0.9f, 1.25f, 14, 0.8f, 0.44f}, {13.3f, 7.4f, 12, 0.8f, 0.47f}},   // one bowl with a way through it
     .roof = {},
     .wall = {0.62f, 0.65f, 0.72f, 0},
     .fascia = {0.75f, 0.13f, 0.16f, 0},
     .seats = {0.55f, 0.09f, 0.13f, 0},
     .seats2 = {0.82f, 0.80f, 0.76f, 0},
     .roofTop = {},
     .roofUnder = {},
     .rim = {0.9f, 0.9f, 0.92f, 0},
     .facade = {0.80f, 0.76f, 0.68f, 0},
     .towers = 12.5f,
     .towerTint = {0.88f, 0.86f, 0.80f, 0},
     // A running track comes up to the touchlines.
     .site = {.rim = {0.20f, 0.055f, 0.035f}, .rimShare = 1, .sunTurn_deg = -125},
     .pools = {{15, 24, 17, 0.56f}, {15, -24, 17, 0.56f}, {-15, 24, 17, 0.56f}, {-15, -24, 17, 0.56f}},
     .mowing = {.rings = 5.5f}},
    {.name = "big",
     .corner = 18,
     .tiers = {{0.9f, 1.25f, 16, 0.8f, 0.42f}, {15.2f, 11.4f, 22, 0.8f, 0.56f}},
     .roof = {12, 37, 29, 2.6f},
     .wall = {0.80f, 0.82f, 0.88f, 0},
     .fascia = {0.16f, 0.17f, 0.24f, 0},
     .seats = {0.72f, 0.07f, 0.12f, 0},
     .seats2 = {0.93f, 0.66f, 0.12f, 0},
     .roofTop = {0.86f, 0.88f, 0.92f, 0},
     .roofUnder = {0.24f, 0.26f, 0.33f, 0},
     .rim = {0.93f, 0.62f, 0.12f, 0},
     .facade = {0.80f, 0.82f, 0.87f, 0},
     .boxes = true,
     .ribbon = true,
     .towers = 18.5f,
     .towerTint = {0.62f, 0.08f, 0.11f, 0},
     .site = {.grass = {0.86f, 0.98f, 0.86f}, .wet = 0.12f, .sunTurn_deg = -78, .sunHeight = 0.6f, .blocks = 1},
     .pools = {{16, 0, 14, 0.5f},
               {-16, 0, 14, 0.5f},
               {16, 34, 14, 0.5f},
               {-16, 34, 14, 0.5f},
               {16, -34, 14, 0.5f},
               {-16, -34, 14, 0.5f}}},
    {.name = "haunted",
     .corner = 14,
     .tiers = {{0.9f, 1.25f, 13, 0.85f, 0.44f}, {14, 9, 12, 0.85f, 0.56f}},
     .roof = {},
     .wall = {0.24f, 0.25f, 0.24f, 0},
     .fascia = {0.19f, 0.21f, 0.20f, 0},
     .seats = {0.17f, 0.13f, 0.20f, 0},
     .seats2 = {0.10f, 0.17f, 0.12f, 0},
     .roofTop = {},
     .roofUnder = {},
     .rim = {0.2f, 0.25f, 0.2f, 0},
     .facade = {0.22f, 0.22f, 0.23f, 0},
     .overgrown = 1,
     .towers = 9,
     .towerTint = {0.16f, 0.17f, 0.16f, 0},
     // After rain: dark and shining.
     .site = {.grass = {0.72f, 0.76f, 0.80f},
              .wet = 0.7f,
              .rim = {0.035f, 0.035f, 0.03f},
              .rimShare = 0.75f,
              .sunTurn_deg = -150,
              .sunHeight = 0.85f},
     // Some lamps are dead.
     .pools = {{-8, -30, 20, 0.62f}, {10, 6, 17, 0.62f}, {-16, 33, 15, 0.55f}},
     .mowing = {.along = 9.1667f}},
    {.name = "mini",
     .corner = 8,
     .tiers = {{0.9f, 0.9f, 7, 0.8f, 0.42f}},
     .roof = {},
     .wall = {0.20f, 0.46f, 0.62f, 0},
     .fascia = {0.92f, 0.92f, 0.9f, 0},
     .seats = {0.12f, 0.38f, 0.62f, 0},
     .seats2 = {0.95f, 0.83f, 0.25f, 0},
     .roofTop = {},
     .roofUnder = {},
     .rim = {0.9f, 0.9f, 0.9f, 0},
     .facade = {0.88f, 0.86f, 0.80f, 0},
     .corners = false,
     .towers = 0,
     // By the sea: bleached, with sand round it.
     .site = {.grass = {1.02f, 1.07f, 0.98f},
              .rim = {0.42f, 0.32f, 0.19f},
              .rimShare = 1,
              .sunTurn_deg = -100,
              .sunHeight = 1.15f},
     .pools = {{22, -20, 13, 0.62f},
               {22, 20, 13, 0.62f},
               {-18, -34, 11, 0.5f},
               {-20, 0, 13, 0.5f},
               {-18, 34, 11, 0.5f},
               {2, 0, 13, 0.5f}},
     .mowing = {.along = 3.6667f}},
    {.name = "cool",
     .corner = 18,
     .tiers = {{0.9f, 1.25f, 14, 0.8f, 0.42f}, {13.2f, 9, 12, 0.8f, 0.5f}, {24, 17.6f, 13, 0.8f, 0.62f}},
     .roof = {10, 38, 31, 1.2f},
     .wall = {0.12f, 0.14f, 0.20f, 0},
     .fascia = {0.08f, 0.09f, 0.14f, 0},
     .seats = {0.10f, 0.13f, 0.26f, 0},
     .seats2 = {0.08f, 0.46f, 0.62f, 0},
     .roofTop = {0.34f, 0.42f, 0.54f, 0},
     .roofUnder = {0.14f, 0.17f, 0.25f, 0},
     .rim = {0.15f, 0.85f, 1.0f, 0.6f},
     .facade = {0.22f, 0.30f, 0.42f, 0},
     .boxes = true,
     .ribbon = true,
     .rimGlow = 1,
     .towers = 25,
     .towerTint = {0.10f, 0.52f, 0.66f, 0},
     .site = {.grass = {0.84f, 0.95f, 0.86f},
              .rim = {0.012f, 0.035f, 0.06f},
              .rimShare = 0.9f,
              .sunTurn_deg = -104,
              .sunHeight = 0.68f},
     .pools =
         {{0, 0, 15, 0.55f}, {14, 36, 13, 0.55f}, {-14, 36, 13, 0.55f}, {14, -36, 13, 0.55f}, {-14, -36, 13, 0.55f}},
     .mowing = {.across = 6.333f}},
};

const StadiumPlan& stadiumPlan(std::string_view name) {
    for (const auto& plan : kPlans)
        if (plan.name == name) return plan;
    // Nothing is returned after this, so fail() must not come back. The reference above points
    // into the table, which stays unchanged, so callers may keep its address.
    fail("there is no stadium plan \"", name, "\"");
}

// Sectors go clockwise seen from above, beginning with the far side (x = -46) of the broadcast camera.
std::vector<WallPoint> wallOf(const StadiumPlan& plan, int sector) {
    // Half the lengths of the straight parts: a corner of 18 leaves 28 and 45, so the sides are 56
    // and 90 m long.
    const float r = plan.corner, w = kWallHalfWidth - r, l = kWallHalfLength - r;
    const Vec3 middles[4] = {{-w, 0, l}, {w, 0, l}, {w, 0, -l}, {-w, 0, -l}};   // of the corners' circles
    const int side = sector / 2;
    const float start = float(side - 1) * 90 * kDegree;   // yaw of the side's way outwards
    const auto way = [](float yaw) { return Vec3{std::sin(yaw), 0, std::cos(yaw)}; };
    // A side runs between the circles of two corners. Side 0 looks towards -x and, with a corner
    // of 18, goes from z = -45 to z = 45; sector 1 then turns on from there round middles[0].
    const auto before = middles[(side + 3) % 4] + way(start) * r, after = middles[side] + way(start) * r;
    std::vector<WallPoint> points;
    if (sector % 2 == 0) {
        points.push_back({before, way(start), 0, 0, sector});
        points.push_back({after, way(start), distance(before, after), 0, sector});
        return points;
    }
    const int parts = r > 20 ? 9 : 7;
    // Both ends are included, so seven parts give eight points and the last one meets the start of
    // the next side. `along` is the arc turned * r, which lets alongAt() give the true arc turned
    // * (r + distance) further out.
    for (int i = 0; i <= parts; ++i) {
        const float turned = float(i) / float(parts) * 90 * kDegree;
        points.push_back({middles[side] + way(start + turned) * r, way(start + turned), turned * r, turned, sector});
    }
    return points;
}

WallPlace wallPlace(const StadiumPlan& plan, Vec3 place) {
    const float r = plan.corner;
    const float x = std::fabs(place.x) - (kWallHalfWidth - r), z = std::fabs(place.z) - (kWallHalfLength - r);
    const bool right = place.x > 0, front = place.z > 0;
    // Beyond both straight parts the distance counts from the corner's circle, elsewhere from the
    // nearer side. With a corner of 18, x = 60 and z = 15 become 32 and -30: sector 4, 14 m
    // outside. The centre spot gives sector 0 and -46.
    if (x > 0 && z > 0) return {right ? (front ? 3 : 5) : (front ? 1 : 7), std::hypot(x, z) - r};
    return x - r > z - r ? WallPlace{right ? 4 : 0, x - r} : WallPlace{front ? 2 : 6, z - r};
}
