#pragma once
#include <optional>
#include <string_view>
#include <utility>

#include "community/profiles/RankManager_Fields.hpp"
#include "core/OrderedMap.hpp"
#include "core/WalletItems.hpp"
#include "engine/core.hpp"

class ClassMatch;

/// The player's own progress: rank points, results of competitions, levels of the challenges.
class RankManager_Script : public Component, public RankKeys, public RankWidgets {
public:
    static inline Instance<RankManager_Script> instance;

    // ---- competitions (RankManager_Script.cpp)
    void SaveSoccerScoreRank(const ClassMatch& match);   ///< adds a finished match to the points of its type
    int GetSoccerPoint(int tipe) const;
    void SaveToDatabase() const;
    void LoadFromDatabase();
    static std::pair<int, int> GetSoccerWinDraw(int gameId);
    static void SaveSoccerWinDraw(int gameId, int won, int drawn);                    ///< adds them
    static void SaveSoccerPutaranLigaSession(int gameId, std::string_view session);   ///< a new season has this id
    static std::optional<std::string> GetSoccerPutaranLigaSession(int gameId);
    static void SaveSoccerPutaranLiga(int gameId);   ///< the season is complete
    static int GetSoccerPutaranLiga(int gameId);     ///< how many are

    // ---- challenges; golden moments have a level for each kind
    static int GetChallengeLevelLatest(int gameId);   ///< from 0
    static int GetChallengeLevelLatestAsGUI(int gameId) { return GetChallengeLevelLatest(gameId) + 1; }
    static void SaveChallengeLevel(int gameId, int level);
    static int GetChallengePoints(int gameId);                              ///< towards the rank
    static std::string ChallengeKey(std::string_view family, int gameId);   ///< each kind of golden moment has its own

    // ---- the items that each match begins with; more on the first day
    int GetModal(const WalletItem& item) const { return item.inMatch ? item.inMatch + FirstDayGift() : 0; }
    int GetModalStyle() const { return GetModal("style"_item); }
    int GetModalSprint() const { return GetModal("sprint"_item); }
    int GetModalInstantKick() const { return GetModal("instant"_item); }
    int GetModalAssist() const { return GetModal("assist"_item); }
    int GetModalBanana() const { return GetModal("curl"_item); }
    static constexpr int arrModalStyleDefault = "style"_item.inMatch, arrModalSprintDefault = "sprint"_item.inMatch,
                         arrModalInstantKickDefault = "instant"_item.inMatch,
                         arrModalAssistDefault = "assist"_item.inMatch, arrModalBananaDefault = "curl"_item.inMatch;

    // ---- all of that as the texts of the cloud save, and back (RankManager_Cloud.cpp)
    static std::string SaveAchievementChallengeToRemoteServer(), SaveAchievementMatchToRemoteServer();
    static std::string SaveSoccerWinDrawToRemoteServer(), SaveSoccerPutaranLigaToRemoteServer();
    static std::string SaveSoccerPutaranLigaSessionToRemoteServer();
    static std::string SaveMatchToRemoteServer(), SaveToRemoteServer_Item(int gameId);
    static void RestoreAchievementChallengeFromRemoteServer(std::string_view data);   ///< never lowers a level
    static void RestoreAchievementMatchFromRemoteServer(std::string_view data);
    static void RestoreSoccerWinDrawFromRemoteServer(std::string_view data);
    static void RestoreSoccerPutaranLigaFromRemoteServer(std::string_view data);
    static void RestoreSoccerPutaranLigaSessionFromRemoteServer(std::string_view data);
    static void RestoreMatchFromRemoteServer(std::string_view data);
    static void RestoreFromRemoteServer_Item(int gameId, std::string_view data);

    // ---- the rank as the player sees it (RankManager_Display.cpp)
    void Load();         ///< reads the records anew and shows them
    void ShowOnHome();   ///< the rank view has opened: a rank that has risen is presented
    static int GetCurrentRank();
    static void SaveCurrentRank(int rank);
    static int IsLewat10(int awalVal, int akhirVal);   ///< how many tens a rise is paid for
    void Klik_RankInfo_Open(), Klik_RankInfo_Close(), Klik_Rank_Increment_Close();
    void Klik_SelectRank(int selected), Klik_InfoRank_Tabs(int selected);
    Routine Show_Rank_Increment();

    void onStart() override;

    bool initDone = false;
    int currentRankOnDB = 0;   ///< the rank that was presented last
    int currentRank = 0;       ///< what the records add up to

private:
    static int FirstDayGift();
    Routine StartAsync();
    void ActivateRank_v2();
    int RankPointSum() const;

    OrderedMap<int, int> mapRankScorePerTipe;   // points by the type of competition
    Run presenting;
};
