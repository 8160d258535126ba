/*
 * Decides which competition the user goes on with, describes the next match in it and opens it.
 * NoteCompetition and NoteTeams store what was played last; Competition and FillTeams read it back
 * and fall back on the favourite team. NextMatch only reads, while Open changes the match context
 * or the stored team and then clicks the competition. HasOpened tells, once, that an opening was
 * asked for from here.
 */
#include "competitions/OnFromHere.hpp"

#include <algorithm>
#include <utility>

#include "competitions/ClassHistori.hpp"
#include "competitions/ClassTurnamen.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/MatchSchedule.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "config/Wordings.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "content/TeamList.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"

namespace {
constexpr const char *kLastCompetition = "LAST_COMPETITION_", *kLastTeams = "LAST_TEAMS_";

// Takes the first match in the order of listMatch and considers only competitions that are active
// and have isLoadContent set. The result is empty when none fits, so callers test it.
Ref<BundleMatch> FirstThat(const auto& fits) {
    const auto& all = BundleManager_Script::instance->listMatch;
    const auto found = std::ranges::find_if(all, [&](const auto& competition) {
        return competition->isLoadContent && competition->object().activeSelf() && fits(*competition);
    });
    return found == all.end() ? Ref<BundleMatch>() : *found;
}

bool IsLeague(const BundleMatch& competition) { return competition.GetTipe() == GlobalClass::SOCCER_TIPE_LIGA; }
bool TakesBothTeams(const BundleMatch& competition) {
    return competition.GetTipe() == GlobalClass::SOCCER_TIPE_CLASICO;
}

/// Another team of a league or cup in which this one plays; -1 when there is none.
int OpponentFor(int team) {
    const auto own = FirstThat([&](BundleMatch& one) { return !TakesBothTeams(one) && one.isContainsTeam(team); });
    if (!own) return -1;
    // The first suitable team in the competition's own order, so the same team gets the same
    // opponent as long as that list and the teams shown stay the same.
    const auto other = std::ranges::find_if(own->arrTeam, [&](int one) { return one != team && TeamList::Shows(one); });
    return other == own->arrTeam.end() ? -1 : *other;
}

bool isOpening = false;   // PLAY has asked for a competition, which may still have to load

std::string NameOf(const ClassTeam& team) { return Wordings::Shown(Utiliti::ToTitleCase(team.getNamaTim())); }

/// "World Cup 2022" and below it "Qualification Round 2" or "Round of 16"; "Asia Cup" and "Semi-final".
std::string NextRoundOf(const BundleMatch& cup, int team) {
    using WorldCup = PialaDuniaManager_Script;
    const bool isTournament = cup.GetTipe() == GlobalClass::SOCCER_TIPE_TURNAMEN;
    const int level = ClassHistori::GetActiveLevel(cup.id, team);
    // The stored round counts only when it is past the round in which this cup starts.
    const int round = std::max(ClassHistori::GetActivePutaran(cup.id, team), cup.putaran_start);
    return text(Wordings::Shown(cup.Name()), "\n",
                isTournament                   ? ClassTurnamen::GetLevelName(level)
                : round > WorldCup::PUTARAN_32 ? WorldCup::KnockOutName(level)
                                               : WorldCup::GetNamaPutaran(round));
}

/// "Week 8: Singapore" and below it "8 points to gold"
std::string NextWeekOf(const BundleMatch& league, int team) {
    // Parsed into a list of its own, so the season held by MatchSchedule is not replaced by a mere
    // look at the next week.
    const auto season = MatchSchedule::ToObjectPilihan(store().getMatchSchedule(league.id, team, ""));
    const int next = MatchSchedule::LastOpenWeek(season);
    // LastOpenWeek gives 0 for an empty season too, hence the test of the size. If the last open
    // week already has a result there is no next match, and the text is empty.
    if (next >= int(season.size()) || season[size_t(next)].HasResult()) return {};
    const ClassTeamPtr opponent = ClassTeam::Registered(season[size_t(next)].timLawan);
    if (!opponent) return {};
    const std::string week = Ui::translated("UI_HOME_NEXT", {text(next + 1), NameOf(*opponent)});
    // The weeks left include the next one: in a season of 10 with next at 7, the text says week 8
    // and 3 weeks remain.
    const std::string outlook = MatchManager_Script::instance->Outlook(
        int(league.listTim.size()), MatchManager_Script::GetLigaScore(league.id, team), int(season.size()) - next);
    return text(week, outlook.empty() ? "" : "\n", outlook);
}
}   // namespace

void OnFromHere::NoteCompetition() { store().saveDataInt(kLastCompetition, ClassRuntime::instance->gameId); }

void OnFromHere::NoteTeams() {
    const auto& match = *ClassRuntime::instance;
    // The user's team comes first, as in "12;7"; FillTeams relies on this order.
    store().saveData(kLastTeams, text(match.teamKitaId, ";", match.teamLawanId));
}

Ref<BundleMatch> OnFromHere::Competition() {
    // From the strongest claim to the weakest: the competition played last, a league with the
    // favourite team, a league or cup with it, the first league, and at last whatever is
    // available.
    const int last = store().getDataInt(kLastCompetition, -1), favourite = store().getTimJagoanHome(-1);
    if (const auto played = FirstThat([&](const BundleMatch& one) { return one.id == last; })) return played;
    if (const auto own = FirstThat([&](BundleMatch& one) { return IsLeague(one) && one.isContainsTeam(favourite); }))
        return own;
    if (const auto own =
            FirstThat([&](BundleMatch& one) { return !TakesBothTeams(one) && one.isContainsTeam(favourite); }))
        return own;
    const auto league = FirstThat(IsLeague);
    return league ? league : FirstThat([](const BundleMatch&) { return true; });
}

std::string OnFromHere::NextMatch() {
    const auto competition = Competition();
    if (!competition) return {};
    if (TakesBothTeams(*competition)) return competition->Name();
    const int id = store().getTimJagoan(competition->id, -1);
    const ClassTeamPtr team = ClassTeam::Registered(id);
    // Without a team a league has nothing to tell, while a cup can still show its name.
    if (!team) return IsLeague(*competition) ? "" : competition->Name();
    const std::string next = IsLeague(*competition) ? NextWeekOf(*competition, id) : NextRoundOf(*competition, id);
    // The team is named only when it is not the favourite of the home screen, where the user would
    // otherwise take the match for the favourite's.
    return next.empty() || id == store().getTimJagoanHome(-1) ? next : text(NameOf(*team), "\u00A0· ", next);
}

void OnFromHere::Open() {
    const auto competition = Competition();
    if (!competition) return;
    const int favourite = store().getTimJagoanHome(-1);
    if (TakesBothTeams(*competition)) {
        ClassRuntime& match = *ClassRuntime::instance;
        // FillTeams fills only the sides that are empty, so both must be cleared before it.
        match.ResetTimKita(), match.ResetTimLawan();   // he may have looked at others since
        FillTeams();
    } else if (store().getTimJagoan(competition->id, -1) == -1 && competition->isContainsTeam(favourite))
        store().setTimJagoan(competition->id, favourite);   // he has chosen once
    // Set before Klik, so that a competition which opens within that call already finds it true.
    // Afterwards it stays true only while the competition is still loading.
    isOpening = true;
    competition->Klik();
    isOpening = competition->isOnLoadingAndOpenImmediately;   // else it has opened, or a mission comes first
}

// Reading it also clears it, so one press on play is answered with true at most once.
bool OnFromHere::HasOpened() { return std::exchange(isOpening, false); }

void OnFromHere::FillTeams() {
    auto& match = *ClassRuntime::instance;
    // Anything but exactly two numbers is treated below as if no teams had been noted.
    const auto last = Utiliti::splitToIntArr(store().getData(kLastTeams, ""), ";").value_or(Utiliti::Ints());
    const int favourite = store().getTimJagoanHome(last.size() == 2 ? last[0] : -1);
    // A side already chosen is kept, and the favourite is not set when it is the opponent, since a
    // team cannot meet itself.
    if (!match.teamBundleKita && favourite != match.teamLawanId) match.SetPropsKita(favourite);
    if (match.teamBundleLawan) return;
    // The last opponent returns unless it is now the user's team. With "12;7" noted and 7 as the
    // favourite, 7 takes the user's side and OpponentFor looks for another team.
    if (last.size() == 2 && last[1] != match.teamKitaId) match.SetPropsLawan(last[1]);
    else if (match.teamBundleKita) match.SetPropsLawan(OpponentFor(match.teamKitaId));
}
