#pragma once
#include <vector>

#include "engine/core.hpp"

/// A button of the pad: calls one list of handlers when it goes down and another when it comes up, and swells while it
/// is held. Screen files part the handlers by commas.
class CustomButton : public Component {
public:
    void AnimateZoomIn();
    void AnimateZoomOut();

    void onWake() override;
    void onStep() override;
    void onDisable() override;

    std::vector<Action> onButtonDown, onButtonUp;
    bool zoomInOut = false;   ///< its size is changing
    int zoomInOutStep = 0;    ///< 0 it swells, 1 it shrinks

private:
    void Call(const std::vector<Action>& handlers);
};
