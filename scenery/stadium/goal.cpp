/*
 * Builds a goal out of tubes, four sheets of net and a dark patch of ground, and lets the net
 * swing when something hits it. GoalNet receives the contact and passes it to GoalModel::strike(),
 * which keeps the place, force and time of the blow. For each picture prepare() works out from
 * these how far the net is pushed now, and the net's vertex shader moves the threads around that
 * place. A broken goal is made of the same pieces, with every point sent through bent().
 */
#include "scenery/stadium/goal.hpp"

#include <OgreEntity.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreSubEntity.h>

#include <cmath>
#include <functional>

#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/shape.hpp"
#include "engine/scene/clock.hpp"
#include "engine/scene/exposed.hpp"

static auto goalExposed = Exposed<GoalModel>("GoalModel").FIELD(left).FIELD(right).FIELD(height).FIELD(broken);

static auto netExposed = Exposed<GoalNet>("GoalNet").FIELD(goal);

namespace {

constexpr float kPost = 0.07f;     // radius, as the ball feels it
// strike() and prepare() must fade by the same rate. After one second e^-2.6, about 7 percent of
// the swing, is left.
constexpr float kCalming = 2.6f;   // of a struck net, per second
// Metres behind the line, at the ground and at the bar: the back of the net slopes.
constexpr float kDeepBelow = 2.3f, kDeepAbove = 1.2f;
// The frame's shader tells posts from net bars by a red above 0.9, so the white must stay above
// that and the steel below.
constexpr Colour kWhite{0.97f, 0.97f, 0.97f, 0.12f}, kSteel{0.75f, 0.78f, 0.82f, 0.04f};

// From afar the frame is drawn thicker than it is, as the lines of the pitch are: seven pixels where 720 are a picture.
const char* const kFrameVertex = R"(
uniform mat4 projection;
out vec3 at, side;
out vec4 tint;
out vec2 uv;
void main() {
    vec3 place = (world * vertex).xyz;
    float pixelSpan = distance(place, eye) / (abs(projection[1][1]) * 360.0);
    bool front = colour.r > 0.9;   // else a bar of the net
    float thicker = clamp(pixelSpan * (front ? 3.5 : 1.4) - (front ? 0.07 : 0.025), 0.0, 0.06);
    gl_Position = worldViewProj * (vertex + vec4(normal * thicker, 0.0));
    at = place;
    side = mat3(world) * normal;
    tint = colour;
    uv = uv0.xy;
}
)";

// uv0: place on the net in metres; z: how freely it moves there; w: how torn it is.
const char* const kNetVertex = R"(
out vec3 at;
out vec2 uv;
out float torn;
void main() {
    vec4 place = vertex;
    vec3 gap = vertex.xyz - own.xyz;
    float swing = own.w * exp(-0.55 * dot(gap, gap)) + 0.02 * clock.w * sin(clock.x * 1.7 + vertex.x * 1.3 + vertex.y);
    place.xyz -= normal * (swing * uv0.z);
    gl_Position = worldViewProj * place;
    at = (world * place).xyz;
    uv = uv0.xy;
    torn = uv0.w;
}
)";
// Threads every 14 cm. Where they are thinner than a pixel, they become a veil of the same mean brightness.
const char* const kNetFragment = R"(
in vec3 at;
in vec2 uv;
in float torn;
void main() {
    vec2 mesh = abs(fract(uv / 0.14) - 0.5) * 0.14;
    vec2 seen = clamp(fwidth(uv), 0.001, 0.14);
    vec2 thick = min(0.007 + seen * 0.22, 0.019);   // from afar it would hardly show
    vec2 thread = clamp((min(mesh + seen * 0.5, thick) - max(mesh - seen * 0.5, -thick)) / seen, 0.0, 1.0);
    thread = mix(thread, vec2(0.2), smoothstep(0.05, 0.14, seen));
    float cover = 1.0 - (1.0 - thread.x) * (1.0 - thread.y);
    vec2 hole = texture(map0, uv * 0.21).rg;
    cover *= step(torn, hole.r + 0.35 * hole.g);
    pixel = shown(vec3(0.95) * lightOn(at, vec3(0.0, 1.0, 0.0)), at, cover * 0.9);
}
)";
// The shader's `own` holds the struck place and the swing. The push falls off with the square of
// the distance: 58 percent at 1 m, 11 percent at 2 m. Where the noise is below `torn`, threads
// vanish; at 0 the net is whole.
const materials::Look kNet{
    .name = "net",
    .vertex = kNetVertex,
    .fragment = kNetFragment,
    .textures = {"noise"},
    .blend = materials::Blend::Mixed,
    .twoSided = true};
// What net and frame keep from the ground behind the line: before it, white threads show.
const char* const kFloorFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    vec2 rim = smoothstep(vec2(0.0), vec2(0.05, 0.14), 0.5 - abs(uv - 0.5));
    pixel = vec4(0.01, 0.015, 0.03, 0.40 * rim.x * rim.y);
}
)";
const materials::Look kFloor{
    .name = "goal floor",
    .vertex = {},
    .fragment = kFloorFragment,
    .blend = materials::Blend::Mixed,
    .twoSided = true,
    .nearer = 4};
const materials::Look kFrame{
    .name = "goal frame",
    .vertex = kFrameVertex,
    .fragment = materials::kPlainFragment,
    .textures = {"white"},
    .casts = true};

using Bend = std::function<Vec3(Vec3)>;

/// A frame that something tore apart: the bar hangs broken, the posts lean away from each other.
Vec3 bent(Vec3 p) {
    // Every shift grows from zero at the ground, so the feet of the posts stay in place. At a
    // height of 2.7 m the bar sags most near x = 0.8, by about 1 m.
    const float up = p.y / 2.7f, aside = p.x / 4;
    p.x += (p.x > 0 ? 0.75f : -0.5f) * up * up + 0.12f * std::sin(p.y * 3.1f);
    p.y -= up * (0.95f * std::exp(-8 * (aside - 0.2f) * (aside - 0.2f)) + 0.25f * std::fabs(aside));
    p.z -= up * up * (0.7f + 0.35f * std::sin(p.x * 1.9f));
    return p;
}

void addTube(Shape& shape, Vec3 from, Vec3 to, float radius, Colour tint, const Bend& bend) {
    // A straight tube needs one piece; a bent one is cut into nine, each of them straight, to
    // follow the curve. Pieces share their bent ends, so no gaps open.
    const int parts = bend ? 9 : 1;
    for (int i = 0; i < parts; ++i) {
        const Vec3 a = mix(from, to, float(i) / float(parts)), b = mix(from, to, float(i + 1) / float(parts));
        if (bend) shape.tube(bend(a), bend(b), radius, 7, tint);
        else shape.tube(a, b, radius, 10, tint);
    }
}

/// One side of the net between four corners; it hangs fast where `fixed` names an edge (1 a-b, 2 b-c, 4 c-d, 8 d-a).
void addNet(Shape& shape, Vec3 a, Vec3 b, Vec3 c, Vec3 d, int columns, int rows, int fixed, const Bend& bend) {
    const Vec3 side = normalised(cross(b - a, d - a));
    // Opposite edges can differ in length, so their mean is used to keep the threads about 14 cm
    // apart.
    const float width = (distance(a, b) + distance(c, d)) / 2, tall = (distance(a, d) + distance(b, c)) / 2;
    for (int y = 0; y <= rows; ++y)
        for (int x = 0; x <= columns; ++x) {
            const float s = float(x) / float(columns), t = float(y) / float(rows);
            // The distance to the nearest fixed edge, as a share of the sheet: 0 on that edge. It
            // is multiplied by 4 below, so the net moves freely from a quarter of the way in: 0.1
            // gives 0.4, and 0.25 or more gives 1.
            const float free =
                std::min({fixed & 1 ? t : 1.f, fixed & 4 ? 1 - t : 1.f, fixed & 8 ? s : 1.f, fixed & 2 ? 1 - s : 1.f});
            const Vec3 at = mix(mix(a, b, s), mix(d, c, s), t);
            shape.corner(
                {bend ? bend(at) : at, side, {}, s * width, t * tall, std::min(free * 4, 1.f), bend ? 0.6f : 0.f});
            if (!x || !y) continue;
            const int i = shape.corners() - 1;
            // A row has columns + 1 corners, so the one below corner i is i - columns - 1. The
            // first row and column have nothing to join.
            shape.quad(i, i - 1, i - columns - 2, i - columns - 1);
        }
}

}   // namespace

void GoalModel::build(Ogre::SceneNode& node) {
    const Bend bend = broken ? Bend(bent) : Bend();
    // The centres of the tubes lie one radius outside, so that the inner faces stand exactly at
    // left, right and height.
    const float l = left - kPost, r = right + kPost, h = height + kPost;
    Shape frame, threads, floor;
    floor.face({l, 0.02f, -kDeepBelow - 0.1f}, {r, 0.02f, -kDeepBelow - 0.1f}, {r, 0.02f, 0}, {l, 0.02f, 0}, {});
    addTube(frame, {l, 0, 0}, {l, h, 0}, kPost, kWhite, bend);
    addTube(frame, {r, 0, 0}, {r, h, 0}, kPost, kWhite, bend);
    addTube(frame, {l - kPost, h, 0}, {r + kPost, h, 0}, kPost, kWhite, bend);
    for (const float x : {l, r}) {
        addTube(frame, {x, h, 0}, {x, h, -kDeepAbove}, 0.025f, kSteel, bend);
        addTube(frame, {x, h, -kDeepAbove}, {x, 0, -kDeepBelow}, 0.025f, kSteel, bend);
        addTube(frame, {x, 0.03f, 0}, {x, 0.03f, -kDeepBelow}, 0.025f, kSteel, bend);
    }
    addTube(frame, {l, 0.03f, -kDeepBelow}, {r, 0.03f, -kDeepBelow}, 0.025f, kSteel, bend);
    addTube(frame, {l, h, -kDeepAbove}, {r, h, -kDeepAbove}, 0.025f, kSteel, bend);

    const Vec3 top0{l, h, 0}, top1{r, h, 0}, up0{l, h, -kDeepAbove}, up1{r, h, -kDeepAbove};
    const Vec3 low0{l, 0, -kDeepBelow}, low1{r, 0, -kDeepBelow};
    // The back and the roof are left free along the edge where they meet; the two sides, with 15,
    // hang fast all round.
    addNet(threads, low0, low1, up1, up0, 24, 9, 1 | 2 | 8, bend);
    addNet(threads, up0, up1, top1, top0, 16, 4, 2 | 4 | 8, bend);
    addNet(threads, {l, 0, 0}, low0, up0, top0, 6, 7, 15, bend);
    addNet(threads, low1, {r, 0, 0}, top1, up1, 6, 7, 15, bend);

    const std::string name = text("goal ", left, " ", right, " ", height, " ", broken);
    show(node, frame, name, materials::make(kFrame));
    show(node, floor, name + " floor", materials::make(kFloor), 61);
    show(node, threads, name + " net", materials::make(kNet), 65, 1);
}

void GoalModel::strike(Vec3 place, float speed) {
    // Reaches its limit at about 21 m/s; harder shots push the net no further.
    const float push = std::min(speed * 0.045f, 0.95f);
    // A ball that slides down the net touches it again and again: only what moves it more takes over.
    if (push < push_ * std::exp(-float(Clock::now - since_) * kCalming)) return;
    // Kept in the goal's own space, because the shader compares it with vertices that aren't yet
    // placed in the world.
    struck_ = object().toOwn(place);
    speed_ = speed;
    push_ = push;
    since_ = Clock::now;
}

void GoalNet::onContactBegin(Object&, Vec3 point, Vec3 relativeVelocity) {
    // A net without a goal ignores the contact.
    if (goal) goal->strike(point, length(relativeVelocity));
}

void GoalModel::prepare(float share) {
    const float passed = float(Clock::now - since_) + Clock::delta * (share - 1);
    // A fading cosine with a period of about 0.7 s. The last factor lets it grow over the first
    // 1/14 s, so the net doesn't jump to its full depth at once.
    const float swing =
        push_ <= 0 ? 0 : push_ * std::exp(-passed * kCalming) * std::cos(passed * 9) * std::min(passed * 14, 1.f);
    const auto at = toOgre(struck_);
    for (unsigned short i = 0; i < node()->numAttachedObjects(); ++i)
        if (auto* entity = dynamic_cast<Ogre::Entity*>(node()->getAttachedObject(i)))
            entity->getSubEntity(0)->setCustomParameter(0, Ogre::Vector4(at.x, at.y, at.z, swing));
}
