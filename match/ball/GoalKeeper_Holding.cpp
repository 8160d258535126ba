#include <algorithm>
#include <array>
#include <cmath>

#include "app/AudioManager_Script.hpp"
#include "match/ball/BallFlight.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/player/LastPass.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace keeping {
namespace {
constexpr float kReplayAfter_s = 2;
constexpr float kGoalMouth_z = 52, kWalksOutTo_z = 48;
constexpr float kThrowLeadIn_s = 0.3f, kLaterHolds_s = 0.5f;
constexpr float kWaitsForFreeMan_s = 2.5f, kSafeLead_s = 0.7f;
constexpr float kLooksAfterThrow_s = 0.55f, kLooksAfterPass_s = 2.25f;
constexpr SquaredDistance kNobodyNear = rootOf(50);   // 7.1 m
constexpr SquaredDistance kLongestShortPass = 30_m;
constexpr float kUnmarked_m = 5;
constexpr int kSceneBallGathered = 100;

/// Asks for a clip again that has not begun in time, and says whether it did so.
bool ReplayIfStalled(Keeper& keeper, std::string_view clip, float dt_s) {
    keeper.AnimRunTrialRetry -= dt_s;
    if (IsUnderWay(keeper, clip) || keeper.AnimRunTrialRetry > 0) return false;
    keeper.sphere->Free();
    keeper.PlayAnimator_Custom(clip);
    keeper.AnimRunTrialRetry = kReplayAfter_s;
    return true;
}

/// Metres from the nearest opponent to the mate, or to the last half of the ball's way to him.
float RoomFor(const Keeper& keeper, const Player_Script& mate) {
    const Vec3 place = mate.position(), halfway = mix(keeper.position(), place, 0.5f);
    float room_m = 100;
    for (const auto& opponent : Rivals(keeper))
        for (const Vec3 point : {place, mix(halfway, place, 0.5f), halfway})
            room_m = std::min(room_m, flatDistance(opponent->position(), point));
    return room_m;
}

void KeepBallFromEverybody(Keeper& keeper) {
    keeper.sphere->setOwnerUrgently(nullptr, nullptr);
    keeper.distanceToBola = 0_m;
    keeper.isBelumOwneredAfterPassHand = true;
}

// ---- scooping

void KneelToBall(Keeper& keeper, float dt_s) {
    Sphere& ball = *keeper.sphere;
    ReplayIfStalled(keeper, Keeper::animasiGetBallDown_v2, dt_s);
    const float time = keeper.getBallDownPrevTime = keeper.GetNormalizedTime_Animator(Keeper::animasiGetBallDown_v2);
    ball.Stop();
    if (time > 0.4f && (keeper.distanceToBola > 3_m || ball.kecepatanBola < 2)) keeper.ResetSlowMotionKiper();
    constexpr float kGathers_mps = 3;   // so that it neither hangs in the air nor jumps into his hands
    if (time >= 0.6f) PutBallInHands(keeper);
    else if (time > 0.3f || ball.position().y > 0.6f)
        ball.SetPosition(towards(ball.position(), PlaceInHands(keeper), kGathers_mps * dt_s));
    if (time <= 0.9f) return;
    keeper.PlayAnimator_Custom(Keeper::animasiGetBallDown_Ambil);
    keeper.AnimRunTrialRetry = 1;
    keeper.getBallDownStep = 1;
    AudioManager_Script::instance->PlayAudioApplauseOrGagalShootKita(EndOf(keeper) < 0);
    keeper.inGame->SetSceneKhususEvent(keeper.object(), kSceneBallGathered);
}

void RiseWithBall(Keeper& keeper, float dt_s) {
    ReplayIfStalled(keeper, Keeper::animasiGetBallDown_Ambil, dt_s);
    PutBallInHands(keeper);
    if (keeper.GetNormalizedTime_Animator(Keeper::animasiGetBallDown_Ambil) < 0.9f) return;
    keeper.PlayAnimator_Custom(Keeper::animasiUpWithBall);
    keeper.isTimeToResetFormasi = true;
    keeper.SetState(Keeper::UP_WITH_BALL);
    keeper.sphere->setKinematic(true);
    keeper.getBallDownStep = 0;
    keeper.AnimRunTrialRetry = 0;
}

// ---- whom he gives it to

/// The man who gets the ball, how it leaves the hand or the foot, and by how many seconds his team is first at it.
struct Delivery {
    Player_Script* mate = nullptr;
    Vec3 velocity;
    float lead_s = -100;
};

/// By so much his team is first where the ball comes down to a man. Opponents set off later: they must see its way.
float LeadOfHisTeam_s(const Keeper& keeper, Vec3 velocity) {
    constexpr float kRuns_mps = 5.5f, kReach_m = 1, kHighest_m = 2.2f, kSees_s = 0.5f;
    constexpr float kLongest_s = 4, kLook_s = 0.05f;
    BallFlight ball{PlaceInHands(keeper), velocity, keeper.sphere->rgBody->drag()};
    float matesCome_s = kLongest_s;
    for (float flown_s = 0; flown_s < kLongest_s; flown_s += kLook_s) {
        const auto getThere = [&](const auto& team, float run_s) {
            return ball.at.y < kHighest_m &&
                   std::ranges::any_of(
                       team,
                       [&](const auto& man) {
                           return flatDistance(man->position(), ball.at) < kReach_m + kRuns_mps * std::max(run_s, 0.0f);
                       });
        };
        if (matesCome_s == kLongest_s && getThere(Mates(keeper), flown_s)) matesCome_s = flown_s;
        if (getThere(Rivals(keeper), flown_s - kSees_s)) return flown_s - matesCome_s;
        for (float step_s = 0; step_s < kLook_s; step_s += BallFlight::kStep_s) ball.Step(Physics::kGravity);
    }
    return kLongest_s - matesCome_s;
}

/// It comes to him low, and not too hard to stop. Only what is kicked comes down from high above.
Delivery DeliveryTo(const Keeper& keeper, Player_Script& mate, std::string_view clip) {
    struct Pace {
        std::string_view clip;
        float rises_mps, least_mps, perMetre_mps;
    };
    constexpr Pace kPaces[] = {
        {Keeper::animasiPassHand_Under, 1, 11.5f, 0.52f},
        {Keeper::animasiPassHand_Over, 2.5f, 10.5f, 0.63f},
        {Keeper::animasiKickKiper, 12, 0, 0.72f},
    };
    const Pace& pace = *std::ranges::find(kPaces, clip, &Pace::clip);
    const Vec3 way = flat(mate.position() - PlaceInHands(keeper));
    const float speed_mps = pace.least_mps + pace.perMetre_mps * length(way);
    const Vec3 velocity = atHeight(normalised(way) * speed_mps, pace.rises_mps);
    return {&mate, velocity, LeadOfHisTeam_s(keeper, velocity)};
}

/// The man he has in mind, when that one is free. Else who is freest of those who are neither near nor deep in an end.
Delivery ChooseMate(const Keeper& keeper, std::string_view clip, int number) {
    constexpr float kNearest_m = 9, kFurthestThrow_m = 36, kDeep_z = 33;
    const bool kicks = clip == Keeper::animasiKickKiper;
    Delivery best;
    for (const auto& man : Mates(keeper)) {
        const float way_m = flatDistance(keeper.position(), man->position());
        const bool inRange = kicks ? way_m > kFurthestThrow_m : way_m > kNearest_m && way_m < kFurthestThrow_m;
        if (!inRange || std::abs(man->position().z) >= kDeep_z) continue;
        const Delivery delivery = DeliveryTo(keeper, *man, clip);
        if (man->no == number && delivery.lead_s >= kSafeLead_s) return delivery;
        if (delivery.lead_s > best.lead_s) best = delivery;
    }
    return best;
}

/// With nobody free he kicks it far up the pitch, where it does no harm when an opponent gets it.
const char* ChooseThrow(const Keeper& keeper) {
    std::array clips{Keeper::animasiPassHand_Under, Keeper::animasiPassHand_Over};
    if (chance.whole(0, 99) <= 49) std::swap(clips[0], clips[1]);
    if (!IsInOpenPlay(keeper)) return clips[0];
    for (const char* clip : clips)
        if (ChooseMate(keeper, clip, -1).lead_s >= kSafeLead_s) return clip;
    return Keeper::animasiKickKiper;
}

// ---- holding

void WalkOutOfGoalMouth(Keeper& keeper, float dt_s) {
    const Vec3 target{keeper.position().x, keeper.position().y, kWalksOutTo_z * EndOf(keeper)};
    Face(keeper, target);
    keeper.PlayAnimator_Running_OnlyAnim();
    StepForward(keeper, (keeper.kecepatanKiper - 0.7f) * dt_s);
    if (squaredDistance(keeper.position(), target) < 1.5_m) keeper.isCekApakahKiperLewatiGawang_HarusBalik = false;
}

/// A ball that he holds settles a penalty or a challenge's attempt. Says whether one was open.
bool SettleOpenAttempt(const Keeper& keeper) {
    InGameState_Script& match = *keeper.inGame;
    InGameExtended& challenge = *InGameExtended::instance;
    if (match.state == InGameState::CHALLENGE && challenge.challengeGlobalStep == 1 &&
        challenge.challengeResultDone == 0)
        challenge.challengeResultDone = -1;
    else if (match.state == InGameState::PINALTI && match.pinaltiGlobalStep == 1 && match.pinaltiResultDone == 0)
        match.pinaltiResultDone = -1;
    else return false;
    AudioManager_Script::instance->PlayAudioApplause_Asynced();
    return true;
}

void BeginThrow(Keeper& keeper, const char* clip) {
    keeper.SetState(Keeper::PASS_HAND);
    keeper.timeToSacar = kLaterHolds_s;
    keeper.passHandAfterWaiting = keeper.isOnPassHandPeralihan = false;
    keeper.sphere->Free();
    keeper.animasiPassHand = clip;
    keeper.PlayAnimator_Custom(clip);
    keeper.inGame->posisiKiperPassHand = keeper.position();
    Camera_Script::instance->isTimeToPredictCameraFast = true;
    FaceUpThePitch(keeper);
}

void GetReadyToThrow(Keeper& keeper) {
    if (!std::exchange(keeper.isCekApakahKiperLewatiGawang, true)) {
        keeper.isCekApakahKiperLewatiGawang_HarusBalik = std::abs(keeper.position().z) >= kGoalMouth_z;
        if (keeper.isCekApakahKiperLewatiGawang_HarusBalik) return;
    }
    if (keeper.timeToSacar < -kThrowLeadIn_s) {
        const char* clip = ChooseThrow(keeper);
        constexpr float kHoldsAtMost_s = 4.5f;   // before the match takes the ball for stuck
        const bool hasWaited =
            keeper.timeToSacar < -kWaitsForFreeMan_s || keeper.inGame->timeToCheckKinematicInvalid > kHoldsAtMost_s;
        if (clip != Keeper::animasiKickKiper || hasWaited) return BeginThrow(keeper, clip);
    }
    keeper.isOnPassHandPeralihanStep = 0;
    keeper.isOnPassHandPeralihan = true;
}

// ---- throwing

void SendActivePlayersHome(Sphere& ball) {
    for (const auto& man : {ball.inputPlayerScript, ball.inputPlayerOponentScript}) {
        if (!man) continue;
        man->StopAssistPenerima();
        man->StopAssistPengumpan();
        man->state = Player_State::GO_ORIGIN;
    }
    ball.ClearActivePlayers();
}

/// As for a team-mate's pass he stops, meets the ball and stops it.
void AwaitThrow(Player_Script& mate) {
    InGameState_Script& match = *mate.inGame;
    if (mate.isPlayerKita) match.setTargetPassingKita(mate.no);
    else match.setTargetPassingLawan(mate.no);
    (mate.isPlayerKita ? LastPass::player_target_kita : LastPass::player_target_lawan) = mate.no;
    match.sphere->owner_script_prev_tag = mate.object().tag;
    mate.SetLawanJemputBolaAssist();
}

void LetGoOfThrow(Keeper& keeper) {
    Sphere& ball = *keeper.sphere;
    SendActivePlayersHome(ball);
    keeper.bolaTerlempar = true;
    const bool underArm = Has(keeper.animasiPassHand, "under");
    Delivery delivery =
        ChooseMate(keeper, keeper.animasiPassHand, underArm ? keeper.GetSasaranPassHandTerdekat() : chance.whole(0, 5));
    if (!delivery.mate) delivery = DeliveryTo(keeper, *Mates(keeper).back(), keeper.animasiPassHand);
    Player_Script& mate = *delivery.mate;
    Face(keeper, mate.position());
    if (keeper.animasiPassHand != Keeper::animasiKickKiper) ball.SetPosition(PlaceInHands(keeper));
    ball.setKinematic(false);
    ball.rgBody->velocity(delivery.velocity);
    ball.KickBola_SoundEffectMetaActivate(nullptr, true);
    AwaitThrow(mate);
    NoteMatchEvent(MatchEvent::Pass, keeper.object());

    keeper.inGame->SetSwitchControlEnable(false);
    keeper.sphereLemparLastPosition = ball.position();
    ++Keeper::urutanKananKiri;
    keeper.start(keeper.ValidateFOV_Async());
    Camera_Script::instance->isOnPeralihanTerbang = true;
}

void WindUp(Keeper& keeper, float time) {
    if (!keeper.sphere->isKinematicState || keeper.bolaTerlempar) return;
    keeper.EnableCollider(false);
    Face(keeper, keeper.centro_campo);
    if (keeper.animasiPassHand != Keeper::animasiKickKiper || time <= 0) return PutBallInHands(keeper);
    constexpr Vec3 kMeetsFoot{0.1f, 0.2f, 0.65f};   // from his place
    constexpr float kDrops_mps = 2.8f;
    keeper.sphere->SetPosition(
        towards(keeper.sphere->position(), keeper.object().toWorld(kMeetsFoot), kDrops_mps * Clock::delta));
}

/// The share of the clip at which hand or foot lets it go.
float LeavesHimAt(std::string_view clip) {
    return clip == Keeper::animasiKickKiper ? 0.3f : Has(clip, "over") ? 0.6f : 0.4f;
}

void ReturnToGoal(Keeper& keeper) {
    keeper.passHandAfterWaiting = keeper.kickSlowAfterWaiting = false;
    keeper.EnableCollider(true);
    GoHome(keeper);
}

// ---- the short pass

void AimShortPass(Keeper& keeper, float dt_s) {
    keeper.EnableCollider(false);
    keeper.kickSlowTarget = keeper.GetPemainTerdekat();
    keeper.sphere->Stop();
    Face(keeper, keeper.kickSlowTarget);
    if (ReplayIfStalled(keeper, Keeper::animasiKickSlow, dt_s)) return;
    keeper.sphere->SetPosition(keeper.position() + keeper.object().forward() * 0.25f);
    keeper.kickSlowStep = 1;
}

void StrikeShortPass(Keeper& keeper) {
    Sphere& ball = *keeper.sphere;
    keeper.ResetSlowMotionKiper();
    keeper.kickSlowStep = 2;
    ball.setKinematic(false);
    const Vec3 way = keeper.kickSlowTarget - ball.position();
    const float speed = std::clamp(1.2f * length(way), 2.0f, 40.0f);
    ball.rgBody->velocity(atHeight(normalised(way) * speed, speed / 5));
    AudioManager_Script::instance->PlayAudioKick_Asynced(AudioManager_Script::KICK_TIPE_PASS);
    NoteMatchEvent(MatchEvent::Pass, keeper.object());
}

void LookAfterShortPass(Keeper& keeper, float dt_s) {
    keeper.PlayAnimator_RestGuard();
    Face(keeper, keeper.sphere->position());
    keeper.kickSlowAfterWaitingDuration += dt_s;
    if (keeper.kickSlowAfterWaitingDuration > kLooksAfterPass_s || keeper.sphere->owner) ReturnToGoal(keeper);
}
}   // namespace

/// Between both gloves while they are together, else on the right one; never in the grass.
Vec3 PlaceInHands(const Keeper& keeper) {
    const Animator& body = *keeper.animator;
    const auto beyond = [&](bone::Number palm) { return body.toWorld(body.joints().point(palm, {0, -0.1f, 0})); };
    const Vec3 right = beyond(bone::RightPalm), left = beyond(bone::LeftPalm);
    const float together = std::clamp((0.9f - distance(right, left)) / 0.3f, 0.0f, 1.0f);
    const Vec3 place = mix(right, left, together / 2);
    return atHeight(place, std::max(place.y, kStandingHeight));
}

/// What came at his arms he draws in: it doesn't jump there.
void PutBallInHands(Keeper& keeper) {
    constexpr float kDrawsIn_mps = 10;   // twice a frame: in his step and after his pose
    Sphere& ball = *keeper.sphere;
    ball.Stop();
    ball.SetPosition(towards(ball.position(), PlaceInHands(keeper), kDrawsIn_mps * Clock::delta));
    ball.object().turn(keeper.hand_bone.turn());
    keeper.isBallInHands = true;
}

void BeginScoop(Keeper& keeper) {
    keeper.PlayAnimator_Custom(Keeper::animasiGetBallDown_v2);
    keeper.SetState(Keeper::GET_BALL_DOWN);
    keeper.getBallDownStep = 0;
}

void ScoopUp(Keeper& keeper, float dt_s) {
    if (keeper.getBallDownStep == 0) KneelToBall(keeper, dt_s);
    else RiseWithBall(keeper, dt_s);
}

void HoldBall(Keeper& keeper, float dt_s) {
    keeper.inGame->SetSphereState(0);
    keeper.sphere->setKinematic(true);
    PutBallInHands(keeper);
    if (keeper.isCekApakahKiperLewatiGawang_HarusBalik) return WalkOutOfGoalMouth(keeper, dt_s);
    if (IsInOpenPlay(keeper)) TurnTo(keeper, {keeper.position().x, 0, 0});
    if (std::exchange(keeper.isTimeToResetFormasi, false)) InGameExtended::instance->ResetFormasiOnPassHand();
    KeepBallFromEverybody(keeper);
    Keeper::afterShootKiperTouch = false;
    if (!IsUnderWay(keeper, Keeper::animasiUpWithBall)) keeper.PlayAnimator_Custom(Keeper::animasiUpWithBall);
    keeper.timeToSacar -= dt_s;
    if (keeper.timeToSacar >= 0) keeper.isCekApakahKiperLewatiGawang = false;
    else if (!SettleOpenAttempt(keeper)) GetReadyToThrow(keeper);
}

void ThrowOut(Keeper& keeper, float dt_s) {
    keeper.inGame->SetSphereState(0);
    if (keeper.passHandAfterWaiting) {
        keeper.passHandAfterWaitingDuration += dt_s;
        if (keeper.passHandAfterWaitingDuration > kLooksAfterThrow_s) ReturnToGoal(keeper);
        return;
    }
    if (ReplayIfStalled(keeper, keeper.animasiPassHand, dt_s)) return;
    const float time = keeper.GetNormalizedTime_Animator(keeper.animasiPassHand);
    if (time < LeavesHimAt(keeper.animasiPassHand)) WindUp(keeper, time);
    else if (!keeper.bolaTerlempar) LetGoOfThrow(keeper);
    if (time >= 0.95f) {
        keeper.passHandAfterWaiting = true;
        keeper.passHandAfterWaitingDuration = 0;
    }
    KeepBallFromEverybody(keeper);
}

void PassShort(Keeper& keeper, float dt_s) {
    if (keeper.kickSlowAfterWaiting) return LookAfterShortPass(keeper, dt_s);
    keeper.inGame->isOnKickBanana = false;
    const float time = keeper.GetNormalizedTime_Animator(Keeper::animasiKickSlow);
    if (keeper.kickSlowStep == 0) {
        AimShortPass(keeper, dt_s);
    } else if (keeper.kickSlowStep == 1) {
        if (time >= 0.2f) StrikeShortPass(keeper);
        else if (time == -1) BeginScoop(keeper);
    } else if (time == -1 || time >= 0.95f) {
        keeper.PlayAnimator_RestGuard();
        keeper.kickSlowAfterWaiting = true;
        keeper.kickSlowAfterWaitingDuration = 0;
    }
}
}   // namespace keeping

int GoalKeeper_Script::GetSasaranPassHandTerdekat() const {
    const auto toBall = [](const Ref<Player_Script>& man) { return man->distanceToBola; };
    return std::ranges::min(keeping::Mates(*this), {}, toBall)->no;
}

Vec3 GoalKeeper_Script::GetPemainTerdekat() const {
    using namespace keeping;
    std::vector<Vec3> free;
    for (const auto& man : Mates(*this))
        if (man->distanceToBola > kNobodyNear && man->distanceToBola < kLongestShortPass &&
            man->mapTriggerLain.empty() && RoomFor(*this, *man) >= kUnmarked_m)
            free.push_back(man->object().position());
    return free.empty() ? Vec3{0, 3, 0} : chance.pick(free);
}

bool GoalKeeper_Script::IsLagiSendirianAman() const {
    const auto isNear = [](const Ref<Player_Script>& man) { return man->distanceToBola < keeping::kNobodyNear; };
    return std::ranges::none_of(inGame->playersScript, isNear) && std::ranges::none_of(inGame->oponentsScript, isNear);
}
