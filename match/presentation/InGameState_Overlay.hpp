#pragma once
#include <array>
#include <string>

#include "engine/core.hpp"
#include "engine/ui/immediate.hpp"
#include "match/engine/MatchBasics.hpp"

class Animator;
class DebuggerPemain_Script;
class GoalKeeper_Script;
class MomenGol_Script;
class Player_Script;

/// Fields of the match controller: a top bar and a scrolling title that are painted straight over the picture.
struct MatchOverlay {
    std::string_view iconGameMenu = "meter/menu";    ///< drawing of the menu's button, which sets the bar's height
    std::string_view powerBg = "meter/frame";        ///< of the power meter's frame
    std::string_view bgGreenDark = "meter/banner";   ///< behind the banner of sudden death
    GuiStyle powerFont{.font = {.size = 15, .weight = 800}, .ink = {}, .side = Side::Centre};   ///< of meter and banner
    GuiStyle testStyle{.font = {}, .ink = {}, .fill = {0.08f, 0.04f, 0.07f, 0.7f}};             ///< of the two buttons
    bool isSuddenDeath = false;                                                                 ///< the next goal wins
    float timeToKelip = 0;                ///< s: the meter's fill blinks
    float timeToDisplayFlipFlop = 0;      ///< frames: the banner's text blinks
    float displayTitleTimeMovement = 0;   ///< s since the title's last step
    float displayTitleOffset2 = 0;        ///< px; it starts from half the screen's height
    float displayTitleStep = 0;           ///< factor of its speed
    int displayTitleCounter2 = 0;         ///< steps taken
};

/// The developers' panel, and the scenes that it plays.
struct DeveloperScenes {
    // ---- what it shows and hides
    /// Over each man, by number: what he is doing.
    std::vector<Ref<DebuggerPemain_Script>> arrDebuggingKita, arrDebuggingLawan;
    bool togglePlayer3D = false, toggleStadium = false;   ///< player3D is shown; both stadiums are
    bool isDisableTrigger = false, isDisableCollision = false,
         isDisableAnimatorIK = false;   ///< handed on to every man
    Ref<Object> player3D, stadiumBoxyObj, stadiumCircleObj;
    Ref<Object> pemainParent;           ///< holds the men
    Ref<Object> objectDummy;            ///< stands where a test ball is sent
    Ref<Object> penandaOnDevelopment;   ///< says that this is no release

    // ---- tests of clips
    Ref<Player_Script> playerTester;
    Ref<GoalKeeper_Script> kiperTester;
    static constexpr std::array arrJarakAnimasi{
        0.f, 0.f, 4.f, 0.f};                    ///< m that each clip before a celebration carries a man
    int animationCounterTes = 0;                ///< which of them comes next
    std::string animasi;                        ///< the one being tested
    float jarakAnimasi = 0;                     ///< m that it carries him
    Ref<Animator> anim;                         ///< plays it
    float timeTestRunning = 0;                  ///< s that the man has run
    int iterasiJarakX = 0, iterasiJarakZ = 0;   ///< the test shot's next place, across and along

    // ---- stored moments
    Ref<MomenGol_Script> momen1, momen2;            ///< before a goal; a corner
    bool momenMode = false;                         ///< one is being played
    float momenTimeElapsed = 0, momenTimeMax = 0;   ///< s that it has lasted, and may

    // ---- scripted passes, shots and crosses
    float timeToRunTest = 0;            ///< s since the last one
    int tipeTest = 0;                   ///< the present case
    bool isHighMode = false;            ///< every other round of the cases is played high
    int TEST_STEP_KICK = 0;             ///< of the cross: 0 set up, 1 waits for the header, 2 done
    float timeToReplyTest = 0;          ///< s: its watchdog
    float prediksiPosisiBolaAtas = 0;   ///< m: the ball's expected height at the header
    Ref<Object> goalKeeperLawan;        ///< the computer's keeper in these
};
