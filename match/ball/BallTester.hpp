#pragma once
#include <deque>
#include <string>

#include "engine/core.hpp"

class BallBody;
class Wires;
class Widget;

/// The physics scene of development builds: the ball among men and a goal, with every collider and trigger as lines and
/// the events as they come. Keys: K kick, T throw, C curved shot, P pass to the man ahead, M man on or off, R reset.
class BallTester : public Component {
public:
    void Kick(), Throw(), Curve(), Pass(), ToggleMan(), Reset();

    void onEnable() override;
    void onStart() override;
    void onUpdate() override;
    void onDisable() override;

    Ref<BallBody> ball;
    Ref<Wires> wires;
    Ref<Object> man;
    Ref<Widget> events, speed;

private:
    void DrawBodies();
    void Shoot(Vec3 from, Vec3 velocity);
    std::deque<std::string> latest;
    Vec3 bend;   // newtons a frame, while a curved shot flies
};
