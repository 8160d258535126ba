/*
 * Lays rings of points from the neck inside the collar up to the crown, joins them into a head,
 * and sets ears and hair on it as shapes of their own. Skin and hair both take their form from
 * headAngle and headPoint, so the hair follows the skull column by column, and sectionAt supplies
 * the heights between the rows of kHead. Apart from the first ring of the neck, places are in cm
 * from the Head bone and are enlarged by kHeadSize only as they are added.
 */
#include <cmath>

#include "scenery/figures/loft.hpp"

using namespace lofting;

namespace {
constexpr Section kHead[] = {
    {-5.5f, 4.7f, 4.3f, 6.0f},  {-2.6f, 4.6f, 4.6f, 5.9f},  {-0.9f, 5.3f, 8.0f, 6.1f}, {1.2f, 5.9f, 9.6f, 6.7f},
    {3.4f, 6.4f, 9.7f, 7.9f},   {5.4f, 6.9f, 9.6f, 9.1f},   {7.2f, 7.2f, 9.5f, 9.9f},  {9, 7.4f, 9.4f, 10.4f},
    {10.8f, 7.5f, 9.4f, 10.6f}, {12.8f, 7.6f, 9.5f, 10.7f}, {15, 7.5f, 9.3f, 10.6f},   {17.3f, 7.0f, 8.4f, 9.8f},
    {19.4f, 6.0f, 6.7f, 8.3f},  {21, 4.4f, 4.8f, 6.2f},     {22, 2.4f, 2.6f, 3.4f}};
constexpr Vec3 kHeadSize{1.25f, 1.14f, 1.22f};   // larger than life: at 60 pixels a man is known by his head

// ---- head: rings with more columns in the face, and soft bumps for what a face has
constexpr int kHeadColumns = 26;
float headAngle(int column) {   // the back middle is column 0, the face lies around the middle
    // The columns crowd in front: a step there is about 8.6 degrees, where even steps would be
    // 13.8. At columns 0 and 26 the bracket is 1, so the ends meet exactly half a turn behind.
    const float t = float(column) / kHeadColumns - 0.5f;   // -0.5 to 0.5, 0 in front
    return t * (0.62f + 0.38f * 4 * t * t) * kTurn;        // 0 in front, half a turn behind
}
Vec3 headPoint(const Section& s, float angle) {   // cm, from the Head bone
    const auto bend = [](float v, float e) { return std::copysign(std::pow(std::fabs(v), e), v); };
    const float x = -bend(std::sin(angle), 0.92f) * s.side, z = bend(std::cos(angle), 0.92f);
    Vec3 p{x, s.at, z * (z > 0 ? s.front : s.back)};
    // A hill, or a hollow if out is negative, that falls to 1/e at the distance wide or high. It
    // measures from |x|, so px above 0 gives a pair, left and right. On the middle line at 5.9 cm
    // the nose's tip adds 2.5 and its bridge about 0.37.
    const auto bump = [&p](float px, float py, float wide, float high, float out) {
        const float dx = (std::fabs(p.x) - px) / wide, dy = (p.y - py) / high;
        return p.z > 0 ? out * std::exp(-dx * dx - dy * dy) : 0.0f;
    };
    p.z += bump(0, 5.9f, 1.15f, 1.5f, 2.5f) + bump(0, 8.2f, 0.85f, 2.2f, 1.1f)         // nose: tip, bridge
           + bump(3.1f, 9.2f, 1.7f, 1.2f, -1.0f) + bump(2.6f, 11.3f, 3, 1.0f, 0.45f)   // eye sockets, brow
           + bump(0, 2.9f, 2.2f, 0.9f, 0.55f) + bump(0, -0.2f, 1.9f, 1.3f, 0.7f)       // lips, chin
           + bump(4.6f, 6.4f, 1.8f, 1.8f, 0.4f);                                       // cheeks
    return p;
}
Weights headWeights(float at) {
    // Neck and Spine1 divide what the head leaves over, so the sum is 1 at any height, even if the
    // bands were moved to overlap.
    const float head = smooth(-4, 1.5f, at), neck = smooth(-9, -4, at);
    return {{bone::Head, head}, {bone::Neck, (1 - head) * neck}, {bone::Spine1, (1 - head) * (1 - neck)}};
}

Section sectionAt(float at) {
    // kHead must rise in at, as the first row not below the height is taken and blended with the
    // one before. Below the table the lowest row returns with its own height; above 22 cm a small
    // fixed section serves the hair's last row at 22.3. At 16 cm the share is 1 / 2.3 and side
    // about 7.28.
    const auto high = std::ranges::find_if(kHead, [at](const Section& s) { return s.at >= at; });
    if (high == std::begin(kHead)) return *high;
    if (high == std::end(kHead)) return {at, 1.2f, 1.4f, 1.8f};
    const Section &a = high[-1], &c = *high;
    const float share = (at - a.at) / (c.at - a.at);
    return {at, mix(a.side, c.side, share), mix(a.front, c.front, share), mix(a.back, c.back, share)};
}

struct HairStyle {
    float front, temple, nape;   // height of the hairline, cm over the Head bone
    float top, side, back;       // thickness
    float fall;                  // long hair hangs so far below the hairline at the back
};
constexpr HairStyle kHair[] = {
    {16.2f, 9, 1.6f, 1.9f, 0.7f, 0.8f, 0},
    {16.8f, 12, 8, 1.7f, 0.6f, 0.7f, 0},
    {16.2f, 9, 2, 3.6f, 2.4f, 2.8f, 0},
    {16.0f, 8.5f, 1, 1.7f, 1.2f, 1.4f, 7},
    {16.6f, 9.5f, 2, 1.1f, 0.5f, 0.7f, 0}};
static_assert(std::size(kHair) == size_t(Hair::Bald), "each style but the bald one, which is the last, has its row");

void makeBun(Loft& loft, const Joints& joints) {
    const size_t first = loft.faces.size();
    constexpr int kColumns = 8;
    Loft::Ring before;
    for (int r = 0; r < 4; ++r) {
        // The rings stand at about 26, 69, 111 and 154 degrees of a ball. The first stays open: it
        // lies 7.8 cm behind the bone, inside the skull.
        const float angle = kTurn / 2 * (float(r) + 0.6f) / 4.2f;
        Loft::Ring ring;
        for (int c = 0; c < kColumns; ++c) {
            const float round = kTurn * float(c) / kColumns;
            const Vec3 p{std::cos(round) * std::sin(angle) * 3.4f, 18 + std::sin(round) * std::sin(angle) * 3.2f,
                         -10.4f + std::cos(angle) * 2.9f};
            ring.points.push_back(loft.add(joints.point(bone::Head, p * kHeadSize * cm), {{bone::Head, 1}}));
        }
        for (int c = 0; c <= kColumns; ++c)
            ring.uvs.push_back({0.55f + 0.4f * float(c) / kColumns, 0.83f + 0.03f * float(r)});
        if (r > 0) loft.join(before, ring);
        before = std::move(ring);
    }
    loft.close(before, {{bone::Head, 1}}, {0, 0, 0.3f * cm}, {0.75f, 0.95f});
    loft.faceOut(first);
}
/// A shell that stands off the skull, further at its back, with a hollow in the middle.
void addEar(Loft& loft, const Joints& joints, float side) {
    struct Rim {
        float size, out;
    };
    // The first rim lies under the skin because out is negative, the next two form the edge, and
    // the last drops back as the hollow. The factor 1 + 0.7 * back makes out count 1.7 times
    // behind and 0.3 times in front.
    constexpr Rim kRims[] = {{0.62f, -0.6f}, {1, 0.9f}, {0.72f, 0.95f}, {0.45f, 0.4f}};
    constexpr int kColumns = 9;
    constexpr Vec2 kForehead{0.25f, 0.815f};   // its skin has no beard
    const size_t first = loft.faces.size();
    Loft::Ring before;
    for (const Rim& rim : kRims) {
        Loft::Ring ring;
        for (int c = 0; c < kColumns; ++c) {
            const float round = kTurn * float(c) / kColumns, high = std::sin(round), back = -std::cos(round);
            const Vec3 p{side * (7.1f + rim.out * (1 + 0.7f * back) - 0.25f * (1 - high)),
                         7.6f + 2.9f * high * rim.size, -0.9f - (1.7f + 0.35f * high) * back * rim.size};
            ring.points.push_back(loft.add(joints.point(bone::Head, p * kHeadSize * cm), {{bone::Head, 1}}));
        }
        ring.uvs.assign(kColumns + 1, kForehead);
        if (&rim != kRims) loft.join(before, ring);
        before = std::move(ring);
    }
    loft.close(before, {{bone::Head, 1}}, {}, kForehead);
    loft.faceOut(first);
}
}   // namespace

void lofting::addHead(Loft& loft, const Joints& joints, Weights (*trunk)(Vec3 point)) {
    const size_t first = loft.faces.size();
    Loft::Ring before;
    for (int c = 0; c < kHeadColumns; ++c) {   // the neck begins inside the collar
        const float angle = headAngle(c);
        // This ring is placed in the figure's space and weighted by trunk, so it stays in the
        // collar when the head turns.
        const Vec3 p{-std::sin(angle) * 6.4f, 149, std::cos(angle) * 6.2f - 1.2f};
        before.points.push_back(loft.add(p * cm, trunk(p * cm)));
    }
    const auto uvs = [](Loft::Ring& ring, float at) {
        for (int c = 0; c <= kHeadColumns; ++c)
            ring.uvs.push_back({0.25f - headAngle(c) / kTurn * 0.49f, 0.998f - 0.256f * (at + 8) / 30});
    };
    uvs(before, -8);
    for (const Section& s : kHead) {
        Loft::Ring ring;
        for (int c = 0; c < kHeadColumns; ++c)
            ring.points.push_back(
                loft.add(joints.point(bone::Head, headPoint(s, headAngle(c)) * kHeadSize * cm), headWeights(s.at)));
        uvs(ring, s.at);
        loft.join(before, ring);
        before = std::move(ring);
    }
    loft.close(before, {{bone::Head, 1}}, {0, 0.7f * cm, 0}, {0.25f, 0.742f});
    loft.faceOut(first);
    for (const float side : {-1.f, 1.f}) addEar(loft, joints, side);
}

/// The skull pushed out above a hairline; its edge sinks into the skin.
void lofting::addHair(Loft& loft, const Joints& joints, Hair style) {
    // Must come before the table is read, as kHair has no row for this style.
    if (style == Hair::Bald) return;
    const HairStyle& h = kHair[int(style)];
    const size_t first = loft.faces.size();
    constexpr int kRows = 8;
    std::vector<Loft::Ring> rows(kRows);
    for (int r = 0; r < kRows; ++r) {
        for (int c = 0; c < kHeadColumns; ++c) {
            const float angle = headAngle(c), around = std::fabs(angle) / (kTurn / 2);   // 0 in front, 1 behind
            // Between 0.42 and 0.5 both pieces give the temple's height, so the line does not jump
            // where they change over.
            const float line = around < 0.42f ? mix(h.front, h.temple, smooth(0.16f, 0.42f, around))
                                              : mix(h.temple, h.nape, smooth(0.5f, 0.7f, around));
            const float up = float(r) / (kRows - 1), at = mix(line, 22.3f, std::pow(up, 0.85f));
            Vec3 p = headPoint(sectionAt(at), angle);
            const Vec3 out = normalised(Vec3{p.x, (p.y - 9) * 0.8f, p.z + 0.8f});
            const float thick = mix(mix(h.side, h.back, smooth(0.5f, 0.9f, around)), h.top, smooth(11, 19, at));
            // Row 0 goes 0.3 cm under the skin, so no gap shows at the edge. The thickness is full
            // from row 3 on, where up + 0.1 is about 0.53.
            p += out * (r == 0 ? -0.3f : thick * smooth(0, 0.5f, up + 0.1f));
            if (h.fall > 0 && r < 3) {   // down over the neck
                // With a fall of 7, rows 0, 1 and 2 drop by 7, 4.7 and 2.3 cm at the back. Row 3
                // stays on the skull, so the drop is spread over three strips.
                const float hangs = smooth(0.5f, 0.75f, around) * (3 - float(r)) / 3;
                p.y -= h.fall * hangs;
                p.z -= 1.5f * hangs;
                p.x *= 1 + 0.12f * hangs;
            }
            rows[r].points.push_back(loft.add(joints.point(bone::Head, p * kHeadSize * cm), {{bone::Head, 1}}));
        }
        for (int c = 0; c <= kHeadColumns; ++c)
            rows[r].uvs.push_back({0.53f + 0.45f * float(c) / kHeadColumns, 0.985f - 0.17f * float(r) / (kRows - 1)});
        if (r > 0) loft.join(rows[r - 1], rows[r]);
    }
    loft.close(rows.back(), {{bone::Head, 1}}, {0, 0.4f * cm, 0}, {0.755f, 0.812f});
    loft.faceOut(first);
    if (style == Hair::Bun) makeBun(loft, joints);
}
