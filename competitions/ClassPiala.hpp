#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "content/ClassMatch.hpp"

/// A trophy that a team has won.
class ClassPiala {
public:
    int jagoan = -1;                        ///< the team
    std::string tanggal;                    ///< day and time, as the player reads them
    int64_t waktu = 0;                      ///< the same in ms since 1970
    std::vector<ClassMatchPtr> listMatch;   ///< the way to it

    static void SavePiala(const ClassPiala& /*piala*/, int /*gameId*/, int /*team*/) {}
    static std::vector<ClassPiala> ReadAll(int /*gameId*/, int /*team*/) { return {}; }
    static int ReadAll_Count(int gameId, int team);   ///< 0 when none
};
