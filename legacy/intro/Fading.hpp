#pragma once
#include "legacy/OldTools.hpp"

/// A picture over everything. A scene opens covered by it and clears by itself.
class Fading : public Component {
public:
    static constexpr int drawDepth = -1000;          ///< the lower, the further in front
    static constexpr int order = -100 * drawDepth;   // what draws last lies in front

    /// +1: towards the picture, -1: away from it. Returns the seconds that screens wait before they leave.
    float BeginFade(int direction);

    void onStart() override { BeginFade(-1); }
    void onLate() override;

    PicturePtr fadeOutTexture;
    float fadeSpeed = 0.8f;   ///< cover gained or lost in a second
    float alpha = 1;
    int fadeDir = -1;
};

/// A screen that leaves for the next scene behind the scene's "fader".
class FadingScreen : public Component {
public:
    /// Fades, waits and loads. Asking again meanwhile changes nothing.
    void fadeSplash();

protected:
    explicit FadingScreen(const char* next) : nextScene(next) {}
    virtual void BeforeLoading() {}

private:
    Routine FadeAndLoad();
    const char* nextScene;
    Run leaving;
};

/// Once the chain has been through the sponsor or the sound chooser, that offers to switch the sound off.
void UnlockSoundOff();
bool IsSoundOffUnlocked();
