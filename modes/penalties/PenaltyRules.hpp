#pragma once
#include "engine/core.hpp"

class InGameState_Script;
struct MatchPenaltyScreen;

/// What the files of the penalties share.
namespace penalty {
using Match = InGameState_Script;

/// Values of pinaltiGlobalStep and pinaltiResultDone.
enum Step { kRunUp, kOutcome, kRunBack, kCount, kOver };
enum Outcome { kMissed = -1, kOpen = 0, kScored = 1 };

/// Kicks and goals so far.
struct Standing {
    int ourKicks, theirKicks, ours, theirs;
};
/// Only ever after a whole pair of kicks.
bool IsDecided(Standing now);
/// The kick that is not counted yet.
bool HasDecidingOutcome(const Match& match);
/// How often in a hundred kicks the computer's keeper picks a corner without looking.
int GuessesInHundred(int level);

enum class ScorePlace { Big, Small, SmallTop };
void PutScorePanel(MatchPenaltyScreen& match, ScorePlace place);
void ShowKicksTaken(Match& match);   ///< goals, lamps and takers
void AimAtMiddle(Match& match);
void SteerAim(Match& match, float dt_s);   ///< one frame of the user's stick
}   // namespace penalty
