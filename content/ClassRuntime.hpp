#pragma once
#include "engine/core.hpp"

/// What is being played: competition, level and teams.
class ClassRuntime : public Component {
public:
    static inline Instance<ClassRuntime> instance;
    int gameId = 0;   ///< of the competition or mode
    int level = 0;    ///< the match within the competition, or the level of the challenge
};
