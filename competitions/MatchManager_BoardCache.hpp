#pragma once
#include <any>
#include <cstdint>
#include <map>
#include <string>

/// What the boards have read from the backend, by its path: a board that is opened again soon need not ask.
class BoardCache {
public:
    void AddToStatistikCache(const std::string& path, std::any obj);
    void RemoveStatistikCache(const std::string& path) { mapStatistikCache.erase(path); }
    /// Empty when there is nothing, or nothing younger than these minutes: then it is dropped.
    std::any GetStatistikCache(const std::string& path, int64_t minimumDurasi);
    std::any GetStatistikCache(const std::string& path);                    ///< by the minutes of the settings
    int64_t GetStatistikInfo_TimeToUpdate(const std::string& path) const;   ///< its age in whole minutes; 0 for none

    std::map<std::string, std::any> mapStatistikCache;
    std::map<std::string, int64_t> mapStatistikCache_Time;   ///< when it came, ms since 1970
};
