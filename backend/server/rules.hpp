#pragma once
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

    /// One write, looked at before and after it is carried out. Throws Refused.
    class Write {
    public:
        Write(const Caller& caller, const Path& path, TreeDriver& tree);
        void lookAgain(TreeDriver& tree) const;

    private:
        const Caller& caller_;
        Path record_;   // what the rule is about: the written place or one above it
        Value before_;
        int rule_ = -1;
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
