#pragma once
#include <array>
#include <string>
#include <vector>

#include "sidegame/BatAI.hpp"
#include "sidegame/Listeners.hpp"
#include "sidegame/Table.hpp"

class CameraFollow;
class CustomButton;
class FlatBloom;
class FlatParticles;
class FlatTouch;
class GameLain;
class KeyPointer;
class Popup;
class Progress;
class Spark;
class TabItem_Script;
class ThemeItem_Script;
class Widget;

// The fields of LevelController, by theme. "Kita" and "Player" are player one, "Lawan" and "Oponent" player two.

/// What the wizard chooses.
struct TableChoices {
    static constexpr int MODE_HUMAN_VS_COMPUTER = 0, MODE_HUMAN_VS_HUMAN = 1;
    static constexpr int PAIR_SINGLE = 100, PAIR_DOUBLE = 200;
    static constexpr int WIN_RULE_SCORE = 0, WIN_RULE_TIME = 1;
    static constexpr int BALL_MODE_SINGLE = 0, BALL_MODE_MULTI = 1;
    static constexpr int TAB_VS = 0, TAB_NAME = 1, TAB_WIN_RULE = 2, TAB_BALL_MODE = 3, TAB_START = 4;
    static constexpr const char *TABLE_BALLMODE = "BALLMODE_", *TABLE_WINRULE = "WINRULE_";           ///< "1xYx2"
    static constexpr const char *NAMA_PLAYER_1 = "NAMA_PLAYER_1", *NAMA_PLAYER_2 = "NAMA_PLAYER_2";   ///< + mode

    static constexpr std::array arrWinRuleScoreOptionsAvailable{5, 6, 7, 8, 9, 10, 15, 20, 25, 30, 60, 90, 120};
    static constexpr std::array arrWinRuleTimeOptionsAvailable{30, 60, 90, 120, 150, 180};
    static constexpr std::array arrBallModeSingleOptions{1};
    static constexpr std::array arrBallModeMultiOptions{1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
    static constexpr std::array arrVersusDisplayLabel{"UI_TABLE_VS_COMPUTER", "UI_TABLE_VS_HUMAN"};
    static constexpr std::array arrWinningDisplayLabel{"UI_TABLE_BY_SCORE", "UI_TABLE_BY_TIME"};
    static constexpr std::array arrBallNumDisplayLabel{"UI_TABLE_SINGLE", "UI_TABLE_MULTI"};

    int mode = MODE_HUMAN_VS_COMPUTER;
    int pair = PAIR_SINGLE;   ///< paddles a side, when two people play
    int winRuleSelected = WIN_RULE_SCORE;
    int winRuleValue = 0;                              ///< goals or seconds
    int winRuleScoreIndex = 0, winRuleTimeIndex = 0;   ///< into their options
    int multiBallMode = BALL_MODE_MULTI;
    int ballModeValue = 2;                               ///< the number that its label shows
    int multiBallTotal = 0;                              ///< extra pucks in play
    int winRuleSingleIndex = 0, winRuleMultiIndex = 0;   ///< into the options of the two ball modes
    int currentIndex = TAB_VS;                           ///< the wizard's tab

    // ---- widgets. Choices mark the chosen entry of a page, displays show it in the overview.
    Ref<Popup> popupWizard;
    Ref<Object> gridUtama, gridContent_Versus, gridContent_Winning, gridContent_BallNum, gridContent_Theme;
    Ref<Widget> versusGridInfo, winningGridInfo, ballnumGridInfo, themeGridInfo;
    std::vector<Ref<Object>> arrVersusChoice, arrVersusDisplay, arrWinningChoice, arrWinningDisplay, arrBallNumDisplay;
    std::vector<Ref<TabItem_Script>> arrWinRuleChoice, arrBallModeChoice;
    std::vector<Ref<Object>> arrWinRuleForm, arrBallModeForm;
    std::vector<Ref<Widget>> arrWinRuleFormText, arrBallModeFormText;
    Ref<Widget> inputTimKita, inputTimLawan;   ///< the names
};

/// How the table looks. Textures and pictures are names of drawings.
struct TableLooks {
    static constexpr std::array arrOptionalThemeLabelNew{"DARK THEME 1", "DARK THEME 2", "DARK THEME 3", "BLUE THEME"};
    static constexpr std::array arrOptionalThemeFireballEffects{"0-2-5", "0-4-5", "0-5", "0-2-6"};
    static constexpr std::array arrOptionalThemeGoalEffects{2, 4, 3, 1};
    std::vector<std::string> arrOptionalThemeSprite;   ///< the ground round the table
    std::vector<int> arrOptionalThemeBackground;       ///< the table's top that goes with it
    int themeSelected = 0;
    bool isApplyThemeOnceAtFirstAuto = true;   ///< the wizard has yet to apply the stored theme
    Ref<ThemeItem_Script> themeTemplate;
    Ref<Widget> themeParent;
    std::vector<Ref<ThemeItem_Script>> listUI;
    Ref<Widget> ground;
    Ref<Object> EfekCoolStadium;   ///< floodlights on the table

    std::vector<std::string> backgroundArr, backgroundSpriteArr;
    std::vector<Ref<Object>> iconSelectedArr;
    Ref<FlatMaterial> backgroundMaterial;
    Ref<Widget> selectedBackground;
    Ref<Popup> popupBackground;
    int selectedBackgroundIndex = 0;

    std::vector<std::string> BallArr;
    std::vector<Ref<Object>> iconSelectedBallArr;
    Ref<FlatMaterial> BallMaterial;
    Ref<Widget> selectedBall;
    int selectedBallIndex = 0;

    std::vector<std::string> batTextureArr, batSpriteArr;
    std::vector<Ref<Object>> iconSelectedTextureArr;
    Ref<FlatMaterial> matBatPlayer, matBatOponent;
    std::vector<Ref<Widget>> selectedTextureBatPlayer, selectedTextureBatOponent;   ///< in wizard and settings
    Ref<Popup> popupBatTexture;
    int matSelectedBat = 0;   ///< the side that it is open for
    Ref<Object> btnRotateOn, btnRotateOff;
    bool btnRotateState = false;    ///< what they show
    bool bat_rotate_info = false;   ///< whether a newly chosen look spins
    Ref<FlatSprite> particleBatPlayer, particleBatPlayer1, particleBatPlayer2, particleBatOponent, particleBatOponent1,
        particleBatOponent2;   ///< the paddles' faces

    std::vector<std::string> seragamTextureArr;   ///< kits: two for two people, two against the computer
    Ref<FlatMaterial> matSeragamPlayer, matSeragamOponent;
};

/// What lies on the table.
struct TableBoard {
    Ref<Object> gameWorld, batsAll;
    Ref<FlatCamera> CameraMain;
    Ref<Bat> BatPlayer, BatOponent;                              ///< against the computer
    Ref<Bat> BatPlayer1, BatPlayer2, BatOponent1, BatOponent2;   ///< of two people: front and back
    std::vector<Ref<Bat>> Bats, ListBatsKita, ListBatsLawan;     ///< in this game: all, and each side's from the front
    Ref<Object> StartPlayer, StartPlayer1, StartPlayer2, StartOponent, StartOponent1, StartOponent2;
    Ref<FlatSprite> PlayerOneArea, PlayerTwoArea;
    Ref<Object> BoundDepanObjectOne, BoundBelakangObjectOne, BoundDepanObjectTwo, BoundBelakangObjectTwo;
    float pengaliInterpolasi = 0.5f;               ///< slows a paddle near its target
    Ref<Object> aiPojokKananAtas, aiKiperTengah;   ///< where the computer waits: its corner, its goal
    std::vector<Ref<BatAI>> AIBats;
    ControllerSettings CurrentSettings;

    std::vector<Ref<FlatTouch>> halves;
    std::vector<Ref<KeyPointer>> keyPointers;   ///< of the letters, of the arrows

    Ref<Puck> mPuck;
    Ref<Puck> PuckPrefab, multiBallTemplate;
    Ref<Object> multiBallParent;
    std::vector<Ref<Puck>> multiBallAvailable, multiBallListActive;   ///< the extra pucks; those in play
    Ref<Object> Player1PuckSPawn, Player2PuckSPawn, NeutralPuckSopawn;

    std::vector<Ref<Object>> goals;
    std::vector<Ref<Goal>> Goals;
    Ref<Object> gawangKita, gawangLawan;   ///< their frames and nets

    // ---- a goal's effects. Each explosion has a place at either goal.
    Ref<FlatParticles> particleGolStar;
    Ref<Object> particleGolStarPosisiKita, particleGolStarPosisiLawan;
    Ref<Object> explodeBatu, explodeAir, explodeFire, explodeSimple, explodeKartun;
    Ref<FlatParticles> explodeBatuParticle, explodeAirParticle, explodeFireParticle, explodeSimpleParticle,
        explodeKartunParticle;
    std::vector<Ref<Object>> explodeBatuPosisi, explodeAirPosisi, explodeFirePosisi, explodeSimplePosisi,
        explodeKartunPosisi;

    Ref<Source> myAudio;
    SoundPtr GoalSound, RespawnSound, WinSound;
    std::vector<SoundPtr> explodeSounds;
};

/// A game while it runs.
struct TablePlay {
    int Player1Score = 0, Player2Score = 0;
    float timeOnPlay = 0;                            ///< s
    float timeOnCheckDelay = 0;                      ///< s that the main puck has stayed in one zone
    int checkDelayCurangPosisiPrev = 0;              ///< that zone
    int timerLastUpdate = -1;                        ///< the seconds that the clock shows
    float RespawnDelay = 1, GameResetDelay = 1.5f;   ///< s after a goal; after the end
    static constexpr int kDrawn = -1;
    int winner = kDrawn;   ///< or 0 player one, 1 player two
    bool resultCoinWin = false;
    int scoreCollected = 0;         ///< goals that bring coins
    int coinsCollected = 0;         ///< by the game that was decided last
    bool isWinAntaraDone = false;   ///< the notice of the end is under way
    int gameNumber = 0;             ///< raised when a game begins or is left: what waits for it then ends

    Ref<Object> popupSkor, popupMenuTop, popupModeTimer;
    Ref<Widget> skorKita, skorLawan, timKita, timLawan, popupModeTimerText;
    Ref<Object> popupWinAntara, popupWinAntaraBtn;
    Ref<Widget> popupWinAntaraText;

    using PlayerScored = Listeners<Player>;
    using PlayerWon = Listeners<Player>;
    PlayerScored PlayerScoredEvent;
    PlayerWon PlayerWonEvent;
    Listeners<Component&> BoardResetEvent, GameResetEvent, GamePausedEvent, GameResumedEvent, BatsSpawnedEvent;
};

/// After a game: winner, coins, rating, our other games.
struct TableResult {
    static constexpr const char* TABLE_MORE_COINS_CHALLENGE = "TABLE_MORE_COINS_CHALLENGE_";   ///< + the server's date
    static constexpr int MAX_MORE_COINS_ONCHALLENGE_FREKUENSI = 5;                             ///< videos a day
    static constexpr const char *RATE_TABLE = "_RATE_TABLE", *RATE_CHALLENGE_TABLE = "_RATE_TABLE_CHALLENGE";

    Ref<Object> popupWinner;
    Ref<Widget> popupWinnerImage, popupWinnerText, popupWinnerUcapanText;
    std::string playerImage, komputerImage;
    Ref<Spark> particlesPiala;

    Ref<Object> popupResultCoin, challengeResultSukses, challengeResultGagal, challengeResultBtnNext, placeholderCoinIn;
    std::vector<Ref<CustomButton>> challengeStarAnimasi;
    Ref<Widget> popupChallengeBonusCoinText, bonusScoreChallengeInfoTxt;
    Ref<Object> BtnMoreCoinsOnChallenge;   ///< offers a video for coins

    Ref<Object> popupRateUs, rateFrameStar, rateFrameForm;
    std::vector<Ref<Object>> rateStarArr;
    Ref<Widget> rateInputMessage;
    int currentStar = 0;   ///< from 0

    Ref<Object> popupGameLain;
    Ref<Widget> panelListGameLain;
    Ref<GameLain> gameLainTemplate;
};

/// The settings over a game, and the question before leaving.
struct TableSettings {
    static constexpr const char* GOL_EFFECTS_TABLE = "GOL_EFFECTS_TABLE_";
    static constexpr std::array quickSettingAdditionalBallArr{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
    enum ExitMode { LeaveGame, LeaveMode };

    Ref<Popup> popupSetting;
    Ref<Object> btnLeaveGame;
    int settingIndex = 0;   ///< its page
    Ref<Object> settingContentGoalEffect, settingContentGoalKeeper, settingContentPlayerShape, settingContentBallShape,
        settingContentBallEffects, settingContentPlayerSize;
    Ref<Object> settingFrameGoalEffect, settingFrameGoalKeeper, settingFramePlayerShape, settingFrameBallShape,
        settingFrameBallEffects, settingFramePlayerSize;

    int golEffectsSelected = 0;
    std::vector<int> listGolEffect;   ///< the explosions that a goal picks from
    std::vector<Ref<Widget>> textGolEffectArr;
    std::vector<Ref<Object>> golEffecsBg, playerSizeMarks;

    bool quickSettingGolKeeper = false;   ///< a second paddle a side
    int quickSettingAdditionalBallIndex = 0;
    Ref<Widget> quickSettingGolKeeperText, quickSettingAdditionalBallText;

    bool bloomState = false, shakeState = true;
    Ref<FlatBloom> bloomScript;
    Ref<CameraFollow> shakeScript;
    Ref<Object> bloomAktif, bloomInAktif, shakeAktif, shakeInAktif;
    int64_t lastClick = 0;   ///< ms: of these two switches and the paddles' spin

    Ref<Object> popupConfirmation;
    std::vector<Ref<Object>> arrExitMessage;
    int exitMode = LeaveGame;
};
