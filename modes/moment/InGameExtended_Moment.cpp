// Golden moments.
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"

void InGameExtended::UpdateExecuteMoments() {}
void InGameExtended::PlaceChallengePlayerKitaAndLawanMoment() {}
void InGameState_Script::InitChallenge_CornerKickEvent(ChallengeLevel_Script&) {}
