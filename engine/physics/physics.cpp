#include "engine/physics/physics.hpp"

#include <btBulletDynamicsCommon.h>

#include <algorithm>
#include <map>
#include <memory>

#include "engine/scene/exposed.hpp"
#include "engine/scene/world.hpp"

extern btScalar gContactBreakingThreshold;

namespace {
constexpr float kSub_s = Physics::kStep_s / Physics::kSubSteps;
constexpr float kGrass = 0.005f;         // the ball then rests at 0.255
constexpr float kApart = 0.03f;          // a touching pair has parted when the gap is wider: a settling ball trembles
constexpr float kRestSpeed = 0.15f;      // on the grass: drag alone never stops a ball, and rules wait for speed 0
constexpr int kBallGroup = 2, kOthers = 1;

btVector3 toBullet(Vec3 v) { return {v.x, v.y, v.z}; }
Vec3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
btTransform toBullet(const Pose& pose) {
    return btTransform(btQuaternion(pose.turn.x, pose.turn.y, pose.turn.z, pose.turn.w), toBullet(pose.position));
}

/// Tags become bits when they are first used.
uint32_t tagBit(const std::string& tag) {
    static std::map<std::string, uint32_t> bits;
    const auto known = bits.find(tag);
    if (known != bits.end()) return known->second;
    check(bits.size() < 32, "more than 32 different tags on bodies: \"", tag, "\"");
    return bits[tag] = 1u << bits.size();
}
uint32_t tagMask(const std::vector<std::string>& tags) {
    uint32_t mask = 0;
    for (const auto& tag : tags) mask |= tagBit(tag);
    return mask ? mask : ~0u;
}

std::unique_ptr<btCollisionShape> shapeOf(const Volume& volume) {
    switch (volume.kind) {
    case Volume::Kind::Sphere: return std::make_unique<btSphereShape>(volume.radius);
    case Volume::Kind::Capsule:
        return std::make_unique<btCapsuleShape>(volume.radius, std::max(0.0f, volume.height - 2 * volume.radius));
    case Volume::Kind::Cylinder:
        return std::make_unique<btCylinderShape>(btVector3(volume.radius, volume.height / 2, volume.radius));
    case Volume::Kind::Box: return std::make_unique<btBoxShape>(toBullet(volume.size / 2));
    case Volume::Kind::Wedge: break;
    }
    fail("a wedge can only be a trigger");
}

struct Body {
    Ref<Object> object;
    Collider* collider = nullptr;   // none: the ball
    Volume volume;
    std::unique_ptr<btCollisionShape> shape;
    std::unique_ptr<btCollisionObject> solid;
    Pose place;
    Vec3 low, high;                 // the stem of its capsule, for triggers
    float radius = 0;
    uint32_t tag = 0;
    int generation = 0;             // raised each time it is switched on or off
    bool on = false;
    bool touched = false;           // by the ball
};

struct Inside {
    int body, generation;
    bool isNew;                     // came in this step
};
struct Zone {
    bool on = false;
    float reach = 0;                // of a ball around it: a quick first test
    Pose place;
    std::vector<Inside> inside;
    uint32_t mask = 0;
    int generation = 0;
    Volume volume;
    Ref<Object> object;
    Trigger* trigger = nullptr;
};

enum class Kind { Exit, Enter, Stay, Contact };
struct Event {
    Kind kind;
    int turn;                       // within the step: the kind, but who only passes through comes before he leaves
    int first, second;              // contacts: sub-step, body; triggers: number, body
    int generation, other;          // with which both sides must still be on
    Vec3 point, velocity;
    auto order() const { return std::tuple(turn, first, second); }
};
}   // namespace

struct Physics::World {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld bullet{&dispatcher, &broadphase, &solver, &configuration};
    btStaticPlaneShape grassShape{{0, 1, 0}, kGrass};
    btCollisionObject grass;

    std::vector<Body> bodies;                    // by number; numbers are never used again
    std::vector<Zone> zones;
    BallBody* ball = nullptr;
    std::unique_ptr<btSphereShape> ballShape;
    std::unique_ptr<btRigidBody> ballSolid;
    Vec3 before, now;                            // the ball after the last two steps
    std::vector<Event> events;
    std::function<void(const char*, const Object&, const Object&)> watcher;

    World() {
        gContactBreakingThreshold = 0.001f;      // with the default and short sub-steps bounces come out at random
        bullet.setGravity({0, 0, 0});            // ours is in fly(): the flight predictor uses the same formula
        bullet.setForceUpdateAllAabbs(false);
        bullet.getSolverInfo().m_splitImpulsePenetrationThreshold = 0;   // a man placed into the ball must not shoot it
        grass.setCollisionShape(&grassShape);
        grass.setRestitution(0.6f);
        grass.setFriction(0.6f);
        bullet.addCollisionObject(&grass, kOthers, kBallGroup);
        world.at(::World::Part::Physics, [this] { step(); });
        world.at(::World::Part::End, [this] { show(); });
    }
    ~World() {
        if (ballSolid) bullet.removeRigidBody(ballSolid.get());
        for (auto& body : bodies)
            if (body.on && body.solid) bullet.removeCollisionObject(body.solid.get());
        bullet.removeCollisionObject(&grass);
    }

    // ---- bodies and triggers coming and going
    int add(Collider& collider) {
        Body& body = bodies.emplace_back();
        body.object = collider.object();
        body.collider = &collider;
        body.solid = std::make_unique<btCollisionObject>();
        body.solid->setUserIndex(int(bodies.size()) - 1);
        body.solid->forceActivationState(ISLAND_SLEEPING);
        return int(bodies.size()) - 1;
    }
    void turn(Body& body, bool on) {
        body.on = on;
        body.touched = false;
        ++body.generation;
        body.tag = tagBit(body.object->tag);
        if (!body.solid) return;
        if (on) {
            if (!body.shape || body.volume != body.collider->volume) {
                body.volume = body.collider->volume;
                body.shape = shapeOf(body.volume);
                body.solid->setCollisionShape(body.shape.get());
            }
            body.solid->setRestitution(body.collider->surface.bounce);
            body.solid->setFriction(body.collider->surface.friction);
            move(body, body.collider->place());
            bullet.addCollisionObject(body.solid.get(), kOthers, kBallGroup);
        } else {
            bullet.removeCollisionObject(body.solid.get());
        }
    }
    void move(Body& body, const Pose& place) {
        body.place = place;
        const Volume& volume = body.volume;
        const bool tall = volume.kind == Volume::Kind::Capsule || volume.kind == Volume::Kind::Cylinder;
        const float stem = tall ? std::max(0.0f, volume.height / 2 - volume.radius) : 0;
        body.radius = volume.kind == Volume::Kind::Box ? std::min({volume.size.x, volume.size.y, volume.size.z}) / 2
                                                       : volume.radius;
        body.low = place.position - Vec3{0, stem, 0};
        body.high = place.position + Vec3{0, stem, 0};
        body.solid->setWorldTransform(toBullet(place));
        body.solid->setInterpolationWorldTransform(toBullet(place));
        if (body.solid->getBroadphaseHandle()) bullet.updateSingleAabb(body.solid.get());
    }

    // ---- one step
    void step() {
        followObjects();
        events.clear();
        if (ball) {
            takeBack();
            const bool flies = !ball->kinematic_;
            if (flies) ballSolid->setLinearVelocity(ballSolid->getLinearVelocity() +
                                                    toBullet(ball->push_ * (kStep_s / BallBody::kMass)));
            ball->push_ = {};
            for (int sub = 0; sub < kSubSteps; ++sub) {
                if (flies) fly(sub);
                noticeBall();
                if (!flies) break;
            }
            giveBack();
        }
        noticeBodies();
        deliver();
    }
    void followObjects() {
        for (auto& body : bodies) {
            if (!body.on || !body.collider) continue;
            const Pose place = body.collider->place();
            if (place.position != body.place.position || place.turn != body.place.turn) move(body, place);
        }
        for (auto& zone : zones)
            if (zone.on) zone.place = zone.trigger->place();
    }

    void fly(int sub) {
        btVector3 velocity = (ballSolid->getLinearVelocity() + toBullet(kGravity) * kSub_s) *
                             (1 - kSub_s * ball->drag_);
        const float flat = std::hypot(velocity.x(), velocity.z());
        if (flat > BallBody::kHighestSpeed) {
            velocity.setX(velocity.x() * BallBody::kHighestSpeed / flat);
            velocity.setZ(velocity.z() * BallBody::kHighestSpeed / flat);
        }
        ballSolid->setLinearVelocity(velocity);
        bullet.stepSimulation(kSub_s, 0);

        const Vec3 centre = fromBullet(ballSolid->getWorldTransform().getOrigin());
        bool onGrass = false;
        for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
            const btPersistentManifold* pair = dispatcher.getManifoldByIndexInternal(i);
            if (!pair->getNumContacts()) continue;
            const btCollisionObject* other = pair->getBody0() == ballSolid.get() ? pair->getBody1() : pair->getBody0();
            if (other == &grass) onGrass = true;
            else touch(*other, fromBullet(pair->getContactPoint(0).getPositionWorldOnB()), fromBullet(velocity), sub);
        }
        for (auto& body : bodies)
            if (body.touched && body.solid &&
                gapTo(body.volume, body.place, centre, centre, ball->radius_) > kApart)
                body.touched = false;
        if (onGrass && ballSolid->getLinearVelocity().length() < kRestSpeed) {
            ballSolid->setLinearVelocity({0, 0, 0});
            ballSolid->setAngularVelocity({0, 0, 0});
        }
    }
    void touch(const btCollisionObject& solid, Vec3 point, Vec3 velocity, int sub) {
        const auto number = size_t(solid.getUserIndex());
        Body& body = bodies[number];
        if (std::exchange(body.touched, true)) return;
        events.push_back({Kind::Contact, int(Kind::Contact), sub, int(number), body.generation,
                          bodies[ball->number_].generation, point, velocity});
    }

    // ---- triggers
    /// Most pairs are far apart: one cheap test settles them.
    static bool nearby(const Zone& zone, Vec3 middle, float reach) {
        const Vec3 apart = middle - zone.place.position;
        const float far = zone.reach + reach;
        return dot(apart, apart) < far * far;
    }
    bool notices(const Zone& zone, const Body& body) const {
        return (zone.mask & body.tag) && zone.object != body.object && !zone.object->isBelow(*body.object);
    }
    void notice(int zoneNumber, int bodyNumber, Vec3 low, Vec3 high, float radius) {
        Zone& zone = zones[zoneNumber];
        const Body& body = bodies[bodyNumber];
        const bool within = notices(zone, body) && gapTo(zone.volume, zone.place, low, high, radius) <= 0;
        auto known = std::ranges::find(zone.inside, bodyNumber, &Inside::body);
        if (known != zone.inside.end() && known->generation != body.generation) {   // off and on again meanwhile
            tell(Kind::Exit, zoneNumber, bodyNumber, Kind::Exit);
            zone.inside.erase(known);
            known = zone.inside.end();
        }
        if (within && known == zone.inside.end()) {
            zone.inside.push_back({bodyNumber, body.generation, true});
            tell(Kind::Enter, zoneNumber, bodyNumber, Kind::Enter);
        } else if (!within && known != zone.inside.end()) {
            tell(Kind::Exit, zoneNumber, bodyNumber, known->isNew ? Kind::Enter : Kind::Exit);
            zone.inside.erase(known);
        }
    }
    void tell(Kind kind, int zone, int body, Kind turn) {
        events.push_back({kind, int(turn), zone, body, zones[zone].generation, bodies[body].generation, {}, {}});
    }
    void noticeBall() {
        const Vec3 centre = fromBullet(ballSolid->getWorldTransform().getOrigin());
        for (size_t z = 0; z < zones.size(); ++z) {
            const Zone& zone = zones[z];
            if (zone.on && (!zone.inside.empty() || nearby(zone, centre, ball->radius_)))
                notice(int(z), ball->number_, centre, centre, ball->radius_);
        }
    }
    void noticeBodies() {
        struct Outer {   // of the bodies that are on, side by side in memory
            Vec3 middle;
            float reach;
            int body;
        };
        static std::vector<Outer> outers;
        outers.clear();
        for (size_t b = 0; b < bodies.size(); ++b)
            if (const Body& body = bodies[b]; body.on && body.collider)
                outers.push_back({(body.low + body.high) / 2, body.radius + (body.high.y - body.low.y) / 2, int(b)});
        for (size_t z = 0; z < zones.size(); ++z) {
            Zone& zone = zones[z];
            if (!zone.on) continue;
            for (const Outer& outer : outers)
                if (!zone.inside.empty() || nearby(zone, outer.middle, outer.reach))
                    notice(int(z), outer.body, bodies[outer.body].low, bodies[outer.body].high,
                           bodies[outer.body].radius);
            std::erase_if(zone.inside, [&](const Inside& entry) {
                if (bodies[entry.body].on) return false;
                tell(Kind::Exit, int(z), entry.body, Kind::Exit);
                return true;
            });
            for (Inside& entry : zone.inside) {
                entry.isNew = false;
                if (zone.trigger->stay) tell(Kind::Stay, int(z), entry.body, Kind::Stay);
            }
        }
    }

    // ---- events: after the step, never from inside the library
    void deliver() {
        const auto due = std::exchange(events, {});
        std::vector<const Event*> sorted;
        for (const Event& event : due) sorted.push_back(&event);
        std::ranges::stable_sort(sorted, {}, [](const Event* event) { return event->order(); });
        for (const Event* event : sorted) {
            if (event->kind == Kind::Contact) deliverContact(*event);
            else deliverZone(*event);
        }
    }
    static void toAll(Object& object, const char* callback, const std::function<void(Component&)>& call) {
        const std::vector<Component*> components(object.components().begin(), object.components().end());
        for (Component* component : components) {
            if (!component->active()) continue;
            try {
                call(*component);
            } catch (const std::exception& problem) {
                logFault(text(object.path(), ", ", callback), problem.what());
            }
        }
    }
    void deliverZone(const Event& event) {
        const Zone& zone = zones[event.first];
        const Body& body = bodies[event.second];
        if (!zone.on || zone.generation != event.generation || !body.object || !zone.object) return;
        if (event.kind != Kind::Exit && (!body.on || body.generation != event.other)) return;
        Object &here = *zone.object, &there = *body.object;
        const char* name = event.kind == Kind::Exit ? "onExit" : event.kind == Kind::Enter ? "onEnter" : "onStay";
        if (watcher && event.kind != Kind::Stay) watcher(name, here, there);
        toAll(here, name, [&](Component& c) {
            if (event.kind == Kind::Exit) c.onExit(there);
            else if (event.kind == Kind::Enter) c.onEnter(there);
            else c.onStay(there);
        });
    }
    void deliverContact(const Event& event) {
        if (!ball) return;
        const Body &body = bodies[event.second], &flying = bodies[ball->number_];
        if (!body.on || body.generation != event.generation || !flying.on || flying.generation != event.other) return;
        const Ref<Object> here = body.object, there = flying.object;
        if (watcher) watcher("onContactBegin", *here, *there);
        toAll(*here, "onContactBegin", [&](Component& c) { c.onContactBegin(*there, event.point, event.velocity); });
        if (here && there)
            toAll(*there, "onContactBegin", [&](Component& c) { c.onContactBegin(*here, event.point, -event.velocity); });
    }

    // ---- the ball and its object
    void jump(Vec3 position) {
        btTransform place = ballSolid->getWorldTransform();
        place.setOrigin(toBullet(position));
        ballSolid->setWorldTransform(place);
        ballSolid->setInterpolationWorldTransform(place);
        bullet.updateSingleAabb(ballSolid.get());
        now = position;
    }
    void takeBack() {   // code has moved the object since the last step: the body follows
        const Vec3 position = ball->object().position();
        if (position != ball->written_) jump(position);
    }
    void giveBack() {
        before = now;
        now = fromBullet(ballSolid->getWorldTransform().getOrigin());
        const btQuaternion turn = ballSolid->getWorldTransform().getRotation();
        ball->object().turn({turn.x(), turn.y(), turn.z(), turn.w()});
        ball->object().position(now);
        ball->written_ = ball->object().position();
        Body& body = bodies[ball->number_];
        body.low = body.high = now;
    }
    void show() {
        if (!ball || ball->kinematic_ || ball->object().position() != ball->written_) return;
        ball->object().showAt(mix(before, now, world.stepShare()));
    }
};

Physics::World& Physics::self() {
    static World* world = new World;   // outlives every component; the system takes the memory back
    return *world;
}

// ---- components -----------------------------------------------------------------------------------------------------

static Pose shifted(const Object& object, Vec3 offset) {
    Pose place = object.pose();
    place.position = place.position + place.turn * offset;
    return place;
}
Pose Collider::place() const { return shifted(object(), offset); }
Pose Trigger::place() const { return shifted(object(), offset); }

void Collider::onEnable() {
    auto& physics = Physics::self();
    if (number_ < 0) number_ = physics.add(*this);
    physics.turn(physics.bodies[number_], true);
}
void Collider::onDisable() {
    auto& physics = Physics::self();
    physics.turn(physics.bodies[number_], false);
}

static float reachOf(const Volume& volume) {
    switch (volume.kind) {
    case Volume::Kind::Sphere: return volume.radius;
    case Volume::Kind::Box: return length(volume.size) / 2;
    default: return std::hypot(volume.radius, volume.height / 2);
    }
}

void Trigger::onEnable() {
    auto& physics = Physics::self();
    if (number_ < 0) {
        number_ = int(physics.zones.size());
        physics.zones.emplace_back();
    }
    Zone& zone = physics.zones[number_];
    zone.trigger = this;
    zone.object = object();
    zone.mask = tagMask(tags);
    zone.volume = volume;
    zone.reach = reachOf(volume);
    zone.place = place();
    zone.on = true;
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
    if (number_ < 0) return found;
    auto& physics = Physics::self();
    for (const Inside& entry : physics.zones[number_].inside) found.push_back(physics.bodies[entry.body].object);
    return found;
}

void BallBody::onEnable() {
    auto& physics = Physics::self();
    check(!physics.ball, "there is a ball already: ", physics.ball ? physics.ball->object().path() : "");
    physics.ball = this;
    if (number_ < 0) {
        number_ = int(physics.bodies.size());
        physics.bodies.emplace_back();
        physics.bodies[number_].object = object();
    }
    physics.ballShape = std::make_unique<btSphereShape>(radius_);
    btVector3 inertia;
    physics.ballShape->calculateLocalInertia(kMass, inertia);
    physics.ballSolid = std::make_unique<btRigidBody>(
        btRigidBody::btRigidBodyConstructionInfo(kMass, nullptr, physics.ballShape.get(), inertia));
    physics.ballSolid->setActivationState(DISABLE_DEACTIVATION);
    physics.ballSolid->setRestitution(1);   // products count: each surface holds the wanted value
    physics.ballSolid->setFriction(1);
    physics.ballSolid->setUserIndex(number_);
    physics.bullet.addRigidBody(physics.ballSolid.get(), kBallGroup, kOthers);
    physics.turn(physics.bodies[number_], true);
    physics.bodies[number_].radius = radius_;
    physics.jump(object().position());
    physics.before = physics.now;
    written_ = object().position();
    if (kinematic_) kinematic(true);
}
void BallBody::onDisable() {
    auto& physics = Physics::self();
    physics.turn(physics.bodies[number_], false);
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
    written_ = object().position();
}
Vec3 BallBody::velocity() const {
    return active() ? fromBullet(Physics::self().ballSolid->getLinearVelocity()) : Vec3{};
}
void BallBody::velocity(Vec3 v) {
    if (active() && !kinematic_) Physics::self().ballSolid->setLinearVelocity(toBullet(v));
}
Vec3 BallBody::spin() const {
    return active() ? fromBullet(Physics::self().ballSolid->getAngularVelocity()) : Vec3{};
}
void BallBody::spin(Vec3 w) {
    if (active() && !kinematic_) Physics::self().ballSolid->setAngularVelocity(toBullet(w));
}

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
    body.setCollisionFlags(on ? flags | btCollisionObject::CF_KINEMATIC_OBJECT
                              : flags & ~btCollisionObject::CF_KINEMATIC_OBJECT);
    // Both ways nothing is left over, or the ball inherits the speed of the hand that carried it.
    body.setLinearVelocity({0, 0, 0});
    body.setAngularVelocity({0, 0, 0});
    body.setInterpolationWorldTransform(body.getWorldTransform());
    push_ = {};
    if (on)
        for (auto& other : physics.bodies) other.touched = false;   // who touches it at the release touches it anew
}

void BallBody::pushOnce(Vec3 force) {
    if (!kinematic_) push_ += force;
}
void BallBody::pushFrame(Vec3 force) { pushOnce(force * Clock::scale); }

std::vector<Vec3> plotFlight(float drag, Vec3 from, Vec3 velocity, int steps) {
    std::vector<Vec3> trail;
    trail.reserve(size_t(std::max(0, 3 * steps)));
    const Vec3 fall = Physics::kGravity * (kSub_s * kSub_s);
    const float slower = 1 - kSub_s * drag;
    Vec3 way = velocity * kSub_s;
    for (int i = 0; i < 15 * steps; ++i) {
        way = (way + fall) * slower;
        from += way;
        if (i % 5 == 0) trail.push_back(from);
    }
    return trail;
}

// ---- looking around -------------------------------------------------------------------------------------------------

RayHit Physics::ray(Vec3 from, Vec3 to, const std::vector<std::string>& tags) {
    auto& physics = self();
    struct Nearest : btCollisionWorld::ClosestRayResultCallback {
        using ClosestRayResultCallback::ClosestRayResultCallback;
        World* physics;
        uint32_t mask;
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const auto* object = static_cast<const btCollisionObject*>(proxy->m_clientObject);
            return object == &physics->grass || (physics->bodies[object->getUserIndex()].tag & mask);
        }
    } nearest(toBullet(from), toBullet(to));
    nearest.physics = &physics;
    nearest.mask = tagMask(tags);
    physics.bullet.rayTest(nearest.m_rayFromWorld, nearest.m_rayToWorld, nearest);
    RayHit hit;
    hit.distance = -1;
    if (!nearest.hasHit()) return hit;
    hit.point = fromBullet(nearest.m_hitPointWorld);
    hit.normal = fromBullet(nearest.m_hitNormalWorld);
    hit.distance = distance(from, hit.point);
    if (nearest.m_collisionObject != &physics.grass)
        hit.object = physics.bodies[nearest.m_collisionObject->getUserIndex()].object;
    return hit;
}

std::vector<Physics::Outline> Physics::outlines() {
    auto& physics = self();
    std::vector<Outline> all;
    for (const auto& body : physics.bodies)
        if (body.on && body.collider) all.push_back({body.volume, body.place, false, body.touched});
    for (const auto& zone : physics.zones)
        if (zone.on) all.push_back({zone.volume, zone.place, true, !zone.inside.empty()});
    if (physics.ball) {
        Volume ball;
        ball.radius = physics.ball->radius_;
        all.push_back({ball, physics.ball->object().pose(), false, false});
    }
    return all;
}

void Physics::watch(std::function<void(const char*, const Object&, const Object&)> watcher) {
    self().watcher = std::move(watcher);
}

// ---- scene files ----------------------------------------------------------------------------------------------------

namespace {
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
        .field("offset", &Bodied::offset);
}
static const bool exposedAll = [] {
    Exposed<Collider> collider("Collider");
    exposeVolume(collider);
    collider.text("bounce", [](Collider& c, std::string_view value) { return exposed::parse(value, c.surface.bounce); })
        .text("friction", [](Collider& c, std::string_view value) { return exposed::parse(value, c.surface.friction); });
    Exposed<Trigger> trigger("Trigger");
    exposeVolume(trigger);
    trigger.field("tags", &Trigger::tags).field("stay", &Trigger::stay);
    Exposed<BallBody>("BallBody");
    return true;
}();
