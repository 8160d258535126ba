/// The order of one player's frame. At most one behaviour moves him: the first whose turn it is ends the frame.
#include "community/chat/ExpressoManager.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"
#include "modes/InGameExtended.hpp"

namespace player_steps {
namespace {
Frame AwaitTransition(Player_Script& man) {
    if (!man.animator->inTransition()) return Frame::GoesOn;
    man.isNormalizeAfterTransition = false;
    return Frame::Ends;
}

bool IsWalkingOff(const Player_Script& man) {
    return man.inGame->state == InGameState::ISTIRAHAT_BABAK && man.inGame->isOnEndGame && man.isOnEndGamePlayer &&
           !InGameExtended::instance->isOnChallenge();
}

bool HasChallengeAction(const Player_Script& man) {
    const InGameExtended& challenge = *InGameExtended::instance;
    return man.isOnChallengeAksi && (challenge.challengeReady || challenge.challengeOnExecution);
}

/// Before its start and after its end: not even those who block or mark may go for the ball.
bool IsMomentAtRest(const InGameState_Script& match) {
    return match.playerLogicOff && match.inGameExtended->isOnChallengeMoment();
}

bool IsTappedReceiver(const Player_Script& man) {
    return !man.sphere->isKinematicState && man.sasaranPassingByTouchTarget.get() == &man;
}

/// What ends with his state machine, once nothing else has a claim on him.
void Think(Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    if (man.state == Player_State::LAWAN_JEMPUT_BOLA_ASSIST && MeetAssist(man) == Frame::Ends) return;
    AgeDecisions(man);
    if (match.state == InGameState::TESTING) return PlayTestScene(man);
    if (match.state == InGameState::PINALTI || match.state == InGameState::CHALLENGE) return;   // they lead him
    if (match.state == InGameState::OPENING_CEREMONY) return man.PlayOpeningCeremony();
    if (man.tag == man.kTagChallenger) return;
    man.currentPosition = man.position();
    if (match.test_pergerakan_pemain != 0) return RunMovementTest(man);
    man.UpdatePlayerState();
}

/// Whatever he was doing at the final whistle: a run or a man to mark would take him down again.
void StandOnPodium(Player_Script& man) {
    if (man.isOnPeralihanStateAnimator && HoldBetweenClips(man) == Frame::Ends) return;
    if (man.validateAnimatorParam) ClearServedClipRequest(man);
    man.PlayPodiumPose();
}

/// Scenes, side roles and bookkeeping of a man who is in the match and not waiting for his shot.
void PlayHisPart(Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    const bool playing = match.state == InGameState::PLAYING;

    if (man.distanceToBola > 7_m) man.isBelumCollideSaatDekat = true;
    if (man.isShowExpresso && ExpressoManager::instance->aktif) man.UpdateBubbleExpreso();
    if (man.isOnWavingAnimasi) return Wave(man);
    if (match.inTestGerakan) return;
    if (match.isOnTestMode) return man.StabilizePosisiPemain();
    if (IsWalkingOff(man)) return man.PlayEndGameWalk();
    KeepCarrierAndTackleClocks(man);
    if (match.isOnSceneKhusus() && man.isOnSceneKhususPlayer) return man.PlayReactionScene();
    AgeStealGuard(man);
    if (man.isShowKerlapKerlip) CarrySparkle(man);
    if (man.enableColliderLater) RestoreCollidersWhenDue(man);

    if (playing) WatchOpenPlay(man);
    if (playing && man.isOnSlidingDrag) return man.RunDraggedTackle();
    man.EnableSignalCircle(false);
    if (playing && man.sphere->IsSecuredByKeeper()) return RetreatFromKeeper(man);
    man.isUpdateOnKiperEvent = false;
    if (playing) KeepOpenPlayClocks(man);
    if (playing && IsTappedReceiver(man)) return RunForTappedPass(man);
    if (playing) RefreshHomeSpot(man);
    if (playing) CountDownToSelectable(man);

    if (IsMomentAtRest(match)) return RestWhileLogicOff(man);
    const bool mayDefend = !man.IsSliding();   // a slide is played to its end
    if (playing && mayDefend && man.StepIntoCarriersWay() == Frame::Ends) return;
    if (mayDefend && man.isPemainBlocker && man.RunBlockerRole() == Frame::Ends) return;
    if (mayDefend && man.isOnPenjagaan && man.RunMarkingRole() == Frame::Ends) return;
    man.timeToAmbilBolaAgain += Clock::delta;
    if (man.isOnKickOffPosition) return WaitOnKickOffSpot(man);   // so no taker kicks off before the user is ready
    if (man.isAfterPassing) return man.RunAfterPass();
    if (HasChallengeAction(man)) return man.PlayChallengeAction();
    if (match.playerLogicOff) return RestWhileLogicOff(man);
    man.playerLogicOffResponse = false;
    Think(man);
}
}   // namespace
}   // namespace player_steps

void Player_Script::onUpdate() {
    using namespace player_steps;
    if (!inGame) return;
    TraceDebugKitaAndLawan();
    if (inGame->menuHold.held()) return;   // a kick that has begun goes on when the menu closes
    delayTangkapKembaliBySiPemain = std::max(delayTangkapKembaliBySiPemain - Clock::delta, 0.0f);
    if (AwaitTransition(*this) == Frame::Ends) return;
    const InGameState course = inGame->state;

    if (course == InGameState::PODIUM_SELEBRASI && isPlayerKita) return StandOnPodium(*this);
    if (isOnLookAtAnimated) return TurnBeforeAction(*this);
    if (isOnLookAtValidation && ValidateTurn(*this) == Frame::Ends) return;
    if (isOnPeralihanStateAnimator && HoldBetweenClips(*this) == Frame::Ends) return;
    if (isOnAssistPengumpan) return PlayAssistPasser(*this);
    if (isOnAssistPenerima) return UpdateAssistPenerima();

    if (course == InGameState::PAUSE || course == InGameState::MENU_GAME) return PlayAnimator_Custom(animRestSelected);
    if (isPlayerTotalOff) return ShowNameWhileOff(*this);
    if (sedihMassal || bahagiaMassal) return PlayTeamExpression();
    if (isOnChallengeAksi && PoseInChallenge(*this) == Frame::Ends) return;
    if (isHindariTackle) return AnimateHindariTackle();
    if (course == InGameState::PLAYING && ObeyUser(*this) == Frame::Ends) return;
    if (isAvoidOffside && !isPlayerKita) return RunOffsideAvoidance();
    if (isOnTandem) return RunSupportRun();
    if (TestingOn) return Testing_OnGoing();

    if (validateAnimatorParam) ClearServedClipRequest(*this);
    if (!IsInMatch()) return;
    if (course == InGameState::PLAYING && !HoldsBall()) EnableDetektorArah(false);
    if (paramAdjust) return BlendPose(*this);
    if (isWaitingAfterShoot) return WaitOutShot(*this);
    PlayHisPart(*this);
}
