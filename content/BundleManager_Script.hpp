#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "content/ContentRecord.hpp"
#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class BundleMatch;
class BundleTeam;

/// Loads the content: decides which competitions the game offers, makes a button for each, and holds the one object of
/// every team. The start waits until all of it has come.
class BundleManager_Script : public Component, public Loading {
public:
    static inline Instance<BundleManager_Script> instance;

    // ---- competitions
    std::vector<Ref<BundleMatch>> listMatch;   ///< in the home screen's order; what the package has dropped is hidden
    std::vector<std::string> arrMatchId;       ///< the package: ids of the competitions on offer
    bool isLoadedCompletely = false;           ///< every competition and all its teams; stays so
    LoadStatus state = NONE;
    void StartOffline();   ///< begins anew once the player has chosen to play offline
    void SetParentToHome() { ApplyParentToHome(); }
    void ApplyParentToHome();   ///< hands the buttons to the home screen's list, in order

    // ---- teams
    std::vector<Ref<BundleTeam>> listTeam;            ///< those of all competitions, each once
    std::map<int, Ref<BundleTeam>> mapTeam;           ///< the same by their ids
    std::map<int, Ref<BundleTeam>> mapTeamAllCache;   ///< every team that anybody has asked for
    int totalTeamInstatiated = 0;
    const std::vector<Ref<BundleTeam>>& InitTeamAllDistinctFromCache();   ///< makes the first two anew
    void InitTeamAllDistinctFromBundle() { InitTeamAllDistinctFromCache(); }
    Ref<BundleTeam> ReadSimpleTeamFromCache(int id);              ///< the same object at every call
    std::optional<std::vector<std::string>> GetPemain(int tim);   ///< without the player's own names
    PicturePtr GetLogoTeam(std::string_view logo);

    // ---- package
    static inline int PAKET_ID = 401;               ///< of the build whose competitions are played: a start setting
    static inline bool ENABLE_CACHE_PAKET = true;   ///< a list that is in the store is used as it is
    std::string TABLE_CACHE = "TABLE_CACHE_PAKET_";
    const std::string PaketBundleIDCurrent = "PAKET_ID_BUNDLE_";   ///< store key of the country last asked for
    void InitCache();   ///< takes the list from the package file when the store has none
    void SaveToCache(std::string_view list, std::string_view country);
    std::optional<std::string> ReadFromCache(std::string_view country);
    void PaketBundleID_Country_Save(std::string_view country);
    std::optional<std::string> PaketBundleID_Country_Read();
    void ValidatePaketBundleID_Country(std::string_view country);   ///< asks the server again when it has changed
    bool InitCacheDone = false, InitMetadataDone = false;
    std::map<std::string, int, std::less<>> mapMetadataMatchVersion, mapMetadataTeamVersion;   ///< on the server, by id

    // ---- sounds of a team from any file
    void LoadYelFromDisk(Ref<BundleTeam> team, std::string path);
    void LoadIntroFromDisk(Ref<BundleTeam> team, std::string path);

    // ---- from the scene
    Ref<BundleMatch> templateBundleMatch;
    Ref<Object> templateBundleMatchParent;   ///< the home screen's list
    Ref<BundleTeam> templateBundleTeam;
    Ref<Object> templateBundleTeamParent;

    void onStart() override;
    void onUpdate() override;

private:
    Routine Begin();
    Routine LoadData();
    Routine LoadingDataFromServer();
    void InitMetaData(const Value& versions);
    bool NamesACompetition(std::string_view list) const;
    void UseList(std::string_view list);
    void ApplyList();
    void AddMatch(int id);
    void CheckCompleteness();
    static std::string Country();
    static void LogWrite(std::string_view message);

    Run beginning, loading, request;
    bool isLoadingFromServerNow = false;          // in the next frame
    bool isLoadingFromServerAbleRestart = true;   // one more try at once, then every 10 s
    bool isLoadingMatch = false;                  // a new list waits for its buttons
    float last_executed = 0;                      // s since the last failure
    float timeToShowMatchProgress = 0;
};
