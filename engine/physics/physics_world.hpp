#pragma once
#include <btBulletDynamicsCommon.h>

#include <functional>
#include <memory>
#include <string>
#include <tuple>
#include <vector>

#include "engine/physics/physics.hpp"
#include "engine/scene/world.hpp"

/// The inside of the match's physics: only engine/physics includes this.
namespace physics {

constexpr float kSub_s = Physics::kStep_s / Physics::kSubSteps;
constexpr int kBallGroup = 2, kOthers = 1;   // men never meet each other, only the ball

inline btVector3 toBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline Vec3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline btTransform toBullet(const Pose& pose) {
    return btTransform(btQuaternion(pose.turn.x, pose.turn.y, pose.turn.z, pose.turn.w), toBullet(pose.position));
}
/// Of all these tags; none means everybody.
uint32_t tagMask(const std::vector<std::string>& tags);

struct Body {
    Ref<Object> object;
    Collider* collider = nullptr;   // none: the ball
    Volume volume;
    std::unique_ptr<btCollisionShape> shape;
    std::unique_ptr<btCollisionObject> solid;
    Pose place;
    Vec3 low, high;   // the stem of its capsule, for triggers
    float radius = 0;
    uint32_t tag = 0;
    int generation = 0;   // raised each time it is switched on or off
    bool on = false;
    bool touched = false;    // by the ball
    bool boxIsOld = false;   // it has moved since the library sorted it in
};

struct Inside {
    int body, generation;
    bool isNew;   // came in this step
};
struct Zone {
    bool on = false;
    float reach = 0;   // of a ball around it: a quick first test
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
    int turn;                // within the step: the kind, but who only passes through comes before he leaves
    int first, second;       // contacts: sub-step, body; triggers: number, body
    int generation, other;   // with which both sides must still be on
    Vec3 point, velocity;
    auto order() const { return std::tuple(turn, first, second); }
};
}   // namespace physics

struct Physics::World {
    World();
    ~World();

    // ---- bodies and triggers coming and going
    void beginAnew();                                  // when a ball comes into play
    int addBody(Collider* collider, Object& object);   // no collider: the ball
    int addZone();
    void releaseBody(int number);   // its component is destroyed
    void releaseZone(int number);
    void sortIn(physics::Body& body);
    void turn(physics::Body& body, bool on);
    void move(physics::Body& body, const Pose& place);

    // ---- one step
    void step();
    void followObjects();
    void fly(int sub);
    void touch(const btCollisionObject& solid, Vec3 point, Vec3 velocity, int sub);

    // ---- triggers
    bool notices(const physics::Zone& zone, const physics::Body& body) const;
    void notice(int zoneNumber, int bodyNumber, Vec3 low, Vec3 high, float radius);
    void tell(physics::Kind kind, int zone, int body, physics::Kind turn);
    void noticeBall();
    void noticeBodies();

    // ---- events: after the step, never from inside the library
    void deliver();
    static void toAll(Object& object, const char* callback, const std::function<void(Component&)>& call);
    void deliverZone(const physics::Event& event);
    void deliverContact(const physics::Event& event);

    // ---- the ball and its object
    void jump(Vec3 position);
    void takeBack();   // code has moved the object since the last step: the body follows
    void giveBack();
    void show();

    /// The library keeps room for 4,096 pairs that touch; with more than these few it asks for some.
    static btDefaultCollisionConstructionInfo fewPairs() {
        btDefaultCollisionConstructionInfo info;
        info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 256;
        return info;
    }
    btDefaultCollisionConfiguration configuration{fewPairs()};
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld bullet{&dispatcher, &broadphase, &solver, &configuration};
    btStaticPlaneShape grassShape;
    btCollisionObject grass;

    std::vector<physics::Body> bodies;   // by number
    std::vector<physics::Zone> zones;
    std::vector<int> unusedBodies, unusedZones;
    BallBody* ball = nullptr;
    std::unique_ptr<btSphereShape> ballShape;
    std::unique_ptr<btRigidBody> ballSolid;
    Vec3 before, now;   // the ball after the last two steps
    std::vector<physics::Event> events;
    std::function<void(const char*, const Object&, const Object&)> watcher;
};
