/*
 * Rules that tree drivers share, and a driver that keeps the tree in memory. A write walks down
 * the nested maps name by name and, on its way back up, drops what it leaves without content.
 * Tree, queue and list of changes form one state, so a rollback brings back all three together.
 */
#include "backend/server/tree.hpp"

#include <algorithm>

// An empty text or a zero counts as content, yet {"a": {"b": {}}} has none.
bool hasContent(const Value& value) {
    if (!value.isMap()) return value.exists();
    return std::ranges::any_of(value.map(), [](const auto& member) { return hasContent(member.second); });
}

Value::Map plainMembers(const Value::Map& members) {
    Value::Map plain;
    for (const auto& [key, value] : members) {
        // Checked before the value is looked at: a bad name throws even when it belongs to a map.
        check(Path::isName(key), "\"", key, "\" cannot be a name in the backend");
        if (!value.isMap() && value.exists()) plain.emplace_hint(plain.end(), key, value);
    }
    return plain;
}

void sortChildren(std::vector<Child>& children, const Query& query) {
    // With orderBy set, the key in after is ignored. Keys compare as texts: "9" comes behind "10".
    if (query.orderBy.empty()) std::erase_if(children, [&](const Child& child) { return child.key <= query.after; });
    std::ranges::sort(children, [&](const Child& a, const Child& b) {
        const int order = query.orderBy.empty() ? 0 : Value::compare(a.value[query.orderBy], b.value[query.orderBy]);
        return order ? order < 0 : a.key < b.key;
    });
    // Both limits apply in turn: of ten children, first 5 and last 2 leave the fourth and fifth.
    if (query.first && children.size() > size_t(query.first)) children.resize(size_t(query.first));
    if (query.last && children.size() > size_t(query.last))
        children.erase(children.begin(), children.end() - query.last);
}

void TreeDriver::rankChildren(const Path& path) {
    int64_t rank = 0;
    // The list is a copy, so put() may change the tree meanwhile. A missing rank reads as 0 and is
    // written; one that is right already adds no change.
    for (const Child& child : children(path, {"urutan"}))
        if (child.value["rank"].whole() != ++rank) put(path / child.key / "rank", rank);
}

/// A plain nested map: no disk, no index, whole copies for its transactions.
class MemoryTree final : public TreeDriver {
public:
    void begin(Access access, int64_t now_ms) override {
        now_ms_ = now_ms;
        if (access != Access::Read) before_ = now_;
    }
    void commit() override { before_ = {}; }
    void rollback() override {
        // The root in use is a map even when empty, while an unused before_ holds nothing there:
        // after a Read this does nothing.
        if (before_.root.isMap()) now_ = std::exchange(before_, {});
    }

    Value get(const Path& path) override {
        const Value* at = &now_.root;
        // A missing name leads to the shared nothing of Value, so the pointer stays valid.
        for (std::string_view way = path.text(); !way.empty(); way = rest(way)) at = &(*at)[first(way)];
        return at->isMap() && at->map().empty() ? Value() : *at;
    }
    std::vector<Child> children(const Path& path, const Query& query) override {
        std::vector<Child> found;
        const Value node = get(path);
        for (const auto& [key, value] : node.map()) found.push_back({key, value});
        sortChildren(found, query);
        return found;
    }
    void put(const Path& path, const Value& value) override {
        check(!path.isRoot(), "the whole tree cannot be replaced");
        replace(now_.root, path.text(), value);
        now_.changes.push_back(path);
    }

    void enqueue(const Path& record) override { now_.queue.push_back({record, now_ms_}); }
    std::vector<Queued> takeQueued(int most) override {
        const auto end = now_.queue.begin() + std::min<ptrdiff_t>(most, ptrdiff_t(now_.queue.size()));
        std::vector<Queued> taken(now_.queue.begin(), end);
        now_.queue.erase(now_.queue.begin(), end);
        return taken;
    }
    int64_t lastChange() override { return int64_t(now_.changes.size()); }
    std::vector<Path> changesAfter(int64_t number) override {
        // The number counts the changes already seen: of five, 3 gives the last two. It must lie
        // between 0 and lastChange().
        return {now_.changes.begin() + number, now_.changes.end()};
    }

private:
    static std::string_view first(std::string_view way) { return way.substr(0, way.find('/')); }
    static std::string_view rest(std::string_view way) {
        // "a/b/c" leaves "b/c". For "a" the limit gives an empty rest, where substr would
        // otherwise throw.
        return way.substr(std::min(first(way).size() + 1, way.size()));
    }

    static void replace(Value& node, std::string_view way, const Value& value) {
        if (way.empty()) {
            node = withoutEmptyMaps(value);
            return;
        }
        // Removing something below a plain value must not reach makeMap(), which would throw that
        // value away.
        if (!node.isMap() && !hasContent(value)) return;
        Value::Map& members = node.makeMap();
        const std::string key(first(way));
        replace(members[key], rest(way), value);
        if (!hasContent(members[key])) members.erase(key);
    }
    static Value withoutEmptyMaps(const Value& value) {
        if (!value.isMap()) return value;
        Value::Map kept;
        for (const auto& [key, member] : value.map())
            if (hasContent(member)) kept.emplace(key, withoutEmptyMaps(member));
        return kept;
    }

    struct State {
        Value root;
        std::vector<Queued> queue;
        std::vector<Path> changes;
    };
    State now_{Value::Map(), {}, {}}, before_;
    int64_t now_ms_ = 0;
};

std::unique_ptr<TreeDriver> makeMemoryTree() { return std::make_unique<MemoryTree>(); }
