#pragma once
#include <functional>
#include <string>
#include <vector>

#include "tests/matches/ContestNotes.hpp"
#include "tests/matches/DuelNotes.hpp"
#include "tests/matches/OwnProcess.hpp"

/// How a match is set up.
struct MatchSetting {
    std::string user = "average";
    int firstWeek = 0, lastWeek = 0;   ///< of the league, drawn by the seed; 0: two teams of one level
    int squadLevel = -1;               ///< of each of the user's men, 0 to 5; -1: as the game deals them

    int WeekFor(uint64_t seed) const { return firstWeek + int(seed % uint64_t(lastWeek - firstWeek + 1)); }
    void ReadWeeks(std::string_view value);   ///< "11" or "9-11"
};

/// As lists: [are, of] for shares, and all values for times.
OwnProcess::Result AsJson(const ContestFigures& figures, const DuelFigures& duels);

/// What many matches have in common: results, shares summed up, medians. For a person to read.
std::string Summary(const std::vector<OwnProcess::Result>& matches);

/// Is every plan to be beaten, does skill pay, and do the men move like men? Plays all the settings that tell, and
/// prints a line each, then the figures of the men and of the ball.
void PrintContest(const std::function<std::vector<OwnProcess::Result>(const MatchSetting&)>& play);

/// As many habits, drawn by lot. A line each, to be played again by `--user "that line"`.
void PrintInvented(int habits, MatchSetting setting, uint64_t seed,
                   const std::function<std::vector<OwnProcess::Result>(const MatchSetting&)>& play);
