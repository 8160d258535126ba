/*
 * Turns the stick into a far point on the pitch for the controlled man to run to, and looks after
 * the two button layouts and the clearing of requests. ReadJoystick finds the man, converts the
 * stick's axes to a pitch direction according to the camera, and stores the target that running
 * and pass aiming share. The layout number picks the panels shown and the button on which a press
 * effect plays, and is saved whenever it is applied. WatchJoystickAfterUpdate centres the stick
 * once when play stops.
 */
#include "match/control/InGameState_Controls.hpp"

#include <algorithm>
#include <cmath>

#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Camera_Script.hpp"

static auto padExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(BtnArahPemain)
        .FIELD(parentGameControlDirection)
        .FIELD(popupGameControlDirection)
        .FIELD(parentGameControlMain)
        .FIELD(cornerButtons)
        .FIELD(openPlayPanels)
        .FIELD(controlModeKita_v1)
        .FIELD(controlModeKita_v2)
        .FIELD(controlModeLawan_v1)
        .FIELD(controlModeLawan_v2)
        .FIELD(modeControlMode)
        .FIELD(modeControlModeText)
        .FIELD(BtnStyleArr)
        .FIELD(BtnInstntArr)
        .FIELD(BtnBananatArr)
        .FIELD(BtnShootArr)
        .FIELD(BtnAssistArr)
        .FIELD(BtnSwitchArr)
        .FIELD(BtnTackleArr)
        .FIELD(BtnStealArr)
        .FIELD(HelpPosisiPassingButtonArr)
        .FIELD(btnControlSprint)
        .FIELD(btnControlSprintHoldLawan)
        .FIELD(controDirectionTarget)
        .FIELD(ENABLE_SMOOTHING_OWNER_v2)
        .FIELD(ENABLE_PASSSING_PRE)
        .FIELD(ENABLE_PRE_RUNNING_KITA_ON_MANUAL_TOUCH)
        .HANDLER(Klik_Toggle_ControlMode);

namespace {

constexpr float kStickReach_m = 200;      // how far away the point lies that the stick sends a man to
constexpr float kStickGrace_s = 0.5f;     // he runs on for this long after it is let go
constexpr float kStickFullSpeed = 0.2f;   // share of its way from which he runs at full speed
constexpr float kStickArrow_m = 2;        // from the man to the arrow
constexpr int kPressEffect = 3;
constexpr int kLayoutHelpDone = 20;

/// The way on the pitch that the picture shows as the stick's direction, as long as the stick is pushed far.
Vec3 WayOfStick(Vec2 axes) {
    // In other camera modes only the lens's yaw turns the stick, so a steep downward view does not
    // shorten the way. If the camera manager or the lens is missing, the main camera's rule below
    // applies.
    const auto* cameras = CameraManager_Script::instance.get();
    const Lens* lens = Lens::filming();
    if (cameras && cameras->mode != CameraManager_Script::MODE_MAIN && lens)
        return turnAbout({0, 1, 0}, yawOf(lens->object().forward())) * Vec3{axes.x, 0, axes.y};
    // The main camera films along x, from the side that its preset names.
    const auto* camera = Camera_Script::instance.get();
    // With preset 0, stick up (0, 1) becomes (-1, 0, 0) and stick right (1, 0) becomes (0, 0, 1).
    // Other presets view from the opposite side, so both signs flip.
    if (camera && camera->settingKamera != 0) axes = -axes;
    return {-axes.y, 0, axes.x};
}

}   // namespace

void InGameState_Script::ResetControlRequests() {
    // The casts limit the assignment to the request bases, which return to their defaults, while
    // settings and scene references in MatchControls survive. This goes first because the calls
    // below, such as UpdateControlRebutInfo, show the cleared values.
    static_cast<MatchRequests&>(*this) = {};
    static_cast<MatchTouchRequests&>(*this) = {};
    chargeHold.release();
    slidingDragHold.release();
    // Ending the routine early means it never reaches its own closing step, so the popup is hidden
    // by hand.
    jumpMessage.end();
    popupMessageJump->setActive(false);
    ShowHideShootCounter(false);
    Klik_UnderPerformanceMessage_Close();
    Klik_Control_Autonomous_Close();
    UpdateControlRebutInfo();
    AktivateTackleBtn(true);
    TriggerPosisiArahShootGawang(false);
    EnableSasaranPassingPlace(false);
    EnableShuriken_Direction(false);
    sasaranSlidingOnTouchPlace->setActive(false);
    SegmentDrag_Off();
    DestroySimulasiDrag();
}

void InGameState_Script::ShowGameControl() { ApplySettingGamepad(); }

void InGameState_Script::SetTimeScale(float val) {
    // A value of 1 gives up this hold instead of asking for normal speed. The slow-down of a power
    // shot has its own chargeHold and is not touched.
    if (val == 1) timeScaleHold.release();
    else timeScaleHold = slowTo(val);
}

// A carrier from the user's team comes before the ball's input player. The result can be null, so
// callers check it.
Player_Script* InGameState_Script::ControlledPlayer() const {
    Player_Script* carrier = sphere->owner_script.get();
    return sphere->owner && carrier && carrier->isPlayerKita ? carrier : sphere->inputPlayerScript.get();
}

// ---- the two layouts ------------------------------------------------------------------------------------------------

void InGameState_Script::Klik_Toggle_ControlMode() {
    modeControlMode = (modeControlMode + 1) % 2;
    Apply_Toggle_ControlMode();
    store().saveDataInt(TABLE_SUDAH_HELP_CONTROL_MODE, kLayoutHelpDone);
    AnswerTutorial(isHelp_WaitingForResponse_ControlMode, isHelp_WaitingForResponse_ControlMode_Result);
}

void InGameState_Script::Apply_Toggle_ControlMode() {
    // Attack and defence panels change together, so a value of 0 or 1 shows one layout of each.
    controlModeKita_v1->setActive(modeControlMode == 0);
    controlModeLawan_v1->setActive(modeControlMode == 0);
    controlModeKita_v2->setActive(modeControlMode == 1);
    controlModeLawan_v2->setActive(modeControlMode == 1);
    modeControlModeText->text(text(modeControlMode + 1));
    store().saveDataInt(TABLE_CONTROL_OPTIONS, modeControlMode);
}

void InGameState_Script::PlayPressEffect(const std::vector<Ref<Object>>& button) const {
    // Each button list needs an entry for both layouts; at() throws if the current one is missing.
    EffectsManager_Script::instance->PlayEffects(button.at(size_t(modeControlMode)), kPressEffect);
}

// ---- the stick ------------------------------------------------------------------------------------------------------

void InGameState_Script::ReadJoystick(float dt_s) {
    const Vec2 axes = isOnTestingGerakDirection ? Vec2{1, 0} : BtnArahPemain->axes();
    const Player_Script* man = ControlledPlayer();
    if (axes == Vec2{} || !man) {
        // The push flag drops at once, but the target outlives it by half a second, so a brief
        // slip of the thumb does not stop the man. Having no man to steer is handled like a
        // release.
        isPressBtnDirection = false;
        timeToReleaseControl += dt_s;
        if (timeToReleaseControl > kStickGrace_s) controDirectionTarget = {};
        EnableShuriken_Direction(false);
        return;
    }
    if (!IsOnThreshold(axes.x, axes.y)) return;   // neither a push nor a release

    const Vec3 way = WayOfStick(axes);
    isPressBtnDirection = true;
    timeToReleaseControl = 0;
    // Measured from where he stands now, so while the stick is pushed the point moves ahead of him
    // and he does not reach it.
    controDirectionTarget = man->position() + way * kStickReach_m;
    // Normalised, so the arrow keeps its 2 m however lightly the stick is pushed.
    const Vec3 arrow = man->position() + normalised(way) * kStickArrow_m;
    if (enableShurikenDirection) shurikenDirection->position(arrow);
    else shurikenDirection->place(arrow);
    shurikenDirection->turn(lookAlong(way));
    EnableShuriken_Direction(true);
}

bool InGameState_Script::IsOnThreshold(float x, float y) {
    // The larger axis sets the speed: 0.1 gives 0.1 / 0.2 = half speed, and 0.2 or more gives full
    // speed. It is stored even when the push is too small to pass the test below.
    movementSpeedOwner = std::min(std::max(std::fabs(x), std::fabs(y)) / kStickFullSpeed, 1.0f);
    return std::fabs(x) + std::fabs(y) >= movementThreshold_v2;
}

void InGameState_Script::WatchJoystickAfterUpdate() {
    if (state == PLAYING) DetectAutoDirection();
    else if (!isButtonDirectionResetDone) ResetButtonDirection();
    // False throughout play, so the first update after a stop centres the stick; then true, so
    // later updates leave it alone until play has resumed.
    isButtonDirectionResetDone = state != PLAYING;
}

void InGameState_Script::ResetButtonDirection() { BtnArahPemain->reset(); }
