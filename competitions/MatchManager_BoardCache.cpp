/*
 * Keeps each answer beside its time of arrival and drops it on reading once it is too old.
 */
#include "competitions/MatchManager_BoardCache.hpp"

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

void BoardCache::AddToStatistikCache(const std::string& path, std::any obj) {
    mapStatistikCache[path] = std::move(obj);
    mapStatistikCache_Time[path] = Utiliti::GetTimeMillis();
}

std::any BoardCache::GetStatistikCache(const std::string& path) {
    return GetStatistikCache(path, GlobalClass::MINIMUM_DURASI_RELOAD);
}

std::any BoardCache::GetStatistikCache(const std::string& path, int64_t minimumDurasi) {
    // With a limit of 3, an entry aged 179,999 ms counts 2 minutes and stays; at 180,000 ms it
    // goes.
    if (GetStatistikInfo_TimeToUpdate(path) >= minimumDurasi) RemoveStatistikCache(path);
    const auto kept = mapStatistikCache.find(path);
    return kept == mapStatistikCache.end() ? std::any() : kept->second;
}

int64_t BoardCache::GetStatistikInfo_TimeToUpdate(const std::string& path) const {
    constexpr int64_t kMinute_ms = 60'000;
    // Must ask the map of values, because removal leaves the time behind.
    if (!mapStatistikCache.contains(path)) return 0;
    return (Utiliti::GetTimeMillis() - mapStatistikCache_Time.at(path)) / kMinute_ms;
}
