#pragma once
#include <array>
#include <cstdint>
#include <string>

/// Seconds since 1970, as strftime spells them by that format.
std::string timeSpelled(int64_t seconds, const char* format);

/// A day, week, month or year that has boards of its own, by the player's clocks and named as the game asks for it.
struct BoardPeriod {
    const char* kind;   ///< "weekly"
    std::string name;   ///< "2026_12_4": weeks begin on the 1st, 8th, 15th...
    int64_t goes_day;   ///< from this day on its boards are deleted; kNever for years

    static constexpr int64_t kNever = 9'999'999;
    static constexpr int kDaysKept = 2;                        ///< after a period's end
    static std::array<BoardPeriod, 4> around(int64_t at_ms);   ///< from the day to the year
    static int64_t dayOf(int64_t at_ms);                       ///< counted from 1970
    static std::string timeText(int64_t at_ms);                ///< 05/03/2024 14:07:09

    /// The game puts its clock's answer here; tools without a clock count in UTC.
    static inline int (*utcOffset_min)(int64_t at_ms) = nullptr;
};
