#pragma once
#include "community/leaderboards/BoardRows.hpp"

/// A player's best result in a challenge.
class ScoreTop : public BoardRow {
public:
    static ScoreTop fromStringCache(std::string_view data) { return {Decode(data)}; }
};
