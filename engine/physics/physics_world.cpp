/*
 * Runs the match's simulation: Bullet moves the ball and finds its contacts, while this code
 * supplies gravity, drag, the speed limit and the bookkeeping. Each step first lets bodies and
 * zones follow their objects, then takes over what code did to the ball, flies it in sub-steps,
 * writes it back to its object, and only then delivers events. Bodies and zones live in numbered
 * places that are used again; a generation tells the present owner from earlier ones. The ball has
 * a place among the bodies too, but without collider or solid.
 */
#include "engine/physics/physics_world.hpp"

#include <algorithm>
#include <map>

extern btScalar gContactBreakingThreshold;

using namespace physics;

constexpr float kGrass = 0.005f;      // the ball then rests at 0.255
constexpr float kApart = 0.03f;       // a touching pair has parted when the gap is wider: a settling ball trembles
constexpr float kNearBall = 3;        // it flies no farther in a step
constexpr float kRestSpeed = 0.15f;   // on the grass: drag alone never stops a ball, and rules wait for speed 0

/// Tags become bits when they are first used.
static uint32_t tagBit(const std::string& tag) {
    static std::map<std::string, uint32_t> bits;
    const auto known = bits.find(tag);
    if (known != bits.end()) return known->second;
    check(bits.size() < 32, "more than 32 different tags on bodies: \"", tag, "\"");
    // The right side is evaluated first, so the size is that before the insertion: the first tag
    // gets 1, the second 2, the third 4. The check above keeps the shift below 32.
    return bits[tag] = 1u << bits.size();
}
uint32_t physics::tagMask(const std::vector<std::string>& tags) {
    uint32_t mask = 0;
    for (const auto& tag : tags) mask |= tagBit(tag);
    // An empty list means every tag, hence all bits.
    return mask ? mask : ~0u;
}

static std::unique_ptr<btCollisionShape> shapeOf(const Volume& volume) {
    switch (volume.kind) {
    case Volume::Kind::Sphere: return std::make_unique<btSphereShape>(volume.radius);
    case Volume::Kind::Capsule:
        // Bullet wants the distance between the centres of the two caps: height 1.8 and radius 0.3
        // give 1.2. A capsule lower than its own width becomes a sphere.
        return std::make_unique<btCapsuleShape>(volume.radius, std::max(0.0f, volume.height - 2 * volume.radius));
    case Volume::Kind::Cylinder:
        return std::make_unique<btCylinderShape>(btVector3(volume.radius, volume.height / 2, volume.radius));
    case Volume::Kind::Box:   return std::make_unique<btBoxShape>(toBullet(volume.size / 2));
    case Volume::Kind::Wedge: break;
    }
    fail("a wedge can only be a trigger");
}

Physics::World::World() : grassShape({0, 1, 0}, kGrass) {
    gContactBreakingThreshold = 0.001f;   // with the default and short sub-steps bounces come out at random
    bullet.setGravity({0, 0, 0});         // ours is in fly(): the flight predictor uses the same formula
    // Bullet then refreshes the boxes of active objects only. Bodies are kept asleep, so
    // followObjects() has to refresh theirs.
    bullet.setForceUpdateAllAabbs(false);
    bullet.getSolverInfo().m_splitImpulsePenetrationThreshold = 0;   // a man placed into the ball must not shoot it
    grass.setCollisionShape(&grassShape);
    grass.setRestitution(0.6f);
    grass.setFriction(0.6f);
    // Group and mask let the grass, like the bodies in sortIn(), meet nothing but the ball.
    bullet.addCollisionObject(&grass, kOthers, kBallGroup);
    world.at(::World::Part::Physics, [this] { step(); });
    world.at(::World::Part::End, [this] { show(); });
}
Physics::World::~World() {
    if (ballSolid) bullet.removeRigidBody(ballSolid.get());
    for (auto& body : bodies)
        if (body.on && body.solid) bullet.removeCollisionObject(body.solid.get());
    bullet.removeCollisionObject(&grass);
}

// ---- bodies and triggers coming and going ---------------------------------------------------------------------------

/// The library remembers in which order earlier matches had their pairs, and solves contacts in that order. Every match
/// begins without such a past, or equal seeds would not give equal matches.
void Physics::World::beginAnew() {
    for (auto& body : bodies)
        if (body.on && body.solid) bullet.removeCollisionObject(body.solid.get());
    bullet.removeCollisionObject(&grass);
    broadphase.resetPool(&dispatcher);
    solver.reset();
    bullet.addCollisionObject(&grass, kOthers, kBallGroup);
    // In the order of their numbers, which is therefore the same for equal matches.
    for (auto& body : bodies)
        if (body.on && body.solid) sortIn(body);
}

/// The lowest number that is free, so that a match gives the same numbers whatever was played before.
template <class Thing>
static int takePlace(std::vector<Thing>& things, std::vector<int>& unused) {
    if (unused.empty()) {
        // Growing may move all entries, so no reference to a body or zone may be kept across
        // addBody() or addZone().
        things.emplace_back();
        return int(things.size()) - 1;
    }
    const auto lowest = std::ranges::min_element(unused);
    const int number = *lowest;
    unused.erase(lowest);
    return number;
}

// Without a collider it is a bare entry, as for the ball: it has a tag, a generation and a place
// for triggers, but no solid of its own. It stays off until turn().
int Physics::World::addBody(Collider* collider, Object& object) {
    const int number = takePlace(bodies, unusedBodies);
    Body& body = bodies[number];
    body.object = object;
    body.collider = collider;
    if (!collider) return number;
    body.solid = std::make_unique<btCollisionObject>();
    body.solid->setUserIndex(number);
    // Asleep, it is left out when Bullet refreshes boxes in each sub-step.
    body.solid->forceActivationState(ISLAND_SLEEPING);
    return number;
}
int Physics::World::addZone() { return takePlace(zones, unusedZones); }

// The generation goes on counting: whoever remembers the old body must not take the new one for it.
void Physics::World::releaseBody(int number) {
    const int generation = bodies[number].generation + 1;
    bodies[number] = {};
    bodies[number].generation = generation;
    unusedBodies.push_back(number);
}
void Physics::World::releaseZone(int number) {
    const int generation = zones[number].generation + 1;
    zones[number] = {};
    zones[number].generation = generation;
    unusedZones.push_back(number);
}

void Physics::World::sortIn(Body& body) {
    bullet.addCollisionObject(body.solid.get(), kOthers, kBallGroup);
    body.boxIsOld = false;
}

// Every switch, on or off, raises the generation. Off and on again within a frame thus leaves a
// number two higher, by which triggers and queued events recognise the change. The tag is read
// here, so a new one counts from the next switch.
void Physics::World::turn(Body& body, bool on) {
    body.on = on;
    body.touched = false;
    ++body.generation;
    body.tag = tagBit(body.object->tag);
    if (!body.solid) return;
    if (on) {
        // The shape is built again only if the volume has changed since it was last on.
        if (!body.shape || body.volume != body.collider->volume) {
            body.volume = body.collider->volume;
            body.shape = shapeOf(body.volume);
            body.solid->setCollisionShape(body.shape.get());
        }
        body.solid->setRestitution(body.collider->surface.bounce);
        body.solid->setFriction(body.collider->surface.friction);
        // Before sortIn(), because Bullet computes the box from the transform when the solid is
        // added.
        move(body, body.collider->place());
        sortIn(body);
    } else {
        bullet.removeCollisionObject(body.solid.get());
    }
}

void Physics::World::move(Body& body, const Pose& place) {
    body.place = place;
    const Volume& volume = body.volume;
    const bool tall = volume.kind == Volume::Kind::Capsule || volume.kind == Volume::Kind::Cylinder;
    const float stem = tall ? std::max(0.0f, volume.height / 2 - volume.radius) : 0;
    body.radius =
        volume.kind == Volume::Kind::Box ? std::min({volume.size.x, volume.size.y, volume.size.z}) / 2 : volume.radius;
    body.low = place.position - Vec3{0, stem, 0};
    body.high = place.position + Vec3{0, stem, 0};
    body.solid->setWorldTransform(toBullet(place));
    body.solid->setInterpolationWorldTransform(toBullet(place));
    body.boxIsOld = true;
}

// ---- one step -------------------------------------------------------------------------------------------------------

void Physics::World::step() {
    followObjects();
    events.clear();
    if (ball) {
        takeBack();
        const bool flies = !ball->kinematic_;
        // Force times time over mass: 500 N during 0.02 s on 5 kg add 2 m/s. The whole push comes
        // before the first sub-step and is used once.
        if (flies)
            ballSolid->setLinearVelocity(
                ballSolid->getLinearVelocity() + toBullet(ball->push_ * (kStep_s / BallBody::kMass)));
        ball->push_ = {};
        for (int sub = 0; sub < kSubSteps; ++sub) {
            if (flies) fly(sub);
            noticeBall();
            // A ball moved by code stays put during the step, so one look at the triggers is
            // enough.
            if (!flies) break;
        }
        // Before any event goes out, so that callbacks find the ball's object at its new place.
        giveBack();
    }
    noticeBodies();
    deliver();
}

void Physics::World::followObjects() {
    const Vec3 centre = ball ? ball->object().position() : Vec3{};
    for (auto& body : bodies) {
        if (!body.on || !body.collider) continue;
        const Pose place = body.collider->place();
        if (place.position != body.place.position || place.turn != body.place.turn) move(body, place);
        // To sort in all men in each step would take the library longer than all else that it does.
        if (body.boxIsOld && length(place.position - centre) < kNearBall + reachOf(body.volume)) {
            // A body far from the ball keeps its old box and the mark. The box is caught up in the
            // first step that has the ball near, even if the body has long stood still.
            bullet.updateSingleAabb(body.solid.get());
            body.boxIsOld = false;
        }
    }
    for (auto& zone : zones)
        if (zone.on) zone.place = zone.trigger->place();
}

void Physics::World::fly(int sub) {
    // Gravity first, then drag, as in plotFlight(); a change to one must be made in the other, or
    // predictions drift from the real flight.
    btVector3 velocity = (ballSolid->getLinearVelocity() + toBullet(kGravity) * kSub_s) * (1 - kSub_s * ball->drag_);
    const float flat = std::hypot(velocity.x(), velocity.z());
    // Only the speed over the grass is limited, with its direction kept: 30 and 40 make 50 and
    // become 24 and 32. Rising and falling are untouched.
    if (flat > BallBody::kHighestSpeed) {
        velocity.setX(velocity.x() * BallBody::kHighestSpeed / flat);
        velocity.setZ(velocity.z() * BallBody::kHighestSpeed / flat);
    }
    ballSolid->setLinearVelocity(velocity);
    // With 0 as the most sub-steps, Bullet makes exactly one step of the given length and does not
    // interpolate.
    bullet.stepSimulation(kSub_s, 0);

    const Vec3 centre = fromBullet(ballSolid->getWorldTransform().getOrigin());
    bool onGrass = false;
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold* pair = dispatcher.getManifoldByIndexInternal(i);
        // Bullet also keeps pairs whose boxes merely overlap; without a contact point they do not
        // touch.
        if (!pair->getNumContacts()) continue;
        const btCollisionObject* other = pair->getBody0() == ballSolid.get() ? pair->getBody1() : pair->getBody0();
        if (other == &grass) onGrass = true;
        else touch(*other, fromBullet(pair->getContactPoint(0).getPositionWorldOnB()), fromBullet(velocity), sub);
    }
    // A contact ends only beyond kApart: at a gap of 0.02 the body still counts as touched and
    // reports nothing new, at 0.04 the next touch is a new contact.
    for (auto& body : bodies)
        if (body.touched && body.solid && gapTo(body.volume, body.place, centre, centre, ball->radius_) > kApart)
            body.touched = false;
    // Slowness alone is not enough, since a ball at the top of its flight is slow as well.
    if (onGrass && ballSolid->getLinearVelocity().length() < kRestSpeed) {
        ballSolid->setLinearVelocity({0, 0, 0});
        ballSolid->setAngularVelocity({0, 0, 0});
    }
}

void Physics::World::touch(const btCollisionObject& solid, Vec3 point, Vec3 velocity, int sub) {
    const auto number = size_t(solid.getUserIndex());
    Body& body = bodies[number];
    // Only the first touch is told; the mark stays until fly() finds the two apart or the body is
    // switched. The velocity handed in is from before the impact, not that of the rebound.
    if (std::exchange(body.touched, true)) return;
    events.push_back({Kind::Contact, int(Kind::Contact), sub, int(number), body.generation,
                      bodies[ball->number_].generation, point, velocity});
}

// ---- the ball and its object ----------------------------------------------------------------------------------------

void Physics::World::jump(Vec3 position) {
    btTransform place = ballSolid->getWorldTransform();
    place.setOrigin(toBullet(position));
    ballSolid->setWorldTransform(place);
    ballSolid->setInterpolationWorldTransform(place);
    bullet.updateSingleAabb(ballSolid.get());
    // giveBack() makes this the start of the next shown stretch, so pictures do not slide the ball
    // across the jump.
    now = position;
}

void Physics::World::takeBack() {
    const Vec3 position = ball->object().position();
    // Any difference from what the last step wrote means that code has moved the object, and the
    // simulation follows it.
    if (position != ball->written_) jump(position);
    if (const Quat turn = ball->object().turn(); turn != ball->writtenTurn_) {
        ballSolid->getWorldTransform().setRotation({turn.x, turn.y, turn.z, turn.w});
        ballSolid->setInterpolationWorldTransform(ballSolid->getWorldTransform());
    }
}

void Physics::World::giveBack() {
    before = now;
    now = fromBullet(ballSolid->getWorldTransform().getOrigin());
    const btQuaternion turn = ballSolid->getWorldTransform().getRotation();
    ball->object().turn({turn.x(), turn.y(), turn.z(), turn.w()});
    ball->object().position(now);
    // Read back from the object rather than copied from now: takeBack() compares exactly, and a
    // rounding on the way through the object would otherwise look like a move in every step.
    ball->written_ = ball->object().position();
    ball->writtenTurn_ = ball->object().turn();
    Body& body = bodies[ball->number_];
    body.low = body.high = now;
}

void Physics::World::show() {
    if (ball) ball->object().showAt(ball->shownPlace() + ball->shownAside);
}
