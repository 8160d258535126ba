#pragma once
#include <cmath>
#include <compare>
#include <numbers>

/// Places and turns of the game: left-handed, x to the right, y up, z forward; metres and degrees.
/// Pitch down and yaw clockwise from above are positive. Only drawing mirrors them (engine/render).

inline constexpr float kDegree = std::numbers::pi_v<float> / 180;

struct Vec2 {
    float x = 0, y = 0;
    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr bool operator==(const Vec2&) const = default;
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    constexpr Vec3& operator*=(float f) { return *this = *this * f; }
    constexpr bool operator==(const Vec3&) const = default;
};

constexpr Vec3 operator*(float f, Vec3 v) { return v * f; }
constexpr float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3 cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline float length(Vec2 v) { return std::sqrt(v.x * v.x + v.y * v.y); }
inline float length(Vec3 v) { return std::sqrt(dot(v, v)); }
/// How far apart two places are, kept as the square: that costs no root and orders just the same. It compares with
/// metres, `gap < 5_m`, and not with a bare number, of which nobody sees whether it has been squared.
class SquaredDistance {
public:
    constexpr SquaredDistance() = default;
    /// rootOf(10) is 3.2 m: for squares at hand, and for limits whose roots are no round numbers.
    friend constexpr SquaredDistance rootOf(float m2) { return SquaredDistance(m2); }
    constexpr float m2() const { return m2_; }   ///< the square, in m²
    constexpr auto operator<=>(const SquaredDistance&) const = default;
    /// A share of the way.
    constexpr SquaredDistance operator*(float share) const { return SquaredDistance(m2_ * share * share); }

private:
    constexpr explicit SquaredDistance(float m2) : m2_(m2) {}
    float m2_ = 0;
};
constexpr SquaredDistance rootOf(float m2);
constexpr SquaredDistance metres(float count) { return rootOf(count * count); }
consteval SquaredDistance operator""_m(unsigned long long metres) { return rootOf(float(metres * metres)); }
consteval SquaredDistance operator""_m(long double metres) { return rootOf(float(metres * metres)); }
constexpr SquaredDistance squaredLength(Vec3 v) { return rootOf(dot(v, v)); }
constexpr SquaredDistance squaredDistance(Vec3 a, Vec3 b) { return squaredLength(b - a); }
/// On the grass: without its height.
constexpr Vec3 flat(Vec3 v) { return {v.x, 0, v.z}; }
constexpr Vec3 atHeight(Vec3 v, float y) { return {v.x, y, v.z}; }
inline float distance(Vec2 a, Vec2 b) { return length(b - a); }
inline float distance(Vec3 a, Vec3 b) { return length(b - a); }
/// On the grass: height does not count.
inline float flatDistance(Vec3 a, Vec3 b) { return std::hypot(b.x - a.x, b.z - a.z); }
/// No length, no direction: nothing stays nothing.
inline Vec3 normalised(Vec3 v) {
    const float size = length(v);
    return size > 1e-6f ? v / size : Vec3{};
}

template <class T>
constexpr T mix(T a, T b, float share) {
    return a + (b - a) * share;
}
/// From 0 to 1 with a soft start and end; it stays there beyond them.
constexpr float smooth(float share) { return share <= 0 ? 0 : share >= 1 ? 1 : share * share * (3 - 2 * share); }
constexpr float smooth(float from, float until, float at) { return smooth((at - from) / (until - from)); }
/// Follows a target like a spring that never swings past it, and needs about `time_s` to get there. `speed` is its
/// memory from one call to the next.
float smoothDamp(float value, float target, float& speed, float time_s, float dt_s);
Vec3 smoothDamp(Vec3 value, Vec3 target, Vec3& speed, float time_s, float dt_s);
Vec3 smoothDamp(Vec3 value, Vec3 target, Vec3& speed, float time_s, float topSpeed, float dt_s);
/// -1 below 0, else 1: on which side of the middle something is.
constexpr float sideOf(float value) { return value < 0 ? -1.f : 1.f; }
/// At most `step` nearer to the target.
constexpr float towards(float value, float target, float step) {
    if (value < target) return value + step < target ? value + step : target;
    return value - step > target ? value - step : target;
}
inline Vec3 towards(Vec3 value, Vec3 target, float step) {
    const float gap = distance(value, target);
    return gap <= step || gap < 1e-9f ? target : value + (target - value) * (step / gap);
}
/// Into -180 to 180.
inline float wrapAngle(float angle_deg) {
    const float turned = std::fmod(angle_deg + 180, 360.0f);
    return turned < 0 ? turned + 180 : turned - 180;
}

/// A turn. `a * b` turns by b first, then by a.
struct Quat {
    float x = 0, y = 0, z = 0, w = 1;

    constexpr Quat operator*(Quat o) const {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
                w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
    }
    constexpr Vec3 operator*(Vec3 v) const {
        const Vec3 axis{x, y, z}, side = cross(axis, v) * 2;
        return v + side * w + cross(axis, side);
    }
    constexpr Quat inverse() const { return {-x, -y, -z, w}; }
    constexpr bool operator==(const Quat&) const = default;
};

inline Quat turnAbout(Vec3 axis, float angle_deg) {
    const float half = angle_deg * kDegree / 2, s = std::sin(half);
    const Vec3 n = normalised(axis);
    return {n.x * s, n.y * s, n.z * s, std::cos(half)};
}
/// From pitch (x), yaw (y) and roll (z): roll first, then pitch, then yaw.
inline Quat fromAngles(Vec3 angles_deg) {
    return turnAbout({0, 1, 0}, angles_deg.y) * turnAbout({1, 0, 0}, angles_deg.x) * turnAbout({0, 0, 1}, angles_deg.z);
}
inline Quat normalised(Quat q) {
    const float size = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return size > 1e-9f ? Quat{q.x / size, q.y / size, q.z / size, q.w / size} : Quat{};
}
/// The inverse of fromAngles; yaw within -180 to 180.
Vec3 toAngles(Quat q);
/// Forward along `direction`, head up. No direction: no turn.
Quat lookAlong(Vec3 direction);
inline float yawOf(Vec3 direction) { return std::atan2(direction.x, direction.z) / kDegree; }
/// The short way round, at constant speed.
Quat slerp(Quat a, Quat b, float share);
inline float angleBetween(Quat a, Quat b) {
    const float d = std::fabs(a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w);
    return 2 * std::acos(d > 1 ? 1 : d) / kDegree;
}
/// Unsigned angle between two directions, in degrees.
inline float angleBetween(Vec3 a, Vec3 b) {
    const float sizes = length(a) * length(b);
    if (sizes < 1e-9f) return 0;
    const float c = dot(a, b) / sizes;
    return std::acos(c > 1 ? 1 : c < -1 ? -1 : c) / kDegree;
}

/// From one direction to another as seen from above, -180 to 180: positive to the right. No direction: 0.
float signedAngle(Vec3 from, Vec3 to);

struct Pose {
    Vec3 position;
    Quat turn;
    Vec3 scale{1, 1, 1};
    constexpr Vec3 operator*(Vec3 p) const { return position + turn * (scale * p); }
    constexpr Pose operator*(const Pose& inner) const {
        return {*this * inner.position, turn * inner.turn, scale * inner.scale};
    }
};
/// Carried round a point: its place and its turn.
Pose turnedAbout(const Pose& pose, Vec3 point, Vec3 axis, float angle_deg);
inline Pose mix(const Pose& a, const Pose& b, float share) {
    return {mix(a.position, b.position, share), slerp(a.turn, b.turn, share), mix(a.scale, b.scale, share)};
}
