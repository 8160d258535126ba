/*
 * Asks fontconfig which characters the fonts of the configuration under root cover, and returns
 * them all as one set.
 */
#include <fontconfig/fontconfig.h>

#include "texts.hpp"

std::set<char32_t> lettersOfFonts(const std::string& root) {
    FcConfig* config = FcConfigCreate();
    const std::string list = root + "/assets/fonts/fonts.conf";
    FcConfigParseAndLoad(config, reinterpret_cast<const FcChar8*>(list.c_str()), FcTrue);
    FcConfigBuildFonts(config);
    std::set<char32_t> letters;
    const FcFontSet* fonts = FcConfigGetFonts(config, FcSetSystem);
    for (int i = 0; fonts && i < fonts->nfont; ++i) {
        FcCharSet* own = nullptr;
        // The set belongs to the pattern and must not be freed here.
        if (FcPatternGetCharSet(fonts->fonts[i], FC_CHARSET, 0, &own) != FcResultMatch) continue;
        FcChar32 map[FC_CHARSET_MAP_SIZE], next;
        // Each page is a bitmap from a base: bit 65 of page 0x400 is 0x441.
        for (FcChar32 page = FcCharSetFirstPage(own, map, &next); page != FC_CHARSET_DONE;
             page = FcCharSetNextPage(own, map, &next))
            for (unsigned bit = 0; bit < 32 * FC_CHARSET_MAP_SIZE; ++bit)
                if (map[bit / 32] >> (bit % 32) & 1) letters.insert(page + bit);
    }
    FcConfigDestroy(config);
    return letters;
}
