/*
 * Turns clock readings and timestamps into the date texts and keys that the game shows and stores.
 * Each text is built from Parts, which splits a zoneless time into calendar fields, so the caller
 * decides beforehand which clock it means: the player's local one, plain UTC, or the backend's for
 * the statistics keys. Month names come from fixed Indonesian tables, never from the machine's
 * language.
 */
#include "backend/server/backend.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

using namespace std::chrono;

const Utiliti::Texts Utiliti::arrBulan{"Januari", "Februari", "Maret",     "April",   "Mei",      "Juni",
                                       "Juli",    "Agustus",  "September", "Oktober", "November", "Desember"};
const Utiliti::Texts Utiliti::arrBulanShort{
    "Jan", "Feb", "Mar", "Apr", "Mei", "Jun", "Jul", "Agu", "Sep", "Okt", "Nov", "Des"};

namespace {
/// A date and time taken apart.
struct Parts {
    int year, month, day, hour, minute, second;
    // Rounding down instead of towards zero keeps the time of day from going negative before 1970:
    // -1 ms becomes 23:59:59 on 31 December 1969.
    explicit Parts(Utiliti::DateTime time) {
        const auto midnight = floor<days>(time);
        const year_month_day date(midnight);
        const hh_mm_ss clock(floor<seconds>(time - midnight));
        year = int(date.year()), month = int(unsigned(date.month())), day = int(unsigned(date.day()));
        hour = int(clock.hours().count()), minute = int(clock.minutes().count()), second = int(clock.seconds().count());
    }
    std::string date(char between) const {   // day first
        return text(Utiliti::Wrap0(day), between, Utiliti::Wrap0(month), between, fourDigitYear());
    }
    std::string minutes() const { return text(Utiliti::Wrap0(hour), ':', Utiliti::Wrap0(minute)); }
    std::string clock() const { return text(minutes(), ':', Utiliti::Wrap0(second)); }
    // Pads with zeros on the left: 987 gives 0987.
    std::string fourDigitYear() const {
        const std::string digits = text(year);
        return std::string(digits.size() < 4 ? 4 - digits.size() : 0, '0') + digits;
    }
};
}   // namespace

// The offset is added to the count itself, so the result must not be taken for UTC.
Utiliti::DateTime Utiliti::now() { return DateTime(milliseconds(Clock::millis()) + minutes(Clock::utcOffset_min())); }

// Drops the milliseconds: 1999 ms gives 1.
int64_t Utiliti::UnixTimestampFromDateTime(DateTime time) {
    return duration_cast<seconds>(time.time_since_epoch()).count();
}
// The parameter hides the chrono type of the same name, hence the full qualification.
Utiliti::DateTime Utiliti::TimeFromUnixTimestamp(int64_t seconds) { return DateTime(std::chrono::seconds(seconds)); }

std::string Utiliti::getTanggal() {
    // One reading serves both date and clock, so midnight cannot fall between them.
    const Parts now(Utiliti::now());
    return ::text(now.date('/'), ' ', now.clock());
}
std::string Utiliti::getTanggalJam() {
    const Parts now(Utiliti::now());
    return ::text(now.date('/'), '-', Wrap0(now.hour));
}
std::string Utiliti::getTanggalNoJam() { return Parts(now()).date('-'); }
int Utiliti::getWaktuJam() { return Parts(now()).hour; }

std::string Utiliti::getTanggalIndo() {
    const Parts now(Utiliti::now());
    // Months count from 1, the table from 0.
    return ::text(now.day, ' ', arrBulan[size_t(now.month - 1)], ' ', now.year);
}
std::string Utiliti::getTanggalIndoDanWaktu() { return ::text(getTanggalIndo(), ' ', Parts(now()).clock()); }

std::string Utiliti::getTanggalDanWaktuGlobal(int64_t ms) {
    // No offset is added, so a timestamp in UTC stays in UTC.
    const Parts time(TimeFromJavaTimestamp(ms));
    return ::text(time.day, ' ', arrBulanShort[size_t(time.month - 1)], ' ', time.year, ' ', time.clock());
}

std::string Utiliti::GetWaktuFromMilis(int64_t ms) {
    // The offset is asked for the moment shown, not for the present one.
    const Parts time(DateTime(milliseconds(ms) + minutes(Clock::utcOffset_min(ms))));
    // The same moment reads 05/03/2024 14:07 for ID, and 03/05/2024 14:07:09, month first,
    // elsewhere.
    if (GlobalClass::instance->getCountry() == "ID") return ::text(time.date('/'), ' ', time.minutes());
    return ::text(Wrap0(time.month), '/', Wrap0(time.day), '/', time.fourDigitYear(), ' ', time.clock());
}

std::string Utiliti::Wrap0(int num) { return num < 10 ? ::text('0', num) : ::text(num); }

/// A shared backend changes day and year by its own clock, for all players at once.
static Utiliti::DateTime BoardTime() { return Utiliti::now() + milliseconds(backend.ahead_ms()); }

std::string Utiliti::getTanggal_DailyStatistik() {
    const Parts now(BoardTime());
    // Keys carry no leading zeros, so as texts they do not sort by date: 2024_3_10 comes before
    // 2024_3_5.
    return ::text(now.year, '_', now.month, '_', now.day);
}
std::string Utiliti::getTanggal_WeeklyStatistik() {
    const Parts now(BoardTime());
    // Day 7 gives 13 / 7 = 1 and day 8 gives 14 / 7 = 2; days 29 to 31 form a short fifth week,
    // and the count restarts each month.
    return ::text(now.year, '_', now.month, '_', (now.day + 6) / 7);
}
std::string Utiliti::getTanggal_MonthlyStatistik() {
    const Parts now(BoardTime());
    return ::text(now.year, '_', now.month);
}
std::string Utiliti::getTanggal_YearlyStatistik() { return Parts(BoardTime()).fourDigitYear(); }
