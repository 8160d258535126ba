#pragma once
#include <vector>

#include "engine/core.hpp"

class ChallengeLevelItem;
class ChallengeModelManager;
class CustomButton;
class GridChallengeBarvek;
class Image;
class InputField;
class Popup;
class TerbaruManager_Script;
class Text;
class TopManager_Script;
class Widget;

/// Before a challenge: its levels, its tips and the choices round its start button.
struct ChallengeLobby {
    Ref<Object> popupChallenge;   ///< all that a challenge shows
    Ref<Text> popupChallengeTitleText;

    // ---- levels
    Ref<Object> popupChallengeBarvek, challengeLevelParent;   ///< their list, and what holds its buttons
    Ref<Text> challengeLevelHeading;
    Ref<ChallengeLevelItem> challengeLevelTemplate;
    std::vector<Ref<ChallengeLevelItem>> challengeLevelArr;              ///< by level
    Ref<Object> levelScrollLeft, levelScrollRight;                       ///< turn its pages
    Ref<Text> challengeBarvekLevelInfoTitle, challengeBarvekLevelInfo;   ///< what the chosen one asks

    // ---- tips and start
    Ref<Object> popupChallengeTips;
    Ref<Text> popupChallengeTipsText;
    Ref<TopManager_Script> topGlobalStatChallenge, topGlobalStatPinalti;   ///< the best players of the world
    Ref<Popup> popupStart;
    Ref<Widget> challengeButtonStart;
    Ref<Object> popupChallengeStartMode_Moment;   ///< starts a golden moment after its preview
    Ref<Text> labelChallengeMomentStart;

    // ---- menus at the edges: right, left, bottom, corner
    Ref<Object> bodyKananChallenge, bodyKiriChallenge, bodyBottomChallenge, popupMenuPojok;
    Ref<Object> bodyBottomTitleChallenge, challengePageTitleBottom;
    Ref<Object> btnMenuChallengeModel, btnMenuChallengeCamera;        ///< not in a golden moment
    Ref<Object> btnMenuChallengeDance, btnMenuChallengeCoreography;   ///< only there

    // ---- quick settings: each names what is chosen
    Ref<Text> chQuickSetting_Fireball, chQuickSetting_Selebrasi, chQuickSetting_Dance, chQuickSetting_GoalEffects,
        chQuickSetting_Model, chQuickSetting_Expresso;
    Ref<Image> chQuickSettingImage_Fireball, chQuickSettingImage_GoalEffects, chQuickSettingImage_Selebrasi;
    Ref<Object> chQuickSetting_ModelObject;   ///< the row of the figure; only where a ball is passed in
    Ref<Object> challengePopupExpresso;       ///< leads to the phrases of the bubbles
    Ref<Text> challengePopupExpressoText;
    TimeHold choosingPhrases;
    Ref<Object> btnChallengeBarvekBoard, challengeTestPanel;   ///< only for the bicycle kick; only for developers

    // ---- picking the figure who shoots
    Ref<ChallengeModelManager> modelManager;
    Ref<Object> challengePopup, challengePopupModel;   ///< the challenge's screen gives way to the picker's
    Ref<Object> mainCamera, challengeModelCamera;      ///< and so does its camera
};

/// On the screen during the attempts.
struct ChallengeHud {
    // ---- the score, which grows between attempts
    Ref<Object> challengeBarvekScoreGUI;                         ///< its panel, laid out small in its corner
    Ref<Text> challengeResultLawanText, challengeCounterLawan;   ///< points; number of the attempt
    Ref<Text> namaLevel;                                         ///< "LEVEL 3"
    Ref<Text> challengeGiliranText;                              ///< the team that plays
    bool scoreGrowAndShrink = false;                             ///< it changes its size
    int scoreGrowAndShrinkTipe = 0;                              ///< 0 grows, 1 shrinks
    float growShrinkStartTime = 0;                               ///< game s when that began

    // ---- a dot for each attempt
    Ref<Image> challengeScoreDotsPrefab;
    Ref<Widget> challengeScoreDotsParentLayout;   ///< spaces them
    std::vector<Ref<Image>> challengeScoreDotsArr;
    int challengeScoreDotsNum = 0;           ///< how many have been made
    float challengeScoreDotMaxWidth = 680;   ///< of their row, in units of the interface

    // ---- controls
    Ref<Object> popupControl;
    Ref<Object> popupChallengeBtnKick;   ///< strikes a passed ball
    Ref<Text> labelChallengeButtonKickText;
    /// For a ball at rest: shoot button, stick and its knob.
    Ref<Object> gameControlFreekickBananaChallenge, gameControlFreekickBananaDirection,
        gameControlFreekickBananaDirectionChild;
    Ref<Object> gameControlFreekickTipe, gameControlBananaTipe;      ///< the button of a free kick; of a curled shot
    Ref<Object> challengeKiperController, popupChallengeKiperKita;   ///< shown while the user keeps goal
    Ref<Object> popupChallengeKiperControl, popupChallengeKiperControlAtas;   ///< his dives; the upper ones
    Ref<Object> challengeBarvekPauseIcon, challengeBarvekPlayIcon;            ///< the pause button's two faces
    Ref<Object> challengePinaltiPauseIcon, challengePinaltiPlayIcon;          ///< the same for penalties
    Ref<Object> btnSkipGoalCelebration, btnPopupChallengeExit;
    Ref<Object> goOnButton;       ///< ends the reaction to an attempt
    Ref<Text> goOnCaption;        ///< says what comes then
    Ref<Object> toResultButton;   ///< beside it, where that is a new try

    // ---- notices
    Ref<Object> bgChallengeWait;   ///< covers an attempt that is not ready
    Ref<Object> popupOnPause;
    Ref<Object> popupCounterTimer;   ///< counts down to the pass
    Ref<Text> popupCounterTimerText;
    Ref<Object> popupSlowMoIndikator;
    Ref<Text> popupSlowMoIndikatorText;
    Ref<Object> challengeSomeHelp;   ///< shows how to strike a ball at rest; may be absent
    bool pinaltiHelpDone = false;    ///< it has done so in this challenge; penalties have a flag of their own
    Ref<Object> chmTimerWindow;      ///< the minutes left of a golden moment
    Ref<Text> chmTimerText;
    Ref<Object> popupWaktuHabis;   ///< says that they are up
    Ref<Text> popupWaktuHabisText;
};

/// After a level: its result, and how others have done.
struct ChallengeResultScreen {
    // ---- the way there, and out
    Ref<Object> popupContinueToPopupResult, popupContinueToPopupResultBg;
    Ref<Object> popupContinueToPopupResultBtn,
        popupContinueToPopupResultInfo;   ///< the note stands until the button comes
    Ref<Object> popupChallengeExitConfirm;

    // ---- the result
    Ref<Object> popupChallengeResult, challengeResultBtnNext;
    Ref<Object> challengeResultSukses, challengeResultGagal;   ///< its panels: won, lost
    Ref<Text> PopupChallengeResultText;                        ///< praise or comfort
    bool isChallengeGagalFirst = false;                        ///< a failure has had the short comfort
    bool hasLostMoment = false;                                ///< the last run was a lost golden moment
    Ref<Text> popupChallengeBonusCoinText, popupChallengeBonusStaminaText, bonusScoreChallengeInfoTxt;
    std::vector<Ref<CustomButton>> challengeStarAnimasi;                                   ///< its stars
    Ref<Object> placeholderStar1, placeholderStar2, placeholderStar3, placeholderCoinIn;   ///< where effects play
    Ref<Popup> popupDoubleChallengeOpportunity;   ///< offers twice the attempts for a video
    Ref<Object> BtnMoreCoinsOnChallenge;
    Run resultSequence, resultCount, resultConfetti;   ///< leaving ends them

    // ---- the latest results of everybody
    Ref<Object> popupChallengeScore;
    Ref<TerbaruManager_Script> popupChallengeScoreScript;

    // ---- the bicycle kick's board
    Ref<Object> contentGridChallengeBarvek, panelListGridChallengeBarvek;   ///< the board, and what holds its rows
    Ref<Text> challengeTopScoreTitle;
    Ref<GridChallengeBarvek> gridChallengeBarvekTemplate;
    std::vector<Ref<GridChallengeBarvek>> listGridChallengeBarvekRow;   ///< made once
    int challengeBarvekResultType = 0;                                  ///< one of CHALLENGE_BARVEK_RESULT_TYPE_...
    int challengeBarvekPage = 0;                                        ///< from 0
    Ref<Object> challengeBarvekName;                                    ///< asks for the kicker's name
    Ref<InputField> challengeBarvekExecutorNameText;
    TimeHold typingKickersName;
};
