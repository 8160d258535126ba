#pragma once
#include "engine/core.hpp"
#include "match/ball/InGameState_Ball.hpp"
#include "match/engine/InGameState.hpp"
#include "match/engine/InGameState_Core.hpp"
#include "match/engine/InGameState_Frame.hpp"
#include "match/engine/MatchBasics.hpp"
#include "match/presentation/AdvertBoards.hpp"

class Iklan;

/// The match controller: owns the match state, the score and the step timer.
class InGameState_Script
    : public Component,
      // course of the match
      public MatchFlow,
      public MatchTally,
      public MatchPitch,
      public GoalCelebration,
      public MatchClocks,
      public FrameKeeping,
      public DeveloperSwitches,
      // set pieces
      // halves, full time and result
      // team shape, marking and support runs
      // ball contacts and difficulty
      public MatchBall,
      public MatchBallTuning,
      public MatchDifficulty,
      // passes and assists
      // controls
      // power of the players
      // camera, display and menu
      // penalties, challenges and training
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
    Routine LoadFacebook();
    void InitPosisiGawang();
    void InitGoalTarget();
    /// The men have been found, some seconds after initDone: no match can start before.
    bool AreTeamsReady() const { return playersScript.back() && oponentsScript.back(); }

    // ---- into a match and out of it (InGameState_Start.cpp)
    void Init3DProps();         ///< the match scene is entered; before StartGame
    void StartGame();           ///< everything anew; ends in OPENING_CEREMONY
    void StopGame();            ///< back to the menus
    void LoadTeams();           ///< the kits of both teams
    void ApplyNameToPlayer();   ///< the names of both teams on the players
    void SetOpenStadiumAwal_Done();
    int GetOpenStadiumAwal_Done() const;
    void SetOpeningGameFrekuensi();   ///< counts one more opening
    int GetOpeningGameFrekuensi() const;
    void SetDisplayHelp(int count);
    int GetDisplayHelp() const;
    bool isOpeningPertamaKali() const;   ///< the first minutes of a new player's first match

    // ---- the frame (InGameState_Driver.cpp)
    void onUpdate() override;
    void onLate() override;
    void onStep() override;
    void ChangeStateMode();   ///< panels and popups of the new state
    void UpdatePerDetik();
    void ResetAllAdderInteger();
    void SetSphereState(int value) { sphereState = value; }
    static void LookAtCustom(Object& source, Vec3 target);   ///< turns it that way, upright
    void ReInitLevel();
    Routine SendStatistik();

    // ---- kick-off, goals and breaks (InGameState_Course.cpp)
    void UpdateAll();   ///< one step of the state, once its wait is over
    /// Begins a chain of states: its first step comes after the wait.
    void StartChain(InGameState first, float wait_s) { state = first, timeToChangeState = wait_s; }
    void SetLastTouched(Object* go);
    void Klik_PrepareToKickOff_Continue();   ///< the kick-off button
    void Click_GameStart();                  ///< any control does the same while the kick-off waits
    Routine Click_GameStart_Async();
    void Click_Celebration_Skip();
    Routine DisplaySkipOrPlayChoice();
    void Start_KickOff_AfterGoal();
    /// A man of the team that attacks the end where `kiper` is reacts to PERISTIWA_GOL_GAGAL or PERISTIWA_GOL_SUKSES.
    void SetSceneKhususEvent(const Object& kiper, int peristiwa);
    void setOnSceneKhusus(bool value) { isOnSceneKhususState = value; }
    bool isOnSceneKhusus() const { return isOnSceneKhususState; }

    // ---- stand-ins that their owners replace
    static constexpr int PINALTI_LATIHAN = 0, PINALTI_PERTANDINGAN = 1;   ///< practice, end of a drawn match
    int pinaltiMode = PINALTI_LATIHAN;

    void Klik_PopupGdpr_Open() {}   ///< asks for consent to the privacy policy, then saves the profile
    void HideControls() {}          ///< what lies over the pitch to play with
    void _Click_Pinalti_Open();
    void Klik_Training_Close() {}
    void Click_Setting_TeamName_Apply() {}                  ///< and on the big scoreboard
    static void FirebaseEventLog(std::string_view event);   ///< for statistics

    void UpdateBonusMatchFromServer() {}   ///< takes the bonuses after a match from the settings

    // ---- boards round the pitch (InGameState_AdvertBoards.cpp)
    void InitIklanStadium();   ///< finds them; once a scene
    Routine UpdateReklame();   ///< moves the first row for as long as the scene lives
    void DrawIklanStatic(float dTime);
    void DrawIklanDynamic(float dTime);
    // ---- advert displays that nothing switches on (InGameState_AdvertDisplays.cpp)
    void UpdatePenonton();
    void InitBannerIntersLokal();
    Routine coRestoreImageSponsor();
    void UpdateDisplayIklan();

    bool IsOnTestLowFps = false;               ///< the machine has been seen to be slow
    bool OptimizationNeedModeActive = false;   ///< the match is shown in its plainest form
    bool fireEffectEnable = true;              ///< power shots burn and roar

    // ==== set pieces

    // ==== halves, full time and result

    // ==== team shape, marking and support runs

    // ==== ball contacts and difficulty

    // ---- how hard the computer plays, and the mark of a released ball (InGameState_Ball.cpp)
    int GetLevelOfRevengeLawan() const { return levelOfRevengeLawan; }
    void ActivateLevelOrRevengeLawan();   ///< the level becomes the user's lead: at every goal
    void ForceLevelOfRevengeLawan();      ///< 4 in minutes 25 to 29 of a half: in every frame of play
    void SetTingkatKesulitan();
    void MatikanSementaraCollider();   ///< marks all outfield players for 0.5 s or 5 m of the ball's way
    void MatikanSementaraColliderOff();

    // ==== passes and assists

    // ==== controls

    // ==== power of the players

    // ==== camera, display and menu

    // ==== penalties, challenges and training

private:
    // ==== course of the match

    // ==== set pieces

    // ==== halves, full time and result

    // ==== team shape, marking and support runs

    // ==== ball contacts and difficulty

    // ==== passes and assists

    // ==== controls

    // ==== power of the players

    // ==== camera, display and menu

    // ==== penalties, challenges and training

    // ==== boards
    void MoveBoards();
    void ShowAdvert(Iklan& advert);
};
