/*
 * Gives panels and cloth their material, builds their geometry and keeps both up to date at each
 * picture. A Surface owns one named material and writes to it when something differs from what it
 * wrote last. A Placard builds a flat sheet or a waving grid, with a frame behind it if it has
 * depth, and wears its own or another object's Surface. Scrolling comes from two places: the
 * Surface's offset is for all who wear it, while the Placard's goes to its own entities.
 */
#include "engine/render/surface.hpp"

#include <OgreEntity.h>
#include <OgreMaterialManager.h>
#include <OgrePass.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreSubEntity.h>
#include <OgreTechnique.h>
#include <OgreTextureUnitState.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/shape.hpp"
#include "engine/render/textures.hpp"
#include "engine/scene/clock.hpp"
#include "engine/scene/exposed.hpp"

static auto surfaceExposed =
    Exposed<Surface>("Surface").FIELD(picture).FIELD(offset).FIELD(repeat).FIELD(tint).FIELD(glow).FIELD(look);
static auto placardExposed =
    Exposed<Placard>("Placard")
        .FIELD(size)
        .FIELD(pictures)
        .FIELD(surface)
        .optional()   // else its own object's
        .FIELD(wave)
        .FIELD(depth)
        .FIELD(offset);

namespace {

// Alpha 0: no light of their own.
constexpr Colour kFrame{0.30f, 0.33f, 0.40f, 0}, kBack{0.13f, 0.14f, 0.17f, 0};
constexpr int kPanelQueue = 50, kClothQueue = 49;   // cloth before the stands and people that it hides

// Cloth moves most in its middle; its edges are held by people, tightest at the corners.
const char* const kClothVertex = R"(
uniform vec4 wave;
out vec3 at, side;
flat out vec3 middle, front;
out vec4 tint;
out vec2 uv;
void main() {
    vec4 place = vertex;
    vec2 held = sin(uv0.zw * 3.14159);
    float phase = uv0.z * 9.0 - clock.x * 2.6 + uv0.w * 4.0;
    place.z -= wave.x * (held.x * held.y + 0.25) * (sin(phase) + 0.5 * sin(phase * 2.3 + 1.0));
    float end = pow(abs(uv0.z * 2.0 - 1.0), 10.0);
    place.x *= 1.0 - end * (0.025 * sin(uv0.w * 3.14159) + 0.003 * sin(uv0.w * 22.0 + clock.x));
    middle = world[3].xyz;
    front = mat3(world) * normal;
    gl_Position = worldViewProj * place;
    at = (world * place).xyz;
    side = mat3(world) * normalize(normal + vec3((1.5 * cos(phase) + 0.9 * cos(phase * 2.3 + 1.0)) * wave.x, 0.0, 0.0));
    tint = colour;
    uv = uv0.xy * slide.zw + slide.xy + own.xy;
}
)";

// Folds run up the cloth between the hands that hold it.
const char* const kClothFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
flat in vec3 middle, front;
void main() {
    float along = at.x + at.z, drawn = 1.6 * sin(along * 0.53 + at.y * 0.9) + clock.x * 0.8;
    float folds = 0.87 + 0.11 * sin(along * 1.9 + drawn) + 0.05 * sin(along * 5.3 - at.y * 1.7 + drawn);
    vec3 colour = colourOf(texture(map0, uv).rgb * tint.rgb * paint.rgb) * (0.66 * folds);
    vec3 facing = normalize(side);
    if (dot(front, eye - at) < 0.0) facing = -facing;   // its waves would turn by themselves
    vec3 light = lightOn(middle, facing) * mix(standLight.x, 1.0, 0.05);   // its waves would tear a roof's shade
    pixel = shown(colour * (light * (1.0 - paint.w) + paint.w * 1.3), at, 1.0);
}
)";

// Nothing of it shows where its picture is clear.
const char* const kCutFragment = R"(
#undef main
void main() {
    if (texture(map0, uv).a < 0.5) discard;
    plainMain();
}
)";

// Starts from the plain shader and a white picture, and changes what the name asks for; an unknown
// name fails the check.
materials::Look lookOf(const std::string& name) {
    materials::Look look{.name = name, .vertex = {}, .fragment = materials::kPlainFragment, .textures = {"white"}};
    look.casts = name == "paint";   // cloth would lie in its own shadow: the sun map does not know its waves
    if (name == "cloth") look.vertex = kClothVertex, look.fragment = kClothFragment, look.twoSided = look.large = true;
    else if (name == "light")
        look.fragment = materials::kGlowingFragment, look.blend = materials::Blend::Added, look.twoSided = true;
    else if (name == "cut")
        look.fragment = text("#define main plainMain\n", materials::kPlainFragment, kCutFragment),
        look.blend = materials::Blend::Cut, look.twoSided = true;
    else check(name == "paint", "there is no look \"", name, "\"");
    return look;
}

// White changes nothing when multiplied, so without a picture the tint alone gives the cloth its
// colour.
const textures::Painting white("white", [](const std::string&) {
    Pixels one(4, 4);
    std::fill(one.bgra.begin(), one.bgra.end(), 0xFFFFFFFF);
    return one;
});

}   // namespace

// Makes sure that the material exists and is up to date, then returns its name. Callers need this
// before they look it up.
const std::string& Surface::worn() {
    if (material_.empty()) material_ = text("surface ", object().path());
    auto material = Ogre::MaterialManager::getSingleton().getByName(material_);
    // Looked up by name at each call, as it may be gone since the last one. A new material knows
    // none of the values, so shown_ is emptied to have them sent again. `look` counts at this
    // moment alone.
    if (!material) material = materials::variant(lookOf(look), material_), shown_ = {};
    // Must come before the comparison: the picture's name is the same, and just the emptied shown_
    // makes it be set again.
    if (stale_) textures::readAgain(picture), shown_ = {}, stale_ = false;
    const Worn now{picture, offset, repeat, tint, glow};
    if (now == shown_) return material_;
    if (picture != shown_.picture) materials::picture(material, picture);
    // v runs downwards in a picture, hence the minus: an offset.y of 0.25 shows what lies a
    // quarter higher.
    materials::set(material, "slide", offset.x, -offset.y, repeat.x, repeat.y);
    materials::set(material, "paint", tint.x, tint.y, tint.z, glow);
    shown_ = now;
    return material_;
}

void Placard::build(Ogre::SceneNode& node) {
    if (!surface) surface = object().get<Surface>();
    check(bool(surface), "the panel wears no surface");
    const auto material = Ogre::MaterialManager::getSingleton().getByName(surface->worn());
    // A flat sheet needs 4 corners; cloth gets 41 x 11, as the shader can bend it just at its
    // corners.
    const int columns = wave > 0 ? 40 : 1, rows = wave > 0 ? 10 : 1;
    Shape shape;
    for (int y = 0; y <= rows; ++y)
        for (int x = 0; x <= columns; ++x) {
            const float s = float(x) / float(columns),
                        t = float(y) / float(rows);   // seen from the front, from the left
            // The first pair counts repeated pictures, the second runs from 0 to 1 over the whole
            // sheet, which tells the cloth shader how near an edge is.
            shape.corner({{(0.5f - s) * size.x, (0.5f - t) * size.y, depth / 2},
                          {0, 0, 1},
                          {1, 1, 1, 0},
                          s * pictures.x,
                          t * pictures.y,
                          s,
                          t});
            // The first row and column have no neighbours to close a quad with. Elsewhere i - 1 is
            // the one before and i - columns - 1 the one above: with one column the quad is 3, 2,
            // 0, 1.
            if (!x || !y) continue;
            const int i = shape.corners() - 1;
            shape.quad(i, i - 1, i - columns - 2, i - columns - 1);
        }
    // The name holds what the geometry depends on, so a mesh that it replaces was the same. This
    // entity must be attached first, since prepare() takes number 0 for the sheet.
    show(node, shape, text("panel ", size.x, " ", size.y, " ", pictures.x, " ", pictures.y, " ", wave, " ", depth),
         material, wave > 0 ? kClothQueue : kPanelQueue, wave);
    if (wave > 0) materials::set(material, "wave", wave);
    if (depth <= 0) return;

    Shape frame;
    const Vec3 half{size.x / 2, size.y / 2, depth / 2};
    // Its front ends 12 mm behind the sheet, else the two would flicker through each other;
    // `depth` must be more than that.
    frame.box(-half, half - Vec3{0, 0, 0.012f}, kBack);
    constexpr float kRail = 0.07f;   // what holds it, seen from behind
    const auto rail = [&](Vec2 from, Vec2 to) {
        frame.box({from.x, from.y, -half.z - kRail}, {to.x, to.y, -half.z}, kFrame);
    };
    // About 1.9 m each, rounded down: 6 m give 3 bays and 4 posts, 1 m still has a post at either
    // end.
    const int bays = std::max(int(size.x / 1.9f), 1);
    for (int i = 0; i <= bays; ++i) {
        // Left edges of the posts, so the last one stops a rail's width before the end and does
        // not stick out.
        const float x = mix(-half.x, half.x - kRail, float(i) / float(bays));
        rail({x, -half.y}, {x + kRail, half.y});
    }
    rail({-half.x, half.y - kRail}, {half.x, half.y});
    rail({-half.x, -half.y}, {half.x, kRail - half.y});
    show(node, frame, text("panel frame ", size.x, " ", size.y, " ", depth), materials::make(lookOf("paint")));
}

void Placard::prepare(float share) {
    if (surface) {
        const std::string& material = surface->worn();
        // The entity needs a new material just when the panel has changed to another surface;
        // worn() has written changed values into the old one already.
        if (std::exchange(worn_, surface) != surface)
            static_cast<Ogre::Entity*>(node()->getAttachedObject(0))->setMaterialName(material);
    }
    // The moment that is shown: with share 0 one logic frame back, with 1 the present.
    const double now = Clock::now - Clock::delta * (1 - share);
    const Vec2 gap = offset - slid_;
    // Covers a part of the gap that depends on the time gone, not on the number of pictures: after
    // 1/60 s it is 28 percent. Beyond 0.3 it jumps, so an offset that wraps from 0.95 to 0.05 does
    // not roll back through the whole picture.
    const float part = std::fabs(gap.x) + std::fabs(gap.y) > 0.3f ? 1 : 1 - std::exp(-float(now - shownAt_) * 20);
    slid_ = slid_ + gap * part;
    shownAt_ = now;
    // All panels say it: what one leaves out, it would take over from the one before.
    for (auto* thing : node()->getAttachedObjects())
        static_cast<Ogre::Entity*>(thing)->getSubEntity(0)->setCustomParameter(
            0, Ogre::Vector4(slid_.x, -slid_.y, 0, 0));
}
