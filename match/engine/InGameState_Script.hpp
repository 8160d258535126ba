#pragma once
#include "engine/core.hpp"
#include "match/presentation/AdvertBoards.hpp"

class Iklan;

/// The match controller: owns the match state, the score and the step timer.
class InGameState_Script : public Component, public AdvertBoards, public AdvertDisplays {
public:
    static inline Instance<InGameState_Script> instance;

    /// The numbers are stored and compared: they never change.
    enum InGameState {
        PLAYING = 0,
        PREPARE_TO_KICK_OFF = 1,
        KICK_OFF = 2,
        GOAL = 3,
        THROW_IN = 4,
        THROW_IN_CHASING = 5,
        THROW_IN_DOING = 6,
        THROW_IN_DONE = 7,
        CORNER = 8,
        CORNER_CHASING = 9,
        CORNER_WAITING = 10,
        CORNER_DOING = 11,
        CORNER_DOING_2 = 12,
        CORNER_DONE = 13,
        GOAL_KICK = 14,
        GOAL_KICK_RUNNING = 15,
        GOAL_KICK_KICKING = 16,
        ISTIRAHAT_BABAK = 17,
        MENU_IN_APP = 18,
        MENU_GAME = 19,
        TICKER = 20,
        GAME_INTRO = 21,
        BANNER = 22,
        KUPON = 23,
        KONFIGURASI_NAMA_PEMAIN = 25,
        PAUSE = 26,
        TESTING = 27,
        TRAINING = 28,
        GAME_TOOLTIP = 29,
        PINALTI = 30,
        CHALLENGE_BARVEK = 31,
        CHALLENGE = 32,
        START_OPTIONS = 33,
        PODIUM_SELEBRASI = 34,
        HOME_APP_MENU = 35,
        OPENING_CEREMONY = 36,
        STADIUM_PREVIEW = 37,
        SCENE_KECEWA_BOLA_KEPEGANG = 38,
        SCENE_BAHAGIA_GOL = 39,
    };

    static constexpr int PINALTI_LATIHAN = 0, PINALTI_PERTANDINGAN = 1;   ///< practice, end of a drawn match
    int pinaltiMode = PINALTI_LATIHAN;
    int score_kita = 0, score_lawan = 0;
    int bFirstHalf = 0;                    ///< 0 first half, 1 second half, 2 over

    void Init3DProps() {}
    void StartGame() {}
    void StopGame() {}
    void Klik_PopupGdpr_Open() {}          ///< asks for consent to the privacy policy, then saves the profile
    void HideControls() {}                 ///< what lies over the pitch to play with
    void _Click_Pinalti_Open();
    void Klik_Training_Close() {}
    void ApplyNameToPlayer() {}            ///< the names of both teams on the players
    void Click_Setting_TeamName_Apply() {} ///< and on the big scoreboard
    Ref<Object> btnClubJagoan;             ///< where the effects of the favourite club burst
    static void FirebaseEventLog(std::string_view event);   ///< for statistics

    void UpdateBonusMatchFromServer() {}   ///< takes the bonuses after a match from the settings

    // ---- boards round the pitch (InGameState_AdvertBoards.cpp)
    void InitIklanStadium();                 ///< finds them; once a scene
    Routine UpdateReklame();                 ///< moves the first row for as long as the scene lives
    void DrawIklanStatic(float dTime);
    void DrawIklanDynamic(float dTime);
    // ---- advert displays that nothing switches on (InGameState_AdvertDisplays.cpp)
    void UpdatePenonton();
    void InitBannerIntersLokal();
    Routine coRestoreImageSponsor();
    void UpdateDisplayIklan();

    void onStart() override;
    void onUpdate() override;

    static inline bool initDone = false;   ///< formations and props are ready; before this the store saves nothing
    bool IsOnTestLowFps = false;            ///< the machine has been seen to be slow
    bool OptimizationNeedModeActive = false;   ///< the match is shown in its plainest form
    bool fireEffectEnable = true;          ///< power shots burn and roar
    bool OnGameMode = false;               ///< a match or a challenge is running
    InGameState state = HOME_APP_MENU;

private:
    void MoveBoards();
    void ShowAdvert(Iklan& advert);
};
