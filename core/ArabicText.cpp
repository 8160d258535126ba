/*
 * Walks UTF-8 text one code point at a time, drops short vowel marks, turns digits and the commas
 * between them into Arabic ones and copies the rest. Two flags carried along the text protect
 * digits in places such as {0} and in key names such as F1.
 */
#include "core/ArabicText.hpp"

#include <unicode/utf8.h>

static bool IsDigitAt(std::string_view text, size_t at) {
    return at < text.size() && text[at] >= '0' && text[at] <= '9';
}
static bool IsVowelMark(UChar32 c) { return (c >= 0x064B && c <= 0x0652) || c == 0x0670; }

std::string ShapeArabic(std::string_view text) {
    std::string out;
    bool place = false, inKey = false;   // "{0}"; "F1" is what the keyboard has printed on it
    const auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
    for (int32_t at = 0, end = int32_t(text.size()); at < end;) {
        const int32_t begin = at;
        UChar32 c;
        U8_NEXT(bytes, at, end, c);
        if (c == '{') place = true;
        if (c == '}') place = false;
        const bool digit = c >= '0' && c <= '9';
        // Digits right after a capital A to Z belong to it: "F12" stays whole, while in "F 12" the
        // space ends the key and 12 is converted.
        inKey = (c >= 'A' && c <= 'Z') || (inKey && digit);
        // The digit is the low part of the second byte: '7' becomes D9 A7.
        if (digit && !place && !inKey) out += {char(0xD9), char(0xA0 + c - '0')};   // U+0660 and on
        else if (c == ',' && IsDigitAt(text, size_t(begin) - 1) && IsDigitAt(text, size_t(at))) out += "\u066C";
        else if (!IsVowelMark(c)) out += text.substr(size_t(begin), size_t(at - begin));
    }
    return out;
}
