#pragma once
#include <cstdint>
#include <string>
#include <vector>

/// A sponsor's advert.
class Iklan {
public:
    static inline const std::string TABLE = "iklan";   ///< in the backend and in the store
    static std::vector<Iklan> listIklan;
    /// Positions in listIklan by the way of showing them: 0 at breaks, 1 by hours, 2 once daily, 3 in turns.
    static inline std::vector<int> listIklanBreakEvent, listIklanTimeBased, listIklanOnceDaily, listIklanPeriodic;

    static void save();   ///< an empty list leaves the stored one alone
    static void Load();

    std::string firebase_key, pesan, gambar, video, link, start_date, end_date, last_update_str;
    int display_mode = 0, start_time = 0, end_time = 0, status = 0, periodic = 0;
    int64_t last_update = 0;

    std::string GetString() const;   ///< as the store keeps it
};
inline std::vector<Iklan> Iklan::listIklan;
