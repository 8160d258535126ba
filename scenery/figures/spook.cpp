/*
 * Makes the mesh and the texture of two spooks, a shroud and an ogre. makeSpook lofts a trunk from
 * cross-sections, hangs tapering limbs on the joints of the binding posture and lets Loft finish
 * the whole. paintSpook draws the matching picture with cairo, in centimetres on the unrolled
 * trunk. The two never call each other but share the layout constants: the uvs that AddTrunk gives
 * out and the scaling in paintSpook must follow the same formula, or the face slides off the head.
 */
#include "scenery/figures/spook.hpp"

#include <cairo.h>

#include <cmath>
#include <span>

#include "engine/base/colour.hpp"
#include "scenery/figures/loft.hpp"

namespace {
namespace spook {
using namespace lofting;

// The texture holds the body unrolled, its face in the middle. Below that lie two plain patches.
constexpr float kTop_cm = 216, kHem_cm = 30, kRound_cm = 170, kBodyShare = 0.85f;
// Both lie below kBodyShare, where the trunk's uvs do not reach. Limbs take a single point of
// them, so they have one plain colour.
constexpr Vec2 kLimbPatch{0.25f, 0.94f}, kHornPatch{0.75f, 0.94f};

// ---- the body

constexpr Section kShroud[] = {
    {36, 35, 33, 35},  {50, 31, 29, 31},  {68, 27, 25, 27},  {86, 24, 23, 24},  {104, 22, 22, 21}, {122, 22, 22, 21},
    {136, 23, 23, 22}, {146, 26, 26, 25}, {157, 28, 28, 27}, {168, 27, 27, 26}, {178, 22, 22, 22}, {186, 14, 14, 14},
    {191, 5, 5, 5},    {196, 5, 5, 5},    {204, 11, 9, 9},   {212, 14, 10, 10}};
// Sections go from the hem upwards: AddTrunk takes the first as the loosest and closes the last as
// the top.
constexpr Section kOgre[] = {
    {52, 30, 27, 28},  {66, 29, 27, 27},  {82, 28, 28, 25},  {96, 27, 30, 22},  {110, 27, 31, 20}, {124, 26, 27, 20},
    {136, 25, 22, 20}, {145, 23, 22, 19}, {153, 25, 26, 21}, {164, 25, 25, 22}, {175, 21, 21, 20}, {183, 13, 13, 13}};

// Radius of a limb at a distance from its start; a negative distance begins behind the start, so
// that the end is buried.
struct Bulge {
    float along, radius;   // cm
};
constexpr Bulge kArm[] = {{-4, 6}, {6, 9.5f}, {20, 8.5f}, {29, 8}, {40, 7.5f}, {52, 7}, {60, 8.5f}, {67, 6}};
constexpr Bulge kLeg[] = {{10, 10}, {34, 9}, {44, 8}, {56, 7.5f}, {72, 6.5f}, {85, 6.5f}};
constexpr Bulge kFoot[] = {{-9, 4}, {-3, 7}, {8, 7.5f}, {16, 7}, {21, 4}};
constexpr Bulge kHorn[] = {{0, 6}, {9, 5}, {17, 3}, {24, 0.8f}};

/// Below the hips the cloth goes with the nearer thigh.
Weights WeightsOfTrunk(Vec3 place_cm) {
    // Positive x is the left side. The height ranges of legs, spine and head do not overlap, which
    // keeps the sum at 1: thighs end at 98 before the spine begins at 100, and the spine is full
    // at 128 before the head begins at 132. Change one and the others must follow.
    const float y = place_cm.y, left = smooth(-16, 16, place_cm.x);
    const float legs = 0.75f * smooth(98, 55, y), upper = smooth(100, 128, y), head = smooth(132, 152, y);
    return {{bone::LeftUpLeg, legs * left},
            {bone::RightUpLeg, legs * (1 - left)},
            {bone::Hips, (1 - legs) * (1 - upper)},
            {bone::Spine1, upper * (1 - head)},
            {bone::Head, head}};
}

void AddTrunk(Loft& loft, std::span<const Section> sections, float hemWaves_cm) {
    constexpr int kColumns = 28, kWaves = 7;
    const size_t first = loft.faces.size();
    Loft::Ring before;
    for (const Section& section : sections) {
        // Loose at the hem and, on the shroud, again above its tied neck at 197; the ogre ends at
        // 183 and has only the first.
        const float loose = smooth(100, sections.front().at, section.at) + smooth(197, 212, section.at);
        Loft::Ring ring;
        for (int column = 0; column <= kColumns; ++column) {
            // u = 0 is the middle of the back and 0.5 the face, so the seam stays behind. The last
            // column repeats the first place and adds only its uv.
            const float u = float(column) / kColumns, angle = kTurn * (u - 0.5f), ahead = std::cos(angle);
            // Seven folds on 28 columns give four columns to a fold, so crests and troughs fall
            // exactly on points. At the shroud's hem a crest stands 9 % out and hangs 5 cm down,
            // from 36 to 31.
            const float wave = loose * std::cos(angle * kWaves), swell = 1 + 0.09f * wave;
            const Vec3 place{std::sin(angle) * section.side * swell, section.at - hemWaves_cm * wave * loose,
                             ahead * (ahead > 0 ? section.front : section.back) * swell};
            if (column < kColumns) ring.points.push_back(loft.add(place * cm, WeightsOfTrunk(place)));
            // Uses the height before the waves, so the painted picture follows the folds.
            ring.uvs.push_back({u, kBodyShare * (kTop_cm - section.at) / (kTop_cm - kHem_cm)});
        }
        // The middle of the lower cap is pulled 25 cm up, which makes the cloth hollow from below.
        if (before.points.empty()) loft.close(ring, {{bone::Hips, 1}}, {0, 25 * cm, 0}, ring.uvs[0], Loft::Cap::Begins);
        else loft.join(before, ring);
        before = std::move(ring);
    }
    loft.close(before, {{bone::Head, 1}}, {0, 2 * cm, 0}, before.uvs[0]);
    loft.faceOut(first);
}

/// A sausage that begins on a bone. Beyond `bendsAt_cm` it goes with the next one.
struct Limb {
    // The start and the direction are in the frame of this bone. The next bone is simply number +
    // 1, so a bend needs the joint below to follow directly in the numbering.
    int bone;
    Vec3 from_cm, way;
    std::span<const Bulge> bulges;
    float bendsAt_cm = 1000;
    Vec2 patch = kLimbPatch;
};

void AddLimb(Loft& loft, const Joints& joints, const Limb& limb, float thickness) {
    constexpr int kColumns = 10;
    // `way` must not run along the x axis, or the cross product vanishes and the ring has no
    // plane.
    const Vec3 way = normalised(limb.way), across = normalised(cross(way, Vec3{1, 0, 0})), side = cross(across, way);
    const size_t first = loft.faces.size();
    Loft::Ring before;
    Weights weights;
    for (const auto& [along, radius] : limb.bulges) {
        // The bend spreads over 16 cm: an arm bending at 28.5 belongs to its upper bone up to 20.5
        // and to the next from 36.5. With the default of 1000 the next bone gets 0, which finish
        // drops.
        const float bent = smooth(limb.bendsAt_cm - 8, limb.bendsAt_cm + 8, along);
        weights = {{limb.bone, 1 - bent}, {limb.bone + 1, bent}};
        Loft::Ring ring{.points = {}, .uvs = std::vector(kColumns + 1, limb.patch)};
        for (int column = 0; column < kColumns; ++column) {
            const float angle = kTurn * float(column) / kColumns;
            const Vec3 out = (across * std::cos(angle) + side * std::sin(angle)) * (radius * thickness);
            ring.points.push_back(loft.add(joints.point(limb.bone, (limb.from_cm + way * along + out) * cm), weights));
        }
        if (before.points.empty()) loft.close(ring, weights, {}, limb.patch, Loft::Cap::Begins);
        else loft.join(before, ring);
        before = std::move(ring);
    }
    // `weights` still holds those of the last ring, so the tip moves with it. It is given in body
    // space, hence the turn of the bone.
    loft.close(before, weights, joints.turns[limb.bone] * way * (2 * cm), limb.patch);
    loft.faceOut(first);
}

// ---- its colours: places in cm, from the middle of the face and above the grass

constexpr Colour kSheet{0.76f, 0.97f, 1}, kHollow{0.09f, 0.05f, 0.16f}, kBlush{1, 0.55f, 0.62f, 0.6f},
    kCord{0.55f, 0.3f, 0.7f}, kHide{0.33f, 0.78f, 0.27f}, kBelly{0.62f, 0.9f, 0.42f}, kIvory{1, 0.95f, 0.78f},
    kSarong{0.27f, 0.1f, 0.4f}, kGold{1, 0.78f, 0.25f}, kTongue{0.9f, 0.25f, 0.32f};

struct Brush {
    cairo_t* pen;

    void Fill(Colour ink) const {
        cairo_set_source_rgba(pen, double(ink.r), double(ink.g), double(ink.b), double(ink.a));
        cairo_fill(pen);
    }
    void Box(double x, double y, double w, double h, Colour ink) const {
        cairo_rectangle(pen, x, y, w, h);
        Fill(ink);
    }
    /// `share` 0.5 leaves only its lower half.
    void Oval(double x, double y, double rx, double ry, Colour ink, double share = 1) const {
        // The scale is undone before filling, but the path keeps its stretched shape. The arc
        // starts at the left and goes through the bottom first, because paintSpook makes y point
        // up; a half is closed by a straight line on top.
        cairo_save(pen);
        cairo_translate(pen, x, y);
        cairo_scale(pen, rx, ry);
        cairo_arc(pen, 0, 0, 1, std::numbers::pi, std::numbers::pi * (1 + 2 * share));
        cairo_restore(pen);
        Fill(ink);
    }
    void Wedge(double x, double y, double halfWidth, double tipX, double tipY, Colour ink) const {
        cairo_move_to(pen, x - halfWidth, y);
        cairo_line_to(pen, x + halfWidth, y);
        cairo_line_to(pen, tipX, tipY);
        Fill(ink);
    }
};

void PaintShroud(const Brush& brush, int seed) {
    brush.Box(-90, 190, 180, 7, kCord);
    for (const double side : {-1.0, 1.0}) {
        brush.Oval(side * 10.5, 164, 6.6, 9, kHollow);
        brush.Oval(side * 10.5 + 2, 167.5, 2.2, 2.6, kSheet);
        brush.Oval(side * 20, 152, 5, 3, kBlush);
    }
    // Seeds 0, 1 and 2 give the three faces in that order. The tongue comes after the mouth, to
    // lie over it and hang 5 cm below.
    const int face = seed % 3;   // it howls, grins, or puts out its tongue
    if (face == 0) brush.Oval(0, 146, 5, 6.5, kHollow);
    else brush.Oval(0, 151, 10, 9, kHollow, 0.5);
    if (face == 2) brush.Oval(1.5, 146, 4.5, 9, kTongue, 0.5);
}

void PaintOgre(const Brush& brush) {
    constexpr int kChecks = 14;
    // An even number of checks, each about 12.1 cm, so that the pattern still alternates across
    // the seam at the back.
    constexpr double kCheck_cm = double(kRound_cm) / kChecks, kLeftEdge_cm = -double(kRound_cm) / 2;
    brush.Oval(0, 112, 21, 19, kBelly);
    brush.Box(-90, 30, 180, 62, kSarong);
    for (int row = 0; row < 4; ++row)
        for (int column = row % 2; column < kChecks; column += 2)
            brush.Box(kLeftEdge_cm + column * kCheck_cm, 42 + row * kCheck_cm, kCheck_cm, kCheck_cm, kIvory);
    // Painted after the checks, whose top row ends at about 90.6 and disappears under it.
    brush.Box(-90, 89, 180, 7, kGold);
    brush.Oval(0, 154, 17, 9, kHollow, 0.5);
    for (const double side : {-1.0, 1.0}) {
        brush.Oval(side * 11, 168, 7.5, 6, kIvory);
        brush.Oval(side * 9.5, 167, 3.2, 3.2, kHollow);
        brush.Wedge(side * 17, 178, 6, side * 2, 171, kHollow);   // brow
        brush.Oval(side * 3, 159.5, 1.6, 1.2, kHollow);           // nostril
        brush.Wedge(side * 10.5, 148, 3.4, side * 14, 161, kIvory);
    }
}
}   // namespace spook
}   // namespace

BodyMesh makeSpook(Spook kind) {
    using namespace spook;
    const bool ogre = kind == Spook::Ogre;
    // Trunk sections are absolute heights, but limbs start from these joints, so both fit only in
    // this posture.
    const Joints joints = jointsOf(bindingPosture());
    const float thickness = ogre ? 1.2f : 1;
    Loft loft;
    if (ogre) AddTrunk(loft, kOgre, 1);
    else AddTrunk(loft, kShroud, 5);
    for (const float side : {1.f, -1.f}) {
        // Limbs are described for the left; on the other side the bone is exchanged for its twin
        // and x changes its sign.
        const auto own = [side](int left) { return side > 0 ? left : bone::twin(left); };
        AddLimb(
            loft, joints, {own(bone::LeftArm), {3 * side, 0, 0}, {0.08f * side, -1, 0}, spook::kArm, 28.5f}, thickness);
        AddLimb(loft, joints, {own(bone::LeftUpLeg), {}, {0, -1, 0}, spook::kLeg, 43.5f}, thickness);
        AddLimb(loft, joints, {own(bone::LeftFoot), {0, -1, 0}, {0, 0, 1}, kFoot}, thickness);
        if (ogre)
            AddLimb(loft, joints, {bone::Head, {13 * side, 20, 2}, {0.6f * side, 1, 0}, kHorn, 1000, kHornPatch}, 1);
    }
    return loft.finish();
}

std::vector<uint32_t> paintSpook(Spook kind, int seed, int size) {
    using namespace spook;
    std::vector<uint32_t> pixels(size_t(size) * size_t(size));
    // Cairo draws straight into `pixels` without owning it. Its rows must be size * 4 bytes apart,
    // as they are here without padding.
    auto* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(pixels.data()), CAIRO_FORMAT_ARGB32, size, size, size * 4);
    const Brush brush{cairo_create(surface)};
    cairo_scale(brush.pen, size, size);
    brush.Box(0, 0, 1, 1, kind == Spook::Ogre ? kHide : kSheet);
    // The horns' patch. The limbs' patch, left of it, keeps the colour of the ground.
    brush.Box(0.5, 0.88, 0.5, 0.12, kIvory);
    // From here on x counts from the middle of the face and y from the grass upwards, in cm. An
    // eye at (10.5, 164) lands at u = 0.5 + 10.5 / 170 = 0.56 and v = 0.85 * (216 - 164) / 186 =
    // 0.24. Nothing should be painted below 30 cm, or it runs towards the patches.
    cairo_translate(brush.pen, 0.5, 0);
    cairo_scale(brush.pen, 1 / double(kRound_cm), -double(kBodyShare / (kTop_cm - kHem_cm)));
    cairo_translate(brush.pen, 0, -double(kTop_cm));
    if (kind == Spook::Ogre) PaintOgre(brush);
    else PaintShroud(brush, seed);
    // Both go before the pixels are handed out, so no drawing is pending and nothing still points
    // into them.
    cairo_destroy(brush.pen);
    cairo_surface_destroy(surface);
    return pixels;
}
