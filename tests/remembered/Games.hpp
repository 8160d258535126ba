#pragma once
#include <span>
#include <string_view>

#include "tests/matches/OwnProcess.hpp"

/// What is remembered of a game: names and texts, such as "goals", "2:1".
using Record = OwnProcess::Result;

/// How a match is played.
struct MatchOfOurs {
    int week = 0;           ///< of the league, against that week's opponent; 0: against a team of their level
    int power = -1;         ///< of the user's men, 0 to 5; -1: as the game deals them
    bool touches = false;   ///< the user touches the pitch too, and has chosen other options
};

/// A game that always goes the same way.
struct RememberedGame {
    std::string_view name;   ///< "match average 3": a whole league match of that user, with that seed
    Record (*play)(const RememberedGame&);
    std::string_view who;   ///< user, or kind of challenge
    unsigned seed = 1;
    MatchOfOurs match = {};
};

std::span<const RememberedGame> RememberedGames();
