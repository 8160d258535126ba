#pragma once
#include <string>
#include <vector>

#include "engine/flat/flat_sprite.hpp"

struct PointerEvent;

/// The mouse, a finger or a KeyPointer over a flat scene.
struct FlatPointer {
    int id = 0;
    Vec2 pixel;   ///< of the window
    Vec2 place;   ///< in the plane
};

/// Hears the pointers that are pressed on the sprite of its object, each until it is let go, wherever it has gone by
/// then. Of several, that of the highest layer takes the press; widgets over the scene come first.
class FlatTouch : public Component {
public:
    static inline Signal<const FlatPointer&> pressedAnywhere;   ///< on the scene, whoever takes it
    bool followsMouse = false;   ///< it also hears the mouse move over the scene with no button down

    virtual void onPointerPressed(const FlatPointer&) {}
    virtual void onPointerMoved(const FlatPointer&) {}
    virtual void onPointerReleased(const FlatPointer&) {}
    virtual void onPointerCancelled(const FlatPointer&) {}   ///< the window lost the focus

    virtual FlatBounds surface() const;                            ///< that of its sprite
    virtual FlatBounds reachOfKeys() const { return surface(); }   ///< how far a KeyPointer may go
    static bool take(const PointerEvent& event);                   ///< from the input

    void onEnable() override;
    void onDisable() override;
};

/// One more pointer, so that two can play at one keyboard and mouse: its object, which four keys move over the surface
/// of a FlatTouch. It is pressed for as long as one of them is held.
class KeyPointer : public Component {
public:
    std::vector<std::string> keys{"Up", "Left", "Down", "Right"};   ///< in this order
    Ref<FlatTouch> touch;
    Ref<Object> restsOn;   ///< between two presses; none: it stays where it is
    float speed = 10;      ///< units a second of game time
    int id = 100;

    void onUpdate() override;
    void onDisable() override { pressed_ = false; }

private:
    FlatPointer pointer() const;
    bool pressed_ = false;
};
