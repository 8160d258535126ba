/*
 * Offers small operations on the course of a match: restarting play, judging the score, sending
 * statistics, opening practice and ending a match at once for testing. Their state lives in the
 * InGameState_Script that this object is part of, reached through match(), while clock, settings,
 * sound and network come from shared instances. The test handlers for the three competitions run
 * through one template, which differs only in the manager it is given.
 */
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "commentary/ClassKomentar.hpp"
#include "competitions/MatchScheduleManager_Script.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "competitions/TurnamenManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "monetisation/BonusManager_Script.hpp"

static auto matchAtticExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .HANDLER(Start_KickOff_AfterGoal)
        .HANDLER(Klik_ChallengeBeforeMatch_Done)
        .HANDLER(_Click_Pinalti_Latihan)
        .HANDLER(_Click_Pinalti_Skoring_Simulasi)
        .HANDLER(Z_Klik_Test_PialaDunia)
        .HANDLER(Z_Klik_Test_Liga)
        .HANDLER(Z_Klik_Test_Turnamen);

InGameState_Script& MatchAttic::match() { return static_cast<InGameState_Script&>(*this); }
const InGameState_Script& MatchAttic::match() const { return static_cast<const InGameState_Script&>(*this); }

void MatchAttic::Start_KickOff_AfterGoal() {
    match().isAfterGoalKickerDelay = 0;
    match().isAfterGoalKickerStart = true;
}

void MatchAttic::ReInitLevel() { match().ReInitBabak(); }

bool MatchAttic::isOpeningPertamaKali() const {
    // All three must hold: bonus day 1 or earlier, at most one opening counted, and a clock still
    // below minute 2.
    return BonusManager_Script::instance->GetDayNumOfBonus() <= 1 && match().GetOpeningGameFrekuensi() <= 1 &&
           ScorerTimeHUD::instance->minutes < 2;
}

bool MatchAttic::isLawanOnFire() const {
    constexpr int kLateMinute = 74;
    const int lead = match().score_kita - match().score_lawan;
    // At 1:1 this is false in minute 74 and true in minute 75; at 2:0 the minute does not matter.
    return lead >= 2 || (lead >= 0 && ScorerTimeHUD::instance->minutes > kLateMinute);
}

float MatchAttic::GetSprintAdder() const {
    const auto& carrier = match().sphere->owner;
    // A loose ball counts like one held by the computer's team and draws from the higher range.
    // Each call draws anew.
    return carrier && carrier->tag == tags::kPlayerKita ? chance.real(0.1f, 0.4f) : chance.real(0.2f, 0.5f);
}

void MatchAttic::PlayAudioGagalSayangSekaliPrev() {
    if (Settingan::getEnableSoundTolvashStandard() != 1) return;
    AudioManager_Script::instance->PlayMix(ClassKomentar::getInstance().PushKomentarTarselGagal(true));
}

Routine MatchAttic::SendStatistik() {
    co_await GameSeconds(5.2f);
    const ClassRuntime& runtime = *ClassRuntime::instance;
    // The team is read after the wait, so it is the one set at that moment; without a team nothing
    // is sent.
    if (runtime.teamKita) FirebaseManagement::instance->SendStatistik(runtime.teamKitaId, runtime.teamKita->nama);
}

int MatchAttic::getRealMatchCounter() { return store().getDataInt(InGameState_Script::TABLE_REAL_COUNTER, 0); }

void MatchAttic::Klik_ChallengeBeforeMatch_Done() {
    match().isOnChallengeBeforeRealMatch = false;
    match().SetTrainingBeforeMatchNum();
    match().Klik_TrainingBeforeMatch_Close();
    match().DisableArr({match().penandaKewajibanTraining});
}

void MatchAttic::_Click_Pinalti_Latihan() {
    // The mode is set before the page opens, so that opening already finds practice chosen.
    match().pinaltiMode = InGameState_Script::PINALTI_MODE_LATIHAN;
    match()._Click_Pinalti_Open();
}

void MatchAttic::LogWrite(std::string_view message) const {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogInGameState, "InGameState", message);
}

// ---- for a developer to put on a button

template <class Manager>
static void SkipMatchOf(InGameState_Script& game, Manager& manager) {
    // Starts the competition's match first, so that the figures below replace whatever starting it
    // has set.
    manager.Klik_Play_Test();
    game.possKita = 51, game.possLawan = 49;
    game.tolvashKita = 11, game.tolvashLawan = 10;
    game.score_kita = game.test_score_kita, game.score_lawan = game.test_score_lawan;
    // The result must count as not yet handed out when the end popup's Continue runs below.
    game.resultHandedOut = false;
    // The testing flag is up only around Continue, so later matches do not run as tests.
    game.isOnTesting = true;
    game.Klik_PopupEndResume_Continue();
    game.isOnTesting = false;
    // Reloads the manager last, once Continue has dealt with the result.
    manager.Test_Reload();
}

void MatchAttic::Z_Klik_Test_PialaDunia() { SkipMatchOf(match(), *PialaDuniaManager_Script::instance); }
void MatchAttic::Z_Klik_Test_Liga() { SkipMatchOf(match(), *MatchScheduleManager_Script::instance); }
void MatchAttic::Z_Klik_Test_Turnamen() { SkipMatchOf(match(), *TurnamenManager_Script::instance); }

void MatchAttic::_Click_Pinalti_Skoring_Simulasi() {
    // Outside a development world the handler leaves the shoot-out untouched.
    if (!world.development) return;
    match().pinaltiSkorKita = 5, match().pinaltiSkorLawan = 0;
    match().pinaltiExecutionKitaCounter = match().pinaltiExecutionLawanCounter = 4;
}
