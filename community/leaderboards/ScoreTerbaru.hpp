#pragma once
#include "community/leaderboards/ScoreTerbaik.hpp"

/// One of the latest results.
class ScoreTerbaru : public ScoreTerbaik {
public:
    static ScoreTerbaru FromRecord(const Value& record) { return RowFromRecord<ScoreTerbaru>(record); }
};
