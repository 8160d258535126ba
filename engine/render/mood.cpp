/*
 * Gathers the light of the mood switched on last, the roof's opening, the site and the extra
 * lights into the shaders' "Scene" values. The setters and switches only store; Mood::light,
 * hooked in before pictures by the first mood enabled, reads it all and writes it out. Without a
 * mood it writes nothing, and the earlier values stay.
 */
#include "engine/render/mood.hpp"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/clock.hpp"
#include "engine/scene/exposed.hpp"

static auto moodExposed =
    Exposed<Mood>("Mood")
        .FIELD(toSun)
        .FIELD(sun)
        .FIELD(sky)
        .FIELD(ground)
        .FIELD(rim)
        .FIELD(haze)
        .FIELD(air)
        .FIELD(hazeReach)
        .FIELD(shade)
        .FIELD(exposure)
        .FIELD(saturation)
        .FIELD(shadows)
        .FIELD(toSecond)
        .FIELD(toThird)
        .FIELD(floodlights)
        .FIELD(stands)
        .FIELD(phones);

static auto extraLightExposed = Exposed<ExtraLight>("ExtraLight").FIELD(exposure);
static auto skyLookExposed =
    Exposed<SkyLook>("SkyLook").FIELD(above).FIELD(horizon).FIELD(glow).FIELD(clouds).FIELD(stars);

namespace {

std::vector<Mood*> moods;   // switched on; the last one lights
RoofOpening roof;
Site site;
// A product: two lights with an exposure of 1.5 make 2.25. Each divides its own factor out again,
// in whatever order they go off.
float brighter = 1;   // by the extra lights that are on

void write(const char* name, Vec3 value, float extra = 0) { materials::scene(name, value.x, value.y, value.z, extra); }

}   // namespace

/// Floodlights hang in all stadiums alike. A low sun stands higher above a roof: the shade lies along one touchline,
/// never over the middle or before a goal.
Vec3 Mood::towardsSun() const {
    // The roof's shade may come no nearer to the middle than this, in metres. The opening's half
    // sizes must be larger, as the differences are divisors below.
    constexpr float kLitHalfWidth = 24, kLitHalfLength = 60;
    if (floodlights > 0) return normalised(toSun);
    Vec3 way = fromAngles({0, site.sunTurn_deg, 0}) * Vec3{toSun.x, toSun.y * site.sunHeight, toSun.z};
    // With a roof 32 m high and a half width of 40, light must climb 32 m over the last 16 m
    // across. So a way with x = 0.5 needs a y of at least 1; the steepest demand wins.
    if (roof.height > 0)
        way.y = std::max({way.y, std::fabs(way.x) * roof.height / (roof.halfWidth - kLitHalfWidth),
                          std::fabs(way.z) * roof.height / (roof.halfLength - kLitHalfLength)});
    return normalised(way);
}

const Mood* Mood::now() { return moods.empty() ? nullptr : moods.back(); }

void Mood::light(float share) {
    const Mood* mood = Mood::now();
    if (!mood) return;
    const Ogre::Vector3 sun = toOgre(mood->towardsSun());
    // The shader halves what is left of a thing's light over each hazeReach, by exp2(-distance *
    // w).
    materials::scene("toSun", sun.x, sun.y, sun.z, 1 / std::max(mood->hazeReach, 1.f));
    // Raised above a roof, it would light the grass more.
    const float raised = std::sqrt(std::max(sun.y / normalised(mood->toSun).y, 1.f));
    // A sun raised from y = 0.3 to 0.6 is divided by the root of 2, so level ground gets 1.41
    // times the light instead of twice as much.
    write("sunLight", mood->sun / raised, mood->shade);
    write("skyLight", mood->sky, mood->exposure * brighter);
    write("grassLight", mood->ground, mood->saturation);
    write("rimLight", mood->rim, mood->floodlights);
    materials::scene("standLight", mood->stands, mood->phones, site.blocks);
    write("hazeColour", mood->haze);
    write("grassLook", site.grass, site.wet);
    write("grassRim", site.rim, site.rimShare);
    const float height = roof.height > 0 ? roof.height : 0.01f;   // with none, all rays pass above it
    materials::scene("roof", roof.halfWidth, roof.halfLength, roof.corner, height);
    // Runs last, so that it finds this picture's light already written.
    if (afterLight) afterLight(share);
}

void Mood::onEnable() {
    // The static makes the hook once, however many moods are switched on later.
    static const bool lit = (Renderer::beforePicture(-5, light), true);
    (void)lit;
    std::erase(moods, this);
    moods.push_back(this);
}

void Mood::onDisable() { std::erase(moods, this); }

void RoofOpening::set(const RoofOpening& opening) { roof = opening; }
const RoofOpening& RoofOpening::now() { return roof; }

// Follows the ray from the grass up to the roof's height and measures how far outside the rounded
// opening it passes, negative within. toSun.y must be above 0.
float RoofOpening::sunOnGrass(Vec2 place, Vec3 toSun) const {
    constexpr float kSoft_m = 1.6f;
    // The corner's radius is added here and taken off again below, which rounds the rectangle's
    // corners by it.
    const float x = std::fabs(place.x + toSun.x / toSun.y * height) - halfWidth + corner,
                z = std::fabs(place.y + toSun.z / toSun.y * height) - halfLength + corner;
    const float outside = std::hypot(std::max(x, 0.f), std::max(z, 0.f)) + std::min(std::max(x, z), 0.f) - corner;
    // The edge itself gives 0.5; 1.6 m inside it is full sun, 1.6 m outside full shade. At 0.4 m
    // outside, 0.375 is smoothed to about 0.32.
    const float share = std::clamp(0.5f - outside / kSoft_m / 2, 0.f, 1.f);
    return share * share * (3 - 2 * share);
}

void Site::set(const Site& now) { site = now; }

void ExtraLight::onEnable() { brighter *= exposure; }
void ExtraLight::onDisable() { brighter /= exposure; }
