/*
 * Tells how far a volume lies from an upright capsule, which is given by the two ends of its stem
 * and a radius; a ball has both ends in one place. gapTo() measures from the bare stem, with a
 * helper where the kind needs one, and takes the radius off last. overlaps() asks whether that gap
 * is closed, with a short cut for boxes. reachOf() works from the sizes alone, without a pose.
 */
#include "engine/physics/volume.hpp"

#include <algorithm>

namespace {
/// Between two stretches of height; 0 when they overlap.
float heightGap(float low, float high, float otherLow, float otherHigh) {
    return std::max({0.0f, otherLow - high, low - otherHigh});
}

float segmentDistance(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 ab = b - a, ap = p - a;
    // Clamped, so that beyond an end the end itself counts. The two ends must differ, or this
    // divides by zero.
    const float share = std::clamp((ap.x * ab.x + ap.y * ab.y) / (ab.x * ab.x + ab.y * ab.y), 0.0f, 1.0f);
    return distance(p, a + ab * share);
}

// 0 anywhere inside the box, so a box's gap never falls below minus the capsule's radius, however
// deep it is.
float boxDistance(Vec3 own, Vec3 half) {
    const Vec3 outside{std::max(std::fabs(own.x) - half.x, 0.0f), std::max(std::fabs(own.y) - half.y, 0.0f),
                       std::max(std::fabs(own.z) - half.z, 0.0f)};
    return length(outside);
}

float boxGap(const Volume& volume, const Pose& pose, Vec3 low, Vec3 high) {
    const Quat back = pose.turn.inverse();
    const Vec3 half = volume.size / 2;
    const Vec3 a = back * (low - pose.position), b = back * (high - pose.position);
    if (low == high) return boxDistance(a, half);
    // The distance along the capsule's axis has one lowest place: close in on it from both sides.
    float from = 0, to = 1;
    // Each round drops a third that cannot hold the lowest place; 24 rounds leave about 0.00006 of
    // the stem.
    for (int i = 0; i < 24; ++i) {
        const float third = (to - from) / 3;
        if (boxDistance(mix(a, b, from + third), half) <= boxDistance(mix(a, b, to - third), half)) to -= third;
        else from += third;
    }
    return boxDistance(mix(a, b, (from + to) / 2), half);
}

float wedgeDistance(const Volume& volume, const Pose& pose, Vec3 point) {
    const float yaw = yawOf(pose.turn * Vec3{0, 0, 1}) * kDegree, half = volume.angle_deg * kDegree / 2;
    const float dx = point.x - pose.position.x, dz = point.z - pose.position.z;
    const Vec2 own{std::fabs(dx * std::cos(yaw) - dz * std::sin(yaw)), dx * std::sin(yaw) + dz * std::cos(yaw)};
    // fabs has folded the left side onto the right, so one straight edge stands for both: an
    // opening of 45 degrees reaches to 22.5.
    if (std::atan2(own.x, own.y) <= half) return std::max(0.0f, length(own) - volume.radius);
    return segmentDistance(own, {}, Vec2{std::sin(half), std::cos(half)} * volume.radius);
}
}   // namespace

float gapTo(const Volume& volume, const Pose& pose, Vec3 low, Vec3 high, float radius) {
    const Vec3 middle = pose.position;
    const float reach = volume.height / 2;
    switch (volume.kind) {
    case Volume::Kind::Sphere: {
        const Vec3 nearest{low.x, std::clamp(middle.y, low.y, high.y), low.z};
        return distance(nearest, middle) - volume.radius - radius;
    }
    case Volume::Kind::Capsule: {
        const float stem = std::max(0.0f, reach - volume.radius);
        const float up = heightGap(middle.y - stem, middle.y + stem, low.y, high.y);
        return std::hypot(flatDistance(low, middle), up) - volume.radius - radius;
    }
    case Volume::Kind::Cylinder: {
        const float up = heightGap(middle.y - reach, middle.y + reach, low.y, high.y);
        return std::hypot(std::max(0.0f, flatDistance(low, middle) - volume.radius), up) - radius;
    }
    case Volume::Kind::Box:   return boxGap(volume, pose, low, high) - radius;
    case Volume::Kind::Wedge: {
        const float up = heightGap(middle.y - reach, middle.y + reach, low.y, high.y);
        return std::hypot(wedgeDistance(volume, pose, low), up) - radius;
    }
    }
    return 1e9f;
}

bool overlaps(const Volume& volume, const Pose& pose, Vec3 low, Vec3 high, float radius) {
    if (volume.kind == Volume::Kind::Box && low != high) {   // mostly the capsule's middle tells, without a search
        constexpr float kDoubt = 0.01f;
        const Vec3 middle = (low + high) / 2;
        // The stem's gap differs from its middle's by no more than half its length: with ends 1.2
        // m apart, a middle gap above 0.61 rules a touch out. What lies in between is left to
        // gapTo().
        const float gap = boxGap(volume, pose, middle, middle) - radius;
        if (gap < -kDoubt) return true;
        if (gap > distance(low, middle) + kDoubt) return false;
    }
    return gapTo(volume, pose, low, high, radius) <= 0;
}

float reachOf(const Volume& volume) {
    switch (volume.kind) {
    case Volume::Kind::Sphere: return volume.radius;
    case Volume::Kind::Box:    return length(volume.size) / 2;
    default:                   return std::hypot(volume.radius, volume.height / 2);
    }
}
