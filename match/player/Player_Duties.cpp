#include "community/chat/ExpressoManager.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "match/player/LastPass.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"
#include "modes/InGameExtended.hpp"

namespace player_steps {
namespace {
constexpr float kWaitInShotClip_s = 5, kWaitAfterShotClip_s = 3.5f;
constexpr float kWave_s = 2, kCallForBall_s = 2;
constexpr SquaredDistance kNoWaveWithin = 8.5_m;
constexpr float kKeeperKeepsBall_s = 4;
constexpr SquaredDistance kHomeFromKeeper = 3_m;
constexpr float kMeetAssist_s = 3;

Vec3 GoalToFaceAfterChallenge(const Player_Script& man) {
    const auto& executor = InGameExtended::instance->challengeExecutorObject;
    const bool farGoal = executor ? man.position().z < executor->position().z : man.sphere->position().z > 0;
    return farGoal ? man.inGame->gawangLawanPosisi : man.inGame->gawangKitaPosisi;
}

bool IsAskedToPass(const Player_Script& man) {
    const InGameState_Script& pad = *man.inGame;
    return pad.passOwnerKita == man.no && (pad.isPressBtnPass || pad.isPressBtnPassLow || pad.isPressBtnPassHigh ||
                                           pad.sasaranPassingTouch != kNoPoint);
}

bool IsAskedToShoot(const Player_Script& man) {
    const InGameState_Script& pad = *man.inGame;
    const bool pressed =
        pad.isPressBtnShoot || pad.isPressBtnShootLow || pad.isPressBtnShootHigh || pad.isPressBtnShootBanana;
    return (pad.shootOwnerKita == man.no && pressed) || pad.shootOnExecution;
}

bool HasUsersInput(const Player_Script& man) {
    const InGameState_Script& pad = *man.inGame;
    return IsAskedToPlayBall(man) || man.listDraggingLocal.size() > 2 || pad.isPressBtnSprint || pad.isPressBtnTackle ||
           pad.isOnAutoRebutKita || pad.controDirectionTarget != Vec3{};
}

void DropSideRoles(Player_Script& man) {
    if (man.isOnPenjagaan) man.GantiPenjagaan();
    if (man.isAvoidOffside) man.StopAvoid();
    if (man.isPemainBlocker) man.StopBlocker();
    if (man.isOnAssistPenerima) man.StopAssistPenerima();
    if (man.isOnTandem) man.StopTandem();
}

bool IsShotStillFlying(const Player_Script& man) {
    const Sphere& ball = *man.sphere;
    return !ball.owner && ball.kecepatanBola >= 1 && man.inGame->state == InGameState::PLAYING &&
           !man.IsEitherKeeperHolding();
}

void CallForBall(Player_Script& man) {
    ExpressoManager& phrases = *ExpressoManager::instance;
    if (man.isOnWavingAnimasi_BubbleStep != 0 || !phrases.aktif) return;
    man.ShowBubbleExpreso(phrases.getUngkapan(ExpressoManager::TIPE_OPERAN), ExpressoManager::TIPE_OPERAN,
                          BubbleExpreso::TIPE_ATAS, kCallForBall_s);
    man.isOnWavingAnimasi_BubbleStep = 1;
}

void StartRetreat(Player_Script& man) {
    const InGameExtended& shape = *InGameExtended::instance;
    man.sphere->ClearSphereOwnershipDkk();
    man.sphere->delayHold_OnFree = kKeeperKeepsBall_s;
    LastPass::player_target_kita = LastPass::player_target_lawan = LastPass::kNoReceiver;
    man.state = Player_State::GO_ORIGIN;
    const auto& marks = man.isPlayerKita ? shape.formasiKitaSeranganArr : shape.formasiLawanSeranganArr;
    const auto& home = man.isPlayerKita ? shape.formasiKitaResetSeranganArr : shape.formasiLawanResetSeranganArr;
    const auto& ownKeeper = man.isPlayerKita ? man.inGame->keeper_script : man.inGame->keeper_oponent_script;
    const bool attacks = ownKeeper && ownKeeper->HasSecuredBall();
    man.initialPosition = attacks ? marks.at(man.no)->position() : home.at(man.no);
    man.isUpdateOnKiperEvent = true;
}
}   // namespace

bool IsAskedToPlayBall(const Player_Script& man) {
    const InGameState_Script& pad = *man.inGame;
    return IsAskedToPass(man) || IsAskedToShoot(man) || (pad.isPressBtnStyle && pad.playerStyle.get() == &man);
}

void ShowNameWhileOff(Player_Script& man) {
    if (man.inGame->state == InGameState::CHALLENGE && InGameExtended::instance->challengePengumpan.get() == &man)
        man.DrawPlayerName();
}

/// Before and after an attempt the challenge's extras stand and watch.
Frame PoseInChallenge(Player_Script& man) {
    const InGameExtended& challenge = *InGameExtended::instance;
    if (challenge.challengeReady || challenge.challengeOnExecution) return Frame::GoesOn;
    const bool decided = challenge.challengeResultDone != 0;
    man.LookAtCustom(decided ? GoalToFaceAfterChallenge(man) : man.sphere->position());
    if (decided && challenge.isOnChallengeMoment()) man.isOnChallengeAksi = false;
    man.PlayAnimator_Rest();
    return Frame::Ends;
}

/// The user's thumbs, and a kick that has begun, come before every side role.
Frame ObeyUser(Player_Script& man) {
    const bool carries = man.inGame->sphereState == MatchFlow::SPHERE_STATE_HOLD_KITA && man.HoldsBall();
    const bool steered = carries || man.state == Player_State::CONTROLLING;
    if (!man.IsKicking() && !(steered && HasUsersInput(man))) return Frame::GoesOn;
    man.UpdatePlayerState();
    DropSideRoles(man);
    return Frame::Ends;
}

void WaitOutShot(Player_Script& man) {
    const float time = man.GetNormalizedTime_Animator(man.stateLastKnown);
    const float waited_s = man.isWaitingAfterShootDuration += Clock::delta;
    if (time >= 1) {
        man.isWaitingAfterShoot = waited_s <= kWaitInShotClip_s && IsShotStillFlying(man);
    } else {
        if (time != -1 && man.IsCurrentState_Animator(man.isWaitingAfterShoot_LastState)) return;
        if (waited_s <= kWaitAfterShotClip_s && IsShotStillFlying(man)) return;
        man.isWaitingAfterShoot = false;
    }
    man.PlayAnimator_Rest();
    man.LookAtCustom(man.sphere->position());
}

void Wave(Player_Script& man) {
    man.PlayAnimator_Custom(man.animasiWave);
    man.LookAtCustom(man.sphere->position());
    man.animasiWaveStart += Clock::delta;
    if (man.animasiWaveStart > kWave_s || man.distanceToBola < kNoWaveWithin) {
        man.isOnWavingAnimasi = false;
        man.PlayAnimator_Rest();
    }
    CallForBall(man);
}

void RetreatFromKeeper(Player_Script& man) {
    man.originValidatedElapsed += Clock::delta;
    if (!man.isUpdateOnKiperEvent) StartRetreat(man);
    man.StabilizePosisiPemain();
    man.UpdateOriginValidated();
    if (man.distValidated <= kHomeFromKeeper) man.ChangeStateAnimation(StateAnimation::REST_GUARD);
    else man.ChangeStateAnimationGoOrigin(StateAnimation::GO_ORIGIN, man.originValidated);
    man.ExecuteAnimation();
}

void RunForTappedPass(Player_Script& man) {
    const Sphere& ball = *man.sphere;
    if (ball.inputPlayerScript.get() == &man || ball.owner) man.sasaranPassingByTouchTarget = nullptr;
    const bool there = squaredDistance(man.position(), man.sasaranPassingByTouchPosition) < 1_m;
    man.ChangeStateAnimation(there ? StateAnimation::REST : StateAnimation::KEJAR_TARGET_PASSING);
    man.ExecuteAnimation();
    if (ball.owner && ball.owner_script == man.sasaranPassingByTouchSumber) man.sasaranPassingByTouchPosition = {};
}

void WaitOnKickOffSpot(Player_Script& man) {
    if (man.inGame->state == InGameState::PLAYING) man.isOnKickOffPosition = false;
    man.LookAtCustom(man.sphere->position());
    man.PlayAnimator_RestGuard();
}

void RestWhileLogicOff(Player_Script& man) {
    if (!std::exchange(man.playerLogicOffResponse, true)) man.PlayAnimator_Rest();
    man.StabilizePosisiPemain();
}

Frame MeetAssist(Player_Script& man) {
    constexpr float kSlow_mps = 10, kLow_m = 1, kNear_m = 3;
    const Vec3 spot = man.lawanJumputBolaAssistTarget;
    man.timeToWaitLawanJemputAssist += Clock::delta;
    if (squaredDistance(man.position(), spot) > 0.2_m) {
        man.LookAtCustom(spot);
        man.MoveForward(man.inGame->runFactorLain * Player_Script::kStepShare);
        man.PlayAnimator_Running();
    } else {
        man.RunningSpeedCurrent = std::min(man.RunningSpeedCurrent, 0.0f);   // braking would carry him off the spot
        man.PlayAnimator_RestGuard();
    }
    const Sphere& ball = *man.sphere;
    const bool comes = dot(flat(spot - ball.position()), flat(ball.rgBody->velocity())) > 0;
    const bool mustFetch = !man.isPlayerKita && ball.kecepatanBola < kSlow_mps && ball.position().y < kLow_m &&
                           flatDistance(spot, ball.position()) > kNear_m;
    const bool waits = man.inGame->sphereState != MatchFlow::SPHERE_STATE_HOLD_KITA && comes && !mustFetch &&
                       man.timeToWaitLawanJemputAssist <= kMeetAssist_s && ball.kecepatanBola >= 1 &&
                       squaredDistance(spot, ball.position()) >= 1_m;
    if (!waits) man.state = man.isPlayerKita ? Player_State::CONTROLLING : Player_State::STOLE_BALL;
    return waits ? Frame::Ends : Frame::GoesOn;
}

void PlayTestScene(Player_Script& man) {
    const InGameExtended& tests = *InGameExtended::instance;
    if (man.isHindariTackle) man.AnimateHindariTackle();
    if (tests.TESTING_TIPE == tests.TESTING_DANCE && man.isPlayerKita &&
        man.no == tests.test_animate_celebrate_tipe_main)
        man.sphere->SetPosition(man.hand_bone.position() + man.forward() * 5);   // the camera follows the ball
}

void RunMovementTest(Player_Script& man) {
    man.PlayAnimator_Running();
    man.LookAtCustom(man.GoalToAttack());
    man.MoveForward(3.35f * Player_Script::kStepShare);
}
}   // namespace player_steps
