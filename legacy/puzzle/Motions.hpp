#pragma once
#include "legacy/puzzle/Sprites.hpp"

class FlatMaterial;

/// The map's camera: dragged along the path, it coasts to a stop between two limits.
class CameraInputMove : public Component {
public:
    void SetMaxMinZ(float setMaxZ, float setMinZ) { maxZ = setMaxZ, minZ = setMinZ; }
    void CenterOn(const Object& obj);
    bool isMove() const { return zMoveSpeed != 0; }
    void onUpdate() override;

    float maxZ = 0, minZ = 0;
    Vec2 mousePosition;     ///< in the frame before
    float zMoveSpeed = 0;   ///< pixels of the pointer's way a frame

private:
    PrimaryPointer pointer;
};

/// Its picture pulses, also in a pause.
class ObjectColorFlash : public Component {
public:
    void onStart() override;
    void onUpdate() override;

    float minValue = 0, maxValue = 1;
    float flashSpeed = 1;   ///< of the alpha, a second
    float curAlpha = 1;
    int speed = 1;   ///< rising, or with -1 falling
    Ref<SpriteRenderer> spriteRender;
    Ref<Graphic> image;
    bool startRandom = true;
};

/// The material of its object slides to the left, by a tile a second.
class ObjectMaterialOffset : public Component {
public:
    void onStart() override;
    void onUpdate() override;

    Ref<FlatMaterial> render;
    Vec2 offset;
};

class ObjectRotate : public Component {
public:
    void onUpdate() override;

    Vec3 dir{0, 1, 0};
    float speed = 60;   ///< degrees a second
};
