/*
 * Counts, cuts and tidies UTF-8 texts. The loops over UTF-8 characters go through takeCharacter(),
 * which shortens the text from the front by at least one byte, so they end on broken input, too.
 * visible() and letters() need letters as readers see them: they turn the text into UTF-16 and let
 * ICU find where each one ends.
 */
#include "engine/base/texts.hpp"

#include <unicode/brkiter.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <memory>

#include "engine/base/log.hpp"

std::vector<std::string> splitAt(std::string_view text, std::string_view divider) {
    // find() meets an empty divider at place 0 each time, so the loop below would never get on.
    check(!divider.empty(), "a text cannot be split at nothing");
    std::vector<std::string> parts;
    for (size_t end; (end = text.find(divider)) != text.npos; text.remove_prefix(end + divider.size()))
        parts.emplace_back(text.substr(0, end));
    // What follows the last divider is a part as well: "a,,b" at "," gives "a", "" and "b", and an
    // empty text gives one empty part.
    parts.emplace_back(text);
    return parts;
}

/// Takes the first character off a text that is not empty. Where there is none: one byte, and the answer is negative.
static UChar32 takeCharacter(std::string_view& text) {
    size_t size = 0;
    UChar32 character;
    U8_NEXT(text.data(), size, text.size(), character);
    // U8_NEXT may have passed several bytes of a broken character. Going on by just one gives each
    // such byte its own replacement sign in mended().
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
        // A control character stays only if `kept` contains it: with "\n\t" a line break passes,
        // and an escape sign becomes a blank.
        const bool isControl = sign >= 0 && u_iscntrl(sign) && kept.find(bytes) == kept.npos;
        const bool isAccent = sign >= 0 && (U_GET_GC_MASK(sign) & (U_GC_MN_MASK | U_GC_ME_MASK));
        // A joiner does not show: what follows it still stands on the same letter.
        if (sign < 0 || u_charType(sign) != U_FORMAT_CHAR) accents = isAccent ? accents + 1 : 0;
        // From the fourth on, accents are dropped; the count starts again at the next sign that is
        // neither an accent nor a format character.
        if (accents > kMostAccents) continue;
        out += sign < 0 ? "\uFFFD" : isControl ? " " : bytes;
    }
    return out;
}

bool utf8::isSeen(char32_t sign) {
    constexpr char32_t kBlankBraille = 0x2800, kBlankNotehead = 0x1D159;   // by their names they are symbols
    const auto character = UChar32(sign);
    // Private use characters and some fillers count as graphic for ICU, so they have to be ruled
    // out on their own.
    return u_isgraph(character) && u_charType(character) != U_PRIVATE_USE_CHAR && sign != kBlankBraille &&
           sign != kBlankNotehead && !u_hasBinaryProperty(character, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

bool utf8::showsAnything(std::string_view text) {
    while (!text.empty())
        if (const UChar32 sign = takeCharacter(text); sign < 0 || isSeen(char32_t(sign))) return true;
    return false;
}

/// Persian ends a letter's curve with a joiner in the midst of a word, and Indian scripts choose by one how a consonant
/// hangs on the next. Elsewhere it changes nothing.
static bool isJoiner(UChar32 sign, UChar32 before, UChar32 after) {
    constexpr UChar32 kNonJoiner = 0x200C, kJoiner = 0x200D;
    constexpr uint8_t kVirama = 9;
    const auto isCurved = [](UChar32 letter) {
        return u_getIntPropertyValue(letter, UCHAR_JOINING_TYPE) != U_JT_NON_JOINING;
    };
    if ((sign != kNonJoiner && sign != kJoiner) || !utf8::isSeen(char32_t(after))) return false;
    return u_getCombiningClass(before) == kVirama || u_getCombiningClass(after) == kVirama ||
           (isCurved(before) && isCurved(after));
}

/// Finds where the letters of a text end.
static std::unique_ptr<icu::BreakIterator> lettersOf(const icu::UnicodeString& text) {
    UErrorCode problem = U_ZERO_ERROR;
    std::unique_ptr<icu::BreakIterator> ends(
        icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), problem));
    check(U_SUCCESS(problem), "the rules for where letters end are missing");
    // The iterator reads the string in place: it has to outlive the iterator and stay unchanged.
    ends->setText(text);
    return ends;
}

static icu::UnicodeString unicode(std::string_view text) {
    return icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())});
}

std::string utf8::visible(std::string_view text) {
    const icu::UnicodeString typed = unicode(text);
    icu::UnicodeString seen;
    const auto ends = lettersOf(typed);
    for (int32_t from = 0, to; (to = ends->next()) != icu::BreakIterator::DONE; from = to) {
        const icu::UnicodeString letter(typed, from, to - from);
        // Emoji are taken whole: sign by sign, the loop below would drop the variation selectors
        // in them, which isSeen() turns down.
        if (u_stringHasBinaryProperty(letter.getBuffer(), letter.length(), UCHAR_RGI_EMOJI)) {
            seen += letter;
            continue;
        }
        for (int32_t at = from; at < to; at = typed.moveIndex32(at, 1)) {
            // `before` is the last sign kept, not the last one typed, so dropped signs do not part
            // a joiner from its letter. Past the ends ICU gives U+FFFF, which is not seen.
            const UChar32 sign = typed.char32At(at), before = seen.char32At(seen.length() - 1),
                          after = typed.char32At(typed.moveIndex32(at, 1));
            if (isSeen(char32_t(sign)) || isJoiner(sign, before, after)) seen += sign;
            else if (u_isUWhiteSpace(sign)) seen += u' ';
        }
    }
    std::string out;
    seen.toUTF8String(out);
    // With the whole text as `kept`, no control character is replaced and only the accents are
    // thinned out.
    return printable(out, out);   // without piles of accents
}

size_t utf8::letters(std::string_view text) {
    const icu::UnicodeString all = unicode(text);
    size_t count = 0;
    for (const auto ends = lettersOf(all); ends->next() != icu::BreakIterator::DONE;) ++count;
    return count;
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

// A count of 0 or less gives an empty text, one beyond the end the whole text.
std::string_view utf8::firstCharacters(std::string_view text, int count) {
    std::string_view rest = text;
    while (!rest.empty() && count-- > 0) takeCharacter(rest);
    return text.substr(0, text.size() - rest.size());
}

// Steps back while the cut would fall inside a character: "aé" has 3 bytes, so a count of 2 goes
// back to 1 and gives "a".
std::string_view utf8::firstBytes(std::string_view text, size_t count) {
    while (count > 0 && count < text.size() && U8_IS_TRAIL(text[count])) --count;
    return text.substr(0, count);
}
