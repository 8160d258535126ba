#pragma once
#include <vector>

#include "engine/core.hpp"

class Animator;
class Collider;
class GoalKeeper_Script;

/// A keeper's body as the ball feels it. On his feet that is his capsule. In a dive, where the clip carries him away
/// from his object, it is a chain of balls on his bones: he stops what he is seen to stop.
class LimbColliders : public Component {
public:
    void Solid(bool on);

    void onStart() override;
    void onStep() override;

private:
    void Switch();
    Ref<GoalKeeper_Script> keeper;
    Ref<Animator> animator;
    Ref<Collider> capsule;
    std::vector<Ref<Collider>> limbs;
    bool solid = true;
    bool stretched = false;   ///< off his feet
};
