/*
 * Runs the panel of quick settings and the pop-up for the length of a half. A click on a formation
 * or the duration first changes the value where it is kept, and the labels are then written from
 * there. The duration goes through the store: ApplySettingDurasi reads it back and hands it to the
 * labels, the rows and the clock. Opening the duration's pop-up hides the panel and slows the game
 * to 0, and closing it undoes both, so the two calls belong together.
 */
#include "app/AudioManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Wordings.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/OptionalSimple_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/presentation/Labels.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/RewardManager_Script.hpp"

// The family is loaded for the present game before it is asked for its active option. The icon may
// be null, as it is for the celebrations, and it keeps its old picture when the option has none.
static void ShowChosenOption(OptionFamily& family, Text& label, Image* icon) {
    family.Load(ClassRuntime::instance->gameId);
    label.text(family.getAktifInfo());
    if (const PicturePtr picture = family.getAktifInfo_Image(); picture && icon) icon->picture(picture);
}

// ---- the panel ----

void InGameState_Script::Update_QuickSetting_GUI() {
    ApplySettingDurasi();
    ShowFormationLabels();
    DanceManager_Script::instance->Load(ClassRuntime::instance->gameId);
    ShowChosenOption(*CelebrationManager_Script::instance, *quickSettingInfo_Celebration, nullptr);
    ShowChosenOption(*GoalEffectsManager_Script::instance, *quickSettingInfo_GolEffects, imageFrameGoalEffects.get());
    ShowChosenOption(*FireballEffectsManager_Script::instance, *quickSettingInfo_Fireball, imageFrameFireEffects.get());
    // The stored number passes through ChoiceWithin first, because the next line uses it as an
    // index without a check.
    selectedDiffcultyGame = ChoiceWithin(store().getGameDifficulty(0), GlobalClass::arrPilihanDifficulty);
    quickSettingInfo_Difficulty->text(GlobalClass::arrPilihanDifficulty[size_t(selectedDiffcultyGame)]);
    quickSettingInfo_Durasi_Title->translate("LABEL_SETTING_DURASI");
    quickSettingInfo_Fireball_Title->translate("LABEL_SETTING_FIREBALL");
    quickSettingInfo_GolEffects_Title->translate("LABEL_SETTING_GOL_EFFECTS");
}

void InGameState_Script::Klik_QuickSetting_OpenFromSquare() {
    // Remembered for the closing, which then leads back to the panel of the training instead of on
    // to the scoreboard.
    isOpenFromSquare = true;
    Klik_QuickSetting_Open();
}

/// Not before the choices are made: until then the player can go back.
static void CountTraining() {
    using Match = InGameState_Script;
    // The count starts from 0, so the first training is stored as 1 and reported twice: as
    // "training_open" and as "training_open_1".
    const int begun = store().getDataInt(Match::INFO_BUKA_TRAINING, 0) + 1;
    store().saveDataInt(Match::INFO_BUKA_TRAINING, begun);
    Match::FirebaseEventLog("training_open");
    Match::FirebaseEventLog(text("training_open_", begun));
}

void InGameState_Script::Klik_QuickSetting_Close() {
    popupQuickSetting->setActive(false);
    // The exchange stands first so that the flag is cleared even when the second test fails;
    // otherwise it would still be set at some later closing. A return to the training leaves here,
    // before anything is counted.
    if (std::exchange(isOpenFromSquare, false) && MatchManager_Script::instance->isOnGameSquare)
        return Klik_Training_Open();
    if (onTrainingMode) CountTraining();
    // The value 0 stands for the first half, anything else for a later one.
    if (bFirstHalf != 0) KoreoManager_Script::instance->LoadOnBabakKedua();
    else KoreoManager_Script::instance->LoadOnBabakPertama();
    start(ShowScorebarBig());
}

/// Before the first half the player comes from the panel of the training.
void InGameState_Script::Klik_QuickSetting_Back() {
    if (bFirstHalf == 0) {
        Klik_Training_Reset();
        inGameExtended->EnablePlayerNameParent(false);
        // Makes the closing below take its way back to the training. After the first half the flag
        // is left alone, and going back is then the same as closing.
        isOpenFromSquare = true;
    }
    Klik_QuickSetting_Close();
}

void InGameState_Script::Click_Setting_Difficulty() {
    quickSettingInfo_Difficulty->text(NextChoice(selectedDiffcultyGame, GlobalClass::arrPilihanDifficulty));
}

// ---- formations: they last until the next match is loaded ----

void InGameState_Script::ShowFormationLabels() {
    // The shapes in use are read afresh, so this can be called after any change. An index outside
    // its list throws, as at() checks it.
    const auto& shapes = *InGameExtended::instance;
    for (const auto& label : {formasiSeranganKitaText, formasiSeranganKitaMenuText, quickSettingInfo_FormasiSerangan})
        label->text(GlobalClass::arrPilihanFormasiSerangan.at(size_t(shapes.formasiKitaSeranganTipe)));
    for (const auto& label : {formasiBertahanKitaText, formasiBertahanKitaMenuText, quickSettingInfo_FormasiBertahan})
        label->text(GlobalClass::arrPilihanFormasiBertahan.at(size_t(shapes.formasiKitaBertahanTipe)));
}

void InGameState_Script::Click_Setting_FormasiSerangan() {
    // The index has to move on before the other two calls: the labels are read from it, and the
    // team is told to change only once the new shape is set.
    NextChoice(InGameExtended::instance->formasiKitaSeranganTipe, GlobalClass::arrPilihanFormasiSerangan);
    ShowFormationLabels();
    InGameExtended::instance->ChangeFormasiSeranganKita();
}

void InGameState_Script::Click_Setting_FormasiBertahan() {
    NextChoice(InGameExtended::instance->formasiKitaBertahanTipe, GlobalClass::arrPilihanFormasiBertahan);
    ShowFormationLabels();
    InGameExtended::instance->ChangeFormasiBertahanKita();
}

void InGameState_Script::Klik_BtnChangeFormasiSeranganKita() {
    displayPopupFormasiSerangan = !displayPopupFormasiSerangan;
    popupBtnChangeFormasiSeranganKita->setActive(displayPopupFormasiSerangan);
    ShowFormationLabels();
}

void InGameState_Script::Klik_BtnChangeFormasiBertahanKita() {
    displayPopupFormasiBertahan = !displayPopupFormasiBertahan;
    popupBtnChangeFormasiBertahanKita->setActive(displayPopupFormasiBertahan);
    ShowFormationLabels();
}

// ---- how long a half lasts ----

/// The choice "5 minutes" is one half's.
static std::string BothHalves(int choice) {
    // A choice that reads "5 minutes" is shown as "2 × 5 minutes", the length of the whole match.
    return Utiliti::Retranslate(text("2 × ", Wordings::Shown(GlobalClass::arrPilihanDurasi[size_t(choice)])));
}

void InGameState_Script::ApplySettingDurasi() {
    selectedDurasiGame = ScorerTimeHUD::ChosenDuration();
    const std::string length = BothHalves(selectedDurasiGame);
    for (const auto& row : listDurasiItem) {
        row->label->text(BothHalves(row->index));   // he may have chosen another language since
        row->SetEnable(row->index == selectedDurasiGame);
    }
    popupGameDurationInfo->translate("AKTIFKAN_GAME_DURATION_INFO", length);
    // Some of these labels may be unset, and are then passed over.
    for (const auto& shown : {menu_DurationText, menuQuick_DurationText, quickSettingInfo_Durasi})
        if (shown) shown->text(length);
    ScorerTimeHUD::instance->pilih = selectedDurasiGame;
}

void InGameState_Script::Klik_Game_Duration_Open() {
    popupQuickSetting->setActive(false);
    // Begins at the number of rows already there, so a second opening adds none. They must exist
    // before ApplySettingDurasi, which writes their texts and marks the chosen one.
    for (int i = int(listDurasiItem.size()); i < std::ssize(GlobalClass::arrPilihanDurasi); ++i) {
        const auto row = parentGameDuration->add(durationRowTemplate, text("duration-", i));
        row->index = i;
        listDurasiItem.push_back(row);
    }
    ApplySettingDurasi();
    DisableArr({popupGameDurationVideoAds, popupGameDurationDisabled});
    // The game stays slowed for as long as this is held; Klik_Game_Duration_Close releases it.
    durationHold = slowTo(0);
    popupGameDuration->setActive(true);
}

void InGameState_Script::Klik_Game_Duration_Pilih(int selected) {
    store().setGameDurasi(selected);
    if (OnGameMode && !InGameExtended::instance->isOnChallenge()) {   // the clock goes on from the same minute
        auto& clock = *ScorerTimeHUD::instance;
        // Has to be worked out with the old multiplier, before it is replaced. Example: 100 s at a
        // multiplier of 2 are 200 played; if the new one is 4, the clock is set to 50, and 50 * 4
        // is 200 again. In a challenge, or with no game on, the choice is stored and the clock
        // left alone.
        const float played_s = clock.timeMatch * clock.multiplier_effect;
        clock.SetMultiplierEffect();
        clock.timeMatch = played_s / clock.multiplier_effect;
    }
    Klik_Game_Duration_UI_Update();
}

void InGameState_Script::Click_Setting_Durasi() {
    // Goes the same way as a choice from the list, so a running clock is converted here too.
    Klik_Game_Duration_Pilih(ChoiceWithin(selectedDurasiGame + 1, GlobalClass::arrPilihanDurasi));
}

void InGameState_Script::Klik_Game_Duration_UI_Update() {
    DisableArr({popupGameDurationVideoAds, popupGameDurationDisabled});
    AudioManager_Script::instance->PlayAudioKlik();
    ApplySettingDurasi();
}

void InGameState_Script::Klik_Game_Duration_ConfirmYes() {
    RewardManager_Script::instance->Klik_Watch_VideoAds_ForGameDuration();
}

void InGameState_Script::Klik_Game_Duration_Close() {
    popupGameDuration->setActive(false);
    popupQuickSetting->setActive(true);
    durationHold.release();
}
