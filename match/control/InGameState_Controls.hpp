#pragma once
#include <cstdint>
#include <vector>

#include "engine/core.hpp"

class Joystick;
class Player_Script;
class Progress;
class Text;

/// What stick and buttons have asked for. The controlled player serves it (UserCarrier); a new match forgets it all.
struct MatchRequests {
    // ---- passes and shots: they stay set until the kick begins
    bool isPressBtnPass = false;   ///< a pass of no special height; no button asks for one
    bool isPressBtnPassLow = false, isPressBtnPassHigh = false;
    bool isPressBtnShoot = false;   ///< a shot of no special height; no button asks for one
    bool isPressBtnShootLow = false, isPressBtnShootHigh = false;
    bool isPressBtnShootBanana = false;   ///< a curled shot without a charge
    int passOwnerKita = -1;               ///< number of the carrier who is to pass
    int shootOwnerKita = -1;              ///< number of the carrier who is to shoot
    float sudutKick = 0;                  ///< grows while a kick's button is held; above 0.5 the kick is a high one
    bool sudutKickAdd = false;            ///< such a button is held
    bool passingKitaPreCheck = false;     ///< the carrier has decided whether he turns before this pass
    int shootType = 0;                    ///< of the user's last shot: 0 plain, 1 low, 2 high
    Vec2 targetSpecial2D;                 ///< a touched point of the older pad; every kick clears it

    // ---- the power shot
    bool isOnShootCounting = false;           ///< its button is held: the charge grows and time stands
    float isOnShootCounter = 0;               ///< the charge
    float skalaShoot = 0;                     ///< strength of the last charge, 0 to 1
    float isOnShootCountingDuration = 0;      ///< real s that the button has been held
    float maximalTungguShooting = 0;          ///< real s that the charge has run
    bool isShootFree = false;                 ///< it flies along the facing and costs no item
    bool isShootCurled = false;               ///< the button that charges it curls the ball
    bool isOnKickBanana = false;              ///< it is curled; the ball or a keeper ends this
    float banana_sudut_belok = 1.5f;          ///< how much the next curled shot bends
    float power_banana_end = 1.2f;            ///< its power at the end
    SquaredDistance distanceToBananaTarget;   ///< from the shooter to the goal at the press; 5 m to 40 m

    // ---- running, tricks and winning the ball
    Vec3 controDirectionTarget;            ///< far point that the stick sends the man to; (0, 0, 0): none
    float movementSpeedOwner = 0;          ///< how far the stick is pushed, as a share of full speed
    float timeToReleaseControl = 0;        ///< s since it was let go
    bool isPressBtnSprint = false;         ///< the sprint button is held
    bool isPressBtnStyle = false;          ///< a style jump is wanted...
    Ref<Player_Script> playerStyle;        ///< ...of this man
    bool isPressBtnTackle = false;         ///< a tackle is wanted...
    Ref<Player_Script> playerToDoTackle;   ///< ...of this man
    double usersSlideAt_s = -100;          ///< game time at which the last one began
    bool isOnAutoRebutKita = false;        ///< the steal button is held: the man goes for the ball by himself

    // ---- switching to another man
    std::vector<int> listUrutanTerdekatBola;         ///< numbers of the user's players, the best choice first
    int64_t switchControlUpdateUrutanLastTime = 0;   ///< when they were sorted, ms since the start
    bool switchControlUpdateForce = false;           ///< the next press sorts them again
    int switchControlCurrentCounter = 0;             ///< place of the next choice in that list
    int switchControlCurrentIndex = 0;               ///< number of the man chosen last
    bool isOnEnableSwitchControl = false;            ///< the user's choice holds against the ball's own
};

/// The pad: stick, panels of buttons in two layouts, and their settings.
struct MatchControls {
    static constexpr const char* TABLE_CONTROL_OPTIONS = "TABLE_CONTROL_OPTIONS";
    static constexpr const char* TABLE_SUDAH_HELP_CONTROL_MODE = "TABLE_SUDAH_HELP_CONTROL_MODE_2";

    // ---- settings
    float movementThreshold_v2 = 0.01f;                     ///< least sum of both axes that counts as a push
    float shootCounterMax = 2;                              ///< charge of a shot at full strength
    float test_running_speed_adder = 0.3f;                  ///< speed that the sprint button adds
    bool TACKLE_EFEK_OWNED = false;                         ///< a switch of the scene for the players' tackles
    bool ENABLE_PASSSING_PRE = false;                       ///< the carrier turns to the receiver before he passes
    bool ENABLE_PRE_RUNNING_KITA_ON_MANUAL_TOUCH = false;   ///< he dodges with a trick while he is steered
    int modeControlMode = 1;                                ///< layout of the buttons, 0 or 1

    int counterDisplayHelpStamina = 0;                 ///< shots of the user since the game was started
    Ref<Text> popupPerformanceDistanceToGawangMusuh;   ///< for developers: the carrier's squared distance to the goal

    // ---- the stick
    Ref<Joystick> BtnArahPemain;
    Ref<Object> parentGameControlDirection, popupGameControlDirection;   ///< around the stick; the second is inside
    bool isButtonDirectionResetDone = false;                             ///< it has been centred since play stopped

    // ---- the panels; lists hold the same button of layout 0 and layout 1
    Ref<Object> parentGameControlMain;                      ///< around all buttons
    Ref<Object> openPlayPanels;                             ///< around both panels; they make room for a corner's
    Ref<Object> cornerButtons;                              ///< those
    Ref<Object> controlModeKita_v1, controlModeKita_v2;     ///< layouts of the attack panel
    Ref<Object> controlModeLawan_v1, controlModeLawan_v2;   ///< layouts of the defence panel
    Ref<Text> modeControlModeText;                          ///< the layout's number, counted from 1
    std::vector<Ref<Object>> BtnStyleArr, BtnInstntArr, BtnBananatArr, BtnShootArr, BtnAssistArr;
    std::vector<Ref<Object>> BtnSwitchArr, BtnTackleArr, BtnStealArr;
    std::vector<Ref<Object>> HelpPosisiPassingButtonArr;    ///< the pass button
    std::vector<Ref<Object>> btnControlSprint;              ///< the sprint button of the attack panel
    std::vector<Ref<Object>> btnControlSprintHoldLawan;     ///< and of the defence panel
    std::vector<Ref<Object>> BtnTackleAktif;                ///< face of the tackle button while he may tackle
    std::vector<Ref<Object>> BtnTackleNonAktif;             ///< its greyed face
    std::vector<Ref<Text>> BtnTackleNonAktifInfoTxt;        ///< on that: seconds until he may again
    bool BtnTackleActiveLastState = true;                   ///< the first face is shown
    Ref<Object> infoControlRebutOn1, infoControlRebutOn2;   ///< lamps of the steal button

    // ---- what the buttons open
    Ref<Object> popupShootCounter;        ///< shows the charge...
    Ref<Progress> popupShootCounterBar;   ///< ...on this bar
    bool popupShootCounter_Val = false;   ///< it is shown
    Ref<Object> popupMessageJump;         ///< says that a man has no style jumps left
    Ref<Text> popupMessageJumpText;
    Run jumpMessage;

    // ---- who slows the game
    TimeHold chargeHold;      ///< the charge of a power shot
    TimeHold timeScaleHold;   ///< SetTimeScale
};

/// A control has been used: tells the tutorial, if it waits for that one.
inline void AnswerTutorial(bool& waiting, bool& result) {
    if (std::exchange(waiting, false)) result = true;
}
