#pragma once
#include <map>
#include <memory>
#include <set>

#include "backend/server/periods.hpp"
#include "backend/server/tree.hpp"

/// What a player has sent, with the figures that many boards ask for.
struct RawResult {
    RawResult(std::string key, Value fields, int64_t at_ms);
    int number(std::string_view field) const;   ///< held within 32 bits
    bool isPossible() const;                    ///< nobody leads a board for ever by figures that no game brings
    std::string row() const;                    ///< on boards with a row for each result: they sort by when it came in

    std::string key;
    Value fields;
    int64_t at_ms;
    std::array<BoardPeriod, 4> periods;
    int game, kind, team, opponent, goals, against, points;
    int superPoints;      ///< the day's bonus, on top of the points
    bool isRepeated;      ///< a season that no match has ended tells its last week again
    std::string player;   ///< the install id as a name in the tree

    enum Kind { League, Cup, Challenge, Duel, WorldCup };
};
using RawResultPtr = std::shared_ptr<const RawResult>;

/// What some results bring to one row.
struct BoardEntry {
    RawResultPtr result;   ///< the newest of those added up, or the best
    int64_t merit = 0;     ///< of the best: the higher, the better
    int64_t matches = 0, wins = 0, draws = 0, points = 0, goals = 0, against = 0;
};

/// How one kind of board is written.
struct BoardForm {
    /// The row with the entry taken in; `stored` is what stood there, or nothing.
    Value (*row)(const Value& stored, const BoardEntry& entry);
    /// Before its rows are written, and after. Either may be missing.
    void (*open)(TreeDriver& tree, const Path& board, const RawResult& result) = nullptr;
    void (*close)(TreeDriver& tree, const Path& board) = nullptr;
};

/// Gathers in memory what results do to the boards, then writes each row once: one result and a hundred thousand
/// take the same way. The order in which results come changes nothing.
class BoardLedger {
public:
    BoardLedger(TreeDriver& tree, int64_t now_ms) : tree_(tree), today_(BoardPeriod::dayOf(now_ms)) {}

    class Sheet {
    public:
        /// The row's sums, for the caller to raise.
        BoardEntry& sums(const std::string& row, const RawResultPtr& result);
        void offer(const std::string& row, const RawResultPtr& result, int64_t merit);   ///< the best of a row stays
        /// A row for each result, of which `most` stay: the highest merits, of equal ones the earlier.
        void addBest(const RawResultPtr& result, int64_t merit, int most);
        void addNewest(const RawResultPtr& result, int most);

    private:
        friend BoardLedger;
        const BoardForm* form_ = nullptr;
        int64_t goes_day_ = BoardPeriod::kNever;
        std::map<std::string, BoardEntry> rows_;
        int most_ = 0;   // 0: all rows stay
        bool newest_ = false;
        bool isOfResults_ = false;   // each row tells one; else it is a sum
    };
    Sheet& sheet(const BoardForm& form, const Path& board);
    /// The boards below `place` for the result's day, week, month and year, save those that have been deleted.
    std::vector<Sheet*> periods(const BoardForm& form, const Path& place, const RawResult& result);

    void write();
    /// In place of write(): the results lose what they have brought to the boards. Tells which boards may lack a result
    /// now that had no place on them before.
    std::set<Path> takeAway();
    void writeOnly(const std::set<Path>& boards);
    void deleteOldBoards();
    /// The clock was ahead for days, and boards went that still run.
    bool lacksRunningBoards() const { return gone_day_ > today_ + BoardPeriod::kDaysKept; }
    int64_t believeClock();                              ///< today is today; gives the day until which boards had gone
    void writeThoseGoneBy(int64_t wrong_day);            ///< in place of write()
    void noteEnd(const Path& board, int64_t goes_day);   ///< of a board that was written past the ledger
    int64_t setting(const Path& table, std::string_view key, int64_t otherwise);   ///< of that table's build; read once
    TreeDriver& tree() { return tree_; }

private:
    void write(const Path& board, const Sheet& sheet);
    Value without(const Value& stored, BoardEntry entry, const Sheet& sheet) const;
    void trim(const Path& board, const Sheet& sheet);

    TreeDriver& tree_;
    int64_t today_, gone_day_ = 0;   // boards that had to go until then are gone
    std::map<Path, Sheet> sheets_;
    std::map<Path, int64_t> settings_;
};

int heldIn32Bits(int64_t number);
