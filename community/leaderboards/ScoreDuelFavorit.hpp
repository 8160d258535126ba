#pragma once
#include "community/leaderboards/BoardRows.hpp"

/// A duel that many have played.
class ScoreDuelFavorit : public BoardRow {
public:
    static ScoreDuelFavorit fromStringCache(std::string_view data) { return {Decode(data)}; }
};
