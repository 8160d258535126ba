#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "content/ClassMatch.hpp"
#include "core/OrderedMap.hpp"

class Widget;

/// A week of the game's first league. A pairing is two team ids: "3-7".
class ClassLigaWeek {
public:
    using Pairings = std::vector<std::string>;
    int timLawan = 0;
    Pairings listOtherVersus, listKitaVersus;   ///< all matches of the week; the user's alone
    int status = 0;
    static constexpr int STATUS_LOSE = 1, STATUS_DRAW = 2, STATUS_WIN = 3;
    ClassMatchPtr match;   ///< once it is played

    static constexpr const char* SEPARATOR_WEEK_COMPONENT = "xWkx";
    static std::string toString(const ClassLigaWeek& obj);
    static std::optional<ClassLigaWeek> toObject(std::string_view weekStr);   ///< none when the text is damaged
};

/// A row of that league's table.
struct ClassLigaJadwal_Script {
    Ref<Widget> no, nickname, asal, jagoan, skorMatch, skorWin, skorDraw, skorGM, skorGK, skorPoints;
};

/// The game's first league, with keys of its own, which no screen starts.
class ClassLiga {
public:
    using Pairings = ClassLigaWeek::Pairings;
    static inline int selectedWeek = 0;
    static inline std::vector<ClassLigaWeek> listLigaWeek;
    /// Each pairing with its return match: all, the user's home matches, the rest; then their keys.
    static inline OrderedMap<std::string, std::string> mapKombinasi, mapKombinasiKita, mapKombinasiOther;
    static inline Pairings listKombinasi, listKombinasiKita, listKombinasiOther;

    static void GenerateStrukturLiga(int timKitaVal);   ///< unless one is stored
    static void GenerateCombinatoric(int timKita);
    static Pairings GetKombinasiOtherPerWeek(const Pairings& others, int week, int itemPerWeek);
    static Pairings RefineListWeek(const Pairings& listOfWeek);   ///< a team's second match in a row goes to the end
    static std::string getStadion(int timKita, int timLawan);     ///< of either, by chance

    static constexpr const char *LIGA_STRUKTUR = "LIGA_STRUKTUR_", *DELIMITER_STRUKTUR = "xCDx",
                                *DELIMITER_TIM = "xCTx";
    static void SaveStrukturLiga(int jagoan), ResetStrukturLiga(int jagoan);
    static void ReadStrukturLigaJadwal(int selectedTeamJagoan);
};
