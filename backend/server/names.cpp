/*
 * Reduces a name to a key that look-alike names share. asSeen sends the text through lookedThrough
 * six times; each pass unites widths, drops signs that do not count, takes the skeleton of
 * look-alikes, makes it small and lets Path::name encode it, so the key can stand as one name in
 * the tree.
 */
#include "backend/server/names.hpp"

#include <unicode/locid.h>
#include <unicode/normalizer2.h>
#include <unicode/unistr.h>
#include <unicode/uspoof.h>

#include "engine/base/texts.hpp"

/// Nor do the signs count for which the game puts a "_" into nicknames: a blank looks much like that.
static bool isSeen(UChar32 sign) {
    return utf8::isSeen(char32_t(sign)) && icu::UnicodeString(u"_.#[]$/%").indexOf(sign) < 0;
}

static bool isBar(UChar32 sign) { return icu::UnicodeString(u"|¦│∣ǀ｜").indexOf(sign) >= 0; }

static std::string lookedThrough(std::string_view name) {
    UErrorCode problem = U_ZERO_ERROR;
    static const USpoofChecker* const lookAlikes = uspoof_open(&problem);
    const icu::Normalizer2* const widths = icu::Normalizer2::getNFKCInstance(problem);
    check(U_SUCCESS(problem), "the table of letters that look alike is missing");
    auto written = icu::UnicodeString::fromUTF8({name.data(), int32_t(name.size())});
    // Path::name writes "%" as "%25". Undone here, "50%25" loses just the sign further down;
    // otherwise the digits 25 would stay as part of the name.
    const auto whole = widths->normalize(written.findAndReplace(u"%25", u"%"), problem);   // as Path::name has it

    icu::UnicodeString seen, alike;
    for (int32_t at = 0; at < whole.length(); at = whole.moveIndex32(at, 1)) {
        const UChar32 sign = whole.char32At(at);
        // Bars before the first counted sign are skipped, so "|ann|rome" ends at the second bar,
        // not the first.
        if (isBar(sign) && !seen.isEmpty()) break;
        if (!isBar(sign) && isSeen(sign)) seen.append(sign);
    }
    uspoof_getSkeletonUnicodeString(lookAlikes, 0, seen, alike, &problem);
    check(U_SUCCESS(problem), "a name cannot be compared");
    // This has to follow the skeleton: the digit 0 becomes a great O there and a small o here, the
    // same as a typed o.
    alike.toLower(icu::Locale::getRoot());
    std::string out;
    alike.toUTF8String(out);
    return Path::name(out);
}

/// What a letter looks like may itself look like another one, when it is small.
std::string asSeen(std::string_view name) {
    std::string seen = lookedThrough(name);
    for (int pass = 0; pass < 5; ++pass) seen = lookedThrough(seen);
    return seen;
}

bool isBlankName(std::string_view name) { return asSeen(name) == asSeen(""); }

std::string inSmallLetters(std::string_view name) {
    std::string out;
    return icu::UnicodeString::fromUTF8({name.data(), int32_t(name.size())})
        .toLower(icu::Locale::getRoot())
        .toUTF8String(out);
}

std::string withoutBars(std::string_view words) {
    auto all = icu::UnicodeString::fromUTF8({words.data(), int32_t(words.size())});
    // Every bar in isBar's list is a single UTF-16 unit, so going unit by unit replaces it whole
    // and keeps the length.
    for (int32_t at = 0; at < all.length(); ++at)
        if (isBar(all[at])) all.setCharAt(at, ' ');
    std::string out;
    return all.toUTF8String(out);
}
