// The built-in campaign: three group matches, quarter-final, semi-final and final.
#include "commentary/GameHistory.hpp"
#include "core/GlobalClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/Camera_Script.hpp"

namespace {
namespace campaign {
using Game = InGameState_Script;

// These values are static and outlive a match, so each break has to set them back before the next
// sweep.
void RestartClosingSweep() {
    Camera_Script::closingKameraAdderTime = Camera_Script::closingKameraAdder = Camera_Script::closingKameraAdderSign =
        1;
    Camera_Script::closingKameraKiriKanan = -54;
    Camera_Script::closingKameraCounter = 0;
    Camera_Script::intXPos = 20;
}

// The status is set back too; otherwise a level that is played again would keep the
// BABAK_STATUS_TUNTAS that ReInitBabak has just stored.
void GoOnAt(int level) {
    store().setCurrentLevel(level);
    store().setCurrentLevelStatus(level, GlobalClass::BABAK_STATUS_INIT);
}

// The history is saved first, while the scores still stand; ResetAll comes after it.
void Lose(MatchCampaign& game) {
    game.MUST_RESET = true;
    GameHistory::SaveGameHistory(true, false);
    GameScore::ResetAll();
    GoOnAt(0);
}

void AfterGroupMatch(MatchCampaign& game, int level) {
    // Counted anew from the saved scores and not added up, so a second call cannot count a match
    // twice. It relies on ReInitBabak having saved this match already.
    int& points = game.levelStatistikPoin = 0;
    for (int played = 0; played <= level; ++played)
        if (const auto match = GameScore::getGameScore(played)) points += match->poin;
    const int matchesLeft = GlobalClass::BABAK_PENYISIHAN_END - level;
    // Lost as soon as winning the rest would not be enough: 1 point with one match left reaches 1
    // + 3 = 4 at most, which is held against MINIMAL_POIN.
    if (game.MUST_RESET || points + 3 * matchesLeft < GameScore::MINIMAL_POIN) return Lose(game);
    if (matchesLeft == 0) {
        game.LOLOS_GROUP = true;
        GlobalClass::setSpeechUnlocked(1);
    }
    GoOnAt(level + 1);
    GameScore::saveSemiFinalGagal(0);
}

/// A quarter-final or a semi-final. Gives how often it has been lost now.
int AfterKnockOutMatch(MatchCampaign& game, int level, bool won, int defeats, int defeatsAllowed) {
    // The caller saves what is returned, so a win clears the count of defeats.
    if (won) {
        store().setCurrentLevel(level + 1);
        return 0;
    }
    // Counts the defeats before this one. If one is allowed, the first defeat returns 1 and
    // repeats the level, and the second ends the campaign.
    if (defeats >= defeatsAllowed) {
        Lose(game);
        return defeats;
    }
    GoOnAt(level);
    return defeats + 1;
}

void AfterFinal(MatchCampaign& game, bool won) {
    if (won) {
        GameHistory::SaveGameHistory(true, true);
        store().setCurrentLevel(0);
        GameScore::ResetAll();
    } else if (const int defeats = GameScore::getFinalGagal(); defeats < GameScore::FINAL_GAGAL_MAKS) {
        GameScore::saveFinalGagal(defeats + 1);
        GoOnAt(GlobalClass::BABAK_FINAL);
    } else {
        game.MUST_RESET = true;
        GameScore::ResetToSemiFinal();
        GameScore::saveSemiFinalGagal(1);
        GoOnAt(0);
    }
}

// A draw arrives here as not won. For the two rounds before the final, the count of defeats is
// read, passed through and saved in one expression.
void MoveOn(MatchCampaign& game, int level, bool won) {
    if (level <= GlobalClass::BABAK_PENYISIHAN_END) return AfterGroupMatch(game, level);
    switch (level) {
    case GlobalClass::BABAK_PEREMPAT_FINAL:
        game.LOLOS_PEREMPAT_FINAL = won;
        return GameScore::savePerempatFinalGagal(AfterKnockOutMatch(
            game, level, won, GameScore::getPerempatFinalGagal(), GameScore::PEREMPAT_FINAL_GAGAL_MAKS));
    case GlobalClass::BABAK_SEMI_FINAL:
        game.LOLOS_SEMI_FINAL = won;
        return GameScore::saveSemiFinalGagal(
            AfterKnockOutMatch(game, level, won, GameScore::getSemiFinalGagal(), GameScore::SEMI_FINAL_GAGAL_MAKS));
    case GlobalClass::BABAK_FINAL: game.LOLOS_FINAL = won; return AfterFinal(game, won);
    }
}
}   // namespace campaign
}   // namespace

void InGameState_Script::ReInitBabak() {
    timeToKickOff = 8;
    isHitungPoin = false;
    campaign::RestartClosingSweep();
    timeToKomentarSerangan = 15;
    timeToShowStatistikNext = 0;

    const bool halfTime = bFirstHalf == 1;
    GameScore match = GetGameScoreCurrent();
    // Replaces the level of the running competition, which GetGameScoreCurrent has put in, by that
    // of the campaign.
    match.level = store().getCurrentLevel();
    match.status = halfTime ? GlobalClass::BABAK_STATUS_SETENGAH : GlobalClass::BABAK_STATUS_TUNTAS;
    // Has to come before MoveOn, which reads the group scores back from the store.
    match.saveGameScore(match.level);
    store().setCurrentLevelStatus(match.level, match.status);
    GameHistory::SaveGameHistory(false, false);
    if (halfTime) return;

    // Kept now, because MoveOn changes the stored level.
    levelStatistik = match.level;
    currentGameScore = match;
    campaign::MoveOn(*this, match.level, score_kita > score_lawan);
}

GameScore InGameState_Script::GetGameScoreCurrent() const {
    GameScore match;
    match.skorKita = score_kita, match.skorLawan = score_lawan;
    match.tolvashKita = tolvashKita, match.tolvashLawan = tolvashLawan;
    match.possKita = PossessionPercentKita(), match.possLawan = 100 - match.possKita;
    match.goalerKita = goalerKita, match.goalerLawan = goalerLawan;
    match.story = "-";
    // Takes no arguments, so the scores must be in the object by now.
    match.poin = match.hitungPoin();
    match.level = currentLevel;
    return match;
}
