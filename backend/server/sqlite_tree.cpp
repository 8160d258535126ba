/*
 * Stores the backend's tree of values in a SQLite file and reads it back as nested maps.
 * openSqliteTree builds a SqliteTree, whose File opens, sets up and checks the connection before
 * the statements are prepared on it. Work belongs between begin and commit or rollback; begin also
 * sets the time that rows and queue entries get. put splits a value into rows and keeps those
 * above it in step, while get and children join rows again. Two more tables hold a queue of paths
 * for jobs and a numbered list of changed paths.
 */
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/vfs.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <stdexcept>

#include "backend/server/sqlite_statement.hpp"
#include "backend/server/tree.hpp"

/// One row for each map in the tree, its plain values as one JSON text: the value at a/b/c is member c of the row (a,
/// b).
constexpr const char* kSchema = R"(
CREATE TABLE IF NOT EXISTS node(parent TEXT, key TEXT, at INTEGER, doc TEXT, PRIMARY KEY(parent, key)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS node_order ON node(parent, json_extract(doc, '$.urutan'), key);
CREATE TABLE IF NOT EXISTS queue(seq INTEGER PRIMARY KEY AUTOINCREMENT, path TEXT, at INTEGER);
CREATE TABLE IF NOT EXISTS change(seq INTEGER PRIMARY KEY AUTOINCREMENT, path TEXT);
)";
/// A batch of jobs touches hundreds of pages: 16 MB of them stay in memory, and as many gather in the log.
constexpr const char* kRoomForJobs =
    "PRAGMA cache_size=-16000; PRAGMA wal_autocheckpoint=4000; PRAGMA temp_store=MEMORY";
// noteChange trims at each number that 1000 divides, so up to 10999 can lie there: at 12000 it
// deletes up to 2000 and keeps 2001 to 12000.
constexpr int kChangesKept = 10000;

namespace {

/// The log of a WAL file needs shared memory, which network folders do not have.
bool onNetwork(const std::string& file) {
    struct statfs info{};
    // A file system that cannot be asked counts as local, and File then chooses the log.
    if (statfs(file.c_str(), &info)) return false;
    // f_type is a signed type on many platforms; the cast keeps its low 32 bits, so the kinds with
    // the top bit set compare equal, too.
    for (const unsigned kind : {0x6969u, 0x517Bu, 0xFE534D42u, 0xFF534D42u})   // NFS, SMB, SMB 2, CIFS
        if (unsigned(info.f_type) == kind) return true;
    return false;
}

/// Left by a start as another user, or brought back with a backup. The shared memory is made anew from the log.
void mendRights(const std::string& file) {
    // Shared memory is never needed. Any other part is, unless stat proves it empty: when stat
    // fails, it counts as needed and stays.
    const auto isNeeded = [](const std::string& part) {
        struct stat about{};
        return !part.ends_with("-shm") && (stat(part.c_str(), &about) != 0 || about.st_size > 0);
    };
    // Deleting is the last resort, after access was denied and chmod, which only the owner may do,
    // has failed as well. A log with content is kept even then, since it may hold commits that the
    // main file lacks.
    for (const std::string& part : {file, file + "-wal", file + "-shm"})
        if (access(part.c_str(), R_OK | W_OK) != 0 && errno == EACCES && chmod(part.c_str(), 0600) != 0 &&
            !isNeeded(part))
            unlink(part.c_str());
}

// A type of its own, so that openSqliteTree can try again after this failure and let the others
// through.
struct BusyStore : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The connection with its settings. Once the constructor is through, the schema exists and each
// record has been read as a map.
struct File {
    sqlite3* db = nullptr;
    bool hasLog = false, syncs = true;

    explicit File(const std::string& file) {
        // Made here so that only the player may read it; the files beside it take over these rights.
        const int made = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        if (made >= 0) close(made);
        mendRights(file);
        // No SQLITE_OPEN_CREATE is needed: the file was made above, and SQLite takes an empty file
        // for an empty database.
        const int result = sqlite3_open_v2(file.c_str(), &db, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, nullptr);
        try {
            if (result) throw std::runtime_error(sqlite3_errmsg(db));
            sqlite3_busy_timeout(db, kPatience_ms);
            hasLog = !onNetwork(file);
            run(hasLog ? "PRAGMA journal_mode=WAL" : "PRAGMA journal_mode=DELETE");
            run("PRAGMA synchronous=FULL");
            run(kRoomForJobs);
            // With the limit of 1 the check stops at the first problem; a sound file gives the
            // single row "ok".
            if (Statement check(db, "PRAGMA quick_check(1)"); !check.next() || check.text(0) != "ok")
                throw DamagedStore(text(file, " is damaged"));
            // Takes the write lock at once, so that two starts do not make the tables at the same
            // time. On a finished store the schema changes nothing.
            run("BEGIN IMMEDIATE");
            run(kSchema);
            run("COMMIT");
            // The check above knows pages, not records.
            for (Statement records(db, "SELECT doc FROM node"); records.next();)
                if (const auto record = Value::fromJson(records.text(0)); !record || !record->isMap())
                    throw DamagedStore("one of its records cannot be read");
        } catch (const std::exception& problem) {
            // Code and message are fetched before the close, which frees the handle they come
            // from. The close has to happen here, because a constructor that throws gets no
            // destructor call.
            const int code = sqlite3_errcode(db);
            const std::string what = problem.what();
            sqlite3_close(db);
            if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw DamagedStore(what);
            if (code == SQLITE_BUSY) throw BusyStore(what);
            // A DamagedStore from the checks above passes here unchanged, as do errors that are
            // neither damage nor a lock.
            throw;
        }
    }
    File(const File&) = delete;
    ~File() { sqlite3_close(db); }
    /// Only the log keeps the file whole without it.
    void syncEachCommit(bool wanted) {
        // SQLite does not change this setting inside a transaction, so begin calls this before its
        // BEGIN. Without a log the file stays at FULL.
        if (!hasLog || wanted == syncs) return;
        run(wanted ? "PRAGMA synchronous=FULL" : "PRAGMA synchronous=NORMAL");
        syncs = wanted;
    }
    void run(const char* sql) const {
        if (sqlite3_exec(db, sql, nullptr, nullptr, nullptr)) throw std::runtime_error(sqlite3_errmsg(db));
    }
};

Value::Map parse(std::string_view doc) {
    // A map without plain values needs no JSON parser.
    if (doc == "{}") return {};
    auto value = Value::fromJson(doc);
    if (!value) throw std::runtime_error("a record of the backend's file cannot be read");
    return std::move(value->makeMap());
}

class SqliteTree final : public TreeDriver {
public:
    explicit SqliteTree(const std::string& file) : file_(file) {}

    void begin(Access access, int64_t now_ms) override {
        now_ms_ = now_ms;
        // Only Access::Write waits for the disk at each commit; another writing access runs with
        // NORMAL where there is a log.
        if (access != Access::Read) file_.syncEachCommit(access == Access::Write);
        // A writer takes its lock now. Beginning as a reader and turning writer later could fail
        // in the middle, when another connection has written in between.
        file_.run(access == Access::Read ? "BEGIN" : "BEGIN IMMEDIATE");
    }
    void commit() override {
        try {
            file_.run("COMMIT");
        } catch (...) {
            // A COMMIT that fails may leave the transaction open, and the next BEGIN would then
            // fail as a nested one.
            rollback();
            throw;
        }
    }
    void rollback() override {
        // After some errors, a full disk for one, everything has been rolled back already.
        if (!sqlite3_get_autocommit(file_.db)) sqlite3_exec(file_.db, "ROLLBACK", nullptr, nullptr, nullptr);
    }

    Value get(const Path& path) override {
        // A row of its own means a map, whose deeper rows are added below. Without one, the path
        // can only name a plain value in the row above, or nothing.
        if (auto members = membersOf(path)) {
            Value found(std::move(*members));
            if (hasChildren(path)) addBelow(path, found);
            if (found.map().empty()) return {};   // only the root can be
            return found;
        }
        auto above = membersOf(path.parent());   // a plain value is a member of the node above
        return above ? Value(std::move(*above))[path.key()] : Value();
    }

    std::vector<Child> children(const Path& path, const Query& query) override {
        // SQLite reads a LIMIT of -1 as no limit.
        const int most = query.first ? query.first : query.last ? query.last : -1;
        std::vector<Child> found;
        Statement& rows = query.orderBy.empty() ? ordered(query).with(path.text(), most, query.after)
                                                : ordered(query).with(path.text(), most);
        while (rows.next()) found.push_back({std::string(rows.text(0)), parse(rows.text(1)), rows.number(2)});
        // The last ones are read from the end. Of a, b, c, d with last = 2, the rows come as d, c
        // and are returned as c, d.
        if (query.last) std::ranges::reverse(found);
        // One search for the whole level saves a search for each child when nothing lies deeper.
        if (hasGrandchildren(path))
            for (Child& child : found) addBelow(path / child.key, child.value);
        addPlain(path, query, found);
        return found;
    }

    void put(const Path& path, const Value& value) override {
        // A plain value needs a row above it to live in, and the root has none: 5 may go to a/b
        // but not to a. Maps and removals may go to a, but not to the root itself.
        check(path.depth() > (value.exists() && !value.isMap() ? 1 : 0), "the backend's top level holds only maps");
        const Path above = path.parent();
        // clearBelow deletes the deeper rows but leaves the row of the path itself. That row is
        // kept only if a map with content replaces it; otherwise the next line removes it.
        const bool wasMap = clearBelow(path), staysMap = wasMap && value.isMap() && hasContent(value);
        if (wasMap && !staysMap) remove_.with(above.text(), path.key()).run();
        if (staysMap) {
            insert(path, value.map());   // in place: what lies above is as it must be
        } else if (!hasContent(value)) {
            // The old value may have been a plain member of the row above. Once it is gone, prune
            // removes the maps that were left empty.
            dropMember(above, path.key());
            prune(above);
        } else if (value.isMap()) {
            // The map above must exist first. Then a plain value of the same name goes, so that no
            // name is both a member and a row.
            openNode(above);
            dropMember(above, path.key());
            insert(path, value.map());
        } else {
            // Storing replaces the whole row, so the members already there are fetched and written
            // back with the new one. For a/b/c = 5 in an empty store, openNode makes the rows of a
            // and a/b, and a/b then gets c.
            Value::Map members = openNode(above);
            members.insert_or_assign(std::string(path.key()), value);
            store(above, members);
        }
        noteChange(path);
    }

    int countChildren(const Path& path) override {
        // Counts rows, so only children that are maps; plain values are left out.
        count_.with(path.text()).next();
        const int count = int(count_.number(0));
        count_.finish();
        return count;
    }
    void rankChildren(const Path& path) override {
        rank_.with(path.text()).run();
        // rank_ touches only rows whose rank differs, so an order that stayed the same is not
        // announced as a change.
        if (sqlite3_changes(file_.db)) noteChange(path);
    }

    void enqueue(const Path& record) override { enqueue_.with(record.text(), now_ms_).run(); }
    std::vector<Queued> takeQueued(int most) override {
        std::vector<Queued> records;
        int64_t last = 0;
        queued_.with(most);
        while (queued_.next()) {
            // Moves on even when the path cannot be parsed, so such an entry is removed with the
            // others instead of coming back each time.
            last = queued_.number(0);
            if (auto path = Path::fromText(queued_.text(1))) records.push_back({*path, queued_.number(2)});
        }
        // Entries were read in rising order, so this deletes just those read. Numbers start at 1,
        // and 0 means the queue was empty.
        if (last) unqueue_.with(last).run();
        return records;
    }

    int64_t lastChange() override {
        lastChange_.with().next();
        // max over an empty table gives NULL, which reads as 0.
        const int64_t number = lastChange_.number(0);
        lastChange_.finish();
        return number;
    }
    std::vector<Path> changesAfter(int64_t number) override {
        std::vector<Path> paths;
        changes_.with(number);
        // Numbers that follow on directly show that nothing was trimmed. Asked with 500 when the
        // oldest kept is 2001, the list begins with a default Path to stand for the gap.
        while (changes_.next()) {
            // Older ones are forgotten: anything may have changed.
            if (paths.empty() && changes_.number(0) > number + 1 && number > 0) paths.emplace_back();
            if (auto path = Path::fromText(changes_.text(1))) paths.push_back(*path);
        }
        return paths;
    }

private:
    // A Statement can be neither copied nor moved; returned like this, it is built directly in the
    // member.
    Statement prepare(const std::string& sql) { return Statement(file_.db, sql); }

    // ---- reading
    /// The plain values of the map at that place; nothing when there is no map.
    std::optional<Value::Map> membersOf(const Path& path) {
        // The root has no row, but counts as an existing map without plain values.
        if (path.isRoot()) return Value::Map();
        row_.with(path.parent().text(), path.key());
        if (!row_.next()) return {};
        auto members = parse(row_.text(0));
        // Only after parsing, because the text belongs to the statement and ends with the reset.
        row_.finish();
        return members;
    }
    // Hangs all rows below the path into value. For a/b these have the parent a/b itself or one
    // between "a/b/" and "a/b0"; a/bc sorts behind that range and stays out.
    void addBelow(const Path& path, Value& value) {
        const std::string& top = path.text();
        below_.with(top, path.isRoot() ? "" : top + '/', path.isRoot() ? "\xff" : top + '0');   // '0' follows '/'
        while (below_.next()) {
            Value* at = &value;
            // What the row's parent has beyond the path: for a and the parent a/b/c it is "b/c".
            // For the parent a, min keeps the start within the text and the rest is empty.
            std::string_view way = below_.text(0).substr(std::min(top.size() + !path.isRoot(), below_.text(0).size()));
            while (!way.empty()) {
                const auto end = std::min(way.find('/'), way.size());
                // Steps on the way are made when missing, so a deep row may come before the rows
                // above it.
                at = &at->makeMap()[std::string(way.substr(0, end))];
                way.remove_prefix(std::min(end + 1, way.size()));
            }
            Value::Map& node = at->makeMap()[std::string(below_.text(1))].makeMap();
            // merge adds to what is there, so children hung in by an earlier, deeper row survive.
            node.merge(parse(below_.text(2)));
        }
    }
    bool hasChildren(const Path& path) {   // that are maps
        const bool found = child_.with(path.text()).next();
        child_.finish();
        return found;
    }
    bool hasGrandchildren(const Path& path) {
        const std::string& top = path.text();
        // Direct children have the path itself as parent and fall outside this range; any hit lies
        // at least two levels down.
        grandchild_.with(path.isRoot() ? "" : top + '/', path.isRoot() ? "\xff" : top + '0');
        const bool found = grandchild_.next();
        grandchild_.finish();
        return found;
    }
    /// Plain values are children, too; they have no value to be ordered by.
    void addPlain(const Path& path, const Query& query, std::vector<Child>& found) {
        const auto members = membersOf(path);
        if (!members || members->empty()) return;
        for (const auto& [key, value] : *members) found.push_back({key, value, 0});
        // They were appended behind the rows, so the order has to be made again for the mixed
        // list.
        sortChildren(found, query);
    }
    Statement& ordered(const Query& query) {
        // The SQL depends only on the order and the direction, so one statement for each pair is
        // enough; path, limit and start are bound at each call. If the check below throws, the
        // empty entry is filled by a later call.
        auto& statement = ordered_[{query.orderBy, query.last > 0}];
        if (!statement) {
            const char* way = query.last > 0 ? " DESC" : "";
            // The name is a constant of the game. Written like this, "urutan" meets the index.
            check(Path::isName(query.orderBy.empty() ? "key" : query.orderBy) &&
                      query.orderBy.find_first_of("'\"") == std::string::npos,
                  "nothing can be ordered by ", query.orderBy);
            // Other names are put in double quotes, so that a dot or dash in them does not count
            // as JSON path syntax.
            const bool plain = std::ranges::all_of(query.orderBy, [](char c) { return isalnum(c) || c == '_'; });
            const std::string by =
                query.orderBy.empty()
                    ? ""
                    : text("json_extract(doc, '$.", plain ? "" : "\"", query.orderBy, plain ? "" : "\"", "')", way,
                           ", ");
            // For "urutan" from the end this orders by json_extract(doc, '$.urutan') DESC, key
            // DESC, which is node_order read backwards. Only the order by key knows a start, ?3.
            statement = std::make_unique<Statement>(
                file_.db, text("SELECT key, doc, at FROM node WHERE parent = ?1", by.empty() ? " AND key > ?3" : "",
                               " ORDER BY ", by, "key", way, " LIMIT ?2"));
        }
        return *statement;
    }

    // ---- writing
    void noteChange(const Path& path) {
        noteChange_.with(path.text()).run();
        if (sqlite3_last_insert_rowid(file_.db) % 1000 == 0)
            forgetChanges_.with(sqlite3_last_insert_rowid(file_.db) - kChangesKept).run();
    }
    void store(const Path& path, Value::Map members) {
        if (path.isRoot()) return;
        store_.with(path.parent().text(), path.key(), now_ms_, Value(std::move(members)).json()).run();
    }
    /// False when no map lies there. Its own row stays.
    bool clearBelow(const Path& path) {
        row_.with(path.parent().text(), path.key());
        const bool isMap = row_.next();
        row_.finish();
        if (!isMap || !hasChildren(path)) return isMap;
        // Direct children carry the path as parent, deeper rows begin with it and a slash, so it
        // takes two deletes.
        removeChildren_.with(path.text()).run();
        removeBelow_.with(path.text() + '/', path.text() + '0').run();
        return true;
    }
    /// Makes a map of whatever lies there and gives its plain values.
    Value::Map openNode(const Path& path) {
        if (auto members = membersOf(path)) return std::move(*members);
        // Works from the root down: the map above has to be there before its plain member of this
        // name can give way to a row. With b = 5 in a, opening a/b takes b out of a and stores an
        // empty row for a/b.
        openNode(path.parent());
        dropMember(path.parent(), path.key());
        store(path, {});
        return {};
    }
    void dropMember(const Path& path, std::string_view key) {
        auto members = membersOf(path);
        if (!members) return;
        const auto member = members->find(key);
        if (member == members->end()) return;
        members->erase(member);
        // The row stays even when this was its last member; put then fills it, adds a row below it
        // or calls prune.
        store(path, *members);
    }
    void insert(const Path& path, const Value::Map& members) {
        // Each map gets its own row: {x: 1, y: {z: 2}} at a becomes {x: 1} for a and {z: 2} for
        // a/y. Nested maps without content get none.
        store(path, plainMembers(members));
        for (const auto& [key, value] : members)
            if (value.isMap() && hasContent(value)) insert(path / key, value.map());
    }
    void prune(const Path& path) {
        if (path.isRoot()) return;
        const auto members = membersOf(path);
        // Stops at the first map that still holds a plain value or another map. If a/b/c was the
        // only value, first a/b goes and then a.
        if (!members || !members->empty() || hasChildren(path)) return;
        remove_.with(path.parent().text(), path.key()).run();
        prune(path.parent());
    }

    // Has to stand before the statements: members are built in this order and destroyed in
    // reverse, so the statements are finalized before the connection closes.
    File file_;
    int64_t now_ms_ = 0;
    Statement row_ = prepare("SELECT doc FROM node WHERE parent = ? AND key = ?");
    // One range could not cover both parts: a parent such as "a-b" sorts between "a" and "a/", but
    // does not belong to a.
    Statement below_ = prepare("SELECT parent, key, doc FROM node WHERE parent = ? UNION ALL "
                               "SELECT parent, key, doc FROM node WHERE parent > ? AND parent < ?");
    Statement grandchild_ = prepare("SELECT 1 FROM node WHERE parent > ? AND parent < ? LIMIT 1");
    Statement child_ = prepare("SELECT 1 FROM node WHERE parent = ? LIMIT 1");
    Statement store_ = prepare("INSERT INTO node(parent, key, at, doc) VALUES(?, ?, ?, ?) "
                               "ON CONFLICT DO UPDATE SET at = excluded.at, doc = excluded.doc");
    Statement remove_ = prepare("DELETE FROM node WHERE parent = ? AND key = ?");
    Statement removeChildren_ = prepare("DELETE FROM node WHERE parent = ?");
    Statement removeBelow_ = prepare("DELETE FROM node WHERE parent > ? AND parent < ?");
    Statement count_ = prepare("SELECT count(*) FROM node WHERE parent = ?");
    // IS NOT also sees a missing rank as different. Children in order with the ranks 1, 3 and none
    // get 1, 2 and 3, and only the last two rows are written; their time in at stays.
    Statement rank_ = prepare(
        "UPDATE node SET doc = json_set(doc, '$.rank', place) FROM (SELECT name, place FROM "
        "(SELECT key AS name, json_extract(doc, '$.rank') AS old, row_number() OVER "
        "(ORDER BY json_extract(doc, '$.urutan'), key) AS place FROM node WHERE parent = ?1) "
        "WHERE old IS NOT place) WHERE parent = ?1 AND key = name");
    Statement enqueue_ = prepare("INSERT INTO queue(path, at) VALUES(?, ?)");
    Statement queued_ = prepare("SELECT seq, path, at FROM queue ORDER BY seq LIMIT ?");
    Statement unqueue_ = prepare("DELETE FROM queue WHERE seq <= ?");
    Statement noteChange_ = prepare("INSERT INTO change(path) VALUES(?)");
    Statement forgetChanges_ = prepare("DELETE FROM change WHERE seq <= ?");
    Statement lastChange_ = prepare("SELECT max(seq) FROM change");
    Statement changes_ = prepare("SELECT seq, path FROM change WHERE seq > ? ORDER BY seq");
    std::map<std::pair<std::string, bool>, std::unique_ptr<Statement>> ordered_;
};
}   // namespace

std::unique_ptr<TreeDriver> openSqliteTree(const std::string& file) {
    using std::chrono::steady_clock;
    // Looked at only after a failed try, and SQLite's own waiting counts towards it.
    const auto giveUp = steady_clock::now() + std::chrono::milliseconds(kPatience_ms);
    for (;;) try {
            return std::make_unique<SqliteTree>(file);
        } catch (const BusyStore&) {   // while others begin or end, SQLite refuses some steps without any wait
            // Only a busy file is tried again; damage and other errors leave the loop at once.
            if (steady_clock::now() > giveUp) throw;
            sqlite3_sleep(10);
        }
}
