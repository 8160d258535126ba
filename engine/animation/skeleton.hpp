#pragma once
#include <array>
#include <string_view>

#include "engine/base/math.hpp"

/// The bones of a figure. Its own space is right-handed: it faces +z, its left is +x, y is up; metres.
/// Standing with hanging arms, no bone is turned.
namespace bone {
enum Number : int {
    Root,
    Hips,
    Spine,
    Spine1,
    Neck,
    Head,
    LeftShoulder,
    LeftArm,
    LeftForeArm,
    LeftHand,
    LeftPalm,
    RightShoulder,
    RightArm,
    RightForeArm,
    RightHand,
    RightPalm,
    LeftUpLeg,
    LeftLeg,
    LeftFoot,
    LeftToeBase,
    RightUpLeg,
    RightLeg,
    RightFoot,
    RightToeBase,
    count
};
struct Info {
    const char* name;
    int parent;
    Vec3 offset;   ///< from the parent
};
extern const std::array<Info, count> all;
/// Of a name or of the last step of a path; -1 when there is none.
int find(std::string_view name);
/// The same bone of the other side.
constexpr int twin(int number) {
    if (number >= LeftUpLeg) return number < RightUpLeg ? number + 4 : number - 4;
    if (number >= LeftShoulder) return number < RightShoulder ? number + 5 : number - 5;
    return number;
}
}   // namespace bone

/// How a body stands: where its hips are, and how each bone is turned against its parent.
struct Posture {
    Vec3 hips = bone::all[bone::Hips].offset;
    std::array<Quat, bone::count> turns;
};

/// A posture worked out: where each joint is.
struct Joints {
    std::array<Vec3, bone::count> at;
    std::array<Quat, bone::count> turns;
    Vec3 point(int number, Vec3 own) const { return at[number] + turns[number] * own; }
};
Joints jointsOf(const Posture& posture);
/// A single joint: cheaper when only one limb matters.
struct Joint {
    Vec3 at;
    Quat turn;
    Vec3 operator*(Vec3 own) const { return at + turn * own; }
};
Joint jointOf(const Posture& posture, int number);

Posture mix(const Posture& a, const Posture& b, float share);
Posture mirrored(const Posture& posture);
/// `difference` turns `from` into `to`; apply() with a share of it leads only part of the way.
Posture differenceOf(const Posture& from, const Posture& to);
Posture apply(const Posture& posture, const Posture& difference, float share);
inline const Posture kNoDifference{{}, {}};

/// Bends knee or elbow and turns the limb so that its end comes to `target`. `upper` is an UpLeg or an Arm.
/// Too far away: as near as the limb reaches. Foot or hand keeps its direction, or goes with the limb.
enum class End { KeepsDirection, GoesAlong };
void reach(Posture& posture, int upper, Vec3 target, End end = End::KeepsDirection);

/// Shortest turn that leads one direction to another.
Quat arc(Vec3 from, Vec3 to);
/// Quicker than slerp, and as good between neighbouring poses.
Quat blend(Quat a, Quat b, float share);
