/*
 * Handlers behind the match's switches: they change a setting kept in InGameState_Script, pass it
 * on to the camera, ball, stadium or effect it governs, and rewrite the label that shows it.
 * Several come in pairs, a Klik method that steps the value and an Apply method that puts the
 * current value into effect, so the second can also run without a step. Choices with a list go
 * round it by a remainder, so a tap on the last leads to the first. The bubble methods at the end
 * remember which call for a pass is showing and limit how often one may come.
 */
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "match/presentation/Labels.hpp"

namespace {

struct BallSize {
    const char* label;
    float scale;
};
// Indexed by modeBallSize. With kUnscaledBall_m the radii come to 0.25, 0.375 and 0.46875 m.
constexpr BallSize kBallSizes[] = {{"M", 0.8f}, {"L", 1.2f}, {"XL", 1.5f}};
constexpr float kUnscaledBall_m = 0.3125f;   // its radius
constexpr const char* kNightModes[] = {"OFF", "N1", "N2"};
// The index of N2 in kNightModes, so the two must change together.
constexpr int kNightWithGlow = 2;
constexpr int64_t kCallForPassEvery_ms = 5000;

// The flag decides, not the object's own state: the object is set to whatever the flag becomes.
void FlipStadiumPart(bool& shown, Object& part) { part.setActive(shown = !shown); }

}   // namespace

// ---- the camera ----

void InGameState_Script::Klik_CameraMode_Activate(int num) {
    kameraMode = num;
    ApplyKameraMode();
}

// Exactly one mark lights up, or none if kameraMode lies outside the list.
void InGameState_Script::ApplyKameraMode() {
    test_case_camera_method = kameraMode;
    for (size_t i = 0; i < kameraModeAktifTanda.size(); ++i) kameraModeAktifTanda[i]->setActive(int(i) == kameraMode);
}

// Writes the wrapped counter back, so callers may step past the end: with four distances a counter
// of 4 becomes 0. The list must not be empty, as ChoiceWithin divides by its size.
float InGameState_Script::GetKameraDistance() {
    kameraDistanceCounter = ChoiceWithin(kameraDistanceCounter, arrKameraDistance);
    return kameraDistanceValue = arrKameraDistance[size_t(kameraDistanceCounter)];
}

void InGameState_Script::Klik_Menu_KameraDistance() {
    ++kameraDistanceCounter;
    // Has to come before the info window, because GetKameraDistance also sets the
    // kameraDistanceValue shown there.
    CameraManager_Script::instance->CameraMainScript->view = GetKameraDistance();
    Klik_ZoomInfo_Show(kameraDistanceValue);
}

void InGameState_Script::Klik_ZoomInfo_Show(float val) {
    zoomInfoValue->text(text(val, " m"));
    zoomInfoWindow->setActive(true);
    // A further tap while the window is open starts its time from zero again.
    zoomInfoToCloseTime = 0;
    zoomInfoToClose = true;
}

void InGameState_Script::Click_ChangePosisiKamera() {
    // Only the index is wrapped here, the counter keeps growing: with three entries a counter of 4
    // picks index 1.
    const float view_deg = arrFieldOfView[size_t(ChoiceWithin(++posisiKameraSelected, arrFieldOfView))];
    CameraManager_Script::instance->CameraMainScript->view = kameraDistanceValue = view_deg;
    start(DisplaySplashMessage(text("Camera Distance : ", view_deg)));
}

void InGameState_Script::Click_ToggleCameraNum() { Click_ToggleCameraNum(cameraNum + 1); }

// Cameras count from 0 and are labelled from 1: a step from 1 gives 2 % 2 = 0, shown as 1. A
// negative num would keep its sign in the remainder.
void InGameState_Script::Click_ToggleCameraNum(int num) {
    Camera_Script::instance->settingKamera = cameraNum = num % 2;
    cameraToggleNumText->text(text(cameraNum + 1));
}

void InGameState_Script::Click_ToggleCameraDistance() {
    Camera_Script::instance->settingKameraDistance = cameraDistance = !cameraDistance;
    cameraToggleDistanceText->text(OnOrOff(cameraDistance));
}

// ---- ball, night and effects ----

void InGameState_Script::Klik_Toggle_BallSize() {
    modeBallSize = (modeBallSize + 1) % int(std::size(kBallSizes));
    Apply_Toggle_BallSize();
}

// The object's scale and the body's radius are set separately and must come from the same factor,
// or the ball would bounce at another size than its object has. The index is not wrapped here.
void InGameState_Script::Apply_Toggle_BallSize() {
    const BallSize& size = kBallSizes[modeBallSize];
    bola->localScale(Vec3{1, 1, 1} * size.scale);
    if (const float radius_m = kUnscaledBall_m * size.scale; sphere->rgBody->radius() != radius_m)
        sphere->rgBody->radius(radius_m);
    modeBallSizeText->text(size.label);
}

void InGameState_Script::Klik_Toggle_NightMode() {
    auto& stadium = *StadiumManager_Script::instance;
    NightModeEnabled = (NightModeEnabled + 1) % int(std::size(kNightModes));
    // Saved before ApplyNightMode, which reads the choice back: with day still stored, a step from
    // OFF to N1 would be undone at once. N1 and N2 save the same choice and differ only in
    // NightModeEnabled.
    stadium.SavePilihanNuansa(NightModeEnabled > 0 ? stadium.NUANSA_MALAM : stadium.LightByDay());
    ApplyNightMode();
}

/// The stadium's own window chooses the night, too, and an earlier run may have.
void InGameState_Script::ShowNightMode() {
    const auto& stadium = *StadiumManager_Script::instance;
    // A stored night keeps N2 and lifts OFF to N1; anything else means OFF.
    NightModeEnabled = stadium.GetPilihanNuansa() == stadium.NUANSA_MALAM ? std::max(NightModeEnabled, 1) : 0;
    for (const auto& label : {NightModeEnableText, NightModeEnableText_Pinalti, NightModeEnableText_Challenge})
        if (label) label->text(kNightModes[NightModeEnabled]);
}

void InGameState_Script::ApplyNightMode() {
    auto& stadium = *StadiumManager_Script::instance;
    // First, because it may correct NightModeEnabled, which decides about the bloom below.
    ShowNightMode();
    stadium.SelectNuansa(stadium.GetPilihanNuansa());
    if (NightModeEnabled == kNightWithGlow) stadium.ForceBloomOn();
    else stadium.ForceBloomOff();
}

void InGameState_Script::Klik_Menu_Fire_Effect() {
    fireEffectEnable = !fireEffectEnable;
    ApplyFireEffectButton();
}

// The change flag goes up with each call, even if the value is the same. The three marks may be
// missing; the text and the frame must exist.
void InGameState_Script::ApplyFireEffectButton() {
    for (const auto& mark : {menuFireEffectAktif, menuFireEffectAktif_OnChallenge, menuFireEffectAktif_OnPinalti})
        if (mark) mark->setActive(fireEffectEnable);
    fireEffectChange = true;
    fireEffectStateText->text(OnOrOff(fireEffectEnable));
    imageFrameFireEffects_Off->setActive(!fireEffectEnable);
}

void InGameState_Script::Klik_Menu_Goal_Effect() {
    goalEffectEnable = !goalEffectEnable;
    ApplyGoalEffectButton();
}

void InGameState_Script::ApplyGoalEffectButton() {
    goalEffectChange = true;
    goalEffectStateText->text(OnOrOff(goalEffectEnable));
    imageFrameGoalEffects_Off->setActive(!goalEffectEnable);
}

void InGameState_Script::Klik_Stadion_Toggle1() { FlipStadiumPart(stadion1, *StadionObject1); }
void InGameState_Script::Klik_Stadion_Toggle2() { FlipStadiumPart(stadion2, *StadionObject2); }
void InGameState_Script::Klik_Stadion_Toggle3() { FlipStadiumPart(stadion3, *StadionObject3); }
void InGameState_Script::Klik_Stadion_Toggle4() { FlipStadiumPart(stadion4, *StadionObject4); }

// ---- calls for the ball ----

void InGameState_Script::SetBubbleExpresso_On(Player_Script& pl, Object& bubble) {
    isOnBubblePassingShow = true;
    currentBubbleShown = bubble;
    currentBubbleShown_Player = pl;
}

// The player stays remembered, so currentBubbleShown_Player tells who is calling only while the
// flag is set.
void InGameState_Script::SetBubbleExpresso_Off() {
    currentBubbleShown = nullptr;
    isOnBubblePassingShow = false;
}

// A yes outside the training guide also starts the next wait, so ask only when a bubble will
// really be shown. After one at 12000 ms, 16999 is refused and 17000 allowed.
bool InGameState_Script::isAllowedToBubbleOperan() {
    if (onTrainingMode && isOnTrainingGuideBeforeMatch) return true;
    if (Clock::sinceStart_ms() - lastShowBubbleOperan < kCallForPassEvery_ms) return false;
    lastShowBubbleOperan = Clock::sinceStart_ms();
    return true;
}
