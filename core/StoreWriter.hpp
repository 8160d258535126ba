#pragma once
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <string>
#include <vector>

#include "core/StoreText.hpp"

/// Brings the store to the disk behind the game's back. The game hands over only what has changed, so a save costs a
/// frame next to nothing; a worker keeps its own copy of all values, encrypts them and writes.
class StoreWriter {
public:
    explicit StoreWriter(std::string key) : key_(std::move(key)) {}
    ~StoreWriter();

    /// Comes back at once. Saves reach the disk in their order; one that waits takes the next along.
    void save(StoreValues changes);
    /// True once after a save that failed: its values are kept and go with the next one.
    bool hasFailed() { return failed_.exchange(false); }
    /// Waits until everything handed over has been tried.
    void finish();

private:
    void work();
    bool write();
    void isBehind(bool now);

    std::mutex lock_;
    std::condition_variable idle_;
    std::vector<StoreValues> waiting_;   // oldest first
    bool working_ = false;
    bool behind_ = false;   // something handed over is not on the disk
    std::atomic<bool> failed_ = false;
    StoreValues all_;         // of the worker alone
    const std::string key_;   // of the encrypted preference
};
