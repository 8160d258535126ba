#pragma once
#include "engine/core.hpp"

class InGameState_Script;
class Sphere;

/// A post or the bar: a hard shot strikes sparks from it and loses its curl.
class GawangCollider_Script : public Component {
public:
    void onUpdate() override;
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;

    Ref<InGameState_Script> inGame;
    Ref<Sphere> sphere;
};

/// A prop behind a goal that lies somewhere else each time it appears.
class GawangDestroyLimit_Script : public Component {
public:
    void onEnable() override;

    float xPos_Start = 0, xPos_End = 0;
    float zPos_Start = 0, zPos_End = 0;         ///< before zOffset is added
    float yRotate_Start = 0, yRotate_End = 0;   ///< degrees; it is not turned
    float zOffset = 57;
};
