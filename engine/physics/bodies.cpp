/*
 * Ties colliders, triggers and the one ball to the entries that Physics keeps for them. Each takes
 * a number when first enabled, is switched on and off under it, and gives it back when destroyed.
 * The ball's Bullet body, by contrast, is built at each enabling and dropped at each disabling, so
 * settings made in between are kept in the component. At the end the fields that scene files may
 * set are registered.
 */
#include "engine/physics/physics_world.hpp"
#include "engine/scene/exposed.hpp"

using namespace physics;

// The offset turns with the object but is not scaled: with the object at (5, 0, 0), turned half
// round about y, an offset of (1, 0, 0) leads to (4, 0, 0).
static Pose shifted(const Object& object, Vec3 offset) {
    Pose place = object.pose();
    place.position = place.position + place.turn * offset;
    return place;
}
Collider::~Collider() {
    if (number_.given()) Physics::self().releaseBody(number_);
}
Trigger::~Trigger() {
    if (number_.given()) Physics::self().releaseZone(number_);
}
BallBody::~BallBody() {
    if (number_.given()) Physics::self().releaseBody(number_);
}

Pose Collider::place() const { return shifted(object(), offset); }
Pose Trigger::place() const { return shifted(object(), offset); }

void Collider::onEnable() {
    auto& physics = Physics::self();
    // Registered at the first enabling only; onDisable switches the entry off but keeps the number
    // until the destructor gives it back.
    if (!number_.given()) number_ = physics.addBody(this, object());
    physics.turn(physics.bodies[number_], true);
}
void Collider::onDisable() {
    auto& physics = Physics::self();
    physics.turn(physics.bodies[number_], false);
}

void Trigger::onEnable() {
    auto& physics = Physics::self();
    if (!number_.given()) number_ = physics.addZone();
    Zone& zone = physics.zones[number_];
    zone.trigger = this;
    zone.object = object();
    zone.mask = tagMask(tags);
    zone.volume = volume;
    zone.reach = reachOf(volume);
    zone.place = place();
    zone.on = true;
    // Goes up at each switching on or off, so a count noted before no longer matches.
    ++zone.generation;
}
void Trigger::onDisable() {
    Zone& zone = Physics::self().zones[number_];
    zone.on = false;
    zone.inside.clear();
    ++zone.generation;
}
std::vector<Ref<Object>> Trigger::inside() const {
    std::vector<Ref<Object>> found;
    if (!number_.given()) return found;
    auto& physics = Physics::self();
    for (const Inside& entry : physics.zones[number_].inside) found.push_back(physics.bodies[entry.body].object);
    return found;
}

void BallBody::onEnable() {
    auto& physics = Physics::self();
    check(!physics.ball, "there is a ball already: ", physics.ball ? physics.ball->object().path() : "");
    physics.beginAnew();
    physics.ball = this;
    if (!number_.given()) number_ = physics.addBody(nullptr, object());
    // The solid keeps a plain pointer to this shape, so the shape is made first and stays until
    // the next enabling replaces it.
    physics.ballShape = std::make_unique<btSphereShape>(radius_);
    btVector3 inertia;
    physics.ballShape->calculateLocalInertia(kMass, inertia);
    physics.ballSolid = std::make_unique<btRigidBody>(
        btRigidBody::btRigidBodyConstructionInfo(kMass, nullptr, physics.ballShape.get(), inertia));
    // Otherwise Bullet puts a ball to sleep that barely moves.
    physics.ballSolid->setActivationState(DISABLE_DEACTIVATION);
    physics.ballSolid->setRestitution(1);   // products count: each surface holds the wanted value
    physics.ballSolid->setFriction(1);
    physics.ballSolid->setUserIndex(number_);
    physics.bullet.addRigidBody(physics.ballSolid.get(), kBallGroup, kOthers);
    physics.turn(physics.bodies[number_], true);
    physics.bodies[number_].radius = radius_;
    physics.jump(object().position());
    // With both ends equal, shownPlace does not show a flight from the old place.
    physics.before = physics.now;
    written_ = object().position();
    // The new solid knows nothing of a mode that was set earlier.
    if (kinematic_) kinematic(true);
}
void BallBody::onDisable() {
    auto& physics = Physics::self();
    physics.turn(physics.bodies[number_], false);
    // Bullet's world keeps a plain pointer, so the solid leaves it before being destroyed.
    physics.bullet.removeRigidBody(physics.ballSolid.get());
    physics.ballSolid.reset();
    for (auto& body : physics.bodies) body.touched = false;
    physics.ball = nullptr;
}

void BallBody::place(Vec3 position) {
    object().place(position);
    if (!active()) return;
    auto& physics = Physics::self();
    physics.jump(position);
    physics.before = position;
    // Read back from the object, because shownPlace compares exactly with what it returns.
    written_ = object().position();
}
Vec3 BallBody::velocity() const {
    return active() ? fromBullet(Physics::self().ballSolid->getLinearVelocity()) : Vec3{};
}
void BallBody::velocity(Vec3 v) {
    if (active() && !kinematic_) Physics::self().ballSolid->setLinearVelocity(toBullet(v));
}
void BallBody::spin(Vec3 w) {
    if (active() && !kinematic_) Physics::self().ballSolid->setAngularVelocity(toBullet(w));
}

// A sphere's inertia grows with the square of its radius, twice the radius giving four times as
// much, so it is worked out anew. While inactive only radius_ changes, and onEnable builds with
// it.
void BallBody::radius(float metres) {
    radius_ = metres;
    if (!active()) return;
    auto& physics = Physics::self();
    physics.ballShape->setUnscaledRadius(metres);
    btVector3 inertia;
    physics.ballShape->calculateLocalInertia(kMass, inertia);
    physics.ballSolid->setMassProps(kMass, inertia);
    physics.bodies[number_].radius = metres;
}

void BallBody::kinematic(bool on) {
    kinematic_ = on;
    if (!active()) return;
    auto& physics = Physics::self();
    btRigidBody& body = *physics.ballSolid;
    const int flags = body.getCollisionFlags();
    body.setCollisionFlags(
        on ? flags | btCollisionObject::CF_KINEMATIC_OBJECT : flags & ~btCollisionObject::CF_KINEMATIC_OBJECT);
    // Both ways nothing is left over, or the ball inherits the speed of the hand that carried it.
    body.setLinearVelocity({0, 0, 0});
    body.setAngularVelocity({0, 0, 0});
    // Bullet derives a kinematic body's speed from the way between these two transforms; equal,
    // they give none.
    body.setInterpolationWorldTransform(body.getWorldTransform());
    push_ = {};
    if (on)
        for (auto& other : physics.bodies) other.touched = false;   // who touches it at the release touches it anew
}

// Between two steps the ball is shown part of the way: from 2 to 4 at a share of 0.25 it stands at
// 2.5. When it is inactive, carried, or moved by other code since the last writing, the object's
// own place counts.
Vec3 BallBody::shownPlace() const {
    if (!active() || kinematic_ || object().position() != written_) return object().position();
    return mix(Physics::self().before, Physics::self().now, world.stepShare());
}

void BallBody::pushOnce(Vec3 force) {
    if (!kinematic_) push_ += force;
}
// At a Clock::scale of 0.5 a force of 10 adds 5.
void BallBody::pushFrame(Vec3 force) { pushOnce(force * Clock::scale); }

// ---- scene files ----------------------------------------------------------------------------------------------------

namespace {
// The index becomes the kind, so the names must stand in the order of Volume::Kind: "box" gives 3.
// An unknown name leaves kind as it was.
bool parseKind(std::string_view from, Volume::Kind& kind) {
    constexpr std::string_view names[] = {"sphere", "capsule", "cylinder", "box", "wedge"};
    for (int i = 0; i < 5; ++i)
        if (names[i] == from) {
            kind = Volume::Kind(i);
            return true;
        }
    return false;
}
}   // namespace
template <class Bodied>
static void exposeVolume(Exposed<Bodied>& exposed) {
    exposed.text("shape", [](Bodied& b, std::string_view value) { return parseKind(value, b.volume.kind); })
        .text("radius", [](Bodied& b, std::string_view value) { return exposed::parse(value, b.volume.radius); })
        .text("height", [](Bodied& b, std::string_view value) { return exposed::parse(value, b.volume.height); })
        .text("size", [](Bodied& b, std::string_view value) { return exposed::parse(value, b.volume.size); })
        .text("angle", [](Bodied& b, std::string_view value) { return exposed::parse(value, b.volume.angle_deg); })
        .FIELD(offset);
}
// Runs during static initialisation; the bool is there only to have the call made.
static const bool exposedAll = [] {
    Exposed<Collider> collider("Collider");
    exposeVolume(collider);
    collider.text("bounce", [](Collider& c, std::string_view value) { return exposed::parse(value, c.surface.bounce); })
        .text(
            "friction", [](Collider& c, std::string_view value) { return exposed::parse(value, c.surface.friction); });
    Exposed<Trigger> trigger("Trigger");
    exposeVolume(trigger);
    trigger.FIELD(tags).FIELD(stay);
    Exposed<BallBody>("BallBody");
    return true;
}();
