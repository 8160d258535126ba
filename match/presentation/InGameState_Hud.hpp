#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core.hpp"

class Image;
class PemainPowerItem_Script;
class Popup;
class Progress;
class Text;

/// Fields of the match controller: the panels that lie over the pitch, and the three bars that fold away.
struct MatchHud {
    Ref<Object> BtnHideAll, BtnShowAll;   ///< fold and unfold all three bars; one of the two is seen
    Ref<Object> btnShowToolbar, btnHideToolbar, contentToolbar;
    Ref<Object> popupInfoFireballEnable;   ///< comes with the toolbar
    Ref<Object> btnShowCameraMode, btnHideCameraMode, contentCameraMode;
    Ref<Object> btnShowLegenda, btnHideLegenda, contentLegenda;   ///< the minimap

    Ref<Object> popupGameControl1, popupGameControl2, popupGameControl3, popupGameControl4,
        popupGameControl5;   ///< one for each layout of the controls

    Ref<Object> popupScoreThin;   ///< the score bar
    Ref<Object> popupToolbar;     ///< all buttons in the upper corner
};

/// Fields of the match controller: the emblem that zooms in, and the line of text for short notices.
struct MatchSplash {
    Ref<Object> popupSplashInGame;
    Ref<Object> splashUtama, splashFireball;   ///< the emblem; the burning ball that sweeps in
    bool splashInGameOn = false;               ///< asked for, not yet begun
    bool splashInGameOnDone = false;           ///< the one last asked for is over
    int64_t splashInGameLatest = -6000;        ///< ms since the start, at the last request that counted
    int splashCounter = 0;                     ///< requests that counted: every second one is shown
    int splashLogoCounter = 0;                 ///< how often it has been seen: it holds shorter each time
    float zoomStarted = 0.1f;                  ///< first size of the emblem
    float splashSpeedInc = 0.001f, splashFireballSpeedInc = 5;   ///< how both gain speed with each step
    Run splashAnimation;

    Ref<Object> popupSplashMessage;
    Ref<Text> popupSplashMessageText;
};

/// Fields of the match controller: the big scoreboard with both line-ups, and the banner about one man's form.
struct MatchScoreboards {
    Ref<Popup> popupScoreBig;
    Ref<Text> scoreBig_AliasKita, scoreBig_AliasLawan, scoreBig_ScoreKita, scoreBig_ScoreLawan, scoreBig_Time,
        scoreBig_Stadion;
    Ref<Text> scoreBig_Power;                              ///< of the whole squad, on the way to its refill
    Ref<Text> formasiLabelKitaTxt, formasiLabelLawanTxt;   ///< both attack shapes
    std::vector<Ref<PemainPowerItem_Script>> scbPemainKitaArr, scbPemainLawanArr;   ///< eleven rows, the keeper first
    std::vector<std::string> powerLevelSprite;                                      ///< a drawing for each power level
    bool isOnPrepareKickOffCamera = false;   ///< asks the camera for its shot before a kick-off

    Ref<Object> popupPerformanceActivePlayer;   ///< over the user's man on the ball
    Ref<Image> popupPerformanceBannerActivePlayerImage;
    Ref<Text> popupPerformanceBannerActivePlayerText;
    bool popupPerformanceActivePlayerState = false;   ///< it is shown
    Ref<Object> activePlayerShown;                    ///< whom it follows
    int activePlayerLevelShown = -1;
    std::vector<std::string> popupPerformanceEditorSpriteArr;   ///< a drawing for each level of form
};

/// Fields of the match controller: the card that introduces a match, and small popups around its start.
struct MatchOpeningCard {
    Ref<Object> popupInitial;   ///< what the match screen shows before the card
    Ref<Object> popupOpening;   ///< the card
    Ref<Image> opening_TimKitaLogo, opening_TimLawanLogo;
    Ref<Text> opening_TimKitaText, opening_TimLawanText;
    Ref<Text> opening_BabakText, opening_JudulText, opening_StadionText;   ///< stage, competition, stadium
    Ref<Object> popupStartOptions;
    Ref<Text> textGameCoinCost, textGameCoinTotal;
    Ref<Object> popupChatAvatar;
};

/// Fields of the match controller: the teams walk in, shake hands and go to their places.
struct MatchCeremony {
    static constexpr int OPENING_CEREMONY_STEP_WALKING = 1, OPENING_CEREMONY_STEP_SHAKEHAND = 2,
                         OPENING_CEREMONY_STEP_GO_ORIGIN = 3;
    int openingCeremonyStep = 0;                  ///< -1 once a ceremony is over
    float timeToUpdateOpeningCeremonyStart = 0;   ///< s in this step
    bool openingCeremonyInit = true;              ///< the long opening has yet to line the teams up
    Ref<Object> openingCeremonyPosisiWalkingParentKita, openingCeremonyPosisiWalkingParentLawan;   ///< ten marks each
    float speedWalking = 1.8f;   ///< m/s of the walk-in
    Ref<Object> popupSkipOpening;
    bool runParticleAwal = false;   ///< the long flight has come down to the teams
};
