#pragma once
#include <vector>

#include "engine/core.hpp"

/// A button of the pad: calls one list of handlers when it goes down and another when it comes up, and swells while it
/// is held. Screen files part the handlers by commas.
class CustomButton : public Component {
public:
    void AnimateZoomIn();
    void AnimateZoomOut();
    Routine TapCountdown();   ///< times the gap to a second tap; no button uses it

    void onWake() override;
    void onStep() override;
    void onUpdate() override;
    void onDisable() override;

    std::vector<Action> onButtonDown, onButtonUp;
    bool resumes = false;     ///< it goes down by itself when it is shown while its key is held
    bool zoomInOut = false;   ///< its size is changing
    int zoomInOutStep = 0;    ///< 0 it swells, 1 it shrinks
    float tapCountDuration = 0.5f, currentTapTime = 0;   ///< s: that gap, and what is left of it

private:
    void Call(const std::vector<Action>& handlers);
    void Down();
    void Up();

    bool resumed = false;   // held in that way
};
