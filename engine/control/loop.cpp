#include "engine/control/loop.hpp"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>

#include "engine/input/input.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/world.hpp"

using Moment = std::chrono::steady_clock::time_point;
constexpr int kMostFramesAPicture = 4;
constexpr std::chrono::microseconds kShortestPicture(1'000'000 / 60);   // where no screen sets the beat

int Pace::framesDue(double passed_s, int framesPerSecond) {
    owed_ += passed_s * framesPerSecond;
    const double whole = std::floor(owed_);
    owed_ -= whole;
    return int(std::min<double>(whole, kMostFramesAPicture));
}

static bool ended = false;
void Loop::end() { ended = true; }

/// One picture, and the logic frames that are due before it.
static void showPicture(Pace& pace, Moment& before) {
    Input::poll();
    const Moment now = std::chrono::steady_clock::now();
    const double passed_s = std::chrono::duration<double>(now - before).count();
    before = now;
    for (int due = pace.framesDue(passed_s, world.rate()); due > 0; --due) world.frame();
    Renderer::draw(pace.share());
    world.pictureDrawn();
    if (Renderer::software()) std::this_thread::sleep_until(now + kShortestPicture);
}

void Loop::run(double limit_s) {
    world.at(World::Part::Input, Input::deliver);
    const auto goesOn = [&] { return !ended && !Input::closed() && (limit_s <= 0 || Clock::real < limit_s - 1e-6); };
    Pace pace;
    Moment before = std::chrono::steady_clock::now();
    while (goesOn()) {
        if (Renderer::isOpen()) showPicture(pace, before);
        else world.frame();
    }
}
