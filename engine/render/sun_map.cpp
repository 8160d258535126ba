/*
 * Renders the scene from the side of the sun into a depth texture and gives the shaders three rows
 * that turn a place into a spot and depth on it. open() makes the texture and, the first time,
 * registers the work for each picture; camera and viewport follow at the first draw that has a
 * lens and a mood. While the map is drawn, the scheme "sun" makes OGRE ask Plainly for a material
 * in place of the thing's own. Closing the window empties the shared state, so that open() can
 * begin anew.
 */
#include "engine/render/sun_map.hpp"

#include <OgreCamera.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreMaterialManager.h>
#include <OgrePass.h>
#include <OgreRenderTexture.h>
#include <OgreSceneManager.h>
#include <OgreTechnique.h>
#include <OgreTextureManager.h>
#include <OgreViewport.h>

#include <cmath>

#include "engine/render/lens.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/object.hpp"

namespace {

// Over 150 m this makes one texel about 3.7 cm wide.
constexpr int kTexels = 4096;
constexpr float kSize = 150, kDepth = 400;   // m: what a camera sees of pitch and stands; from far above to far below
constexpr const char* kScheme = "sun";

const char* const kMapVertex = R"(
void main() { gl_Position = worldViewProj * vertex; }
)";
const char* const kMapFragment = R"(
void main() { pixel = vec4(gl_FragCoord.z); }
)";

/// What throws shadows is drawn with one plain shader, all else with one that leaves no trace.
struct Plainly : Ogre::MaterialManager::Listener {
    // Made by openCamera(), before the listener is registered that hands them out.
    Ogre::MaterialPtr drawn, skipped;

    static Ogre::MaterialPtr plain(const char* name, bool traces) {
        auto material = materials::make(
            {.name = name, .vertex = kMapVertex, .fragment = kMapFragment, .twoSided = true, .screen = true});
        auto& pass = *material->getTechnique(0)->getPass(0);
        // With colour and depth unwritten and the depth test failing, the thing is still submitted
        // but changes nothing in the map.
        if (!traces)
            pass.setColourWriteEnabled(false), pass.setDepthWriteEnabled(false),
                pass.setDepthFunction(Ogre::CMPF_ALWAYS_FAIL);
        return material;
    }
    // OGRE asks this for a material without a technique for the active scheme. Null leaves other
    // schemes to their usual treatment; a material without a fragment shader counts as one that
    // throws no shadow.
    Ogre::Technique* handleSchemeNotFound(unsigned short, const Ogre::String& scheme, Ogre::Material* material,
                                          unsigned short, const Ogre::Renderable*) override {
        if (scheme != kScheme) return nullptr;
        const auto* pass = material->getTechnique(0)->getPass(0);
        const bool casting = pass->hasFragmentProgram() && pass->getFragmentProgramName().starts_with(sunMap::kCaster);
        return (casting ? drawn : skipped)->getTechnique(0);
    }
};

struct SunMap {
    Ogre::RenderTarget* target = nullptr;
    Ogre::Camera* camera = nullptr;
    Plainly plainly;

    void open() {
        auto texture = Ogre::TextureManager::getSingleton().createManual(
            sunMap::kTexture, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, kTexels, kTexels, 0, Ogre::PF_FLOAT32_R,
            Ogre::TU_RENDERTARGET);
        target = texture->getBuffer()->getRenderTarget();
        // draw() updates it by hand, after the matrices are set; OGRE would otherwise render it
        // along with its other targets.
        target->setAutoUpdated(false);
    }

    void openCamera() {
        camera = drawing::scene().createCamera("sun");
        auto* view = target->addViewport(camera);
        // White is depth 1, the far end: where nothing was drawn, nothing stands before the sun.
        view->setBackgroundColour(Ogre::ColourValue::White);
        view->setOverlaysEnabled(false);
        view->setSkiesEnabled(false);
        view->setVisibilityMask(drawing::SeenScene);
        view->setMaterialScheme(kScheme);
        plainly.drawn = Plainly::plain("sun map", true);
        plainly.skipped = Plainly::plain("sun map skipped", false);
        Ogre::MaterialManager::getSingleton().addListener(&plainly);
    }

    void draw(float share) {
        const Lens* lens = Lens::filming();
        const Mood* mood = Mood::now();
        // On a return here the last map and its rows stay as they were.
        if (!target || !lens || !mood || Renderer::sceneHidden()) return;
        if (!camera) openCamera();
        const Ogre::Vector3 toSun = toOgre(mood->towardsSun());
        // The map's axes, at right angles to the sun's direction: for a sun straight overhead
        // `right` is +x and `up` is -z.
        const Ogre::Vector3 right = toSun.crossProduct({0, 0, 1}).normalisedCopy(), up = right.crossProduct(toSun) * -1;
        const Ogre::Vector3 middle = middleOf(*lens, share);
        // In whole texels, else edges crawl.
        const auto whole = [](float v) { return std::round(v / kSize * kTexels) * kSize / kTexels; };
        const float x = whole(right.dotProduct(middle)), y = whole(up.dotProduct(middle)), z = toSun.dotProduct(middle);
        const float s = 2 / kSize, d = 2 / kDepth;
        // Straight from the world to clip space, without perspective: 75 m to the right of the
        // middle gives 1. Towards the sun the depth falls: 100 m nearer gives -0.5, which is 0.25
        // in the map.
        const Ogre::Matrix4 clip(
            s * right.x, s * right.y, s * right.z, -s * x,     //
            s * up.x, s * up.y, s * up.z, -s * y,              //
            -d * toSun.x, -d * toSun.y, -d * toSun.z, d * z,   //
            0, 0, 0, 1);
        // The matrix above holds the view as well, so the camera's own must do nothing.
        camera->setCustomViewMatrix(true, Ogre::Affine3::IDENTITY);
        camera->setCustomProjectionMatrix(true, clip);
        // From places to the map's own: its first row is the upper one.
        const auto row = [&](const char* name, int i, float sign) {
            materials::scene(name, sign * clip[i][0] / 2, sign * clip[i][1] / 2, sign * clip[i][2] / 2,
                             sign * clip[i][3] / 2 + 0.5f);
        };
        row("sunMapX", 0, 1), row("sunMapY", 1, -1), row("sunMapZ", 2, 1);
        target->update();
        Ogre::MaterialManager::getSingleton().setActiveScheme(
            Ogre::MaterialManager::DEFAULT_SCHEME_NAME);   // it would stay as it is
    }

    /// Of what the camera sees: on the grass ahead, if it looks down.
    static Ogre::Vector3 middleOf(const Lens& lens, float share) {
        const Pose from = lens.object().shown(share);
        const Vec3 ahead = from.turn * Vec3{0, 0, 1};
        // Height divided by fall gives the way to the grass: from 20 m up with ahead.y at -0.5 it
        // is 40 m. A flat view would reach far beyond the pitch, so 55 m is the limit, and a level
        // or rising one takes 45.
        const float reach = ahead.y < -0.05f ? std::min(-from.position.y / ahead.y, 55.f) : 45;
        return toOgre(flat(from.position + ahead * reach));
    }
};
SunMap the;

}   // namespace

void sunMap::open() {
    the.open();
    // open() may run again for another window, but both callbacks must be registered just once.
    static const bool once = [] {
        Renderer::beforePicture(55, [](float share) { the.draw(share); });   // after all things have been placed
        Renderer::beforeClose([] {
            // The listener is a part of `the`, so OGRE has to forget it before that is emptied;
            // without a camera it was not registered.
            if (the.camera) Ogre::MaterialManager::getSingleton().removeListener(&the.plainly);
            the = {};
        });
        return true;
    }();
    (void)once;
}
