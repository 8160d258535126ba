#pragma once
#include "engine/core.hpp"
#include "match/ball/InGameState_Ball.hpp"
#include "match/engine/InGameState.hpp"
#include "match/engine/MatchBasics.hpp"
#include "match/presentation/AdvertBoards.hpp"

class Iklan;

/// The match controller: owns the match state, the score and the step timer.
class InGameState_Script
    : public Component,
      // course of the match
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

    static constexpr int PINALTI_LATIHAN = 0, PINALTI_PERTANDINGAN = 1;   ///< practice, end of a drawn match
    int pinaltiMode = PINALTI_LATIHAN;
    int score_kita = 0, score_lawan = 0;
    int bFirstHalf = 0;   ///< 0 first half, 1 second half, 2 over

    void Init3DProps() {}
    void StartGame() {}
    void StopGame() {}
    void Klik_PopupGdpr_Open() {}   ///< asks for consent to the privacy policy, then saves the profile
    void HideControls() {}          ///< what lies over the pitch to play with
    void _Click_Pinalti_Open();
    void Klik_Training_Close() {}
    void ApplyNameToPlayer() {}                             ///< the names of both teams on the players
    void Click_Setting_TeamName_Apply() {}                  ///< and on the big scoreboard
    Ref<Object> btnClubJagoan;                              ///< where the effects of the favourite club burst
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

    void onStart() override;
    void onUpdate() override;

    static inline bool initDone = false;       ///< formations and props are ready; before this the store saves nothing
    bool IsOnTestLowFps = false;               ///< the machine has been seen to be slow
    bool OptimizationNeedModeActive = false;   ///< the match is shown in its plainest form
    bool fireEffectEnable = true;              ///< power shots burn and roar
    bool OnGameMode = false;                   ///< a match or a challenge is running
    InGameState state = HOME_APP_MENU;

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
