#pragma once
#include <array>
#include <string>
#include <string_view>

class GoalProcess;

/// Writes the newspaper's headline and story of a match into its record, in Indonesian.
class GoalGenerator {
public:
    // ---- GoalGenerator_Headline.cpp
    static void generateJudul(GoalProcess& match);   ///< forms take turns, by a counter in the store
    static inline int judulImbangIterator2 = 0;      ///< the turn among those for a 0-0; 0: not yet drawn

    // ---- GoalGenerator_Story.cpp
    static void generateNarasi(GoalProcess& match);
    static std::string getTeamLawanName(const std::array<std::string, 2>& allTeam,
                                        std::string_view team);   ///< the other one
    static std::string getNamaPemainOther(const GoalProcess& match,
                                          std::string_view team);   ///< any of its outfield men
};
