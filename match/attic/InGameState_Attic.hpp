#pragma once
#include <array>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"
#include "match/attic/InGameState_TouchAreas.hpp"
#include "match/attic/SpareTuning.hpp"
#include "match/player/Player_State.hpp"

class Image;
class InGameState_Script;
class Placard;
class Player_Script;
class Progress;
class Text;
struct GuiStyle;
enum class SeranganState { MENYERANG = 0, DISERANG = 1 };   ///< the user's team attacks, is attacked

/// What the operations below remember of one match. It begins anew with the next.
struct MatchSpare {
    size_t altPilihSasaranKita = 0, altPilihSasaranLawan = 0;   ///< choices made by the tables of these names

    // ---- the simpler defence
    SeranganState kondisiSerangan = SeranganState::MENYERANG;
    bool changeStateSerangan = false;          ///< that has been set
    Ref<Player_Script> lawanPencegat;          ///< the computer's man who cuts the carrier off
    int alternatifFormasiBertahan = 0;         ///< 0 and 1 in turn
    float alternatifFormasiBertahanTime = 0;   ///< s since it changed
};

/// What the match controller can do and nothing asks of it. Its sources stand beside this file.
class MatchAttic : public Component, public SpareTuning, public MatchSpare, public MatchTouchAreas {
public:
    // ---- an older way to throw-ins and corners, in which the men walk to their places
    // (InGameState_PlacementOlder.cpp)
    using Outfield = std::span<const Ref<Player_Script>>;
    using Chosen = std::vector<Ref<Player_Script>>;
    void initPosisiThrowIn();   ///< finds the marks, at the first use
    Chosen PlacePlayerThrowIn(Outfield arrayPlayers, int pelempar);
    void PlacePlayerThrowInMundurin(Outfield arrayPlayers, int pelempar, const Chosen& listTarget);
    Chosen PlacePlayerCornerKick(Outfield arrayPlayers, int pelempar);
    void PlacePlayerCornerKickMundurin(Outfield arrayPlayers, int pelempar);
    void PutPlayersInCornerArea(Outfield arrayPlayers, int type);
    static Vec3 normalisasi(Vec3 sumber);   ///< a place beyond a line comes back onto the pitch
    void BenerinPosisiKiper();              ///< a keeper who rests outside his area goes home

    // ---- a simpler defence, man against man (InGameState_StickyMarking.cpp)
    void setKondisiMenyerang(bool kritisVal), setKondisiDiserang(bool kritisVal);
    void BertahanLawanLengket();   ///< each of the user's men who has come far forward gets a shadow
    void BertahanKitaLengket() {}
    void CheckPlayerOnOffside() {}
    int CariLawanTerdekatDenganKitaUntukCegat(const Player_Script& carrier) const;   ///< who should cut him off
    int CariLawanTerdekatDenganKita(const Player_Script& kita) const;    ///< the nearest without a task, or -1
    int CariKitaTerdekatDenganLawan(const Player_Script& lawan) const;   ///< the same of the user's men
    float CariJarakLawanTerdekatGawangLawan() const, CariJarakKitaTerdekatGawangKita() const;   ///< z of the last man
    void CegahOffsideKita(), CegahOffsideLawan();   ///< sends that team's active man back onside
    void updateAlternatifFormasiBertahan();         ///< one frame of its clock

    // ---- a receiver by lines: a free team-mate who is nearer to the goal than the man `no`, or -1
    // (InGameState_RoleReceivers.cpp)
    int GetSasaranPassing(TypePlayer type, std::string_view tag, int no);   ///< chooses among those below
    int GetSasaranPassingTerdekat(std::string_view tag, int no) const;      ///< the nearest
    int GetSasaranPassingMode3(std::string_view tag, int no) const;         ///< any
    int GetSasaranPassingTerdekatGawangLawanAndFree(std::string_view tag, int no) const;   ///< the foremost
    int GetSasaranPassingAttacker(std::string_view tag, int no) const;                     ///< the bold pass
    int GetSasaranPassingSantai(std::string_view tag, int no) const;                       ///< the calm one
    int GetClosestRoleToGawang(TypePlayer role, std::string_view tag, int no) const;       ///< to his own goal
    int GetClosestRoleToOrigin(TypePlayer role, std::string_view tag, int no) const;       ///< to his home spot
    int GetRoleClosestToGawangLawan(TypePlayer role, std::string_view tag, int no) const;
    int GetRoleFarFromKiperLawan(TypePlayer role, std::string_view tag, int no) const;
    int GetRolePerimeterEmpty(TypePlayer role, std::string_view tag, int no) const;   ///< the first of that line
    std::vector<int> GetRoleList(int role, std::string_view tag) const;
    bool GetInfoKesiapanSerangan(std::string_view tag, int no) const;   ///< an attacker is such a man
    bool isOnOtherAreaKritis(std::string_view tag) const;   ///< the ball is in the quarter that this team attacks
    int GetPlayerTerdekatGawangLawan_OnAssist(int no) const;
    std::vector<Ref<Player_Script>> GetOponentsSortedTerdekatGawangKita() const;   ///< nearest to the ball first
    void UpdateSphereState();                                                      ///< from the ball's carrier

    // ---- other forms of the pad (InGameState_OlderPad.cpp)
    void Click_Control_Pass();   ///< low to a near man, high to a far one
    void Klik_Control_Pass_Low(), Klik_Control_Pass_High();
    void Click_Control_Shoot(), Klik_Control_Shoot_Low();
    void Klik_Control_ShootDown(), Klik_Control_ShootUp();
    void Klik_Control_Shoot_BananaDown(), Klik_Control_Shoot_BananaUp();
    void Klik_Control_Sprint_And_Tackle(), Klik_Control_Tackle_And_Shoot(), Click_Control_Rebut_Toggle();
    void Click_Control_Assist();            ///< the assist button with plainer rules
    void Click_Control_Assist_OnlyPass();   ///< a pass that the receiver stops
    Routine DisplayMessageTackle();
    void ActivateReloadFaster(), ResetReloadFaster();
    void DrawSegmentPass(Vec3 from, Vec3 to), SegmentPass_Off();   ///< the way of a pass, as a row of pieces
    bool isOnStateControlEnabled() const;
    void initCorePlayer();   ///< who is near the play

    // ---- the campaign's news and its coupon (InGameState_Coupon.cpp)
    std::string GenerateBuletinJudul(), GenerateBuletinStory();
    std::string getTipe() const, getKategoriMerchandise() const;   ///< the stage reached; the kind of its prize
    Routine kirimKupon(), kirimHasilPertandingan();                ///< sends the coupon
    void showProgressPengirimanKuponGUI();                         ///< one frame while it is sent

    // ---- recordings, tickers and posts (InGameState_Recorder.cpp)
    static std::vector<std::string> GetVideoList(std::string_view dir);
    void StartRecordingWithCustomLength() {}
    Routine StartRecordingAfterStopped();
    void Klik_Challenge_Video_Record_Stop() {}
    void OnReadyForRecording(bool /*enabled*/) {}
    void RecordingStarted(), RecordingStopped();   ///< the recorder reports
    void ThumbnailTextureReady(std::shared_ptr<const Picture> texture, bool portrait);
    void Klik_VideoContent_OpenFreeze(), EndReachedPlayer();   ///< the video's page; the video is over
    void EndReached() {}
    void showMenuGroup(Object& /*menuGroup*/) {}
    void hideMenuGroup(Object& /*menuGroup*/) {}
    void Klik_ShareScreenshot(const std::string& text);
    bool isOnTickerIklan(float x, float y);      ///< an advert is hit, and does what it does
    Routine sendTicker(std::string tickerUrl);   ///< takes ClassTicker::Query
    void OnHideGame(bool isGameShown);           ///< the network reports
    bool hasPublishPermission() const;
    void ShareToFacebook(std::string_view /*linkParameter*/, std::string_view /*nameParameter*/,
                         std::string_view /*captionParameter*/, std::string_view /*descriptionParameter*/,
                         std::string_view /*pictureParameter*/, std::string_view /*redirectParameter*/) {}

    // ---- on the screen (InGameState_Displays.cpp)
    using Panels = std::vector<Ref<Object>>;
    static void MoveOutArr(const Panels& arrKomponen);   ///< shows them; all must exist
    Routine ShowSplash_KananKiri_Async();
    Routine DisplaySplashMessageThenStopTime(std::string message);
    void Klik_PopupSplashMessage_Close_Manually();
    void UpdatePerformanceBannerState(const Player_Script* script, int tim, int no);
    int GetTeamAkurasiClass() const, GetTeamAkurasiClassPrev() const;   ///< 3 optimal, 2 medium, 1 low
    int GetTeamAkurasi() const;                                         ///< percent
    std::string_view GetTeamPowerTexture() const, GetTeamAkurasiTexture() const;
    Routine DisplayPopupHelpStamina(), ShowPopupResume();   ///< the second: the figures of full time once more
    void Click_GameMenu_SubContent_Back(int mode);
    void Click_Setting_EkspresiGol(), Click_Setting_EkspresiKeGolAn();   ///< the next choice of what flies after a goal
    void Klik_PopupEndBonus_Hide();
    void StartParticleAwal(bool loop);
    Routine PlayParticleAwal(bool loop);
    Routine DisplayParticleKembangApiLawanStart(), DisplayParticleKameraStop();
    void DestroyGawangRandomize() {}
    void UpdatePenonton(), InitBannerIntersLokal();
    Routine coRestoreImageSponsor();
    void CekAdsFps(int minutTarget);   ///< whether the machine is too slow for adverts
    static float GetWidthText(std::string_view isi, const GuiStyle& style, int fontSize);   ///< px, as the next two
    static float GetHeightText(std::string_view isi, const GuiStyle& style, int fontSize, float wMax);
    static int GetFontSize(std::string_view isi, const GuiStyle& style, int fontSize, float wMax, int fontSizeMax);

    // ---- the course of a match (InGameState_Attic.cpp)
    void Start_KickOff_AfterGoal();
    void ReInitLevel();
    bool isOpeningPertamaKali() const;   ///< the first minutes of a new player's first match
    bool isLawanOnFire() const;          ///< the user leads by two, or is not behind after the 74th minute
    float GetSprintAdder() const;
    void PlayAudioGagalSayangSekaliPrev();
    Routine SendStatistik();
    static int getRealMatchCounter();
    void Klik_ChallengeBeforeMatch_Done();
    void _Click_Pinalti_Latihan();   ///< practice
    void LogWrite(std::string_view message) const;
    void TestFirebase() {}
    // For a developer to put on a button: the next match ends at once, without a bonus; a shoot-out stands 5:0.
    void Z_Klik_Test_PialaDunia(), Z_Klik_Test_Liga(), Z_Klik_Test_Turnamen();
    void _Click_Pinalti_Skoring_Simulasi();

    // ---- of the older set pieces: their marks
    Ref<Object> throwInPosisiParent, throwInPosisi1, throwInPosisi2, throwInPosisi3;
    Ref<Object> cornerKickPosisiParent, cornerKickPosisi1, cornerKickPosisi2, cornerKickPosisi3, cornerKickPosisi4;

    // ---- of the older pad
    static inline bool KONDISI_KITA_ATTACK = false;   ///< the user's team counts as attacking
    Ref<Object> BtnDirectionCenter;                   ///< the stick's knob
    Ref<Object> shurikenOnShoot;                      ///< a whirl of light for a shot
    Ref<Object> ropePrefabPass;                       ///< a piece of the way of a pass
    std::vector<Ref<Object>> listPathPass;            ///< made at their first use
    int segmentsToCreate_Pass = 0;                    ///< steps of the way drawn last
    float distance_Pass = 0;                          ///< share of the way from one piece to the next
    float lerpValue_Pass = 0;                         ///< share of the way at which the last piece lies,
    Vec3 instantiatePosition_Pass;                    ///< and its place
    bool SegmentPass_Off_Val = false;                 ///< pieces are shown

    // ---- of the coupon
    int counterJudul = 0;        ///< the next kind of headline
    std::string couponService;   ///< "https://host"; nothing is sent without it
    std::string kuponNama = "..[nama]..", kuponAsal = "..[kota]..", kuponPhone = "..[no telepon/handphone]..";
    bool showProgressPengirimanKupon = false;       ///< the coupon is on its way
    bool showProgressPengirimanKuponDone = false;   ///< it has arrived
    std::string pesanKirimKupon;                    ///< what the player is told about it
    Ref<Text> bgGreen;                              ///< covers the screen while it is sent, and says so

    // ---- of recordings and the ticker
    bool isRecording = false, isPaused = false;   ///< these four as the recorder last reported them
    bool recordingStarted = false, isRecordingFinished = false;
    bool isRecordingAdaMasBro = false;                 ///< the last goal has been recorded
    std::shared_ptr<const Picture> thumbnailTexture;   ///< of the last recording
    int thumbnailWidth = 256;                          ///< px
    Ref<Image> recordingThumbnail;                     ///< shows it
    Ref<Object> menuVideoPlay, menuVideoPause;         ///< buttons of the video's page
    std::string tickerService;                         ///< "https://host"; without it nothing can be sent
    int biayaTicker = 15;                              ///< coins for sending a message
    std::string infoPengirimanPesan;                   ///< status line of the form that sends it
    bool showTickerKonfirmasi = false, showTickerTambahKoin = false;   ///< it asks to confirm; to get more coins
    std::string popupMessage;                                          ///< says that it has gone
    float timeToDisplayPopup = 0;                                      ///< s left of that

    // ---- of the displays
    Ref<Object> splashKiri, splashKanan;                                  ///< two halves that slide together
    Ref<Image> popupPerformanceBannerImage, popupPerformanceBannerLogo;   ///< one man's form: level, crest
    Ref<Progress> popupPerformanceBannerProcentage;
    Ref<Text> popupPerformanceBannerText;
    Ref<Object> popupPerformanceFireball;    ///< he has a power shot in him
    Ref<Text> controlShootGledekText;        ///< caption of the instant-kick button
    std::string showPerformancePlayerName;   ///< who was last put on it
    int showPerformanceBar = 0;              ///< his level
    bool showPerformanceRunning = false;     ///< its power-shot mark is on
    std::array<std::string, 6> arrPerformanceName{"Critical", "Very Low", "Low", "Medium", "Optimum", "Maximum"};
    Ref<Object> popupHelpStamina;
    Ref<Text> popupGameDurationVideoAdsInfo;
    int pilihanEkspresiGol = 0, pilihanEkspresiKeGolAn = 0;   ///< after a goal scored, conceded

    Ref<Placard> penontonMaterial;   ///< a crowd picture of 2 x 2 frames
    int _uvTieX = 2, _uvTieY = 2, _fps = 20;
    int _lastIndex = -1, iX = 0, iY = 1;
    Vec2 _size;
    PicturePtr iklanScreen;   ///< one of three built-in banners
    int iklanScreenUrutan = 0;
    float timeToDisplayBanner = 0;

    float batasFps = 12;   ///< a second with fewer pictures counts as slow
    float totalFpsCounter = 0, totalFpsUnder = 0, totalFpsUnderProsentase = 0;   ///< seconds: all, slow, their share
    static inline bool adsCheckStart = true, adsDecided = false, adsDisable = false;

    int test_score_kita = 2, test_score_lawan = 2;   ///< of the matches that end at once

private:
    InGameState_Script& match();
    const InGameState_Script& match() const;
};
