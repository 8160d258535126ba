/*
 * Takes the user from a finished challenge back to the panel before his match. The game id, the
 * level and the choices that hang on the id are loaded again first, then the play is forgotten,
 * and PREPARE_TO_KICK_OFF is set to begin at step 0 before the training panel opens.
 */
#include "modes/WaitingMatch.hpp"

#include "app/AppManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "match/engine/InGameState_Script.hpp"

/// A challenge has put its own game id, level and choices in their place.
static void TakeUpCompetition(const MatchFlow& match) {
    // One id feeds all the loads below, so they cannot end up with different games.
    const int gameId = AppManager_Script::instance->gameIdOnGameSquare;
    ClassRuntime::instance->SetGameId(gameId);
    ClassRuntime::instance->SetLevel(match.currentLevel);
    GoalEffectsManager_Script::instance->Load(gameId);
    FireballEffectsManager_Script::instance->Load(gameId);
    ExpressoManager::instance->Load(gameId);
    MatchManager_Script::instance->EnableNamaStadium(true);
}

void ReturnToWaitingMatch(InGameState_Script& match) {
    TakeUpCompetition(match);
    match.ForgetPlay();
    match.state = InGameState::PREPARE_TO_KICK_OFF;
    match.prepareToKickOffStep = 0;
    match.stateChanging = true;
    match.kickOffOffered = match.playerLogicOff = false;
    match.Klik_Training_Open();
}
