#pragma once
#include <string_view>
#include <utility>

#include "engine/core.hpp"

class ClassMatch;

/// The player's own progress: rank points, results of competitions, levels of the challenges.
class RankManager_Script : public Component {
public:
    static inline Instance<RankManager_Script> instance;

    // ---- competitions
    static std::pair<int, int> GetSoccerWinDraw(int gameId);
    static void SaveSoccerWinDraw(int gameId, int won, int drawn);   ///< adds them
    void SaveSoccerScoreRank(const ClassMatch& /*match*/) {}
    void SaveSoccerPutaranLiga(int /*gameId*/) {}   ///< the season is complete
    void SaveSoccerPutaranLigaSession(int /*gameId*/, std::string_view /*session*/) {}

    // ---- challenges; golden moments have a level for each kind
    static int GetChallengeLevelLatest(int gameId);
    static void SaveChallengeLevel(int gameId, int level);

    // ---- the items that each match begins with; more on the first day
    int GetModalStyle() const { return arrModalStyleDefault + FirstDayGift(); }
    int GetModalSprint() const { return arrModalSprintDefault + FirstDayGift(); }
    int GetModalInstantKick() const { return arrModalInstantKickDefault + FirstDayGift(); }
    int GetModalAssist() const { return arrModalAssistDefault + FirstDayGift(); }
    int GetModalBanana() const { return arrModalBananaDefault + FirstDayGift(); }
    int arrModalStyleDefault = 3, arrModalSprintDefault = 3, arrModalInstantKickDefault = 2, arrModalAssistDefault = 1,
        arrModalBananaDefault = 1;

private:
    static int FirstDayGift();
};
