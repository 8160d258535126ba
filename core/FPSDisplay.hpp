#pragma once
#include "engine/core.hpp"

class Text;

/// Measures how many pictures a second the player sees, twice a second. Slowed time counts less, a pause 0.
class FPSCounter : public Component {
public:
    int FPS = 0;
    float updateInterval = 0.5f;   ///< s

    void onStart() override;
    void onUpdate() override;

private:
    void Count(float frame_s);
    static void CountPicture();
    float accum = 0, timeleft = 0;
    int frames = 0;
};

/// Shows the rate of the counter on the same object.
class FPSDisplay : public Component {
public:
    void onWake() override { fpsCounter = object().get<FPSCounter>(); }
    void onUpdate() override;

    Ref<Text> fpsLabel;

private:
    Ref<FPSCounter> fpsCounter;
};

/// Marks objects; does nothing.
class CustomClassHidder : public Component {};
