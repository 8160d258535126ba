#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/math.hpp"

union SDL_Event;

/// A game controller, as SDL knows it. Its stick moves the stick on the screen; its buttons press keys, so they do what
/// those do. Buttons have SDL's names: "a", "leftshoulder"; the triggers and the ways of the stick count as buttons
/// too, "lefttrigger", "stickup".
class GamePad {
public:
    /// Asked at each press which key it stands for at present; empty: none.
    static void keys(std::function<std::string(std::string_view button)> choose);
    static Vec2 stick();    ///< -1 to 1, up and right positive; nothing while it rests
    static bool isUsed();   ///< it did something later than the keyboard

    // for the window's events
    static bool take(const SDL_Event& event);   ///< true: it was one of a controller's
    static void repeatHeld();                   ///< once a picture: who holds a way walks on through a menu
    static void keyboardUsed();
    static void releaseAll();
};
