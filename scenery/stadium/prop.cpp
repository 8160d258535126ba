/*
 * Models props in code, from boxes, tubes, beams and single faces, without any model files.
 * build() looks the kind up in a table of makers and hands the one it finds an empty shape, an
 * empty set of lamps, the tint and the size; then it shows the result in one of three paints and
 * hangs the lamps. Makers know nothing of the scene and keep nothing between calls, so equal
 * values give an equal prop. prepare() runs afterwards: it rebuilds a corner block when another
 * stadium is shown, and hides a prop that the filming camera has come too close to.
 */
#include "scenery/stadium/prop.hpp"

#include <OgreEntity.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>

#include <cmath>

#include "engine/render/lens.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/shape.hpp"
#include "engine/scene/exposed.hpp"
#include "scenery/stadium/lamps.hpp"
#include "scenery/stadium/stadium_plans.hpp"

static auto propExposed = Exposed<Prop>("Prop").FIELD(kind).FIELD(tint).FIELD(size).FIELD(clearance);

namespace {

constexpr Colour kDark{0.14f, 0.15f, 0.2f, 0}, kMetal{0.72f, 0.75f, 0.8f, 0}, kPropWhite{0.95f, 0.95f, 0.95f, 0};
// Blends towards a white that has the colour's own alpha, so lightening changes nothing about how
// the shader treats the face.
Colour lighter(Colour c, float by) { return mix(c, {1, 1, 1, c.a}, by); }

// A tint with an alpha of 1 is the glass before a row of five lounges: sky by day, rooms and guests by night.
const char* const kLounges = R"(
#undef main
float chanceOf(float number) { return fract(sin(number * 12.9898) * 43758.5453); }
void main() {
    if (tint.a < 0.95) {
        plainMain();
        return;
    }
    float room = floor(uv.x * 5.0) + floor(at.y * 0.28) * 7.0, guest = uv.x * 21.0;
    float isThere = step(0.4, chanceOf(floor(guest) + room)) * step(abs(fract(guest) - 0.5), 0.34) * step(0.45, uv.y);
    vec3 lit = vec3(1.0, 0.70, 0.36) * (0.10 + 0.45 * chanceOf(room)) * (1.0 - 0.75 * isThere);
    vec3 sky = mix(skyAbove.rgb, skyHorizon.rgb, 0.25 + 0.5 * uv.y) * 0.42 + 0.02;
    pixel = shown(mix(sky, lit, rimLight.w), at, 1.0);
}
)";
// The define renames the plain shader's main() to plainMain(), and kLounges then adds a main()
// that calls it. Two-sided, since cloth, leaves and roofs are single sheets seen from both sides.
const materials::Look kPropPaint{
    .name = "two-sided paint",
    .vertex = {},
    .fragment = text("#define main plainMain\n", materials::kPlainFragment, kLounges),
    .textures = {"white"},
    .twoSided = true,
    .casts = true};

// What stands on it throws its shadows into the ground mask, as on grass.
const materials::Look kStagePaint{
    .name = "stage paint",
    .vertex = {},
    .fragment = text("#define main plainMain\n", materials::kPlainFragment, R"(
#undef main
void main() {
    plainMain();
    vec4 shadow = texture(map1, (at.xz - maskPlace.xy) * maskPlace.zw + 0.5) * step(0.9, normalize(side).y);
#ifdef CARD
    shadow.rgb *= rimLight.w;
#endif
    pixel.rgb *= 1.0 - 0.75 * min(dot(shadow.rgb, maskLight.rgb) + shadow.a * maskLight.w, 1.0);
}
)"),
    .textures = {"white", "ground mask"},
    .twoSided = true,
    .casts = true};

// Whatever stands so high stands outside, out of the picture: nobody could explain its shadow on the grass.
constexpr float kHighest = 25;
// Copies kPropPaint, so it has to stay below it: constants of one file are set up from top to
// bottom. It differs in casting no shadow and carries a name of its own.
const materials::Look kOutsidePaint = [] {
    materials::Look look = kPropPaint;
    look.name = "two-sided paint outside", look.casts = false;
    return look;
}();

// What a maker gets. Shape and lamps are references to locals of build() and are filled in place.
// The makers unpack the fields by position, and build() fills them so too, so their order counts.
struct Parts {
    Shape& shape;
    Lamps& lamps;
    Colour tint;
    float size;
};

void cornerFlag(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    shape.tube({0, 0, 0}, {0, 1.5f, 0}, 0.022f, 6, {1, 0.85f, 0.2f, 0});
    constexpr int kParts = 6;   // the cloth hangs in a soft wave
    for (int i = 0; i < kParts; ++i) {
        // The wave grows with the distance from the pole: at part 0 the cloth does not swing at
        // all, at part 6 it is 0.04 m aside and hangs 0.09 m lower. Neighbouring faces use the
        // same edge, so no gap opens.
        const auto at = [&](int part, float y) {
            const float s = float(part) / kParts;
            return Vec3{0.06f * std::sin(s * 7) * s, y - 0.09f * s, 0.02f + 0.46f * s};
        };
        // Alternate strips are a little lighter, which makes the folds visible.
        const Colour shade = i % 2 ? tint : lighter(tint, 0.12f);
        shape.face(at(i, 1.14f), at(i + 1, 1.14f), at(i + 1, 1.48f), at(i, 1.48f), shade);
    }
}

/// Half a metre of orange with a white band.
void cone(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    constexpr int kSides = 12;
    // From the foot up. Each pair of neighbours makes one ring, and the ring from 0.2 to 0.35 m is
    // the white band.
    constexpr Vec2 kOutline[] = {{0.17f, 0.03f}, {0.125f, 0.2f}, {0.085f, 0.35f}, {0.03f, 0.56f}};   // radius, height
    shape.box({-0.22f, 0, -0.22f}, {0.22f, 0.03f, 0.22f}, tint);
    for (size_t ring = 0; ring + 1 < std::size(kOutline); ++ring)
        for (int side = 0; side < kSides; ++side) {
            const auto at = [&](Vec2 point, int number) {
                // Side 12 comes round to side 0 and closes the ring.
                const float angle = float(number) / kSides * 360 * kDegree;
                return Vec3{std::sin(angle) * point.x, point.y, std::cos(angle) * point.x};
            };
            shape.face(at(kOutline[ring], side + 1), at(kOutline[ring], side), at(kOutline[ring + 1], side),
                       at(kOutline[ring + 1], side + 1), ring == 1 ? kPropWhite : tint);
        }
}

// How one figure differs from another; person() takes the rest of the body from `seat`.
struct Clothes {
    Colour jacket, legs;
    int number = 0;    // decides about skin and hair
    float holds = 0;   // height of what he has before his face; 0: his hands rest
};

/// He looks forward; `seat`: how high he sits, 0 when he stands.
void person(Shape& shape, Vec3 at, float seat, const Clothes& clothes) {
    constexpr Colour kSkins[] = {{0.78f, 0.56f, 0.40f, 0}, {0.55f, 0.36f, 0.24f, 0}, {0.66f, 0.46f, 0.32f, 0}};
    // The remainder picks the skin: 7 gives the second of the three. A number must not be
    // negative, or it would reach before the array.
    const Colour skin = kSkins[clothes.number % 3], hair{0.10f, 0.07f, 0.06f, 0};
    // The body is built up from the hip. Standing, the shoulder comes to 1.40 m and the head's
    // middle to 1.73 m; on a seat of 0.42 m they are at 1.04 and 1.37 m.
    const float hip = seat > 0 ? seat + 0.1f : 0.88f, shoulder = hip + 0.52f;
    const auto place = [&](float x, float y, float z) { return at + Vec3{x, y, z}; };
    shape.tube(place(0, hip - 0.05f, 0), place(0, shoulder, 0.02f), 0.19f, 8, clothes.jacket);
    shape.ball(place(0, shoulder, 0.02f), 0.2f, 4, clothes.jacket);
    shape.ball(place(0, shoulder + 0.33f, 0.05f), 0.13f, 5, skin);
    shape.ball(place(0, shoulder + 0.37f, 0.02f), 0.135f, 4, hair);
    // One pass for each side of the body. The multiples of x set the widths: 0.13 m for a seated
    // knee, 0.21 for the shoulder, 0.27 for the elbow.
    for (const float x : {-0.1f, 0.1f}) {
        // Seated, the thigh runs level to a knee 0.46 m ahead; standing, the leg goes almost
        // straight down.
        const Vec3 knee = seat > 0 ? place(x * 1.3f, hip, 0.46f) : place(x, 0.47f, 0.02f);
        const Vec3 foot = seat > 0 ? place(x * 1.3f, 0.08f, 0.5f) : place(x, 0.05f, 0);
        shape.beam(place(x, hip, 0), knee, 0.15f, 0.15f, clothes.legs);
        shape.beam(knee, foot, 0.12f, 0.12f, clothes.legs);
        const bool holds = clothes.holds > 0;
        // With something to hold, the elbow comes up and forward, and the hand goes just below the
        // held height. That height counts from his feet, not from the hip.
        const Vec3 elbow = place(x * 2.7f, shoulder - (holds ? 0.1f : 0.28f), holds ? 0.24f : 0.06f);
        const Vec3 hand = holds ? place(x * 1.1f, clothes.holds - 0.08f, 0.42f) : place(x * 1.2f, hip + 0.12f, 0.3f);
        shape.beam(place(x * 2.1f, shoulder, 0.02f), elbow, 0.1f, 0.1f, lighter(clothes.jacket, 0.06f));
        shape.beam(elbow, hand, 0.08f, 0.08f, skin);
        if (holds) shape.ball(hand, 0.07f, 3, skin);
    }
}

/// In a bright waistcoat, he watches the stand; `size` tells which man.
void steward(Parts parts) { person(parts.shape, {}, 0, {{0.98f, 0.78f, 0.05f, 0.05f}, kDark, int(parts.size)}); }

/// On a stool behind the boards, his camera with its long lens in both hands.
void photographer(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    // About the height of his head, 1.37 m on this stool, so a change of the seat below has to be
    // followed here.
    constexpr float kLens_y = 1.36f;
    constexpr Colour kRubber{0.05f, 0.05f, 0.06f, 0}, kLens{0.82f, 0.82f, 0.78f, 0}, kGlass{0.25f, 0.32f, 0.5f, 0.1f};
    // `size` gives no measure here; it only chooses the man, by its whole part.
    person(shape, {}, 0.42f, {tint, kDark, int(size), kLens_y});
    shape.box({-0.22f, 0, -0.2f}, {0.22f, 0.42f, 0.2f}, kMetal);
    // Begins just before the face, whose front is at z = 0.18.
    shape.box({-0.16f, kLens_y - 0.12f, 0.2f}, {0.16f, kLens_y + 0.09f, 0.34f}, kRubber);
    shape.box({-0.06f, kLens_y + 0.09f, 0.2f}, {0.06f, kLens_y + 0.16f, 0.32f}, kRubber);   // its finder
    const auto barrel = [&](float from, float to, float radius, Colour colour) {
        shape.tube({0, kLens_y, from}, {0, kLens_y, to}, radius, 10, colour);
    };
    // Each section starts where the last one ends, from the camera's front at 0.34 to the glass at
    // 0.73.
    barrel(0.34f, 0.46f, 0.07f, kRubber), barrel(0.46f, 0.6f, 0.08f, kLens);
    barrel(0.6f, 0.72f, 0.1f, kRubber), barrel(0.72f, 0.73f, 0.08f, kGlass);
}

/// Ten seats under a curved shelter, most of them taken; it faces forward.
void bench(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    constexpr float kHalf = 4.5f;
    shape.box({-kHalf, 0, -0.7f}, {kHalf, 0.12f, 0.7f}, kDark);
    for (int i = 0; i < 10; ++i) {
        // Ten places of 0.9 m fill the 9 m exactly, with the outer seats centred at -4.05 and
        // 4.05.
        const float x = -kHalf + 0.45f + float(i) * 0.9f;
        shape.box({x - 0.3f, 0.42f, -0.35f}, {x + 0.3f, 0.52f, 0.2f}, tint);
        shape.box({x - 0.3f, 0.5f, -0.47f}, {x + 0.3f, 1.2f, -0.35f}, lighter(tint, 0.1f));
        shape.box({x - 0.05f, 0.12f, -0.2f}, {x + 0.05f, 0.42f, 0}, kMetal);
        // Places 2 and 7 stay empty, and the man on 4 wears dark instead of the tint. The index
        // also varies the skins.
        if (i != 2 && i != 7) person(shape, {x, 0, -0.12f}, 0.5f, {i == 4 ? kDark : tint, kDark, i});
    }
    constexpr int kArc = 8;
    const auto arc = [&](int i) {
        // Goes on past 90 degrees, so the roof is highest at 2.15 m and dips to about 2.11 m at
        // its front edge. It starts at 0.9 m, where the back wall ends.
        const float angle = float(i) / kArc * 105 * kDegree;
        return Vec3{0, 0.9f + 1.25f * std::sin(angle), -0.62f + 1.1f * (1 - std::cos(angle))};
    };
    for (int i = 0; i < kArc; ++i) {
        const Vec3 a = arc(i), b = arc(i + 1), x{kHalf, 0, 0};
        // The last two of the eight panes, at the front edge, have the team's tint; the others
        // look like glass.
        const Colour pane = i > kArc - 3 ? tint : Colour{0.55f, 0.68f, 0.8f, 0};
        shape.face(a - x, a + x, b + x, b - x, pane);
    }
    shape.box({-kHalf, 0.1f, -0.66f}, {kHalf, 0.95f, -0.6f}, tint);
    // Ribs at both ends and at a third of the way between, along the same arc as the panes, so
    // they follow the roof when it is changed.
    for (const float x : {-kHalf, -kHalf / 3, kHalf / 3, kHalf})
        for (int i = 0; i < kArc; ++i)
            shape.beam(arc(i) + Vec3{x, 0, 0}, arc(i + 1) + Vec3{x, 0, 0}, 0.07f, 0.07f, kPropWhite);
}

void pole(Parts parts) { parts.shape.tube({0, 0, 0}, {0, parts.size, 0}, 0.035f, 6, kPropWhite); }

/// A lattice mast with a head of lamps; `size` is its height.
void mast(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    // A point on one of the four legs, with `up` from 0 at the ground to 1 at the top. The legs
    // draw in from 1.6 to 0.55 m off the axis.
    const auto leg = [&](float x, float z, float up) {
        const float narrow = mix(1.6f, 0.55f, up);
        return Vec3{x * narrow, up * size, z * narrow};
    };
    for (const Vec2 c : {Vec2{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}) {
        shape.beam(leg(c.x, c.y, 0), leg(c.x, c.y, 1), 0.28f, 0.28f, kMetal);
        for (int i = 0; i < 9; ++i)   // the next corner is a quarter turn on
            shape.beam(leg(c.x, c.y, float(i) / 9), leg(-c.y, c.x, float(i + 1) / 9), 0.12f, 0.12f, kMetal);
    }
    shape.box({-5.6f, size, -0.5f}, {5.6f, size + 6.2f, 0.1f}, kDark);
    // Rows at 1.1, 3.1 and 5.1 m above the lattice, within the 6.2 m of the head and a little
    // before its front.
    for (int row = 0; row < 3; ++row)
        lamps.add({0, size + 1.1f + float(row) * 2, 0.35f}, {0, 0, -1}, {5.2f, 0.85f}, 9, 1);
}

/// A tower that leans, with a pointed roof and lit windows.
void crookedTower(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    constexpr int kFloors = 6, kSides = 8;
    const Colour stone = tint, roof{0.20f, 0.13f, 0.24f, 0}, window{0.55f, 1, 0.45f, 0.55f};
    const auto ring = [&](float up, int i, float radius) {
        // The whole ring moves aside, so floors stay level while the tower bends. The lean is 0 at
        // the foot, largest at about 0.6 of the height and smaller again at the top: with a size
        // of 20 it is 1.8 m there and 0.93 m at the top.
        const float angle = float(i) / kSides * 360 * kDegree, lean = std::sin(up * 2.6f) * 0.09f * size;
        return Vec3{lean + std::sin(angle) * radius, up * size, lean * 0.6f + std::cos(angle) * radius};
    };
    for (int floor = 0; floor < kFloors; ++floor)
        for (int i = 0; i < kSides; ++i) {
            const float low = float(floor) / kFloors, high = float(floor + 1) / kFloors;
            // Walls narrow upwards, and each floor begins with the radius the one below ends with.
            // Only the last floor widens, to 3.6 m, to carry the roof.
            const float r0 = 3.4f - low * 0.9f, r1 = floor == kFloors - 1 ? 3.6f : 3.4f - high * 0.9f;
            // A fixed scatter of seven shades that looks like uneven stone: floor 1, side 2 gives
            // 13 % 7 = 6 and so 0.12.
            const Colour shade = lighter(stone, (floor * 3 + i * 5) % 7 * 0.02f);
            shape.face(ring(low, i + 1, r0), ring(low, i, r0), ring(high, i, r1), ring(high, i + 1, r1), shade);
            if (floor % 2 && i % 2 == 0) {
                const float a = low + 0.035f, b = high - 0.045f;
                const Vec3 p = ring(a, i, r0 + 0.12f), q = ring(a, i + 1, r0 + 0.12f), s = ring(b, i, r0 + 0.05f),
                           t = ring(b, i + 1, r0 + 0.05f);
                shape.face(mix(q, p, 0.35f), mix(q, p, 0.65f), mix(t, s, 0.65f), mix(t, s, 0.35f), window);
            }
        }
    // A radius of 0 gives the axis of the leaning top, so the tip follows the lean before it is
    // pushed further aside.
    const Vec3 tip = ring(1, 0, 0) + Vec3{1.6f, 9, 0.8f};
    // The tip is given twice, which turns a face of four corners into a triangle. The roof's 4.6 m
    // stand out over the wall's 3.6.
    for (int i = 0; i < kSides; ++i) shape.face(ring(1, i + 1, 4.6f), ring(1, i, 4.6f), tip, tip, roof);
}

/// A paper lantern on a bent pole.
void lantern(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    const Colour paper{tint.r * 0.8f, tint.g * 0.8f, tint.b * 0.8f, 0.05f}, flame{tint.r, tint.g, tint.b, 0.4f};
    Vec3 last;
    for (int i = 1; i <= 5; ++i) {
        const float up = float(i) / 5;
        // The cube keeps the lower pole nearly upright: a fifth of the way up it is 0.004 m out,
        // at the top 0.5.
        const Vec3 next{0.5f * up * up * up, up * size, 0.12f * std::sin(up * 5)};
        shape.beam(last, next, 0.12f, 0.12f, kDark);
        last = next;
    }
    // Brightest where the flame is, with a hoop every hand's breadth and a lid at both ends.
    const Vec3 middle = last + Vec3{0.5f, -0.7f, 0};
    constexpr int kHoops = 8, kSlats = 12;
    const auto at = [&](int hoop, int slat) {
        // With 0.92 the body stops short of closing to a point. It ends with a radius of 0.196 m,
        // which the lids of 0.22 m cover.
        const float up = (float(hoop) / kHoops * 2 - 1) * 0.92f, wide = 0.5f * std::sqrt(1 - up * up);
        const float round = float(slat) / kSlats * 360 * kDegree;
        return middle + Vec3{wide * std::sin(round), up * 0.55f, wide * std::cos(round)};
    };
    for (int hoop = 0; hoop < kHoops; ++hoop)
        for (int slat = 0; slat < kSlats; ++slat) {
            // The flame sits a little below the middle. Hoop 3 is only 0.025 from it and almost
            // pure flame; at both ends the factor reaches its limit of 1 and leaves plain paper.
            const float far = std::fabs((float(hoop) + 0.5f) / kHoops * 2 - 0.9f);
            shape.face(at(hoop, slat), at(hoop, slat + 1), at(hoop + 1, slat + 1), at(hoop + 1, slat),
                       mix(mix(flame, paper, std::min(far * 1.3f, 1.f)), kDark, hoop % 2 ? 0.12f : 0));
        }
    for (const float up : {-0.54f, 0.54f})
        shape.tube(middle + Vec3{0, up - 0.04f, 0}, middle + Vec3{0, up + 0.04f, 0}, 0.22f, 8, kDark);
    // From the pole's end to the underside of the upper lid, 0.5 m above the lantern's middle.
    shape.beam(last, last + Vec3{0.5f, -0.2f, 0}, 0.06f, 0.06f, kDark);
}

/// Grown by a rule: each branch ends in two thinner ones.
void branch(Shape& shape, Vec3 from, Vec3 way, float length, int left, Colour bark) {
    const Vec3 to = from + way * length;
    // Thickness goes with the square of the levels left: 0.84 m for a trunk with 5, 0.08 m for the
    // last twigs.
    shape.beam(from, to, 0.09f * float(left * left) * 0.35f + 0.05f, 0.09f * float(left * left) * 0.35f + 0.05f, bark);
    // The only way out of the recursion, so `left` must start at 1 or more. Each level doubles the
    // branches: 5 levels make 31 beams.
    if (left == 1) return;
    // The vector crossed with depends on the level, which turns the fork each time; otherwise the
    // tree would grow flat.
    const Vec3 aside = normalised(cross(way, Vec3{0.3f * float(left), 0.2f, 1}));
    // The two branches differ in angle, lift and length, so the tree looks grown although nothing
    // in it is random.
    branch(shape, to, normalised(way + aside * 0.65f + Vec3{0, 0.15f, 0}), length * 0.74f, left - 1, bark);
    branch(shape, to, normalised(way - aside * 0.55f + Vec3{0.2f, 0.1f, 0.3f}), length * 0.68f, left - 1, bark);
}
void deadTree(Parts parts) {
    // The trunk is 0.3 of the size. With the longer branch taken each time, the lengths add up to
    // 0.9 of it, so the tree stays below its size.
    branch(parts.shape, {}, normalised(Vec3{0.08f, 1, 0.05f}), parts.size * 0.3f, 5, {0.17f, 0.14f, 0.15f, 0});
}

void palm(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    Vec3 last;
    for (int i = 1; i <= 5; ++i) {
        const float up = float(i) / 5;
        // The square bends the trunk more the higher it gets; the crown ends up 0.16 of the size
        // aside.
        const Vec3 next{size * 0.16f * up * up, size * up, 0};
        shape.beam(last, next, 0.42f - 0.2f * up, 0.42f - 0.2f * up, {0.44f, 0.33f, 0.22f, 0});
        last = next;
    }
    // Feathers of leaflets on a bent rib. The young ones stand, the old ones hang.
    constexpr int kLeaves = 15, kLeaflets = 9;
    for (int leaf = 0; leaf < kLeaves; ++leaf) {
        // In radians, about 137.5 degrees. Turned by this each time, no leaf comes to lie straight
        // above another.
        constexpr float kGoldenTurn = 2.4f;
        const float yaw = float(leaf) * kGoldenTurn, age = float(leaf) / kLeaves;
        const Vec3 way{std::sin(yaw), 0, std::cos(yaw)}, across{way.z, 0, -way.x};
        const Colour green{0.17f + 0.12f * age, 0.44f - 0.08f * age, 0.10f, 0};
        const auto rib = [&](float share) {
            // A parabola along the rib. With a size of 10 the tip of the youngest leaf ends 0.4 m
            // above the crown, that of the oldest about 2.8 m below it.
            const float rises = mix(0.30f, 0.06f, age) * share - mix(0.26f, 0.36f, age) * share * share;
            return last + way * (size * 0.36f * share * (1 - 0.25f * age * share)) + Vec3{0, size * rises, 0};
        };
        for (int i = 0; i < kLeaflets; ++i) {
            const float share = float(i) / kLeaflets;
            const Vec3 from = rib(share), to = rib(share + 1.f / kLeaflets);
            // The angle stays between 33 and 149 degrees, so the width is positive throughout and
            // greatest a little before the leaf's middle.
            const float wide = size * 0.10f * std::sin((33 + 130 * share) * kDegree);
            const Vec3 hangs = way * (wide * 0.5f) - Vec3{0, wide * 0.6f, 0};
            const Vec3 left = to - across * wide + hangs, right = to + across * wide + hangs;
            shape.face(from, to, left, left, green);
            // Mirrored to the other side of the rib, the corners would run the other way round;
            // changing `from` and `to` keeps the faces turned alike.
            shape.face(to, from, right, right, lighter(green, 0.05f));
        }
    }
}

/// A village house with a veranda; `size` is its width, `tint` the colour of its tiles.
void house(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    constexpr Colour kWall{0.90f, 0.85f, 0.74f, 0}, kWindow{1, 0.78f, 0.42f, 0.22f};
    // All follows from the width: a size of 10 gives walls 10 by 7 m, eaves at 3.6 m, the ridge at
    // 6.2 m and a veranda 0.9 m deep.
    const float x = size / 2, z = size * 0.35f, eaves = size * 0.36f, ridge = size * 0.62f, out = size * 0.09f;
    shape.box({-x, 0, -z}, {x, eaves, z}, kWall);
    shape.box({-size * 0.06f, 0, z}, {size * 0.06f, eaves * 0.72f, z + 0.05f}, {0.36f, 0.22f, 0.13f, 0});
    for (const float side : {-1.f, 1.f}) {
        const float middle = side * x * 0.6f;
        shape.box({middle - x * 0.17f, eaves * 0.35f, z}, {middle + x * 0.17f, eaves * 0.75f, z + 0.05f}, kWindow);
        shape.beam({side * x, 0, z + out}, {side * x, eaves, z + out}, 0.16f, 0.16f, kPropWhite);
    }
    // The ridge is shorter than the house, so the roof slopes on all four sides: two long faces
    // and, with a corner given twice, two triangles.
    const Vec3 left{-x * 0.55f, ridge, 0}, right{x * 0.55f, ridge, 0};
    // The roof reaches beyond the veranda's posts, and its edge lies 0.15 m below their tops, so
    // that no gap shows between them.
    const float wide = x + out, deep = z + out * 1.6f, low = eaves - 0.15f;
    shape.face({-wide, low, deep}, {wide, low, deep}, right, left, tint);
    shape.face({wide, low, -deep}, {-wide, low, -deep}, left, right, tint);
    shape.face({wide, low, deep}, {wide, low, -deep}, right, right, lighter(tint, 0.1f));
    shape.face({-wide, low, -deep}, {-wide, low, deep}, left, left, lighter(tint, 0.1f));
}

/// A frame for large pictures: `size` is its width, a third of it its height.
void scoreWall(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    // Half the width and half the height. The origin is the middle of the wall, not its foot, so
    // it has to be placed at the height where it hangs.
    const float w = size / 2, h = size / 6;
    shape.box({-w, -h, -0.8f}, {w, h, 0}, kDark);
    for (const float y : {-h, h}) shape.box({-w - 0.25f, y - 0.2f, -0.9f}, {w + 0.25f, y + 0.2f, 0.12f}, tint);
    for (const float x : {-w, 0.f, w}) shape.box({x - 0.2f, -h, -0.9f}, {x + 0.2f, h, 0.12f}, tint);
    // It hangs from these: they go up from the top edge, not down to the ground.
    for (const float x : {-w * 0.6f, w * 0.6f}) shape.beam({x, h, -0.4f}, {x, h + 3.5f, -0.4f}, 0.25f, 0.25f, kMetal);
}

/// Two steps with room for ten; its picture is a panel on the front.
void podium(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    shape.box({-3.75f, 0, 0}, {3.75f, 1.3f, 1.6f}, tint);
    shape.box({-3.75f, 0, -1.6f}, {3.75f, 1.7f, 0}, lighter(tint, 0.06f));
    for (const float y : {1.3f, 1.7f}) {
        // The golden edge of the lower step is at the podium's front, that of the upper one where
        // the two steps meet.
        const float front = y < 1.5f ? 1.6f : 0;
        shape.box({-3.8f, y - 0.08f, front - 0.05f}, {3.8f, y + 0.02f, front + 0.05f}, {1, 0.76f, 0.22f, 0.1f});
    }
    for (const float x : {-4.3f, 4.3f}) {
        shape.box({x - 0.5f, 0, -0.9f}, {x + 0.5f, 0.65f, 0.9f}, tint);
        shape.tube({x, 0, 1.3f}, {x, 2.6f, 1.3f}, 0.06f, 8, {1, 0.76f, 0.22f, 0});
        shape.ball({x, 2.7f, 1.3f}, 0.16f, 4, {1, 0.8f, 0.3f, 0.3f});
    }
}

/// A golden cup with two handles, 0.62 m high.
void trophy(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    constexpr int kSides = 40;
    constexpr Colour kDeep{0.62f, 0.36f, 0.06f, 0.06f}, kBright{1, 0.93f, 0.62f, 0.45f}, kPlinth{0.1f, 0.09f, 0.1f, 0};
    // Runs up the outside to the rim at 0.62 m and then down again inside, to the middle at 0.42
    // m; this makes the cup hollow.
    constexpr Vec2 kOutline[] = {{0.1f, 0},       {0.1f, 0.09f},   {0.075f, 0.1f},  {0.03f, 0.15f},  {0.035f, 0.2f},
                                 {0.022f, 0.23f}, {0.06f, 0.28f},  {0.115f, 0.36f}, {0.135f, 0.46f}, {0.13f, 0.55f},
                                 {0.15f, 0.62f},  {0.13f, 0.615f}, {0.1f, 0.5f},    {0, 0.42f}};   // radius and height
    const auto at = [](Vec2 point, int side) {
        const float angle = float(side) / kSides * 360 * kDegree;
        return Vec3{std::sin(angle) * point.x, point.y, std::cos(angle) * point.x};
    };
    for (size_t i = 0; i + 1 < std::size(kOutline); ++i)
        for (int side = 0; side < kSides; ++side) {
            // Polished metal shows the light round it: bright and dark bands, bent by its form.
            const float band = 0.5f + 0.5f * std::sin(float(side) / kSides * 5 * 360 * kDegree + kOutline[i].x * 30);
            // The square keeps bright bands narrow: half a band gives a blend of 0.36, a full one
            // 1.
            const Colour shine = mix(kDeep, kBright, 0.15f + 0.85f * band * band);
            shape.face(at(kOutline[i], side + 1), at(kOutline[i], side), at(kOutline[i + 1], side),
                       at(kOutline[i + 1], side + 1), i == 0 ? kPlinth : shine);
        }
    for (const float left : {-1.f, 1.f})
        for (int i = 0; i < 6; ++i) {
            const auto bow = [&](int part) {
                // Half a circle from top to bottom: from 0.53 m down to 0.33 m, standing out
                // furthest, to 0.205 m, between them.
                const float angle = float(part) / 6 * 180 * kDegree;
                return Vec3{left * (0.115f + 0.09f * std::sin(angle)), 0.43f + 0.1f * std::cos(angle), 0};
            };
            shape.beam(bow(i), bow(i + 1), 0.022f, 0.022f, kBright);
        }
}

/// A plain fence all round, in place of a stadium.
void fence(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    // Half the extents, 8 m beyond the pitch's lines on each side. `size` has no effect on the
    // fence, but build() shows nothing unless it is above 0.
    constexpr float kWide = 46, kLong = 63;
    const Vec3 corners[4] = {{-kWide, 0, -kLong}, {kWide, 0, -kLong}, {kWide, 0, kLong}, {-kWide, 0, kLong}};
    for (int i = 0; i < 4; ++i) {
        const Vec3 a = corners[i], b = corners[(i + 1) % 4];
        // Rounded down, so posts stand 4 m apart or slightly more: 92 m give 23, 126 m give 31.
        const int posts = int(distance(a, b) / 4);
        for (int p = 0; p < posts; ++p) {
            // The share stops short of 1, since the post at the far corner belongs to the next
            // side.
            const Vec3 foot = mix(a, b, float(p) / float(posts));
            shape.beam(foot, foot + Vec3{0, 1.7f, 0}, 0.14f, 0.14f, kPropWhite);
        }
        for (const float y : {0.5f, 1.05f, 1.6f})
            shape.beam(a + Vec3{0, y, 0}, b + Vec3{0, y, 0}, 0.06f, 0.16f, y > 1.5f ? tint : kPropWhite);
    }
}

/// A square block of lounges that closes a corner of the stands; `size` is its height.
void cornerBlock(Parts parts) {
    auto& [shape, lamps, tint, size] = parts;
    constexpr float kHalf = 6, kFloor = 3.6f;
    // The alpha of 1 makes the shader draw the lounges on these faces; the colour itself is not
    // seen.
    constexpr Colour kGlass{0.20f, 0.25f, 0.33f, 0}, kRooms{1, 1, 1, 1};
    const auto slab = [&](float half, float from, float to, Colour colour) {
        parts.shape.box({-half, from, -half}, {half, to, half}, colour);
    };
    slab(kHalf, 0, size, kGlass);
    // Counted from the roof down, so an odd remainder of height ends up at the ground. A size of
    // 20 gives floors at 16.4, 12.8, 9.2 and 5.6; one of 7.2 or less gives none.
    for (float y = size - kFloor; y > kFloor; y -= kFloor) {
        // Slightly wider than the core, or the two surfaces would coincide and flicker.
        slab(kHalf + 0.05f, y + 0.7f, y + 2.1f, kRooms);
        slab(kHalf + 0.6f, y - 0.2f, y + 0.35f, tint);   // a balcony
    }
    slab(kHalf + 1, size - 0.4f, size + 0.3f, kPropWhite);
    // The uprights stand out 0.15 m, before the windows at 0.05 but behind the balconies at 0.6,
    // which therefore run through unbroken.
    for (const float along : {-3.6f, -1.2f, 1.2f, 3.6f}) {
        shape.box({along - 0.12f, 0, -kHalf - 0.15f}, {along + 0.12f, size - 0.4f, kHalf + 0.15f}, kDark);
        shape.box({-kHalf - 0.15f, 0, along - 0.12f}, {kHalf + 0.15f, size - 0.4f, along + 0.12f}, kDark);
    }
}

// Ties the name that a scene uses to the function that models it.
struct Kind {
    const char* name;
    void (*make)(Parts);
};
// Names are compared letter by letter. A new prop needs a maker above and a row here.
constexpr Kind kKinds[] = {
    {"corner flag", cornerFlag},
    {"cone", cone},
    {"bench", bench},
    {"floodlight mast", mast},
    {"crooked tower", crookedTower},
    {"lantern", lantern},
    {"dead tree", deadTree},
    {"palm", palm},
    {"score wall", scoreWall},
    {"podium", podium},
    {"fence", fence},
    {"pole", pole},
    {"corner block", cornerBlock},
    {"trophy", trophy},
    {"steward", steward},
    {"photographer", photographer},
    {"house", house}};

}   // namespace

void Prop::build(Ogre::SceneNode& node) {
    // Kept so that prepare() can tell when another stadium is shown.
    stadium_ = stadiumShown;
    // Overwrites the fields themselves, and before the search, since size and tint go into both
    // the shape and its name below. Without a stadium the block keeps the values it was given.
    if (kind == "corner block" && stadium_) {
        size = stadium_->towers;
        tint = {stadium_->towerTint.r, stadium_->towerTint.g, stadium_->towerTint.b};
    }
    for (const Kind& known : kKinds) {
        if (kind != known.name) continue;
        // No size means nothing to show and is no error. An unknown kind still fails, whatever its
        // size.
        if (size <= 0) return;
        Shape shape;
        Lamps lamps;
        // The tint gets an alpha of 0, so no choice of colour can turn a prop into lounge glass.
        known.make({shape, lamps, {tint.x, tint.y, tint.z, 0}, size});
        // Holds all that a maker's result depends on, so props that differ never go by the same
        // name.
        const std::string name = text("prop ", kind, " ", tint.x, " ", tint.y, " ", tint.z, " ", size);
        // A podium gets the paint that takes up the shadows of those who stand on it. Of the rest,
        // only what is higher than 25 m goes without a shadow.
        const auto& paint = kind == "podium" ? kStagePaint : size > kHighest ? kOutsidePaint : kPropPaint;
        show(node, shape, name, materials::make(paint));
        lamps.hang(node, name);
        return;
    }
    // Reached only when no row matched, as the loop returns after the first that does.
    fail("there is no prop \"", kind, "\"");
}

void Prop::prepare(float) {
    // Leaves at once, since the parts that the lines below would hide or show are about to be
    // replaced.
    if (kind == "corner block" && stadium_ != stadiumShown) return rebuild();   // each stadium has its own
    const Lens* lens = Lens::filming();
    // A clearance of 0 means that the prop is never hidden. Without a filming lens it stays as it
    // was.
    if (clearance == 0 || !lens) return;
    // Measured from a point `size` above the prop's origin, not from its foot. With a size of 3
    // and a clearance of 5, a camera 6 m up and 4 m away is exactly 5 m off, and the prop is
    // hidden.
    const Vec3 away = lens->object().position() - (object().position() + Vec3{0, size, 0});
    node()->setVisible(std::hypot(away.x, away.y, away.z) > clearance);
}
