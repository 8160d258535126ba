/*
 * Converts quaternions to angles in degrees and directions to quaternions, and blends between two
 * quaternions.
 */
#include "engine/scene/math.hpp"

#include <algorithm>

Vec3 toAngles(Quat q) {
    const Vec3 forward = q * Vec3{0, 0, 1};
    // Rounding can push the value just past 1, where asin gives NaN.
    const float pitch = -std::asin(std::clamp(forward.y, -1.0f, 1.0f)) / kDegree;
    if (std::fabs(forward.y) > 0.99999f) {   // straight up or down: yaw and roll are one turn, count it as yaw
        const Vec3 right = q * Vec3{1, 0, 0};
        return {pitch, std::atan2(-right.z, right.x) / kDegree, 0};
    }
    const float yaw = yawOf(forward);
    const Quat flat = fromAngles({pitch, yaw, 0});
    // Undoing pitch and yaw leaves just the roll, which shows in where the right axis points.
    const Vec3 right = flat.inverse() * (q * Vec3{1, 0, 0});
    return {pitch, yaw, std::atan2(right.y, right.x) / kDegree};
}

Quat lookAlong(Vec3 direction) {
    const Vec3 d = normalised(direction);
    if (d == Vec3{}) return {};
    return fromAngles({-std::asin(std::clamp(d.y, -1.0f, 1.0f)) / kDegree, yawOf(d), 0});
}

Quat slerp(Quat a, Quat b, float share) {
    float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    // q and -q are the same turn; flipping b takes the shorter way round.
    if (cosine < 0) {
        b = {-b.x, -b.y, -b.z, -b.w};
        cosine = -cosine;
    }
    float wa = 1 - share, wb = share;
    // Nearly equal turns keep the linear weights, as s would come close to 0.
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine), s = std::sin(angle);
        wa = std::sin(wa * angle) / s;
        wb = std::sin(wb * angle) / s;
    }
    return normalised(Quat{a.x * wa + b.x * wb, a.y * wa + b.y * wb, a.z * wa + b.z * wb, a.w * wa + b.w * wb});
}
