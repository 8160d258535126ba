#include "backend/service/postgres_tree.hpp"

#include <algorithm>
#include <map>
#include <set>

#include "backend/server/rules.hpp"

/// A row for each map that has plain values, which are its document. A map is there when a row lies at its place or
/// below it: so writers never meet in the rows above, and nothing has to be tidied up there.
/// The order of a member: absent, then numbers, then texts by their bytes.
/// Each change writes a row anew, so nobody may let his own grow without end; the game's largest has 14 KB.
constexpr const char* kTables[] = {
    R"(CREATE TABLE IF NOT EXISTS node(parent text COLLATE "C", key text COLLATE "C", at bigint, doc jsonb,
       urutan_text text COLLATE "C" GENERATED ALWAYS AS
           (CASE jsonb_typeof(doc->'urutan') WHEN 'string' THEN doc->>'urutan' END) STORED,
       urutan_number float8 GENERATED ALWAYS AS
           (CASE jsonb_typeof(doc->'urutan') WHEN 'number' THEN (doc->'urutan')::float8 END) STORED,
       CHECK (pg_column_size(doc) < 262144),
       PRIMARY KEY(parent, key)) WITH (fillfactor = 80, autovacuum_vacuum_scale_factor = 0.05))",
    R"(CREATE INDEX IF NOT EXISTS node_order
       ON node(parent, urutan_text NULLS FIRST, urutan_number NULLS FIRST, key))",
    // Boards whose rows have ranks. They are counted when somebody reads: to write them, each result would have to move
    // half a board.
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
/// Else one question could fill the service's memory. In rows, of which a long one counts as several.
constexpr int64_t kMostRead = 10'000;
/// The rows of a statement with documents; those beyond the given number come without theirs.
constexpr const char* kDocWithin = "CASE WHEN sum(1 + octet_length(doc) / 1024) OVER (ROWS UNBOUNDED PRECEDING) <= ";
constexpr size_t kMostRowsAtOnce = 500;
constexpr int kMostNews = 20'000;   // places
constexpr int kJobs = 401;          // the lock of whoever makes the boards

static std::string orderOf(const std::string& member, bool backwards) {
    const std::string way = backwards ? " DESC NULLS LAST, " : " NULLS FIRST, ", key = backwards ? "key DESC" : "key";
    if (member.empty()) return key;
    if (member == "urutan") return text("urutan_text", way, "urutan_number", way, key);   // as the index has it
    const auto as = [&](const char* type, const std::string& value) {
        return text("(CASE jsonb_typeof(doc->'", member, "') WHEN '", type, "' THEN ", value, " END)");
    };
    return text(as("string", text("doc->>'", member, "'")), R"( COLLATE "C")", way,
                as("number", text("(doc->'", member, "')::float8")), way, key);
}

void preparePostgres(const std::string& place) {
    Postgres database(place);
    database.tell("BEGIN");
    database.tell("SELECT pg_advisory_xact_lock(402)");   // two services may begin at the same time
    for (const char* table : kTables) database.tell(table);
    // Chats are read by their time; without an index a long one would have to be sorted for each reader.
    database.tell(text("CREATE INDEX IF NOT EXISTS node_time ON node(parent, ", orderOf("last_update", false), ")"));
    database.tell("CREATE INDEX IF NOT EXISTS node_nickname ON node((doc->>'hash_id')) "
                  "WHERE parent IN ('username', 'test_username')");
    database.ask("COMMIT");
}

namespace {
class PostgresTree final : public TreeDriver {
public:
    explicit PostgresTree(std::shared_ptr<Postgres> database) : held_(std::move(database)) {}

    void begin(Access access, int64_t now_ms) override {
        now_ms_ = now_ms;
        reads_ = access == Access::Read;
        readBefore_ = held_->received();
        forget();
        // Whoever writes a row that another has written meanwhile is outrun: nothing is overwritten unseen.
        database().tell(access == Access::Read ? "BEGIN ISOLATION LEVEL REPEATABLE READ READ ONLY"
                                               : "BEGIN ISOLATION LEVEL REPEATABLE READ");
        // Boards can be made again from the results, as long as the queue still has those.
        if (access != Access::Derive) return;
        database().tell("SET LOCAL synchronous_commit = off");
        database().tell("SET LOCAL statement_timeout = 0");   // to make them all anew takes its time
    }
    void commit() override {
        try {
            for (const std::string& place : touched_)
                database().tell(
                    "INSERT INTO change(transaction, path) VALUES(pg_current_xact_id()::text::bigint, $1)", {place});
            database().ask("COMMIT");
            forget();
        } catch (...) {
            rollback();
            throw;
        }
    }
    void rollback() override {
        forget();
        database().forgetTold();
        try {
            database().tell("ROLLBACK");
            database().send();
        } catch (const std::exception&) {}   // the line is gone, and the transaction with it
    }

    void expect(const std::map<Path, std::vector<std::string>>& nodes) override {
        forgetKnown();   // else all boards at once would lie here
        for (const auto& [node, keys] : nodes) {
            database().tell(
                "SELECT key, doc FROM node WHERE parent = $1 AND key = ANY($2)", {node.text(), arrayOf(keys)});
            // Plain values and maps within the rows are left to get().
            database().tell("SELECT EXISTS(SELECT 1 FROM node WHERE parent = $1 AND key = $2)::int + "
                            "EXISTS(SELECT 1 FROM node WHERE parent > $3 AND parent < $4)::int",
                            {node.parent().text(), node.key(), firstBelow(node), endBelow(node)});
        }
        const auto answers = database().settle();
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
        if (reads_ && path.depth() > 2 && path.key() == "rank") return get(above)["rank"];
        database().tell("SELECT doc FROM node WHERE parent = $1 AND key = $2", {above.text(), path.key()});
        database().tell("SELECT doc->$3::text FROM node WHERE parent = $1 AND key = $2 AND doc ? $3",
                        {above.parent().text(), above.key(), path.key()});
        tellBelow(path);
        tellRanked(path);
        const auto answers = database().settle();
        Value found;
        if (path.depth() > 1 && answers[1].count()) found = parse(answers[1].text(0, 0));
        if (!path.isRoot() && answers[0].count()) found = parse(answers[0].text(0, 0));
        if (answers[2].count()) addBelow(path, answers[2], found);
        else if (!top.empty() && (found.isMap() || !found.exists())) flat_.insert(top);
        for (int i = 0; i < answers[3].count(); ++i) {
            const std::string_view board = answers[3].text(i, 0);
            if (board != above.text() || path.isRoot())
                numberRanks(found, board.substr(std::min(board.size(), firstBelow(path).size())));
            else if (found.isMap()) found.makeMap()["rank"] = rankOf(path);
        }
        return found;
    }

    std::vector<Child> children(const Path& path, const Query& query) override {
        const std::string& top = path.text();
        const int64_t wanted = query.first ? query.first : query.last ? query.last : INT64_MAX;
        const int64_t left = mayRead();
        check(std::ranges::all_of(query.orderBy, [](char c) { return isalnum(c) || c == '_'; }),
              "nothing can be ordered by ", query.orderBy);   // it becomes a part of the statement
        database().tell(text("SELECT key, ", kDocWithin,
                             "$4 THEN doc END, at FROM (SELECT key, doc::text, at FROM node "
                             "WHERE parent = $1 AND key > $3 ORDER BY ",
                             orderOf(query.orderBy, query.last > 0), " LIMIT $2) AS rows"),
                        {top, std::min(wanted, left), query.orderBy.empty() ? query.after : "", left});
        database().tell(kDeepChildren, {top, path.isRoot() ? 1 : lengthOf(top) + 2, firstBelow(path), endBelow(path)});
        database().tell("SELECT doc FROM node WHERE parent = $1 AND key = $2", {path.parent().text(), path.key()});
        tellRanked(path);
        const auto answers = database().settle();
        if (wanted > left && answers[0].count() == left) refuseAll(path);
        std::vector<Child> found;
        std::vector<std::string> keys;
        for (int i = 0; i < answers[0].count(); ++i) {
            keys.emplace_back(answers[0].text(i, 0));
            if (answers[0].isNull(i, 1)) refuseAll(path);
            found.push_back({keys.back(), parse(answers[0].text(i, 1)), answers[0].number(i, 2)});
        }
        std::set<std::string, std::less<>> deep;
        for (int i = 0; i < answers[1].count(); ++i) {
            deep.emplace(answers[1].text(i, 0));
            if (!answers[1].number(i, 1)) found.push_back({std::string(answers[1].text(i, 0)), Value::Map()});
        }
        const Value own = !path.isRoot() && answers[2].count() ? parse(answers[2].text(0, 0)) : Value();
        for (const auto& [key, value] : own.map()) found.push_back({key, value});
        sortChildren(found, query);
        for (Child& child : found) {
            if (!deep.contains(child.key)) continue;
            tellBelow(path / child.key);
            addBelow(path / child.key, database().settle().back(), child.value);
        }
        const bool fromTop = query.orderBy == "urutan" && !query.last;
        for (int i = 0; i < answers[3].count(); ++i)
            if (const auto board = answers[3].text(i, 0); board != top) addRanksBelow(path, board, found);
            else addRanks(found, fromTop ? places(keys) : ranksIn(path, keys));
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
            else setMember(path, value);
        }
        // Each transaction names a place once, not each of a board's rows.
        if (AccessRules::isNews(path)) touched_.insert(path.depth() > 1 ? path.parent().text() : path.text());
    }

    int countChildren(const Path& path) override {
        return int(database().ask("SELECT count(*) FROM node WHERE parent = $1", {path.text()}).number(0, 0));
    }
    void rankChildren(const Path& path) override {
        database().tell("INSERT INTO ranked(board) VALUES($1) ON CONFLICT DO NOTHING", {path.text()});
        touched_.insert(path.text());
    }

    void enqueue(const Path& record) override {
        database().tell("INSERT INTO queue(path, at) VALUES($1, $2)", {record.text(), now_ms_});
    }
    /// Nothing while another service is at it.
    std::vector<Queued> takeQueued(int most) override {
        if (!database().ask("SELECT pg_try_advisory_xact_lock($1)::int", {kJobs}).number(0, 0)) return {};
        const Rows rows = database().ask("SELECT seq, path, at FROM queue ORDER BY seq LIMIT $1", {most});
        std::vector<Queued> records;
        for (int i = 0; i < rows.count(); ++i)
            if (const auto path = Path::fromText(rows.text(i, 1))) records.push_back({*path, rows.number(i, 2)});
        // Of those that this transaction sees: a lower number may still be on its way.
        if (rows.count()) database().tell("DELETE FROM queue WHERE seq <= $1", {rows.number(rows.count() - 1, 0)});
        return records;
    }

    /// Numbers are those of transactions, of which only the finished ones are told: a change that is committed late
    /// would otherwise never be seen.
    int64_t lastChange() override {
        return database().ask("SELECT pg_snapshot_xmin(pg_current_snapshot())::text::bigint").number(0, 0);
    }
    std::vector<Path> changesAfter(int64_t number) override {
        // In a database that was restored, transactions count from lower numbers: its old changes seem to come later.
        constexpr const char* kPast = "transaction < pg_snapshot_xmin(pg_current_snapshot())::text::bigint";
        database().tell(text("SELECT coalesce(min(transaction), 0) FROM change WHERE ", kPast));
        database().tell(text("SELECT DISTINCT path FROM change WHERE transaction >= $1 AND ", kPast, " LIMIT $2"),
                        {number, kMostNews});
        const auto answers = database().settle();
        std::vector<Path> paths;
        // Older ones are forgotten, and too many are as good as all.
        if (answers[0].number(0, 0) > number || answers[1].count() >= kMostNews) return {Path()};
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
    /// What is left of it for this transaction.
    int64_t mayRead() const {
        return reads_ ? std::max<int64_t>(kMostRead - (held_->received() - readBefore_), 0) : INT32_MAX;
    }
    void tellBelow(const Path& path) {
        const int64_t left = mayRead();
        database().tell(
            text("SELECT parent, key, ", kDocWithin, "$5 THEN doc END FROM (",
                 "SELECT parent, key, doc::text FROM node WHERE parent = $1 UNION ALL "
                 "SELECT parent, key, doc::text FROM node WHERE parent > $2 AND parent < $3 LIMIT $4) AS rows"),
            {path.text(), firstBelow(path), endBelow(path), left + 1, left});
    }

    // ---- ranks: only for readers
    /// Which boards with ranks lie at the path, right above it or below it.
    void tellRanked(const Path& path) {
        database().tell(
            "SELECT board FROM ranked WHERE $5 = 1 AND (board = $1 OR board = $2 OR board > $3 AND board < $4)",
            {path.text(), path.parent().text(), firstBelow(path), endBelow(path), int(reads_)});
    }
    std::map<std::string, int64_t> ranksIn(const Path& board, const std::vector<std::string>& keys) {
        if (keys.empty()) return {};   // it would count the whole board all the same
        const Rows rows = database().ask(
            "SELECT key, place, count FROM (SELECT key, row_number() OVER (ORDER BY urutan_text NULLS FIRST, "
            "urutan_number NULLS FIRST, key) AS place, count(*) OVER () FROM node WHERE parent = $1) AS board "
            "WHERE key = ANY($2)",
            {board.text(), arrayOf(keys)});
        std::map<std::string, int64_t> ranks;
        for (int i = 0; i < rows.count(); ++i) ranks[std::string(rows.text(i, 0))] = rows.number(i, 1);
        if (rows.count()) database().lookedAt(rows.number(0, 2));
        return ranks;
    }
    /// Counts only the rows before it, which stand beside each other in the index.
    int64_t rankOf(const Path& row) {
        const Rows rows = database().ask(
            "SELECT (SELECT count(*) FROM node WHERE parent = $1 AND urutan_text IS NULL AND urutan_number IS NULL) + "
            "(SELECT count(*) FROM node WHERE parent = $1 AND urutan_text IS NULL AND urutan_number < "
            "own.urutan_number) + "
            "(SELECT count(*) FROM node WHERE parent = $1 AND urutan_text IS NULL AND urutan_number = "
            "own.urutan_number "
            "AND key <= $2) FROM node AS own WHERE parent = $1 AND key = $2 AND urutan_number IS NOT NULL",
            {row.parent().text(), row.key()});
        if (!rows.count()) return ranksIn(row.parent(), {std::string(row.key())}).begin()->second;
        database().lookedAt(rows.number(0, 0));
        return rows.number(0, 0);
    }
    /// Of a whole board, which lies that way below the value.
    static void numberRanks(Value& value, std::string_view way) {
        if (!value.isMap()) return;
        if (!way.empty()) {
            const auto end = std::min(way.find('/'), way.size());
            const auto next = value.makeMap().find(way.substr(0, end));
            if (next != value.makeMap().end()) numberRanks(next->second, way.substr(std::min(end + 1, way.size())));
            return;
        }
        std::vector<std::pair<std::string_view, Value*>> rows;
        for (auto& [key, row] : value.makeMap())
            if (row.isMap()) rows.emplace_back(key, &row);
        std::ranges::stable_sort(rows, [](const auto& a, const auto& b) {   // they come by their keys
            return Value::compare((*a.second)["urutan"], (*b.second)["urutan"]) < 0;
        });
        for (size_t i = 0; i < rows.size(); ++i) rows[i].second->makeMap()["rank"] = int64_t(i + 1);
    }
    static std::map<std::string, int64_t> places(const std::vector<std::string>& keys) {
        std::map<std::string, int64_t> ranks;
        for (const std::string& key : keys) ranks[key] = int64_t(ranks.size() + 1);
        return ranks;
    }
    static void addRanks(std::vector<Child>& rows, const std::map<std::string, int64_t>& ranks) {
        for (Child& row : rows)
            if (const auto rank = ranks.find(row.key); rank != ranks.end()) row.value.makeMap()["rank"] = rank->second;
    }
    static void addRanksBelow(const Path& path, std::string_view board, std::vector<Child>& children) {
        const std::string first = firstBelow(path);
        if (!board.starts_with(first)) return;   // it is the one above
        const std::string_view way = board.substr(first.size()), key = way.substr(0, way.find('/'));
        const auto child = std::ranges::find(children, key, &Child::key);
        if (child != children.end()) numberRanks(child->value, way.substr(std::min(key.size() + 1, way.size())));
    }
    static void addBelow(const Path& path, const Rows& rows, Value& value) {
        const size_t top = path.text().size() + !path.isRoot();
        for (int i = 0; i < rows.count(); ++i) {
            if (rows.isNull(i, 2)) refuseAll(path);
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
    /// Each change writes its row anew, so all of one row wait for each other. Nothing takes the member away.
    void setMember(const Path& path, const Value& value) {
        members_[path.parent()][std::string(path.key())] = value;
        if (members_.size() >= kMostRowsAtOnce) database();
    }
    /// The server has much to prepare for each statement, so the rows that are replaced wait, too.
    void replaceRow(const Path& path, const Value::Map& members) {
        rows_[path] = Value(members).json();
        if (rows_.size() >= kMostRowsAtOnce) database();
    }
    /// For all else, which must find them there.
    Postgres& database() {
        writeRows();
        writeMembers();
        return *held_;
    }
    void writeMembers() {
        for (const auto& [row, members] : std::exchange(members_, {})) {
            std::vector<std::string> gone;
            Value::Map set;
            for (const auto& [key, value] : members)
                if (value.exists()) set.emplace_hint(set.end(), key, value);
                else gone.push_back(key);
            const std::string parent = row.parent().text(), lost = arrayOf(gone);
            if (!set.empty()) {
                held_->tell("INSERT INTO node(parent, key, at, doc) VALUES($1, $2, $3, $4) ON CONFLICT (parent, key) "
                            "DO UPDATE SET at = excluded.at, doc = (node.doc - $5::text[]) || excluded.doc",
                            {parent, row.key(), now_ms_, Value(std::move(set)).json(), lost});
                continue;
            }
            held_->tell("UPDATE node SET doc = doc - $3::text[] WHERE parent = $1 AND key = $2 AND doc ?| $3::text[]",
                        {parent, row.key(), lost});
            held_->tell("DELETE FROM node WHERE parent = $1 AND key = $2 AND doc = '{}'", {parent, row.key()});
        }
    }
    void writeRows() {
        if (rows_.empty()) return;
        std::string list;
        for (const auto& [path, doc] : rows_)
            list += text(list.empty() ? "[" : ",", '[', Value(path.parent().text()).json(), ',',
                         Value(path.key()).json(), ',', doc, ']');
        rows_.clear();
        held_->tell("INSERT INTO node(parent, key, at, doc) SELECT r->>0, r->>1, $2, r->2 FROM "
                    "jsonb_array_elements($1) AS rows(r) ON CONFLICT (parent, key) "
                    "DO UPDATE SET at = excluded.at, doc = excluded.doc",
                    {list + ']', now_ms_});
    }
    void insert(const Path& path, const Value::Map& members) {
        if (const Value::Map plain = plainMembers(members); !plain.empty()) replaceRow(path, plain);
        for (const auto& [key, value] : members)
            if (value.isMap() && hasContent(value)) insert(path / key, value.map());
    }
    /// Takes away what lies there, as far as the new value does not replace it anyway.
    void clear(const Path& path, const Value& value) {
        const std::string& top = path.text();
        const auto hasPlain = [](const auto& member) { return member.second.exists() && !member.second.isMap(); };
        const bool replacesRow = value.isMap() && std::ranges::any_of(value.map(), hasPlain);
        const bool isFlat = value.isMap() && std::ranges::all_of(value.map(), hasPlain);
        const auto forget = [&](auto& waiting) {   // what waits for other rows may go on doing so
            for (auto row = waiting.lower_bound(path); row != waiting.end() && row->first.text().starts_with(top);)
                row = row->first == path || path.isAbove(row->first) ? waiting.erase(row) : std::next(row);
        };
        forget(rows_), forget(members_);
        if (!flat_.contains(top)) {
            held_->tell("DELETE FROM node WHERE parent = $1", {top});
            held_->tell("DELETE FROM node WHERE parent > $1 AND parent < $2", {firstBelow(path), endBelow(path)});
            held_->tell("DELETE FROM ranked WHERE board = $1 OR board > $2 AND board < $3",
                        {top, firstBelow(path), endBelow(path)});
            if (path.depth() > 1 && (!value.exists() || value.isMap())) dropMember(path);
        }
        if (!replacesRow)
            held_->tell("DELETE FROM node WHERE parent = $1 AND key = $2", {path.parent().text(), path.key()});
        // What is known of the places below and above holds no longer.
        flat_.erase(flat_.lower_bound(firstBelow(path)), flat_.lower_bound(endBelow(path)));
        maps_.erase(maps_.lower_bound(firstBelow(path)), maps_.lower_bound(endBelow(path)));
        maps_.erase(top);
        for (Path above = path.parent(); !above.isRoot(); above = above.parent()) flat_.erase(above.text());
        if (isFlat || !hasContent(value)) flat_.insert(top);
        else flat_.erase(top);
    }
    /// The plain value at that place, which is a member of the row above.
    void dropMember(const Path& path) { setMember(path, {}); }
    void forgetKnown() { flat_.clear(), maps_.clear(), expected_.clear(); }
    void forget() { forgetKnown(), touched_.clear(), rows_.clear(), members_.clear(); }
    void forgetExpected(const Path& path) {
        expected_.erase(path.text());
        expected_.erase(expected_.lower_bound(firstBelow(path)), expected_.lower_bound(endBelow(path)));
        for (Path above = path.parent(); !above.isRoot(); above = above.parent()) expected_.erase(above.text());
    }

    std::shared_ptr<Postgres> held_;
    bool reads_ = false;   // nothing will be written
    int64_t now_ms_ = 0, readBefore_ = 0;
    std::map<Path, std::string> rows_;     // to be replaced by these documents
    std::map<Path, Value::Map> members_;   // to be set in their rows, after those; nothing: to go
    // What this transaction knows, so that it need not ask or delete again:
    std::set<std::string> flat_;      // nothing there, or a map of plain values alone
    std::set<std::string> maps_;      // no plain value stands there
    std::set<std::string> touched_;   // where it has written
    std::map<std::string, Value> expected_;
};
}   // namespace

std::unique_ptr<TreeDriver> openPostgresTree(std::shared_ptr<Postgres> database) {
    return std::make_unique<PostgresTree>(std::move(database));
}
std::unique_ptr<TreeDriver> openPostgresTree(const std::string& place) {
    return openPostgresTree(std::make_shared<Postgres>(place));
}
