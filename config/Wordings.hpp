#pragma once
#include <cstdint>
#include <string>
#include <string_view>

/// Dances, settings, countries: the game's tables name them in English or Indonesian, and those words are stored, sent
/// and compared. Here they become what the player reads.
class Wordings {
public:
    /// "Super Dance 2" is the text GIVEN_SUPER_DANCE_N of the language files, with the number for {0}. Also parts
    /// between dividers are looked up ("World Duel | 3 Poin"), and countries and dates are known. All else stays as it
    /// is.
    static std::string Shown(std::string_view given);
    static std::string Capitals(std::string_view words);       ///< of his language: a Turkish "i" keeps its dot
    static std::string Language(int id);                       ///< as its speakers call it; "-" for none
    static std::string CodeOfCountry(std::string_view team);   ///< "ID" for "INDONESIA"; empty for a club
    /// A moment in local time, as the language writes it.
    static std::string Date(int64_t ms);
};
