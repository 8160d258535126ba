#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/core.hpp"

class Widget;
class Image;
class Popup;
class Progress;

/// The start: which gates it has passed, and what watches over it.
struct AppStart {
    int64_t timeStartIpAddress = 0;   ///< ms; when the start routine began: the country must be known 16 s later
    bool isOnCheckingIpAddress = false;
    float isOnCheckingIpAddressDuration = 0;   ///< s since the last look
    std::string ip_address, country_code;
    int64_t loadingStarted = 0;            ///< ms; playing offline is offered 36 s later
    bool isLoadingDone = false;            ///< all content has loaded
    bool isLoadingOfflineOpened = false;   ///< offered once in a run
    float preLoadingTime = 0;              ///< s without a connection before the home screen was seen
    bool isAlreadyShowPopupRestart = false;
    bool isAlreadyLoadGUI = false;    ///< home screen or rank view has been open
    bool isPlayOffline = false;       ///< the player's choice
    int openingStep = -1;             ///< -1 loading or done, 0 the language is being chosen, 1 it is chosen
    bool openingStepBahasa = false;   ///< the language chooser is to open in the next frame
    bool showHomeFlag = false;        ///< the home screen is to show in the next frame
    bool showFormRankDone = false;
    bool isNicknameAndHashIdReady = false;   ///< the player has a nickname of 3 characters or more
    bool revalidatePhoto = false;            ///< the profile form is to open in the next frame
    bool isReinitTimLogo = false;            ///< small crests are to be taken anew
    float timeToCheckBattery = 0;            ///< s since the last look
    bool EnablePopupBatteryVal = false;
    bool isOnBatteryTest = false;   ///< the value below in place of the battery's
    float isOnBatteryTestVal = 100;
    bool isFrameRateTest = false;   ///< matches run at the rate below, whatever the machine
    int isFrameRateTestValue = 17;
    float progressValuePre = 0;   ///< 0 to 1
    std::string progressMessagePre, progressMessageDetailPre;

    Ref<Object> formInitial, formMenu, canvasMain, gameUtama, game2D, soccer2D;
    Ref<Widget> progressValue, progressValueDetail, applicationVersionText, penandaOnDevelopment;
    Ref<Progress> progressBar;
    Ref<Popup> popupFormOfflineLoading, popupRestartLoading, popupBattery;
    Ref<Object> popupRestartLoadingContentFull, popupRestartLoadingContentBottom;
};

/// The home screen: two tabs and the rank view.
struct AppHome {
    static constexpr int SHOW_HOME_MATCH = 0, SHOW_HOME_CHALLENGE = 1, SHOW_HOME_RANK = 2;
    int subHome = SHOW_HOME_MATCH;
    std::vector<Ref<Popup>> subHomeArr;              ///< panels of the tabs
    std::vector<Ref<Widget>> subHomeArrText;         ///< their captions
    std::vector<Ref<Object>> subHomeArrBackground;   ///< what marks the open one
    Ref<Popup> formHome, formRank, animSubMenu;
    Ref<Object> competitions;                       ///< list of the match tab
    Ref<Object> formRankAktif;                      ///< marks the rank view as open
    Ref<Object> glowMenuUtama, glowMenuChallenge;   ///< light that runs along behind the tabs
    float glowMenuUtama_xOffset_v2 = -220, glowMenu_xOffset_Start_v2 = -220, glowMenu_xOffset_End = 300;
    float glowMenu_Adder = 1, glowMenu_PengaliDelta_v2 = 1, glowMenu_Pengali = 3;
    Ref<Widget> BtnAddVirtualCoinTransform;
    bool BtnAddVirtualCoinsVisible = false, ValidationDoneOnce = false;   ///< measured once a run
    Ref<Widget> popupHome, popupMatch, popupCustomTheme, popupHomeMatch, popupHomeChallenge, popupPilihTimUmum,
        popupPilihTimManager;   ///< smaller where the window is narrow
    Ref<Object> popupInfoCustomTheme, HelpCustomPhoto;
    Ref<Widget> labelFavoriteTeam, labelProfile, labelRewards, labelVirtualCoins, labelDailySuperPoin, labelAddCoins,
        labelMatch, labelChallenge, labelCity, labelWelcome, labelWelcome_UsernameOnly;
    std::vector<Ref<Widget>> labelClaim;
    Ref<Object> btnClaimWelcome, btnClaimDaily, btnClaimChallengeDaily;   ///< shown while their bonus is due
    Ref<Widget> claimWelcomeValue, claimDailyValue, claimChallengeDailyValue;
    bool isReInitTeamDistinct = false;   ///< the next tab that opens takes the competition buttons

    // captions and counters
    Ref<Widget> rankLabelText, rankValueText, trophyLigaTxt, trophyTurnamenTxt;
    int64_t trophyHitungLast = 0;                     ///< ms
    std::vector<Ref<Widget>> levelChallengeInfoArr;   ///< in the order of the ids below
    static constexpr std::array levelChallengeIdArr{1208, 1206, 1203, 1205, 1204, 1207, 1202, 1201, 1209};
    bool iklanBundleMatchAdded = false;
};

/// The ways into competitions and challenges.
struct AppLaunch {
    enum MOMEN_TYPE { MOMEN_DEFAULT = 0, MOMEN_CORNER_KICK = 1 };
    MOMEN_TYPE momenType = MOMEN_DEFAULT;   ///< of the golden moments launched last
    int gameIdOnGameSquare = -1;            ///< the competition that a challenge was opened from
    bool isEarlyOpeningMatch = false;       ///< a competition waits until its favourite team is chosen
    Ref<Popup> formTimChallenge;
    Ref<Widget> formTimChallengeLogoKita, formTimChallengeLogoLawan, formTimChallengeNamaKita,
        formTimChallengeNamaLawan, formTimChallengeTitle;
    Ref<Widget> nextMatchText;                               ///< beside PLAY: what that leads to
    Ref<Object> canvasInGame;                                ///< the interface of matches
    Ref<Object> ChVis_ContentMenu, ChVis_ContentMenu_Mini;   ///< cover the challenges on the first day
    Ref<Widget> ChVis_ContentMenu_Text, ChVis_ContentMenu_Mini_Text;
};

/// What is on in menus and what in matches.
struct AppModes {
    Ref<Object> modelCollection, pemain3D, ChallengeProps, podiumSelebrasi, chatLine;
    Ref<Object> stadiumBasic;   ///< what all stadiums share
    Ref<Object> profileManagerObj, imagePirckerManagerObj, pilihTimManagerObj, pilihTimUmumManagerObj,
        videoCustomManagerObj;                       ///< managers that only menus need
    bool optimizeUnusedObjectOnPlaying_Val = true;   ///< those are on
    bool refreshCameraDone = false;
    static constexpr const char* TABLE_MUST_RELOADING = "TABLE_MUST_RELOADING_";
    std::map<int, int> mapMustReloading;   ///< competitions asked for before they had loaded
};

/// Standing in the leagues, super points and the menu's counters.
struct AppStanding {
    static constexpr const char *TABLE_RANK_LEAGUE = "TABLE_RANK_LEAGUE", *TABLE_POIN_LEAGUE = "TABLE_POIN_LEAGUE",
                                *TABLE_SUPER_POIN = "TABLE_SUPER_POIN_",
                                *TABLE_INTERSTITIAL_STARTUP = "TABLE_IT_STARTUP";
    static constexpr int rankDefault = 9999;   ///< stands for a rank that is not known
    Run readingRank;                           ///< from the boards, for the rank view
    bool IsSuperPoinTodayAvailable = false;
    Ref<Object> BtnSuperPoin, BtnStat_Challenge, BtnStat_Pinalti;
    Ref<Widget> SuperPoinInfoTxt, textCoin, textPotion;
    bool statistikMenu_Challenge = false, isOpenInterstitialOnStartup = true;
};

/// The home favourite team's card, its theme, and backgrounds by the time of day.
struct AppTeamCard {
    Ref<Widget> homeJagoanImage, homeJagoanNama;
    Ref<Object> homeJagoanInfo;   ///< shown while there is no home favourite
    std::vector<Ref<Widget>> themeTitle, themeTitleText;
    std::vector<Ref<Object>> arrThemeImageAktif;   ///< marks in the picker
    static constexpr int kThemeImages = 10;
    int selectedThemeImage = -1;
    Ref<Widget> themeShade;   ///< between a theme image and the team's name
    Ref<Widget> bg, bgTraining, bgBahasa;
};

/// The missions in challenges: Cbm, three before the first match, and Crw, coins for five a day.
struct AppDailyMission {
    static constexpr const char *TABLE_CBM_LIST = "CBM_LIST", *TABLE_CRW_LIST = "CRW_LIST",
                                *CBM_DONE_TODAY = "CBM_DONE_TODAY_", *CBM_BONUS_TODAY = "CBM_BONUS_TODAY_",
                                *CRW_DONE_TODAY = "CRW_DONE_TODAY_", *CRW_BONUS_TODAY = "CRW_BONUS_TODAY_";
    int bonusCbm = 1000;
    static constexpr int CHALLENGE_REWARDS_MIN_NUM = 5;
    std::vector<int> cbmListChallenge, crwListChallenge;
    std::map<int, std::string> cbmMapIdAndLogo, cbmMapIdAndLabel;
    bool isCrwListLoaded = false;
    Ref<Object> popupChallengeBeforeMatch, popupChallengeBeforeMatchProgress, popupChallengeBeforeMatchBonus,
        popupChallengeBeforeMatchCoin;
    std::vector<Ref<Object>> cbmOnGoingPenandaArr, cbmDonePenandaArr;   ///< marks of the three slots: next, played
    std::vector<Ref<Widget>> cbmDoneLogoArr, cbmDoneLabelArr;
    Ref<Object> helperShowHomeChallenge;   ///< points at the tab of challenges
    Ref<Object> posisiCoinOnHome;
    std::vector<Ref<Widget>> arrChallengeItem;
    struct Challenge {
        int id;
        const char* label;
    };
    static constexpr std::array<Challenge, 9> cbmMaster{
        {{1208, "Mini 2D"},
         {1206, "Banana Kick"},
         {1203, "Bicycle Kick"},
         {1205, "Shoot"},
         {1204, "Heading"},
         {1207, "Golden Moments"},
         {1202, "Dedeviv Ireze"},
         {1201, "Volley Kick"},
         {1209, "Goal Keeper"}}};
    bool OnMisiLengkapiCbm = false;
};
