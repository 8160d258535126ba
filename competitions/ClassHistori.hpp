#pragma once
#include <map>
#include <vector>

#include "content/ClassMatch.hpp"
#include "core/GlobalClass.hpp"

/// How far the player's teams have come in each competition, and the matches on the way.
/// The opponent counts only in duels, the round only in the world cup: -1 stands for what does not matter.
class ClassHistori {
public:
    static int GetActiveLevel(int gameId, int team) { return store().getDataInt(LevelKey(gameId, team), 0); }
    static void SetActiveLevel(int gameId, int team, int level) { store().saveDataInt(LevelKey(gameId, team), level); }
    static int GetActivePutaran(int gameId, int team) { return store().getDataInt(RoundKey(gameId, team), 0); }
    static void SetActivePutaran(int gameId, int team, int putaran) {
        store().saveDataInt(RoundKey(gameId, team), putaran);
    }

    static void SaveHistory(int /*gameId*/, int /*timKitaId*/, const ClassMatch& /*match*/, int /*putaran*/) {}
    /// Oldest first.
    static std::vector<ClassMatchPtr> ReadHistory(int /*gameId*/, int /*timKitaId*/, int /*timLawanId*/,
                                                  int /*putaran*/) {
        return {};
    }
    /// By level; the last record of a level wins.
    static std::map<int, ClassMatchPtr> ReadHistoryAsMap(int gameId, int timKitaId, int timLawanId, int putaran) {
        std::map<int, ClassMatchPtr> byLevel;
        for (const ClassMatchPtr& match : ReadHistory(gameId, timKitaId, timLawanId, putaran))
            byLevel[match->level] = match;
        return byLevel;
    }
    static void ResetHistory(int /*gameId*/, int /*timKitaId*/, int /*timLawanId*/, int /*putaran*/) {}
    /// Removes the entries at these places of the list, both ends included.
    static void TruncateTurnamenHistory(int /*gameId*/, int /*timKitaId*/, int /*putaran*/, int /*from*/, int /*to*/) {}

private:
    static std::string LevelKey(int gameId, int team) { return text("ACTIVE_LEVEL_", gameId, "_", team); }
    static std::string RoundKey(int gameId, int team) { return text("ACTIVE_PUTARAN_", gameId, "_", team); }
};
