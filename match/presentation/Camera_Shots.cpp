#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/ui/widget.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"

static void CircleBy(Vec3 point, float turns, Object& camera) {
    const Pose turned = turnedAbout(camera.pose(), point, {0, 1, 0}, 360 * turns);
    camera.position(turned.position);
    camera.turn(turned.turn);
}

void Camera_Script::CircleAbout(Vec3 point, float turnsPerSecond) {
    CircleBy(point, turnsPerSecond * Clock::delta, object());
}

void Camera_Script::FilmCallForPass() {
    const InGameState_Script& match = *inGame;
    if (!match.currentBubbleShown_Player) return;
    Object& caller = match.currentBubbleShown_Player->object();
    constexpr Vec3 kBubbleOverHead{0, 1, 0};
    constexpr Vec2 kToItsWords{0, 74};
    if (auto* ring = match.HelpPenandaLingkaranMerah ? match.HelpPenandaLingkaranMerah->get<Widget>() : nullptr)
        ring->follow(Ref<Object>(caller), "Head", kBubbleOverHead, kToItsWords);
    object().lookAt(caller.position());
}

void Camera_Script::FilmStadiumPreview() {
    constexpr float kTurnsPerSecond = 0.025f, kCounted_degPerSecond = 20, kView_deg = 48;
    const float dt_s = Clock::realDelta;   // the match may stand still under its menu
    EaseViewTo(kView_deg, 2 * dt_s);
    const Vec3 place = StadiumManager_Script::instance->posisiKameraOnStadiumPreview->position();
    if (inGame->isOnStadiumCustomPreview) {
        CircleBy({0, place.y, 0}, kTurnsPerSecond * dt_s, object());
        inGame->isOnStadiumCustomPreviewDegree += kCounted_degPerSecond * dt_s;
    } else {
        EaseTo(place, 2 * dt_s);
        object().turn(slerp(object().turn(), lookAlong(stadiumTargetView - object().position()), 5 * dt_s));
    }
    isOnPerubahanStateGameWoy = true;
}

/// It draws back to the main stand, then looks up from the far half of the pitch to the crowd.
void Camera_Script::FilmBeforeKickOff() {
    constexpr float kNearSide_x = 72, kFarSide_x = -74, kArrived_m = 0.5f, kWideView_deg = 40, kBeyondCentre_m = 32;
    constexpr SquaredDistance kRisen = rootOf(2);   // 1.4 m
    constexpr float kBelowRoofs_m = 28, kOverPitch_x = 43, kOverPitch_m = 20;
    if (inGame->state == InGameState::PLAYING) inGame->isOnPrepareKickOffCamera = false;
    const Vec3 place{settingKamera == 0 ? kNearSide_x : kFarSide_x, settingKamera_height, 0};
    if (object().position().y > kBelowRoofs_m) {   // from a skipped opening it would fly through the near roof
        object().position({sideOf(place.x) * kOverPitch_x, kOverPitch_m, 0});
        lens().view = kWideView_deg;
    }
    Vec3& look = posisiLookAtPrepareToKickOff;
    if (distance(object().position(), place) >= kArrived_m) {
        EaseTo(place, Clock::delta);
        look = inGame->center->position() - Vec3{sideOf(place.x) * kBeyondCentre_m, 0, 0};
    } else {
        look.y = mix(look.y, posisiLookAtPrepareToKickOff_Height_v3, Clock::delta);
        EaseViewTo(kWideView_deg, Clock::delta);
        const float left = posisiLookAtPrepareToKickOff_Height_v3 - look.y;
        if (metres(left) < kRisen) inGame->isOnPrepareKickOffCamera = false;
    }
    object().lookAt(look);
    isOverNearStand = true;
    // The near stand is left out: the picture ends before the ground on which it stands.
    constexpr float kNearBoards_x = 41.5f, kMostShift = 0.3f;
    shotShift.y = std::clamp(0.5f + OnFilm({sideOf(place.x) * kNearBoards_x, 0, 0}).y, 0.f, kMostShift);
}

/// A man's face after his shot, from the side of the pitch.
void Camera_Script::FilmReaction() {
    constexpr float kAlong_m = 15, kAcross_m = 10, kAbove_m = 3, kNearest_x = 20, kFarthest_x = 33, kBeforeFlags_z = 61;
    isAfterSceneKhusus = true;
    isAfterSceneKhususDuration = 0;
    if (sphere->getOwner() || sphere->kecepatanBola > kBallStillMoving) inGame->setOnSceneKhusus(false);

    const Vec3 man = inGame->sceneKhususPelaku->object().position();
    const bool missed = inGame->sceneKhususPeristiwa == InGameState_Script::PERISTIWA_GOL_GAGAL;
    offsetSceneKhusus_X = sideOf(man.x) * kAcross_m;
    offsetSceneKhusus_Y = kAbove_m;
    offsetSceneKhusus_Z = sideOf(man.z) * (missed ? kAlong_m : -kAlong_m);
    Vec3 place = man + Vec3{offsetSceneKhusus_X, offsetSceneKhusus_Y, offsetSceneKhusus_Z};
    place.x = sideOf(place.x) * std::clamp(std::fabs(place.x), kNearest_x, kFarthest_x);
    place.z = std::clamp(place.z, -kBeforeFlags_z, kBeforeFlags_z);
    FilmFrom(place, man + Vec3{0, additionalYSceneKhusus, 0}, offsetSceneKhusus_Zoom_v2);
}

void Camera_Script::FilmPodium() {
    constexpr int kCircling = 2;
    constexpr float kCirclesAtLeast_s = 5;
    constexpr Vec3 kMenOnIt{0, 2.3f, 0};
    constexpr float kBelowTheStands = 0.28f;   // else it would show grass around them
    constexpr float kOverTheButton = -0.06f;
    int& step = inGame->animateSelebrasiPanggungStep;
    const Vec3 podium = inGameExtended->podiumSelebrasi->position(),
               front = inGameExtended->posisiKameraPodium->position();
    shotShift.y = kOverTheButton;
    if (step < kCircling) {
        const Vec3 comesFrom = podium + (front - podium) * 1.4f;   // from the other side it would fly through the men
        if (distance(object().position(), front) > 1.01f * distance(comesFrom, front)) object().position(comesFrom);
        EaseTo(front, smoothSpeedPlaying);
        object().lookAt(podium + kMenOnIt);
    } else if (step == kCircling) {
        CircleAbout(podium, MoonOrbitSpeed);
        const Vec3 place = object().position();
        const bool back = std::ceil(place.x) == std::ceil(front.x) && std::ceil(place.z) < std::ceil(front.z);
        if (back && inGame->animateSelebrasiTimeChange > kCirclesAtLeast_s) ++step;
    } else {
        object().lookAt(podium + kMenOnIt);   // the ceremony lifts it, and the champions go on dancing
        shotShift.y = kBelowTheStands;
    }
}

void Camera_Script::FilmTest() {
    constexpr float kNearOurGoal_z = -45;
    const Vec3 ball = BallSeen();
    Vec3 place = target->position() + targetOffsetPos + Vec3{10, 10, 40};
    if (ball.z < kNearOurGoal_z) {
        const bool keeperRests = inGame->keeper_script->state == GoalKeeper_State::RESTING;
        place = keeperRests ? ball + Vec3{20, 10, 10} : inGame->keeper->position() + Vec3{30, 10, 10};
    }
    EaseTo(place, smoothSpeedPlaying);
    object().lookAt(ball);
}

/// A goal kick: from the grass behind the goal, then flying after the ball.
void Camera_Script::FilmKeepersBall() {
    constexpr float kView_deg = 47, kBesideGoal_m = 17, kLow_m = 1.3f, kLandsAt_z = 20;
    constexpr float kBeforeTheBoards_z = 59, kOverTheNet_m = 6, kLessSky = -0.14f;
    constexpr Vec3 kBeyondKick{0, 9, 0}, kLookOfFlight{0, 10.8f, 0};
    constexpr float kTowardsIt = 0.3f;   // it looks past the ball, but not so far that the ball leaves the picture
    InGameState_Script& match = *inGame;
    const Vec3 ball = BallSeen();
    if (isOnPeralihanTerbang && !sphere->isKinematicState) {   // the kick itself is seen from the grass
        match.posisiKiperPassHand = ball;
        Vec3 behind = ball + Vec3{match.posisiKiperPassHandKameraXDistance, match.posisiKiperPassHandKameraY,
                                  sideOf(ball.z) * match.posisiKiperPassHandKameraZ};
        behind.z = std::clamp(behind.z, -kBeforeTheBoards_z, kBeforeTheBoards_z);   // else it backs into the stand
        behind.y = std::max(behind.y, kOverTheNet_m);
        FilmFrom(smoothDamp(object().position(), behind, velocityFly, metodeLowKejarFreeVal, Clock::delta),
                 kLookOfFlight, kView_deg);
    } else {
        if (std::exchange(isTimeToPredictCameraFast, false))
            SetPredictableFastMove({0, kStandingHeight, sideOf(ball.z) * kLandsAt_z});
        const float x = match.posisiKiperPassHand.x + sideOf(ball.x) * kBesideGoal_m;
        FilmFrom({x, kLow_m, sideOf(ball.z) * kBeforeTheBoards_z}, mix(ball, kBeyondKick, kTowardsIt), kView_deg);
    }
    shotShift.y = kLessSky;
    isOnPerubahanStateGameWoy = true;
    isAfterSceneKhusus = false;
}

/// From over the touch line, until the ball has left his hands. The cuts hide that the men are put in their places.
void Camera_Script::FilmThrowIn() {
    constexpr float kView_deg = 40, kAway_m = 10, kInfield_m = 5, kHigh_m = 3, kLooksInfield_m = 3.5f;
    const Vec3 thrower = atHeight(inGame->candidateToThrowIn->position(), 0);
    const Vec3 infield{-sideOf(thrower.x), 0, 0}, along{0, 0, -sideOf(thrower.z)};
    FilmFrom(thrower + along * kAway_m + infield * kInfield_m + Vec3{0, kHigh_m, 0},
             thrower + infield * kLooksInfield_m + Vec3{0, 1, 0}, kView_deg);
    isOnPerubahanStateGameWoy = true;
    isAfterSceneKhusus = false;
}

/// Half time and full time: along the pitch from end to end, then across to the middle. Past the men it looks at the
/// people on the other side: on the grass there is nothing to see now.
void Camera_Script::FilmBreak() {
    constexpr float kStep_m = 0.5f, kStepAlong_s = 0.025f, kStepAcross_s = 0.05f, kTurnsAbove = 100, kTurnsBelow = -10;
    constexpr float kBeginsAt_z = -34, kHeight_m = 5, kView_deg = 25, kWithin_z = 42;
    if ((closingKameraAdderTime -= Clock::delta) < 0) {
        if (closingKameraCounter < 1) {
            if (closingKameraAdder > kTurnsAbove) closingKameraAdderSign = -1, ++closingKameraCounter;
            if (closingKameraAdder < kTurnsBelow) closingKameraAdderSign = 1, ++closingKameraCounter;
            closingKameraAdder += closingKameraAdderSign * kStep_m;
            closingKameraAdderTime = kStepAlong_s;
        } else {
            intXPos = std::max(intXPos - kStep_m, 0.f);
            closingKameraAdderTime = kStepAcross_s;
        }
    }
    closingKameraKiriKanan = closingKameraAdder + kBeginsAt_z;

    // Its steps do not come in every frame: it trails them a little, or it would be seen to jerk.
    constexpr float kTrailsAtMost_m = 6, kCatchesUp = 0.15f;
    const Vec3 step{intXPos, kHeight_m, std::clamp(closingKameraKiriKanan, -kWithin_z, kWithin_z)},
        now = object().position(), place = distance(now, step) > kTrailsAtMost_m ? step : mix(now, step, kCatchesUp);
    FilmFrom(place, {-46, 7, place.z * 0.8f}, kView_deg);
}
