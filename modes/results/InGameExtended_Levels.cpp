// The list of a challenge's levels.
#include "community/profiles/RankManager_Script.hpp"
#include "modes/InGameExtended.hpp"

void InGameExtended::PopulateLevel(int) { CHALLENGE_LEVEL_MAX = int(listLevelChallenge.size()); }

/// There is no list yet: the latest level is played.
void InGameExtended::Klik_ChallengeLevel_Open() {
    challengeLevelCurrent = challengeLevelLatest = RankManager_Script::GetChallengeLevelLatest(challengeGameId);
    challengeExecutionCounterMax = challengeLevelKesempatanArr.at(size_t(challengeLevelCurrent));
    InitKesempatanDots(challengeExecutionCounterMax);
    scoreCoinSementara = 0;
    Klik_Challenge_Tips_Close();
}
