#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.hpp"

/// The mouse is pointer 0, fingers count from 1, a pointer moved by keys has 100. Places are window pixels, origin at
/// the top left.
struct PointerEvent {
    enum Kind { Down, Move, Up, Cancel, Wheel };
    Kind kind = Move;
    int pointer = 0;
    Vec2 at;
    Vec2 wheel;   ///< notches
};
struct KeyEvent {
    /// "Space", "A", "Left", "Return": SDL's names. Letters name places, those they have on an American keyboard.
    std::string key;
    bool down = false, repeat = false;
    bool shift = false, control = false;
    std::string letter = {};   ///< what the player's keyboard has there, for Ctrl+C; empty: the same
};
struct TextEvent {
    std::string text;
    bool composing = false;   ///< of an input method, not yet settled
    int caret = 0;            ///< within the composition, in characters
};

/// Every press ends exactly once: when the window loses the focus, what is down is released (pointers by Cancel).
/// It lasts at least one logic frame, however short the click.
class Input {
public:
    /// Takers are asked in the order of their numbers (widgets 0, the pitch 100); true: the event is taken.
    /// Who takes a pointer's press gets all its events until the release.
    static void pointers(int order, std::function<bool(const PointerEvent&)> taker);
    static void keys(int order, std::function<bool(const KeyEvent&)> taker);
    static void texts(std::function<void(const TextEvent&)> taker);   ///< only while typing is on
    static void typing(bool on, Vec2 caret = {}, float lineHeight = 0);
    static bool isTyping();

    static std::vector<Vec2> touches();       ///< places of the pointers that are down, the mouse first
    static bool held(std::string_view key);   ///< never while typing is on
    static double quiet_s();                  ///< real time since a pointer or key last did anything
    /// What the player's keyboard has printed on a key: "Z" for "W" on a French one.
    static std::string printedOn(std::string_view key);
    static void labelsChanged();   ///< keys are shown anew: he has taken the controller, or laid it aside
    static void keyboardChanged(std::function<void()> taker);   ///< the player has switched to other letters

    // Where events come from: the window, and the test channel as if it were one.
    static void poll();                                        ///< reads the window's events; once a picture
    static bool closed();                                      ///< the player has closed the window
    static void beforeClose(std::function<bool()> mayClose);   ///< asked when he does; false: it stays open
    static void whenLeft(std::function<void()> taker);   ///< he has gone to another window, or lost his controller
    static void left();                                  ///< tells it
    static void send(const PointerEvent& event);
    static void send(const KeyEvent& event);
    static void send(const TextEvent& event);
    static void deliver();   ///< hands out what has come since the last logic frame
    static void releaseAll();
    static void clear();   ///< for tests: forgets takers, events and presses
};
