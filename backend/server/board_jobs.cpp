// The boards: which rows a result reaches, and how they are written.
#include "backend/server/board_jobs.hpp"

#include <algorithm>

#include "backend/server/rules.hpp"

// Turns raw match results into changes of board rows in two steps. First, the add function of a
// job in kBoardJobs picks the board, the row and the periods, and counts or offers the result in
// entries that the ledger's sheets hand out. Then the row maker of the sheet's BoardForm merges
// such an entry with the stored row. Both halves must agree on what an entry's merit and sums
// mean, as nothing else ties them together. The field "urutan" carries the order: negated for sums
// and single results, so that ascending order starts with the best, but positive in the rows of
// kTopResults.
constexpr int kRowsOfBest = 20, kRowsOfChampions = 20;
constexpr int kRowsOfLatest = 5;   // unless the setting says otherwise
// The middle weight counts matches played in summed rows, but the goal lead in single results. The
// steps are finite: in a sum, 100 matches weigh as much as one point, and 100 goals as much as one
// match.
constexpr int64_t kWeightOfPoint = 100000, kWeightOfMatch = 1000, kWeightOfGoal = 10, kWeightOfLevel = 100000;

namespace {

// ---- rows -----------------------------------------------------------------------------------------------------------

void Copy(Value::Map& row, const RawResult& result, std::initializer_list<const char*> fields) {
    // A field that the result lacks, or that holds a map, is erased from the row, so nothing of an
    // earlier result stays beside the newer one and no nested data gets into a board.
    for (const char* field : fields)
        if (const Value& value = result.fields[field]; value.exists() && !value.isMap()) row[field] = value;
        else row.erase(field);
}

/// False when the row already holds a later result.
bool Stamp(Value::Map& row, const RawResult& result) {
    // An equal time passes, so of two results of the same millisecond the one handled last is
    // written.
    if (row["last_update"].whole() > result.at_ms) return false;
    row["last_update"] = result.at_ms;
    row["last_update_str"] = BoardPeriod::timeText(result.at_ms);
    return true;
}

// Returns the sum as it was stored, after the 32-bit limit, so that an order computed from it
// agrees with the row.
int64_t Raise(Value::Map& row, const char* field, int64_t by) {
    Value& sum = row[field];
    return (sum = heldIn32Bits(sum.whole() + by)).whole();
}

// Adds the entry to the stored sums and derives the order from the new totals, not from the entry
// alone. With 9 points, 3 matches and 7 goals the merit is 900000 + 3000 + 70, so "urutan" becomes
// -903070.
Value::Map Summed(const Value& stored, const BoardEntry& entry) {
    Value::Map row = stored.map();
    Raise(row, "win", entry.wins), Raise(row, "draw", entry.draws), Raise(row, "gk", entry.against);
    const int64_t merit =
        Raise(row, "nilai", entry.points) * kWeightOfPoint + Raise(row, "jumlah", entry.matches) * kWeightOfMatch +
        Raise(row, "gm", entry.goals) * kWeightOfGoal;
    row["urutan"] = heldIn32Bits(-merit);
    row["game_id"] = text(entry.result->game);
    return row;
}

// A result that arrives late still counts in the sums, but the player's name, picture and team
// stay those of the latest one.
Value SupporterSumsRow(const Value& stored, const BoardEntry& entry) {
    Value::Map row = Summed(stored, entry);
    if (!Stamp(row, *entry.result)) return row;
    Copy(row, *entry.result, {"hash_id", "nama", "asal", "use_avatar", "avatar_img"});
    row["tipe"] = entry.result->kind, row["tim"] = entry.result->team;
    return row;
}

// The type is written as text, as in the zero rows of addTeamsToStandings, whereas the supporters'
// rows take it as it is.
Value TeamSumsRow(const Value& stored, const BoardEntry& entry) {
    Value::Map row = Summed(stored, entry);
    Stamp(row, *entry.result);
    row["tipe"] = text(entry.result->kind), row["tim"] = entry.result->team;
    return row;
}

// The lower team number is "tim_satu" whichever side told the result, and the entry's goals must
// already be turned that way, as AddDuelGoals does. An entry with goals alone raises "jumlah" by 0
// and so leaves the order as it was.
Value DuelSumsRow(const Value& stored, const BoardEntry& entry) {
    const RawResult& result = *entry.result;
    Value::Map row = stored.map();
    Stamp(row, result);
    row["game_id"] = text(result.game), row["tipe"] = text(result.kind);
    row["tim_satu"] = std::min(result.team, result.opponent), row["tim_dua"] = std::max(result.team, result.opponent);
    Raise(row, "skor_satu", entry.goals), Raise(row, "skor_dua", entry.against);
    row["urutan"] = -Raise(row, "jumlah", entry.matches);
    return row;
}

// Ignores the stored row and builds a fresh one, so nothing of a former holder of the place
// survives.
Value OneResultRow(const Value&, const BoardEntry& entry) {
    const RawResult& result = *entry.result;
    Value::Map row{{"nilai", result.kind == RawResult::Challenge ? result.number("score") : result.points},
                   {"urutan", heldIn32Bits(-entry.merit)},
                   {"token_fcm", ""}};   // a push token is nobody else's business
    Stamp(row, result);
    Copy(row, result,
         {"firebase_key", "game_id", "hash_id", "tipe", "tim_kita", "tim_lawan", "nama", "asal", "score_kita",
          "score_lawan", "avatar", "level", "use_avatar", "avatar_img", "rank"});
    return row;
}

/// Of equal ones the earlier.
bool IsBetter(const BoardEntry& entry, int64_t storedMerit, int64_t stored_ms) {
    // The time is negated so that the greater pair is the earlier one: merit 5 at 1000 beats a
    // stored 5 at 2000. The same result offered again is not greater, and the stored row stays.
    return std::pair(entry.merit, -entry.result->at_ms) > std::pair(storedMerit, -stored_ms);
}

// Compares with the stored "level", which works because AddToHighestLevels offers the level itself
// as the merit.
Value HighestLevelRow(const Value& stored, const BoardEntry& entry) {
    const bool isBetter = !stored.exists() || IsBetter(entry, stored["level"].whole(), stored["last_update"].whole());
    return isBetter ? OneResultRow(stored, entry) : stored;
}

// Reads its own "urutan" back as the merit to beat, so it has to be stored without a change of
// sign. The time is kept in "l_u" here, not in "last_update".
Value TopResultRow(const Value& stored, const BoardEntry& entry) {
    if (stored.exists() && !IsBetter(entry, stored["urutan"].whole(), stored["l_u"].whole())) return stored;
    Value::Map row{{"firebase_key", entry.result->key}, {"l_u", entry.result->at_ms}, {"urutan", entry.merit}};
    Copy(row, *entry.result, {"g", "h", "n", "a", "a_i", "u_a", "t_k", "t_l", "s_k", "s_l", "lv"});
    return row;
}

/// A league's new period shows all its teams from the first result on.
void OpenStandings(TreeDriver& tree, const Path& board, const RawResult& result) {
    // Acts only while the board is empty: a row put there beforehand would keep the other teams
    // from being listed.
    if (result.kind != RawResult::League || tree.countChildren(board) > 0) return;
    const Path teams(text(prefixOf(board), "soccer_bundle_match"), result.game, "tim");
    addTeamsToStandings(tree, board, result.game, tree.get(teams).text());
}

void NumberRanks(TreeDriver& tree, const Path& board) { tree.rankChildren(board); }

// AddToSupporters takes its form as a reference template argument, so these must stay objects with
// static storage. The two supporter forms differ only in the numbering of ranks.
constexpr BoardForm kSupporters{SupporterSumsRow}, kRankedSupporters{SupporterSumsRow, nullptr, NumberRanks},
    kStandings{TeamSumsRow, OpenStandings}, kDuels{DuelSumsRow}, kResults{OneResultRow},
    kHighestLevels{HighestLevelRow}, kTopResults{TopResultRow};

// ---- where a result goes --------------------------------------------------------------------------------------------

void Count(BoardEntry& sums, const RawResult& result) {
    // Defeats have no sum of their own; they are what matches leave after wins and draws.
    ++sums.matches;
    sums.wins += result.goals > result.against, sums.draws += result.goals == result.against;
    sums.points += int64_t(result.points) + result.superPoints;
    sums.goals += result.goals, sums.against += result.against;
}

void CountInPeriods(BoardLedger& ledger, const BoardForm& form, const Path& place, const std::string& row,
                    const RawResultPtr& result) {
    for (auto* sheet : ledger.periods(form, place, *result)) Count(sheet->sums(row, result), *result);
}

// Gives both sides of a duel one key: 7 against 3 and 3 against 7 are both "3_7".
std::string PairOf(const RawResult& result) {
    return text(std::min(result.team, result.opponent), '_', std::max(result.team, result.opponent));
}

// Supporters are listed per team, and for a duel per pair first: table/game/3_7/7 for a supporter
// of team 7, otherwise table/game/7. Challenges are left out.
template <const BoardForm& form>
void AddToSupporters(BoardLedger& ledger, const Path& table, const RawResultPtr& result) {
    if (result->kind == RawResult::Challenge) return;
    const Path game = table / result->game;
    const Path place = (result->kind == RawResult::Duel ? game / PairOf(*result) : game) / result->team;
    CountInPeriods(ledger, form, place, result->player, result);
}

void AddToStandings(BoardLedger& ledger, const Path& table, const RawResultPtr& result) {
    if (result->kind != RawResult::Challenge)
        CountInPeriods(ledger, kStandings, table / result->game, text(result->team), result);
}

// Takes challenges too. The sheet "all" is asked for by name, beside those of the periods, so each
// result counts there once more.
void AddToMostActive(BoardLedger& ledger, const Path& table, const RawResultPtr& result) {
    CountInPeriods(ledger, kSupporters, table / result->game, result->player, result);
    Count(ledger.sheet(kSupporters, table / result->game / "all").sums(result->player, result), *result);
}

// A 3:1 win worth 3 points gets 300000 + 2000 + 30 = 302030. The lead may be negative: a 1:3
// defeat without points gets -1990. Challenges bring their own score instead.
void AddToBest(BoardLedger& ledger, const Path& table, const RawResultPtr& result) {
    const int64_t lead = int64_t(result->goals) - result->against;
    const int merit =
        result->kind == RawResult::Challenge
            ? result->number("score_challenge")
            : heldIn32Bits(result->points * kWeightOfPoint + lead * kWeightOfMatch + result->goals * kWeightOfGoal);
    for (auto* sheet : ledger.periods(kResults, table / result->game, *result))
        sheet->addBest(result, merit, kRowsOfBest);
}

/// As many as the game reads.
void AddToLatest(BoardLedger& ledger, const Path& table, const RawResultPtr& result) {
    // The setting is limited before it is narrowed to int: 0 or less still keeps one row, and a
    // huge number keeps 100.
    const int64_t rows = ledger.setting(table, "NUM_MATCH", kRowsOfLatest);
    ledger.sheet(kResults, table / result->game).addNewest(result, int(std::clamp<int64_t>(rows, 1, 100)));
}

// A league ends with its last level even when that match is lost; cups also need the win. Without
// a "level_max" above 0 nothing ends, and duels and challenges do not end here at all.
bool EndsCompetition(const RawResult& result) {
    const int last = result.number("level_max");
    if (last <= 0 || result.number("level") < last) return false;
    const bool won = result.goals > result.against || result.number("score") == 3;   // perhaps on penalties
    return result.kind == RawResult::League ||
           (won && (result.kind == RawResult::Cup || result.kind == RawResult::WorldCup));
}

void AddToChampions(BoardLedger& ledger, const Path& table, const RawResultPtr& result) {
    if (EndsCompetition(*result)) ledger.sheet(kResults, table / result->game).addNewest(result, kRowsOfChampions);
}

/// Every duel is told here, also a lost one, but without its goals.
void AddDuelMatch(BoardLedger& ledger, const Path& table, const RawResultPtr& result) {
    // Only the match is counted; the goals of the same row come from AddDuelGoals, out of another
    // raw table. Counting matches there as well would double them.
    for (auto* sheet : ledger.periods(kDuels, table / result->game, *result))
        ++sheet->sums(PairOf(*result), result).matches;
}

// Turns the goals to the order of the pair. If team 7 beats team 3 by 2:1, the row "3_7" gets 1
// for its first team and 2 for its second.
void AddDuelGoals(BoardLedger& ledger, const Path& table, const RawResultPtr& result) {
    if (result->kind != RawResult::Duel) return;
    const bool first = result->team <= result->opponent;
    for (auto* sheet : ledger.periods(kDuels, table / result->game, *result)) {
        BoardEntry& sums = sheet->sums(PairOf(*result), result);
        sums.goals += first ? result->goals : result->against;
        sums.against += first ? result->against : result->goals;
    }
}

void AddToHighestLevels(BoardLedger& ledger, const Path& table, const RawResultPtr& result) {
    if (result->kind != RawResult::Challenge) return;
    for (auto* sheet : ledger.periods(kHighestLevels, table / result->game, *result))
        sheet->offer(result->player, result, result->number("level"));
}

// Level 12 with 3 goals gives 1200003, so goals decide only between equal levels while they stay
// below 100000. The boards are split by "ap" above the game.
void AddToTop(BoardLedger& ledger, const Path& table, const RawResultPtr& result) {
    const int merit = heldIn32Bits(result->number("lv") * kWeightOfLevel + result->goals);
    for (auto* sheet : ledger.periods(kTopResults, table / result->number("ap") / result->game, *result))
        sheet->offer(result->player, result, merit);
}

// One raw record may feed several tables, and "soccer_clasico" is fed from two raw tables, so its
// two jobs must keep the same trigger and the same shared flag. Only the champions take repeated
// results.
constexpr BoardJob kBoardJobs[] = {
    {"soccer_runtime", "soccer_kontribusi", "soccer_scheduler_kontribusi", AddToSupporters<kSupporters>},
    {"soccer_runtime", "soccer_kontribusi_terbaik", "soccer_scheduler_kontribusi", AddToSupporters<kRankedSupporters>},
    {"soccer_runtime", "soccer_daily_teraktif", "soccer_scheduler_kontribusi", AddToMostActive},
    {"soccer_runtime", "soccer_klasemen", "soccer_scheduler_klasemen", AddToStandings},
    {"soccer_runtime", "soccer_daily_terbaik", "soccer_scheduler_terbaik", AddToBest},
    {"soccer_runtime", "soccer_daily_terbaru", "soccer_scheduler_terbaru", AddToLatest},
    {"soccer_runtime", "soccer_sang_juara", "soccer_scheduler_sang_juara", AddToChampions, false, true},
    {"soccer_runtime", "soccer_challenge_best_level", "soccer_scheduler_daily_challenge_best_level",
     AddToHighestLevels},
    {"soccer_runtime", "soccer_clasico", "soccer_scheduler_duel_favorit", AddDuelGoals, true},
    {"soccer_clasico_raw", "soccer_clasico", "soccer_scheduler_duel_favorit", AddDuelMatch, true},
    {"soccer_challenge_top_raw", "soccer_challenge_top", "soccer_scheduler_challenge_top", AddToTop, true},
};
}   // namespace

std::span<const BoardJob> boardJobs() { return kBoardJobs; }
// Looks at the first name alone, without its prefix, so any place below a raw table counts as
// well.
bool isResult(const Path& place) {
    return std::ranges::count(kBoardJobs, withoutPrefix(place.first()), &BoardJob::from);
}

// Cuts "2;3;13" from the front; the limit on the removed length matters for the last number, which
// has no semicolon behind it. Pieces that give no number of 0 or more are skipped.
void addTeamsToStandings(TreeDriver& tree, const Path& board, int game, std::string_view teams) {
    while (!teams.empty()) {
        const std::string_view id = teams.substr(0, teams.find(';'));
        teams.remove_prefix(std::min(id.size() + 1, teams.size()));
        const int64_t team = Value(id).whole(-1);
        // A team that already has a row is passed over, as the put below would set its sums back
        // to zero.
        if (team < 0 || tree.get(board / team).exists()) continue;
        // The positive team number as "urutan" puts idle teams in order of number behind those
        // that have played: one match without points or goals already gives -1000.
        Value::Map row{
            {"game_id", text(game)}, {"tipe", text(int(RawResult::League))}, {"tim", team}, {"urutan", team}};
        for (const char* sum : {"win", "draw", "jumlah", "nilai", "gm", "gk"}) row[sum] = 0;
        tree.put(board / team, row);
    }
}
