#pragma once
#include <string>

#include "tests/matches/MatchBench.hpp"

/// Goals at the wish of a test.
struct Goals {
    /// Somebody of the user's team, or of the other, shoots from a few metres.
    static void ScoreFor(bool user, MatchBench& match);
    /// Each light with a goal of either team, from the net to the dance, as pictures.
    static void Remember(MatchBench& match, const std::string& into);
    /// Whether pictures come fluently while each of the goal effects plays.
    static bool CostsHold(MatchBench& match);
};
