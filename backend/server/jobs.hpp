#pragma once
#include "backend/server/tree.hpp"

/// Boards are made from raw records by jobs. The update that stores a raw record also queues it; the job changes its
/// boards and takes the record off the queue in one transaction, so a kill neither loses a result nor counts it twice.
/// A record below "soccer_trigger" with the status "START" has its boards made anew from all raw records.
class Jobs {
public:
    static constexpr std::string_view kEveryBoard = "soccer_scheduler_all";   ///< the trigger of a full recompute

    /// Whether a record stored there waits for a job.
    static bool wants(const Path& record);
    /// Whether jobs write there.
    static bool fill(const Path& place);
    /// Works off some of the queue, within the caller's transaction. Returns how many records that were.
    static int run(TreeDriver& tree, int64_t now_ms);
};
