/*
 * Works out which day, week, month and year a moment belongs to and when their boards may go.
 * Times are first shifted to local seconds, then counted as days, so that names and deletion days
 * follow the same clock.
 */
#include "backend/server/periods.hpp"

#include <algorithm>
#include <chrono>
#include <ctime>

#include "engine/base/log.hpp"

std::string timeSpelled(int64_t seconds, const char* format) {
    const time_t time = seconds;
    tm parts{};
    gmtime_r(&time, &parts);
    char out[32];
    std::strftime(out, sizeof out, format, &parts);
    return out;
}

static int64_t localSeconds(int64_t at_ms) {
    return at_ms / 1000 + (BoardPeriod::utcOffset_min ? BoardPeriod::utcOffset_min(at_ms) * 60 : 0);
}

int64_t BoardPeriod::dayOf(int64_t at_ms) {
    return std::chrono::floor<std::chrono::days>(std::chrono::seconds(localSeconds(at_ms))).count();
}

std::array<BoardPeriod, 4> BoardPeriod::around(int64_t at_ms) {
    const int64_t today = dayOf(at_ms);
    const std::chrono::year_month_day date{std::chrono::sys_days(std::chrono::days(today))};
    // Days 1 to 7 give week 1, day 8 gives week 2, and days 29 to 31 a short week 5.
    const int day = int(unsigned(date.day())), week = (day + 6) / 7;
    const int daysOfMonth = int(unsigned((date.year() / date.month() / std::chrono::last).day()));
    // On the 30th of a month with 31 days, week 5 would end on day 35; cut to 31, its boards go at
    // today + 4.
    const auto goes = [&](int lastDay) { return today - day + std::min(lastDay, daysOfMonth) + 1 + kDaysKept; };
    // On the 4th the daily name and that of week 4 are equal, such as "2026_12_4"; only `kind`
    // tells them apart.
    const std::string year = text(int(date.year())), month = text(year, '_', unsigned(date.month()));
    return {{{"daily", text(month, '_', day), goes(day)},
             {"weekly", text(month, '_', week), goes(week * 7)},
             {"monthly", month, goes(daysOfMonth)},
             {"yearly", year, kNever}}};
}

std::string BoardPeriod::timeText(int64_t at_ms) { return timeSpelled(localSeconds(at_ms), "%d/%m/%Y %H:%M:%S"); }
