#include "engine/render/bloom.hpp"

#include <OgreCamera.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreMaterial.h>
#include <OgrePass.h>
#include <OgreRectangle2D.h>
#include <OgreRenderTexture.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreTechnique.h>
#include <OgreTextureManager.h>
#include <OgreViewport.h>

#include <array>

#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/exposed.hpp"

static auto bloomExposed = Exposed<Bloom>("Bloom").FIELD(strength);

namespace {

constexpr int kWidth = 320, kHeight = 180;

const char* const kBloomVertex = R"(
out vec2 uv;
void main() {
    gl_Position = vec4(vertex.xy, 0.0, 1.0);
    uv = vertex.xy * vec2(0.5, -0.5) + 0.5;
}
)";
// What lies above `paint.w` is bright; nine samples along `paint.xy` blur it.
const char* const kBlur = R"(
in vec2 uv;
void main() {
    vec3 sum = vec3(0.0);
    for (int i = -4; i <= 4; ++i) {
        vec3 here = texture(map0, uv + paint.xy * float(i)).rgb;
        sum += max(here - paint.w, 0.0) * exp(-0.14 * float(i * i));
    }
    pixel = vec4(sum * (paint.z / 4.6), 1.0);
}
)";
const char* const kAdd = R"(
in vec2 uv;
void main() { pixel = vec4(texture(map0, uv).rgb * paint.z, 1.0); }
)";

// Who sees which sheet: beyond the flags that everybody shares.
enum : unsigned { SeenAcross = 1 << 8, SeenDown = 1 << 9 };

struct Small {
    const char* name;
    unsigned seen;
    Ogre::RenderTarget* target = nullptr;
};
/// The scene, then the same blurred across, then down.
std::array<Small, 3> smalls{
    {{"bloom scene", drawing::SeenScene}, {"bloom across", SeenAcross}, {"bloom down", SeenDown}}};
int shownBlooms = 0;

void open() {
    for (Small& small : smalls) {
        auto texture = Ogre::TextureManager::getSingleton().createManual(
            small.name, Ogre::ResourceGroupManager::DEFAULT_RESOURCE_GROUP_NAME, Ogre::TEX_TYPE_2D, kWidth, kHeight, 0,
            Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET);
        small.target = texture->getBuffer()->getRenderTarget();
        small.target->setAutoUpdated(false);
        auto* view = small.target->addViewport(drawing::viewport().getCamera());
        view->setVisibilityMask(small.seen);
        view->setOverlaysEnabled(false);
    }
    static const bool once = [] {
        Renderer::beforePicture(60, [](float) {   // after the shadows on the grass
            if (!shownBlooms) return;
            for (Small& small : smalls) {
                small.target->getViewport(0)->setCamera(drawing::viewport().getCamera());
                small.target->update();
            }
        });
        Renderer::beforeClose([] {
            for (Small& small : smalls) small.target = nullptr;
        });
        return true;
    }();
    (void)once;
}

/// A sheet over a whole picture, made of the picture before.
void addSheet(Ogre::SceneNode& node, const char* name, const char* fragment, const char* from, unsigned seen,
              Ogre::Vector4 values) {
    auto material = materials::make(
        {.name = name,
         .vertex = kBloomVertex,
         .fragment = fragment,
         .textures = {from},
         .blend = seen == drawing::SeenInterface ? materials::Blend::Added : materials::Blend::Solid,
         .twoSided = true,
         .hidesWhatIsBehind = false,
         .clamped = true});
    material->getTechnique(0)->getPass(0)->setDepthCheckEnabled(false);
    materials::set(material, "paint", values.x, values.y, values.z, values.w);
    auto* sheet = new Ogre::Rectangle2D(true);
    sheet->setCorners(-1, 1, 1, -1);
    sheet->setBoundingBox(Ogre::AxisAlignedBox::BOX_INFINITE);
    sheet->setMaterial(material);
    sheet->setRenderQueueGroup(80);
    sheet->setVisibilityFlags(seen);
    node.attachObject(sheet);
}

}   // namespace

void Bloom::build(Ogre::SceneNode& node) {
    if (!smalls[0].target) open();
    addSheet(node, "bloom across", kBlur, "bloom scene", SeenAcross, {1.6f / kWidth, 0, 1, 0.62f});
    addSheet(node, "bloom down", kBlur, "bloom across", SeenDown, {0, 1.6f / kHeight, 1, 0});
    // With the interface's flag the window shows it, but it is not in the small picture that it is made of.
    addSheet(node, "bloom", kAdd, "bloom down", drawing::SeenInterface, {0, 0, strength * 2.2f, 0});
}

void Bloom::onEnable() {
    Drawable::onEnable();
    ++shownBlooms;
}

void Bloom::onDisable() {
    Drawable::onDisable();
    --shownBlooms;
}
