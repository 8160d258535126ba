#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/core.hpp"

class Text;
class ChallengeLevel_Script;
class Challenge_Posisi_Shoot;
class CustomChild;
class Figure;
class GroundMark;
class Player_Script;

/// Which skill challenges there are, and what each of their levels asks.
struct ChallengeCatalogue {
    static constexpr int CHALLENGE_MODE_VOLLEY_KICK = 1201, CHALLENGE_MODE_PINALTI = 1202, CHALLENGE_MODE_BARVEK = 1203,
                         CHALLENGE_MODE_HEADING_KICK = 1204, CHALLENGE_MODE_FREEKICK = 1205,
                         CHALLENGE_MODE_BANANA_KICK = 1206, CHALLENGE_MODE_GOLDEN_MOMENT = 1207,
                         CHALLENGE_MODE_2D = 1208, CHALLENGE_MODE_FREEKICK_KIPER = 1209;
    static inline int CHALLENGE_LEVEL_MAX = 15;                                 ///< levels of the one that is open
    static constexpr int PAGE_LEVEL_SIZE = 15;                                  ///< on a page of its list
    static constexpr const char* LEVEL_STAR_ACHIEVE = "LEVEL_SCORE_ACHIEVE_";   ///< + game id: the stars of its levels
    static constexpr int CHM_STEP_STARTED = 1, CHM_STEP_INITIAL = 2, CHM_STEP_ONPROGRESS = 2, CHM_STEP_DONE = 3;
    static constexpr int CHALLENGE_BARVEK_RESULT_TYPE_TOP = 0, CHALLENGE_BARVEK_RESULT_TYPE_LATEST = 1,
                         CHALLENGE_BARVEK_RESULT_TYPE_SUPER = 2;   ///< pages of the bicycle kick's board

    // ---- by level
    std::vector<int> challengeLevelGolTargetArr = std::vector<int>(50, 1);                ///< goals needed
    std::vector<int> challengeLevelKesempatanArr = std::vector<int>(50, 3);               ///< attempts
    std::vector<int> challengeLevelGolPenyelamatanTargetArr = std::vector<int>(50, 1);    ///< as keeper: saves needed
    std::vector<int> challengeLevelKesempatanPenyelamatanArr = std::vector<int>(50, 3);   ///< shots faced
    std::vector<int> chmMaxTimeArr{
        5, 5, 10, 10, 10, 10, 10, 10, 10, 10, 10, 10, 10, 10, 10};     ///< a golden moment's minutes
    std::vector<float> arrSlowMo_Umum{0.8f, 0.85f, 0.9f, 0.95f, 1};    ///< time scale of the first levels
    std::vector<float> arrSlowMo_Santuy{0.2f, 0.3f, 0.5f, 0.75f, 1};   ///< the same for volleys
    std::vector<float> arrSlowMo = arrSlowMo_Umum;                     ///< the one in force

    // ---- aiming
    static constexpr int FREEKICK_BANANA_CONTROL_MODE_BIASA = 0,
                         FREEKICK_BANANA_CONTROL_MODE_BUTTON = 1;   ///< drag; stick
    int FREEKICK_BANANA_CONTROL_MODE = FREEKICK_BANANA_CONTROL_MODE_BUTTON;
    float skalaChallengeMax_v2 = 7, skalaChallengeFreekickMax_v2 = 8.5f;   ///< lift at full charge: curled, direct
    float volleyPowerAdderNew = 0.2f;

    // ---- score display, board and rewards
    float growShrinkDuration = 0.6f, growShrinkIddleDuration = 1.5f;   ///< s that the score grows or shrinks; rests
    Vec3 smallBall{0.4f, 0.4f, 0.4f}, bigBall{1, 1, 1}, bigPos{0, 120, 0};   ///< its scales, and its place when big
    int challengeBarvekPageLineNum = 10, challengeBarvekPageTotal = 1;
    static constexpr const char* TABLE_MORE_COINS_CHALLENGE = "TABLE_MORE_COINS_CHALLENGE_";
    int MAX_MORE_COINS_ONCHALLENGE_FREKUENSI = 5;   ///< offers of more coins

    // ---- clips
    std::vector<std::string> arrScissor{"3D_overhead", "3D_overhead"};   ///< bicycle kicks, in turn
    int scissorTypeInc = 0;
    static inline const std::vector<std::string>   // the other team after a free kick: glad, sad
        challengeResultLawanBahagiaFreekickArr{"3D_yess", "mx_celebrate_semangat2", "mx2_atraksi_backflip_v2"},
        challengeResultLawanKecewaFreeKickArr{"nyesel_gol_gagal", "duduk_lemas_merenung", "mx_nyesel_aah"};
    static inline std::string challengeBarvekExecutorName;   ///< the player's own name for the man of the bicycle kick

    // ---- cameras: for passed balls, and for balls at rest
    static inline Vec3 challengeKameraPosisi1{-45, 9, -40}, challengeKameraPosisi2{-22, 12, -15},
        challengeKameraPosisi3{0, 13, -15}, challengeKameraPosisi4{22, 12, -15}, challengeKameraPosisi5{30, 13, -40};
    static inline Vec3 challengeKameraPosisi1FK{-25, 9, -30}, challengeKameraPosisi2FK{-10, 14, 5},
        challengeKameraPosisi3FK{0, 14, 5}, challengeKameraPosisi4FK{10, 14, 5}, challengeKameraPosisi5FK{15, 14, 0};
    /// Those on offer.
    static inline std::vector<Vec3> challengeKameraPosisiArr{
        challengeKameraPosisi1, challengeKameraPosisi2, challengeKameraPosisi3, challengeKameraPosisi4,
        challengeKameraPosisi5};
    std::vector<int> arrKameraFieldOfView{25, 30, 35, 40, 45};                   ///< degrees
    std::vector<int> arrKameraFieldOfView_ChallengeMoment{33, 35, 40, 45, 50};   ///< in a golden moment
};

/// The challenge that is being played: its level, its attempt and who takes part.
struct ChallengeRun {
    int challengeGameId = ChallengeCatalogue::CHALLENGE_MODE_BARVEK;
    std::vector<Ref<ChallengeLevel_Script>> listLevelChallenge;
    Ref<ChallengeLevel_Script> challengePosisiFormasi;   ///< the level that is laid out
    int challengeLevelLatest = 0;                        ///< the highest that is open; they count from 0
    int challengeLevelCurrent = 0;
    bool challengeInitDone = false;       ///< it has been loaded
    std::map<int, int> mapStarAchieved;   ///< by level
    int indexPageLevel = 0;               ///< the page of levels that is shown

    // ---- the run through that level
    int challengeExecutionCounter = 0, challengeExecutionCounterMax = 10;   ///< attempts made, and allowed
    bool challengeExecutionDone = false;                                    ///< the run is over
    int challengeGol = 0, challengeKiperPenyelamatanNum = 0;                ///< goals; saves
    int challengeSkor = 0;
    std::vector<int> challengeResultList;   ///< of each attempt: 1 the user's success, -1 not
    int scoreCoinSementara = 0;             ///< coins earned so far
    int challengeTotalCoin = 0;             ///< those of the last result
    bool isRunSettled = false;              ///< what the run brings has been given

    // ---- the attempt
    int challengeGlobalStep = 0;         ///< 0 taken, 1 the ball flies, 2 noted, 3 counted, 4 over
    int challengePlayerStep = 0;         ///< within that
    int challengeResultDone = 0;         ///< 0 open, 1 goal, -1 none: the first to decide it counts
    float sinceOutcome_s = 0;            ///< real s since then
    const char* lostBecause = nullptr;   ///< key of the words that tell him why, where it could be missed
    bool pressedOn = false;              ///< he has seen enough of it: what follows comes at once
    bool wantsResult = false;            ///< and that is the result, though he could try again
    bool challengeStarted = false, challengeReadyToStart = false;   ///< it is prepared
    bool challengeReady = false;                                    ///< it may be aimed or counted down
    bool challengeOnExecution = false;
    float challengeCounterTime = 0, challengeCounterTimeMax = 2;   ///< s until it begins
    float challengeTimeToWaitResult = 0,
          challengeTimeToWaitResultMax = 2;   ///< s waited for its result; a moment's minutes
    bool challengeBarvekKickAttackPressed = false;
    bool isOnChallengeKiperShoot = false;             ///< the shot that the user must save is on its way
    Vec3 challengeTargetKita;                         ///< where the shot is aimed
    float challengeYDist = 4;                         ///< its lift
    SquaredDistance distanceBanana;                   ///< length of a curled shot
    bool challengeBananaDirectionPredictUp = false;   ///< it bends towards negative x
    Vec3 challengePosisiBolaFreeKick;                 ///< where a ball at rest lies
    Vec3 challengeFreeKickHitPositionTemp;            ///< where a drag aims it; zero without one
    float timeToRetry = 0;                            ///< s since the volley's passer was last asked to kick
    std::vector<float> arrPowerMultiplierDekat;       ///< a shot draws its power from these
    bool challengeControlExecuted = false;            ///< the shoot button has fired
    float challengeBarvekWaitForResponseTime = 0;     ///< s since the pass without a kick's clip
    int challengeRendererIndex = 0;                   ///< the next dot of the ball's trail
    Vec3 challengeRendererPrev;                       ///< where the last one lies

    // ---- the men
    std::vector<int> listExecutorChallenge;                     ///< numbers of those who shoot, in turn
    Ref<Player_Script> challengeExecutor, challengePengumpan;   ///< who shoots; who passes to him
    Ref<Object> challengeExecutorObject, challengePengumpanObject;
    std::string challengeAnimasi = "3D_overhead";                ///< clip of the kick
    std::string challengeAnimasiSukses, challengeAnimasiGagal;   ///< of his joy, of his sorrow
    std::string challengeAnimasiResult;                          ///< the one that he shows
    Vec3 challengeArahKitaLari;                                  ///< where he looks while he acts
    /// That man's collider has been freed in this countdown.
    bool challengePengumpanDisableCollider = false, challengeExecutorDisableCollider = false;
    std::vector<Ref<Player_Script>> challengeFreeKickBlocker;   ///< the wall, in the order of its places
    bool blockerLompatDone = false;                             ///< it has jumped

    // ---- their clips, which are asked for again when they do not start
    int animSuccessTrial = 0, animGagalTrial = 0;               ///< how often: that of joy, that of sorrow
    float animSuccessTrial_Next = 0, animGagalTrial_Next = 0;   ///< s until the next time
    float animSuccessTrialDuration = 0;                         ///< s waited for that of joy
    float challengeWaitAfterAnimasi = 0;                        ///< s since it has ended

    // ---- a golden moment
    Ref<Player_Script> playerControllerMoment;   ///< the user's man who has the ball at its start
    int showBubbleExpresso_Step = 0;             ///< 1 once the bubbles of success have been shown
    int chmMomentStep = 0;                       ///< 0, or one of CHM_STEP_...
    bool isOnChallengeMomentStartPreview = false;
    bool isChallengeMomentFailedOfTimeout = false;
    Ref<Object> challengeMomenOwner;   ///< whose feelings the camera shows
    Ref<Player_Script> challengeMomenOwnerScript;
    bool isOnMomenForceKameraShoot = false;    ///< it does so now
    float isOnMomenForceKameraShootTime = 0;   ///< s

    // ---- camera, pause and the way to the result
    int challengeKameraPosisiCurrent = 2;   ///< of challengeKameraPosisiArr
    Vec3 challengeSceneMiddle;              ///< where the camera looks until the shot
    int challenge_camera_state = 0;         ///< 0 before the kick, 1 he is at the ball, 2 struck, 3 decided
    bool challengePause = false;
    bool isOnPause = false;                     ///< while a figure is being picked
    bool isWaitingButtonNext = false;           ///< the button that leads to the result is not there yet
    float isWaitingButtonNextDuration = 0;      ///< real s
    bool isShowChallengeResultOpen = false;     ///< the result opens in the next frame
    bool challengeSelebrasiFired = false;       ///< the won level is being celebrated
    bool isPlayAudioKemenangan = false;         ///< the chant of victory begins in the next frame
    bool isPlayAudioIntroOnceRuntime = false;   ///< the challenges' intro has been heard
    bool timeScaleChanged = false;              ///< timeScaleLocal counts from the next frame on
    float timeScaleLocal = 1;
    int kameraFieldOfView = 0, kameraFieldOfView_ChallengeMoment = 0;   ///< the chosen zoom of each list; it stays
    bool populateKameraOptionsDone = false;   ///< the camera's places round this attempt's kicker are made
    int playAudioIntroCounter = 0, playAudioYelCounter = 0;   ///< presses of those buttons: the teams take turns
};

/// What goes on by itself in a challenge. EndChallengeRun ends all of it.
struct ChallengeSequences {
    Run challengeLeadIn;   ///< the way to the next attempt: tips, loading, the pause between two
    Run challengeLoader;   ///< lays the level out for it
    Run challengeScorePop, challengeReadyTimer, challengeHelpRun;
    Run challengeOverlay;   ///< leads to the result
    TimeHold challengePauseHold;
    TimeHold leavingChallengeHold;   ///< while he is asked whether to leave
};

/// Rewards and adverts of challenges. They last until the game is closed.
struct ChallengeRewards {
    std::map<int, int> mapDoubleOpportunity;                 ///< by game id: 1 once twice the attempts have been earned
    std::map<int, int> mapCounterIklanPattern;               ///< by game id: how often it has been started
    bool skemaIklanDisplayPatternChallenge = false;          ///< adverts follow a pattern from the settings
    std::vector<int> skemaIklanDisplayPatternChallengeArr;   ///< that pattern, an entry for each start
    bool iklanDisplayPatternStateCurrent = true;             ///< this run shows adverts
};

/// What the scene holds for challenges, and the signs that matches share with them.
struct ChallengeProps {
    // ---- places
    Ref<Object> challengeTitikPassBola, challengeTitikPengumpan;               ///< of the ball; of the passer
    Ref<Object> challengeTitikPemain;                                          ///< where he looks
    Ref<Object> challengeTitikPutih;                                           ///< the penalty spot
    Ref<Object> challengeTitikPemainFreekick, challengeTitikBlockerFreekick;   ///< of a free kick's taker; of its wall
    std::vector<Ref<Object>> challengePosisiInitialKita, challengePosisiInitialLawan;
    Ref<Challenge_Posisi_Shoot> sasaranKickGawangKita_Pinalti_Lv1,
        sasaranKickGawangKita_Pinalti_Lv2,   // the computer's aims
        sasaranKickGawangKita_Pinalti_Lv3, sasaranKickGawangKita_Pinalti_Lv4, sasaranKickGawangKita_Pinalti_Lv5;
    /// Aims of passed balls, and of the shots that the user must save. The last of each is never drawn.
    std::vector<Ref<Object>> sasaranKickGawangKita, sasaranKickGawangKitaAkurat;
    /// Layouts of corners at the user's own end, and at the computer's.
    Ref<Object> parentCornerKick_OnLokasiKita, parentCornerKick_OnLokasiLawan;
    /// Hold the levels of each challenge.
    Ref<Object> parentLevelVolley, parentLevelBarvek, parentLevelHeading, parentLevelFreekick, parentLevelBanana,
        parentLevelMoment, parentLevelMoment_CornerKick, parentLevelFreekickKiper;

    // ---- signs on the grass
    Ref<Object> challengeRendererCube, challengeRendererPanah;   ///< shaft and head of the arrow that aims a shot
    Ref<Object> challengeRendererCube_Pass;             ///< the bar from the carrier to the man he would pass to
    Ref<Object> challengeSpherePosition;                ///< round the ball while it is aimed
    std::vector<Ref<CustomChild>> challengeRenderArr;   ///< dots, laid along a shot's flight
    std::vector<Ref<Object>> listPrediksi;              ///< marks of a predicted flight
    int64_t disableRendererTrailBolaLast = 0;           ///< ms: when they were last hidden
    Ref<GroundMark> matArrowBody;                       ///< of the shaft
    Vec2 uvOffsetArrow, uvAnimateRateArrow{0, 0.05f};   ///< how far its pattern has moved, and how fast
    float dTimeKoreo = 0.1f;                            ///< s that one move stands for
    Ref<Object> challengeRendererDirectionDummy;        ///< unseen: the arrow turns about it
    Ref<Object> cubeDummySphere, cubeDummyPanah;        ///< unseen: on the ball, on the aim

    // ---- on the men
    Ref<Object> efekKakiKanan;            ///< an effect at the right foot
    Ref<Object> playerNameParentObject;   ///< holds the names over the men's heads
    Ref<Text> playerNamePrefab;           ///< of which each gets a copy
    Ref<Figure> challengeKiperSeragam;    ///< the keeper of the challenges' goal, who plays for either team
    std::string challengeKiperSeragamKita = "KitaKiper", challengeKiperSeragamLawan = "LawanKiper";   ///< his kits

    // ---- what was last asked for: true, that it be shown
    bool EnableRendererCube_Val = false, EnableRendererPanah_Val = false, EnableRendererDirection_Val = false;
    bool EnableDisableRendererArah_PassVal = false, EnableChallengeSpherePosition_Val = false;
    bool efekKakiKanan_Val = false, playerNameParentObject_Val = false;
};
