#pragma once
#include "community/leaderboards/ScoreTerbaru.hpp"

/// The result with which somebody won a cup or finished a league.
class ScoreSangJuara : public ScoreTerbaru {
public:
    int rank = 0;   ///< the final place in the league

    static ScoreSangJuara FromRecord(const Value& record) { return RowFromRecord<ScoreSangJuara>(record); }
    RowFields Fields() { return ScoreTerbaru::Fields() + RowFields{{"rank", &rank}}; }
};
