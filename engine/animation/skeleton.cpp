/*
 * Works out where the joints of a figure are from a posture, and blends, mirrors, compares and
 * bends postures. A posture holds turns against the parent bone; jointsOf() and jointOf() chain
 * them down the table of bones into places and turns in the figure's space. reach() goes the other
 * way: it takes a place in that space and writes turns back into the posture. The table is
 * constant, so the functions share no changing state.
 */
#include "engine/animation/skeleton.hpp"

#include <algorithm>

namespace bone {
// The order is part of the data: an entry's index is its number in the enum, a parent stands
// before its children, and each limb lies in one run from upper to lower to end, which reach()
// counts on. twin() needs the left and right blocks to have the same order.
const std::array<Info, count> all{{
    {"Root", -1, {}},
    {"Hips", Root, {0, 0.985f, 0}},
    {"Spine", Hips, {0, 0.105f, -0.010f}},
    {"Spine1", Spine, {0, 0.165f, -0.005f}},
    {"Neck", Spine1, {0, 0.228f, -0.005f}},
    {"Head", Neck, {0, 0.072f, 0.018f}},
    {"LeftShoulder", Spine1, {0.030f, 0.190f, 0.012f}},
    {"LeftArm", LeftShoulder, {0.158f, -0.005f, -0.020f}},
    {"LeftForeArm", LeftArm, {0, -0.285f, 0}},
    {"LeftHand", LeftForeArm, {0, -0.255f, 0}},
    {"LeftPalm", LeftHand, {0, -0.085f, 0}},
    {"RightShoulder", Spine1, {-0.030f, 0.190f, 0.012f}},
    {"RightArm", RightShoulder, {-0.158f, -0.005f, -0.020f}},
    {"RightForeArm", RightArm, {0, -0.285f, 0}},
    {"RightHand", RightForeArm, {0, -0.255f, 0}},
    {"RightPalm", RightHand, {0, -0.085f, 0}},
    {"LeftUpLeg", Hips, {0.098f, -0.055f, 0}},
    {"LeftLeg", LeftUpLeg, {0, -0.435f, 0}},
    {"LeftFoot", LeftLeg, {0, -0.415f, -0.008f}},
    {"LeftToeBase", LeftFoot, {0, -0.055f, 0.135f}},
    {"RightUpLeg", Hips, {-0.098f, -0.055f, 0}},
    {"RightLeg", RightUpLeg, {0, -0.435f, 0}},
    {"RightFoot", RightLeg, {0, -0.415f, -0.008f}},
    {"RightToeBase", RightFoot, {0, -0.055f, 0.135f}},
}};

int find(std::string_view name) {
    name.remove_prefix(name.rfind('/') + 1);   // npos + 1 is 0
    for (int i = 0; i < count; ++i)
        if (name == all[i].name) return i;
    return -1;
}
}   // namespace bone

Joints jointsOf(const Posture& posture) {
    Joints joints;
    joints.turns[bone::Root] = posture.turns[bone::Root];
    joints.at[bone::Hips] = posture.hips;
    joints.turns[bone::Hips] = posture.turns[bone::Hips];
    // Root and Hips are set by hand above, because the posture gives the place of the hips
    // directly. From Spine on, one pass is enough: the parent's place and turn are already worked
    // out.
    for (int i = bone::Spine; i < bone::count; ++i) {
        const auto& info = bone::all[i];
        joints.at[i] = joints.point(info.parent, info.offset);
        joints.turns[i] = joints.turns[info.parent] * posture.turns[i];
    }
    return joints;
}

Joint jointOf(const Posture& posture, int number) {
    // The climb from parent to parent ends here, at the hips. Root must not be asked for: its
    // parent is -1, which is no index.
    if (number == bone::Hips) return {posture.hips, posture.turns[bone::Hips]};
    const auto& info = bone::all[number];
    const Joint above = jointOf(posture, info.parent);
    return {above * info.offset, above.turn * posture.turns[number]};
}

Quat blend(Quat a, Quat b, float share) {
    const float along = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    // q and -q are the same turn. With a negative product the second one is negated, so that the
    // blend takes the short way round.
    const float wa = 1 - share, wb = along < 0 ? -share : share;
    const Quat sum{a.x * wa + b.x * wb, a.y * wa + b.y * wb, a.z * wa + b.z * wb, a.w * wa + b.w * wb};
    const float size = std::sqrt(sum.x * sum.x + sum.y * sum.y + sum.z * sum.z + sum.w * sum.w);
    // Two turns that cancel out leave nothing to divide by; then the first one stands.
    return size > 1e-6f ? Quat{sum.x / size, sum.y / size, sum.z / size, sum.w / size} : a;
}

Quat arc(Vec3 from, Vec3 to) {
    const Vec3 a = normalised(from), b = normalised(to), axis = cross(a, b);
    const float along = dot(a, b);
    // Opposite directions have no cross product to turn about, so any axis at right angles to a
    // will do. The coordinate axis it is built from must not lie along a, hence the test of a.x.
    if (along < -0.9999f) return turnAbout(std::fabs(a.x) < 0.9f ? cross(a, {1, 0, 0}) : cross(a, {0, 1, 0}), 180);
    // Adding 1 to the cosine halves the angle, as a quaternion wants it. For 90 degrees the axis
    // has length 1 and w is 1; normalised, both are 0.707, the sine and cosine of 45.
    return normalised(Quat{axis.x, axis.y, axis.z, 1 + along});
}

Posture mix(const Posture& a, const Posture& b, float share) {
    Posture result{mix(a.hips, b.hips, share), {}};
    for (int i = 0; i < bone::count; ++i) result.turns[i] = blend(a.turns[i], b.turns[i], share);
    return result;
}

Posture mirrored(const Posture& posture) {
    Posture result{{-posture.hips.x, posture.hips.y, posture.hips.z}, {}};
    for (int i = 0; i < bone::count; ++i) {
        // Mirroring at the plane x = 0 swaps the sides, keeps turns about x and reverses those
        // about y and z.
        const Quat& q = posture.turns[bone::twin(i)];
        result.turns[i] = {q.x, -q.y, -q.z, q.w};
    }
    return result;
}

Posture differenceOf(const Posture& from, const Posture& to) {
    Posture result{to.hips - from.hips, {}};
    // The difference is taken in the bone's own space, so apply() has to multiply it on the right.
    // With a share of 1 that gives the turns of `to` again.
    for (int i = 0; i < bone::count; ++i) result.turns[i] = from.turns[i].inverse() * to.turns[i];
    return result;
}

Posture apply(const Posture& posture, const Posture& difference, float share) {
    Posture result{posture.hips + difference.hips * share, {}};
    for (int i = 0; i < bone::count; ++i)
        result.turns[i] = posture.turns[i] * blend(Quat{}, difference.turns[i], share);
    return result;
}

// Solves the triangle of two bones and the distance to the target: first the hinge is bent until
// the end is as far from the root as the target, then the whole limb is swung onto it.
void reach(Posture& posture, int upper, Vec3 target, End behaviour) {
    const int lower = upper + 1, end = upper + 2;
    const Joint above = jointOf(posture, bone::all[upper].parent);
    const Joint root{above * bone::all[upper].offset, above.turn * posture.turns[upper]};
    const Quat direction = root.turn * posture.turns[lower] * posture.turns[end];
    const Vec3 u = bone::all[lower].offset, l = bone::all[end].offset;
    const float a = length(u), b = length(l);
    // Nearer than the difference of the two lengths the triangle cannot close; the 2 cm keep it
    // from folding flat.
    float away = std::max(distance(root.at, target), std::fabs(a - b) + 0.02f);
    // The last centimetre is never quite reached: a limb that snaps straight looks like a jack-knife.
    const float nearly = (a + b) * 0.985f, most = (a + b) * 0.998f;
    // Beyond `nearly` the distance creeps towards `most` without a jump. A leg has a + b = 0.850,
    // so nearly = 0.837 and most = 0.848; a target 0.850 away counts as 0.845.
    if (away > nearly) away = nearly + (most - nearly) * (1 - std::exp((nearly - away) / (most - nearly)));

    // The hinge turns about x: knees backwards, elbows forwards.
    const float opening = std::acos(std::clamp((a * a + b * b - away * away) / (2 * a * b), -1.0f, 1.0f)) / kDegree;
    // The lower bone may lean a little even when unturned, the shin by about 1.1 degrees (0.008
    // over 0.415). This is taken off, so that an opening of 180 is truly straight.
    const float rest = std::atan2(-l.z, -l.y) / kDegree;
    const bool leg = upper >= bone::LeftUpLeg;
    posture.turns[lower] = turnAbout({1, 0, 0}, leg ? 180 - opening - rest : opening - 180 - rest);

    // Needs the new turn of the lower bone: the arc leads from where the bent limb now ends to the
    // target.
    const Vec3 reached = root.turn * (u + posture.turns[lower] * l);
    const Quat turned = arc(reached, target - root.at) * root.turn;
    posture.turns[upper] = above.turn.inverse() * turned;
    if (behaviour == End::KeepsDirection) posture.turns[end] = (turned * posture.turns[lower]).inverse() * direction;
}
