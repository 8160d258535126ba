#pragma once
#include <span>
#include <string>

#include "engine/core.hpp"
#include "match/attic/InGameExtended_Attic.hpp"
#include "match/engine/InGameExtended_Controls.hpp"
#include "match/presentation/InGameExtended_Stage.hpp"
#include "match/tactics/InGameExtended_Shape.hpp"
#include "modes/InGameExtended_Challenge.hpp"
#include "modes/InGameExtended_Screens.hpp"
#include "modes/InGameExtended_Testing.hpp"

class ClassChallengeBarvekResult;

/// The match controller's second half: skill challenges, and the shape of both teams.
class InGameExtended
    :   // fields by theme
        // team shape
        public ExtendedLinks,
        public ExtendedFormations,
        public ExtendedMarks,
        public ExtendedShape,
        // match presentation
        public ExtendedStage,
        // controls
        public ExtendedControls,
        // challenges
        public ChallengeCatalogue,
        public ChallengeRun,
        public ChallengeSequences,
        public ChallengeRewards,
        public ChallengeProps,
        public ChallengeLobby,
        public ChallengeHud,
        public ChallengeResultScreen,
        // for developers
        public ExtendedTesting,
        // the engine's Component, with what nothing calls
        public ExtendedAttic {
public:
    static inline Instance<InGameExtended> instance;

    // ==== team shape
    // ---- formations (InGameExtended_Formations.cpp)
    void DoPopulateFormasi(int randomLawan);   ///< loads both teams'; 1: the computer draws one of two
    void ChangeFormasiSeranganKita();
    void ChangeFormasiBertahanKita();
    void ChangeFormasiLawan();
    void PopulateFormasiKita();
    void PopulateFormasiLawan();
    void PopulateFormasiKita_Serangan();
    void PopulateFormasiKita_Bertahan();
    void PopulateFormasiLawan_Serangan();
    void PopulateFormasiLawan_Bertahan();
    void UpdateFormasiModel(std::string_view tipe, int formasi);
    std::string_view GetFormasiKita_Label() const;
    std::string_view GetFormasiLawan_Label() const;
    // ---- lines and blocks (InGameExtended_Lines.cpp)
    void UpdateFormasiKitaSerang(int noPemain, float zPosExpected);   ///< slides the set until his mark lies there
    void UpdateFormasiLawanSerang(int noPemain, float zPosExpected);
    void ResetFormasiSeranganKita(float zAdder);   ///< the attack marks at their authored places plus that
    void ResetFormasiSeranganLawan(float zAdder);
    void ResetFormasiBertahanKita();   ///< chooses the block by the ball's depth
    void ResetFormasiBertahanLawan();
    void ChooseUserBlock();   ///< the same, and the attack line keeps its offset
    void ChooseComputerBlock();
    void UpdateFormasiKitaBertahan();
    void UpdateFormasiLawanBertahan();
    void ResetFormasiOnPassHand();   ///< both teams spread out while a keeper holds the ball
    // ---- start and frame (InGameExtended_Frame.cpp)
    void onStart() override;
    void onUpdate() override;
    Routine StartAsync();   ///< waits for store, backend and controller, then loads the formations
    void ApplyBahasa() {}   ///< it has no texts of its own
    // ---- kick-off and ordered lists (InGameExtended_KickOff.cpp)
    void PlaceKickOffPosition();
    bool IsPrepareToKickOffReady() const;
    std::vector<PlayerInfo> GetOrderedPlayerByDistanceToBola(std::string_view tag) const;
    std::vector<PlayerInfo> GetOrderedPlayerByDistanceToGawangSendiri(std::string_view tag) const;
    std::vector<PlayerInfo> GetOrderedPlayerByPosisiToGawangSendiri(std::string_view tag) const;
    std::vector<PlayerInfo> GetOrderedPlayerByPosisiToGawangLawan(std::string_view tag) const;
    // ---- blockers and the tackle marker (InGameExtended_Blockers.cpp)
    float GetJarakBlocking(int kita) const;   ///< m from the carrier to the path; 1: the user's team
    void WatchBlockers();                     ///< each frame of play: moves the path, and chooses anew when that is due
    void UpdateParentBlockingPosisi();
    void UpdateBlockerSystem();
    void cariBlocker(std::string_view tag, float posisiCenderung);   ///< -1: that team defends the goal at -z
    void cariBlockerCritical(std::string_view tag, float posisiCenderung);
    void SetTackleNow(std::string_view tag, int no);
    void SetTackleDone();
    bool IsLawanTackle(std::string_view tag) const;   ///< a man of another team than this is sliding at the carrier

    // ==== controls
    // ---- panels of the pad (match/engine/InGameExtended_Controls.cpp); each switch may be called in every frame
    void EnableGameControlKita(bool val), EnableGameControlLawan(bool val), EnableGameControlDirection(bool val);
    void ResetGameControl();   ///< hides both panels
    /// The attack marks back at their authored places, which become the men's homes; true: the men are put there.
    void ResetSeranganKitaDanLawan(bool resetPosDirectly = true);

    // ==== challenges

    // ---- which one runs, and its attempt (InGameExtended.cpp)
    // "Are we in a challenge?" has two answers. On the pitch one asks isOnChallenge(). Items, ratings and keepers ask
    // InGameState_Script::isOnChallengeMode(): that holds for every game of the page Challenge, so in penalty practice
    // and at the table too. All keep their answer at home, until the next game is chosen: OnGameMode tells whether
    // anything is played.
    bool isOnChallenge() const;         ///< one with attempts (the state CHALLENGE) or a golden moment
    bool isOnChallengeMoment() const;   ///< a golden moment: that is played like a match, in the state PLAYING
    bool isOnChallengeMoment_CornerKick() const;    ///< one that begins with a corner
    bool isOnChallengeMomentAndBelumDone() const;   ///< and still undecided
    bool isOnChallengeKiper() const;                ///< the user keeps goal
    /// The ball has been struck and nothing has decided the attempt yet.
    bool IsAttemptOpen() const;
    std::string GetChallengeName() const;
    std::string GetChallengeNameFull() const;
    /// Follows that name in headings: moments that begin with a corner have levels of their own.
    std::string_view KindOfMoment() const;
    void Klik_Challenge_WaitForResultNow();
    void Klik_Challenge_ResetProps();
    void LogWrite(std::string_view pesan) const;

    // ---- the men on the places of a level (InGameExtended_Placement.cpp)
    void PlaceChallengePlayerKitaAndLawan();
    void PlacePemainTengahLapangan();                                   ///< scattered over the middle of the pitch
    void PlacePemainIstirahatSemua();                                   ///< all rest
    Player_Script* GetPlayerTerdekatBola(std::string_view tag) const;   ///< of that team, the nearest to the ball

    // ---- joy, sorrow and names (InGameExtended_Expressions.cpp)
    void SetMassalEkspresiKemenangan();   ///< the user's team is glad, the other sad
    void SetMassalEkspresiKekalahan();
    void ResetMassalEkspresi();
    Routine PlayAudioYel_Kemenangan();
    void EnablePlayerNameParent(bool val, int dummy = 0);

    // ---- signs that help to aim (InGameExtended_Aim.cpp)
    void RenderShootPlanDirection(Vec3 start, Vec3 end);
    void AnimateMatArrowStart();
    void EnableRendererCube(bool val);
    void EnableRendererPanah(bool val);
    void EnableRendererDirection(bool val);
    void DisableRendererArah();
    void RenderPassPlanDirection(Vec3 start, Vec3 end);
    void EnableDisableRendererArah_Pass(bool val);
    void EnableChallengeSpherePosition(bool val);
    void DisableRendererTrailBola(bool force);
    static void EnableDisableArr(bool val, std::span<const Ref<Object>> arr);
    void UpdateEfekChallengeExecutor();   ///< keeps the effect at the kicker's foot
    void EnableEfekKakiKanan(bool val);
    /// To which side a curled shot from `awal` towards `arah` bends: challengeBananaDirectionPredictUp.
    void PredictArahBolaLingkar(Vec3 awal, Vec3 arah, bool isGawangKita);
    /// Degrees from `satu` to `dua - sumber`, about `sumber`.
    static float GetAngle(Vec3 sumber, Vec3 satu, Vec3 dua);

    // ---- opening and tips (challenge/InGameExtended_Opening.cpp)
    void Klik_Challenge_Open();   ///< that of challengeGameId, at its list of levels
    Routine DisplayChallengeTips();
    void Klik_Challenge_Tips_Close();
    Routine Klik_Challenge_Tips_Close_Async();   ///< loads the level and shows the start button
    static void Shuffle(std::vector<int>& list);

    // ---- loading and start (challenge/InGameExtended_Loading.cpp, InGameExtended_Wall.cpp)
    Routine Klik_Challenge_Init();     ///< loads a level and an attempt; sets challengeInitDone
    void Klik_Challenge_Init_Next();   ///< prepares that attempt
    void Klik_Challenge_StartGame(), Klik_Challenge_StartGame_OnMoment();
    void Challenge_FreeKick_Init();   ///< builds the wall
    /// The wall's centre: on the shot's flight, 10 m from the ball; failing that at `zTarget`.
    Vec3 LocatePosisiBlocker(Vec3 posisiBola, Vec3 posisiGawang, float zTarget) const;

    // ---- countdown and aiming (challenge/InGameExtended_Control.cpp)
    void UpdateExecute();   ///< one frame of an attempt
    void setChallengeReady(bool val);
    void Klik_Challenge_Control_Open(bool val);         ///< stick and shoot button for a ball at rest
    void Klik_Challenge_Control_Execute(float skala);   ///< shoots with that charge, 0.2 to 1

    // ---- one frame of each kind of kick (challenge/InGameExtended_PassedBall.cpp, _StillBall.cpp, _Keeping.cpp)
    void Klik_Challenge_Execute_Volley(), Klik_Challenge_Execute_Barvek(), Klik_Challenge_Execute_Heading();
    void Klik_Challenge_Barvek_Kick();                        ///< the button that strikes a passed ball
    void startKickPass(Player_Script& kicker, Vec3 target);   ///< the ball that is played in
    void PengumpanAfterKick_Rest();                           ///< the passer stands once his clip is over
    void Klik_Challenge_Execute_FreeKick(), Klik_Challenge_Execute_BananaKick();
    void Klik_Challenge_Execute_FreeKick_Kiper();   ///< the computer shoots at the user's keeper

    // ---- between attempts, and after the last (challenge/InGameExtended_Cycle.cpp)
    Routine Klik_Challenge_Jeda();                         ///< a pause, then the next one
    Routine Klik_Challenge_Result_Antar_Display_Async();   ///< the buttons that lead on
    void GoOn(), GoToResult();                             ///< he wants no more of the reaction
    void PlayLevel(int level);   ///< at once: without list, tips and start button (_Opening.cpp)
    Routine StartLevel();
    void EndContinueOverlay();   ///< it has been pressed, or will never be
    void Klik_Challenge_Pause(), UpdateChangePauseGUI();
    void InitKesempatanDots(int num), UpdateKesempatanDots(), destroyDots();   ///< a dot for each attempt
    void Klik_Challenge_Score_Show(), Klik_Challenge_Score_Close();            ///< everybody's latest results
    /// Wherever the run stands: its routines, pause, slow motion, controls and signs end.
    void EndChallengeRun();
    /// The same on every way out, and the men are ordinary players again.
    void ClearPitchOfChallenge();

    // ---- the list of levels, and their stars; `mode` is a game id (results/LevelLists.cpp)
    void PopulateLevel(int mode);      ///< builds it
    void ApplyChallengeLevelGUI();     ///< lays out its buttons and the attempts of the chosen level
    void Klik_ChallengeLevel_Open();   ///< at the latest level
    void Klik_ChallengeLevel_Select(int level);
    void Klik_Level_Scroll_Left(), Klik_Level_Scroll_Right();
    void Klik_ChallengeBarvekLevel_Next();              ///< on to the tips
    static std::string GetLevelStarAchieve(int mode);   ///< as they are stored
    void SetLevelStarAchieve(int mode);                 ///< stores mapStarAchieved
    void UpdateLevelStarAchieve(int mode, int level);   ///< one more

    // ---- a golden moment
    void UpdateExecuteMoments();            ///< one frame of it
    void Klik_Challenge_Execute_Moment();   ///< its steps while it is played
    void PlaceChallengePlayerKitaAndLawanMoment();
    void chmUpdateTimer();                             ///< shows the minutes left, and decides it when there are none
    void SetMomenForceKameraShootEkspresi(bool win);   ///< chooses whose feelings the camera shows

    // ---- the score, slow motion and help during the attempts (results/InGameExtended_Counts.cpp, _Dance.cpp)
    Routine ShowAndHideChallengeScore();             ///< the score grows and shrinks, then the attempt is ready
    Routine ShowAndHideChallengeScoreAntisipasi();   ///< makes it ready should that fail
    void GrowAndShrinkScoreBarvek(int tipeVal);      ///< begins to grow (0) or shrink (1)
    void GrowAndShrinkScoreBarvekExec();             ///< one frame of that
    void Grow(Object& obj), Shrink(Object& obj);
    void Klik_SlowMo_Indikator_Show(), Klik_SlowMo_Indikator_Hide();
    Routine chalengeDisplayHelp();   ///< how to strike a ball at rest
    void PlaySelebrasiDance();       ///< when the level is won

    // ---- result and exit (results/InGameExtended_Result.cpp, _Counts.cpp)
    void SettleChallengeRun();
    Routine Klik_Challenge_Result_Opened();
    void Klik_Challenge_Result_Open(), Klik_Challenge_Result_Continue(), OpenLevelsAfterResult();
    Routine AnimateSkorNambahWinEnd(bool win);   ///< counts up stars and coins
    void Klik_Challenge_Exit_Confirm(), Klik_Challenge_Exit_Confirm_No(), Klik_Challenge_Exit_Confirm_Yes();

    // ---- rewards and adverts (results/InGameExtended_Rewards.cpp)
    void Klik_PopupDoubleOpportunity_Open();
    void Klik_PopupDoubleOpportunity_Close();
    void SetFiturDoubleOpportunity(int gameId);       ///< its video has been watched
    static int GetMoreCoinsOnChallenge_Frekuensi();   ///< today's videos for coins
    void AddMoreCoinsOnChallenge_Frekuensi();
    void ValidateMoreCoinsOnChallenge_Frekuensi();   ///< shows their button while there are some left
    int IklanPattern_GetCounter() const;             ///< starts of this challenge
    void IklanPattern_Increment();
    Routine ChallengeDisplayIklanClosing();

    // ---- camera and quick settings (results/InGameExtended_Options.cpp)
    void PopulateKameraOptions();                                     ///< the camera's places round the kicker
    void PopulateKameraOptionsChallengeKiper();                       ///< behind the user's keeper
    void Klik_Challenge_Kamera(), Klik_Challenge_Kamera_Distance();   ///< the next place; the next zoom
    void UpdateQuickSettingGUI();
    void Klik_Challenge_Setting_Coreography(), Klik_Challenge_Setting_Dance();
    void Klik_Challenge_Setting_Celebration(), Klik_Challenge_Setting_Fireball(), Klik_Challenge_Setting_GoalEffects();
    void Klik_ChallengeExpresso_Open(), Klik_ChallengeExpresso_Close();   ///< the phrases of the bubbles
    void Klik_AudioPlay_Intro(), Klik_AudioPlay_Yel();                    ///< the supporters sing

    // ---- picking the figure who shoots (ChallengeModelManager.cpp)
    void Klik_ChallengeModel_Open(), Klik_ChallengeModel_Close(), Klik_ChallengeModel_Pilih(int index);
    void OpenSceneModel(), CloseSceneModel();   ///< to the picker's camera, and back
    void ApplyChangeModel();                    ///< he takes the kicker's place

    // ---- the bicycle kick's board (results/InGameExtended_BicycleBoard.cpp)
    void Klik_Challenge_Barvek_Terbaik(int mode);   ///< opens it at one of CHALLENGE_BARVEK_RESULT_TYPE_...
    void Klik_Challenge_Barvek_Terbaik_Close();
    const std::vector<ClassChallengeBarvekResult>& getChallengeBarvekResultCurrent() const;
    void initGridChallengeBarvek();                  ///< makes its rows
    void listChallengeBarvekWithOffset(int start);   ///< fills them with that page
    void Klik_ChallengeBarvek_Next(), Klik_ChallengeBarvek_Prev();
    void Klik_ChallengeBarvek_Name_Open(), Klik_ChallengeBarvek_Name_Close(), Klik_ChallengeBarvek_Name_Save();
    Routine SendChallengeBarvekResult(int level, int score);

    // ---- for developers
    void _Click_Test_PopupChallenge_Result();
    void Klik_Test_SendChallengeBarvekResult();
    Routine Test_SendChallengeBarvekResult();                                    ///< thirty results
    void Test_AnimateCelebrationAndRootMotion(), _Klik_Test_Selebrasi_Dance();   ///< each press the next dance
    void Test_AnimateHindariTackle(), TestExplosion();   ///< a man dodges a tackle; a goal bursts

    // ==== for developers: four men follow a carrier (match/testing/InGameExtended_TestRuns.cpp)
    void TestPergerakan_Init(), TestPergerakan_Execute();   ///< its start, one frame
    static bool isInBatas(float xVal, float xMin, float xMax) { return xMin <= xVal && xVal <= xMax; }
    static ResultHelper GetGerakanModel(Vec3 bolaStart, Vec3 bolaEnd, Vec3 posisiAwal, Vec3 posisiEnd);
    static ResultHelper getArahDanGerakanKepiting(Vec3 posisiAwal, Vec3 posisiEnd, Vec3 posisiBola);
    static ResultHelper getArahDanGerakanMajuMundur(Vec3 posisiAwal, Vec3 posisiCurrent, Vec3 posisiBola);
    void AnimateMovement(Object& obj, Player_Script& player, Vec3 posisiAwal, Vec3 posisiNext, Vec3 bolaStart,
                         Vec3 bolaEnd);
    void Test_Kick(), StepTestKick();   ///< testModel's hardest kick, slowly; one frame of it
};
