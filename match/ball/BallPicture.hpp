#pragma once
#include "engine/core.hpp"

class Sphere;

/// Where pictures show the ball. The rules hold it well before its carrier, a hand over the grass, and move it in
/// jumps; here it rolls on the grass, comes to the foot of a man who stands or kicks, and follows his turns. After a
/// goal it stays in the net. No rule reads any of this.
class BallPicture : public Component {
public:
    void onStart() override;
    void onPose() override;

private:
    enum class Led { ByNobody, ByFoot, ByHand, ByNet };
    Led LedNow() const;
    Vec3 PlaceAtCarrier(float dt_s) const;
    Vec3 PlaceInNet(Vec3 real, float dt_s) const;

    Ref<Sphere> ball;
    Led led = Led::ByNobody;
    Vec3 drawn;   ///< in the last frame
};

/// On an object with an Effect or a Trail that goes with the ball: they are seen only while it flies fast.
class BurnsInFlight : public Component {
public:
    void onEnable() override;
    void onLate() override;

    float fromSpeed = 15;   ///< m/s
    bool passesToo = false;

private:
    void Burn(bool on);
    bool burns = false;
};
