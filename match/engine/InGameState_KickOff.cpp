// Before play begins: the men go to their marks, the user confirms, and 2 s later the ball rolls.
#include "app/AudioManager_Script.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/render/renderer.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "match/presentation/FoldedParts.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdsManager_Script.hpp"

// Takes a match from the line-up to open play in stages. PrepareKickOff works through
// prepareToKickOffStep: 0 lines everybody up, 1 waits until the men are ready, 2 leaves the passer
// in KICK_OFFER. The button handler sets step 3, Click_GameStart checks the stamina, and
// ConfirmKickOff puts the men on their marks and starts the countdown coroutine, which at last
// sets PLAYING. While that countdown runs, further presses are turned away. KickOffAtOnce skips
// the waiting, and StepBreak holds the ball at the centre during a break.
static auto kickOffExposed = Exposed<InGameState_Script>("InGameState_Script").HANDLER(Klik_PrepareToKickOff_Continue);

constexpr float kKickOffCountdown_s = 2;

static void PutOnHomeSpot(Player_Script& man) { man.object().place(man.initialPosition); }

namespace frame {
// Gives the man a new home but does not move him there; ConfirmKickOff calls PutOnHomeSpot
// afterwards for that. The mark comes from his side's defensive formation and is looked up by his
// number.
static void SendToKickOffMark(Player_Script& man, const InGameExtended& shape) {
    man.state = Player_State::MOVE_AUTOMATIC;
    man.randValPlayer = chance.whole(0, 9);
    constexpr float kOutsideTheCircle = 9.5f;
    const auto& marks = man.isPlayerKita ? shape.formasiKitaBertahanArr : shape.formasiLawanBertahanArr;
    Vec3 place = marks.at(man.no)->position();
    // Keeps him in his own half and out of the circle: z is at most -9.5 for one side and at least
    // 9.5 for the other. A mark at z = -4 becomes -9.5, while one at -20 stays.
    place.z = man.isPlayerKita ? std::min(place.z, -kOutsideTheCircle) : std::max(place.z, kOutsideTheCircle);
    man.initialPosition = place;
    man.isOpening_GoOrigin_SudahRest = false;
    man.ResetTriggerContent();
    man.ResetTriggerArahMataAngin();
}

/// The last whistle may have come while a corner was being taken, or a keeper held the ball.
static void DropUnfinishedPlay(Match& match) {
    match.sphere->setKinematic(false);
    match.ForEachMan([](Player_Script& man) {
        if (man.isOnAssistPengumpan) man.StopAssistPengumpan();
        if (man.isOnAssistPenerima) man.StopAssistPenerima();
    });
}

static void LineUp(Match& match) {
    DropUnfinishedPlay(match);
    match.ResetPenjagaan(true);
    match.sphere->SetPosition(match.center->position());   // first: the blocks that the men line up in follow the ball
    match.inGameExtended->ResetFormasiBertahanKita();
    match.inGameExtended->ResetFormasiBertahanLawan();
    match.ForEachMan([&](Player_Script& man) { SendToKickOffMark(man, *match.inGameExtended); });
    const bool opensMatch =
        match.bFirstHalf == 0 && ScorerTimeHUD::instance->minutes <= 1 && match.score_kita + match.score_lawan == 0;
    // A standing startedByOponentKegolan survives unless the match is just opening; in all other
    // cases the kick-off goes to the Kita side. Both flags are cleared once play begins.
    if (opensMatch || !match.startedByOponentKegolan)
        match.startedByKitaKegolan = true, match.startedByOponentKegolan = false;
    // Has to follow the loop, which writes every man's initialPosition and would overwrite a home
    // chosen here.
    match.inGameExtended->PlaceKickOffPosition();
    match.ResetKiperDanBola();
    // ResetKiperDanBola leaves the keepers' colliders off, so this must come after it.
    match.MakeKeepersSolid();
}

// Meant to be called repeatedly: a call moves on by one step at most. Steps 2 and 3 match no
// branch, so nothing is lined up again while the user has yet to confirm.
void PrepareKickOff(Match& match) {
    if (match.prepareToKickOffStep == 0) {
        LineUp(match);
        match.prepareToKickOffStep = 1;
    } else if (match.prepareToKickOffStep == 1 && match.inGameExtended->IsPrepareToKickOffReady()) {
        match.prepareToKickOffStep = 2;
        match.inGameExtended->passerScript->state = Player_State::KICK_OFFER;
    }
}

// Uses the homes the men already have, without new marks, stamina check or countdown.
void KickOffAtOnce(Match& match) {
    match.ForEachMan([](Player_Script& man) {
        man.state = Player_State::MOVE_AUTOMATIC;
        PutOnHomeSpot(man);
    });
    match.ResetKiperDanBola();
    match.MakeKeepersSolid();
    match.sphere->Free();
    match.sphere->rgBody->drag(0.5f);
    match.state = InGameState::PLAYING;
}

/// The button comes with the big scoreboard and outlasts it: who closes that can still begin.
void OfferKickOff(Match& match) {
    const bool waits = match.state == InGameState::PREPARE_TO_KICK_OFF && !match.kickOffCountdown.running();
    if (waits && match.popupScoreBig->shown()) match.kickOffOffered = true;
    match.popupKickOff->setActive(waits && match.kickOffOffered);
}

void StepBreak(Match& match) {
    match.sphere->Free();
    match.sphere->SetPosition({0, kStandingHeight, 0});
    match.sphere->Stop();
    // The flag is exchanged only when bFirstHalf is 1, so the block below runs on the first such
    // call and later calls just hold the ball.
    const bool halfTimeBegins = match.bFirstHalf == 1 && !std::exchange(match.initPlayerStateOnIstirahatBabak, true);
    if (halfTimeBegins) {
        match.SendTeamsHome();
        AudioManager_Script::instance->PlayKomentatorNasihat(0);
        // Arms the closing below, which takes this flag when bFirstHalf reaches 2.
        match.closingPemain = false;
    }
    // A training is over at half-time, a match after the second half; either way the end state is
    // entered once.
    if ((halfTimeBegins && match.onTrainingMode) ||
        (match.bFirstHalf == 2 && !std::exchange(match.closingPemain, true))) {
        match.SetOnEndGameState();
        match.SetOnEndGameEkspresi();
    }
}
}   // namespace frame

Vec3 InGameState_Script::FirstPlaceOf(const Player_Script& man) const {
    const InGameExtended& shape = *inGameExtended;
    return (man.isPlayerKita ? shape.formasiKitaResetSeranganArr : shape.formasiLawanResetSeranganArr).at(man.no);
}

// Changes only where the men belong. They get there by MOVE_AUTOMATIC and are not placed at once.
void InGameState_Script::SendTeamsHome() {
    ForEachMan([&](Player_Script& man) {
        man.state = Player_State::MOVE_AUTOMATIC;
        man.initialPosition = FirstPlaceOf(man);
    });
}

void InGameState_Script::Klik_PrepareToKickOff_Continue() {
    if (state == PLAYING || kickOffCountdown.running()) return;
    ForEachMan([](Player_Script& man) {
        man.SetBahagiaMassalOff();
        man.SetSedihMassalOff();
    });
    Camera_Script& camera = *Camera_Script::instance;
    camera.targetBox->position(sphere->position());
    camera.isAfterKickOff = true;
    camera.isPaksaShootGoaler = false;
    camera.ResetPredictableFastMove();

    // Step and state are set before Click_GameStart, which ignores a press in any other state than
    // PREPARE_TO_KICK_OFF.
    prepareToKickOffStep = 3;
    state = PREPARE_TO_KICK_OFF;
    Click_GameStart();
    Klik_ShowAll();
    FoldedParts::instance->FoldAgain();
    AudioManager_Script::instance->PlayStadionOpening();
    isOpenNormalStadiumAudio = true;
    // Counted from the present minute: a kick-off in minute 0 stores 1, one in minute 46 stores
    // 47.
    isOpenNormalStadiumAudioNextOff = ScorerTimeHUD::instance->minutes + 1;
}

static void ConfirmKickOff(InGameState_Script& match) {
    match.Klik_PopupPowerTooLow_Close();
    match.inGameExtended->EnablePlayerNameParent(true);
    SplashManager_Script::instance->Hide();
    // The receiver's home is wherever he stood when he was chosen: after a goal that is a corner of the other half.
    match.ForEachMan([&](Player_Script& man) {
        frame::SendToKickOffMark(man, *match.inGameExtended);
        PutOnHomeSpot(man);
    });
    match.inGameExtended->PlaceKickOffPosition();
    match.DisableArr(match.popupScoreBig);
    match.isDisplayBannerBabakKedua = match.bFirstHalf == 1;
    if (match.bFirstHalf == 1) AdsManager_Script::instance->LoadInterstitial(1);
    if (!match.inGameExtended->isOnChallengeMoment()) match.playerLogicOff = false;
    match.UpdateControlStatusAvailability();
    // Step 0 makes the next kick-off begin with a fresh line-up.
    match.prepareToKickOffStep = 0;
    match.modalUpdateChange = true;
    if (std::exchange(match.kickOffOffered, false))
        Renderer::releaseUnused();   // loading and presenting the teams took much that play does not
    // The computer's man waits for this clock. Were he earlier than the match, nobody could follow his pass.
    match.timeToKickOff = kKickOffCountdown_s + 1;
    if (ScorerTimeHUD::instance->minutes > 2) match.Show_Splash();
    match.kickOffCountdown.restart(match.Click_GameStart_Async());
}

// A stopped clock is set going even if the press is then ignored. With too little stamina only the
// popup opens: the state stays as it was and no countdown runs, so the user can press again.
void InGameState_Script::Click_GameStart() {
    if (Clock::scale <= 0) SetTimeScale(1);
    if (state != PREPARE_TO_KICK_OFF || kickOffCountdown.running()) return;
    CekStamina();
    if (!IsUnderStamina()) return ConfirmKickOff(*this);
    Klik_PopupPowerTooLow_Open();
    powerHints.restart(Show_PopupPowerTooLow_Async());
}

Routine InGameState_Script::Click_GameStart_Async() {
    co_await GameSeconds(kKickOffCountdown_s);
    while (state == MENU_GAME) co_await NextFrame();
    // If the match went into another state during the wait, this kick-off is dropped and the two
    // flags keep their values.
    if (state != PREPARE_TO_KICK_OFF) co_return;
    ShowGameControl();
    state = PLAYING;
    stateChanging = true;
    startedByOponentKegolan = startedByKitaKegolan = false;
}
