#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "content/RecordCache.hpp"
#include "core/OrderedMap.hpp"
#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class BundleTeam;
class Progress;
class Widget;

/// One competition: its record, its teams, and its button on the home screen. The button loads its record by itself,
/// then asks its teams to load, and shows how many have come.
class BundleMatch : public Component, public Loading {
public:
    using Teams = std::vector<int>;   ///< team ids

    // ---- what the record says, under its own keys; each list also as numbers
    int id = 0;   ///< its second digit is the type
    std::string nama, nama_en, chat_channel_id, frame, logo, stadium_16;
    std::string tim, favorit, favorit8, favorit4, favorit2;
    std::string kualifikasi_1, kualifikasi_2, kualifikasi_32, kualifikasi_16;
    std::string kualifikasi_1_groups, kualifikasi_2_groups, kualifikasi_32_groups, kualifikasi_16_groups;
    std::string friendly_best_basic;
    int putaran_start = 0;   ///< first round of a campaign
    int friendly_tipe = 0;
    static constexpr int FRIENDLY_TIPE_COMMON = 0, FRIENDLY_TIPE_PREDIKSI_FINAL = 1;
    Teams arrTeam, arrTeamFavorit, arrTeamFavorit8, arrTeamFavorit4, arrTeamFavorit2;   ///< a cup's last rounds
    Teams arrTeamKualifikasi_1, arrTeamKualifikasi_2, arrTeamKualifikasi_32, arrTeamKualifikasi_16;
    std::vector<Teams> arrTeamKualifikasi_1_groups, arrTeamKualifikasi_2_groups, arrTeamKualifikasi_32_groups,
        arrTeamKualifikasi_16_groups;
    OrderedMap<int, int> mapFriendlyBasic;   ///< favourite duels: a team and its opponent
    std::vector<Ref<BundleTeam>> listTim;    ///< in the order of `tim`, once the record is there

    int GetTipe() const;   ///< 0 league, 1 cup, 2 challenge, 3 duel, 4 world cup
    bool isContainsTeam(int team);
    std::string Name() const;   ///< in the player's language
    /// The teams by the record as it is now, loaded or not. Nothing without a record.
    std::optional<std::vector<Ref<BundleTeam>>> ReadSimpleTeamFromCache();
    /// Nothing when a team comes first in two pairs: then the whole record is unusable.
    static std::optional<OrderedMap<int, int>> ParseFriendlyBasic(std::string_view data);

    // ---- loading
    void Load(int idVal, bool loadContentVal);
    void ReLoad(bool loadContentVal);
    LoadStatus state_nu = NONE;
    bool isLoadContent = false;        ///< loads its record and its teams
    float isLoadContentTime = 0;       ///< s since the load began
    bool isLoadedCompletely = false;   ///< all teams are there, or no record exists anywhere and the button is hidden
    bool isLoadedPartially = false;    ///< frame or logo can be shown
    bool isOnReloading = false;        ///< a tap has asked for it
    bool isOnLoadingAndOpenImmediately = false;   ///< opens as soon as it has loaded

    // ---- the button
    void Klik();
    void SetLock(bool val);
    void SetCapaian(int win, int draw);
    void SetCapaian(std::string_view capaian);
    void SetCapaianTurnamen(std::string_view tim, std::string_view level, int trofi);
    void DrawProgress(int val, int total);
    void SetDataLoadedCompletely(bool val);
    PicturePtr GetLogoSprite(), GetFrameSprite();   ///< also puts them on the button
    void ShowOnHome();                              ///< until then it loads without being seen
    Ref<Widget> button;                             ///< around all the others
    Ref<Widget> label, logoImage, frameImage;
    Ref<Widget> capaianObject, capaianText;   ///< what the player has achieved
    Ref<Widget> lockMatch, progressMessage, txtProgress;
    Ref<Progress> progressBar;
    Ref<Widget> needUpdateTitle, needUpdateIcon, needUpdateFrameActivated;

    // ---- cache: see RecordCache
    static inline bool ENABLE_CACHE = false;        ///< competition records stay in the store when it is saved
    static inline bool ENABLE_CACHE_READ = false;   ///< and are taken from there
    static inline std::string TABLE_CACHE = "TABLE_CACHE_MATCH_";
    static std::optional<ContentRecord> ReadFromCache(int key);
    void SaveToCache(int key, const ContentRecord& record);
    void InitCache();

    void onStart() override;
    void onUpdate() override;

private:
    static void LogWrite(std::string_view message);
    static RecordCache Cache();
    Routine LoadMatch();
    void LoadFrame(const std::string& path), LoadLogo(const std::string& path);
    Routine LoadPicture(std::string path, PicturePtr (BundleMatch::*show)());
    bool IsNewerOnServer() const;
    bool ReadRecord(const ContentRecord& record);
    void ReadLocalRecord(bool offline);
    void ShowRecord();
    void LoadTeams();
    void HideForGood();
    void WatchTeams();

    Run loading;
    std::set<int> mapTeam;
    PicturePtr logoSprite, frameSprite;
    float last_executed = 0;   // s since the last failure
};
