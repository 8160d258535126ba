#include "engine/ui/digits.hpp"

#include <algorithm>

#include "engine/base/log.hpp"

namespace ui {
namespace {

/// Between Arabic digits, signs and blanks run from the right: without this mark "+3" would be shown as "3+".
constexpr std::string_view kForceLeftToRight = "\xE2\x80\xAD";   // U+202D, up to the end of the line
constexpr std::string_view kNameBegins = "\u2068", kNameEnds = "\u2069";

bool isWesternDigit(char c) { return c >= '0' && c <= '9'; }
bool isLatinLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool beginsArabicLetter(char c) { return c >= '\xD8' && c <= '\xDB'; }   // in UTF-8

bool hasLatinWord(std::string_view words) {
    const auto bothLatin = [](char a, char b) { return isLatinLetter(a) && isLatinLetter(b); };
    return std::ranges::adjacent_find(words, bothLatin) != words.end();
}

/// "2 – 0", "4 - 4 - 2", "80%", "3 x 500 :" and " + 500" are read from the right, like the crests and names round them.
bool isReadFromRight(std::string_view words) {
    if (words.starts_with(" + ") || words.find(" x ") != words.npos) return true;
    words.remove_prefix(std::min(words.find_first_not_of(' '), words.size()));
    constexpr std::string_view kDigits = "0123456789";
    return kDigits.find(words.front()) != kDigits.npos && words.find_first_not_of(kDigits) != words.npos &&
           words.find_first_not_of("0123456789 -–%") == words.npos;
}

std::string_view latinNameAt(std::string_view words) {
    if (!words.starts_with(kNameBegins)) return {};
    const std::string_view name = words.substr(0, words.find(kNameEnds));
    return std::ranges::any_of(name, isLatinLetter) ? name : std::string_view();
}

}   // namespace

static std::string setApart(const std::string& name) { return text(kNameBegins, name, kNameEnds); }

std::string withinArabic(const std::string& name) {
    return std::ranges::any_of(name, isLatinLetter) ? setApart(name) : name;
}

std::string withinLeftToRight(const std::string& name) {
    const auto runsFromTheRight = [](char c) { return c >= '\xD6' && c <= '\xDF'; };   // Hebrew and on, in UTF-8
    return std::ranges::any_of(name, runsFromTheRight) ? setApart(name) : name;
}

std::string withArabicDigits(std::string_view words) {
    const bool arabic = std::ranges::any_of(words, beginsArabicLetter);
    if (std::ranges::none_of(words, isWesternDigit) || (!arabic && hasLatinWord(words))) return std::string(words);
    const std::string_view lineStart = arabic || isReadFromRight(words) ? "" : kForceLeftToRight;
    std::string written(lineStart);
    bool inName = false, inNumber = false;   // "budi99", "16,500"
    for (size_t i = 0; i < words.size(); ++i) {
        if (const auto name = latinNameAt(words.substr(i)); !name.empty()) {
            written += name;
            i += name.size() - 1;
            continue;
        }
        const char c = words[i];
        const bool digitFollows = i + 1 < words.size() && isWesternDigit(words[i + 1]);
        inName = isLatinLetter(c) || (inName && isWesternDigit(c));
        if (isWesternDigit(c) && !inName) written += {'\xD9', char(0xA0 + c - '0')};   // U+0660 and on
        else if (c == ',' && inNumber && digitFollows) written += "\xD9\xAC";          // U+066C
        else if (c == '%' && inNumber) written += "٪";
        else written += c;
        if (c == '\n') written += lineStart;
        inNumber = isWesternDigit(c) && !inName;
    }
    return written;
}

}   // namespace ui
