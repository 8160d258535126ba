#pragma once
#include "legacy/match/Touches.hpp"

struct Boundary {
    Vec2 min, max;
};

/// A thumb picture that follows the finger within its box, or a pad that measures the way from where it landed.
class Joystick_Script : public Component {
public:
    bool isFingerDown() const { return lastFingerId != -1; }
    void latchedFinger(int fingerId);   ///< another joystick has taken that finger
    void Restart();                     ///< to rest
    void Enable() { setEnabled(true); }
    void Disable() { setEnabled(false); }

    void onStart() override;
    void onUpdate() override;

    bool touchPad = false;
    bool fadeGUI = false;   ///< the pad shows more while it is held
    Vec2 deadZone;
    bool normalize = false;   ///< what lies outside the dead zone is stretched to the whole range

    Vec2 position;       ///< the output, -1 to 1
    int tapCount = -1;   ///< within the current window

private:
    void Latch(const FingerTouch& touch);
    void Follow(const FingerTouch& touch);
    void FadePad(float alpha);
    float BeyondDeadZone(float value, float zone) const;

    static constexpr float tapTimeDelta = 0.3f;   // s
    Ref<ScreenImage> gui;
    Rect defaultRect, touchZone;
    Boundary guiBoundary;   // of the thumb's lower left corner
    Vec2 guiTouchOffset, guiCenter, fingerDownPos;
    int lastFingerId = -1;
    float tapTimeWindow = 0;   // s left
};

/// A base and a knob that appear where a finger lands in the lower left ninth of the screen.
class VirtualJoystickRegion : public Component {
public:
    static inline Vec2 VJRvector, VJRnormals;   ///< from the base to the knob: pixels, shares of `length`
    static inline bool VJRdoubleTap = false;    ///< whoever reads it clears it

    void EnableJoystick() { enable = true, ResetJoystick(); }
    void DisableJoystick() { enable = false, ResetJoystick(); }
    void ResetJoystick();
    static Vec2 GetRadius(Vec2 midPoint, Vec2 endPoint, float maxDistance);
    static Vec2 GetControls(Vec2 pos, Vec2 ori) { return pos - ori; }

    void onStart() override;
    void onUpdate() override;

    Colour activeColor, inactiveColor;
    PicturePtr joystick2D, background2D;

private:
    void GetPosition();      // looks for a new hold
    void GetConstraints();   // keeps the base on the screen and in its region
    const FingerTouch* HoldingTouch() const;
    void MoveKnob();
    void PlaceImages();

    Ref<Object> backOBJ;
    Ref<ScreenImage> joystick, background;
    Vec2 origin, position;   // centres of base and knob
    int size = 0;            // the screen's shorter side
    float length = 50;       // pixels that the knob can go
    bool gotPosition = false, enable = true;
    int fingerID = -1, lastID = -1;
    float tapTimer = 0;   // s left for a second tap
};
