// The settings over a game, and the ways out of it.
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "cosmetics/BallEffectsManager_Script.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/CameraFollow.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"
#include "sidegame/TableHud.hpp"

constexpr int kPageOfBallEffects = 4;
constexpr float kBatSizes[] = {1.15f, 1.3f};
constexpr int64_t kBetweenSwitchTaps_ms = 300;

void LevelController::Klik_Game_Setting_Open() {
    // The hold keeps the game at speed 0 for as long as settingsOpen has it; closing the settings
    // or leaving the game releases it.
    settingsOpen = slowTo(0);
    bgUI->setActive(true);
    btnLeaveGame->setActive(scene == SCENE_GAME);
    MoveInArr({popupSetting});
    Klik_Game_Setting_Pilih(settingIndex);
}

void LevelController::Klik_Game_Setting_Pilih(int index) {
    Click();
    settingIndex = index;
    // A negative index is remembered but opens no page, and opening the settings again passes the
    // same value here.
    if (index < 0) return;
    const std::array pages{settingContentGoalEffect, settingContentGoalKeeper,  settingContentPlayerShape,
                           settingContentBallShape,  settingContentBallEffects, settingContentPlayerSize};
    const std::array frames{settingFrameGoalEffect, settingFrameGoalKeeper,  settingFramePlayerShape,
                            settingFrameBallShape,  settingFrameBallEffects, settingFramePlayerSize};
    // Indexes past the last page wrap round: with six pages, 7 opens page 1. settingIndex keeps
    // the 7.
    const int page = index % int(pages.size());
    ActivateAt(pages, page);
    ActivateFrameAt(frames, page);
    if (page == kPageOfBallEffects) BallEffectsManager_Script::instance->Klik_Open();
}

// Gives back only the hold of the settings; paused and questionOpen are holds of their own. The
// effects are loaded last, so a choice made on the ball page reaches the pucks on closing.
void LevelController::Klik_Game_Setting_Close() {
    Click();
    settingsOpen.release();
    MoveOutArr({popupSetting});
    bgUI->setActive(scene != SCENE_GAME);   // the wizard stands on it too
    ApplyEffectsBola();
}

// ---- the pages ------------------------------------------------------------------------------------------------------

void LevelController::SaveGolEffectsSelected(int index) { store().saveDataInt(GOL_EFFECTS_TABLE, index); }
int LevelController::GetGolEffectsSelected() { return golEffectsSelected = store().getDataInt(GOL_EFFECTS_TABLE, 0); }

void LevelController::Klik_Game_Setting_Gol_Effect(int index) {
    Click();
    SelectGolEffect(index);
    SaveGolEffectsSelected(index);
}

void LevelController::SelectGolEffect(int index) {
    // The list is replaced, not added to, so one effect is chosen at a time.
    listGolEffect = {index};
    for (size_t i = 0; i < textGolEffectArr.size(); ++i) textGolEffectArr[i]->text(int(i) == index ? "ON" : "OFF");
    ActivateAt(golEffecsBg, index);
}

void LevelController::Klik_Game_Setting_PlayerSize(int index) {
    Click();
    // Index 0 takes 1.15 and any other takes 1.3. All four bats get the size, so it is right for
    // single and double play alike.
    const float size = kBatSizes[index == 0 ? 0 : 1];
    for (const auto& bat : {BatPlayer, BatPlayer1, BatOponent, BatOponent1})
        bat->object().localScale({size, size, size});
    ActivateAt(playerSizeMarks, index);
}

void LevelController::ApplyEffectsBola() {
    BallEffectsManager_Script::instance->Load(GlobalClass::GAME_ID_CHALLENGE_2D);
    mPuck->ApplyEffects();
    for (const auto& puck : multiBallAvailable) puck->ApplyEffects();   // a quick setting brings them into any game
}

void LevelController::Klik_Quick_Setting_GoalKeeper() {
    quickSettingGolKeeper = !quickSettingGolKeeper;
    quickSettingGolKeeperText->text(quickSettingGolKeeper ? "ON" : "OFF");
    pair = quickSettingGolKeeper ? PAIR_DOUBLE : PAIR_SINGLE;
}

void LevelController::Klik_Quick_Setting_AdditionalBall() {
    const auto& counts = quickSettingAdditionalBallArr;
    ShowExtraPucks(counts[size_t(quickSettingAdditionalBallIndex + 1) % counts.size()]);
}

// Both switches share lastClick, so a tap on one within 300 ms of the other is dropped too. A
// dropped tap does not move the time: of taps at 0, 200 and 310 ms, the first and third count.
bool LevelController::AcceptSwitchTap() {
    const int64_t since_ms = Clock::millis() - lastClick;
    // A negative difference means the clock was set back; the tap is then accepted, or the
    // switches would stay dead until the clock caught up.
    if (since_ms >= 0 && since_ms < kBetweenSwitchTaps_ms) return false;
    lastClick = Clock::millis();
    return true;
}

void LevelController::Klik_ToggleBloom() {
    if (!AcceptSwitchTap()) return;
    bloomScript->setEnabled(bloomState = !bloomState);
    ActivateAt(std::array{bloomInAktif, bloomAktif}, bloomState);
}

void LevelController::Klik_ToggleShake() {
    if (!AcceptSwitchTap()) return;
    shakeScript->setEnabled(shakeState = !shakeState);
    if (!shakeState) shakeScript->object().turn({});   // it may have stopped in the middle of a shake
    ActivateAt(std::array{shakeInAktif, shakeAktif}, shakeState);
}

// ---- leaving --------------------------------------------------------------------------------------------------------

void LevelController::Klik_Game_Exit(int exit) {
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
    // The mode picks the message here and is kept for Klik_Game_Exit_Yes, which decides by it how
    // far to leave.
    ActivateAt(arrExitMessage, exitMode = exit);
    questionOpen = slowTo(0);
    popupConfirmation->setActive(true);
}

void LevelController::Klik_Game_Exit_No() {
    Click();
    questionOpen.release();
    popupConfirmation->setActive(false);
}

void LevelController::Klik_Game_Exit_Yes() {
    Click();
    // Any of the three holds may still be set when the player leaves, and one left over would slow
    // whatever comes next.
    for (TimeHold* hold : {&paused, &settingsOpen, &questionOpen}) hold->release();
    ++gameNumber;
    notice.end();
    InActivateAll(std::array{popupConfirmation, popupSkor, popupMenuTop, popupWinAntara, popupModeTimer, gameWorld});
    popupSetting->hide();
    // Names are saved while mode and the input fields still belong to this game.
    Klik_Name_Save();
    ChangeScene(SCENE_MODE);
    HideBanners();
    // Other exit modes end here, back in SCENE_MODE with this object alive. Only LeaveMode goes on
    // to the shell.
    if (exitMode != LeaveMode) return;
    popupWizard->hide();
    SplashManager2D_Script::instance->Show(Ui::translated("PLEASE_WAIT"), 2);
    AppManager_Script::instance->_Click_Challenge2D_Back();   // destroys this
}
