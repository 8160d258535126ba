#pragma once
#include "community/leaderboards/SupporterSums.hpp"

/// What the player has won for a team in a period.
class ScoreKontribusi : public SupporterSums {
public:
    int jagoan = 0;
    int rank = 0;   ///< among the team's supporters

    static ScoreKontribusi FromRecord(const Value& record) { return RowFromRecord<ScoreKontribusi>(record); }
    RowFields Fields() { return SupporterSums::Fields() + RowFields{{"rank", &rank}}; }
};
