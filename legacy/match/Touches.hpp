#pragma once
#include <map>

#include "legacy/OldTools.hpp"

struct PointerEvent;

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

/// A finger on the screen. Places are pixels from the bottom left, y up.
struct FingerTouch {
    int fingerId = 0;
    Vec2 position, rawPosition, deltaPosition;
    float deltaTime = 0;   ///< s since it last changed
    int tapCount = 0;
    TouchPhase phase = TouchPhase::Began;

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
};

/// Makes up touches, for whatever expects real ones: set its fields, then take a copy.
struct TouchCreator : FingerTouch {
    FingerTouch Create() const { return *this; }
};

/// While one is switched on, the mouse and the fingers that no widget takes form a list, as on a phone: each has the
/// lowest free number, and stays until the end of the frame in which it is lifted.
class TouchScreen : public Component {
public:
    static inline Instance<TouchScreen> instance;
    static const std::vector<FingerTouch>& touches();

    void onEnable() override;
    void onLate() override;

private:
    bool Take(const PointerEvent& event);
    void Land(int pointer, Vec2 place);

    std::vector<FingerTouch> list;
    std::map<int, int> fingerOfPointer;
    FingerTouch lastLanded;
    double landedAt_s = -1;
};

/// A picture over the scene, placed in the touches' pixels.
class ScreenImage : public Component {
public:
    bool HitTest(Vec2 point) const { return pixelInset.holds(point); }
    void onLate() override;

    PicturePtr texture;
    Rect pixelInset;   ///< x and y are its lower left corner
    Colour color;
};
