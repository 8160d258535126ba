#pragma once
#include "community/leaderboards/SupporterSums.hpp"

/// One of the most active supporters of a competition.
class ScoreTeraktif : public SupporterSums {
public:
    int urutan = 0;   ///< the lowest leads

    static ScoreTeraktif FromRecord(const Value& record) { return RowFromRecord<ScoreTeraktif>(record); }
    RowFields Fields() { return SupporterSums::Fields() + RowFields{{"urutan", &urutan}}; }
};
