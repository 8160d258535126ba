#pragma once
#include <map>
#include <string>

#include "backend/server/tree.hpp"

/// Who calls the backend.
struct Caller {
    std::string id = {};     ///< the install id, as it stands in records
    std::string mail = {};   ///< of the account that is signed in, as a name in the tree; empty for none
    bool tool = false;       ///< developers' tools: everything is open to them
};

/// What a player may read and write. On the player's own machine the rules catch faults of the game; on a server they
/// protect people. What no rule names is closed.
class AccessRules {
public:
    /// `path` may carry the prefix of development builds.
    static bool mayRead(const Caller& caller, const Path& path, TreeDriver& tree);
    /// Whether others may read there than its own player: nobody else waits for changes.
    static bool isNews(const Path& path);

    /// Looked at before and after it is carried out: each record once, however many of its fields change. Throws
    /// Refused.
    class Update {
    public:
        Update(const Caller& caller, const std::map<Path, Value>& changes, TreeDriver& tree);
        void lookAgain(TreeDriver& tree) const;

    private:
        struct Record {
            int writing;   // which of the ways the rules know
            Value before;
        };
        void lookAt(const Path& path, const Record& record, TreeDriver& tree) const;

        const Caller& caller_;
        std::map<Path, Record> records_;   // what the rules are about: the written places or some above them
    };
};

/// Under each moderator's install id stands a 1. Only tools write here.
inline constexpr std::string_view kModeratorsTable = "moderator";

struct Refused : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// "test_soccer_runtime" and "soccer_runtime" follow the same rules and jobs.
inline constexpr std::string_view kDevelopmentPrefix = "test_";
std::string_view withoutPrefix(std::string_view path);
std::string_view prefixOf(const Path& path);   ///< that prefix, or nothing
/// A server setting that rules and jobs follow, too; from the same build's node as `path`.
int64_t settingBeside(const Path& path, TreeDriver& tree, std::string_view key, int64_t otherwise);
