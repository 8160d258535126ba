/*
 * Turns the words, numbers, countries and dates that the game holds in its own wording into the
 * player's language. Shown tries the whole text first: Known looks in the language files, then
 * among the countries, then for a stored date. If none fits, Shown cuts the text at a divider and
 * treats both halves the same way, down to pieces that stay as given. An empty string from a
 * helper means that it has no answer, which sends the text on to the next one. Static caches keep
 * number formats, country names and Turkish words for the rest of the run.
 */
#include "config/Wordings.hpp"

#include <unicode/dtfmtsym.h>
#include <unicode/dtptngen.h>
#include <unicode/locdspnm.h>
#include <unicode/locid.h>
#include <unicode/numfmt.h>
#include <unicode/smpdtfmt.h>
#include <unicode/uchar.h>
#include <unicode/uloc.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <map>
#include <memory>
#include <regex>
#include <set>
#include <vector>

#include "config/Bahasa.hpp"
#include "config/BahasaManager_Script.hpp"
#include "core/Utiliti.hpp"

namespace {
bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsSmall(char c) { return c >= 'a' && c <= 'z'; }
bool IsCapital(char c) { return c >= 'A' && c <= 'Z'; }
bool HasLetters(std::string_view words) {
    return std::ranges::any_of(words, [](char c) { return IsSmall(c) || IsCapital(c); });
}

// FromFiles and TurkishWords use the instance without asking, so Shown and Capitals ask here
// first.
bool HasTexts() { return BahasaManager_Script::instance && !BahasaManager_Script::instance->Chosen().empty(); }
icu::Locale PlayersLocale() { return icu::Locale(Bahasa::codes[size_t(Bahasa::selectedBahasa)].c_str()); }
std::string Utf8(const icu::UnicodeString& words) {
    std::string out;
    return words.toUTF8String(out);
}

// ---- numbers --------------------------------------------------------------------------------------------------------

std::string Formatted(double number, UNumberFormatStyle style) {
    static std::map<std::pair<int, UNumberFormatStyle>, std::unique_ptr<icu::NumberFormat>> formats;   // by language
    auto& format = formats[{Bahasa::selectedBahasa, style}];
    UErrorCode problem = U_ZERO_ERROR;
    // ICU would otherwise take the usual digits of the locale, which need not be 0 to 9; latn
    // settles that.
    const icu::Locale locale(text(PlayersLocale().getName(), "@numbers=latn").c_str());
    // A format is made once for a language and style. After a failure the entry stays empty, and
    // the next call tries again.
    if (!format) format.reset(icu::NumberFormat::createInstance(locale, style, problem));
    if (U_FAILURE(problem)) return {};
    icu::UnicodeString words;
    return Utf8(format->format(number, words).findAndReplace(u"\u200E", u""));   // the screens see to directions
}

/// "+1,500" becomes "+1.500" for German players, and "80%" becomes "%80" for Turkish ones.
std::string Number(const std::string& given) {
    // Both patterns have to fit the whole text, so "12.5%", "1,50" and "1500" stay as given.
    static const std::regex kGrouped(R"(([+-]?)(\d{1,3}(?:,\d{3})+))"), kShare(R"(( *)(\d+) ?%)");
    std::smatch part;
    // UNUM_PERCENT multiplies by 100, hence the division: 80 goes in as 0.8.
    if (given.ends_with('%') && std::regex_match(given, part, kShare))
        return part[1].str() + Formatted(std::stod(part[2]) / 100, UNUM_PERCENT);
    if (given.find(',') == given.npos || !std::regex_match(given, part, kGrouped)) return given;
    return part[1].str() + Formatted(std::stod(Utiliti::replace(part[2].str(), ",", "")), UNUM_DECIMAL);
}

// ---- texts of the language files ------------------------------------------------------------------------------------

struct Skeleton {
    // Parse has cut off "KEY_", so in the files these keys begin with KEY_GIVEN.
    std::string key = "GIVEN";
    std::vector<std::string> numbers;
};

/// "BIG EXPLODE+" is GIVEN_BIG_EXPLODE, "Win 3 | Draw 1" is GIVEN_WIN_N_DRAW_N.
Skeleton SkeletonOf(std::string_view given) {
    Skeleton found;
    bool inWord = false;
    for (size_t i = 0; i < given.size(); ++i) {
        const char c = given[i];
        if (IsDigit(c)) {
            size_t end = i + 1;
            // A comma or dot belongs to the number only with a digit behind it: "1,500." gives the
            // number 1,500 and leaves the last dot out.
            while (end < given.size() &&
                   (IsDigit(given[end]) ||
                    (end + 1 < given.size() && (given[end] == ',' || given[end] == '.') && IsDigit(given[end + 1]))))
                ++end;
            found.numbers.emplace_back(given.substr(i, end - i));
            found.key += "_N";
            i = end - 1;
            inWord = false;
        } else if (IsSmall(c) || IsCapital(c)) {
            if (!inWord) found.key += '_';
            found.key += IsSmall(c) ? char(c - 'a' + 'A') : c;
            inWord = true;
        } else if (c != '\'') {
            // An apostrophe does not get here, so "Don't" is one word, DONT; other signs end the
            // word and leave no trace in the key.
            inWord = false;
        }
    }
    return found;
}

/// ":: SEMI AUTO", "-:: Regional League ::-" keep their signs, and "11 Poin]", the rest of "1 [11 Poin]", its bracket.
std::string_view SignsBefore(std::string_view given) {
    return given.substr(0, std::min(given.find_first_not_of(" :-#*"), given.size()));
}
std::string_view SignsAfter(std::string_view given) {
    if (given.ends_with(']') && given.find('[') == given.npos) return "]";
    const std::string_view signs = given.substr(given.find_last_not_of(" :-") + 1);
    // Apart from the bracket, signs at the end come back only with a colon among them: "Win:"
    // keeps its colon, "Win -" loses its dash.
    return signs.find(':') == signs.npos ? std::string_view() : signs;
}

/// Texts with "é" or "ش" are the player's already, and no key has such letters.
bool HasOtherLetters(std::string_view words) {
    const auto all = icu::UnicodeString::fromUTF8(icu::StringPiece(words.data(), int32_t(words.size())));
    for (int32_t i = 0; i < all.length(); i = all.moveIndex32(i, 1))
        if (all.char32At(i) >= 0x80 && u_isalpha(all.char32At(i))) return true;
    return false;
}

std::string FromFiles(std::string_view given) {
    if (HasOtherLetters(given)) return {};
    const Skeleton skeleton = SkeletonOf(given);
    // Find also looks in English, so a text that the chosen language lacks can still come from
    // there.
    const std::string* found = BahasaManager_Script::instance->Find(skeleton.key);
    if (!found) return {};
    std::string words = Utiliti::replace(*found, "\\n", "\n");
    // The first number goes to {0} and the second to {1}, so a translation can put them in another
    // order. Number gives each the player's separators.
    for (size_t i = 0; i < skeleton.numbers.size(); ++i)
        words = Utiliti::replace(words, text("{", i, "}"), Number(skeleton.numbers[i]));
    return text(SignsBefore(given), Utiliti::Retranslate(words), SignsAfter(given));
}

// ---- countries ------------------------------------------------------------------------------------------------------

using Countries = std::map<std::string, std::string, std::less<>>;

const Countries kMisspelt{{"CAMERUN", "CM"},    {"COSTARICA", "CR"}, {"CURACAO", "CW"}, {"HONGKONG", "HK"},
                          {"KYRGIZSTAN", "KG"}, {"RUSIA", "RU"},     {"UKRAINA", "UA"}};

/// Their codes by the names that the teams have, in capitals.
const Countries& CountryCodes() {
    static const Countries all = [] {
        // These go in first, and neither insert nor emplace replaces a key that is there, so ICU's
        // names cannot override them.
        Countries codes{
            {"BOSNIA HERZEGOVINA", "BA"},  {"BRUNEI DARUSSALAM", "BN"}, {"MYANMAR", "MM"}, {"PALESTINE", "PS"},
            {"TRINIDAD AND TOBAGO", "TT"}, {"TIMOR LESTE", "TL"},       {"TURKEY", "TR"},  {"USA", "US"}};
        codes.insert(kMisspelt.begin(), kMisspelt.end());
        for (const char* const* code = uloc_getISOCountries(); *code; ++code) {
            icu::UnicodeString name;
            icu::Locale("", *code).getDisplayCountry(icu::Locale::getEnglish(), name);
            codes.emplace(Utf8(name.toUpper(icu::Locale::getRoot())), *code);
        }
        return codes;
    }();
    return all;
}

std::string NameOfCountry(const std::string& code) {
    // In full "Hong Kong SAR China" and "Myanmar (Burma)"; the short names of others are no words: "US", "UK".
    static constexpr std::string_view kLongInFull = "HK MM BA PS TT";
    const auto language = Bahasa::selectedBahasa;
    const bool saysAmerica = language == Bahasa::BAHASA_INDIA || language == Bahasa::BAHASA_JAPAN;
    const bool isShort = kLongInFull.find(code) != kLongInFull.npos || (code == "US" && saysAmerica);
    UDisplayContext length = isShort ? UDISPCTX_LENGTH_SHORT : UDISPCTX_LENGTH_FULL;
    const std::unique_ptr<icu::LocaleDisplayNames> names(
        icu::LocaleDisplayNames::createInstance(PlayersLocale(), &length, 1));
    icu::UnicodeString name;
    const std::string words = Utf8(names->regionDisplayName(code.c_str(), name));
    // Without either ending, min gives npos and the name stays whole; "Brunei Darussalam" becomes
    // "Brunei".
    return words.substr(0, std::min(words.find(" ("), words.find(" Darussalam")));   // "Myanmar (Birmania)"
}

/// English shows the names that the teams have, but for the misspelt ones.
std::string Country(std::string_view given) {
    // In English "Rusia" is found here and shown as "Russia", while "Italy" gets an empty answer
    // and so stays as given.
    const Countries& codes = Bahasa::selectedBahasa == Bahasa::BAHASA_INGGRIS ? kMisspelt : CountryCodes();
    const auto found = codes.find(Utiliti::ToUpperCase(given));
    if (found == codes.end()) return {};
    static std::map<std::pair<int, std::string>, std::string> known;   // lists of teams are sorted by them
    std::string& name = known[{Bahasa::selectedBahasa, found->second}];
    if (name.empty()) name = NameOfCountry(found->second);
    return name;
}

// ---- dates ----------------------------------------------------------------------------------------------------------

/// With the years and digits of the texts beside them, where Thai has 2026 rather than 2569, and Bengali no ২০২৬.
icu::Locale LocaleOfDates() {
    const icu::Locale own = PlayersLocale();
    const bool arabic = Bahasa::selectedBahasa == Bahasa::BAHASA_ARABIC;
    return {text(own.getName(), "@calendar=gregorian", arabic ? "" : ";numbers=latn").c_str()};
}

std::string Written(int64_t utc_ms, bool withClock) {
    UErrorCode problem = U_ZERO_ERROR;
    const icu::Locale locale = LocaleOfDates();
    const std::unique_ptr<icu::DateTimePatternGenerator> patterns(
        icu::DateTimePatternGenerator::createInstance(locale, problem));
    if (U_FAILURE(problem)) return {};
    // getBestPattern puts day, month and year in the order of the language; the capital H asks for
    // a 24-hour clock.
    icu::SimpleDateFormat format(patterns->getBestPattern(withClock ? "yMMMdHm" : "yMMMd", problem), locale, problem);
    if (U_FAILURE(problem)) return {};
    // Callers hand over the clock time that is to be read, as if it were UTC, so another zone
    // would shift it once more. The format owns the zone from here.
    format.adoptTimeZone(icu::TimeZone::createTimeZone("UTC"));
    icu::UnicodeString words;
    return Utf8(format.format(double(utc_ms), words));
}

/// "5 Januari 2026 10:00:42", "5 Mei 2026", "05/01/2026 10:00:42", "05/01/2026-14": how trophies, results, matches and
/// seasons are stored.
std::string StoredDate(const std::string& given) {
    // Both patterns number their groups alike: 1 day, 2 month, 3 year, 4 hour, 5 minute. Seconds
    // are matched but not kept.
    static const std::regex kNamed(R"((\d{1,2}) ([A-Z][a-z]+) (\d{4})(?: (\d\d):(\d\d)(?::\d\d)?)?)");
    static const std::regex kNumbers(R"((\d\d)/(\d\d)/(\d{4})[- ](\d\d)(?::(\d\d):\d\d)?)");
    if (std::ranges::none_of(given, IsDigit)) return {};
    std::smatch part;
    const auto number = [&](size_t i) { return part[i].matched ? std::stoi(part[i]) : 0; };
    unsigned month = 0;
    if (std::regex_match(given, part, kNamed)) {
        for (const auto* names : {&Utiliti::arrBulan, &Utiliti::arrBulanShort})
            if (const auto at = std::ranges::find(*names, part[2].str()); at != names->end())
                month = unsigned(at - names->begin()) + 1;
    } else if (std::regex_match(given, part, kNumbers)) {
        month = unsigned(number(2));
    }
    // When neither pattern fits, part is empty and month is still 0. An unknown month name also
    // leaves 0, and ok() turns both down, as it does 31/02/2026.
    const std::chrono::year_month_day day{std::chrono::year(part.empty() ? 0 : number(3)), std::chrono::month(month),
                                          std::chrono::day(part.empty() ? 0 : unsigned(number(1)))};
    if (!day.ok()) return {};
    const auto time = std::chrono::sys_days(day) + std::chrono::hours(number(4)) + std::chrono::minutes(number(5));
    // The clock is shown only when minutes were given: "05/01/2026-14" comes out as a date alone.
    return Written(
        std::chrono::duration_cast<std::chrono::milliseconds>(time.time_since_epoch()).count(), part[5].matched);
}

// ---- capitals -------------------------------------------------------------------------------------------------------

std::string SmallTurkish(icu::UnicodeString word) { return Utf8(word.toLower(icu::Locale("tr"))); }

/// "Quarrix" is no Turkish word, and is not written QUARRİX.
bool IsForeign(icu::UnicodeString word) {
    word.foldCase();
    return word.indexOf(u'q') >= 0 || word.indexOf(u'w') >= 0 || word.indexOf(u'x') >= 0;
}

/// All that the game says in Turkish: texts, countries and months.
const std::set<std::string>& TurkishWords() {
    // Built on the first call and then kept: texts loaded later add nothing.
    static const std::set<std::string> all = [] {
        std::set<std::string> words;
        const auto learn = [&](const icu::UnicodeString& from) {
            for (int32_t i = 0, end = 0; i < from.length(); i = end + 1) {
                for (end = i; end < from.length() && u_isalpha(from[end]);) ++end;
                const icu::UnicodeString word(from, i, end - i);
                if (!word.isEmpty() && !IsForeign(word)) words.insert(SmallTurkish(word));
            }
        };
        // The files write a line break as a backslash and an n; left in, that n would stick to the
        // word after it.
        for (const auto& [key, line] : BahasaManager_Script::instance->Chosen())
            learn(icu::UnicodeString::fromUTF8(Utiliti::replace(line, "\\n", " ")));
        for (const char* const* code = uloc_getISOCountries(); *code; ++code)
            learn(icu::UnicodeString::fromUTF8(NameOfCountry(*code)));
        UErrorCode problem = U_ZERO_ERROR;
        int32_t count = 0;
        // Abbreviated months are the ones that Written asks for with yMMM.
        const icu::DateFormatSymbols symbols(icu::Locale("tr"), problem);
        const icu::UnicodeString* months =
            symbols.getMonths(count, icu::DateFormatSymbols::FORMAT, icu::DateFormatSymbols::ABBREVIATED);
        for (int32_t i = 0; i < count; ++i) learn(months[i]);
        return words;
    }();
    return all;
}

// ---- the whole and its parts ----------------------------------------------------------------------------------------

/// The game's own words have blanks round it, other languages their rules.
std::string_view Colon() {
    switch (Bahasa::selectedBahasa) {
    case Bahasa::BAHASA_INGGRIS:
    case Bahasa::BAHASA_INDONESIA: return " : ";
    case Bahasa::BAHASA_FRANCE:    return "\u00A0: ";
    case Bahasa::BAHASA_CHINESE:
    case Bahasa::BAHASA_JAPAN:     return "：";
    default:                       return ": ";
    }
}

std::string Known(const std::string& given) {
    if (!HasLetters(given)) return StoredDate(given);
    std::string words = FromFiles(given);
    if (words.empty()) words = Country(given);
    if (words.empty()) return StoredDate(given);
    // One capital alone is not enough, or a one-letter text would have its translation put in
    // capitals. "ITALY" has five and no small letter, so German players see ITALIEN.
    const bool capitals = std::ranges::none_of(given, IsSmall) && std::ranges::count_if(given, IsCapital) > 1;
    return capitals ? Wordings::Capitals(words) : words;
}
}   // namespace

std::string Wordings::Shown(std::string_view given) {
    if (!HasTexts()) return std::string(given);
    // A slash may belong to a stored date, so such a text goes on to Known. Others without
    // letters, such as "1,500" or "2 - 1", end here and are not cut.
    if (!HasLetters(given) && given.find('/') == given.npos) return Number(std::string(given));
    // The whole goes before its parts, so that a text with dividers can have an entry of its own,
    // like GIVEN_WIN_N_DRAW_N.
    if (std::string known = Known(std::string(given)); !known.empty()) return known;
    for (const auto& [divider, word] : {std::pair{" vs ", "vs"}, {" VS ", "VS"}})
        if (const size_t at = given.find(divider); at != given.npos)
            return text(Shown(given.substr(0, at)), " ", Known(word), " ", Shown(given.substr(at + 4)));
    // The order counts: a longer divider stands before a shorter one that it begins with, as " [@
    // " does before " [". If the files know no larger part, "Cup : Win 3 | Draw 1" is cut at " | "
    // first, then its left half at " : " into "Cup" and "Win 3".
    for (const std::string_view divider : {"\n• ", "\n", " | ", " : ", " - ", " [@ ", " [", "]", " ("})
        if (const size_t at = given.find(divider); at != given.npos)
            return text(Shown(given.substr(0, at)), divider == " : " ? Colon() : divider,
                        Shown(given.substr(at + divider.size())));
    return std::string(given);
}

/// Turkish writes "İTALYA", but names from elsewhere keep their letters there: "PERSIB".
std::string Wordings::Capitals(std::string_view given) {
    const icu::Locale locale = PlayersLocale();
    auto words = icu::UnicodeString::fromUTF8(icu::StringPiece(given.data(), int32_t(given.size())));
    // The choice word by word is needed only for Turkish; other languages get ICU's capitals for
    // the whole text.
    if (Bahasa::selectedBahasa != Bahasa::BAHASA_TURKI || !HasTexts()) return Utf8(words.toUpper(locale));
    icu::UnicodeString capitals;
    // Letters in a row make one piece, and any other character is a piece of its own, so nothing
    // between the words gets lost.
    for (int32_t i = 0, end = 0; i < words.length(); i = end) {
        end = i + 1;
        if (u_isalpha(words[i]))
            while (end < words.length() && u_isalpha(words[end])) ++end;
        icu::UnicodeString word(words, i, end - i);
        capitals += word.toUpper(TurkishWords().contains(SmallTurkish(word)) ? locale : icu::Locale::getRoot());
    }
    return Utf8(capitals);
}

// The offset is asked for at that very moment, since summer time can change it. At UTC+7 it is
// 420, and 420 * 60,000 = 25,200,000 ms are added.
std::string Wordings::Date(int64_t ms) { return Written(ms + int64_t(Clock::utcOffset_min(ms)) * 60'000, true); }

std::string Wordings::CodeOfCountry(std::string_view team) {
    // Teams are matched by the game's own names whatever the language: "Italy" becomes ITALY and
    // gives IT, and a team that is no country gives an empty string.
    const auto found = CountryCodes().find(Utiliti::ToUpperCase(team));
    return found == CountryCodes().end() ? "" : found->second;
}

// A negative id has to be caught before the cast to size_t, which would make a huge index of it.
std::string Wordings::Language(int id) {
    return id < 0 || id >= int(Bahasa::ownNames.size()) ? "-" : Bahasa::ownNames[size_t(id)];
}
