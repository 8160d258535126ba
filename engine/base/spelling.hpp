#pragma once
#include <charconv>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// The number that the whole text spells, whatever the locale; else nothing. No blanks, no plus sign.
template <class Number>
std::optional<Number> numberIn(std::string_view digits) {
    Number number{};
    const auto end = digits.data() + digits.size();
    const auto read = std::from_chars(digits.data(), end, number);
    if (read.ec != std::errc() || read.ptr != end) return {};
    return number;
}

constexpr std::string_view withoutOuterBlanks(std::string_view words) {
    constexpr std::string_view kBlanks = " \t\r\n";
    const size_t first = words.find_first_not_of(kBlanks);
    if (first == words.npos) return {};
    return words.substr(first, words.find_last_not_of(kBlanks) + 1 - first);
}

/// In quotes, as JSON writes a text.
inline void appendQuoted(std::string& out, std::string_view words) {
    constexpr char kDigits[] = "0123456789abcdef";
    out += '"';
    for (const char c : words) {
        if (c == '"' || c == '\\') out += {'\\', c};
        else if (c == '\n') out += "\\n";
        else if (static_cast<unsigned char>(c) < 0x20) out += {'\\', 'u', '0', '0', kDigits[c >> 4], kDigits[c & 15]};
        else out += c;
    }
    out += '"';
}

/// Equal for equal bytes on every machine (FNV-1a). It tells changes, not forgeries.
constexpr uint64_t fingerprint(std::string_view bytes) {
    uint64_t sum = 0xcbf29ce484222325;
    for (const char c : bytes) sum = (sum ^ uint8_t(c)) * 0x100000001b3;
    return sum;
}

/// Two capitals, such as "ID".
constexpr bool isCountryCode(std::string_view code) {
    const auto isCapital = [](char c) { return c >= 'A' && c <= 'Z'; };
    return code.size() == 2 && isCapital(code[0]) && isCapital(code[1]);
}
