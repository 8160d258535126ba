/*
 * Builds a prop's mesh from boxes, tubes, beams and single faces and hangs it on the scene node it
 * is given. Prop::build looks its kind up in a table, lets that row's function fill an empty Shape
 * in the prop's tint, and makes an entity of the finished shape. A new kind needs a function and a
 * row; a kind without a row ends in fail.
 */
#include "engine/render/prop.hpp"

#include <OgreEntity.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>

#include <cmath>

#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/shape.hpp"
#include "engine/scene/exposed.hpp"

static auto propExposed = Exposed<Prop>("Prop").field("kind", &Prop::kind).field("tint", &Prop::tint);

namespace {

constexpr Colour kDark{0.14f, 0.15f, 0.2f, 0}, kMetal{0.72f, 0.75f, 0.8f, 0}, kWhite{0.95f, 0.95f, 0.95f, 0};
Colour lighter(Colour c, float by) { return mix(c, {1, 1, 1, c.a}, by); }

void cornerFlag(Shape& shape, Colour tint) {
    shape.tube({0, 0, 0}, {0, 1.5f, 0}, 0.022f, 6, {1, 0.85f, 0.2f, 0});
    constexpr int kParts = 6;   // the cloth hangs in a soft wave
    for (int i = 0; i < kParts; ++i) {
        // A corner of the cloth, with `s` running from 0 at the pole to 1 at the free end. The
        // swing is multiplied by `s`, so the cloth stays fixed at the pole, while the free end
        // hangs 0.09 lower.
        const auto at = [&](int part, float y) {
            const float s = float(part) / kParts;
            return Vec3{0.06f * std::sin(s * 7) * s, y - 0.09f * s, 0.02f + 0.46f * s};
        };
        const Colour shade = i % 2 ? tint : lighter(tint, 0.12f);
        shape.face(at(i, 1.14f), at(i + 1, 1.14f), at(i + 1, 1.48f), at(i, 1.48f), shade);
    }
}

/// Ten seats under a curved shelter; it faces forward.
void bench(Shape& shape, Colour tint) {
    constexpr float kHalf = 4.5f;
    shape.box({-kHalf, 0, -0.7f}, {kHalf, 0.12f, 0.7f}, kDark);
    for (int i = 0; i < 10; ++i) {
        const float x = -kHalf + 0.45f + float(i) * 0.9f;
        shape.box({x - 0.3f, 0.42f, -0.35f}, {x + 0.3f, 0.52f, 0.2f}, tint);
        shape.box({x - 0.3f, 0.5f, -0.47f}, {x + 0.3f, 1.2f, -0.35f}, lighter(tint, 0.1f));
        shape.box({x - 0.05f, 0.12f, -0.2f}, {x + 0.05f, 0.42f, 0}, kMetal);
    }
    constexpr int kArc = 8;
    // The roof climbs from y = 0.9 behind the seats to its top of 2.15 at 90 degrees; the last 15
    // degrees bend down to a lip at about 2.11.
    const auto arc = [&](int i) {
        const float angle = float(i) / kArc * 105 * kDegree;
        return Vec3{0, 0.9f + 1.25f * std::sin(angle), -0.62f + 1.1f * (1 - std::cos(angle))};
    };
    for (int i = 0; i < kArc; ++i) {
        const Vec3 a = arc(i), b = arc(i + 1), x{kHalf, 0, 0};
        const Colour pane = i > kArc - 3 ? tint : Colour{0.55f, 0.68f, 0.8f, 0};
        shape.face(a - x, a + x, b + x, b - x, pane);
    }
    shape.box({-kHalf, 0.1f, -0.66f}, {kHalf, 0.95f, -0.6f}, tint);
    for (const float x : {-kHalf, -kHalf / 3, kHalf / 3, kHalf})
        for (int i = 0; i < kArc; ++i) shape.beam(arc(i) + Vec3{x, 0, 0}, arc(i + 1) + Vec3{x, 0, 0}, 0.07f, 0.07f, kWhite);
}

struct Kind {
    const char* name;
    void (*make)(Shape&, Colour);
};
constexpr Kind kKinds[] = {{"corner flag", cornerFlag}, {"bench", bench}};

}   // namespace

void Prop::build(Ogre::SceneNode& node) {
    for (const Kind& known : kKinds) {
        if (kind != known.name) continue;
        Shape shape;
        known.make(shape, {tint.x, tint.y, tint.z, 0});
        // The tint is part of the name because it is built into the shape: one name for two tints
        // would stand for two different meshes.
        auto* entity = drawing::scene().createEntity(shape.finish(text("prop ", kind, " ", tint.x, " ", tint.y, " ", tint.z)));
        // The flag's cloth and the bench's roof are single faces, seen from both sides.
        entity->setMaterial(materials::make({.name = "two-sided paint", .vertex = {}, .fragment = materials::kPlainFragment,
                                             .textures = {"white"}, .twoSided = true}));
        entity->setVisibilityFlags(drawing::SeenScene);
        node.attachObject(entity);
        return;
    }
    fail("there is no prop \"", kind, "\"");
}
