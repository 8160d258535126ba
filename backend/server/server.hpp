#pragma once
#include <map>
#include <vector>

#include "backend/server/rules.hpp"
#include "backend/server/seeds.hpp"
#include "backend/server/tree.hpp"

/// What the backend does with a call: looks whether the caller may, carries it out as a whole or not at all, and lets
/// the jobs make the boards. It knows no frames, threads or delays: tools use it directly, the game through Backend.
class Server {
public:
    explicit Server(std::unique_ptr<TreeDriver> tree) : tree_(std::move(tree)) {}

    // Each throws Refused, or std::runtime_error when the store fails; nothing is changed then.
    Value read(const Caller& caller, const Path& path, int64_t now_ms);
    std::vector<Child> list(const Caller& caller, const Path& path, const Query& query, int64_t now_ms);
    /// All or nothing; a value that is nothing removes. Comes back when it lies on the disk.
    void update(const Caller& caller, const std::map<Path, Value>& changes, int64_t now_ms);
    /// The account behind a nickname and its install id ("hash_id"), for whoever knows the last five characters of
    /// that; else nothing. Five wrong tries an hour for each nickname.
    Value takeBack(const Path& nickname, std::string_view typedId, int64_t now_ms);

    /// Writes what a new store has to hold, and content that is newer than the stored one.
    void seed(const std::vector<Seed>& seeds, int64_t now_ms);
    /// Works off some of the raw records that wait for their jobs.
    void runJobs(int64_t now_ms);
    bool hasQueued() const { return queued_; }
    void leaveJobsToOthers() { waitsForBoards_ = false; }   ///< reads then find the boards as they are

    TreeDriver& tree() { return *tree_; }

private:
    void renewUntouched(const std::vector<Seed>& seeds);
    void catchUp(const Path& wanted, int64_t now_ms);
    void runJobsOneByOne(int64_t now_ms);

    std::unique_ptr<TreeDriver> tree_;
    bool queued_ = true;   // an earlier run may have left some
    bool waitsForBoards_ = true;
};
