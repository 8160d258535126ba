#pragma once
#include "core/GameCatalogue.hpp"
#include "core/GlobalClass_Attic.hpp"

/// The game's store with a name for each value that several parts of the game share, and the player's wallet.
class GlobalClass : public StoreAttic, public GameCatalogue, public TournamentCampaign {
public:
    static inline Instance<GlobalClass> instance;
    static GlobalClass& getInstanceStatic() { return *instance; }
    GlobalClass& getInstance() { return *instance; }

    enum MODE_TYPE { MODE_DEVELOPMENT = 0, MODE_PRODUCTION = 1 };
    static inline MODE_TYPE MODE_APP = MODE_PRODUCTION;
    static inline int MINIMUM_DURASI_RELOAD = 20;   ///< minutes before the same board is fetched again

    void onWake() override;

    // ---- device
    static int GetTargetFrameRate();   ///< in matches, by the machine's memory
    static int GetTargetFrameRate_Menu();
    static constexpr const char *AUDIO_VOLUME_MENU = "AUDIO_VOLUME_MENU", *AUDIO_VOLUME_GAME = "AUDIO_VOLUME_GAME";
    static void SetMenuVolume(float val);   ///< 0 to 1; preferences of the device, not part of the store
    static float GetMenuVolume();
    static void SetGameVolume(float val);
    static float GetGameVolume();

    // ---- this install and its device
    static constexpr const char* HASH_APLIKASI = "HASH_APLIKASI_";   ///< names the player in all backend records
    std::string getHashAplikasi();                                   ///< made at the first call
    void setHashAplikasi(MaybeText value) { saveData(HASH_APLIKASI, value); }
    static constexpr const char* USER_BARU = "USER_BARU_";
    bool isUserBaru();                                   ///< true once in the life of an install
    std::string getGameIdentifier() const;               ///< this game's node below the player's cloud save
    static std::string getRandomId(int num);             ///< letters and digits
    static std::string getRandomIdNext(int num);         ///< the same with more digits
    static constexpr const char* COUNTRY = "COUNTRY_";   ///< two letters, upper case; empty until known
    std::string getCountry() const { return getData(COUNTRY, ""); }
    void setCountry(MaybeText value) { saveData(COUNTRY, value); }
    static constexpr const char* CITY = "CITY_";
    std::string getCity() const { return getData(CITY, ""); }
    void setCity(MaybeText value) { saveData(CITY, value); }
    static constexpr const char* IP_ADDRESS = "IP_ADDRESS_";
    std::string getIpAddress() const { return getData(IP_ADDRESS, ""); }
    void setIpAddress(MaybeText value) { saveData(IP_ADDRESS, value); }
    static constexpr const char* USER_AGENT = "USER_AGENT_";
    std::string getUserAgent() const { return getData(USER_AGENT, ""); }
    void setUserAgent(MaybeText value) { saveData(USER_AGENT, value); }
    static constexpr const char* TOKEN = "TOKEN_";   ///< for push messages
    std::string getTokenFcm() const { return getData(TOKEN, ""); }
    void setTokenFcm(MaybeText value) { saveData(TOKEN, value); }
    static constexpr const char* TANGGAL = "TANGGAL_";   ///< of the account record
    std::string getTanggal() const { return getData(TANGGAL, ""); }
    void setTanggal(MaybeText value) { saveData(TANGGAL, value); }
    static constexpr const char* TIMESTAMP = "TIMESTAMP_";   ///< of the account record
    std::string getTimestamp() const { return getData(TIMESTAMP, ""); }
    void setTimestamp(MaybeText value) { saveData(TIMESTAMP, value); }
    static constexpr const char* MUST_RETRY_SAVE_TO_SERVER = "MUST_RETRY_SAVE_TO_SERVER";
    int getMustRetrySaveToServer() const { return getDataInt(MUST_RETRY_SAVE_TO_SERVER, 0); }
    void setMustRetrySaveToServer(int value) { saveDataInt(MUST_RETRY_SAVE_TO_SERVER, value); }
    // What it can be: the profile lies on the server, or is still to be sent.
    static constexpr int MUST_RETRY_DONE_KELAR = 0, MUST_RETRY_KEEP_TRYING = 1;

    // ---- profile
    static constexpr const char* PROFILE_NICKNAME = "PROFILE_NICKNAME_";   ///< unique
    std::optional<std::string> getProfileNickname() const { return getData(PROFILE_NICKNAME); }
    void setProfileNickname(MaybeText value) { saveData(PROFILE_NICKNAME, WithoutDots(value)); }
    static constexpr const char* PROFILE_ASAL = "PROFILE_ASAL_";   ///< home town
    std::optional<std::string> getProfileAsal() const { return getData(PROFILE_ASAL); }
    void setProfileAsal(MaybeText value) { saveData(PROFILE_ASAL, WithoutDots(value)); }
    static constexpr const char* PROFILE_EMAIL = "PROFILE_EMAIL_";   ///< of the cloud save, once signed in
    std::optional<std::string> getProfileEmail() const { return getData(PROFILE_EMAIL); }
    void setProfileEmail(MaybeText value) { saveData(PROFILE_EMAIL, value); }
    static constexpr const char* PROFILE_NAME = "PROFILE_NAME_";
    std::optional<std::string> getProfileName() const { return getData(PROFILE_NAME); }
    void setProfileName(MaybeText value) { saveData(PROFILE_NAME, value); }
    static constexpr const char* PROFILE_AVATAR = "PROFILE_AVATAR_";
    std::optional<std::string> getProfileAvatar() const { return getData(PROFILE_AVATAR); }
    void setProfileAvatar(MaybeText value) { saveData(PROFILE_AVATAR, value); }
    static constexpr const char* PROFILE_FOTO = "PROFILE_FOTO_";
    std::optional<std::string> getProfileFoto() const { return getData(PROFILE_FOTO); }
    void setProfileFoto(MaybeText value) { saveData(PROFILE_FOTO, value); }
    static constexpr const char* PROFILE_GENDER = "PROFILE_GENDER_";   ///< -1: not chosen
    int getProfileGender() const { return getDataInt(PROFILE_GENDER, -1); }
    void setProfileGender(int value) { saveDataInt(PROFILE_GENDER, value); }
    static constexpr const char* RANK = "RANK_";
    int getRank(int def) const { return getDataInt(RANK, def); }
    void setRank(int value) { saveDataInt(RANK, value); }
    static constexpr const char* INSTAGRAM = "INSTAGRAM_";
    int getInstagram(int def) const { return getDataInt(INSTAGRAM, def); }
    void setInstagram(int value) { saveDataInt(INSTAGRAM, value); }
    static constexpr const char* SHARE_TO_FACEBOOK_KEY = "SHARE_TO_FACEBOOK_KEY";   ///< its bonus is taken
    int getShareToFacebookStatus(int def) const { return getDataInt(SHARE_TO_FACEBOOK_KEY, def); }
    void setShareToFacebookStatus(int value) { saveDataInt(SHARE_TO_FACEBOOK_KEY, value); }
    static constexpr const char* CUSTOM_THEME_OPENED_KEY = "CUSTOM_THEME_OPENED_KEY";
    int getCustomThemeOpenedStatus(int def) const { return getDataInt(CUSTOM_THEME_OPENED_KEY, def); }
    void setCustomThemeOpenedStatus(int value) { saveDataInt(CUSTOM_THEME_OPENED_KEY, value); }
    static constexpr const char* CUSTOM_THEME_ENABLE_BG = "CUSTOM_THEME_ENABLE_BG";
    int getCustomThemeEnableBg(int def) const { return getDataInt(CUSTOM_THEME_ENABLE_BG, def); }
    void setCustomThemeEnableBg(int value) { saveDataInt(CUSTOM_THEME_ENABLE_BG, value); }
    static constexpr const char* CUSTOM_THEME_ENABLE_FRAME = "CUSTOM_THEME_ENABLE_FRAME";
    int getCustomThemeEnableFrame(int def) const { return getDataInt(CUSTOM_THEME_ENABLE_FRAME, def); }
    void setCustomThemeEnableFrame(int value) { saveDataInt(CUSTOM_THEME_ENABLE_FRAME, value); }
    static constexpr const char* CUSTOM_THEME_ENABLE_LOGO = "CUSTOM_THEME_ENABLE_LOGO";
    int getCustomThemeEnableLogo(int def) const { return getDataInt(CUSTOM_THEME_ENABLE_LOGO, def); }
    void setCustomThemeEnableLogo(int value) { saveDataInt(CUSTOM_THEME_ENABLE_LOGO, value); }

    // ---- match options: each an index into its labels (GameCatalogue)
    static constexpr const char* TOLVASH_PREMIUM = "TOLVASH_PREMIUM_";
    int getSettingTolvashPremium(int def) const { return getDataInt(TOLVASH_PREMIUM, def); }
    void setSettingTolvashPremium(int value) { saveDataInt(TOLVASH_PREMIUM, value); }
    static constexpr const char* REPLAY_ONOFF = "REPLAY_ONOFF_";
    void setSettingReplayOnOff(int value) { saveDataInt(REPLAY_ONOFF, value); }
    static constexpr const char* AUDIO_ONOFF = "AUDIO_ONOFF_";
    int getSettingAudioOnOff(int def) const { return getDataInt(AUDIO_ONOFF, def); }
    void setSettingAudioOnOff(int value) { saveDataInt(AUDIO_ONOFF, value); }
    static constexpr const char* SLOW_MOTION_ON_GOAL_ONOFF = "SLOW_MOTION_ON_GOAL_ONOFF_";
    int getSettingSlowMotionOnGoalOnOff(int def) const { return getDataInt(SLOW_MOTION_ON_GOAL_ONOFF, def); }
    void setSettingSlowMotionOnGoalOnOff(int value) { saveDataInt(SLOW_MOTION_ON_GOAL_ONOFF, value); }
    static constexpr const char* GEMURUH = "GEMURUH_";   ///< sound of the crowd
    int getSettingGemuruh(int def) const { return getDataInt(GEMURUH, def); }
    static constexpr const char* AUDIO_THEME = "AUDIO_THEME_";
    int getSettingAudioTheme(int def) const { return getDataInt(AUDIO_THEME, def); }
    void setSettingAudioTheme(int value) { saveDataInt(AUDIO_THEME, value); }
    static constexpr const char* NUANSA = "NUANSA_";   ///< light
    void setSettingNuansa(int value) { saveDataInt(NUANSA, value); }
    static constexpr const char* EFEKGAWANG = "EFEKGAWANG_";
    int getSettingEfekGawang(int def) const { return getDataInt(EFEKGAWANG, def); }
    void setSettingEfekGawang(int value) { saveDataInt(EFEKGAWANG, value); }
    static constexpr const char *EKSPRESI_GOL = "EKSPRESI_GOL_", *EKSPRESI_KEGOLAN = "EKSPRESI_KEGOLAN_";
    static constexpr const char* GAMEPAD = "GAMEPAD_";
    void setSettingGamepad(int value) { saveDataInt(GAMEPAD, value); }
    static constexpr const char* GAME_DIFFICULTY = "GAME_DIFFICULTY_";
    int getGameDifficulty(int def) const { return getDataInt(GAME_DIFFICULTY, def); }
    static constexpr const char* GAME_DURASI = "GAME_DURASI_";
    int getGameDurasi(int def) const { return getDataInt(GAME_DURASI, def); }
    void setGameDurasi(int value) { saveDataInt(GAME_DURASI, value); }
    static constexpr const char* FORMASI_SERANGAN = "FORMASI_SERANGAN_";
    int getGameFormasiSerangan(int def) const { return getDataInt(FORMASI_SERANGAN, def); }
    static constexpr const char* FORMASI_BERTAHAN = "FORMASI_BERTAHAN_";
    int getGameFormasiBertahan(int def) const { return getDataInt(FORMASI_BERTAHAN, def); }
    static constexpr const char* LAPANGAN = "LAPANGAN_";
    int getSettingLapangan(int def) const { return getDataInt(LAPANGAN, def); }
    void setSettingLapangan(int value) { saveDataInt(LAPANGAN, value); }
    static constexpr const char* STADIUM = "STADIUM_";
    void setSettingStadium(int value) { saveDataInt(STADIUM, value); }
    static constexpr const char* TOLVASH_GLEDEK = "TOLVASH_GLEDEK_";   ///< power shot
    static constexpr const char *TOLVASH_POWER = "TOLVASH_POWER_", *TOLVASH_AKURASI = "TOLVASH_AKURASI_";   ///< + level
    int getTolvashPower(int level) const { return getDataInt(text(TOLVASH_POWER, level), 0); }
    int getTolvashAkurasi(int level) const { return getDataInt(text(TOLVASH_AKURASI, level), 0); }

    // ---- competitions
    static constexpr const char* TEAM_JAGOAN = "TEAM_JAGOAN_";   ///< + game id: the favourite team there
    /// -1 when that team is not among the loaded ones.
    int getTimJagoan(int gameId, int def);
    void setTimJagoan(int gameId, int team) { saveDataInt(text(TEAM_JAGOAN, gameId), team); }
    static constexpr const char* MATCH_SCHEDULE = "MATCH_SCHEDULE_";   ///< + game id, "_" and favourite team
    std::string getMatchSchedule(int gameId, int jagoan, std::string_view def) const {
        return getData(text(MATCH_SCHEDULE, gameId, "_", jagoan), def);
    }
    void setMatchSchedule(int gameId, int jagoan, MaybeText data) {
        saveData(text(MATCH_SCHEDULE, gameId, "_", jagoan), data);
    }

    // ---- campaign, news and boards
    static constexpr const char* CURRENT_LEVEL = "CURRENT_LEVEL_";   ///< 0 to 5, of the built-in tournament
    int getCurrentLevel() const { return getDataInt(CURRENT_LEVEL, 0); }
    void setCurrentLevel(int value) { saveDataInt(CURRENT_LEVEL, value); }
    static constexpr const char* SPEECH = "SPEECH_";
    std::optional<std::string> getSpeech() const { return getData(SPEECH); }
    void setSpeech(MaybeText value) { saveData(SPEECH, value); }
    static constexpr const char* SPEECH_JUDUL = "SPEECH_JUDUL_";
    std::optional<std::string> getSpeechJudul() const { return getData(SPEECH_JUDUL); }
    static constexpr const char* TICKER = "TICKER_";
    std::optional<std::string> getTicker() const { return getData(TICKER); }
    static constexpr const char* SPONSOR_UPDATE_TIME = "SPONSOR_UPDATE_TIME_";
    std::optional<std::string> getSponsorUpdateTime() const { return getData(SPONSOR_UPDATE_TIME); }
    void setSponsorUpdateTime(MaybeText value) { saveData(SPONSOR_UPDATE_TIME, value); }
    static constexpr const char* CURRENT_LEVEL_STATUS = "CURRENT_LEVEL_STATUS_";   ///< + level
    void setCurrentLevelStatus(int level, int status) { saveDataInt(text(CURRENT_LEVEL_STATUS, level), status); }
    static constexpr const char* GAME_STORY = "GAME_STORY_";                   ///< + level: a headline
    static constexpr const char* GAME_STORY_CONTENT = "GAME_STORY_CONTENT_";   ///< + level: its story
    static constexpr const char* CUSTOMBANNER_FILE = "CUSTOMBANNER_FILE_";     ///< the player's own board
    std::string getCustomBannerFile(std::string_view def) const { return getData(CUSTOMBANNER_FILE, def); }
    void setCustomBannerFile(MaybeText value) { saveData(CUSTOMBANNER_FILE, value); }
    static constexpr const char* CUSTOMBANNER_ISI = "CUSTOMBANNER_ISI_";
    std::string getCustomBannerIsi(std::string_view def) const { return getData(CUSTOMBANNER_ISI, def); }
    void setCustomBannerIsi(MaybeText value) { saveData(CUSTOMBANNER_ISI, value); }
    static constexpr const char* COUNTER_JUDUL = "COUNTER_JUDUL_";   ///< the next headline of news
    static int getCounterJudul(int def) { return instance->getDataInt(COUNTER_JUDUL, def); }
    static void setCounterJudul(int counter) { instance->saveDataInt(COUNTER_JUDUL, counter); }
    static constexpr const char* SPEECH_UNLOCKED = "SPEECH_UNLOCKED_";
    static void setSpeechUnlocked(int counter) { instance->saveDataInt(SPEECH_UNLOCKED, counter); }
    static constexpr const char* URUTAN_BANNER = "URUTAN_BANNER_";   ///< the next of our own adverts

    // ---- first uses and consents
    static constexpr const char* TEAM_JAGOAN_HOME = "TEAM_JAGOAN_HOME_";   ///< the favourite of the home screen
    int getTimJagoanHome(int def) const { return getDataInt(TEAM_JAGOAN_HOME, def); }
    void setTimJagoanHome(int value) { saveDataInt(TEAM_JAGOAN_HOME, value); }
    static constexpr const char* CHALLENGE_LOCK = "CHALLENGE_LOCK_";
    int getChallengeLock(int def) const { return getDataInt(CHALLENGE_LOCK, def); }
    void setChallengeLock(int value) { saveDataInt(CHALLENGE_LOCK, value); }
    static constexpr const char* OPEN_HELP_MENU = "OPEN_HELP_MENU_";
    void setOpenHelpMenu(int value) { saveDataInt(OPEN_HELP_MENU, value); }
    static constexpr const char* OPEN_GAME_MENU = "OPEN_GAME_MENU_";
    void setOpenGameMenu(int value) { saveDataInt(OPEN_GAME_MENU, value); }
    static constexpr const char* GDPR_AGREE = "GDPR_AGREE_";
    int getGdprAgree(int def) const { return getDataInt(GDPR_AGREE, def); }
    void setGdprAgree(int value) { saveDataInt(GDPR_AGREE, value); }
    static constexpr const char* GDPR_AGE = "GDPR_AGE_";
    int getGdprAge(int def) const { return getDataInt(GDPR_AGE, def); }
    void setGdprAge(int value) { saveDataInt(GDPR_AGE, value); }
    static constexpr const char* GDPR_CONSENT = "GDPR_CONSENT_";
    int getGdprConsent(int def) const { return getDataInt(GDPR_CONSENT, def); }
    void setGdprConsent(int value) { saveDataInt(GDPR_CONSENT, value); }
    static constexpr const char* OPEN_START_GAME = "OPEN_START_GAME_";
    int getOpenStartGame(int def) const { return getDataInt(OPEN_START_GAME, def); }
    void setOpenStartGame(int add) { saveDataInt(OPEN_START_GAME, getOpenStartGame(0) + add); }   ///< adds to the count

    // ---- under keys of other parts of the game
    static constexpr const char* SETTINGAN = "SETTINGAN_";   ///< copies of the server's settings
    std::string getSettingan(std::string_view key, std::string_view def) const {
        return getData(text(SETTINGAN, key), def);
    }
    std::optional<std::string> getSettingan(std::string_view key) const { return getData(text(SETTINGAN, key)); }
    void setSettingan(std::string_view key, MaybeText isi) { saveData(text(SETTINGAN, key), isi); }
    static constexpr const char* CACHE_DB_VERSION = "CACHE_DB_VERSION_";   ///< of cached records
    int getCacheDbVersion(std::string_view key, int def) const { return getDataInt(text(CACHE_DB_VERSION, key), def); }
    void setCacheDbVersion(std::string_view key, int gp) { saveDataInt(text(CACHE_DB_VERSION, key), gp); }
    static constexpr const char* PEMBELIAN = "PEMBELIAN_";   ///< what coins have bought
    std::string getPembelian(std::string_view key, std::string_view def) const {
        return getData(text(PEMBELIAN, key), def);
    }
    void setPembelian(std::string_view key, MaybeText gp) { saveData(text(PEMBELIAN, key), gp); }

private:
    static std::optional<std::string> WithoutDots(MaybeText name);
};

inline GlobalClass& store() { return *GlobalClass::instance; }
