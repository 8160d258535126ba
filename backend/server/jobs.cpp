#include "backend/server/jobs.hpp"

#include <algorithm>
#include <ctime>

#include "backend/server/rules.hpp"

constexpr int kBatch = 20;         // records of one transaction
constexpr int kPage = 1000;        // raw records held in memory at once when a board is made anew
constexpr int kRowsOfLatest = 5;   // unless the setting says otherwise

namespace {

/// What a job works with.
struct Desk {
    TreeDriver& tree;
    std::string prefix;   ///< of the raw record: its boards carry the same
    int rowsOfLatest;     ///< as many as the game reads: it takes them from the front
    Path table(std::string_view name) const { return Path(prefix + std::string(name)); }
};

struct Record {
    Path path;
    Value value;
    int64_t at;
};

struct ServerJob {
    std::string_view from;      ///< the table of its raw records
    std::string_view trigger;   ///< the record below "soccer_trigger" that makes its board anew
    std::string_view board;
    void (*add)(const Desk& desk, const Record& record);
};

std::string localTime(int64_t ms) {
    const time_t seconds = ms / 1000;
    tm local{};
    localtime_r(&seconds, &local);
    char out[32];
    std::strftime(out, sizeof out, "%d/%m/%Y %H:%M:%S", &local);
    return out;
}

/// The newest results of each competition, oldest first: keys grow with time.
void AddToLatest(const Desk& desk, const Record& result) {
    const Value& r = result.value;
    const int64_t goals = r["score_kita"].whole(), against = r["score_lawan"].whole();
    Value::Map row{{"nilai", goals > against    ? 3
                             : goals == against ? 1
                                                : 0},
                   {"last_update", result.at},
                   {"last_update_str", localTime(result.at)},
                   {"token_fcm", ""}};   // a push token is nobody else's business
    for (const char* field : {"firebase_key", "game_id", "hash_id", "tipe", "tim_kita", "tim_lawan", "nama", "asal",
                              "score_kita", "score_lawan", "avatar", "level", "use_avatar", "avatar_img"})
        row.emplace(field, r[field]);
    const Path board = desk.table("soccer_daily_terbaru") / r["game_id"].whole();
    desk.tree.put(board / result.path.key(), row);
    const auto rows = desk.tree.children(board);
    for (size_t i = 0; i + size_t(desk.rowsOfLatest) < rows.size(); ++i) desk.tree.put(board / rows[i].key, {});
}

/// Messages wait in a queue of their own until they are released: same channel, same key.
void ReleaseChat(const Desk& desk, const Record& message) {
    const Path& waiting = message.path;
    desk.tree.put(desk.table("soccer_chat_v2") / waiting.parent().key() / waiting.key(), message.value);
    desk.tree.put(waiting, {});
}

constexpr ServerJob kJobs[] = {
    {"soccer_runtime", "soccer_scheduler_terbaru", "soccer_daily_terbaru", AddToLatest},
    {"soccer_chat_v2_temp", "", "", ReleaseChat},
};
constexpr std::string_view kTriggers = "soccer_trigger";

Desk deskFor(TreeDriver& tree, const Path& record) {
    const std::string prefix(record.first().substr(0, record.first().size() - withoutPrefix(record.first()).size()));
    const int64_t rows = settingBeside(record, tree, "NUM_MATCH", kRowsOfLatest);
    return {tree, prefix, int(std::clamp<int64_t>(rows, 1, 100))};
}

void Apply(const ServerJob& job, const Desk& desk, const Record& record) {
    try {
        job.add(desk, record);
    } catch (const Fault& problem) {   // one odd record must not hold up all others
        logLine(record.path.text(), " was left out of the boards: ", problem.what());
    }
}

/// The same work over all raw records, on a tree in memory; then the board is replaced at once.
void MakeAnew(const ServerJob& job, const Desk& desk) {
    const auto scratch = makeMemoryTree();
    const Desk aside{*scratch, desk.prefix, desk.rowsOfLatest};
    const Path table = desk.table(job.from), board = desk.table(job.board);
    Query page{.first = kPage};
    while (true) {
        auto records = desk.tree.children(table, page);
        for (Child& child : records) Apply(job, aside, {table / child.key, std::move(child.value), child.at});
        if (records.size() < size_t(kPage)) break;
        page.after = records.back().key;
    }
    desk.tree.put(board, scratch->get(board));
}

void RunTrigger(TreeDriver& tree, const Queued& trigger) {
    if (tree.get(trigger.path / "status").text() != "START") return;
    const auto* job = std::ranges::find(kJobs, trigger.path.key(), &ServerJob::trigger);
    if (job == std::end(kJobs)) {
        logLine("There is no job called ", trigger.path.key(), ": its trigger was left as it is.");
        return;
    }
    MakeAnew(*job, deskFor(tree, trigger.path));
    tree.put(trigger.path / "status", "DONE");
}
}   // namespace

static bool isTrigger(const Path& path) { return withoutPrefix(path.first()) == kTriggers; }

bool Jobs::wants(const Path& record) {
    const auto table = withoutPrefix(record.first());
    return isTrigger(record) || std::ranges::find(kJobs, table, &ServerJob::from) != std::end(kJobs);
}

int Jobs::run(TreeDriver& tree) {
    auto queued = tree.takeQueued(kBatch);
    // A board made anew holds all raw records: what is still queued must not be added a second time afterwards.
    if (std::ranges::any_of(queued, [](const Queued& q) { return isTrigger(q.path); }))
        for (Queued& rest : tree.takeQueued(INT32_MAX)) queued.push_back(std::move(rest));

    for (const Queued& item : queued) {
        if (isTrigger(item.path)) continue;
        const Record record{item.path, tree.get(item.path), item.at};
        if (!record.value.isMap()) continue;   // removed meanwhile
        const Desk desk = deskFor(tree, item.path);
        for (const ServerJob& job : kJobs)
            if (job.from == withoutPrefix(item.path.first())) Apply(job, desk, record);
    }
    for (const Queued& item : queued)
        if (isTrigger(item.path)) RunTrigger(tree, item);
    return int(queued.size());
}
