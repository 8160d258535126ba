/*
 * Keeps the keeper in place between saves: it works out the spot that best covers the goal, then
 * steps, walks or backs him there and picks the clip that fits his feet. onStep prepares the
 * numbers: distances, then flags, then his speed and, with the ball deep enough at either end, a
 * new initial_Position. Guard and WalkHome act on those fields: Guard shuffles across small gaps
 * and hands wide ones to GoHome, and WalkHome brings him back until he may rest. Clips change with
 * some inertia, so that his legs do not flicker.
 */
#include <algorithm>
#include <cmath>

#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/ResultHelper.hpp"
#include "modes/InGameExtended.hpp"

namespace keeping {
namespace {
// Both are held against squared distances. He sets out for home at 1.5 m but rests again only
// within 1 m; the gap keeps him from flipping between the two states at one border.
constexpr SquaredDistance kOffHisSpot = 1.5_m, kOnHisSpot = 1_m;
constexpr float kHomewardPace = 0.9f;   // of his speed
constexpr float kClipMustBeWanted_s = 0.5f;
constexpr float kComputerKeeperSpeeds[] = {5.4f, 5.6f, 5.9f, 6};   // m/s, by adaptive level

// distanceToBola and distanceToOrigin are squared, while the X, Z and Liner ones are plain
// lengths, so the two kinds must not be mixed. onStep calls this before it sets a new
// initial_Position, so distanceToOrigin still refers to the spot before that change.
void MeasureKeeperDistances(Keeper& keeper) {
    const Vec3 toBall = keeper.sphere->position() - keeper.position();
    keeper.distanceToBola = squaredLength(toBall);
    keeper.distanceToBolaX = std::abs(toBall.x);
    keeper.distanceToBolaZ = std::abs(toBall.z);
    keeper.distanceToBolaLiner = std::max(keeper.distanceToBolaX, keeper.distanceToBolaZ);
    keeper.distanceToOrigin = squaredDistance(keeper.position(), keeper.initial_Position);
}

/// In front of his goal he goes for every ball that is not his team's; towards the sides of the box only for free ones.
bool IsMomentToComeOut(const Keeper& keeper) {
    const Vec3 ball = keeper.sphere->position();
    // Counted towards his own goal, so the same limits serve both ends.
    const float deep = ball.z * EndOf(keeper);
    // In a challenge only a ball that he can gather brings him out; the limits of the box below do
    // not apply.
    if (keeper.inGame->state == InGameState::CHALLENGE) return GathersAt(keeper) != kNoPoint;
    if (keeper.inGame->state != InGameState::PLAYING || deep < 38 || deep > kGoalLine_z) return false;
    if (std::abs(ball.x) <= 10) return !keeper.onPenguasaanSendiri;
    return std::abs(ball.x) <= 20 && keeper.inGame->sphereState == 0;
}

// The sign of x picks the side, its size the mark: a ball at -7 gives posisiBerdiriNegatifDekat,
// one at exactly -10 already posisiBerdiriNegatifJauh.
const Object& GuardSpotFor(const Keeper& keeper, float ballX) {
    if (std::abs(ballX) < 5) return *keeper.posisiBerdiriNetral;
    if (std::abs(ballX) < 10) return ballX > 0 ? *keeper.posisiBerdiriPositifDekat : *keeper.posisiBerdiriNegatifDekat;
    return ballX > 0 ? *keeper.posisiBerdiriPositifJauh : *keeper.posisiBerdiriNegatifJauh;
}

/// His marks are for set pieces, penalties and challenges.
Vec3 GuardSpot(const Keeper& keeper) {
    constexpr float kBeforeHisLine = 53.5f;
    const Vec3 mark = GuardSpotFor(keeper, keeper.sphere->position().x).position();
    // Once the ball is as deep as he would stand himself, there is no line left to step into, and
    // his mark has to do.
    const bool threatens = std::abs(keeper.sphere->position().z) < kBeforeHisLine;
    return IsInOpenPlay(keeper) && threatens ? atHeight(OnShotsLine(keeper, kBeforeHisLine), mark.y) : mark;
}

// Needs a carrier: WalkHome comes here only after IsBolaDiantaraDanDekatGawangSendiri has found an
// owner. If AnimateMovement_New has no step for him, he turns his back and runs home instead.
void BackOffFromCarrier(Keeper& keeper, float dt_s) {
    const Object& carrier = *keeper.sphere->owner;
    const Vec3 here = keeper.position();
    const Vec3 next = towards(here, keeper.initial_Position, keeper.inGame->runFactor * dt_s * kHomewardPace);
    const Vec3 carrierAims = carrier.position() + carrier.forward() * 100;
    if (keeper.AnimateMovement_New(keeper.object(), {}, here, next, carrier.position(), carrierAims)) return;
    Face(keeper, keeper.initial_Position);
    StepForward(keeper, (keeper.kecepatanKiper - 0.05f) * dt_s * kHomewardPace);
    keeper.PlayAnimator_Running_OnlyAnim();
}

/// A new clip must be wanted for a while, or he would flicker between two. Meanwhile he stands.
bool MayWalkWith(Keeper& keeper, std::string_view clip) {
    if (clip == keeper.animasiAnimateMovement) return true;
    keeper.animasiAnimateMovementElapsedPrev += Clock::delta;
    if (keeper.animasiAnimateMovementElapsedPrev < kClipMustBeWanted_s) return false;
    // Stored before the yes is given, because AnimateMovement_New then plays this field and not
    // the clip it asked about.
    keeper.animasiAnimateMovement = clip;
    keeper.animasiAnimateMovementElapsedPrev = 0;
    return true;
}
}   // namespace

// A loose ball is on its way to an opponent deep in this keeper's half. The shot will come from
// that man, so OnShotsLine measures from him and not from the ball.
bool FacesCross(const Keeper& keeper) {
    const auto& receiver = keeper.inGame->assistPenerima;
    return receiver && receiver->isPlayerKita != keeper.isGoalKeeperKita && !keeper.sphere->owner &&
           receiver->position().z * EndOf(keeper) > 30;
}

Vec3 OnShotsLine(const Keeper& keeper, float depth) {
    constexpr float kWithinThePosts = 3.2f;
    const Vec3 from = FacesCross(keeper) ? keeper.inGame->assistPenerima->position() : keeper.sphere->position();
    // Depths are turned to his own end here and turned back by the last factor in the result. The
    // floor of 0.1 m keeps the way to the shooter pointing out of the goal when the ball is on the
    // line or behind it.
    const float end = EndOf(keeper), out_m = kGoalLine_z - depth, away_m = std::max(kGoalLine_z - from.z * end, 0.1f);
    // Both posts are as far from his line as seen from there: at a sharp angle he guards the near one.
    const float toLeft_m = std::hypot(from.x + kPost_x, away_m), toRight_m = std::hypot(from.x - kPost_x, away_m);
    // This is where the line that halves the shooter's angle on the goal meets the goal line; it
    // divides the goal as the distances to the posts do. With 15 m to the left post and 10 m to
    // the right, it lies a fifth of kPost_x to the right of the centre.
    const float middle_x = kPost_x * (toLeft_m - toRight_m) / (toLeft_m + toRight_m);
    const Vec3 way = normalised(Vec3{from.x - middle_x, 0, away_m});
    // He stands on an ellipse around that point, 3.2 m wide to a side and out_m deep. A central
    // ball puts him exactly at the given depth; a slanting one draws him back. With out_m 1.5 and
    // a way of (0.6, 0, 0.8), far_m is about 1.77, so he is 1.06 m aside and 1.42 m off his line.
    const float far_m = 1 / std::hypot(way.x / kWithinThePosts, way.z / out_m);
    const float x = std::clamp(middle_x + way.x * far_m, -kPost_x, kPost_x);
    return {x, kStandingHeight, (kGoalLine_z - way.z * far_m) * end};
}

void Face(Keeper& keeper, Vec3 point) {
    const Vec3 way = flat(point - keeper.position());
    // On the point itself there is no direction to look along, so he keeps the one he has.
    if (way != Vec3{}) keeper.object().turn(lookAlong(way));
}

// In open play his turn is limited, so a quarter turn takes 0.18 s; otherwise he faces the point
// at once. Repeated calls finish the turn.
void TurnTo(Keeper& keeper, Vec3 point) {
    constexpr float kFastest_deg = 500;   // a second
    if (!IsInOpenPlay(keeper)) return Face(keeper, point);
    const float off_deg = keeper.GetAngle(point), most_deg = kFastest_deg * Clock::delta;
    keeper.object().turn(
        turnAbout({0, 1, 0}, yawOf(keeper.object().forward()) + std::clamp(off_deg, -most_deg, most_deg)));
}

void FaceUpThePitch(Keeper& keeper) { Face(keeper, {keeper.position().x, 0, 0}); }

// Goes where he faces, so he has to be turned first, as BackOffFromCarrier and WalkHome do.
void StepForward(Keeper& keeper, float way_m) {
    keeper.object().position(keeper.position() + keeper.object().forward() * way_m);
}

void StepRight(Keeper& keeper, float way_m) {
    keeper.object().position(keeper.position() + keeper.object().right() * way_m);
}

static int Conceded(const Keeper& keeper) {
    return keeper.isGoalKeeperKita ? keeper.inGame->score_lawan : keeper.inGame->score_kita;
}

namespace {
// A clip with the direction in which it carries him, seen from his own body. The signs are weights
// for the way he has to go, so a new clip needs only its row in the table.
struct Steps {
    std::string_view clip;
    float right, ahead;
};
constexpr Steps kSteps[] = {
    {Keeper::animasiKepitingKanan, 1, 0},
    {Keeper::animasiKepitingKiri, -1, 0},
    {"running_slow_jogging", 0, 1},
    {"3D_back_run_ori", 0, -1}};

// Read from the animator and not from a flag: any clip outside the table means that he is not
// stepping, and gives null.
const Steps* StepsHeTakes(const Keeper& keeper) {
    const Steps* steps = std::ranges::find(kSteps, std::string_view(keeper.animator->stateName()), &Steps::clip);
    return steps == std::end(kSteps) ? nullptr : steps;
}

/// He keeps his eyes on the ball, so his feet go as the way lies. A change of clip takes time: he keeps to the one he
/// is in while it will do.
std::string_view ClipOfSteps(const Keeper& keeper, Vec3 way) {
    constexpr float kWillDo = 0.5f, kArrived_m = 0.15f;
    const float right_m = dot(way, keeper.object().right()), ahead_m = dot(way, keeper.object().forward());
    const auto suits = [&](const Steps& steps) { return right_m * steps.right + ahead_m * steps.ahead; };
    const Steps* now = StepsHeTakes(keeper);
    // More than half of the way must lie along the present clip, which holds up to 60 degrees off
    // its direction. The best of four clips is never more than 45 degrees off, so a fresh choice
    // has 15 degrees to spare before it can change again. Within 0.15 m the direction means
    // little, and the clip stays.
    if (const float left_m = length(way); now && (left_m < kArrived_m || suits(*now) > left_m * kWillDo))
        return now->clip;
    return std::ranges::max_element(kSteps, {}, suits)->clip;
}
}   // namespace

/// The more he has let in, the more he is on his toes; he comes to rest softly.
static float PaceOfSteps(const Keeper& keeper, float left_m) {
    // With 0.4 m left he goes at 2 m/s, and below 0.26 m at the slowest pace. The top is 3 m/s
    // with a clean sheet and 3.6 after three goals; further goals add nothing.
    constexpr float kUsual_mps = 3, kMoreForEachGoal_mps = 0.2f, kInChallenges_mps = 3.7f, kSlowsDownFor_s = 0.2f,
                    kSlowest_mps = 1.3f;   // below that his legs would run on the spot
    constexpr int kMostGoals = 3;
    if (!IsInOpenPlay(keeper)) return kInChallenges_mps;
    const float more_mps = kMoreForEachGoal_mps * float(std::min(Conceded(keeper), kMostGoals));
    return std::clamp(left_m / kSlowsDownFor_s, kSlowest_mps, kUsual_mps + more_mps);
}

// He turns before the clip is chosen, since ClipOfSteps judges the way by where his body points.
// The way is the one measured before he moved, so the last step still has a direction. His own
// height is kept, whatever the height of the place.
void SideStepTowards(Keeper& keeper, Vec3 place, float dt_s) {
    const Vec3 here = keeper.position(), way = flat(place - here);
    if (IsInOpenPlay(keeper)) TurnTo(keeper, keeper.sphere->position());
    else FaceUpThePitch(keeper);
    keeper.object().position(towards(here, atHeight(place, here.y), PaceOfSteps(keeper, length(way)) * dt_s));
    keeper.PlayAnimator_Custom(ClipOfSteps(keeper, way));
}

bool IsStepping(const Keeper& keeper) { return StepsHeTakes(keeper); }

// Standing, he ignores anything under 0.4 m; once under way he goes on until 0.1 m is left. With a
// single limit, small shifts of the ball would make him start and stop.
bool IsWorthStepsTo(const Keeper& keeper, Vec3 place) {
    constexpr float kSetsOutFrom_m = 0.4f, kStopsAt_m = 0.1f;
    return flatDistance(keeper.position(), place) >= (IsStepping(keeper) ? kStopsAt_m : kSetsOutFrom_m);
}

/// While they come near he stays between ball and goal, step by step.
static bool ShufflesAlong(Keeper& keeper, float dt_s) {
    constexpr float kFrom_z = 25;
    if (!IsInOpenPlay(keeper) || keeper.sphere->position().z * EndOf(keeper) < kFrom_z ||
        !IsWorthStepsTo(keeper, keeper.initial_Position))
        return false;
    SideStepTowards(keeper, keeper.initial_Position, dt_s);
    keeper.dummyObject->position(keeper.position());
    return true;
}

void GoHome(Keeper& keeper) {
    keeper.SetState(Keeper::GO_ORIGIN);
    keeper.ChangeStateAnimationGoOrigin(Keeper::GO_ORIGIN, keeper.initial_Position);
}

void Guard(Keeper& keeper, float dt_s) {
    if (IsGettingUp(keeper)) return;
    // A gap of 1.5 m or more is not shuffled: it falls through to GoHome below.
    if (keeper.distanceToOrigin < kOffHisSpot && ShufflesAlong(keeper, dt_s)) return;
    const InGameState_Script& match = *keeper.inGame;
    keeper.PlayAnimator_RestGuard();
    keeper.AnimRunTrialRetry = 0;
    const Vec3 farGoal = EndOf(keeper) < 0 ? match.gawangLawanPosisi : match.gawangKitaPosisi;
    const bool setPiece = match.state == InGameState::PINALTI || match.state == InGameState::CHALLENGE;
    TurnTo(keeper, setPiece ? farGoal : keeper.sphere->position());
    // Comes after the rest pose, so that the pose does not replace what GoHome has just started.
    if (keeper.distanceToOrigin >= kOffHisSpot) GoHome(keeper);
    keeper.isOnPassHandPeralihan = false;
    keeper.dummyObject->position(keeper.position());
}

void WalkHome(Keeper& keeper, float dt_s) {
    if (keeper.distanceToOrigin < kOnHisSpot) return keeper.SetState(Keeper::RESTING);
    // Asked anew at every step, so he stops backing off and runs as soon as the ball has no owner
    // or is no longer before him.
    keeper.originArahMoveKeBelakang = keeper.IsBolaDiantaraDanDekatGawangSendiri();
    if (keeper.originArahMoveKeBelakang) return BackOffFromCarrier(keeper, dt_s);
    // The turn is limited in open play and he moves where he faces, so he may walk a curve rather
    // than a straight line.
    TurnTo(keeper, keeper.initial_Position);
    keeper.PlayAnimator_Running_OnlyAnim();
    StepForward(keeper, keeper.kecepatanKiper * dt_s * kHomewardPace);
}
}   // namespace keeping

void GoalKeeper_Script::onStep() {
    using namespace keeping;
    if (!inGame) return;
    if (inGame->playerLogicOff) return KeepsCatch() ? void() : PlayAnimator_RestGuard();
    DrawPlayerName();
    MeasureKeeperDistances(*this);
    // Must be set before IsMomentToComeOut, which reads it for balls in front of his goal.
    onPenguasaanSendiri = inGame->sphereState == (EndOf(*this) < 0 ? 1 : 2);
    isTimingToStoleBall = IsMomentToComeOut(*this);

    const bool playing = inGame->state == InGameState::PLAYING;
    if (inGame->state == InGameState::CHALLENGE || (!playing && !InGameExtended::instance->isOnChallengeMoment()))
        return;
    UpdateKecepatanKiper();
    const Vec3 ball = sphere->position();
    // With the ball in midfield he keeps the last spot. Guard and WalkHome pick up the new one
    // from this field.
    if (playing && std::abs(ball.z) > 25) initial_Position = GuardSpot(*this);
}

void GoalKeeper_Script::UpdateKecepatanKiper() {
    const int minute = ScorerTimeHUD::instance->minutes;
    // While someone has the ball his speed only creeps towards 6 m/s, closing some 63 % of the gap
    // in a second: from 5.4 to about 5.8. A free ball sets it outright again, for the user's
    // keeper by the minute, for the other by a level held within the table.
    if (sphere->owner) kecepatanKiper = mix(kecepatanKiper, 6.0f, Physics::kStep_s);
    else if (isGoalKeeperKita) kecepatanKiper = minute < 30 ? 5.8f : minute < 45 ? 5.6f : 5.4f;
    else kecepatanKiper = keeping::kComputerKeeperSpeeds[std::clamp(inGame->GetLevelOfRevengeLawan(), 0, 3)];
}

// False means that there is no such step for this way, and the caller has to move him. True means
// that the step is dealt with, even if he only stood and waited for MayWalkWith to allow the new
// clip.
bool GoalKeeper_Script::AnimateMovement_New(Object& obj, Vec3, Vec3 posisiAwal, Vec3 posisiNext, Vec3 bolaStart,
                                            Vec3 bolaEnd) {
    using namespace movement_model;
    StabilizePosisiPemain();
    const bool crabs = GetGerakanModel(bolaStart, bolaEnd, posisiAwal, posisiNext).arahGerakan == GERAK_MIRING_KEPITING;
    const ResultHelper step = crabs ? getArahDanGerakanKepiting(posisiAwal, posisiNext, sphere->position())
                                    : getArahDanGerakanMajuMundur(posisiAwal, posisiNext, sphere->position());
    // The value for no step differs: 0 for the sideways model, 1 for the one to and fro.
    if (step.arahGerakan == (crabs ? 0 : 1)) return false;
    const bool watchesCarrier = !crabs && inGame->terpaksaArahBola && sphere->owner;
    LookAtCustom(obj, watchesCarrier ? sphere->owner->position() : step.arahLookAt);
    const std::string_view crabClip = step.arahGerakan < 0 ? "mxx_run_kepiting_kiri" : "mxx_run_kepiting_kanan";
    if (!keeping::MayWalkWith(*this, crabs ? crabClip : "3D_back_run_ori")) {
        AnimateRunningBlend(RUNNING_STATE::IDDLE);
        return true;
    }
    PlayAnimator_Custom(animasiAnimateMovement);
    obj.position(posisiNext);
    return true;
}

// The target is brought to his height, or he would tilt. A target very close by is refused, as its
// direction swings wildly with the smallest move; between the two limits it is refused only if he
// already faces it within 3 degrees.
void GoalKeeper_Script::LookAtCustom(Object& source, Vec3 target) {
    target.y = source.position().y;
    const auto away = squaredDistance(position(), target);
    if (away < 0.2_m || (away < 1_m && std::abs(GetAngle(target)) < 3)) lookAtCustomLastRejected = target;
    else source.lookAt(target);
}

float GoalKeeper_Script::GetArah(const Object& obj, Vec3 point) {
    return signedAngle(obj.forward(), point - obj.position());
}

void GoalKeeper_Script::StabilizePosisiPemain() {
    if (position().y < 0.25f) object().position(atHeight(position(), kStandingHeight));
}

// True for a carrier more than 20 m into his half who has not yet passed him: with the user's
// keeper at z -50, a ball at -30 counts, one at -52 does not.
bool GoalKeeper_Script::IsBolaDiantaraDanDekatGawangSendiri() const {
    const float end = isGoalKeeperKita ? -1 : 1, ballDepth = sphere->position().z * end;
    return sphere->owner && ballDepth > 20 && ballDepth < position().z * end;
}

bool GoalKeeper_Script::isOnAreaKiper(Vec3 pos) const {
    return isInBatas(pos.x, -19.365f, 19.365f) && (isGoalKeeperKita ? -pos.z : pos.z) > 38.37f;
}
