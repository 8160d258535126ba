#pragma once
#include "backend/server/tree.hpp"

/// Boards are made from raw records by jobs. The update that stores a raw record also queues it; the job changes its
/// boards and takes the record off the queue in one transaction, so a kill neither loses a result nor counts it twice.
class Jobs {
public:
    /// Whether a record stored there waits for a job.
    static bool wants(const Path& record);
    /// Works off some of the queue, within the caller's transaction. Returns how many records that were.
    static int run(TreeDriver& tree);
};
