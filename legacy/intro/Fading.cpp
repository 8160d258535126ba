/*
 * Covers and uncovers old scenes with a picture whose opacity moves a little each frame, and lets
 * a screen load its successor behind it.
 */
#include "legacy/intro/Fading.hpp"

#include "engine/device/preferences.hpp"
#include "legacy/OldScenes.hpp"

static auto fadingExposed =
    Exposed<Fading>("Fading").text("fadeOutTexture", artField(&Fading::fadeOutTexture)).FIELD(fadeSpeed).FIELD(alpha);

float Fading::BeginFade(int direction) {
    fadeDir = direction;
    return fadeSpeed;
}

void Fading::onLate() {
    // At a speed of 0.8 a full change takes 1.25 s.
    alpha = std::clamp(alpha + float(fadeDir) * fadeSpeed * Clock::delta, 0.f, 1.f);
    if (alpha > 0) Gui::picture(WholeScreen(), fadeOutTexture, Colour{}.faded(alpha));
}

void FadingScreen::fadeSplash() {
    if (!leaving.running()) leaving.restart(FadeAndLoad());
}

Routine FadingScreen::FadeAndLoad() {
    const auto fader = find<Fading>("fader");
    // Without a "fader" in the scene there is no wait.
    co_await GameSeconds(fader ? fader->BeginFade(1) : 0);
    BeforeLoading();
    LoadOldScene(nextScene);
}

void UnlockSoundOff() { Preferences::set("SELECT_SOUND_HIST", 99); }
bool IsSoundOffUnlocked() { return Preferences::getInt("SELECT_SOUND_HIST") > 9; }
