/*
 * Draws the particle effects that effects.xml describes as lists of layers. The file is read once,
 * on first use. build() turns each layer into a mesh and a material, with birthplace, velocity and
 * random numbers fixed in the corners. From then on the vertex shader works out where a particle
 * is from its age alone, so prepare() only hands over times and, when it has changed, the thrown
 * picture. play() and stop() move two points in time and touch no particle. The sprites are
 * painted with cairo into one shared sheet.
 */
#include "engine/render/effect.hpp"

#include <OgreEntity.h>
#include <OgreSceneNode.h>
#include <OgreSubEntity.h>
#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <pugixml.hpp>

#include "engine/base/chance.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/shape.hpp"
#include "engine/render/textures.hpp"
#include "engine/scene/clock.hpp"
#include "engine/scene/exposed.hpp"

static auto effectExposed =
    Exposed<Effect>("Effect").FIELD(name).FIELD(loop).FIELD(delay).FIELD(size).FIELD(tint).FIELD(picture);

namespace {

/// Particles of one kind. Each flies off from a place in the box, within `spread` degrees of `way`.
struct Layer {
    std::string sprite = "dot";
    int count = 40;
    float after = 0, during = 0;   ///< s until the first one, and over which they come; 0: all at once
    // Life, in seconds, and speed hold the lowest and the highest value, and each particle draws
    // its own in between; size instead runs from the first to the second during a life.
    Vec2 life{0.6f, 1}, speed{1, 2}, size{0.2f, 0.2f};   ///< size: at the beginning and at the end, in m
    Vec3 box, way{0, 1, 0};
    float spread = 180, gravity = 0, drag = 0, spin = 0, stretch = 0;   ///< stretch: m along the way per m/s
    float flutter = 0;                                                  ///< turns over while it falls, as paper does
    Vec3 from{1, 1, 1}, to{1, 1, 1};   ///< colour of light at the beginning and at the end
    float mixed = 0;                   ///< 0 shines, 1 covers what is behind
    float fadeIn = 0.05f, strength = 1;
    Vec3 at;                      ///< the middle of the box
    float hollow = 0;             ///< degrees round `way` in which none flies: 90 with a spread of 90 is a disc
    float radius = 0;             ///< m that each has flown when it is born
    float orbit = 0, whirl = 0;   ///< radians a second: round `way`; round its own middle, all alike
    float tall = 1;               ///< height by width
    float lying = 0;              ///< 1: flat as the grass, instead of facing the camera
    float even = 0;               ///< 1: its few make a shape: all of one size, and no weak machine drops any
    float facing = 0;             ///< 1: shines forwards only, and is not seen from behind
    float colours = 0;            ///< 1: each has a bright colour of its own
    float onFilm = 0;             ///< 1: wherever the camera looks, it is there in the picture; `at` goes from the
                                  ///< picture's middle, and m are halves of its height
};

constexpr const char* kSprites[] = {
    "dot",   "spark", "streak", "paper", "smoke",  "flame",  "star",    "heart", "drop",
    "stone", "ring",  "leaf",   "bolt",  "flash",  "coin",   "puff",    "swirl", "blades",
    "claws", "bomb",  "cracks", "beam",  "bubble", "tongue", "crescent"};
// The 25 names above just fill the 5 by 5 sheet, and a name's place in the list is its place in
// the sheet. One more name needs a longer row.
constexpr int kSpritesInRow = 5, kSprite_px = 128;

constexpr std::string_view kOwnPicture = "picture";   // what the effect throws instead

// A missing attribute leaves the value as it was, which is how the defaults in Layer come through.
// One that cannot be parsed is logged, and reading goes on.
template <class T>
void read(const pugi::xml_node& node, const char* name, T& to) {
    const auto given = node.attribute(name);
    if (given && !exposed::parse(std::string_view(given.value()), to))
        logLine("effects.xml: ", name, "=\"", given.value(), "\" is not understood");
}

Layer readLayer(const pugi::xml_node& node) {
    Layer l;
    read(node, "sprite", l.sprite), read(node, "count", l.count), read(node, "after", l.after),
        read(node, "during", l.during);
    read(node, "life", l.life), read(node, "speed", l.speed), read(node, "size", l.size), read(node, "box", l.box);
    read(node, "way", l.way), read(node, "spread", l.spread), read(node, "gravity", l.gravity),
        read(node, "drag", l.drag);
    read(node, "spin", l.spin), read(node, "stretch", l.stretch), read(node, "flutter", l.flutter),
        read(node, "from", l.from);
    // Between reading `from` and reading `to`: a layer that gives only `from` then keeps that
    // colour for its whole life, instead of turning white.
    l.to = l.from;
    read(node, "to", l.to), read(node, "mixed", l.mixed), read(node, "fadeIn", l.fadeIn),
        read(node, "strength", l.strength);
    read(node, "colours", l.colours), read(node, "at", l.at), read(node, "hollow", l.hollow);
    read(node, "radius", l.radius), read(node, "orbit", l.orbit), read(node, "whirl", l.whirl);
    read(node, "tall", l.tall), read(node, "lying", l.lying), read(node, "even", l.even);
    read(node, "facing", l.facing), read(node, "onFilm", l.onFilm);
    return l;
}

// Rows of the same name join their layers into one list, in the order of the file. An effect
// without any layer gets no entry, so layersOf() does not know it.
const std::map<std::string, std::vector<Layer>>& effects() {
    static const auto all = [] {
        std::map<std::string, std::vector<Layer>> table;
        pugi::xml_document file;
        const auto result = file.load_file(text(Folders::assets(), "/effects.xml").c_str());
        check(bool(result), "effects.xml: ", result.description());
        for (const auto& row : file.document_element().children("effect"))
            for (const auto& layer : row.children("layer"))
                table[row.attribute("name").value()].push_back(readLayer(layer));
        return table;
    }();
    return all;
}

// The reference stays valid, as the table does not change once it is made.
const std::vector<Layer>& layersOf(const std::string& effect) {
    const auto found = effects().find(effect);
    check(found != effects().end(), "effects.xml has no effect \"", effect, "\"");
    return found->second;
}

// Read when an effect is built, so a change does not reach materials that are already set. The
// shader compares it with a number made from the particle's random red: the same particles drop
// out each time.
float particlesShown = 1;

// vertex: where it is born; normal: how it flies off; colour: random numbers, a: when it is born; uv0: corner, life,
// size.
const char* const kVertex = R"(
uniform vec4 flight;   // cycle of loops, drag, gravity, flutter
uniform vec4 body;     // size at the beginning and the end, stretch, spin
uniform vec4 birth;    // after, during, share of particles, tint by chance
uniform vec4 orbit;    // axis, radians a second
uniform vec4 stance;   // lying, tall, whirl, facing
uniform mat4 worldView, projection;
out vec2 uv;
flat out vec4 chance;
uniform vec4 flatter;   // x: the share by which a thrown picture is less high than wide; y: it stands on the film
out float age;
void main() {
    float life = uv0.z, born = birth.x + colour.a * birth.y, now = own.x;
    float cycle = flight.x;
    if (cycle > 0.0) born += floor(max(now - born, 0.0) / cycle) * cycle;
    float lived = now - born;
    bool seen = lived >= 0.0 && lived < life && born < own.y && fract(colour.r * 7.31) < birth.z;
    age = lived / life;
    float way = flight.y > 0.0 ? (1.0 - exp(-flight.y * lived)) / flight.y : lived;
    vec3 speed = normal * exp(-flight.y * lived) - vec3(0.0, flight.z * lived, 0.0);
    vec3 place = vertex.xyz + normal * way - vec3(0.0, 0.5 * flight.z * lived * lived, 0.0);
    place.xz += flight.w * 0.5 * vec2(sin(lived * 2.1 + colour.g * 6.28), cos(lived * 1.7 + colour.b * 6.28));
    vec3 onAxis = orbit.xyz * dot(orbit.xyz, place);
    place = onAxis + (place - onAxis) * cos(orbit.w * lived) + cross(orbit.xyz, place) * sin(orbit.w * lived);
    float size = mix(body.x, body.y, sqrt(clamp(age, 0.0, 1.0))) * uv0.w * own.z;
    vec4 middle = worldView * vec4(place * own.z, 1.0);
    vec3 above = normalize(mat3(worldView)[1]);
    bool risen = eye.y + dot(above, middle.xyz) > -0.05 - 0.5 * size;
    vec3 along = mat3(worldView) * speed;
    seen = seen && (stance.w == 0.0 || dot(mat3(worldView) * vec3(0.0, 0.0, -1.0), middle.xyz) < 0.0);
    vec2 corner = uv0.xy;
    float turned = body.w * (colour.g - 0.5) * 2.0 * lived + colour.b * 6.28 * step(0.001, abs(body.w) + flight.w);
    turned += stance.z * now;
    vec2 x = vec2(cos(turned), sin(turned)) * size, y = vec2(-x.y, x.x) * stance.y;
    y *= flight.w > 0.0 ? cos(lived * (6.0 + 5.0 * colour.r) + colour.g * 6.28) : 1.0;
    y *= 1.0 - flatter.x;
    if (body.z > 0.0) {
        vec2 way2 = along.xy / max(length(along.xy), 0.001);
        x = way2 * (size + body.z * length(along.xy));
        y = vec2(-way2.y, way2.x) * size;
    }
    vec2 aside = corner.x * x + corner.y * y;
    middle.xyz += stance.x > 0.0 ? mat3(worldView) * vec3(aside.x, 0.0, aside.y) : vec3(aside, 0.0);
    gl_Position = seen ? projection * middle : vec4(0.0, 0.0, 2.0, 1.0);
    // The grass would cut a glow off in a straight line: what would lie below it comes nearer, on the same ray.
    float height = eye.y + dot(above, middle.xyz);
    if (seen && risen && height < 0.04 && eye.y > 0.5) {
        vec4 onGrass = projection * vec4(middle.xyz * ((eye.y - 0.04) / (eye.y - height)), 1.0);
        gl_Position = onGrass * (gl_Position.w / onGrass.w);
    }
    if (seen && flatter.y > 0.0) {
        vec2 upright = vec2(projection[0][0], projection[1][1]) / abs(projection[1][1]);
        gl_Position = vec4((vertex.xy + aside) * upright, -0.99, 1.0);
    }
    uv = corner * vec2(0.5, -0.5) + 0.5;
    chance = colour;
}
)";
// sprite.z is below 1 only for a sprite from the sheet: those vary in brightness from particle to
// particle, while a thrown picture keeps its own. The clamp on uv keeps a sprite from taking in
// the edge of its neighbour. Towards the end of its life a particle fades during the last 1 / 2.2,
// about 45 percent; on film only during the last thirtieth.
const char* const kFragment = R"(
uniform vec4 fromColour, toColour;   // w: fade in, strength
uniform vec4 sprite;                 // place in the atlas, its share of it, colours by chance
uniform vec4 flatter;
in vec2 uv;
flat in vec4 chance;
in float age;
void main() {
    vec4 picture = texture(map0, (clamp(uv, 0.01, 0.99) + sprite.xy) * sprite.z);
    vec3 bright = clamp(abs(fract(chance.b * 1.7 + vec3(0.0, 0.667, 0.333)) * 6.0 - 3.0) - 1.0, 0.0, 1.0);
    vec3 colour = mix(fromColour.rgb, toColour.rgb, age) * mix(vec3(1.0), bright * 0.9 + 0.1, sprite.w);
    colour *= (sprite.z < 1.0 ? 0.62 + 0.55 * chance.g : 1.0) * paint.rgb * picture.rgb;   // words keep their own
    float goes = flatter.y > 0.0 ? 30.0 : 2.2;
    float seen = min(age / max(fromColour.w, 0.001), 1.0) * min((1.0 - age) * goes, 1.0) * toColour.w * picture.a;
#ifdef CARD
    if (flatter.y > 0.0) colour = lightOf(colour);
#endif
    pixel = vec4(min(colour, vec3(1.0)), seen);
}
)";
// Shares both shaders with kCovering and differs in how it blends: added light comes out the same
// in whatever order the particles are drawn.
const materials::Look kShining{
    .name = "particles that shine",
    .vertex = kVertex,
    .fragment = kFragment,
    .textures = {"sprites"},
    .blend = materials::Blend::Added,
    .twoSided = true,
    .clamped = true};
const materials::Look kCovering{
    .name = "particles that cover",
    .vertex = kVertex,
    .fragment = kFragment,
    .textures = {"sprites"},
    .blend = materials::Blend::Mixed,
    .twoSided = true,
    .clamped = true};

/// A way between `hollow` and `spread` degrees from the given one, evenly spread.
Vec3 someWay(Vec3 way, float hollow, float spread, Chance& random) {
    // Drawing the cosine evenly, not the angle, spreads the ways evenly over the sphere; an even
    // angle would crowd them round the axis. Hollow 0 and spread 180 give -1 to 1, the whole
    // sphere; 90 and 90 give 0, a flat disc. Spread stops at 180, since beyond it the cosine would
    // rise again. The max keeps rounding from putting a negative number under the root.
    const float up = random.real(std::cos(std::min(spread, 180.f) * kDegree), std::cos(hollow * kDegree)),
                aside = std::sqrt(std::max(1 - up * up, 0.f));
    const float turn = random.real(0, 360) * kDegree;
    // a and b span the plane across the axis. The helper vector changes for a steep axis, because
    // the cross product of two nearly parallel vectors is too short to normalise.
    const Vec3 axis = normalised(way),
               a = normalised(cross(std::fabs(axis.y) > 0.9f ? Vec3{1, 0, 0} : Vec3{0, 1, 0}, axis)),
               b = cross(axis, a);
    return axis * up + (a * std::cos(turn) + b * std::sin(turn)) * aside;
}

// Makes four corners for each particle, all at its birthplace; only the shader pulls them apart,
// by their uv. The order of the random draws matters: build() starts from a fixed seed, so one
// draw more or less changes every particle after it.
Shape particles(const Layer& layer, Chance& random) {
    Shape shape;
    for (int i = 0; i < layer.count; ++i) {
        const Vec3 inBox{
            random.real(-1, 1) * layer.box.x, random.real(-1, 1) * layer.box.y, random.real(-1, 1) * layer.box.z};
        const Vec3 way = someWay(layer.way, layer.hollow, layer.spread, random);
        const Vec3 born = layer.at + inBox + way * layer.radius,
                   speed = way * random.real(layer.speed.x, layer.speed.y);
        // Red decides who is dropped on a small share, green and blue vary spin, brightness and
        // colour. Alpha is no chance but the turn to be born, in even steps: 4 particles get
        // 0.125, 0.375, 0.625 and 0.875, so with `during` at 2 s they come 0.25, 0.75, 1.25 and
        // 1.75 s after the first moment.
        const Colour numbers{
            random.real(0, 1), random.real(0, 1), random.real(0, 1), (float(i) + 0.5f) / float(layer.count)};
        // The size is drawn for even layers too, though they then use 1.
        const float life = random.real(layer.life.x, layer.life.y), size = random.real(0.7f, 1.3f);
        int corners[4], n = 0;
        for (const Vec2 c : {Vec2{-1, -1}, {1, -1}, {1, 1}, {-1, 1}})
            corners[n++] = shape.corner({born, speed, numbers, c.x, c.y, life, layer.even > 0 ? 1 : size});
        shape.quad(corners[0], corners[1], corners[2], corners[3]);
    }
    return shape;
}

// Sets what depends on the layer alone; build() adds what depends on the effect as well: loop,
// tint and the share of particles.
Ogre::MaterialPtr materialOf(const Layer& layer, const std::string& name) {
    auto material = materials::variant(layer.mixed > 0 ? kCovering : kShining, name);
    if (layer.sprite == kOwnPicture) {
        // The whole texture from its corner, at a share of 1, which also tells the fragment shader
        // that this is no sprite from the sheet.
        materials::set(material, "sprite", 0, 0, 1, 0);
    } else {
        // A name that is not found gives the length of the list, which the check below refuses.
        const auto number =
            std::find_if(std::begin(kSprites), std::end(kSprites), [&](const char* s) { return layer.sprite == s; }) -
            std::begin(kSprites);
        check(number < std::ssize(kSprites), "effects.xml: there is no sprite \"", layer.sprite, "\"");
        // Column, row and share of the sheet: "star" is number 6, so column 1 and row 1, and at a
        // share of 0.2 it takes up 0.2 to 0.4 both ways.
        materials::set(material, "sprite", float(number % kSpritesInRow), float(number / kSpritesInRow),
                       1.f / kSpritesInRow, layer.colours);
    }
    materials::set(material, "body", layer.size.x, layer.size.y, layer.stretch, layer.spin);
    const Vec3 axis = normalised(layer.way);
    // The shader's rotation holds only for an axis of length 1, hence the normalised way.
    materials::set(material, "orbit", axis.x, axis.y, -axis.z, layer.orbit);
    materials::set(material, "stance", layer.lying, layer.tall, layer.whirl, layer.facing);
    materials::set(material, "fromColour", layer.from.x, layer.from.y, layer.from.z, layer.fadeIn);
    materials::set(material, "toColour", layer.to.x, layer.to.y, layer.to.z, layer.strength);
    return material;
}

// ---- sprites: small pictures, white where they take the layer's colour

struct Brush {
    // Borrowed, not owned. The shapes below are laid out for a square of 128 px with its middle at
    // 64, 64.
    cairo_t* c;
    // Full strength out to `hard`, a share of the radius, then fading to nothing at the rim: the
    // dot, with 60 and 0.12, is solid for about 7 px. It leaves its own gradient as the source, so
    // ink() is needed before the next plain fill.
    void soft(double x, double y, double radius, double hard, double alpha = 1, double grey = 1) const {
        auto* fill = cairo_pattern_create_radial(x, y, 0, x, y, radius);
        cairo_pattern_add_color_stop_rgba(fill, 0, grey, grey, grey, alpha);
        cairo_pattern_add_color_stop_rgba(fill, hard, grey, grey, grey, alpha);
        cairo_pattern_add_color_stop_rgba(fill, 1, grey, grey, grey, 0);
        cairo_set_source(c, fill);
        cairo_arc(c, x, y, radius, 0, 2 * M_PI);
        cairo_fill(c);
        cairo_pattern_destroy(fill);
    }
    /// How strong it is at each share of the way outwards.
    void halo(std::initializer_list<std::pair<double, double>> stops) const {
        // Paints everything within the clip, and cairo carries the last stop on beyond the radius:
        // the stops must end at alpha 0, or the corners of the square would fill too.
        auto* fill = cairo_pattern_create_radial(64, 64, 0, 64, 64, 62);
        for (const auto& [far, alpha] : stops) cairo_pattern_add_color_stop_rgba(fill, far, 1, 1, 1, alpha);
        cairo_set_source(c, fill), cairo_paint(c), cairo_pattern_destroy(fill);
    }
    // Only lays the path; the caller fills it. The first line_to starts the path, as there is no
    // current point yet.
    void star(int points, double outer, double inner) const {
        for (int i = 0; i < points * 2; ++i) starCorner(i, points, outer, inner);
        cairo_close_path(c);
    }
    void starCorner(int i, int points, double outer, double inner) const {
        // Even corners are tips and odd ones notches. The quarter turn taken off puts the first
        // tip at the top, since y runs downwards; with 5 points the corners are 36 degrees apart.
        const double angle = i * M_PI / points - M_PI / 2, r = i % 2 ? inner : outer;
        cairo_line_to(c, 64 + r * std::cos(angle), 64 + r * std::sin(angle));
    }
    /// As if cut from metal: each ray has a bright and a dark side.
    void cutStar(int points, double outer, double inner) const {
        // First the whole star in grey, then over it the white half of each ray: a triangle from
        // the middle to the tip and on to the next notch.
        star(points, outer, inner), ink(0.72), cairo_fill(c);
        ink();
        for (int i = 0; i < points * 2; i += 2) {
            cairo_move_to(c, 64, 64), starCorner(i, points, outer, inner), starCorner(i + 1, points, outer, inner);
            cairo_fill(c);
        }
    }
    void clouds(int count, double radius, double alpha, uint64_t seed) const {
        // A generator of its own with a fixed seed, so the same sprite comes out the same at every
        // start.
        Chance random(seed);
        for (int i = 0; i < count; ++i) {
            const double angle = random.real(0, 360) * kDegree, far = random.real(0, 34),
                         r = radius * random.real(0.6f, 1.1f);
            soft(64 + far * std::cos(angle), 64 + far * std::sin(angle), r, 0.1, alpha, random.real(0.45f, 1));
        }
    }
    /// Curved blades round the middle, as of a windmill.
    void blades(int count, double wide) const {
        // With the middle at the origin the turns add up, so each blade is drawn by the same
        // numbers: 4 blades stand 90 degrees apart. The restore takes both the turns and the shift
        // back.
        cairo_save(c), cairo_translate(c, 64, 64);
        for (int i = 0; i < count; ++i) {
            cairo_rotate(c, 2 * M_PI / count);
            cairo_move_to(c, 0, 0), cairo_curve_to(c, 20, -wide, 48, -wide, 58, 16);
            cairo_curve_to(c, 42, -wide / 3, 24, -2, 0, wide / 2), cairo_fill(c);
        }
        cairo_restore(c);
    }
    void ink(double grey = 1, double alpha = 1) const { cairo_set_source_rgba(c, grey, grey, grey, alpha); }
};

// Runs for every name in the list, as drawEmblemSprite() does; a name that one does not know
// leaves its square untouched there. A name known to neither would stay an empty sprite without
// any message.
void drawSprite(const Brush& b, const std::string& name) {
    auto* c = b.c;
    b.ink();
    if (name == "dot") b.soft(64, 64, 60, 0.12);
    if (name == "spark") {
        b.soft(64, 64, 34, 0.2);
        b.ink(1, 0.9), b.star(4, 62, 5), cairo_fill(c);
    }
    if (name == "streak") {
        // Flattens the soft dot to about a third of its height. The shift brings it back to the
        // middle: (64 + 124) * 0.34 is about 64.
        cairo_scale(c, 1, 0.34), cairo_translate(c, 0, 124);
        b.soft(64, 64, 62, 0.1);
    }
    if (name == "paper") cairo_rectangle(c, 14, 34, 100, 60), cairo_fill(c);
    if (name == "smoke") b.clouds(26, 30, 0.32, 3);
    if (name == "puff") b.clouds(16, 28, 0.95, 8);
    if (name == "flame") b.clouds(30, 25, 0.42, 5), b.soft(64, 64, 44, 0.1, 0.35);
    if (name == "star") b.cutStar(5, 60, 27);
    if (name == "heart") {
        cairo_move_to(c, 64, 114);
        cairo_curve_to(c, 4, 70, 6, 16, 38, 16), cairo_curve_to(c, 52, 16, 62, 26, 64, 38);
        cairo_curve_to(c, 66, 26, 76, 16, 90, 16), cairo_curve_to(c, 122, 16, 124, 70, 64, 114);
        cairo_fill(c);
    }
    if (name == "drop") {
        b.ink(1, 0.85), cairo_move_to(c, 64, 8), cairo_curve_to(c, 74, 44, 98, 62, 98, 86),
            cairo_arc(c, 64, 86, 34, 0, M_PI);
        cairo_curve_to(c, 30, 62, 54, 44, 64, 8), cairo_fill(c);
    }
    if (name == "stone") {
        b.ink(0.55), cairo_move_to(c, 16, 76), cairo_line_to(c, 34, 28), cairo_line_to(c, 78, 16),
            cairo_line_to(c, 114, 54);
        cairo_line_to(c, 98, 104), cairo_line_to(c, 44, 112), cairo_fill(c);
        b.ink(1), cairo_move_to(c, 34, 28), cairo_line_to(c, 78, 16), cairo_line_to(c, 92, 44),
            cairo_line_to(c, 50, 60), cairo_fill(c);
    }
    if (name == "ring") b.halo({{0.55, 0}, {0.78, 0.22}, {0.86, 1}, {0.90, 0.5}, {1, 0}});
    if (name == "leaf")
        cairo_move_to(c, 10, 64), cairo_curve_to(c, 40, 10, 90, 20, 118, 64),
            cairo_curve_to(c, 90, 108, 40, 118, 10, 64), cairo_fill(c);
    if (name == "bolt") {
        // Two passes over the same lines: a wide faint one for the glow, then a thin one at full
        // strength on top.
        for (const double wide : {11., 3.5}) {
            b.ink(1, wide > 10 ? 0.22 : 1), cairo_set_line_width(c, wide),
                cairo_set_line_join(c, CAIRO_LINE_JOIN_ROUND);
            // The stroke before has emptied the path, so the first of these points only starts the
            // line.
            for (const auto& [x, y] : {std::pair{58, 3}, {70, 22}, {57, 35}, {72, 55}, {50, 72}, {66, 90}, {55, 125}})
                cairo_line_to(c, x, y);
            cairo_stroke(c);
            cairo_move_to(c, 72, 55), cairo_line_to(c, 88, 68), cairo_line_to(c, 84, 84), cairo_line_to(c, 98, 100);
            cairo_move_to(c, 57, 35), cairo_line_to(c, 40, 46), cairo_line_to(c, 34, 62), cairo_stroke(c);
        }
    }
    if (name == "flash") b.soft(64, 64, 62, 0.02), b.ink(1, 0.7), b.star(12, 62, 16), cairo_fill(c);
    if (name == "coin") {
        b.ink(0.8), cairo_arc(c, 64, 64, 56, 0, 2 * M_PI), cairo_fill(c);
        b.ink(), cairo_arc(c, 64, 64, 42, 0, 2 * M_PI), cairo_fill(c), b.ink(0.75), b.star(5, 30, 13), cairo_fill(c);
    }
}

/// Those that give a bought effect its face.
void drawEmblemSprite(const Brush& b, const std::string& name) {
    auto* c = b.c;
    b.ink();
    if (name == "swirl") b.blades(7, 16), b.soft(64, 64, 40, 0.4);
    if (name == "blades") b.blades(4, 30);
    if (name == "claws")
        for (const double x : {-26., 0., 26.}) {
            cairo_move_to(c, 82 + x, 6), cairo_curve_to(c, 86 + x, 50, 72 + x, 90, 40 + x, 122);
            cairo_curve_to(c, 58 + x, 84, 70 + x, 50, 82 + x, 6), cairo_fill(c);
        }
    if (name == "bomb") {
        b.ink(0.1), cairo_arc(c, 64, 74, 44, 0, 2 * M_PI), cairo_fill(c);
        cairo_rectangle(c, 52, 20, 24, 16), cairo_fill(c);
        b.soft(48, 58, 18, 0.2, 0.8), b.soft(64, 14, 13, 0.6);
    }
    if (name == "cracks") {
        // Seeded, so that the cracks keep their shape.
        Chance random(6);
        for (int i = 0; i < 9; ++i)
            for (double far = 0, x = 64, y = 64; far < 55;) {
                // The nine cracks stand 0.7 radians, about 40 degrees, apart. Each goes outwards
                // in five pieces of 12 px that bend a little, and thins from 7 px to under 2. A
                // piece starts where the last one ended, so x and y must be kept from round to
                // round.
                const double angle = i * 0.7 + random.real(-0.22f, 0.22f);
                cairo_set_line_width(c, 7 - far / 9), cairo_move_to(c, x, y), far += 12;
                cairo_line_to(c, x = 64 + far * std::cos(angle), y = 64 + far * std::sin(angle)), cairo_stroke(c);
            }
    }
    // Halving the width halves x as well, so the middle is given as 128 to land on 64.
    if (name == "beam") cairo_scale(c, 0.5, 1), b.soft(128, 64, 62, 0.45);
    if (name == "bubble") b.halo({{0, 0.08}, {0.7, 0.25}, {0.93, 1}, {1, 0}});
    // Nine soft dots from x 40 to 120, shrinking from a radius of 38 to 6, so the tip still ends
    // inside the square.
    if (name == "tongue")   // its tip lies where a stretched particle flies
        for (int i = 0; i < 9; ++i) b.soft(40 + i * 10, 64 + 7 * std::sin(i * 0.9), 38 - i * 4, 0.3, 0.55);
    if (name == "crescent") {
        // The inner arc runs backwards, so that the two join into one outline and only the sickle
        // between them is filled.
        cairo_arc(c, 64, 64, 60, -2.2, 1.2), cairo_arc_negative(c, 52, 68, 56, 0.95, -1.95), cairo_fill(c);
    }
}

const textures::Painting sprites("sprites", [](const std::string&) {
    return textures::drawn(kSpritesInRow * kSprite_px, kSpritesInRow * kSprite_px, [](cairo_t* cairo) {
        // The clip keeps a sprite out of its neighbours' squares. Save and restore go round each
        // one because the drawing functions leave their scaling and line widths behind.
        for (int i = 0; i < std::ssize(kSprites); ++i) {
            cairo_save(cairo);
            cairo_translate(cairo, i % kSpritesInRow * kSprite_px, i / kSpritesInRow * kSprite_px);
            cairo_rectangle(cairo, 0, 0, kSprite_px, kSprite_px);
            cairo_clip(cairo);
            drawSprite({cairo}, kSprites[i]);
            drawEmblemSprite({cairo}, kSprites[i]);
            cairo_restore(cairo);
        }
    });
});

// The last particle is born after both waits, and may then live for the longest life: 0.5, 1 and 2
// s make 3.5 s.
float lengthOf(const Layer& layer) { return layer.after + layer.during + layer.life.y; }

}   // namespace

std::vector<std::string> effectNames() {
    std::vector<std::string> names;
    for (const auto& [name, layers] : effects()) names.push_back(name);
    return names;
}

void particleShare(float share) { particlesShown = share; }

void warmUpEffects() {
    materials::make(kShining);
    materials::make(kCovering);
}

// prepare() must step back by the delta of the same clock, or the effect would jerk.
double Effect::now() const { return realTime ? Clock::real : Clock::now; }

// With a delay the start lies ahead, and until then the shader gets a negative time and shows
// nothing. The end is put far off, so it cuts no birth short before stop() is called.
void Effect::play() {
    started_ = now() + delay;
    stopped_ = loop ? 1e9 : now() + 1e6;
}

// Only forbids later births: the shader still shows whatever was born before this moment until its
// life is over.
void Effect::stop() { stopped_ = now(); }

// A loop counts as playing until its longest-lived particles have died after stop(); a single run
// goes by its start and its longest layer, whether stopped or not.
bool Effect::playing() const {
    if (!active()) return false;
    float longest = 0, lives = 0;
    for (const Layer& layer : layersOf(name))
        longest = std::max(longest, lengthOf(layer)), lives = std::max(lives, layer.life.y);
    return loop ? now() < stopped_ + lives : now() < started_ + longest;
}

void Effect::onEnable() {
    Drawable::onEnable();
    play();
}

void Effect::build(Ogre::SceneNode& node) {
    // A fixed seed: an effect looks the same each time it is built.
    Chance random(41);
    int number = 0;
    // The new materials have not been given the picture yet; forgetting it makes prepare() set it
    // again.
    thrown_.clear();
    for (const Layer& layer : layersOf(name)) {
        // The name carries what sets one material apart from another: effect, layer, tint and
        // loop, and the object's path where a picture of its own is thrown. Size is missing
        // because prepare() hands it over for each entity.
        const std::string id = text("effect ", name, " ", number++, " ", tint.x, " ", tint.y, " ", tint.z,
                                    loop ? " loop" : "", layer.sprite == kOwnPicture ? object().path() : "");
        auto material = materialOf(layer, id);
        // A loop brings each particle again once it is gone.
        materials::set(material, "flight", loop ? std::max(layer.during, layer.life.y) : 0, layer.drag, layer.gravity,
                       layer.flutter);
        // A loop spreads its births over the whole cycle, not over `during`, so that the stream
        // has no gaps. The cycle is never shorter than the longest life, else a particle would
        // jump to its next birth before it had faded. With `during` at 0 and lives of up to 2 s,
        // one with alpha 0.25 is born at 0.5, 2.5 and 4.5 s.
        materials::set(material, "birth", layer.after, loop ? std::max(layer.during, layer.life.y) : layer.during,
                       layer.even > 0 ? 1 : particlesShown);
        materials::set(material, "paint", tint.x, tint.y, tint.z);
        // The farthest that flight and fall can take a particle: speed 2 for 1 s with gravity 4
        // makes 2 + 2 = 4 m at size 1. Drag is left out, as it only shortens the way.
        const float reach =
            (layer.speed.y * layer.life.y + std::fabs(layer.gravity) * layer.life.y * layer.life.y / 2) * size;
        constexpr float kInAnyPicture_m = 500;
        // Being on film is asked first, so such a layer gets its number and its wide reach whether
        // it shines or covers. Its place in the picture does not depend on the node.
        show(node, particles(layer, random), id, material,
             layer.onFilm > 0  ? 71
             : layer.mixed > 0 ? 69
                               : 70,
             layer.onFilm > 0 ? kInAnyPicture_m : reach + (length(layer.at) + layer.radius + layer.size.y) * size + 4);
    }
}

void Effect::prepare(float share) {
    // The picture lies between the last two steps: with a delta of 0.02 s and a share of 0.25 it
    // shows the moment 0.015 s before now.
    const double shown = now() - (realTime ? Clock::realDelta : Clock::delta) * (1 - share);
    // The difference is taken in double and only then narrowed, so that a long-running clock does
    // not make the motion coarse. Given per entity, it lets effects that share a material run at
    // different times.
    const Ogre::Vector4 time(float(shown - started_), float(stopped_ - started_), size, 0);
    for (auto* thing : node()->getAttachedObjects())
        static_cast<Ogre::Entity*>(thing)->getSubEntity(0)->setCustomParameter(0, time);
    if (picture == thrown_) return;
    size_t number = 0;
    for (const Layer& layer : layersOf(name)) {
        // Counts on the entities hanging in the order of the layers, as build() made them. The
        // number must therefore go up before a layer is passed over.
        auto* thing = static_cast<Ogre::Entity*>(node()->getAttachedObject(static_cast<unsigned short>(number++)));
        if (layer.sprite != kOwnPicture) continue;
        const auto& material = thing->getSubEntity(0)->getMaterial();
        const auto texture = textures::get(picture);
        materials::picture(material, picture);
        // The share by which the quad gets lower: a picture of 512 by 128 gives 0.75, which leaves
        // a quarter of the height. One higher than wide gives a negative share and a taller quad.
        materials::set(material, "flatter", 1 - float(texture->getHeight()) / float(texture->getWidth()), layer.onFilm);
    }
    thrown_ = picture;
}
