/*
 * Shapes a ribbon along a row of points and turns it to the eye anew for a picture. build makes
 * mesh and material through showBand; prepare then calls band again with the filming lens's place
 * and rewrites that mesh. The number of joints is fixed, so corners and faces keep their count
 * however the points change.
 */
#include "engine/render/line_renderer.hpp"

#include <OgreEntity.h>
#include <OgreSceneNode.h>

#include <algorithm>

#include "engine/render/lens.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/shape.hpp"
#include "engine/scene/exposed.hpp"

static auto lineRendererExposed = Exposed<LineRenderer>("LineRenderer").FIELD(width).FIELD(tint).FIELD(strength);

namespace {

constexpr int kLineJoints = 64;   // of the mesh, however many points there are

const char* const kLineFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    float across = 1.0 - abs(uv.y * 2.0 - 1.0);
    pixel = vec4(paint.rgb, smoothstep(0.0, 0.4, across) * paint.w);
}
)";
const materials::Look kLineLook{
    .name = "line",
    .vertex = {},
    .fragment = kLineFragment,
    .blend = materials::Blend::Mixed,
    .twoSided = true,
    .nearer = 4};

}   // namespace

// Shares are spread by the number of points, not by length: with 5 points, 0.6 gives place 2.4,
// which is 40% of the way from the third to the fourth. Clamping lets band ask beyond both ends.
Vec3 LineRenderer::pointAt(float share) const {
    if (points.empty()) return {};
    const float place = std::clamp(share, 0.0f, 1.0f) * float(points.size() - 1);
    const size_t before = size_t(place), after = std::min(before + 1, points.size() - 1);
    return mix(points[before], points[after], place - float(before));
}

Shape LineRenderer::band(Vec3 eye) const {
    constexpr float kStep = 1.0f / (kLineJoints - 1);
    Shape shape;
    for (int joint = 0; joint < kLineJoints; ++joint) {
        const float share = float(joint) * kStep;
        // The direction runs from the joint before to the joint after; at the ends it covers one
        // step only. Its cross product with the line to the eye lies across both, which turns the
        // flat side to the camera.
        const Vec3 at = pointAt(share), way = pointAt(share + kStep) - pointAt(share - kStep);
        const Vec3 aside = normalised(cross(way, eye - at)) * (width / 2);
        shape.corner({at - aside, {0, 1, 0}, {}, share, 0});
        const int last = shape.corner({at + aside, {0, 1, 0}, {}, share, 1});
        // The first joint has nothing to join. At the second, last is 3 and the face runs round
        // corners 0, 2, 3, 1.
        if (joint) shape.quad(last - 3, last - 1, last, last - 2);
    }
    return shape;
}

void LineRenderer::build(Ogre::SceneNode& node) { showBand(node, kLineLook, text("line ", object().path())); }

void Band::showBand(Ogre::SceneNode& node, const materials::Look& look, const std::string& name) {
    auto material = materials::variant(look, name);
    materials::set(material, "paint", tint.x, tint.y, tint.z, strength);
    show(node, band({}), name, material, 70, 10000);
}

void Band::prepare(float share) {
    const Lens* lens = Lens::filming();
    // The corners are already places of the world, so a moved or turned node would shift them a
    // second time.
    node()->setPosition(0, 0, 0);
    node()->setOrientation(Ogre::Quaternion::IDENTITY);
    const Shape shape = band(lens ? lens->object().shown(share).position : Vec3{0, 50, 0});
    shape.rewrite(*static_cast<Ogre::Entity*>(node()->getAttachedObject(0))->getMesh());
}
