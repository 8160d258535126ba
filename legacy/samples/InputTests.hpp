#pragma once
#include "engine/flat/flat_touch.hpp"
#include "legacy/OldTools.hpp"

class BallBody;
class PropAnimator;

/// Small tests of pointers, keys, clips and forces. "Vertical" is Up and Down, or W and S.

/// Writes into the log what a pointer does on the sprite of its object, and keeps the way of the last drag.
class PlaneDetector : public FlatTouch {
public:
    void onWake() override { followsMouse = true; }
    void onPointerPressed(const FlatPointer& pointer) override;
    void onPointerMoved(const FlatPointer& pointer) override;
    void onPointerReleased(const FlatPointer& pointer) override;
    void onPointerCancelled(const FlatPointer& pointer) override { onPointerReleased(pointer); }

    std::vector<Vec3> listDragging;
    int state = -1;   ///< of the last drag: 0 begun, 1 under way, 2 ended

private:
    std::string Hit(const FlatPointer& pointer) const;
    Vec2 pressedAt;
    bool isOver = false, isPressed = false, isDragged = false;
};

/// Bounces by a clip whenever it stands and "Vertical" is held.
class animCube : public Component {
public:
    void onStart() override;
    void onUpdate() override;
    float inputy = 0;

private:
    Ref<PropAnimator> anim;
};

/// Bounces by a parameter that follows "Vertical".
class cubeTestBounce_blend : public Component {
public:
    void doCubeBounce();
    void stopCubeBounce();
    void onStart() override;
    void onStep() override;
    float inputy = 0;

private:
    Ref<PropAnimator> animator;
};

/// Bounces once for each press of "Vertical".
class cubeTestBounce_trigger : public Component {
public:
    void onStart() override;
    void onStep() override;

private:
    Ref<PropAnimator> animator;
    FreshPress vertical;
};

/// Is pushed upwards while "Vertical" is held, each time from rest.
class cubeTestPush : public Component {
public:
    void doCubePush();
    void onStart() override;
    void onStep() override;
    float inputy = 0;

private:
    Ref<BallBody> rbody;
};

/// The arrow keys slide its object along x.
class CameraMovement : public Component {
public:
    void onUpdate() override;
    float m_CameraSpeed = 0;   ///< units a second
    Vec3 m_CameraPosition{0, 0, -2.5f};
    GuiStyle m_Style{.font = {.size = 32}, .ink = {}};   ///< of its hint
};
