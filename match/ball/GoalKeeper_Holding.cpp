/*
 * Takes the keeper from a ball before him to a ball played away, one call a frame for the state he
 * is in. BeginScoop starts the scoop, ScoopUp kneels and rises, HoldBall waits for the moment to
 * throw, and ThrowOut lets the ball go and sends him home; PassShort is a separate way, with the
 * foot. Progress is read from the share of the clip that has played, so a stalled clip would hold
 * up the play and is asked for again. The collider that he gives up for a throw or pass comes back
 * in ReturnToGoal.
 */
#include <algorithm>
#include <cmath>

#include "app/AudioManager_Script.hpp"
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
constexpr float kWaitsForFreeMan_s = 2.5f;
constexpr float kLooksAfterThrow_s = 0.55f, kLooksAfterPass_s = 2.25f;
constexpr int kSceneBallGathered = 100;

/// Asks for a clip again that has not begun in time, and says whether it did so.
bool ReplayIfStalled(Keeper& keeper, std::string_view clip, float dt_s) {
    // The time runs down even while the clip plays, so a clip that breaks off after more than 2 s
    // is asked for again at once. Callers set a fresh time themselves where a new clip needs
    // longer to get through the hub.
    keeper.AnimRunTrialRetry -= dt_s;
    if (IsUnderWay(keeper, clip) || keeper.AnimRunTrialRetry > 0) return false;
    keeper.sphere->Free();
    keeper.PlayAnimator_Custom(clip);
    keeper.AnimRunTrialRetry = kReplayAfter_s;
    return true;
}

// Has to be repeated in each frame of holding and throwing: it takes the ball from whoever became
// its owner meanwhile, and overrides the measured distance with 0.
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
    // At 3 m/s the ball moves 5 cm in a frame of 1/60 s. From 0.6 of the clip on, PutBallInHands
    // takes over with its faster pull.
    constexpr float kGathers_mps = 3;   // so that it neither hangs in the air nor jumps into his hands
    if (time >= 0.6f) PutBallInHands(keeper);
    else if (time > 0.3f || ball.position().y > 0.6f)
        ball.SetPosition(towards(ball.position(), PlaceInHands(keeper), kGathers_mps * dt_s));
    if (time <= 0.9f) return;
    keeper.PlayAnimator_Custom(Keeper::animasiGetBallDown_Ambil);
    // Gives the second clip 1 s to begin. With what is left of the old time it could be asked for
    // again in the very next frame, while he is still changing clips.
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
    // The ball becomes kinematic only here, at the end of the rise; until then it is stopped anew
    // in each frame. The step goes back to 0 for the next scoop.
    keeper.SetState(Keeper::UP_WITH_BALL);
    keeper.sphere->setKinematic(true);
    keeper.getBallDownStep = 0;
    keeper.AnimRunTrialRetry = 0;
}

// ---- holding

void WalkOutOfGoalMouth(Keeper& keeper, float dt_s) {
    // The target shares his x and y, so only the depth counts: he starts at 52 m or deeper and is
    // done within 1.5 m of 48, at about 49.5. That is well short of 52, so he doesn't stop on the
    // edge of the goal mouth.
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
    // Only an attempt that runs (step 1) and has no result yet (0) is settled. Writing -1 closes
    // it, so that the next frame of holding doesn't bring the applause again.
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
    // A later hold thus starts from 0.5 s, where a new keeper has 1 s.
    keeper.timeToSacar = kLaterHolds_s;
    // If passHandAfterWaiting were still set, ThrowOut would take the throw for finished and send
    // him home with the ball.
    keeper.passHandAfterWaiting = keeper.isOnPassHandPeralihan = false;
    keeper.sphere->Free();
    keeper.animasiPassHand = clip;
    keeper.PlayAnimator_Custom(clip);
    keeper.inGame->posisiKiperPassHand = keeper.position();
    Camera_Script::instance->isTimeToPredictCameraFast = true;
    FaceUpThePitch(keeper);
}

void GetReadyToThrow(Keeper& keeper) {
    // The depth is looked at once in a hold: the exchange sets the flag, and HoldBall clears it
    // while the time still runs. After walking out he therefore goes straight on to the throw.
    if (!std::exchange(keeper.isCekApakahKiperLewatiGawang, true)) {
        keeper.isCekApakahKiperLewatiGawang_HarusBalik = std::abs(keeper.position().z) >= kGoalMouth_z;
        if (keeper.isCekApakahKiperLewatiGawang_HarusBalik) return;
    }
    // From 1 s, a throw by hand can begin after 1.3 s of holding. If ChooseThrow offers only the
    // kick, he waits on until 3.5 s in case a throw turns up, or less if the match's own count
    // passes 4.5 s first.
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
    // Has to come before the receiver gets his orders: he may be one of these two, and would then
    // be sent home instead of meeting the ball. The list is walked before ClearActivePlayers
    // empties both places.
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
    // Set first, as it ends WindUp's hold on the ball and keeps ThrowOut from letting go a second
    // time.
    keeper.bolaTerlempar = true;
    const Delivery delivery = ChooseDelivery(keeper);
    // ChooseDelivery has to name a mate, for he is used without a check.
    Player_Script& mate = *delivery.mate;
    // He turns before the ball is placed, because the place in his hands turns with his body. A
    // kicked ball stays where WindUp has dropped it.
    Face(keeper, mate.position());
    if (keeper.animasiPassHand != Keeper::animasiKickKiper) ball.SetPosition(PlaceInHands(keeper));
    // The order matters: a kinematic body doesn't answer to a velocity, so the ball is given back
    // to the physics first.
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
    // Does nothing once the ball is free, so a late call can't pull a thrown ball back.
    if (!keeper.sphere->isKinematicState || keeper.bolaTerlempar) return;
    keeper.EnableCollider(false);
    Face(keeper, keeper.centro_campo);
    // Until the kick's clip really runs, the ball stays in his hands; then it sinks towards his
    // foot at 2.8 m/s, which leaves it time until 0.3 of the clip.
    if (keeper.animasiPassHand != Keeper::animasiKickKiper || time <= 0) return PutBallInHands(keeper);
    constexpr Vec3 kMeetsFoot{0.1f, 0.2f, 0.65f};   // from his place
    constexpr float kDrops_mps = 2.8f;
    keeper.sphere->SetPosition(
        towards(keeper.sphere->position(), keeper.object().toWorld(kMeetsFoot), kDrops_mps * Clock::delta));
}

/// The share of the clip at which hand or foot lets it go.
float LeavesHimAt(std::string_view clip) {
    // The kick is tested first, then "over" in the name; what remains, the throw from below, lets
    // go at 0.4.
    return clip == Keeper::animasiKickKiper ? 0.3f : Has(clip, "over") ? 0.6f : 0.4f;
}

// The common end of throw and short pass: it clears the waiting flags of both, so that neither
// state begins its next turn with looking after a ball.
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
    // After a replay he aims again in the next frame, and the ball is laid before his foot only
    // once no replay was needed.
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
    // The speed grows with the distance, and a fifth of it goes upwards: 10 m give 12 m/s with 2.4
    // up. A mate 1 m away would get 1.2 and is given 2; beyond about 33 m it stays at 40.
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
    // Palms up to 0.6 m apart count as together, and the ball lies midway. At 0.75 m the share is
    // 0.5 and it lies a quarter of the way from right to left; from 0.9 m on it is on the right.
    // The slide between keeps it from jumping when he opens his arms.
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

void FinishCatch(Keeper& keeper, float dt_s) {
    if (keeper.state == Keeper::GET_BALL_DOWN) return ScoopUp(keeper, dt_s);
    if (!IsUnderWay(keeper, Keeper::animasiUpWithBall)) keeper.PlayAnimator_Custom(Keeper::animasiUpWithBall);
    PutBallInHands(keeper);
}

void HoldBall(Keeper& keeper, float dt_s) {
    keeper.inGame->SetSphereState(0);
    keeper.sphere->setKinematic(true);
    // Comes before the walk's early return, so that the ball goes with him as he leaves the goal
    // mouth. His time to throw stands still on that walk.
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
    // The release is tested before the end of the clip, so a long frame that leaps from 0.5 to
    // 0.97 still throws the ball before he starts to look after it.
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
        // A reading of -1 lies outside a running clip's 0 to 1. Before the strike it means that
        // the pass has failed, and he scoops the ball up again; after it, the pass simply counts
        // as over.
        if (time >= 0.2f) StrikeShortPass(keeper);
        else if (time == -1) BeginScoop(keeper);
    } else if (time == -1 || time >= 0.95f) {
        keeper.PlayAnimator_RestGuard();
        keeper.kickSlowAfterWaiting = true;
        keeper.kickSlowAfterWaitingDuration = 0;
    }
}
}   // namespace keeping
