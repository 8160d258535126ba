#pragma once
#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Countries.hpp"
#include "core/OrderedMap.hpp"
#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class Value;
class Widget;

/// The helpers that all parts of the game share. Their exact results are part of stored texts and backend records, so
/// nothing here depends on the language of the player or of the machine.
class Utiliti : public Countries {
public:
    using MaybeText = std::optional<std::string_view>;   ///< several helpers tell a missing text from an empty one
    using Texts = std::vector<std::string>;
    using Ints = std::vector<int>;
    using IntMap = OrderedMap<int, int>;

    // ---- numbers (Utiliti_Records.cpp): blanks around them are allowed, anything else gives the default
    static int parseInt(MaybeText text, int def = 0) { return wholeNumber(text).value_or(def); }
    static int64_t parseLong(MaybeText text);
    static float parseFloat(MaybeText text);   ///< "1,5" is 15: commas only group digits
    static std::optional<int> wholeNumber(MaybeText text);
    static std::optional<Ints> splitToIntArr(MaybeText text, std::string_view divider);   ///< 0 for parts that are none
    static Ints arrayOfStringToArrayOfInt(const Texts& texts);   ///< without those that are none, and without -9999

    // ---- records of the backend: maps from keys to values
    static int ParseMapAsInt(const Value& record, std::string_view key, int def = 0);
    static int64_t ParseMapAsLong(const Value& record, std::string_view key);
    static std::string ParseMapAsString(const Value& record, std::string_view key);
    /// Nothing for a value that is none; throws for one that is no text.
    static std::optional<std::string> cleanFirebaseKolom(const Value& record, std::string_view key);
    template <class TextMap>
    static std::string ParseMapAsString(const TextMap& record, std::string_view key) {
        const auto found = record.find(std::string(key));
        return found == record.end() ? std::string() : std::string(found->second);
    }

    // ---- splitting and joining
    static Texts split(std::string_view text, std::string_view divider);   ///< keeps empty parts
    static std::string listToString(const Ints& list);                     ///< "3-5-": a hyphen behind each
    static std::string listToString(const Ints& list, std::string_view delim);
    static std::string listToString(const Texts& list, std::string_view delim);
    static std::string arrayToStringDelimited(const Ints& list, std::string_view delim) {
        return listToString(list, delim);
    }
    static std::string arrayOfStringToStringDelimited(const Texts& list, std::string_view delim) {
        return listToString(list, delim);
    }
    static std::string vectorToString(const Texts& list, std::string_view pemisah);   ///< also behind the last
    static std::optional<Texts> vectorToStringArr(const Texts& list);                 ///< nothing for an empty list
    static std::string arrayToString(const Ints& list);                               ///< for logs
    static bool isEmpty(MaybeText text);                      ///< missing, or nothing to be seen
    static std::string_view trimmed(std::string_view text);   ///< without blanks at its ends, in any script
    static std::string replace(std::string_view source, std::string_view search, std::string_view replacement);
    static size_t length(std::string_view text);   ///< in units of 16 bits, as all limits count

    // ---- maps of numbers as texts: "1xXx3-2xXx2-"
    static std::string mapToStringDelimited(const IntMap& map, std::string_view delim);
    static std::string mapToStringDelimitedString(const OrderedMap<int, std::string>& map, std::string_view delim);
    static IntMap stringToMapDelimited(std::string_view data, std::string_view delim);   ///< no key may come twice

    // ---- keys
    static int GetGameTipe(int gameId);   ///< the second digit: 0 league, 1 cup, 2 challenge, 3 duel, 4 world cup
    static int GetGameTipe(MaybeText gameId);
    static std::string GetDuelKey(int teamKitaId, int teamLawanId);   ///< the same for both orders
    static std::optional<std::string> CleanEmail(MaybeText email);    ///< as a key of the backend
    static std::optional<std::string> CleanNamaFile(MaybeText isi);   ///< as the name of a file

    // ---- dates and times (Utiliti_Dates.cpp). Two clocks stand side by side: true milliseconds in UTC, and the
    //      player's local clock counted as if it were UTC, which the time fields of backend records carry.
    using DateTime = std::chrono::local_time<std::chrono::milliseconds>;   ///< a date and time without a zone
    static DateTime now();                                                 ///< by the player's clocks
    static int64_t GetTimeMillis() { return Clock::millis(); }
    static int64_t getTime() { return getTime(now()); }   ///< whole seconds times 1000
    static int64_t getTime(DateTime time) { return UnixTimestampFromDateTime(time) * 1000; }
    static int64_t JavaTimestampFromDateTime(DateTime time) { return UnixTimestampFromDateTime(time) * 1000; }
    static int64_t UnixTimestampFromDateTime(DateTime time);
    static DateTime TimeFromUnixTimestamp(int64_t seconds);
    static DateTime TimeFromJavaTimestamp(int64_t ms) { return TimeFromUnixTimestamp(ms / 1000); }
    static std::string getTanggal();                           ///< 05/03/2024 14:07:09
    static std::string getTanggalJam();                        ///< 05/03/2024-14
    static std::string getTanggalNoJam();                      ///< 05-03-2024
    static int getWaktuJam();                                  ///< 14
    static std::string getTanggalIndo();                       ///< 5 Maret 2024
    static std::string getTanggalIndoDanWaktu();               ///< 5 Maret 2024 14:07:09
    static std::string getTanggalDanWaktuGlobal(int64_t ms);   ///< 5 Mar 2024 07:07:09, in UTC
    static std::string GetWaktuFromMilis(int64_t ms);          ///< local, in the form of the player's country
    static std::string Wrap0(int num);                         ///< two digits at least
    static std::string getTanggal_DailyStatistik();            ///< 2024_3_5
    static std::string getTanggal_WeeklyStatistik();           ///< 2024_3_1: weeks begin on the 1st, 8th, 15th...
    static std::string getTanggal_MonthlyStatistik();          ///< 2024_3
    static std::string getTanggal_YearlyStatistik();           ///< 2024
    static std::string getTanggal_AllStatistik() { return "all"; }
    static const Texts arrBulan, arrBulanShort;   ///< Indonesian months

    // ---- regions (Utiliti_Regions.cpp): countries by code, national teams by id. Some belong to two.
    static Texts getInEropa(), getInAmericaStates(), getInQuelva(), getInAff(), getInAsiaTimur(), getInAfrica(),
        getInAsiaSelatan(), getInAsiaTengah();
    static bool isInEropa(MaybeText item), isInAmericaStates(MaybeText item), isInQuelva(MaybeText item),
        isInAFF(MaybeText item), isInAsiaTimur(MaybeText item), isInAfrica(MaybeText item),
        isInAsiaSelatan(MaybeText item), isInAsiaTengah(MaybeText item);
    static Ints getInEropaTeam(), getInIslamTeam(), getInAmericaStatesTeam(), getInQuelvaTeam(), getInAffTeam(),
        getInAsiaTimurTeam(), getInAfricaTeam(), getInAsiaSelatanTeam(), getInAsiaTengahTeam();
    static bool isInEropaTeam(int item), isInIslamTeam(int item), isInAmericaStatesTeam(int item),
        isInQuelvaTeam(int item), isInAFF(int item), isInAsiaTimur(int item), isInAfrica(int item),
        isInAsiaSelatan(int item), isInAsiaTengah(int item);

    // ---- lists (Utiliti_Display.cpp)
    static std::optional<Ints> arrayToList(const Ints& arrTeamInt);             ///< nothing for an empty one
    static std::optional<Texts> arrayToListOfString(const Texts& arrTeamInt);   ///< without blank entries
    static Ints mapToList(const IntMap& map);
    static Ints mapKeyToList(const IntMap& map);
    static IntMap listToMap(const Ints& list);   ///< each value under itself
    static Ints& mergeList(Ints& teamListActive, const Ints& list);
    static Ints IsNotIn(const Ints& arrSource, const Ints& arrTarget);
    static Texts IsNotIn(const Texts& arrSource, const Texts& arrTarget);
    static bool isIn(int item, const Ints& arr);
    static bool isIn(std::string_view item, const Texts& arr);
    static Ints randomizeArrayInt(const Ints& arr);
    static int FindMax(const Ints& arr);          ///< -99999 for none
    static int FindMin_NoZero(const Ints& arr);   ///< of those above 0; 99999 for none

    // ---- texts for display
    static std::string toTitleCase(MaybeText text);      ///< JAKARTA: Jakarta
    static std::string toTitleCaseArr(MaybeText text);   ///< the same word by word
    static std::string ToTitleCase(MaybeText text);      ///< only the first letter changes
    static std::string ToUpperCase(MaybeText text);
    static std::string ToLowerCase(MaybeText text);
    static std::string GetLast(std::string_view source, int tail_length);
    static std::string ToThousandDelimited(int num);   ///< 1,234,567
    static std::string colorToHex(Colour color);       ///< FF000A, without alpha
    static Colour hexToColor(std::string_view hex);    ///< also with "#" or "0x"; throws for what is none

    // ---- chance
    static int getRandomAbs() { return chance.whole(0, 999); }
    static int Increment(int initial, int max);   ///< the next one in a circle; from -1 on a random one

    // ---- the scene
    static void SetTimeScale(float val);
    static std::string Retranslate(std::string_view isi);   ///< as Arabic writes it, when that is the chosen language
    static int CountCornersVisibleFrom(const Widget& rectTransform);   ///< of the four, those within the window
    static bool IsFullyVisibleFrom(const Widget& rectTransform) { return CountCornersVisibleFrom(rectTransform) == 4; }
    static bool IsVisibleFrom(const Widget& rectTransform) { return CountCornersVisibleFrom(rectTransform) > 0; }
    static bool isAnimasiRest(std::string_view animasi);
    static Vec3 convertToVector_CustomY(Vec3 source, float y) { return {source.x, y, source.z}; }
};
