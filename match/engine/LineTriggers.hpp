#pragma once
#include "engine/core.hpp"

class InGameExtended;
class InGameState_Script;
class Player_Script;
struct MatchFlow;

/// What the touch lines and the goal lines have in common.
namespace lines {
/// The controller, while a match runs.
InGameState_Script* RunningMatch();
/// An outfield player who has run out without the ball in open play; else none.
Player_Script* StrayPlayer(const MatchFlow& game, const Object& other);
void SendBack(Player_Script& man, Vec3 spot);
/// What happens counts for a challenge, not for a match.
bool IsAttemptRunning(const InGameState_Script& game);
/// Each gives true when this has decided it.
bool MissAttempt(InGameExtended& challenge);
bool MissPenalty(InGameState_Script& game);
/// Counts one more physics step of the ball lying out. True, and back to 0, once that is too long.
bool HasLainTooLong(const MatchFlow& game, float& lain_s, float limit_s);
}   // namespace lines
