// The panel on which every match opens, the training that starts from it, and the way back to it.
#include <numeric>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/ChallengeModelManager.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdsCustomManager_Script.hpp"
#include "monetisation/AdsManager_Script.hpp"

// Opens the panel before a match, lets the user choose how many opponents to train against, and
// leaves it for a training or for the match itself. Both ways first ready the men in
// CleansingPemainState and then go through LeavePanelToPlay, which zeroes score and clock and puts
// the quick settings in the panel's place; onTrainingMode tells the two apart afterwards.
// Klik_Training_Exit_Yes leads back: it clears the pitch and the screen, sets the match to before
// its kick-off and opens the panel again. What takes time or holds the game is kept in members
// such as trainingPanelGrows and exitQuestionHold, so that other methods can end it.
static auto trainingExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(popupTraining)
        .FIELD(popupTrainingContent)
        .FIELD(popupChallengeMini)
        .FIELD(BtnRealMatch)
        .FIELD(EnableWarnaWarniButtonRealMatchV1)
        .FIELD(popupTrainingAdjustmentNum)
        .FIELD(popupTraining_JudulText)
        .FIELD(popupTraining_JumlahPemainText)
        .FIELD(popupTraining_InfoJumlahPemainText)
        .FIELD(NumOfTrainingOponentTxt)
        .FIELD(numOfTrainingOponent)
        .FIELD(popupTrainingModePenanda)
        .FIELD(popupTrainingConfimExit)
        .FIELD(popupTrainingReward)
        .FIELD(coinTrainingText)
        .FIELD(BtnExitOnGame)
        .FIELD(parentTrainingHelper)
        .FIELD(HelpPenandaLingkaranMerah)
        .FIELD(onTrainingTest)
        .HANDLER(Klik_Training_Start)
        .HANDLER(Klik_Training_StartTraining)
        .HANDLER(Klik_Training_ShowAdjustment_Close)
        .HANDLER(Klik_Training_AddOponent)
        .HANDLER(Klik_Training_SubOponent)
        .HANDLER(Klik_Training_RealMatch)
        .HANDLER(Klik_QuickSetting_Open)
        .HANDLER(Klik_ChallengeMini_Open)
        .HANDLER(Klik_ChallengeMini_Close)
        .HANDLER(Klik_Training_Exit_Confirm)
        .HANDLER(Klik_Training_Exit_No)
        .HANDLER(Klik_Training_Exit_Yes)
        .HANDLER(Klik_TrainingReward_Claim)
        .HANDLER(Klik_TrainingReward_Close);

// Opponents are drawn from the first eight entries, so both opponent lists must have at least that
// many.
constexpr int kFewestTrainingOpponents = 2, kMostTrainingOpponents = 7, kTrainingCandidates = 8;

constexpr std::string_view kPlainMatchButton = "F3B800";
// Indices that are not listed here get kPlainMatchButton.
constexpr std::pair<int, std::string_view> kMatchButtonColours[] = {   // by the team's colour index
    {0, "003793"}, {1, "1E689A"}, {2, "A40023"}, {3, "0F7300"}, {4, "D9C100"}, {10, "705E82"}, {13, "801A64"}};

static void ResetScoreAndClock(MatchTally& match) {
    match.score_kita = match.score_lawan = 0;
    ScorerTimeHUD::instance->Reset();
    ScorerTimeHUD::instance->SetMultiplierEffect();
}

static void ShowMenOnPitch() { InGameState_Script::MoveInArr({AppManager_Script::instance->pemain3D}); }

// ---- the panel ------------------------------------------------------------------------------------------------------

void InGameState_Script::Klik_Training_Open() {
    ColoringBtnRealMatch();
    DisableArr({popupQuickSetting, popupTrainingReward, popupTrainingAdjustmentNum, popupChallengeMini,
                popupTrainingModePenanda});
    // The panel itself comes in from this run after 0.1 s. Restarting both runs lets the panel be
    // opened again while an earlier opening is still under way.
    trainingPanelGrows.restart(GrowTrainingPanel());
    initialTipsShow.restart(DisplayPopupInitialTips());
    ShowMenOnPitch();
    ChallengeModelManager::instance->DisableModelAll();
    ResetScoreAndClock(*this);
    MoveInArr({BtnExitOnGame});
    ValidateKewajiban();
}

Routine InGameState_Script::GrowTrainingPanel() {
    constexpr int kStepsAtOnce = 10;
    co_await GameSeconds(0.1f);
    MoveInArr({popupTraining});
    float size = 0.1f;
    // Ten sizes are worked out before each wait, and the speed grows with the steps. With a delta
    // of 0.02 and splashSpeedInc at 0, a step adds 0.02 * 0.5 = 0.01, so the first ten lead from
    // 0.1 to 0.2.
    for (int steps = 0; size <= 1;) {
        popupTrainingContent->set("zoom", text(size));
        size += Clock::delta * (0.5f + splashSpeedInc * float(steps));
        if (++steps % kStepsAtOnce == 0) co_await GameSeconds(0.02f);
    }
    // The last size set in the loop may lie short of 1, as the loop stops once the next one would
    // pass it.
    popupTrainingContent->set("zoom", "1");
}

/// Also what is on its way, so that nothing of the panel turns up behind the player's back.
static void HideTrainingPanel(InGameState_Script& match) {
    match.trainingPanelGrows.end();
    match.DisableArr({match.popupTraining, match.popupTrainingAdjustmentNum, match.popupTrainingReward});
    match.Klik_TrainingBeforeMatch_Close();
    match._Click_CloseGameTips();
}

void InGameState_Script::Klik_Training_Close() {
    // Goes further than HideTrainingPanel alone, which leaves the training mark and the small
    // challenge popup as they are.
    HideTrainingPanel(*this);
    DisableArr({popupTrainingModePenanda, popupChallengeMini});
}

// Tries the team's cached record first, then the table by colour index, then the plain colour. A
// record whose value cannot be read as a colour is logged and passed over, so the button gets a
// colour in any case.
static Colour MatchButtonColour(const BundleTeam& team) {
    const auto record = BundleTeam::ReadFromCache(team.id);
    if (record && record->contains("warna_cawan")) {
        try {
            return Utiliti::hexToColor(Utiliti::ParseMapAsString(*record, "warna_cawan"));
        } catch (const std::exception&) {
            logLine(team.nama, ": warna_cawan is no colour; the kit's is taken");
        }
    }
    for (const auto& [index, colour] : kMatchButtonColours)
        if (index == team.warna) return Utiliti::hexToColor(colour);
    return Utiliti::hexToColor(kPlainMatchButton);
}

void InGameState_Script::ColoringBtnRealMatch() {
    if (!BtnRealMatch) return;
    const auto& team = ClassRuntime::instance->teamBundleKita;
    BtnRealMatch->fill(
        EnableWarnaWarniButtonRealMatchV1 && team ? MatchButtonColour(*team) : Utiliti::hexToColor(kPlainMatchButton));
}

void InGameState_Script::Klik_ChallengeMini_Open() {
    Klik_Training_Close();
    MoveInArr({popupChallengeMini});
}

// Goes through the full opening, so score and clock are reset here too.
void InGameState_Script::Klik_ChallengeMini_Close() { Klik_Training_Open(); }

void InGameState_Script::Klik_Training_OpenScoreBig() {
    // Not Klik_Training_Close, because that would also take down the mark that
    // Klik_Training_StartTraining has just shown.
    HideTrainingPanel(*this);
    Klik_QuickSetting_Open();
    AppManager_Script::instance->DisableStadiumPropsOnPlayGame();
    inGameExtended->EnablePlayerNameParent(true);
}

void InGameState_Script::Klik_QuickSetting_Open() {
    Update_QuickSetting_GUI();
    DisableArr({popupSkipOpening});
    MoveInArr({popupQuickSetting});
    // Only a match opened from the square loses the panel here; Klik_Training_OpenScoreBig has
    // already hidden it before it calls this.
    if (MatchManager_Script::instance->isOnGameSquare && isOpenFromSquare) Klik_Training_Close();
}

// ---- how many opponents ---------------------------------------------------------------------------------------------

void InGameState_Script::Klik_Training_Start() {
    Klik_TrainingBeforeMatch_Close();
    // Below 1, which is also the default, the training starts at once with the number as it
    // stands; otherwise the user is asked first.
    if (store().getDataInt(INFO_BUKA_TRAINING, 0) < 1) Klik_Training_StartTraining();
    else Klik_Training_ShowAdjustment();
}

void InGameState_Script::Klik_Training_ShowAdjustment() {
    popupTraining_JudulText->translate("LABEL_MODE_LATIHAN");
    popupTraining_JumlahPemainText->translate("LABEL_TOTAL_PEMAIN_LAWAN");
    popupTraining_InfoJumlahPemainText->translate("LABEL_TOTAL_PEMAIN_LAWAN_INFO");
    NumOfTrainingOponentTxt->text(text(numOfTrainingOponent));
    MoveInArr({popupTrainingAdjustmentNum});
}

void InGameState_Script::Klik_Training_ShowAdjustment_Close() { DisableArr({popupTrainingAdjustmentNum}); }

void InGameState_Script::Klik_Training_AddOponent() {
    // From 0 this leads straight to 2, as the clamp lifts the 1; at 7 it stays at 7.
    numOfTrainingOponent = std::clamp(numOfTrainingOponent + 1, kFewestTrainingOpponents, kMostTrainingOpponents);
    NumOfTrainingOponentTxt->text(text(numOfTrainingOponent));
}

void InGameState_Script::Klik_Training_SubOponent() {
    // Leaves 0 or at least 2, never 1: from 3 comes 2, from 2 comes 0, and 0 stays 0.
    if (--numOfTrainingOponent < kFewestTrainingOpponents) numOfTrainingOponent = 0;
    NumOfTrainingOponentTxt->text(text(numOfTrainingOponent));
}

void InGameState_Script::Klik_Training_Start_AdjustOponent() {
    // Shuffles the indices 0 to 7 and keeps the first few, so nobody is drawn twice. With three
    // opponents that may be 5, 0 and 6; with none, no opponent is left on the pitch.
    std::vector<size_t> drawn(kTrainingCandidates);
    std::iota(drawn.begin(), drawn.end(), 0);
    chance.shuffle(drawn);
    // The clamp keeps resize from lengthening the list, which would append index 0 again and
    // again.
    drawn.resize(size_t(std::clamp(numOfTrainingOponent, 0, kTrainingCandidates)));
    // All go off first, since CleansingPemainState has just switched every man on.
    for (const auto& man : oponentsScript) {
        man->EnablePlayerName(false);
        man->object().setActive(false);
    }
    for (const size_t no : drawn) {
        // One index serves both lists, so they must name the same men in the same order.
        oponents[no]->setActive(true);
        oponentsScript[no]->EnablePlayerName(true);
    }
}

// ---- a training or the match begins ---------------------------------------------------------------------------------

static void FreeMainBackOfRoles(Player_Script& man) {
    man.isBekUtama = true;
    man.DropRoles();
    man.isOnKickOffPosition = false;
}

void InGameState_Script::CleansingPemainState() {
    // Switches on the opponents as well, so the draw for a training has to come after this.
    ForEachMan([&](Player_Script& man) {
        man.isOnChallengeAksi = man.isPlayerTotalOff = man.isOnSceneKhususPlayer = false;
        man.inGame = *this;
        man.HideKerlapKerlipAtasKepala();
        man.object().setActive(true);
    });
    // The first entry of each list is taken as the main back, so neither list may be empty.
    FreeMainBackOfRoles(*playersScript.front());
    FreeMainBackOfRoles(*oponentsScript.front());
    StandKeepers();
    prepareToKickOffStep = 0;   // the line-up gives the keepers their bodies back
    ScorerTimeHUD::instance->timeMatch = 0;
    AdsManager_Script::instance->LoadInterstitial(0);
    CelebrationManager_Script::instance->Load(ClassRuntime::instance->gameId);
    DanceManager_Script::instance->Load(ClassRuntime::instance->gameId);
    // The remainder gives 0, 1 or 2, drawn anew at each start.
    Player_Script::GolCelebStyleCelebrationWaitTipe = chance.whole(0, 9) % 3;
}

/// What both have in common. Play starts when the quick settings are closed.
static void LeavePanelToPlay(InGameState_Script& match) {
    match.initPlayerStateOnIstirahatBabak = false;
    ResetScoreAndClock(match);
    // From here the quick settings stand where the panel was, and anything of the panel still on
    // its way is stopped.
    match.Klik_Training_OpenScoreBig();
    match.SetTimeScale(1);
    ShowMenOnPitch();
    match.fireEffectChange = true;
    match.keeper_script->EnableTriggerLong(true);
    match.keeper_script->EnableTriggerShort(false);
    match.ValidateControlExtra();
    match.isOpenTombol_OnStartup_Legenda = match.isShowAllMenu = match.isOpenTombol_OnStartup_Penanda = true;
    match.inGameExtended->EnableDisableRendererArah_Pass(false);
    ChallengeModelManager::instance->EnablePlayerName(false);
    match.ApplyNightMode();
    Camera_Script::instance->settingKamera = 0;
}

void InGameState_Script::Klik_Training_StartTraining() {
    // The order matters: this wakes all the men, and the adjustment further down then switches off
    // those who were not drawn.
    CleansingPemainState();
    bFirstHalf = 0;
    onTrainingMode = true;
    MoveInArr({popupTrainingModePenanda});
    Klik_Training_Start_AdjustOponent();
    LeavePanelToPlay(*this);
    Validate_TrainingBeforeMatch();
    ++helpSessionMode;
}

void InGameState_Script::Klik_Training_RealMatch() {
    // Both questions come before anything is changed. Whichever check fails opens its own popup
    // and leaves the panel's state alone, so the button can be pressed again later.
    if (!Validate_TrainingBeforeMatch()) return Klik_TrainingBeforeMatch_Open();
    if (!Validate_ChallengeBeforeMatch()) return Klik_ChallengeBeforeMatch_Open();
    CleansingPemainState();
    DisableArr({popupTrainingModePenanda});
    // Ends the training mode, if one was on, before the panel is left for play.
    Klik_Training_Reset();
    LeavePanelToPlay(*this);
    ChallengeModelManager::instance->DisableModelAll();
    FirebaseEventLog("realmatch_open");
    EnableButtonExtra(true);
}

void InGameState_Script::Klik_Training_Reset() {
    onTrainingMode = false;
    ResetScoreAndClock(*this);
    // A training switches off the opponents who were not drawn; the match needs them all back.
    for (const auto& man : oponents) man->setActive(true);
}

void InGameState_Script::EnableButtonExtra(bool val) {
    // Remembers the last value and does nothing when it is asked for again. The pass and steal
    // buttons are not among those switched, which is what the guide's first lesson relies on.
    if (val == std::exchange(EnableButtonExtra_Val, val)) return;
    for (const auto* buttons : {&BtnAssistArr, &BtnStyleArr, &BtnBananatArr, &BtnInstntArr})
        for (const auto& button : *buttons) button->setActive(val);
}

void InGameState_Script::SetTrainingGUIEnable(bool val) {
    // The new value is stored even while parentTrainingHelper is unset; the widget is touched only
    // when the value changes.
    if (val != std::exchange(isTrainingGUIEnable, val) && parentTrainingHelper) parentTrainingHelper->setActive(val);
}

// ---- back to the panel ----------------------------------------------------------------------------------------------

void InGameState_Script::Klik_Training_Exit_Confirm() {
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
    MoveInArr({popupTrainingConfimExit});
    exitQuestionHold = slowTo(0);   // no goal falls behind the question
}

void InGameState_Script::Klik_Training_Exit_No() {
    AudioManager_Script::instance->PlayAudioKlik();
    DisableArr({popupTrainingConfimExit});
    exitQuestionHold.release();
}

static void ClearPitchForPanel(InGameState_Script& match) {
    // Play is forgotten before men, ball and keepers are put back, so that nothing of it acts on
    // them in their new places.
    match.ForgetPlay();
    match.ForEachMan([](Player_Script& man) { man.object().place(man.initialPosition); });
    Sphere& ball = *match.sphere;
    // The ball leaves its owner before it is moved to the origin, and it is stopped last so that
    // it lies still there.
    ball.Free();
    ball.setKinematic(false);
    ball.SetPosition({});
    ball.Stop();
    // Both keepers go to rest with their action flag cleared and their colliders off.
    for (const auto& keeper : {match.keeper_script, match.keeper_oponent_script}) {
        keeper->kiperOnAction = false;
        keeper->PlayAnimator_RestGuard(true);
        keeper->SetState(GoalKeeper_State::RESTING);
        keeper->EnableCollider(false);
    }
    match.inGameExtended->ResetSeranganKitaDanLawan();
}

static void ClearScreenForPanel(InGameState_Script& match) {
    match.Klik_HideAll();
    // Also stops a help page that is still being built, so none of its pieces comes in over the
    // panel.
    match.Klik_Help_Control_Close();
    match.EnablepopupCornerHelp(false);
    match.EnableSasaranCornerPlace(false);
    match.EnableKerlapKerlip_(false);
    match.DisableArr({match.popupGameMenu_ExitConfirm, match.sasaranCornerPlace, match.popupCornerHelp,
                      match.popupMidhalfIklan, match.popupGolScore});
    match.inGameExtended->EnablePlayerNameParent(false);
    match.DisableAll();
}

void InGameState_Script::Klik_Training_Exit_Yes() {
    // Saying yes closes the question just as no does, which also releases the hold it put on the
    // game.
    Klik_Training_Exit_No();
    SplashManager_Script::instance->Show("Please Wait...", 2);
    store().SetAllowedToUpdate();
    bFirstHalf = 0;
    ClearPitchForPanel(*this);
    ClearScreenForPanel(*this);
    AdsManager_Script::instance->HideBannerAll();
    AdsManager_Script::instance->ShowInterstitial(0);

    startedByKitaKegolan = true, startedByOponentKegolan = false;
    // Step 0 together with this state and stateChanging lets the preparation run from its
    // beginning at the next start.
    prepareToKickOffStep = 0;
    state = PREPARE_TO_KICK_OFF;
    stateChanging = isPlayYelKita = isPlayYelLawan = true;
    kickOffOffered = false;
    EndPauses();
    // Leaves training mode and brings all opponents back before the panel opens over them.
    Klik_Training_Reset();
    Klik_Training_Open();
    // Two scales are set back, the match's own and that of Utiliti. GrowTrainingPanel waits in
    // game seconds, so the panel needs time to run in order to appear.
    SetTimeScale(1);
    Utiliti::SetTimeScale(1);   // the slow motion of a shot

    StadiumManager_Script::instance->Stop_Placement();
    if (Settingan::getEnableSoundMenu() == 1) AudioManager_Script::instance->PlayAudioMenu_FromRuntime_Asynced();
    isOnTrainingGuideBeforeMatch = isOnTrainingGuideBeforeMatch_Started = false;
    ++helpSessionMode;
    SetTrainingGUIEnable(false);
    KoreoManager_Script::instance->ResetLoadState();
}

// ---- the coins of a finished training -------------------------------------------------------------------------------

void InGameState_Script::Klik_TrainingReward_Open() {
    ValidateMoreCoinsOnTraining_Frekuensi();
    // Shows the amount only; Klik_TrainingReward_Claim reads it again when it pays.
    coinTrainingText->text(Utiliti::ToThousandDelimited(Settingan::getCoin_Training()));
    coinTrainingBonusText->text(Utiliti::ToThousandDelimited(Settingan::getRewardAdsCoin_Training()));
    MoveInArr({popupTrainingReward});
}

void InGameState_Script::Klik_TrainingReward_Claim() {
    store().AddCoin(Settingan::getCoin_Training());
    // Plays on the text that shows the amount, so it is started while the popup is still up.
    EffectsManager_Script::instance->PlayEffects(*coinTrainingText, EffectsManager_Script::TIPE_STAR_COIN_IN);
    AudioManager_Script::instance->PlayAudioCoin();
    Klik_TrainingReward_Close();
    store().SetAllowedToUpdate();
    // Comes last, when the coins are credited and the popup has gone, so the advert does not open
    // over it.
    if (Settingan::getAdsCustomEnabled() == 1) AdsCustomManager_Script::instance->Klik_Open_Ads();
}

// Closing pays nothing by itself; the coins are added in Klik_TrainingReward_Claim.
void InGameState_Script::Klik_TrainingReward_Close() { DisableArr({popupTrainingReward}); }
