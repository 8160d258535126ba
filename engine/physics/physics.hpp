#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/physics/volume.hpp"
#include "engine/scene/component.hpp"

/// Bodies of the match. Only the ball is simulated; men, goals and boards are in its way; triggers tell who is where.
/// Every step of 0.02 s ends with the events, in a fixed order: exits, enters, stays, then new contacts. They reach all
/// components of the objects on both sides (Component::onEnter and its neighbours).

/// How much speed a surface gives back and how much it brakes: 0 to 1.
struct ContactSurface {
    float bounce = 0.6f, friction = 0.6f;
};

/// A component's place among the bodies or triggers of the simulation. A copy of the component gets its own.
class PhysicsNumber {
public:
    PhysicsNumber() = default;
    PhysicsNumber(const PhysicsNumber&) {}
    PhysicsNumber& operator=(const PhysicsNumber&) = delete;
    PhysicsNumber& operator=(int number) { return number_ = number, *this; }
    operator int() const { return number_; }
    bool given() const { return number_ >= 0; }

private:
    int number_ = -1;
};

/// A solid body on its object, which it follows. Men have no speed for the ball: who runs into it moves it aside.
class Collider : public Component {
public:
    Volume volume;
    Vec3 offset;   ///< from the object's place, turning with it
    ContactSurface surface{0.1f, 0.4f};

    /// Off and on again within one frame gives exactly one new contact with whoever touches it.
    void solid(bool on) { setEnabled(on); }
    Pose place() const;

    Collider() = default;
    Collider(const Collider&) = default;
    ~Collider() override;

private:
    friend class Physics;
    void onEnable() override;
    void onDisable() override;
    PhysicsNumber number_;
};

/// A space that notices solid bodies coming, staying and leaving. It never notices the object it belongs to.
class Trigger : public Component {
public:
    Volume volume;
    Vec3 offset;
    std::vector<std::string> tags;   ///< of the objects it notices; none: all
    bool stay = false;               ///< also wants onStay in every step
    Pose place() const;
    std::vector<Ref<Object>> inside() const;

    Trigger() = default;
    Trigger(const Trigger&) = default;
    ~Trigger() override;

private:
    friend class Physics;
    void onEnable() override;
    void onDisable() override;
    PhysicsNumber number_;
};

/// The ball's body. Its object lies where the last step left it; pictures show it moving evenly (Object::shown).
class BallBody : public Component {
public:
    void place(Vec3 position);   ///< jumps; its velocity stays
    Vec3 velocity() const;
    void velocity(Vec3 metresPerSecond);
    void spin(Vec3 radiansPerSecond);
    float drag() const { return drag_; }
    void drag(float perSecond) { drag_ = perSecond; }
    float radius() const { return radius_; }
    void radius(float metres);   ///< the flight stays the same
    bool kinematic() const { return kinematic_; }
    void kinematic(bool on);   ///< moved only by code; comes free without speed
    /// Newtons for one step. Once: a kick, at full strength in slow motion too. Frame: what is repeated in every frame.
    void pushOnce(Vec3 force);
    void pushFrame(Vec3 force);
    Vec3 shownPlace() const;   ///< between its last two steps, so that it moves evenly
    Vec3 shownAside;           ///< pictures show it so far from there

    BallBody() = default;
    BallBody(const BallBody&) = default;
    ~BallBody() override;

    static constexpr float kMass = 5;
    static constexpr float kHighestSpeed = 40;   ///< over the grass, m/s

private:
    friend class Physics;
    void onEnable() override;
    void onDisable() override;
    Vec3 push_, written_;
    Quat writtenTurn_;
    float drag_ = 0.5f, radius_ = 0.25f;
    bool kinematic_ = false;
    PhysicsNumber number_;
};

/// Where a free ball will fly: a place every five sub-steps, the first after one, three for each of `steps`. The same
/// formula as the simulation's own; ground, goals and men are left out. Keepers, receivers and the camera ask.
std::vector<Vec3> plotFlight(float drag, Vec3 from, Vec3 velocity, int steps);

class Physics {
public:
    static constexpr float kStep_s = 0.02f;
    static constexpr int kSubSteps = 8;
    static constexpr Vec3 kGravity{0, -9.81f, 0};

    /// What a picture of the bodies needs: every volume that is switched on.
    struct Outline {
        Volume volume;
        Pose place;
        bool trigger, busy;   ///< busy: somebody is inside, or the ball touches it
    };
    static std::vector<Outline> outlines();
    /// Called with each event as it is delivered, for development.
    static void watch(std::function<void(const char* event, const Object& one, const Object& other)> watcher);

private:
    friend class Collider;
    friend class Trigger;
    friend class BallBody;
    struct World;
    static World& self();
};
