// The result of a level, and the ways on from it: to the next level, or out of the challenge.
#include <optional>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/profiles/QuoteManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "config/Wordings.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/device/machine.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/ChallengeTables.hpp"
#include "modes/InGameExtended.hpp"
#include "modes/WaitingMatch.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "monetisation/AdsCustomManager_Script.hpp"
#include "monetisation/AdsManager_Script.hpp"

// clang-format off
static auto challengeResultExposed = Exposed<InGameExtended>("InGameExtended")
    .FIELD(popupChallengeResult).FIELD(PopupChallengeResultText).FIELD(bonusScoreChallengeInfoTxt)
    .FIELD(popupChallengeExitConfirm)
    .HANDLER(Klik_Challenge_Result_Open).HANDLER(Klik_Challenge_Result_Continue)
    .HANDLER(OpenLevelsAfterResult)
    .HANDLER(Klik_Challenge_Exit_Confirm).HANDLER(Klik_Challenge_Exit_Confirm_No)
    .HANDLER(Klik_Challenge_Exit_Confirm_Yes);
// clang-format on

namespace {
namespace level_result {

constexpr float kCelebration_s = 2;   // before the result of a won level is shown
constexpr int kMemoryForMoreNetworks_MB = 1200, kNoRank = 999;

/// For the user: in goal he succeeds when none falls.
bool HasLastAttemptSucceeded(const InGameExtended& self) {
    // Looks at the last attempt only. Whether the level as a whole is won is for attempts::IsWon
    // to say, and the two can differ.
    return self.challengeResultDone == (self.isOnChallengeKiper() ? attempts::kNoGoal : attempts::kGoal);
}

// Compares the chosen level with the highest open one. CreditLevel stores the new level without
// touching either field, so the answer is still the same when Klik_Challenge_Result_Opened asks
// again; it changes once challengeLevelCurrent has moved on.
bool OpensAnother(const InGameExtended& self) { return self.challengeLevelCurrent == self.challengeLevelLatest; }
// Levels count from 0. With 20 of them, 18 leads to 19, and 19 stays at 19.
int NextLevel(const InGameExtended& self) {
    return std::min(self.challengeLevelCurrent + 1, self.CHALLENGE_LEVEL_MAX - 1);
}

/// Only the highest open level opens another; the last one opens none.
void CreditLevel(InGameExtended& self) {
    // Every win adds to the level's count, also when an old level is played again.
    self.UpdateLevelStarAchieve(self.challengeGameId, self.challengeLevelCurrent);
    if (OpensAnother(self)) RankManager_Script::SaveChallengeLevel(self.challengeGameId, NextLevel(self));
}

/// The first one thanks him for not giving up. Golden moments count no attempts: it is for who has lost one before.
std::string Praise(InGameExtended& self) {
    // Reads the flag and clears it in one go, so one lost moment earns the thanks only once.
    // SettleChallengeRun sets it.
    const bool hasLostBefore = std::exchange(self.hasLostMoment, false);
    // In a golden moment the negation gives 0, the thanks, after a loss and 1 otherwise. Elsewhere
    // the attempt counter itself is the index.
    const int place = self.isOnChallengeMoment() ? !hasLostBefore : self.challengeExecutionCounter;
    const bool indonesian = Bahasa::selectedBahasa == Bahasa::BAHASA_INDONESIA;
    const auto& praises = indonesian ? arrChallengeSuksesUcapan : arrChallengeSuksesUcapanEn;
    // A counter beyond the list takes the last praise: with five praises, 9 becomes 4.
    const std::string_view praise = praises[std::min(size_t(place), praises.size() - 1)];
    // A player without a stored nickname gets an empty one in place of the marker.
    return Utiliti::replace(Wordings::Shown(praise), "NAMA_PEMAIN", store().getProfileNickname().value_or(""));
}

// Besides choosing the words, this sets isChallengeGagalFirst whenever the short sentence is
// drawn, and never clears it.
std::string Comfort(InGameExtended& self) {
    // One draw serves both choices. 0 to 49 give the short sentence; 50 to 99 give a long one by
    // remainder, so with seven of them 73 picks index 3.
    const int drawn = chance.whole(0, 99);
    const bool brief = drawn < 50;
    if (brief) self.isChallengeGagalFirst = true;
    const auto pick = [&](std::string_view shortOne, const auto& longOnes) {
        return std::string(brief ? shortOne : longOnes[drawn % longOnes.size()]);
    };
    switch (Bahasa::selectedBahasa) {
    case Bahasa::BAHASA_INDONESIA: return pick("Mohon Bersabar, Ini Ujian!", arrChallengeGagalUcapan);
    case Bahasa::BAHASA_INGGRIS:   return pick("Be Patient Please, Keep Fighting!", arrChallengeGagalUcapanEn);
    // Other languages have no lists: the sentence is fixed, but the draw above has still decided
    // about the flag.
    default:                       return "Keep Fighting!";
    }
}

void Celebrate(InGameExtended& self) {
    self.start(self.inGame->DisplayParticleKembangApiKitaStart());
    // Kept in a member so that EndCelebration can break it off when the player goes on early.
    self.resultConfetti.restart(self.inGame->DisplayParticleCelebrationEndGameWin(true));
}

// Runs after a defeat as well, when Celebrate has started nothing, and also when a challenge is
// left in mid-play. Each step therefore has to bear being called with nothing to stop.
void EndCelebration(InGameExtended& self) {
    self.resultConfetti.end();
    self.resultCount.end();
    self.inGame->StopParticleEndGameWin();
    self.start(self.inGame->DisplayParticleKembangApiKitaStop());
    self.ResetMassalEkspresi();
}

// The score goes out only if the setting is exactly 1. The level is sent counted from 1, so the
// first, stored as 0, goes out as 1.
void SendTopScore(int game, int coins) {
    if (Settingan::getSendTopGlobalScore() != 1) return;
    const ClassRuntime& match = *ClassRuntime::instance;
    FirebaseManagement::instance->SendVantrel_TopGlobal(
        game, match.teamKitaId, match.teamLawanId, coins, 0, match.level + 1);
}

void OfferSecondChance(InGameExtended& self) {
    const int gameId = ClassRuntime::instance->gameId;
    // Penalties and golden moments have no number of attempts that could be doubled.
    const bool hasAttempts =
        gameId != InGameExtended::CHALLENGE_MODE_PINALTI && gameId != InGameExtended::CHALLENGE_MODE_GOLDEN_MOMENT;
    // Not offered during a warm-up for the mission, which leaves the challenge by itself, nor to a
    // game that already has its attempts doubled.
    if (hasAttempts && !AppManager_Script::instance->OnMisiLengkapiCbm && !self.mapDoubleOpportunity.contains(gameId))
        self.Klik_PopupDoubleOpportunity_Open();
}

/// Won or lost, the level counts for both missions.
void CountAsPlayed(int coins) {
    AppManager_Script& shell = *AppManager_Script::instance;
    const ClassRuntime& match = *ClassRuntime::instance;
    shell.CbmAddChallengeDone(match.gameId);
    if (shell.CrwBelumAdaBonusToday()) shell.CrwAddChallengeDone(match.gameId);
    // The setting holds back only the report below; the missions are counted by then.
    if (Settingan::getStatistikSend_Challenge() != 1) return;
    FirebaseManagement::instance->SendSoccerScore("", match.gameId, match.teamKitaId, match.teamKitaId,
                                                  match.teamLawanId, coins, 0, coins, match.level, 0, 0, kNoRank);
}

// The challenge is left first, because leaving loads the menu or the waiting match, and the
// warm-up has to be shown over that.
void ReturnToWarmUp(InGameExtended& self) {
    AppManager_Script& shell = *AppManager_Script::instance;
    self.Klik_Challenge_Exit_Confirm_Yes();
    shell.ChallengeBeforeMatchShow();
    shell.RevalidateCbm();
}

// The level counts from 0, so the question comes from the third level on. It is read from
// ClassRuntime, which keeps the level that was played even when challengeLevelCurrent has already
// moved on.
bool IsTimeToAskForRating(const InGameExtended& self) {
    return ClassRuntime::instance->level > 1 && HasLastAttemptSucceeded(self) &&
           InGameState_Script::RatingChallengeGet() == 0 && Settingan::getRatingEnabled();
}

/// Whatever was open, paused or still to come: nothing of it meets the player afterwards.
void CloseScreens(InGameExtended& self) {
    if (self.challengePopupModel->activeSelf()) self.Klik_ChallengeModel_Close();
    MatchManager_Script::instance->ResetProgress();
    // Ends a result that is still on its way, so that it cannot open its popup after the challenge
    // has been left.
    self.resultSequence.end();
    self.isShowChallengeResultOpen = false;
    self.Klik_ChallengeExpresso_Close();
    self.Klik_ChallengeBarvek_Name_Close();
    QuoteManager_Script::instance->Klik_Close_Line();
    InGameState_Script::DisableArr({self.popupChallengeExitConfirm, self.popupChallengeBarvek,
                                    self.popupChallengeResult, self.contentGridChallengeBarvek});
    self.Klik_PopupDoubleOpportunity_Close();
}

/// It may be left while it is played.
void StopMoment(InGameState_Script& match) {
    match.StopGame();
    match.ResetControlRequests();
    match.ShowHidePenandaCornerKick(false);
}

void ClearPitch(InGameExtended& self) {
    InGameState_Script& match = *self.inGame;
    // Only a golden moment has open play to stop; the cleaning below is the same for every
    // challenge.
    if (self.isOnChallengeMoment()) StopMoment(match);
    self.ClearPitchOfChallenge();
    match.state = InGameState::CHALLENGE;   // a golden moment's open play must not wake up in the next mode
    match.isStartOptionsShow = false;
    match.timeInsideStartOptions = 10;
    ScorerTimeHUD::instance->Reset();
    self.ResetSeranganKitaDanLawan(true);
    for (const auto& man : match.oponentsScript) man->state = Player_State::MOVE_AUTOMATIC;
    for (const auto& man : match.playersScript) {
        // The own team is put into its resting pose as well, while the opponents only get a new
        // state.
        man->state = Player_State::RESTING;
        man->PlayAnimator_Rest();
    }
    match.sphere->SetPosition({1, 1, 1});
}

void ReturnToWhereItBegan(InGameState_Script& match) {
    AppManager_Script& shell = *AppManager_Script::instance;
    shell.OptimizeUnusedObjectOnPlaying(true);   // a level that is broken off has had no result to do so
    // A challenge begun from the waiting match goes back there, any other to the main menu. The
    // menu music starts in both cases, if the setting allows it.
    if (MatchManager_Script::instance->isOnGameSquare) ReturnToWaitingMatch(match);
    else shell.LoadAppMenu();
    if (Settingan::getEnableSoundMenu() == 1) AudioManager_Script::instance->PlayAudioMenu_Asynced(false);
}

}   // namespace level_result
}   // namespace

// ---- the result -----------------------------------------------------------------------------------------------------

void InGameExtended::Klik_Challenge_Result_Open() {
    // Clears away what belongs to the play before the result is shown; the popup itself is opened
    // by Klik_Challenge_Result_Opened. CloseScreens takes the flag back when the player leaves.
    isShowChallengeResultOpen = true;
    EndChallengeRun();   // with its overlay, menus and signs
    Camera_Script::instance->CutToNextShot();
    AdsManager_Script::instance->HideBannerAll();
    InGameState_Script::DisableArr({chmTimerWindow});
    AppManager_Script::instance->OptimizeUnusedObjectOnPlaying(true);
    StorageManager_Script::instance->SetKlasemen_AllowUpdateFromServer(challengeGameId);
}

/// As soon as the last attempt is counted: whoever closes the game before he has looked at the result keeps what it
/// brings.
void InGameExtended::SettleChallengeRun() {
    using namespace level_result;
    // The first call does the work and later ones return at once, so coins, missions and stars
    // cannot be counted twice for one run, although Klik_Challenge_Result_Opened calls this again.
    if (std::exchange(isRunSettled, true)) return;
    // Fixes the total from the running score and adds it to the store in one step. Coins are paid
    // before the level is judged, so a lost run keeps what it has scored.
    store().AddCoin(challengeTotalCoin = scoreCoinSementara);
    frame::Guarded("the missions of a result", [this] { CountAsPlayed(challengeTotalCoin); });
    inGame->SetChallengeBeforeMatchNum();
    if (!attempts::IsWon(*this)) {
        // After a defeat there is no star, no new level and no top score. Outside golden moments
        // this clears the flag.
        hasLostMoment = isOnChallengeMoment();
        return;
    }
    CreditLevel(*this);
    SendTopScore(challengeGameId, challengeTotalCoin);
}

// Settles the run, lets a winner celebrate and only then opens the popup. As a routine it is
// suspended during the celebration, and what follows the wait runs later. After a defeat there is
// no wait.
Routine InGameExtended::Klik_Challenge_Result_Opened() {
    using namespace level_result;
    // The men react to the last attempt, while the words and the rewards below go by the whole
    // level.
    if (HasLastAttemptSucceeded(*this)) SetMassalEkspresiKemenangan();
    else ResetSeranganKitaDanLawan(false);
    bonusScoreChallengeInfoTxt->text(text(" + ", Settingan::getRewardAdsCoin_Challenge()));

    const bool won = attempts::IsWon(*this);
    PopupChallengeResultText->text(won ? Praise(*this) : Comfort(*this));
    // Must come before challengeLevelCurrent moves on, or CreditLevel would give the star to the
    // next level.
    SettleChallengeRun();   // a test's result comes without a run
    resultCount.restart(AnimateSkorNambahWinEnd(won));
    if (won) {
        // Only a win on the highest open level moves the choice on; after an old level has been
        // replayed it stays where it was.
        if (OpensAnother(*this)) challengeLevelCurrent = NextLevel(*this);
        Celebrate(*this);
        co_await GameSeconds(kCelebration_s);
    } else {
        AudioManager_Script::instance->PlayAudioApplause_Asynced();
    }

    popupChallengeResult->setActive(true);
    // Comes after the popup has been opened, so that the offer follows the result.
    if (!won) OfferSecondChance(*this);
    start(ChallengeDisplayIklanClosing());
    if (Machine::memory_MB() > kMemoryForMoreNetworks_MB) AdsManager_Script::instance->EnableNetworksOfSettings();
    // Stands last because it leaves the challenge and closes the popup again: a warm-up for the
    // mission ends with one level.
    if (AppManager_Script::instance->OnMisiLengkapiCbm) ReturnToWarmUp(*this);
}

/// The same one after a defeat. None: he has won the last.
static std::optional<int> LevelToGoOnWith(const InGameExtended& self) {
    // With 20 levels, a win on 18 leads to 19, and a win on 19 gives none. Whether it was a defeat
    // is read from the popup's "lost" part, so this has to be asked while the popup is still open.
    const int played = ClassRuntime::instance->level;
    if (self.popupChallengeResult->find<Widget>("lost")->shown()) return played;
    return played + 1 < self.CHALLENGE_LEVEL_MAX ? std::optional(played + 1) : std::nullopt;
}

/// True: the challenge goes on.
static bool CloseResult(InGameExtended& self) {
    self.inGame->playerLogicOff = true;
    level_result::EndCelebration(self);
    self.inGame->keeper_script->ResetActionDll();
    self.inGame->keeper_oponent_script->ResetActionDll();
    self.popupChallengeResult->setActive(false);
    self.Klik_PopupDoubleOpportunity_Close();
    // A challenge played before a real match ends here. The flag is cleared so that it counts
    // once, and the caller must stop at false because the challenge has already been left.
    if (!std::exchange(self.inGame->isOnChallengeBeforeRealMatch, false)) return true;
    self.Klik_Challenge_Exit_Confirm_Yes();
    return false;
}

void InGameExtended::Klik_Challenge_Result_Continue() {
    // This and the question about the rating are settled before CloseResult, which hides the popup
    // and may leave the challenge.
    const std::optional<int> next = LevelToGoOnWith(*this);
    const bool asksForRating = level_result::IsTimeToAskForRating(*this);
    if (!CloseResult(*this)) return;
    // The advert is opened by this very condition, and only if the setting allows it; the answer
    // tells whether one is in the way.
    const bool showsAdvert =
        Settingan::getAdsCustomEnabled() == 1 && AdsCustomManager_Script::instance->Klik_Open_Ads();
    // Straight on only if nothing else wants the screen. Otherwise, and after the last level, the
    // challenge is opened anew below, with the rating on top if it is due.
    if (next && !asksForRating && !showsAdvert) return PlayLevel(*next);
    Klik_Challenge_Open();
    if (asksForRating) inGame->Click_Rating_Open();
}

// Goes back without asking for a rating or opening an advert, and not at all if CloseResult has
// left the challenge.
void InGameExtended::OpenLevelsAfterResult() {
    if (CloseResult(*this)) Klik_Challenge_Open();
}

// ---- leaving --------------------------------------------------------------------------------------------------------

void InGameExtended::Klik_Challenge_Exit_Confirm() {
    if (attempts::IsWon(*this)) {   // first the result, with what it brings
        // A pause is lifted first, and GoOn is called only if the player has not pressed on
        // already.
        if (challengePause) Klik_Challenge_Pause();
        if (!pressedOn) GoOn();
        return;
    }
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
    AdsManager_Script::instance->HideBannerSquare();
    if (!isOnChallengeMoment()) inGame->EndChallengeCharge();   // the question ends his press, but he has not shot
    popupChallengeExitConfirm->setActive(true);
    leavingChallengeHold = slowTo(0);   // no attempt is lost behind the question
}

// Takes back the question and the held time; nothing else has been changed, so play goes on where
// it stood.
void InGameExtended::Klik_Challenge_Exit_Confirm_No() {
    AudioManager_Script::instance->PlayAudioKlik();
    popupChallengeExitConfirm->setActive(false);
    leavingChallengeHold.release();
}

// The one way out of a challenge: CloseResult and ReturnToWarmUp call it too, without a question.
// Screens and celebration are ended before the pitch is cleared, and the pitch before the menu or
// the waiting match is loaded, so that nothing of the challenge runs on there.
void InGameExtended::Klik_Challenge_Exit_Confirm_Yes() {
    using namespace level_result;
    AudioManager_Script::instance->PlayAudioKlik();
    CloseScreens(*this);
    EndCelebration(*this);
    AdsManager_Script::instance->HideBannerAll();
    ClearPitch(*this);
    ReturnToWhereItBegan(*inGame);
    inGame->Klik_Sosmed_Close();
    inGame->EnablepopupCornerHelp(false);
    KoreoManager_Script::instance->ResetLoadState();
}
