#pragma once
#include <utility>

#include "engine/core.hpp"

/// The player's own progress: rank points, results of competitions, levels of the challenges.
class RankManager_Script : public Component {
public:
    static inline Instance<RankManager_Script> instance;
    static std::pair<int, int> GetSoccerWinDraw(int gameId);   ///< of a competition
    static int GetChallengeLevelLatest(int gameId);            ///< golden moments have one for each kind
};
