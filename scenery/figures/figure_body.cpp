/*
 * Builds the skinned mesh of a clothed figure in the binding posture, and moves its vertices into
 * other postures on the processor. Body gathers the points in one Loft: a part lays rings round
 * the trunk or a limb, joins neighbouring rings into faces and closes or hems the ends. Parts hang
 * together by sharing rings: the shirt's first row starts the shorts, an armhole starts its
 * sleeve, the end of an arm starts the palm. This fixes much of the order in makeBody. Weights are
 * given as points are added, and posed applies them with a turn and a move per bone.
 */
#include "scenery/figures/figure_body.hpp"

#include <cmath>

#include "scenery/figures/loft.hpp"

using namespace lofting;

namespace {
// Height in cm, half width, depth in front, depth behind. Row numbers matter: makeShirt hangs rows
// 0 to 2 on hips and thighs, cuts the armholes between rows 6 and 9 and lowers the front of rows
// 10 and 11, so an added row shifts all of these.
constexpr Section kShirt[] = {   // the first lies inside: from there the shorts go on
    {88.6f, 17.3f, 11.7f, 14.0f},  {88.5f, 18.2f, 12.3f, 14.8f},  {95.5f, 17.3f, 11.8f, 13.9f},
    {104, 15.8f, 11.0f, 11.0f},    {112.5f, 16.4f, 11.5f, 10.8f}, {120.5f, 18.4f, 12.9f, 12.0f},
    {128.5f, 20.0f, 13.5f, 13.0f}, {135, 20.3f, 12.9f, 13.3f},    {141, 19.4f, 11.0f, 12.7f},
    {146.3f, 15.0f, 8.4f, 9.8f},   {149.4f, 9.6f, 7.4f, 8.2f},    {151, 7.3f, 6.9f, 7.1f}};
constexpr Section kLeg[] = {
    {28.5f, 7.2f, 8.0f, 7.2f}, {37, 6.0f, 6.9f, 5.9f},    {43, 5.5f, 6.2f, 5.0f}, {48.8f, 5.1f, 5.2f, 5.2f},
    {49.2f, 5.7f, 5.6f, 6.2f}, {56.5f, 5.9f, 4.9f, 7.6f}, {63, 5.4f, 4.4f, 7.0f}, {70, 4.5f, 4.0f, 5.3f},
    {77, 3.9f, 3.9f, 4.2f},    {83.5f, 3.9f, 4.1f, 4.2f}};
constexpr Section kArm[] = {
    {18, 4.8f, 5.1f, 5.0f}, {25, 4.3f, 4.5f, 4.4f}, {28.5f, 4.3f, 4.3f, 4.4f}, {32.5f, 4.4f, 4.5f, 4.3f},
    {38, 4.0f, 4.3f, 3.9f}, {46, 3.0f, 3.5f, 3.2f}, {52.5f, 2.4f, 3.0f, 2.9f}};

// Exponent 2 gives an ellipse; larger ones push the points towards the corners of a box. pow gets
// the size without the sign, as a negative number with a broken power is not a number, and
// copysign puts the sign back.
Vec3 outline(const Section& s, float angle, float exponent) {   // from his left over the back
    const auto bend = [exponent](float v) { return std::copysign(std::pow(std::fabs(v), 2 / exponent), v); };
    const float x = bend(std::cos(angle)) * s.side, z = -bend(std::sin(angle));
    return {x, 0, z * (z > 0 ? s.front : s.back)};
}

/// Larger than life, as the head: thin limbs, small hands and feet are lost from the stands.
constexpr float kLimbs = 1.22f, kHands = 1.22f, kBoots = 1.2f, kChest = 1.07f, kClothes = 1.07f;

// The code counts on the numbering of the bones: + 1 and + 2 reach the next joints of a limb, arm
// - 1 its shoulder. Renumbering the skeleton would hang points on wrong bones.
struct Body {
    Loft b;
    const Joints joints = jointsOf(bindingPosture());

    // ---- weights: smooth steps along trunk and limbs
    static Weights trunk(Vec3 p) {
        const float y = p.y / cm;
        // The weights add up to 1 only because these bands do not overlap: spine is full at 110 cm
        // before upper starts at 111, and upper is full at 125 before neck starts at 148.
        const float spine = smooth(97, 110, y), upper = smooth(111, 125, y), neck = smooth(148, 155, y);
        return {{bone::Hips, 1 - spine},
                {bone::Spine, spine * (1 - upper)},
                {bone::Spine1, upper * (1 - neck)},
                {bone::Neck, neck}};
    }
    // Takes the share from all bones in proportion, so a sum of 1 stays 1. Later calls cover
    // earlier ones: a share of 1 leaves nothing of them.
    static void blendIn(Weights& weights, int number, float share) {
        for (auto& [other, weight] : weights) weight *= 1 - share;
        weights[number] += share;
    }
    float along(int from, int to, Vec3 p) const {   // cm from the first joint towards the second
        return dot(p - joints.at[from], normalised(joints.at[to] - joints.at[from])) / cm;
    }
    /// `share` is how far cloth goes with the arm.
    Weights shoulder(Vec3 p, int arm, float share) const {
        // Shoulder, armhole and sleeve are laid over the trunk's weights in this order. The
        // armhole is full at a share of 0.5, and only then the sleeve begins: 0.25 gives the
        // armhole half, 0.75 gives half to each, 1 gives all to the sleeve.
        Weights w = trunk(p);
        // Needs the left pair first in kSleeveBones, and each sleeve numbered directly after its
        // armhole.
        const int armhole = kSleeveBones[arm == bone::LeftArm ? 0 : 2].number, sleeve = armhole + 1;
        blendIn(w, arm - 1, 0.75f * smooth(6, 16, std::fabs(p.x) / cm) * smooth(128, 142, p.y / cm));
        blendIn(w, armhole, std::min(2 * share, 1.0f));
        blendIn(w, sleeve, std::max(2 * share - 1, 0.0f));
        return w;
    }
    Weights shirtAt(Vec3 p) const {
        const int arm = p.x > 0 ? bone::LeftArm : bone::RightArm;
        // beside is the distance from the arm's axis, by Pythagoras. On the axis, rounding can
        // make the difference slightly negative; max keeps that from the root.
        const float s = along(arm, arm + 1, p), away = distance(p, joints.at[arm]) / cm,
                    beside = std::sqrt(std::max(0.0f, away * away - s * s));
        return shoulder(p, arm, smooth(-7, 8, s) * smooth(15, 8, beside) * smooth(130, 143, p.y / cm));
    }
    // s is in cm down the arm. Elbow and wrist bands, 23.5 to 33.5 and 51 to 56.5, must stay apart
    // for the sum to be 1, as in trunk; legAt has the same rule.
    Weights armAt(int arm, float s) const {
        const float elbow = smooth(28.5f - 5, 28.5f + 5, s), wrist = smooth(54 - 3, 54 + 2.5f, s);
        return {{arm, 1 - elbow}, {arm + 1, elbow * (1 - wrist)}, {arm + 2, wrist}};
    }
    Weights legAt(int leg, float s) const {
        const float knee = smooth(43.5f - 5, 43.5f + 5, s), ankle = smooth(85 - 5, 85 + 2, s);
        return {{leg, 1 - knee}, {leg + 1, knee * (1 - ankle)}, {leg + 2, ankle}};
    }
    // Starts wholly on the hips and gives more to the thigh the further down and out the point
    // lies. On the middle line the thigh gets less than half of what it gets at the side.
    Weights groin(Vec3 p, bool left) const {
        const int leg = left ? bone::LeftUpLeg : bone::RightUpLeg;
        Weights w{{bone::Hips, 1}};
        const float apart = smooth(-1, 7, std::fabs(p.x) / cm);   // the middle belongs to both legs
        blendIn(w, leg, smooth(-4, 13, along(leg, leg + 1, p)) * (0.35f + 0.65f * apart));
        return w;
    }

    /// A point of a limb's cross-section: `out` is away from the body.
    Vec3 limbPoint(int upper, float s_cm, Vec3 across_cm) const {
        const int bones[] = {upper, upper + 1, upper + 2};
        // Past the first bone's length the point is set in the second bone's frame, so the tube
        // bends with the joint. Bones run towards negative y: if the first is 28.5 cm long, 20
        // gives y = -20 and 38 gives y = -9.5 in the second.
        const float first = length(bone::all[upper + 1].offset) / cm;
        const int number = s_cm < first ? 0 : 1;
        return joints.point(bones[number], Vec3{across_cm.x, number ? first - s_cm : -s_cm, across_cm.z} * cm);
    }

    /// Returns where the shorts begin. There is no waist under the shirt: it would come through where he bends.
    Loft::Ring makeShirt() {
        // Column 0 is his left side, 5 the middle of the back, 10 the right side, 15 the middle of
        // the front. The armholes and makeShorts rely on these numbers, so kColumns cannot change
        // alone.
        constexpr int kColumns = 20, kRows = int(std::size(kShirt));
        const size_t first = b.faces.size();
        std::array<Loft::Ring, kRows> rows;
        for (int r = 0; r < kRows; ++r) {
            for (int c = 0; c < kColumns; ++c) {
                Vec3 p = outline(kShirt[r], kTurn * float(c) / kColumns, 2.35f);
                p = p * mix(1.f, kChest, smooth(149, 141, kShirt[r].at));   // the collar fits the neck
                p = Vec3{p.x, kShirt[r].at + (r > 9 && p.z > 0 ? -1.5f : 0), p.z - 0.8f} * cm;
                // The hem lies over the shorts and follows the thighs as they do.
                rows[r].points.push_back(b.add(p, r < 3 ? groin(p, p.x > 0) : shirtAt(p)));
            }
            const float v = (151 - kShirt[r].at) / (151 - 88.5f) * 0.43f;
            // One more uv than points: the last quad returns to point 0 but needs u = 0.6 there.
            // With u = 0 it would show the whole width backwards.
            for (int c = 0; c <= kColumns; ++c) rows[r].uvs.push_back({0.6f * float(c) / kColumns, v});
        }
        constexpr int kLow = 6, kHigh = 9;   // the armholes lie between these rows
        const auto open = [](int r, int c) {
            const int off = std::min(c % 10, 10 - c % 10);   // columns from the side
            return r > kLow && r < kHigh && off <= 1;
        };
        for (int r = 0; r + 1 < kRows; ++r)
            for (int c = 0; c < kColumns; ++c) {
                const int n = (c + 1) % kColumns;
                // One open corner is enough to drop a quad. So the hole is 3 quads high and 4
                // wide, and its edge runs along rows 6 and 9 and the columns two away from the
                // side.
                if (open(r, c) || open(r, n) || open(r + 1, c) || open(r + 1, n)) continue;
                b.quad({rows[r].points[c], rows[r].uvs[c]}, {rows[r].points[n], rows[r].uvs[c + 1]},
                       {rows[r + 1].points[n], rows[r + 1].uvs[c + 1]}, {rows[r + 1].points[c], rows[r + 1].uvs[c]});
            }
        hem(rows[kRows - 1], 0.72f, {0, -0.8f * cm, 0});
        b.faceOut(first);
        for (const bool left : {true, false}) {
            const int side = left ? 0 : 10;
            Loft::Ring hole;
            // The edge of the hole once round, 3 + 2 + 5 + 2 + 2 = 14 points. Adding kColumns
            // turns column -2 into 18 before the remainder is taken.
            const auto take = [&](int r, int c) { hole.points.push_back(rows[r].points[(c + kColumns) % kColumns]); };
            for (int c : {0, 1, 2}) take(kLow, side + c);
            for (int r : {7, 8}) take(r, side + 2);
            for (int c : {2, 1, 0, -1, -2}) take(kHigh, side + c);
            for (int r : {8, 7}) take(r, side - 2);
            for (int c : {-2, -1}) take(kLow, side + c);
            makeSleeve(left, hole);
        }
        return rows[0];
    }

    /// Drawn in to the body: a hem is seen from below as cloth, not as a hole.
    void hem(const Loft::Ring& ring, float inwards, Vec3 up) {
        // inwards is the part of the distance from the middle that stays: 0.72 draws the edge in
        // by 28 percent. The new points take over the weights of the old ones, so the strip moves
        // with its edge. An empty ring would divide by 0.
        Vec3 middle;
        for (int p : ring.points) middle += b.points[p];
        middle = middle / float(ring.points.size());
        Loft::Ring inner;
        inner.uvs = ring.uvs;
        for (int p : ring.points) inner.points.push_back(b.add(mix(middle, b.points[p], inwards) + up, b.weights[p]));
        b.join(ring, inner);
    }

    void makeSleeve(bool left, Loft::Ring hole) {
        const size_t first = b.faces.size();
        const int arm = left ? bone::LeftArm : bone::RightArm, n = int(hole.points.size());
        const Quat turn = joints.turns[arm].inverse();
        float start = 0;   // the rings follow the hole round, so nothing twists
        std::vector<float> angles;
        for (int p : hole.points) {
            const Vec3 own = turn * (b.points[p] - joints.at[arm]);
            angles.push_back(std::atan2(own.z, own.x));
        }
        // The first two points tell which way the hole runs round the arm; wrapping keeps a jump
        // across half a turn from reversing the sign. With 14 points a step is about 25.7 degrees.
        float step = wrapAngle((angles[1] - angles[0]) / kDegree) > 0 ? kTurn / float(n) : -kTurn / float(n);
        Vec2 sum;
        // Each point proposes a start angle. They are added as unit vectors because a plain mean
        // fails at the wrap: 179 and -179 degrees would give 0 and not 180.
        for (int i = 0; i < n; ++i) {
            const float off = angles[i] - step * float(i);
            sum = sum + Vec2{std::cos(off), std::sin(off)};
        }
        start = std::atan2(sum.y, sum.x);

        const float u0 = left ? 0.622f : 0.811f, u1 = left ? 0.808f : 0.99f;
        const auto uvs = [&](Loft::Ring& ring, float v) {
            ring.uvs.clear();
            for (int i = 0; i <= n; ++i) ring.uvs.push_back({mix(u0, u1, float(i) / float(n)), v});
        };
        uvs(hole, 0.002f);
        constexpr Section kSleeve[] = {
            {4, 7.6f, 7.5f, 7.5f}, {9, 7.4f, 7.4f, 7.3f}, {14.5f, 7.2f, 7.3f, 7.2f}, {20.5f, 7.1f, 7.3f, 7.2f}};
        Loft::Ring before = hole;
        for (const Section& s : kSleeve) {
            Loft::Ring ring;
            for (int i = 0; i < n; ++i) {
                const float angle = start + step * float(i);
                const Vec3 across{
                    std::cos(angle) * s.side, 0, std::sin(angle) * (std::sin(angle) > 0 ? s.front : s.back)};
                const Vec3 p = limbPoint(arm, s.at, across * kClothes);
                ring.points.push_back(b.add(p, shoulder(p, arm, smooth(-4, 13, s.at))));
            }
            uvs(ring, 0.2f * (s.at + 2) / 22.5f);
            b.join(before, ring);
            before = std::move(ring);
        }
        // The arm runs towards negative y in its own frame, so this folds the hem 1 cm back up
        // inside the sleeve, whatever way the arm points.
        hem(before, 0.7f, joints.turns[arm] * Vec3{0, 1.0f * cm, 0});
        b.faceOut(first);
    }

    void makeShorts(const Loft::Ring& hips) {
        std::vector<int> crotch;   // front to back, shared by both legs
        for (const Vec3 p : {Vec3{0, 82.8f, 6.5f}, Vec3{0, 81.2f, -1}, Vec3{0, 82.8f, -8.5f}})
            crotch.push_back(b.add(p * cm, {{bone::Hips, 0.7f}, {bone::LeftUpLeg, 0.15f}, {bone::RightUpLeg, 0.15f}}));
        for (const bool left : {true, false}) {
            const size_t begin = b.faces.size();
            Loft::Ring top;   // back middle, outside, front middle, then inside from front to back
            // Left counts down from column 5 through 20 % 20 = 0, his side, to 15; right counts up
            // from 5 through 10 to 15. Both legs thus use columns 5 and 15 and the crotch points,
            // so no gap can open between them.
            for (int i = 0; i <= 10; ++i) top.points.push_back(hips.points[left ? (25 - i) % 20 : 5 + i]);
            for (int p : crotch) top.points.push_back(p);
            makeShortLeg(left, top);
            b.faceOut(begin);
        }
    }

    void makeShortLeg(bool left, Loft::Ring& top) {
        const int leg = left ? bone::LeftUpLeg : bone::RightUpLeg, n = int(top.points.size());
        const float out = left ? 1.0f : -1.0f;
        const auto uvs = [&](Loft::Ring& ring, float v) {
            for (int i = 0; i <= n; ++i) {
                const float u = i <= 10 ? float(i) / 20 : 0.5f + float(i - 10) / 8;   // the outside at a quarter
                ring.uvs.push_back({(left ? 0.001f : 0.301f) + 0.298f * u, v});
            }
        };
        uvs(top, 0.533f);
        constexpr Section kRings[] = {
            {10, 10.0f, 10.6f, 11.2f}, {17, 10.0f, 10.4f, 10.4f}, {24, 10.2f, 10.5f, 10.2f}, {31, 10.5f, 10.8f, 10.3f}};
        Loft::Ring before = top;
        for (const Section& s : kRings) {
            Loft::Ring ring;
            // The outside runs from -100.8 to 100.8 degrees, as 180 * 0.5 * 1.12 = 100.8. The
            // inside goes on from there to 259.2, which is -100.8 again, so the ring closes. Angle
            // 0 points away from the other leg.
            for (int i = 0; i < n; ++i) {
                // Ten steps go round the outside from back to front, four round the inside.
                const float angle = i <= 10 ? 0.5f * kTurn * (float(i) / 10 - 0.5f) * 1.12f
                                            : 0.5f * kTurn * (0.56f + 0.88f * float(i - 10) / 4);
                const float x = std::cos(angle) * s.side * out, z = std::sin(angle);
                const Vec3 p = limbPoint(leg, s.at, Vec3{x + out * 0.4f, 0, z * (z > 0 ? s.front : s.back)} * kClothes);
                Weights w = s.at < 18 ? groin(p, left) : Weights{{leg, 1.0f}};
                ring.points.push_back(b.add(p, std::move(w)));
            }
            uvs(ring, 0.533f + 0.185f * (s.at + 2) / 33);
            b.join(before, ring);
            before = std::move(ring);
        }
        hem(before, 0.62f, {0, 1.5f * cm, 0});
    }

    /// A tube along a limb. Returns its open end.
    template <size_t N>
    Loft::Ring makeLimb(int upper, bool left, const Section (&sections)[N], int columns, auto uvOf, auto weightsOf) {
        Loft::Ring before;
        for (const Section& s : sections) {
            Loft::Ring ring;
            for (int c = 0; c < columns; ++c) {
                Vec3 across = outline(s, kTurn * float(c) / float(columns), 2.1f) * kLimbs;
                // Mirroring puts column c at the matching place on both sides, so one uv function
                // serves both. It also reverses the way the ring runs, and the callers run faceOut
                // over the tube afterwards.
                if (!left) across.x = -across.x;
                ring.points.push_back(b.add(limbPoint(upper, s.at, across), weightsOf(upper, s.at)));
            }
            for (int c = 0; c <= columns; ++c) ring.uvs.push_back(uvOf(float(c) / float(columns), s.at));
            if (!before.points.empty()) b.join(before, ring);
            before = std::move(ring);
        }
        return before;
    }

    void makeLegs() {
        const auto uv = [](float u, float s) {   // the sock's edge lies at 49 cm, for every pair of socks
            // The two pieces do not meet at 49 cm. The rows of kLeg at 48.8 and 49.2 get 0.3996
            // and 0.4052, so the jump falls into the narrow strip between them.
            const float v = s < 49 ? 0.222f + 0.179f * (s - 24) / 25 : 0.404f + 0.214f * (s - 49) / 35;
            return Vec2{0.622f + 0.176f * u, v};
        };
        for (const bool left : {true, false}) {
            const size_t first = b.faces.size();
            const int leg = left ? bone::LeftUpLeg : bone::RightUpLeg;
            const Loft::Ring ankle = makeLimb(leg, left, kLeg, 12, uv, [this](int l, float s) { return legAt(l, s); });
            b.close(ankle, legAt(leg, 85), joints.turns[leg + 1] * Vec3{0, -1.5f * cm, 0}, uv(0.5f, 83.5f));
            b.faceOut(first);
            makeBoot(left);
        }
    }

    void makeBoot(bool left) {
        // Along the foot from heel to toe, in cm from the ankle: height of sole and instep, half width.
        constexpr struct {
            float z, sole, top, width;
        } kBoot[] = {{-6.3f, -5.6f, -1.0f, 2.2f}, {-5.3f, -7.4f, 2.2f, 3.5f}, {-2.0f, -7.9f, 3.2f, 4.0f},
                     {2.5f, -7.9f, 2.6f, 4.0f},   {6.5f, -7.7f, -0.6f, 4.1f}, {11, -7.9f, -2.6f, 4.7f},
                     {15.5f, -7.9f, -3.6f, 4.7f}, {19, -7.6f, -4.5f, 3.7f},   {21, -6.9f, -5.4f, 1.9f}};
        constexpr int kColumns = 10;
        constexpr float kSole = -7.9f;
        const int foot = left ? bone::LeftFoot : bone::RightFoot;
        const size_t first = b.faces.size();
        Loft::Ring before;
        for (const auto& s : kBoot) {
            Loft::Ring ring;
            const float middle = (s.sole + s.top) / 2, half = (s.top - s.sole) / 2, toe = smooth(9, 17, s.z);
            for (int c = 0; c < kColumns; ++c) {
                const float angle = kTurn * (float(c) / kColumns - 0.25f);   // from the middle of the sole round
                // The power flattens the underside: -0.81 becomes about -0.91 and -0.31 about
                // -0.59. The upper half stays round.
                const float y = std::sin(angle), flat = y < 0 ? -std::pow(-y, 0.45f) : y;
                const float x =
                    std::cos(angle) * s.width * (y < 0 ? 1.0f : 1 - 0.18f * y) + 0.5f * toe * (left ? -1.0f : 1.0f);
                // Growing from the sole and not from the ankle leaves -7.9 in place, while an
                // instep of 3.2 rises to -7.9 + 11.1 * 1.2 = 5.42.
                const float up = kSole + (middle + flat * half - kSole) * kBoots;   // it stands on the grass as before
                ring.points.push_back(b.add(
                    joints.point(foot, Vec3{x * kBoots, up, s.z * kBoots} * cm), {{foot, 1 - toe}, {foot + 1, toe}}));
            }
            for (int c = 0; c <= kColumns; ++c)
                ring.uvs.push_back({0.625f + 0.36f * (s.z + 6.3f) / 27.3f, 0.642f + 0.136f * float(c) / kColumns});
            if (before.points.empty()) b.close(ring, {{foot, 1}}, {}, {0.622f, 0.71f}, Loft::Cap::Begins);
            else b.join(before, ring);
            before = std::move(ring);
        }
        b.close(before, {{foot + 1, 1}}, joints.turns[foot] * Vec3{0, 0, 0.4f * cm}, {0.988f, 0.71f});
        b.faceOut(first);
    }

    void makeArms(bool gloves) {
        const auto uv = [](float u, float s) { return Vec2{0.812f + 0.176f * u, 0.222f + 0.28f * (s - 11) / 41.5f}; };
        for (const bool left : {true, false}) {
            const size_t first = b.faces.size();
            const int arm = left ? bone::LeftArm : bone::RightArm;
            // The 10 columns must match those of the palm, which takes this last ring over point
            // by point.
            const Loft::Ring wrist = makeLimb(arm, left, kArm, 10, uv, [this](int a, float s) { return armAt(a, s); });
            b.faceOut(first);
            makeHand(left, kHands * (gloves ? 1.22f : 1.0f), wrist.points);
        }
    }

    /// These points of a ring in the order that lies nearest to the places.
    std::vector<int> inStep(std::vector<int> points, const std::vector<Vec3>& places) const {
        // Tries each start in both directions, 20 ways for 10 points, and keeps the least sum of
        // distances, as a wrong start would twist the strip. After a full round of rotations the
        // order is the old one again, ready to be reversed. places needs at least as many entries
        // as points.
        std::vector<int> best;
        float least = 1e9f;
        for (int way = 0; way < 2; ++way, std::ranges::reverse(points))
            for (size_t start = 0; start < points.size(); ++start, std::ranges::rotate(points, points.begin() + 1)) {
                float apart = 0;
                for (size_t i = 0; i < points.size(); ++i) apart += distance(b.points[points[i]], places[i]);
                if (apart < least) least = apart, best = points;
            }
        return best;
    }

    /// A box with rounded edges along a finger or the palm, from one place to another. It grows out of the ring `root`,
    /// if there is one, which has a point for each column.
    void makeFinger(int hand, std::array<Vec3, 3> way_cm, std::array<Vec2, 3> size_cm, Vec3 flat,
                    const std::array<Weights, 3>& weights, Vec2 uv, Vec2 uvSize, int columns,
                    const std::vector<int>& root = {}) {
        const size_t first = b.faces.size();
        Loft::Ring before;
        for (int i = 0; i < 3; ++i) {
            const Vec3 along = normalised(way_cm[std::min(i + 1, 2)] - way_cm[std::max(i - 1, 0)]);
            // thick is the part of flat at right angles to the finger, so size_cm.y is measured
            // along flat and size_cm.x across it. A finger parallel to flat would leave across
            // without a direction.
            const Vec3 across = normalised(cross(along, flat)), thick = cross(across, along);
            std::vector<Vec3> places;
            for (int c = 0; c < columns; ++c) {
                // Half a column off: four columns then have their corners at 45, 135, 225 and 315
                // degrees, with flat sides between.
                const float angle = kTurn * (float(c) + 0.5f) / float(columns);
                const Vec3 p =
                    way_cm[i] + across * (std::cos(angle) * size_cm[i].x) + thick * (std::sin(angle) * size_cm[i].y);
                places.push_back(joints.point(hand, p * cm));
            }
            Loft::Ring ring;
            // The root's points are used themselves, not copied, so arm and palm cannot part. They
            // keep the arm's weights, and weights[0] is not used for them.
            if (i == 0 && !root.empty()) ring.points = inStep(root, places);
            else
                for (Vec3 p : places) ring.points.push_back(b.add(p, weights[i]));
            for (int c = 0; c <= columns; ++c)
                ring.uvs.push_back({uv.x + uvSize.x * float(c) / float(columns), uv.y + uvSize.y * float(i) / 2});
            if (i > 0) b.join(before, ring);
            else if (root.empty()) b.close(ring, weights[0], {}, uv, Loft::Cap::Begins);
            before = std::move(ring);
        }
        b.close(before, weights[2], joints.turns[hand] * normalised(way_cm[2] - way_cm[1]) * 0.5f * cm, uv + uvSize);
        b.faceOut(first);
    }

    void makeHand(bool left, float size, const std::vector<int>& armsEnd) {
        const int hand = left ? bone::LeftHand : bone::RightHand;
        const float in = left ? -1.0f : 1.0f;   // the palm looks at the thigh
        const Weights wrist{{hand, 1}}, knuckles{{hand, 0.6f}, {hand + 1, 0.4f}}, tips{{hand + 1, 1}};
        // Bare hands come with a size of 1.22 and gloves with about 1.49, but y is stretched by
        // 1.1 for both: gloves are thicker, not longer.
        const auto p = [&](float x, float y, float z) {
            return Vec3{x * in * size, y * (size > 1 ? 1.1f : 1), z * size};
        };
        makeFinger(hand, {p(0, 1.5f, 0), p(0.1f, -4.5f, 0.1f), p(0.1f, -9, 0)},
                   {Vec2{2.9f, 2.2f} * size, Vec2{4.1f, 1.5f} * size, Vec2{3.9f, 1.2f} * size}, {1, 0, 0},
                   {wrist, wrist, knuckles}, {0.815f, 0.505f}, {0.17f, 0.05f}, 10, armsEnd);
        for (int finger = 0; finger < 4; ++finger) {
            // z goes 2.9, 0.95, -1, -2.95, from the front backwards. The fingers begin at -8 while
            // the palm reaches to -9, so their closed beginnings are hidden in it.
            const float z = 2.9f - 1.95f * float(finger), longer = finger == 1 ? 0.8f : finger == 3 ? -1.4f : 0;
            makeFinger(hand, {p(0.1f, -8, z), p(0.3f, -12, z * 1.02f), p(0.9f, -15.6f - longer, z)},
                       {Vec2{0.98f, 0.95f} * size, Vec2{0.92f, 0.88f} * size, Vec2{0.7f, 0.65f} * size}, {1, 0, 0},
                       {knuckles, tips, tips}, {0.815f + 0.035f * float(finger), 0.56f}, {0.03f, 0.055f}, 4);
        }
        makeFinger(hand, {p(0.5f, -1.5f, 2.3f), p(1.1f, -5, 4.9f), p(1.6f, -8.4f, 5.8f)},
                   {Vec2{1.5f, 1.4f} * size, Vec2{1.15f, 1.1f} * size, Vec2{0.8f, 0.75f} * size}, {1, 0, 0},
                   {wrist, wrist, knuckles}, {0.955f, 0.56f}, {0.03f, 0.055f}, 5);
    }

    /// Cloth lies softly where sleeve and trunk meet.
    void softenShoulders() {
        // Goes over all points in the loft, so makeBody calls it while only the shirt and sleeves
        // are there. The share is full within 11 cm of the arm's joint and 0 from 17 cm on.
        std::vector<float> share(b.points.size());
        for (size_t i = 0; i < share.size(); ++i) {
            const Vec3 p = b.points[i];
            const int arm = p.x > 0 ? bone::LeftArm : bone::RightArm;
            share[i] = smooth(17, 11, distance(p, joints.at[arm]) / cm);
        }
        b.relax(5, share);
    }
};

}   // namespace

const Posture& bindingPosture() {
    static const Posture binding = [] {
        Posture p;
        p.turns[bone::LeftArm] = turnAbout({0, 0, 1}, 50);
        p.turns[bone::RightArm] = turnAbout({0, 0, 1}, -50);
        // Each foot turns back by the 5 that its thigh opens, so it stays level.
        p.turns[bone::LeftUpLeg] = p.turns[bone::RightFoot] = turnAbout({0, 0, 1}, 5);
        p.turns[bone::RightUpLeg] = p.turns[bone::LeftFoot] = turnAbout({0, 0, 1}, -5);
        return p;
    }();
    return binding;
}

Quat SleeveBone::turn(const Posture& posture) const {
    // Only the direction of the arm goes into arc. A twist about the arm leaves turns[arm] * along
    // unchanged and so has no effect here. In the binding posture both directions are the same,
    // and the result is bound itself.
    const Vec3 along = bone::all[arm + 1].offset;
    const Quat& bound = bindingPosture().turns[arm];
    return blend(Quat{}, arc(bound * along, posture.turns[arm] * along), share) * bound;
}

BodyMesh makeBody(Hair hair, bool gloves) {
    Body body;
    const Loft::Ring hips = body.makeShirt();
    body.softenShoulders();
    body.makeShorts(hips);
    body.makeLegs();
    body.makeArms(gloves);
    // The head gets the trunk's weight function, so that the start of the neck moves as the body
    // round it does.
    addHead(body.b, body.joints, Body::trunk);
    addHair(body.b, body.joints, hair);
    return body.b.finish();
}

std::vector<BodyMesh::Vertex> posed(const BodyMesh& body, const Posture& posture) {
    static const Joints binding = jointsOf(bindingPosture());
    const Joints now = jointsOf(posture);
    std::array<Quat, bone::count + std::size(kSleeveBones)> turns;
    std::array<Vec3, bone::count + std::size(kSleeveBones)> moves;
    for (int i = 0; i < bone::count; ++i) {
        // Undoes the bone's binding turn, then applies the new one. The move is what is left over
        // so that the joint itself, binding.at[i], lands exactly on now.at[i].
        turns[i] = now.turns[i] * binding.turns[i].inverse();
        moves[i] = now.at[i] - turns[i] * binding.at[i];
    }
    for (const auto& sleeve : kSleeveBones) {
        const int i = sleeve.number;
        // Sleeve bones have no joint of their own: they turn against the shoulder, arm - 1, and
        // pivot on the arm's joint. Their numbers start at bone::count and so fill the last four
        // places of the arrays.
        turns[i] = now.turns[sleeve.arm - 1] * sleeve.turn(posture) * binding.turns[sleeve.arm].inverse();
        moves[i] = now.at[sleeve.arm] - turns[i] * binding.at[sleeve.arm];
    }
    std::vector<BodyMesh::Vertex> vertices = body.vertices;
    for (auto& v : vertices) {
        Vec3 at, normal;
        for (int i = 0; i < 4; ++i) {
            if (v.weights[i] <= 0) continue;
            at += (turns[v.bones[i]] * v.at + moves[v.bones[i]]) * v.weights[i];
            normal += turns[v.bones[i]] * v.normal * v.weights[i];
        }
        // The weights add up to 1, so the place needs no division. Normals turned in different
        // ways get shorter when blended and must be brought back to length 1.
        v.at = at;
        v.normal = normalised(normal);
    }
    return vertices;
}
