#include "engine/physics/physics.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/renderer.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/presentation/Camera_Script.hpp"

namespace {

constexpr CameraPreset kCameraPresets[] = {
    {.zoom = 25, .height = 15, .widthX = 50, .angle = 20, .minX = 32, .maxX = 64},
    {.zoom = 33, .height = 15, .widthX = -30, .angle = 23, .minX = -59, .maxX = -12},
    {.zoom = 45, .height = 11.1f, .widthX = 20, .angle = 29, .minX = 12, .maxX = 50},
    {.zoom = 16, .height = 25, .widthX = 75, .angle = 18.3f, .minX = 54, .maxX = 97},
};
constexpr float kFarViewWider_deg = 12;
constexpr float kViewSnaps_deg = 4, kViewArrived_deg = 0.1f;
constexpr float kAheadOfCarrier_m = 3;
constexpr float kHighShot_m = 2;
constexpr int kLandingSteps = 200;
constexpr float kPredictedWithin_x = 35, kPredictedWithin_z = 50;

/// From where a corner at the flag on the ball's side is filmed: far enough to show all who wait for it.
float CornerCameraX(int preset, float ballX) {
    if (preset == 1) return ballX < 0 ? -58 : -35;
    return ballX < 0 ? 35 : 58;
}
constexpr float kNearestWaits_x = 14;   ///< at a corner from the other side, seen from the camera

}   // namespace

/// In the first minutes it glides there from the opening.
bool Camera_Script::CutsBackToPlay() {
    constexpr int kFirstMinutes = 3;
    return ScorerTimeHUD::instance->minutes > kFirstMinutes;
}

void Camera_Script::CameraPlayingCase0() {
    WatchCorner();
    const bool comesBack = std::exchange(isOnPerubahanStateGameWoy, false) && !isAtCorner && CutsBackToPlay();
    const bool cuts = comesBack || isCutDue;
    if (cuts) reachDown_deg = 0;
    isFollowing = isOverNearStand = true;
    ApplyPreset();
    ReachDownToNearLine();
    AdjustView();
    object().turn(FollowAttitude());   // it never turns to the ball: it moves
    cameraDeltaTime = Clock::delta;
    if (const auto carrier = sphere->getOwner(); carrier && sphere->visible && !isAtCorner) FollowCarrier(*carrier);
    else FollowFreeBall();

    if (!cuts) return;
    const Vec3 ball = followed;
    targetBox->position(ball);
    if (!isAtCorner) {   // else it is there already
        posisiKameraDynamicX = std::clamp(ball.x + settingKamera_widthX, settingKamera_minX, settingKamera_maxX);
        object().position({posisiKameraDynamicX, settingKamera_height, ball.z});
    }
    lens().view = settingKamera_zoom;
    isOnAdjustFOV = false;
}

/// From the lens's axis to the right and up, as shares of the picture's height.
Vec2 Camera_Script::OnFilm(Vec3 place) const {
    const Vec3 own = object().turn().inverse() * (place - object().position());
    return Vec2{own.x, own.y} / (std::max(own.z, 1.f) * std::tan(lens().view / 2 * kDegree) * 2);
}

/// The camera keeps its place and its angle; the film behind it is shifted.
Vec2 Camera_Script::ShiftOntoPlay() const { return {ShiftOffTheStand(), ShiftThatCentresBall()}; }

/// The picture ends behind the goal: near it, spectators would fill half of it.
float Camera_Script::ShiftOffTheStand() const {
    constexpr float kEnds_z = 60, kMost = 0.22f, kMostAtCorner = 0.5f;
    constexpr float kNearPost_x = 5, kPosts_z = 56;
    const bool golden = inGameExtended->isOnChallengeMoment();   // the whole moment is about that goal
    const float shotsFrom_z = golden ? 22 : 34, mostToPosts = golden ? 0.62f : 0.3f;
    const Vec3 ball = flat(followed);
    const float toGoal = sideOf(ball.z) * sideOf((object().turn() * Vec3{1, 0, 0}).z);   // 1: it lies to the right
    const float nearPost_x = sideOf(object().position().x) * kNearPost_x;   // nearer to the camera, further out
    const Vec2 picture = Renderer::size();
    const auto roomBehind = [&](float x, float z) {
        return picture.x / picture.y / 2 - toGoal * OnFilm({x, 0, sideOf(ball.z) * z}).x;
    };
    if (isAtCorner) {
        const float room = roomBehind(IsBeyondMiddle(ball) ? nearPost_x : ball.x, kEnds_z);
        return toGoal * std::clamp(room, -kMost, kMostAtCorner);
    }
    const float room = std::clamp(roomBehind(ball.x, kEnds_z), 0.f, kMost);
    if (std::fabs(ball.z) < shotsFrom_z) return toGoal * room;
    return toGoal * std::clamp(roomBehind(nearPost_x, kPosts_z), -mostToPosts, room);   // who shoots sees both posts
}

/// Brings the ball to the middle of the picture, and the stands into it.
float Camera_Script::ShiftThatCentresBall() const {
    constexpr float kBallFromTop = 0.52f, kMost = 0.26f, kMostForThrower = 0.12f, kYields = 0.08f;
    constexpr float kNearBoards_x = 42, kBehindThrower_x = 40.5f, kFarthestFollow_x = 65;
    constexpr float kFlagFromTop = 0.2f;
    const Vec3 ball = flat(followed);
    // So that the picture ends there: people and sheets between camera and pitch stay out of it.
    const auto endingAt = [&](float x) { return 0.5f + OnFilm({sideOf(object().position().x) * x, 0, ball.z}).y; };
    const auto bringing = [&](Vec3 place, float fromTop) { return fromTop - 0.5f + OnFilm(place).y; };
    if (isAtCorner && IsBeyondMiddle(ball)) return bringing(ball, kFlagFromTop);
    const bool glidesIn = std::fabs(object().position().x) > kFarthestFollow_x;   // from the shot before a kick-off
    if (glidesIn) return std::max(endingAt(kNearBoards_x), 0.f);
    if (reachDown_deg > 1) return std::clamp(endingAt(kBehindThrower_x), 0.f, kMostForThrower);
    const float centres = bringing(ball, kBallFromTop);
    return std::clamp(std::max(centres, std::min(endingAt(kNearBoards_x), centres + kYields)), 0.f, kMost);
}

void Camera_Script::ApplyPreset() {
    if (std::exchange(settingKameraPrev, settingKamera) != settingKamera) isOnAdjustFOV = true;
    if (size_t(settingKamera) >= std::size(kCameraPresets)) settingKamera = 0;
    const CameraPreset& preset = kCameraPresets[settingKamera];
    const float chosen_deg = inGame->kameraDistanceValue;   // 0 until the user takes a step of his own
    settingKamera_zoom = (chosen_deg > 0 ? chosen_deg : preset.zoom) + (settingKameraDistance ? kFarViewWider_deg : 0);
    settingKamera_sudutX = preset.angle;
    settingKamera_height = preset.height;
    settingKamera_widthX = preset.widthX;
    settingKamera_minX = preset.minX, settingKamera_maxX = preset.maxX;
    constexpr float kShowsGoalFromFarWing_x = 50;
    if (settingKamera == 0 && inGameExtended->isOnChallengeMoment()) settingKamera_minX = kShowsGoalFromFarWing_x;
}

/// A throw-in or corner on the camera's own side lies below the picture, and so do some who wait for a corner from the
/// other side: the view opens downwards as far as it must.
void Camera_Script::ReachDownToNearLine() {
    constexpr float kRoomBelow_deg = 4.5f, kOpensAtMost_deg = 12, kOpening_degPerSecond = 7;
    float needed_deg = 0;
    if (isAtCorner || (inGame->state >= InGameState::THROW_IN && inGame->state < InGameState::CORNER)) {
        const Vec3 place = object().position();
        const float nearest_x = isAtCorner && IsBeyondMiddle(followed) ? sideOf(place.x) * kNearestWaits_x : followed.x;
        const float nearest_deg = std::atan2(place.y, std::fabs(place.x - nearest_x)) / kDegree;
        const float lowest_deg = settingKamera_sudutX + settingKamera_zoom / 2;
        needed_deg = std::clamp(nearest_deg + kRoomBelow_deg - lowest_deg, 0.f, kOpensAtMost_deg);
    }
    reachDown_deg = isCutDue ? needed_deg : towards(reachDown_deg, needed_deg, kOpening_degPerSecond * Clock::delta);
    settingKamera_zoom += reachDown_deg;
    settingKamera_sudutX += reachDown_deg / 2;
}

/// The supporters' pictures are no reason to open it: the men would be small just when play begins.
void Camera_Script::AdjustView() {
    float& view_deg = lens().view;
    if (!isOnAdjustFOV && std::fabs(view_deg - settingKamera_zoom) <= kViewSnaps_deg) {
        view_deg = settingKamera_zoom;
        return;
    }
    EaseViewTo(settingKamera_zoom, Clock::delta);
    isOnAdjustFOV = std::fabs(view_deg - settingKamera_zoom) > kViewArrived_deg;
}

Quat Camera_Script::FollowAttitude() const {
    return fromAngles({settingKamera_sudutX, settingKamera == 0 ? -90.f : 90.f, 0});
}

void Camera_Script::FollowCarrier(const Object& carrier) {
    const Vec3 ahead = carrier.position() + carrier.forward() * kAheadOfCarrier_m;
    targetBox->position(ahead);
    metodeLowKejarVal = metodeLowKejarOwnedVal;
    posisiKameraDynamicX = std::clamp(mix(posisiKameraDynamicX, ahead.x + settingKamera_widthX, Clock::delta),
                                      settingKamera_minX, settingKamera_maxX);
    if (metodeCameraSlow != 0) posisiKameraDynamicZ = mix(posisiKameraDynamicZ, ahead.z, Clock::delta);
    const Vec3 place{
        posisiKameraDynamicX, settingKamera_height, metodeCameraSlow == 0 ? ahead.z : posisiKameraDynamicZ};
    object().position(
        smoothDamp(object().position(), place, velocity, metodeLowKejarVal, cameraMaxSpeed, cameraDeltaTime));
    timeToExpendInc = 0;
}

bool Camera_Script::IsBeyondMiddle(Vec3 place) const { return sideOf(place.x) != sideOf(object().position().x); }

/// The picture stays with those who wait for a corner until the ball is among them, or with another man out wide.
void Camera_Script::WatchCorner() {
    constexpr float kAmongThem_x = 14, kAtFlag_m = 3;
    const Vec3 ball = BallSeen();
    const bool waits = inGame->state >= InGameState::CORNER && inGame->state <= InGameState::CORNER_DONE;
    const bool flies = isAtCorner && inGame->state == InGameState::PLAYING && std::fabs(ball.x) > kAmongThem_x &&
                       (!sphere->getOwner() || flatDistance(ball, followed) < kAtFlag_m);
    isAtCorner = waits || flies;
    if (!flies) followed = ball;
}

void Camera_Script::FollowFreeBall() {
    const Vec3 ball = followed;
    targetBox->position(ball);
    metodeLowKejarVal = metodeLowKejarFreeVal;
    const float share = metodeOscillasi == 0 ? 1 : Clock::delta;
    posisiKameraDynamicX = std::clamp(
        mix(posisiKameraDynamicX, ball.x + settingKamera_widthX, share), settingKamera_minX, settingKamera_maxX);
    posisiKameraDynamicZ = mix(posisiKameraDynamicZ, ball.z, share);

    if (isAtCorner) posisiKameraDynamicX = CornerCameraX(settingKamera, ball.x);
    const Vec3 place{posisiKameraDynamicX, settingKamera_height, ClampKameraOnZ(posisiKameraDynamicZ)};
    if (isAtCorner) object().position(place);

    float catchUp_s = metodeLowKejarVal, step_s = Clock::delta;
    if (GoalKeeper_Script::afterShoot && ball.y > kHighShot_m) {   // ever tighter behind a high shot
        timeToExpendInc += Clock::delta;
        catchUp_s = std::max(metodeLowKejarVal - timeToExpendInc, 0.01f);
        step_s *= 3;
    }
    object().position(smoothDamp(object().position(), place, velocity, catchUp_s, cameraMaxSpeed, step_s));
}

// ---- where a kick is going ----

Vec3 Camera_Script::GetPrediksiBola() const {
    const Sphere& ball = *Sphere::instance;
    for (const Vec3 point :
         GoalKeeper_Script::Plot(*ball.rgBody, ball.object().position(), ball.rgBody->velocity(), kLandingSteps))
        if (point.y <= 0) return point;
    return kNoPoint;
}

void Camera_Script::SetPredictableFastMove(Vec3 target) {
    if (std::fabs(target.x) < kPredictedWithin_x && InsideBound(target.x, target.y, target.z)) return;
    if (std::exchange(isAfterKickOff, false)) return;
    timeOnPredictableFastMove = 0;
    isOnPredictableFastMove = true;
    if (target == Vec3{} || target == kNoPoint) target = GetPrediksiBola();

    const float ballZ = Sphere::instance->object().position().z;
    target.x = std::clamp(target.x, -kPredictedWithin_x, kPredictedWithin_x);
    target.z =
        towards(ballZ, std::clamp(target.z, -kPredictedWithin_z, kPredictedWithin_z), predictableDistFastMoveZMaxi);
    predictableFastMoveTarget = target;
    const Vec3 from = targetBox->position();
    xDistFastStart = from.x, zDistFastStart = from.z;
    xArahFastHorizontal = std::fabs(from.x - target.x) < std::fabs(from.z - target.z);
}
