// Between the attempts of a level and after the last; the dots that count them; the pause.
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "community/leaderboards/TerbaruManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "match/engine/FrameSteps.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "scenery/figures/figure.hpp"

using namespace attempts;

// Leads from the outcome of one attempt to the next, to a new try of the level or to its result.
// OfferToGoOn is called frame by frame and shows the buttons; a press is kept in pressedOn, which
// cuts the waits here short or, once the run is done, makes LeaveRun choose the way at once. After
// the last attempt a longer routine settles the run and builds the overlay. The dots mirror
// challengeResultList, pausing works through a hold on time, and the two ending methods undo what
// an attempt has left on the screen and on the men.
Routine InGameExtended::Klik_Challenge_Jeda() {
    constexpr float kPause_s = 2.5f;
    co_await Until([this, end_s = Clock::now + kPause_s] { return pressedOn || Clock::now >= end_s; });
    LoadAtOnce(*this);
    co_await GameSeconds(kSeesWhoStandsWhere_s);
    Klik_Challenge_Init_Next();
}

// ---- the user goes on when he has seen enough

bool attempts::IsWon(const Challenge& self) {
    const int level = self.challengeLevelCurrent;
    // A moment hangs on its single outcome, keeping on the number of saves, and the rest on the
    // number of goals against the level's target.
    if (self.isOnChallengeMoment()) return self.challengeResultDone == kGoal;
    if (self.isOnChallengeKiper())
        return self.challengeKiperPenyelamatanNum >= OfLevel(self.challengeLevelGolPenyelamatanTargetArr, level);
    return self.challengeGol >= OfLevel(self.challengeLevelGolTargetArr, level);
}

/// One who plays it as a duty goes back to what he has to do it for.
static bool MayTryAgain(const Challenge& self) {
    return !IsWon(self) && !self.inGame->isOnChallengeBeforeRealMatch &&
           !AppManager_Script::instance->OnMisiLengkapiCbm;
}

static void ShowWayOn(Challenge& self, bool toNewTry) {
    // One button serves both ways. When it means a new try, the second button appears, as the
    // result could not be reached otherwise.
    self.goOnCaption->translate(toNewTry ? "UI_TRY_AGAIN" : "UI_CONTINUE");
    Show({self.toResultButton}, toNewTry);
    Show({self.goOnButton});
}

static void SayWhyHeMissed(const Challenge& self) {
    constexpr float kIsRead_s = 1.6f;
    if (!self.lostBecause || self.isOnChallengeMoment()) return;
    self.popupWaktuHabisText->translate(self.lostBecause);
    // Called in each frame, so the same line also takes the note away, after 1.6 seconds or at the
    // press.
    Show({self.popupWaktuHabis}, self.sinceOutcome_s < kIsRead_s && !self.pressedOn);
}

void attempts::OfferToGoOn(Challenge& self, float real_s) {
    constexpr float kHasSeenIt_s = 0.8f;
    if (self.challengeResultDone == 0 || self.isOnChallengeMoment()) return;
    self.sinceOutcome_s += real_s;
    // Stands before the early returns below; after them the note would stay up once the button is
    // shown.
    SayWhyHeMissed(self);
    // A button already on the screen ends it here, so the panels are hidden and the caption is
    // chosen once.
    if (self.sinceOutcome_s < kHasSeenIt_s || self.pressedOn || self.goOnButton->activeSelf()) return;
    if (self.challengeGlobalStep > kCounting) return;   // its time has run out
    // The counter still excludes the attempt just played: with a maximum of 5, a counter of 4
    // means the last.
    const bool last = self.challengeExecutionCounter + 1 >= self.challengeExecutionCounterMax;
    Hide({self.popupControl, self.popupChallengeKiperKita});   // Space would strike or dive
    ShowWayOn(self, last && MayTryAgain(self));
}

static void LeaveRun(Challenge& self) {
    // With a new try allowed, the result opens only if it was asked for; a won level goes there in
    // any case.
    if (MayTryAgain(self) && !self.wantsResult) self.PlayLevel(self.challengeLevelCurrent);
    else self.Klik_Challenge_Result_Open();
}

void InGameExtended::GoOn() {
    AudioManager_Script::instance->PlayAudioKlik();
    Hide({goOnButton});
    pressedOn = true;
    // Before the run is done the press is merely remembered, and the waiting routine picks it up.
    if (challengeExecutionDone) LeaveRun(*this);   // the reaction is over, and he was waited for
}

void InGameExtended::GoToResult() {
    // Set first, because GoOn may leave the run at once and LeaveRun reads it.
    wantsResult = true;
    GoOn();
}

// ---- the way to the result

static void ShowWaitingNote(Challenge& self) {
    // Takes back what the end of the countdown to the pass has set on him.
    if (self.challengePengumpan) self.challengePengumpan->isPlayerTotalOff = false;
    Hide({self.popupControl, self.popupCounterTimer, self.popupMenuPojok, self.popupContinueToPopupResultBtn,
          self.btnPopupChallengeExit, self.goOnButton});
    Show({self.popupContinueToPopupResultInfo, self.popupContinueToPopupResult});
    self.Klik_SlowMo_Indikator_Hide();
    const InGameState_Script& match = *self.inGame;
    const bool caught = match.keeper_script->KeepsCatch() || match.keeper_oponent_script->KeepsCatch();
    // A ball held by either keeper stays in his hands; any other goes back to the centre.
    if (!caught) self.sphere->SetPosition(match.center->position());
}

static void ShowThatNoGoalFell(Challenge& self) {
    if (self.challengeExecutorObject) Face(*self.challengeExecutorObject, self.inGame->keeper->position());
    if (self.challengeGameId == kKeeping) {
        auto& stands = *KoreoManager_Script::instance;
        stands.LoadOnKitaMenang();   // after a goal against him they hold the opponents' pictures
        stands.StopKoreoForce();
        stands.Klik_Animate();
    }
    if (!self.isOnChallengeMoment()) return;
    self.ResetSeranganKitaDanLawan(false);
    self.SetMassalEkspresiKekalahan();
    self.inGame->playerLogicOff = true;
}

static void ShowSquareBanner() {
    // All other banners go first, so that the square one stands alone.
    AdsManager_Script::instance->HideBannerAll();
    AdsManager_Script::instance->ShowBannerSquare(AdsManager_Script::CENTER, ClassRuntime::instance->gameId);
}

Routine InGameExtended::Klik_Challenge_Result_Antar_Display_Async() {
    constexpr int kBlinks = 3;
    SettleChallengeRun();
    // He pressed during the reaction, so the overlay with its waits is skipped.
    if (pressedOn) {
        co_await NextFrame();
        co_return LeaveRun(*this);
    }
    isWaitingButtonNext = true;
    isWaitingButtonNextDuration = 0;
    Klik_Challenge_Control_Open(false);
    // The attempt may have ended in slow motion.
    Utiliti::SetTimeScale(1);
    // The call toggles, hence the check: without it a running game would be paused here.
    if (challengePause) Klik_Challenge_Pause();   // its button is about to go
    inGame->Klik_Sosmed_Close();
    co_await RealSeconds(0.1f);

    ShowWaitingNote(*this);
    if (challengeResultDone == kNoGoal) ShowThatNoGoalFell(*this);
    Hide({popupContinueToPopupResultInfo});
    Show({popupContinueToPopupResultBg});
    // With a new try to offer, the buttons for it and for leaving take the place of the one to the
    // result.
    if (MayTryAgain(*this)) {
        ShowWayOn(*this, true);
        Show({btnPopupChallengeExit});
    } else {
        Show({popupContinueToPopupResultBtn});
    }
    isWaitingButtonNext = false;
    // OfferToGoOn leaves moments out, so their reason is told here.
    if (challengeResultDone == kNoGoal && isOnChallengeMoment() && lostBecause) {
        popupWaktuHabisText->translate(lostBecause);
        for (int blink = 1; blink <= kBlinks; ++blink) {
            Show({popupWaktuHabis});
            co_await RealSeconds(0.9f);
            Hide({popupWaktuHabis});
            // No gap after the last blink, so the three take 3.1 seconds together.
            if (blink < kBlinks) co_await RealSeconds(0.2f);
        }
    }
    co_await RealSeconds(4.5f);

    // The wait is 8 seconds in all with the square banner and 6 without it, counted from the end
    // of the blinking.
    if (iklanDisplayPatternStateCurrent) {
        frame::Guarded("the banner before a result", ShowSquareBanner);
        co_await RealSeconds(3.5f);
    } else {
        co_await RealSeconds(1.5f);
        frame::Guarded("the banner before a result", [] { AdsManager_Script::instance->HideBannerAll(); });
    }
    Hide({inGame->kerlapKerlipAtasKepala});
}

void InGameExtended::EndContinueOverlay() {
    // The routine ends before its parts are hidden, or it could show one of them again.
    challengeOverlay.end();
    isWaitingButtonNext = false;
    Hide({popupContinueToPopupResult, popupContinueToPopupResultBg, popupWaktuHabis, goOnButton});
}

// ---- dots

void InGameExtended::destroyDots() {
    for (const auto& dot : challengeScoreDotsArr)
        if (dot) destroy(&dot->object());
    challengeScoreDotsArr.clear();
}

void InGameExtended::InitKesempatanDots(int num) {
    constexpr float kDotWidth = 30;
    destroyDots();
    // The gap divides by one less than the number of dots, so there have to be two.
    challengeScoreDotsNum = std::max(num, 2);
    const float count = float(challengeScoreDotsNum);
    // The width left over by the dots is shared among the gaps: if 300 were available, five dots
    // would take 150 and leave 37.5 for each of four gaps.
    challengeScoreDotsParentLayout->set("gap", text((challengeScoreDotMaxWidth - count * kDotWidth) / (count - 1)));
    for (int i = 1; i <= challengeScoreDotsNum; ++i)
        challengeScoreDotsArr.push_back(challengeScoreDotsParentLayout->add(challengeScoreDotsPrefab, text("dot-", i)));
}

void InGameExtended::UpdateKesempatanDots() {
    for (size_t i = 0; i < challengeScoreDotsArr.size(); ++i) {
        // Attempts not yet played have no entry and count as 0, which gives the plain ball.
        const int result = i < challengeResultList.size() ? challengeResultList[i] : 0;
        Image& dot = *challengeScoreDotsArr[i];
        dot.set("fill", result == 1 ? "green" : result == -1 ? "red" : "white");
        dot.set("ink", result == 0 ? "sand" : "white");
        dot.art(result == 1 ? "i-check" : result == -1 ? "i-close" : "i-ball");
    }
}

// ---- buttons in the corner

void InGameExtended::Klik_Challenge_Pause() {
    challengePause = !challengePause;
    if (challengePause) inGame->EndChallengeCharge();   // else it grows on, and goes off in the pause
    UpdateChangePauseGUI();
}

void InGameExtended::UpdateChangePauseGUI() {
    // Time stands still as long as this hold is kept; assigning an empty one lets it run again.
    challengePauseHold = challengePause ? slowTo(0) : TimeHold();
    Show({popupOnPause}, challengePause);
    Show({challengeBarvekPlayIcon, challengePinaltiPlayIcon}, challengePause);
    Show({challengeBarvekPauseIcon, challengePinaltiPauseIcon}, !challengePause);
    if (!isOnChallenge()) return;
    Hide({bodyKananChallenge, bodyKiriChallenge});
    // Only going on hides the lower part; pausing leaves it as it is.
    if (!challengePause) Hide({bodyBottomChallenge});
}

void InGameExtended::Klik_Challenge_Score_Show() {
    // The popup has to know its game before it is shown.
    popupChallengeScoreScript->gameId = ClassRuntime::instance->gameId;
    Show({popupChallengeScore});
}

void InGameExtended::Klik_Challenge_Score_Close() { Hide({popupChallengeScore}); }

// ---- ending

void InGameExtended::EndChallengeRun() {
    // The routines stop first, so that none of them raises a flag or shows a panel again after the
    // clearing below.
    for (Run* run : {&challengeLeadIn, &challengeLoader, &challengeScorePop, &challengeReadyTimer, &challengeHelpRun})
        run->end();
    EndContinueOverlay();
    challengeStarted = challengeReadyToStart = challengeReady = challengeOnExecution = challengeInitDone = false;
    challengeSelebrasiFired = challengePause = isOnChallengeMomentStartPreview = isOnMomenForceKameraShoot = false;
    pressedOn = wantsResult = false;
    inGame->EndChallengeCharge();
    leavingChallengeHold.release();
    // Needs challengePause lowered already, since it then drops the hold on time and swaps the
    // icons back.
    UpdateChangePauseGUI();
    Utiliti::SetTimeScale(1);
    inGame->SetTimeScale(1);   // a reaction to the goal may have slowed it down

    // Does nothing when the aim is taken by dragging, as these controls are not used there.
    Klik_Challenge_Control_Open(false);
    Klik_SlowMo_Indikator_Hide();
    Hide({popupControl, popupCounterTimer, bgChallengeWait, popupChallengeKiperControl, challengeKiperController,
          challengeSomeHelp, popupChallengeScore, popupChallengeTips, popupStart->object(),
          popupChallengeStartMode_Moment, popupMenuPojok, btnPopupChallengeExit, bodyBottomTitleChallenge,
          bodyKananChallenge, bodyKiriChallenge, bodyBottomChallenge});
    DisableRendererArah();
    DisableRendererTrailBola(true);
    EnableChallengeSpherePosition(false);
    EnableEfekKakiKanan(false);
}

void InGameExtended::ClearPitchOfChallenge() {
    // Comes first, while the men and the level's data are still in place.
    EndChallengeRun();
    Hide({popupChallenge, chmTimerWindow});
    challengeGlobalStep = challengePlayerStep = challengeResultDone = challenge_camera_state = chmMomentStep = 0;
    challengeFreeKickHitPositionTemp = {};
    challengePosisiFormasi = nullptr;   // a level's curl would bend the shots of a match
    // Aiming and the release both check the executor for null, so neither acts until a new one is
    // set.
    challengeExecutor = challengePengumpan = nullptr;
    challengeExecutorObject = challengePengumpanObject = nullptr;
    challengeFreeKickBlocker.clear();
    challengeKiperSeragam->kit = challengeKiperSeragamKita;
    inGame->ForEachMan([](Player_Script& man) {
        // The men serve the next match too: a passer may still be switched off, and whoever had
        // the ball has lost his collider.
        man.isOnChallengeAksi = man.isPlayerTotalOff = false;
        man.HideBubbleExpresso();
        man.EnableCollider(true);
    });
    sphere->setKinematic(false);
    inGame->ApplyNameToPlayer();
    inGame->ForgetPlay();
    inGame->StandKeepers();
}
