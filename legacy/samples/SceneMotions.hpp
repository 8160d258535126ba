#pragma once
#include "engine/core.hpp"

struct GlidingBody;
class LevelController;

/// Small motions for the things of a scene.

/// Its object goes to the top of the tree, and stays where it is in the world.
struct Detach : Component {
    void onStart() override { object().parent(world.root()); }
};
/// The same, one step up.
struct DetatchReparentUpwards : Component {
    void onStart() override;
};
/// Ends itself at the start; its object stays.
struct DetachPrefab : Component {
    void onStart() override { setEnabled(false); }
};

/// Pushes the body of its object once, any way.
struct RandomForce : Component {
    void onStart() override;
    Vec3 ForceMax;
};
/// Rolls its object by any whole number of degrees.
struct RandomRotation : Component {
    void onStart() override;
};
struct InitRandomDirection : RandomRotation {};

struct Rotate : Component {
    void onUpdate() override { object().localTurn(normalised(object().local().turn * fromAngles(rotation))); }
    Vec3 rotation{0, 0, 0.02f};   ///< degrees a frame, about its own axes
};

/// Shuttles between where it was switched on and its target.
class BackgroundShip : public Component {
public:
    void onEnable() override;
    void onUpdate() override;
    Vec3 TargetLocation, StartLocation;
    float Speed = 0;   ///< units a second

private:
    void SetCourse();
    Ref<GlidingBody> rb;
};

/// Each time it is switched on, its roots come up, stay a while and shrink away.
class RootsNature : public Component {
public:
    void onEnable() override { start(RootsEnable()); }
    float rootEnable = 2, rootDisable = 3;   ///< s until they come; s that they stay
    std::vector<Ref<Object>> roots;

private:
    Routine RootsEnable();
    Routine RootsDisable();
};

// ---- these do nothing
struct StartGame : Component {
    Ref<LevelController> Controller;
};
struct ExplosionOption : Component {};
