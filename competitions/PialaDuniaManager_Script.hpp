#pragma once
#include <string>

#include "engine/core.hpp"

class ClassMatch;

/// World-cup campaigns.
class PialaDuniaManager_Script : public Component {
public:
    static inline Instance<PialaDuniaManager_Script> instance;
    /// Two qualifying rounds, the group of the best 32, the knock-out.
    static constexpr int PUTARAN_1 = 0, PUTARAN_2 = 1, PUTARAN_32 = 2, PUTARAN_16 = 3;
    static constexpr int LEVEL_FINAL = 3;   ///< of the knock-out
    int MINIMUM_POIN = 7;                   ///< points that pass the round being played

    static std::string GetInfoCapaian(int gameId);   ///< "team | round | Match 1"
    static std::string GetNamaPutaran(int putaran);
    /// Matches of a group round; -1 for the knock-out.
    int GetMaximumMatchScheduleKualifikasi(int putaran) const {
        return putaran == PUTARAN_1 ? 5 : putaran == PUTARAN_2 ? 6 : putaran == PUTARAN_32 ? 4 : -1;
    }
    int HitungKualifikasiPoint() const { return 0; }   ///< won so far in the round being played
    void Load() {}                                     ///< the current campaign, into its screen
    void SaveStrukturAfterMatch(const ClassMatch& /*match*/) {}

    void Klik_Play_Test() {}   ///< for developers
    void Test_Reload() {}
};
