/*
 * Fits the cost of drawing to the speed of the machine and gets materials drawn once before play.
 * A frame listener times the drawing of pictures; the times are averaged over stretches of 3 s,
 * and the mean moves the current level along a table whose rows go to film, particles, shadow
 * lights and flags. The counters are shared by these functions, so a change of level restarts the
 * stretch. The warm-up goes back to level 0, builds the drawables and then draws one small face
 * with each material it finds.
 */
#include "scenery/stadium/quality.hpp"

#include <OgreCamera.h>
#include <OgreEntity.h>
#include <OgreFrameListener.h>
#include <OgreRenderTarget.h>
#include <OgreRoot.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreSubEntity.h>
#include <OgreViewport.h>

#include <algorithm>
#include <chrono>
#include <set>
#include <utility>

#include "engine/base/log.hpp"
#include "engine/render/effect.hpp"
#include "engine/render/finish.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/shape.hpp"
#include "engine/scene/world.hpp"
#include "scenery/stadium/ground_mask.hpp"
#include "scenery/stadium/stands.hpp"

namespace {

struct Level {
    float film;   // its width and height, as shares of the window's
    float particles;
    int shadowLights;   // by night; by day there is only the sun's, and it stays
    bool flags;
};
// Particles go first, then the film shrinks and shadow lights go, and flags go last. At 0.6 of the
// width and height the film has 36% of the window's pixels.
constexpr Level kTable[Quality::kLevels] = {
    {1, 1, 3, true}, {1, 0.25f, 3, true}, {0.8f, 0.25f, 2, true}, {0.7f, 0.25f, 1, true}, {0.6f, 0.25f, 1, false}};

// The gap between the two stops the level from swinging: a mean of 25 ms changes nothing, yet it
// breaks a run of stretches with room.
constexpr double kTooSlow_s = 0.030,
                 kRoom_s = 0.021;                  // mean time of a picture that asks for less, and allows for more
// Counted in time spent drawing: at 10 ms a picture, a stretch lasts about 300 pictures.
constexpr double kWatched_s = 3;                   // over which the mean is taken
constexpr double kHiccup_s = 0.5;                  // a lone one is loading, not drawing
constexpr int kPatience = 3, kMostPatience = 24;   // such stretches with room before it goes up

int current = 0, pictures = 0;
double passed = 0;
int withRoom = 0, patience = kPatience;   // the latter doubles when going up was too much
bool wentUp = false, hiccup = false;

void lookAgain() { pictures = 0, passed = 0; }

}   // namespace

int Quality::level() { return current; }

void Quality::level(int level) {
    current = std::clamp(level, 0, kLevels - 1);
    const Level& row = kTable[current];
    finish::size(row.film);
    particleShare(row.particles);
    GroundMask::lights(row.shadowLights);
    Crowd::flags(row.flags);
    withRoom = 0;
    lookAgain();
}

void Quality::beginAnew() {
    patience = kPatience, wentUp = false;
    level(0);
}

void Quality::picture(double seconds) {
    // Two long pictures in a row are no hiccup: of 0.6 s and 0.7 s the first is dropped and the
    // second counts, so a machine that really is so slow still goes down.
    const bool before = std::exchange(hiccup, seconds > kHiccup_s);
    if (hiccup && !before) return;
    ++pictures, passed += seconds;
    if (passed < kWatched_s) return;
    const double mean = passed / pictures;
    lookAgain();
    if (mean > kTooSlow_s && current < kLevels - 1) {
        // Going up did not last, so the next attempt needs twice as many stretches: 3, 6, 12, at
        // most 24. The flag is cleared here, so a second step down in a row doubles nothing.
        if (std::exchange(wentUp, false)) patience = std::min(patience * 2, kMostPatience);
        logLine("Pictures take ", int(mean * 1000), " ms: quality goes down to level ", current + 1, ".");
        return level(current + 1);
    }
    // Only stretches in a row count. With a patience of 3 that is 9 s of drawing at less than 21
    // ms a picture.
    withRoom = mean < kRoom_s ? withRoom + 1 : 0;
    if (withRoom < patience || current == 0) return;
    logLine("Pictures take ", int(mean * 1000), " ms: quality goes up to level ", current - 1, ".");
    level(current - 1);
    wentUp = true;
}

namespace {
/// Times the drawing alone: pictures may come slowly because somebody wants no more of them.
struct Watch : Ogre::FrameListener {
    std::chrono::steady_clock::time_point begun;
    Watch() {
        Renderer::beforePicture(-100, [this](float) { begun = std::chrono::steady_clock::now(); });
        // Makes the next watch() add the listener again, to the Root that exists by then.
        Renderer::beforeClose([this] { listening = false; });
    }
    bool frameEnded(const Ogre::FrameEvent&) override {
        Quality::picture(std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count());
        return true;
    }
    bool listening = false;
};
}   // namespace

void Quality::watch() {
    static Watch watch;
    if (!watch.listening) Ogre::Root::getSingleton().addFrameListener(&watch);
    watch.listening = true;
    lookAgain();
}

static std::set<Ogre::MaterialPtr> materialsInUse() {
    std::set<Ogre::MaterialPtr> all(materials::made().begin(), materials::made().end());
    for (const auto& [name, thing] : drawing::scene().getMovableObjects("Entity"))
        for (const auto* part : static_cast<Ogre::Entity*>(thing)->getSubEntities()) all.insert(part->getMaterial());
    return all;
}

/// Into the film itself, unseen: drivers compile a shader anew for each kind of target and of texture.
static void drawEachOnce(const std::set<Ogre::MaterialPtr>& all) {
    auto& scene = drawing::scene();
    Shape tiny;
    tiny.face({0, 0, 400}, {1, 0, 400}, {1, 1, 400}, {0, 1, 400}, {});
    const auto mesh = tiny.finish("warm up");
    auto* stand = scene.getRootSceneNode()->createChildSceneNode();
    // Ogre takes a camera name only once in a scene manager, so the camera has to be destroyed
    // below for a later warm-up to work.
    auto* camera = scene.createCamera("warm up");
    stand->attachObject(camera);
    for (const auto& material : all) show(*stand, mesh, material, 50)->setVisibilityFlags(drawing::SeenCaptures);

    constexpr int kOnTop = 99;
    auto& film = *drawing::viewport().getTarget();
    auto* corner = film.addViewport(camera, kOnTop, 0, 0, 0.02f, 0.02f);
    corner->setVisibilityMask(drawing::SeenCaptures);
    film._beginUpdate();
    film._updateViewport(corner, false);
    film._endUpdate();
    // The viewport points to the camera, so it goes first.
    film.removeViewport(kOnTop);
    while (stand->numAttachedObjects()) scene.destroyMovableObject(stand->detachObject(static_cast<unsigned short>(0)));
    scene.destroySceneNode(stand);
}

void warmUpPictures() {
    Quality::beginAnew();
    static bool warm = false;
    // A static's initialiser runs once, so the callback is registered a single time, however many
    // matches there are.
    static const bool once = (Renderer::beforeClose([] { warm = false; }), true);
    (void)once;
    if (warm || !Renderer::isOpen()) return;
    warm = true;
    for (const auto& drawable : findAll<Drawable>())
        if (!drawable->isSeldom()) drawable->buildNow();
    warmUpEffects();

    drawEachOnce(materialsInUse());
}
