/*
 * Runs the broadcast camera once per late frame. After the match is found, one shot is picked by
 * priority, first from special scenes and modes, then from the match state, and it moves the
 * object and sets the view. Shots leave word for the steps after them in shared fields:
 * isFollowing, isOverNearStand and shotShift, which are cleared before each choice. Comparing pose
 * and view from before and after the shot then tells a cut from a glide, and this decides whether
 * the film shift jumps or eases. CutToNextShot makes the coming frame's easing arrive at once.
 */
#include "match/presentation/Camera_Script.hpp"

#include "core/LogManager_Script.hpp"
#include "core/MyLogger.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/surface.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto broadcastExposed =
    Exposed<Camera_Script>("Camera_Script")
        .FIELD(targetBox)
        .FIELD(boxStart)
        .FIELD(boxEnd)
        .FIELD(target)
        .FIELD(targetOffsetPos)
        .FIELD(targetOffsetPosFreeKick)
        .FIELD(metodeOscillasi)
        .FIELD(metodeCameraSlow)
        .FIELD(settingKamera)
        .FIELD(settingKameraDistance)
        .FIELD(sasaranBolaPutarIndex);

/// More than this within one logic frame is a new shot: no picture may show the way there.
constexpr float kCutBeyond_m = 12, kCutBeyond_deg = 25, kCutBeyondView_deg = 5;
// Counted from the last frame of the reaction, since FilmReaction sets the clock back to 0 in
// every frame it films.
constexpr float kHoldAfterReaction_s = 5;
constexpr float kLookArrived_deg = 10;

// Without a target nothing is set. Otherwise the limits lie boundPadding to either side of it: a
// target at x = 3 with a padding of 5 gives -2 to 8.
void Camera_Script::onStart() {
    if (!target) return;
    targetOri = target;
    targetCurrent = target->position();
    xStart = targetCurrent.x - boundPadding, xEnd = targetCurrent.x + boundPadding;
    zStart = targetCurrent.z - boundPadding, zEnd = targetCurrent.z + boundPadding;
}

void Camera_Script::onLate() {
    // A cut that is due survives this return, as isCutDue is only cleared further down.
    if (isPending || !FindMatch()) return;
    const Pose before = object().pose();
    const float viewBefore = lens().view;
    // Both flags must be earned anew by this frame's shot; the old values are kept for the
    // comparisons below.
    const bool followed = std::exchange(isFollowing, false), wasOverNearStand = std::exchange(isOverNearStand, false);
    shotShift = {};
    if (isCutDue) ChooseShot();   // how far it must open depends on where it stands
    ChooseShot();
    isCutDue = false;
    const Pose now = object().pose();
    const bool rests = !isFollowing && now.position == before.position && now.turn == before.turn;
    // A shot that returns without moving has not set the flag either. Without this, the sheet
    // would unfold before a camera that still stands over the stand.
    if (rests) isOverNearStand = wasOverNearStand;
    // Needs the new place and the restored flag, so it comes after both.
    FoldSheetBeforeLens();
    // Once the goal state is over this still runs until leftOut_ is empty.
    if (inGame->state == InGameState::GOAL || !leftOut_.empty()) LeaveOutWhoIsTooNear();
    const bool cut = distance(before.position, now.position) > kCutBeyond_m ||
                     angleBetween(before.turn, now.turn) > kCutBeyond_deg ||
                     std::fabs(lens().view - viewBefore) > kCutBeyondView_deg;
    // The first frame of following takes its shift at once, even when the camera itself hardly
    // moved. A resting picture keeps the shift it has.
    if (!rests) ShiftFilm(cut || (isFollowing && !followed));
    if (cut) lens().cut(now.position, now.turn, lens().view);
}

// Refolds at once instead of waiting for the next onLate: with the flag down, each sheet along the
// pitch is shown again.
void Camera_Script::GiveWayToAnother() {
    isOverNearStand = false;
    FoldSheetBeforeLens();
}

/// From the stand's edge it would look at the back of the supporters' sheet below it. On its way there it still sees
/// that stand, whose people are under the sheet.
void Camera_Script::FoldSheetBeforeLens() const {
    constexpr float kStandBegins_x = 45;
    for (const auto& sheet : KoreoManager_Script::instance->koreoLogo) {
        const Vec3 place = sheet->object().position();
        // Sheets behind the goals, farther out in z than in x, are left as they are.
        const bool alongPitch = std::fabs(place.x) > std::fabs(place.z);
        // Multiplying by the sheet's side makes one test serve both stands: a camera at x = -60
        // and a sheet at x = -50 give 60, which is beyond 45, while a sheet at x = 50 gives -60.
        const bool isBelow = isOverNearStand && object().position().x * sideOf(place.x) > kStandBegins_x;
        if (alongPitch) sheet->object().setActive(!isBelow);
    }
}

void Camera_Script::ShiftFilm(bool atOnce) {
    const float pace = inGameExtended->isOnChallengeMoment() ? 5 : 2;   // share of the way left, a second
    const Vec2 wanted = isFollowing ? ShiftOntoPlay() : shotShift;
    // At a pace of 2 and a frame of 0.02 s it goes 4% of the way left, at 5 it goes 10%. The cap
    // keeps a very long frame from overshooting.
    lens().shift = atOnce ? wanted : mix(lens().shift, wanted, std::min(pace * Clock::delta, 1.f));
}

bool Camera_Script::FindMatch() {
    if (!inGame) inGame = InGameState_Script::instance.get();
    if (!inGameExtended) inGameExtended = InGameExtended::instance.get();
    if (!inGame || !inGameExtended || !InGameState_Script::initDone) return false;
    // Fetched anew in each frame, unlike the two above, which are kept once found.
    sphere = inGame->sphere;
    return sphere && inGame->keeper_script && inGame->keeper_oponent_script;
}

/// The first line that applies has the frame.
void Camera_Script::ChooseShot() {
    const InGameState_Script& match = *inGame;
    const InGameExtended& modes = *inGameExtended;
    if (match.isOnBubblePassingShow && match.isHelp_WaitingForResponse_Passing_Expresso) return FilmCallForPass();
    // The short circuit lets the clock run only while the hold lasts.
    if (isAfterSceneKhusus && (isAfterSceneKhususDuration += Clock::delta) > kHoldAfterReaction_s)
        isAfterSceneKhusus = false;
    if (match.isOnTestMode) return match.isOnTestModeCamera ? object().lookAt(BallSeen()) : void();
    if (modes.isOnChallengeMomentStartPreview) return CameraPlayingCase0();
    if (match.isOnStadiumCustom) return FilmStadiumPreview();
    // A bare return leaves the pose alone, so onLate takes the frame as resting and does not touch
    // the film shift.
    if (match.state == InGameState::MENU_GAME) return;   // the menu's previews have the camera, and put it back
    if (match.isOnPrepareKickOffCamera && match.state != InGameState::GOAL) return FilmBeforeKickOff();
    if (isPaksaShootGoaler && isPaksaShootGoalerTarget) return FilmTrick();
    if (modes.isOnMomenForceKameraShoot && modes.isOnChallengeMoment()) return FilmGoldenMoment();
    if (match.state == InGameState::CHALLENGE) return FilmChallenge();
    if (match.isOnSceneKhusus() && match.sceneKhususPelaku) return FilmReaction();
    FilmByState();
}

void Camera_Script::FilmByState() {
    using enum InGameState;
    const InGameState state = inGame->state;
    if (state == PINALTI) return FilmPenalty();
    if (state == PODIUM_SELEBRASI) return FilmPodium();
    if (state == TESTING || state == TRAINING) return FilmTest();
    if (state == PREPARE_TO_KICK_OFF || state == GAME_INTRO || state == START_OPTIONS) return;
    if (IsKeeperThrowing()) {
        isAfterSceneKhusus = false;
        return CameraPlayingCase0();
    }
    if (state == GOAL_KICK) return;   // for a frame: the ball is not laid out yet
    // Relies on the order of the enum: the states of a goal kick must stay together, between these
    // two.
    if (state > GOAL_KICK && state <= GOAL_KICK_KICKING) return FilmKeepersBall();

    // FilmKeepersBall chooses between grass and flight by this flag, so it is dropped as soon as
    // play is past the keeper's ball.
    isOnPeralihanTerbang = false;
    const bool throwsIn = state == THROW_IN_CHASING || state == THROW_IN_DOING;
    if (throwsIn && sphere->isKinematicState && CutsBackToPlay()) return FilmThrowIn();
    // Also takes the throw-ins within this range that were not filmed above, such as when the ball
    // is no longer kinematic.
    if (state >= THROW_IN && state <= CORNER_DONE) return CameraPlayingCase0();
    // The picture rests on a man's reaction for a while, but not while others play on.
    if (state == PLAYING && isAfterSceneKhusus && IsBallInPlay()) isAfterSceneKhusus = false;
    if (state == PLAYING && !isAfterSceneKhusus)
        return inGame->test_case_camera_method == 0 ? CameraPlayingCase0() : void();

    // Reached by the remaining states, and by PLAYING while the picture still rests on a reaction.
    isOnPerubahanStateGameWoy = true;
    if (state == ISTIRAHAT_BABAK) FilmBreak();
    if (state == GOAL) FilmGoal();
}

bool Camera_Script::IsKeeperThrowing() const {
    const auto throws = [](const GoalKeeper_Script& keeper) {
        return keeper.isOnPassHandPeralihan || keeper.state == GoalKeeper_State::PASS_HAND;
    };
    return throws(*inGame->keeper_script) || throws(*inGame->keeper_oponent_script);
}

bool Camera_Script::IsBallInPlay() const {
    if (inGame->sphereState != InGameState_Script::SPHERE_STATE_FREE) return true;
    return !sphere->getOwner() && sphere->kecepatanBola > kBallStillMoving;
}

// ---- turning and moving ----

Lens& Camera_Script::lens() const { return *CameraManager_Script::instance->CameraMainScript; }
Vec3 Camera_Script::BallSeen() const { return sphere->object().shown(1).position; }

void Camera_Script::CutToNextShot() {
    isCutDue = true;
    isAfterSceneKhusus = false;
    velocity = {};
}

// While a cut is due the share is 1, so the camera stands at the place at once. Shares are mostly
// a rate times the frame's time and may pass 1 in a slow frame, hence the cap.
void Camera_Script::EaseTo(Vec3 place, float share) {
    object().position(mix(object().position(), place, isCutDue ? 1 : std::min(share, 1.f)));
}
void Camera_Script::EaseViewTo(float view_deg, float share) {
    lens().view = mix(lens().view, view_deg, isCutDue ? 1 : std::min(share, 1.f));
}

void Camera_Script::FilmFrom(Vec3 place, Vec3 lookedAt, float view_deg) {
    // The place comes first, because lookAt turns from where the object stands.
    object().position(place);
    object().lookAt(lookedAt);
    lens().view = view_deg;
}

void Camera_Script::CameraChallengeLookAt(Object& thing, Vec3 point) {
    CameraChallengeLookAt(thing.position());
    challengeTargetLast = point;
    challengeTargetLastObject = thing;
}

void Camera_Script::CameraChallengeLookAt(Vec3 point) {
    // The added 3 keeps it turning even at an m_Speed of 0: 6% of the way left in a frame of 0.02
    // s.
    const float share = isCutDue ? 1 : std::min((m_Speed + 3) * Clock::delta, 1.f);
    object().turn(slerp(object().turn(), lookAlong(point - object().position()), share));
}

float Camera_Script::GetAngle(Vec3 point) const {
    constexpr float kAhead_m = 120;
    const Vec3 place = object().position(), ahead = place + object().forward() * kAhead_m, toPoint = point - place;
    const float angle_deg = angleBetween(ahead, toPoint);
    return dot(cross(ahead, toPoint), place) < 0 ? -angle_deg : angle_deg;
}

bool Camera_Script::CameraChallengeLookAt_CheckAlreadyNyampe(Vec3 point) const {
    return GetAngle(point) < kLookArrived_deg;
}

float Camera_Script::ClampKameraOnZ(float z) const {
    // CameraZClamp must not be negative, or the bounds would be reversed, which std::clamp does
    // not allow.
    return std::clamp(z, -inGame->CameraZClamp, inGame->CameraZClamp);
}

void Camera_Script::LogWrite(std::string_view message) const {
    const auto* log = LogManager_Script::instance.get();
    if (log && log->isWriteLogCamera) MyLogger::Log("MainCamera", message);
}
