/*
 * Converts between quaternions, angles and directions, and moves values smoothly to a target.
 * Sines are clamped before asin, as rounding can push them past 1 and the result would be NaN. The
 * springs keep no state here: the caller holds `speed` and hands it in again.
 */
#include "engine/base/math.hpp"

#include <algorithm>

Vec3 toAngles(Quat q) {
    const Vec3 forward = q * Vec3{0, 0, 1};
    const float pitch = -std::asin(std::clamp(forward.y, -1.0f, 1.0f)) / kDegree;
    if (std::fabs(forward.y) > 0.99999f) {   // straight up or down: yaw and roll are one turn, count it as yaw
        const Vec3 right = q * Vec3{1, 0, 0};
        return {pitch, std::atan2(-right.z, right.x) / kDegree, 0};
    }
    const float yaw = yawOf(forward);
    const Quat flat = fromAngles({pitch, yaw, 0});
    // With yaw and pitch undone only the roll is left, and it shows in where the right side
    // points.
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
    // q and -q are the same turn; flipping one picks the shorter way.
    if (cosine < 0) {
        b = {-b.x, -b.y, -b.z, -b.w};
        cosine = -cosine;
    }
    float wa = 1 - share, wb = share;
    // Nearly equal turns keep the plain shares: the sine to divide by goes to 0.
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine), s = std::sin(angle);
        wa = std::sin(wa * angle) / s;
        wb = std::sin(wb * angle) / s;
    }
    return normalised(Quat{a.x * wa + b.x * wb, a.y * wa + b.y * wb, a.z * wa + b.z * wb, a.w * wa + b.w * wb});
}

float signedAngle(Vec3 from, Vec3 to) {
    const float right = from.z * to.x - from.x * to.z, ahead = from.x * to.x + from.z * to.z;
    return right == 0 && ahead == 0 ? 0 : std::atan2(right, ahead) / kDegree;
}

Pose turnedAbout(const Pose& pose, Vec3 point, Vec3 axis, float angle_deg) {
    const Quat by = turnAbout(axis, angle_deg);
    return {point + by * (pose.position - point), normalised(by * pose.turn), pose.scale};
}

// The exact course of a critically damped spring, so that any step of time gives the same way.
float smoothDamp(float value, float target, float& speed, float time_s, float dt_s) {
    if (dt_s <= 0) return value;
    // From 0 to 10 at rest, with time_s 1 and dt_s 0.5: stiffness 2, fading 0.37, gap and drift
    // -10 each, so left is -7.4 and the answer 2.6.
    const float stiffness = 2 / std::max(time_s, 1e-4f), fading = std::exp(-stiffness * dt_s);
    const float gap = value - target, drift = (speed + stiffness * gap) * dt_s;
    const float left = (gap + drift) * fading;
    const bool passed = gap * left < 0;
    speed = passed ? 0 : (speed - stiffness * drift) * fading;
    return passed ? target : target + left;
}

Vec3 smoothDamp(Vec3 value, Vec3 target, Vec3& speed, float time_s, float dt_s) {
    return {smoothDamp(value.x, target.x, speed.x, time_s, dt_s), smoothDamp(value.y, target.y, speed.y, time_s, dt_s),
            smoothDamp(value.z, target.z, speed.z, time_s, dt_s)};
}

Vec3 smoothDamp(Vec3 value, Vec3 target, Vec3& speed, float time_s, float topSpeed, float dt_s) {
    // Draws the target in to topSpeed * time_s, at 10 m/s and 0.5 s to 5 m ahead: the gap at which
    // a steady pursuit runs at topSpeed.
    return smoothDamp(value, towards(value, target, topSpeed * time_s), speed, time_s, dt_s);
}
