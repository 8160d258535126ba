#pragma once
#include <memory>

#include "content/ClassTeam.hpp"
#include "engine/core.hpp"

/// What is being played: competition, level and teams.
class ClassRuntime : public Component {
public:
    static inline Instance<ClassRuntime> instance;
    int gameId = 0;   ///< of the competition or mode
    std::shared_ptr<ClassTeam> teamKita;   ///< none until a team has been chosen
    int level = 0;    ///< the match within the competition, or the level of the challenge
};
