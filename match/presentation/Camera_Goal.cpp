#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "scenery/figures/figure.hpp"

namespace {

enum GoalShot { OnTheGoal, ToTheScorer, WithTheScorer };                        // the controller's goalStateCamera
enum Circling { ToTheCorner, PastTheScorer, BehindTheLine, WideOnTheStands };   // sasaranBolaPutarIndex

constexpr float kOnTheGoal_s = 1.5f, kToTheScorer_s = 2.1f;
constexpr Vec3 kNearScorer{10, 3, -20};   // at the end of positive z; so low that the crowd stands behind him
constexpr float kStationReached_m = 5;
constexpr float kCirclingWithin_x = 42, kCirclingWithin_z = 55, kBehindTheLine_z = 60;
constexpr float kPastTheScorer_s = 5.5f, kBehindTheLine_s = 10, kWideOnTheStands_s = 15, kDanceFocus_s = 5;
constexpr SquaredDistance kLookArrived = rootOf(40);     // 6.3 m
constexpr float kClosesIn = 1.5f, kClosesInFlying = 5;   // share of the way left, each second
constexpr float kCloseView_deg = 20, kCirclingView_deg = 30, kStandsView_deg = 48;
// Shares of the picture's height by which the scorer leaves room for goal and stands; in his trick, for his name below.
constexpr float kLower = 0.15f, kLowerFromAfar = 0.16f, kLowerInTrick = -0.02f;
constexpr float kCirclingPace = 0.5f, kLookDriftPace = 0.25f;   // share of the way left, each second

/// Round him, never over his head: from there one would see a scalp and grass.
Vec3 Beside(Vec3 scorer, Vec3 place, float nearest_m = 10) {
    constexpr float kSteepest = 0.12f, kChest_m = 1.2f;
    const Vec3 aside = flat(place - scorer);
    const float away_m = std::max(length(aside), nearest_m);
    const Vec3 beside = flat(scorer) + normalised(aside) * away_m;
    return atHeight(beside, std::min(place.y, kChest_m + kSteepest * away_m));
}

}   // namespace

/// Whose back would fill the picture after a goal is left out of it until he has gone.
void Camera_Script::LeaveOutWhoIsTooNear() {
    constexpr float kManHigh_m = 1.9f, kTooTall = 0.85f, kComesBack = 0.6f;   // shares of the picture's height
    const bool goal = inGame->state == InGameState::GOAL;
    const Vec3 from = object().position();
    std::erase_if(leftOut_, [](const Ref<Figure>& man) { return !man; });
    for (Component* each : typeOf<Figure>().living) {
        auto* man = static_cast<Figure*>(each);
        const auto known = std::ranges::find(leftOut_, man, &Ref<Figure>::get);
        const bool out = known != leftOut_.end();
        if (!out && (!goal || !man->active())) continue;
        const float away_m = std::max(dot(man->object().position() - from, object().forward()), 0.1f),
                    tall = kManHigh_m / (2 * std::tan(lens().view / 2 * kDegree) * away_m);
        const bool filmed = &man->object() == sphere->goaler.get() || &man->object() == isPaksaShootGoalerTarget.get();
        const bool tooNear = goal && !filmed && tall > (out ? kComesBack : kTooTall);
        if (tooNear == out) continue;
        man->setEnabled(!tooNear);
        if (tooNear) leftOut_.emplace_back(man);
        else leftOut_.erase(known);
    }
}

void Camera_Script::FilmGoal() {
    InGameState_Script& match = *inGame;
    if (match.goalStateCamera == ToTheScorer) return TurnToScorer();
    if (match.goalStateCamera == WithTheScorer && sphere->goaler) return FlyToScorer(*sphere->goaler);

    if (isCutDue) CameraPlayingCase0();   // another camera has filmed until now
    // Without a scorer the picture stays here.
    object().lookAt((BallSeen().z >= 0 ? match.keeper_oponent : match.keeper)->position());
    initStartEndPutar = isFilmingTrick = false;
    if (match.goalStateCamera != OnTheGoal || (match.goalStateCameraTimer += Clock::delta) < kOnTheGoal_s) return;
    match.goalStateCamera = ToTheScorer;
    match.goalStateCameraTimer = 0;
}

void Camera_Script::TurnToScorer() {
    InGameState_Script& match = *inGame;
    const Ref<Object> scorer = sphere->goaler;
    isWaktunyaMasukRotate = false;
    if (scorer) {
        constexpr float kShownFromAfar_m = 17, kShownFromNear_m = 7;   // with the people behind him
        if (isFilmingTrick) GoBeforeHim(scorer->position());
        CameraChallengeLookAt(scorer->position());
        CloseInOn(scorer->position(), kClosesIn, isFilmingTrick ? kShownFromNear_m : kShownFromAfar_m);
        shotShift.y = isFilmingTrick ? kLowerInTrick : kLowerFromAfar;
    }
    if ((match.goalStateCameraTimer += Clock::delta) < kToTheScorer_s) return;
    match.goalStateCamera = WithTheScorer;
    match.goalStateCameraTimer = 0;
    if (!scorer) return;
    sphereGoalerDekatOffset = kNearScorer * Vec3{1, 1, sideOf(scorer->position().z)};
    sphereGoalerDekatPosition = scorer->position() + sphereGoalerDekatOffset;
}

/// He runs on towards the camera: it draws back as far as the boards.
void Camera_Script::GoBeforeHim(Vec3 man) {
    constexpr float kWithin_x = 40, kWithin_z = 58;
    const Vec3 place = Beside(man, object().position());
    object().position(
        {std::clamp(place.x, -kWithin_x, kWithin_x), place.y, std::clamp(place.z, -kWithin_z, kWithin_z)});
}

/// After a goal from the grass before him: there his face is, and the whole stadium behind him.
void Camera_Script::FilmTrick() {
    const Object& man = *isPaksaShootGoalerTarget;
    if (inGame->state != InGameState::GOAL) return object().lookAt(man.position());
    constexpr float kBefore_m = 11, kAside_m = 3, kHigh_m = 1.1f, kChest_m = 0.7f, kShown_m = 4.6f;
    if (!std::exchange(isFilmingTrick, true)) {
        const Vec3 ahead = normalised(flat(man.forward()));
        object().position(
            atHeight(man.position() + ahead * kBefore_m + Vec3{ahead.z, 0, -ahead.x} * kAside_m, kHigh_m));
        GoBeforeHim(man.position());
        lens().view = ViewOf(man.position(), kShown_m);
    }
    object().lookAt(man.position() + Vec3{0, kChest_m, 0});
    CloseInOn(man.position(), kClosesInFlying, kShown_m);
    shotShift.y = kLowerInTrick;
}

/// From wherever it films, the picture is soon `shown_m` high where he stands.
void Camera_Script::CloseInOn(Vec3 man, float pace, float shown_m) {
    EaseViewTo(ViewOf(man, shown_m), pace * Clock::delta);
}

/// In which the picture is that high where he stands.
float Camera_Script::ViewOf(Vec3 man, float shown_m) const {
    constexpr float kNarrowest_deg = 9, kWidest_deg = 28;
    const float view_deg = 2 * std::atan(shown_m / 2 / distance(object().position(), man)) / kDegree;
    return std::clamp(view_deg, kNarrowest_deg, kWidest_deg);
}

void Camera_Script::FlyToScorer(const Object& scorer) {
    shotShift.y = kLower;
    magnitudeGoalRotate = distance(object().position(), sphereGoalerDekatPosition);
    if (magnitudeGoalRotate < kStationReached_m) {
        isWaktunyaMasukRotate = true;
        inGame->StopParticleGolSamping2();
        auto& supporters = *KoreoManager_Script::instance;
        if (inGame->startedByOponentKegolan && !supporters.isAnimateLogo) supporters.Klik_Animate();
    }
    if (!isWaktunyaMasukRotate) {
        constexpr float kPasses_m = 6;
        EaseTo(sphereGoalerDekatPosition, smoothSpeedPlaying);
        object().position(Beside(scorer.position(), object().position(), kPasses_m));
        CloseInOn(scorer.position(), kClosesInFlying);
        return object().lookAt(scorer.position());
    }
    if (!std::exchange(initStartEndPutar, true)) LayOutCircling(scorer.position());
    CircleScorer(scorer.position());
    KeepInPicture(scorer.position());
}

/// Also while it looks at the stands behind him.
void Camera_Script::KeepInPicture(Vec3 man) {
    constexpr float kLowestFeet = 0.4f, kAside = 0.15f;   // of the picture's height, from its middle: others join him
    constexpr float kMostAside = 0.5f, kMostUp = 0.2f;
    const Vec2 feet = OnFilm(atHeight(man, 0));
    shotShift.x = std::clamp(std::clamp(feet.x, -kAside, kAside) - feet.x, -kMostAside, kMostAside);
    shotShift.y = std::clamp(kLowestFeet + feet.y, -kMostUp, kLower);
}

void Camera_Script::LayOutCircling(Vec3 scorer) {
    const Vec3 hisQuarter{sideOf(scorer.x), 1, sideOf(scorer.z)};
    sasaranBolaPutar = startBolaPutar = Vec3{37, 5, 54} * hisQuarter;
    endBolaPutar = Vec3{42, 2, 58} * hisQuarter;
    posBaseCenterStart = Vec3{-37, posBaseCenterY, 50} * hisQuarter;
    posBaseCenterTarget = Vec3{0, posBaseCenterY, -54} * hisQuarter;
    sasaranBolaPutarIndex = ToTheCorner;
    isReplayGoalDance_Focus = false;
}

void Camera_Script::CircleScorer(Vec3 scorer) {
    const float dt_s = Clock::delta;
    // At the computer's end the close and the wide picture take turns, each with the supporters' show.
    const auto changeAfter = [&](float lasts_s, Circling next) {
        if ((timeToZoomOutAfterSomeSeconds += dt_s) <= lasts_s || object().position().z < 0) return;
        sasaranBolaPutarIndex = next;
        timeToZoomOutAfterSomeSeconds = 0;
        KoreoManager_Script::instance->Klik_Animate();
    };
    switch (Circling(sasaranBolaPutarIndex)) {
    case ToTheCorner:   return CircleToCorner(scorer);
    case PastTheScorer: return CirclePastScorer(scorer);
    case BehindTheLine:
        EaseTo(endBolaPutar, kCirclingPace * dt_s);
        DriftLookTo(posBaseCenterTarget, scorer);
        return changeAfter(kBehindTheLine_s, WideOnTheStands);
    case WideOnTheStands: EaseViewTo(kStandsView_deg, dt_s); return changeAfter(kWideOnTheStands_s, BehindTheLine);
    }
}

void Camera_Script::CircleToCorner(Vec3 scorer) {
    const bool reached = distance(object().position(), Beside(scorer, sasaranBolaPutar)) < kStationReached_m;
    EaseTo(startBolaPutar, kCirclingPace * Clock::delta);
    object().position(Beside(scorer, object().position()));
    object().lookAt(scorer);
    EaseViewTo(kCloseView_deg, Clock::delta);
    if (!reached) return;
    sasaranBolaPutarIndex = PastTheScorer;
    endBolaPutar = {std::clamp(scorer.x + 15 * sideOf(scorer.x), -kCirclingWithin_x, kCirclingWithin_x), 2,
                    std::clamp(scorer.z + 5 * sideOf(scorer.z), -kCirclingWithin_z, kCirclingWithin_z)};
    posBaseCenter = scorer;
    timeOnBaseStartReach = 0;
}

void Camera_Script::CirclePastScorer(Vec3 scorer) {
    EaseTo(endBolaPutar, kCirclingPace * Clock::delta);
    timeOnBaseStartReach += Clock::delta;
    if (squaredDistance(posBaseCenter, posBaseCenterStart) < kLookArrived || timeOnBaseStartReach > kPastTheScorer_s) {
        sasaranBolaPutarIndex = BehindTheLine;
        timeToZoomOutAfterSomeSeconds = 0;
        const float facedX = inGame->formasiGolLook ? inGame->formasiGolLook->position().x : endBolaPutar.x;
        endBolaPutar.x = std::clamp(facedX, -kCirclingWithin_x, kCirclingWithin_x);
        endBolaPutar.z = sideOf(endBolaPutar.z) * kBehindTheLine_z;
    }
    DriftLookTo(posBaseCenterStart, scorer);
}

void Camera_Script::DriftLookTo(Vec3 point, Vec3 scorer) {
    constexpr float kDanceFocusPace = 3;   // a dance that is tried out must be seen at once, beside its list
    const float pace = isReplayGoalDance_Focus ? kDanceFocusPace : kLookDriftPace;
    posBaseCenter = mix(posBaseCenter, isReplayGoalDance_Focus ? scorer : point, pace * Clock::delta);
    if (isReplayGoalDance_Focus && (isReplayGoalDance_FocusStart += Clock::delta) > kDanceFocus_s)
        isReplayGoalDance_Focus = false;
    object().lookAt(posBaseCenter);
    EaseViewTo(kCirclingView_deg, Clock::delta);
}
