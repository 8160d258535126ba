#include "tests/matches/WayIn.hpp"

#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "community/profiles/ProfileManager_Fields.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/MatchSchedule.hpp"
#include "competitions/MatchScheduleManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "core/GlobalClass.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "tests/matches/Hands.hpp"

constexpr int kMiddlingLevel = 3;

static BundleMatch& FirstLeague() {
    for (const auto& competition : BundleManager_Script::instance->listMatch)
        if (competition->GetTipe() == GlobalClass::SOCCER_TIPE_LIGA) return *competition;
    fail("the package has no league");
}

/// The league's teams, those nearest to a middling level first.
static std::vector<int> MiddlingTeams(const BundleMatch& league) {
    auto teams = league.listTim;
    check(teams.size() >= 2, league.nama, " has no two teams");
    std::ranges::stable_sort(teams, {}, [](const auto& team) { return std::abs(team->level - kMiddlingLevel); });
    return {teams[0]->id, teams[1]->id};
}

/// The schedule is drawn by chance, but the bench measures a match of equals.
static void MeetInOpenWeek(int opponent) {
    auto& season = MatchSchedule::listSchedule;
    std::swap(season.at(MatchSchedule::lastActiveIndex).timLawan,
              std::ranges::find(season, opponent, &MatchSchedule::timLawan)->timLawan);
    MatchScheduleManager_Script::instance->SetSelectedMatch(MatchSchedule::lastActiveIndex);
}

/// All weeks before it have been played, and each was a draw.
static void OpenWeek(int week) {
    auto& season = MatchSchedule::listSchedule;
    for (int index = 0; index < week; ++index) {
        season.at(size_t(index)).status = MatchSchedule::kOpen;
        if (index < week - 1) season[size_t(index)].waktu = "2026-01-01 12:00";
    }
    MatchSchedule::lastActiveIndex = week - 1;
    MatchScheduleManager_Script::instance->SetSelectedMatch(week - 1);
}

static void SetSquad(int level) {
    for (int entry = 0; entry < PerformanceClass::kEntries; ++entry)
        store().saveDataInt(text(PerformanceClass::PLAYER_PERFORMANCE_TABLE, entry), level);
}

void WayIn::SkipFirstDay() {
    store().setProfileNickname("bench");
    store().saveDataInt(ProfileKeys::TABLE_USE_AVATAR, 1);   // else the profile opens and asks for a picture
    store().setTimJagoanHome(0);                             // and the chooser for a favourite team
    InGameState_Script::SetTrainingBeforeMatchNum();         // and the first match for a training
    InGameState_Script::SetChallengeBeforeMatchNum();        // and a challenge
}

Routine WayIn::Enter() {
    co_await Until([] { return GlobalClass::ready; });
    SkipFirstDay();
    while (!Hands::Tap("language-en")) co_await RealSeconds(0.5f);
    co_await Until([] { return AppManager_Script::instance->isAlreadyLoadGUI; });
    if (staysAtHome) arrived_ = true;
    else PlayAnother();
}

void WayIn::PlayAnother() {
    arrived_ = false;
    start(Launch());
}

Routine WayIn::Launch() {
    co_await RealSeconds(1);
    const Ref<BundleMatch> league = FirstLeague();
    const auto teams = MiddlingTeams(*league);
    store().setTimJagoan(league->id, teams[0]);
    league->Klik();
    co_await RealSeconds(1);
    if (week > 0) OpenWeek(week);
    else MeetInOpenWeek(teams[1]);
    if (squadLevel >= 0) SetSquad(squadLevel);
    chance.restart(seed);
    while (!Hands::Tap("league/play")) co_await RealSeconds(0.5f);
    co_await Until([] { return MatchManager_Script::instance->launching.running(); });
    co_await Until([] { return !MatchManager_Script::instance->launching.running(); });
    arrived_ = true;
}
