// The end of penalties: the final score, the result with its stars and coins, and the way out.
#include <optional>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "config/Wordings.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/control/CustomButton.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/Outcome.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "modes/PenaltyTables.hpp"
#include "modes/WaitingMatch.hpp"
#include "modes/penalties/PenaltyRules.hpp"
#include "monetisation/AdsManager_Script.hpp"

// Settles finished penalties, shows their result and leads out of them. _Click_Pinalti_Done pays
// and reports at once, then a routine enlarges the score and offers a button; that button opens
// the result with its stars and coins, and the next one leaves for another level, the match, the
// waiting match or the menu. The display routines share the run penaltyResult, so starting one
// replaces the other and closing the screen ends it. What the popups show also steers the way out,
// so it is read before they are closed.
static auto penaltyResultExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(popupPinaltiExitConfirm)
        .FIELD(popupPinaltiExitConfirmMessage)
        .FIELD(popupContinueToPopupResult)
        .FIELD(popupContinueToPopupResultBtn)
        .FIELD(popupContinueToPopupResultInfo)
        .FIELD(popupPinaltiResult)
        .FIELD(challengeResultBtnNext)
        .FIELD(challengeResultSukses)
        .FIELD(challengeResultGagal)
        .FIELD(challengeStarAnimasi)
        .FIELD(popupChallengeResultMessage)
        .FIELD(popupChallengeBonusCoinText)
        .FIELD(popupChallengeBonusStaminaText)
        .HANDLER(_Click_Pinalti_Done1_Continue)
        .HANDLER(_Click_Pinalti_Done2_Continue)
        .HANDLER(_Click_Pinalti_Exit_Confirm)
        .HANDLER(_Click_Pinalti_Exit_Confirm_No)
        .HANDLER(_Click_Pinalti_Exit_Confirm_Yes);

namespace penalty {
namespace {
constexpr int kPracticeId = InGameExtended::CHALLENGE_MODE_PINALTI;

// A series that was broken off is no win, even if the user was ahead.
bool HasWon(const MatchShootOut& match) {
    return match.pinaltiExecutionDone && match.pinaltiSkorKita > match.pinaltiSkorLawan;
}
// Used both to pay and to show, so the two sums agree as long as scoreCoinSementara stays
// untouched in between. If a goal brought 10 and a win 50, three goals would make 80 with a win
// and 30 without.
int CoinsEarned(const Match& match) {
    return match.scoreCoinSementara + (HasWon(match) ? Settingan::getBonusChallengeCoin() : 0);
}

// ---- what he is told

std::string Entry(std::span<const std::string_view> words, int draw) {
    // The remainder fits any draw to the list: 57 picks entry 17 of 20. The list must hold at
    // least one entry.
    return std::string(words[size_t(draw) % words.size()]);
}

std::string Congratulation(bool english, int draw) {
    const std::string words =
        english ? Entry(arrPinaltiSuksesUcapanEn, draw) : "Mantab Jiwa! " + Entry(arrPinaltiSuksesUcapan, draw);
    const std::string team = Wordings::Shown(ClassRuntime::instance->teamKita->getNamaTim());
    // Both placeholders are filled after the draw, so an entry may use either, both or none.
    // Without a nickname its place stays blank.
    return Utiliti::replace(
        Utiliti::replace(words, "NAMA_TIM", team), "NAMA_PEMAIN", store().getProfileNickname().value_or(""));
}

std::string Consolation(bool english, int draw) {
    // Half of the draws give the fixed saying, so only 50 to 99 reach the lists below.
    if (draw < 50) return english ? "Don't Give Up and Stay Stronger!" : "Mohon Bersabar, Ini Ujian!";
    return english ? Entry(arrPinaltiGagalUcapanEn, draw) : Entry(arrPinaltiGagalUcapan, draw);
}

std::string Verdict(bool won, int draw) {
    const bool english = Bahasa::selectedBahasa == Bahasa::BAHASA_INGGRIS;
    if (english || Bahasa::selectedBahasa == Bahasa::BAHASA_INDONESIA)
        return won ? Congratulation(english, draw) : Consolation(english, draw);
    // The other languages have one saying for each.
    return won ? "Congrats on your impressive performance!" : "Don't Give Up and Stay Stronger!";
}

// ---- what he gets

/// Of practice: only the highest open level opens another.
void CreditLevel(Match& match, int played) {
    match.UpdateLevelStarAchieve(kPracticeId, played);
    // Winning level 5 while it is the highest open one saves 6; winning 3 again saves nothing. The
    // last level saves itself, as CHALLENGE_LEVEL_MAX is one past the end.
    if (played == match.challengeLevelLatest)
        RankManager_Script::SaveChallengeLevel(kPracticeId, std::min(played + 1, match.CHALLENGE_LEVEL_MAX - 1));
}

// Counts the attempt and not the win: Settle calls it after a defeat too.
void CountAsPlayed() {
    Match::SetChallengeBeforeMatchNum();
    auto& app = *AppManager_Script::instance;
    app.CbmAddChallengeDone(kPracticeId);
    if (app.CrwBelumAdaBonusToday()) app.CrwAddChallengeDone(kPracticeId);
}

void SendScore(const Match& match) {
    constexpr int kNoRank = 999;
    const ClassRuntime& runtime = *ClassRuntime::instance;
    FirebaseManagement::instance->SendSoccerScore(
        "", runtime.gameId, runtime.teamKitaId, runtime.teamKitaId, runtime.teamLawanId, match.pinaltiSkorKita,
        match.pinaltiSkorLawan, match.pinaltiSkorKita, runtime.level, match.CHALLENGE_LEVEL_MAX, 0, kNoRank);
}

// Sent for won practice only, with the level one higher than it is kept at runtime.
void SendTopScore(const MatchShootOut& match) {
    const ClassRuntime& runtime = *ClassRuntime::instance;
    FirebaseManagement::instance->SendVantrel_TopGlobal(
        kPracticeId, runtime.teamKitaId, runtime.teamLawanId, match.pinaltiSkorKita, match.pinaltiSkorLawan,
        runtime.level + 1);
}

/// The goals of a shoot-out decide the match.
void DecideMatch(Match& match) {
    // A match that stood 2:2 and went 4:3 on penalties ends 6:5. The goals are added before the
    // outcome is kept, so that they are part of it.
    match.score_kita += match.pinaltiSkorKita;
    match.score_lawan += match.pinaltiSkorLawan;
    outcome::Keep(match);
}

/// As soon as the last kick is counted: whoever closes the game before he has looked at the result keeps what it
/// brings.
void Settle(Match& match) {
    // The coins come first, so that no trouble with the counting and sending below can cost him
    // them.
    store().AddCoin(CoinsEarned(match));
    frame::Guarded("the result of the penalties", [&] {
        if (match.pinaltiMode == Match::PINALTI_MODE_LATIHAN) {
            CountAsPlayed();
            // The level credited is the one held by ClassRuntime, which PlayPenaltyLevel therefore
            // has to set for each new round.
            if (HasWon(match)) CreditLevel(match, ClassRuntime::instance->level), SendTopScore(match);
        }
        if (Settingan::getStatistikSend_Challenge() == 1) SendScore(match);
    });
    if (match.pinaltiMode == Match::PINALTI_MODE_TANDING)
        frame::Guarded("the result of the match", [&] { DecideMatch(match); });
}

// ---- the way out

void CloseScreen(Match& match) {
    // The routines end before anything is hidden; one that was still running could switch its
    // popups or buttons on again afterwards.
    for (Run* run : {&match.turnBanner, &match.shotHelp, &match.scorePanelShrinks, &match.penaltyResult}) run->end();
    match.EndChallengeCharge();   // before its button goes: that is no shot
    // Gives up the hold that the question about leaving has put on time. Without this, the game
    // would stay at a standstill after a yes.
    match.leavingPenaltiesHold.release();
    match.ResetControlRequests();
    match.Klik_Challenge_Control_Open(false);
    // Switching popupPinalti off is also what makes a second press of the button do nothing in
    // _Click_Pinalti_Done2_Continue.
    match.DisableArr({match.popupPinaltiResult, match.popupPinalti, match.popupPinaltiLevel, match.pinaltiTips,
                      match.popupContinueToPopupResult, match.popupPinaltiExitConfirm, match.penaltyGoOn,
                      match.pinaltiPopupSelebrasi, match.pinaltiPopupEfekGawang});
    match.inGameExtended->DisableRendererArah();
    AdsManager_Script::instance->HideBannerAll();
}

// Men and places belong together by their index; a man without a place keeps the initial position
// he has.
void ReleaseTeam(Match::Outfield team, const std::vector<Vec3>& places) {
    for (size_t no = 0; no < team.size(); ++no) {
        Player_Script& man = *team[no];
        man.ForgetLastMatch();
        man.state = Player_State::MOVE_AUTOMATIC;
        if (no < places.size()) man.initialPosition = places[no];   // none before the first match
    }
}

// Gives the pitch back as a match needs it: both teams move by themselves again, no taker is set,
// and the ball is free but at rest. It has to run before another level is opened, or it would undo
// that level's preparations.
void ClearPitch(Match& match) {
    ReleaseTeam(match.playersScript, match.inGameExtended->formasiKitaResetSeranganArr);
    ReleaseTeam(match.oponentsScript, match.inGameExtended->formasiLawanResetSeranganArr);
    match.pinaltiExecutor = nullptr;
    match.pinaltiStarted = false;
    match.StandKeepers();
    match.sphere->setKinematic(false);
    match.sphere->Stop();
    match.RestoreGoalFrames();
    match.SetSeragamKiper_OnPinaltiReset();
    KoreoManager_Script::instance->ResetLoadState();
}

void EndPractice(Match& match) {
    if (MatchManager_Script::instance->isOnGameSquare) ReturnToWaitingMatch(match);
    else AppManager_Script::instance->LoadAppMenu();
    auto& app = *AppManager_Script::instance;
    // Only when he came to complete a mission is its window shown on top of where he has just been
    // taken.
    if (!app.OnMisiLengkapiCbm) return;
    app.ChallengeBeforeMatchShow();
    app.RevalidateCbm();
}
}   // namespace
}   // namespace penalty

// ---- the final score

void InGameState_Script::_Click_Pinalti_Done() {
    // Settled before the first wait, so the result counts even if the display is never finished.
    penalty::Settle(*this);
    // While this run is going, _Click_Pinalti_Exit_Confirm does nothing.
    penaltyResult.restart(_Click_Pinalti_Done1_Open());
}

Routine InGameState_Script::_Click_Pinalti_Done1_Open() {
    // The waits below count game time, so a slow motion left over from the last kick would stretch
    // them.
    SetTimeScale(1);
    penaltyGoOn->setActive(false);
    co_await GameSeconds(0.1f);
    penalty::PutScorePanel(*this, penalty::ScorePlace::Big);
    // Leaves the final score alone on the screen for a moment; the button to go on comes about 1.6
    // s after the start.
    co_await GameSeconds(1.5f);
    DisableArr({pinaltiMenuBottom, pinaltiMenuLeft, pinaltiMenuRight, pinaltiBtnExit, pinaltiContentSkor,
                popupPinaltiSkorAll, popupContinueToPopupResultInfo, popupPinaltiKiperKita});
    EnableArr({popupContinueToPopupResultBtn, popupContinueToPopupResult});
    AdsManager_Script::instance->HideBannerAll();
    AdsManager_Script::instance->ShowBannerSquare(AdsManager_Script::CENTER, ClassRuntime::instance->gameId);
    Klik_Challenge_Control_Open(false);
}

void InGameState_Script::_Click_Pinalti_Done1_Continue() {
    popupContinueToPopupResult->setActive(false);
    AdsManager_Script::instance->HideBannerAll();   // it would lie on the result
    _Click_Pinalti_Done2_Open();
}

// ---- the result

void InGameState_Script::_Click_Pinalti_Done2_Open() {
    using namespace penalty;
    auto& audio = *AudioManager_Script::instance;
    const bool won = HasWon(*this);
    // One draw serves for the whole message: it decides between fixed saying and list, and also
    // picks the entry.
    const int draw = chance.whole(0, 99);
    if (won) {
        audio.PlayStadionGolKemenangan_Asynced();
        start(DisplayParticleKembangApiKitaStart());
        start(DisplayParticleCelebrationEndGameWin(true));
    } else {
        audio.PlayAudioApplause_Asynced();
    }
    // Takes the place of the routine that showed the final score, and ends with the screen like
    // that one.
    penaltyResult.restart(AnimateSkorNambahWinEnd(won, Verdict(won, draw)));
}

// The message is taken by value because the routine outlives the call that starts it; a reference
// to the temporary text would be dead after the first wait.
Routine InGameState_Script::AnimateSkorNambahWinEnd(bool win, std::string pesan) {
    constexpr int kCoinsAtOnce = 6;
    auto& audio = *AudioManager_Script::instance;
    co_await GameSeconds(0.1f);
    // Texts, stars and button are reset while the popup is still hidden, so nothing of an earlier
    // result shows when it opens.
    for (const auto& line : {popupChallengeBonusCoinText, popupChallengeBonusStaminaText}) line->text("");
    popupChallengeResultMessage->text(pesan);
    for (const auto& star : challengeStarAnimasi) star->object().setActive(false);
    // Stays away until the coins are counted up, at the very end of this routine.
    challengeResultBtnNext->setActive(false);
    popupPinaltiResult->find<Widget>("menu")->show(pinaltiMode == PINALTI_MODE_LATIHAN);
    // More than display: LevelToGoOnWith later reads from the sign of defeat whether the same
    // level comes again.
    challengeResultSukses->setActive(win);
    challengeResultGagal->setActive(!win);
    popupPinaltiResult->setActive(true);
    if (win) {
        audio.PlayAudioWin();
        // The stars wait for the sound of victory and then follow each other by a quarter of a
        // second: three of them are done after 2.85 s.
        co_await GameSeconds(2.1f);
        for (size_t i = 0; i < challengeStarAnimasi.size(); ++i) {
            audio.PlayAudioStar(int(i));
            challengeStarAnimasi[i]->object().setActive(true);
            challengeStarAnimasi[i]->AnimateZoomIn();
            co_await GameSeconds(0.25f);
            challengeStarAnimasi[i]->AnimateZoomOut();
        }
    }
    const int coins = penalty::CoinsEarned(*this);
    // Twenty coins show as 0, 6, 12 and 18, and the line after the loop sets the exact 20. Without
    // coins the loop does not run and no sound is played.
    for (int shown = 0; shown < coins; shown += kCoinsAtOnce) {
        popupChallengeBonusCoinText->text(text(shown));
        co_await GameSeconds(0.02f);
    }
    if (coins > 0) audio.PlayAudioCoin();
    popupChallengeBonusCoinText->text(text(coins));
    popupChallengeBonusStaminaText->text(text(win ? Settingan::getBonusChallengeStamina() : 0));
    challengeResultBtnNext->setActive(true);
}

// ---- leaving

/// Of practice: the same one after a defeat, else the next. None: he leaves, or something else waits for him.
static std::optional<int> LevelToGoOnWith(const InGameState_Script& match) {
    // An inactive result popup means that he left by the exit and wants no further level. A match
    // being waited for or a mission to complete also goes before the next level.
    if (match.pinaltiMode != InGameState_Script::PINALTI_MODE_LATIHAN || !match.popupPinaltiResult->activeSelf() ||
        MatchManager_Script::instance->isOnGameSquare || AppManager_Script::instance->OnMisiLengkapiCbm)
        return {};
    // With 20 levels, a defeat in level 19 offers 19 again, while a win there leads to 20, which
    // does not exist, and so to none.
    const int next = match.challengeLevelCurrent + (match.challengeResultGagal->activeSelf() ? 0 : 1);
    return next < match.CHALLENGE_LEVEL_MAX ? std::optional(next) : std::nullopt;
}

/// Without the list of levels and the tips, which he knows.
static void PlayPenaltyLevel(InGameState_Script& match, int level) {
    // The level is selected only after the screen is open, and ClassRuntime takes it over after
    // that, from the value which the selection has left in challengeLevelCurrent.
    match._Click_Pinalti_Open();
    match.Klik_ChallengeLevel_Select(level);
    ClassRuntime::instance->SetLevel(match.challengeLevelCurrent);
    match.popupPinaltiLevel->setActive(false);
    match._Click_Pinalti_Tips_Close();
}

void InGameState_Script::_Click_Pinalti_Done2_Continue() {
    using namespace penalty;
    if (!popupPinalti->activeSelf()) return;   // a second press
    // Has to be asked before CloseScreen, which hides the popups that hold the answer.
    const std::optional<int> next = LevelToGoOnWith(*this);
    CloseScreen(*this);
    start(DisplayParticleKembangApiKitaStop());
    store().SetAllowedToUpdate();
    ClearPitch(*this);
    start(PinaltiDisplayIklanClosing());
    // A shoot-out belongs to a match, which takes over again here; only practice chooses between
    // another level and the way out.
    if (pinaltiMode == PINALTI_MODE_TANDING) state = PLAYING;   // for the final whistle
    else if (next) PlayPenaltyLevel(*this, *next);
    else EndPractice(*this);
}

// Started on its own and not in penaltyResult, so closing the screen does not end it; the next
// screen is opened without waiting for these 2.5 s.
Routine InGameState_Script::PinaltiDisplayIklanClosing() {
    co_await GameSeconds(2.5f);
    AdsManager_Script::instance->ShowInterstitial(ClassRuntime::instance->gameId);
}

void InGameState_Script::_Click_Pinalti_Exit_Confirm() {
    if (penaltyResult.running()) return;                               // it counts already, and is about to be shown
    // The kick is known to end the series but has not been counted yet. Hurrying it on lets
    // CountKick settle the result, where leaving now would lose the coins.
    if (penalty::HasDecidingOutcome(*this)) return GoOnToNextKick();   // first the result, with what it brings
    popupPinaltiExitConfirmMessage->translate("CONFIRM_EXIT");
    popupPinaltiExitConfirm->setActive(true);
    // Time stands still for as long as this hold is kept. Either answer lets it go: a no directly,
    // a yes through CloseScreen.
    leavingPenaltiesHold = slowTo(0);
}

void InGameState_Script::_Click_Pinalti_Exit_Confirm_No() {
    popupPinaltiExitConfirm->setActive(false);
    leavingPenaltiesHold.release();
}

void InGameState_Script::_Click_Pinalti_Exit_Confirm_Yes() {
    popupPinaltiResult->setActive(false);   // he does not want the next level
    _Click_Pinalti_Done2_Continue();
}
