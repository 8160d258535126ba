#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "content/ClassMatch.hpp"
#include "core/GlobalClass.hpp"

/// How far the player's teams have come in each competition, and the matches on the way: a trophy or a new start clears
/// them.
/// The opponent counts only in duels, the round only in the world cup: -1 stands for what does not matter.
class ClassHistori {
public:
    static constexpr const char *ACTIVE_LEVEL = "ACTIVE_LEVEL_", *ACTIVE_PUTARAN = "ACTIVE_PUTARAN_";
    static constexpr const char *TABLE_HISTORY_MATCH = "TABLE_HISTORY_MATCH_", *DELIMITER_MATCH = "xCSCHHCSCx";

    static int GetActiveLevel(int gameId, int team) { return store().getDataInt(LevelKey(gameId, team), 0); }
    static void SetActiveLevel(int gameId, int team, int level) { store().saveDataInt(LevelKey(gameId, team), level); }
    static int GetActivePutaran(int gameId, int team) { return store().getDataInt(RoundKey(gameId, team), 0); }
    static void SetActivePutaran(int gameId, int team, int putaran) {
        store().saveDataInt(RoundKey(gameId, team), putaran);
    }

    static void SaveHistory(int gameId, int timKitaId, const ClassMatch& match, int putaran);
    /// Oldest first, without the records that cannot be read.
    static std::vector<ClassMatchPtr> ReadHistory(int gameId, int timKitaId, int timLawanId, int putaran);
    /// By level; the last record of a level wins.
    static std::map<int, ClassMatchPtr> ReadHistoryAsMap(int gameId, int timKitaId, int timLawanId, int putaran);
    static void ResetHistory(int gameId, int timKitaId, int timLawanId, int putaran);
    /// Removes the entries at these places of the list, both ends included.
    static void TruncateTurnamenHistory(int gameId, int timKitaId, int putaran, int from, int to);

    // ---- for the cloud save: the stored text as it is
    static std::string SaveHistoryToRemote(int gameId, int timKitaId, int timLawanId, int putaran);
    /// Only a longer text replaces the one here.
    static void RestoreHistoryFromRemote(std::string_view data, int gameId, int timKitaId, int timLawanId, int putaran);

    static std::string GetKey(int timKita, int timLawan);   ///< "3-7", in either order
    static std::string GetKey(const ClassMatch& match) { return GetKey(match.kita->id, match.lawan->id); }

private:
    static std::string LevelKey(int gameId, int team) { return text(ACTIVE_LEVEL, gameId, "_", team); }
    static std::string RoundKey(int gameId, int team) { return text(ACTIVE_PUTARAN, gameId, "_", team); }
    static std::string HistoryKey(int gameId, int team, int opponent, int round);
};
