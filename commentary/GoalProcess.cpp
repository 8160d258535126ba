/*
 * Turns the two scorer logs of a match into one list of goals ordered by minute, and a count for
 * each team. The constructor does the work: it splits both logs, runs convertGoalItem for ours and
 * then theirs on the same allGoal, and sorts at the end. Both counts come from the size of that
 * growing list, so the two calls must keep their order.
 */
#include "commentary/GoalProcess.hpp"

#include <algorithm>

#include "core/GameCatalogue.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"

constexpr const char* kBetweenGoals = ";";

std::string ClassGoal::ToString() const { return text(teamVal, ' ', pemain, ' ', menit, ':', detik); }

GoalProcess::GoalProcess(std::string goalerKitaVal, std::string goalerLawanVal, std::string teamKita,
                         std::string teamLawan, std::string pertandinganVal, Names arrPemainKita, Names arrPemainLawan)
    : goalerKita(std::move(goalerKitaVal)),
      goalerLawan(std::move(goalerLawanVal)),
      goalerKitaArr(Utiliti::split(goalerKita, kBetweenGoals)),
      goalerLawanArr(Utiliti::split(goalerLawan, kBetweenGoals)),
      allTeam{std::move(teamKita), std::move(teamLawan)},
      pertandingan(std::move(pertandinganVal)),
      playerKita(std::move(arrPemainKita)),
      playerLawan(std::move(arrPemainLawan)),
      playerKitaOri(playerKita),
      playerLawanOri(playerLawan) {
    goalKita = int(convertGoalItem(allGoal, goalerKita, allTeam[0]).size());
    // The list already holds ours here: with 2 of ours and 1 of theirs its size is 3, and 3 - 2
    // leaves 1.
    goalLawan = int(convertGoalItem(allGoal, goalerLawan, allTeam[1]).size()) - goalKita;
    allGoal = sort(std::move(allGoal));
}

// place counts from 0 and must not be negative; place 11 in a roster of 11 gives "pemain nomor
// 12".
std::string GoalProcess::NameAt(const Names& roster, int place) {
    return place < std::ssize(roster) ? roster[size_t(place)] : text("pemain nomor ", place + 1);
}

GoalProcess::Goals& GoalProcess::convertGoalItem(Goals& allGoal, std::string_view goal, std::string_view team) {
    Goals goals;
    for (const std::string& entry : Utiliti::split(goal, kBetweenGoals)) {
        const auto parts = Utiliti::split(entry, ":");
        const int minute = parts.size() < 2 ? -1 : Utiliti::parseInt(parts[1]);
        // One bad entry drops the whole log, as nothing of it has reached allGoal yet.
        if (minute < 0) return allGoal;   // blank, or no log that a match has written
        goals.push_back(
            {.teamVal = std::string(team), .pemain = parts[0], .menit = minute, .millis = int64_t(minute) * 60});
    }
    allGoal.insert(allGoal.end(), goals.begin(), goals.end());
    return allGoal;
}

GoalProcess::Goals GoalProcess::sort(Goals goals) {
    // Ours were added first, so they precede theirs within the same minute.
    std::ranges::stable_sort(goals, {}, &ClassGoal::millis);
    return goals;
}

void GoalProcess::Debug(const Goals& goals) {
    for (const ClassGoal& goal : goals) MyLogger::Log(goal.ToString());
}

void GoalProcess::setSoccerProp(int level) {
    timKita = "Sorvak Bandung";
    if (level != 0) return;
    timLawan = TournamentCampaign::arrNamaTim[0];
    stadionKita = "Stadion Gelora Parahyangan";
    stadionLawan = TournamentCampaign::arrStadion[0];
    arrStadion = {stadionKita, stadionLawan};
}
