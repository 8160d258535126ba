#pragma once
#include "match/engine/MatchBasics.hpp"

class Player_Script;

/// The steps of a player's frame (Player_Frame.cpp) and of his state machine (Player_States.cpp) that stand in other
/// files. Nobody outside this folder calls them.
namespace player_steps {
// ---- what comes before everything else (Player_Overlays.cpp)
void TurnBeforeAction(Player_Script& man);
Frame ValidateTurn(Player_Script& man);
Frame HoldBetweenClips(Player_Script& man);
// ---- Player_AssistPasser.cpp
void PlayAssistPasser(Player_Script& man);
bool IsAssistCalledOff(const Player_Script& man);   ///< for passer and receiver: a set piece, a keeper's throw
// ---- Player_PoseBlend.cpp
void BlendPose(Player_Script& man);

// ---- duties that come before his state (Player_Duties.cpp)
bool IsAskedToPlayBall(const Player_Script& man);   ///< a pass, a shot or a trick
void ShowNameWhileOff(Player_Script& man);
Frame PoseInChallenge(Player_Script& man);
Frame ObeyUser(Player_Script& man);
void WaitOutShot(Player_Script& man);
void Wave(Player_Script& man);
void RetreatFromKeeper(Player_Script& man);
void RunForTappedPass(Player_Script& man);
void WaitOnKickOffSpot(Player_Script& man);
void RestWhileLogicOff(Player_Script& man);
Frame MeetAssist(Player_Script& man);
void PlayTestScene(Player_Script& man);
void RunMovementTest(Player_Script& man);

// ---- clocks and flags; none of them moves him (Player_Upkeep.cpp)
void ClearServedClipRequest(Player_Script& man);
void KeepCarrierAndTackleClocks(Player_Script& man);
void AgeStealGuard(Player_Script& man);
void CarrySparkle(Player_Script& man);
void RestoreCollidersWhenDue(Player_Script& man);
void WatchOpenPlay(Player_Script& man);
void KeepOpenPlayClocks(Player_Script& man);
void RefreshHomeSpot(Player_Script& man);
void CountDownToSelectable(Player_Script& man);
void AgeDecisions(Player_Script& man);

// ---- after all have moved (Player_Footing.cpp)
void FitLegsToPace(Player_Script& man);
void KeepElbowRoom(Player_Script& man);

// ---- states off the ball (Player_Errands.cpp)
void RunToShortPassSpot(Player_Script& man);
void RunToComputersShortPassSpot(Player_Script& man);
void MoveBackForSetPiece(Player_Script& man);
void StickToOpponent(Player_Script& man);
// ---- Player_Ceremony.cpp
void IdleBeforeKickOff(Player_Script& man);   ///< warms up before a half, else stands
// ---- Player_GoalJoy.cpp
void CelebrateGoal(Player_Script& man);
}   // namespace player_steps
