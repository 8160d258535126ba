#pragma once

class InGameState_Script;

/// What a match brings. It is kept as soon as it is decided: the windows that follow only show it.
namespace outcome {
using Match = InGameState_Script;

void Keep(Match& match);          ///< once a match (InGameState_Result.cpp)
void Describe(Match& match);      ///< while its competition stands as before it (InGameState_BreakPopups.cpp)
void ReckonCoins(Match& match);   ///< and notes them in the save, to be claimed (InGameState_Bonus.cpp)
}   // namespace outcome
