#include "backend/service/postgres_tree.hpp"

#include <algorithm>
#include <map>
#include <set>

#include "backend/server/rules.hpp"

/// A row for each map that has plain values, which are its document. A map is there when a row lies at its place or
/// below it: so writers never meet in the rows above, and nothing has to be tidied up there.
/// The order of a member: absent, then numbers, then texts by their bytes.
constexpr const char* kTables[] = {
    R"(CREATE TABLE IF NOT EXISTS node(parent text COLLATE "C", key text COLLATE "C", at bigint, doc jsonb,
       PRIMARY KEY(parent, key)) WITH (fillfactor = 80, autovacuum_vacuum_scale_factor = 0.05))",
    R"(CREATE INDEX IF NOT EXISTS node_order ON node(parent,
       (CASE jsonb_typeof(doc->'urutan') WHEN 'string' THEN doc->>'urutan' END COLLATE "C") NULLS FIRST,
       (CASE jsonb_typeof(doc->'urutan') WHEN 'number' THEN (doc->'urutan')::float8 END) NULLS FIRST, key))",
    R"(CREATE TABLE IF NOT EXISTS ranked(board text COLLATE "C" PRIMARY KEY))",
    "CREATE TABLE IF NOT EXISTS queue(seq bigserial PRIMARY KEY, path text, at bigint)",
    R"(CREATE TABLE IF NOT EXISTS change(transaction bigint, path text, at timestamptz DEFAULT now()))",
    "CREATE INDEX IF NOT EXISTS change_order ON change(transaction)",
    // The oldest row tells how far back the others reach: here, to the beginning.
    "INSERT INTO change(transaction, path) SELECT 0, '' WHERE NOT EXISTS(SELECT 1 FROM change)",
};
/// The children that hold maps, and whether they have plain values as well. From one it goes on to what sorts between
/// its own place and what lies below it ("ab-" between "ab" and "ab/"), and to what comes behind: so a node with a
/// million rows below costs two looks into the index for each child.
constexpr const char* kDeepChildren = R"(
WITH RECURSIVE deep(name) AS (
    (SELECT split_part(substr(parent, $2), '/', 1) COLLATE "C" FROM node WHERE parent > $3 AND parent < $4
     ORDER BY parent LIMIT 1)
    UNION
    SELECT split_part(substr(next, $2), '/', 1) COLLATE "C" FROM deep, LATERAL (VALUES
        ((SELECT parent FROM node WHERE parent > $3 || name AND parent < $3 || name || '/' ORDER BY parent LIMIT 1)),
        ((SELECT parent FROM node WHERE parent >= $3 || name || '0' AND parent < $4 ORDER BY parent LIMIT 1)))
        AS further(next) WHERE next IS NOT NULL)
SELECT name, EXISTS(SELECT 1 FROM node WHERE parent = $1 AND key = name)::int FROM deep)";
constexpr int64_t kMostRowsRead = 10'000;   // else one question could fill the service's memory
constexpr int kJobs = 401;                  // the lock of whoever makes the boards

void preparePostgres(const std::string& place) {
    Postgres database(place);
    database.tell("BEGIN");
    database.tell("SELECT pg_advisory_xact_lock(402)");   // two services may begin at the same time
    for (const char* table : kTables) database.tell(table);
    database.ask("COMMIT");
}

namespace {

/// A member as a text or a number, whichever it is; the other one is null.
std::string asText(const char* doc, const std::string& member) {
    return text("(CASE jsonb_typeof(", doc, "->'", member, "') WHEN 'string' THEN ", doc, "->>'", member,
                R"(' END COLLATE "C"))");
}
std::string asNumber(const char* doc, const std::string& member) {
    return text(
        "(CASE jsonb_typeof(", doc, "->'", member, "') WHEN 'number' THEN (", doc, "->'", member, "')::float8 END)");
}
std::string orderOf(const std::string& member, bool backwards) {
    const char* way = backwards ? " DESC NULLS LAST, " : " NULLS FIRST, ";
    return text(asText("doc", member), way, asNumber("doc", member), way, "key", backwards ? " DESC" : "");
}

/// A statement with @ for the documents. Ranks are counted when somebody reads: to write them, each result would have
/// to move half a board.
class Select {
public:
    explicit Select(std::string_view pattern) {
        static const std::string ranked = text(
            "CASE WHEN EXISTS(SELECT 1 FROM ranked WHERE board = node.parent) THEN doc || jsonb_build_object('rank', "
            "(SELECT 1 + count(*) FROM node AS other WHERE other.parent = node.parent AND ",
            asText("other.doc", "urutan"), " IS NULL AND (", asNumber("other.doc", "urutan"), ", other.key) < (",
            asNumber("node.doc", "urutan"), ", node.key))) ELSE doc END");
        for (const char sign : pattern) {
            if (sign == '@') stored_ += "doc", read_ += ranked;
            else stored_ += sign, read_ += sign;
        }
    }
    const std::string& operator()(bool reads) const { return reads ? read_ : stored_; }

private:
    std::string stored_, read_;
};

class PostgresTree final : public TreeDriver {
public:
    explicit PostgresTree(std::shared_ptr<Postgres> database) : held_(std::move(database)) {}

    void begin(Access access, int64_t now_ms) override {
        now_ms_ = now_ms;
        reads_ = access == Access::Read;
        forget();
        // Whoever writes a row that another has written meanwhile is outrun: nothing is overwritten unseen.
        database_.tell(access == Access::Read ? "BEGIN ISOLATION LEVEL REPEATABLE READ READ ONLY"
                                              : "BEGIN ISOLATION LEVEL REPEATABLE READ");
        // Boards can be made again from the results, as long as the queue still has those.
        if (access == Access::Derive) database_.tell("SET LOCAL synchronous_commit = off");
    }
    void commit() override {
        try {
            for (const std::string& place : touched_)
                database_.tell(
                    "INSERT INTO change(transaction, path) VALUES(pg_current_xact_id()::text::bigint, $1)", {place});
            forget();
            database_.ask("COMMIT");
        } catch (...) {
            rollback();
            throw;
        }
    }
    void rollback() override {
        forget();
        database_.forgetTold();
        try {
            database_.tell("ROLLBACK");
            database_.send();
        } catch (const std::exception&) {}   // the line is gone, and the transaction with it
    }

    void expect(const std::map<Path, std::vector<std::string>>& nodes) override {
        for (const auto& [node, keys] : nodes) {
            database_.tell(
                "SELECT key, doc FROM node WHERE parent = $1 AND key = ANY($2)", {node.text(), arrayOf(keys)});
            // Plain values and maps within the rows are left to get().
            database_.tell("SELECT EXISTS(SELECT 1 FROM node WHERE parent = $1 AND key = $2)::int + "
                           "EXISTS(SELECT 1 FROM node WHERE parent > $3 AND parent < $4)::int",
                           {node.parent().text(), node.key(), firstBelow(node), endBelow(node)});
        }
        const auto answers = database_.settle();
        auto answer = answers.begin();
        for (const auto& [node, keys] : nodes) {
            const Rows& rows = *answer++;
            if ((answer++)->number(0, 0)) continue;
            for (const auto& key : keys) expected_[node.text() + '/' + key] = {};
            for (int i = 0; i < rows.count(); ++i)
                expected_[text(node.text(), '/', rows.text(i, 0))] = parse(rows.text(i, 1));
        }
    }
    Value get(const Path& path) override {
        const std::string& top = path.text();
        if (const auto known = expected_.find(top); known != expected_.end()) {
            flat_.insert(top);
            return known->second;
        }
        const Path above = path.parent();
        static const Select row("SELECT @ FROM node WHERE parent = $1 AND key = $2");
        static const Select member("SELECT own->$3::text FROM (SELECT @ AS own FROM node WHERE parent = $1 AND key = "
                                   "$2) AS it WHERE own ? $3");
        if (!path.isRoot()) database_.tell(row(reads_), {above.text(), path.key()});
        if (path.depth() > 1) database_.tell(member(reads_), {above.parent().text(), above.key(), path.key()});
        tellBelow(path);
        const auto answers = database_.settle();
        Value found;
        if (path.depth() > 1 && answers[1].count()) found = parse(answers[1].text(0, 0));
        if (!path.isRoot() && answers[0].count()) found = parse(answers[0].text(0, 0));
        if (answers.back().count()) addBelow(path, answers.back(), found);
        else if (!top.empty() && (found.isMap() || !found.exists())) flat_.insert(top);
        return found;
    }

    std::vector<Child> children(const Path& path, const Query& query) override {
        const std::string& top = path.text();
        const int64_t wanted = query.first ? query.first : query.last ? query.last : INT64_MAX;
        const int64_t most = reads_ ? std::min(wanted, kMostRowsRead) : wanted;
        const bool backwards = query.last > 0;
        check(std::ranges::all_of(query.orderBy, [](char c) { return isalnum(c) || c == '_'; }),
              "nothing can be ordered by ", query.orderBy);   // it becomes a part of the statement
        const auto [select, isNew] = ordered_.try_emplace({query.orderBy, backwards}, "");
        if (isNew) {
            const std::string order =
                query.orderBy.empty() ? (backwards ? "key DESC" : "key") : orderOf(query.orderBy, backwards);
            select->second = Select(
                text("SELECT key, @, at FROM node WHERE parent = $1 AND key > $3 ORDER BY ", order, " LIMIT $2"));
        }
        database_.tell(select->second(reads_), {top, most, query.after});
        database_.tell(kDeepChildren, {top, path.isRoot() ? 1 : lengthOf(top) + 2, firstBelow(path), endBelow(path)});
        if (!path.isRoot())
            database_.tell("SELECT doc FROM node WHERE parent = $1 AND key = $2", {path.parent().text(), path.key()});
        const auto answers = database_.settle();
        if (wanted > most && answers[0].count() == most) refuseAll(path);
        std::vector<Child> found;
        for (int i = 0; i < answers[0].count(); ++i)
            found.push_back(
                {std::string(answers[0].text(i, 0)), parse(answers[0].text(i, 1)), answers[0].number(i, 2)});
        std::set<std::string, std::less<>> deep;
        for (int i = 0; i < answers[1].count(); ++i) {
            deep.emplace(answers[1].text(i, 0));
            if (!answers[1].number(i, 1)) found.push_back({std::string(answers[1].text(i, 0)), Value::Map()});
        }
        const Value own = answers.size() > 2 && answers[2].count() ? parse(answers[2].text(0, 0)) : Value();
        for (const auto& [key, value] : own.map()) found.push_back({key, value});
        sortChildren(found, query);
        for (Child& child : found) {
            if (!deep.contains(child.key)) continue;
            tellBelow(path / child.key);
            addBelow(path / child.key, database_.settle().back(), child.value);
        }
        return found;
    }

    void put(const Path& path, const Value& value) override {
        if (!expected_.empty()) forgetExpected(path);
        check(path.depth() > (value.exists() && !value.isMap() ? 1 : 0), "the backend's top level holds only maps");
        clear(path, value);
        if (hasContent(value)) {
            for (Path above = path.parent(); above.depth() > 1; above = above.parent())
                if (maps_.insert(above.text()).second) dropMember(above);
            if (value.isMap()) insert(path, value.map());
            else merge(path.parent(), {{std::string(path.key()), value}});
        }
        // Each transaction names a place once, not each of a board's rows.
        touched_.insert(path.depth() > 1 ? path.parent().text() : path.text());
    }

    int countChildren(const Path& path) override {
        return int(database_.ask("SELECT count(*) FROM node WHERE parent = $1", {path.text()}).number(0, 0));
    }
    void rankChildren(const Path& path) override {
        database_.tell("INSERT INTO ranked(board) VALUES($1) ON CONFLICT DO NOTHING", {path.text()});
        touched_.insert(path.text());
    }

    void enqueue(const Path& record) override {
        database_.tell("INSERT INTO queue(path, at) VALUES($1, $2)", {record.text(), now_ms_});
    }
    /// Nothing while another service is at it.
    std::vector<Queued> takeQueued(int most) override {
        if (!database_.ask("SELECT pg_try_advisory_xact_lock($1)::int", {kJobs}).number(0, 0)) return {};
        const Rows rows = database_.ask("SELECT seq, path, at FROM queue ORDER BY seq LIMIT $1", {most});
        std::vector<Queued> records;
        for (int i = 0; i < rows.count(); ++i)
            if (const auto path = Path::fromText(rows.text(i, 1))) records.push_back({*path, rows.number(i, 2)});
        // Of those that this transaction sees: a lower number may still be on its way.
        if (rows.count()) database_.tell("DELETE FROM queue WHERE seq <= $1", {rows.number(rows.count() - 1, 0)});
        return records;
    }

    /// Numbers are those of transactions, of which only the finished ones are told: a change that is committed late
    /// would otherwise never be seen.
    int64_t lastChange() override {
        return database_.ask("SELECT pg_snapshot_xmin(pg_current_snapshot())::text::bigint").number(0, 0);
    }
    std::vector<Path> changesAfter(int64_t number) override {
        database_.tell("SELECT coalesce(min(transaction), 0) FROM change");
        database_.tell("SELECT DISTINCT path FROM change WHERE transaction >= $1 AND transaction < "
                       "pg_snapshot_xmin(pg_current_snapshot())::text::bigint",
                       {number});
        const auto answers = database_.settle();
        std::vector<Path> paths;
        if (answers[0].number(0, 0) > number) paths.emplace_back();   // older ones are forgotten
        for (int i = 0; i < answers[1].count(); ++i)
            if (const auto path = Path::fromText(answers[1].text(i, 0))) paths.push_back(*path);
        return paths;
    }

private:
    // ---- reading
    static Value parse(std::string_view doc) {
        auto value = Value::fromJson(doc);
        if (!value) throw std::runtime_error("a record of the database cannot be read");
        return std::move(*value);
    }
    static std::string arrayOf(const std::vector<std::string>& names) {
        std::string array;
        for (const std::string& name : names) {
            array += array.empty() ? "{\"" : ",\"";
            for (const char c : name) {
                if (c == '"' || c == '\\') array += '\\';
                array += c;
            }
            array += '"';
        }
        return array.empty() ? "{}" : array + '}';
    }
    static int lengthOf(std::string_view text) {   // in signs, as the database counts
        return int(std::ranges::count_if(text, [](char c) { return (c & 0xC0) != 0x80; }));
    }
    static std::string firstBelow(const Path& path) { return path.isRoot() ? "" : path.text() + '/'; }
    static std::string endBelow(const Path& path) {   // '0' follows '/'
        return path.isRoot() ? "\U0010FFFF" : path.text() + '0';
    }
    [[noreturn]] static void refuseAll(const Path& path) {
        throw Refused(text("too much lies at ", path.text(), " to be read at once"));
    }
    void tellBelow(const Path& path) {
        static const Select below("SELECT parent, key, @ FROM node WHERE parent = $1 UNION ALL "
                                  "SELECT parent, key, @ FROM node WHERE parent > $2 AND parent < $3 LIMIT $4");
        database_.tell(
            below(reads_), {path.text(), firstBelow(path), endBelow(path), reads_ ? kMostRowsRead : INT64_MAX});
    }
    static void addBelow(const Path& path, const Rows& rows, Value& value) {
        if (rows.count() == kMostRowsRead) refuseAll(path);
        const size_t top = path.text().size() + !path.isRoot();
        for (int i = 0; i < rows.count(); ++i) {
            Value* at = &value;
            const std::string_view parent = rows.text(i, 0);
            for (std::string_view way = parent.substr(std::min(top, parent.size())); !way.empty();) {
                const auto end = std::min(way.find('/'), way.size());
                at = &at->makeMap()[std::string(way.substr(0, end))];
                way.remove_prefix(std::min(end + 1, way.size()));
            }
            Value node = parse(rows.text(i, 2));
            at->makeMap()[std::string(rows.text(i, 1))].makeMap().merge(node.makeMap());
        }
    }

    // ---- writing: nothing here waits for an answer
    void store(const Path& path, const Value::Map& members, const char* sql) {
        database_.tell(sql, {path.parent().text(), path.key(), now_ms_, Value(members).json()});
    }
    void merge(const Path& path, const Value::Map& members) {
        store(path, members,
              "INSERT INTO node(parent, key, at, doc) VALUES($1, $2, $3, $4) ON CONFLICT (parent, key) "
              "DO UPDATE SET at = excluded.at, doc = node.doc || excluded.doc");
    }
    void insert(const Path& path, const Value::Map& members) {
        Value::Map plain;
        for (const auto& [key, value] : members) {
            check(Path::isName(key), "\"", key, "\" cannot be a name in the backend");
            if (!value.isMap() && value.exists()) plain.emplace_hint(plain.end(), key, value);
        }
        if (!plain.empty())
            store(path, plain,
                  "INSERT INTO node(parent, key, at, doc) VALUES($1, $2, $3, $4) ON CONFLICT (parent, key) "
                  "DO UPDATE SET at = excluded.at, doc = excluded.doc");
        for (const auto& [key, value] : members)
            if (value.isMap() && hasContent(value)) insert(path / key, value.map());
    }
    /// Takes away what lies there, as far as the new value does not replace it anyway.
    void clear(const Path& path, const Value& value) {
        const std::string& top = path.text();
        const auto hasPlain = [](const auto& member) { return member.second.exists() && !member.second.isMap(); };
        const bool replacesRow = value.isMap() && std::ranges::any_of(value.map(), hasPlain);
        const bool isFlat = value.isMap() && std::ranges::all_of(value.map(), hasPlain);
        if (!flat_.contains(top)) {
            database_.tell("DELETE FROM node WHERE parent = $1", {top});
            database_.tell("DELETE FROM node WHERE parent > $1 AND parent < $2", {firstBelow(path), endBelow(path)});
            database_.tell("DELETE FROM ranked WHERE board = $1 OR board > $2 AND board < $3",
                           {top, firstBelow(path), endBelow(path)});
            if (path.depth() > 1 && (!value.exists() || value.isMap())) dropMember(path);
        }
        if (!replacesRow)
            database_.tell("DELETE FROM node WHERE parent = $1 AND key = $2", {path.parent().text(), path.key()});
        // What is known of the places below and above holds no longer.
        flat_.erase(flat_.lower_bound(firstBelow(path)), flat_.lower_bound(endBelow(path)));
        maps_.erase(maps_.lower_bound(firstBelow(path)), maps_.lower_bound(endBelow(path)));
        maps_.erase(top);
        for (Path above = path.parent(); !above.isRoot(); above = above.parent()) flat_.erase(above.text());
        if (isFlat || !hasContent(value)) flat_.insert(top);
        else flat_.erase(top);
    }
    /// The plain value at that place, which is a member of the row above.
    void dropMember(const Path& path) {
        const Path above = path.parent();
        database_.tell("UPDATE node SET doc = doc - $3::text WHERE parent = $1 AND key = $2 AND doc ? $3",
                       {above.parent().text(), above.key(), path.key()});
        database_.tell(
            "DELETE FROM node WHERE parent = $1 AND key = $2 AND doc = '{}'", {above.parent().text(), above.key()});
    }
    void forget() { flat_.clear(), maps_.clear(), touched_.clear(), expected_.clear(); }
    void forgetExpected(const Path& path) {
        expected_.erase(path.text());
        expected_.erase(expected_.lower_bound(firstBelow(path)), expected_.lower_bound(endBelow(path)));
        for (Path above = path.parent(); !above.isRoot(); above = above.parent()) expected_.erase(above.text());
    }

    std::shared_ptr<Postgres> held_;
    Postgres& database_ = *held_;
    bool reads_ = false;   // nothing will be written
    int64_t now_ms_ = 0;
    // What this transaction knows, so that it need not ask or delete again:
    std::set<std::string> flat_;                               // nothing there, or a map of plain values alone
    std::set<std::string> maps_;                               // no plain value stands there
    std::set<std::string> touched_;                            // where it has written
    std::map<std::pair<std::string, bool>, Select> ordered_;   // by member and direction
    std::map<std::string, Value> expected_;
};
}   // namespace

std::unique_ptr<TreeDriver> openPostgresTree(std::shared_ptr<Postgres> database) {
    return std::make_unique<PostgresTree>(std::move(database));
}
std::unique_ptr<TreeDriver> openPostgresTree(const std::string& place) {
    return openPostgresTree(std::make_shared<Postgres>(place));
}
