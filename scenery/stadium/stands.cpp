/*
 * Builds the stands of a stadium as meshes and, before a picture is drawn, hides the parts that
 * block the camera's view. Stands::build() goes round the wall sector by sector; a Sector lays
 * bands along the wall points into several shapes, kept apart by material or by when they are
 * seen. Each sector owns two child nodes, first the low part, then the high one, and
 * hideAroundLens() relies on that order. Rows, stairs and tunnels exist only in the shader, which
 * reads them from the coordinates that a band carries.
 */
#include "scenery/stadium/stands.hpp"

#include <OgreEntity.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>

#include <algorithm>
#include <cmath>

#include "engine/render/lens.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/shape.hpp"
#include "engine/scene/exposed.hpp"
#include "scenery/stadium/lamps.hpp"
#include "scenery/stadium/seating.hpp"
#include "scenery/stadium/stadium_plans.hpp"

static auto standsExposed = Exposed<Stands>("Stands").FIELD(plan);

namespace {

// Metres: the parapet above the first row of an upper tier, the height of the ribbon, and the
// least gaps between lamps and between trusses, measured on the wall.
constexpr float kParapet = 0.95f, kRibbon = 1.0f, kLampGap = 11, kTrussGap = 13;

// The slope of a tier: rows, seats, stairs and the mouths of tunnels are painted, not built.
const char* const kSeatFragment = R"(
in vec3 at, side;
in vec4 place;   // m along, rows upwards, rows of the tier, number of the tier
uniform vec4 seatsFirst, seatsSecond;
void main() {
    float row = floor(place.y), within = fract(place.y);
    vec2 stairs = stairsAt(place.x);
    vec3 concrete = vec3(0.19, 0.19, 0.21) * (within < 0.5 ? 0.75 : 1.0);
    float wave = sin(place.x * 0.19 + row * 0.55) + sin(place.x * 0.07 - row * 0.35);
    vec3 seat = colourOf(mix(seatsFirst.rgb, seatsSecond.rgb, smoothstep(0.75, 0.95, wave)));
    float gap = smoothstep(0.0, 0.12, abs(fract(place.x / 0.56) - 0.5));
    seat *= mix(0.35, 1.0, gap) * (0.45 + 0.75 * within) * mix(1.0, 0.22, clock.z);   // dark between people
    vec3 colour = mix(seat, concrete, stairs.x);
    if (isTunnel(place.x, row, place.z)) colour = vec3(0.012, 0.013, 0.018);
    pixel = shown(colour * lightOn(at, side) * (0.7 * standLight.x), at, 1.0);
}
)";

// Seams lie every 6.5 m along and at every fifth of the depth, and the first fifth is glass. This
// needs uv.y to run from 0 to 1 over the cover, as addRoof() sets it.
const char* const kRoofFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;   // m along; 0 at the front edge, 1 at the back
void main() {
    vec2 seam = abs(fract(vec2(uv.x / 6.5, uv.y * 5.0)) - 0.5);
    float line = smoothstep(0.47, 0.49, max(seam.x, seam.y * 0.985));
    float glass = 1.0 - smoothstep(0.2, 0.21, uv.y);
    vec3 colour = mix(tint.rgb, vec3(0.42, 0.60, 0.72), glass * 0.8) * (0.86 + 0.14 * step(0.5, fract(uv.x / 13.0)));
    colour *= 1.0 - 0.35 * line;
    vec3 light = lightOn(at, side);
    pixel = shown(colourOf(colour) * light * (0.8 * outside()) + skyHorizon.rgb * glass * 0.12, at, 1.0);
}
)";

const materials::Look kRoofLook{.name = "roof", .vertex = {}, .fragment = kRoofFragment, .casts = true, .large = true};
// The alpha of a tint is its own light, not its opacity. Moss is kept to tints with an alpha up to
// 0.05, so lit windows and neon edges stay free of it. Its pattern comes from the place in the
// world, so it runs on from one sector to the next.
const char* const kWallFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
uniform vec4 moss;   // x: how overgrown the walls are
void main() {
    vec3 light = lightOn(at, normalize(side)) * mix(standLight.x, 1.0, 0.35);
    vec3 colour = colourOf(tint.rgb);
    if (moss.x > 0.0) {
        vec3 old = texture(map0, vec2(at.x + at.z, at.y * 1.6) * 0.045).rgb;
        float grown = smoothstep(0.52, 0.62, old.r * 0.7 + old.g * 0.3) * step(tint.a, 0.05);
        colour = mix(colour * (0.6 + 0.8 * old.b), vec3(0.045, 0.11, 0.025) * (0.4 + 1.3 * old.b), grown * moss.x);
    }
    pixel = shown(colour * 0.66 * (light + ownLight(tint.a)), at, 1.0);
}
)";
const materials::Look kStandPaint{
    .name = "stand", .vertex = {}, .fragment = kWallFragment, .textures = {"noise"}, .casts = true, .large = true};
const materials::Look kRibbonLook{
    .name = "ribbon", .vertex = {}, .fragment = materials::kPlainFragment, .textures = {"boards/ribbon.svg"}};

// Keeps the alpha, so a glowing edge goes on glowing. A factor above 1 makes the colour lighter,
// as for the top of the hedge and the trusses.
Colour darker(Colour c, float to) { return {c.r * to, c.g * to, c.b * to, c.a}; }

/// Builds the parts of one sector. A band runs along the wall between two lines, each given by its distance from the
/// wall and its height; going outwards or upwards it faces the pitch, the other way round it faces away.
class Sector {
public:
    // Only a reference to the plan is kept, so the plan must outlive the sector.
    Sector(const StadiumPlan& plan, int sector) : plan_(plan), wall_(wallOf(plan, sector)) {}

    Shape solid, seats, ribbon, cover;
    Shape parasols;   // folded by night
    Lamps lamps;

    // This part stays when only the high one is hidden, so it holds what must still be seen then,
    // such as the walkway behind the first tier.
    void buildLow() {
        addInnerWall();
        addTier(0);
        if (plan_.tiers.size() > 1) addWalkway();
        if (!plan_.corners) addEnds();
    }
    /// Where no stand goes round the corner: a grassy bank with a hedge, as high as the stands beside it.
    void buildBank() {
        constexpr Colour kGrass{0.36f, 0.51f, 0.21f, 0}, kHedge{0.20f, 0.36f, 0.14f, 0};
        const Tier& beside = plan_.tiers[0];
        // In "mini" the tier ends 6.5 m out and 3.84 m high, so the grass rises to 3.04 m and the
        // hedge to 4.54 m.
        const float end = beside.end(), top = beside.top() - 0.8f, hedge = top + 1.5f;
        addInnerWall();
        band(solid, {beside.from, beside.height, darker(kGrass, 0.8f)}, {end, top, kGrass});
        band(solid, {end, top, darker(kHedge, 0.6f)}, {end + 0.2f, hedge, kHedge});
        band(solid, {end + 0.2f, hedge, kHedge}, {end + 1.5f, hedge, darker(kHedge, 1.3f)});
        band(solid, {end + 1.5f, hedge, kHedge}, {end + 1.5f, 0, darker(kHedge, 0.5f)});
        // The count starts with the sector and runs on through both rows, so that corners differ
        // in their colours. A corner of radius 8 is 12.57 m long and gets three guests in the
        // lower row and five in the upper one.
        int guest = wall_.front().sector;
        for (const auto& [up, gap] : {std::pair{0.3f, 3.2f}, {0.75f, 2.5f}})
            for (const WallPoint& p : steps(gap)) {
                // Moves guests by -0.06, 0 or 0.06 of the slope in turn, so that a row is not a
                // straight line. Distance and height use the same share, which keeps each guest on
                // the grass.
                const float at = up + 0.06f * float(guest % 3 - 1);
                addGuest(p.outwards(mix(beside.from, end, at), mix(beside.height, top, at)), p.out, guest);
                ++guest;
            }
    }
    void buildHigh() {
        for (size_t i = 1; i < plan_.tiers.size(); ++i) addTier(int(i));
        addBack();
        if (plan_.roof.height > 0) addRoof();
    }

private:
    /// Sits in the grass on a towel, beside a parasol.
    void addGuest(Vec3 place, Vec3 out, int number) {
        constexpr Colour kWhite{0.95f, 0.93f, 0.88f, 0}, kSkin{0.62f, 0.42f, 0.29f, 0};
        constexpr Colour kHair{0.10f, 0.08f, 0.07f, 0}, kPole{0.8f, 0.76f, 0.68f, 0};
        constexpr Colour kCloths[] = {
            {0.88f, 0.16f, 0.16f, 0}, {0.97f, 0.74f, 0.16f, 0}, {0.10f, 0.46f, 0.74f, 0}, {0.95f, 0.45f, 0.15f, 0}};
        constexpr int kPanels = 8;
        constexpr float kRadius = 1.35f;
        // Two steps apart in a list of four, so the two colours differ for any number.
        const Colour cloth = kCloths[number % 4], shirt = kCloths[(number + 2) % 4];
        // `aside` is the way outwards turned by a quarter: to the right, seen from the pitch.
        const Vec3 top = place + Vec3{0, 2.5f, 0}, aside{out.z, 0, -out.x};
        parasols.beam(place, top, 0.07f, 0.07f, kPole);
        // Panel 8 comes out at 360 degrees, on top of panel 0, which closes the circle. The number
        // of panels must stay even, or two of the same colour would meet there.
        const auto rim = [&](int panel) {
            const float angle = float(panel) / kPanels * 360 * kDegree;
            return top + Vec3{std::sin(angle) * kRadius, -0.55f, std::cos(angle) * kRadius};
        };
        for (int i = 0; i < kPanels; ++i) {
            const Colour tint = i % 2 ? kWhite : cloth;
            // The top is given twice, which makes a triangle of the four corners.
            parasols.face(rim(i), rim(i + 1), top, top, tint);
            parasols.face(rim(i + 1), rim(i), top, top, darker(tint, 0.6f));   // seen from below
        }
        // The feet are 0.8 m nearer to the pitch and 0.3 m lower, which fits the bank of "mini":
        // it rises 2.14 m over 5.6 m, about 0.31 m over that distance.
        const Vec3 seat = place + aside * 1.2f - out * 0.3f, feet = seat - out * 0.8f - Vec3{0, 0.3f, 0};
        solid.beam(seat + out * 0.5f + Vec3{0, 0.2f, 0}, feet - out * 0.3f, 0.8f, 0.1f, shirt);
        solid.tube(seat + Vec3{0, 0.1f, 0}, seat + Vec3{0, 0.72f, 0}, 0.2f, 6, number % 3 ? kWhite : cloth);
        solid.ball(seat + Vec3{0, 0.94f, 0}, 0.18f, 4, kSkin);
        // As large as the head but a little higher and further from the pitch, so the face shows
        // on the side of the pitch.
        solid.ball(seat + out * 0.05f + Vec3{0, 1, 0}, 0.18f, 4, kHair);
        solid.beam(seat + Vec3{0, 0.2f, 0}, feet + Vec3{0, 0.15f, 0}, 0.32f, 0.14f, kSkin);
    }

    struct Line {
        float distance, height;
        Colour tint;
    };

    // `vA` and `vB` are the second coordinate on the two lines; `s` and `t` are handed through
    // unchanged for the shader. `start` shifts the first coordinate, in metres, before it is
    // divided by metresAPicture.
    void band(Shape& to, Line a, Line b, float vA = 1, float vB = 0, float metresAPicture = 1, float s = 0, float t = 0,
              float start = 0) {
        int last[2] = {0, 0};
        for (const WallPoint& p : wall_) {
            // Square to the band: a wall going up gets a normal towards the pitch, a floor going
            // outwards one that points up, and swapping a and b turns it round. The two lines must
            // differ, or there is no direction to normalise.
            const Vec3 side = normalised(p.out * (a.height - b.height) + Vec3{0, b.distance - a.distance, 0});
            const int now[2] = {to.corner({p.outwards(a.distance, a.height), side, a.tint,
                                           (p.alongAt(a.distance) + start) / metresAPicture, vA, s, t}),
                                to.corner({p.outwards(b.distance, b.height), side, b.tint,
                                           (p.alongAt(b.distance) + start) / metresAPicture, vB, s, t})};
            // The first point has no neighbour yet. Later ones share their corners with the quad
            // before; the order of the four depends on wallOf() going from left to right.
            if (&p != &wall_.front()) to.quad(last[0], now[0], now[1], last[1]);
            last[0] = now[0], last[1] = now[1];
        }
    }

    /// Places at equal steps along the wall, for things that stand in a row.
    std::vector<WallPoint> steps(float gap) const {
        std::vector<WallPoint> all;
        const float length = wall_.back().along;
        // Rounded down, so the real gap is at least the one asked for, unless the sector is
        // shorter than that; then one place remains. On a side of 90 m a gap of 11 gives eight
        // places 11.25 m apart, the first 5.6 m from the end, so neighbouring sectors do not put
        // things on the same spot.
        const int count = std::max(int(length / gap), 1);
        for (int i = 0; i < count; ++i) {
            const float along = (float(i) + 0.5f) / float(count) * length;
            size_t next = 1;
            while (next + 1 < wall_.size() && wall_[next].along < along) ++next;
            const WallPoint &a = wall_[next - 1], &b = wall_[next];
            const float share = (along - a.along) / (b.along - a.along);
            // Lies on the straight line between two wall points, as the bands do, not on the true
            // arc. The mixed direction gets shorter and has to be normalised.
            all.push_back({mix(a.at, b.at, share), normalised(mix(a.out, b.out, share)), along,
                           mix(a.turned, b.turned, share), a.sector});
        }
        return all;
    }

    void addInnerWall() {
        const Tier& first = plan_.tiers[0];
        const Colour wall = plan_.wall;
        band(solid, {0, 0, darker(wall, 0.5f)}, {0, first.height, wall});
        band(solid, {0, first.height, darker(plan_.rim, 0.95f)}, {0, first.height + 0.14f, plan_.rim});
        band(solid, {0, first.height + 0.14f, darker(wall, 0.7f)}, {first.from, first.height, darker(wall, 0.45f)});
    }

    void addTier(int number) {
        const Tier& tier = plan_.tiers[size_t(number)];
        // Gives the seat shader its `place`: metres along, rows upwards from 0 to tier.rows, the
        // number of rows and the number of the tier. The tint stays empty because the colours of
        // the seats come from the material.
        band(seats, {tier.from, tier.height, {}}, {tier.end(), tier.top(), {}}, 0, float(tier.rows), 1,
             float(tier.rows), float(number), seating::start(wall_[0].sector, number));
        if (!number) return;
        const Tier& below = plan_.tiers[size_t(number) - 1];
        // In "standard" the second tier begins at 7.4 m, below 7.41 + 0.5, and gets no front. In
        // "big" 11.4 is well above 7.97 + 0.5.
        if (tier.height < below.top() + 0.5f) return;   // the same slope goes on
        // Front of an upper tier, with what hangs on it, and the ceiling behind it.
        const float bottom = std::max(tier.height - 1.5f, below.top() + 0.9f), d = tier.from - 0.25f;
        const Colour front = plan_.fascia;
        // In "big" the front stands 14.95 m out and begins at 9.9 m, the ribbon fills 10.15 to
        // 11.15, and the parapet ends at 12.35. The plain strips below and above leave room for
        // the ribbon, so that no two bands share a surface.
        if (plan_.ribbon) {
            const float top = bottom + 0.25f + kRibbon;
            band(solid, {d, bottom, front}, {d, bottom + 0.25f, front});
            band(ribbon, {d, bottom + 0.25f, {1, 1, 1, 0.2f}}, {d, top, {1, 1, 1, 0.2f}}, 1, 0, 10.4f);
            band(solid, {d, top, front}, {d, tier.height + kParapet, front});
        } else {
            band(solid, {d, bottom, darker(front, 0.7f)}, {d, tier.height + kParapet, front});
        }
        const Colour edge = plan_.rim;
        band(solid, {d, tier.height + kParapet, edge}, {d + 0.3f, tier.height + kParapet, edge});
        band(solid, {d + 0.3f, tier.height + kParapet, front}, {d + 0.3f, tier.height, darker(front, 0.4f)});
        // Goes from the wall of the boxes, 13.9 m out in "big", to the front at 14.95. As it runs
        // outwards it faces up and closes the step between the two.
        band(solid, {below.end() + 0.2f, bottom, darker(front, 0.35f)}, {d, bottom, darker(front, 0.6f)});
        addBoxes(below, bottom);
    }

    /// Behind the lowest tier, under the others: seen when a camera films over people's heads.
    void addWalkway() {
        const Tier& tier = plan_.tiers[0];
        const float d = tier.end() + 0.1f, floor = tier.top();
        band(solid, {d, floor - 0.2f, darker(plan_.wall, 0.4f)}, {d + 11, floor - 0.2f, darker(plan_.wall, 0.18f)});
    }

    /// The wall behind a tier: warm lit rooms behind glass, or plain.
    void addBoxes(const Tier& below, float ceiling) {
        const float d = below.end() + 0.2f, floor = below.top();
        band(solid, {d, floor - 0.4f, darker(plan_.fascia, 0.5f)}, {d, ceiling, darker(plan_.fascia, 0.35f)});
        // A pane is 0.4 m lower than the room, so very low gaps are left plain.
        if (!plan_.boxes || ceiling - floor < 0.6f) return;
        int number = wall_[0].sector;
        for (const WallPoint& p : steps(4.2f)) {
            // Half the width of a pane: 3.9 m in all, which leaves a strip of wall between panes
            // at least 4.2 m apart.
            const Vec3 along{-p.out.z * 1.95f, 0, p.out.x * 1.95f};   // to the left seen from the pitch
            const Vec3 low = p.outwards(d - 0.3f, floor + 0.25f), high{0, ceiling - floor - 0.4f, 0};
            // Steps of 7 modulo 5 visit all five remainders, so neighbours differ: starting from 0
            // the light is 0.20, 0.25, 0.30, 0.225, 0.275.
            const float lit = 0.20f + 0.10f * float((number++ * 7) % 5) / 4;
            const Colour pane = plan_.rimGlow > 0 ? Colour{0.55f, 0.85f, 1, lit} : Colour{1, 0.84f, 0.55f, lit};
            solid.face(low + along, low - along, low - along + high, low + along + high, pane);
            // A little nearer to the pitch than the pane, or the two would lie in one plane and
            // flicker.
            const Vec3 shelf = low - p.out * 0.03f;   // people and furniture: a dark line low behind the glass
            solid.face(shelf + along * 0.7f, shelf - along * 0.2f, shelf - along * 0.2f + high * 0.45f,
                       shelf + along * 0.7f + high * 0.45f, {0.36f, 0.25f, 0.17f, lit * 0.3f});
        }
    }

    void addBack() {
        const Tier& last = plan_.tiers.back();
        const bool roofed = plan_.roof.height > 0;
        // under() divides by the depth of the roof, which is 0 for an empty one, so it is asked
        // only when there is a roof. In "big" the wall stands 33.1 m out and meets the roof at
        // about 29.4 m.
        const float d = last.end() + 0.3f, top = roofed ? plan_.roof.under(d) : last.top() + 2.2f;
        const float outside = roofed ? plan_.roof.to - 0.8f : d + 1.2f;
        const Colour back = darker(plan_.fascia, 0.75f), facade = plan_.facade;
        band(solid, {d, last.top() - 0.3f, darker(back, 0.5f)}, {d, top, back});
        if (!roofed) band(solid, {d, top, plan_.rim}, {outside, top, plan_.rim});
        const float outer = roofed ? plan_.roof.height : top;
        // From the top down to the ground, so that it faces away from the pitch.
        band(solid, {outside, outer, facade}, {outside, 0, darker(facade, 0.55f)});
        for (const WallPoint& p : steps(9))
            solid.beam(p.outwards(outside + 0.25f, 0), p.outwards(outside + 0.25f, outer), 0.9f, 0.7f,
                       darker(plan_.rim, 0.9f));
    }

    void addRoof() {
        const RoofPlan& roof = plan_.roof;
        const float front = roof.height + roof.lift;
        const Colour under = plan_.roofUnder, edge = plan_.rim;
        // From the back to the front, so that it faces down. The roof falls outwards: in "big"
        // from 31.6 m at the front edge to 29 m at the back.
        band(solid, {roof.to, roof.height, darker(under, 0.6f)}, {roof.from, front, under});
        band(solid, {roof.from, front, edge}, {roof.from, front + 0.9f, edge});
        band(cover, {roof.from, front + 0.9f, plan_.roofTop}, {roof.to, roof.height + 1.2f, plan_.roofTop}, 0, 1);
        band(solid, {roof.to, roof.height + 1.2f, edge}, {roof.to, roof.height - 0.4f, darker(edge, 0.7f)});
        for (const WallPoint& p : steps(kTrussGap))
            solid.beam(p.outwards(roof.from + 0.4f, front - 0.35f), p.outwards(roof.to - 1, roof.height - 0.35f), 0.3f,
                       0.5f, darker(under, 1.7f));
        for (const WallPoint& p : steps(kLampGap))
            lamps.add(p.outwards(roof.from + 0.5f, front - 0.55f), p.out, {2.2f, 0.45f}, 8, 2);
    }

    /// Where stands end in open corners.
    void addEnds() {
        for (const bool left : {true, false}) {
            const WallPoint& p = left ? wall_.front() : wall_.back();
            // Points out of the sector at either end: to the left at its first point, to the right
            // at its last.
            const Vec3 side = Vec3{-p.out.z, 0, p.out.x} * (left ? 1.f : -1.f);
            for (const Tier& tier : plan_.tiers) {
                const Colour tint = darker(plan_.facade, 0.8f);
                const auto at = [&](float d, float h) { return solid.corner({p.outwards(d, h), side, tint}); };
                solid.quad(at(0, 0), at(tier.end() + 1.5f, 0), at(tier.end() + 1.5f, tier.top() + 2.2f),
                           at(tier.from, tier.height + 0.6f));
            }
        }
    }

    const StadiumPlan& plan_;
    std::vector<WallPoint> wall_;
};

}   // namespace

// The normal is passed on without the turn of the node, so nodes with this shader must not be
// rotated.
const char* const seating::kVertex = R"(
out vec3 at, side;
out vec4 place;
void main() {
    gl_Position = worldViewProj * vertex;
    at = (world * vertex).xyz;
    side = normal;
    place = uv0;
}
)";
// A block of 13.44 m is 24 seats of 0.56 m, the first two of them stair. Tunnels, 3.2 m wide, come
// in the middle of every second block and four rows high: with 14 rows they take rows 5 to 8,
// counted from 0. Tiers of ten rows or fewer have none.
const char* const seating::kShader = R"(
// x: on a stair; y: number of the block between two stairs
vec2 stairsAt(float along) {
    float block = along / 13.44;
    return vec2(step(fract(block), 1.12 / 13.44), floor(block));
}
bool isTunnel(float along, float row, float rows) {
    float block = along / 26.88 + 0.25;
    return rows > 10.0 && abs(fract(block) - 0.5) < 1.6 / 26.88 && row > rows * 0.35 && row < rows * 0.35 + 4.0;
}
)";

namespace {
/// Whether something of that height stands between the camera and the nearest part of the pitch.
bool inTheWay(const WallPlace& camera, float eyeHeight, float distance, float height) {
    constexpr float kGrass = -10;   // from the wall
    // Compares the height with the line from the eye to the grass 10 m inside the wall. An eye 15
    // m high and 14 m outside looks over what stands 10 m out if it is at most 15 * 20 / 24 = 12.5
    // m high. The camera must be outside the wall, which keeps the divisor above 10.
    return distance < camera.distance + 1 && height > eyeHeight * (distance - kGrass) / (camera.distance - kGrass);
}
bool inTheWay(const WallPlace& camera, float eyeHeight, const Tier& tier) {
    constexpr float kStanding = 1.6f;
    // The slope and the line of sight are both straight, so it is enough to test the first row and
    // the last one that is not behind the camera.
    const float deepest = std::clamp(camera.distance, tier.from, tier.end());
    return inTheWay(camera, eyeHeight, tier.from, tier.height + kStanding) ||
           inTheWay(
               camera, eyeHeight, deepest, tier.height + (deepest - tier.from) / tier.depth * tier.rise + kStanding);
}
}   // namespace

void seating::hideAroundLens(Ogre::SceneNode& node, const StadiumPlan& plan, float share) {
    // Without a lens the nodes keep the visibility they had.
    const Lens* lens = Lens::filming();
    if (!lens) return;
    const Vec3 from = lens->object().shown(share).position;
    const WallPlace place = wallPlace(plan, from);
    const Tier& last = plan.tiers.back();
    bool low = true, high = true;
    if (place.distance > 0 && from.y < last.top() + 6) {   // else it flies over the pitch or the roof
        low = !inTheWay(place, from.y, plan.tiers[0]);
        high = !inTheWay(place, from.y, last.end(), last.top() + 2.2f);
        for (size_t i = 1; i < plan.tiers.size(); ++i) high &= !inTheWay(place, from.y, plan.tiers[i]);
    }
    // From outside, the wall behind a small stand would hide its people.
    if (plan.tiers.size() == 1 && place.distance > last.end()) high = false;
    // Children 2n and 2n + 1 are the low and the high part of sector n. The other sectors are
    // switched on again each time, so nothing stays hidden after the camera has moved on.
    for (unsigned short i = 0; i < node.numChildren(); ++i) {
        const bool here = i / 2 == place.sector;
        static_cast<Ogre::SceneNode*>(node.getChild(i))->setVisible(!here || (i % 2 ? high : low));
    }
}

void Stands::onEnable() {
    Drawable::onEnable();
    const StadiumPlan& p = stadiumPlan(plan);
    Site::set(p.site);
    stadiumShown = &p;
    // The opening is the rounded rectangle of the wall grown by the distance of the roof's edge:
    // for "big" 58 by 75 m with a radius of 30, at a height of 31.6 m.
    if (p.roof.height > 0)
        RoofOpening::set({kWallHalfWidth + p.roof.from, kWallHalfLength + p.roof.from, p.corner + p.roof.from,
                          p.roof.height + p.roof.lift});
    else   // the upper edge of the stands throws the shade
        RoofOpening::set({kWallHalfWidth + p.tiers.back().end(), kWallHalfLength + p.tiers.back().end(),
                          p.corner + p.tiers.back().end(), p.tiers.back().top() + 2.2f});
}

void Stands::build(Ogre::SceneNode& node) {
    // The pointers of an earlier build must go first, as prepare() uses whatever is in this list.
    parasols_.clear();
    const StadiumPlan& p = stadiumPlan(plan);
    auto seats = materials::variant(
        {.name = "seats", .vertex = seating::kVertex, .fragment = text(seating::kShader, kSeatFragment), .large = true},
        "seats " + plan);
    materials::set(seats, "seatsFirst", p.seats.r, p.seats.g, p.seats.b);
    materials::set(seats, "seatsSecond", p.seats2.r, p.seats2.g, p.seats2.b);
    auto walls = materials::variant(kStandPaint, "stand " + plan);
    materials::set(walls, "moss", p.overgrown);
    for (int i = 0; i < 16; ++i) {
        auto& part = *node.createChildSceneNode();
        const bool bank = !p.corners && i / 2 % 2;
        // The bank has no high part, but its empty node has been made already: hideAroundLens()
        // counts two children for each sector.
        if (bank && i % 2) continue;
        Sector sector(p, i / 2);
        if (bank) sector.buildBank();
        else if (i % 2) sector.buildHigh();
        else sector.buildLow();
        const std::string name = text("stand ", plan, " ", i);
        show(part, sector.solid, name, walls);
        // Checked first because the entity is kept for prepare().
        if (!sector.parasols.empty()) parasols_.push_back(show(part, sector.parasols, name + " parasols", walls));
        show(part, sector.seats, name + " seats", seats, seating::kSeatQueue);
        show(part, sector.ribbon, name + " ribbon", materials::make(kRibbonLook));
        show(part, sector.cover, name + " roof", materials::make(kRoofLook));
        sector.lamps.hang(part, name);
    }
}

void Stands::prepare(float share) {
    seating::hideAroundLens(*node(), stadiumPlan(plan), share);
    const Mood* mood = Mood::now();
    const bool byNight = mood && mood->floodlights > 0;
    // Done with flags, because hideAroundLens() sets the visibility of the whole node and would
    // switch a hidden parasol on again. Flags of 0 match no view's mask. Without a mood it counts
    // as day.
    for (Ogre::Entity* parasols : parasols_) parasols->setVisibilityFlags(byNight ? 0 : drawing::SeenScene);
}
