#pragma once
#include "core/GlobalClass.hpp"

/// How far the player's teams have come in each competition.
class ClassHistori {
public:
    static int GetActiveLevel(int gameId, int team) {
        return GlobalClass::instance->getDataInt(text("ACTIVE_LEVEL_", gameId, "_", team), 0);
    }
};
