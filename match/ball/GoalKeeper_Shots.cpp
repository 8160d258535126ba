// How a keeper answers a shot: he reads it, steps towards it and leaps.
#include <algorithm>
#include <cmath>

#include "core/GlobalClass.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace keeping {
namespace {
constexpr float kMovedByUser_mps = 2.5f;
constexpr SquaredDistance kLastLook = 5.5_m;
constexpr float kReacts_m = 2.5f;   // the ball's way until then
constexpr float kStepsNoWiderThan_x = 3.5f;

// ---- the user in goal

bool IsMovedByUser(const Keeper& keeper) {
    const InGameState_Script& match = *keeper.inGame;
    if (match.state == InGameState::PINALTI) return !match.pinaltiTimKita;
    return InGameExtended::instance->isOnChallengeKiper();
}

void FollowKeeperButtons(Keeper& keeper, float dt_s) {
    const InGameState_Script& match = *keeper.inGame;
    const InGameExtended& challenge = *InGameExtended::instance;
    if (match.isKiperGeserKiri || match.isKiperGeserKanan) {
        StepRight(keeper, (match.isKiperGeserKiri ? -kMovedByUser_mps : kMovedByUser_mps) * dt_s);
        keeper.PlayAnimator_Kepiting(match.isKiperGeserKiri);
        // That clip steps to the other side: forwards his feet would skate.
        if (Has(keeper.animator->stateName(), "kepiting")) keeper.animator->reverse();
        return;
    }
    keeper.PlayAnimator_RestGuard();
    const bool watchesKicker =
        match.state != InGameState::PINALTI && challenge.challenge_camera_state >= 2 && challenge.challengeExecutor;
    Face(keeper, watchesKicker ? challenge.challengeExecutor->object().position() : keeper.sphere->position());
}

// ---- reading a shot

/// So far away must the shooter be for him to see where it will go: the better he is, the nearer. A curl gives time.
SquaredDistance ReadsFrom(const Keeper& keeper, float nearer_m = 0) {
    constexpr float kElsewhere_m = 15, kUntrained_m = 13, kGood_m = 12, kBest_m = 11, kCurl_m = 10;
    const int level = LevelOf(keeper);
    const float from_m =
        !IsInOpenPlay(keeper)       ? kElsewhere_m
        : keeper.sphere->IsCurled() ? kCurl_m
        : level >= kBest            ? kBest_m
        : level == 3                ? kGood_m
                                    : kUntrained_m;
    return rootOf((from_m - nearer_m) * (from_m - nearer_m));
}

/// Near shots he does not step towards: he leaps, or a dive zone answers.
void ChooseHowToRead(Keeper& keeper) {
    const InGameState_Script& match = *keeper.inGame;
    if (match.isOnChallengeMode() || match.state == InGameState::PINALTI) {
        keeper.kiperUseLogic = match.state != InGameState::PINALTI && match.isKiperUseLogic;
        return;
    }
    const auto toShooter = squaredDistance(keeper.position(), Keeper::afterShootPosition);
    keeper.kiperUseLogic =
        Keeper::afterShoot && toShooter >= ReadsFrom(keeper) && (IsInOpenPlay(keeper) || !keeper.sphere->IsCurled());
    const bool longShot =
        toShooter >= match.KiperShortTriggerMinima_v2 && toShooter <= match.KiperShortTriggerMaxima_v2;
    keeper.EnableTriggerLong(longShot);
    keeper.EnableTriggerShort(!longShot);
}

/// A curled shot is slow and first goes aside: who waits until it is a second away comes too late.
bool SeesCurlComing(const Keeper& keeper) {
    return IsInOpenPlay(keeper) && keeper.sphere->IsCurled() && keeper.sphere->rgBody->velocity().z * EndOf(keeper) > 0;
}

bool Reacts(const Keeper& keeper) {
    return keeper.kiperUseLogic && Keeper::afterShoot && keeper.sphere->kecepatanBola >= 5 &&
           (keeper.bolaKeArahKiper || SeesCurlComing(keeper)) && !InGameExtended::instance->isOnChallengeKiper();
}

/// Nobody beats him twice in a row with the same trick. The computer's also reads what comes from afar, the further the
/// better: a curl each time would win matches by itself. 0 to 1.
float FooledByCurl(const Keeper& keeper) {
    constexpr float kWholly_m = 25, kNotAtAll_m = 29;
    if (!keeper.sphere->IsCurled() || keeper.knowsTheirCurl) return 0;
    if (keeper.isGoalKeeperKita) return 1;
    const float from_m = std::abs(keeper.position().z - Keeper::afterShootPosition.z);
    return std::clamp((kNotAtAll_m - from_m) / (kNotAtAll_m - kWholly_m), 0.0f, 1.0f);
}

/// The better the shooter, the less.
float SeenOfCurl(const Keeper& keeper) {
    constexpr float kHiddenByLevel = 0.12f;
    const auto& shooter = keeper.sphere->owner_script_prev;
    return shooter ? 1 - kHiddenByLevel * float(shooter->power) * FooledByCurl(keeper) : 1;
}

void PredictAt(Keeper& keeper, float depth, float seenOfCurl) {
    keeper.prediksiPosisiShoot =
        IsInOpenPlay(keeper) ? keeper.sphere->ComesTo(depth, seenOfCurl) : keeper.GetPrediksiBola(depth);
    if (IsInOpenPlay(keeper) && seenOfCurl < 1) {
        // Without a limit, a curl from the wings could send him to the other post.
        const float mostFooled_m = keeper.isGoalKeeperKita ? 2 : 2.15f;
        const float comesTo_x = keeper.sphere->ComesTo(depth, 1).x;
        float& expected_x = keeper.prediksiPosisiShoot.x;
        expected_x = std::clamp(expected_x, comesTo_x - mostFooled_m, comesTo_x + mostFooled_m);
    }
    keeper.inGame->sasaranShootingPrediksi->position(keeper.prediksiPosisiShoot);
}

void BeginAnticipation(Keeper& keeper) {
    const InGameState_Script& match = *keeper.inGame;
    keeper.antisipasiKiper = true;
    keeper.timeToRestDulu = keeper.antisipasiKiperDecisionMade = false;
    keeper.timeToRestDuluDuration = 0;
    keeper.antisipasiKiperDecisionMadeTipe = 0;
    keeper.dummyObject->position(keeper.position());
    PredictAt(keeper, keeper.position().z, SeenOfCurl(keeper));
    keeper.isSeranganJarakJauh = keeper.distanceToBola > 30_m || keeper.prediksiPosisiShoot.y >= 2.5f;
    if (keeper.isSeranganJarakJauh)
        PredictAt(keeper, EndOf(keeper) < 0 ? match.gawangKitaPosisi.z + 1 : match.gawangLawanPosisi.z - 1,
                  SeenOfCurl(keeper));
}

void TakeLastLook(Keeper& keeper) {
    Keeper::afterShootStep = 1;
    keeper.antisipasiKiper = false;
    PredictAt(keeper, keeper.position().z, 1);
}

void StepTowardsShot(Keeper& keeper, float dt_s) {
    Vec3& expected = keeper.prediksiPosisiShoot;
    if (IsInOpenPlay(keeper) && FooledByCurl(keeper) == 0) {
        constexpr float kJustWide_x = 4.2f;
        const bool wide = std::abs(CrossesLineAt(keeper).x) > kJustWide_x;
        expected.x = wide ? 0 : std::clamp(expected.x, -kStepsNoWiderThan_x, kStepsNoWiderThan_x);
        expected.z = keeper.position().z;   // also when it dies before him
    } else {
        if (std::abs(expected.x) > kStepsNoWiderThan_x) expected = keeper.GetPrediksiBola(keeper.position().z);
        if (std::abs(expected.x) > kStepsNoWiderThan_x) expected.x = 0;
    }
    Object& marker = *keeper.dummyObject;
    constexpr SquaredDistance kStillNear = rootOf(3.5f);   // 1.9 m
    const auto left = squaredDistance(marker.position(), atHeight(expected, kStandingHeight));
    // Who reads the flight goes on stepping until he stands in the shot's way.
    const SquaredDistance inItsWay = IsInOpenPlay(keeper) ? rootOf(0.05f) : 1_m;
    if (left < inItsWay || keeper.timeToRestDulu) {
        TurnTo(keeper, keeper.sphere->position());
        keeper.PlayAnimator_RestGuard();
        keeper.timeToRestDuluDuration += dt_s;
        keeper.timeToRestDulu = left <= kStillNear && keeper.timeToRestDuluDuration <= 1.5f;
        if (!keeper.timeToRestDulu) keeper.timeToRestDuluDuration = 0;
        return;
    }
    SideStepTowards(keeper, expected, dt_s);
    marker.position(keeper.position());
}

bool IsFreeKickChallenge() {
    return InGameExtended::instance->challengeGameId == GlobalClass::GAME_ID_CHALLENGE_FREEKICK &&
           InGameState_Script::isOnChallengeMode();
}

bool IsTimeToDive(const Keeper& keeper) {
    const Sphere& ball = *keeper.sphere;
    const float ahead_m = std::abs(ball.position().z - keeper.position().z), speed = ball.kecepatanBola;
    const bool freeKick = IsFreeKickChallenge();
    const bool near =
        freeKick ? ahead_m < (speed > 10  ? 5
                              : speed > 5 ? 3
                                          : 2)
                 : ahead_m < (speed >= 17 ? 10
                              : speed > 5 ? 5
                                          : 0);
    const bool onTarget = (freeKick && keeper.inGame->state == InGameState::CHALLENGE) ||
                          std::abs(keeper.prediksiPosisiShoot.x) <= kOnTargetWithin_x;
    return near && onTarget && IsStillBefore(ball, keeper);
}

int SideOfDive(const Keeper& keeper, Vec3 comesTo) {
    const float aside_m = comesTo.x - keeper.position().x;
    const int towardsX = aside_m > 0 ? 1 : -1;
    if (IsFreeKickChallenge()) return std::abs(aside_m) > 0.5f ? towardsX : chance.whole(0, 99) < 50 ? -1 : 1;
    const float standing_m = IsInOpenPlay(keeper) ? 0.8f : 0.3f;
    if (std::abs(aside_m) <= standing_m) return 0;
    return keeper.isGoalKeeperKita ? towardsX : -towardsX;
}

Frame DiveWhenNear(Keeper& keeper) {
    Vec3& expected = keeper.prediksiPosisiShoot;
    if (expected == Vec3{}) expected = keeper.GetPrediksiBola(keeper.position().z);
    keeper.xDistanceJumpDown = std::min(std::abs(expected.x - keeper.position().x), 2.6f);
    if (!IsTimeToDive(keeper)) return Frame::GoesOn;
    if (const auto& buttons = keeper.inGame->popupPinaltiKiperKita) buttons->setActive(false);
    DiveTo(keeper, expected);
    return Frame::Ends;
}

Frame CoverGoal(Keeper& keeper, float dt_s) {
    const float expectedX = keeper.prediksiPosisiShoot.x;
    const Vec3 cover{expectedX < -4 ? -2.5f : expectedX > 4 ? 2.5f : 0, keeper.position().y, keeper.position().z};
    if (std::abs(cover.x - keeper.position().x) <= 1) return Frame::GoesOn;
    if (IsInOpenPlay(keeper)) {
        SideStepTowards(keeper, cover, dt_s);
        return Frame::Ends;
    }
    keeper.LookAtCustom(keeper.object(), cover);
    keeper.PlayAnimator_Running();
    return Frame::Ends;
}

/// Not with the ball at hand, not from the ground, and not after his own pass before he has followed through.
bool IsFreeToComeOut(const Keeper& keeper) {
    const bool passes = keeper.state == Keeper::KICK_SLOW && !keeper.kickSlowAfterWaiting;
    return keeper.inGame->state != InGameState::CHALLENGE && !passes && !IsGettingUp(keeper) &&
           !IsIn(keeper, Keeper::STOLE_BALL, Keeper::PASS_HAND);
}

void MeetShotIfAdvanced(Keeper& keeper) {
    const int level = keeper.isGoalKeeperKita ? PerformanceClass::levelKiperKita : PerformanceClass::levelKiperLawan;
    const bool deep = keeper.sphere->position().z * EndOf(keeper) >= 37;
    if (level != PerformanceClass::LEVEL_KIPER_ADVANCED || !deep || keeper.onPenguasaanSendiri ||
        !IsFreeToComeOut(keeper))
        return;
    BeginSortie(keeper);
    keeper.isOnPreCatchBall = true;
}

/// Who reads the flight goes on stepping until he must leap or scoop up a slow ball.
bool IsTimeForLastLook(const Keeper& keeper) {
    constexpr float kScoops_s = 0.3f;
    const bool near = keeper.distanceToBola < kLastLook;
    if (!keeper.antisipasiKiper || !IsInOpenPlay(keeper)) return near;
    if (near) return HasToLeap(keeper) || TimeLeft_s(keeper) < kScoops_s;
    return !keeper.sphere->IsCurled() && HasToLeap(keeper);
}

Frame ReactToShot(Keeper& keeper, float dt_s) {
    if (Keeper::afterShootStep == 0) {
        if (keeper.distanceToBola > ReadsFrom(keeper, kReacts_m) && !keeper.antisipasiKiper) BeginAnticipation(keeper);
        if (IsTimeForLastLook(keeper)) TakeLastLook(keeper);
    }
    if (keeper.antisipasiKiper) {
        const bool seesIt = IsInOpenPlay(keeper) && keeper.distanceToBola < kLastLook;
        if (seesIt || (keeper.knowsTheirCurl && keeper.sphere->IsCurled())) PredictAt(keeper, keeper.position().z, 1);
        StepTowardsShot(keeper, dt_s);
        return Frame::Ends;
    }
    if (DiveWhenNear(keeper) == Frame::Ends || CoverGoal(keeper, dt_s) == Frame::Ends) return Frame::Ends;
    MeetShotIfAdvanced(keeper);
    return Frame::GoesOn;
}

bool IsBallLive(const Keeper& keeper) {
    using enum InGameState;
    const InGameState state = keeper.inGame->state;
    return (state == PLAYING || state == TESTING || state == PINALTI || state == CHALLENGE) &&
           !keeper.sphere->isKinematicState;
}
}   // namespace

bool IsInOpenPlay(const Keeper& keeper) {
    return keeper.inGame->state == InGameState::PLAYING && !InGameExtended::instance->isOnChallenge();
}

/// What misses by itself: touched it would be a corner. When it is close he leaps all the same, but only as it goes
/// past.
static bool LetsItMiss(const Keeper& keeper) {
    constexpr float kClose_y = 4, kClose_x = 6, kGoesPast_s = 0.04f;
    const Vec3 crosses = CrossesLineAt(keeper);
    return GoesWellWide(keeper) &&
           (crosses.y > kClose_y || std::abs(crosses.x) > kClose_x || TimeLeft_s(keeper) > kGoesPast_s);
}

/// Hard shots from near he pushes round the post or over the bar. He holds what he has seen come from afar, what he
/// expects, what is curled, for that is slow, and what comes at the middle of his goal, unless it is high.
static bool IsTooHardToHold(const Keeper& keeper, Vec3 comesTo) {
    constexpr float kTooHard_mps = 12, kInTheMiddle_x = 0.6f, kNearTheBar = 2.05f;
    constexpr SquaredDistance kFromAfar = 20_m;
    if (!IsInOpenPlay(keeper) || keeper.sphere->IsCurled() || keeper.expectsShot || keeper.guessesShot ||
        keeper.sphere->kecepatanBola < kTooHard_mps ||
        squaredDistance(keeper.position(), Keeper::afterShootPosition) >= kFromAfar)
        return false;
    return std::abs(comesTo.x) > kInTheMiddle_x || comesTo.y > kNearTheBar;
}

static int HeightOfDive(const Keeper& keeper, Vec3 comesTo) {
    const bool inMatch = IsInOpenPlay(keeper), curls = keeper.sphere->IsCurled();
    const float aboveTheGrass = inMatch ? 0.75f : 1.1f, overHisHands = inMatch && !curls ? 1.55f : 1.7f;
    return comesTo.y <= aboveTheGrass ? kLow : comesTo.y <= overHisHands ? kMiddle : kUpper;
}

/// Surprised, he leaps from where he stands: the better he is, the less that holds him up. A curl that is new to him
/// leaves him there, too.
static float DriftsInSave_mps(const Keeper& keeper, int side) {
    constexpr float kUsual_mps = 4, kSurprised_mps[] = {0, 0.25f, 0.5f, 1};   // by level
    const int level = std::max(LevelOf(keeper), 0);
    if (const float fooled = FooledByCurl(keeper); fooled > 0 && !keeper.expectsShot) return kUsual_mps * (1 - fooled);
    if (side == 0 || level >= kBest) return kUsual_mps;
    return std::lerp(kUsual_mps, kSurprised_mps[level], Surprise(keeper));
}

void DiveTo(Keeper& keeper, Vec3 comesTo) {
    if (LetsItMiss(keeper) || GathersAt(keeper) != kNoPoint) return;
    const int side = SideOfDive(keeper, comesTo), height = HeightOfDive(keeper, comesTo);
    keeper.driftsInSave_mps = DriftsInSave_mps(keeper, side);   // before the save ends the shot
    keeper.SetArahGerakanBasedOnTrigger(side, height);
    keeper.turnsShotAside = IsTooHardToHold(keeper, comesTo);
    // The computer's has seen it now; the user's own learns only from a goal.
    if (!keeper.isGoalKeeperKita && keeper.sphere->IsCurled()) keeper.LearnTheirCurl();
}

static void ForgetOldCurl(Keeper& keeper) {
    constexpr int kRemembers_min = 20;
    if (ScorerTimeHUD::instance->minutes > keeper.learntTheirCurl_min + kRemembers_min) keeper.knowsTheirCurl = false;
}

Frame AnswerShots(Keeper& keeper, float dt_s) {
    ForgetOldCurl(keeper);
    if (!Keeper::afterShoot) keeper.antisipasiKiper = false;   // or he would walk to this shot's point at the next one
    if (!IsBallLive(keeper)) return WatchDeadBall(keeper);
    if (keeper.kiperOnAction) return PlaySave(keeper, dt_s);
    keeper.isCatchBallSuccessTaken = false;
    keeper.ResetSlowMotionKiper();
    if (IsMovedByUser(keeper)) {
        FollowKeeperButtons(keeper, dt_s);
        return Frame::Ends;
    }
    keeper.bolaKeArahKiper = keeper.bolaMengarahKeKiper();
    RecogniseShot(keeper);
    ChooseHowToRead(keeper);
    if (GathersAt(keeper) != kNoPoint) {
        if (keeper.state != Keeper::STOLE_BALL && !IsGettingUp(keeper)) BeginSortie(keeper);
        return Frame::GoesOn;
    }
    if (Reacts(keeper)) return ReactToShot(keeper, dt_s);
    if (MustLeapFromClose(keeper)) {
        DiveTo(keeper, keeper.sphere->ComesTo(keeper.position().z, 1));
        return Frame::Ends;
    }
    if ((keeper.isTimingToStoleBall || IsRunInto(keeper)) && IsFreeToComeOut(keeper)) BeginSortie(keeper);
    return Frame::GoesOn;
}
}   // namespace keeping
