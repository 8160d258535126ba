#pragma once
#include <array>
#include <string>
#include <string_view>

/// The game's texts in the player's language.
///
///     Bahasa::Translate("SELECT_TEAM")     the caller fills the places {0} to {3}
class Bahasa {
public:
    static constexpr int BAHASA_INDONESIA = 0, BAHASA_INGGRIS = 1, BAHASA_SPANISH = 2, BAHASA_PORTUGUESE = 3,
                         BAHASA_JAPAN = 4, BAHASA_CHINESE = 5, BAHASA_INDIA = 6, BAHASA_RUSIA = 7, BAHASA_GERMANY = 8,
                         BAHASA_FRANCE = 9, BAHASA_KOREA = 10, BAHASA_ARABIC = 11, BAHASA_TURKI = 12, BAHASA_JAWA = 13,
                         BAHASA_SUNDA = 14, BAHASA_BETAWI = 15, BAHASA_MADURA = 16, BAHASA_MINANG = 17,
                         BAHASA_THAI = 18, BAHASA_FILIPINA = 19, BAHASA_BELANDA = 20, BAHASA_BENGALI = 21,
                         BAHASA_ITALIA = 22, BAHASA_MALAYSIA = 23, BAHASA_VIETNAM = 24;
    static constexpr size_t kLanguages = 25;

    /// Of this run. Every start begins in English and asks.
    static inline int selectedBahasa = BAHASA_INGGRIS;

    /// The text of a key, with or without "KEY_" in front: in the chosen language, in English, or made of the key.
    static std::string Translate(std::string_view key);

    /// The language that profile and cloud save know: a preference of this device. It does not change the texts.
    static void SetBahasa(int bahasa);
    static int GetBahasa(int beforeTheFirst = 0);
    static std::string GetBahasaName(int bhs);   ///< as the game labels it; "-" for none
    static constexpr const char* BAHASA = "BAHASA_";

    // ---- by id
    using Names = std::array<std::string, kLanguages>;
    static const Names arrLangLabel;   ///< the same in every language
    static const Names arrLangFile;
    static const Names codes;        ///< "en", "ar": for letter forms and reading order
    static const Names ownNames;     ///< what its speakers call it
    static const Names goalShouts;   ///< what they shout when a goal falls
};
