#pragma once
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "backend/server/path.hpp"
#include "backend/server/value.hpp"

/// Which children of a node are read, and in which order. Without `orderBy` they come by their keys; by a child's value
/// first those without it, then numbers, then texts, equal ones by key.
struct Query {
    std::string orderBy = {};
    int first = 0, last = 0;   ///< only so many of one end; 0: all
    std::string after = {};    ///< without orderBy: only keys behind this one, to go through a long node in pages
};

struct Child {
    std::string key;
    Value value;
    int64_t at = 0;   ///< when it was stored, in ms since 1970 UTC; 0 for plain values
    bool operator==(const Child&) const = default;
};

/// Brings children into the order of the query and keeps only so many.
void sortChildren(std::vector<Child>& children, const Query& query);

/// A record that no job has seen yet.
struct Queued {
    Path path;
    int64_t at = 0;   ///< when it came in: raw records carry no time of their own
};

/// False for nothing and for maps that hold nothing but empty maps: such nodes do not exist.
bool hasContent(const Value& value);

/// A node's plain values, without the nodes below it. Throws when any of its members has a name that cannot be.
Value::Map plainMembers(const Value::Map& members);

/// Keeps the tree. Access rules, jobs and seeds know only this class, so another store takes one new driver.
/// Empty maps do not exist: a node that loses its last child is gone, and so are the nodes above that it leaves empty.
/// Everything throws std::runtime_error when the store fails; nothing of the open transaction then remains.
class TreeDriver {
public:
    virtual ~TreeDriver() = default;

    enum class Access {
        Read,
        Write,
        Derive,   ///< writes only what follows from the stored: a power cut may take it back, and it is made again
    };
    /// All reads until the end see one state; others see what is written when it is committed, all or nothing.
    virtual void begin(Access access, int64_t now_ms) = 0;
    virtual void commit() = 0;   ///< after Write, comes back when it lies on the disk
    virtual void rollback() = 0;

    virtual Value get(const Path& path) = 0;
    virtual std::vector<Child> children(const Path& path, const Query& query = {}) = 0;
    /// These children of each node will be asked for one by one: a store that is far away gets them all at once.
    virtual void expect(const std::map<Path, std::vector<std::string>>& /*nodes*/) {}
    /// Replaces what lies there and below; nothing removes it. The top level holds only maps.
    virtual void put(const Path& path, const Value& value) = 0;

    virtual int countChildren(const Path& path) { return int(children(path).size()); }   ///< of a node of maps
    /// Gives each child its place by "urutan" as "rank", from 1.
    virtual void rankChildren(const Path& path);

    virtual void enqueue(const Path& record) = 0;
    virtual std::vector<Queued> takeQueued(int most) = 0;   ///< oldest first; gone with the commit

    /// Every path given to put(), by all who write to this store, with a number that only grows.
    virtual int64_t lastChange() = 0;
    virtual std::vector<Path> changesAfter(int64_t number) = 0;
};

/// Ends in a rollback unless it was committed.
class Transaction {
public:
    Transaction(TreeDriver& tree, TreeDriver::Access access, int64_t now_ms) : tree_(&tree) {
        tree.begin(access, now_ms);
    }
    Transaction(const Transaction&) = delete;
    ~Transaction() {
        if (tree_) tree_->rollback();
    }
    void commit() { std::exchange(tree_, nullptr)->commit(); }

private:
    TreeDriver* tree_;
};

/// The file was there and is damaged: mend it and open it again.
struct DamagedStore : std::runtime_error {
    using std::runtime_error::runtime_error;
};
/// One file on this machine, for one or more games at once.
std::unique_ptr<TreeDriver> openSqliteTree(const std::string& file);
/// Keeps a copy beside a file that has just been found whole, for the day when it is not.
void keepLastGoodTree(const std::string& file);
/// Makes a damaged file anew, of what can be read and, for the gaps, the last good copy; the old one then ends in
/// ".damaged". Changes nothing when it throws or another game was quicker. Returns how many records there are.
int mendSqliteTree(const std::string& file);
/// For recomputing boards and for tests: gone with the program.
std::unique_ptr<TreeDriver> makeMemoryTree();
