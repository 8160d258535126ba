#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "content/ClassTeam.hpp"

class ClassMatch;
using ClassMatchPtr = std::shared_ptr<ClassMatch>;

/// One played match, as rank points, history, league weeks and trophies get it.
class ClassMatch {
public:
    ClassTeamPtr kita, lawan;
    int level = 0;   ///< the match within the competition
    int skorKita = 0, skorLawan = 0;
    int possKita = 0, possLawan = 0;         ///< possession in percent, together 100
    int tolvashKita = 0, tolvashLawan = 0;   ///< power shots
    std::string news;
    std::string goalerKita, goalerLawan;   ///< "Slamet : 12;Heru : 80"
    std::string stadion;
    std::string tanggal;   ///< end of the match: 05/03/2024 14:07:09
    int putaran = 0;       ///< round
    int kandang = 0;       ///< 0: the user's team at home, 1: the opponent

    // ---- as a text: sixteen fields; older ones have fourteen
    static constexpr const char* DELIMITER_KOMPONEN = "xCDKCx";
    static std::string toString(const ClassMatch& duel);
    /// None when the text is damaged or names a team that is not loaded.
    static ClassMatchPtr toObject(std::string_view data);
    static std::string toStringDebug(const ClassMatch& duel);

    static constexpr const char* MATCH_STATUS[] = {"BELUM TANDING", "KALAH", "DRAW", "MENANG"};
};
