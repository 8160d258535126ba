#include "scenery/stadium/ground_mask.hpp"

#include <OgreCamera.h>
#include <OgreDepthBuffer.h>
#include <OgreEntity.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreMaterial.h>
#include <OgrePass.h>
#include <OgreRenderTexture.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreTechnique.h>
#include <OgreTextureManager.h>
#include <OgreViewport.h>

#include <array>
#include <cmath>
#include <vector>

#include "engine/render/lens.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/shape.hpp"
#include "engine/render/surface.hpp"
#include "engine/render/textures.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/object.hpp"

static auto shadeLookExposed = Exposed<ShadeLook>("ShadeLook");
static auto shadowExposed =
    Exposed<Shadow>("Shadow")
        .field("radius", &Shadow::radius)
        .field("height", &Shadow::height)
        .field("disc", &Shadow::disc);

namespace {

constexpr int kTexels = 1024;
constexpr float kSize = 78;   // m; what the broadcast camera sees of the pitch
constexpr int kLights = 3;

int lightsWanted = kLights;

constexpr size_t kMostDiscs = 64;

struct Disc {
    Vec3 at;
    float radius = 0;
};

struct Mask {
    Ogre::TexturePtr texture;
    std::vector<Disc> discs;   // of the picture to come
    Ogre::MeshPtr discMesh;
    std::array<Ogre::Camera*, kLights + 1> cameras{};   // the last one draws the contact discs from straight above
    Ogre::RenderTarget* target = nullptr;

    void open() {
        texture = Ogre::TextureManager::getSingleton().createManual(
            "ground mask", Ogre::ResourceGroupManager::DEFAULT_RESOURCE_GROUP_NAME, Ogre::TEX_TYPE_2D, kTexels, kTexels,
            0, Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET);
        target = texture->getBuffer()->getRenderTarget();
        target->setAutoUpdated(false);
        target->setDepthBufferPool(Ogre::DepthBuffer::POOL_NO_DEPTH);   // everything in it is flat
        for (int i = 0; i <= kLights; ++i) {
            auto*& camera = cameras[i] = drawing::scene().createCamera(text("ground mask ", i));
            drawing::scene().getRootSceneNode()->createChildSceneNode()->attachObject(camera);
            auto* viewport = target->addViewport(camera, i);
            viewport->setClearEveryFrame(i == kLights, Ogre::FBT_COLOUR);
            viewport->setBackgroundColour(Ogre::ColourValue::ZERO);
            viewport->setOverlaysEnabled(false);
            viewport->setSkiesEnabled(false);
            viewport->setMaterialScheme(text("mask", i));
            viewport->setVisibilityMask(i < kLights ? drawing::SeenShadowCasters : drawing::SeenContactDiscs);
        }
    }

    void draw(float share) {
        const Lens* lens = Lens::filming();
        const Mood* mood = Mood::now();
        if (!lens || !mood) return;
        if (!target) return;
        const auto centre = place(*lens, share);
        const Vec3 lights[kLights] = {mood->toSun, mood->toSecond, mood->toThird};
        const float dark[kLights] = {mood->shadows.x, mood->shadows.y, mood->shadows.z};
        const auto strength = [&](int light) { return light < lightsWanted ? dark[light] : 0.f; };
        materials::scene("maskPlace", centre.x, centre.y, 1 / kSize, 1 / kSize);
        materials::scene("maskLight", strength(0), strength(1), strength(2), 0.55f);
        wearShade();
        layDiscs();

        target->_beginUpdate();
        flatten(*cameras[kLights], Ogre::Vector3::UNIT_Y, centre);
        target->_updateViewport(kLights);   // the discs, on a clean ground
        for (int i = 0; i < kLights; ++i) {
            if (strength(i) <= 0) continue;   // each look through the scene costs time, even when nothing is found
            flatten(*cameras[i], toOgre(normalised(lights[i])), centre);
            target->_updateViewport(i);
        }
        target->_endUpdate();
    }

    void layDiscs();
    static void wearShade();

    /// The middle of what the camera sees of the grass, in whole texels: else edges crawl.
    static Ogre::Vector2 place(const Lens& lens, float share) {
        const Pose from = lens.object().shown(share);
        const Vec3 ahead = from.turn * Vec3{0, 0, 1};
        const float reach = ahead.y < -0.05f ? std::min(-from.position.y / ahead.y, 55.f) : 40;
        const Vec3 middle = from.position + ahead * reach;
        const auto whole = [](float v) { return std::round(v * kTexels / kSize) * kSize / kTexels; };
        return {whole(middle.x), whole(-middle.z)};
    }

    /// Everything lands where its shadow falls on height 0.
    static void flatten(Ogre::Camera& camera, const Ogre::Vector3& toLight, Ogre::Vector2 centre) {
        const float a = toLight.x / toLight.y, b = toLight.z / toLight.y, s = 2 / kSize;
        camera.setCustomViewMatrix(true, Ogre::Affine3::IDENTITY);
        camera.setCustomProjectionMatrix(
            true, Ogre::Matrix4(s, -s * a, 0, -s * centre.x,   //
                                0, s * b, -s, s * centre.y,    //
                                0, -0.25f, 0, 0,               //
                                0, 0, 0, 1));
    }
};
Mask mask;

const char* const kDiscFragment = R"(
in vec2 uv;
void main() { pixel = vec4(texture(map0, uv * 0.5 + 0.5).a); }
)";
const char* const kDiscVertex = R"(
out vec2 uv;
void main() { gl_Position = worldViewProj * vertex; uv = uv0.xy; }
)";

/// A soft disc: "shade deep" by day, "shade light" under many lamps.
const textures::Painting shade("shade", [](const std::string& name) {
    constexpr int kDisc = 64;
    const float dark = name == "shade light" ? 0.55f : 1;
    Pixels disc(kDisc, kDisc);
    for (int y = 0; y < kDisc; ++y)
        for (int x = 0; x < kDisc; ++x) {
            const float far = std::hypot(float(x) - 31.5f, float(y) - 31.5f) / 31,
                        near = std::clamp((1 - far) / 0.9f, 0.f, 1.f);
            disc.bgra[size_t(y * kDisc + x)] = uint32_t(near * near * (3 - 2 * near) * dark * 255) << 24;
        }
    return disc;
});
Ref<Surface> shadeLook;

Ogre::MaterialPtr discMaterial() {
    auto material = materials::make(
        {.name = "contact disc",
         .vertex = kDiscVertex,
         .fragment = kDiscFragment,
         .textures = {"shade deep"},
         .twoSided = true,
         .clamped = true});
    auto& technique = *material->getTechnique(0);
    technique.setSchemeName(text("mask", kLights));
    auto& pass = *technique.getPass(0);
    pass.setColourWriteEnabled(false, false, false, true);
    pass.setSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE);
    pass.setDepthCheckEnabled(false);
    pass.setDepthWriteEnabled(false);
    return material;
}

/// All discs in one mesh: a draw for each would cost more than the discs.
void Mask::layDiscs() {
    Shape sheet;
    for (size_t i = 0; i < kMostDiscs; ++i) {
        const Disc disc = i < discs.size() ? discs[i] : Disc{};
        const auto at = [&](float x, float z) {
            return sheet.corner({{disc.at.x + x * disc.radius, 0, disc.at.z + z * disc.radius}, {0, 1, 0}, {}, x, z});
        };
        sheet.quad(at(-1, -1), at(1, -1), at(1, 1), at(-1, 1));
    }
    discs.clear();
    if (discMesh) return sheet.rewrite(*discMesh);
    auto* entity = show(
        *drawing::scene().getRootSceneNode()->createChildSceneNode(), sheet, "contact discs", discMaterial(), 50, 1000);
    entity->setVisibilityFlags(drawing::SeenContactDiscs);
    discMesh = entity->getMesh();
}

void Mask::wearShade() {
    static std::string worn = "shade deep";
    if (!shadeLook || shadeLook->picture == worn) return;
    worn = shadeLook->picture;
    materials::picture(discMaterial(), worn);
}

}   // namespace

void ShadeLook::onEnable() { shadeLook = object().get<Surface>(); }

void GroundMask::lights(int count) { lightsWanted = count; }

void GroundMask::start() {
    static const bool once = [] {
        Renderer::beforePicture(50, [](float share) { mask.draw(share); });   // after all nodes have their places
        Renderer::beforeClose([] { mask = {}; });
        return true;
    }();
    (void)once;
    if (!mask.target) mask.open();
}

void GroundMask::disc(Vec3 place, float radius) {
    if (mask.discs.size() < kMostDiscs) mask.discs.push_back({place, radius});
}

void Shadow::build(Ogre::SceneNode& node) {
    GroundMask::start();
    auto& scene = drawing::scene();
    Shape body;
    if (height <= radius * 2.1f) body.ball({0, height / 2, 0}, radius, 5, {});
    else body.tube({0, 0, 0}, {0, height, 0}, radius, 6, {});
    auto* caster = scene.createEntity(body.finish(text("shadow ", radius, " ", height)));
    caster->setMaterial(materials::shadowCaster());
    caster->setVisibilityFlags(drawing::SeenShadowCasters);
    node.attachObject(caster);
}

void Shadow::prepare(float share) {
    if (disc <= 0) return;
    // The higher the body, the smaller its disc; it stays on the grass.
    const Vec3 at = object().shown(share).position;
    GroundMask::disc(at, disc * std::max(1 - std::max(at.y - height, 0.f) * 0.25f, 0.f));
}
