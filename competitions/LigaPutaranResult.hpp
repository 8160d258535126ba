#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "competitions/MatchSchedule.hpp"

/// A league season that is over, and the archive of them: one for each competition, whichever team played.
class LigaPutaranResult {
public:
    int tim = 0, rank = 0;                     ///< the user's team, and where it ended
    std::string waktu;                         ///< date and hour of its end
    std::string data;                          ///< its weeks as a text
    std::vector<MatchSchedule> listSchedule;   ///< the same, read

    bool HasTrophy() const { return rank >= 1 && rank <= 3; }

    static constexpr const char* TABLE_LIGA_PUTARAN_RESULT = "TABLE_LIGA_PUTARAN_RESULT_";
    static constexpr const char *separator = "xMDPRschRPDMx", *DELIMITER_PUTARAN_RESULT = "x_DELIM_PUTR_RES_x";
    std::string ToStringData() const;
    void ToObject(std::string_view str);   ///< what is missing or no number is 0

    static std::string ArchiveKey(int gameId);   ///< under which the store has it
    static void AddNew(int gameId, int tim, int rank, std::string_view data);
    static std::vector<LigaPutaranResult> GetAll(int gameId);   ///< oldest first
};
