#pragma once
#include "community/leaderboards/BoardRows.hpp"

/// What a supporter has done for a team.
class ScoreKontribusiTerbaik : public BoardRow {
public:
    static ScoreKontribusiTerbaik fromStringCache(std::string_view data) { return {Decode(data)}; }
};
