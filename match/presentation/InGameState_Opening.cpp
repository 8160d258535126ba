/*
 * Leads from the opening ceremony to the kick-off, by way of a card that introduces the match when
 * one is due. A per-frame update adds up the time of the current step; the long opening goes
 * through walk-in, handshake and jog to the formation, while other openings wait for the camera
 * flight to finish. Both ways, and the skip button, end in the same function, which chooses the
 * next state and arms the ceremony for another match. The popups around the start are filled from
 * the shared match context and the coin values.
 */
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "community/profiles/QuoteManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Labels.hpp"
#include "modes/InGameExtended.hpp"

namespace {

constexpr float kCardComes_s = 0.5f, kStartOptionsCome_s = 1.01f;
// The two lines start on opposite sides of their marks and walk in opposite directions along x.
constexpr float kWalkIn_m = 6;
constexpr float kHandshake_s = 3, kJogToPlaces_s = 4.3f, kAfterQuickFlight_s = 1;

// The mark is the goal of the walk and the man starts beside it: with a mark at x = 2 and
// comesFrom_m = -6 he starts at x = -4. There must be a mark for each index.
void LineUpForWalk(Player_Script& man, const Object& marks, size_t no, float comesFrom_m) {
    man.state = Player_State::OPENING_CEREMONY;
    man.openingCeremonyOrigin = atHeight(marks.children()[no]->position(), kStandingHeight);
    man.object().place(man.openingCeremonyOrigin + Vec3{comesFrom_m, 0, 0});
    man.isOpeningWalkingDone = false;
}

// Sets only the goal and leaves the man where he stands, so that he can move there by himself. The
// same place becomes his initialPosition, to which PutAllToRest returns him.
void SendToFormation(Player_Script& man, Vec3 place) {
    man.state = Player_State::OPENING_CEREMONY;
    man.initialPosition = man.openingCeremonyOrigin = atHeight(place, kStandingHeight);
    man.isOpening_GoOrigin_SudahRest = false;
}

// Resets the timer with the step, so the limits below count from the start of a step and not of
// the ceremony.
void BeginCeremonyStep(MatchCeremony& match, int step) {
    match.openingCeremonyStep = step;
    match.timeToUpdateOpeningCeremonyStart = 0;
}

/// Only the long opening has walk-in and handshakes.
void RunLongCeremony(InGameState_Script& match) {
    // True once for each ceremony: the exchange clears it here and EndCeremony sets it again.
    if (std::exchange(match.openingCeremonyInit, false))
        match.PlacePlayerToOpeningCeremony(match.OPENING_CEREMONY_STEP_WALKING);
    // A copy from before the changes below, so one frame moves on by one step at most.
    const int step = match.openingCeremonyStep;
    // The first man's arrival ends the walk for everybody.
    if (step == match.OPENING_CEREMONY_STEP_WALKING && match.playersScript.front()->isOpeningWalkingDone) {
        BeginCeremonyStep(match, match.OPENING_CEREMONY_STEP_SHAKEHAND);
        AudioManager_Script::instance->PlayAudioApplause_Asynced();
        InGameExtended::instance->EnablePlayerNameParent(false);
    } else if (step == match.OPENING_CEREMONY_STEP_SHAKEHAND && match.timeToUpdateOpeningCeremonyStart > kHandshake_s) {
        BeginCeremonyStep(match, match.OPENING_CEREMONY_STEP_GO_ORIGIN);
        // Relies on the line above having already stored the new step, which is passed on here.
        match.PlacePlayerToOpeningCeremony(match.openingCeremonyStep);
    }
}

void EndCeremony(InGameState_Script& match) {
    match.popupSkipOpening->setActive(false);
    BeginCeremonyStep(match, -1);
    match.prepareToKickOffStep = 0;
    QuoteManager_Script::instance->Klik_Close();
    // The card comes only if the match asks for it and it has not been shown yet; otherwise the
    // kick-off is prepared at once.
    const bool cardIsDue = MatchManager_Script::instance->isAfterOpening && !match.isPopupOpeningShow;
    match.state = cardIsDue ? InGameState::GAME_INTRO : InGameState::PREPARE_TO_KICK_OFF;
    match.openingCeremonyInit = true;
    InGameExtended::instance->EnablePlayerNameParent(true);
}

}   // namespace

// ---- the ceremony ----

void InGameState_Script::PlacePlayerToOpeningCeremony(int step) {
    const auto& shapes = *InGameExtended::instance;
    for (size_t no = 0; no < playersScript.size(); ++no) {
        if (step == OPENING_CEREMONY_STEP_WALKING) {
            LineUpForWalk(*playersScript[no], *openingCeremonyPosisiWalkingParentKita, no, -kWalkIn_m);
            LineUpForWalk(*oponentsScript[no], *openingCeremonyPosisiWalkingParentLawan, no, kWalkIn_m);
        } else if (step == OPENING_CEREMONY_STEP_GO_ORIGIN) {
            SendToFormation(*playersScript[no], shapes.formasiKitaResetSeranganArr.at(no));
            SendToFormation(*oponentsScript[no], shapes.formasiLawanResetSeranganArr.at(no));
        }
    }
}

// After the walk, the long opening takes just over 3 s of handshake and 4.3 s of jogging, about
// 7.3 s in all. Others end once the camera is idle and its timer has reached 1 s.
void InGameState_Script::AnimateOpeningCeremonySync() {
    const OpeningFlight& flight = *MatchManager_Script::instance;
    const bool isLong = flight.openingMode == OpeningFlight::OPENING_MODE_LONG;
    timeToUpdateOpeningCeremonyStart += Clock::delta;
    if (isLong) RunLongCeremony(*this);
    if (openingCeremonyStep != OPENING_CEREMONY_STEP_GO_ORIGIN) return;
    const bool flown =
        flight.openingCameraState == OpeningFlight::kFlightIdle && flight.timeToSwitchOpening >= kAfterQuickFlight_s;
    if (isLong ? timeToUpdateOpeningCeremonyStart > kJogToPlaces_s : flown) EndCeremony(*this);
}

/// Who skips it wants to play: card and help pages, too, come only for who watches, or has never seen them.
void InGameState_Script::Klik_Opening_Skip() {
    EndCeremony(*this);
    const bool knowsHelp = GetDisplayHelp() > 1;
    // Goes past the card only if EndCeremony has just chosen it; in the other case the kick-off is
    // already being prepared.
    if (state != GAME_INTRO || !knowsHelp) return;
    isDisplayHelp = false;
    Klik_OpeningStartDone();
}

// ---- the card that introduces the match ----

Routine InGameState_Script::ShowPopupOpening() {
    co_await GameSeconds(kCardComes_s);
    // Filled before it moves in, so the card does not appear with the teams of an earlier match.
    UpdatePopupOpeningOnChange();
    DisableArr({popupInitial});
    MoveInArr({popupOpening});
}

void InGameState_Script::UpdatePopupOpeningOnChange() {
    const auto& context = *ClassRuntime::instance;
    if (!context.teamKita) return;
    opening_TimKitaLogo->picture(context.teamKita->getLogo());
    // Without an opponent only the own logo is renewed; the texts below need both teams.
    if (!context.teamLawan) return;
    opening_TimLawanLogo->picture(context.teamLawan->getLogo());
    opening_TimKitaText->text(context.teamKita->getNamaTim());
    opening_TimLawanText->text(context.teamLawan->getNamaTim());
    opening_BabakText->text(text("-:: ", context.namaLevel, " ::-"));
    opening_BabakText->object().setActive(context.namaLevel != context.namaStadion);   // that stands below
    opening_JudulText->text(text("-:: ", context.namaPertandingan, " ::-"));
    opening_StadionText->text(OnOneLine(context.namaStadion));
}

/// Only while a kick-off waits, to which the card's button leads back.
void InGameState_Script::Click_GameInfo() {
    if (state != PREPARE_TO_KICK_OFF || kickOffCountdown.running()) return;
    isPopupOpeningShow = false;   // without the card there would be no way on
    stateChanging = true;
    state = GAME_INTRO;
}

// ---- small popups around the start ----

Routine InGameState_Script::ShowPopupStartOptions() {
    DisableArr({popupInitial});
    co_await GameSeconds(kStartOptionsCome_s);
    popupStartOptions->setActive(true);
    _Click_ShowGame();
}

// The labels only read GlobalClass, so the store brings its values up to date first.
void InGameState_Script::_Click_ShowGame() {
    store().UpdateCoinDkkValues();
    UpdateTotalCoin();
}

void InGameState_Script::UpdateTotalCoin() {
    textGameCoinCost->text(text(GlobalClass::COIN_GAME));
    textGameCoinTotal->text(Utiliti::ToThousandDelimited(GlobalClass::TOTAL_COIN));
}

void InGameState_Script::_Click_Back() {
    DisableArr({popupStartOptions, popupOpening});
    AppManager_Script::instance->LoadAppMenu();
}

void InGameState_Script::Klik_Avatar_Open() {
    FirebaseEventLog("game_avatar");
    MoveInArr({popupChatAvatar});
}

void InGameState_Script::Klik_Avatar_Close() { DisableArr({popupChatAvatar}); }
