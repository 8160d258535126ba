// What is left of a damaged store, and the copy that fills its gaps.
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <map>
#include <optional>
#include <set>

#include "backend/server/sqlite_statement.hpp"
#include "backend/server/tree.hpp"

namespace {
using RowKey = std::pair<std::string, std::string>;   // parent and name
struct Row {
    int64_t at;
    std::string doc;
};
using Rows = std::map<RowKey, Row>;
constexpr const char* kBothWays[] = {"", " DESC"};

/// Changes nothing, also when the file has a log that was never brought in.
struct ReadOnly {
    sqlite3* db = nullptr;
    explicit ReadOnly(const std::string& file) {
        sqlite3_open_v2(file.c_str(), &db, SQLITE_OPEN_READONLY | SQLITE_OPEN_NOMUTEX, nullptr);
        sqlite3_busy_timeout(db, kPatience_ms);
    }
    ReadOnly(const ReadOnly&) = delete;
    ~ReadOnly() { sqlite3_close(db); }

    /// Until the first page that cannot be read.
    void each(const std::string& sql, const std::function<void(const Statement&)>& take) const {
        try {
            for (Statement rows(db, sql); rows.next();) take(rows);
        } catch (const std::exception&) {}   // the callers come from the other side, too
    }
};

bool isRecord(std::string_view doc) {
    const auto record = Value::fromJson(doc);
    return record && record->isMap();
}

/// What can be read, and between which rows the damage lies.
struct Remains {
    Rows rows;
    RowKey lastBefore, firstBehind;
    bool reachesEnd = false;
    std::set<RowKey> unreadable;

    bool mayHaveHeld(const RowKey& key) const {
        return unreadable.contains(key) || (key > lastBefore && (!reachesEnd || key < firstBehind));
    }
};

Remains readAll(const ReadOnly& file) {
    Remains found;
    const auto take = [&](const Statement& row) {
        RowKey key(row.text(0), row.text(1));
        if (!isRecord(row.text(3))) found.unreadable.insert(key);
        else if (Path::fromText(key.first.empty() ? key.second : key.first + "/" + key.second))
            found.rows.insert_or_assign(key, Row{row.number(2), std::string(row.text(3))});
        return key;
    };
    const std::string all = "SELECT parent, key, at, doc FROM node ORDER BY parent";
    file.each(all + ", key", [&](const Statement& row) { found.lastBefore = take(row); });
    file.each(all + " DESC, key DESC", [&](const Statement& row) {
        found.firstBehind = take(row);
        found.reachesEnd = true;
    });
    // Between two damaged pages, the index still names the rows.
    std::set<RowKey> named;
    for (const char* way : kBothWays)
        file.each(
            text("SELECT parent, key FROM node INDEXED BY node_order ORDER BY parent", way), [&](const Statement& row) {
                if (RowKey key(row.text(0), row.text(1)); !found.rows.contains(key)) named.insert(std::move(key));
            });
    if (named.empty()) return found;
    try {
        Statement one(file.db, "SELECT parent, key, at, doc FROM node WHERE parent = ? AND key = ?");
        for (const RowKey& key : named) try {
                if (one.with(key.first, key.second).next()) take(one);
            } catch (const std::exception&) {}   // it lay in the damage itself
    } catch (const std::exception&) {}
    return found;
}

using Queue = std::map<int64_t, std::pair<std::string, int64_t>>;
Queue readQueue(const ReadOnly& file) {
    Queue queue;
    for (const char* way : kBothWays)
        file.each(text("SELECT seq, path, at FROM queue ORDER BY seq", way),
                  [&](const Statement& row) { queue[row.number(0)] = {std::string(row.text(1)), row.number(2)}; });
    return queue;
}

/// Two games may find the same damage. Their folder is what they lock: it stays while files change their names. Where a
/// file system knows no locks, they go without.
class Alone {
public:
    explicit Alone(const std::string& file)
        : folder_(open(std::filesystem::absolute(file).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
        if (folder_ >= 0) flock(folder_, LOCK_EX);
    }
    Alone(const Alone&) = delete;
    ~Alone() {
        if (folder_ >= 0) close(folder_);
    }

private:
    int folder_;
};

std::string lastGood(const std::string& file) { return file + ".last"; }

struct Kept {
    Rows rows;
    Queue queue;
};

Kept readWhatIsLeft(const std::string& file) {
    const ReadOnly damaged(file), copy(lastGood(file));
    Remains found = readAll(damaged);
    copy.each("SELECT parent, key, at, doc FROM node", [&](const Statement& row) {
        const RowKey key(row.text(0), row.text(1));
        if (found.mayHaveHeld(key)) found.rows.try_emplace(key, Row{row.number(2), std::string(row.text(3))});
    });
    return {std::move(found.rows), readQueue(damaged)};
}

void makeTree(const std::string& file, const Kept& kept) {
    openSqliteTree(file);
    sqlite3* db = nullptr;
    sqlite3_open_v2(file.c_str(), &db, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, nullptr);
    const std::unique_ptr<sqlite3, int (*)(sqlite3*)> open(db, sqlite3_close);
    Statement(db, "PRAGMA journal_mode=DELETE").run();   // the commit then fills the file itself, not a log beside it
    Statement(db, "BEGIN IMMEDIATE").run();
    {
        Statement node(db, "INSERT INTO node(parent, key, at, doc) VALUES(?, ?, ?, ?)"),
            queue(db, "INSERT INTO queue(path, at) VALUES(?, ?)");
        for (const auto& [key, row] : kept.rows) node.with(key.first, key.second, row.at, row.doc).run();
        for (const auto& [number, entry] : kept.queue) queue.with(entry.first, entry.second).run();
    }
    Statement(db, "COMMIT").run();
}

/// How many records an undamaged file has.
std::optional<int> countIfWhole(const std::string& file) {
    try {
        openSqliteTree(file);
    } catch (const DamagedStore&) {
        return {};
    }
    int count = 0;
    ReadOnly(file).each("SELECT count(*) FROM node", [&](const Statement& row) { count = int(row.number(0)); });
    return count;
}

void removeTree(const std::string& file) {
    for (const char* part : {"-journal", "-wal", "-shm", ""}) std::remove((file + part).c_str());
}
}   // namespace

void keepLastGoodTree(const std::string& file) {
    const Alone alone(file);
    const std::string fresh = lastGood(file) + ".new";
    std::remove(fresh.c_str());
    const int made = open(fresh.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);   // for the player alone
    if (made >= 0) close(made);
    try {
        const ReadOnly source(file);
        Statement(source.db, "VACUUM INTO ?").with(fresh).run();
        std::filesystem::rename(fresh, lastGood(file));
    } catch (const std::exception& problem) {   // a full disk, say: the older copy stays
        logLine(lastGood(file), " could not be renewed: ", problem.what());
        std::remove(fresh.c_str());
    }
}

int mendSqliteTree(const std::string& file) {
    const Alone alone(file);
    if (const auto count = countIfWhole(file)) return *count;
    const std::string fresh = file + ".new", aside = file + ".damaged";
    const Kept kept = readWhatIsLeft(file);
    removeTree(fresh);
    try {
        makeTree(fresh, kept);
    } catch (...) {   // a full disk, say: the next start tries again
        removeTree(fresh);
        throw;
    }
    removeTree(aside);
    std::error_code problem;
    for (const char* part : {"-wal", "-shm"}) std::filesystem::rename(file + part, aside + part, problem);
    // Under both names, so that a kill leaves no start without a file; not every disk can do that.
    std::filesystem::create_hard_link(file, aside, problem);
    if (problem) std::filesystem::rename(file, aside);
    std::filesystem::rename(fresh, file);
    return int(kept.rows.size());
}
