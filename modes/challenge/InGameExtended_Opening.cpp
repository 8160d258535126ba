// From the launcher to the start button: a challenge opens, shows its tips and loads the chosen level.
#include <numeric>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "community/leaderboards/TopManager_Script.hpp"
#include "community/profiles/QuoteManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/device/machine.hpp"
#include "engine/render/line_renderer.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/ChallengeModelManager.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "scenery/figures/figure.hpp"

using namespace attempts;

namespace {
// What sets one kind of challenge apart when it opens. The levels are given as a pointer to a
// member, so the table can be constant and still lead to the objects of whichever Challenge is
// being set up.
struct ChallengeSetUp {
    int game;
    Ref<Object> ChallengeProps::* levels;
    const char *title, *clip;
    const char* buttonKey;   // none: it has no kick button
};
// Searched by the kind of game and not by position, so the order of the rows is free. A kind
// without a row gets no levels, title or clip from here.
constexpr ChallengeSetUp kSetUps[] = {
    {kVolley, &Challenge::parentLevelVolley, "VOLLEY KICK CHALLENGE", "3D_volley", "LABEL_CHALLENGE_KICK_BUTTON"},
    {kBicycle, &Challenge::parentLevelBarvek, "OVERHEAD KICK CHALLENGE", "3D_overhead", "LABEL_CHALLENGE_KICK_BUTTON"},
    {kHeader, &Challenge::parentLevelHeading, "HEADING SHOOT CHALLENGE", "3D_jump_head",
     "LABEL_CHALLENGE_KICK_BUTTON_HEAD"},
    {kFreeKick, &Challenge::parentLevelFreekick, "FREE SHOOT CHALLENGE", "mx_kick_pinalti",
     "LABEL_CHALLENGE_KICK_BUTTON"},
    {kCurled, &Challenge::parentLevelBanana, "BANANA KICK CHALLENGE", "mx_kick_pinalti", "LABEL_CHALLENGE_KICK_BUTTON"},
    {kMoment, &Challenge::parentLevelMoment, "GOLDEN MOMENT CHALLENGE", "mx_kick_pinalti", nullptr},
    {kKeeping, &Challenge::parentLevelFreekickKiper, "GOALKEEPER CHALLENGE", "mx_kick_pinalti", nullptr},
};
// The second value is the longest wait for the figures to be ready; after that the game goes on
// without them.
constexpr float kBetweenLoadingSteps_s = 0.1f, kLongestDressing_s = 5;

// Clears what the last challenge left on the screen and in the match. The paired Show calls take
// opposite conditions, so a moment offers dances and choreographies, and the other kinds offer
// ball model and camera.
void ResetChallengeScreen(Challenge& self) {
    InGameState_Script& match = *self.inGame;
    KoreoManager_Script::instance->ResetLoadState();
    match.goalEffectEnable = true;
    if (match.goalEffectStateText) match.goalEffectStateText->text("ON");

    const bool moment = self.isOnChallengeMoment();
    match.playerLogicOff = moment;
    Show({self.btnMenuChallengeModel, self.btnMenuChallengeCamera}, !moment);
    Show({self.btnMenuChallengeDance, self.btnMenuChallengeCoreography}, moment);

    Hide({AppManager_Script::instance->pemain3D, self.chmTimerWindow, self.chQuickSetting_ModelObject});
    Camera_Script::instance->settingKamera = 0;
    self.indexPageLevel = 0;
    self.populateKameraOptionsDone = self.pinaltiHelpDone = false;
    self.arrSlowMo = self.challengeGameId == kVolley ? self.arrSlowMo_Santuy : self.arrSlowMo_Umum;
}

// Passed balls use the first set of five places; still balls and golden moments share the FK set.
void OfferCameraPlaces(Challenge& self) {
    const int game = self.challengeGameId;
    if (game == kKeeping) self.PopulateKameraOptionsChallengeKiper();
    else if (IsPassedBall(game))
        self.challengeKameraPosisiArr = {
            self.challengeKameraPosisi1, self.challengeKameraPosisi2, self.challengeKameraPosisi3,
            self.challengeKameraPosisi4, self.challengeKameraPosisi5};
    else
        self.challengeKameraPosisiArr = {
            self.challengeKameraPosisi1FK, self.challengeKameraPosisi2FK, self.challengeKameraPosisi3FK,
            self.challengeKameraPosisi4FK, self.challengeKameraPosisi5FK};
    if (game == kKeeping) self.challengeKameraPosisiCurrent = 0;
    // Index 2 is the third place, challengeKameraPosisi3FK. Passed balls and moments set no index
    // and keep the one last used.
    if (IsStillBall(game)) self.challengeKameraPosisiCurrent = 2;
}

// Has to run before PopulateLevel and before loading, as it fills the list of levels both depend
// on. An unknown kind of game returns at once and leaves the previous list and title in place.
void SetUpKindOfChallenge(Challenge& self) {
    const int game = self.challengeGameId;
    const auto setUp = std::ranges::find(kSetUps, game, &ChallengeSetUp::game);
    if (setUp == std::end(kSetUps)) return;
    // Corner kicks are golden moments with a set of levels of their own, so they are asked for
    // before the table's entry is used.
    self.listLevelChallenge = findAll<ChallengeLevel_Script>(
        self.isOnChallengeMoment_CornerKick() ? *self.parentLevelMoment_CornerKick : *(self.*setUp->levels));
    OfferCameraPlaces(self);
    self.popupChallengeTitleText->text(text(setUp->title, self.KindOfMoment()));
    const bool byButton = self.FREEKICK_BANANA_CONTROL_MODE == self.FREEKICK_BANANA_CONTROL_MODE_BUTTON;
    // The clip to start with. Volleys, overhead kicks and free kicks may choose another at each
    // attempt by the places in the level, while a header keeps this one.
    self.challengeAnimasi = IsStillBall(game) && byButton ? "pass" : setUp->clip;
    if (setUp->buttonKey) self.labelChallengeButtonKickText->translate(setUp->buttonKey);
    if (IsPassedBall(game)) Show({self.chQuickSetting_ModelObject});
    if (game == kMoment || game == kKeeping) ChallengeModelManager::instance->DisableModelAll();
}

// Sets the score, the counters and the order of shooting back to the start of a run. With 11 men
// the order is 0 to 10, which ManOfTurn goes through by the attempt counter; for overhead kicks it
// is shuffled.
void BeginRunAnew(Challenge& self) {
    self.challengeSkor = self.challengeGol = self.challengeKiperPenyelamatanNum = self.challengeExecutionCounter = 0;
    self.challengeResultLawanText->text("0");
    self.challengeCounterLawan->text("0");
    self.challengeResultList.clear();
    self.listExecutorChallenge.resize(self.inGame->playersScript.size());
    std::iota(self.listExecutorChallenge.begin(), self.listExecutorChallenge.end(), 0);
    if (self.challengeGameId == kBicycle) self.Shuffle(self.listExecutorChallenge);
    self.inGame->listDragging.clear();
    self.challengeCounterTime = kCountdown_s;
    self.challengeExecutionDone = self.isRunSettled = false;
}

/// A golden moment counts as play from its levels on: the map would look out behind them.
void FoldDisplayUntilStart(InGameState_Script& match) {
    match.Klik_HideAll();
    match.isOpenTombol_OnStartup_Penanda = false;
}

// Turns the running match into a challenge. A golden moment is played under the state of a normal
// match, the rest under CHALLENGE, and leftovers such as training mode, kick-off camera and ball
// size are cleared.
void TakeOverMatch(Challenge& self) {
    InGameState_Script& match = *self.inGame;
    match.state = self.challengeGameId == kMoment ? InGameState::PLAYING : InGameState::CHALLENGE;
    if (self.isOnChallengeMoment()) FoldDisplayUntilStart(match);
    match.ForEachMan([](Player_Script& man) { man.HideKerlapKerlipAtasKepala(); });
    match.onTrainingMode = match.isOnPrepareKickOffCamera = self.isOnMomenForceKameraShoot = false;
    match.modeBallSize = 0;   // whichever size the last match has left, or none
    match.Apply_Toggle_BallSize();
    Hide({match.popupTraining});
    ChallengeModelManager::instance->EnablePlayerName(true);
    if (self.isOnChallenge()) MatchManager_Script::instance->EnableNamaStadium(false);
}

// Does nothing outside Android or while the clock runs below 0.9 of its normal speed.
void SpareWeakPhone(InGameState_Script& match) {
    constexpr float kLeastFps = 17;
    constexpr int kLeastMemory_MB = 2000;
    if (Machine::platform() != "Android" || Clock::scale < 0.9f) return;
    // Both measures must be good enough to leave: 17 fps with 2000 MB passes, but 30 fps with 1500
    // MB doesn't. The test switch overrides both.
    if (match.GetFpsRecent() >= kLeastFps && Machine::memory_MB() >= kLeastMemory_MB && !match.IsOnTestLowFps) return;
    // If the need is already marked as active, the savings are switched on without asking;
    // otherwise the user gets the offer.
    if (match.OptimizationNeedModeActive) match.Klik_Optimization_Manual_Yes();
    else match.Klik_Optimization_Show();
}

// Builds the text from the coins for a whole success and those for a touch. The second number
// appears only for passed balls, where a touch alone earns something.
std::string ChallengeTips(int game, int full, int perTouch) {
    const auto ofPassedBall = [&](const char* button, const char* deed) {
        return text("Tap the ", button, " NOW Button at the RIGHT TIME.\n• Score ", perTouch, " If you can ", deed,
                    " the ball\n• Score ", full, " If you can COMPLETE this level");
    };
    // Begins with a line break because it is added to the end of a list; the free kick and curled
    // kick word their reward themselves.
    const std::string coins = text("\n• Get coins up to ", full, " If you can scored a Goal");
    switch (game) {
    case kVolley:
    case kBicycle:  return ofPassedBall("KICK", "KICK");
    case kHeader:   return ofPassedBall("HEAD", "SHOOT");
    case kFreeKick:
    case kCurled:   return text("Tap Your Finger to Shoot\n• Get coins up to ", full, " If you can COMPLETE this level");
    case kMoment:
        return "Use Soccer Control to Play and Scored a Goal\n• Failed if goal keeper catch the ball\n"
               "• Failed if ball is outside the field\n• Given short limited time" +
               coins;
    case kKeeping:
        return "Use Bottom Control to Move Left/Right and Top Control to Block the Ball\n"
               "• Failed if oponents Scored a Goal\n• Win if You able to block the ball " +
               coins;
    default: return "Tap to Shoot";
    }
}

// Clears the screen for the pitch, on the way from the tips as well as on the direct way into a
// level. Resetting challengeReadyToStart matters most: a value left from the last run would make
// the start button do nothing.
void MakeRoomForLevel(Challenge& self) {
    self.UpdateQuickSettingGUI();
    AudioManager_Script::instance->PlayAudioKlik();
    self.challengeReadyToStart = false;
    QuoteManager_Script::instance->Klik_Close_Line();
    self.inGame->shootingLineRenderer->object().setActive(false);
    self.DisableRendererTrailBola(true);
    self.Shrink(*self.challengeBarvekScoreGUI);
    Hide({self.popupChallengeBarvek, self.popupChallengeTips, self.bodyKiriChallenge, self.bodyBottomChallenge,
          self.popupControl});
    Show({self.bodyBottomTitleChallenge, self.challengePageTitleBottom, self.btnPopupChallengeExit});
    Show({self.bodyKananChallenge, self.popupMenuPojok}, !self.isOnChallengeMoment());
}

/// The settings' pattern says for each start of a challenge whether its run shows adverts.
void ChooseWhetherAdvertsShow(Challenge& self) {
    // Adverts are the rule: they stay on when the pattern is switched off or yields no numbers.
    self.iklanDisplayPatternStateCurrent = true;
    if (Settingan::getIklanPatternEnable() != 1) return;
    self.skemaIklanDisplayPatternChallenge = true;
    auto& pattern = self.skemaIklanDisplayPatternChallengeArr;
    pattern = Utiliti::splitToIntArr(Settingan::getIklanPatternNumEnable(), "-").value_or(std::vector<int>());
    if (pattern.empty()) return;
    // The pattern is a list of ones and other numbers joined by dashes, used in a circle. With
    // "1-0-0" and a counter of 4, 4 % 3 picks entry 1, which is 0, so this run has no adverts. The
    // counter moves on after the reading, so the next start takes the next entry.
    self.iklanDisplayPatternStateCurrent = pattern[size_t(self.IklanPattern_GetCounter()) % pattern.size()] == 1;
    self.IklanPattern_Increment();
}

/// Where the user shoots, the keeper of that goal plays the other team's.
void NameBothTeams(const Challenge& self) {
    const InGameState_Script& match = *self.inGame;
    // Comes first, so that the keeper's name set below isn't overwritten by the general naming.
    self.inGame->ApplyNameToPlayer();
    // The assignment runs from right to left: the opposing keeper's name goes to keeper_script and
    // from there to the shirt.
    if (IsPassedBall(self.challengeGameId) || IsStillBall(self.challengeGameId))
        self.challengeKiperSeragam->playerName = match.keeper_script->nama = match.keeper_oponent_script->nama;
}

// The links sit where they leave the controls of each kind free to use; a golden moment has none.
void OfferTutorialLinks(const Challenge& self) {
    using enum InGameState_Script::PosisiTutorialChallenge;
    const int game = self.challengeGameId;
    if (game == kMoment) return;
    self.inGame->Klik_Sosmed_Open_onChallenge(IsStillBall(game)    ? POSISI_RIGHT_BOTTOM
                                              : IsPassedBall(game) ? POSISI_MID_BOTTOM
                                                                   : POSISI_LEFT_TOP);
}
}   // namespace

// Swaps each entry with one drawn from itself or those after it, so entries already settled aren't
// touched again. The size becomes an int before the subtraction: an empty list gives -1 and the
// loop is skipped, where an unsigned size would wrap round.
void InGameExtended::Shuffle(std::vector<int>& list) {
    const int last = int(list.size()) - 1;
    for (int i = 0; i < last; ++i) std::swap(list[size_t(i)], list[size_t(chance.whole(i, last))]);
}

// Opens a kind of challenge up to its list of levels; no level is loaded yet. The pitch is cleared
// and the kind set up first, because the list of levels, the order of shooting and the men's
// places build on that.
void InGameExtended::Klik_Challenge_Open() {
    ClearPitchOfChallenge();
    ResetChallengeScreen(*this);
    SetUpKindOfChallenge(*this);
    PopulateLevel(challengeGameId);
    inGame->DisableAll();
    Show({popupChallenge});
    Hide({popupChallengeResult, challengeBarvekScoreGUI, popupChallengeBtnKick});
    BeginRunAnew(*this);
    SendAllToTheirWaitingPlaces(*this);
    TakeOverMatch(*this);   // before the list, which asks whether the user keeps goal
    Klik_ChallengeLevel_Open();

    inGame->FirebaseEventLog("challenge");
    inGame->FirebaseEventLog("challenge_" + GetChallengeName());
    AudioManager_Script::instance->PlayAudioStadion_Asynced();
    SpareWeakPhone(*inGame);
    ChooseDiveZones(*this);
    inGame->ApplyFireEffectButton();
    inGame->ApplyGoalEffectButton();
    if (labelChallengeMomentStart) labelChallengeMomentStart->translate("LETS_START");
    inGame->ApplyNightMode();
    if (topGlobalStatChallenge) topGlobalStatChallenge->SetGameId(challengeGameId);
}

// The text is put together before the wait, so it belongs to the level that was current when the
// tips were asked for.
Routine InGameExtended::DisplayChallengeTips() {
    ClassRuntime::instance->SetLevel(challengeLevelCurrent);   // the coins go by it
    const std::string tips =
        ChallengeTips(challengeGameId, Settingan::getBonusChallengeCoin(), Settingan::getBonusChallengeCoinPerTouch());
    co_await GameSeconds(0.1f);
    popupChallengeTipsText->text(tips);
    Show({popupChallengeTips});
    QuoteManager_Script::instance->Klik_Open_Line();
}

void InGameExtended::Klik_Challenge_Tips_Close() {
    AppManager_Script::instance->OptimizeUnusedObjectOnPlaying(false);
    // PlayLevel uses the same runner, so the way through the tips and the direct way don't run
    // side by side.
    challengeLeadIn.restart(Klik_Challenge_Tips_Close_Async());
}

// The slow way into a level, with the progress popup. It shows 10 and 20 itself, leaves 30 to 90
// to the loading steps and finishes with 95 and 100. It ends before the attempt starts: the user
// still has to press the start button.
Routine InGameExtended::Klik_Challenge_Tips_Close_Async() {
    const Ref<MatchManager_Script> hub = MatchManager_Script::instance.get();
    co_await GameSeconds(kBetweenLoadingSteps_s);
    hub->StartProgress();
    hub->SetProgress("Loading Setting", 10);
    co_await GameSeconds(kBetweenLoadingSteps_s);
    MakeRoomForLevel(*this);
    popupStart->open();
    ChooseWhetherAdvertsShow(*this);
    hub->SetProgress("Loading Challenge", 20);
    co_await GameSeconds(kBetweenLoadingSteps_s);
    BeginLoading(*this);
    // Safe from an old value, since BeginLoading lowers the flag before its routine starts.
    co_await Until([this] { return challengeInitDone; });
    Camera_Script::instance->CutToNextShot();

    EffectsManager_Script::instance->PlayEffects(*challengeButtonStart, 3);
    OfferTutorialLinks(*this);
    NameBothTeams(*this);
    hub->SetProgress("Loading Done", 95);
    co_await GameSeconds(kBetweenLoadingSteps_s);
    // Waits for the figures to be ready, but for five seconds at most, so a figure that fails to
    // load can't hold the user in the popup.
    co_await Until(Figure::allReady, kLongestDressing_s);
    hub->SetProgress("Loading Done", 100);
    co_await GameSeconds(kBetweenLoadingSteps_s);
    hub->ResetProgress();
    Camera_Script::instance->isPaksaShootGoaler = false;
}

// Goes straight into a level, without tips, popup or start button. The challenge is still opened
// in full, because choosing a level needs the list and the fresh run that this sets up.
void InGameExtended::PlayLevel(int level) {
    Klik_Challenge_Open();
    Klik_ChallengeLevel_Select(level);
    popupChallengeBarvek->setActive(false);
    AppManager_Script::instance->OptimizeUnusedObjectOnPlaying(false);
    challengeLeadIn.restart(StartLevel());
}

// Does in one frame what the slow way spreads over many, then starts the attempt itself after a
// short look at the pitch.
Routine InGameExtended::StartLevel() {
    MakeRoomForLevel(*this);
    // Must come after MakeRoomForLevel, which shows this panel for the kinds other than golden
    // moments.
    Hide({bodyKananChallenge});   // his choices, which he would see for a moment only
    ChooseWhetherAdvertsShow(*this);
    LoadAtOnce(*this);
    OfferTutorialLinks(*this);
    NameBothTeams(*this);
    co_await GameSeconds(kSeesWhoStandsWhere_s);
    challengeCounterTime = challengeCounterTimeMax;
    // Set just before the start, which uses it up: it makes the attempt ready at once instead of
    // announcing a countdown.
    pressedOn = true;
    Klik_Challenge_StartGame();
}
