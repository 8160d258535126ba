#include "scenery/stadium/pitch.hpp"

#include <OgreEntity.h>
#include <OgreMaterial.h>
#include <OgrePass.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreSubEntity.h>
#include <OgreTechnique.h>
#include <OgreTextureUnitState.h>

#include <cmath>

#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/shape.hpp"
#include "engine/scene/exposed.hpp"
#include "scenery/stadium/ground_mask.hpp"
#include "scenery/stadium/quality.hpp"

static auto pitchExposed =
    Exposed<Pitch>("Pitch")
        .field("stripes", &Pitch::stripes)
        .field("slant", &Pitch::slant)
        .field("dark", &Pitch::dark)
        .field("light", &Pitch::light)
        .field("surround", &Pitch::surround)
        .field("contrast", &Pitch::contrast);

namespace {

constexpr float kGroundHalfWidth = 62, kGroundHalfLength = 80;

const char* const kVertex = R"(
out vec3 at;
void main() {
    gl_Position = worldViewProj * vertex;
    at = (world * vertex).xyz;
}
)";

// All distances in metres from the centre spot; the pitch is alike in all four corners.
const char* const kFragment = R"(
in vec3 at;
uniform vec4 stripeA, stripeB;   // xy: across the stripes, 1 / width; z: shine
uniform vec4 darkGrass, lightGrass, surround;

float boxEdge(vec2 p, vec2 half_) {
    vec2 d = abs(p) - half_;
    return max(d.x, d.y);
}
float nearer(float a, float b) { return abs(b) < abs(a) ? b : a; }

// With its sign: only so is its change from pixel to pixel right on the line itself.
float nearestLine(vec2 p) {
    vec2 q = abs(p);
    float d = boxEdge(q, vec2(38.0, 55.0));
    d = nearer(d, q.x < 38.0 ? p.y : 9.0);                                        // halfway line
    d = nearer(d, length(q) - 9.15);
    d = nearer(d, boxEdge(q - vec2(0.0, 46.75), vec2(20.15, 8.25)));              // penalty area
    d = nearer(d, boxEdge(q - vec2(0.0, 52.25), vec2(9.16, 2.75)));               // goal area
    vec2 spot = q - vec2(0.0, 44.0);
    d = nearer(d, q.y < 38.5 ? length(spot) - 9.15 : 9.0);
    d = nearer(d, min(length(spot), length(q)) - 0.06);                           // spots
    vec2 corner = q - vec2(38.0, 55.0);
    return nearer(d, max(corner.x, corner.y) < 0.0 ? length(corner) - 1.0 : 9.0);
}

float stripe(vec2 p, vec2 across) {
    return clamp((abs(fract(dot(p, across) * 0.5) - 0.5) * 4.0 - 1.0) * 14.0, -1.0, 1.0);
}

void main() {
    vec2 p = at.xz;
    vec3 blades = texture(map0, p * 0.29).rgb;
    vec3 patches = texture(map1, p * 0.0119 + vec2(0.13, 0.41)).rgb;

    vec2 look = normalize(p - eye.xz);
    float a = stripe(p, stripeA.xy), b = stripe(p, stripeB.xy);
    float mown = a * stripeA.z + b * stripeB.z;
    float inside = 1.0 - smoothstep(0.0, 0.25, max(abs(p.x) - 41.2, abs(p.y) - 58.9));
    mown *= 1.0 - smoothstep(0.0, 0.1, max(abs(p.x) - 39.4, abs(p.y) - 56.4));    // the rim is mown one way

    vec3 grass = mix(darkGrass.rgb, lightGrass.rgb, 0.5 + 0.5 * mown);
    grass *= 0.55 + 0.9 * blades.g;
    grass *= 0.52 + 0.44 * patches.r + 0.55 * patches.b;
    // Worn where goalkeepers stand and kick-offs happen.
    vec2 q = abs(p);
    vec2 mouth = (q - vec2(0.0, 52.0)) * vec2(0.13, 0.28);
    float wear = 1.0 / (1.0 + dot(mouth, mouth) * (1.0 + dot(mouth, mouth))) + 0.3 / (1.0 + dot(q, q) * 0.1);
    grass = mix(grass, vec3(0.13, 0.14, 0.045), clamp(wear * (patches.g * 1.9 - 0.55), 0.0, 0.55));

    float d = nearestLine(p);
    float seen = min(fwidth(d), length(fwidth(p)));
    float paint = clamp((min(d + seen * 0.5, 0.065) - max(d - seen * 0.5, -0.065)) / max(seen, 0.001), 0.0, 1.0);
    grass = mix(grass, vec3(0.78, 0.82, 0.76) * (0.7 + 0.4 * blades.g), paint * 0.96);

    vec3 ground = mix(surround.rgb * (0.85 + 0.3 * patches.b), grass, inside);
    vec4 shadow = texture(map2, (p - maskPlace.xy) * maskPlace.zw + 0.5);
    float kept = dot(shadow.rgb, maskLight.rgb);
    float touch = 1.0 - shadow.a * maskLight.w;
    vec3 light = (sunLight.rgb * (toSun.y * mix(sunLight.w, 1.0, sunAt(at)) * (1.0 - kept)) + skyLight.rgb) * touch;
    // Young grass shines against the light.
    float shine = max(dot(normalize(at - eye), vec3(toSun.x, -0.2, toSun.z)), 0.0);
    light += sunLight.rgb * (shine * shine * 0.25 * (1.0 - kept));
    pixel = shown(ground * light, at, 1.0);
}
)";

const materials::Look kLook{
    .name = "pitch", .vertex = kVertex, .fragment = kFragment, .textures = {"grass blades", "noise", "ground mask"}};

Vec2 across(float width, float angle_deg) {
    if (width <= 0) return {};
    return Vec2{std::cos(angle_deg * kDegree), std::sin(angle_deg * kDegree)} / width;
}

}   // namespace

void Pitch::cut(float share) {
    if (std::exchange(cut_, share) != share) rebuild();
}

void Pitch::build(Ogre::SceneNode& node) {
    GroundMask::start();
    Quality::watch();
    Shape ground;
    const Vec3 up{0, 1, 0};
    const auto at = [&](float x, float z) {
        return ground.corner({{x * kGroundHalfWidth, 0, z * kGroundHalfLength}, up, {}});
    };
    ground.quad(at(-1, -1), at(1, -1), at(1, 1), at(-1, 1));
    const std::string name = object().path();
    auto* entity = drawing::scene().createEntity(ground.finish(name));

    auto material = materials::variant(kLook, name);
    auto& pass = *material->getTechnique(0)->getPass(0);
    // Blended between two sizes it costs 1.5 ms more; patches and shadows are never smaller than their pixels.
    for (unsigned short i = 0; i < 3; ++i)
        pass.getTextureUnitState(i)->setTextureFiltering(
            Ogre::FO_LINEAR, Ogre::FO_LINEAR, i ? Ogre::FO_NONE : Ogre::FO_POINT);
    auto* mask = pass.getTextureUnitState(2);
    mask->setTextureAddressingMode(Ogre::TAM_BORDER);
    mask->setTextureBorderColour(Ogre::ColourValue::ZERO);

    const Vec2 a = across(stripes.x * cut_, slant), b = across(stripes.y * cut_, slant + 90);
    const float shared = stripes.x > 0 && stripes.y > 0 ? contrast / 2 : contrast;
    materials::set(material, "stripeA", a.x, a.y, stripes.x > 0 ? shared : 0);
    materials::set(material, "stripeB", b.x, b.y, stripes.y > 0 ? shared : 0);
    for (const auto& [key, colour] : {std::pair{"darkGrass", dark}, {"lightGrass", light}, {"surround", surround}})
        materials::set(material, key, colour.x, colour.y, colour.z);
    entity->setMaterial(material);
    entity->setVisibilityFlags(drawing::SeenScene);
    node.attachObject(entity);
}
