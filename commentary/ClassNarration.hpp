#pragma once
#include <string>
#include <string_view>

class GoalProcess;

/// Tells the play of a match apart from its goals: an opening line, three to six chances at even steps, an end line.
class ClassNarration {
public:
    static void generateNarration(GoalProcess& match);   ///< into its scenario lists
    static inline int lastPemainKita = 0,
                      lastPemainLawan = 0;   ///< the outfield man named last: "another one" avoids him
};

/// A sentence for a goal after the first. strNamaPemainOther: a man of strTeamLawan, the team that concedes it.
class ClassNarrationGoal {
public:
    /// The team of the goal before has scored again.
    static std::string GetGoalTambahan(std::string_view strTeam, std::string_view strTeamLawan,
                                       std::string_view strNamaPemain, std::string_view strNamaPemainOther, int menit);
    /// The other team has replied.
    static std::string GetGoalGantian(std::string_view strTeam, std::string_view strTeamLawan,
                                      std::string_view strNamaPemain, std::string_view strNamaPemainOther, int menit);
};
