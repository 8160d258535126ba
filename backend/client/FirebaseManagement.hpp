#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "backend/server/backend.hpp"
#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class ClassChallengeBarvekResult;
struct DeviceAccount;

/// Names of the tables in the backend. Development builds have tables of their own, which begin with "test_".
struct BackendTables {
    static inline std::string DB_PRE;
    std::string TABLE_AKUN, TABLE_USERNAME, TABLE_EMAIL, TABLE_SOCCER_KLASEMEN, TABLE_SOCCER_DAILY_TERBAIK,
        TABLE_SOCCER_DAILY_TERBARU, TABLE_SOCCER_DAILY_TERAKTIF, TABLE_SOCCER_DUEL_FAVORIT, TABLE_SOCCER_KONTRIBUSI,
        TABLE_SOCCER_KONTRIBUSI_TERBAIK, TABLE_SOCCER_CHALLENGE_BEST_LEVEL, TABLE_SOCCER_SANG_JUARA, TABLE_GAME_SESSION,
        TABLE_GAME_SESSION_RUNTIME, TABLE_SOCCER_RUNTIME, TABLE_SOCCER_TRIGGER, TABLE_SOCCER_BUNDLE_PAKET,
        TABLE_SOCCER_BUNDLE_MATCH, TABLE_SOCCER_BUNDLE_TEAM, TABLE_SOCCER_BUNDLE_METADATA, TABLE_SOCCER_BONUS,
        TABLE_SOCCER_SETTING, TABLE_SOCCER_CHAT, TABLE_SOCCER_CHAT_V2, TABLE_SOCCER_CHAT_TEMP, TABLE_SOCCER_PROMO,
        TABLE_SOCCER_BANNER_FIELD, TABLE_SOCCER_REWARD_DAILY, TABLE_SOCCER_CHALLENGE_LOCK, TABLE_SOCCER_SARAN,
        TABLE_SOCCER_QUOTE, TABLE_SOCCER_STATISTIK, TABLE_SOCCER_CLASICO_RAW;
    // the same in all builds
    std::string TABLE_SOCCER_CLASICO, TABLE_SOCCER_CHALLENGE_TOP_RAW, TABLE_SOCCER_CHALLENGE_TOP;

    BackendTables() { InitTableName(); }
    void InitTableName();
};

/// The game's client of the hosted backend: readiness, settings, adverts, raw records, files, sign-in, push messages.
/// Other parts read and write with `backend` (backend/server/backend.hpp) below the places that are bound here.
class FirebaseManagement : public Component, public BackendTables {
public:
    static inline Instance<FirebaseManagement> instance;

    // ---- readiness (FirebaseManagement.cpp). Playing offline, the first two are true whatever the connection does.
    bool firebaseReady = false, isConnected = false;
    /// Both are set, or have been. What needs the backend only for the game's start asks this: the line may drop again.
    bool HasBeenConnected() const { return wasConnected || (firebaseReady && isConnected); }
    bool wasConnected = false;
    // What the managers wait for before they begin. Each also wants the store to be loaded.
    static bool IsReady();         ///< `firebaseReady`
    static bool IsOnLine();        ///< and `isConnected`
    static bool HasBeenOnLine();   ///< `HasBeenConnected`
    bool isConnectedReal = false;
    /// Places in the backend; none before it is set up.
    std::optional<Path> mDatabaseRef, mDatabaseRefAkun, mDatabaseRefUsername, mDatabaseRefSetting, mDatabaseRefIklan,
        mDatabaseRefGameLain;
    Backend* storage = nullptr;   ///< where the cloud files lie
    enum class DependencyStatus { UnavailableOther, Available };
    DependencyStatus dependencyStatus = DependencyStatus::UnavailableOther;
    bool couldNotOpen = false;

    void InitFirebase();
    bool CouldNotOpen() const { return couldNotOpen; }
    void TryAgain();   ///< when the backend could not be opened
    void InitFirebaseAkunAndSoccer();
    void ValidateConnection();
    void HandleValueChangedKoneksi(const News& event);
    Routine SaveAllFirebaseOnStart();
    void SaveAllToDBLater();
    static inline bool isSaveAllDoneOnce = false;

    // ---- what the server says (FirebaseManagement_Readers.cpp)
    void InitFirebaseSetting();
    void HandleValueChangedSettingan(const News& child, bool isAdd);
    void InitFirebaseIklan();
    void HandleValueChangedIklan(const News& child, bool isAdd);
    void HandleValueChangedIklanRemove(const News& child);
    void InitFirebaseGameLain();

    // ---- raw records (FirebaseManagement_Records.cpp): sent and forgotten
    enum class Occasion {
        Match,
        SeasonsEnd,   ///< no new match: the last week is told again, with the final rank
    };
    void SendSoccerScore(std::string_view hashidCustom, int test_soccer_game_id, int test_soccer_jagoan, int tim_kita,
                         int tim_lawan, int score_kita, int score_lawan, int score, int level, int level_max,
                         int super_poin, int rank, Occasion occasion = Occasion::Match);
    void SendSoccerScore_ClasicoFavorit(int test_soccer_game_id, int tim_kita, int tim_lawan, int score_kita,
                                        int score_lawan);
    void SendVantrel_TopGlobal(int game_id, int tim_kita, int tim_lawan, int score_kita, int score_lawan, int level);
    void SendStatistik(int jagoan, std::string_view jagoan_str);
    void SendStatistikNew();
    void SendSaran(std::string_view pesan, int star);
    /// Its answer tells whether the message has arrived.
    Request<void> SendChat(std::string_view channelId, std::string_view nama, std::string_view asal,
                           std::string_view pesan);
    void SendChallengeBarvek(const ClassChallengeBarvekResult& challengeBarvekResult);
    void SendChallengeBarvekSuper(const ClassChallengeBarvekResult& challengeBarvekResult);
    void SendNewScore(std::string_view hashid, int tim_kita, int tim_lawan, int score_kita, int score_lawan, int nilai,
                      int level, int tipe, std::string_view subtipe);
    void RegisterOrUpdateAkun();
    void SendIPIdentity(std::string_view info, std::string_view user_agent);
    void UpdateProfileIdentity();

    // ---- cloud files (FirebaseManagement_Files.cpp)
    static constexpr int64_t maxAllowedSize = 1048576;           ///< bytes of a picture
    static inline std::map<std::string, PicturePtr> mapGambar;   ///< pictures of our other games, by their address
    void UploadFile(std::string path, std::string_view filename, std::string data, std::string_view filetype = {});
    void DeleteFile(std::string_view folder, std::string_view namaFile);
    Routine DownloadFromFirebaseStorage(std::string firebaseStorageLocation);

    /// "a/b.png" of "gs://quarrix/a/b.png", and of a download address:
    /// "https://host/v0/b/quarrix/o/a%2Fb.png?alt=media".
    static std::string LocationAt(std::string_view address);

    // ---- sign-in (FirebaseManagement_SignIn.cpp): once a run, in the background
    void InitFirebaseAuthentication();
    void SignInWithPlayGames();
    void SignInWithGmail();
    bool emailLocalAlreadyExist = false;   ///< the profile had this e-mail before: the cloud must not replace it

    // ---- push messages, analytics, remote configuration (FirebaseManagement_Services.cpp)
    void InitFirebaseCloudMessagingNotification();
    virtual void OnMessageReceived(const News& event);
    virtual void OnTokenReceived(const std::string& token);
    static void LogEvent(std::string_view namaEvent);
    static void LogEventWithValue(std::string_view namaEvent, std::string_view param, int value);
    void LogEventName(std::string_view namaEvent) { LogEvent(namaEvent); }
    static inline const std::string CONFIG_KONTRIBUSI_TERBAIK_MAX_SHOW = "qzv_kontribusi_terbaik_max_show";
    int GetRemoteInt(std::string_view key, int def) const;
    double GetRemoteDouble(std::string_view key, double def) const;
    bool GetRemoteBoolean(std::string_view key, bool def) const;
    std::string GetRemoteString(std::string_view key, std::string_view def) const;
    int64_t GetRemoteLong(std::string_view key, int64_t def) const;
    void InitFirebaseRemoteConfig();
    Run FetchDataAsync();

    // ---- probes for developers (tools/admin/FirebaseManagement_Probes.cpp)
    Routine DownloadFromFirebaseStorageTest();
    void GetFileAsFile(std::string_view folder, std::string_view namaFile);
    void GetFileAsBytes(std::string_view folder, std::string_view namaFile);
    void UploadFilePrev(std::string_view folder, std::string_view namaFile, std::string data);
    void RetrieveDataKlasemen();
    Routine RetrieveDataKontribusi(bool liga2);   ///< sums up a season's supporters, and has the table saved
    void Test_SendVantrel_TopGlobal(std::string_view nama, std::string_view asal, std::string_view avatar,
                                    bool useAvatar, std::string_view hashid, int game_id, int tim_kita, int tim_lawan,
                                    int score_kita, int score_lawan, int level);
    void SendSampleKontribusi();
    std::string MyStorageBucket = STORAGE_INSTANCE + "/", MyStorageBucketTest = MyStorageBucket;
    std::string fileContents;              ///< of the last download test
    bool isRetrieveDataKlasemen = false;   ///< its answer is awaited

    // ---- as on the scene object
    bool ENABLE_LISTENER_SETTING = true;          ///< shop prices and match bonuses follow the settings just read
    bool ENABLE_SETTINGAN_OFFLINE_AWAL = false;   ///< the very first start takes its settings from the shipped file
    std::string webClientId;                      ///< of the backend's project, for accounts of the second kind

    static constexpr int SOCCER_TIPE_LIGA = 0, SOCCER_TIPE_TURNAMEN = 1, SOCCER_TIPE_CHALLENGE = 2,
                         SOCCER_TIPE_CLASICO = 3, SOCCER_TIPE_PERSAHABATAN = 4;
    static inline std::string STORAGE_INSTANCE = "gs://quarrix";   ///< addresses of cloud files begin with it
    static inline std::string DATABASE_INSTANCE;                   ///< empty: the backend that comes with the game

    void onWake() override;
    void onStart() override;
    void onUpdate() override;

private:
    Routine StartAsync();
    Routine CheckDependencies();
    Run opening;
    Routine ReadSettings();
    Routine ReadAdverts();
    Routine ReadOtherGames();
    bool UseShippedSettings();
    Routine AskPlayGames();
    Routine AskGmail();
    void OnAuthenticationFinished(const Answer<DeviceAccount>& account);
    void KeepAccount(const std::string& mail, const std::string& name);
    Routine ReadRemoteConfig();
    void FetchComplete(const Answer<Value>& fetched);

    void Send(std::map<Path, Value> records);
    Routine Report(Request<void> transfer, std::string success);
    Routine KeepProbedFile(std::string location, std::string file);
    Routine DropProbedFile(std::string location);
    Routine ReadRecentWinners();
    void UpdateFields(const Path& record, const Value::Map& fields);

    // one-shot marks: set by what comes from outside, carried out by the next update
    bool isSignPlayGamesGagal = false;
    bool isAddListenerSetting = false;
    bool isSaveProfileEmailInfo = false;
    Value::Map remoteConfig;   // activated values
};
