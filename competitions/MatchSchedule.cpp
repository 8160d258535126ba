/*
 * Keeps one league season in static members and turns it into text for the store and back. Load
 * either reads the stored season or has Generate draw one; after a match
 * UpdateLiga_ActiveWeekAfterMatch writes the result, opens the next week and saves. Saving goes to
 * the store under the current gameId and jagoan, so a season must be loaded or generated first.
 * The revision rises with changes, which lets a screen see that its rows are out of date.
 */
#include "competitions/MatchSchedule.hpp"

#include <algorithm>

#include "community/profiles/RankManager_Script.hpp"
#include "content/ClassMatch.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

// A stored text of up to 9 characters counts as no season. One real week is far longer: six
// separators of 7 characters and six numbers make at least 48.
constexpr size_t kLongestEmptySeason = 9, kWeekFields = 7;
constexpr int kSessionIdLength = 8;

std::vector<MatchSchedule> MatchSchedule::listSchedule;

// ---- as texts -------------------------------------------------------------------------------------------------------

std::string MatchSchedule::ToStringData() const {
    // The order of these numbers is the stored format, and ToObject reads them back in the same
    // order; waktu is the seventh field.
    const Utiliti::Ints numbers{timKita, timLawan, week, skorKita, skorLawan, status};
    return text(Utiliti::listToString(numbers, separator), separator, waktu);
}

void MatchSchedule::ToObject(std::string_view data) {
    auto fields = Utiliti::split(data, separator);
    // A short text is padded with empty fields and a long one cut to seven, so the reads below
    // stay within the list.
    fields.resize(kWeekFields);
    size_t next = 0;
    for (int* number : {&timKita, &timLawan, &week, &skorKita, &skorLawan, &status})
        *number = Utiliti::parseInt(fields[next++]);
    waktu = fields[next];
}

std::string MatchSchedule::ToStringPilihan() {
    Utiliti::Texts weeks;
    for (const MatchSchedule& one : listSchedule) weeks.push_back(one.ToStringData());
    return Utiliti::listToString(weeks, separator_pilihan);
}

std::vector<MatchSchedule> MatchSchedule::ToObjectPilihan(std::string_view data) {
    std::vector<MatchSchedule> weeks;
    for (const std::string& piece : Utiliti::split(data, separator_pilihan)) weeks.emplace_back().ToObject(piece);
    return weeks;
}

int MatchSchedule::LastOpenWeek(const std::vector<MatchSchedule>& weeks) {
    // An empty season and one without an open week both give 0, so a caller must still check that
    // week 0 exists. With weeks open, open, locked the result is 1.
    int last = std::max(int(weeks.size()) - 1, 0);
    while (last > 0 && weeks[last].status != kOpen) --last;
    return last;
}

bool MatchSchedule::checkIfScheduleEverUsed(std::string_view data) { return LastOpenWeek(ToObjectPilihan(data)) > 0; }

// ---- the current season ---------------------------------------------------------------------------------------------

void MatchSchedule::Load(int gameIdVal, int jagoanVal) {
    const std::string stored = store().getMatchSchedule(gameIdVal, jagoanVal, "");
    // Compared before gameId and jagoan are overwritten. Reading the same season again leaves
    // revision alone, so rows made for it remain valid.
    const bool sameLeague = gameId == gameIdVal && jagoan == jagoanVal;
    if (Utiliti::length(stored) > kLongestEmptySeason) {
        if (!sameLeague || stored != ToStringPilihan()) ++revision;
        gameId = gameIdVal, jagoan = jagoanVal;
        listSchedule = ToObjectPilihan(stored);
    } else {
        Generate(gameIdVal, jagoanVal);
        if (jagoan >= 0) Save();   // a draw that the player has seen stands
    }
    // Set here and in Reset only. A result that opens a further week does not move it until the
    // next Load.
    lastActiveIndex = LastOpenWeek(listSchedule);
}

void MatchSchedule::Generate(int gameIdVal, int jagoanVal) {
    RankManager_Script::instance->SaveSoccerPutaranLigaSession(gameIdVal, GlobalClass::getRandomId(kSessionIdLength));
    gameId = gameIdVal, jagoan = jagoanVal;
    // The teams of the new gameId, without the user's own. In a league of 4 this leaves 3 weeks,
    // numbered 0 to 2, in shuffled order, with only week 0 open.
    auto opponents = ClassTeam::getTeamArr(gameId).value_or(std::vector<int>());
    std::erase(opponents, jagoan);
    chance.shuffle(opponents);
    listSchedule.clear();
    for (const int opponent : opponents) {
        const int index = int(listSchedule.size());
        listSchedule.push_back({.timKita = jagoan,
                                .timLawan = opponent,
                                .week = index,
                                .status = index == 0 ? kOpen : kLocked,
                                .waktu = ""});
    }
    ++revision;
}

static void StoreSeason(std::string_view season) {
    store().setMatchSchedule(MatchSchedule::gameId, MatchSchedule::jagoan, season);
    ++MatchSchedule::revision;
}

void MatchSchedule::Save() { StoreSeason(ToStringPilihan()); }

void MatchSchedule::Reset() {
    // Only the stored text is replaced; listSchedule keeps its old weeks until the next Load.
    StoreSeason("");
    lastActiveIndex = 0;
}

MatchSchedule* MatchSchedule::WeekAt(int index) {
    return index >= 0 && index < int(listSchedule.size()) ? &listSchedule[index] : nullptr;
}

int MatchSchedule::PointsWonIn(int index) {
    const MatchSchedule* played = WeekAt(index);
    return played && played->HasResult() ? played->Points() : 0;
}

void MatchSchedule::UpdateLiga_ActiveWeekAfterMatch(const ClassMatch& match) {
    MatchSchedule* played = WeekAt(match.level);
    if (!played) return logLine("the season has no week ", match.level + 1, ": its result is not in the schedule");
    played->skorKita = match.skorKita, played->skorLawan = match.skorLawan;
    played->waktu = Utiliti::getTanggalJam();
    // Opens every week up to the one after the match: level 2 opens weeks 0 to 3. After the last
    // week WeekAt finds none, and nothing more is opened.
    for (int index = 0; index <= match.level + 1; ++index)
        if (MatchSchedule* reached = WeekAt(index)) reached->status = kOpen;
    Save();
}
