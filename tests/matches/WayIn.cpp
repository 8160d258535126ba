#include "tests/matches/WayIn.hpp"

#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "community/profiles/ProfileManager_Fields.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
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

Routine WayIn::Enter() {
    co_await Until([] { return GlobalClass::ready; });
    store().setProfileNickname("bench");
    store().saveDataInt(ProfileKeys::TABLE_USE_AVATAR, 1);   // else the profile opens and asks for a picture
    store().setTimJagoanHome(0);                             // and the chooser for a favourite team
    while (!Hands::Tap("language-en")) co_await RealSeconds(0.5f);
    co_await Until([] { return AppManager_Script::instance->isAlreadyLoadGUI; });
    PlayAnother();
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
    ClassRuntime::instance->SetProps(teams[0], teams[1], 0, int(league->listTim.size()) - 2, 0);
    MatchManager_Script::instance->Klik_Play();
    co_await Until([] { return !MatchManager_Script::instance->launching.running(); });
    arrived_ = true;
}
