#pragma once
#include <string>

#include "tests/matches/MatchBench.hpp"

/// Is it football? Strips of pictures of what nobody can foresee, from before it begins; one printed line each.
struct Film {
    /// The computer's attacks: 4 s up to the shot, or to the ball lost in the user's third, and what comes of it.
    static void Attacks(MatchBench& match, const std::string& into, int strips);
    /// Tackles and meetings of a carrier and an opponent, of both teams in turn, close up.
    static void Duels(MatchBench& match, const std::string& into, int strips);
};
