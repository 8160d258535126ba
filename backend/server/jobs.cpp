/*
 * Works off queued records: chat goes to its own job, raw results are gathered in a ledger and
 * written to the boards, and triggers start rebuilds, standings or the removal of results.
 * Jobs::run writes the plain results first, then restores boards lost to a wrong clock, and
 * handles triggers last. Rebuilding, restoring and refilling share one path: ForEachRecord pages
 * through the raw tables, Apply hands a record to the matching jobs, and a callback decides which
 * of the gathered boards are written.
 */
#include "backend/server/jobs.hpp"

#include <algorithm>
#include <set>

#include "backend/server/board_jobs.hpp"
#include "backend/server/chat_jobs.hpp"
#include "backend/server/rules.hpp"

constexpr int kPage = 1000;   // raw records read at once when boards are made anew
constexpr std::string_view kTriggers = "soccer_trigger", kStandingsTrigger = "soccer_init_klasemen";

namespace {

/// A job with the tables of one kind of build.
struct JobTables {
    // Borrowed from boardJobs(), whose elements have to outlive these tables.
    const BoardJob* job;
    Path from, table;
};

// Lists each job twice, for the plain tables and for those with the development prefix. A shared
// job reads from both sources but writes to one table without prefix, so both builds meet on its
// boards.
std::vector<JobTables> AllJobTables() {
    std::vector<JobTables> all;
    for (const std::string_view prefix : {std::string_view(), kDevelopmentPrefix})
        for (const BoardJob& job : boardJobs())
            all.push_back({&job, Path(text(prefix, job.from)), Path(text(job.shared ? "" : prefix, job.table))});
    return all;
}

void Apply(const std::vector<JobTables>& jobs, BoardLedger& ledger, const Path& from, Child record) {
    if (!record.value.isMap()) return;   // removed meanwhile
    try {
        // The key is copied while the value is moved, because the log line in the handler still
        // needs the key. The result is shared, since rows of many sheets may hold it at the same
        // time.
        const auto result = std::make_shared<const RawResult>(record.key, std::move(record.value), record.at);
        check(result->isPossible(), "nobody plays like that");
        for (const JobTables& each : jobs)
            if (each.from == from && (each.job->takesRepeated || !result->isRepeated))
                each.job->add(ledger, each.table, result);
    } catch (const Fault& problem) {   // one odd record must not hold up all others
        logLine(from.text(), "/", record.key, " was left out of the boards: ", problem.what());
    }
}

/// Every raw record of which these jobs make boards, with its table.
template <class Take>
void ForEachRecord(const std::vector<JobTables>& jobs, TreeDriver& tree, Take take) {
    // Several jobs may read the same table. The set makes sure it is walked once; as Apply goes
    // through all jobs for a record, a second walk would count its results twice.
    std::set<Path> sources;
    for (const JobTables& each : jobs) sources.insert(each.from);
    for (const Path& from : sources)
        for (Query page{.first = kPage};;) {
            auto records = tree.children(from, page);
            if (records.empty()) break;
            // Taken before the loop moves the records away. The next page starts behind this key,
            // and an empty page ends the walk.
            page.after = records.back().key;
            for (Child& record : records) take(from, std::move(record));
        }
}

/// `write` writes what the ledger holds: the results of years are too many to gather them all before.
template <class Write>
void ApplyAll(const std::vector<JobTables>& jobs, BoardLedger& ledger, Write write) {
    // With 60,000 records and the default of 25,000, `write` runs after 25,000 and 50,000, and the
    // call behind the walk takes the last 10,000. Later portions are merged into the rows that
    // earlier ones have stored.
    int applied = 0;
    ForEachRecord(jobs, ledger.tree(), [&](const Path& from, Child record) {
        Apply(jobs, ledger, from, std::move(record));
        if (++applied % Jobs::mostGathered == 0) write();
    });
    write();
}

/// The same work over all raw records. Readers see the old boards until the transaction ends.
void MakeAnew(const std::vector<JobTables>& jobs, BoardLedger& ledger) {
    // All tables are emptied before the first record is applied. Jobs may share a table, and
    // emptying it in between would lose rows already made.
    for (const JobTables& each : jobs) ledger.tree().put(each.table, {});
    ApplyAll(jobs, ledger, [&] { ledger.write(); });
}

/// Each result counts once, whoever has turned the clock how often.
void BringBackRunningBoards(const std::vector<JobTables>& jobs, BoardLedger& ledger) {
    // Has to come before the walk: until then the ledger skips the very boards that are to be
    // restored.
    const int64_t wrong_day = ledger.believeClock();
    ApplyAll(jobs, ledger, [&] { ledger.writeThoseGoneBy(wrong_day); });
}

// Sets up the tables of teams for the four periods around the time of the trigger, before any
// match needs to have been played.
void StartStandings(BoardLedger& ledger, const Queued& trigger) {
    const Value order = ledger.tree().get(trigger.path);
    const int game = heldIn32Bits(order["game_id"].whole());
    for (const BoardPeriod& period : BoardPeriod::around(trigger.at)) {
        const Path board(text(prefixOf(trigger.path), "soccer_klasemen"), game, period.kind, period.name);
        addTeamsToStandings(ledger.tree(), board, game, order["team_arr"].text());
        ledger.noteEnd(board, period.goes_day);
    }
}

/// Others' results that had to make room come back.
void TakeAway(std::vector<JobTables> jobs, BoardLedger& ledger, const Path& trigger) {
    TreeDriver& tree = ledger.tree();
    const Value order = tree.get(trigger);
    std::vector<Path> taken;
    ForEachRecord(jobs, tree, [&](const Path& from, Child record) {
        const Path place = from / record.key;
        const Value& id = record.value[record.value["h"].exists() ? "h" : "hash_id"];
        if (order["player"].exists() ? id != order["player"] : place.text() != order["record"].text()) return;
        taken.push_back(place);
        Apply(jobs, ledger, from, std::move(record));
    });
    // Deleted after the walk and before the second one, which would otherwise put the same results
    // back.
    for (const Path& place : taken) tree.put(place, {});
    const std::set<Path> lacking = ledger.takeAway();
    // Jobs without a lacking board below their table have nothing to refill, and their sources
    // need not be read again.
    std::erase_if(jobs, [&](const JobTables& each) {
        return std::ranges::none_of(lacking, [&](const Path& board) { return each.table.isAbove(board); });
    });
    // The other boards still hold what the remaining results brought them; writing those again
    // would double their sums.
    ApplyAll(jobs, ledger, [&] { ledger.writeOnly(lacking); });
    tree.put(trigger / "taken", int64_t(taken.size()));
}

void RunTrigger(std::vector<JobTables> jobs, BoardLedger& ledger, const Queued& trigger) {
    // The status is read now, not when the trigger was queued, so one that is already "DONE" does
    // nothing.
    if (ledger.tree().get(trigger.path / "status").text() != "START") return;
    const std::string_view name = trigger.path.key();
    if (name == Jobs::kTakeAway) {
        TakeAway(jobs, ledger, trigger.path);
        return ledger.tree().put(trigger.path / "status", "DONE");
    }
    // Keeps the jobs the trigger names, in its own build. A shared job keeps both of its sources:
    // its one table is emptied, and rebuilding from one build would drop the other's results.
    std::erase_if(jobs, [&](const JobTables& each) {
        const bool named = name == each.job->trigger || name == Jobs::kEveryBoard;
        return !named || !(each.job->shared || prefixOf(each.table) == prefixOf(trigger.path));
    });
    if (name == kStandingsTrigger) StartStandings(ledger, trigger);
    else if (!jobs.empty()) MakeAnew(jobs, ledger);
    else return logLine("There is no job called ", name, ": its trigger was left as it is.");
    ledger.tree().put(trigger.path / "status", "DONE");
}

bool IsTrigger(const Queued& item) { return withoutPrefix(item.path.first()) == kTriggers; }
}   // namespace

bool Jobs::wants(const Path& record) {
    const auto table = withoutPrefix(record.first());
    return table == kTriggers || ChatJobs::wants(record) || isResult(record);
}

// The count turns into true for one job or more, and the prefix is ignored, so the boards of both
// builds are covered.
bool Jobs::fill(const Path& place) {
    return std::ranges::count(boardJobs(), withoutPrefix(place.first()), &BoardJob::table);
}

void Jobs::run(TreeDriver& tree, std::vector<Queued> queued, int64_t now_ms) {
    const auto jobs = AllJobTables();
    BoardLedger ledger(tree, now_ms);
    // Comes first, because it settles which period boards are gone; gathering results and the
    // question about lacking boards both depend on that.
    ledger.deleteOldBoards();
    // A board made anew holds all raw records: what is still queued must not be added a second time afterwards.
    if (ledger.lacksRunningBoards() || std::ranges::any_of(queued, IsTrigger))
        for (Queued& rest : tree.takeQueued(INT32_MAX)) queued.push_back(std::move(rest));

    for (const Queued& item : queued) {
        if (ChatJobs::wants(item.path)) ChatJobs::run(tree, item.path);
        else if (!IsTrigger(item))
            Apply(jobs, ledger, item.path.parent(), {std::string(item.path.key()), tree.get(item.path), item.at});
    }
    // Boards that still stand get the queued results here. Those deleted too early were skipped
    // while gathering and get them from the raw records in the next step, so no board counts a
    // result twice.
    ledger.write();
    if (ledger.lacksRunningBoards()) BringBackRunningBoards(jobs, ledger);
    // Triggers wait until the ledger is written and empty: taking a result away subtracts it from
    // the stored rows, so it must have arrived there first.
    for (const Queued& item : queued)
        if (IsTrigger(item)) RunTrigger(jobs, ledger, item);
}
