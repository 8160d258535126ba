#pragma once
#include "engine/scene/clock.hpp"

/// Counts a frame on a timer of game time. True once it is beyond the period; it then begins from 0 again.
inline bool hasPassed(float& timer_s, float period_s) {
    if ((timer_s += Clock::delta) <= period_s) return false;
    timer_s = 0;
    return true;
}
