// The result of a match is handed to the ranks, its competition and the backend: once, as soon as it is decided.
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "competitions/ClassHistori.hpp"
#include "competitions/ClassPiala.hpp"
#include "competitions/ClassTurnamen.hpp"
#include "competitions/KontribusiManagerLocal_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/MatchSchedule.hpp"
#include "competitions/MatchScheduleManager_Script.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "competitions/TurnamenManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/Outcome.hpp"
#include "modes/InGameExtended.hpp"

// Turns a finished match into lasting records and moves its competition on. outcome::Keep runs
// once per match: it freezes the score and the old standing in a Result, saves ranks and history,
// lets the rules for the kind of competition set the next level or round, and then reports to the
// boards. The order matters, because the later steps read the history saved before them, while the
// rank must be predicted from the season as it was. The button handler calls Keep again in case no
// whistle has done so, then closes the summary and opens the bonus.
static auto resultExposed = Exposed<InGameState_Script>("InGameState_Script").HANDLER(Klik_PopupEndResume_Continue);

namespace {
namespace handout {
using Game = InGameState_Script;
using WorldCup = PialaDuniaManager_Script;

// The last two share a number but not a meaning: kToTheEnd is the upper level when history is cut,
// kNoRank is sent for matches outside a league.
constexpr int kNoRound = -1, kToTheEnd = 999, kNoRank = 999;

ClassMatch RecordOf(const Game& game, const ClassRuntime& match) {
    ClassMatch record;
    record.kita = match.teamKita, record.lawan = match.teamLawan;
    record.skorKita = game.score_kita, record.skorLawan = game.score_lawan;
    // The opponent's share is the remainder, so the two always add up to 100: 57 leaves 43.
    record.possKita = game.PossessionPercentKita(), record.possLawan = 100 - record.possKita;
    record.tolvashKita = game.tolvashKita, record.tolvashLawan = game.tolvashLawan;
    record.goalerKita = game.goalerKita, record.goalerLawan = game.goalerLawan;
    record.level = match.level;
    record.tanggal = Utiliti::getTanggal();
    record.stadion = match.namaStadion;
    record.putaran = match.putaran;
    record.kandang = match.kandang;
    return record;
}

/// A match that has ended, and where its competition stood before it.
struct Result {
    explicit Result(Game& game) : game(game) {}

    // The fields are initialised in the order they are declared, and later ones use earlier ones:
    // record needs game and match, while points, won and lost need record. Keep that order when
    // adding a field.
    Game& game;
    const ClassRuntime& match = *ClassRuntime::instance;
    const ClassMatch record = RecordOf(game, match);
    const int gameId = match.gameId, team = match.teamKitaId, opponent = match.teamLawanId;
    // Stays the level before this match. GoOnAt writes the new level to the store and does not
    // touch this field.
    const int level = ClassHistori::GetActiveLevel(gameId, team);
    const int points = Game::GetNilaiSkor(record.skorKita, record.skorLawan);
    const bool won = record.skorKita > record.skorLawan, lost = record.skorKita < record.skorLawan;

    void GoOnAt(int next) const { ClassHistori::SetActiveLevel(gameId, team, next); }
};

void SayClosingLine(bool happy) { AudioManager_Script::instance->PlayKomentatorClosing(happy); }

// Has to run before the competition moves on: a trophy is filled from the saved history and would
// otherwise lack the final.
void NoteInRanksAndHistory(const Result& result) {
    RankManager_Script::instance->SaveSoccerScoreRank(result.record);
    RankManager_Script::SaveSoccerWinDraw(result.gameId, result.won, !result.won && !result.lost);
    ClassHistori::SaveHistory(result.gameId, result.team, result.record, result.match.putaran);
}

/// The trophy keeps the matches of these rounds, and the competition begins anew.
void LiftTrophy(const Result& result, int firstRound, int lastRound) {
    ClassPiala trophy{.jagoan = result.team,
                      .tanggal = Utiliti::getTanggalIndoDanWaktu(),
                      .waktu = Utiliti::getTime(),
                      .listMatch = {}};
    for (int round = firstRound; round <= lastRound; ++round)
        for (const ClassMatchPtr& played :
             ClassHistori::ReadHistory(result.gameId, result.team, result.opponent, round)) {
            // A real round is written into each match, so the trophy can tell them apart. The cup
            // passes -1 for both ends, which makes the loop run once and leaves the value alone.
            if (round != kNoRound) played->putaran = round;
            trophy.listMatch.push_back(played);
        }
    // Saved before the histories below are reset, since they are where its matches come from.
    ClassPiala::SavePiala(trophy, result.gameId, result.team);
    ClassPiala::ReadAll(result.gameId, result.team);
    for (int round = firstRound; round <= lastRound; ++round)
        ClassHistori::ResetHistory(result.gameId, result.team, result.opponent, round);
    result.GoOnAt(0);
    AudioManager_Script::instance->PlayKomentatorGol();
}

// ---- each kind of competition

void MoveLeagueOn(const Result& result) {
    MatchManager_Script& league = *MatchManager_Script::instance;
    StorageManager_Script::instance->SetKlasemen_AllowUpdateFromServer(result.gameId);
    StorageManager_Script::instance->SetKontribusi_AllowUpdateFromServer(result.team);
    // A draw is enough to move on; after a defeat the level stays.
    if (!result.lost) result.GoOnAt(result.level + 1);
    league.SaveLigaScore(result.record.skorKita, result.record.skorLawan);   // while the week has its old result
    MatchSchedule::UpdateLiga_ActiveWeekAfterMatch(result.record);
    SayClosingLine(result.won);
    // The season ends with its last match, whatever the result was.
    if (result.match.level != result.match.levelMax) return;
    RankManager_Script::instance->SaveSoccerPutaranLiga(result.gameId);
    league.SaveLiga_PutaranEndAndReset(true);
}

void MoveCupOn(const Result& result) {
    if (result.level == ClassTurnamen::LEVEL_PENYISIHAN_3) {
        // CupGroupPointsBefore takes only lower levels, so this match is added separately and not
        // counted twice, although it is already in the history.
        const bool through = Game::CupGroupPointsBefore(result.level) + result.points >= Game::kPointsToLeaveCupGroup;
        result.GoOnAt(through ? ClassTurnamen::LEVEL_PEREMPAT_FINAL : 0);
        SayClosingLine(through);
    } else if (result.level == ClassTurnamen::LEVEL_FINAL && result.won) {
        LiftTrophy(result, kNoRound, kNoRound);
    } else {
        // In the knock-out rounds a draw counts as a defeat and leads back to the quarter-final,
        // not to the group. In the earlier group matches even a defeat goes on to the next level.
        const bool knockedOut = result.level >= ClassTurnamen::LEVEL_PEREMPAT_FINAL && !result.won;
        result.GoOnAt(knockedOut ? ClassTurnamen::LEVEL_PEREMPAT_FINAL : result.level + 1);
        SayClosingLine(result.won);
    }
    TurnamenManager_Script::instance->SaveStrukturAfterMatch(result.record);
}

// Sets the level back and cuts the round's history from there on, so that the matches to be
// repeated do not count with their old results.
void RepeatWorldCupRound(const Result& result, int fromLevel) {
    result.GoOnAt(fromLevel);
    ClassHistori::TruncateTurnamenHistory(result.gameId, result.team, result.match.putaran, fromLevel, kToTheEnd);
}

void MoveWorldCupKnockOutOn(const Result& result) {
    // A draw is not enough here either: the round starts again at level 0.
    if (!result.won) {
        RepeatWorldCupRound(result, 0);
        return SayClosingLine(false);
    }
    result.GoOnAt(result.level + 1);
    result.game.SetSpesialBonusPialaDuniaFinalRound(result.match.level);
    if (result.level != WorldCup::LEVEL_FINAL) return SayClosingLine(true);
    // Collects the matches of the whole road, from the first round to this one. LiftTrophy also
    // puts the level back to 0, replacing the one set above.
    LiftTrophy(result, WorldCup::PUTARAN_1, result.match.putaran);
    ClassHistori::SetActivePutaran(result.gameId, result.team, 0);
}

void MoveWorldCupGroupOn(const Result& result) {
    const WorldCup& cup = *WorldCup::instance;
    const int round = result.match.putaran, matches = cup.GetMaximumMatchScheduleKualifikasi(round);
    // Levels count from 0, and the match just played is not among those left: with 6 matches and
    // level 3, 2 remain.
    const int points = cup.HitungKualifikasiPoint(), left = std::max(matches - result.match.level - 1, 0);
    // The round is lost as soon as winning all the rest would not be enough. With 4 points and 2
    // matches left the best is 10, so a minimum of 11 would end it now. With none left, the points
    // themselves decide.
    if (points + 3 * left < cup.MINIMUM_POIN) {
        RepeatWorldCupRound(result, cup.RepeatedFrom(round, result.match.level));
        result.game.isRoundLost = true;
    } else if (left > 0) {
        // The remaining matches are played even if the points already suffice; the next round
        // opens only after the last one.
        result.GoOnAt(result.level + 1);
    } else {
        result.game.SetSpesialBonusPialaDunia(round);
        ClassHistori::SetActivePutaran(result.gameId, result.team, round + 1);
        result.GoOnAt(0);
    }
}

void MoveWorldCupOn(const Result& result) {
    if (result.match.putaran > WorldCup::PUTARAN_32) MoveWorldCupKnockOutOn(result);
    else MoveWorldCupGroupOn(result);
    WorldCup::instance->SaveStrukturAfterMatch(result.record);
}

void NoteDuel(const Result& result) {
    StorageManager_Script::instance->SetKlasemen_AllowUpdateFromServer(result.gameId);
    KontribusiManagerLocal_Script::SaveKontribusi(result.gameId, result.match.tipe, result.team, result.opponent,
                                                  result.record.skorKita, result.record.skorLawan);
}

// A kind that is not listed moves nothing, and its result still goes into the ranks and the
// history.
void MoveCompetitionOn(const Result& result) {
    switch (result.match.tipe) {
    case GlobalClass::SOCCER_TIPE_LIGA:                return MoveLeagueOn(result);
    case GlobalClass::SOCCER_TIPE_TURNAMEN:            return MoveCupOn(result);
    case GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA: return MoveWorldCupOn(result);
    case GlobalClass::SOCCER_TIPE_CLASICO:             return NoteDuel(result);
    }
}

// ---- the boards

bool DoBoardsCount(int kind) {
    switch (kind) {
    case GlobalClass::SOCCER_TIPE_LIGA:                return true;
    case GlobalClass::SOCCER_TIPE_TURNAMEN:
    case GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA: return Settingan::getStatistikSend_Turnamen() == 1;
    case GlobalClass::SOCCER_TIPE_CLASICO:             return Settingan::getStatistikSend_Clasico() == 1;
    default:                                           return false;
    }
}

/// A defeat is sent only when it ends a league's season, and earns no super points.
void SendScore(const Result& result, int rank) {
    const ClassRuntime& match = result.match;
    const bool league = match.tipe == GlobalClass::SOCCER_TIPE_LIGA;
    if (result.lost && !(league && match.level == match.levelMax)) return;
    // A drawn league match comes here too, with won as false. Other competitions send 0.
    const int superPoints = league && !result.lost ? AppManager_Script::instance->SaveSuperPoin(result.won) : 0;
    if (!DoBoardsCount(match.tipe)) return;
    FirebaseManagement::instance->SendSoccerScore(
        {}, result.gameId, result.team, result.team, result.opponent, result.record.skorKita, result.record.skorLawan,
        result.points, match.level, match.levelMax, superPoints, rank);
}

void TellBoards(const Result& result, int rank) {
    try {
        SendScore(result, rank);
        // Sent for defeats as well, and whatever the setting in DoBoardsCount says, because
        // SendScore returns without affecting this call. If SendScore throws, it is skipped.
        if (result.match.tipe == GlobalClass::SOCCER_TIPE_CLASICO)
            FirebaseManagement::instance->SendSoccerScore_ClasicoFavorit(
                result.gameId, result.team, result.opponent, result.record.skorKita, result.record.skorLawan);
    } catch (const std::exception& error) {   // bonus and save must not depend on the boards
        logLine("the result could not be sent to the boards: ", error.what());
    }
}
}   // namespace handout
}   // namespace

void outcome::Keep(Match& match) {
    using namespace handout;
    // The flag is set before the work starts, so a second call does nothing even if the first was
    // broken off by an exception.
    if (std::exchange(match.resultHandedOut, true)) return;
    Describe(match);
    PerformanceClass::GolAdd(match.score_kita);

    // Built before anything is saved, so its level is the one the match was played at.
    const Result result(match);
    // Asked while the season still stands as it did before this match.
    const bool league = result.match.tipe == GlobalClass::SOCCER_TIPE_LIGA;
    const int rank = league ? MatchManager_Script::instance->GetRankAfterMatchPrediction(result.points) : kNoRank;
    SayClosingLine(result.won);
    NoteInRanksAndHistory(result);
    MoveCompetitionOn(result);
    TellBoards(result, rank);
    if (match.ENABLE_POWER_MANAGEMENT) PerformanceClass::instance->PerformancePlayerSubstractAll(result.team);
    if (!match.isOnTesting) ReckonCoins(match);

    store().SetAllowedToUpdate();
    ProfileManager_Script::instance->UpdateProfileWithEmailInfo();
    Match::incRealMatchCounter();
}

void InGameState_Script::Klik_PopupEndResume_Continue() {
    // Reading the break also clears it. The first press on an open summary therefore passes the
    // next line, and a second one finds 0 and returns.
    const bool summaryIsOpen = std::exchange(istirahatBabakUrutan, 0) == kResultBreak;
    if (resultHandedOut && !summaryIsOpen) return;   // a second press
    outcome::Keep(*this);                            // a result for testing comes without a whistle
    if (OnGameMode) SetOnEndGameState_Off();         // and from the menus, without men
    DisableArr({popupEndResume});
    // Set by Keep when a world cup group can no longer be won; cleared here so that the message
    // appears once.
    if (std::exchange(isRoundLost, false)) toast("UI_ROUND_FAILED", 5);
    if (!isOnTesting) Klik_PopupEndBonus_Show();
    if (OnGameMode) inGameExtended->ResetSeranganKitaDanLawan();
}

int InGameState_Script::CupGroupPointsBefore(int level) {
    const ClassRuntime& match = *ClassRuntime::instance;
    int points = 0;
    for (const auto& [itsLevel, played] :
         ClassHistori::ReadHistoryAsMap(match.gameId, match.teamKitaId, match.teamLawanId, handout::kNoRound))
        if (itsLevel < level) points += GetNilaiSkor(played->skorKita, played->skorLawan);
    return points;
}
