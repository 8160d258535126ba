#pragma once
#include "engine/base/log.hpp"
#include "engine/scene/world.hpp"

/// Frames pass until the tool has done its work. False: something went wrong, and the log says what.
template <class Done>
bool runUntil(Done done) {
    const int faults = faultsLogged();
    while (!done() && faultsLogged() == faults) world.frame();
    return done();
}
