#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "match/engine/MatchBasics.hpp"

/// Numbers on the match controller by which the men run, turn and change their clips.
struct MovementTuning {
    float runFactor = 5, runFactorLain = 5;                                    ///< m/s of a run
    float runFactorCaseControlling = 0.02f;                                    ///< what the user's carrier gains
    float test_running_speed = 0.96f;                                          ///< on all running
    float TimeToRunningNormal_v2 = 3, TimeToRunningNormal_AsOwner_v2 = 2.5f;   ///< s to full speed; with the ball
    float kecepatanBlendIddle = 5,
          kecepatanBlendRunning = 3;   ///< places of the blend a second: to standing, to running
    bool animatorBlendFast = true;
    float paramPengaliAdderFast = 5, paramPengaliAdderNew = 5;     ///< how fast standing poses change
    float isAnimateSlowSpeed = 1.02f, isAnimateFastSpeed = 8.2f;   ///< the same for slow and for quick men
    float timeToWaitPeralihanAnimator = 0.25f;                     ///< s of standing between two clips
    float isOnPeralihanRingan_DiemDuluDurationMax_v2 = 3;          ///< s that he may stand after winning the ball

    float LookAtSpeed = 11, LookAtSpeed_v4 = 10;   ///< how fast he turns
    int isOnLookAtAnimated_Tipe = 1;               ///< which way of turning with a clip
    float isOnLookAtAnimated_NormMaxPrediksi = 15;
    bool ENABLE_SMOOTHING_OWNER_v2 = true;   ///< the carrier turns gradually
    float arahMundurSelisihZBola_v2 = 2,
          arahMundurSelisihXBola_v2 = 2;   ///< m from the ball within which he backs away

    float sizePemainInitial = 1;
    float posisiNamaPemainAdderX = -5;   ///< units by which a name stands beside its head

    // ---- whose lines developers see; -1 nobody's
    int isDebugSpeficicPlayerNo = -1, isDebugLookAt_No = -1, no_WatchStateAnimation = -1;
    std::string_view ANIMATOR_DEBUG_TAG = tags::kPlayerKita, ANIMATOR_DEBUG_TAG_LAWAN = tags::kPlayerLawan;

    // ---- switches, all off in the game
    bool isEnableSmoothLookAt = false;               ///< turns are asked for in one frame and made over the next ones
    bool ENABLE_LOOK_AT_ALL_DIRECT = false;          ///< none is eased, not even near the ball
    bool inTestGerakan = false;                      ///< the men do nothing
    int test_pergerakan_pemain = 0;                  ///< not 0: they only run at the other goal
    bool isDebugSpeficicPlayerKita = false;          ///< and he is of the user's team
    bool isPlayerKita_WatchStateAnimation = false;   ///< the team of no_WatchStateAnimation
    bool isDebugLookAt = false, isDebugLookAtDekat = false, isDebugOnLookAnimated = false;   ///< lines on turns
    bool isDebugValidationTarget = false;
    bool isDebugPeralihan = false, isDebugRunningBlendOnAnomali = false;   ///< on the way through the hub
    bool ANIMATOR_DEBUG = false;                                           ///< on the clips of one man
    int ANIMATOR_DEBUG_NO = 0;                                             ///< his number
    bool ANIMATOR_ASSIST_PENERIMA_DEBUG = false,
         DEBUG_ANIMATOR_OWNER_DKK = false;   ///< of receivers, of those at the ball
};

/// Numbers on the match controller for passes, shots and tackles.
struct KickTuning {
    float multiplierPassLawan_v2 = 1.05f;                                            ///< on the computer's passes
    float power_multiplier_adder_kita = 0.2f, power_multiplier_adder_lawan = 0.2f;   ///< added to a shot's power
    float test_shooting_max_passYDist = 10;                                          ///< most lift of a shot
    /// Power of a shot that was aimed by a drag, by the drag's length.
    std::array<float, 11> arrMultiplierDrag{5.5f, 5, 4.7f, 4.5f, 3.7f, 3.5f, 3.2f, 2.5f, 2, 1, 0.2f};
    std::array<float, 4> arrJarakZ{15, 25, 35, 45};   ///< m from the goal at which test shots are struck
    /// Empty: the tables that shots use are PerformanceClass's.
    std::vector<float> arrPowerMultiplierDekat, arrPowerMultiplierSedang, arrPowerMultiplierJauh;
    /// m beside the goal's middle that shots aim at.
    std::array<float, 9> xRandom{-1, 1, -2, 2.5f, -2.5f, 2.3f, -2.7f, 2.7f, 0};

    // ---- curled shots
    float passYDist_Banana_v2 = 7;   ///< their lift
    float power_banana_start = 1;
    float banana_sudut_belok_challenge_v3 = 3.5f;         ///< how much they bend in a challenge
    float banana_arah_bawah = -0.2f;                      ///< how hard they dip
    float banana_adder_z_v2 = 3, banana_adder_x = 4.5f;   ///< m by which they are aimed past their target

    float TacklePowerEfek_v4 = 600;   ///< N with which a tackle pokes the ball
};

/// Settings of the match controller that no rule reads at present.
struct SpareTuning {
    static constexpr int SPHERE_AREA_KITA_1 = 1, SPHERE_AREA_KITA_2 = 2, SPHERE_AREA_KITA_3 = 3, SPHERE_AREA_KITA_4 = 4,
                         SPHERE_AREA_LAWAN_5 = 5, SPHERE_AREA_LAWAN_6 = 6, SPHERE_AREA_LAWAN_7 = 7,
                         SPHERE_AREA_LAWAN_8 = 8;   ///< eighths of the pitch

    // ---- men, ball and keepers
    float running_speed = 1, stateTransitionDuration = 0.05f, test_ownere_bola_forward_pengali = 1;
    float assistTimeScaled = 0.85f, sphereVeloOnView = 7, timeToShowAktif = 3;
    float test_pembagi_distance_forYPass = 3, kiper_passYDist = 2, test_shooting_powerMultiplier = 4;
    std::array<float, 3> tackleDelayJeda{8, 4, 2};
    bool isPenjagaanOnDepanPersis = true;
    float distanceOnRestKejar_Kita = 5, formasiDistanceLawanToMerebut = 5;
    float adderOnJumpAtas = 0.2f, isKiperSpeed = 1.1f, test_kiper_moveRight = 1, test_kiper_moveUp = 0.2f;
    float varTester_sphereLengkungHigh = 3, varTester_sphereLengkungDegree = 20,
          varTester_sphereLengkungSpeedActive = 15;
    int traceKitaNo = -1, traceLawanNo = -1, DEBUG_PARAM_SET_PLAYER_NO_v2 = -1, isDebugRunningBlendOnAnomaliNo_v2 = 8;
    float test_match_multiplier_time = 450;
    Vec3 sasaranCornerTouch = kNoPoint, sasaranSlidingOnTouch_EndPos = kNoPoint, movementVector;
    /// Which of two receivers is preferred, pass after pass.
    static constexpr std::array<int, 31> altPilihSasaranKitaArr{
        1, 1, 0, 0, 1, 0, 1, 0, 0, 1, 0, 0, 1, 1, 0, 0, 1, 1, 0, 1, 0, 1, 0, 1, 0, 1, 1, 0, 0, 1, 0};
    static constexpr std::array<int, 30> altPilihSasaranLawanArr{
        1, 0, 1, 0, 1, 1, 0, 1, 0, 1, 1, 0, 0, 1, 0, 1, 1, 0, 0, 1, 1, 0, 1, 0, 1, 0, 1, 0, 1, 1};
    std::array<Ref<Object>, kOutfieldPlayers> formasiDinamisKita, formasiDinamisLawan;
    std::array<Ref<Object>, 4> formasiAfterGoal_Kita;
    std::array<Ref<Object>, 3> formasiAfterGoal_Lawan;

    // ---- goals and penalties
    bool ENABLE_EXPLODE_ON_GOAL = true;
    float timeToChangeStateGoal = 4, powerAdderPinalti = 1;
    static constexpr std::array<float, 11> arrMultiplierPinalti{10, 9, 7, 7, 6, 5, 4, 3, 2, 1, 1};
    static constexpr std::array<int, 3> pinaltiMoveHorArr{-1, 0, 1}, pinaltiMoveVerArr{-1, 0, 1};
    static constexpr std::array<Vec3, 5> pinaltiKameraPosisiArr{
        {{-30.7f, 16.2f, -40}, {-15, 14, -30}, {0, 14, -15}, {15, 14, -30}, {30, 14, -40}}};

    // ---- display and sound
    static constexpr std::array<std::string_view, 3> arrGameControl{"Default", "Horizontal", "Vertical"};
    static constexpr int STATE_KOMENTAR_TOLVASH_GAGAL = 1;
    static inline int modeKameraPlaying = 1;
    float posisi2D_Left_xAdjust = 140, posisi2D_Left_yAdjust = 53, posisi2D_Top_xAdjust = 6, posisi2D_Top_yAdjust = 5;
    float pengaliScreenshotPixel = 1.1f, volumeStadion = 0.5f, timeToLoadServer = 30, timeScrollUp = 0.01f;
    int showPerformancePlayerTagPrev = -1, framesPerSecond = 1, prevIndex = -1;
    int incrementSmall = 10, scrollerSmall = 200, incrementBig = 10, scrollerBig = 200;
    bool isChangeInfo = true, prevStadionState = true;
    Vec2 uvAnimateRateIklan3{0.2f, 0}, uvOffsetIklan3;

    // ---- options for coins, and adverts between menus
    static constexpr int INAPP_POWER_TEAM = 0, INAPP_DURASI = 1;   ///< places in the three lists below
    static constexpr std::array<std::string_view, 2> arrJudul{"Shooting Power", "Durasi Pertandingan"};
    static constexpr std::array<std::string_view, 2> arrDeskripsi{
        "Tambahkan Power Pada Tim Sorvak Bandung. \nTim Lebih Bersemangat, Power dan Akurasi Shoot Menjadi Lebih Baik!",
        "Kamu Bebas Menentukan Durasi Pertandingan, \nLebih Pendek atau Panjang"};
    static constexpr std::array<int, 2> arrKoin{10, 6};
    int biayaLevel = 15;
    static inline int rewardVideoUmumLoadState = 0;
    static constexpr int INTERSTITIAL_MENU_SELEBRASI = 0, INTERSTITIAL_MENU_BANNER = 1, INTERSTITIAL_MENU_KOREO = 2,
                         INTERSTITIAL_MENU_CHAT_DIALOG = 3, INTERSTITIAL_MENU_CHAT_WIDE = 4,
                         INTERSTITIAL_MENU_DURASI = 5, INTERSTITIAL_MENU_EFEK_GAWANG = 6,
                         INTERSTITIAL_MENU_EKSPRESI_GOL = 7, INTERSTITIAL_MENU_EKSPRESI_KE_GOL_AN = 8,
                         INTERSTITIAL_MENU_EKSPRESI_GOL_SENDIRI = 9;
    std::array<int, 15> insterstitialIklanDisplay{};                   ///< how often each of those menus has shown one
    static inline bool isOnInterstitialPenggantiRewardBabak = false;   ///< a break's advert stands in for a video
};
