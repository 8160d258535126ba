#pragma once
#include "match/engine/InGameState_Script.hpp"

/// A match controller without a pitch, for tests of those who only ask it: it counts as started and does nothing.
inline InGameState_Script& AddIdleController(Object& to) {
    auto& match = to.add<InGameState_Script>();
    match.setEnabled(false);
    InGameState_Script::initDone = true;
    return match;
}
