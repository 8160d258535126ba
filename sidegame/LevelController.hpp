/*
 * Declares the one controller behind table soccer, whose methods are spread over several source
 * files by step and whose scene references and state come largely from the base classes. Control
 * enters through onStart and then onUpdate, which acts on the static scene number; the public
 * Klik_ and Click_ methods are the entries for buttons. The private part holds what those entries
 * share, the coroutines and the holds on time.
 */
#pragma once
#include <span>

#include "sidegame/LevelController_Fields.hpp"

/// Table soccer: leads from the loading bar through wizard, game and result, and keeps the score. The shell builds it
/// with all that lies below it (assets/scenes/table-soccer.xml) at each entry, and destroys it on the way back.
class LevelController
    : public Component,
      public TableChoices,
      public TableLooks,
      public TableBoard,
      public TablePlay,
      public TableResult,
      public TableSettings {
public:
    // ChangeScene tests this before using it, so a scene can be asked for while there is no
    // controller.
    static inline Instance<LevelController> instance;
    // The numbers only tell the scenes apart and give no order. A new scene needs a case in
    // LoadScene, or entering it does nothing beyond the click.
    static constexpr int SCENE_LOADING = 100, SCENE_MODE = 101, SCENE_GAME = 103, SCENE_WIN_ANTARA = 109,
                         SCENE_WINNER = 105, SCENE_RESULT_COIN = 120;
    // Static, so the number outlives a controller; StartAsync sets it back to loading for the next
    // one.
    static inline int scene = SCENE_LOADING;
    static inline std::vector<std::string> listFirebaseLog;   ///< events that are only noted

    // ---- the way through the mode (LevelController.cpp)
    static void ChangeScene(int sceneVal);   ///< it is entered in the next frame
    // Needs no controller and sends nothing; repeated names are appended again.
    static void FirebaseEventLogStatic(std::string_view nama) { listFirebaseLog.emplace_back(nama); }
    void FirebaseEventLog(std::string_view nama);
    void FirebaseEventLog(std::string_view nama, std::string_view param, int value);
    // Pauses are not counted: both methods work on the single hold named paused.
    void PauseGame(), ResumeGame();
    // Replaces the settings as a whole, including the points to win and the names of the
    // difficulties. Call it before SetPointsToWin and SetAIDifficulty, or their values are lost.
    void SetControllerSettings(ControllerSettings _settings) { CurrentSettings = std::move(_settings); }
    void SetPointsToWin(int _pointsToWin) { CurrentSettings.GoalsToWin = _pointsToWin; }
    // Reaches the computer players that exist at the time of the call; one made later gets the
    // setting that is named to MakeAIPlayer.
    bool SetAIDifficulty(std::string_view _name);   ///< false: there is none of that name
    void MakeAIPlayer(Bat& _bat, std::string_view _AISettingName);

    // ---- a game (LevelController_Play.cpp)
    int getMode() const { return mode; }
    const std::vector<Ref<Bat>>& GetBats() const { return Bats; }
    // The controller's own list and not a copy. MakeAIPlayer appends to it, so do not hold
    // iterators or element references across that call.
    const std::vector<Ref<BatAI>>& GetAIBats() const { return AIBats; }
    Ref<Puck> GetPuck() const { return mPuck; }
    int GetPlayerScore(Player _p) const;
    // Takes the owner of the goal, not the one who scored; the handler set up in ListenToGoals
    // passes on what the goal reports.
    void PlayerGoal1_GoalScoredEvent(Player _goalOwner);
    Routine PlayGolEffect(int tipe, int posisi);   ///< at the goal of player one (0) or two
    Routine UpdateGolScore(int scoredBy);          ///< by player one (0) or two
    void PlayerVictory(Player _p);

    // ---- the wizard (LevelController_Wizard.cpp)
    void Klik_Tab_Next(), Klik_Tab_Play(), Klik_WizardStart_Play();
    // The public Klik_ and Click_ methods from here on are listed as handlers in
    // LevelController_Exposed.cpp; renaming one or changing its parameters has to be matched there
    // and wherever a screen uses it.
    void Klik_SettingNew_Versus_Open(), Klik_SettingNew_Versus_Close(), Klik_Versus_Pilih(int id);
    void Klik_Name_Open(), Klik_Name_Save();
    static std::string getNamaPlayer1(int mode), getNamaPlayer2(int mode);
    static void setNamaPlayer1(int mode, std::string_view nama), setNamaPlayer2(int mode, std::string_view nama);
    void Klik_SettingNew_Winning_Open(), Klik_SettingNew_Winning_Close(), Klik_Wizard_WinRule_Pilih(int val),
        Klik_Wizard_WinRule_Score_Tap(), Klik_Wizard_WinRule_Time_Tap();
    void Klik_SettingNew_BallNum_Open(), Klik_SettingNew_BallNum_Close(), Klik_Wizard_BallMode_Pilih(int val),
        Klik_Wizard_BallMode_Single_Tap(), Klik_Wizard_BallMode_Multi_Tap();

    // ---- looks (LevelController_Looks.cpp)
    void Klik_SettingNew_Theme_Open(), Klik_SettingNew_Theme_Close(), Klik_Theme_Select(int index);
    void Klik_Background_Open(), Klik_Background_Close(), Klik_Background(int index);
    void Klik_Ball_Open(), Klik_Ball(int index);
    void Klik_Bat_Texture_Open(int index), Klik_Bat_Texture_Close(), Klik_Bat_Texture(int index), Klik_Bat_Rotate();
    static int GetThemeSelected(), getBackgroundSelected(), getBallSelected(), getTextureKita(), getTextureLawan(),
        getTextureRotateKita(), getTextureRotateLawan();
    static void SaveThemeSelected(int index), setBackgroundSelected(int index), setBallSelected(int index),
        setTextureKita(int index), setTextureLawan(int index), setTextureRotateKita(int on),
        setTextureRotateLawan(int on);

    // ---- settings and leaving (LevelController_Settings.cpp)
    void Klik_Game_Setting_Open(), Klik_Game_Setting_Close(), Klik_Game_Setting_Pilih(int index);
    void Klik_Game_Setting_Gol_Effect(int index), Klik_Game_Setting_PlayerSize(int index);
    void Klik_Quick_Setting_GoalKeeper(), Klik_Quick_Setting_AdditionalBall(), Klik_ToggleBloom(), Klik_ToggleShake();
    void Klik_Game_Exit(int exit), Klik_Game_Exit_No(), Klik_Game_Exit_Yes();
    static void SaveGolEffectsSelected(int index);
    // StartAsync hands the result to SelectGolEffect before it subscribes to the goals, so an
    // effect is chosen before the first goal can be reported.
    int GetGolEffectsSelected();

    // ---- after a game (LevelController_Result.cpp)
    void Klik_Game_Winner_Open(), Klik_Winner_Next(), Klik_Winner_Restart(), Klik_ResultCoin_Next();
    void AddMoreCoinsOnChallenge_Frekuensi();   ///< counts a video for today
    int GetMoreCoinsOnChallenge_Frekuensi() const;
    void Klik_Rating_Open(), Klik_Rating_Execute(), Klik_Rating_Close();
    void Click_Rating_ExecuteOnStar(int star), Click_Rating_OpenFrameMessage(), Click_Rating_SubmitMessage(),
        Click_Rating_Close();
    static void RatingSet(int rating), RatingChallengeSet(int rating);
    static int RatingGet(), RatingChallengeGet();
    void Klik_Game_Lain_Open(), Klik_Game_Lain_Exit();
    void StartContinuousEmission(), StopEmission();

    void onStart() override;
    void onUpdate() override;
    // Has work only while popupInitial is shown: it draws what SimulateLoading last put into
    // progressTimLoad.
    void onLate() override;
    void onDisable() override;

    // While this is true, scene already names the new scene but its Enter method has not run yet.
    // ChangeScene sets it and LoadScene clears it.
    bool sceneChanged = false;
    Ref<Object> popupInitial, bgUI, splashExit;
    Ref<Widget> progressValue;
    Ref<Progress> progressBar;
    // Divided by 100 for the bar, which runs from 0 to 1.
    float progressTimLoad = 0;   ///< percent

    // Overwritten by the pattern from the settings whenever that holds at least one number;
    // otherwise these values stay in use.
    std::vector<int> skemaIklanDisplayPatternPatternChallengeArr;   ///< by visit to the wizard; 1: with adverts
    // Taken modulo the length of the pattern, so it may grow past the end. It belongs to the
    // object and starts at 0 with each new controller, and it advances only while patterns are
    // switched on.
    int iklanDisplayPatternCounterCurrent = 0;                      ///< those visits
    bool iklanDisplayPatternStateCurrent = true;                    ///< this round has adverts

private:
    using Objects = std::span<const Ref<Object>>;
    static void Click();
    static void HideBanners();
    // No index equals -1, so every object in the list is switched off.
    static void InActivateAll(Objects arr) { ActivateAt(arr, -1); }
    static void ActivateAt(Objects arr, int posisi);
    static void ActivateFrameAt(Objects arr, int posisi) { ActivateAt(arr, posisi); }
    static void MoveInArr(std::initializer_list<Ref<Popup>> arrKomponen);
    static void MoveOutArr(
        std::initializer_list<Ref<Popup>> arrKomponen);   ///< each switches itself off when it is out

    // ---- LevelController.cpp
    Routine StartAsync();
    // Loads nothing itself: it paces the bar and then asks for the wizard.
    Routine SimulateLoading();
    Routine SendEvent(std::string nama, std::string param, int value);
    void ListenToGoals();
    // Appends to the pool, so it is meant to run once per controller; a second call would add
    // eleven more pucks.
    void BuildPuckPool();
    // Called from onUpdate alone. Other code goes through ChangeScene, so that a scene is not
    // entered in the middle of another step.
    void LoadScene();
    void EnterWizard();
    void AdvanceAdvertPattern();

    // ---- LevelController_Play.cpp
    std::array<Ref<Bat>, 6> AllBats() const;
    void EnterGame();
    void StartGame();
    void Init();
    void HandOutControls();
    // Called in each frame of SCENE_GAME with the frame's length, the frame of entry included.
    void RunGame(float dt_s);
    void ValidateDelayCurang(float dt_s);
    void BringBackDeadPucks(float dt_s);
    void TellOfIdlePuck();
    void UpdateTimer(int sisa);
    Routine ResetBoard(Player _p);
    void RepositionBats();
    void PlacePuck(Player _p);
    void EndGame();
    Routine ResetGame();
    void EnterNotice();
    // Started from onUpdate after EnterNotice has run, and kept in notice.
    Routine LeadToWinner();
    void ShowHowItEnded();

    // ---- LevelController_Wizard.cpp
    void PrepareWizard();
    void ShowWizardPage(Ref<Object> page);
    // Despite their prefix, these and the Klik_ methods in the next two lines are internal steps
    // and are not listed as handlers.
    void Klik_SettingNew_Versus_UpdateUI(), Klik_SettingNew_Winning_UpdateUI(), Klik_SettingNew_BallNum_UpdateUI();
    void Klik_Wizard_WinRule_Open(), Klik_Wizard_WinRule_Update(), Klik_Wizard_WinRule_Save();
    void Klik_Wizard_BallMode_Open(), Klik_Wizard_BallMode_Update(), Klik_Wizard_BallMode_Save();
    void ApplyMultiBall();
    void ShowExtraPucks(int count);

    // ---- LevelController_Looks.cpp
    void RestoreLooks();
    void ThemeLoad(), ThemeApply(), ApplyThemeEffects(), Klik_SettingNew_Theme_UpdateUI();
    void ApplyBatTexture(int side, int index);
    void SetSpinOfSelectedBat();
    void ShowRotateButton();
    void applyRotationKita(bool enable), applyRotationLawan(bool enable);
    void ApplySeragam(int mode);

    // ---- LevelController_Settings.cpp
    bool AcceptSwitchTap();
    void SelectGolEffect(int index);
    void ApplyEffectsBola();

    // ---- LevelController_Result.cpp
    void KeepResult();
    void EnterWinner();
    void EnterCoins();
    void ValidateMoreCoinsOnChallenge_Frekuensi();
    Routine AnimateCoins(bool win);
    Routine AnswerRating(int star);
    void FillOtherGames();

    // Separate holds, so that ending a pause releases only its own and leaves those of the
    // settings and the question alone.
    TimeHold paused, settingsOpen, questionOpen;
    // Each keeps one running routine; notice, for example, is restarted with LeadToWinner when a
    // game has ended.
    Run notice, paying, rating;
};
