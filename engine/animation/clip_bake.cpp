/*
 * Works a clip's table of angle curves out into a list of postures, 60 a second, with its ball
 * contacts, way and turn. Baker first draws the postures from the rows, then corrects them in
 * place: heights, planted feet, planted hands, reaches and touches, in that order, each step
 * building on what the ones before left. Limbs are moved through reachWith(), which brings the tip
 * of a leg or arm to a point. For a table of several rounds or a mirrored one, bake() works out
 * the simpler table first and copies or mirrors the result.
 */
#include "engine/animation/clip_bake.hpp"

#include <algorithm>

#include "engine/animation/clip_table.hpp"
#include "engine/base/log.hpp"

namespace {
constexpr float kPosturesPerSecond = 60;
constexpr float kBallOfFoot = 0.025f;   // its joint stands this high over the sole
constexpr Vec3 kPalm{0, -0.085f, 0};    // from the wrist

/// What can touch the grass.
constexpr struct Sphere {
    int bone;
    Vec3 place;
    float radius;
} kSpheres[] = {
    {bone::LeftFoot, {0, -0.050f, -0.050f}, 0.030f},
    {bone::RightFoot, {0, -0.050f, -0.050f}, 0.030f},
    {bone::LeftToeBase, {0, 0.002f, 0}, 0.027f},
    {bone::RightToeBase, {0, 0.002f, 0}, 0.027f},
    {bone::LeftToeBase, {0, 0, 0.070f}, 0.025f},
    {bone::RightToeBase, {0, 0, 0.070f}, 0.025f},
    {bone::LeftLeg, {0, 0.010f, 0.005f}, 0.052f},
    {bone::RightLeg, {0, 0.010f, 0.005f}, 0.052f},
    {bone::LeftUpLeg, {0.030f, 0, -0.030f}, 0.110f},
    {bone::RightUpLeg, {-0.030f, 0, -0.030f}, 0.110f},
    {bone::Hips, {0, -0.02f, 0}, 0.120f},
    {bone::Spine, {0, 0.08f, 0}, 0.105f},
    {bone::Spine1, {0, 0.10f, 0}, 0.125f},
    {bone::LeftArm, {0, 0, 0}, 0.062f},
    {bone::RightArm, {0, 0, 0}, 0.062f},
    {bone::LeftForeArm, {0, 0, -0.005f}, 0.042f},
    {bone::RightForeArm, {0, 0, -0.005f}, 0.042f},
    {bone::LeftHand, {0, -0.060f, 0}, 0.022f},
    {bone::RightHand, {0, -0.060f, 0}, 0.022f},
    {bone::LeftPalm, {0, -0.070f, 0}, 0.016f},
    {bone::RightPalm, {0, -0.070f, 0}, 0.016f},
    {bone::Head, {0, 0.100f, 0.005f}, 0.102f},
    {bone::Head, {0, 0.150f, -0.010f}, 0.098f},
};

/// Where a palm can lie; x for the left hand.
constexpr struct Place {
    std::string_view name;
    int bone;   // of the hand's own side
    Vec3 place;
} kPlaces[] = {
    {"face", bone::Head, {0.035f, 0.075f, 0.125f}},        {"mouth", bone::Head, {0.020f, 0.020f, 0.130f}},
    {"forehead", bone::Head, {0.050f, 0.135f, 0.120f}},    {"brow", bone::Head, {0.105f, 0.125f, 0.085f}},
    {"head", bone::Head, {0.060f, 0.215f, 0.030f}},        {"ear", bone::Head, {0.105f, 0.080f, 0.020f}},
    {"nape", bone::Head, {0.040f, 0.060f, -0.130f}},       {"chin", bone::Head, {0.020f, -0.030f, 0.115f}},
    {"heart", bone::Spine1, {0.030f, 0.090f, 0.155f}},     {"chest", bone::Spine1, {0.090f, 0.080f, 0.150f}},
    {"shoulder", bone::Spine1, {-0.150f, 0.170f, 0.090f}}, {"elbow", bone::RightForeArm, {0, 0.020f, 0.050f}},
    {"belly", bone::Spine, {0.030f, 0.060f, 0.155f}},      {"side", bone::Hips, {0.185f, 0.075f, 0.020f}},
    {"hip", bone::Hips, {0.185f, 0.000f, 0.020f}},         {"back", bone::Hips, {0.060f, 0.060f, -0.165f}},
    {"thigh", bone::LeftUpLeg, {0.015f, -0.270f, 0.100f}}, {"outside", bone::LeftUpLeg, {0.115f, -0.200f, 0.020f}},
    {"knee", bone::LeftLeg, {0, 0.015f, 0.085f}},          {"shin", bone::LeftLeg, {0, -0.180f, 0.080f}},
    {"heel", bone::LeftFoot, {0.030f, 0.010f, -0.060f}},
};

bool isFoot(Limb limb) { return limb == Limb::LeftFoot || limb == Limb::RightFoot; }
bool isLeft(Limb limb) { return limb == Limb::LeftFoot || limb == Limb::LeftHand; }
// The chains are numbered in a row: this joint, knee or elbow, then ankle or wrist at + 2 and toes
// or palm at + 3; the collar bone is arm - 1. Code below counts on that.
int upperOf(Limb limb) {
    if (isFoot(limb)) return isLeft(limb) ? bone::LeftUpLeg : bone::RightUpLeg;
    return isLeft(limb) ? bone::LeftArm : bone::RightArm;
}
/// The point of a limb that meets ball, grass and body, seen from its ankle or wrist.
Vec3 tipOf(Limb limb) { return isFoot(limb) ? bone::all[bone::LeftToeBase].offset : kPalm; }
Vec3 tip(const Joints& joints, Limb limb) { return joints.point(upperOf(limb) + 2, tipOf(limb)); }
void reachWith(Posture& posture, Limb limb, Vec3 tipTarget, End end = End::KeepsDirection) {
    const int last = upperOf(limb) + 2;
    // The aim is for the ankle or wrist, so the tip's offset, turned as that joint is now, is
    // taken off first: a palm meant for height 1.000 under an unturned wrist sends the wrist to
    // 1.085. When the end goes along, its turn changes with the arm, hence three approaches.
    for (int i = end == End::GoesAlong ? 3 : 1; i > 0; --i)   // a hand that goes along turns away from its first aim
        reach(posture, upperOf(limb), tipTarget - jointsOf(posture).turns[last] * tipOf(limb), end);
}

Quat about(float x, float y, float z, float angle_deg) { return turnAbout({x, y, z}, angle_deg); }

/// The collar bone takes part of a high lift: arms raised from the shoulder joint alone look like a doll's.
void raiseArm(Posture& posture, int arm, Quat wanted) {
    const Vec3 hanging{0, -1, 0}, raised = wanted * hanging;
    // Up to 70 degrees the collar bone rests; at 170 it takes 100 * 0.28 = 28 of them.
    const float lift = angleBetween(hanging, raised), shared = std::max(lift - 70, 0.0f) * 0.28f;
    const Quat collar = turnAbout(cross(hanging, raised), shared);
    // This multiplies onto a shrug that is already set, so the shrug must be written before the
    // arm.
    posture.turns[arm - 1] = posture.turns[arm - 1] * collar;
    // The arm hangs from the collar bone: without the inverse the shared part would count twice.
    posture.turns[arm] = collar.inverse() * wanted;
}

class Baker {
public:
    // last is the index of the last posture, not their number: 0.8 s give 48 and so 49 postures.
    // It is at least 1, because timeOf() divides by it and Clip::at() mixes two neighbours. The
    // table is held by reference and must outlive the Baker.
    explicit Baker(const ClipTable& table)
        : c(table), last(std::max(1, int(std::lround(table.length_s * kPosturesPerSecond)))) {}

    BakedClip run() {
        baked.postures.reserve(size_t(last) + 1);
        for (int i = 0; i <= last; ++i) baked.postures.push_back(fromRows(timeOf(i)));
        // The feet start from resting heights, and plantFeet() may lower the hips again, so
        // planted hands follow later or they would be dragged off their spots.
        findHeights();
        plantFeet();
        for (const auto& plant : c.plants)
            if (!isFoot(plant.limb)) holdStill(plant);
        for (const auto& to : c.reaches) reachOut(to);
        // Touches aim at the body itself, so they wait until hips and legs are done.
        for (int i = 0; i <= last; ++i) touchBody(baked.postures[i], timeOf(i));
        // reachOut() does not go round the end, so the two ends may differ by now; Clip::at()
        // passes from one to the other and needs them equal.
        if (c.loops) baked.postures.back() = baked.postures.front();
        noteTravel();
        return std::move(baked);
    }

private:
    const ClipTable& c;
    const int last;
    BakedClip baked;

    float timeOf(int i) const { return float(i) / float(last); }
    int frameOf(float time) const { return std::clamp(int(std::lround(time * float(last))), 0, last); }
    float value(int row, float time) const { return c.rows[row].at(time, c.loops); }

    /// How far the whole body has come over the grass since the clip began.
    Vec3 moved(float time) const {
        // x points to the left, hence the minus. A speed of 4 m/s at time 0.5 of a 0.6 s clip
        // gives 1.2 m. The postures themselves stay on the spot.
        return {-c.side * time * c.length_s, 0, c.speed * time * c.length_s + value(row::rootFwd, time) / 100};
    }

    Posture fromRows(float time) const {
        const auto v = [&](int row) { return value(row, time); };
        Posture p;
        // The height is provisional: findHeights() replaces it. Rows are in centimetres, postures
        // in metres.
        p.hips = {-v(row::pelSide) / 100, bone::all[bone::Hips].offset.y, v(row::pelFwd) / 100};
        p.turns[bone::Hips] =
            about(0, 1, 0, v(row::pelTurn)) * about(1, 0, 0, v(row::pelPitch)) * about(0, 0, 1, v(row::pelRoll));
        // Each of the two spine bones gets half: a bend of 40 degrees is 20 and 20.
        const Quat spine = about(0, 1, 0, v(row::spTurn) / 2) * about(1, 0, 0, v(row::spBend) / 2) *
                           about(0, 0, 1, v(row::spSide) / 2);
        p.turns[bone::Spine] = p.turns[bone::Spine1] = spine;
        const auto head = [&](float share) {
            return about(0, 1, 0, v(row::hdTurn) * share) * about(1, 0, 0, v(row::hdNod) * share) *
                   about(0, 0, 1, v(row::hdTilt) * share);
        };
        p.turns[bone::Neck] = head(0.4f);
        p.turns[bone::Head] = head(0.6f);
        for (const bool left : {true, false}) {
            const auto s = [&](int row) { return v(left ? row + row::sided : row); };
            const float out = left ? 1.0f : -1.0f;   // to the left about z and y
            const int leg = left ? bone::LeftUpLeg : bone::RightUpLeg, arm = left ? bone::LeftArm : bone::RightArm;
            // A positive turn about x swings what hangs down backwards, so hip, shoulder and elbow
            // carry a minus to go forward and the knee does not.
            p.turns[leg] = about(1, 0, 0, -s(row::hip)) * about(0, 0, 1, out * s(row::hipab)) *
                           about(0, 1, 0, out * s(row::hiprot));
            p.turns[leg + 1] = about(1, 0, 0, s(row::knee));
            p.turns[leg + 2] = about(1, 0, 0, -s(row::ank));
            p.turns[leg + 3] = about(1, 0, 0, -s(row::toe));
            p.turns[arm - 1] = about(0, 0, 1, out * s(row::shrug));
            raiseArm(p, arm,
                     about(1, 0, 0, -s(row::sh)) * about(0, 0, 1, out * s(row::shab)) *
                         about(0, 1, 0, -out * s(row::shrot)));
            p.turns[arm + 1] = about(1, 0, 0, -s(row::elb));
            p.turns[arm + 2] = about(0, 1, 0, -out * s(row::palm)) * about(0, 0, 1, -out * s(row::wr));
            p.turns[arm + 3] = about(0, 0, 1, -out * s(row::grip));
        }
        return p;
    }

    // In a loop the last posture is the first again, so frames are counted modulo last: with 48,
    // -1 becomes 47 and 49 becomes 1. Elsewhere the ends are held.
    int neighbour(int i) const { return c.loops ? ((i % last) + last) % last : std::clamp(i, 0, last); }
    std::vector<float> around(const std::vector<float>& values, int reach, auto join) const {
        std::vector<float> result(values.size());
        for (int i = 0; i <= last; ++i) {
            result[i] = values[i];
            for (int k = 1; k <= reach; ++k)
                result[i] = join(join(result[i], values[neighbour(i - k)]), values[neighbour(i + k)]);
        }
        return result;
    }
    std::vector<float> highest(const std::vector<float>& values, int reach) const {
        return around(values, reach, [](float a, float b) { return std::max(a, b); });
    }
    std::vector<float> average(const std::vector<float>& values, int reach) const {
        auto sums = around(values, reach, [](float a, float b) { return a + b; });
        for (float& sum : sums) sum /= float(2 * reach + 1);
        return sums;
    }

    std::vector<ClipJump> jumps() const {
        std::vector<ClipJump> all = c.jumps;
        // With half, a jump from 0.1 to 0.4 comes again from 0.6 to 0.9. A copy may pass 1, which
        // findHeights() folds back to the beginning of the round.
        if (c.half)
            for (const auto& jump : c.jumps) all.push_back({jump.from + 0.5f, jump.until + 0.5f, jump.height_cm});
        return all;
    }

    /// Nobody types heights: the body sinks until its lowest point rests on the grass. In a jump the hips fly a
    /// parabola.
    void findHeights() {
        std::vector<float> resting(last + 1);
        for (int i = 0; i <= last; ++i)
            resting[i] = baked.postures[i].hips.y - lowestPoint(jointsOf(baked.postures[i]));
        std::vector<float> heights = average(resting, 2);   // another point takes over the weight without a jerk
        for (const auto& jump : jumps()) {
            const int from = frameOf(jump.from), until = int(std::lround(jump.until * float(last)));
            if (until <= from) continue;
            const float low = heights[from], end = heights[until > last ? until - last : until];
            for (int i = from; i <= until; ++i) {
                const float s = float(i - from) / float(until - from);
                float& height = heights[i > last ? i - last : i];
                // 4 * s * (1 - s) is 1 halfway: 40 cm add 0.40 m there to the straight line from
                // take-off to landing, and nothing at either end. The resting height is the floor,
                // so a leg stretched down in flight does not sink into the grass.
                height = std::max(
                    mix(low, end, s) + jump.height_cm / 100 * 4 * s * (1 - s), resting[i > last ? i - last : i]);
            }
        }
        for (int i = 0; i <= last; ++i) baked.postures[i].hips.y = heights[i];
    }

    struct Pin {
        ClipPlant plant;
        Vec3 spot;   // on the grass, seen from where the clip began
    };
    /// 1 while the limb stands, falling off on both sides.
    float weight(const ClipPlant& plant, float time, float soft) const {
        const auto within = [&](float t) {
            // With until 0.5 and soft 0.1, time 0.55 gives smooth(0.5) and 0.6 gives smooth(0).
            // The 0.01 keeps a soft of 0 from dividing by zero.
            return smooth(1 - std::max(plant.from - t, t - plant.until) / std::max(soft, 0.01f));
        };
        // A plant from 0.9 to 1.1 still holds at 0.05, which is 1.05 in its own round.
        return c.loops ? std::max({within(time), within(time + 1), within(time - 1)}) : within(time);
    }
    /// The time of that round in which the plant lies.
    float roundOf(const ClipPlant& plant, float time) const {
        if (!c.loops) return time;
        const float middle = (plant.from + plant.until) / 2;
        return time - std::round(time - middle);
    }
    /// The spot that changes the drawn step least.
    Pin pin(const ClipPlant& plant) const {
        Vec3 sum;
        int count = 0;
        // The spot is the mean of where the drawn limb is on the ground during the plant. Frames
        // may run past the end, as those of a plant shifted by half a round can, so the posture
        // index folds back while the way in moved() goes on growing.
        const int from = int(std::lround(plant.from * float(last))),
                  until = int(std::lround(plant.until * float(last)));
        for (int i = from; i <= until; ++i, ++count) {
            const int frame = c.loops ? ((i % last) + last) % last : std::clamp(i, 0, last);
            sum += tip(jointsOf(baked.postures[frame]), plant.limb) + moved(timeOf(i));
        }
        Pin pin{plant, count ? sum / float(count) : Vec3{}};
        pin.spot.y = isFoot(plant.limb) ? kBallOfFoot : 0.02f;
        return pin;
    }

    // Collects a spot for each stand, lowers the hips where a leg is too short, then bends the
    // legs. The spots are all measured before a posture changes, since they come from the drawn
    // step.
    void plantFeet() {
        std::vector<Pin> pins;
        for (const auto& plant : c.plants) {
            if (!isFoot(plant.limb)) continue;
            pins.push_back(pin(plant));
            // With half, one written foot stands for both: the other follows half a round later.
            if (!c.half) continue;
            const Limb other = plant.limb == Limb::LeftFoot ? Limb::RightFoot : Limb::LeftFoot;
            pins.push_back(pin({other, plant.from + 0.5f, plant.until + 0.5f}));
        }
        const auto target = [&](const Pin& pin, int i, const Joints& joints, float& share) {
            // Before and after he steers for the place where the foot comes down or leaves, seen from his body.
            const float standing = std::clamp(roundOf(pin.plant, timeOf(i)), pin.plant.from, pin.plant.until);
            // Seen from the moving body the spot slides back: at 4 m/s, a quarter of a 0.6 s round
            // takes 0.6 m.
            const Vec3 drawn = tip(joints, pin.plant.limb), spot = pin.spot - moved(standing);
            share = weight(pin.plant, timeOf(i), 2.2f * c.soft);   // in the air he already steers for the spot
            const Vec3 flat = mix(drawn, spot, share);
            // The height follows in a narrower span than the ground position, so the drawn lift of
            // the swing survives longer.
            return Vec3{flat.x, mix(drawn.y, spot.y, weight(pin.plant, timeOf(i), c.soft)), flat.z};
        };

        // Hips sink where a leg would not reach its spot, and begin a little before.
        std::vector<float> sink(last + 1);
        for (int i = 0; i <= last; ++i) {
            const Joints joints = jointsOf(baked.postures[i]);
            for (const Pin& pin : pins) {
                float share;
                const Vec3 spot = target(pin, i, joints, share);
                share = weight(pin.plant, timeOf(i), 0.5f * c.soft);   // only for a foot that stands
                if (share <= 0) continue;
                const int leg = upperOf(pin.plant.limb);
                const Vec3 ankle = spot - joints.turns[leg + 2] * tipOf(pin.plant.limb), hip = joints.at[leg];
                const float reach = 0.838f, flat = std::hypot(ankle.x - hip.x, ankle.z - hip.z);
                // The hip may be no higher than Pythagoras allows: 0.30 m aside leaves 0.78 m of
                // height, so an ankle at 0.10 permits 0.88 and a hip joint at 0.92 sinks by 0.04.
                // The 0.05 keeps the root real when the spot is too far aside.
                const float highest = ankle.y + std::sqrt(std::max(reach * reach - flat * flat, 0.05f));
                sink[i] = std::max(sink[i], (hip.y - highest) * share);
            }
        }
        // Each of the nine maxima averaged has the frame itself in its window, so their mean
        // cannot fall below its own sink.
        const std::vector<float> eased = average(highest(sink, 4), 4);   // smooth, and nowhere less than needed
        for (int i = 0; i <= last; ++i) {
            Posture& posture = baked.postures[i];
            posture.hips.y -= eased[i];
            const Joints joints = jointsOf(posture);
            for (const Pin& pin : pins) {
                float share;
                const Vec3 spot = target(pin, i, joints, share);
                if (share <= 0) continue;
                // The order matters: laying the foot flat turns it, reachWith() needs that turn to
                // place the ankle, and the toes are bent to suit the direction the foot ends up
                // with.
                layFlat(posture, upperOf(pin.plant.limb) + 2, weight(pin.plant, timeOf(i), c.soft));
                reachWith(posture, pin.plant.limb, spot);
                flattenToes(posture, upperOf(pin.plant.limb) + 2, share);
            }
            liftSunkenFeet(posture);
        }
        for (const Pin& pin : pins) softenEdges(pin.plant);
        if (c.speed != 0 || c.side != 0) clearTheGrass(pins);
    }

    /// A foot that moves over the grass is in the air: it rises as soon as it leaves its spot, and comes down onto the
    /// next.
    void clearTheGrass(const std::vector<Pin>& pins) {
        constexpr float kRise = 1.5f, kClear = 0.045f;   // m/s, m
        for (int i = 0; i <= last; ++i)
            for (const Limb foot : {Limb::LeftFoot, Limb::RightFoot}) {
                float away_s = 9;   // from the nearest moment at which it stands
                for (const Pin& pin : pins) {
                    const float time = roundOf(pin.plant, timeOf(i));
                    if (pin.plant.limb == foot)
                        away_s = std::min(
                            away_s, std::max({pin.plant.from - time, time - pin.plant.until, 0.0f}) * c.length_s);
                }
                const Vec3 ball = tip(jointsOf(baked.postures[i]), foot);
                // After 0.02 s in the air the ball must be 0.030 higher than standing, 0.055 m in
                // all; from 0.03 s on the limit is 0.070.
                const float least = kBallOfFoot + std::min(away_s * kRise, kClear);
                if (away_s < 9 && ball.y < least) reachWith(baked.postures[i], foot, {ball.x, least, ball.z});
            }
    }

    /// Who stands on a foot does not hold its toes up.
    static void layFlat(Posture& posture, int foot, float share) {
        const Vec3 ahead = jointsOf(posture).turns[foot] * Vec3{0, 0, 1};
        // A positive turn about x lowers the toes; at share 1 the foot comes out level.
        if (ahead.y > 0)
            posture.turns[foot] = posture.turns[foot] * about(1, 0, 0, std::asin(ahead.y) / kDegree * share);
    }
    /// The heel rises, the toes stay on the grass.
    static void flattenToes(Posture& posture, int foot, float share) {
        const Vec3 ahead = jointsOf(posture).turns[foot] * Vec3{0, 0, 1};
        // A foot that points 30 degrees down needs its toes 30 up to lie flat; beyond 60 they bend
        // no further.
        const float raised = std::clamp(std::asin(-ahead.y) / kDegree, 0.0f, 60.0f);
        posture.turns[foot + 1] = blend(posture.turns[foot + 1], about(1, 0, 0, -raised), share);
    }

    /// Where a limb comes to its spot and leaves it, the drawn swing and the pinned one rarely meet: they are led into
    /// each other in the frames around, never in those in which it stands.
    void softenEdges(const ClipPlant& plant) {
        const int upper = upperOf(plant.limb);
        std::vector<int> frames;
        // Standing frames have weight even with the narrowest softness and are left out; those
        // that merely steer for the spot are taken.
        for (int i = 0; i <= last; ++i)
            if (weight(plant, timeOf(i), 0.01f) <= 0 && weight(plant, timeOf(i), 2.2f * c.soft) > 0)
                frames.push_back(i);
        for (int round = 0; round < 5; ++round) {
            // Each round reads the copy, so that a frame does not see neighbours already changed
            // in the same round.
            const auto before = baked.postures;
            for (int i : frames)
                for (int b = upper; b < upper + 3; ++b) {
                    const Quat between =
                        blend(before[neighbour(i - 1)].turns[b], before[neighbour(i + 1)].turns[b], 0.5f);
                    baked.postures[i].turns[b] = blend(before[i].turns[b], between, 0.5f);
                }
        }
    }

    /// Not while he lies or kneels: there the legs would turn over.
    static void liftSunkenFeet(Posture& posture) {
        if (posture.hips.y < 0.6f) return;
        const Joints joints = jointsOf(posture);
        for (const Limb foot : {Limb::LeftFoot, Limb::RightFoot}) {
            const int leg = upperOf(foot);
            // Negative when a sphere of foot or toes is below the grass, by that depth: -0.01
            // lifts the tip by 0.01, and up to 2 mm are let pass.
            float sunk = 0;
            for (const Sphere& s : kSpheres)
                if (s.bone == leg + 2 || s.bone == leg + 3)
                    sunk = std::min(sunk, joints.point(s.bone, s.place).y - s.radius);
            if (sunk < -0.002f) reachWith(posture, foot, tip(joints, foot) - Vec3{0, sunk, 0});
        }
    }

    void holdStill(const ClipPlant& plant) {
        const Pin hand = pin(plant);
        for (int i = 0; i <= last; ++i) {
            const float share = weight(plant, timeOf(i), 2.2f * c.soft);
            if (share <= 0) continue;
            const Vec3 spot = hand.spot - moved(roundOf(plant, timeOf(i)));
            reachWith(baked.postures[i], plant.limb, mix(tip(jointsOf(baked.postures[i]), plant.limb), spot, share));
        }
        softenEdges(plant);
    }

    /// Keeps the drawn swing and leads it through the written point.
    void reachOut(const ClipReach& to) {
        const Vec3 place{-to.right_cm / 100, to.up_cm / 100, to.forward_cm / 100};
        const float at = to.hit * float(last);   // mostly between two postures, and a foot moves 30 cm in that time
        const int before = std::min(int(at), last - 1);
        const auto drawn = [&](int i) { return tip(jointsOf(baked.postures[i]), to.limb); };
        // With last 48 and hit 0.51 the drawn point lies 0.48 of the way from posture 24 to 25.
        // What it lacks is added to the whole swing, in full at the hit and less towards both
        // ends.
        const Vec3 off = place - mix(drawn(before), drawn(before + 1), at - float(before));
        for (int i = frameOf(to.from); i <= frameOf(to.until); ++i) {
            const float time = timeOf(i);
            const float share = time < to.hit ? smooth((time - to.from) / std::max(to.hit - to.from, 0.01f))
                                              : smooth((to.until - time) / std::max(to.until - to.hit, 0.01f));
            Posture& posture = baked.postures[i];
            if (share > 0) reachWith(posture, to.limb, tip(jointsOf(posture), to.limb) + off * share);
        }
        baked.contacts.push_back({to.hit, upperOf(to.limb) + 2, place});
    }

    void touchBody(Posture& posture, float time) const {
        // The hands aim at the body as it was before either moved, so the order of touches does
        // not shift a target.
        const Joints before = jointsOf(posture);
        for (const ClipTouch& touch : c.touches) {
            const auto within = [&](float t) {
                // Rises in the ease before from and fades in the ease after until: with from 0.3
                // and ease 0.1 it begins at 0.2 and is full at 0.3.
                return smooth((t - touch.from) / touch.ease + 1) * smooth((touch.until - t) / touch.ease + 1);
            };
            const float share = c.loops ? std::max({within(time), within(time - 1), within(time + 1)}) : within(time);
            if (share <= 0) continue;
            const Vec3 palm = tip(before, touch.limb);
            reachWith(posture, touch.limb, mix(palm, placeOf(touch, before), share), End::GoesAlong);
        }
    }
    Vec3 placeOf(const ClipTouch& touch, const Joints& joints) const {
        const bool left = isLeft(touch.limb);
        if (touch.place == "hand") {   // palms together, between where both are drawn
            const Vec3 middle = (tip(joints, Limb::LeftHand) + tip(joints, Limb::RightHand)) / 2;
            const Vec3 apart = normalised(tip(joints, Limb::LeftHand) - tip(joints, Limb::RightHand)) * 0.018f;
            return left ? middle + apart : middle - apart;
        }
        for (const Place& place : kPlaces) {
            if (place.name != touch.place) continue;
            // The table is written for the left hand. For the right one, bones from LeftShoulder
            // on change to their twin and x changes sign; bones numbered before it have no side
            // and stay.
            const int bone = !left && place.bone >= bone::LeftShoulder ? bone::twin(place.bone) : place.bone;
            return joints.point(bone, left ? place.place : Vec3{-place.place.x, place.place.y, place.place.z});
        }
        fail("clip ", c.name, ": there is no place \"", touch.place, "\"");
    }

    void noteTravel() {
        // A single key is a constant and no way: travelled stays empty, and Clip::travelled()
        // answers with zero.
        if (c.rows[row::rootFwd].times.size() > 1)
            for (int i = 0; i <= last; ++i) baked.travelled.push_back({0, 0, value(row::rootFwd, timeOf(i)) / 100});
        // Positive angles turn to the left, so first minus last is clockwise: from 0 to -90 gives
        // 90.
        baked.turned_deg = value(row::pelTurn, 0) - value(row::pelTurn, 1);
        if (c.loops) baked.turned_deg = 0;
    }
};
}   // namespace

// "hand" has no row in kPlaces because placeOf() works it out from both palms.
bool isPlaceOfBody(std::string_view name) {
    return name == "hand" || std::ranges::any_of(kPlaces, [name](const Place& place) { return place.name == name; });
}

float lowestPoint(const Joints& joints) {
    float lowest = 9;
    for (const Sphere& s : kSpheres) lowest = std::min(lowest, joints.point(s.bone, s.place).y - s.radius);
    return lowest;
}

BakedClip bake(const ClipTable& table) {
    if (table.rounds > 1) {
        ClipTable once = table;
        // Without the division one round would be stretched over the time of all; setting rounds
        // to 1 ends the recursion.
        once.length_s /= float(table.rounds);
        once.rounds = 1;
        BakedClip clip = bake(once);
        // Further rounds leave out their first posture, whose place the last of the round before
        // takes: three rounds of 48 steps make 49 + 48 + 48 = 145.
        const std::vector<Posture> round(clip.postures.begin() + 1, clip.postures.end());
        for (int i = 1; i < table.rounds; ++i) clip.postures.insert(clip.postures.end(), round.begin(), round.end());
        return clip;
    }
    if (!table.original) return Baker(table).run();
    // The other clip is baked and then turned over left to right: postures, bones and places of
    // contacts, and the sense of the turn. The way needs nothing, as noteTravel() writes 0 for x.
    BakedClip clip = bake(*table.original);
    for (Posture& posture : clip.postures) posture = mirrored(posture);
    for (Contact& contact : clip.contacts) {
        contact.bone = bone::twin(contact.bone);
        contact.place.x = -contact.place.x;
    }
    clip.turned_deg = -clip.turned_deg;
    return clip;
}
