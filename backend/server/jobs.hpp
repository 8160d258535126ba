#pragma once
#include "backend/server/tree.hpp"

/// Boards are made from raw records by jobs. The update that stores a raw record also queues it; the job changes its
/// boards and takes the record off the queue in one transaction, so a kill neither loses a result nor counts it twice.
/// A record below "soccer_trigger" with the status "START" has its boards made anew from all raw records.
class Jobs {
public:
    static constexpr std::string_view kEveryBoard = "soccer_scheduler_all";   ///< the trigger of a full recompute

    /// The trigger that takes results away, from the boards, too: all of the "player" with that install id, or the
    /// "record" at that place.
    static constexpr std::string_view kTakeAway = "soccer_take_away";

    /// Whether a record stored there waits for a job.
    static bool wants(const Path& record);
    /// Whether jobs write there.
    static bool fill(const Path& place);
    /// Records of one transaction: the more share a row and a ranking, the less is written.
    static constexpr int kBatch = 100;
    /// When boards are made anew, whose rows are written together. Those of 100,000 would take half a gigabyte.
    static inline int mostGathered = 25'000;
    /// Works off these, which the caller's transaction has taken from the queue.
    static void run(TreeDriver& tree, std::vector<Queued> queued, int64_t now_ms);
};
