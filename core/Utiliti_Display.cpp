/*
 * Reshapes lists, changes letter case, formats numbers and colours for display, and holds a few
 * helpers for chance, time and the screen. Apart from mergeList, which appends to its first
 * argument, the list methods leave their arguments as they are and return new values. The case
 * methods all run through WithCase, and the title-case ones build on ToLowerCase and each other.
 * SetTimeScale is the one method here that keeps something between calls, namely its hold on the
 * game's time.
 */
#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <cmath>
#include <numeric>

#include "config/Bahasa.hpp"
#include "core/ArabicText.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"

// ---- lists ----------------------------------------------------------------------------------------------------------

std::optional<Utiliti::Ints> Utiliti::arrayToList(const Ints& arrTeamInt) {
    // An empty list becomes no value, so callers test the optional and not the size.
    if (arrTeamInt.empty()) return {};
    return arrTeamInt;
}
std::optional<Utiliti::Texts> Utiliti::arrayToListOfString(const Texts& arrTeamInt) {
    // Only an empty input gives no value. A list of nothing but empty texts still gives a list,
    // with no items in it.
    if (arrTeamInt.empty()) return {};
    Texts list;
    std::ranges::copy_if(arrTeamInt, std::back_inserter(list), [](const auto& text) { return !isEmpty(text); });
    return list;
}

Utiliti::Ints Utiliti::mapToList(const IntMap& map) {
    Ints values;
    for (const auto& [key, value] : map) values.push_back(value);
    return values;
}
Utiliti::Ints Utiliti::mapKeyToList(const IntMap& map) {
    Ints keys;
    for (const auto& [key, value] : map) keys.push_back(key);
    return keys;
}
Utiliti::IntMap Utiliti::listToMap(const Ints& list) {
    IntMap map;
    for (const int value : list) {
        // A duplicate is only logged: {4, 4} gives the single entry 4 to 4, so the map can be
        // smaller than the list.
        if (map.contains(value)) MyLogger::Log(text("!!!!!! Ada Duplikasi Map ", value));
        map[value] = value;
    }
    return map;
}

// Appends in place and returns the same list for chaining. Duplicates stay: {1, 2} with {2}
// becomes {1, 2, 2}.
Utiliti::Ints& Utiliti::mergeList(Ints& teamListActive, const Ints& list) {
    const Ints more = list;   // both may be the same one
    teamListActive.insert(teamListActive.end(), more.begin(), more.end());
    return teamListActive;
}

// Keeps the order and the repeats of the source: {1, 2, 2, 3} without {3} gives {1, 2, 2}. The
// target is searched anew for each item, which suits short lists.
template <class List>
static List Without(const List& source, const List& target) {
    List rest;
    const auto isNew = [&](const auto& item) { return !Utiliti::isIn(item, target); };
    std::ranges::copy_if(source, std::back_inserter(rest), isNew);
    return rest;
}
Utiliti::Ints Utiliti::IsNotIn(const Ints& arrSource, const Ints& arrTarget) { return Without(arrSource, arrTarget); }
Utiliti::Texts Utiliti::IsNotIn(const Texts& arrSource, const Texts& arrTarget) {
    return Without(arrSource, arrTarget);
}
bool Utiliti::isIn(int item, const Ints& arr) { return std::ranges::count(arr, item) > 0; }
bool Utiliti::isIn(std::string_view item, const Texts& arr) { return std::ranges::count(arr, item) > 0; }

Utiliti::Ints Utiliti::randomizeArrayInt(const Ints& arr) {
    Ints shuffled = arr;
    chance.shuffle(shuffled);
    return shuffled;
}

// Folds from -99999, which is therefore the answer for an empty list and the lowest one possible.
int Utiliti::FindMax(const Ints& arr) {
    return std::accumulate(arr.begin(), arr.end(), -99999, [](int a, int b) { return std::max(a, b); });
}
// Skips negative numbers as well as zero: {0, -3, 7, 5} gives 5. With nothing above zero the
// answer is 99999, which is also the highest one possible.
int Utiliti::FindMin_NoZero(const Ints& arr) {
    return std::accumulate(arr.begin(), arr.end(), 99999, [](int a, int b) { return b > 0 ? std::min(a, b) : a; });
}

// ---- texts for display ----------------------------------------------------------------------------------------------

/// Letter by letter, so that no language has rules of its own (the Turkish i) and no text grows.
static std::string WithCase(std::string_view text, UChar32 (*change)(UChar32), int most = INT32_MAX) {
    std::string out;
    const auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
    // The limit counts down on every pass, also after a continue, so it counts characters and not
    // changes.
    for (int32_t at = 0, end = int32_t(text.size()); at < end; --most) {
        const int32_t begin = at;
        UChar32 c;
        U8_NEXT(bytes, at, end, c);
        // A negative value marks bytes that are not valid UTF-8. They are copied as they stand,
        // like the characters beyond the limit.
        if (c < 0 || most <= 0) {
            out += text.substr(size_t(begin), size_t(at - begin));
            continue;
        }
        uint8_t letter[U8_MAX_LENGTH];
        int32_t size = 0;
        U8_APPEND_UNSAFE(letter, size, change(c));
        out.append(letter, letter + size);
    }
    return out;
}

std::string Utiliti::ToUpperCase(MaybeText text) { return WithCase(text.value_or(""), u_toupper); }
std::string Utiliti::ToLowerCase(MaybeText text) { return WithCase(text.value_or(""), u_tolower); }
// With a limit of 1 just the first character changes and the rest keeps its case, unlike in
// toTitleCase, which lowers the rest first.
std::string Utiliti::ToTitleCase(MaybeText text) { return WithCase(text.value_or(""), u_toupper, 1); }
std::string Utiliti::toTitleCase(MaybeText text) {
    const std::string lower = ToLowerCase(text);
    // A text shorter than 2 stays in lower case, so toTitleCaseArr turns "a big TEAM" into "a Big
    // Team".
    return length(lower) < 2 ? lower : ToTitleCase(lower);
}

std::string Utiliti::toTitleCaseArr(MaybeText text) {
    Texts words = split(text.value_or(""), " ");
    for (auto& word : words) word = toTitleCase(word);
    return std::string(trimmed(listToString(words, " ")));
}

// Walks back one whole character at a time and subtracts its length from what is left. A character
// that no longer fits is left out entirely, so the result can be shorter than asked but never
// begins inside a character.
std::string Utiliti::GetLast(std::string_view source, int tail_length) {
    check(tail_length >= 0, "the end of a text has no length below 0");
    const auto* bytes = reinterpret_cast<const uint8_t*>(source.data());
    int32_t begin = int32_t(source.size());
    for (int left = tail_length; begin > 0;) {
        int32_t before = begin;
        U8_BACK_1(bytes, 0, before);
        left -= int(length(source.substr(size_t(before), size_t(begin - before))));
        if (left < 0) break;
        begin = before;
    }
    return std::string(source.substr(size_t(begin)));
}

std::string Utiliti::ToThousandDelimited(int num) {
    // Widened first, because the lowest int has no positive counterpart in an int.
    std::string digits = text(std::abs(int64_t(num)));
    // Works from the right, so that inserted commas do not shift the places still to come: 1234567
    // becomes 1234,567 and then 1,234,567.
    for (size_t at = digits.size(); at > 3;) digits.insert(at -= 3, ",");
    return num < 0 ? "-" + digits : digits;
}

std::string Utiliti::colorToHex(Colour color) {
    std::string hex;
    for (const float channel : {color.r, color.g, color.b}) {
        // Clamped so that the byte stays within 0 to 255 and each half indexes one of the 16
        // digits. 0.5 gives 127.5, rounded to 128, written 80. Alpha is not written.
        const int byte = int(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255));
        hex += {"0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15]};
    }
    return hex;
}

Colour Utiliti::hexToColor(std::string_view hex) {
    const std::string digits = replace(replace(hex, "0x", ""), "#", "");
    const auto channel = [&](size_t at) {
        int byte = 0;
        const char* const end = digits.data() + at + 2;
        // The length is tested before any digit is read. The minus sign needs its own test, since
        // from_chars would take "-5" as a complete number.
        const bool whole = at + 2 <= digits.size() && digits[at] != '-' &&
                           std::from_chars(digits.data() + at, end, byte, 16).ptr == end;
        check(whole, "\"", hex, "\" is no colour");
        return float(byte) / 255;
    };
    // Alpha is read only from exactly 8 digits, otherwise it is 1: "#FF8000" gives 1, 128/255, 0
    // and 1.
    return {channel(0), channel(2), channel(4), digits.size() == 8 ? channel(6) : 1};
}

// ---- chance and the scene -------------------------------------------------------------------------------------------

int Utiliti::Increment(int initial, int max) { return initial == -1 ? chance.whole(0, max - 1) : (initial + 1) % max; }

void Utiliti::SetTimeScale(float val) {
    static TimeHold hold;   // the smallest holder of the game counts: this one never ends the pause of another
    hold = val == 1 ? TimeHold() : GlobalClass::instance->slowTo(val);
}

std::string Utiliti::Retranslate(std::string_view isi) {
    return Bahasa::selectedBahasa == Bahasa::BAHASA_ARABIC ? ShapeArabic(isi) : std::string(isi);
}

// Counts corners only, from 0 to 4. The right and top limits are exclusive, and a widget that
// reaches past the screen on all sides counts 0 although it covers it.
int Utiliti::CountCornersVisibleFrom(const Widget& rectTransform) {
    const Corners c = rectTransform.cornersOnScreen();
    const auto isVisible = [](Vec2 corner) {
        return corner.x >= 0 && corner.x < Ui::size().x && corner.y >= 0 && corner.y < Ui::size().y;
    };
    return isVisible(c.bottomLeft) + isVisible(c.topLeft) + isVisible(c.topRight) + isVisible(c.bottomRight);
}

// Looks for the parts anywhere in the name and minds the case, so "baby_iddle" counts as rest.
bool Utiliti::isAnimasiRest(std::string_view animasi) {
    for (const std::string_view part : {"rest", "kamae", "guard", "iddle"})
        if (animasi.find(part) != animasi.npos) return true;
    return false;
}
