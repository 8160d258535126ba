/*
 * Switches between the cameras of a match and moves those for the keepers, the user's man and the
 * stands. A request only sets mode and isChangeMode; the next onUpdate compares this with what
 * films now and lets ChangeMode switch the camera objects. A timed preview adds delayMode and ends
 * through EndPreview, which asks for the main camera in the same way. The camera items take their
 * place when enabled and turn after their target in the late update.
 */
#include "match/presentation/CameraManager_Script.hpp"

#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/widget.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto cameraManagerExposed =
    Exposed<CameraManager_Script>("CameraManager_Script")
        .FIELD(CameraMain)
        .FIELD(CameraMainScript)
        .FIELD(CameraKiperKita)
        .FIELD(CameraKiperLawan)
        .FIELD(CameraPemain)
        .FIELD(CameraStadium)
        .FIELD(CameraKoreo)
        .FIELD(modeButtons)
        .FIELD(mode)
        .HANDLER(Klik_ChangeMode);
static auto cameraItemExposed = Exposed<CameraItem_Script>("CameraItem_Script").FIELD(mode);
static auto cameraPlaceExposed = Exposed<PosisiKameraItem_Script>("PosisiKameraItem_Script").FIELD(zoom);

constexpr Vec3 kKoreoCameraPivot{0, 10, 0};

void CameraManager_Script::Klik_ChangeMode(CameraMode modeVal) {
    mode = modeVal;
    isChangeMode = true;
}

void CameraManager_Script::Klik_ChangeModeAndBackToMain(CameraMode modeVal, float delayVal, bool toggleCanvasVal) {
    // A look that is still on its way has to give the menus back, whatever the new one asks for.
    toggleCanvas = toggleCanvasVal || (delayMode && toggleCanvas);
    if (toggleCanvasVal) AppManager_Script::instance->Klik_CanvasMain_Toggle(false);
    Klik_ChangeMode(modeVal);
    delayDuration = delayVal;
    delayMode = true;
}

void CameraManager_Script::EndPreview() {
    // Clearing the flag here makes a second call, or one without a preview, leave mode and menus
    // alone.
    if (!std::exchange(delayMode, false)) return;
    Klik_ChangeMode(MODE_MAIN);
    if (auto* shell = AppManager_Script::instance.get(); shell && toggleCanvas) shell->Klik_CanvasMain_Toggle(true);
}

void CameraManager_Script::RestartMain() {
    CameraMain->setActive(false);
    CameraMain->setActive(true);
}

/// Names and speech bubbles belong to the play: they stay out of what a menu shows with the camera.
static void HideLabelsDuringPreviews(const CameraManager_Script& cameras) {
    const auto* match = InGameState_Script::instance.get();
    const auto* modes = InGameExtended::instance.get();
    const auto* broadcast = Camera_Script::instance.get();
    if (!match || !modes || !modes->playerNameParentObject) return;
    const bool preview = cameras.delayMode || match->isOnStadiumCustom || match->poseBeforePreview ||
                         (broadcast && broadcast->isPending);
    // The wanted state stays in playerNameParentObject_Val, so the labels return to it by
    // themselves after the preview.
    modes->playerNameParentObject->setActive(modes->playerNameParentObject_Val && !preview);
}

void CameraManager_Script::onUpdate() {
    HideLabelsDuringPreviews(*this);
    // The comparison catches what nobody requests: a goal, or its end, changes WhoFilms without
    // touching isChangeMode. The exchange stands first so that the flag is used up in either case.
    if (std::exchange(isChangeMode, false) || films != WhoFilms()) ChangeMode();
    if (delayMode) {
        delayDuration -= Clock::realDelta;
        // A choreography may outlast its delay: the count runs on below zero, and the look ends in
        // the first update that finds the finale step.
        const bool koreoRuns =
            mode == MODE_KOREO && KoreoManager_Script::instance->koreoAnimateStep != KoreoManager_Script::kStepFinale;
        if (delayDuration <= 0 && !koreoRuns) EndPreview();
    }
    if (mode == MODE_KOREO) {
        // 0.026601 turns a second are about 9.6 degrees, so a frame of 0.02 s turns it by 0.19.
        const float turn_deg = MoonOrbitSpeedKoreo * Clock::realDelta * 360;
        const Pose turned = turnedAbout(CameraKoreo->pose(), kKoreoCameraPivot, {0, 1, 0}, turn_deg);
        CameraKoreo->position(turned.position);
        CameraKoreo->turn(turned.turn);
    }
}

/// Only the main one goes to the scorer and celebrates with him; a preview keeps its own.
CameraManager_Script::CameraMode CameraManager_Script::WhoFilms() const {
    const auto* match = InGameState_Script::instance.get();
    return match && match->state == InGameState::GOAL && !delayMode ? MODE_MAIN : mode;
}

void CameraManager_Script::ChangeMode() {
    // In the order of CameraMode, whose value is the index below; a new mode needs its camera at
    // the matching place.
    const Ref<Object> cameras[] = {
        CameraMain, CameraKiperKita, CameraKiperLawan, CameraPemain, CameraStadium, CameraKoreo};
    films = WhoFilms();
    // Has to come before all cameras are switched off: the cut is wanted only if the main one was
    // off until now, and activeSelf could no longer tell.
    if (films != MODE_MAIN) Camera_Script::instance->GiveWayToAnother();
    else if (!CameraMain->activeSelf()) Camera_Script::instance->CutToNextShot();
    for (const auto& camera : cameras) camera->setActive(false);
    if (size_t(films) < std::size(cameras)) cameras[size_t(films)]->setActive(true);
    // The buttons show the chosen mode, not films, so a goal leaves the user's choice marked.
    for (size_t i = 0; i < modeButtons.size(); ++i) modeButtons[i]->chosen(i == size_t(mode));
}

// ---- behind a keeper, behind the user's man ----

constexpr float kOverKeeper_m = 2, kBehindKeeper_m = 3, kBehindMan_m = 7, kOverMan_m = 7;
/// Further back the camera would hang in the net.
constexpr float kKeeperCameraNearestToNet_z = 54.4f;

static Vec3 PlaceBehind(const Object& man) {
    return man.position() - man.forward() * kBehindMan_m + man.up() * kOverMan_m;
}

void CameraItem_Script::onEnable() {
    auto* match = InGameState_Script::instance.get();
    if (!match) return;
    // Set before UsersMan is called below, which finds nobody without it.
    sphere = match->sphere;
    if (mode == CameraMode::MODE_KIPER_KITA || mode == CameraMode::MODE_KIPER_LAWAN) {
        const bool ours = mode == CameraMode::MODE_KIPER_KITA;
        target = sphere->object();
        Vec3 place =
            (ours ? match->keeper : match->keeper_oponent)->position() + Vec3{0, kOverKeeper_m, -kBehindKeeper_m};
        // From a keeper at z = -53 the 3 m would lead to -56; the camera stops at -54.4, and its
        // look is reckoned from there.
        place.z = std::clamp(place.z, -kKeeperCameraNearestToNet_z, kKeeperCameraNearestToNet_z);
        object().place(place, lookAlong(target->position() - place));
    } else if (const Object* man = mode == CameraMode::MODE_PEMAIN ? UsersMan() : nullptr) {
        object().place(PlaceBehind(*man), lookAlong(man->position() - PlaceBehind(*man)));
    }
}

/// Calm while it has him near the middle, and quick to turn before he leaves the picture.
static Quat TurnedAfter(const Object& camera, const Object& followed) {
    constexpr float kCalm_deg = 6;
    const Quat wanted = lookAlong(followed.position() - camera.position());
    // The share of the turn grows with the square of the angle. In a frame of 0.02 s, 18 degrees
    // off gives 0.02 * (1 + 3 * 3) = 0.2 of the way, 2 degrees only 0.022. The cap at 1 keeps a
    // wide angle or a long frame from turning it past the target.
    const float aside = angleBetween(camera.turn(), wanted) / kCalm_deg;
    return slerp(camera.turn(), wanted, std::min(Clock::delta * (1 + aside * aside), 1.0f));
}

void CameraItem_Script::onLate() {
    Object& camera = object();
    // Asked anew each frame, since the man can change; with none the camera stands still.
    if (mode == CameraMode::MODE_PEMAIN) target = UsersMan();
    if (!target) return;
    camera.turn(TurnedAfter(camera, *target));
    // Goes 2% of the way in a frame of 0.02 s, so it trails him and swings round softly when he
    // turns.
    if (mode == CameraMode::MODE_PEMAIN) camera.position(mix(camera.position(), PlaceBehind(*target), Clock::delta));
}

Object* CameraItem_Script::UsersMan() const {
    if (!sphere) return nullptr;
    const bool carries = InGameState_Script::instance->sphereState == InGameState_Script::SPHERE_STATE_HOLD_KITA;
    const auto man = carries ? sphere->getOwnerScript() : sphere->inputPlayerScript;
    return man ? &man->object() : nullptr;
}
