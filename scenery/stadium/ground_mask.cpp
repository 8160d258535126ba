/*
 * Draws the shadows on the grass into one texture, anew for each picture. Bodies and blocks
 * flatten their limbs and walls along each light and lay them as quads in the shared mask, each
 * with a rectangle round its shadows. After them the callback that GroundMask::start registers
 * sends both meshes to Ogre, moves the texture to where the filming camera looks and renders it.
 * GroundMask::start has to come before the first quad is laid, since it opens the mask and with it
 * the room for quads. Blocks that are switched on also raise the floor where shadows land.
 */
#include "scenery/stadium/ground_mask.hpp"

#include <OgreCamera.h>
#include <OgreDepthBuffer.h>
#include <OgreEntity.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreMaterial.h>
#include <OgrePass.h>
#include <OgreRenderTexture.h>
#include <OgreRoot.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreSubMesh.h>
#include <OgreTechnique.h>
#include <OgreTextureManager.h>
#include <OgreViewport.h>

#include <algorithm>
#include <array>
#include <cmath>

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
static auto shadowExposed = Exposed<Shadow>("Shadow").FIELD(radius).FIELD(height).FIELD(disc);
static auto shadowBlockExposed = Exposed<ShadowBlock>("ShadowBlock").FIELD(size);

namespace {

constexpr int kTexels = 1024;
constexpr float kSize = 78;   // m; what the broadcast camera sees of the pitch
constexpr float kTexel = kSize / kTexels;
constexpr int kLights = 3;
constexpr Colour kChannels[kLights] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}}, kDiscChannel{0, 0, 0, 1};
constexpr size_t kMostBodies = 64, kMostQuads = 1280;

int lightsWanted = kLights;

/// A soft disc: "shade deep" by day, "shade light" under many lamps.
const textures::Painting shade("shade", [](const std::string& name) {
    constexpr int kDisc = 64;
    const float dark = name == "shade light" ? 0.55f : 1;
    Pixels disc(kDisc, kDisc);
    for (int y = 0; y < kDisc; ++y)
        for (int x = 0; x < kDisc; ++x) {
            // 31.5 is the middle of 64 texels. The disc is full up to a tenth of its radius and
            // empty at the rim; at 0.55 of it `near` is 0.5, which makes an alpha of 127 for the
            // deep shade.
            const float far = std::hypot(float(x) - 31.5f, float(y) - 31.5f) / 31,
                        near = std::clamp((1 - far) / 0.9f, 0.f, 1.f);
            disc.bgra[size_t(y * kDisc + x)] = uint32_t(near * near * (3 - 2 * near) * dark * 255) << 24;
        }
    return disc;
});
Ref<Surface> shadeLook;
std::vector<const ShadowBlock*> blocks;   // switched on

/// Height of what one stands on there: the grass or a block.
float floorAt(Vec3 place) {
    float floor = 0;
    for (const ShadowBlock* block : blocks) {
        const Pose stands = block->object().pose();
        const Vec3 own = stands.turn.inverse() * (place - stands.position);
        if (std::fabs(own.x) <= block->size.x / 2 && std::fabs(own.z) <= block->size.z / 2)
            floor = std::max(floor, stands.position.y + block->size.y);
    }
    return floor;
}

const char* const kMaskVertex = R"(
out vec4 channel, spot;
void main() { gl_Position = worldViewProj * vertex; channel = colour; spot = uv0; }
)";
// `spot` of a limb, in texels: along it, across it, its length, its radius. Of a disc: the place in its picture.
const char* const kMaskFragment = R"(
in vec4 channel, spot;
void main() {
    float beyond = length(vec2(spot.x - clamp(spot.x, 0.0, spot.z), spot.y)) - spot.w;
    pixel = channel * vec4(vec3(clamp(0.5 - beyond, 0.0, 1.0)), textureLod(map0, spot.xy, 1.0).a);
}
)";

Ogre::MaterialPtr maskMaterial() {
    auto material = materials::make(
        {.name = "ground mask",
         .vertex = kMaskVertex,
         .fragment = kMaskFragment,
         .textures = {"shade deep"},
         .twoSided = true,
         .hidesWhatIsBehind = false,
         .clamped = true,
         .screen = true});
    auto& pass = *material->getTechnique(0)->getPass(0);
    pass.setSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE);
    pass.setSceneBlendingOperation(Ogre::SBO_MAX);   // two limbs hide no more of a lamp than one
    pass.setDepthCheckEnabled(false);
    return material;
}

/// A mesh of quads that are laid anew for each picture.
class Quads {
public:
    Quads() = default;
    // The faces only set the size of the mesh's buffers; send() at once replaces them by an empty
    // quad, so that none of them is drawn.
    Quads(const std::string& name, size_t most) : most_(most) {
        Shape room;
        for (size_t i = 0; i < most; ++i) room.face({}, {1, 0, 0}, {1, 0, 1}, {0, 0, 1}, {});
        mesh = room.finish(name, 1000);
        send();
    }

    void add(const std::array<Shape::Corner, 4>& quad) {
        // The buffers hold no more than this; quads beyond it are dropped for this picture.
        if (size_t(laid_.corners()) == most_ * 4) return;
        for (const Shape::Corner& corner : quad) laid_.corner(corner);
    }
    void send() {
        if (!laid_.corners()) add({});   // without any faces, all corners would be drawn
        laid_.rewrite(*mesh);
        // Three quads have 12 corners and so 18 indices; what lies behind them in the buffer is
        // not drawn.
        mesh->getSubMesh(0)->indexData->indexCount = size_t(laid_.corners()) / 4 * 6;
        laid_.clear();
    }

    Ogre::MeshPtr mesh;

private:
    Shape laid_;
    size_t most_ = 0;
};

/// The least rectangle on the grass round some discs.
struct Extent {
    Vec3 low{1e6f, 0, 1e6f}, high{-1e6f, 0, -1e6f};
    void hold(Vec3 middle, float radius) {
        low = {std::min(low.x, middle.x - radius), 0, std::min(low.z, middle.z - radius)};
        high = {std::max(high.x, middle.x + radius), 0, std::max(high.z, middle.z + radius)};
    }
    std::array<Shape::Corner, 4> quad(Colour tint) const {
        return {{{low, {}, tint, 0, 0},
                 {{high.x, 0, low.z}, {}, tint, 1, 0},
                 {high, {}, tint, 1, 1},
                 {{low.x, 0, high.z}, {}, tint, 0, 1}}};
    }
};

// Lays a rectangle round a flat limb and gives each corner its place in texels, from which the
// fragment shader finds the distance to the rod. A limb of 1 m with radius 0.1 has corners from
// -2.3 to 15.4 along it, 13.1 for its length and 1.3 for its radius. The extra texel of rim leaves
// room for the soft edge.
std::array<Shape::Corner, 4> quadRound(const GroundMask::Limb& shadow, Colour channel) {
    const float span = distance(shadow.from, shadow.to), rim = std::max(shadow.radiusFrom, shadow.radiusTo) + kTexel;
    // A limb seen end on has no direction; any will do for a round spot, and nothing is divided by
    // zero. `across` is `along` turned by a right angle on the ground.
    const Vec3 along = span > 0.001f ? (shadow.to - shadow.from) / span : Vec3{1, 0, 0}, across{along.z, 0, -along.x};
    const auto corner = [&](float way, float aside, float radius) {
        const Vec3 at = shadow.from + along * way + across * aside;
        return Shape::Corner{at, {}, channel, way / kTexel, aside / kTexel, span / kTexel, radius / kTexel};
    };
    return {corner(-rim, -rim, shadow.radiusFrom), corner(span + rim, -rim, shadow.radiusTo),
            corner(span + rim, rim, shadow.radiusTo), corner(-rim, rim, shadow.radiusFrom)};
}

/// How dark the shadows of each light are; 0 for those that throw none.
std::array<float, kLights> darkness(const Mood& mood) {
    std::array dark{mood.shadows.x, mood.shadows.y, mood.shadows.z};
    std::fill(dark.begin() + lightsWanted, dark.end(), 0.f);
    return dark;
}

struct Mask {
    Ogre::TexturePtr texture;
    Ogre::RenderTarget* target = nullptr;
    Ogre::Camera* camera = nullptr;
    Quads shadows, places;

    void open() {
        texture = Ogre::TextureManager::getSingleton().createManual(
            "ground mask", Ogre::ResourceGroupManager::DEFAULT_RESOURCE_GROUP_NAME, Ogre::TEX_TYPE_2D, kTexels, kTexels,
            0, Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET);
        target = texture->getBuffer()->getRenderTarget();
        target->setAutoUpdated(false);
        target->setDepthBufferPool(Ogre::DepthBuffer::POOL_NO_DEPTH);     // everything in it is flat
        auto& scene = *Ogre::Root::getSingleton().createSceneManager();   // its own: nothing else is looked through
        camera = scene.createCamera("ground mask");
        camera->setCustomViewMatrix(true, Ogre::Affine3::IDENTITY);
        auto* viewport = target->addViewport(camera);
        viewport->setClearEveryFrame(true, Ogre::FBT_COLOUR);
        viewport->setBackgroundColour(Ogre::ColourValue::ZERO);
        viewport->setOverlaysEnabled(false);
        viewport->setSkiesEnabled(false);

        shadows = Quads("shadows", kMostQuads);
        places = Quads(GroundMask::kShadedPlaces, kMostBodies);
        auto* entity = scene.createEntity(shadows.mesh);
        entity->setMaterial(maskMaterial());
        scene.getRootSceneNode()->attachObject(camera);
        scene.getRootSceneNode()->attachObject(entity);
    }

    void draw(float share) {
        if (!target) return;
        // Sent before the tests below, as sending also empties the lists: without a camera or mood
        // they would otherwise fill up with stale quads.
        shadows.send();
        places.send();
        const Lens* lens = Lens::filming();
        const Mood* mood = Mood::now();
        if (!lens || !mood) return;
        const auto centre = place(*lens, share);
        const auto dark = darkness(*mood);
        materials::scene("maskPlace", centre.x, centre.y, 1 / kSize, 1 / kSize);
        materials::scene("maskLight", dark[0], dark[1], dark[2], 0.55f);
        wearShade();
        lookDownOn(centre);
        target->update(false);
    }

    static void wearShade() {
        static std::string worn = "shade deep";
        if (!shadeLook || shadeLook->picture == worn) return;
        worn = shadeLook->picture;
        materials::picture(maskMaterial(), worn);
    }

    /// The middle of what the camera sees of the grass, in whole texels: else edges crawl.
    static Ogre::Vector2 place(const Lens& lens, float share) {
        const Pose from = lens.object().shown(share);
        const Vec3 ahead = from.turn * Vec3{0, 0, 1};
        // Where the view meets the grass: from 10 m up with ahead.y = -0.4 that is 25 m ahead. A
        // flat view would reach too far, so it ends at 55 m; one that is level, rising or nearly
        // so takes 40.
        const float reach = ahead.y < -0.05f ? std::min(-from.position.y / ahead.y, 55.f) : 40;
        const Vec3 middle = from.position + ahead * reach;
        const auto whole = [](float v) { return std::round(v / kTexel) * kTexel; };
        return {whole(middle.x), whole(-middle.z)};
    }

    void lookDownOn(Ogre::Vector2 centre) {
        // Takes kSize metres round the centre to the range of -1 to 1: a place 39 m to its side
        // lands on the rim. Height goes into depth by a quarter, so that floors up to 4 m stay
        // within the clip range.
        const float s = 2 / kSize;
        camera->setCustomProjectionMatrix(
            true, Ogre::Matrix4(s, 0, 0, -s * centre.x,   //
                                0, 0, -s, s * centre.y,   //
                                0, -0.25f, 0, 0,          //
                                0, 0, 0, 1));
    }
};
Mask mask;

}   // namespace

// The last one enabled decides. wearShade() looks at its picture before each render, so a new name
// there shows in the next one.
void ShadeLook::onEnable() { shadeLook = object().get<Surface>(); }

// Clamped because darkness() steps that far into an array of three.
void GroundMask::lights(int count) { lightsWanted = std::clamp(count, 0, kLights); }

void GroundMask::start() {
    // The callbacks are registered a single time. Closing empties the mask but leaves them in
    // place, so a later start only has to open it again.
    static const bool once = [] {
        Renderer::beforePicture(50, [](float share) { mask.draw(share); });   // after all bodies have been told
        Renderer::beforeClose([] { mask = {}; });
        return true;
    }();
    (void)once;
    if (!mask.target) mask.open();
}

void GroundMask::body(std::span<const Limb> limbs, Vec3 middle, float discRadius) {
    const Mood* mood = Mood::now();
    if (!mood) return;
    Extent extent;
    extent.hold(middle, discRadius);
    // Laid whatever the lights do, so a body keeps its disc with no light wanted.
    mask.shadows.add(extent.quad(kDiscChannel));

    const Vec3 toLights[kLights] = {mood->towardsSun(), mood->toSecond, mood->toThird};
    const auto dark = darkness(*mood);
    const float floor = floorAt(middle);
    for (int light = 0; light < kLights; ++light) {
        if (dark[light] <= 0) continue;
        // The way sideways for each metre of height, with a y of 1; the light has to stand above
        // the horizon. For a light towards (0.6, 0.8, 0) it is (0.75, 1, 0): a head 2 m above the
        // floor lands 1.5 m away, exactly at floor height.
        const Vec3 slope = toLights[light] / toLights[light].y;
        for (Limb limb : limbs) {
            limb.from -= slope * (limb.from.y - floor);
            limb.to -= slope * (limb.to.y - floor);
            mask.shadows.add(quadRound(limb, kChannels[light]));
            // One texel more than the rim of quadRound(), so that reading between texels stays
            // inside.
            extent.hold(limb.from, limb.radiusFrom + 2 * kTexel);
            extent.hold(limb.to, limb.radiusTo + 2 * kTexel);
        }
    }
    mask.places.add(extent.quad({}));
}

void Shadow::prepare(float share) {
    const Pose pose = object().shown(share);
    const float thick = radius * pose.scale.x;
    // A low sun draws out the shadow of a ball: a short rod does the same.
    const float below = height > 0 ? 0 : thick * 0.4f, above = height > 0 ? height : below;
    // With radius 0.25 a ball gets a rod from 0.1 below to 0.1 above its middle.
    const GroundMask::Limb rod{pose.position - Vec3{0, below, 0}, pose.position + Vec3{0, above, 0}, thick, thick};
    // The higher the body, the smaller its disc; it stays on the grass.
    const float lifted = std::max(pose.position.y - 2 * thick, 0.f);
    // Up to a height of two radii it counts as lying. A ball of radius 0.25 at 2.5 m is lifted by
    // 2, which halves its disc; from 4 on the disc is gone.
    GroundMask::body({&rod, 1}, pose.position, disc * std::max(1 - lifted * 0.25f, 0.f));
}

void ShadowBlock::onEnable() {
    Drawable::onEnable();
    // floorAt() follows these bare pointers, so onDisable() has to take each out again.
    blocks.push_back(this);
}

void ShadowBlock::onDisable() {
    Drawable::onDisable();
    std::erase(blocks, this);
}

/// Each of its walls that faces away from the light throws a part. Nothing lies below the block itself: there the mask
/// has the shadows of those who stand on it.
void ShadowBlock::prepare(float share) {
    const Mood* mood = Mood::now();
    if (!mood) return;
    const Pose pose = object().shown(share);
    const auto corner = [&](float x, float z) { return pose * Vec3{x * size.x / 2, 0, z * size.z / 2}; };
    const Vec3 corners[] = {corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)};
    const Vec3 toLights[kLights] = {mood->towardsSun(), mood->toSecond, mood->toThird};
    const auto dark = darkness(*mood);
    Extent extent;
    for (int light = 0; light < kLights; ++light) {
        if (dark[light] <= 0) continue;
        const Vec3 slope = toLights[light] / toLights[light].y;
        for (int i = 0; i < 4; ++i) {
            const Vec3 from = corners[i], to = corners[(i + 1) % 4], outwards = (from + to) / 2 - pose.position;
            // Looks just past the wall, else it would find this block's own top. Beside a block of
            // 0.6 m a wall of 1 m throws only its upper 0.4 m; beside one as high it throws
            // nothing.
            const float high = size.y - floorAt(pose.position + outwards * 1.02f);   // another may stand beside it
            const Vec3 thrown = flat(slope) * -high;
            // `thrown` points away from the light, so a wall with a negative product faces the
            // light and is left out.
            if (high <= 0 || dot(outwards, thrown) <= 0) continue;
            constexpr float kAllOfIt = 1000;   // the mask's rods have a radius; here no place lies beyond it
            const auto dark = [&](Vec3 at) { return Shape::Corner{at, {}, kChannels[light], 0, 0, 0, kAllOfIt}; };
            mask.shadows.add({dark(from), dark(to), dark(to + thrown), dark(from + thrown)});
            for (const Vec3 at : {from, to, from + thrown, to + thrown}) extent.hold(at, kTexel);
        }
    }
    mask.places.add(extent.quad({}));
}
