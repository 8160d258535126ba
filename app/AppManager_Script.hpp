#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "app/AppManager_Fields.hpp"
#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class ScoreKontribusi;

/// The shell: start-up behind the progress screen, home screen, the ways into competitions and challenges, and the
/// change between menus and matches.
class AppManager_Script
    : public Component,
      public AppStart,
      public AppHome,
      public AppLaunch,
      public AppModes,
      public AppStanding,
      public AppTeamCard,
      public AppDailyMission {
public:
    static inline Instance<AppManager_Script> instance;
    static inline bool isIpAddressExist = false;   ///< the country is known, or the game has given up asking
    static constexpr const char* AVATAR_THUMB = "avatar50_";   ///< before the name of a built-in avatar: its small copy
    static bool PlaysOffline() { return instance && instance->isPlayOffline; }

    // ---- start-up and what watches over it (AppManager_Start.cpp, AppManager_Script.cpp)
    void UpdatePreProgress(float progress, std::string_view message);
    void UpdatePreProgress(std::string_view message) { progressMessagePre = message; }
    void UpdatePreProgressDetail(std::string_view message) { progressMessageDetailPre = message; }
    void UpdateStartProgress();
    float CekTimServer() const;   ///< share of the competitions that have loaded
    void CheckIsIpAddressExist_Started() { isOnCheckingIpAddress = true; }
    void CheckIsIpAddressExist();
    bool ValidateIpAddress();    ///< false: the country has to be asked for first
    void ValidateVersionApp();   ///< too old: the store page opens
    void Klik_Restart();
    void Klik_Restart_Offline();
    void EnablePopupBattery(bool val);
    void Klik_PopupBattery_Close();

    // ---- home screen (AppManager_Home.cpp)
    void Klik_ShowHome();            ///< in the next frame
    void Klik_ShowHome(int index);   ///< a tab
    void ShowHome();
    void ShowHome_Shortcut(int subHomeVal);
    void ShowHomeAnimate();
    void HideHome();
    void Klik_ShowRank();
    void ShowInNewLanguage();
    void UpdateGlowState();
    void UpdateUI_Localization();
    void ValidateHelpCustomPhoto();
    void EditProfile();
    void Klik_UpdateRank();
    void UpdateShareGame_UI() {}

    // ---- captions and counters there (AppManager_Captions.cpp)
    void ShowRankIfAvailable();
    void UpdateTrophy();
    void UpdateMatchAchievement();
    void UpdateChallengeAchievementLevel();
    void ValidateIklanBundleMatch();

    // ---- ways into competitions and challenges (AppManager_Launchers.cpp)
    void Klik_Play();       ///< on with the competition that was played last
    void ShowNextMatch();   ///< after a match: its competition, where one key starts the next one
    void NameNextMatch();   ///< beside PLAY
    void Klik_Choose_Game(int gameId);
    void SelectMatch(int gameId);
    void _Click_ChallengeVolley(), _Click_Pinalti(), _Click_ChallengeBarvek(), _Click_ChallengeHeading(),
        _Click_ChallengeFreeKick(), _Click_ChallengeBananaKick(), _Click_ChallengeGoldenMoments(),
        _Click_ChallengeGoldenMoments_CornerKick(), _Click_Challenge2DKick(), _Click_ChallengeFreeKickAsKiper();
    void _Click_Challenge2D_Back();
    void ShowFormTimChallenge(), ShowFormTimChallenge_Next(), ShowFormTimChallenge_Switch(),
        ShowFormTimChallenge_Back();
    void LoadAppChallenge();   ///< AppManager_Modes.cpp
    void ApplyPengaturanChallengeLock();
    void Klik_Challenge_Download();
    void FadeOutAllChallenge() {}

    // ---- menus and matches (AppManager_Modes.cpp)
    void LoadAppGame();
    void LoadAppMenu(bool showHomeRank = false);
    void OptimizeUnusedObjectOnPlaying(bool val);
    void DisablePropsOnMenu(), EnablePropsOnGameNormal(), EnablePropsOnChallengeOrPinalti(),
        DisableStadiumPropsOnPlayGame();
    void ShowMenu(), HideMenu(), ShowInit(), HideInit();
    void Klik_CanvasMain_Toggle(bool enable);
    void DisableAllExcept(const std::vector<Ref<Popup>>& panels, int posisi);
    void SaveStateMustReloading(int gameId);
    void GetStateMustReloading();
    void Klik_ClearAll();
    void AdjustLang() {}

    // ---- standing in the leagues and super points (AppManager_Standing.cpp)
    void SaveInfoRankLeague(const ScoreKontribusi& score);
    void SaveInfoPoinLeague(const ScoreKontribusi& score);
    Routine UpdateInfoRankLeague();
    std::optional<std::array<int, 3>> GetInfoRankLeague() const;   ///< team, rank, points
    std::optional<std::array<int, 3>> GetInfoPoinLeague() const;
    void ValidateSuperPoin();
    int SaveSuperPoin(bool win);   ///< what the player gets today, 0 when it was given already
    void RestoreSuperPoinFromRemote(std::string_view data);
    std::string SaveSuperPoinToRemote() const;
    void LoadCoin();
    void MigrasiStyle_KeAssist();
    void ApplyPengaturanStatistik();
    void SetIsOpenInterstitialOnStartup();
    int GetIsOpenInterstitialOnStartup() const;

    // ---- the home favourite's card (AppManager_TeamCard.cpp)
    void LoadTeamJagoanHome();
    void LoadTeamJagoanHome_Custom(PicturePtr sCustom);
    void Klik_ThemeImage_Open(), Klik_ThemeImage_Pilih(int no), Klik_ThemeImage_Apply();
    void SetThemeImage(int no);
    int GetThemeImage() const;
    void ApplyThemeSiangSore();
    void Klik_PlayAudioIntro();

    // ---- missions: three challenges before the first match (AppManager_DailyMission.cpp). Dates are the server's.
    void CbmListGet(), CmbListSave(), CmbListReset();   ///< the reset leaves the list in memory
    void CbmAddChallengeDone(int gameId);
    bool CheckCbmDone();
    std::string CbmGetLastBonusGiven() const;   ///< the date on which it was last found done
    void CbmSetLastBonusGive(std::string_view date);
    std::string CbmGetLastBonus() const;   ///< the date on which it was paid
    void CbmSetTodayBonus(std::string_view date);
    std::string SaveCbmListToServer() const;   ///< for the cloud save
    void RestoreCbmListFromServer(std::string_view data);
    std::string SaveTodayBonusToRemote() const { return CbmGetLastBonusGiven(); }
    void RestoreTodayBonusFromRemote(std::string_view data) { CbmSetLastBonusGive(data); }
    void ChallengeBeforeMatchShow();
    void Klik_PopupChallengeBeforeMatch_Open(), Klik_PopupChallengeBeforeMatch_Close();
    void Klik_PopupChallengeBeforeMatch_Play(int gameId);
    void Update_PopupChallenge_BeforeMatch_GUI();
    void RevalidateCbm();   ///< pays its bonus when that is due: once an install
    Routine ChallengeBeforeMatchBonusShow();

    // ---- missions: coins for five challenges, once a day
    void CrwListGet(), CrwListSave(), CrwListReset();
    void CrwAddChallengeDone(int gameId);
    bool CrwBelumAdaBonusToday() const;   ///< today's coins are still to be claimed
    bool ValidateChallengeRewards() const { return std::ssize(crwListChallenge) >= CHALLENGE_REWARDS_MIN_NUM; }
    std::string CrwGetLastBonus() const, CrwGetLastActive() const;
    void CrwSetTodayBonus(std::string_view date), CrwSetTodayDone(std::string_view date);
    void Klik_ClaimRewardOnChallenge();
    Routine ChallengeRewardsBonusShow();

    void onStart() override;
    void onUpdate() override;
    void onStep() override;

private:
    // Steps of the frame, in its order.
    void PollCountry(float dt_s);
    void OfferOfflineStart();
    void WelcomePlayer();
    void OfferRestart(float dt_s);
    void WatchBattery(float dt_s);
    void ReinitTimLogo();

    void SetMenuPace(), SetMatchPace();
    Routine StartAsync();
    Routine GetIpAddress();
    void TakeCountry(const std::string& whoAsks);
    Routine ValidateHomeSize();
    Routine ValidatePhoto();
    Routine UpdateMatchAchievement_Async();
    Routine LoadJagoanHomeAndTheme_Async();
    Routine RevalidateCbm_Async();
    Routine CheckButtonClaim_Async();
    void PopulateTeams();
    void ApplySettings();
    void StartChallenge(int gameId);
    void ShowCard(PicturePtr band, Colour title, Colour letters);

    Run starting, askingCountry, showingAchievements, fillingCard, checkingPhoto;
};
