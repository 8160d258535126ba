/*
 * Gives the triggers at the touch lines and goal lines their common decisions: whether a match
 * runs, who has strayed, and whether an attempt or penalty is now missed. The two functions for
 * misses write a result only while none is settled, so an earlier verdict stands and the caller
 * learns whether its event counted.
 */
#include "match/engine/LineTriggers.hpp"

#include "engine/physics/physics.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

InGameState_Script* lines::RunningMatch() {
    InGameState_Script* game = InGameState_Script::instance.get();
    return game && InGameState_Script::initDone && game->OnGameMode ? game : nullptr;
}

Player_Script* lines::StrayPlayer(const MatchFlow& game, const Object& other) {
    if (game.state != InGameState::PLAYING) return nullptr;
    if (other.tag != tags::kPlayerKita && other.tag != tags::kPlayerLawan) return nullptr;
    Player_Script* man = other.get<Player_Script>();
    return man && !man->HoldsBall() ? man : nullptr;
}

void lines::SendBack(Player_Script& man, Vec3 spot) {
    // As long as this is set, SetPieceChoice passes him over too.
    man.temporallyUnselectable = true;
    man.timeToBeSelectable = 0.5f;
    man.state = Player_State::MOVE_BACK;
    man.backPosition = spot;
}

bool lines::IsAttemptRunning(const InGameState_Script& game) {
    return game.state == InGameState::CHALLENGE || game.inGameExtended->isOnChallengeMomentAndBelumDone();
}

bool lines::MissAttempt(InGameExtended& challenge) {
    if (!challenge.IsAttemptOpen()) return false;
    challenge.challengeResultDone = -1;
    return true;
}

bool lines::MissPenalty(InGameState_Script& game) {
    // A result of 0 means undecided; anything else is left as it is.
    if (game.state != InGameState::PINALTI || game.pinaltiGlobalStep != 1 || game.pinaltiResultDone != 0) return false;
    game.pinaltiResultDone = -1;
    return true;
}

bool lines::HasLainTooLong(const MatchFlow& game, float& lain_s, float limit_s) {
    // Adds one fixed step, so it must be called once per physics step. Leaving open play clears
    // the time.
    lain_s = game.state == InGameState::PLAYING ? lain_s + Physics::kStep_s : 0;
    if (lain_s <= limit_s) return false;
    lain_s = 0;
    return true;
}
