#pragma once
#include "engine/base/math.hpp"

/// The space that a collider or trigger takes up, about the middle of its object.
struct Volume {
    enum class Kind { Sphere, Capsule, Cylinder, Box, Wedge };
    Kind kind = Kind::Sphere;
    float radius = 0.5f;    ///< sphere, capsule, cylinder; how far a wedge reaches ahead
    float height = 1;       ///< capsule (with its round ends), cylinder and wedge; these three always stand upright
    Vec3 size{1, 1, 1};     ///< box
    float angle_deg = 45;   ///< opening of a wedge, about its forward direction
    bool operator==(const Volume&) const = default;
};

/// Free space between a volume and an upright capsule from `low` to `high` (a ball: both the same). Below 0: inside.
float gapTo(const Volume& volume, const Pose& pose, Vec3 low, Vec3 high, float radius);
/// Whether that gap is closed.
bool overlaps(const Volume& volume, const Pose& pose, Vec3 low, Vec3 high, float radius);
/// No point of it is farther from its middle.
float reachOf(const Volume& volume);
