/*
 * Merges handed-over changes into one map on a worker and rewrites the whole encrypted preference
 * from it. save() queues under lock_ and starts a worker only when none runs; work() drains the
 * queue, and finish() waits for that. A counter shared by the writers tells whether one still has
 * values that are not on the disk.
 */
#include "core/StoreWriter.hpp"

#include "core/SaveUnderWay.hpp"
#include "core/SecureDevicePrefs.hpp"
#include "core/StorePassword.hpp"
#include "engine/core.hpp"
#include "engine/device/preferences.hpp"

static std::atomic<int> writersBehind = 0;
bool IsSaveUnderWay() { return writersBehind > 0; }

StoreWriter::~StoreWriter() {
    finish();
    isBehind(false);
}

void StoreWriter::isBehind(bool now) {
    // Only a real change counts: ten saves in a row still add 1 for this writer.
    if (std::exchange(behind_, now) != now) writersBehind += now ? 1 : -1;
}

void StoreWriter::save(StoreValues changes) {
    {
        const std::lock_guard guard(lock_);
        waiting_.push_back(std::move(changes));
        isBehind(true);
        if (std::exchange(working_, true)) return;
    }
    giveToWorker([this] { work(); });
    if (world.headless) finish();   // so that equal runs leave equal files
}

void StoreWriter::work() {
    std::unique_lock guard(lock_);
    while (!waiting_.empty()) {
        // Three waiting batches are merged oldest first, so a key's last value wins, and cost one
        // write.
        const auto batches = std::exchange(waiting_, {});
        guard.unlock();
        for (const auto& changes : batches)
            for (const auto& [key, value] : changes) {
                if (value) all_.insert_or_assign(key, value);
                else all_.erase(key);
            }
        const bool written = write();
        guard.lock();
        // A failed write, or a batch queued meanwhile, leaves the flag up.
        if (written && waiting_.empty()) isBehind(false);
    }
    working_ = false;
    idle_.notify_all();
}

bool StoreWriter::write() {
    size_t length = 0;
    std::string problem = "the preferences could not be written";
    try {
        // all_ starts empty and is the only source: what was never handed over is missing from the
        // text.
        const std::string text = store_text::write(all_);
        length = text.size();
        SecureDevicePrefs::SetString(key_, text, StorePassword());
        if (Preferences::flush()) return true;
    } catch (const std::exception& fault) {
        problem = fault.what();
    }
    logLine("Isi Len ", length, ": ", problem, ". The values are kept and go with the next save.");
    failed_ = true;
    return false;
}

void StoreWriter::finish() {
    std::unique_lock guard(lock_);
    idle_.wait(guard, [this] { return !working_; });
}
