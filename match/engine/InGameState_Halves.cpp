// What the clock brings: half time, the offer of more time, full time, and the buttons that lead through the breaks.
#include "app/AudioManager_Script.hpp"
#include "commentary/ClassKomentar.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/Outcome.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "monetisation/AdvertPlayer.hpp"
#include "monetisation/RewardManager_Script.hpp"

static auto halvesExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(additionalTime)
        .FIELD(popupAdditionalTime)
        .FIELD(popupAdditionalTimeBackup)
        .FIELD(popupAdditionalTimeValue_Text)
        .HANDLER(Klik_AdditionalTime_Close)
        .HANDLER(Klik_AdditionalTime_Activate)
        .HANDLER(Klik_PopupMidhalfIklan_Continue)
        .HANDLER(Klik_PopupFirstHalf_Continue)
        .HANDLER(Klik_PopupSecondHalf_Continue);

namespace {
namespace halves {
using Game = InGameState_Script;

// Compared with the minutes on the match clock, not with real time.
constexpr int kHalfTime_min = 45, kOfferFrom_min = 85, kFullTime_min = 90;
constexpr int kRanksOnPodium = 3;

// Only notes which break it is; EnterBreak reads the number once the change of state is handled,
// and picks the popup by it.
void BeginBreak(Game& game, int which) {
    game.ResetPenjagaan(true);
    game.istirahatBabakUrutan = which;
    game.istirahatBabakIklan = 0;
}

// Exactly one of the two flags is to be true. They are named after conceding a goal but decide who
// kicks off, so they serve a new half as well.
void ComputerKicksOffNext(MatchFlow& game) { game.startedByOponentKegolan = true, game.startedByKitaKegolan = false; }

// ---- half time

void EndTrainingsGuide(Game& game) {
    game.isOnTrainingGuideBeforeMatch = false;
    game.EndControlGuide();
    Game::SetTrainingBeforeMatchNum();
}

// The shapes are filled first, since the labels are read from them. Either label may be absent.
void ChooseShapesForSecondHalf(InGameExtended& shape, const MatchScoreboards& game) {
    shape.DoPopulateFormasi(1);
    if (game.formasiLabelKitaTxt) game.formasiLabelKitaTxt->text(shape.GetFormasiKita_Label());
    if (game.formasiLabelLawanTxt) game.formasiLabelLawanTxt->text(shape.GetFormasiLawan_Label());
}

void SoundHalfTime(Game& game, int minute) {
    auto& audio = *AudioManager_Script::instance;
    game.isOpenNormalStadiumAudio = true;
    // Half time blown at minute 45 gives 50: the crowd's sound returns five minutes into the
    // second half.
    game.isOpenNormalStadiumAudioNextOff = minute + 5;
    if (const auto words = ClassKomentar::getInstance().PushKomentarTarselMotivasi(); !words.empty())
        audio.PlayMix(words);
    audio.PlayAudioPrit_Asynced(AudioManager_Script::PRIT_END_HALF);
    game.start(game.PlayClapAsync());
}

void BlowHalfTime(Game& game, int minute) {
    game.inGameExtended->ResetSeranganKitaDanLawan(false);
    BeginBreak(game, Game::kHalfTimeBreak);
    game.intRewardTrialOnBabak = 0;
    // Moves StepHalves on to its tests for the second half; left at 0, half time would be blown
    // again as soon as play resumed.
    game.bFirstHalf = 1;
    Camera_Script::instance->settingKamera = 1;   // from the other side it looks as if the teams had changed ends
    game.state = InGameState::ISTIRAHAT_BABAK;
    Game::stateChanging = true;
    game.closingPemain = false;
    if (game.onTrainingMode) EndTrainingsGuide(game);
    else game.isDisplayQuickSetting_AwalBabak = true;
    SoundHalfTime(game, minute);
    game.ReInitBabak();
    // ReachFullTime takes a difference between these two as the sign that a shoot-out has been
    // held, so they have to be level before the second half.
    game.pinaltiSkorKita = game.pinaltiSkorLawan = 0;
    ChooseShapesForSecondHalf(*game.inGameExtended, game);
    ProfileManager_Script::instance->UpdateProfileWithEmailInfo_CoinDKK();

    const int kind = ClassRuntime::instance->tipe;
    if (kind == GlobalClass::SOCCER_TIPE_TURNAMEN || kind == GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA)
        Game::DisableArr({game.BtnExitOnGame});
}

// ---- full time

bool NeedsShootOut(const MatchTally& game, int level) {
    // A league match at 1:1 falls to the default and ends drawn, while a cup tie at 1:1 goes to
    // penalties once its level or round is past the limit. A challenge goes there whatever the
    // score.
    const ClassRuntime& match = *ClassRuntime::instance;
    const bool drawn = game.score_kita == game.score_lawan;
    switch (match.tipe) {
    case GlobalClass::SOCCER_TIPE_TURNAMEN: return drawn && level > GlobalClass::BABAK_PENYISIHAN_END;
    case GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA:
        return drawn && match.putaran > PialaDuniaManager_Script::PUTARAN_32;
    case GlobalClass::SOCCER_TIPE_CHALLENGE: return true;
    default:                                 return false;
    }
}

// Called before the result is kept, hence the predicted rank in the league. Goals of a shoot-out
// are already in the score, so a tie won on penalties counts as won. A league asks for points from
// the last match and a place in the first three; a clasico only for the win.
bool HasEarnedPodium(const MatchTally& game) {
    const ClassRuntime& match = *ClassRuntime::instance;
    const int points = Game::GetNilaiSkor(game.score_kita, game.score_lawan);
    const bool won = game.score_kita > game.score_lawan, lastMatch = match.level == match.levelMax;
    switch (match.tipe) {
    case GlobalClass::SOCCER_TIPE_LIGA:
        return lastMatch && points > 0 &&
               MatchManager_Script::instance->GetRankAfterMatchPrediction(points) <= kRanksOnPodium;
    case GlobalClass::SOCCER_TIPE_TURNAMEN: return lastMatch && won;
    case GlobalClass::SOCCER_TIPE_CLASICO:  return won;
    case GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA:
        return won && match.putaran == PialaDuniaManager_Script::PUTARAN_16 &&
               match.level == PialaDuniaManager_Script::LEVEL_FINAL;
    default: return false;
    }
}

void GoToPodium(Game& game) {
    Game::DisableArr({game.popupScoreThin, game.popupToolbar, game.popupPerformanceActivePlayer});
    game.inGameExtended->EnablePlayerNameParent(false);
    game.ApplySettingGamepadOff();
    // Only the broadcast camera films the podium. Shots that were asked of it while another one was on are too late.
    Camera_Script::instance->isPaksaShootGoaler = game.isOnPrepareKickOffCamera = false;
    game.setOnSceneKhusus(false);
    CameraManager_Script::instance->Klik_ChangeMode(CameraManager_Script::MODE_MAIN);
    game.state = InGameState::PODIUM_SELEBRASI;
    // The first step follows at once, in the same frame; from the next one on, onUpdate calls the
    // animation as long as this state lasts.
    game.AnimateSelebrasiPanggungStart();
    game.AnimateSelebrasiPanggung();
    AudioManager_Script::instance->PlayStadionGolKemenangan_Asynced();
}

void BlowFullTime(Game& game) {
    auto& audio = *AudioManager_Script::instance;
    auto& commentator = ClassKomentar::getInstance();
    game.bFirstHalf = 2;
    game.closingPemain = false;
    game.state = InGameState::ISTIRAHAT_BABAK;
    const bool lost = game.score_kita < game.score_lawan;
    const auto closing =
        lost ? commentator.PushKomentarTarselClosingKalah() : commentator.PushKomentarTarselClosingMenang();
    if (!closing.empty()) audio.audioSourceKomentator->stop();
    // Needs strictly more goals: a 1:1 that stands as a draw brings no celebration.
    if (game.score_kita > game.score_lawan) game.start(game.DisplayParticleCelebrationEndGameWin(true));
    // Moves the state on to the podium if it is earned, which is why the state is asked again
    // below.
    if (HasEarnedPodium(game)) GoToPodium(game);
    audio.PlayAudioPrit_Asynced(AudioManager_Script::PRIT_END_FULL);
    if (game.state == InGameState::ISTIRAHAT_BABAK) game.ReInitBabak();   // else the podium's end does it
    outcome::Keep(game);   // last: the podium asks how the season stood before
}

/// A shoot-out adds its goals to the score and comes back here.
void ReachFullTime(Game& game) {
    BeginBreak(game, Game::kFullTimeBreak);
    // Passed twice when there are penalties. A cup tie at 1:1 finds both at 0 and opens the
    // shoot-out; won by 4:3, it returns with a score of 5:4 and unequal penalties, and full time
    // is blown. Without this test a challenge, which always asks for penalties, would never end.
    const bool decidedByPenalties = game.pinaltiSkorKita != game.pinaltiSkorLawan;
    if (decidedByPenalties || !NeedsShootOut(game, game.currentLevel)) return BlowFullTime(game);
    game.pinaltiMode = Game::PINALTI_MODE_TANDING;
    game.state = InGameState::PINALTI;
    game._Click_Pinalti_Open();
}

/// Nobody blows for time before it is clear what becomes of it.
bool IsShotUnderWay(const Game& game) {
    constexpr float kStillFlies_mps = 5;
    const Sphere& ball = *game.sphere;
    const auto saves = [](const GoalKeeper_Script& keeper) { return keeper.kiperOnAction && keeper.isSaveOfShot; };
    // A ball that somebody owns, that was passed or that has slowed to 5 m/s no longer delays the
    // whistle. A keeper in action delays it only if he is saving a shot.
    return (GoalKeeper_Script::afterShoot && !ball.owner && !ball.isOnPassed && ball.kecepatanBola > kStillFlies_mps) ||
           saves(*game.keeper_script) || saves(*game.keeper_oponent_script);
}
}   // namespace halves
}   // namespace

// Called from UpdateAll in open play once timeToChangeState has run out. The limits are tested
// with >=, because a shot under way can carry the clock past the minute: the whistle then comes in
// the first frame after it.
void InGameState_Script::StepHalves() {
    using namespace halves;
    if (IsShotUnderWay(*this)) return;
    const int minute = ScorerTimeHUD::instance->minutes;
    if (bFirstHalf == 0) {
        if (minute >= kHalfTime_min) BlowHalfTime(*this, minute);
    } else if (minute >= kOfferFrom_min && !OfferAdditionalTime && score_kita <= score_lawan &&
               AdvertPlayer::Has(AdvertFormat::Interstitial)) {   // nobody has asked for this video, either
        // Remembered so that the offer comes once in a match, taken or not. This branch is asked
        // before full time: if minute 90 is reached and a video has only just become ready, the
        // offer still comes first.
        OfferAdditionalTime = true;
        Klik_AdditionalTime_Open();
    } else if (float(minute) >= kFullTime_min + additionalTime && !additionalTimePause.held()) {
        // Not reached while the offer or its video holds the pause, so time cannot run out during
        // the choice. Once granted, the limit is 90 plus additionalTime.
        ReachFullTime(*this);
    }
}

int InGameState_Script::GetNilaiSkor(int skorKita, int skorLawan) { return GameScore::PointsFor(skorKita, skorLawan); }

int InGameState_Script::PossessionPercentKita() const {
    // Both counters begin at 1, so an untouched match shows 50. After 7 s for the user's team and
    // 3 s for the other they are 71 and 31: 7100 / 102 is cut to 69, not rounded.
    const float both = possKita + possLawan;
    return both > 0 ? int(possKita * 100 / both) : 0;
}

// ---- more time for a video ------------------------------------------------------------------------------------------

void InGameState_Script::Klik_AdditionalTime_Open() {
    if (popupAdditionalTimeValue_Text)
        popupAdditionalTimeValue_Text->translate("UI_MORE_TIME_OFFER", ADDITIONAL_TIME_OFFERED);
    popupAdditionalTime->setActive(true);
    // The match stands still as long as this pause is held; StepHalves asks the same pause before
    // it blows for full time.
    additionalTimePause = slowTo(0);
}

void InGameState_Script::Klik_AdditionalTime_Close() {
    // Both panels go, since this is reached from the offer itself and also from the wait for the
    // video.
    DisableArr({popupAdditionalTimeBackup, popupAdditionalTime});
    additionalTimePause.release();
}

void InGameState_Script::Klik_AdditionalTime_Activate() {
    Klik_Popup_AddtionalTime_Close_Sementara();
    popupAdditionalTimeBackup->setActive(true);   // first: a video that is over at once closes it again
    RewardManager_Script::instance->Klik_Watch_VideoAds_ForAdditionalTime();
}

// Hides the offer but keeps the time stopped, unlike Klik_AdditionalTime_Close: the video is still
// to come.
void InGameState_Script::Klik_Popup_AddtionalTime_Close_Sementara() {
    popupAdditionalTime->setActive(false);
    additionalTimePause = slowTo(0);
}

void InGameState_Script::Klik_AdditionalTime_Success() {
    // Raises the limit that StepHalves compares the minute with. OfferAdditionalTime stays set, so
    // no second offer follows.
    additionalTime = ADDITIONAL_TIME_OFFERED;
    Klik_AdditionalTime_Close();
    SplashManager_Script::instance->Show(Ui::translated("UI_MORE_TIME_GRANTED", {text(ADDITIONAL_TIME_OFFERED)}), 4.5f);
}

// ---- through the breaks ---------------------------------------------------------------------------------------------

void InGameState_Script::Klik_PopupMidhalfIklan_Continue() {
    AdsManager_Script::instance->HideBannerAll();
    popupMidhalfIklan->setActive(false);
    // bFirstHalf was moved on at the whistle: 1 means that the first half is over, 2 the whole
    // match. A training has no summary and goes on to its own end and reward below.
    if (!onTrainingMode) return breakPopup.restart(bFirstHalf == 1 ? ShowPopupMidhalf() : ShowPopupEndFull());
    Klik_Training_Exit_Yes();
    Klik_TrainingReward_Open();
    SetOnEndGameState_Off();
}

void InGameState_Script::Klik_PopupFirstHalf_Continue() {
    halves::ComputerKicksOffNext(*this);
    DisableAll();
    SetOnEndGameState_Off();
    state = PREPARE_TO_KICK_OFF;
    // The men have to walk to their places again; a step left over from the last kick-off would
    // skip that.
    prepareToKickOffStep = 0;
    stateChanging = true;
    KoreoManager_Script::instance->LoadOnBabakKedua();
    AdsManager_Script::instance->ShowInterstitial(0);
    // Each team's anthem may be played once more in the second half.
    isPlayYelKita = isPlayYelLawan = true;
    AudioManager_Script::instance->PlayAudioMenu_FromRuntime_Asynced();
}

void InGameState_Script::Klik_PopupSecondHalf_Continue() {
    halves::ComputerKicksOffNext(*this);
    store().SetAllowedToUpdate();
    istirahatBabakUrutan = kResultBreak;
    // The state stays ISTIRAHAT_BABAK, so comparing it with prevState would show no change. Only
    // this flag makes ChangeStateMode run again, and EnterBreak then finds kResultBreak and shows
    // the result.
    stateChanging = true;
}
