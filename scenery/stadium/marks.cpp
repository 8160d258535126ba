/*
 * Draws flat marks on the grass, the ball and the fading band behind a moving object. The painters
 * here make the pictures that the materials name. Each class lays its mesh and material in build()
 * and adapts them in prepare(), where `share` picks a moment between the last two steps of the
 * game. A trail keeps the places it has passed, newest first, with their times; prepare() adds and
 * drops them before band() makes a strip of them.
 */
#include "scenery/stadium/marks.hpp"

#include <OgreEntity.h>
#include <OgreMesh.h>
#include <OgreSceneNode.h>
#include <OgreSubEntity.h>
#include <OgreTechnique.h>
#include <cairo.h>

#include <algorithm>
#include <cmath>

#include "engine/render/lens.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/shape.hpp"
#include "engine/render/textures.hpp"
#include "engine/scene/clock.hpp"
#include "engine/scene/exposed.hpp"
#include "scenery/stadium/stature.hpp"

static auto markExposed =
    Exposed<GroundMark>("GroundMark").FIELD(picture).FIELD(size).FIELD(tint).FIELD(strength).FIELD(spin);
static auto ballExposed = Exposed<BallLook>("BallLook").FIELD(radius);
static auto trailExposed = Exposed<Trail>("Trail").FIELD(width).FIELD(seconds).FIELD(tint).FIELD(strength);

namespace {

constexpr float kOverGrass = 0.015f;
constexpr int kTrailPlaces = 28;
constexpr float kBallShown = 0.82f;   // of its size in the rules, which is twice that of a real one

const materials::Look kMark{
    .name = "ground mark",
    .vertex = {},
    .fragment = materials::kGlowingFragment,
    .textures = {"mark ring"},
    .blend = materials::Blend::Mixed,
    .twoSided = true,
    .nearer = 4,
    .clamped = true};

const char* const kBallFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    vec3 facing = normalize(side), from = normalize(eye - at);
    vec3 colour = colourOf(texture(map0, uv).rgb) * 0.74;
    float shine = pow(max(dot(reflect(-from, facing), toSun.xyz), 0.0), 24.0);
    pixel = shown(colour * lightOn(at, facing) + sunLight.rgb * (shine * 0.25 * sunAt(at)), at, 1.0);
}
)";

// u: how old that part of the way is.
const char* const kTrailFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    float across = 1.0 - abs(uv.y * 2.0 - 1.0), old = uv.x;
    float hot = across * across * (1.0 - old);
    pixel = vec4(mix(paint.rgb, vec3(1.0), hot * 0.8), across * (1.0 - old) * paint.w);
}
)";
const materials::Look kTrail{
    .name = "trail", .vertex = {}, .fragment = kTrailFragment, .blend = materials::Blend::Added, .twoSided = true};

Pixels paintMark(const std::string& name) {
    return textures::drawn(256, 256, [&](cairo_t* c) {
        cairo_translate(c, 128, 128);
        cairo_set_source_rgb(c, 1, 1, 1);
        const auto ring = [&](double radius, double width, double alpha) {
            cairo_set_source_rgba(c, 1, 1, 1, alpha);
            cairo_set_line_width(c, width);
            cairo_arc(c, 0, 0, radius, 0, 2 * M_PI);
            cairo_stroke(c);
        };
        // cairo_line_to starts a new path when there is none, as after each fill, so no move is
        // needed.
        const auto corner = [&](double x, double y) { cairo_line_to(c, x, y); };
        if (name == "mark ring") {
            ring(100, 26, 0.25), ring(100, 11, 1), ring(76, 4, 0.7);
            for (int i = 0; i < 3; ++i) {   // notches show that it turns
                cairo_rotate(c, 2 * M_PI / 3);
                cairo_set_source_rgb(c, 1, 1, 1);
                corner(-14, -108), corner(14, -108), corner(0, -124), cairo_fill(c);
            }
        } else if (name == "mark target") {
            ring(104, 10, 1), ring(64, 8, 0.85), ring(22, 22, 1);
            for (int i = 0; i < 4; ++i) {
                cairo_rotate(c, M_PI / 2);
                cairo_rectangle(c, -5, -124, 10, 34), cairo_fill(c);
            }
        } else if (name == "mark oval") {
            ring(92, 60, 0.16), ring(108, 10, 0.95);
        } else if (name == "mark arrow") {
            corner(0, -112), corner(84, 40), corner(0, -6), corner(-84, 40), cairo_close_path(c), cairo_fill(c);
        } else {   // "mark bar": stripes that run along it
            // A stripe reaches from y - 24 to y + 44: the outermost, at -170.7 and 128, still show
            // at the rim of the canvas, which ends at 128 each way.
            for (int i = -4; i < 4; ++i) {
                const double y = i * 256.0 / 6;   // six in its length, so that its ends meet
                corner(-128, y + 24), corner(0, y - 24), corner(128, y + 24), corner(128, y + 44);
                corner(0, y - 4), corner(-128, y + 44), cairo_close_path(c), cairo_fill(c);
            }
        }
    });
}
const textures::Painting marks("mark", paintMark);

/// White with twelve patches, each a red and golden star; seams between all 32 patches.
Pixels paintBall(const std::string&) {
    constexpr int kWidth = 512, kHeight = 256;
    const float g = (1 + std::sqrt(5.f)) / 2;
    std::vector<Vec3> fives, sixes;
    for (const float a : {-1.f, 1.f})
        for (const float b : {-g, g}) {
            for (const Vec3 v : {Vec3{0, a, b}, {a, b, 0}, {b, 0, a}}) fives.push_back(normalised(v));
            for (const Vec3 v : {Vec3{0, a / g, b}, {a / g, b, 0}, {b, 0, a / g}}) sixes.push_back(normalised(v));
        }
    for (const float x : {-1.f, 1.f})
        for (const float y : {-1.f, 1.f})
            for (const float z : {-1.f, 1.f}) sixes.push_back(normalised(Vec3{x, y, z}));
    Pixels out(kWidth, kHeight);
    for (int y = 0; y < kHeight; ++y)
        for (int x = 0; x < kWidth; ++x) {
            // Rows are latitudes from the upper pole down, columns go once round; the first row
            // lies at 89.65 degrees.
            const float up = (0.5f - (float(y) + 0.5f) / kHeight) * 180 * kDegree,
                        turn = (float(x) + 0.5f) / kWidth * 360 * kDegree;
            const Vec3 way{std::cos(up) * std::sin(turn), std::sin(up), std::cos(up) * std::cos(turn)};
            float best = -2, second = -2;
            Vec3 patch;
            bool five = false;
            // Finds the nearest patch and how close the runner-up comes. The bonus is taken off,
            // so it makes the patches of its list smaller.
            const auto look = [&](const std::vector<Vec3>& all, float bonus, bool isFive) {
                for (const Vec3& v : all) {
                    const float near = dot(v, way) - bonus;
                    if (near > best) second = best, best = near, patch = v, five = isFive;
                    else second = std::max(second, near);
                }
            };
            look(fives, 0.018f, true), look(sixes, 0, false);
            Vec3 colour{0.97f, 0.97f, 0.95f};
            if (five) {
                // Two axes across the patch to measure angles by. Near the poles a product with
                // the y axis would vanish, so there the x axis serves.
                const Vec3 aside = normalised(cross(std::fabs(patch.y) > 0.9f ? Vec3{1, 0, 0} : Vec3{0, 1, 0}, patch)),
                           other = cross(patch, aside);
                // Rounding can lift the product above 1, where acos has no value.
                const float angle = std::atan2(dot(way, aside), dot(way, other)),
                            far = std::acos(std::min(dot(way, patch), 1.f));
                // The edge swings five times round, from 0.115 to 0.285 radians. Along a point
                // gold ends at 0.177 and red at 0.356; in a notch at 0.071 and 0.144.
                const float star = 0.20f + 0.085f * std::cos(angle * 5);
                colour = far < star * 0.62f   ? Vec3{1, 0.74f, 0.16f}
                         : far < star * 1.25f ? Vec3{0.80f, 0.07f, 0.11f}
                                              : Vec3{0.13f, 0.11f, 0.16f};
            }
            // On a seam `best` and `second` are equal, which leaves 0.55 of the colour; from a
            // difference of 0.024 it is full.
            colour *= std::clamp((best - second) * 42, 0.55f, 1.f);
            const auto byte = [](float v) { return uint32_t(v * 255); };
            out.bgra[size_t(y * kWidth + x)] = 0xFF000000 | byte(colour.x) << 16 | byte(colour.y) << 8 | byte(colour.z);
        }
    return out;
}
const textures::Painting ball("ball", paintBall);

}   // namespace

void GroundMark::build(Ogre::SceneNode& node) {
    Shape flat;
    const Vec3 x{0.5f, 0, 0}, z{0, 0, 0.5f};
    flat.face(-x - z, x - z, x + z, -x + z, {});
    const std::string name = text("mark ", object().path());
    // A variant for this object, since prepare() writes its tint and strength into it.
    auto material = materials::variant(kMark, name);
    materials::picture(material, picture);
    // The stripes go on past the edge when `offset` slides them; the other pictures stay clamped.
    if (picture == "mark bar")
        material->getTechnique(0)->getPass(0)->getTextureUnitState(0)->setTextureAddressingMode(Ogre::TAM_WRAP);
    show(node, flat, "ground mark", material, 62);
}

void GroundMark::prepare(float share) {
    const Vec3 at = object().shown(share).position;
    // The time that belongs to the shown pose: with a share of 0.25 it lies three quarters of a
    // step before Clock::now.
    const double now = Clock::now - Clock::delta * (1 - share);
    node()->setPosition(toOgre(Vec3{at.x, kOverGrass, at.z}));
    // The remainder is taken in double before the cast, or the turn would get coarse in a long
    // game. With spin 90 at 1000.5 s it is 45 degrees.
    node()->setOrientation(toOgre(
        fromAngles({0, yawOf(object().shown(share).turn * Vec3{0, 0, 1}) + float(std::fmod(now * spin, 360.0)), 0})));
    node()->setScale(size.x, 1, size.y);
    const auto& material = static_cast<Ogre::Entity*>(node()->getAttachedObject(0))->getSubEntity(0)->getMaterial();
    materials::set(material, "paint", tint.x, tint.y, tint.z, strength);
    if (offset != Vec2{}) materials::set(material, "slide", offset.x, offset.y, 1, 1);
}

void BallLook::build(Ogre::SceneNode& node) {
    Shape shape;
    shape.ball({}, radius * kBallShown, 12, {1, 1, 1, 0});
    show(*node.createChildSceneNode(), shape, text("ball ", radius),
         materials::make(
             {.name = "ball", .vertex = {}, .fragment = kBallFragment, .textures = {"ball"}, .onGrass = true}));
}

/// It is drawn smaller than the rules have it, and still lies on the grass.
void BallLook::prepare(float share) {
    const Pose pose = object().shown(share);
    const float real = radius * pose.scale.x, lifted = std::clamp((pose.position.y - real) / real, 0.f, 1.f);
    // With radius 0.25 the drawn ball has 0.205, so one at rest is lowered by 0.045 to touch the
    // grass. The shift shrinks as it rises and is gone one radius higher.
    const Vec3 at = stature::besideMen(pose.position) - Vec3{0, real * (1 - kBallShown) * (1 - lifted), 0};
    node()->setPosition(toOgre(at));
}

void Trail::onEnable() {
    Drawable::onEnable();
    // Else the band would stretch from where it was switched off.
    way_.clear();
}

/// Both edges of the band; it turns its flat side to the camera.
Shape Trail::band(Vec3 eye) const {
    Shape shape;
    for (int i = 0; i < kTrailPlaces; ++i) {
        // The number of pairs is fixed, however many places there are, and spread evenly over them
        // by index. With 10 places, i = 14 falls at 4.67: two thirds of the way from the fifth to
        // the sixth. `way_` has to hold at least one, or size() - 1 wraps round.
        const float old = float(i) / (kTrailPlaces - 1), place = old * float(way_.size() - 1);
        const size_t a = size_t(place), b = std::min(a + 1, way_.size() - 1);
        const Vec3 at = mix(way_[a].at, way_[b].at, place - float(a)), way = way_[a > 0 ? a - 1 : 0].at - way_[b].at;
        // At right angles to both the way and the view, which keeps the flat side to the camera.
        // The tail narrows to 0.3 of the width.
        const Vec3 aside = normalised(cross(way, eye - at)) * (width / 2 * (1 - 0.7f * old));
        shape.corner({at - aside, {0, 1, 0}, {}, old, 0});
        const int n = shape.corner({at + aside, {0, 1, 0}, {}, old, 1});
        if (i) shape.quad(n - 3, n - 1, n, n - 2);
    }
    return shape;
}

void Trail::build(Ogre::SceneNode& node) {
    way_.assign(1, {object().position(), Clock::now});
    showBand(node, kTrail, text("trail ", object().path()));
}

void Trail::prepare(float share) {
    const double now = Clock::now - Clock::delta * (1 - share);
    const Vec3 here = object().shown(share).position;
    if (!way_.empty() && distance(way_.front().at, here) > 15) way_.clear();   // it was put elsewhere
    // While the clock stands still nothing is added, so that times keep falling from front to
    // back. The loop below relies on this as it drops the oldest from the end, and it leaves the
    // last one for band().
    if (way_.empty() || now > way_.front().when) way_.insert(way_.begin(), {here, now});
    while (way_.size() > 1 && now - way_.back().when > seconds) way_.pop_back();
    Band::prepare(share);
}
