#include "engine/control/loop.hpp"

#include <algorithm>
#include <cmath>

#include "engine/scene/world.hpp"

constexpr int kMostFramesAPicture = 4;

int Pace::framesDue(double passed_s, int framesPerSecond) {
    owed_ += passed_s * framesPerSecond;
    const double whole = std::floor(owed_);
    owed_ -= whole;
    return int(std::min<double>(whole, kMostFramesAPicture));
}

static bool ended = false;
void Loop::end() { ended = true; }

void Loop::run(double limit_s) {
    const auto goesOn = [&] { return !ended && (limit_s <= 0 || Clock::real < limit_s - 1e-6); };
    while (goesOn()) world.frame();
}
