#pragma once
#include <span>

#include "backend/server/ledger.hpp"

/// What one kind of raw record does to one table of boards.
struct BoardJob {
    std::string_view from, table;
    std::string_view trigger;   ///< the record below "soccer_trigger" that makes the table anew
    void (*add)(BoardLedger& ledger, const Path& table, const RawResultPtr& result);
    bool shared = false;          ///< development builds have no table of their own
    bool takesRepeated = false;   ///< also results that have been told before
};
std::span<const BoardJob> boardJobs();
/// Whether boards are made of what lies there.
bool isResult(const Path& place);

/// A zero row for each of these teams ("2;3;13") that the standings lack.
void addTeamsToStandings(TreeDriver& tree, const Path& board, int game, std::string_view teams);
