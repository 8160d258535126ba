/*
 * Lines gathered by line() and circle() become one Ogre line list, rebuilt in full at each
 * prepare(). They stay in lines_ until clear() is called, so whatever changes has to be cleared
 * and added again.
 */
#include "engine/render/wires.hpp"

#include <OgreManualObject.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>

#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/scene/exposed.hpp"

static auto wiresExposed = Exposed<Wires>("Wires");

static const materials::Look kWire{
    .name = "wire",
    .vertex = {},
    .fragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() { pixel = tint; }
)",
    .blend = materials::Blend::Mixed,
    .twoSided = true,
    .hidesWhatIsBehind = false,
    .nearer = 40};

void Wires::circle(Vec3 middle, Vec3 across, Vec3 along, Colour colour, float from_deg, float to_deg) {
    constexpr int kParts = 24;
    // Angle 0 points along, 90 degrees points across, and the lengths of the two vectors are the
    // radii. A full circle has 24 pieces of 15 degrees; a quarter has as many, of 3.75.
    const auto at = [&](int i) {
        const float angle = mix(from_deg, to_deg, float(i) / kParts) * kDegree;
        return middle + across * std::sin(angle) + along * std::cos(angle);
    };
    for (int i = 0; i < kParts; ++i) line(at(i), at(i + 1), colour);
}

void Wires::build(Ogre::SceneNode& node) {
    materials::make(kWire);
    drawn_ = drawing::scene().createManualObject();
    drawn_->setDynamic(true);
    drawn_->setVisibilityFlags(drawing::SeenScene);
    drawn_->setRenderQueueGroup(72);
    node.attachObject(drawn_);
}

void Wires::prepare(float) {
    drawn_->clear();
    if (lines_.empty()) return;
    drawn_->begin("wire", Ogre::RenderOperation::OT_LINE_LIST);
    for (const Line& line : lines_)
        for (const Vec3 end : {line.from, line.to}) {
            drawn_->position(toOgre(end));
            drawn_->normal(0, 1, 0);
            drawn_->colour(line.colour.r, line.colour.g, line.colour.b, line.colour.a);
            drawn_->textureCoord(0, 0);
        }
    drawn_->end();
    // clear() also empties the box, so it is set anew after each filling; an infinite one keeps
    // the camera from culling the lines.
    drawn_->setBoundingBox(Ogre::AxisAlignedBox::BOX_INFINITE);
}
