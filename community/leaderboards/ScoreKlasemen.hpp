#pragma once
#include "community/leaderboards/BoardRows.hpp"

/// A team in the standings.
class ScoreKlasemen : public BoardRow {
public:
    static ScoreKlasemen fromStringCache(std::string_view data) { return {Decode(data)}; }
};
