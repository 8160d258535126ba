#pragma once
#include <string_view>
#include <vector>

#include "engine/base/colour.hpp"
#include "engine/base/math.hpp"
#include "engine/render/mood.hpp"

/// Everything follows a rounded rectangle round the pitch, its inner wall. Distances go outwards from it, in metres.
inline constexpr float kWallHalfWidth = 46, kWallHalfLength = 63;

/// Rows of seats: where the first one stands, how high, and how far the next one is behind and above it.
struct Tier {
    float from, height;
    int rows;
    float depth, rise;
    float end() const { return from + float(rows) * depth; }
    float top() const { return height + float(rows) * rise; }
};

struct RoofPlan {
    float from = 0, to = 0, height = 0, lift = 0;   ///< its front edge stands `lift` higher; height 0: no roof
    /// Its lower side at that distance.
    float under(float distance) const { return height + lift * (to - distance) / (to - from); }
};

/// Light below a group of lamps: where, in metres, and how much it adds.
struct Pool {
    float x, z, radius, bright;
};

/// What is mown besides the stripes along the pitch.
struct Mowing {
    float along = 5.5f;   ///< width of those stripes, in m
    float across = 0;     ///< width of others that cross them
    float rings = 0;      ///< width of circles round the centre spot
};

/// One stadium. The broadcast camera flies at (60, 15) and needs all that is nearer to the pitch to stay under 12.5 m.
struct StadiumPlan {
    std::string_view name;
    float corner;   ///< radius of the wall's corners; above 18 it cuts off the ends of the boards
    std::vector<Tier> tiers;
    RoofPlan roof;
    Colour wall, fascia, seats, seats2, roofTop, roofUnder, rim, facade;
    bool corners = true;    ///< stands go round the corners
    bool boxes = false;     ///< lit windows between the tiers
    bool ribbon = false;    ///< moving letters along the upper tiers
    float rimGlow = 0;      ///< neon edges
    float overgrown = 0;    ///< moss on the walls
    float towers = 18.5f;   ///< height of the lounges in the corners
    Colour towerTint{};
    Site site{};
    std::vector<Pool> pools{};
    Mowing mowing{};
};

const StadiumPlan& stadiumPlan(std::string_view name);
/// The one whose stands were shown last.
inline const StadiumPlan* stadiumShown = nullptr;

/// A place on the wall, with the way outwards. Points of equal `sector` (0 to 7: four sides, four corners in turn)
/// follow each other; `along` is the distance walked on the wall, `bend` how much longer the way is per metre outwards.
struct WallPoint {
    Vec3 at, out;
    float along, turned;   ///< turned: angle of the corner walked so far, in radians
    int sector;
    Vec3 outwards(float distance, float height) const { return at + out * distance + Vec3{0, height, 0}; }
    float alongAt(float distance) const { return along + turned * distance; }
};
/// The points of one sector, seen from the pitch from left to right.
std::vector<WallPoint> wallOf(const StadiumPlan& plan, int sector);
/// The sector in whose direction a place lies, and its distance from the wall (negative: inside).
struct WallPlace {
    int sector;
    float distance;
};
WallPlace wallPlace(const StadiumPlan& plan, Vec3 place);
