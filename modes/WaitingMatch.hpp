#pragma once

class InGameState_Script;

/// After a challenge that was opened from a match's panel: back to that panel, with the match as it was set up.
void ReturnToWaitingMatch(InGameState_Script& match);
