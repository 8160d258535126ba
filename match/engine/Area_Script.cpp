#include "match/engine/Area_Script.hpp"

#include "match/engine/InGameState_Script.hpp"

static auto zoneExposed = Exposed<Area_Script>("Area_Script").FIELD(no);

void Area_Script::onEnter(Object& other) {
    if (other.tag == tags::kBall && InGameState_Script::instance && InGameState_Script::initDone)
        InGameState_Script::instance->setSphereArea(no);
}
