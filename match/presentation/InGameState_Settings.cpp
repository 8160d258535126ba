/*
 * Loads the player's match settings from the store, applies them to scene, sound and labels, and
 * moves each one on when its button is pressed. ApplySetting makes the first pass; later a click
 * handler changes one field, then stores, shows and applies it, often through the same Apply
 * method. Most choices are indices into the arrPilihan lists of GlobalClass, and the index is what
 * gets stored. The previews share poseBeforePreview, isGoalFramePreview and the runs menuPreview
 * and controlsPreview, which EndPreviews winds up together.
 */
#include "app/AudioManager_Script.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/GolTextureManager_Script.hpp"
#include "engine/base/texts.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Labels.hpp"
#include "modes/InGameExtended.hpp"
#include "scenery/stadium/pitch.hpp"

namespace {

// The values are compared with an index into GlobalClass::arrPilihanEfekGawang, so their order has
// to follow that list: 0 plays nothing, 2 sinks the frame.
enum GoalFramePreview { NoPreview, Explodes, Sinks };   // pilihanEfekGawang
constexpr float kGoalFramePreview_s = 3.5f, kStadiumPreview_s = 3, kControlsPreview_s = 2;
constexpr float kPreviewCameraHeight_m = 12;
constexpr int kVolumeSteps = 5;
constexpr int kBannerLetters = 5;

void ClickOfSetting() { AudioManager_Script::instance->PlayAudioKlik(); }

std::string CountOfExpressions(const std::vector<ParticleGol>& own) {
    return own.empty() ? "DEFAULT" : text(own.size(), " Pilihan");
}
std::string VolumeLabel(float share) { return text(std::lround(share * 100), " %"); }

void LoadGoalExpressions(MatchSettings& match) {
    auto& own = *GolTextureManager_Script::instance;
    own.Load(true);
    match.menu_EkspresiGolText->text(CountOfExpressions(own.listEkspresiGol));
    match.menu_EkspresiKeGolAnText->text(CountOfExpressions(own.listEkspresiKeGolAn));
    match.menu_EkspresiGolBunuhDiriText->text(CountOfExpressions(own.listEkspresiGolBunuhDiri));
}

// The stored text holds the upper line, the mark XBNNBX and what follows it. Without the mark,
// find gives npos and substr takes the whole text. A text of two units or fewer leaves the label
// as it was, but CustomBannerLoad runs in either case.
void LoadOwnBanner(InGameState_Script& match) {
    const std::string stored = store().getCustomBannerIsi("");
    if (utf8::units(stored) > 2) {
        const std::string upper = stored.substr(0, stored.find("XBNNBX"));
        // Both sizes are in bytes, so the comparison also holds for letters of several bytes.
        // "GARUDA" becomes "GARUD...", while "GARUD" is shown whole.
        const std::string_view begin = utf8::firstCharacters(upper, kBannerLetters);
        match.menu_CustomBannerText->text(text(begin, begin.size() < upper.size() ? "..." : ""));
    }
    match.CustomBannerLoad();
}

void CutTheGrass(const MatchSettings& settings) {
    const float widths[] = {settings.lapanganTexture, settings.lapanganTexture2, settings.lapanganTexture3};
    // ApplySetting hands over the stored number unchecked. The cast turns a negative one into a
    // huge one, so this single test covers both ends, and the grass then keeps its present cut.
    if (size_t(settings.pilihanLapangan) >= std::size(widths)) return;
    for (const auto& grass : settings.lapanganMaterial) grass->cut(widths[settings.pilihanLapangan]);
}

// The caller sets tolvashKomentatorPremium first; as 0 or 1 it also picks the label. The menu
// entry depends on a separate setting and disappears when that is 0, though the audio manager is
// still given the choice.
void ShowCommentary(MatchSettings& settings) {
    settings.menu_TolvashPremiumText->text(GlobalClass::arrPilihanTolvashPremium[settings.tolvashKomentatorPremium]);
    settings.menuTolvashPremium->setActive(Settingan::getEnableSoundTolvashStandard() != 0);
    AudioManager_Script::instance->tolvashKomentatorPremium = settings.tolvashKomentatorPremium;
}

}   // namespace

// pilihanStadium is not read here, so it must hold a valid index before the call:
// ApplySettingStadium looks it up with at(), which throws outside the list. Within the pass, each
// field is set before the helper that uses it, as with pilihanLapangan before CutTheGrass.
void InGameState_Script::ApplySetting() {
    tolvashKomentatorPremium = store().getSettingTolvashPremium(1) != 0;
    ShowCommentary(*this);
    LoadSettingAudioOnOff();
    pilihanAudioTheme = store().getSettingAudioTheme(0);
    ApplySettingAudioTheme();
    ApplySettingDurasi();
    // The stored index may not fit the list, and ShowSettingLabels later uses this field as an
    // index without a further check.
    pilihanEfekGawang = ChoiceWithin(store().getSettingEfekGawang(1), GlobalClass::arrPilihanEfekGawang);
    LoadGoalExpressions(*this);
    LoadOwnBanner(*this);
    pilihanLapangan = store().getSettingLapangan(0);
    CutTheGrass(*this);
    ApplySettingStadium();
    menu_GolText->text(text(PerformanceClass::GolView()));
    PerformanceClass::rewardFiturLoad();
    if (OnGameMode) {   // the home screen has no teams
        CekStamina();
        CekStamina_UpdateGUI();
    }
    InitSettingSlowMotionOnGoal_OnOff();
}

// Writes labels only and changes no setting. Pitch is brought within its list here because its
// field holds the stored number as it came; light, goal effect and gamepad are indexed directly
// and must already be in range.
void InGameState_Script::ShowSettingLabels() {
    menu_AudioText->text(VolumeLabel(GlobalClass::GetGameVolume()));
    menu_EfekGawangGolText->text(GlobalClass::arrPilihanEfekGawang[size_t(pilihanEfekGawang)]);
    menu_LapanganText->text(
        GlobalClass::arrPilihanLapangan[size_t(ChoiceWithin(pilihanLapangan, GlobalClass::arrPilihanLapangan))]);
    menu_NuansaCahayaText->text(GlobalClass::arrPilihanNuansa[size_t(pilihanNuansa)]);
    menu_GamepadText->text(GlobalClass::arrPilihanGamepad[size_t(pilihanGamepad)]);
    ShowFormationLabels();
}

// ---- sound ----

void InGameState_Script::Click_Setting_TolvashPremium() {
    tolvashKomentatorPremium = !tolvashKomentatorPremium;
    store().setSettingTolvashPremium(tolvashKomentatorPremium);
    ShowCommentary(*this);
    ClickOfSetting();
}

void InGameState_Script::LoadSettingAudioOnOff() {
    audioOnOff = store().getSettingAudioOnOff(1) != 0;
    ApplySettingAudioOnOff();
}

// Serves both loading and clicking, so loading also writes the value back, and a new player's
// default of 1 becomes a stored one. ENABLE_AUDIO is left to the click handler.
void InGameState_Script::ApplySettingAudioOnOff() {
    listenerMuted(!audioOnOff);
    for (const auto& label : {menu_AudioOnOffText, labelAudioStateText}) label->text(OnOrOff(audioOnOff));
    popupSoundAudioAktif->setActive(audioOnOff);
    store().setSettingAudioOnOff(audioOnOff);
}

void InGameState_Script::Click_Setting_AudioOnOff() {
    audioOnOff = !audioOnOff;
    ApplySettingAudioOnOff();
    ClickOfSetting();
    // A machine that struggles does not even start the sounds that nobody hears.
    const bool struggles = fpsRecent < (ScorerTimeHUD::instance->minutes < 45 ? 15 : 10);
    // Switching on sets ENABLE_AUDIO every time; switching off clears it only on a slow machine,
    // and otherwise the listener is merely muted. At 12 frames a second it is cleared in minute
    // 30, where the limit is 15, but not in minute 60, where it is 10.
    if (audioOnOff || struggles) AudioManager_Script::instance->ENABLE_AUDIO = audioOnOff;
}

void InGameState_Script::Klik_PopupSound_Toggle() { Click_Setting_AudioOnOff(); }
// Mutes without touching audioOnOff, so that resuming can return to the player's own choice and
// does not unmute a game he has silenced.
void InGameState_Script::Klik_Audio_Pause() { listenerMuted(true); }
void InGameState_Script::Klik_Audio_Resume() { listenerMuted(!audioOnOff); }

void InGameState_Script::Click_Setting_AudioVolume() {
    // Each click goes one fifth up, from 80 % back to 0. The 0.01 keeps a product just below a
    // whole number from being cut to the step beneath. A volume of 0.6 gives step 3 and then 0.8;
    // 0.5 gives step 2 and then 0.6; a full 1 gives step 5 and then 0.2.
    const int step = int(GlobalClass::GetGameVolume() * kVolumeSteps + 0.01f);   // a new player's lies between two
    volume = float((step + 1) % kVolumeSteps) / kVolumeSteps;
    GlobalClass::SetGameVolume(volume);
    AudioManager_Script::instance->ApplyChangeVolume();
    menu_AudioText->text(VolumeLabel(volume));
    ClickOfSetting();
}

// The index may arrive one past the end, because Click_Setting_AudioTheme only counts up. It has
// to be brought within the list before it is stored and used for the labels.
void InGameState_Script::ApplySettingAudioTheme() {
    pilihanAudioTheme = ChoiceWithin(pilihanAudioTheme, GlobalClass::arrPilihanAudioTheme);
    store().setSettingAudioTheme(pilihanAudioTheme);
    for (const auto& label : {menu_AudioThemeText, menuQuick_AudioThemeText})
        label->text(GlobalClass::arrPilihanAudioTheme[size_t(pilihanAudioTheme)]);
    AudioManager_Script::instance->UpdateStadionAudioTheme(pilihanAudioTheme);
}

void InGameState_Script::Click_Setting_AudioTheme() {
    ++pilihanAudioTheme;
    ApplySettingAudioTheme();
    ClickOfSetting();
}

// ---- light, grass and stands ----

void InGameState_Script::ApplySettingNuansa() {
    store().setSettingNuansa(pilihanNuansa);
    cahayaAdditional->setActive(pilihanNuansa != 0);
    menu_NuansaCahayaText->text(GlobalClass::arrPilihanNuansa.at(size_t(pilihanNuansa)));
}

void InGameState_Script::Click_Setting_Nuansa() {
    NextChoice(pilihanNuansa, GlobalClass::arrPilihanNuansa);
    ApplySettingNuansa();
    ClickOfSetting();
}

void InGameState_Script::Click_Setting_Lapangan() {
    menu_LapanganText->text(NextChoice(pilihanLapangan, GlobalClass::arrPilihanLapangan));
    store().setSettingLapangan(pilihanLapangan);
    CutTheGrass(*this);
    ClickOfSetting();
}

// Does not store the choice, since ApplySetting calls it too; the click handler stores it before
// calling.
void InGameState_Script::ApplySettingStadium() {
    menu_StadiumText->text(GlobalClass::arrPilihanStadium.at(size_t(pilihanStadium)));
    stadiumBoxy->setActive(pilihanStadium == 0);
}

void InGameState_Script::Click_Setting_Stadium() {
    NextChoice(pilihanStadium, GlobalClass::arrPilihanStadium);
    store().setSettingStadium(pilihanStadium);
    ApplySettingStadium();
    if (OnGameMode)
        CameraManager_Script::instance->Klik_ChangeModeAndBackToMain(
            CameraManager_Script::MODE_STADIUM, kStadiumPreview_s, true);
    ClickOfSetting();
}

// ---- goals ----

void InGameState_Script::Click_Setting_EfekGawang() {
    FirebaseEventLog("game_efekgawang");
    menu_EfekGawangGolText->text(NextChoice(pilihanEfekGawang, GlobalClass::arrPilihanEfekGawang));
    store().setSettingEfekGawang(pilihanEfekGawang);
    if (!OnGameMode) return;   // the home screen has no goal to show it on
    // An earlier preview may have left the frames broken or sunk, so they are restored before the
    // next effect begins. For the choice without an effect this is all that happens.
    RestoreGoalFrames();
    if (pilihanEfekGawang == NoPreview) return;

    // Tells EndPreviews that there are frames to put back.
    isGoalFramePreview = true;
    DisplaySplashMessageDirect(pilihanEfekGawang == Sinks ? "PREVIEW TENGGELAMKAN!" : "PREVIEW MELEDUK");
    start(pilihanEfekGawang == Sinks ? TenggelamkanGawang(true) : DestroyGawang(true));
    menuPreview.restart(MenuHideShowPreview());
}

// Saves the camera's pose, cuts to a view of the goal from above and closes the menu for 3.5 s of
// real time, with the message changing halfway at 1.75 s. The pose must be saved before the cut,
// or EndPreviews would return the camera to the preview's own place.
Routine InGameState_Script::MenuHideShowPreview() {
    Lens& lens = *CameraManager_Script::instance->CameraMainScript;
    poseBeforePreview = lens.object().pose();
    const Vec3 place = atHeight(poseBeforePreview->position, kPreviewCameraHeight_m);
    lens.cut(place, lookAlong(gawangKita->position() - place), lens.view);
    Click_GameMenu_Sementara_Close();
    co_await RealSeconds(kGoalFramePreview_s / 2);
    DisplaySplashMessageDirect("Preview...");
    co_await RealSeconds(kGoalFramePreview_s / 2);
    Click_GameMenu_Sementara_Open();
    EndPreviews();
}

void InGameState_Script::EndPreviews() {
    auto& cameras = *CameraManager_Script::instance;
    cameras.EndPreview();
    controlsPreview.end();
    menuPreview.end();
    if (isGoalFramePreview) RestoreGoalFrames();
    // The exchange empties the saved pose while reading it. A second call, or one with no goal
    // preview behind it, therefore moves no camera and closes no message.
    if (const auto before = std::exchange(poseBeforePreview, {})) {
        cameras.CameraMain->place(before->position, before->turn);
        Klik_CloseSplashMessage();
    }
}

void InGameState_Script::InitSettingSlowMotionOnGoal_OnOff() {
    slowMotionOnGoal_OnOff = store().getSettingSlowMotionOnGoalOnOff(1) == 1;
    menu_SlowMotionOnGoal_OnOffText->text(OnOrOff(slowMotionOnGoal_OnOff));
}

void InGameState_Script::ApplySettingSlowMotionOnGoal_OnOff() {
    menu_SlowMotionOnGoal_OnOffText->text(OnOrOff(slowMotionOnGoal_OnOff));
    store().setSettingSlowMotionOnGoalOnOff(slowMotionOnGoal_OnOff);
}

void InGameState_Script::Click_Setting_SlowMotionOnGoal_OnOff() {
    slowMotionOnGoal_OnOff = !slowMotionOnGoal_OnOff;
    ApplySettingSlowMotionOnGoal_OnOff();
}

void InGameState_Script::ApplySettingReplayOnOff() {
    if (menu_ReplayOnOffText) menu_ReplayOnOffText->text(OnOrOff(replayOnOff));   // no screen offers the choice
    store().setSettingReplayOnOff(replayOnOff);
}

void InGameState_Script::Click_Setting_ReplayOnOff() {
    replayOnOff = !replayOnOff;
    ApplySettingReplayOnOff();
}

// ---- stick and buttons ----

/// A pad that the user has put away is too faint to be seen, but there: else its keys would not be answered.
static void ShowPadAsChosen(const InGameState_Script& match) {
    constexpr float kPutAway = 0.002f;
    const bool shown =
        match.displayControl || match.inGameExtended->isOnChallengeMoment();   // no tool brings it back there
    for (const auto& half : {match.parentGameControlDirection, match.parentGameControlMain})
        half->get<Widget>()->alpha(shown ? 1 : kPutAway);
}

void InGameState_Script::ApplySettingGamepad() {
    ShowPadAsChosen(*this);
    store().setSettingGamepad(pilihanGamepad);
    menu_GamepadText->text(GlobalClass::arrPilihanGamepad.at(size_t(pilihanGamepad)));
    // Only a match has the pad to rearrange; on the home screen the choice is just stored and
    // shown.
    if (OnGameMode) MoveInArr({parentGameControlDirection, parentGameControlMain, popupGameControlDirection});
}

void InGameState_Script::Click_Setting_Gamepad() {
    NextChoice(pilihanGamepad, GlobalClass::arrPilihanGamepad);
    ApplySettingGamepad();
}

// Each click restarts the wait, so the pad stays up for 2 s after the last one: clicks at 0 s and
// 1.5 s end the preview at 3.5 s.
void InGameState_Script::Click_Setting_Gamepad_Preview() {
    Click_Setting_Gamepad();
    controlsPreview.restart(TurnOff_ApplySettingGamepad());
}

Routine InGameState_Script::TurnOff_ApplySettingGamepad() {
    co_await RealSeconds(kControlsPreview_s);
    ApplySettingGamepadOff();
}

void InGameState_Script::Klik_ToggleControl() {
    displayControl = !displayControl;
    ShowPadAsChosen(*this);
}
