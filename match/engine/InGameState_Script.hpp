#pragma once
#include "engine/core.hpp"
#include "match/attic/InGameState_Attic.hpp"
#include "match/ball/InGameState_Ball.hpp"
#include "match/control/InGameState_Controls.hpp"
#include "match/control/InGameState_Items.hpp"
#include "match/control/InGameState_Markers.hpp"
#include "match/control/InGameState_Passes.hpp"
#include "match/control/InGameState_TeamPower.hpp"
#include "match/control/InGameState_Touch.hpp"
#include "match/engine/InGameState.hpp"
#include "match/engine/InGameState_Breaks.hpp"
#include "match/engine/InGameState_Core.hpp"
#include "match/engine/InGameState_Frame.hpp"
#include "match/engine/InGameState_SetPieces.hpp"
#include "match/engine/InGameState_Tuning.hpp"
#include "match/engine/MatchBasics.hpp"
#include "match/presentation/AdvertBoards.hpp"
#include "match/presentation/InGameState_Device.hpp"
#include "match/presentation/InGameState_Effects.hpp"
#include "match/presentation/InGameState_Hud.hpp"
#include "match/presentation/InGameState_Menu.hpp"
#include "match/presentation/InGameState_Offers.hpp"
#include "match/presentation/InGameState_Overlay.hpp"
#include "match/presentation/InGameState_Podium.hpp"
#include "match/presentation/InGameState_Sharing.hpp"
#include "match/presentation/InGameState_Supporters.hpp"
#include "match/tactics/InGameState_Tactics.hpp"
#include "modes/InGameState_Penalties.hpp"
#include "modes/InGameState_PenaltyScreen.hpp"
#include "modes/InGameState_Training.hpp"

class ChallengeLevel_Script;
class Iklan;

/// The match controller: owns the match state, the score and the step timer.
class InGameState_Script
    : public MatchAttic,
      // course of the match
      public MatchFlow,
      public MatchTally,
      public MatchPitch,
      public GoalCelebration,
      public MatchClocks,
      public FrameKeeping,
      public MovementTuning,
      public KickTuning,
      // set pieces
      public MatchSetPiece,
      public MatchSetPieceProps,
      // halves, full time and result
      public MatchBreaks,
      public MatchBonusRates,
      public MatchCampaign,
      public MatchBreakPopups,
      // team shape, marking and support runs
      public MatchTactics,
      public TacticsSettings,
      // ball contacts and difficulty
      public MatchBall,
      public MatchBallTuning,
      public MatchDifficulty,
      // passes and assists
      public MatchPassScene,
      public MatchPasses,
      public MatchShots,
      public MatchAssistKinds,
      public MatchAssists,
      // controls
      public MatchRequests,
      public MatchControls,
      public MatchItems,
      public MatchReloads,
      public MatchTouchRequests,
      public MatchTouch,
      public MatchMarkers,
      public MatchShotSight,
      // power of the players
      public MatchTeamPower,
      // camera, display and menu
      public MatchHud,
      public MatchSplash,
      public MatchScoreboards,
      public MatchOpeningCard,
      public MatchCeremony,
      public MatchMenu,
      public MatchSettings,
      public MatchQuickSettings,
      public MatchCameraControls,
      public MatchSwitches,
      public MatchEffects,
      public MatchPodium,
      public MatchAnalytics,
      public MatchDevice,
      public MatchOverlay,
      // supporters, offers and sharing
      public MatchTicker,
      public MatchBanner,
      public MatchCreativeSettings,
      public MatchFeedback,
      public MatchRewards,
      public MatchSharing,
      public MatchCaptures,
      // penalties, challenges and training
      public MatchShootOut,
      public MatchPenaltyProps,
      public MatchPenaltyScreen,
      public MatchTraining,
      public MatchDuties,
      public MatchHelp,
      // for developers
      public DeveloperSwitches,
      public DeveloperScenes,
      // boards
      public AdvertBoards,
      public AdvertDisplays {
public:
    static inline Instance<InGameState_Script> instance;

    static constexpr int order = update_order::kController;
    using enum InGameState;

    // ==== course of the match

    // ---- life cycle (InGameState_Script.cpp)
    void onStart() override;
    Routine StartAsync();             ///< waits for store and backend, prepares the scene, sets initDone
    Routine InitFormasiAndPosisi();   ///< finds the men, the aims and the places of celebrations
    Routine initLaterProps();
    Routine StartWithoutPitch();
    void InitPosisiGawang();
    void InitGoalTarget();
    /// The men have been found, some seconds after initDone: no match can start before.
    bool AreTeamsReady() const { return playersScript.back() && oponentsScript.back(); }

    /// All twenty outfield players, the user's first.
    template <class Work>
    void ForEachMan(Work work) const {
        for (const auto& man : playersScript) work(*man);
        for (const auto& man : oponentsScript) work(*man);
    }

    // ---- into a match and out of it (InGameState_Start.cpp)
    void Init3DProps();         ///< the match scene is entered; before StartGame
    void StartGame();           ///< everything anew; ends in OPENING_CEREMONY
    void StopGame();            ///< back to the menus
    void ForgetPlay();          ///< nothing is left of what was played since; the settings of the match stay
    void StandKeepers();        ///< on their lines, with the ball on the centre spot
    void LoadTeams();           ///< the kits of both teams
    void ApplyNameToPlayer();   ///< the names of both teams on the players
    void SetOpenStadiumAwal_Done();
    int GetOpenStadiumAwal_Done() const;
    void SetOpeningGameFrekuensi();   ///< counts one more opening
    int GetOpeningGameFrekuensi() const;
    void SetDisplayHelp(int count);
    int GetDisplayHelp() const;

    // ---- the frame (InGameState_Driver.cpp)
    void onUpdate() override;
    void onLate() override;
    void onStep() override;
    void ChangeStateMode();   ///< panels and popups of the new state
    void UpdatePerDetik();    ///< InGameState_Timetable.cpp
    void ResetAllAdderInteger();
    void SetSphereState(int value) {
        if (value != sphereState) sphereStatePrev = std::exchange(sphereState, value);
    }
    static void LookAtCustom(Object& source, Vec3 target);   ///< turns it that way, upright

    // ---- kick-off, goals and breaks (InGameState_KickOff.cpp, InGameState_Celebration.cpp)
    void UpdateAll();   ///< one step of the state, once its wait is over (InGameState_Driver.cpp)
    /// Begins a chain of states: its first step comes after the wait.
    void StartChain(InGameState first, float wait_s) { state = first, timeToChangeState = wait_s; }
    void SetLastTouched(Ref<Object> go);
    void Klik_PrepareToKickOff_Continue();   ///< the kick-off button
    void Click_GameStart();                  ///< any control does the same while the kick-off waits
    Routine Click_GameStart_Async();
    void Click_Celebration_Skip();
    Routine DisplaySkipOrPlayChoice();
    Vec3 FirstPlaceOf(const Player_Script& man) const;   ///< in his team's formation, before its lines slide
    void SendTeamsHome();                                ///< everybody walks there
    void ResetGoalCamera() { goalStateCamera = goalTargetPoint = 0, goalStateCameraTimer = 0; }
    /// A man of the team that attacks the end where `kiper` is reacts to PERISTIWA_GOL_GAGAL or PERISTIWA_GOL_SUKSES.
    void SetSceneKhususEvent(const Object& kiper, int peristiwa);
    void setOnSceneKhusus(bool value) { isOnSceneKhususState = value; }
    bool isOnSceneKhusus() const { return isOnSceneKhususState; }

    // ==== boards

    // ---- boards round the pitch (InGameState_AdvertBoards.cpp)
    void InitIklanStadium();   ///< finds them; once a scene
    Routine UpdateReklame();   ///< moves the first row for as long as the scene lives
    void DrawIklanStatic(float dTime);
    void DrawIklanDynamic(float dTime);
    void UpdateDisplayIklan();   ///< the sponsors' strip (InGameState_AdvertDisplays.cpp)

    // ==== set pieces

    // ---- throw-ins, corners and goal kicks (InGameState_SetPieces.cpp)
    void StepSetPiece();   ///< one step of the states THROW_IN to GOAL_KICK_KICKING
    void AwardThrowIn();   ///< stops play, with the whistle, where the ball is
    std::string GetAnimasiThrowIn();

    // ---- who stands where at them (InGameState_Placement.cpp)
    using Outfield = std::span<const Ref<Player_Script>>;   ///< playersScript or oponentsScript
    using Chosen = std::vector<Ref<Player_Script>>;
    Object& SearchPlayerNearBall(Outfield arrayPlayers) const;
    /// A receiver on each mark, and a man of `arrayPlayersDempet` beside him. `pelempar` is the taker's number.
    void PlacePlayerThrowInNew(Outfield arrayPlayers, int pelempar, std::span<const Ref<Object>> posisiArr,
                               Outfield arrayPlayersDempet);
    Chosen PlacePlayerCornerKickNew(Outfield arrayPlayers, int pelempar,
                                    const ChallengeLevel_Script& challengePosisiFormasi);
    void PlacePlayerCornerKickNewAsDefender(Outfield arrayPlayers, const ChallengeLevel_Script& challengePosisiFormasi);
    void ResetKiper();          ///< both keepers rest, without colliders
    void ResetKiperDanBola();   ///< and the ball lies on the centre spot
    void MakeKeepersSolid();    ///< by himself a keeper gets his collider back only when he stops resting

    // ==== halves, full time and result

    // ---- what the clock brings (InGameState_Halves.cpp)
    void StepHalves();   ///< the step of PLAYING: half time, the offer of more time, full time
    void Klik_AdditionalTime_Open();
    void Klik_AdditionalTime_Close();
    void Klik_AdditionalTime_Activate();
    void Klik_AdditionalTime_Success();                ///< the video has been watched
    void Klik_Popup_AddtionalTime_Close_Sementara();   ///< while it plays
    void Klik_PopupMidhalfIklan_Continue();
    void Klik_PopupFirstHalf_Continue();
    void Klik_PopupSecondHalf_Continue();
    static int GetNilaiSkor(int skorKita, int skorLawan);   ///< points: 3, 1 or 0
    int PossessionPercentKita() const;

    // ---- popups of goals and breaks (InGameState_BreakPopups.cpp); start them with `start` or in their Run
    Routine ShowPopupGolScore();
    Routine ShowPopupMidhalfIklan();   ///< a half is over
    Routine ShowPopupMidhalf();
    Routine ShowPopupEndFull();
    void ShowPopupEndResume();               ///< what the result means
    Routine Show_PopupPowerTooLow_Async();   ///< InGameState_TeamPower.cpp

    // ---- the result goes to ranks, competition and backend (InGameState_Result.cpp)
    void Klik_PopupEndResume_Continue();
    static int CupGroupPointsBefore(int level);   ///< of the stored matches

    // ---- coins for the match (InGameState_Bonus.cpp)
    void UpdateBonusMatchFromServer();
    void CheckForQuickGoal();   ///< at every goal of the user's
    void SetSpesialBonusPialaDunia(int putaran);
    void SetSpesialBonusPialaDuniaFinalRound(int level);
    void Klik_PopupEndBonus_Show();
    Routine ShowPopupEndBonusAsync();   ///< counts them up
    void Klik_PopupEndBonus_Claim();
    static void PayUnclaimedBonus();   ///< also what was still being counted when the game was ended
    static int RatingGet();            ///< 0 until the player has rated the game
    void Click_Rating_Open();

    // ---- the built-in campaign (InGameState_Campaign.cpp)
    void ReInitBabak();   ///< notes the score at the end of each half, and moves the campaign on
    GameScore GetGameScoreCurrent() const;

    // ==== team shape, marking and support runs
    // ---- offside line, support runners, tackle gate (InGameState_Tactics.cpp)
    void UpdatePosisiTerkiriKitaZ(Player_Script& val);   ///< he reports himself for the offside line
    void UpdatePosisiTerkiriLawanZ(Player_Script& val);
    void SetPlayerKitaTerdekatPertahanan(Player_Script& kita);   ///< he offers himself as the deepest defender
    void SetPlayerLawanTerdekatPertahanan(Player_Script& lawan);
    void ValidatePosisiOffside();                            ///< sends the computer's men back onside
    void UpdateTandemLawan_KananKiri(bool isUpdateTandem);   ///< true: only fills an empty place
    void UpdateTandem_Remove(Player_Script& val);
    bool IsTimeToTackle(std::string_view tag);   ///< a yes starts that team's wait anew
    // ---- marking (InGameState_Marking.cpp)
    void PenjagaanAreaKitaAdd(int number);   ///< that attacker came into the zone which the user's team defends
    void PenjagaanAreaLawanAdd(int number);
    void PenjagaanAreaKitaRemove(int number);
    void PenjagaanAreaLawanRemove(int number);
    void RefreshMarking(float dt_s);   ///< each frame of play: pairs anew from time to time
    void UpdatePasanganPenjagaan();
    void ResetPenjagaan(bool toResetFormation);   ///< true: also sends everybody to his place in the formation

    // ==== ball contacts and difficulty

    // ---- how hard the computer plays, and the mark of a released ball (InGameState_Ball.cpp)
    int GetLevelOfRevengeLawan() const { return levelOfRevengeLawan; }
    void ActivateLevelOrRevengeLawan();   ///< the level becomes the user's lead: at every goal
    void ForceLevelOfRevengeLawan();      ///< 4 in minutes 25 to 29 of a half: in every frame of play
    void SetTingkatKesulitan();
    void MatikanSementaraCollider();   ///< marks all outfield players for 0.5 s or 5 m of the ball's way
    void MatikanSementaraColliderOff();

    // ==== passes and assists
    // ---- who should get the ball; numbers, -1 for nobody (InGameState_Receivers.cpp)
    void initRole(std::string_view tag, std::string_view formasi);    ///< "4-4-2": the lines of that team
    int GetSasaranPassingMode2(std::string_view tag, int no) const;   ///< a free team-mate of the man `no`
    int GetPlayerTerdekatGawangLawan(int no) const;   ///< the best placed for an assist of the user's man `no`
    int GetPlayerTerdekatGawangKita(int no) const;    ///< and of the computer's
    int GetOponentTerdekatGawangKita(int no) const;   ///< the computer's other man nearest to the user's goal
    /// Nearest to the ball first. None of them is the kick-off's taker any more.
    static std::vector<Ref<Player_Script>> GetPemainTerdekatZero(std::span<const Ref<Player_Script>> team);
    // ---- the pass under way (InGameState_Receivers.cpp)
    void SetSasaranPassing(Player_Script& target), SetSasaranPassingOff();
    void DrawSasaranPassing() {}
    void setTargetPassingKita(int no), setTargetPassingLawan(int no);   ///< marks where he stands
    void UpdateSasaranPassingPosition();                                ///< takes the marks away after a while
    void SetOnAfterPassing(Player_Script& passer);
    void setSphereArea(int no) { sphereArea = no; }
    // ---- assists (InGameState_Assists.cpp; their kinds: AssistKind.cpp)
    void Click_Control_Assist_Pure();   ///< the assist button
    void InitAssistOnCornerKick(std::vector<Ref<Player_Script>> targets, Player_Script& pengumpan);
    void Click_Control_Assist_Pure_OnCornerKick_Select();   ///< the next target
    void Click_Control_Assist_Pure_OnCornerKick();
    void ShowHidePenandaCornerKick(bool val);
    void Click_Control_Assist_Pure_AsLawan();   ///< the computer's, to its best placed man
    void Click_Control_Assist_Pure_AsLawan_OnCorner(Player_Script& pengumpan, Player_Script* penerima);
    void Do_Assist_Lawan(Player_Script* passer, Player_Script& target);   ///< no passer: the computer's active man
    void Do_Assist_Lawan_As_Penerima(Player_Script& target), Do_Assist_Kita_As_Penerima(Player_Script& target);
    void GetAssistAnimasi(Vec3 posSumber, const Player_Script& penerima);   ///< chooses his clip for a ball from there
    const char* GetAssistName() const { return arrAssistName.at(assistMode); }
    void SetTargetAssistPosisi(Vec3 point) { targetOnAssistPenerima = point; }

    // ==== controls

    // ---- the pad as a whole, and its stick (InGameState_Controls.cpp)
    void ResetControlRequests();   ///< forgets all that was asked for, and lets time run
    void ShowGameControl();
    void Klik_Toggle_ControlMode();
    void Apply_Toggle_ControlMode();
    void SetTimeScale(float val);   ///< the controller's own hold on the game's time; 1 ends it
    void ReadJoystick(float dt_s);
    bool IsOnThreshold(float x, float y);   ///< the stick counts as pushed; sets movementSpeedOwner
    void WatchJoystickAfterUpdate();        ///< its hint in play; outside play it is centred once
    void ResetButtonDirection();
    Player_Script* ControlledPlayer() const;   ///< the user's carrier, else the man whom the ball has chosen
    /// Stars on a button of the layout that is shown.
    void PlayPressEffect(const std::vector<Ref<Object>>& button) const;

    // ---- passing, shooting, tackling, switching (InGameState_Buttons.cpp)
    void Klik_Control_PassDown(), Klik_Control_PassUp();   ///< a short press is low, a long one high
    void Klik_Control_Shoot_High();
    void GrowKickAngle(float dt_s);
    void Klik_Control_Sprint(), Klik_Control_Sprint_End();
    void Click_Control_Sprint();   ///< a burst of speed
    void Click_Control_Style();
    Routine DisplayMessageJumpMax();
    void Click_Control_Tackle();   ///< when the man may
    void Klik_Control_Tackle();
    void RefreshTackleButton();
    void AktivateTackleBtn(bool val);
    bool isTackleEfekOwned() const { return TACKLE_EFEK_OWNED; }
    void Click_Control_Rebut_Down(), Click_Control_Rebut_Up();   ///< stealing
    void UpdateControlRebutInfo();
    void Click_Control_Switch();
    void SetSwitchControlEnable(bool val);

    // ---- the power shot (InGameState_PowerShot.cpp)
    void Click_Control_ShootGledek_Down();          ///< at the goal, for an item
    void Click_Control_ShootGledek_Down_Banana();   ///< curled, for an item; also a corner
    void Click_Control_ShootGledek_Down_Free();     ///< along the facing
    void Click_Control_ShootGledek_Up();
    void Click_Control_ShootGledek();   ///< pays, and asks for the charged shot
    void RunShotCharge();
    void ShowShootCounter();
    void ShowHideShootCounter(bool val);

    // ---- items and offers (InGameState_Items.cpp)
    void FindItemButtons();
    void RefillMatchStock();   ///< at the start of a match
    /// False, with the message that it is used up, when the move must be refused: AllowItem("curl"_item).
    bool AllowItem(const WalletItem& item);
    void SpendItem(const WalletItem& item);
    void UpdateControlStatusAvailability();
    void RefreshItemCounts(), WriteItemCounts();
    void ShowPerformanceControlUnderMessage();
    void KeepEmptyItemMessageUp();
    void Klik_UnderPerformanceMessage_Close();
    void Klik_PaketBanana_Watch();     ///< asks for the video that brings a pack
    void Klik_PaketBanana_Success();   ///< it has been watched
    static bool isOnChallengeMode();   ///< also in penalty practice and table soccer: see InGameExtended::isOnChallenge
    void ReloadEmptyItems();           ///< these three: InGameState_Reloads.cpp
    void UpdateReload();
    void ResetReloadVisibility_All();
    void Klik_Control_Autonomous_Activate();
    void Klik_Control_Autonomous_ConfirmYes(), Klik_Control_Autonomous_ConfirmNo(), Klik_Control_Autonomous_Close();
    void Klik_Control_Assist_UI_Update();
    void OfferSemiAutoOnce();

    // ---- taps and drags on the pitch (InGameState_Touch.cpp)
    void SetSasaranBaru(Vec3 point);   ///< pass there
    void AgePassTarget(float dt_s);
    void Klik_Toggle_DragControl();
    void setSlidingTouchStart(Vec3 point), setSlidingTouchEnd(Vec3 point);
    void setSlidingTouchOff(Vec3 point);   ///< calls off the slide of the man who stands there
    void AgeSlidingMark(float dt_s);
    void DrawSegmentDrag(Vec3 from, Vec3 to), SegmentDrag_Off();   ///< the way of a slide
    void SetSasaranBaruDrag(const std::vector<Vec3>& way);         ///< shoot along it
    void DestroySimulasiDrag();

    // ---- markers and the shot's sight (InGameState_Markers.cpp); each switch may be called in every frame
    void EnableShuriken_(bool val), EnableShuriken_Owned(bool val), EnableShuriken_Normal(bool val);
    void EnableShuriken_Sprint(bool val), EnableSprintIndikator_(bool val);
    void EnableShuriken_Target(bool val), EnableShuriken_Direction(bool val);
    void EnableSasaranPassingPlace(bool val), EnableSasaranCornerPlace(bool val), EnablepopupCornerHelp(bool val);
    void EnableDragDistanceObject(bool val), EnableAutoDirection_(bool val), EnablePopupArahShoot(bool val);
    void MarkControlledPlayer();
    void RefreshPlayerMarkers();
    void DetectAutoDirection();
    void TriggerPosisiArahShootGawang(bool val);   ///< the carrier has turned to the goal, or away
    void LocateArahShootPenanda(const Player_Script& pl);
    Vec3 LocateArahShoot(const Player_Script& owner, Vec3 target);   ///< where that way crosses the goal line
    void RefreshShotSight(float dt_s);
    void RelocatePosisiArahShootGawang();
    static float GetAngle(Vec3 source, Vec3 baseDirection, Vec3 endDirection);   ///< signed, about `source`

    // ==== power of the players

    // ---- the gate and the top-up (InGameState_TeamPower.cpp)
    void CekStamina();   ///< hands the levels to the men and sums them up
    bool IsUnderStamina() const { return ENABLE_POWER_MANAGEMENT && avgPowerTimKita < avgPowerMinimum; }
    bool HoldForTeamPower();   ///< in play: opens or closes the refusal; true while it holds
    void CekStamina_UpdateGUI();
    void Klik_PopupPowerTooLow_Open(), Klik_PopupPowerTooLow_Close(), Klik_PopupPowerTooLow_Recharge();
    void Klik_AddOtomatisStaminaPemain();
    Routine AddOtomatisStaminaPemainAnimate();
    void AddOtomatisStaminaPemain();   ///< spends all stamina points, from the forwards back
    // ---- the older power meter
    void UpdateTolvashInAppState();
    int GetTeamPowerClass() const;   ///< 3 optimal, 2 medium, 1 low
    int GetTeamPower() const;        ///< percent

    // ==== camera, display and menu

    // ---- panels over the pitch (InGameState_Hud.cpp)
    using Panels = std::vector<Ref<Object>>;
    static void DisableArr(const Panels& arrKomponen);   ///< hides those that exist
    static void MoveInArr(const Panels& arrKomponen);    ///< shows those that exist
    static void EnableArr(const Panels& arrKomponen);    ///< shows them; all must exist
    static void DisableArr(const Ref<Popup>& panel), MoveInArr(const Ref<Popup>& panel);   ///< one that slides in
    Routine DisableArrWithLatency(Panels arrKomponen, float latency);
    Routine MoveInArrWithLatency(Panels arrKomponen, float latency);
    Routine EnableWithLatency(Ref<Object> obj, float time);
    Routine DisableWithLatency(Ref<Object> obj, float time);
    void DisableAll(const Panels& arrExc = {});   ///< popups, scoreboards and controls, but for these
    void ApplySettingGamepadOff();                ///< hides stick and buttons
    void Klik_Toolbar_Show(), Klik_Toolbar_Hide();
    void Klik_CameraMode_Show(), Klik_CameraMode_Hide();
    void Klik_Legenda_Show(), Klik_Legenda_Hide();   ///< the minimap
    void Klik_ShowAll(), Klik_HideAll();             ///< these three and the chat line

    // ---- splashes (InGameState_Splash.cpp)
    void Show_Splash();   ///< asks for the emblem: every second time, 6 s apart
    void Test_Show_Splash() { Show_Splash(); }
    Routine ShowSplash_Async();
    Routine DisplaySplashMessage(std::string message, float delay = 1.6f);   ///< a line of text; start() it
    Routine DisplaySplashMessageFaster(std::string message);
    void DisplaySplashMessageDirect(std::string_view message);   ///< stays until it is closed
    void Klik_CloseSplashMessage();

    // ---- scoreboards and banners (InGameState_Scoreboards.cpp)
    void Klik_Scorebig_Open();
    Routine ShowScorebarBig();
    void LoadPopupScoreBig();   ///< both line-ups; also gives each man his power
    void ShowSquadPower();
    void RefreshScoreBigProps();
    void Click_Setting_TeamName_Apply();   ///< after a team has been renamed
    void ShowPopupPerformanceActivePlayer(), HidePopupPerformanceActivePlayer();
    /// The banner stays over this man's head in every picture.
    void DrawPopupPerformanceActivePlayer(Object& man, int power, std::string_view nama);

    // ---- opening card and ceremony (InGameState_Opening.cpp)
    Routine ShowPopupOpening();
    void UpdatePopupOpeningOnChange();
    void Click_GameInfo();
    Routine ShowPopupStartOptions();
    void _Click_ShowGame(), UpdateTotalCoin(), _Click_Back();
    void Klik_Avatar_Open(), Klik_Avatar_Close();
    void PlacePlayerToOpeningCeremony(int step);
    void AnimateOpeningCeremonySync();   ///< one frame of it
    void Klik_Opening_Skip();

    // ---- the menu and the pauses (InGameState_Menu.cpp)
    void Click_GameMenu_Open();
    Routine ShowPopupGameMenu();
    void Click_GameMenu_SubContent_Display(int mode);   ///< 0 inventory, 1 customisation, 2 general
    void Click_GameMenu_Resume();
    void Click_GameMenu_Exit(), ShowPopupGameMenuExitConfirm();
    void Click_GameMenu_Exit_ConfirmYes(), Click_GameMenu_Exit_ConfirmNo();
    void Click_GameMenu_Sementara_Close(), Click_GameMenu_Sementara_Open();   ///< only the page, nothing else
    void OpenSettingsAtHome();
    void CloseMenuPage();   ///< in a match: resumes
    void Klik_GamePause(), UpdateChangePauseGUI();
    void Click_PauseResume();
    void EndPauses();   ///< both

    // ---- creative settings: each Kreatif button opens that editor (InGameState_Creative.cpp)
    void Click_Setting_Kreatif_Stadium(), Click_Setting_Kreatif_Koreografi(), Click_Setting_Kreatif_GoalEffects();
    void Click_Setting_Kreatif_GoalExpression(), Click_Setting_Kreatif_FireballEffects();
    void Click_Setting_Kreatif_GoalCelebration(), Click_Setting_Kreatif_GoalDance();
    void Click_Setting_Kreatif_PlayerName(), Click_Setting_Kreatif_TeamName();
    void Click_Setting_Kreatif_TeamName_Kita(), Click_Setting_Kreatif_TeamName_Lawan();
    void Klik_Menu_Koreo_Display();   ///< a preview of the choreography
    void OpenChampionsDances();
    void initSelebrasiAvailable();   ///< fills CelebrasiGolAktifList
    void Click_Setting_SelebrasiActivate(int no), SelebrasiSave(), SelebrasiLoad(), Klik_TestSelebrasiData();

    // ---- general settings (InGameState_Settings.cpp)
    void ApplySetting();        ///< all that is read back from the store
    void ShowSettingLabels();   ///< of the rows that it leaves alone
    void LoadSettingAudioOnOff();
    void ApplySettingAudioOnOff(), ApplySettingAudioTheme(), ApplySettingNuansa(), ApplySettingStadium();
    void ApplySettingGamepad();   ///< shows stick and buttons
    void InitSettingSlowMotionOnGoal_OnOff(), ApplySettingSlowMotionOnGoal_OnOff(), ApplySettingReplayOnOff();
    void Click_Setting_TolvashPremium();
    void Click_Setting_AudioOnOff(), Klik_PopupSound_Toggle(), Click_Setting_AudioVolume(), Click_Setting_AudioTheme();
    void Klik_Audio_Pause(), Klik_Audio_Resume();
    void Click_Setting_Nuansa(), Click_Setting_Lapangan(), Click_Setting_Stadium(), Click_Setting_EfekGawang();
    void Click_Setting_Gamepad(), Click_Setting_Gamepad_Preview(), Klik_ToggleControl();
    void Click_Setting_SlowMotionOnGoal_OnOff(), Click_Setting_ReplayOnOff();
    Routine MenuHideShowPreview();
    Routine TurnOff_ApplySettingGamepad();
    void EndPreviews();   ///< whatever a setting is showing at the moment

    // ---- choices before a match (InGameState_QuickSettings.cpp)
    void Update_QuickSetting_GUI();
    void Klik_QuickSetting_OpenFromSquare(), Klik_QuickSetting_Close(), Klik_QuickSetting_Back();
    void Click_Setting_Difficulty(), Click_Setting_FormasiSerangan(), Click_Setting_FormasiBertahan();
    void Klik_BtnChangeFormasiSeranganKita(), Klik_BtnChangeFormasiBertahanKita();
    void Klik_Game_Duration_Open(), Klik_Game_Duration_Close();
    void Klik_Game_Duration_Pilih(int selected);
    void Klik_Game_Duration_UI_Update(), Klik_Game_Duration_ConfirmYes();
    void Click_Setting_Durasi();   ///< the next duration
    void ApplySettingDurasi();
    void ShowFormationLabels();

    // ---- camera controls and switches (InGameState_Switches.cpp)
    void Klik_CameraMode_Activate(int num);
    void ApplyKameraMode();
    void Klik_Menu_KameraDistance(), Click_ChangePosisiKamera();
    float GetKameraDistance();
    void Klik_ZoomInfo_Show(float val);
    void Click_ToggleCameraNum(), Click_ToggleCameraNum(int num), Click_ToggleCameraDistance();
    void ValidateCameraFOV_OnPlaying() {}   ///< nothing to do: the follow sets its own view
    void Klik_Toggle_BallSize(), Apply_Toggle_BallSize();
    void Klik_Toggle_NightMode(), ShowNightMode(), ApplyNightMode();
    void Klik_Menu_Fire_Effect(), ApplyFireEffectButton();
    void Klik_Menu_Goal_Effect(), ApplyGoalEffectButton();
    void Klik_Stadion_Toggle1(), Klik_Stadion_Toggle2(), Klik_Stadion_Toggle3(), Klik_Stadion_Toggle4();
    void SetBubbleExpresso_On(Player_Script& pl, Object& bubble);
    void SetBubbleExpresso_Off();
    bool isAllowedToBubbleOperan();   ///< one call for the ball in 5 s; a yes counts as one

    // ---- particles and the men's faces at the end (InGameState_Particles.cpp, InGameState_FinalWhistle.cpp)
    void StartParticleGol(bool loop), StopParticleGol(), StopParticleGolSamping2();
    void StartParticleEndGameWin(bool loop), StopParticleEndGameWin();
    void StopParticleAwal();
    Routine DisplayParticleCelebrationGol(bool loop);
    Routine DisplayParticleCelebrationEndGameWin(bool loop);
    Routine DisplayParticleKembangApiKitaStart(), DisplayParticleKembangApiKitaStop();
    Routine DisplayParticleKembangApiLawanStop(), DisplayParticleKameraStart();
    Routine DisplayParticleGol(bool isBunuhDiri);   ///< the burst at the goal; true: an own goal
    Routine PlayClapAsync();
    void ApplyParticleGol();   ///< the next of the user's pictures for each burst
    void ChangeParticleGol();
    void EnableKerlapKerlip_(bool val);
    void SetOnEndGameState(), SetOnEndGameEkspresi(), SetOnEndGameState_Off();
    static bool isReligiusState();   ///< in the player's country winners give thanks on the ground

    // ---- what strikes a goal frame (InGameState_GoalFrames.cpp); true: the user's goal
    Routine DestroyGawang(bool isKebobolanGawangKita, int tipe);
    Routine DestroyGawang(bool isKebobolanGawangKita);   ///< with the effect chosen for this match
    Routine TenggelamkanGawang(bool isKebobolanGawangKita);
    Routine DisplayAndHideTenggelamkanIcon();
    void RestoreGoalFrames();   ///< ends all of that: both stand whole in their places

    // ---- events for the statistics (InGameState_Analytics.cpp)
    static void FirebaseEventLog(std::string_view nama);   ///< sent 1.2 s of game time later
    static void FirebaseEventLog(std::string_view nama, std::string_view param, int value);
    static void FirebaseEventLogStatic(std::string_view nama);   ///< from any thread; waits for a match
    void SendQueuedEvents();   ///< late in each frame of a match: empties that queue every 5 s
    Routine FirebaseEventLogAsync(std::string nama);
    Routine FirebaseEventLogAsync(std::string nama, std::string param, int value);

    // ---- weak machines (InGameState_Device.cpp, InGameState_DevicePanel.cpp)
    void UpdateFPSAndDebug();   ///< in every frame
    float GetFpsRecent() const;
    void ValidateTuneUpNecessity();
    void Klik_Optimization_Show(), Klik_Optimization_Close();
    void Klik_Optimization_Manual_Yes(), Klik_Optimization_Manual_No();
    void Optimize_Stadium_Dll();
    void EnableStadiumDll(bool val);   ///< true: all its detail
    void HideStadiumPagar(), ShowStadiumPagar();
    void Klik_FPS_Show(), Klik_Optimize_Open(), Klik_Optimize_Close();
    void Klik_Optimize_HideAds(), Klik_Optimize_HideBuilding(), Klik_Optimize_HideStadiumBanner();
    void Klik_Optimize_HideStadium(), Klik_Optimize_DestroyStadium(), Klik_Optimize_Camera();
    void Klik_Optimize_PlayerSkin(), Klik_Optimize_PlayerColor();
    void Klik_Optimize_PlayerOffLogic(), Klik_Optimize_PlayerHide();

    // ==== supporters, feedback and sharing

    // ---- the supporters' ticker (InGameState_Ticker.cpp)
    void initTicker();

    // ---- rating, suggestions and privacy (InGameState_Feedback.cpp)
    static void RatingSet(int rating), RatingChallengeSet(int rating);   ///< 1: matches, or challenges, ask no more
    static int RatingChallengeGet();
    void Click_Rating_ExecuteOnStar(int star);   ///< from 0
    Routine ExecuteRatingOnStarAsync(int star);
    void Click_Rating_Execute();   ///< to the game's page in the store
    void Click_Rating_OpenFrameMessage(), Click_Rating_SubmitMessage(), Click_Rating_Close(), Click_Rating_Skip();
    void Klik_PopupSaran_Open(), Klik_PopupSaran_Close(), Klik_PopupSaran_Send();
    void Klik_PopupGdpr_Open();   ///< asks for consent to the privacy policy, then saves the profile
    void Klik_Gdpr_Agree(), Klik_Gdpr_Age(), Klik_Gdpr_Consent();   ///< each flips one answer
    void Klik_PopupGdpr_AgreeAll(), Klik_PopupGdpr_Agree(), Klik_PopupGdpr_Close();
    void Klik_PopupPrivacy_Open(), Klik_PopupPrivacy_Close();

    // ---- inviting friends (InGameState_Sharing.cpp, InGameState_Invitations.cpp)
    static std::string GetPretext();   ///< the invitation, by the player's country
    void Klik_ShareLink_Open(), Klik_ShareLink_Close(), Klik_ShareLink_ViaWhatsapp(), Klik_ShareLink_ViaOther();
    void Klik_ShareLink();   ///< in one step, without a bonus
    void Klik_ShareLinkResult(std::string_view result, std::string_view shareTarget);   ///< logs how it went
    void Klik_ShareLink_ConfirmOpen(), Klik_ShareLink_ConfirmClose();                   ///< asks whether he has shared
    void Klik_ShareLink_ConfirmYes(), Klik_ShareLink_ConfirmNo(), ValidateShareLink_Bonus();
    Routine ShowPopupShareLinkConfirm(), GiveShareLinkBonus();
    static int getShareLinkBonus(std::string_view tanggal);       ///< coins paid on that date
    static void updateShareLinkBonus(std::string_view tanggal);   ///< one bonus more

    // ---- posts, and the game's own pages (InGameState_Sharing.cpp)
    Routine LoadFacebook();   ///< starts the service that posts go through
    void OnInitComplete();    ///< it reports
    void Klik_PopupFirstHalf_Facebook(),
        HandleFBLanjutBabak(std::string_view result);   ///< half time's post; the answer
    void Klik_Sosmed_Open();
    void Klik_Sosmed_Open_onChallenge(PosisiTutorialChallenge tipe);
    void Klik_Sosmed_Close();
    void Klik_Sosmed_Pilih(int pilihan);   ///< one of PILIHAN_SOSMED_...
    void Klik_Tutorial_Open_Youtube(), Klik_Tutorial_Open_Sosmed();

    // ---- screenshots (InGameState_Captures.cpp); each call of a counter takes a number
    static int getScreenshotCounter();
    static std::string getScreenshotCounterNewName();
    void Klik_CaptureScreen();
    Routine captureScreen(std::string fileName);   ///< a part of the screen
    void ShareScreenshotWithText(const std::string& text);
    Routine delayedShare(std::string screenShotPath);   ///< writes that file, and tells the player where it lies

    // ---- recordings (InGameState_Captures.cpp); what a recorder would do is empty
    static int getVideoCounter();
    static std::string getVideoCounterNewName();
    static std::string GetVideoPath();   ///< empty when there is none
    static bool IsFileRecordReady();
    void CopyVideoRecording();   ///< keeps the newest
    Routine CopyVideoRecording(std::string path, std::string pathNew);
    void Klik_Challenge_Video_Record_Start() {}
    void Klik_VideoContent_Play_Last();                        ///< the replay of a match
    void Klik_Challenge_Video_Play_Last();                     ///< of a challenge
    Routine PlayLastRecord(), CheckIfLastRecordNeverFound();   ///< waits for it; gives up after 10 s
    void Klik_VideoContent_Close();

    // ==== penalties, challenges and training

    // ---- penalties: opening and turns (modes/penalties/InGameState_Penalties.cpp)
    void _Click_Pinalti_Open();   ///< practice or the shoot-out, as pinaltiMode says
    static void Shuffle(std::vector<int>& list);
    void _Click_Pinalti_Init_Next();                          ///< sets up the next kick
    void Populate_PinaltiPosisi(), _Click_Pinalti_Kamera();   ///< the camera's places for it; the next of them
    void SetSeragamKiper_OnPinalti(bool isPinaltiKita), SetSeragamKiper_OnPinaltiReset();   ///< the keeper's kit
    // ---- the kick (InGameState_PenaltyKick.cpp)
    void _Click_Pinalti_Execute();     ///< one frame of it
    void GoOnToNextKick();             ///< the user has seen enough of the last one
    Vec3 GetSasaranShooting() const;   ///< the computer's aim, by its level
    // ---- their screen (InGameState_PenaltyScreen.cpp)
    void Klik_PinaltiTanding_Open(), Klik_PinaltiTanding_Start();   ///< the panel before a shoot-out
    void DisplayPinaltiTips(), _Click_Pinalti_Tips_Close();
    Routine PinantiDisplayInfoGiliran(), PinantiDisplayHelp();   ///< whose turn it is; how to shoot
    Routine PinantiHideScoreAfter();   ///< the score is shown, then makes way for the controls
    void _Click_PinaltiSelebrasi_Open(), _Click_PinaltiSelebrasi_Close(), _Click_PinaltiSelebrasi_Change(int index);
    void pinaltiSelebrasiApply();   ///< fills pinaltiSelebrasiActivated
    void _Click_PinaltiEfekGawang_Open(), _Click_PinaltiEfekGawang_Close(), _Click_PinaltiEfekGawang_Change();
    // ---- their end (InGameState_PenaltyResult.cpp)
    Routine _Click_Pinalti_Done1_Open();                                 ///< the final score
    void _Click_Pinalti_Done(), _Click_Pinalti_Done1_Continue();         ///< to it; on from it
    void _Click_Pinalti_Done2_Open(), _Click_Pinalti_Done2_Continue();   ///< the result; out of the mode
    Routine AnimateSkorNambahWinEnd(bool win, std::string pesan);        ///< shows stars and counts coins
    Routine PinaltiDisplayIklanClosing();
    void _Click_Pinalti_Exit_Confirm(), _Click_Pinalti_Exit_Confirm_No(), _Click_Pinalti_Exit_Confirm_Yes();
    // ---- their controls (InGameState_PenaltyControls.cpp)
    void Klik_Challenge_Control_Open(bool val);   ///< stick and shoot button
    void _Click_Pinalti_MoveKita_Switch();        ///< the dives to left and right change places
    void Klik_Kiper_Control_Hide(), EnablepopupPinaltiKiperKitaControlAtas(bool val);
    void Klik_Kiper_GeserKiri() { isKiperGeserKiri = true; }
    void Klik_Kiper_GeserKiriDone() { isKiperGeserKiri = false; }
    void Klik_Kiper_GeserKanan() { isKiperGeserKanan = true; }
    void Klik_Kiper_GeserKananDone() { isKiperGeserKanan = false; }

    // ---- buttons that challenges and penalties share (modes/challenge/InGameState_ChallengeButtons.cpp)
    void Click_Control_ShootGledek_Down_Banana_Freekick_Challenge(), Click_Control_ShootGledek_Down_Pinalti_Challenge();
    void Click_Control_ShootGledek_Up_Freekick_Challenge(), Click_Control_ShootGledek_Up_Banana_Challenge();
    void Click_Control_ShootGledek_Up_Pinalti_Challenge();
    bool EndChallengeCharge();                           ///< time runs again; false when no button was held
    void _Clik_Challenge_Control_Execute(float skala);   ///< takes the penalty with that charge, 0.2 to 1
    /// The user's keeper dives; true: low.
    void _Click_Pinalti_MoveKita_Left(bool bawah), _Click_Pinalti_MoveKita_Right(bool bawah);
    void _Click_Pinalti_MoveKita_Center(bool bawah);

    // ---- the panel from which a match or a training starts (modes/InGameState_Training.cpp)
    void Klik_Training_Open(), Klik_Training_Close();
    Routine GrowTrainingPanel();
    void ColoringBtnRealMatch();
    void Klik_Training_Start();   ///< the first training at once, later ones by way of the number of opponents
    void Klik_Training_ShowAdjustment(), Klik_Training_ShowAdjustment_Close();
    void Klik_Training_AddOponent(), Klik_Training_SubOponent();
    void Klik_Training_StartTraining(), Klik_Training_Start_AdjustOponent();
    void Klik_Training_RealMatch();   ///< unless a duty is open
    void CleansingPemainState();      ///< men and keepers are ready for a kick-off
    void Klik_Training_Reset(), Klik_Training_OpenScoreBig(), Klik_QuickSetting_Open();
    void Klik_ChallengeMini_Open(), Klik_ChallengeMini_Close();
    void Klik_Training_Exit_Confirm(), Klik_Training_Exit_No();
    void Klik_Training_Exit_Yes();   ///< back to the panel, from a training or a match
    void Klik_TrainingReward_Open(), Klik_TrainingReward_Claim(), Klik_TrainingReward_Close();
    void EnableButtonExtra(bool val);   ///< the buttons of the four items
    void ValidateControlExtra() {}
    void SetTrainingGUIEnable(bool val);

    // ---- the guide through the controls (modes/InGameState_Guide.cpp)
    Routine Klik_Help_ControlMode();   ///< its five lessons; it runs in guideRun
    void EndControlGuide();            ///< wherever it is: nothing of it stays or comes later
    void Klik_Training_HelperSkip();
    void AnswerLessonByKey();   ///< does for the keyboard what the lesson wants to be clicked
    void Update_UIText();       ///< the texts of its lessons
    void PutRingAt(Vec2 pixel), PutRingAround(const Widget& target);

    // ---- a golden moment (modes/moment/InGameExtended_Moment.cpp)
    void InitChallenge_CornerKickEvent(ChallengeLevel_Script& level);   ///< lays out the user's corner

    // ---- what is due before a match on the first day (modes/InGameState_Duties.cpp); each Set counts one more
    static int GetTrainingBeforeMatchNum(), GetChallengeBeforeMatchNum();
    static void SetTrainingBeforeMatchNum(), SetChallengeBeforeMatchNum(), incRealMatchCounter();
    bool Validate_TrainingBeforeMatch();   ///< the duty is done; also decides whether the guide runs
    bool Validate_ChallengeBeforeMatch();
    void ValidateKewajiban();   ///< both teams and the marks of open duties on the panel
    void Klik_TrainingBeforeMatch_Open(), Klik_ChallengeBeforeMatch_Open(), Klik_TrainingBeforeMatch_Close();
    void Klik_TrainingBeforeMatch_Done();

    // ---- help (modes/InGameState_Help.cpp)
    void Klik_OpeningStart();       ///< the button of the opening's card
    void Klik_OpeningStartDone();   ///< on to the kick-off
    void Klik_Help_Menu_Open(), Klik_Help_Menu_Next(), Klik_Help_Menu_Close();
    void Klik_Help_Control_Open(), Klik_Help_Control_Close(), Klik_Help_End();
    Routine helpMenuOpenAsync(int mode);   ///< builds a page piece by piece: 0 the game, 1 the controls
    void Klik_PopupHelp_Open(), Klik_PopupHelp_Close();
    void _Click_ShowGameTips(), _Click_CloseGameTips();
    Routine StartOptions_ShowGameTips(), DisplayPopupInitialTips();

    // ==== for developers

    // ---- what is painted straight over the picture (InGameState_Overlay.cpp); sizes in px
    void DrawTitipan(), DrawOtherButton(), DrawHistoris();   ///< both teams' texts; the top bar; the title's step

    // ---- switches, and short cuts to a situation (match/testing/InGameState_TestSwitches.cpp)
    void DebugGrafik();              ///< one frame of the panels over the men
    std::string DrawDebug() const;   ///< how the match stands, in some lines
    void Click_Hide_Dev_Mode(), Klik_Test_ChangeTargetFrameRate();
    void _Click_Toggle_Player_DetektorArah(), _Click_Toggle_Player_DetektorPemain();
    void _Click_Toggle_Player_DetektorMesh();
    void _Click_Toggle_Disable_Trigger(), _Click_Toggle_Disable_Collision(), _Click_Toggle_Disable_AnimatorIK();
    void _Click_Toggle_Player(), _Click_Toggle_Player_Logic(), _Click_Toggle_Stadium_Luar();
    void Klik_Test_SizePemainAdd(), Klik_Test_SizePemainReduce();
    void Klik_Test_Send_Clasico_Score(int score);
    void Klik_Test_Speed_Score(), _Click_Test_Pinalti();   ///< the test's score; the end of a cup match
    void Click_Testing_CornerKickKita(), Click_Testing_CornerKickLawan();
    void _Klik_Test_Momen_Gol(), _Klik_Test_Momen_Corner(), PlacePlayerToMomen(MomenGol_Script& momen);

    // ---- scenes of men and keeper (match/testing/InGameState_TestScenes.cpp)
    void Klik_Testing_Start(), Klik_Testing_Reset(), Klik_Test_AddZ();
    void TestAnimatePindahTempat(), TestSliding(), TestSlidingNew(), TestTurnRunning();   ///< a step of testTipe 0 to 3
    void Klik_Testing_BlendTree(), _Click_Test_ThrowInAnimasi(), _Click_Test_Gerakan();   ///< the men's clips
    void Klik_Testing_KiperAnimasi(), _Click_Test_Kiper_Gerakan();                        ///< the keeper's
    void TestKiperRebutanBolaOri(), TestPassHandOri(), TestBolaAtasKiperOri();   ///< he races, gathers, catches
    void TestBolaAtasPemainOri(), TestBolaAtasPemainDuoRebutanOri();   ///< a ball drops on one man; between two

    // ---- scripted balls (match/testing/InGameState_TestShots.cpp)
    void TestPassing(), TestShooting(int direct);               ///< one frame of them; 1: at once
    void TestShootingScissorKick();                             ///< of a cross and its header
    static Vec3 GetVectorBasedOnY(Object& ball, Vec3 target);   ///< where its flight meets that; zero if nowhere

    // ==== level lists, podium, banner and offers

    // ---- the levels of penalty practice; `mode` is a game id
    void PopulatePinaltiLevel(), DisplayPinaltiLevels(), ApplyChallengeLevelGUI();
    void Klik_ChallengeLevel_Select(int level), _Click_PinaltiLevel_Next();
    void SetLevelStarAchieve(int mode);                 ///< stores mapStarAchieved
    void UpdateLevelStarAchieve(int mode, int level);   ///< one more star

    // ---- the champions' podium (InGameState_Podium.cpp)
    void AnimateSelebrasiPanggungStart();
    void AnimateSelebrasiPanggung();   ///< one frame of it
    void Click_Skip_Celebration_Podium_Show();
    void Click_Skip_Celebration_Podium_Close();   ///< on with the end of the match
    Routine GeneratePodiumTexture();              ///< the picture on its front
    void LoadPodiumTexture(), Klik_Generate_Texture();
    void Klik_Simulasi_SelebrasiPanggung();   ///< for developers: straight to it

    // ---- the user's banner (cosmetics/InGameState_Banner.cpp)
    void Click_Setting_Banner_Open(), Click_Setting_Banner_Close(), Click_Banner_Generate(), Click_Banner_Preview();
    void CustomBannerLoad();
    Routine BannerCreateValidation(std::string isi, std::string isiTambahan,
                                   std::string nama);   ///< puts up `nama`.png

    // ---- coins for videos: Get counts today's, Add one more, Validate shows the button while some are left
    void Klik_AfterMatchReward_Show();
    static int GetMoreCoinsOnTraining_Frekuensi(), GetMoreCoinsOnAfterMatch_Frekuensi();
    void AddMoreCoinsOnTraining_Frekuensi(), AddMoreCoinsOnAfterMatch_Frekuensi();
    void ValidateMoreCoinsOnTraining_Frekuensi(), ValidateMoreCoinsOnAfterMatch_Frekuensi();

    // ---- other games
    void Click_Game_Lain(), initGameLain(), Click_GameLain_List(), Click_GameLain_Skip();

private:
    // ==== boards
    void MoveBoards();
    void ShowAdvert(Iklan& advert);
};
