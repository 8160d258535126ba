/*
 * Turns raw results into board rows. Jobs ask for sheets and add results to them in memory;
 * write() then merges the rows with what the tree stores, trims boards of limited length and notes
 * the day on which a board goes. takeAway() uses the same sheets to subtract, while writeOnly()
 * and writeThoseGoneBy() drop some sheets before writing; afterwards the ledger is empty for the
 * next round. deleteOldBoards() has to run before results are gathered, because it settles which
 * period boards still accept them.
 */
#include "backend/server/ledger.hpp"

#include <algorithm>
#include <set>
#include <tuple>

#include "backend/server/rules.hpp"
#include "engine/base/texts.hpp"

constexpr const char* kBoardEnds = "board_ends";   // for each day, the boards that go then
constexpr int64_t kSevenDigits = 1'000'000;        // added to days, so that they sort as keys

// Larger numbers stop at the limit: 3,000,000,000 becomes 2,147,483,647. The lower limit is one
// above the smallest int, so a held number can be negated without overflow.
int heldIn32Bits(int64_t number) { return int(std::clamp<int64_t>(number, -INT32_MAX, INT32_MAX)); }

RawResult::RawResult(std::string name, Value record, int64_t at)
    : key(std::move(name)), fields(std::move(record)), at_ms(at), periods(BoardPeriod::around(at)) {
    const bool brief = fields["h"].exists();   // the top results of challenges have short keys
    game = number(brief ? "g" : "game_id");
    const std::string id = text(game);
    // The second digit of the game number tells the kind: 213 gives 1, a Cup. A number of one
    // digit gives -1, which matches no kind.
    kind = id.size() > 1 ? id[1] - '0' : -1;
    team = number(brief ? "t_k" : "tim_kita"), opponent = number(brief ? "t_l" : "tim_lawan");
    goals = number(brief ? "s_k" : "score_kita"), against = number(brief ? "s_l" : "score_lawan");
    points = goals > against ? 3 : goals == against ? 1 : 0;
    // A negative bonus becomes 0 here, which is why isPossible() tests just its upper limit.
    superPoints = std::max(0, number("super_poin"));
    isRepeated = number("season_end") == 1;
    player = Path::name(fields[brief ? "h" : "hash_id"].text());
    check(Path::isName(player), "its install id is too long");
}

int RawResult::number(std::string_view field) const { return heldIn32Bits(fields[field].whole()); }

bool RawResult::isPossible() const {
    constexpr int kMostGoals = 99, kMostCoins = 99'999, kHighestLevel = 999, kMostSuperPoints = 999;
    // A score of 500 passes in a challenge and is refused in a league.
    const int most = kind == Challenge ? kMostCoins : kMostGoals;   // its coins stand in the place of goals
    const auto isWithin = [](int number, int highest) { return number >= 0 && number <= highest; };
    return isWithin(goals, most) && isWithin(against, most) && superPoints <= kMostSuperPoints &&
           number("level") <= kHighestLevel && number("lv") <= kHighestLevel &&
           number("score_challenge") <= (kHighestLevel + 1) * (kMostCoins + 1);
}

/// The player chooses the key, and could choose one that sorts before or behind all others.
std::string RawResult::row() const { return Path::name(text(at_ms, key)); }

// Results of the same millisecond are told apart by their keys, so the outcome does not depend on
// the order in which they are read.
static bool cameLater(const RawResult& a, const RawResult& b) {
    return std::tie(a.at_ms, a.key) > std::tie(b.at_ms, b.key);
}

// Creates the row when it is new and keeps the newest result beside the sums. Adding a result
// twice counts it twice, so callers must pass it once.
BoardEntry& BoardLedger::Sheet::sums(const std::string& row, const RawResultPtr& result) {
    BoardEntry& entry = rows_[row];
    if (!entry.result || cameLater(*result, *entry.result)) entry.result = result;
    return entry;
}

// At equal merit the earlier result stays, whichever is offered first. Offering the same result
// again changes nothing, so boards of this sort can be refilled over rows they already have.
void BoardLedger::Sheet::offer(const std::string& row, const RawResultPtr& result, int64_t merit) {
    isOfResults_ = true;
    BoardEntry& entry = rows_[row];
    if (!entry.result || merit > entry.merit || (merit == entry.merit && cameLater(*entry.result, *result)))
        entry = {result, merit};
}

void BoardLedger::Sheet::addBest(const RawResultPtr& result, int64_t merit, int most) {
    most_ = most;
    offer(result->row(), result, merit);
    if (std::ssize(rows_) <= most) return;
    auto worst = rows_.begin();
    // With "<=" the last of several equally low rows is chosen, and as keys begin with the time,
    // that is the latest. Of the merits 5, 3, 3 with room for two, the second 3 goes.
    for (auto row = rows_.begin(); row != rows_.end(); ++row)
        if (row->second.merit <= worst->second.merit) worst = row;
    rows_.erase(worst);
}

// Merit plays no part here. Keys sort by time, so the first row is the oldest and makes room.
void BoardLedger::Sheet::addNewest(const RawResultPtr& result, int most) {
    most_ = most, newest_ = true;
    offer(result->row(), result, 0);
    if (std::ssize(rows_) > most) rows_.erase(rows_.begin());
}

// Keeps the address of the form, which must outlive the ledger. The returned sheet stays valid
// while others are added, until the ledger is written or cleared.
BoardLedger::Sheet& BoardLedger::sheet(const BoardForm& form, const Path& board) {
    Sheet& found = sheets_[board];
    found.form_ = &form;
    return found;
}

std::vector<BoardLedger::Sheet*> BoardLedger::periods(const BoardForm& form, const Path& place,
                                                      const RawResult& result) {
    std::vector<Sheet*> found;
    for (const BoardPeriod& period : result.periods) {
        // A board that has been deleted would otherwise start again with this one result. The
        // caller may therefore get fewer than four sheets.
        if (period.goes_day <= gone_day_) continue;
        found.push_back(&sheet(form, place / period.kind / period.name));
        found.back()->goes_day_ = period.goes_day;
    }
    return found;
}

int64_t BoardLedger::setting(const Path& table, std::string_view key, int64_t otherwise) {
    // One lookup both finds a known setting and reserves the place for a new one. The value stays
    // for the life of the ledger, so a change made meanwhile is not seen.
    const auto [known, isNew] = settings_.try_emplace(table / key);
    if (isNew) known->second = settingBeside(table, tree_, key, otherwise);
    return known->second;
}

/// Where it is written that the board goes on that day.
static Path endOf(const Path& board, int64_t goes_day) {
    // Day 9999 becomes 1009999 and sorts before 1010000, whereas "10000" would sort before "9999".
    // The board's path is turned into a name, as it has to fit into a single key.
    return Path(kBoardEnds, kSevenDigits + goes_day, Path::name(board.text()));
}

// Works in portions, naming to the tree the rows and end notes of a portion before they are read.
// A sheet is never split, so a portion can exceed the limit: 4,999 rows followed by a sheet of
// 3,000 make 7,999.
void BoardLedger::write() {
    constexpr size_t kRowsAtOnce = 5000;   // as they are stored, they take far more room than here
    for (auto next = sheets_.begin(); next != sheets_.end();) {
        const auto first = next;
        std::map<Path, std::vector<std::string>> rows;
        for (size_t count = 0; next != sheets_.end() && count < kRowsAtOnce; ++next) {
            const auto& [board, sheet] = *next;
            for (const auto& [key, entry] : sheet.rows_) rows[board].push_back(key);
            const Path end = endOf(board, sheet.goes_day_);
            rows[end.parent()].emplace_back(end.key());
            count += sheet.rows_.size();
        }
        tree_.expect(rows);
        for (auto written = first; written != next; ++written) write(written->first, written->second);
    }
    // Without this, the next write would add the same sums to the stored rows again.
    sheets_.clear();
}

void BoardLedger::write(const Path& board, const Sheet& sheet) {
    const BoardForm& form = *sheet.form_;
    // A sheet may have been asked for without getting a row, and the next step needs the result of
    // the first one.
    if (sheet.rows_.empty()) return;
    if (form.open) form.open(tree_, board, *sheet.rows_.begin()->second.result);
    for (const auto& [key, entry] : sheet.rows_) {
        const Value stored = tree_.get(board / key);
        // Rows that come out unchanged are not written again.
        if (const Value row = form.row(stored, entry); row != stored) tree_.put(board / key, row);
    }
    // Trimming waits for the new rows, since they may push out stored ones, and `close` comes
    // after it so that it sees the rows that stay.
    if (sheet.most_) trim(board, sheet);
    if (form.close) form.close(tree_, board);
    noteEnd(board, sheet.goes_day_);
}

/// What is left of a row. Where it told a player's best result, his next one takes the place.
Value BoardLedger::without(const Value& stored, BoardEntry entry, const Sheet& sheet) const {
    if (sheet.isOfResults_) {
        // The row is recognised by the time it tells. If that differs, another result holds the
        // place and the row stays as it is.
        const int64_t told_ms = stored[stored["l_u"].exists() ? "l_u" : "last_update"].whole();
        return told_ms == entry.result->at_ms ? Value() : stored;
    }
    // The entry is a copy, and with its sums negated the form that adds results also subtracts
    // them: 5 stored matches and an entry of 2 leave 3.
    for (int64_t* sum : {&entry.matches, &entry.wins, &entry.draws, &entry.points, &entry.goals, &entry.against})
        *sum = -*sum;
    const Value row = sheet.form_->row(stored, entry);
    const bool hasAllTeams = sheet.form_->open;   // also those that have not played
    // A sum whose match count has fallen to 0 loses its row, unless the board lists all teams.
    return hasAllTeams || row["jumlah"].whole() > 0 ? row : Value();
}

std::set<Path> BoardLedger::takeAway() {
    std::set<Path> lacking;
    for (const auto& [board, sheet] : sheets_) {
        for (const auto& [key, entry] : sheet.rows_) {
            // A row that is not stored, because it was trimmed or its board is gone, is left
            // alone; subtracting from nothing would create a negative one.
            const Value stored = tree_.get(board / key),
                        rest = stored.exists() ? without(stored, entry, sheet) : stored;
            if (rest == stored) continue;
            tree_.put(board / key, rest);
            // Sums are right again after the subtraction. Where a row told one result, an entry
            // that had been beaten or trimmed may now deserve the place, and only the raw records
            // know it.
            if (sheet.isOfResults_) lacking.insert(board);
        }
        if (sheet.form_->close) sheet.form_->close(tree_, board);
    }
    sheets_.clear();
    return lacking;
}

void BoardLedger::writeOnly(const std::set<Path>& boards) {
    std::erase_if(sheets_, [&](const auto& sheet) { return !boards.contains(sheet.first); });
    write();
}

// Returns the old day and sets the new one in one step; from then on periods() accepts the boards
// that were deleted too early.
int64_t BoardLedger::believeClock() { return std::exchange(gone_day_, today_); }

void BoardLedger::writeThoseGoneBy(int64_t wrong_day) {
    // If today is 100 and boards had gone until 130, one that goes on 110 is written anew. One
    // that goes on 140 was never deleted and still has its results, so its sheet is dropped.
    std::erase_if(sheets_, [&](const auto& sheet) { return sheet.second.goes_day_ > wrong_day; });
    write();
}

void BoardLedger::trim(const Path& board, const Sheet& sheet) {
    // Counts what is stored, not what was gathered: 520 rows with room for 500 lose 20. On boards
    // of the newest those are the first keys, elsewhere the rows with the highest "urutan", so the
    // form must number the rows worth keeping lowest.
    const int surplus = tree_.countChildren(board) - sheet.most_;
    if (surplus <= 0) return;
    const Query last = sheet.newest_ ? Query{.first = surplus} : Query{.orderBy = "urutan", .last = surplus};
    for (const Child& row : tree_.children(board, last)) tree_.put(board / row.key, {});
}

void BoardLedger::noteEnd(const Path& board, int64_t goes_day) {
    if (goes_day == BoardPeriod::kNever) return;
    const Path note = endOf(board, goes_day);
    // The full path is stored in the note, since the key is just a name made from it and
    // deleteOldBoards() needs the path to delete the board. A note that is already there is not
    // written again.
    if (!tree_.get(note).exists()) tree_.put(note, Value::Map{{"board", board.text()}});
}

constexpr size_t kDaysThatTell = 3;

/// The last days on which results have come, the oldest first. Those after today were a wrong clock's.
static std::set<int64_t> LastDays(std::string_view stored, int64_t today) {
    // On day 13, "10;11;12;" becomes 11, 12, 13. On day 11, "10;40;" becomes 10, 11: the day from
    // the future is dropped.
    std::set<int64_t> days{today};
    for (const std::string& day : splitAt(stored, ";"))
        if (!day.empty() && Value(day).whole() < today) days.insert(Value(day).whole());
    while (days.size() > kDaysThatTell) days.erase(days.begin());
    return days;
}

void BoardLedger::deleteOldBoards() {
    // The notes are many: they are looked through once a day.
    const Path swept(text(kBoardEnds, "_swept"));
    const Value before = tree_.get(swept);
    // Read before the early return, because every run needs to know which boards are gone, not
    // just the first of the day.
    gone_day_ = before["gone"].whole();
    if (before["day"].whole(-1) == today_) return;
    const std::set<int64_t> days = LastDays(before["days"].text(), today_);
    // A clock that is wrong for a day or two ends no board that is still running.
    if (days.size() == kDaysThatTell)
        gone_day_ = std::max(gone_day_, std::min(today_, *days.begin() + int64_t(kDaysThatTell) - 1));
    for (const Child& day : tree_.children(Path(kBoardEnds))) {
        // The notes come sorted by day, so the first later one ends the search. A board whose day
        // equals the limit is deleted, which matches the test in periods().
        if (Value(day.key).whole() > kSevenDigits + gone_day_) break;
        for (const auto& [name, note] : day.value.map())
            if (const auto board = Path::fromText(note["board"].text())) tree_.put(*board, {});
        tree_.put(Path(kBoardEnds, day.key), {});
    }
    std::string stored;
    for (const int64_t day : days) stored += text(day, ";");
    // When the clock had run ahead, today is stored for later runs, while this run keeps the wrong
    // day in memory: lacksRunningBoards() stays true until the caller has restored the boards.
    const int64_t gone = lacksRunningBoards() ? today_ : gone_day_;
    tree_.put(swept, Value::Map{{"day", today_}, {"gone", gone}, {"days", stored}});
}
