#pragma once
#include <optional>
#include <string>

#include "content/ContentRecord.hpp"
#include "engine/base/log.hpp"

/// Copies of one kind of records in the store, each as one text with its version beside it. Without it, records always
/// come from their files.
struct RecordCache {
    std::string file;    ///< names of record files begin so: "bundle_team_"
    std::string table;   ///< keys in the store begin so; an update of the game begins with empty copies
    std::string delimiterColumn, delimiterRow;   ///< between a key and its value, and between entries
    bool enabled = false;

    std::string KeyOf(int id) const { return text(table, id); }
    std::optional<ContentRecord> ReadFromFile(int id) const { return ContentFile::Read(text(file, id)); }
    std::optional<ContentRecord> Read(int id) const;
    void Save(int id, const ContentRecord& record) const;
    /// A newer record file replaces the copy; copies of a time when the cache was on are emptied when it is off.
    void Refresh(int id) const;
    /// Whether the backend has a newer record than the copy.
    bool IsOlderThan(int id, int serverVersion, int without) const;
};
