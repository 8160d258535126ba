#include "backend/server/names.hpp"

#include <unicode/locid.h>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/uspoof.h>

#include "engine/base/texts.hpp"

static bool isSeen(UChar32 sign) {
    constexpr UChar32 kBlankBraille = 0x2800, kBlankNotehead = 0x1D159;   // by their names they are symbols
    return u_isgraph(sign) && u_charType(sign) != U_PRIVATE_USE_CHAR && sign != kBlankBraille &&
           sign != kBlankNotehead && !u_hasBinaryProperty(sign, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

std::string asSeen(std::string_view name) {
    UErrorCode problem = U_ZERO_ERROR;
    static const USpoofChecker* const lookAlikes = uspoof_open(&problem);
    const icu::Normalizer2* const widths = icu::Normalizer2::getNFKCInstance(problem);
    check(U_SUCCESS(problem), "the table of letters that look alike is missing");
    auto written = icu::UnicodeString::fromUTF8({name.data(), int32_t(name.size())});
    const auto whole = widths->normalize(written.findAndReplace(u"%25", u"%"), problem);   // as Path::name has it

    icu::UnicodeString seen, alike;
    for (int32_t at = 0; at < whole.length(); at = whole.moveIndex32(at, 1)) {
        const UChar32 sign = whole.char32At(at);
        const bool isBar = icu::UnicodeString(u"|¦│∣ǀ").indexOf(sign) >= 0;
        if (isBar && !seen.isEmpty()) break;
        if (!isBar && isSeen(sign)) seen.append(sign);
    }
    for (int pass = 0; pass < 4; ++pass) {   // a small letter may look like others than the great one; three do
        uspoof_getSkeletonUnicodeString(lookAlikes, 0, seen, alike, &problem);
        check(U_SUCCESS(problem), "a name cannot be compared");
        seen = alike.toLower(icu::Locale::getRoot());
    }
    for (int32_t at = 0; at < alike.length(); ++at)   // as the game has them in a nickname's place
        if (icu::UnicodeString(u".#[]$/%").indexOf(alike[at]) >= 0) alike.setCharAt(at, u'_');
    std::string out;
    alike.toUTF8String(out);
    return Path::name(out);
}

std::string inSmallLetters(std::string_view name) {
    std::string out;
    return icu::UnicodeString::fromUTF8({name.data(), int32_t(name.size())})
        .toLower(icu::Locale::getRoot())
        .toUTF8String(out);
}
