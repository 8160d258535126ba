#pragma once
#include <span>
#include <string_view>

#include "tests/matches/OwnProcess.hpp"

/// What is remembered of a game: names and texts, such as "goals", "2:1".
using Record = OwnProcess::Result;

/// A game that always goes the same way.
struct RememberedGame {
    std::string_view name;   ///< "match average 3": a whole league match of that user, with that seed
    Record (*play)(const RememberedGame&);
    std::string_view who;   ///< user, or kind of challenge
    unsigned seed = 1;
};

std::span<const RememberedGame> RememberedGames();
