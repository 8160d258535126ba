#pragma once
#include <string>

#include "engine/core.hpp"

class Text;

/// Fields of the match controller: clocks and flags of its own frame that hold for one match. StartGame resets the
/// whole. All in s of game time.
struct MatchClocks {
    // ---- watchdogs of a stuck ball
    float timeToCheckKinematicInvalid = 0;   ///< the ball has been out of the physics in open play
    float timeToResetBola = 0;               ///< a free ball has lain beyond a line
    float timeOnAnomaliSuper = 0;            ///< the ball has been far outside the pitch
    float timeBolaDiLuarAnomali = 0;         ///< a ball out of the physics has rested outside

    float timeToKickOff = 10, timeToHitButton = 0;                             ///< count down without end
    bool isAfterGoalKickerStart = false, isAfterGoalKickerTriggered = false;   ///< a delay of 3 s: runs, has run out
    float isAfterGoalKickerDelay = 0;
    bool initPlayerStateOnIstirahatBabak = false;   ///< the men have been sent to their marks at half time

    bool closingPemain = false;   ///< they show how the match went

    bool isBelumShowSasaranPassing = true;       ///< the arrow to the next receiver is still to be shown
    float isBelumShowSasaranPassingDurasi = 0;   ///< it has been shown for this carrier
    float timeToUpdateMaxRunBeforePassing = 0;   ///< since the men drew how long they run with the ball

    float timeDelayAfterPassKita = 2;   ///< counts down to -1 after a pass of the user's team
    float switchControlLastTime = 0;    ///< counts down while the user's choice of a man holds
    float timeToLoadScorebar = 0;       ///< 99 once the ball has been kicked off
    bool kickOffOffered = false;        ///< the teams have been presented: the kick-off button is up

    // ---- the last shot
    bool isShooting = false;   ///< it flies towards goalTarget
    float isShootingTime = 0;
    Vec3 goalTarget;
    bool afterShootingCheckCorner = false;   ///< it is less than 5 s old: a ball over the line was shot there
    float afterShootingCheckCornerTime = 0;
    bool shootOnExecution = false;   ///< a drag has ended: the user's carrier is to shoot

    // ---- the user's corner
    bool sasaranCornerTouchOn = false;   ///< he has tapped its target
    float sasaranCornerPlaceTimer = 0;   ///< since then

    // ---- what is due at a minute
    bool isOpenNormalStadiumAudio = false;              ///< the opening music still has to give way to the crowd
    int isOpenNormalStadiumAudioNextOff = 5;            ///< at this minute
    bool isPlayYelKita = true, isPlayYelLawan = true;   ///< a team's anthem
    int yelOnMinutesPrev = 0;                           ///< the minute of the last chant
    bool isOpenTombol_OnStartup_Penanda = true;         ///< the display is still unfolding its parts
    bool isOpenTombol_OnStartup_Legenda = true;         ///< minimap and toolbar are the first
    bool isShowAllMenu = false;                         ///< the rest comes at the next minute
    bool isUpdateOnTrainingMinutes25 = false;           ///< the training's extra controls, likewise
    bool isStartOptionsShow = false, isPopupOpeningShow = false;   ///< those popups have been shown
    float timeInsideStartOptions = 0;

    // ---- adverts over the pitch, in the first and the second half
    float showBannerBabakPertamaTimer = 0, showBannerBabakKeduaTimer = 0;   ///< of play, until the smart banner goes
    int showBannerBabakPertamaStep = 0, showBannerBabakKeduaStep = 0;       ///< standard banner: 0 due, 1 shown, 2 over
    bool enableBannerOnGame = false, enableBannerOnGame_Training = false;   ///< from the remote settings
    bool enableBannerOnGame_Babak1 = false, enableBannerOnGame_Babak2 = false;
    bool isDisplayBannerBabakKedua = false;   ///< the second half has been kicked off
};

/// Fields of the match controller: what its frame keeps from match to match.
struct FrameKeeping {
    static inline int variasiKomentator = 1;   ///< the commentator uses the first 1/n of his lines
    static constexpr float MAX = 1000;         ///< s at which clocks that only grow begin anew
    float timeToInit = 0, timeToDeleteSimulasi = 0;

    // ---- late in the frame
    float timeToUpdatePerDetik = 0;                            ///< s since the work of every second
    float timeToUpdateWideChat = 0, timeToUpdateStadion = 0;   ///< go round in 10 and 15 s
    bool isChatLineEnable = true;                              ///< the chat runs along the picture
    float timeToDisplayChatLinePerDetik = 0;                   ///< such seconds since its last line
    bool timeToCheckFPSAndRecording = false;
    bool isFpsSentToFirebase = false;   ///< this minute's frame rate has been reported

    // ---- in physics steps
    float timeToShowExplosion = 0;                         ///< s since the goal
    float goalRectExplodeReducer = 5;                      ///< how far the goal's text has burst apart
    bool isDrawTicker = false;                             ///< the supporters' ticker runs
    float timeToUpdateTicker = 0, timeToPauseTicker = 0;   ///< s until its next move; it rests
    float xOffset = 0;                                     ///< how far it has moved

    // ---- a shot aimed by dragging
    static constexpr int kDragHolds = 400, kDragIdle = 100;
    int isOnDraggingStateForHoldSeranganLawanState = kDragIdle;   ///< holds: nobody takes the ball from him who aims
    float isOnDraggingStateForHoldSeranganLawanTimer = 0;         ///< s since the drag ended
    float shootYDist = 1;                                         ///< m from the ball to where it ended
    Vec3 challengeTargetKita;                                     ///< the last point aimed at
    Vec3 challengeFreeKickHitPositionTemp;                        ///< the point aimed at; zero: none

    bool isPressBtnDirection = false;       ///< the stick is pushed
    int updatePerformancePlayerPrev = -1;   ///< whose banner was shown last
    Ref<Object> targetGoal;                 ///< marks where a flying shot goes

    Ref<Object> popupKickOff;    ///< holds the kick-off button
    Ref<Object> minimapScreen;   ///< around the minimap, which the user folds and unfolds
    Run kickOffCountdown, skipOffer, scorebarSlide;

    // ---- the thin score bar
    std::string timeText;   ///< "07:05"; empty until the clock has run
    Ref<Text> scoreThin_Time, scoreThin_Stadion;
    Ref<Text> scoreThin_AliasKita, scoreThin_AliasLawan, scoreThin_ScoreKita, scoreThin_ScoreLawan;

    // ---- the first matches of a player
    static constexpr const char* TABLE_OPEN_STADIUM_AWAL = "TABLE_OPEN_STADIUM_AWAL_";
    static constexpr const char* TABLE_OPENING_GAME_FREKUENSI = "TABLE_OPENING_GAME_FREKUENSI_";
    bool isDisplayHelp = false;              ///< help pages follow the card
    bool isShowStadiumOptionsOnce = false;   ///< the stadium's options open after this match's opening
};
