#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/OrderedMap.hpp"
#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

struct Bitmap;
class ScoreDuelFavorit;
class ScoreKlasemen;
class ScoreKontribusiTerbaik;
class ScoreTop;

/// The local file store. It knows two flat folders: what came with the game, and what the game keeps for the player.
/// Files are named by locations such as "banner/iklan-1.png"; on the disk every "/" of it is a "_".
class StorageManager_Script : public Component {
public:
    static inline Instance<StorageManager_Script> instance;
    using Text = std::optional<std::string>;   ///< nothing when no source has the file

    bool isInitDone = false;   ///< shipped files known, caches checked
    void Restart();            ///< does both again

    // ---- files (StorageManager_Script.cpp)
    static Text ReadTextFromStreamingAssets(std::string_view file);      ///< came with the game
    static Text ReadTextFromPersistentDatapath(std::string_view file);   ///< kept for the player
    static Text ReadTextFromWebRequest(bool isOnStreamingAssets, std::string_view file);
    static Text ReadTextFromWebRequest_v2(bool isOnStreamingAssets, std::string_view file);
    static Text ReadImageFromStreamingAssets(std::string_view file);   ///< the bytes
    static Text ReadImageFromPersistentDatapath(std::string_view file);
    static Text ReadImageFromWebRequest(std::string_view path, std::string_view file);
    static Text ReadImageFromWebRequest_v2(std::string_view path, std::string_view file);
    /// None when no folder has a picture of that name. It is read by a worker and shows once it has arrived.
    PicturePtr GetImageTextureFromLocal(bool streamingIsPriority, std::string_view lokasi) const;
    PicturePtr GetImageTextureFromLocal(std::string_view lokasi) const {
        return GetImageTextureFromLocal(true, lokasi);
    }
    PicturePtr GetImageSpriteFromLocal(std::string_view lokasi) const { return GetImageTextureFromLocal(true, lokasi); }
    PicturePtr GetImageSpriteFromLocal_PersistentAsPriority(std::string_view lokasi) const {
        return GetImageTextureFromLocal(false, lokasi);
    }
    static PicturePtr ByteArrayToSprite(std::string_view file);   ///< of those that came with the game
    /// The file of such a picture, for who needs its pixels; empty when there is none.
    static std::string FindImage(bool streamingIsPriority, std::string_view lokasi);
    bool isFileExist_OnStreamingAssets(std::string_view file) const;   ///< by the list of shipped files
    std::string infoMapStreamingContent(std::string_view lokasi) const;
    void SaveBinary(std::string_view lokasi, std::string_view bytes) const;
    /// For pictures of the player's own: always JPEG inside, whatever the name says. Throws when it cannot be written.
    static void SaveOwnPicture(std::string_view lokasi, const Bitmap& picture);
    void InitStreamingContents();
    static void LogWrite(std::string_view message);

    // ---- downloaded pictures (StorageManager_Cache.cpp)
    PicturePtr GetImageSpriteCache(std::string_view lokasi);
    void SaveCache(std::string_view lokasi, const Bitmap& tex);
    void SaveCacheNew_MetaAja(std::string_view lokasi);   ///< the caller has written the file CacheName(lokasi)
    static std::string CacheName(std::string_view lokasi);
    void ValidateCache();   ///< removes them all after some days of play
    static constexpr const char *CACHE_CONTENT = "CACHE_CONTENT", *CACHE_LAST_SAVE = "CACHE_LAST_SAVE";
    static constexpr const char* CACHE_UMUR_DELIMITED = "xUMURx";

    // ---- snapshots that came with the game (StorageManager_Snapshots.cpp)
    std::optional<std::map<std::string, std::string>> Get_Settingan() const;
    bool isSettinganOfflineUdehPernah() const;   ///< the shipped settings have been used on this device
    void setSettinganOfflineUdehPernah();
    std::optional<std::vector<ScoreTop>> Get_TopGlobal(std::string_view datapathVal) const;
    std::optional<std::vector<ScoreKontribusiTerbaik>> Get_KontribusiTerbaik(std::string_view datapathVal) const;
    std::optional<std::vector<ScoreKlasemen>> Get_Klasemen(std::string_view datapathVal) const;
    std::vector<ScoreDuelFavorit> Get_Klasemen_Clasico(std::string_view datapathVal) const;
    /// A new player sees the snapshots; the server's boards open one by one, and all from the second day on.
    void SetKontribusi_AllowUpdateFromServer(int tim);
    void SetKlasemen_AllowUpdateFromServer(int gameid);
    bool IsKontribusiTerbaikFromServerAllowed(int tim) const;
    bool IsKlasemenFromServerAllowed(int gameId) const;
    static constexpr const char *SETTINGAN_OFFLINE = "SETTINGAN_OFFLINE",
                                *TABLE_KONTRIBUSI_TERBAIK = "MAP_KONTRIBUSI_ALLOW",
                                *TABLE_KLASEMEN_ALLOW = "MAP_KLASEMEN_ALLOW";

    void onStart() override;
    void onUpdate() override;

    static std::string LocalName(std::string_view lokasi);

private:
    using Ids = OrderedMap<int, int>;
    Routine StartAsync();
    static Text FindText(std::string_view file, size_t longerThan);
    void Record(const std::string& cacheName);
    std::vector<std::string> StoredCacheNames() const;
    void PurgeCache();
    static Text Get_CacheDataFromStreamingAssets(std::string_view file);
    template <class Row>
    static std::optional<std::vector<Row>> Rows(std::string_view datapathVal);
    static void Unlock(Ids& known, const char* key, int id);
    static void Reload(Ids& known, const char* key);
    void ReloadKontribusiTerbaik_AllowUpdateFromServer() { Reload(mapKontribusiTerbaik, TABLE_KONTRIBUSI_TERBAIK); }
    void ReloadKlasemenAllowUpdateFromServer() { Reload(mapKlasemen, TABLE_KLASEMEN_ALLOW); }

    std::map<std::string, std::string, std::less<>> mapStreamingContent;   // names of the shipped files
    OrderedMap<std::string, std::string> mapImageSpriteCache;              // names of cached pictures
    Ids mapKontribusiTerbaik, mapKlasemen;
    bool isLoadingTime = false;   // the start is over: the next frame says so
    Run starting;
};
