/*
 * Runs the hub that a competition shows before its matches. The kind of competition in
 * ClassRuntime decides which group of widgets is used, what is loaded for it and what the head
 * says. Show is the way in and begins at step 1; the buttons change step and come back through
 * ShowUI, which draws the head, opens the layout, loads the data and then uncovers one of two
 * pages. A duel differs from the rest: it has no change of team, and a setting can take away its
 * first page.
 */
#include "competitions/MatchManager_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "community/leaderboards/DuelFavoritManager_Script.hpp"
#include "community/leaderboards/KlasemenManager_Script.hpp"
#include "community/leaderboards/KontribusiTerbaikManager_Script.hpp"
#include "community/leaderboards/SangJuaraManager_Script.hpp"
#include "community/leaderboards/TerbaruManager_Script.hpp"
#include "competitions/MatchScheduleManager_Script.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "competitions/TurnamenManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "content/PemainNamaManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"

static auto hubExposed =
    Exposed<MatchManager_Script>("MatchManager_Script")
        .FIELD(formMatch)
        .FIELD(BtnChangeTimNameHelper)
        .FIELD(arrTextTitle)
        .FIELD(stepTabs)
        .FIELD(coinsText)
        .FIELD(step)
        .FIELD(matchScheduleManager)
        .FIELD(formLiga)
        .FIELD(formLigaStep1)
        .FIELD(formLigaStep2)
        .FIELD(ligaLogoArr)
        .FIELD(statLigaKlasemen)
        .FIELD(statLigaKontribusiTerbaik)
        .FIELD(statLigaTerbaru)
        .FIELD(statLigaSangJuara)
        .FIELD(statTurnamenSangJuara)
        .FIELD(statTurnamenTerbaru)
        .FIELD(statPialaDuniaSangJuara)
        .FIELD(statPialaDuniaTerbaru)
        .FIELD(statClasicoDuelFavorit)
        .FIELD(statClasicoTerbaru)
        .FIELD(statClasicoKontribusiTerbaik)
        .FIELD(changeTeam)
        .FIELD(formTurnamen)
        .FIELD(formTurnamenStep1)
        .FIELD(formTurnamenStep2)
        .FIELD(turnamenLogoArr)
        .FIELD(formPialaDunia)
        .FIELD(formPialaDuniaStep1)
        .FIELD(formPialaDuniaStep2)
        .FIELD(pialaDuniaLogoArr)
        .FIELD(formClasico)
        .FIELD(formClasicoStep1)
        .FIELD(formClasicoStep2)
        .FIELD(clasicoLogoArr)
        .HANDLER(Klik_Show_First)
        .HANDLER(Klik_Show_Second)
        .HANDLER(Klik_Show_Next)
        .HANDLER(Klik_Back)
        .HANDLER(Klik_EditNames);

namespace {
/// The parts that each kind of competition has alike.
struct HubLayout {
    Ref<Widget> form, step1, step2;
    std::vector<Ref<Widget>> logos;

    // Both pages are hidden before the form appears, so the page of an earlier visit does not stay
    // beside the new one; ShowStep must follow to uncover one. It reads currentMatch without a
    // test, which Show has made before it calls ShowUI.
    void Open() const {
        step1->hide(), step2->hide();
        form->show();
        for (const auto& logo : logos) logo->picture(ClassRuntime::instance->currentMatch->GetLogoSprite());
    }
    // Step 1 is the first page; every other number gives the second.
    void ShowStep(int step) const { (step == 1 ? step1 : step2)->show(); }
};

// The one place that ties a kind to its widgets. A kind that is not listed gives no layout, and
// ShowUI then stops after the head.
std::optional<HubLayout> LayoutOf(const HubLayouts& hub, int kind) {
    switch (kind) {
    case GlobalClass::SOCCER_TIPE_LIGA:
        return HubLayout{hub.formLiga, hub.formLigaStep1, hub.formLigaStep2, hub.ligaLogoArr};
    case GlobalClass::SOCCER_TIPE_TURNAMEN:
        return HubLayout{hub.formTurnamen, hub.formTurnamenStep1, hub.formTurnamenStep2, hub.turnamenLogoArr};
    case GlobalClass::SOCCER_TIPE_CLASICO:
        return HubLayout{hub.formClasico, hub.formClasicoStep1, hub.formClasicoStep2, hub.clasicoLogoArr};
    case GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA:
        return HubLayout{hub.formPialaDunia, hub.formPialaDuniaStep1, hub.formPialaDuniaStep2, hub.pialaDuniaLogoArr};
    default: return std::nullopt;
    }
}

// Hands the current gameId to each board given and passes over those that are not set. It only
// notes the competition; the boards are not told to load here. Both outcomes are cast to void so
// that the conditional has one type.
void TellBoardsTheCompetition(const auto&... boards) {
    ((boards ? void(boards->gameId = ClassRuntime::instance->gameId) : void()), ...);
}

bool IsDuel() { return ClassRuntime::instance->tipe == GlobalClass::SOCCER_TIPE_CLASICO; }
// ShowHubHead, ShowUI and Klik_Back all ask this, so that the hidden tab, the page shown and the
// way back agree.
bool SkipsFirstStep() { return IsDuel() && Settingan::getClasicoStep1Disable_V2() == 1; }
void BackToCompetitions() { AppManager_Script::instance->ShowHome_Shortcut(AppHome::SHOW_HOME_MATCH); }

/// A duel has its boards first and its match second, and no team of its own.
void ShowHubHead(MatchManager_Script& hub, int step) {
    const ClassRuntime& match = *ClassRuntime::instance;
    for (const auto& title : hub.arrTextTitle) title->text(match.currentMatch->Name());
    hub.seasonNumber->show(match.tipe == GlobalClass::SOCCER_TIPE_LIGA);
    hub.stepTabs[0]->translate(IsDuel() ? "DUEL_FAVORIT" : "UI_SCHEDULE");
    hub.stepTabs[1]->translate(IsDuel() ? "UI_CHOOSE_A_TEAM" : "UI_BOARDS");
    hub.stepTabs[0]->show(!SkipsFirstStep());
    // Tabs count from 0 and steps from 1: at step 2 it is the tab with index 1 that is marked.
    for (size_t i = 0; i < hub.stepTabs.size(); ++i) hub.stepTabs[i]->chosen(int(i) + 1 == step);
    hub.changeTeam->show(!IsDuel());
    hub.coinsText->text(Utiliti::ToThousandDelimited(store().GetCoin()));
}

void LoadLeague(MatchManager_Script& hub) {
    ClassRuntime& match = *ClassRuntime::instance;
    // Without a stored choice the league is loaded for team 0. A negative team leaves the user's
    // team in the match context alone, and a season drawn for it is not stored by
    // MatchSchedule::Load.
    const int favourite = store().getTimJagoan(match.gameId, 0);
    TellBoardsTheCompetition(
        hub.statLigaKlasemen, hub.statLigaKontribusiTerbaik, hub.statLigaTerbaru, hub.statLigaSangJuara);
    if (favourite >= 0) match.SetPropsKita(favourite);
    // The season is loaded before the points and rank are drawn, so they do not appear beside the
    // weeks of the league opened before.
    MatchSchedule::Load(match.gameId, favourite);
    hub.LoadUI_LigaScoreAndRank();
}

void LoadCup(MatchManager_Script& hub) {
    TurnamenManager_Script::instance->Load();
    TellBoardsTheCompetition(hub.statTurnamenSangJuara, hub.statTurnamenTerbaru);
}

void LoadWorldCup(MatchManager_Script& hub, int step) {
    TellBoardsTheCompetition(hub.statPialaDuniaSangJuara, hub.statPialaDuniaTerbaru);
    // The boards learn the competition at both steps, but the cup itself is loaded only for the
    // first page.
    if (step == 1) PialaDuniaManager_Script::instance->Load();
}

// Step 1 needs only the list of favourite duels. Step 2 fills the form with both teams and loads
// the local contributions, which the first page does not wait for.
void LoadDuel(MatchManager_Script& hub, int step) {
    TellBoardsTheCompetition(hub.statClasicoDuelFavorit, hub.statClasicoTerbaru, hub.statClasicoKontribusiTerbaik);
    if (step == 1) {
        const auto& pairs = ClassRuntime::instance->currentMatch->mapFriendlyBasic;
        // Pairs are handed over only when the competition has some; otherwise the board keeps the
        // list it already has.
        if (hub.statClasicoDuelFavorit && !pairs.empty()) hub.statClasicoDuelFavorit->mapFriendlyBasic = pairs;
        return;
    }
    hub.Show_Clasico_Favorit_Detail();
    hub.ShowFormTimClasico();
    hub.LoadKontribusiClasicoLokal();
}
}   // namespace

// ---- opening and closing --------------------------------------------------------------------------------------------

void MatchManager_Script::onStart() { HideAll(); }

void MatchManager_Script::Show() {
    // Everything after this, down to the crests in HubLayout::Open, reads currentMatch, so without
    // one the user goes back to the list of competitions.
    if (!ClassRuntime::instance->currentMatch) return BackToCompetitions();
    ClassRuntime::instance->namaStadionKhusus.clear();   // the world cup's venue is no other competition's
    // The schedule screen names the opponent's stadium when this is 1, so a value left from an
    // earlier match would change the venue shown.
    ClassRuntime::instance->kandang = 0;
    isShowClasicoViaFavorite = false;
    if (BtnChangeTimNameHelper) BtnChangeTimNameHelper->show();
    popupLoadingMatch->hide();
    HideUI();
    formMatch->show();
    // step becomes 1 even for a duel that opens on its second page; Klik_Show_Second therefore
    // asks the page itself and not step.
    ShowUI(step = 1);
}

void MatchManager_Script::ShowUI(int stepVal) {
    const ClassRuntime& match = *ClassRuntime::instance;
    // The page shown can differ from the step asked for. For a duel with the setting at 1, stepVal
    // 1 gives shown 2: the first tab is hidden, the second is marked and the teams are loaded.
    const int shown = stepVal == 1 && !SkipsFirstStep() ? 1 : 2;
    ShowHubHead(*this, shown);

    const auto layout = LayoutOf(*this, match.tipe);
    if (!layout) return;
    layout->Open();
    switch (match.tipe) {
    case GlobalClass::SOCCER_TIPE_LIGA:                LoadLeague(*this); break;
    case GlobalClass::SOCCER_TIPE_TURNAMEN:            LoadCup(*this); break;
    case GlobalClass::SOCCER_TIPE_CLASICO:             LoadDuel(*this, shown); break;
    case GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA: LoadWorldCup(*this, shown); break;
    }
    // Comes last because Open has hidden both pages; the page appears once the calls that fill it
    // have been made.
    layout->ShowStep(shown);
}

void MatchManager_Script::HideUI() {
    for (const auto& form : {formLiga, formTurnamen, formPialaDunia, formClasico})
        if (form) form->hide();
    formLigaStep2->hide();   // the page of boards, which all kinds share
}

void MatchManager_Script::Hide() { formMatch->hide(); }

void MatchManager_Script::HideAll() {
    Hide();
    HideUI();
}

// ---- buttons --------------------------------------------------------------------------------------------------------

void MatchManager_Script::Klik_Show_First() {
    // Pressing the tab again on the first step does not load everything anew.
    if (step != 1) ShowUI(step = 1);
}

// For a duel this tab begins with both sides open, so it does nothing while the form is already
// up; otherwise teams just chosen would be lost.
void MatchManager_Script::Klik_Show_Second() {
    if (!IsDuel()) Klik_Show_Next();
    else if (!formClasicoStep2->shown()) Klik_Show_Next_Clasico_Empty();
}

void MatchManager_Script::Klik_Show_Next() {
    popupLoadingMatch->hide();
    // A duel cannot go on without a team on the user's side. It returns before step changes, so
    // the page stays as it was.
    if (IsDuel() && !ClassRuntime::instance->teamBundleKita) return toast("PILIH_ITEM_DAHULU", 2);
    if (IsDuel()) isShowClasicoViaFavorite = true;
    ShowUI(step = 2);
}

void MatchManager_Script::Klik_Back() {
    // Where the first page is skipped, step can be 2 although there is nothing to go back to.
    // Without this line Back would call ShowUI(1), which shows the second page again, and the user
    // would need a second press to leave.
    if (SkipsFirstStep()) step = 1;
    if (step != 1) return Klik_Show_First();
    HideAll();
    BackToCompetitions();
}

void MatchManager_Script::Klik_EditNames() {
    if (!ClassRuntime::instance->teamKita) return toast("PILIH_ITEM_DAHULU", 2);
    // The request to reload is made before the editor opens, so it is in place whenever the editor
    // closes.
    PemainNamaManager_Script::instance->SetReloadMatchKlasemenOnClose();
    PemainNamaManager_Script::instance->Klik_Open_TimKita();
}
