/*
 * Keeps copies of content records in the store as delimited text and falls back to the record
 * files. Refresh compares the copy with the file and saves the file's record when it is newer,
 * while IsOlderThan compares the recorded version with the server's. Save writes text and version
 * under the same key, so the two must change together.
 */
#include "content/RecordCache.hpp"

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

std::optional<ContentRecord> RecordCache::Read(int id) const {
    const std::string stored = enabled ? GlobalClass::instance->getData(KeyOf(id), "") : "";
    ContentRecord record;
    for (const auto& entry : Utiliti::split(stored, delimiterRow)) {
        const auto parts = Utiliti::split(entry, delimiterColumn);
        // An entry without a column delimiter is skipped. Neither keys nor values may contain a
        // delimiter: just the first two parts are used.
        if (parts.size() > 1) record[parts[0]] = parts[1];
    }
    if (record.empty()) return ReadFromFile(id);   // no copy yet, or a damaged one
    return record;
}

void RecordCache::Save(int id, const ContentRecord& record) const {
    if (!enabled) return;
    std::string all;
    // The row delimiter goes before each entry but the first, so the text neither begins nor ends
    // with one.
    for (const auto& [key, value] : record) all += text(all.empty() ? "" : delimiterRow, key, delimiterColumn, value);
    GlobalClass::instance->saveData(KeyOf(id), all);
    GlobalClass::instance->setCacheDbVersion(KeyOf(id), ContentFile::Version(record));
}

void RecordCache::Refresh(int id) const {
    GlobalClass& store = *GlobalClass::instance;
    const std::string stored = store.getData(KeyOf(id), "");
    if (!enabled) {
        // Written just when there is something to empty, which spares the store a needless change.
        if (!stored.empty()) store.saveData(KeyOf(id), "");
        return;
    }
    const auto shipped = ReadFromFile(id);
    // Without a usable file there is nothing to compare, and the present copy stays.
    if (!shipped || shipped->empty()) return;
    const auto copy = stored.empty() ? std::nullopt : Read(id);
    // Versions count when both records carry "v". A copy with v 3 gives way to a file with v 4; a
    // copy with v 5 stays, and so does one that cannot be compared.
    const bool comparable = copy && copy->contains("v") && shipped->contains("v");
    if (!copy || (comparable && ContentFile::Version(*copy) < ContentFile::Version(*shipped))) Save(id, *shipped);
}

bool RecordCache::IsOlderThan(int id, int serverVersion, int without) const {
    // Equal versions count as up to date, and with the cache off the answer is false.
    return enabled && GlobalClass::instance->getCacheDbVersion(KeyOf(id), without) < serverVersion;
}
