#pragma once
#include <string>

#include "tests/matches/MatchBench.hpp"

/// What people remember of a match, as pictures: corner, throw-in, goal and joy, men close up and in motion, penalties.
struct Scenes {
    static void Remember(MatchBench& match, const std::string& into);
    /// Follows the man with the ball: each row has his next 16 pictures.
    static void Follow(MatchBench& match, const std::string& into, int rows);
    /// Instead of a match: kicker and keeper by day and night.
    static void Penalties(MatchBench& bench, const std::string& into);
};
