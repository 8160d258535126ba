/*
 * Freezes a running match behind its menu page, lets it go on where it stood or drops it for the
 * app's menu, and switches two independent pauses. Opening stores the match state, holds time and
 * starts a short routine that fills and shows the page; resuming stops that routine, frees time
 * and restores the stored state last. The home screen uses the same page, with OnGameMode choosing
 * which parts of it are visible. Menu and pauses each keep their own time hold, so opening,
 * resuming and exiting also end a pause that is still on.
 */
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/physics/physics.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/control/PowerManager_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdsManager_Script.hpp"

namespace {

constexpr float kMenuPageComes_s = 0.1f;
// These index the page list in Click_GameMenu_SubContent_Display, so reordering that list would
// open other tabs.
constexpr int kInventoryTab = 0, kGeneralTab = 2;

// OnGameMode turns one group of parts on and the other off, so the page can change between match
// and home. It is activated last, when labels and tab are already set.
void ShowMenuPage(InGameState_Script& match, int tab) {
    for (const auto& part : match.menuPartsOfMatch) part->setActive(match.OnGameMode);
    for (const auto& part : match.menuPartsOfHome) part->setActive(!match.OnGameMode);
    match.ApplySetting();
    match.ShowSettingLabels();
    match.Click_GameMenu_SubContent_Display(tab);
    match.popupMenuSettingNew->setActive(true);
}

// Men go back to initialPosition, which SendToFormation sets during the opening. The ball loses
// place, speed and spin together, so nothing of its last flight carries over.
void PutAllToRest(MatchPitch& match) {
    for (const auto& team : {match.playersScript, match.oponentsScript})
        for (const auto& man : team) {
            man->object().setActive(true);
            man->isOnChallengeAksi = man->isPlayerTotalOff = false;
            man->state = Player_State::RESTING;
            man->object().place(man->initialPosition);
            man->SetBahagiaMassalOff();
            man->SetSedihMassalOff();
        }
    Sphere& ball = *match.sphere;
    ball.rgBody->place({});
    ball.rgBody->velocity({});
    ball.rgBody->spin({});
    ball.Free();
    ball.setKinematic(false);
    for (const auto& keeper : {match.keeper_script, match.keeper_oponent_script})
        keeper->SetState(GoalKeeper_State::RESTING);
}

void ClearMatchScreen(InGameState_Script& match) {
    auto& modes = *InGameExtended::instance;
    match.EnablepopupCornerHelp(false);
    match.EnableSasaranCornerPlace(false);
    match.EnableKerlapKerlip_(false);
    match.DisableArr(
        {match.popupScoreThin, match.popupToolbar, match.popupPerformanceActivePlayer, match.sasaranCornerPlace,
         match.popupCornerHelp, modes.btnSkipGoalCelebration, match.popupCelebrationSkip,
         match.popupCelebrationSkipNoPlay, modes.popupOnPause, match.popupSplashMessage});
    modes.EnablePlayerNameParent(false);
    match.ApplySettingGamepadOff();
    match.Klik_Training_Close();
}

}   // namespace

// ---- opening and closing ----

void InGameState_Script::Click_GameMenu_Open() {
    if (state == MENU_GAME) return;   // else the match would go on in the menu
    Klik_UnderPerformanceMessage_Close();
    store().setOpenGameMenu(1);
    // The exchange keeps the running state in the same step that enters the menu;
    // Click_GameMenu_Resume returns to this value.
    prevStateBeforeGameMenu = std::exchange(state, MENU_GAME);
    ApplySetting();
    DisableArr({popupScoreThin, popupToolbar, popupPerformanceActivePlayer});
    ApplySettingGamepadOff();
    menuOpening.restart(ShowPopupGameMenu());
    AdsManager_Script::instance->HideBannerAll();
    // Taken before EndPauses drops the holds of the pauses, so time does not start to run in
    // between.
    menuHold = slowTo(0);
    EndPauses();   // their windows would lie over its previews
}

Routine InGameState_Script::ShowPopupGameMenu() {
    // Real seconds, because the caller slows game time to 0 right after starting this routine.
    co_await RealSeconds(kMenuPageComes_s);
    // Without a team, logo and name keep what they showed before.
    if (const auto& team = ClassRuntime::instance->teamKita) {
        popupMenuSettingTimLogo->picture(team->getLogoThumb());
        popupMenuSettingTimNama->text(team->alias);
    }
    PowerManager_Script::instance->ApplyToTimPemain();
    ShowMenuPage(*this, kInventoryTab);
}

void InGameState_Script::OpenSettingsAtHome() {
    ShowMenuPage(*this, kGeneralTab);
    // Must follow ShowMenuPage, which has just set the title to that of the general tab.
    popupMenuSettingTitle->translate("UI_SETTINGS");   // without other tabs beside it
}

// One number picks page, tab button and title: mode 2 shows subContentGeneralOptions, marks button
// 2 and translates "UI_GENERAL". Valid modes are 0 to 2; at() throws on others.
void InGameState_Script::Click_GameMenu_SubContent_Display(int mode) {
    const Panels pages{subContentPower, subContentKreativitas, subContentGeneralOptions};
    DisableArr(pages);
    MoveInArr({pages.at(size_t(mode))});
    for (size_t tab = 0; tab < arrTabBottom.size(); ++tab) arrTabBottom[tab]->chosen(int(tab) == mode);
    popupMenuSettingTitle->translate(text("UI_", arrTabBottomTitle.at(size_t(mode))));
    FirebaseEventLog("game_menu_open", text("content_", mode), 1);
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
}

void InGameState_Script::Click_GameMenu_Sementara_Close() { popupMenuSettingNew->setActive(false); }
void InGameState_Script::Click_GameMenu_Sementara_Open() { popupMenuSettingNew->setActive(true); }

// The exit also sets MENU_GAME, so the state alone would not tell a match's menu from the page at
// home; OnGameMode decides that.
void InGameState_Script::CloseMenuPage() {
    if (state == MENU_GAME && OnGameMode) return Click_GameMenu_Resume();
    Click_GameMenu_Sementara_Close();
    store().SetAllowedToUpdate();
}

void InGameState_Script::Click_GameMenu_Resume() {
    EndPreviews();
    // A resume within the first 0.1 s would otherwise be followed by the page coming up over the
    // running match.
    menuOpening.end();
    menuHold.release();
    EndPauses();
    popupMenuSettingNew->setActive(false);
    // If the menu was opened while a kick-off was being prepared, score, toolbar and gamepad are
    // not brought back here.
    if (prevStateBeforeGameMenu != PREPARE_TO_KICK_OFF) {
        MoveInArr({popupScoreThin, popupToolbar});
        ApplySettingGamepad();
    }
    AudioManager_Script::instance->PlayAudioStadion_Asynced();
    UpdateControlStatusAvailability();
    ShowNightMode();   // the menu leads to the stadium's window
    state = prevStateBeforeGameMenu;
}

// ---- leaving: nothing of the match is recorded ----

void InGameState_Script::Click_GameMenu_Exit() {
    AudioManager_Script::instance->PlayAudioKlik();
    ShowPopupGameMenuExitConfirm();
}

void InGameState_Script::ShowPopupGameMenuExitConfirm() { MoveInArr({popupGameMenu_ExitConfirm}); }

void InGameState_Script::Click_GameMenu_Exit_ConfirmNo() {
    AudioManager_Script::instance->PlayAudioKlik();
    popupGameMenu_ExitConfirm->setActive(false);
}

void InGameState_Script::Click_GameMenu_Exit_ConfirmYes() {
    auto& modes = *InGameExtended::instance;
    goalEffectEnable = true;
    ApplyGoalEffectButton();
    AudioManager_Script::instance->PlayAudioKlik();
    EndPreviews();
    Klik_HideAll();
    SplashManager_Script::instance->Show("Please Wait...", 1);
    DisableArr({popupGameMenu_ExitConfirm, popupMenuSettingNew});
    store().SetAllowedToUpdate();
    ScorerTimeHUD::instance->Reset();
    bFirstHalf = 0;
    state = MENU_GAME;
    PutAllToRest(*this);
    AdsManager_Script::instance->HideBannerAll();
    AppManager_Script::instance->LoadAppMenu();
    ClearMatchScreen(*this);
    modes.ResetSeranganKitaDanLawan();
    modes.challengePause = false;
    menuHold.release();
    // Goes through the pause toggles, so flags, icons and holds all return to the unpaused state
    // before another match.
    EndPauses();
    StadiumManager_Script::instance->Stop_Placement();
    KoreoManager_Script::instance->ResetLoadState();
}

// ---- the two pauses ----

void InGameState_Script::Klik_GamePause() {
    onGamePause = !onGamePause;
    UpdateChangePauseGUI();
}

// Derives everything from onGamePause, so flag, hold and icons cannot disagree. Assigning an empty
// TimeHold gives up the one held before.
void InGameState_Script::UpdateChangePauseGUI() {
    onGamePauseHold = onGamePause ? slowTo(0) : TimeHold();
    popupOnPause->setActive(onGamePause);
    popupOnPause_IconPause->setActive(!onGamePause);
    popupOnPause_IconResume->setActive(onGamePause);
    popupOnPauseText->text(onGamePause ? "resume" : "pause");
}

void InGameState_Script::Click_PauseResume() {
    gamePause = !gamePause;
    gamePauseHold = gamePause ? slowTo(0) : TimeHold();
    // The drawing shows what the next press does: play while paused, pause while running.
    btnPauseResumeImage->art(gamePause ? imgPlayButton : imgPauseButton);
    popupPause->setActive(gamePause);
}

// Both calls are toggles, so without these checks a pause that is off would be switched on.
void InGameState_Script::EndPauses() {
    if (onGamePause) Klik_GamePause();
    if (gamePause) Click_PauseResume();
}
