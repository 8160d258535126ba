#include "core/FPSDisplay.hpp"

#include <chrono>

#include "engine/render/renderer.hpp"
#include "engine/ui/widgets.hpp"

static auto counterExposed = Exposed<FPSCounter>("FPSCounter").FIELD(FPS).FIELD(updateInterval);
static auto displayExposed = Exposed<FPSDisplay>("FPSDisplay").FIELD(fpsLabel);
static auto hidderExposed = Exposed<CustomClassHidder>("CustomClassHidder");

void FPSCounter::onStart() {
    timeleft = updateInterval;
    static const bool counting = (Renderer::beforePicture(0, [](float) { CountPicture(); }), true);
    (void)counting;
}

/// Pictures come when they are ready, not with the logic's frames.
void FPSCounter::CountPicture() {
    using Time = std::chrono::steady_clock;
    static Time::time_point last = Time::now();
    const auto now = Time::now();
    const float frame_s = std::chrono::duration<float>(now - last).count();
    last = now;
    for (Component* counter : typeOf<FPSCounter>().living)
        if (counter->active() && frame_s > 0) static_cast<FPSCounter*>(counter)->Count(frame_s);
}

void FPSCounter::Count(float frame_s) {
    accum += Clock::scale / frame_s;
    ++frames;
}

void FPSCounter::onUpdate() {
    if (!Renderer::isOpen()) Count(Clock::realDelta);   // no pictures: the logic's own
    timeleft -= Clock::realDelta;
    if (timeleft > 0 || frames == 0) return;
    FPS = int(std::nearbyint(accum / float(frames)));
    timeleft = updateInterval;
    accum = 0;
    frames = 0;
}

void FPSDisplay::onUpdate() {
    if (fpsCounter) fpsLabel->text(text(fpsCounter->FPS));
}
