/*
 * Draws the grass in two layers with one shader. build() lays a flat quad over the whole ground,
 * then puts over it narrow strips along the lines and the mesh of shaded places, whose material
 * has the costly DETAIL part switched on. Both materials read one picture of the turf, which
 * paintTurf() draws and lightGround() completes with the light of a stadium and mood. prepare()
 * sees to what can change later: it sets the stripes when the stadium is another, and paints the
 * light again when stadium or mood is. The stripes thus need build() first, since it makes the
 * materials that mow() adjusts.
 */
#include "scenery/stadium/pitch.hpp"

#include <OgreMaterial.h>
#include <OgreMeshManager.h>
#include <OgrePass.h>
#include <OgreSceneNode.h>
#include <OgreTechnique.h>
#include <OgreTextureUnitState.h>

#include <algorithm>
#include <cmath>

#include "engine/base/log.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/shape.hpp"
#include "engine/render/textures.hpp"
#include "engine/scene/exposed.hpp"
#include "scenery/stadium/ground_light.hpp"
#include "scenery/stadium/ground_mask.hpp"
#include "scenery/stadium/quality.hpp"
#include "scenery/stadium/stadium_plans.hpp"

static auto pitchExposed =
    Exposed<Pitch>("Pitch").FIELD(stripes).FIELD(slant).FIELD(dark).FIELD(light).FIELD(surround).FIELD(contrast).FIELD(
        inStadium);

namespace {

// paintTurf() lays its texels out over these extents, while the fragment shader finds them again
// with 62 and 80 written into its text. A change has to be made in both, or the worn grass no
// longer lies before the goals.
constexpr float kGroundHalfWidth = groundLight::kHalfWidth, kGroundHalfLength = groundLight::kHalfLength;

// The detail lies in the same plane as the ground and is drawn without a depth check, so only the
// higher queue number puts it on top.
constexpr int kGroundQueue = 45, kDetailQueue = 46;   // before all that stands on them

// The corners of a strip move outwards (uv0.xy) until it is two pixels wide however flat it is seen.
const char* const kVertex = R"(
uniform mat4 projection;
uniform vec4 stripeA, stripeB;   // xy: across the stripes, 1 / width; z: shine; w: 1 / width of rings
uniform vec4 darkGrass, lightGrass, surround;
out vec2 place, stripes;
flat out vec3 grass, mownA, mownB, beyond;
flat out float rings;
void main() {
    grass = (lightGrass.rgb + darkGrass.rgb) * grassLook.rgb * 0.5;
    mownA = (lightGrass.rgb * grassLook.rgb - grass) * stripeA.z;
    mownB = (lightGrass.rgb * grassLook.rgb - grass) * stripeB.z;
    beyond = mix(surround.rgb, grassRim.rgb, grassRim.w);

    vec4 corner = world * vertex;
    vec3 ray = corner.xyz - eye;
    float pixelSpan = dot(ray, ray) / (max(eye.y, 0.2) * abs(projection[1][1]) * 300.0);
    vec2 widened = uv0.xy * vec2(1.0, -1.0) * (0.1 + min(pixelSpan, 4.0));
    gl_Position = worldViewProj * (vertex + vec4(widened.x, 0.0, widened.y, 0.0));
    place = corner.xz + widened;
    stripes = vec2(dot(place, stripeA.xy), dot(place, stripeB.xy)) * 0.5;
    rings = stripeB.w * 0.5;
}
)";

// All distances in metres from the centre spot; the pitch is alike in all four corners. lineStrips() covers the same.
const char* const kLines = R"(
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

float paintAt(vec2 p) {
    float d = nearestLine(p);
    float seen = min(fwidth(d), length(fwidth(p)));
    return clamp((min(d + seen * 0.5, 0.065) - max(d - seen * 0.5, -0.065)) / max(seen, 0.001), 0.0, 1.0);
}
)";

// This runs for nearly every pixel of a match: whatever can be known before is in the turf's picture or comes from the
// corners, and lines and shadows (DETAIL) are worked out only where there are some.
const char* const kPitchFragment = R"(
in vec2 place, stripes;
flat in vec3 grass, mownA, mownB, beyond;
flat in float rings;

void main() {
    float blades = texture(map0, place * 0.29).g;
    // Blades fray the edges of its texels.
    vec4 turf = texture(map1, (place + (blades - 0.42) * 0.6) * vec2(0.5 / 62.0, 0.5 / 80.0) + 0.5);
    // Where the ground changes: at the rim round the stripes, and at the boards.
    vec2 zones = clamp(0.5 - (max(abs(place.x) - vec2(39.45, 41.3), abs(place.y) - vec2(56.45, 59.0))) * 4.0, 0.0, 1.0);
    vec2 leaning = clamp(abs(fract(stripes + vec2(0.0, length(place) * rings)) - 0.5) * 96.0 - 24.0, -1.0, 1.0) * zones.x;
    vec3 ground = (grass + mownA * leaning.x + mownB * leaning.y) * ((0.70 + 2.85 * blades) * turf.r);
    ground = mix(ground, vec3(0.085, 0.110, 0.045), turf.g);
    ground = mix(ground, grassRim.rgb * (0.6 + blades), grassRim.w * (1.0 - zones.x));
    float lit = 1.0, touch = 1.0, young = 1.0;
#ifdef DETAIL
    float painted = paintAt(place) * 0.96;
    ground = mix(ground, vec3(0.78, 0.82, 0.76) * (0.7 + 0.4 * blades), painted);
    young -= painted;
    vec4 shadow = texture(map2, (place - maskPlace.xy) * maskPlace.zw + 0.5);
#ifdef CARD
    shadow.rgb *= rimLight.w;   // by day the sun map has them, and those of all other things
#endif
    lit -= dot(shadow.rgb, maskLight.rgb);
    touch -= shadow.a * maskLight.w;
#endif
    ground = mix(beyond * (0.1 + turf.r + blades), ground, zones.y);

    vec3 at = vec3(place.x, 0.0, place.y);
    float sun = toSun.y * mix(sunLight.w, 1.0, turf.a * unhidden(at)) * touch;
    // Young grass shines against the light.
    float shine = max(dot(at - eye, vec3(toSun.x, -0.2, toSun.z)) / distance(eye, at), 0.0);
    vec3 light = sunLight.rgb * ((sun + shine * shine * (0.25 + grassLook.w) * young) * lit) + skyLight.rgb * touch;
    pixel = shown(ground * light * mix(1.0, turf.a * 1.25, rimLight.w), at, 1.0);
}
)";

// The order of the textures is their unit: map0 and map1 in the shader, and the indices 0 and 1
// that grown() sets filters for.
const materials::Look kGroundLook{
    .name = "pitch",
    .vertex = kVertex,
    .fragment = kPitchFragment,
    .textures = {"grass blades", materials::kGround},
    .large = true};
// The define has to stand before the fragment, and kLines before its main(), which calls
// paintAt(). The third picture is map2, whose border build() sets.
const materials::Look kDetailLook{
    .name = "pitch detail",
    .vertex = kVertex,
    .fragment = text("#define DETAIL\n", kLines, kPitchFragment),
    .textures = {"grass blades", materials::kGround, "ground mask"},
    .twoSided = true,
    .hidesWhatIsBehind = false,
    .large = true};

/// Red, green and blue of a picture that repeats, blended between its pixels.
Vec3 blendedAt(const Pixels& picture, float u, float v) {
    // Taking away the floor wraps negative places too: u = -0.25 becomes 0.75 of the width.
    const float x = (u - std::floor(u)) * float(picture.width), y = (v - std::floor(v)) * float(picture.height);
    const auto at = [&](int right, int down) {
        // The remainder makes the last column blend with the first, so the repeating picture shows
        // no seam.
        const int column = (int(x) + right) % picture.width, row = (int(y) + down) % picture.height;
        const uint32_t pixel = picture.bgra[size_t(row * picture.width + column)];
        return Vec3{float(pixel >> 16 & 255), float(pixel >> 8 & 255), float(pixel & 255)} / 255;
    };
    const float across = x - std::floor(x);
    return mix(mix(at(0, 0), at(1, 0), across), mix(at(0, 1), at(1, 1), across), y - std::floor(y));
}

/// Worn where goalkeepers stand and kick-offs happen.
float wearAt(float x, float z) {
    // Nearly 1 in the middle of both goal mouths, at x = 0 and z = 52 or -52, three metres before
    // the goal line. At the centre spot the first term has all but vanished and the second gives
    // 0.3.
    const float aside = x * 0.13f, ahead = (std::fabs(z) - 52) * 0.28f, mouth = aside * aside + ahead * ahead;
    return 1 / (1 + mouth * (1 + mouth)) + 0.3f / (1 + (x * x + z * z) * 0.1f);
}

// As many texels as the picture of the light has, because lightGround() joins the two index by
// index.
constexpr int kTurf = groundLight::kTexels;

/// The grass of the whole ground. Red: half of its brightness; green: wear.
Pixels paintTurf() {
    const Pixels noise = textures::painted("noise");
    // Rounds to the nearest step: 0.5 becomes 128. The clamp keeps a value that is too large from
    // spilling into the next channel.
    const auto byte = [](float share) { return uint32_t(std::clamp(share, 0.f, 1.f) * 255 + 0.5f); };
    Pixels out(kTurf, kTurf);
    for (int i = 0; i < kTurf * kTurf; ++i) {
        // The half puts each sample in the middle of its texel. Columns run along x and rows along
        // z, as the shader reads them.
        const float x = ((float(i % kTurf) + 0.5f) / kTurf * 2 - 1) * kGroundHalfWidth;
        const float z = ((float(i / kTurf) + 0.5f) / kTurf * 2 - 1) * kGroundHalfLength;
        // The factors set how soon the noise repeats: about 84 m for patches and 12 m for tufts. A
        // lane repeats after some 5 m along z but only after 167 m along x, which draws it out
        // into streaks across the pitch.
        const Vec3 patch = blendedAt(noise, x * 0.0119f + 0.13f, z * 0.0119f + 0.41f);
        const Vec3 tufts = blendedAt(noise, x * 0.083f + 0.3f, z * 0.083f);
        const float lane = blendedAt(noise, x * 0.006f, z * 0.19f).x;   // each way of the mower is a little different
        // The sum can reach 1.44, more than a channel holds; that is why half of it is stored.
        const float bright = 0.58f + 0.20f * patch.x + 0.26f * patch.z + 0.24f * tufts.x + 0.16f * lane;
        // Scuffs appear where the tufts' blue is above about 0.63, and more strongly on worn
        // ground.
        const float wear = wearAt(x, z), scuffs = (0.10f + 0.5f * wear) * std::max(tufts.z * 3 - 1.9f, 0.f);
        // The shader blends towards bare earth by this share, so with the limit of 0.55 some grass
        // shows even in the goal mouth.
        const float worn = std::min(std::max(wear * (patch.y * 1.9f - 0.55f), 0.f) + scuffs, 0.55f);
        // Alpha stays 0, which lightGround() relies on when it adds the light with an "or".
        out.bgra[size_t(i)] = byte(bright / 2) << 16 | byte(worn) << 8;
    }
    return out;
}

/// Until a stadium is shown: all of it lies in the sun.
const textures::Painting bare(materials::kGround, [](const std::string&) {
    Pixels even(4, 4);
    // Red 0x80 is a brightness of 1 stored as its half, green 0 is no wear, and alpha 0xFF is full
    // light.
    std::fill(even.bgra.begin(), even.bgra.end(), 0xFF800000);
    return even;
});

/// The turf, and in alpha how much light falls on it in this stadium at this time of day.
void lightGround(const StadiumPlan* plan, const Mood& mood) {
    // Painted once, then copied for each new light: bits of an earlier light left in alpha would
    // mix with the new ones.
    static const Pixels turf = paintTurf();
    Pixels lit = turf;
    // Without a plan every texel gets 255, full light.
    const auto light = plan ? groundLight::paint(*plan, mood) : std::vector<uint8_t>(lit.bgra.size(), 255);
    for (size_t i = 0; i < light.size(); ++i) lit.bgra[i] |= uint32_t(light[i]) << 24;
    textures::put(materials::kGround, lit);
}

/// Without width: the shader moves its corners apart. In pieces, since it must widen with the distance.
void addStrip(Shape& strips, Vec3 from, Vec3 to) {
    // The two ends must differ, or there is no direction to normalise. `aside` is `along` after a
    // quarter turn on the ground.
    const Vec3 along = normalised(to - from), aside{along.z, 0, -along.x};
    // The texture coordinates carry the direction in which the vertex shader pushes this corner,
    // not a place in a picture.
    const auto corner = [&](Vec3 at, Vec3 out) { return strips.corner({at, {0, 1, 0}, {}, out.x, out.z}); };
    // Rounded up, so that even the shortest strip has one piece: 38 m give 4 pieces, 55 m give 5.
    const int pieces = int(std::ceil(distance(from, to) / 12));
    for (int i = 0; i < pieces; ++i) {
        const Vec3 a = mix(from, to, float(i) / float(pieces)), b = mix(from, to, float(i + 1) / float(pieces));
        // The corners move out along the diagonal, so pieces grow in length as well as width and
        // overlap where they meet.
        strips.quad(
            corner(a, aside - along), corner(b, aside + along), corner(b, along - aside), corner(a, -along - aside));
    }
}

/// Covers every line of the pitch.
Shape lineStrips() {
    // Angles count from +z towards +x: 0 points to the far goal line, 90 to the right touchline.
    struct Arc {
        Vec3 middle;
        float radius, from_deg, to_deg;
        int pieces;
    };
    // One quarter of the pitch is enough, as the loop below mirrors it. A strip paints nothing
    // itself; it only decides where nearestLine() is asked, so a line changed there needs its
    // strip changed here.
    constexpr Vec3 kStraights[][2] = {
        {{0, 0, 0}, {38, 0, 0}},
        {{38, 0, 0}, {38, 0, 55}},
        {{0, 0, 55}, {38, 0, 55}},
        {{0, 0, 38.5f}, {20.15f, 0, 38.5f}},
        {{20.15f, 0, 38.5f}, {20.15f, 0, 55}},
        {{0, 0, 49.5f}, {9.16f, 0, 49.5f}},
        {{9.16f, 0, 49.5f}, {9.16f, 0, 55}}};
    // Pieces of 9 degrees on a radius of 9.15 m stray 0.028 m from the true circle. With half a
    // line's width, 0.065 m, that makes 0.093 m, just within the 0.1 m by which the shader widens
    // a strip at least. Fewer pieces would cut into the line. The arc at the penalty area starts
    // at 126 degrees, where z is 38.6, just inside the area's edge at 38.5.
    constexpr Arc kArcs[] = {
        {{}, 9.15f, 0, 90, 10},
        {{0, 0, 44}, 9.15f, 126, 180, 6},
        {{38, 0, 55}, 1, 180, 270, 4},
        {{}, 0.07f, 0, 90, 1},
        {{0, 0, 44}, 0.07f, 0, 180, 2}};
    Shape strips;
    for (const Vec3 quarter : {Vec3{1, 0, 1}, {-1, 0, 1}, {1, 0, -1}, {-1, 0, -1}}) {
        for (const auto& [from, to] : kStraights) addStrip(strips, from * quarter, to * quarter);
        for (const Arc& arc : kArcs) {
            const auto at = [&](int piece) {
                const float angle = mix(arc.from_deg, arc.to_deg, float(piece) / float(arc.pieces)) * kDegree;
                return (arc.middle + Vec3{std::sin(angle), 0, std::cos(angle)} * arc.radius) * quarter;
            };
            for (int i = 0; i < arc.pieces; ++i) addStrip(strips, at(i), at(i + 1));
        }
    }
    return strips;
}

// A vector whose dot product with a place counts stripes: with a width of 5.5 and 90 degrees, a
// point 11 m along z gives 2. The shader halves that, since light and dark together make one
// period. No width gives a zero vector instead of a division by zero.
Vec2 across(float width, float angle_deg) {
    if (width <= 0) return {};
    return Vec2{std::cos(angle_deg * kDegree), std::sin(angle_deg * kDegree)} / width;
}

void mow(const Ogre::MaterialPtr& material, const Pitch& pitch, Vec2 stripes, float rings) {
    const Vec2 a = across(stripes.x, pitch.slant), b = across(stripes.y, pitch.slant + 90);
    // Where both directions are mown their shines add up, so each gets half and the sum keeps to
    // the contrast.
    const float shine = stripes.x > 0 && stripes.y > 0 ? pitch.contrast / 2 : pitch.contrast;
    // Rings lie alone, and calmly: stripes across them would look like shadows.
    if (rings > 0) {
        constexpr float kCalm = 0.6f;
        materials::set(material, "stripeA", 0, 0, 0);
        materials::set(material, "stripeB", 0, 0, pitch.contrast * kCalm, 1 / rings);
    } else {
        // The shine must be 0 for a direction without stripes. Its count is then 0 everywhere,
        // which the shader takes for the middle of a light stripe, and the whole ground would turn
        // lighter.
        materials::set(material, "stripeA", a.x, a.y, stripes.x > 0 ? shine : 0);
        materials::set(material, "stripeB", b.x, b.y, stripes.y > 0 ? shine : 0);
    }
}

// The object's path in the name gives each pitch colours and stripes of its own. Both build() and
// mow() come here, so the name must be made the same way for both.
Ogre::MaterialPtr grown(const materials::Look& look, const Pitch& pitch) {
    auto material = materials::variant(look, text(look.name, " ", pitch.object().path()));
    // A software driver reads four texels for a blended one, at four times the price. Blades are grain, and the turf
    // changes too slowly for its texels to show.
    auto& pass = *material->getTechnique(0)->getPass(0);
    const auto blending = Renderer::software() ? Ogre::FO_POINT : Ogre::FO_LINEAR;
    // The filters are for shrinking, enlarging and between mipmaps. Blades stay blended when
    // enlarged, even on a software driver, as close to the camera their texels would show.
    pass.getTextureUnitState(0)->setTextureFiltering(blending, Ogre::FO_LINEAR, blending);
    pass.getTextureUnitState(1)->setTextureFiltering(blending, blending, Ogre::FO_NONE);
    // The ground is drawn before what stands on it, so it has nothing to be compared with.
    pass.setDepthFunction(Ogre::CMPF_ALWAYS_PASS);
    for (const auto& [key, colour] :
         {std::pair{"darkGrass", pitch.dark}, {"lightGrass", pitch.light}, {"surround", pitch.surround}})
        materials::set(material, key, colour.x, colour.y, colour.z);
    return material;
}

}   // namespace

void Pitch::cut(float share) {
    // Asking for the share that is already set costs nothing. Another one leads through build(),
    // which clears mown_, so that the next prepare() mows with the new width.
    if (std::exchange(cut_, share) != share) rebuild();
}

void Pitch::build(Ogre::SceneNode& node) {
    // Comes first, because the detail below reads the ground mask and looks up its mesh by name.
    GroundMask::start();
    Quality::watch();
    // The stripes have to be set again on the materials made below; prepare() does it.
    mown_ = false;
    Shape ground;
    const auto at = [&](float x, float z) {
        // The empty texture coordinates matter: the vertex shader is the one that widens strips,
        // and zeros keep these corners where they are.
        return ground.corner({{x * kGroundHalfWidth, 0, z * kGroundHalfLength}, {0, 1, 0}, {}});
    };
    ground.quad(at(-1, -1), at(1, -1), at(1, 1), at(-1, 1));
    show(node, ground, object().path(), grown(kGroundLook, *this), kGroundQueue);

    const auto detail = grown(kDetailLook, *this);
    auto& pass = *detail->getTechnique(0)->getPass(0);
    // In one plane with the ground, a depth comparison would be decided by rounding and flicker.
    pass.setDepthCheckEnabled(false);
    pass.getTextureUnitState(2)->setTextureFiltering(Ogre::FO_LINEAR, Ogre::FO_LINEAR, Ogre::FO_NONE);
    // Beyond the mask's rectangle the border gives zero, no shadow. Repeating or clamping would
    // carry shadows from its edge across the pitch.
    pass.getTextureUnitState(2)->setTextureAddressingMode(Ogre::TAM_BORDER);
    pass.getTextureUnitState(2)->setTextureBorderColour(Ogre::ColourValue::ZERO);
    show(node, lineStrips(), text(object().path(), " lines"), detail, kDetailQueue, 1);
    show(node, Ogre::MeshManager::getSingleton().getByName(GroundMask::kShadedPlaces), detail, kDetailQueue);
}

/// Stripes along the pitch are each groundsman's own; the other patterns are alike everywhere.
void Pitch::mow(const Mowing& own) {
    // A groundsman's own widths and rings count only for straight stripes without a slant.
    const bool along = stripes.x == 0 && slant == 0;
    // The pitch's width is scaled by how far this groundsman departs from the default: one who
    // mows twice the default `along` makes 11 m out of 5.5.
    const Vec2 widths = along ? Vec2{own.across, stripes.y * own.along / Mowing{}.along} : stripes;
    // Both looks get the same stripes, or the pattern would break off beside lines and shadows.
    // The :: is needed, since the member of the same name hides the function above.
    for (const auto& look : {kGroundLook, kDetailLook})
        ::mow(grown(look, *this), *this, widths * cut_, along ? own.rings * cut_ : 0);
}

void Pitch::prepare(float) {
    const StadiumPlan* plan = inStadium ? stadiumShown : nullptr;
    // The pointer alone is not enough: without a stadium it is null, just as mownFor_ is at the
    // start, and the first mowing would be left out.
    if (!mown_ || mownFor_ != plan) mow(plan ? plan->mowing : Mowing{});
    mown_ = true, mownFor_ = plan;

    // Shared by all pitches, as the picture it describes is. Plan and mood are compared by
    // address, so a mood altered in place is not noticed.
    static std::pair<const StadiumPlan*, const Mood*> lit;
    // Registered a single time. Forgetting the pair when the renderer closes makes the next
    // prepare() paint the picture anew.
    static const bool once = (Renderer::beforeClose([] { lit = {}; }), true);
    (void)once;
    const std::pair now{plan, Mood::now()};
    // The mood is tested first, so without one the pair is not marked as painted and the next
    // frame tries again.
    if (now.second && std::exchange(lit, now) != now) lightGround(plan, *now.second);
}
