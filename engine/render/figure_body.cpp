/*
 * Builds the skin of a human figure from tables of cross-sections: each part is a stack of rings
 * joined by faces, and every point carries weights for the bones it follows. All parts go into one
 * shared list of points, in metres, placed in the binding posture. The finishing step then works
 * out normals and shading, splits points where the texture has seams and cuts the weights down to
 * four bones. Posing moves the finished vertices from the binding posture to another one, so
 * building and posing must use the same binding posture. Order matters: the shirt is smoothed
 * before other parts exist, and sleeves and short legs grow out of points already made.
 */
#include "engine/render/figure_body.hpp"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <thread>

namespace {
constexpr float kTurn = 2 * std::numbers::pi_v<float>;
// The tables and the limb functions count in cm, while joints and the builder's points are in
// metres. Multiply by this on the way in, divide on the way out.
constexpr float cm = 0.01f;

// Starts and ends with slope 0, so weights and bumps blend without a visible edge. Outside 0 to 1
// it stays at the nearer end.
float smooth(float share) {
    share = std::clamp(share, 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}
// `from` may be larger than `until`, which makes a falling step: smooth(15, 8, x) is 0 at 15 and
// beyond, 1 at 8 and below. The two must differ, as their difference is the divisor.
float smooth(float from, float until, float at) { return smooth((at - from) / (until - from)); }

/// Half width, front and back of a cross-section, in cm, at a height or a distance along the limb.
struct Section {
    // `front` lies towards +z and `back` towards -z, both given as positive lengths; `side` is
    // used for both sides. Trunk tables hold heights over the ground plane, limb tables distances
    // from the upper joint, the head table heights over the Head bone.
    float at, side, front, back;
};
// Runs from the hem up to the collar. makeShirt() names rows by their index for the armholes and
// the collar, so a row put in or taken out moves those as well.
constexpr Section kShirt[] = {
    {88.5f, 18.6f, 13.1f, 15.0f}, {95.5f, 17.8f, 12.6f, 14.2f}, {104, 16.2f, 11.4f, 11.2f}, {112.5f, 16.4f, 11.6f, 10.8f},
    {120.5f, 17.9f, 12.8f, 11.8f}, {128.5f, 19.2f, 13.4f, 12.8f}, {135, 19.6f, 12.8f, 13.2f}, {141, 19, 11.0f, 12.6f},
    {146.3f, 15.2f, 8.4f, 9.8f}, {149.4f, 9.6f, 7.4f, 8.2f}, {151, 7.3f, 6.9f, 7.1f}};
// Begins at 24 cm, hidden in the shorts, whose legs reach down to 31. The two sections at 48.8 and
// 49.2 make the step at the sock's edge.
constexpr Section kLeg[] = {{24, 7.3f, 8.0f, 7.3f}, {30, 7.2f, 8.0f, 7.2f}, {37, 6.0f, 6.9f, 5.9f}, {43, 5.5f, 6.2f, 5.0f},
                            {48.8f, 5.1f, 5.2f, 5.2f}, {49.2f, 5.7f, 5.6f, 6.2f}, {56.5f, 5.9f, 4.9f, 7.6f},
                            {63, 5.4f, 4.4f, 7.0f}, {70, 4.5f, 4.0f, 5.3f}, {77, 3.9f, 3.9f, 4.2f}, {83.5f, 3.9f, 4.1f, 4.2f}};
constexpr Section kArm[] = {{11, 5.2f, 5.6f, 5.3f}, {18, 4.8f, 5.1f, 5.0f}, {25, 4.3f, 4.5f, 4.4f}, {28.5f, 4.3f, 4.3f, 4.4f},
                            {32.5f, 4.4f, 4.5f, 4.3f}, {38, 4.0f, 4.3f, 3.9f}, {46, 3.0f, 3.5f, 3.2f}, {52.5f, 2.4f, 3.0f, 2.9f}};
// Must rise in `at`: sectionAt() searches it from the bottom and takes the first section that is
// high enough.
constexpr Section kHead[] = {{-5.5f, 5.4f, 5.6f, 6.4f}, {-2.6f, 5.4f, 6.2f, 6.2f}, {-0.6f, 5.6f, 8.4f, 6.3f}, {1.4f, 5.9f, 9.6f, 6.8f},
                             {3.4f, 6.4f, 9.7f, 7.9f}, {5.4f, 6.9f, 9.6f, 9.1f}, {7.2f, 7.2f, 9.5f, 9.9f}, {9, 7.4f, 9.4f, 10.4f},
                             {10.8f, 7.5f, 9.4f, 10.6f}, {12.8f, 7.6f, 9.5f, 10.7f}, {15, 7.5f, 9.3f, 10.6f}, {17.3f, 7.0f, 8.4f, 9.8f},
                             {19.4f, 6.0f, 6.7f, 8.3f}, {21, 4.4f, 4.8f, 6.2f}, {22, 2.4f, 2.6f, 3.4f}};
// Applied to head, hair and bun alike, after weights and texture places were taken from the
// unscaled heights. Hair would sink in or float if only one of them changed.
constexpr float kHeadSize = 1.06f;

// Exponent 2 gives an ellipse, more gives a squarer outline. At 45 degrees and 2.35 the cosine
// 0.707 becomes 0.745, so the corner bulges. The height stays 0 for the caller to fill in.
Vec3 outline(const Section& s, float angle, float exponent) {   // from his left over the back
    const auto bend = [exponent](float v) { return std::copysign(std::pow(std::fabs(v), 2 / exponent), v); };
    const float x = bend(std::cos(angle)) * s.side, z = -bend(std::sin(angle));
    return {x, 0, z * (z > 0 ? s.front : s.back)};
}

using Weights = std::map<int, float>;

/// Points with weights; faces name a point and its place on the texture, so seams cost no crease.
class Builder {
public:
    // Holds an index, not a copy, so moving a point later moves every face that uses it.
    struct Corner {
        int point;
        Vec2 uv;
    };
    struct Ring {
        std::vector<int> points;
        std::vector<Vec2> uvs;   // one more than points: the seam has two
    };
    // Runs in step with `weights`: the same index means the same point, which is why points come
    // in through add() alone.
    std::vector<Vec3> points;
    std::vector<Weights> weights;
    std::vector<std::array<Corner, 3>> faces;

    int add(Vec3 point, Weights weight) {
        points.push_back(point);
        weights.push_back(std::move(weight));
        return int(points.size()) - 1;
    }
    // The four corners must go round the edge in order. Both ways of cutting keep that direction,
    // so neighbouring faces agree on which side is out.
    void quad(Corner a, Corner b, Corner c, Corner d) {
        // Cut along the shorter diagonal: the surface bulges evenly.
        if (distance(points[a.point], points[c.point]) <= distance(points[b.point], points[d.point])) {
            faces.push_back({a, b, c});
            faces.push_back({a, c, d});
        } else {
            faces.push_back({a, b, d});
            faces.push_back({b, c, d});
        }
    }
    // Both rings need equally many points in the same order. The last face returns to point 0 but
    // takes the extra texture place: with 20 points it uses point 0 with uvs[20], so the picture
    // doesn't run backwards over the whole width.
    void join(const Ring& a, const Ring& b) {
        const int n = int(a.points.size());
        for (int i = 0; i < n; ++i) {
            const int next = (i + 1) % n;
            quad({a.points[i], a.uvs[i]}, {a.points[next], a.uvs[i + 1]}, {b.points[next], b.uvs[i + 1]}, {b.points[i], b.uvs[i]});
        }
    }
    enum class Cap { Begins, Ends };   // before the rings that were joined to it, or after them
    // A fan of faces round a new point in the ring's middle, shifted by `out`. At the beginning of
    // a tube the ring's edge is used the other way round than at its end, hence the swap: without
    // it the cap would face against the tube, and faceOut() can only turn both together.
    void close(const Ring& ring, Weights weight, Vec3 out, Vec2 uv, Cap cap = Cap::Ends) {
        Vec3 middle;
        for (int p : ring.points) middle += points[p];
        const int centre = add(middle / float(ring.points.size()) + out, std::move(weight));
        for (int i = 0; i < int(ring.points.size()); ++i) {
            Corner a{ring.points[i], ring.uvs[i]}, b{ring.points[(i + 1) % ring.points.size()], ring.uvs[i + 1]};
            if (cap == Cap::Begins) std::swap(a, b);
            faces.push_back({a, b, Corner{centre, uv}});
        }
    }
    /// Faces since `first` look outwards: the whole part turns when its volume is negative.
    void faceOut(size_t first) {
        // Measured from the part's own middle, because many parts are open tubes and their sum
        // depends on where it is taken from. The lower limit of 1 keeps a part without faces from
        // dividing by zero.
        Vec3 middle;
        for (size_t i = first; i < faces.size(); ++i) middle += points[faces[i][0].point];
        middle = middle / float(std::max<size_t>(faces.size() - first, 1));
        float volume = 0;
        for (size_t i = first; i < faces.size(); ++i)
            volume += dot(points[faces[i][0].point] - middle,
                          cross(points[faces[i][1].point] - middle, points[faces[i][2].point] - middle));
        // One sign decides for the whole part, so its faces must already agree with each other.
        // Call it once for each part, with the number of faces from before the part was begun.
        if (volume >= 0) return;
        for (size_t i = first; i < faces.size(); ++i) std::swap(faces[i][1], faces[i][2]);
    }
    /// Moves points towards the middle of their neighbours, as far as `share` lets them.
    void relax(int rounds, const std::vector<float>& share) {
        // Neighbours come from the faces, so one that shares two faces with a point is listed
        // twice and pulls twice as hard. Points without faces have none and stay put.
        std::vector<std::vector<int>> near(points.size());
        for (const auto& face : faces)
            for (int k = 0; k < 3; ++k) {
                near[face[k].point].push_back(face[(k + 1) % 3].point);
                near[face[k].point].push_back(face[(k + 2) % 3].point);
            }
        while (rounds--) {
            // Every round reads the old places and writes to a copy; otherwise the result would
            // depend on the order of the points.
            std::vector<Vec3> moved = points;
            for (size_t i = 0; i < points.size(); ++i) {
                if (i >= share.size() || share[i] <= 0 || near[i].empty()) continue;
                Vec3 sum;
                for (int p : near[i]) sum += points[p];
                // Share 1 goes half of the way in each round. Only places change, weights remain
                // as they were given.
                moved[i] = mix(points[i], sum / float(near[i].size()), share[i] * 0.5f);
            }
            points = std::move(moved);
        }
    }
};

// Makes the parts one after the other into `b`. Each make function notes the number of faces
// first, adds its rings, then calls faceOut() for what it added.
struct Body {
    Builder b;
    const Joints joints = jointsOf(bindingPosture());

    // ---- weights: smooth steps along trunk and limbs
    Weights trunk(Vec3 p) const {
        // The weights add up to 1 because each step starts only after the one below has ended, at
        // 110 and 111, 125 and 148. At 103.5 cm a point belongs half to Hips and half to Spine; at
        // 118 half to Spine and half to Spine1.
        const float y = p.y / cm;
        const float spine = smooth(97, 110, y), upper = smooth(111, 125, y), neck = smooth(148, 155, y);
        return {{bone::Hips, 1 - spine}, {bone::Spine, spine * (1 - upper)}, {bone::Spine1, upper * (1 - neck)}, {bone::Neck, neck}};
    }
    // Takes the share from all the others in proportion, so a sum of 1 stays 1. A bone that is
    // there already keeps its reduced part and gains the share on top.
    static void blendIn(Weights& weights, int number, float share) {
        for (auto& [other, weight] : weights) weight *= 1 - share;
        weights[number] += share;
    }
    float along(int from, int to, Vec3 p) const {   // cm from the first joint towards the second
        return dot(p - joints.at[from], normalised(joints.at[to] - joints.at[from])) / cm;
    }
    // Begins with the trunk's weights, gives up to three quarters to the bone numbered before the
    // arm, high up and far from the middle, and then blends in the arm itself. The order counts,
    // as each blend thins the ones before.
    Weights shoulder(Vec3 p, int arm) const {
        Weights w = trunk(p);
        const float side = std::fabs(p.x) / cm;
        blendIn(w, arm - 1, 0.75f * smooth(6, 16, side) * smooth(128, 142, p.y / cm));
        // Distance from the arm's axis by Pythagoras: the whole distance squared less the part
        // along the arm. Rounding can push this just below 0 for a point on the axis, so it is
        // held at 0 before the root. From 15 cm beside the axis the arm has no hold.
        const float s = along(arm, arm + 1, p), beside = std::sqrt(std::max(0.0f, dot(p - joints.at[arm], p - joints.at[arm]) / cm / cm - s * s));
        blendIn(w, arm, smooth(-7, 8, s) * smooth(15, 8, beside));
        return w;
    }
    // Relies on the three bones of a limb having consecutive numbers. At 28.5 cm, the elbow, upper
    // and lower arm share equally; the blend covers 5 cm to either side. The elbow's step is over
    // before the wrist's begins at 51, so the sum stays 1.
    Weights armAt(int arm, float s) const {
        const float elbow = smooth(28.5f - 5, 28.5f + 5, s), wrist = smooth(54 - 3, 54 + 2.5f, s);
        return {{arm, 1 - elbow}, {arm + 1, elbow * (1 - wrist)}, {arm + 2, wrist}};
    }
    Weights legAt(int leg, float s) const {
        const float knee = smooth(43.5f - 5, 43.5f + 5, s), ankle = smooth(85 - 5, 85 + 2, s);
        return {{leg, 1 - knee}, {leg + 1, knee * (1 - ankle)}, {leg + 2, ankle}};
    }
    Weights groin(Vec3 p, bool left) const {
        const int leg = left ? bone::LeftUpLeg : bone::RightUpLeg;
        Weights w{{bone::Hips, 1}};
        const float apart = smooth(-1, 7, std::fabs(p.x) / cm);   // the middle belongs to both legs
        // Even at x = 0 the factor is about 0.38, so cloth between the legs moves some way with
        // the chosen leg. Higher than 4 cm above the hip joint the leg has no share.
        blendIn(w, leg, smooth(-4, 13, along(leg, leg + 1, p)) * (0.35f + 0.65f * apart));
        return w;
    }

    /// A point of a limb's cross-section: `out` is away from the body.
    Vec3 limbPoint(int upper, float s_cm, Vec3 across_cm) const {
        // A limb runs along -y of its bones. Up to the length of the first bone the point hangs on
        // the upper joint, beyond that on the next: if the first were 30 cm long, 40 would lie 10
        // cm below the second joint. So the limb follows a bend in the binding posture.
        const int bones[] = {upper, upper + 1, upper + 2};
        const float first = length(bone::all[upper + 1].offset) / cm;
        const int number = s_cm < first ? 0 : 1;
        return joints.point(bones[number], Vec3{across_cm.x, number ? first - s_cm : -s_cm, across_cm.z} * cm);
    }

    // Lays the rings from hem to collar, leaves out the faces at both armholes, adds the hems, and
    // then starts a sleeve from the points round each hole.
    void makeShirt() {
        constexpr int kColumns = 20, kRows = int(std::size(kShirt));
        const size_t first = b.faces.size();
        std::array<Builder::Ring, kRows> rows;
        for (int r = 0; r < kRows; ++r) {
            for (int c = 0; c < kColumns; ++c) {
                Vec3 p = outline(kShirt[r], kTurn * float(c) / kColumns, 2.35f);
                // The two collar rows lie 1.5 cm lower in front than behind, and the whole shirt
                // sits 0.8 cm further back than its table says.
                p = Vec3{p.x, kShirt[r].at + (r > 8 && p.z > 0 ? -1.5f : 0), p.z - 0.8f} * cm;
                // The hem lies over the shorts and follows the thighs as they do.
                rows[r].points.push_back(b.add(p, r < 2 ? groin(p, p.x > 0) : shoulder(p, p.x > 0 ? bone::LeftArm : bone::RightArm)));
            }
            // Texture height runs from 0 at the collar to 0.43 at the hem, in proportion to the
            // height in cm.
            const float v = (151 - kShirt[r].at) / (151 - 88.5f) * 0.43f;
            for (int c = 0; c <= kColumns; ++c) rows[r].uvs.push_back({0.6f * float(c) / kColumns, v});
        }
        constexpr int kLow = 5, kHigh = 8;   // the armholes lie between these rows
        // Columns 0 and 10 are his left and right side. Open are rows 6 and 7 there with one
        // column to each side, so for the right side columns 9 to 11.
        const auto open = [](int r, int c) {
            const int off = std::min(c % 10, 10 - c % 10);   // columns from the side
            return r > kLow && r < kHigh && off <= 1;
        };
        for (int r = 0; r + 1 < kRows; ++r)
            for (int c = 0; c < kColumns; ++c) {
                const int n = (c + 1) % kColumns;
                // A face is dropped if one of its corners is open, which widens the hole to the
                // rows 5 and 8 and two columns on each side. The open points stay in the list
                // without faces and never get into the finished mesh.
                if (open(r, c) || open(r, n) || open(r + 1, c) || open(r + 1, n)) continue;
                b.quad({rows[r].points[c], rows[r].uvs[c]}, {rows[r].points[n], rows[r].uvs[c + 1]},
                       {rows[r + 1].points[n], rows[r + 1].uvs[c + 1]}, {rows[r + 1].points[c], rows[r + 1].uvs[c]});
            }
        hem(rows[0], 0.86f, {0, 1.2f * cm, 0});
        hem(rows[kRows - 1], 0.72f, {0, -0.8f * cm, 0});
        // Done before the sleeves, which turn their own faces after being joined.
        b.faceOut(first);
        for (const bool left : {true, false}) {
            const int side = left ? 0 : 10;
            Builder::Ring hole;
            // Adding a full round before the remainder keeps columns left of 0 valid: -1 becomes
            // 19.
            const auto take = [&](int r, int c) { hole.points.push_back(rows[r].points[(c + kColumns) % kColumns]); };
            // Goes once round the edge, starting below the arm: 14 points, none twice. Sleeve and
            // shirt share them, so the cloth has no gap and its normals run on across the seam.
            for (int c : {0, 1, 2}) take(kLow, side + c);
            for (int r : {6, 7}) take(r, side + 2);
            for (int c : {2, 1, 0, -1, -2}) take(kHigh, side + c);
            for (int r : {7, 6}) take(r, side - 2);
            for (int c : {-2, -1}) take(kLow, side + c);
            makeSleeve(left, hole);
        }
    }

    /// Drawn in to the body: a hem is seen from below as cloth, not as a hole.
    void hem(const Builder::Ring& ring, float inwards, Vec3 up) {
        // `inwards` is the share of the radius that is kept: 0.86 draws the edge in by 14 percent.
        // The inner ring copies the weights of the outer one, so the hem keeps its shape in every
        // posture.
        Vec3 middle;
        for (int p : ring.points) middle += b.points[p];
        middle = middle / float(ring.points.size());
        Builder::Ring inner;
        inner.uvs = ring.uvs;
        for (int p : ring.points) inner.points.push_back(b.add(mix(middle, b.points[p], inwards) + up, b.weights[p]));
        b.join(ring, inner);
    }

    void makeSleeve(bool left, Builder::Ring hole) {
        const size_t first = b.faces.size();
        const int arm = left ? bone::LeftArm : bone::RightArm, n = int(hole.points.size());
        const Quat turn = joints.turns[arm].inverse();
        float start = 0;   // the rings follow the hole round, so nothing twists
        std::vector<float> angles;
        for (int p : hole.points) {
            // Angles are measured in the arm's own frame, where the sleeve's rings are round.
            const Vec3 own = turn * (b.points[p] - joints.at[arm]);
            angles.push_back(std::atan2(own.z, own.x));
        }
        // The first two points tell which way the hole goes round; the sleeve must go the same way
        // or its faces would cross. With 14 points a step is about 25.7 degrees.
        float step = wrapAngle((angles[1] - angles[0]) / kDegree) > 0 ? kTurn / float(n) : -kTurn / float(n);
        Vec2 sum;
        for (int i = 0; i < n; ++i) {
            // What each point's angle says about the start, averaged as directions rather than
            // numbers: 179 and -179 degrees give 180, where a plain mean would give 0.
            const float off = angles[i] - step * float(i);
            sum = sum + Vec2{std::cos(off), std::sin(off)};
        }
        start = std::atan2(sum.y, sum.x);

        const float u0 = left ? 0.622f : 0.811f, u1 = left ? 0.808f : 0.99f;
        const auto uvs = [&](Builder::Ring& ring, float v) {
            ring.uvs.clear();
            for (int i = 0; i <= n; ++i) ring.uvs.push_back({mix(u0, u1, float(i) / float(n)), v});
        };
        // The hole's points also have places on the shirt's texture. finish() makes a second
        // vertex for them here, but both share one normal.
        uvs(hole, 0.002f);
        constexpr Section kSleeve[] = {{4, 7.6f, 7.5f, 7.5f}, {9, 7.4f, 7.4f, 7.3f}, {14.5f, 7.2f, 7.3f, 7.2f}, {20.5f, 7.1f, 7.3f, 7.2f}};
        Builder::Ring before = hole;
        for (const Section& s : kSleeve) {
            Builder::Ring ring;
            for (int i = 0; i < n; ++i) {
                const float angle = start + step * float(i);
                const Vec3 across{std::cos(angle) * s.side, 0, std::sin(angle) * (std::sin(angle) > 0 ? s.front : s.back)};
                const Vec3 p = limbPoint(arm, s.at, across);
                // The rings at 4 and 9 cm still blend with the trunk. The two below belong wholly
                // to the upper arm, since the elbow's blend begins only at 23.5.
                ring.points.push_back(b.add(p, s.at < 12 ? shoulder(p, arm) : armAt(arm, s.at)));
            }
            uvs(ring, 0.2f * (s.at + 2) / 22.5f);
            b.join(before, ring);
            before = std::move(ring);
        }
        // hem() adds its offset in body space, so the way up the sleeve is turned out of the arm's
        // frame first.
        hem(before, 0.8f, joints.turns[arm] * Vec3{0, 1.0f * cm, 0});
        b.faceOut(first);
    }

    // Three rings round the hips, then three points between the legs that both legs share, then
    // each leg from its half of the lowest ring.
    void makeShorts() {
        constexpr int kColumns = 20;
        constexpr Section kHips[] = {{99, 15.4f, 10.6f, 11.6f}, {93.5f, 16.9f, 11.7f, 13.9f}, {88.6f, 17.7f, 12.1f, 14.6f}};
        const size_t first = b.faces.size();
        std::vector<Builder::Ring> rows;
        for (const Section& s : kHips) {
            Builder::Ring ring;
            for (int c = 0; c < kColumns; ++c) {
                Vec3 p = outline(s, kTurn * float(c) / kColumns, 2.3f);
                p = Vec3{p.x, s.at, p.z - 0.5f} * cm;
                ring.points.push_back(b.add(p, groin(p, p.x > 0)));
            }
            for (int c = 0; c <= kColumns; ++c)
                ring.uvs.push_back({0.6f * float(c) / kColumns, 0.442f + 0.088f * (99 - s.at) / 10.4f});
            if (!rows.empty()) b.join(rows.back(), ring);
            rows.push_back(std::move(ring));
        }
        const auto& lowest = rows.back().points;
        std::vector<int> crotch;   // front to back, shared by both legs
        // Both legs get the same weight, so the seam stays in the middle when only one of them
        // lifts.
        for (const Vec3 p : {Vec3{0, 82.8f, 6.5f}, Vec3{0, 81.2f, -1}, Vec3{0, 82.8f, -8.5f}})
            crotch.push_back(b.add(p * cm, {{bone::Hips, 0.7f}, {bone::LeftUpLeg, 0.15f}, {bone::RightUpLeg, 0.15f}}));
        b.faceOut(first);
        for (const bool left : {true, false}) {
            // Each leg is turned by itself, because left and right go round in opposite directions
            // and one sign wouldn't fit both.
            const size_t begin = b.faces.size();
            Builder::Ring top;   // back middle, outside, front middle, then inside from front to back
            // Column 5 is the back middle, 15 the front middle. The left leg takes 5, 4 down to 0,
            // then 19 down to 15; the right takes 5 up to 15. Both keep the two middle points, so
            // no gap opens between them.
            for (int i = 0; i <= 10; ++i) top.points.push_back(lowest[left ? (25 - i) % 20 : 5 + i]);
            for (int p : crotch) top.points.push_back(p);
            makeShortLeg(left, top);
            b.faceOut(begin);
        }
    }

    void makeShortLeg(bool left, Builder::Ring& top) {
        const int leg = left ? bone::LeftUpLeg : bone::RightUpLeg, n = int(top.points.size());
        const float out = left ? 1.0f : -1.0f;
        const auto uvs = [&](Builder::Ring& ring, float v) {
            for (int i = 0; i <= n; ++i) {
                // Points 0 to 10 fill the first half of the width, the four inner steps the rest:
                // point 5 lies at 0.25, point 10 at 0.5, and the repeated first point at 1.
                const float u = i <= 10 ? float(i) / 20 : 0.5f + float(i - 10) / 8;   // the outside at a quarter
                ring.uvs.push_back({(left ? 0.001f : 0.301f) + 0.298f * u, v});
            }
        };
        uvs(top, 0.533f);
        constexpr Section kRings[] = {{10, 10.0f, 10.6f, 11.2f}, {17, 10.0f, 10.4f, 10.4f}, {24, 10.2f, 10.5f, 10.2f}, {31, 10.5f, 10.8f, 10.3f}};
        Builder::Ring before = top;
        for (const Section& s : kRings) {
            Builder::Ring ring;
            // Eleven points span -101 to 101 degrees in steps of about 20, the inner ones go on in
            // steps of about 40 until they meet the start again. This matches the order of the top
            // ring, so join() doesn't twist the cloth.
            for (int i = 0; i < n; ++i) {
                // Ten steps go round the outside from back to front, four round the inside.
                const float angle = i <= 10 ? 0.5f * kTurn * (float(i) / 10 - 0.5f) * 1.12f
                                            : 0.5f * kTurn * (0.56f + 0.88f * float(i - 10) / 4);
                const float x = std::cos(angle) * s.side * out, z = std::sin(angle);
                const Vec3 p = limbPoint(leg, s.at, {x + out * 0.4f, 0, z * (z > 0 ? s.front : s.back)});
                // From 18 cm down the thigh alone moves the cloth; higher up the hips keep a part
                // of it.
                Weights w = s.at < 18 ? groin(p, left) : Weights{{leg, 1.0f}};
                ring.points.push_back(b.add(p, std::move(w)));
            }
            uvs(ring, 0.533f + 0.185f * (s.at + 2) / 33);
            b.join(before, ring);
            before = std::move(ring);
        }
        hem(before, 0.8f, {0, 1.5f * cm, 0});
    }

    /// A tube along a limb; `out` turns the side to the outside of the body.
    template <size_t N>
    Builder::Ring makeLimb(int upper, bool left, const Section (&sections)[N], int columns, auto uvOf, auto weightsOf) {
        Builder::Ring before;
        for (const Section& s : sections) {
            Builder::Ring ring;
            for (int c = 0; c < columns; ++c) {
                Vec3 across = outline(s, kTurn * float(c) / float(columns), 2.1f);
                // Mirrored, so column 0 is the outside for both limbs. That also reverses the
                // faces of the right one, which the callers put right with faceOut().
                if (!left) across.x = -across.x;
                ring.points.push_back(b.add(limbPoint(upper, s.at, across), weightsOf(upper, s.at)));
            }
            for (int c = 0; c <= columns; ++c) ring.uvs.push_back(uvOf(float(c) / float(columns), s.at));
            if (!before.points.empty()) b.join(before, ring);
            before = std::move(ring);
        }
        // Both ends stay open. They end inside cloth, boot or hand, so other sections must still
        // reach under those.
        return before;
    }

    void makeLegs() {
        const auto uv = [](float u, float s) {   // the sock's edge lies at 49 cm, for every pair of socks
            // The texture height jumps from 0.401 to 0.404 at 49 cm. The sections at 48.8 and 49.2
            // lie on either side, so the jump falls into the narrow band between them.
            const float v = s < 49 ? 0.222f + 0.179f * (s - 24) / 25 : 0.404f + 0.214f * (s - 49) / 35;
            return Vec2{0.622f + 0.176f * u, v};
        };
        for (const bool left : {true, false}) {
            const size_t first = b.faces.size();
            const int leg = left ? bone::LeftUpLeg : bone::RightUpLeg;
            makeLimb(leg, left, kLeg, 12, uv, [this](int l, float s) { return legAt(l, s); });
            b.faceOut(first);
            makeBoot(left);
        }
    }

    // Rings stand across the foot and follow each other from heel to toe, unlike the limbs, whose
    // rings follow the bone.
    void makeBoot(bool left) {
        // Along the foot from heel to toe, in cm from the ankle: height of sole and instep, half width.
        constexpr struct {
            float z, sole, top, width;
        } kBoot[] = {{-6.3f, -5.6f, -1.0f, 2.2f}, {-5.3f, -7.4f, 2.2f, 3.5f}, {-2.0f, -7.9f, 3.2f, 4.0f}, {2.5f, -7.9f, 2.6f, 4.0f},
                     {6.5f, -7.7f, -0.6f, 4.1f}, {11, -7.9f, -2.6f, 4.7f}, {15.5f, -7.9f, -3.6f, 4.7f}, {19, -7.6f, -4.5f, 3.7f}, {21, -6.9f, -5.4f, 1.9f}};
        constexpr int kColumns = 10;
        const int foot = left ? bone::LeftFoot : bone::RightFoot;
        const size_t first = b.faces.size();
        Builder::Ring before;
        for (const auto& s : kBoot) {
            Builder::Ring ring;
            // From 9 to 17 cm the weight passes from the foot to the bone after it, so the boot
            // bends at 13.
            const float middle = (s.sole + s.top) / 2, half = (s.top - s.sole) / 2, toe = smooth(9, 17, s.z);
            for (int c = 0; c < kColumns; ++c) {
                const float angle = kTurn * (float(c) / kColumns - 0.25f);   // from the middle of the sole round
                // The lower half is pressed flat: a sine of -0.81 becomes -0.91, so the points
                // beside the middle lie almost on the sole too.
                const float y = std::sin(angle), flat = y < 0 ? -std::pow(-y, 0.45f) : y;
                // The top is up to 18 percent narrower than the sole, and the toes lean half a cm
                // towards the other foot.
                const float x = std::cos(angle) * s.width * (y < 0 ? 1.0f : 1 - 0.18f * y) + 0.5f * toe * (left ? -1.0f : 1.0f);
                ring.points.push_back(b.add(joints.point(foot, Vec3{x, middle + flat * half, s.z} * cm), {{foot, 1 - toe}, {foot + 1, toe}}));
            }
            for (int c = 0; c <= kColumns; ++c)
                ring.uvs.push_back({0.625f + 0.36f * (s.z + 6.3f) / 27.3f, 0.642f + 0.136f * float(c) / kColumns});
            // The heel's cap comes before the rings, so it needs the other direction from the one
            // at the toes.
            if (before.points.empty()) b.close(ring, {{foot, 1}}, {}, {0.622f, 0.71f}, Builder::Cap::Begins);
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
            makeLimb(arm, left, kArm, 10, uv, [this](int a, float s) { return armAt(a, s); });
            b.faceOut(first);
            // Gloves are the same hand made larger; the arm keeps its size.
            makeHand(left, gloves ? 1.28f : 1.0f);
        }
    }

    /// A box with rounded edges along a finger or the palm, from one place to another.
    void makeFinger(int hand, std::array<Vec3, 3> way_cm, std::array<Vec2, 3> size_cm, Vec3 flat, const std::array<Weights, 3>& weights,
                    Vec2 uv, Vec2 uvSize, int columns) {
        const size_t first = b.faces.size();
        Builder::Ring before;
        for (int i = 0; i < 3; ++i) {
            // The direction at a ring runs from the ring before to the ring after; at both ends,
            // where one is missing, the ring itself stands in. So the middle ring halves the bend.
            const Vec3 along = normalised(way_cm[std::min(i + 1, 2)] - way_cm[std::max(i - 1, 0)]);
            // `flat` must not run along the finger, or the cross product vanishes and there is no
            // direction across.
            const Vec3 across = normalised(cross(along, flat)), thick = cross(across, along);
            Builder::Ring ring;
            for (int c = 0; c < columns; ++c) {
                // Half a step of offset puts the corners of a four-sided finger at 45, 135, 225
                // and 315 degrees, so it has flat sides instead of edges on top and beneath.
                const float angle = kTurn * (float(c) + 0.5f) / float(columns);
                const Vec3 p = way_cm[i] + across * (std::cos(angle) * size_cm[i].x) + thick * (std::sin(angle) * size_cm[i].y);
                ring.points.push_back(b.add(joints.point(hand, p * cm), weights[i]));
            }
            for (int c = 0; c <= columns; ++c)
                ring.uvs.push_back({uv.x + uvSize.x * float(c) / float(columns), uv.y + uvSize.y * float(i) / 2});
            if (!before.points.empty()) b.join(before, ring);
            before = std::move(ring);
        }
        // Only the tip is closed. The other end lies inside the palm or the wrist.
        b.close(before, weights[2], joints.turns[hand] * normalised(way_cm[2] - way_cm[1]) * 0.5f * cm, uv + uvSize);
        b.faceOut(first);
    }

    void makeHand(bool left, float size) {
        const int hand = left ? bone::LeftHand : bone::RightHand;
        const float in = left ? -1.0f : 1.0f;   // the palm looks at the thigh
        const Weights wrist{{hand, 1}}, knuckles{{hand, 0.6f}, {hand + 1, 0.4f}}, tips{{hand + 1, 1}};
        // Mirrors x for the two hands. Gloves grow by the full size in width and depth but only by
        // a tenth in length.
        const auto p = [&](float x, float y, float z) { return Vec3{x * in * size, y * (size > 1 ? 1.1f : 1), z * size}; };
        makeFinger(hand, {p(0, 1.5f, 0), p(0.1f, -4.5f, 0.1f), p(0.1f, -9, 0)},
                   {Vec2{2.9f, 2.2f} * size, Vec2{4.1f, 1.5f} * size, Vec2{3.9f, 1.2f} * size}, {1, 0, 0}, {wrist, wrist, knuckles},
                   {0.815f, 0.505f}, {0.17f, 0.05f}, 8);
        for (int finger = 0; finger < 4; ++finger) {
            // The four lie 1.95 cm apart, from 2.9 at the front to -2.95. The second is 0.8 cm
            // longer and the last 1.4 shorter: without gloves their tips reach -16.4 and -14.2.
            const float z = 2.9f - 1.95f * float(finger), longer = finger == 1 ? 0.8f : finger == 3 ? -1.4f : 0;
            makeFinger(hand, {p(0.1f, -8, z), p(0.3f, -12, z * 1.02f), p(0.9f, -15.6f - longer, z)},
                       {Vec2{0.98f, 0.95f} * size, Vec2{0.92f, 0.88f} * size, Vec2{0.7f, 0.65f} * size}, {1, 0, 0}, {knuckles, tips, tips},
                       {0.815f + 0.035f * float(finger), 0.56f}, {0.03f, 0.055f}, 4);
        }
        // Starts near the wrist and leaves the palm forwards; its last ring bends with the same
        // weights as the knuckles.
        makeFinger(hand, {p(0.5f, -1.5f, 2.3f), p(1.1f, -5, 4.9f), p(1.6f, -8.4f, 5.8f)},
                   {Vec2{1.5f, 1.4f} * size, Vec2{1.15f, 1.1f} * size, Vec2{0.8f, 0.75f} * size}, {1, 0, 0}, {wrist, wrist, knuckles},
                   {0.955f, 0.56f}, {0.03f, 0.055f}, 5);
    }

    // ---- head: rings with more columns in the face, and soft bumps for what a face has
    static constexpr int kHeadColumns = 26;
    // A cubic curve keeps the ends at half a turn and packs columns in front: next to column 13
    // they lie 8.6 degrees apart, where an even spread would give 13.8. `column` may be
    // kHeadColumns, for the seam's second texture place.
    static float headAngle(int column) {   // the back middle is column 0, the face lies around the middle
        const float t = float(column) / kHeadColumns - 0.5f;   // -0.5 to 0.5, 0 in front
        return t * (0.62f + 0.38f * 4 * t * t) * kTurn;         // 0 in front, half a turn behind
    }
    static Vec3 headPoint(const Section& s, float angle) {      // cm, from the Head bone
        const auto bend = [](float v, float e) { return std::copysign(std::pow(std::fabs(v), e), v); };
        const float x = -bend(std::sin(angle), 0.92f) * s.side, z = bend(std::cos(angle), 0.92f);
        Vec3 p{x, s.at, z * (z > 0 ? s.front : s.back)};
        // A soft hill round (px, py) that falls to about 37 percent at `wide` or `high`. The width
        // is measured from the middle, so one call makes both eyes or cheeks; a negative `out`
        // makes a hollow. The back of the head is left alone.
        const auto bump = [&p](float px, float py, float wide, float high, float out) {
            const float dx = (std::fabs(p.x) - px) / wide, dy = (p.y - py) / high;
            return p.z > 0 ? out * std::exp(-dx * dx - dy * dy) : 0.0f;
        };
        p.z += bump(0, 5.9f, 1.15f, 1.5f, 2.5f) + bump(0, 8.2f, 0.85f, 2.2f, 1.1f)      // nose: tip, bridge
               + bump(3.1f, 9.2f, 1.7f, 1.2f, -1.0f) + bump(2.6f, 11.3f, 3, 1.0f, 0.45f)  // eye sockets, brow
               + bump(0, 2.9f, 2.2f, 0.9f, 0.55f) + bump(0, -0.2f, 1.9f, 1.3f, 0.7f)      // lips, chin
               + bump(4.6f, 6.4f, 1.8f, 1.8f, 0.4f);                                      // cheeks
        // Depends on height and depth only, and swells most at 7.6 cm up, just behind the middle.
        // Each side moves away from the centre by up to 1.5 cm.
        const float ear = std::exp(-std::pow((p.y - 7.6f) / 2.4f, 2.0f) - std::pow((p.z + 0.6f) / 1.7f, 2.0f));
        p.x += std::copysign(1.5f * ear, p.x);
        return p;
    }
    // The parts add up to 1 at any height, as neck and Spine1 divide what the head leaves. The
    // lowest section, at -5.5, goes 78 percent to the neck and 22 to Spine1.
    Weights headWeights(float at) const {
        const float head = smooth(-4, 1.5f, at), neck = smooth(-9, -4, at);
        return {{bone::Head, head}, {bone::Neck, (1 - head) * neck}, {bone::Spine1, (1 - head) * (1 - neck)}};
    }
    void makeHead() {
        const size_t first = b.faces.size();
        Builder::Ring before;
        // This ring is placed in body space and weighted like the trunk at 149 cm, about 94
        // percent Spine1. It therefore stays in the collar when the head turns.
        for (int c = 0; c < kHeadColumns; ++c) {   // the neck begins inside the collar
            const float angle = headAngle(c);
            const Vec3 p{-std::sin(angle) * 6.4f, 149, std::cos(angle) * 6.2f - 1.2f};
            before.points.push_back(b.add(p * cm, trunk(p * cm)));
        }
        // Takes the texture width from the real angle, not from the column, so the denser columns
        // in front don't stretch the face. Column 13 lies at 0.25, the two ends at 0.495 and
        // 0.005.
        const auto uvs = [](Builder::Ring& ring, float at) {
            for (int c = 0; c <= kHeadColumns; ++c)
                ring.uvs.push_back({0.25f - headAngle(c) / kTurn * 0.49f, 0.998f - 0.256f * (at + 8) / 30});
        };
        uvs(before, -8);
        for (const Section& s : kHead) {
            Builder::Ring ring;
            for (int c = 0; c < kHeadColumns; ++c)
                ring.points.push_back(b.add(joints.point(bone::Head, headPoint(s, headAngle(c)) * kHeadSize * cm), headWeights(s.at)));
            uvs(ring, s.at);
            b.join(before, ring);
            before = std::move(ring);
        }
        b.close(before, {{bone::Head, 1}}, {0, 0.7f * cm, 0}, {0.25f, 0.742f});
        b.faceOut(first);
    }

    struct HairStyle {
        float front, temple, nape;          // height of the hairline, cm over the Head bone
        float top, side, back;              // thickness
        float fall;                         // long hair hangs so far below the hairline at the back
    };
    // Indexed by the style's number, so the rows must follow the order of the enum. makeHair()
    // leaves for Bald before it reads here.
    static constexpr HairStyle kHair[] = {{16.2f, 8.5f, 1.5f, 1.9f, 0.8f, 1.0f, 0}, {16.8f, 13, 9, 1.7f, 0.7f, 0.8f, 0},
                                          {16.2f, 9, 1, 5.2f, 4.6f, 4.8f, 0},      {16.0f, 8, -2, 1.8f, 1.3f, 1.8f, 11},
                                          {16.6f, 9.5f, 1.5f, 1.1f, 0.6f, 0.8f, 0}};

    /// The skull pushed out above a hairline; its edge sinks into the skin.
    void makeHair(Hair style) {
        if (style == Hair::Bald) return;
        const HairStyle& h = kHair[int(style)];
        const size_t first = b.faces.size();
        constexpr int kRows = 8;
        std::vector<Builder::Ring> rows(kRows);
        for (int r = 0; r < kRows; ++r) {
            for (int c = 0; c < kHeadColumns; ++c) {
                const float angle = headAngle(c), around = std::fabs(angle) / (kTurn / 2);   // 0 in front, 1 behind
                // The hairline keeps its front height up to 0.16, reaches the temple at 0.42,
                // stays level to 0.5 and comes to the nape at 0.8. Both halves meet at the
                // temple's height, so there is no jump between them.
                const float line = around < 0.42f ? mix(h.front, h.temple, smooth(0.16f, 0.42f, around))
                                                  : mix(h.temple, h.nape, smooth(0.5f, 0.8f, around));
                // Every column divides its own way from hairline to crown into the same eight
                // rows, so the rings can be joined although they aren't level.
                const float up = float(r) / (kRows - 1), at = mix(line, 22.3f, std::pow(up, 0.85f));
                Vec3 p = headPoint(sectionAt(at), angle);
                // Points away from a place in the skull, 9 cm up and 0.8 behind the middle, so
                // thickness grows outwards on all sides.
                const Vec3 out = normalised(Vec3{p.x, (p.y - 9) * 0.8f, p.z + 0.8f});
                const float thick = mix(mix(h.side, h.back, smooth(0.5f, 0.9f, around)), h.top, smooth(11, 19, at));
                // The edge lies 0.3 cm under the skin so that no gap shows. The next row has about
                // 84 percent of the thickness, and from the third row on it is full.
                p += out * (r == 0 ? -0.3f : thick * smooth(0, 0.3f, up + 0.08f));
                // With a fall of 11 the three lowest rows drop 11, 7.3 and 3.7 cm at the back,
                // which stretches the hair evenly. In front of the ears `hangs` is 0.
                if (h.fall > 0 && r < 3) {   // down over the neck
                    const float hangs = smooth(0.5f, 0.75f, around) * (3 - float(r)) / 3;
                    p.y -= h.fall * hangs;
                    p.z -= 1.5f * hangs;
                    p.x *= 1 + 0.12f * hangs;
                }
                rows[r].points.push_back(b.add(joints.point(bone::Head, p * kHeadSize * cm), {{bone::Head, 1}}));
            }
            for (int c = 0; c <= kHeadColumns; ++c)
                rows[r].uvs.push_back({0.53f + 0.45f * float(c) / kHeadColumns, 0.985f - 0.17f * float(r) / (kRows - 1)});
            if (r > 0) b.join(rows[r - 1], rows[r]);
        }
        b.close(rows.back(), {{bone::Head, 1}}, {0, 0.4f * cm, 0}, {0.755f, 0.812f});
        b.faceOut(first);
        if (style == Hair::Bun) makeBun();
    }
    void makeBun() {
        const size_t first = b.faces.size();
        constexpr int kColumns = 8;
        Builder::Ring before;
        for (int r = 0; r < 4; ++r) {
            // The four rings go from about 26 to 154 degrees over a ball, from the head outwards.
            // The first stays open, as it touches the hair.
            const float angle = kTurn / 2 * (float(r) + 0.6f) / 4.2f;
            Builder::Ring ring;
            for (int c = 0; c < kColumns; ++c) {
                const float round = kTurn * float(c) / kColumns;
                const Vec3 p{std::cos(round) * std::sin(angle) * 3.4f, 19.5f + std::sin(round) * std::sin(angle) * 3.2f, -10 - std::cos(angle) * -2.9f - 2.6f};
                ring.points.push_back(b.add(joints.point(bone::Head, p * kHeadSize * cm), {{bone::Head, 1}}));
            }
            for (int c = 0; c <= kColumns; ++c) ring.uvs.push_back({0.55f + 0.4f * float(c) / kColumns, 0.83f + 0.03f * float(r)});
            if (r > 0) b.join(before, ring);
            before = std::move(ring);
        }
        b.close(before, {{bone::Head, 1}}, {0, 0, 0.3f * cm}, {0.75f, 0.95f});
        b.faceOut(first);
    }
    // Mixes the two neighbours in the table: 16 lies between 15 and 17.3, share 0.43, which gives
    // a half width of 7.28. Below the table it returns the lowest section with that section's own
    // height, not the one asked for.
    static Section sectionAt(float at) {
        const auto high = std::ranges::find_if(kHead, [at](const Section& s) { return s.at >= at; });
        if (high == std::begin(kHead)) return *high;
        // The crown row of the hair asks for 22.3, above the last section at 22. A small fixed
        // section closes the dome there.
        if (high == std::end(kHead)) return {at, 1.2f, 1.4f, 1.8f};
        const Section &a = high[-1], &c = *high;
        const float share = (at - a.at) / (c.at - a.at);
        return {at, mix(a.side, c.side, share), mix(a.front, c.front, share), mix(a.back, c.back, share)};
    }

    /// Cloth lies softly where sleeve and trunk meet.
    void softenShoulders() {
        // Full strength within 11 cm of the arm's joint, none from 17 on. It goes by distance
        // alone, so whatever is in the builder near a shoulder is smoothed.
        std::vector<float> share(b.points.size());
        for (size_t i = 0; i < share.size(); ++i) {
            const Vec3 p = b.points[i];
            const int arm = p.x > 0 ? bone::LeftArm : bone::RightArm;
            share[i] = smooth(17, 11, distance(p, joints.at[arm]) / cm);
        }
        b.relax(5, share);
    }
};

/// How much of the sky each point sees, from rays that reach 32 cm: folds, armpits and chin get dark.
void addShading(const std::vector<Vec3>& points, const std::vector<Vec3>& normals, const std::vector<std::array<int, 3>>& faces,
                std::vector<float>& shades) {
    constexpr int kRays = 40;
    constexpr float kReach = 0.32f;
    std::array<Vec3, kRays> rays;
    for (int i = 0; i < kRays; ++i) {   // evenly over a ball
        // Equal steps in height cut a ball into bands of equal area, so no direction is favoured.
        // The first ray has height 0.975, the last -0.975.
        const float y = 1 - 2 * (float(i) + 0.5f) / kRays, r = std::sqrt(1 - y * y), a = float(i) * 2.39996f;
        rays[i] = {r * std::cos(a), y, r * std::sin(a)};
    }
    const auto work = [&](size_t from, size_t until) {
        std::vector<std::array<Vec3, 3>> near;
        for (size_t p = from; p < until; ++p) {
            // Starts 6 mm above the skin, otherwise the rays would hit the faces that meet in this
            // very point.
            const Vec3 at = points[p] + normals[p] * 0.006f;
            near.clear();
            for (const auto& face : faces) {
                const Vec3 a = points[face[0]], b = points[face[1]], c = points[face[2]];
                // Sorts out by the first corner only, with a limit of about 38 cm instead of 32 to
                // leave room for the size of a face. This and the next test keep the list short,
                // since each ray runs through it.
                if (dot(a - at, a - at) > kReach * kReach * 1.4f) continue;
                const bool before = dot(a - at, normals[p]) > 0 || dot(b - at, normals[p]) > 0 || dot(c - at, normals[p]) > 0;
                if (before) near.push_back({a, b - a, c - a});   // the body itself lies behind its own skin
            }
            float open = 0, all = 0;
            for (Vec3 ray : rays) {
                const float facing = dot(ray, normals[p]);
                // Rays that graze the surface are left out of both sums; the others count more the
                // straighter they leave.
                if (facing <= 0.05f) continue;
                all += facing;
                bool hit = false;
                for (const auto& [a, ab, ac] : near) {
                    // The usual test of a ray against a triangle: u and v are the place within it,
                    // t the distance. Rays have length 1, so t is in metres and compares with the
                    // reach. Both sides of a face stop a ray.
                    const Vec3 h = cross(ray, ac);
                    const float det = dot(ab, h);
                    if (std::fabs(det) < 1e-9f) continue;
                    const Vec3 s = at - a;
                    const float u = dot(s, h) / det;
                    if (u < 0 || u > 1) continue;
                    const Vec3 q = cross(s, ab);
                    const float v = dot(ray, q) / det, t = dot(ac, q) / det;
                    if (v < 0 || u + v > 1 || t < 0 || t > kReach) continue;
                    hit = true;
                    break;
                }
                if (!hit) open += facing;
            }
            // Shades go from 0.35 when every ray is stopped to 1 in the open; half of the sky
            // gives 0.675. A point for which no ray counts is left bright.
            shades[p] = all > 0 ? 0.35f + 0.65f * open / all : 1;
        }
    };
    // The number of processors may be reported as 0, so at least one worker runs. The extra 1
    // covers the remainder: 1000 points and 8 workers give shares of 126, and the last worker
    // takes 882 to 999.
    const size_t workers = std::clamp<size_t>(std::thread::hardware_concurrency(), 1, 8), share = points.size() / workers + 1;
    // Declared last, so it goes first at the end of the function and waits for the threads while
    // the rays and `work` still exist. Each thread writes only the shades of its own points, so no
    // lock is needed.
    std::vector<std::jthread> threads;
    for (size_t i = 0; i < workers; ++i)
        threads.emplace_back([&, i] { work(std::min(i * share, points.size()), std::min((i + 1) * share, points.size())); });
}

BodyMesh finish(const Builder& b) {
    std::vector<Vec3> normals(b.points.size());
    std::vector<std::array<int, 3>> faces;
    for (const auto& face : b.faces) {
        const Vec3 p = b.points[face[0].point];
        // Not brought to length 1 yet: its length grows with the face's area, so large faces count
        // more in the sum. Summing by point and not by vertex keeps texture seams smooth.
        const Vec3 normal = cross(b.points[face[1].point] - p, b.points[face[2].point] - p);
        for (const auto& corner : face) normals[corner.point] += normal;
        faces.push_back({face[0].point, face[1].point, face[2].point});
    }
    for (Vec3& normal : normals) normal = normalised(normal);
    std::vector<float> shades(b.points.size(), 1);
    addShading(b.points, normals, faces, shades);

    BodyMesh mesh;
    // One vertex for each point and texture place. Places are compared exactly, which works
    // because neighbouring faces copy them from the same ring.
    std::map<std::tuple<int, float, float>, int> known;
    for (const auto& face : b.faces) {
        std::array<int, 3> out;
        for (int k = 0; k < 3; ++k) {
            const auto& [point, uv] = face[k];
            // The number of vertices so far is the index that a new one will get, so it must be
            // pushed before the next corner is looked up.
            const auto [at, added] = known.try_emplace({point, uv.x, uv.y}, int(mesh.vertices.size()));
            out[k] = at->second;
            if (!added) continue;
            BodyMesh::Vertex v{b.points[point], normals[point], uv, {}, {}, shades[point]};
            std::vector<std::pair<float, int>> strongest;
            // Keeps at most four bones, the strongest first, and drops shares of a hundredth or
            // less. What remains is divided by its sum: 0.995 and 0.005 become one bone with
            // weight 1.
            for (const auto& [number, weight] : b.weights[point])
                if (weight > 0.01f) strongest.push_back({weight, number});
            std::ranges::sort(strongest, std::greater{});
            if (strongest.size() > 4) strongest.resize(4);
            float sum = 0;
            for (const auto& [weight, number] : strongest) sum += weight;
            for (size_t i = 0; i < strongest.size(); ++i) v.bones[i] = strongest[i].second, v.weights[i] = strongest[i].first / sum;
            mesh.vertices.push_back(v);
        }
        mesh.faces.push_back(out);
    }
    return mesh;
}
}   // namespace

const Posture& bindingPosture() {
    // Built once and then shared. Body places its points with it and posed() undoes it, so a
    // change here changes the mesh and the way it is moved together.
    static const Posture binding = [] {
        Posture p;
        // Spreads the arms by 50 degrees, which opens the armpits for the sleeves.
        p.turns[bone::LeftArm] = turnAbout({0, 0, 1}, 50);
        p.turns[bone::RightArm] = turnAbout({0, 0, 1}, -50);
        // Each foot turns back what its leg turned out, +5 and -5 degrees, so the soles stay
        // level.
        p.turns[bone::LeftUpLeg] = p.turns[bone::RightFoot] = turnAbout({0, 0, 1}, 5);
        p.turns[bone::RightUpLeg] = p.turns[bone::LeftFoot] = turnAbout({0, 0, 1}, -5);
        return p;
    }();
    return binding;
}

// Smoothing has to follow the shirt directly: arms and neck made before it would be drawn in near
// the shoulders as well.
BodyMesh makeBody(Hair hair, bool gloves) {
    Body body;
    body.makeShirt();
    body.softenShoulders();
    body.makeShorts();
    body.makeLegs();
    body.makeArms(gloves);
    body.makeHead();
    body.makeHair(hair);
    return finish(body.b);
}

std::vector<BodyMesh::Vertex> posed(const BodyMesh& body, const Posture& posture) {
    static const Joints binding = jointsOf(bindingPosture());
    const Joints now = jointsOf(posture);
    std::array<Quat, bone::count> turns;
    std::array<Vec3, bone::count> moves;
    for (int i = 0; i < bone::count; ++i) {
        // The turn that leads from the binding posture to the new one. The move is chosen so that
        // the joint's old place lands on its new one; for the binding posture itself nothing
        // changes, apart from rounding.
        turns[i] = now.turns[i] * binding.turns[i].inverse();
        moves[i] = now.at[i] - turns[i] * binding.at[i];
    }
    // A copy in the same order, so the faces of `body` fit the result and the body can be posed
    // again from the start.
    std::vector<BodyMesh::Vertex> vertices = body.vertices;
    for (auto& v : vertices) {
        Vec3 at, normal;
        for (int i = 0; i < 4; ++i) {
            // Unused places among the four have weight 0 and are passed over.
            if (v.weights[i] <= 0) continue;
            at += (turns[v.bones[i]] * v.at + moves[v.bones[i]]) * v.weights[i];
            // Normals are directions: they turn with the bone but take no part in its move. Mixing
            // several turns shortens them, so they get their length back below.
            normal += turns[v.bones[i]] * v.normal * v.weights[i];
        }
        v.at = at;
        v.normal = normalised(normal);
    }
    return vertices;
}
