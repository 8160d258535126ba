#pragma once
#include <string>

class Object;

/// What a machine can tell of whether the screens fit their texts and the window. It needs no picture. Only what lies
/// in front counts: not what is behind a popup or a full screen. The answers are JSON.
struct Fit {
    /// [{"path":"hub/head/title","text":"Regional League","fault":"is cut"}]
    static std::string misfits();
    /// The game's texts in front, also those further down a list, but not what people wrote:
    /// [{"path":"hub/head/title","text":"Regional League"}]
    static std::string legible();
    /// Every screen, popup and page there is, and whether it is shown: {"hub":true,"hub/past-season":false}
    static std::string parts();
    /// Goes round the screen with Tab and tells what the keyboard cannot do there, in the form of misfits(). No time
    /// passes, and focus, lists and sliders are left as they were (key_trial.cpp).
    static std::string keyFaults();

    static std::string pathOf(const Object& object);   ///< from its screen on
};
