/*
 * Turns the wall clock, shifted to the player's time, into a calendar date by whole-number
 * arithmetic alone.
 */
#include "engine/scene/clock.hpp"

#include <cstdio>

std::string Clock::localDate() {
    // Days since 1970 into year, month and day (March first, so that a leap day comes last).
    const int64_t minutes = wall_ms / 60000 + offset_min;
    // Division cuts towards zero, so times before 1970 are lowered first: minute -1 gives (-1 -
    // 1439) / 1440 = day -1, not 0.
    const int64_t days = (minutes >= 0 ? minutes : minutes - 1439) / 1440 + 719468;
    const int64_t era = days / 146097;
    const int dayOfEra = int(days - era * 146097);
    const int yearOfEra = (dayOfEra - dayOfEra / 1460 + dayOfEra / 36524 - dayOfEra / 146096) / 365;
    const int dayOfYear = dayOfEra - (365 * yearOfEra + yearOfEra / 4 - yearOfEra / 100);
    const int shifted = (5 * dayOfYear + 2) / 153;
    const int day = dayOfYear - (153 * shifted + 2) / 5 + 1, month = shifted < 10 ? shifted + 3 : shifted - 9;
    char date[32];
    std::snprintf(date, sizeof date, "%04d-%02d-%02d", int(yearOfEra + era * 400) + (month <= 2), month, day);
    return date;
}
