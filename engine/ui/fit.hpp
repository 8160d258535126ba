#pragma once
#include <string>

/// What a machine can tell of whether the screens fit their texts and the window. It needs no picture. Only what lies
/// in front counts: not what is behind a popup or a full screen. The answers are JSON.
struct Fit {
    /// [{"path":"hub/head/title","text":"Regional League","fault":"is cut"}]
    static std::string misfits();
    /// The texts in front, also those further down a list: [{"path":"hub/head/title","text":"Regional League"}]
    static std::string legible();
    /// Every screen, popup and page there is, and whether it is shown: {"hub":true,"hub/past-season":false}
    static std::string parts();
};
