#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "content/ClassMatch.hpp"
#include "core/OrderedMap.hpp"

/// A trophy that a team has won, and the shelf of each competition and team in the store.
class ClassPiala {
public:
    int jagoan = -1;                                                 ///< the team
    std::string tanggal;                                             ///< day and time, as the player reads them
    int64_t waktu = 0;                                               ///< the same in ms since 1970
    std::vector<ClassMatchPtr> listMatch;                            ///< the way to it
    OrderedMap<int, std::vector<ClassMatchPtr>> mapMatchPutaran{};   ///< the same by round
    void ParseMatchPutaran();

    static constexpr const char *TABLE_PIALA = "TABLE_PIALA_", *DELIMITER_PIALA = "xKTRRTKx";
    static constexpr const char *DELIMITER_KOMPONEN = "xKCDKCKx", *DELIMITER_MATCH = "xMAMx";
    static std::string toString(const ClassPiala& piala);
    static std::optional<ClassPiala> toObject(std::string_view data);   ///< none when the text is damaged

    static std::vector<ClassPiala> listPialaAll;   ///< what was read last
    static void SavePiala(const ClassPiala& piala, int gameId, int kita);
    static std::vector<ClassPiala> ReadAll(int gameId, int jagoan);   ///< oldest first, without damaged ones
    static int ReadAll_Count(int gameId, int jagoan);                 ///< entries, whatever they hold
    static void SaveAll(const std::vector<ClassPiala>& listPiala, int gameId, int kita);   ///< for the last one's team
    static void ResetAll(int gameId, int jagoan);

    // ---- for the cloud save: the stored text as it is
    static std::string SavePialaToRemote(int gameId, int jagoan);
    /// A text without any trophy leaves those that are here.
    static void RestorePialaFromRemote(std::string_view data, int gameId, int jagoan);
};
