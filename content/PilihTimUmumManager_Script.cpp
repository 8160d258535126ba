/*
 * Lets the player choose one side's team for a challenge or a duel and writes it into
 * ClassRuntime. Each opening rebuilds the list from the active teams of a competition, fills one
 * row per team and marks the side's present team. A tapped row hands its teamId to the manager,
 * which marks it and applies it at once. The fields sumber, gameId and tipe are set on opening and
 * steer the list, the side that is written and the form shown afterwards, so they must be set
 * before Show builds anything.
 */
#include "content/PilihTimUmumManager_Script.hpp"

#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Wordings.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "content/ClassTeam.hpp"
#include "content/TeamList.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/ui/widgets.hpp"

static auto pickerItemExposed = Exposed<PilihTimUmumItem_Script>("PilihTimUmumItem_Script").HANDLER(Klik);

static auto pickerExposed =
    Exposed<PilihTimUmumManager_Script>("PilihTimUmumManager_Script")
        .FIELD(formPilihTimUmum)
        .FIELD(parentPilihTimUmum)
        .FIELD(btnApply)
        .FIELD(heading)
        .FIELD(scroll)
        .FIELD(itemPilihTimUmum)
        .HANDLER(Klik_ShowFromChallenge)
        .HANDLER(Klik_ShowFromClasico)
        .HANDLER(Klik_Apply)
        .HANDLER(Hide);

// The row knows nothing but its teamId; marking, checking and applying stay with the manager.
void PilihTimUmumItem_Script::Klik() {
    AudioManager_Script::instance->PlayAudioKlik();
    PilihTimUmumManager_Script::instance->Klik_Pilih_Selected(teamId);
}
Widget& PilihTimUmumItem_Script::Row() const { return *object().get<Widget>(); }
void PilihTimUmumItem_Script::SetActive() { Row().chosen(true); }
void PilihTimUmumItem_Script::SetInActive() { Row().chosen(false); }

void PilihTimUmumManager_Script::onStart() {
    btnApply->hide();
    formPilihTimUmum->hide();
}

// ---- opening --------------------------------------------------------------------------------------------------------

void PilihTimUmumManager_Script::Klik_ShowFromChallenge(int tipeVal) {
    // Set before Show: gameId decides which teams PrepareTeamList loads, and Klik_Apply later
    // reads sumber to find the way back.
    sumber = FORM_CHALLENGE;
    gameId = -1;
    Show(tipeVal);
}
void PilihTimUmumManager_Script::Klik_ShowFromClasico(int tipeVal) {
    sumber = FORM_CLASICO;
    // Read anew at each opening, so the list follows the competition that is current at that
    // moment.
    gameId = ClassRuntime::instance->gameId;
    Show(tipeVal);
}

void PilihTimUmumManager_Script::Show(int tipeVal) {
    AudioManager_Script::instance->PlayAudioKlik();
    tipe = tipeVal;
    const auto& runtime = *ClassRuntime::instance;
    // The side's present team starts out as the selection, so the list opens with it marked.
    selectedId = tipe == TIPE_KITA ? runtime.teamKitaId : runtime.teamLawanId;
    heading->translate(tipe == TIPE_KITA ? "UI_MY_TEAM" : "UI_OPPONENT");
    PrepareTeamList(gameId);
    formPilihTimUmum->open();
    // Last, because PrepareTeamList has just replaced all rows and the new ones carry no mark from
    // the selection yet.
    UpdateSelectedUI();
}
void PilihTimUmumManager_Script::Hide() { formPilihTimUmum->close(); }

// The parameter hides the field of the same name; Show passes that field, so both hold the same
// value. Active teams without a record, and those that TeamList::Shows refuses, get no row. The
// sort is stable: teams with equal names keep their order from teamListActive.
void PilihTimUmumManager_Script::PrepareTeamList(int gameId) {
    auto& content = *BundleManager_Script::instance;
    content.InitTeamAllDistinctFromBundle();
    ClassTeam::init(1);
    ClassTeam::activateTim(gameId);
    // Both are emptied together, so that listTeamUI keeps no items of rows that have left the
    // parent.
    listTeamUI.clear();
    parentPilihTimUmum->clear();

    std::vector<Ref<BundleTeam>> teams;
    for (const int team : ClassTeam::teamListActive)
        if (const auto record = content.mapTeam.find(team); record != content.mapTeam.end() && TeamList::Shows(team))
            teams.push_back(record->second);
    // By the recorded names: who renames a team finds it where it was.
    std::ranges::stable_sort(teams, TeamList::Before, [](const auto& team) { return Wordings::Shown(team->nama); });
    for (const auto& team : teams) {
        // The row of team 12 is named "team-12".
        const auto item = parentPilihTimUmum->add(itemPilihTimUmum, text("team-", team->id));
        item->teamId = team->id;
        listTeamUI.push_back(item);
    }
    // Runs after the loop, since it walks listTeamUI and needs the teamId of each item.
    UpdateTeams();
}

// Refills the rows that exist without sorting or rebuilding, so the selection and the order stay
// as they are.
void PilihTimUmumManager_Script::UpdateTeams() {
    for (const auto& item : listTeamUI) TeamList::Fill(item->Row(), item->teamId);
}

// ---- picking --------------------------------------------------------------------------------------------------------

void PilihTimUmumManager_Script::UpdateSelectedUI() {
    if (selectedId < 0) return;
    // Every row is visited, not just the old and the new one, so the former mark goes without
    // being remembered. If the selected team is not in this list, no row is marked and nothing
    // scrolls.
    for (const auto& item : listTeamUI) {
        if (item->teamId != selectedId) {
            item->SetInActive();
            continue;
        }
        item->SetActive();
        scroll->reveal(item->Row());
    }
}

// The tap applies at once. If Klik_Apply refuses the team, the picker stays open with that team
// marked and the button shown.
void PilihTimUmumManager_Script::Klik_Pilih_Selected(int id) {
    btnApply->show();
    selectedId = id;
    UpdateSelectedUI();
    Klik_Apply();
}

void PilihTimUmumManager_Script::Klik_Apply() {
    auto& runtime = *ClassRuntime::instance;
    const bool ours = tipe == TIPE_KITA;
    // A team cannot play itself, so the choice is held against the other side: with tipe TIPE_KITA
    // and teamLawanId 7, picking 7 shows the notice and returns before anything is written.
    if (selectedId == (ours ? runtime.teamLawanId : runtime.teamKitaId))
        return SplashManager_Script::instance->Show(Bahasa::Translate("PILIH_TIM_TIDAK_SAMA"), 3);
    if (ours) runtime.SetPropsKita(selectedId);
    else runtime.SetPropsLawan(selectedId);
    Hide();
    // Back to the form that opened the picker; by now the runtime holds the new team.
    if (sumber == FORM_CHALLENGE) return AppManager_Script::instance->ShowFormTimChallenge();
    MatchManager_Script::instance->ShowOtherDuel();
}
