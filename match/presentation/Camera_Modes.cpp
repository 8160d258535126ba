// The shots of golden moments, skill challenges and penalties.
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace {
constexpr float kClearOfButtons = -0.035f;   // the keeper's are broader on the right, and would hide that post

enum AttemptPhase { kBeforeKick = 0, kAtTheBall = 1, kStruck = 2, kDecided = 3 };

/// The place that the player has chosen, or the first.
Vec3 ChosenChallengePlace(const InGameExtended& challenge) {
    const auto& places = InGameExtended::challengeKameraPosisiArr;
    const size_t chosen = size_t(challenge.challengeKameraPosisiCurrent);
    return places.at(chosen < places.size() ? chosen : 0);
}

Vec3 KeepersEye(const MatchPitch& match) {
    const Vec3 feet = match.keeper->position();
    return {feet.x, match.keeper_script->headTransform.position().y, feet.z + 0.7f};
}

/// From behind the goal: in the middle between the outermost of both posts and the ball.
Vec3 BetweenGoalAndBall(Vec3 camera, Vec3 ball) {
    constexpr float kDown_deg = 18;
    const auto aside_deg = [&](Vec3 thing) { return std::atan2(thing.x - camera.x, thing.z - camera.z) / kDegree; };
    const float left = aside_deg({-kPost_x, 0, -kGoalLine_z}), right = aside_deg({kPost_x, 0, -kGoalLine_z}),
                seen = ball.z > -kGoalLine_z ? aside_deg(ball) : 0;
    return camera + fromAngles({kDown_deg, (std::min(left, seen) + std::max(right, seen)) / 2, 0}) * Vec3{0, 0, 10};
}

/// High over the box, on the other side than this.
Vec3 AcrossTheBoxFrom(Vec3 thing, float z) { return {thing.x < 0 ? 26.f : -26.f, 11, z}; }

/// Keeper, goal and ball, when it is decided who has won.
void FilmBesideGoal(Object& camera, Lens& lens, Vec3 ball) {
    constexpr Vec3 kPlace{-15, 5.8f, -48}, kGoal{0, 1.2f, -54.5f};
    constexpr float kView_deg = 28, kNearGoal_m = 6;
    camera.position(kPlace);
    camera.lookAt(distance(ball, kGoal) < kNearGoal_m ? mix(kGoal, ball, 0.5f) : kGoal);
    lens.view = kView_deg;
}
}   // namespace

void Camera_Script::TurnTo(Object& thing) { CameraChallengeLookAt(thing, thing.position()); }

/// It never lags behind the ball; to all else it turns.
void Camera_Script::Watch(Object& thing) {
    if (&thing == &sphere->object()) object().lookAt(BallSeen());
    else TurnTo(thing);
}

/// It sinks and shows from near where the ball was lost or went in, then the man of the moment. After a goal it goes on
/// to the stands; a lost one leaves nothing else to see.
void Camera_Script::FilmGoldenMoment() {
    constexpr float kOnBall_s = 1.25f, kWhole_s = 3.5f, kLow_m = 2, kGoalAndSome_m = 9, kMan_m = 5;
    constexpr Vec3 kOverHisHead{0, 1.1f, 0};   // or the banner would hide him
    InGameExtended& moment = *inGameExtended;
    const float time_s = moment.isOnMomenForceKameraShootTime += Clock::delta;
    if (time_s > kWhole_s && moment.challengeResultDone > 0) {
        moment.isOnMomenForceKameraShoot = false;
        moment.isOnMomenForceKameraShootTime = 0;
    }
    if (!moment.challengeMomenOwner) return;
    isOverNearStand = true;   // it sinks to the foot of that one, below the supporters' sheet
    const bool onBall = time_s < kOnBall_s;
    const Vec3 seen = onBall ? moment.challengeSceneMiddle : moment.challengeMomenOwner->position() + kOverHisHead;
    if (onBall) EaseTo({object().position().x, kLow_m, object().position().z}, Clock::delta);
    object().lookAt(seen);
    lens().view = ViewOf(seen, onBall ? kGoalAndSome_m : kMan_m);
}

// ---- skill challenges ----

void Camera_Script::FilmChallenge() {
    constexpr Vec3 kBeforeGoal{0, 13, -15};
    if (!inGameExtended->populateKameraOptionsDone) {   // behind the levels, until one of them is laid out
        object().position(kBeforeGoal);
        return object().lookAt(inGame->gawangKitaPosisi);
    }
    switch (inGameExtended->challengeGameId) {
    case InGameExtended::CHALLENGE_MODE_VOLLEY_KICK:
    case InGameExtended::CHALLENGE_MODE_BARVEK:
    case InGameExtended::CHALLENGE_MODE_HEADING_KICK:   return FilmPassedBall();
    case InGameExtended::CHALLENGE_MODE_FREEKICK:
    case InGameExtended::CHALLENGE_MODE_BANANA_KICK:    return FilmFreeKick();
    case InGameExtended::CHALLENGE_MODE_FREEKICK_KIPER: return FilmKeepersChallenge();
    }
}

void Camera_Script::FilmPassedBall() {
    constexpr float kFromTheBall_m = 5;
    const InGameExtended& challenge = *inGameExtended;
    const int phase = challenge.challenge_camera_state;
    const bool waitsForUser = challenge.challengeExecutionDone && !challenge.pressedOn;   // else the next try begins
    if (phase == kDecided && waitsForUser && challenge.challengeExecutorObject)
        return FilmEndOfRun(challenge.challengeExecutorObject->position());

    if (phase == kStruck && challenge.challengeResultDone != 0) {
        challengeKameraOnResultStep = 0;
        object().position(BallSeen() + Vec3{0, 12, targetOffsetPosFreeKick.z + 12});
        return object().lookAt(BallSeen());   // a cut: whoever turns there slowly shows advertising boards meanwhile
    }
    const Vec3 place = ChosenChallengePlace(challenge);
    if (phase == kDecided && distance(object().position(), place) > kFromTheBall_m) {
        object().position(place);
        return object().lookAt(inGame->gawangKitaPosisi);   // another cut, or the way back would show grass
    }
    EaseTo(place, smoothSpeedPlaying);
    if (phase == kDecided) return TurnTo(*inGame->gawangKita);
    challengeKameraOnResultStep = 0;
    CameraChallengeLookAt(challenge.challengeSceneMiddle);   // from where pass, shot and goal are seen together
}

/// From a corner, with a cut: a turn to him would show the stands.
void Camera_Script::FilmEndOfRun(Vec3 kicker) {
    constexpr float kShown_m = 10;
    const float side = kicker.x < 10 ? -1 : 1;
    object().position({side * posXChallengeAfter, 6, kicker.z < 0 ? -posZChallengeAfter : posZChallengeAfter});
    object().lookAt(kicker);
    lens().view = ViewOf(kicker, kShown_m);
    challengeKameraOnResultStep = 1;
}

/// It flies after the ball with the goal in the picture, also when that goes wide, and then comes back to the kicker.
void Camera_Script::FilmFreeKick() {
    constexpr float kBesideGoal_m = 7, kOutcomeIsSeen_s = 0.9f;
    const InGameExtended& challenge = *inGameExtended;
    const int phase = challenge.challenge_camera_state;
    if (phase == kStruck || (phase == kDecided && challenge.sinceOutcome_s < kOutcomeIsSeen_s)) {
        const Vec3 ball = BallSeen();
        EaseTo({0, ball.y + 10, ball.z + targetOffsetPosFreeKick.z + 12}, smoothSpeedPlaying);
        const Vec3 nearGoal{std::clamp(ball.x, -kBesideGoal_m, kBesideGoal_m), ball.y, ball.z};
        return object().lookAt(mix(nearGoal, inGame->gawangKitaPosisi, 0.4f));
    }
    if (phase != kDecided) EaseTo(ChosenChallengePlace(challenge), smoothSpeedPlaying);
    else object().position(ChosenChallengePlace(challenge));
    if (phase == kDecided) lens().view = float(challenge.arrKameraFieldOfView.front());
    object().lookAt(challenge.challengeSceneMiddle);
}

void Camera_Script::FilmKeepersChallenge() {
    constexpr float kBesideGoal_z = -49.5f;
    const InGameExtended& challenge = *inGameExtended;
    const int phase = challenge.challenge_camera_state;
    if (phase == kDecided) return FilmBesideGoal(object(), lens(), BallSeen());
    const bool onKicker = phase == kStruck && challenge.challengeExecutorObject;
    Object& watched = onKicker ? *challenge.challengeExecutorObject : sphere->object();
    Vec3 place = challenge.challengeKameraPosisiCurrent == 1 ? KeepersEye(*inGame) : ChosenChallengePlace(challenge);
    if (onKicker) place = AcrossTheBoxFrom(watched.position(), kBesideGoal_z), lens().view = 35;
    EaseTo(place, smoothSpeedPlaying);
    const bool behindGoal = challenge.challengeKameraPosisiCurrent == 0 && !onKicker;
    if (!behindGoal) return Watch(watched);
    object().lookAt(BetweenGoalAndBall(object().position(), BallSeen()));
    shotShift.x = kClearOfButtons;
}

// ---- penalties ----

void Camera_Script::FilmPenalty() {
    if (inGame->pinaltiGlobalStep == 4 && inGame->pinaltiExecutionDone) return FilmEndOfPenalties();
    challengeKameraOnResultStep = 0;
    if (inGame->pinaltiTimKita) FilmUsersPenalty();
    else FilmComputersPenalty();
}

/// It gives way to the taker, whose joy or sorrow leads him past it.
void Camera_Script::FilmUsersPenalty() {
    constexpr float kBehindHim_m = 11, kAtGoal_z = -45;
    const InGameState_Script& match = *inGame;
    if (match.listPosisiPinalti.empty()) return;
    const PosisiKameraItem_Script& marker = *match.listPosisiPinalti.at(size_t(match.pinaltiKameraPosisiKita));
    Vec3 place = marker.object().position();
    if (match.pinaltiResultDone != 0 && match.pinaltiExecutorObject)
        place.z = std::max(place.z, match.pinaltiExecutorObject->position().z + kBehindHim_m);
    const bool filmedTheirs = object().position().z < kAtGoal_z;   // from there it would fly through net and keeper
    EaseTo(place, filmedTheirs ? 1 : smoothSpeedPlaying);
    object().lookAt(match.keeper->position());
    lens().view = marker.zoom;
}

void Camera_Script::FilmComputersPenalty() {
    constexpr float kBehindGoal_z = -63, kAtGoal_z = -50, kLobbed_m = 0.5f;   // a slow lob is still to be kept
    const InGameState_Script& match = *inGame;
    const int step = match.pinaltiGlobalStep, chosen = match.pinaltiKameraPosisiKiper;
    if (step > 2 || (step == 2 && match.pressedOn)) return;   // the next kick is there at once
    if (step == 2 && match.pinaltiExecutorObject) {
        const Vec3 taker = match.pinaltiExecutorObject->position();
        return FilmFrom(AcrossTheBoxFrom(taker, kBehindGoal_z), taker, 40);   // a turn to him would show the stands
    }
    const Vec3 ball = sphere->position();
    const bool stoppedAtGoal = sphere->kecepatanBola <= kBallStillMoving && ball.z <= kAtGoal_z && ball.y < kLobbed_m;
    const bool isOver = step == 1 && GoalKeeper_Script::afterShoot && (stoppedAtGoal || match.pinaltiResultDone != 0);
    if (isOver) return FilmBesideGoal(object(), lens(), BallSeen());
    if (step < 2) lens().view = 56;
    object().position(chosen == 1 ? KeepersEye(match) : match.listPosisiPinaltiLawan.at(size_t(chosen)));
    if (chosen != 0) return object().lookAt(BallSeen());
    object().lookAt(BetweenGoalAndBall(object().position(), BallSeen()));
    shotShift.x = kClearOfButtons;
}

/// From behind the goal over the pitch, to both teams, and up to the far stand.
void Camera_Script::FilmEndOfPenalties() {
    const InGameState_Script& match = *inGame;
    auto& stands = *KoreoManager_Script::instance;
    if (challengeKameraOnResultStep < 2) sphere->SetPosition({0, 1, -54});
    switch (challengeKameraOnResultStep) {
    case 0:
        EaseTo({30, 8, -62.5f}, smoothSpeedPlayingMore);
        if (std::fabs(lens().view - 20) < 1) challengeKameraOnResultStep = 1;
        isReanimateKoreo = true;
        CameraChallengeLookAt({-37, 3, 0});
        return EaseViewTo(20, 0.02f);
    case 1:
        EaseTo(match.posisiPinaltiEnd_Posisi, smoothSpeedPlayingMore);
        if (CameraChallengeLookAt_CheckAlreadyNyampe(match.posisiPinaltiEnd_PosisiLihat_v2))
            challengeKameraOnResultStep = 2;
        CameraChallengeLookAt(match.posisiPinaltiEnd_PosisiLihat_v2);
        EaseViewTo(30, 0.0125f);
        if (!std::exchange(isReanimateKoreo, false)) return;
        stands.StopKoreoForce();
        return stands.Klik_Animate();
    case 2:
        CameraChallengeLookAt({0, 5, 54});
        EaseViewTo(33, 0.015f);
        if (std::exchange(isReanimateKoreo, false)) stands.Klik_Animate();
    }
}
