/*
 * Makes all that is seen beyond the stadium: a dome with sun, clouds and stars, a ring of painted
 * hills, and the ground with its roads, houses and trees. The sky's node follows the filming lens,
 * while the ground and what stands on it stay where they were built. Sky::prepare hands the
 * colours of the current look to the shaders as scene values. Listeners on the entities skip them
 * for cameras that see only nearer ground. The road pattern is worked out twice, in the ground's
 * shader and where houses are placed, and the two must agree.
 */
#include "scenery/stadium/sky.hpp"

#include <OgreCamera.h>
#include <OgreEntity.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <cairo.h>

#include <algorithm>
#include <cmath>

#include "engine/base/chance.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/shape.hpp"
#include "engine/render/textures.hpp"
#include "engine/scene/exposed.hpp"

static auto skyExposed = Exposed<Sky>("Sky").FIELD(look);
static auto surroundingsExposed = Exposed<Surroundings>("Surroundings");

namespace {

// The dome is centred on the lens, so a vertex's own position serves as the direction of view.
const char* const kSkyVertex = R"(
out vec3 ray;
void main() {
    gl_Position = worldViewProj * vertex;
    ray = vertex.xyz;
}
)";
// Directions below the horizon count as level. The power 0.45 lets the upper colour in quickly: at
// a height of 0.1 it already has a share of 0.35. The 0.12 and 0.35 added to the height keep the
// planes of clouds and stars finite at the horizon, and 1e-4 saves normalize() from a zero vector
// straight up. Light on clouds comes from comparing their thickness with a sample shifted along
// the sun's direction: no difference gives 0.5, and 0.07 either way is the full range. About one
// star cell in 28 passes the step at 0.965.
const char* const kSkyFragment = R"(
in vec3 ray;
void main() {
    vec3 way = normalize(ray);
    float up = max(way.y, 0.0);
    vec3 colour = mix(skyHorizon.rgb, skyAbove.rgb, pow(up, 0.45));
    float sun = max(dot(way, toSun.xyz), 0.0);
    float low = max(dot(normalize(way.xz + 1e-4), normalize(toSun.xz + 1e-4)), 0.0);
    float glow = pow(sun, 900.0) * 24.0 + pow(sun, 14.0) * 0.5 + low * low * low * exp(-up * 5.0) * 0.35;
    colour += skySun.rgb * (glow * skySun.w);

    // Two layers of clouds on a plane far above; they drift at different speeds. Towards the sun their rims shine.
    vec2 plane = way.xz / (up + 0.12);
    vec2 drift = vec2(clock.x * 0.0012, clock.x * 0.0007);
    float thick = texture(map0, plane * 0.075 + drift).r * 0.6 + texture(map0, plane * 0.23 - drift * 1.7).g * 0.4;
    float behind = texture(map0, plane * 0.075 + drift - toSun.xz * 0.012).r * 0.6
                 + texture(map0, plane * 0.23 - drift * 1.7 - toSun.xz * 0.03).g * 0.4;
    float cover = smoothstep(0.50, 0.64, thick) * smoothstep(0.02, 0.2, up) * skyExtra.x;
    float lit = clamp(0.5 + (thick - behind) * 7.0, 0.0, 1.0);
    vec3 cloud = mix(skyHorizon.rgb * 0.42 + skyAbove.rgb * 0.35, skyHorizon.rgb * 0.6 + skySun.rgb * 0.55, lit);
    cloud += skySun.rgb * (pow(sun, 6.0) * 0.8);
    colour = mix(colour, cloud, cover * 0.92);

    vec2 grid = way.xz / (up + 0.35) * 75.0, star = floor(grid);
    float chance = fract(sin(dot(star, vec2(12.9898, 78.233))) * 43758.5453);
    float point = 1.0 - smoothstep(0.03, 0.16, length(fract(grid) - 0.5 - (chance - 0.5) * 0.5));
    colour += vec3(0.9, 0.95, 1.0) * (point * step(0.965, chance) * skyExtra.y * (1.0 - cover) * up * 2.5);
    pixel = shown(colour, eye, 1.0);
}
)";

// Reads the channels that paintHorizon fills: red is distance, green a window, blue the shade of a
// gully. The share of the sky's colour grows with distance: by day 0.10 for the nearest trees and
// 0.52 for the volcanoes, a quarter of that where rimLight.w is 1.
const char* const kHorizonFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    vec4 picture = texture(map0, uv);
    float far = picture.r;                       // 0 near trees, 1 far mountains
    vec3 colour = mix(vec3(0.012, 0.045, 0.016), vec3(0.045, 0.085, 0.15), far) * (skyLight.rgb + sunLight.rgb * 0.5);
    colour *= 1.0 - 0.6 * picture.b;
    // By night they stand dark before the sky: with its colour, only windows would be left of the town.
    colour = mix(colour * outside(), skyHorizon.rgb, (0.10 + 0.42 * far) * (1.0 - 0.75 * rimLight.w));
    colour += vec3(1.0, 0.72, 0.36) * (picture.g * rimLight.w * 0.8);   // windows light up at night
    pixel = shown(colour, eye, picture.a);
}
)";

/// Silhouettes all round, 2048 wide: a volcano and its neighbours, hills, a town with towers, palms in front.
Pixels paintHorizon(const std::string&) {
    constexpr int kWidth = 2048, kHeight = 256;
    return textures::drawn(kWidth, kHeight, [](cairo_t* c) {
        Chance random(23);
        const auto colour = [&](double far, double light = 0) { cairo_set_source_rgb(c, far, light, 0); };
        const auto ridge = [&](double far, double base, double rough, const std::vector<std::array<double, 3>>& peaks) {
            cairo_move_to(c, 0, kHeight);
            for (int x = 0; x <= kWidth; x += 4) {
                double high = base;
                for (const auto& [middle, tall, wide] : peaks) {
                    // The shorter way round, since the picture repeats: from x = 2040 to a peak at
                    // 260 it is 268 pixels, not 1780.
                    double gap = std::fabs(x - middle);
                    gap = std::min(gap, kWidth - gap) / wide;
                    // The slope falls steeply from the peak and reaches nothing at about 0.96 of
                    // its width, but the base takes over sooner: for the peak of 225 with width
                    // 190 over a base of 30, some 132 pixels from the middle. Within 0.07 of the
                    // width, the top is lowered by 7%.
                    high = std::max(
                        high, tall * std::max(std::exp(-gap * 1.9) * 1.25 - 0.2, 0.0) * (gap < 0.07 ? 0.93 : 1));
                }
                const double turn = x * 2 * M_PI / kWidth;   // whole waves meet where the picture repeats
                high += rough * (std::sin(turn * 17) + 0.6 * std::sin(turn * 41 + 2) + 0.4 * std::sin(turn * 97));
                // Cairo counts y downwards, so heights are taken from the lower edge.
                cairo_line_to(c, x, kHeight - high);
            }
            cairo_line_to(c, kWidth, kHeight);
            colour(far);
            cairo_fill(c);
        };
        const std::vector<std::array<double, 3>> volcanoes{{520, 225, 190}, {760, 130, 150}, {1560, 170, 210}};
        ridge(1, 30, 2, volcanoes);
        // From here on paint sticks only where something is painted already. As yet that is the
        // volcanoes alone, so gullies cannot spill into the empty sky; this has to come before the
        // hills.
        cairo_set_operator(c, CAIRO_OPERATOR_ATOP);
        for (const auto& [middle, tall, wide] : volcanoes)   // gullies run down their slopes, deeper in the shade
            for (int i = -7; i <= 7; ++i) {
                const double top = kHeight - tall * random.real(0.72f, 0.98f), foot = middle + i * wide * 0.13,
                             broad = wide * random.real(0.03f, 0.07f), bend = middle + i * wide * 0.035;
                cairo_move_to(c, middle + i * wide * 0.008, top);
                cairo_curve_to(c, bend, kHeight - tall * 0.5, bend, kHeight - tall * 0.35, foot - broad, kHeight);
                cairo_line_to(c, foot + broad, kHeight);
                cairo_curve_to(c, bend + broad * 0.4, kHeight - tall * 0.35, bend + broad * 0.2, kHeight - tall * 0.5,
                               middle + i * wide * 0.008, top);
                // Red stays at 1, the distance of the volcanoes, so only blue changes. The
                // right-hand slopes are the shaded ones.
                cairo_set_source_rgba(c, 1, 0, 1, i > 0 ? 0.75 : 0.35);
                cairo_fill(c);
            }
        // Without this the hills and the town would appear only in front of the volcanoes. From
        // here each layer covers the farther ones, so the order must stay from far to near.
        cairo_set_operator(c, CAIRO_OPERATOR_OVER);
        ridge(0.62, 34, 3, {{260, 80, 160}, {1180, 92, 200}, {1830, 74, 150}});
        for (int i = 0; i < 120; ++i) {   // the town
            // The sum of two draws thins the town out towards its ends at 850 and 1550. One house
            // in 13 becomes a tower, 48 to 80 pixels tall.
            const double x = 850 + random.real(0, 520) + random.real(0, 180),
                         tall = random.real(14, 46) + (i % 13 == 0 ? 34 : 0), wide = random.real(7, 15);
            colour(0.42);
            cairo_rectangle(c, x, kHeight - 16 - tall, wide, tall + 16);
            cairo_fill(c);
            for (double y = 4; y < tall; y += 5)
                for (double w = 2; w < wide - 2; w += 4)
                    if (random.odds(0.4f))
                        colour(0.42, 1), cairo_rectangle(c, x + w, kHeight - 16 - tall + y, 1.6, 2), cairo_fill(c);
        }
        // With no peaks it is a plain strip, 17 pixels high give or take 7, which hides the feet
        // of the houses.
        ridge(0.2, 17, 3.5, {});
        for (int i = 0; i < 90; ++i) {   // palms lean over the trees
            const double x = random.real(10, kWidth - 10), tall = random.real(20, 40), lean = random.real(-5, 5),
                         top = kHeight - 10 - tall;
            colour(0);
            cairo_set_line_width(c, 1.6);
            cairo_move_to(c, x, kHeight);
            cairo_curve_to(c, x, kHeight - 20, x + lean, top + 10, x + lean, top);
            cairo_stroke(c);
            for (int leaf = 0; leaf < 7; ++leaf) {
                // Seven leaves fan out from -95 to 95 degrees; their tips end 8 pixels below the
                // arc, so they droop.
                const double way = (leaf - 3) * 0.55, dx = std::sin(way) * 11, dy = -std::cos(way) * 5;
                cairo_move_to(c, x + lean, top);
                cairo_curve_to(
                    c, x + lean + dx * 0.4, top + dy - 3, x + lean + dx * 0.8, top + dy, x + lean + dx, top + dy + 8);
                cairo_set_line_width(c, 2.2);
                cairo_stroke(c);
            }
        }
        ridge(0, 9, 2.5, {});
    });
}
const textures::Painting horizon("horizon", paintHorizon);

// ---- outside

constexpr float kOutside = 800, kFree = 112;   // half size of the ground; radius that the stadium needs

// The ring is measured with z shortened to 0.86, so the paved area within 112 reaches 112 m along
// x but 130 m along z. Lanes lie on the multiples of 96 m: at x = 100 the nearest is 4 m away,
// just off its half width of about 3 m. The ring road is centred on 122 with about 6 to either
// side. Squaring ripe makes green fields more common than yellow ones.
const char* const kGroundFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    vec3 patches = texture(map0, at.xz * 0.0041).rgb, fine = texture(map0, at.xz * 0.05).rgb;
    vec3 grass = mix(vec3(0.035, 0.085, 0.025), vec3(0.085, 0.13, 0.035), patches.r) * (0.6 + 0.8 * fine.g);
    // Rice fields between their dikes, each in its own green.
    vec2 fields = at.xz / vec2(24.0, 16.0), rim = abs(fract(fields) - 0.5);
    float ripe = fract(sin(dot(floor(fields), vec2(12.9898, 78.233))) * 43758.5453);
    grass = mix(grass, mix(vec3(0.030, 0.090, 0.022), vec3(0.130, 0.150, 0.035), ripe * ripe) * (0.7 + 0.6 * fine.g), 0.7);
    grass *= 1.0 - 0.45 * smoothstep(0.455, 0.475, max(rim.x * 1.01, rim.y));
    float ring = length(at.xz * vec2(1.0, 0.86));
    vec2 lane = abs(fract(at.xz / 96.0 + 0.5) - 0.5) * 96.0;
    float road = max(1.0 - smoothstep(2.9, 3.4, min(lane.x, lane.y)), 1.0 - smoothstep(6.0, 6.6, abs(ring - 122.0)));
    vec3 colour = mix(grass, vec3(0.125, 0.105, 0.085) * (0.8 + 0.4 * fine.r), road);
    colour = mix(colour, vec3(0.32, 0.28, 0.23) * (0.8 + 0.4 * fine.b), 1.0 - smoothstep(112.0, 114.0, ring));
    pixel = shown(colour * lightOn(at, vec3(0.0, 1.0, 0.0)) * outside(), at, 1.0);
}
)";

// Houses and trees share one surface, so windows have to be picked by colour: green at 0.5 or
// more, and no more than 0.08 above red. Roofs fail the first test and leaves the second, as do
// the walls nearest to the bluish end. The limit on side.y keeps windows off level faces. Adding x
// and z lets one pattern run along walls of either direction, as one of the two is constant on
// each.
const char* const kHouseFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    vec3 light = lightOn(at, normalize(side)) * outside();
    vec2 window = step(abs(fract(vec2(at.x + at.z, at.y) * vec2(0.31, 0.36)) - 0.5), vec2(0.2, 0.24));
    float lit = window.x * window.y * step(tint.g, tint.r + 0.08) * step(0.5, tint.g) * step(abs(side.y), 0.3) * rimLight.w;
    pixel = shown(colourOf(tint.rgb) * 0.66 * light + vec3(1.0, 0.66, 0.28) * lit, at, 1.0);
}
)";

void addHouse(Shape& shape, Vec3 at, Chance& random) {
    const float w = random.real(4, 8), l = random.real(5, 10), h = random.real(3, 6), roof = random.real(2, 3.4f);
    const float turned = random.odds(0.5f) ? 0.f : 1.f;
    // These are half sizes, so a house is up to 16 by 20 m. Turning it swaps the axes and keeps
    // the box parallel to them.
    const Vec3 x = turned > 0 ? Vec3{0, 0, w} : Vec3{w, 0, 0}, z = turned > 0 ? Vec3{l, 0, 0} : Vec3{0, 0, l},
               up{0, h, 0};
    const Colour wall = mix(Colour{0.86f, 0.80f, 0.68f, 0}, Colour{0.66f, 0.78f, 0.80f, 0}, random.real(0, 1));
    const Colour tile = mix(Colour{0.62f, 0.24f, 0.13f, 0}, Colour{0.42f, 0.20f, 0.15f, 0}, random.real(0, 1));
    shape.box(at - x - z, at + x + z + up, wall);
    const Vec3 eaves = at + up - Vec3{0, 0.3f, 0}, ridge{0, roof, 0}, a = x * 1.15f, b = z * 1.12f, r = z * 0.55f;
    const auto slope = [&](Vec3 p, Vec3 q, Vec3 s, Vec3 t) {
        // 0.6 outwards and 0.8 upwards give a normal of length 1, the same for every pitch of
        // roof. The first two corners have to be those at the eaves, because their middle gives
        // the direction.
        const Vec3 out = normalised((p + q) / 2 - eaves) * 0.6f + Vec3{0, 0.8f, 0};
        shape.quad(shape.corner({p, out, tile}), shape.corner({q, out, tile}), shape.corner({s, out, tile}),
                   shape.corner({t, out, tile}));
    };
    slope(eaves - a - b, eaves - a + b, eaves + r + ridge, eaves - r + ridge);
    slope(eaves + a - b, eaves + a + b, eaves + r + ridge, eaves - r + ridge);
    // The ends lean in to the shorter ridge: both upper corners are the same point, which makes a
    // triangle.
    slope(eaves - a - b, eaves + a - b, eaves - r + ridge, eaves - r + ridge);
    slope(eaves - a + b, eaves + a + b, eaves + r + ridge, eaves + r + ridge);
}

void addTree(Shape& shape, Vec3 at, Chance& random) {
    const float size = random.real(2.2f, 4.6f), tall = random.real(2.5f, 5);
    const Colour leaves = mix(Colour{0.16f, 0.36f, 0.13f, 0}, Colour{0.30f, 0.46f, 0.16f, 0}, random.real(0, 1));
    shape.beam(at, at + Vec3{0, tall, 0}, 0.5f, 0.5f, {0.34f, 0.24f, 0.16f, 0});
    // A crown of three balls, the highest in the light.
    const auto ball = [&](float aside, float up, float part, float light) {
        const Vec3 off{size * aside, tall + size * up, size * aside * random.real(-1, 1)};
        shape.ball(at + off, size * part, 4, {leaves.r * light, leaves.g * light, leaves.b * light, 0});
    };
    ball(-0.45f, 0.35f, 0.72f, 0.82f), ball(0.5f, 0.45f, 0.66f, 0.92f), ball(0.05f, 0.95f, 0.7f, 1.12f);
}

}   // namespace

/// For what lies beyond a circle round the centre spot: not drawn for a camera that sees only ground within it, as the
/// broadcast camera does.
struct OnlyBeyond : Ogre::MovableObject::Listener {
    float radius;
    explicit OnlyBeyond(float radius) : radius(radius) {}

    // Returning false makes Ogre leave the thing out for this camera only, so a camera elsewhere
    // still gets it.
    bool objectRendering(const Ogre::MovableObject*, const Ogre::Camera* camera) override {
        const Ogre::Vector3 eye = camera->getDerivedPosition();
        // Follows the ray through a far corner down to height 0. From an eye at (0, 20, 60)
        // through (0, -180, -340) a tenth of the way is enough, and it lands at z = 20. A corner
        // that is not below 0 may show the horizon and so never counts as within.
        const auto endsWithin = [&](const Ogre::Vector3& corner) {
            return corner.y < 0 && (eye + (corner - eye) * (eye.y / (eye.y - corner.y))).length() < radius;
        };
        const Ogre::Vector3* farCorners = &camera->getWorldSpaceCorners()[4];
        // Corners 4 to 7 are the far ones. A circle has no dents: if all four rays land inside it,
        // so does everything between them. The eye must be inside too, and its height counts
        // towards the distance.
        return eye.length() > radius || !std::all_of(farCorners, farCorners + 4, endsWithin);
    }
};

/// Without the surroundings the sky shows where their ground would be.
struct OnlyWithHorizon : OnlyBeyond {
    OnlyWithHorizon() : OnlyBeyond(kOutside) {}
    bool objectRendering(const Ogre::MovableObject* thing, const Ogre::Camera* camera) override {
        const bool grounded = Surroundings::instance && Surroundings::instance->active();
        return !grounded || OnlyBeyond::objectRendering(thing, camera);
    }
};

void Sky::build(Ogre::SceneNode& node) {
    Shape dome, ring;
    dome.ball({}, 900, 10, {});
    auto* above = show(
        node, dome, "sky",
        materials::make({.name = "sky",
                         .vertex = kSkyVertex,
                         .fragment = kSkyFragment,
                         .textures = {"noise"},
                         .twoSided = true,
                         .hidesWhatIsBehind = false,
                         .large = true}),
        60);
    constexpr int kParts = 32;
    constexpr float kRadius = 700, kTall = 170, kPictures = 3;
    // Runs to kParts inclusive: the last pair of corners lies on the first but has 3 as its place
    // in the picture, where the first has 0. Sharing them would squeeze all three pictures
    // backwards into the last part.
    for (int i = 0; i <= kParts; ++i) {
        const float share = float(i) / kParts, yaw = share * 360 * kDegree;
        const Vec3 out{std::sin(yaw), 0, std::cos(yaw)};
        // The picture repeats, so its upper and lower edges are avoided by about a pixel;
        // otherwise filtering could mix the empty top into the foot of the hills.
        ring.corner({out * kRadius + Vec3{0, -8, 0}, -out, {}, share * kPictures, 0.996f});
        ring.corner({out * kRadius + Vec3{0, kTall, 0}, -out, {}, share * kPictures, 0.006f});
        if (i) ring.quad(i * 2 - 2, i * 2, i * 2 + 1, i * 2 - 1);
    }
    // Has a node of its own because prepare() moves it apart from the dome. It is looked up as
    // child 0, so it must stay the first.
    auto* hills = show(
        *node.createChildSceneNode(), ring, "horizon",
        materials::make({.name = "horizon",
                         .vertex = {},
                         .fragment = kHorizonFragment,
                         .textures = {"horizon"},
                         .blend = materials::Blend::Mixed,
                         .twoSided = true}),
        61);
    static OnlyWithHorizon watcher;
    above->setListener(&watcher);
    hills->setListener(&watcher);
}

/// It stays as far away however the camera moves.
void Sky::prepare(float share) {
    const Mood* mood = Mood::now();
    const SkyLook* own = mood ? mood->object().get<SkyLook>() : nullptr;   // some moods bring a sky of their own
    // The mood's own look goes before the field. With neither, the shaders keep the values they
    // had last.
    if (const SkyLook* look = own ? own : this->look.get()) {
        const auto write = [](const char* name, Vec3 colour) {
            materials::scene(name, colour.x, colour.y, colour.z, 1);
        };
        write("skyAbove", look->above);
        write("skyHorizon", look->horizon);
        write("skySun", look->glow);
        materials::scene("skyExtra", look->clouds, look->stars, 0);
    }
    const Lens* lens = Lens::filming();
    if (!lens) return;
    const Vec3 at = lens->object().shown(share).position;
    node()->setPosition(toOgre(at));
    node()->getChild(0)->setPosition(0, -at.y, 0);   // hills stand on the ground, however high the camera flies
}

void Surroundings::build(Ogre::SceneNode& node) {
    Shape ground, things;
    // A frame round the pitch: hidden below it, its pixels would still take time.
    for (const Vec3 towards : {Vec3{-1, 0, -1}, {1, 0, -1}, {1, 0, 1}, {-1, 0, 1}})
        for (const Vec3 half : {Vec3{60, 0, 78}, {kOutside, 0, kOutside}})
            ground.corner({atHeight(towards * half, -0.06f), {0, 1, 0}, {}});
    // Even corners are on the inner edge, odd ones on the outer, and the remainder by 8 closes the
    // frame: the last quad is 6, 7, 1, 0. The hole measures 120 by 156 m.
    for (int i = 0; i < 8; i += 2) ground.quad(i, i + 1, (i + 3) % 8, (i + 2) % 8);
    show(node, ground, "outside",
         materials::make({.name = "outside", .vertex = {}, .fragment = kGroundFragment, .textures = {"noise"}}), 53);

    Chance random(31);
    for (int i = 0; i < 560; ++i) {
        const Vec3 place{random.real(-330, 330), 0, random.real(-330, 330)};
        const float ring = std::hypot(place.x, place.z * 0.86f);
        // The same distance to the nearest multiple of 96 as in the ground's shader; change both
        // together.
        const auto lane = [](float v) { return std::fabs(v / 96 + 0.5f - std::floor(v / 96 + 0.5f) - 0.5f) * 96; };
        // Eaves reach at most 11.2 m from the middle of a house, so 15 m keeps them off a lane,
        // which fades out at 3.4 m. Rejected places are not replaced, so fewer than 560 things
        // stand there.
        if (ring < kFree + 30 || std::min(lane(place.x), lane(place.z)) < 15) continue;
        if (i % 4) addTree(things, place, random);
        else addHouse(things, place, random);
    }
    // Has to be less than the nearest house or tree: they begin at 142 from the centre, and even
    // the corner of the widest roof comes no nearer than about 127.
    static OnlyBeyond watcher(kFree + 10);
    show(node, things, "houses and trees",
         materials::make({.name = "houses", .vertex = {}, .fragment = kHouseFragment}), 50)
        ->setListener(&watcher);
}
