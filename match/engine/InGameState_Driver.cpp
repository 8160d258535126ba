// The order of the controller's work in a frame, after it and in a physics step.
#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/physics/physics.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "modes/InGameExtended.hpp"

namespace frame {
static void WatchOpenPlay(Match& match, float dt_s) {
    ChooseSideRunners(match);
    WatchFarOutBall(match, dt_s);
    AgeSmartBanner(match, match.bFirstHalf, dt_s);
    BeginTrainingGuide(match);
}

static void RunEventsOfPlay(Match& match, float dt_s) {
    // Asked again in each frame of play until validateTuneUpDone is set.
    if (!match.validateTuneUpDone) match.ValidateTuneUpNecessity();
    match.KeepEmptyItemMessageUp();
    match.RefreshShotSight(dt_s);
    match.ForceLevelOfRevengeLawan();
    EndAssistedShot(match, *match.sphere);
    match.RefreshTackleButton();
    BringInStadiumSound(match);
    UnfoldDisplay(match);
    if (!match.inGameExtended->isOnChallengeMoment()) PlayAnthems(match);
}

/// States that take the whole frame for themselves.
static Frame RunOtherGames(Match& match, float dt_s) {
    // StepGoldenMoment sits in a condition but does its work there: it is called whenever the
    // state is neither of the two challenges nor TESTING, PLAYING included. Penalties come after
    // it, so a frame that it ends does not step them.
    if (match.state == InGameState::CHALLENGE) match.inGameExtended->UpdateExecute();
    else if (match.state == InGameState::CHALLENGE_BARVEK) match.TestShootingScissorKick();
    else if (match.state == InGameState::TESTING || StepGoldenMoment(match) == Frame::Ends) return Frame::Ends;
    else if (match.state == InGameState::PINALTI) StepPenalty(match, dt_s);
    else return Frame::GoesOn;
    return Frame::Ends;
}

static Frame RunAidsOfPlay(Match& match, float dt_s) {
    if (WatchTraining(match) == Frame::Ends) return Frame::Ends;
    // On in the first five minutes of every ten: minute 23 gives 3 and switches it on, minute 27
    // gives 7 and switches it off. During a challenge moment the last value stays.
    if (!match.inGameExtended->isOnChallengeMoment()) match.isKiperUseLogic = ScorerTimeHUD::instance->minutes % 10 < 5;
    match.RefreshItemCounts();
    EndAssistsOfOtherTeam(match);
    match.RefreshMarking(dt_s);
    return Frame::GoesOn;
}

static void HandleStateChange(Match& match) {
    // Cleared before the handler runs, so that a request which the handler itself makes survives
    // and is met in the next frame.
    match.stateChanging = false;
    Guarded("the change of state", [&] { match.ChangeStateMode(); });
    // Written last, because the handler still asks where the match came from. It takes whatever
    // state stands now: a handler that moves on to another state has to set stateChanging too, or
    // that change goes unnoticed.
    match.prevState = match.state;
}

static void MakeOffers(Match& match) {
    OfferKickOff(match);
    if (match.state != InGameState::PLAYING || match.inGameExtended->isOnChallengeMoment()) return;
    match.OfferSemiAutoOnce();
    ShowHalfBanner(match);
}
}   // namespace frame

// The order matters: clocks and watchers first, then the handling of a new state, then UpdateAll,
// which may set the next one. Each early return also skips UpdateAll, so the waits counted there
// stand still for that frame. The state is read anew at each test, so a step that changes it
// already steers the ones below.
void InGameState_Script::onUpdate() {
    using namespace frame;
    const float dt_s = Clock::delta;
    if (!initDone || !sphere) return;
    if (std::exchange(splashInGameOn, false)) splashAnimation.restart(ShowSplash_Async());
    UpdateFPSAndDebug();
    if (!OnGameMode || !AreTeamsReady()) return;
    if (isDebugGrafik) DebugGrafik();
    if (isOnTestMode) return;

    AgeSlidingMark(dt_s);
    RunShotCharge();
    RunAidClocks(*this, dt_s);
    // Ceremony and podium return before the handling of changes, so prevState keeps the state from
    // before them. The state that follows them differs from it and is then handled as new.
    if (state == OPENING_CEREMONY) return AnimateOpeningCeremonySync();
    if (state == PODIUM_SELEBRASI) return AnimateSelebrasiPanggung();
    RunKickOffClock(*this, dt_s);
    RunTackleClocks(*this, dt_s);

    if (state == PLAYING) WatchOpenPlay(*this, dt_s);
    if (onTrainingMode) CancelTrainingSetPiece(*this);
    else UpdateReload();
    if (state == PLAYING) RunEventsOfPlay(*this, dt_s);
    if (RunOtherGames(*this, dt_s) == Frame::Ends) return;
    ShowOpeningPopups(*this, dt_s);
    if (state == PLAYING && RunAidsOfPlay(*this, dt_s) == Frame::Ends) return;
    ShowCarrierBanner(*this);
    AgePassTarget(dt_s);
    AimByDrag(*this, dt_s);

    if (stateChanging || state != prevState) HandleStateChange(*this);   // a change made below shows next frame
    AwaitCornerTarget(*this);
    if (state == ISTIRAHAT_BABAK) inGameExtended->DisableRendererArah();
    MakeOffers(*this);

    AgeCornerMark(*this, dt_s);
    DrawRunsBeforePassing(*this, dt_s);
    // When this ends the frame, neither possession nor the match's clocks move on, and StepHalves
    // cannot blow for time.
    if (WatchRestingBall(*this, dt_s) == Frame::Ends) return;
    UpdateSasaranPassingPosition();
    CountPossession(*this, dt_s);
    GrowKickAngle(dt_s);
    ReadJoystick(dt_s);
    WriteScoreboards(*this);
    MarkControlledPlayer();

    UpdateAll();
    ResetAllAdderInteger();
}

void InGameState_Script::UpdateAll() {
    using namespace frame;
    const float dt_s = Clock::delta;
    ShowPassPlan(*this, dt_s);
    WatchKinematicBall(*this, dt_s);
    WatchLostBall(*this, dt_s);
    FollowScorer(*this);
    AgeLastShot(*this, *targetGoal, dt_s);
    MarkReceiver(*this);

    // With a wait of 3 s and frames of 0.016 s, nothing below happens for some 188 frames.
    // Afterwards 0.0001 - 0.016 is negative in each frame, so the state steps every time. In a
    // frame of length 0 the value stays at 0.0001 and the state does not step.
    timeToHitButton -= dt_s, timeToKickOff -= dt_s, timeToChangeState -= dt_s;
    if (timeToChangeState >= 0) return;
    // Set before the step, not after it, so that a longer wait which the step writes is kept.
    timeToChangeState = 0.0001f;   // used up by any frame in which time runs

    // One branch a frame: a state set in here gets its own first step in a later frame, after
    // ChangeStateMode has seen it. The set pieces are taken as a range, so their order in
    // InGameState matters.
    if (state == PLAYING) StepHalves();
    else if (state == PREPARE_TO_KICK_OFF) PrepareKickOff(*this);
    else if (state == KICK_OFF) KickOffAtOnce(*this);
    else if (state == GOAL) StepCelebration(*this, dt_s);
    else if (state >= THROW_IN && state <= GOAL_KICK_KICKING) StepSetPiece();
    else if (state == ISTIRAHAT_BABAK) StepBreak(*this);
}

void InGameState_Script::onLate() {
    if (!OnGameMode || !AreTeamsReady()) return;
    SendQueuedEvents();
    WatchJoystickAfterUpdate();
    frame::ShowMinimapInPlay(*minimapScreen, state);
    if (state == PLAYING) frame::ReportFrameRate(*this);
    if (state == PLAYING) frame::PlayChant(*this);
    frame::RunSlowClocks(*this, Clock::delta);
}

void InGameState_Script::onStep() {
    if (!OnGameMode || !AreTeamsReady()) return;
    RefreshPlayerMarkers();
    if (state == PLAYING && !inGameExtended->isOnChallengeMoment()) {
        ValidatePosisiOffside();
        // Also holds the ticker and the bursting goal text for this physics step.
        if (HoldForTeamPower()) return;
    }
    frame::ScrollTicker(*this, Physics::kStep_s);
    frame::BurstGoalText(*this, state, Physics::kStep_s);
}

void InGameState_Script::ResetAllAdderInteger() {
    // Near 1000 a float still resolves about 0.00006 s; left to grow, these clocks would add short
    // frames ever less exactly. Whoever compares one of them has to bear its jump back to 0.
    for (float* clock : {&timeInsideStartOptions, &sasaranPassingPlaceTimer, &timeToDeleteSimulasi, &timeToInit})
        if (*clock > MAX) *clock = 0;
}

// ---- a new state

static void DropAidsOfPlay(InGameState_Script& match) {
    match.EnablePopupArahShoot(false);
    match.inGameExtended->EnableDisableRendererArah_Pass(false);
    AppManager_Script::instance->EnablePopupBattery(false);
    match.SegmentDrag_Off();
    // The thin score bar slides in 0.3 s after play begins. If play stops sooner, the slide must
    // not finish over the new state's panels.
    match.scorebarSlide.end();
}

/// Nobody calls for a pass any more.
static void SilenceCalls(const InGameState_Script& match) {
    for (const auto& team : {match.playersScript, match.oponentsScript})
        for (const auto& man : team) man->DropBubble();
}

/// The first kick-off of a match is reached through the panel from which one may also train.
static void LeaveOpening(InGameState_Script& match) {
    if (std::exchange(match.isShowStadiumOptionsOnce, false)) StadiumManager_Script::instance->Klik_Open_On_StartUp();
    else match.Klik_Training_Open();
    match.DisableArr({match.popupSkipOpening});
    match.SetOpeningGameFrekuensi();
}

static void OpenQuickSettings(InGameState_Script& match) {
    match.Klik_QuickSetting_Open();
    AppManager_Script::instance->DisableStadiumPropsOnPlayGame();
    match.inGameExtended->EnablePlayerNameParent(true);
}

static void EnterKickOff(InGameState_Script& match) {
    // Back from the menu everybody stands ready already, and the reset would leave both keepers without a body.
    if (match.prevState != InGameState::MENU_GAME) match.ResetKiperDanBola();
    // At most one of the three opens. The second flag is only taken when the first is down, so a
    // request for the quick settings is not lost but waits for a later kick-off.
    if (std::exchange(MatchManager_Script::instance->isAfterOpening, false)) LeaveOpening(match);
    else if (std::exchange(match.isDisplayQuickSetting_AwalBabak, false)) OpenQuickSettings(match);
    else if (match.kickOffOffered) match.start(match.ShowScorebarBig());   // back from the menu or the match's card
}

static void EnterBreak(InGameState_Script& match) {
    match.SetTimeScale(1);
    // Half time and full time both go through the advert's popup, whose button then leads to the
    // right summary. At 0 no break has been begun and nothing opens.
    if (match.istirahatBabakUrutan == match.kResultBreak) match.ShowPopupEndResume();
    else if (match.istirahatBabakUrutan != 0) match.breakPopup.restart(match.ShowPopupMidhalfIklan());
}

/// Somebody is the target of the user's corner from the start, and is marked.
static bool HasCornerTarget(const InGameState_Script& match) {
    // The state is tested first, so the man at the corner is only looked at while a corner is
    // waiting.
    return match.state == InGameState::CORNER_WAITING && match.candidateToThrowInScript->isPlayerKita &&
           match.assistCornerKick_Penerima;
}

void InGameState_Script::ChangeStateMode() {
    const bool moment = inGameExtended->isOnChallengeMoment();
    if (state != PLAYING) DropAidsOfPlay(*this);
    // From GOAL to CORNER_DONE the objects stay as they were, so short stops in play do not switch
    // them off and on. This too relies on the order of InGameState.
    if (state < GOAL || state > CORNER_DONE)
        AppManager_Script::instance->OptimizeUnusedObjectOnPlaying(state != PLAYING);

    if (state != MENU_GAME && OptimizationNeedModeActive && ENABLE_SWITCH_OPTIMIZE_ON_STATE_CHANGE)
        Optimize_Stadium_Dll();
    const bool covered = state == PREPARE_TO_KICK_OFF || state == ISTIRAHAT_BABAK || state == MENU_GAME ||
                         state == GAME_INTRO || state == START_OPTIONS;
    const bool hasToolbar = !moment && !covered;
    // Switched off for a moment, the toolbar would forget that the player is just pressing one of its buttons.
    DisableAll(state == MENU_GAME ? Panels{popupMenuSettingNew} : hasToolbar ? Panels{popupToolbar} : Panels{});
    if (hasToolbar) MoveInArr({popupToolbar});
    if (state != CORNER_WAITING) EnablepopupCornerHelp(false);
    if (!moment) ShowHidePenandaCornerKick(HasCornerTarget(*this));

    if (state == PLAYING && !moment) scorebarSlide.restart(MoveInArrWithLatency({popupScoreThin}, 0.3f));
    if (state == PLAYING) ApplySettingGamepad();
    if (state == PREPARE_TO_KICK_OFF) EnterKickOff(*this);
    if (state == GOAL) SilenceCalls(*this);
    // prevState is still the former state here. Coming back from the menu in the middle of a
    // celebration does not announce the same goal twice.
    if (state == GOAL && prevState != MENU_GAME) goalCaption.restart(ShowPopupGolScore());
    if (state == ISTIRAHAT_BABAK) EnterBreak(*this);
}
