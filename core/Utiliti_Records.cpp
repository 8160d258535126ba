/*
 * Reads and writes the plain-text forms in which numbers, lists and maps are kept, and makes keys
 * from ids, addresses and names. Reading goes from split through trimmed to ReadNumber, which
 * takes a whole text or nothing; the callers then decide whether a failure becomes 0 or is left
 * out. Joining goes through Join for lists and MapToText for maps, whose output
 * stringToMapDelimited takes apart again. None of the methods keeps state between calls.
 */
#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/Utiliti.hpp"

#include "backend/server/path.hpp"
#include "engine/base/spelling.hpp"
#include "engine/base/texts.hpp"

// ---- numbers --------------------------------------------------------------------------------------------------------

/// Without white space at both ends, whatever script it belongs to.
std::string_view Utiliti::trimmed(std::string_view text) {
    // The result is a view into the argument, so it must not outlive the text behind it.
    const auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
    int32_t begin = 0, end = int32_t(text.size());
    UChar32 c;
    while (begin < end) {
        int32_t next = begin;
        U8_NEXT(bytes, next, end, c);
        if (!u_isUWhiteSpace(c)) break;
        begin = next;
    }
    // Stops at begin, where the first loop ended. For a text of white space alone both loops meet
    // there and the view is empty.
    while (end > begin) {
        int32_t before = end;
        U8_PREV(bytes, begin, before, c);
        if (!u_isUWhiteSpace(c)) break;
        end = before;
    }
    return text.substr(size_t(begin), size_t(end - begin));
}

/// Reads the whole text or nothing. One plus sign may stand in front.
template <class Number>
static std::optional<Number> ReadNumber(std::string_view digits) {
    // "+5" loses its sign, but "+-5" keeps it, since dropping the plus would let it pass as -5.
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
    return numberIn<Number>(digits);
}

std::optional<int> Utiliti::wholeNumber(MaybeText text) {
    return text ? ReadNumber<int>(trimmed(*text)) : std::nullopt;
}
int64_t Utiliti::parseLong(MaybeText text) { return text ? ReadNumber<int64_t>(trimmed(*text)).value_or(0) : 0; }

float Utiliti::parseFloat(MaybeText text) {
    std::string digits(trimmed(text.value_or("")));
    // Commas are dropped only before the first point or exponent: "1,234.5" reads as 1234.5, while
    // the comma in "1.2,5" stays and makes the text unreadable, which gives 0. Without a point or
    // exponent the whole text is searched.
    const auto fraction = digits.begin() + ptrdiff_t(std::min(digits.find_first_of(".eE"), digits.size()));
    digits.erase(std::remove(digits.begin(), fraction, ','), fraction);
    const bool isWord = digits.find_first_of("iInN") != digits.npos;   // infinity and the like
    const double value = isWord ? 0 : ReadNumber<double>(digits).value_or(0);
    // Read as a double first, so that a number too large for a float, such as 1e39, can be noticed
    // here and become 0 before it is narrowed.
    return std::fabs(value) <= std::numeric_limits<float>::max() ? float(value) : 0;
}

std::optional<Utiliti::Ints> Utiliti::splitToIntArr(MaybeText text, std::string_view divider) {
    if (!text || text->empty()) return {};
    Ints numbers;
    // Every part adds one number, so positions in the result match positions in the text.
    for (const auto& part : split(*text, divider)) numbers.push_back(parseInt(part));
    return numbers;
}

// Leaves out what is no whole number, and also -9999, so positions can shift: {"7", "x", "-9999",
// "0"} gives {7, 0}.
Utiliti::Ints Utiliti::arrayOfStringToArrayOfInt(const Texts& texts) {
    Ints numbers;
    for (const auto& text : texts)
        if (const auto number = wholeNumber(text); number && *number != -9999) numbers.push_back(*number);
    return numbers;
}

// ---- splitting and joining ------------------------------------------------------------------------------------------

Utiliti::Texts Utiliti::split(std::string_view text, std::string_view divider) { return splitAt(text, divider); }

template <class List>
static std::string Join(const List& list, std::string_view delim) {
    std::string out;
    for (const auto& item : list) {
        // Compares addresses and not values, so that a later item equal to the first still gets
        // its divider: {5, 5} with "-" gives "5-5".
        if (&item != &list.front()) out += delim;
        appendTo(out, item);
    }
    return out;
}

// Unlike the forms with a delimiter, this one also ends with its divider: {3, 4} gives "3-4-". An
// empty list gives an empty text.
std::string Utiliti::listToString(const Ints& list) { return list.empty() ? "" : Join(list, "-") + "-"; }
std::string Utiliti::listToString(const Ints& list, std::string_view delim) { return Join(list, delim); }
std::string Utiliti::listToString(const Texts& list, std::string_view delim) { return Join(list, delim); }

std::string Utiliti::vectorToString(const Texts& list, std::string_view pemisah) {
    return list.empty() ? "" : text(Join(list, pemisah), pemisah);
}
std::optional<Utiliti::Texts> Utiliti::vectorToStringArr(const Texts& list) {
    if (list.empty()) return {};
    return list;
}

std::string Utiliti::arrayToString(const Ints& list) {
    std::string out;
    // Writes the index before each value: {7, 9} gives "[0][7]::[1][9]::".
    for (size_t i = 0; i < list.size(); ++i) out += ::text("[", i, "][", list[i], "]::");
    return list.empty() ? "KOSONG" : out;
}

bool Utiliti::isEmpty(MaybeText text) { return !text || !utf8::showsAnything(*text); }

std::string Utiliti::replace(std::string_view source, std::string_view search, std::string_view replacement) {
    // An empty search would be found at the start each time and remove nothing, so the loop would
    // never end.
    check(!search.empty(), "nothing cannot be replaced");
    std::string out;
    while (true) {
        const size_t found = source.find(search);
        out += source.substr(0, found);
        if (found == source.npos) return out;
        out += replacement;
        // Goes on behind the match, so the replacement itself is never searched and may contain
        // the search text. Matches do not overlap: "aaa" with "aa" replaced by "b" gives "ba".
        source.remove_prefix(found + search.size());
    }
}

size_t Utiliti::length(std::string_view text) { return utf8::units(text); }

// ---- maps of numbers ------------------------------------------------------------------------------------------------

constexpr std::string_view kBetweenKeyAndValue = "xXx";

template <class Map>
static std::string MapToText(const Map& map, std::string_view delim) {
    std::string out;
    // The delimiter follows every entry, the last one too: 1 to 10 and 2 to 20 with ";" give
    // "1xXx10;2xXx20;".
    for (const auto& [key, value] : map) out += text(key, kBetweenKeyAndValue, value, delim);
    return out;
}

std::string Utiliti::mapToStringDelimited(const IntMap& map, std::string_view delim) { return MapToText(map, delim); }
std::string Utiliti::mapToStringDelimitedString(const OrderedMap<int, std::string>& map, std::string_view delim) {
    return MapToText(map, delim);
}

Utiliti::IntMap Utiliti::stringToMapDelimited(std::string_view data, std::string_view delim) {
    IntMap map;
    for (const auto& entry : split(data, delim)) {
        const auto parts = split(entry, kBetweenKeyAndValue);
        // Skips what is not exactly one key and one value, such as the empty rest behind the last
        // delimiter that MapToText writes.
        if (parts.size() != 2) continue;
        const int key = parseInt(parts[0]);
        check(!map.contains(key), "the key ", key, " comes twice in ", data);
        map[key] = parseInt(parts[1]);
    }
    return map;
}

// ---- keys -----------------------------------------------------------------------------------------------------------

int Utiliti::GetGameTipe(int gameId) { return GetGameTipe(::text(gameId)); }

// The type is the second character of the id: 4217 gives 2. An id that is absent or shorter than 2
// gives -1, and a second character that is no digit gives 0.
int Utiliti::GetGameTipe(MaybeText gameId) {
    if (!gameId || length(*gameId) < 2) return -1;
    const char second = (*gameId)[1];
    return second >= '0' && second <= '9' ? second - '0' : 0;
}

// The smaller id comes first, so both orders share one key: 157 against 144 and 144 against 157
// give "144_157".
std::string Utiliti::GetDuelKey(int teamKitaId, int teamLawanId) {
    return ::text(std::min(teamKitaId, teamLawanId), "_", std::max(teamKitaId, teamLawanId));
}

std::optional<std::string> Utiliti::CleanEmail(MaybeText email) {
    if (!email) return {};
    // "a.b@c" becomes "a_b_at_c".
    std::string key = replace(replace(*email, ".", "_"), "@", "_at_");
    return key.empty() || Path::isName(key) ? key : Path::name(key);   // else it would name another place, or none
}

std::optional<std::string> Utiliti::CleanNamaFile(MaybeText isi) {
    if (!isi) return {};
    std::string name;
    const auto* bytes = reinterpret_cast<const uint8_t*>(isi->data());
    for (int32_t at = 0, end = int32_t(isi->size()); at < end;) {
        const int32_t begin = at;
        UChar32 c;
        U8_NEXT(bytes, at, end, c);
        // Letters of any script, nonspacing marks, decimal digits and connecting punctuation such
        // as the underscore are kept. Other characters vanish, except that spaces and points turn
        // into underscores: "Añil (2).png" becomes "Añil_2_png".
        constexpr uint32_t word = U_GC_L_MASK | U_GC_MN_MASK | U_GC_ND_MASK | U_GC_PC_MASK;
        if (c == ' ' || c == '.') name += '_';
        else if (c >= 0 && (U_GET_GC_MASK(c) & word)) name += isi->substr(size_t(begin), size_t(at - begin));
    }
    return name;
}
