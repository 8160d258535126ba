#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "match/engine/MatchBasics.hpp"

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
    int traceKitaNo = -1, traceLawanNo = -1;
    float test_match_multiplier_time = 450;
    /// Empty: the tables that shots use are PerformanceClass's.
    std::vector<float> arrPowerMultiplierDekat, arrPowerMultiplierSedang, arrPowerMultiplierJauh;
    float banana_arah_bawah = -0.2f;    ///< how hard curled shots dip
    float kiperRunArahOffset = 0.35f;   ///< m before the carrier at which a keeper aims
    Vec3 gawangLawanStart{-2.8f, 0.25f, 55},
        gawangLawanEnd{3.1f, 0.25f, 55};   ///< outermost aims in the computer's goal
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
    std::string textureName = "_MainTex";   ///< of the boards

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

    // ---- switches for developers
    static inline bool TEST_ACTIVE = false, DEBUG_INGAME = false, RUNTIME_DEBUG = false, RUNTIME_DEBUG_FAST = false;
    std::string Debug_Baby_Name;
    static inline Vec2 scrollPosition{0, 50};   ///< of the overlay's window
};
