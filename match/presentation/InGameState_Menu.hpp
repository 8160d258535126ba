#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "match/engine/InGameState.hpp"

class Button;
class Image;
class OptionalSimple_Script;
class Pitch;
class Player_Script;
class Text;
class Widget;

/// Fields of the match controller: the menu of a match, and its two pauses.
struct MatchMenu {
    InGameState prevStateBeforeGameMenu = InGameState::PLAYING;   ///< where the match goes on
    Ref<Object> popupMenuSettingNew;                              ///< the page
    Ref<Image> popupMenuSettingTimLogo;
    Ref<Text> popupMenuSettingTimNama, popupMenuSettingTitle;
    Ref<Object> subContentPower, subContentKreativitas, subContentGeneralOptions;   ///< tabs 0 to 2
    std::vector<Ref<Button>> arrTabBottom;
    std::array<std::string, 3> arrTabBottomTitle{"INVENTORY", "CUSTOMIZATION", "GENERAL"};
    Ref<Object> popupGameMenu_ExitConfirm;
    std::vector<Ref<Object>> menuPartsOfMatch, menuPartsOfHome;   ///< the page also serves the home screen
    Run menuOpening;
    TimeHold menuHold;

    bool onGamePause = false;   ///< the pause that fills the screen
    Ref<Object> popupOnPause, popupOnPause_IconPause, popupOnPause_IconResume;
    Ref<Text> popupOnPauseText;
    TimeHold onGamePauseHold;

    bool gamePause = false;   ///< the pause of the button in the corner
    Ref<Image> btnPauseResumeImage;
    std::string imgPlayButton = "imgPlayButton", imgPauseButton = "imgPauseButton";   ///< its two drawings
    Ref<Object> popupPause;
    TimeHold gamePauseHold;
};

/// Fields of the match controller: the general settings. Numbers index the labels of GameCatalogue. Only sound,
/// commentary, duration, goal frame, pitch and slow motion are read back from the store.
struct MatchSettings {
    bool tolvashKomentatorPremium = false;   ///< richer commentary
    bool audioOnOff = true;
    int pilihanAudioTheme = 0;   ///< sound of the stadium
    int pilihanEfekGawang = 0;   ///< which effect on the goal frame is previewed
    int pilihanLapangan = 0;     ///< how the grass is cut
    bool slowMotionOnGoal_OnOff = true;
    int pilihanNuansa = 0;    ///< 1: the additional light is on
    int pilihanGamepad = 0;   ///< layout of the controls
    int pilihanStadium = 0;   ///< 0 with square corner stands, 1 without
    static inline bool replayOnOff = true;
    float volume = 0;             ///< 0 to 0.8
    bool displayControl = true;   ///< stick and buttons are shown

    Ref<Text> menu_TolvashPremiumText, menu_AudioOnOffText, menu_AudioText, menu_AudioThemeText,
        menuQuick_AudioThemeText, menu_NuansaCahayaText, menu_EfekGawangGolText, menu_EkspresiGolText,
        menu_EkspresiKeGolAnText, menu_EkspresiGolBunuhDiriText, menu_CustomBannerText, menu_LapanganText, menu_GolText,
        menu_GamepadText, menu_StadiumText, menu_SlowMotionOnGoal_OnOffText, menu_ReplayOnOffText;
    Ref<Object> menuTolvashPremium;   ///< the commentary's row
    Ref<Text> labelAudioStateText;    ///< the sound switch of the pause
    Ref<Object> popupSoundAudioAktif;

    std::vector<Ref<Pitch>> lapanganMaterial;   ///< the grass in all its patterns and lights
    float lapanganTexture = 1, lapanganTexture2 = 0.5f, lapanganTexture3 = 2;   ///< how wide its stripes are cut
    Ref<Object> stadiumBoxy;
    Ref<Object> cahayaAdditional;   ///< the additional light

    Run menuPreview, controlsPreview;
    std::optional<Pose> poseBeforePreview;   ///< of the camera, while it shows a goal frame
};

/// Fields of the match controller: the choices before a match, in one panel.
struct MatchQuickSettings {
    Ref<Object> popupQuickSetting;
    bool isOpenFromSquare = false;   ///< opened from the training panel, to which it returns
    Ref<Text> quickSettingInfo_FormasiSerangan, quickSettingInfo_FormasiBertahan, quickSettingInfo_Durasi,
        quickSettingInfo_Celebration, quickSettingInfo_GolEffects, quickSettingInfo_Fireball,
        quickSettingInfo_Difficulty;
    Ref<Text> quickSettingInfo_Durasi_Title, quickSettingInfo_Fireball_Title, quickSettingInfo_GolEffects_Title;
    Ref<Image> imageFrameFireEffects, imageFrameGoalEffects;   ///< the chosen effects
    int selectedDurasiGame = 0;                                ///< an index into arrPilihanDurasi
    int selectedDiffcultyGame = 0;                             ///< only shown: never stored, read by no rule

    Ref<Object> popupGameDuration, popupGameDurationVideoAds, popupGameDurationDisabled;
    Ref<Text> popupGameDurationInfo;
    Ref<Widget> parentGameDuration;
    Ref<OptionalSimple_Script> durationRowTemplate;
    std::vector<Ref<OptionalSimple_Script>> listDurasiItem;
    bool GameDurationActivated = false;   ///< its video has been watched
    Ref<Text> menu_DurationText, menuQuick_DurationText;
    TimeHold durationHold;

    bool displayPopupFormasiSerangan = false, displayPopupFormasiBertahan = false;
    Ref<Object> popupBtnChangeFormasiSeranganKita, popupBtnChangeFormasiBertahanKita;   ///< attack, defence shape
    Ref<Text> formasiSeranganKitaText, formasiBertahanKitaText, formasiSeranganKitaMenuText,
        formasiBertahanKitaMenuText;
};

/// Fields of the match controller: what the user can choose about the camera.
struct MatchCameraControls {
    int kameraMode = 0;                                               ///< chosen method; only 0 follows play
    std::vector<Ref<Object>> kameraModeAktifTanda;                    ///< a mark for each
    int test_case_camera_method = 0;                                  ///< the method as the camera reads it
    std::array<float, 6> arrKameraDistance{25, 28, 30, 33, 35, 40};   ///< zoom steps, degrees of view
    int kameraDistanceCounter = 0;
    float kameraDistanceValue = 0;
    std::array<float, 7> arrFieldOfView{27, 33, 35, 40, 45, 22, 25};
    int posisiKameraSelected = 0;   ///< steps taken through these
    Ref<Object> zoomInfoWindow;
    Ref<Text> zoomInfoValue;
    bool zoomInfoToClose = false;    ///< the window is open and closes by itself
    float zoomInfoToCloseTime = 0;   ///< s it has been open
    int cameraNum = 0;               ///< 0 or 1: from which touch line
    Ref<Text> cameraToggleNumText;
    bool cameraDistance = false;   ///< the wider view
    Ref<Text> cameraToggleDistanceText;

    float CameraZClamp = 50;   ///< m along the pitch that a shot may stand from the middle
    float posisiKiperPassHandKameraXDistance = 10, posisiKiperPassHandKameraY = 2,
          posisiKiperPassHandKameraZ = 45;      ///< from a keeper's ball to the camera that flies after it
    bool isOnTestModeCamera = false;            ///< in test mode it keeps the ball in view
    bool isOnStadiumCustom = false;             ///< the stadium's options are open: it shows the stands
    bool isOnStadiumCustomPreview = false;      ///< and circles in them
    float isOnStadiumCustomPreviewDegree = 0;   ///< grows by 20 in each second of that
};

/// Fields of the match controller: switches that last until the game is closed and are never stored.
struct MatchSwitches {
    int modeBallSize = 0;   ///< M, L, XL
    Ref<Text> modeBallSizeText;
    Ref<Object> bola;           ///< the ball as it is seen
    int NightModeEnabled = 0;   ///< 1 night, 2 night with glow
    Ref<Text> NightModeEnableText, NightModeEnableText_Pinalti, NightModeEnableText_Challenge;

    bool fireEffectEnable = true;   ///< power shots burn and roar
    bool fireEffectChange = true;   ///< that switch has been applied anew
    Ref<Object> menuFireEffectAktif, menuFireEffectAktif_OnChallenge, menuFireEffectAktif_OnPinalti;
    Ref<Text> fireEffectStateText;
    Ref<Object> imageFrameFireEffects_Off;
    bool goalEffectEnable = true;   ///< a goal strikes the goal frame
    bool goalEffectChange = true;
    Ref<Text> goalEffectStateText;
    Ref<Object> imageFrameGoalEffects_Off;

    bool stadion1 = false, stadion2 = false, stadion3 = false, stadion4 = false;
    Ref<Object> StadionObject1, StadionObject2, StadionObject3, StadionObject4;

    bool isOnBubblePassingShow = false;   ///< somebody calls for the ball
    Ref<Object> currentBubbleShown;
    Ref<Player_Script> currentBubbleShown_Player;
    int64_t lastShowBubbleOperan = 0;   ///< ms since the start, of the last call that was allowed
};
