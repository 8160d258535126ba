#pragma once
#include "engine/scene/component.hpp"

struct PointerEvent;

/// Hears the taps and drags that no widget has taken, as places on the ground (y = 0) seen through the lens that films.
/// The one that was switched on last hears them. It follows one pointer at a time; presses on the sky do not count.
class GroundTouch : public Component {
public:
    void onEnable() override;
    void onDisable() override;
    /// From the input. False: nobody listens, or the press has missed the ground.
    static bool take(const PointerEvent& event);

protected:
    // In this order. A press that has become a drag ends with a tap too, just before the drag's end.
    virtual void onDragBegin(Vec3 /*start*/) {}
    virtual void onDrag(Vec3 /*point*/) {}
    virtual void onTap(Vec3 /*point*/) {}
    virtual void onDragEnd(Vec3 /*point*/) {}
    virtual void onDragLost() {}   ///< in place of its end: the window lost the focus, or this was switched off

private:
    bool press(const PointerEvent& event);
    void move(Vec2 pixel);
    void release(Vec2 pixel);
    void lose();

    int pointer_ = -1;   // that is down; -1: none
    Vec2 startPixel_;
    Vec3 start_, last_;
    bool dragging_ = false;
};
