// What the controller's frame does for the training, golden moments, penalties and the popups before a match.
#include "app/AudioManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "modes/penalties/PenaltyRules.hpp"

namespace frame {
// ---- training

void BeginTrainingGuide(Match& match) {
    // The minute is tested before the started flag is taken, so a call after minute 0 neither
    // starts the guide nor marks it as started.
    if (!match.onTrainingMode || !match.isOnTrainingGuideBeforeMatch || ScorerTimeHUD::instance->minutes != 0) return;
    if (std::exchange(match.isOnTrainingGuideBeforeMatch_Started, true)) return;
    match.trainingHelperSkipStep = 0;
    ++match.helpSessionMode;
    match.SetTrainingGUIEnable(true);
    match.guideRun.restart(match.Klik_Help_ControlMode());
}

/// There are no throw-ins and corners in a training: the ball comes back to the centre spot.
void CancelTrainingSetPiece(Match& match) {
    using enum InGameState;
    // The range test relies on the order of the enum: the throw-in states must stay together
    // between THROW_IN and THROW_IN_DOING.
    if ((match.state >= THROW_IN && match.state <= THROW_IN_DOING) || match.state == CORNER_DONE) {
        match.state = PLAYING;
        Sphere& ball = *match.sphere;
        // The ball is released before it is moved, then stopped and its rotation reset, so that it
        // lies still on the centre spot.
        ball.Free();
        ball.ResetDelayHold(true, true);
        ball.SetPosition(match.center->position());
        ball.Stop();
        ball.object().turn({});
        // The ball has jumped across the pitch, so the camera cuts to its next shot.
        Camera_Script::instance->CutToNextShot();
    }
    // Outside the condition on purpose: each call brings the controls in line with whether the
    // guide has started.
    match.SetTrainingGUIEnable(match.isOnTrainingGuideBeforeMatch_Started);
}

Frame WatchTraining(Match& match) {
    if (!match.onTrainingMode) return Frame::GoesOn;
    Sphere& ball = *match.sphere;
    // An opponent who was switched off while he had the ball would keep it out of play, so it is
    // taken from him.
    if (const auto carrier = ball.getOwnerScript(); carrier && !carrier->isPlayerKita && !carrier->object().active()) {
        ball.ResetDelayHold(true, true);
        ball.Free();
    }
    const int minute = ScorerTimeHUD::instance->minutes;
    // Frame::Ends tells the caller to do no more in this frame, since the training has just been
    // left.
    if (match.bFirstHalf == 1 && minute > 46) {
        match.Klik_Training_Exit_Yes();
        match.Klik_TrainingReward_Open();
        return Frame::Ends;
    }
    // Minute 25 arms the flag and the first frame of minute 26 uses it up, so ValidateControlExtra
    // runs once although each minute lasts many frames.
    if (minute == 25) match.isUpdateOnTrainingMinutes25 = true;
    if (minute == 26 && std::exchange(match.isUpdateOnTrainingMinutes25, false)) match.ValidateControlExtra();
    return Frame::GoesOn;
}

// ---- golden moments, and popups before a match

Frame StepGoldenMoment(MatchPitch& match) {
    InGameExtended& moment = *match.inGameExtended;
    if (!moment.isOnChallengeMoment()) return Frame::GoesOn;
    // Until the moment is ready, the rest of the frame is held back.
    if (!moment.challengeReadyToStart) return Frame::Ends;
    const bool caught = match.keeper_script->state == GoalKeeper_State::GET_BALL_DOWN ||
                        match.keeper_oponent_script->state == GoalKeeper_State::GET_BALL_DOWN;
    // Only an undecided result, 0, may turn into -1. This keeps a decided moment from being
    // changed and the groan of the crowd from sounding again while the keeper lies on the ball.
    if (caught && ScorerTimeHUD::instance->minutes > 1 && moment.challengeResultDone == 0) {
        moment.challengeResultDone = -1;
        AudioManager_Script::instance->PlayAudioGagalOwhPenonton();
    }
    moment.UpdateExecuteMoments();
    return Frame::GoesOn;
}

void ShowOpeningPopups(Match& match, float dt_s) {
    // Time is added inside the condition, so it runs only in START_OPTIONS and until the popup has
    // been shown. At 0.02 s a frame the 9 s take about 450 frames.
    if (match.state == InGameState::START_OPTIONS && !match.isStartOptionsShow &&
        (match.timeInsideStartOptions += dt_s) >= 9) {
        match.isStartOptionsShow = true;
        match.start(match.ShowPopupStartOptions());
    }
    if (match.state == InGameState::GAME_INTRO && !std::exchange(match.isPopupOpeningShow, true))
        match.start(match.ShowPopupOpening());
}

// ---- penalties

constexpr const char* kPenaltyKickClip = "mx_kick_pinalti";

static void PutBallOnSpot(Match& match) { match.sphere->SetPosition(match.pinaltiTitikPutih->position()); }

/// A kick that is not in the goal after 2 s has missed.
static void AwaitPenaltyResult(MatchShootOut& match, float dt_s) {
    // The clock runs only in step 1, because the test for the step comes first. Exactly 2 s is
    // still in time, and a result that is already known is left alone.
    if (match.pinaltiGlobalStep != 1 || (match.pinaltiTimeToWaitResult += dt_s) <= 2 || match.pinaltiResultDone != 0)
        return;
    match.pinaltiResultDone = -1;
    match.pinaltiTimeToWaitResult = 0;
    AudioManager_Script::instance->PlayAudioApplause_Asynced();
}

// Ball, keeper's view and kicker are set again on each call, so they follow the aim while it is
// being steered.
static void AimPenaltyByStick(Match& match, float dt_s) {
    penalty::SteerAim(match, dt_s);
    PutBallOnSpot(match);
    match.LookAtCustom(*match.keeper, match.sphere->position());
    match.pinaltiExecutorObject->position(match.pinaltiTitikPemain->position());
    match.pinaltiAnimasi = kPenaltyKickClip;
}

// Works in two phases. While the finger drags, the aim is remembered; once it is lifted, a
// remembered aim that is not zero means that the kick may start. Clearing the aim afterwards keeps
// the same drag from starting a second kick.
static void AimPenaltyByDrag(Match& match) {
    Vec3& aim = match.challengeFreeKickHitPositionTemp;
    if (match.isOnDragging && match.isOnDraggingPosition != Vec3{}) {
        PutBallOnSpot(match);
        aim = match.isOnDraggingPosition;
        match.inGameExtended->RenderShootPlanDirection(match.sphere->position(), aim);
        // The last point of the drawn path is the target; without a path the finger's own position
        // serves.
        match.pinaltiTargetKita = match.listDragging.empty() ? aim : match.listDragging.back();
        match.pinaltiYDist = distance(match.pinaltiTitikPutih->position(), match.pinaltiTargetKita);
    } else if (!match.isOnDragging && aim != Vec3{}) {
        match.DestroySimulasiDrag();
        match.listDragging.clear();
        match.pinaltiStarted = true;
        match.pinaltiPlayerStep = 0;
        aim = {};
    }
}

static void AimUsersPenalty(Match& match, float dt_s) {
    match.pinaltiExecutor->PlayAnimator_Rest();
    if (match.MODE_CONTROL_PINALTI == Match::MODE_CONTROL_PINALTI_BUTTON) AimPenaltyByStick(match, dt_s);
    else AimPenaltyByDrag(match);
}

static void CountDownComputersPenalty(Match& match, float dt_s) {
    match.inGameExtended->DisableRendererArah();
    match.pinaltiAnimasi = kPenaltyKickClip;
    if (!match.pinaltyLawanReady) return;
    if (!match.pinaltiStarted) {
        match.pinaltiPlayerStep = 0;
        match.pinaltiExecutor->PlayAnimator_Rest();
        PutBallOnSpot(match);
        // Stopping at exactly 0 is what makes the comparison with 0 two lines below work: 0.01 s
        // left minus a frame of 0.02 s gives 0, not -0.01.
        match.pinaltiCounterTime = std::max(match.pinaltiCounterTime - dt_s, 0.f);
        if (match.pinaltiCounterTime <= 2.2f) match.EnablepopupPinaltiKiperKitaControlAtas(true);
        match.pinaltiStarted = match.pinaltiCounterTime == 0;
    }
    match.pinaltiCounterText->show(!match.pinaltiStarted);
    // Rounded up, so 2.2 s left reads 3, and 0 is not reached while time remains.
    match.pinaltiCounterText->text(text(int(std::ceil(match.pinaltiCounterTime))));
}

void StepPenalty(Match& match, float dt_s) {
    if (!match.pinaltiExecutor) return;   // the shoot-out has not chosen him yet
    AwaitPenaltyResult(match, dt_s);
    // The computer's branch also runs after the start, because it has to hide the counter; the
    // user's aiming stops there.
    if (!match.pinaltiTimKita) CountDownComputersPenalty(match, dt_s);
    else if (!match.pinaltiStarted) AimUsersPenalty(match, dt_s);
    // Asked again instead of in an else, so a kick started by the aiming or the countdown above is
    // carried out in the same frame.
    if (match.pinaltiStarted) match._Click_Pinalti_Execute();
}
}   // namespace frame
