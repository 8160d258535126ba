#include "engine/base/texts.hpp"

#include <unicode/uchar.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include "engine/base/log.hpp"

std::vector<std::string> splitAt(std::string_view text, std::string_view divider) {
    check(!divider.empty(), "a text cannot be split at nothing");
    std::vector<std::string> parts;
    for (size_t end; (end = text.find(divider)) != text.npos; text.remove_prefix(end + divider.size()))
        parts.emplace_back(text.substr(0, end));
    parts.emplace_back(text);
    return parts;
}

/// Takes the first character off a text that is not empty. Where there is none: one byte, and the answer is negative.
static UChar32 takeCharacter(std::string_view& text) {
    size_t size = 0;
    UChar32 character;
    U8_NEXT(text.data(), size, text.size(), character);
    text.remove_prefix(character < 0 ? 1 : size);
    return character;
}

bool utf8::isValid(std::string_view text) {
    while (!text.empty())
        if (takeCharacter(text) < 0) return false;
    return true;
}

std::string utf8::mended(std::string_view text) {
    std::string out;
    while (!text.empty()) {
        const std::string_view before = text;
        out += takeCharacter(text) < 0 ? "\uFFFD" : before.substr(0, before.size() - text.size());
    }
    return out;
}

std::string utf8::printable(std::string_view text, std::string_view kept) {
    constexpr int kMostAccents = 3;   // as Hebrew and Thai have them
    std::string out;
    int accents = 0;
    while (!text.empty()) {
        const std::string_view before = text;
        const UChar32 sign = takeCharacter(text);
        const std::string_view bytes = before.substr(0, before.size() - text.size());
        const bool isControl = sign >= 0 && u_iscntrl(sign) && kept.find(bytes) == kept.npos;
        const bool isAccent = sign >= 0 && (U_GET_GC_MASK(sign) & (U_GC_MN_MASK | U_GC_ME_MASK));
        // A joiner does not show: what follows it still stands on the same letter.
        if (sign < 0 || u_charType(sign) != U_FORMAT_CHAR) accents = isAccent ? accents + 1 : 0;
        if (accents > kMostAccents) continue;
        out += sign < 0 ? "\uFFFD" : isControl ? " " : bytes;
    }
    return out;
}

int utf8::characters(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) takeCharacter(text);
    return count;
}

size_t utf8::units(std::string_view text) {
    size_t count = 0;
    while (!text.empty()) count += U_IS_SUPPLEMENTARY(takeCharacter(text)) ? 2 : 1;
    return count;
}

std::string_view utf8::firstCharacters(std::string_view text, int count) {
    std::string_view rest = text;
    while (!rest.empty() && count-- > 0) takeCharacter(rest);
    return text.substr(0, text.size() - rest.size());
}

std::string_view utf8::firstBytes(std::string_view text, size_t count) {
    while (count > 0 && count < text.size() && U8_IS_TRAIL(text[count])) --count;
    return text.substr(0, count);
}
