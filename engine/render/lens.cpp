/*
 * Hands the pose and view of the lens that films to one OGRE camera, and works out where places
 * and pixels lie without needing that camera. onLate keeps the values of the last two logic
 * frames, and follow blends them before a picture. project, through and follow hold the same
 * geometry and must change together.
 */
#include "engine/render/lens.hpp"

#include <OgreCamera.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreViewport.h>

#include <cmath>
#include <vector>

#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/object.hpp"

static auto lensExposed = Exposed<Lens>("Lens").FIELD(view).FIELD(farClip);

namespace {

constexpr float kNearest = 0.4f;

/// The lenses that are switched on; the last one films.
std::vector<Lens*> lenses;

// At 90 degrees in a window 1000 pixels high, a place 10 m ahead and 2 m to the right has a reach
// of 500 / 10 = 50 and lands 100 pixels right of the axis. The distance counts without its sign,
// so places behind the lens get a pixel too: callers must look at z.
Vec3 project(Vec3 place, const Pose& from, float view_deg, Vec2 shift) {
    const Vec3 own = from.turn.inverse() * (place - from.position);
    const Vec2 size = Renderer::size();
    const float reach = size.y / 2 / std::tan(view_deg / 2 * kDegree) / std::max(std::fabs(own.z), 1e-4f);
    const Vec2 axis = size / 2 + shift * size.y;
    return {axis.x + own.x * reach, axis.y - own.y * reach, own.z};
}

/// One camera of OGRE's serves all lenses.
struct Film {
    Ogre::Camera* camera = nullptr;
    Ogre::SceneNode* node = nullptr;

    Film() {
        Renderer::beforePicture(-10, [this](float share) { follow(share); });
        Renderer::beforeClose([this] { camera = nullptr, node = nullptr; });
    }
    void follow(float share) {
        const Lens* lens = Lens::filming();
        if (!lens) return;
        if (!camera) open();
        const Pose pose = lens->object().shown(share);
        const Vec2 size = Renderer::size();
        node->setPosition(toOgre(pose.position));
        node->setOrientation(toOgre(pose.turn));
        const float view_deg = lens->shownView(share);
        camera->setFOVy(Ogre::Degree(view_deg));
        // The film is 2 tan(view / 2) high at distance 1, so at 90 degrees a shift of 0.25 is an
        // offset of 0.5. The frustum goes left and up to move the picture right and down.
        const Vec2 offset = lens->shownShift(share) * (2 * std::tan(view_deg / 2 * kDegree));
        camera->setFrustumOffset(-offset.x, offset.y);
        camera->setFarClipDistance(std::max(lens->farClip, 2 * kNearest));
        camera->setAspectRatio(size.x / std::max(size.y, 1.f));
    }
    void open() {
        camera = drawing::scene().createCamera("lens");
        camera->setNearClipDistance(kNearest);
        node = drawing::scene().getRootSceneNode()->createChildSceneNode();
        node->attachObject(camera);
        drawing::viewport().setCamera(camera);
    }
};

}   // namespace

Lens* Lens::filming() { return lenses.empty() ? nullptr : lenses.back(); }

void Lens::film() {
    std::erase(lenses, this);
    lenses.push_back(this);
}

void Lens::onEnable() {
    static Film film;
    // Both ends of the blend start alike, or the first pictures would glide up from 0.
    before_ = last_ = view;
    shiftBefore_ = shiftLast_ = shift;
    this->film();
}

void Lens::onDisable() { std::erase(lenses, this); }

void Lens::onLate() {
    before_ = last_;
    last_ = view;
    shiftBefore_ = shiftLast_;
    shiftLast_ = shift;
}

void Lens::cutTo(Vec3 position, Vec3 target) {
    if (Lens* lens = filming()) lens->cut(position, lookAlong(target - position), lens->view);
}

void Lens::cut(Vec3 position, Quat turn, float view_deg) {
    object().place(position, turn);
    // With both remembered values overwritten there is nothing left to blend, so the field of view
    // jumps too.
    view = before_ = last_ = view_deg;
    shiftBefore_ = shiftLast_ = shift;
}

float Lens::shownView(float share) const { return mix(before_, last_, share); }
Vec2 Lens::shownShift(float share) const { return mix(shiftBefore_, shiftLast_, share); }

Vec3 Lens::toScreen(Vec3 place) const { return project(place, object().pose(), view, shift); }
Vec3 Lens::toScreen(Vec3 place, float share) const {
    return project(place, object().shown(share), shownView(share), shownShift(share));
}

bool Lens::sees(Vec3 place) const {
    const Vec3 pixel = toScreen(place);
    const Vec2 size = Renderer::size();
    return pixel.z > 0 && pixel.x >= 0 && pixel.x <= size.x && pixel.y >= 0 && pixel.y <= size.y;
}

// Undoes project for the logic frame's pose: subtracts the shifted axis, scales pixels to slopes
// and turns y upwards again.
Vec3 Lens::through(Vec2 pixel) const {
    const Vec2 size = Renderer::size();
    const float unit = std::tan(view / 2 * kDegree) / (size.y / 2);
    const Vec2 own = (pixel - size / 2 - shift * size.y) * unit;
    return normalised(object().turn() * Vec3{own.x, -own.y, 1});
}

Vec3 Lens::onGround(Vec2 pixel, float height) const {
    const Vec3 from = object().position(), ray = through(pixel);
    // From 10 m up, a ray with y = -0.5 meets height 0 after 20 m. A level ray, or a plane behind
    // the lens, gives no positive reach, and farClip stands in.
    const float reach = std::fabs(ray.y) > 1e-5f ? (height - from.y) / ray.y : -1;
    return from + ray * (reach > 0 ? reach : farClip);
}
