#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "match/player/Player_State.hpp"

class Player_Script;
class Widget;

/// Fields of the controller: the lines of both teams, and what the scene gives to passes and assists.
struct MatchPassScene {
    static constexpr std::array arrType{
        TypePlayer::DEFENDER, TypePlayer::MIDDLER, TypePlayer::ATTACKER};   ///< from the back
    /// Numbers of the men in each line.
    std::vector<int> roleDefenderKita, roleMiddleKita, roleAttackerKita, roleDefenderLawan, roleMiddleLawan,
        roleAttackerLawan;

    Ref<Object> sasaranPassingKita, sasaranPassingLawan;     ///< mark where a receiver stood; hidden at (0, 0, 0)
    Ref<Object> sasaranPassOvalKita, sasaranPassOvalLawan;   ///< ovals that go with the pass
    Ref<Object> sasaranShootingKita;                         ///< stands at the aim of the last shot
    Ref<Object> objectTester;                                ///< and this at that of the last pass
    Ref<Object> assistImajiner;                              ///< leads a receiver who runs backwards
    Ref<Widget> selectedPemainPenandaCorder;                 ///< over the target of the user's corner
    bool ShowHidePenandaCornerKick_Val = false;              ///< it is shown
    bool DrawPlayerNameDisabled = false;                     ///< no names over the heads
    bool DEBUG_JARAK_KE_BOLA = false;                        ///< they also tell the squared distance to the ball
};

/// Fields of the controller: the pass under way.
struct MatchPasses {
    Ref<Player_Script> sasaranPassKita, sasaranPassLawan;                            ///< its receiver, while it travels
    int sasaranPassingKitaFinal = 0, sasaranPassingLawanFinal = 0;                   ///< the man last marked
    float sasaranPassingKitaFinalElapsed = 0, sasaranPassingLawanFinalElapsed = 0;   ///< s since
    bool isAfterPassingTouch = false;                                     ///< somebody has touched the last pass
    bool isAfterPassingKita = false;                                      ///< it was the user's team's
    Ref<Player_Script> isAfterPassingKitaLast, isAfterPassingLawanLast;   ///< each team's last passer
    int sphereArea = 0;   ///< the area of the pitch that the ball last entered, 1 to 8

    static constexpr int STATE_KOMENTAR_PASSING = 0;
    int state_komentar = 0;                             ///< what the commentator spoke of last
    std::string state_info_sumber, state_info_target;   ///< names of passer and receiver, for the commentator
};

/// Fields of the controller: the shot under way.
struct MatchShots {
    Vec3 goalTargetKita;             ///< where the user's next shot is aimed
    Vec3 goalTargetLawan;            ///< and the computer's
    std::string afterShootingTag;    ///< of the team that shot last
    float timeAfterShoot = 0;        ///< s; set by each shot of the user's
    float timeToShowBerbahaya = 4;   ///< s; set by each of the computer's
};

/// Fields of the controller: the kinds of assist and their settings.
struct MatchAssistKinds {
    /// What the receiver does with the ball. The three tables go by it.
    static constexpr int ASSIST_MODE_VOLLEY = 0, ASSIST_MODE_BICYCLE = 1, ASSIST_MODE_HEADING = 2,
                         ASSIST_MODE_STOP_BOLA = 3, ASSIST_MODE_STOP_AND_SHOOT = 4;
    static constexpr std::array<const char*, 5> arrAssistName{"VOLLEY", "BICYCLE", "HEADING", "STOP", "STOP_SHOOT"};
    static constexpr std::array<const char*, 5> arrAnimasiAssistNew_v3{
        "3D_volley", "3D_overhead", "3D_jump_head", "3D_ballstop", "3D_ballstop"};
    static constexpr std::array<float, 5> assistTimeOnArr_v2{
        8, 8, 7, 1.5f, 1.5f};   ///< m from him at which his clip starts

    bool isAssistHeadingOff = true;                            ///< the user's men meet high balls with a bicycle kick
    SquaredDistance Assist_DistanceMinimumHeading_v2 = 15_m;   ///< shorter balls are not headed
    float timeToShootVolleyKick_v5 = 0.55f,
          timeToShootBicycleKick_v1 = 0.55f;               ///< s from a clip's start to its strike
    float isOnAssistShootArahBawahTestPembagi_v2 = 3.7f;   ///< m to the goal for each unit of isOnAssistShootArahBawah
    bool assistModeTestEnable = false;                     ///< for developers: always the kind below
    int assistModeTest = ASSIST_MODE_STOP_AND_SHOOT;
    bool isTracePengumpanAssist = false, isTracePenerimaAssist = false;   ///< debug lines
};

/// Fields of the controller: the assist under way, a set move of two men.
struct MatchAssists {
    Ref<Player_Script> assistPengumpan, assistPenerima;   ///< passer and receiver; either may be none
    int assistMode = MatchAssistKinds::ASSIST_MODE_VOLLEY;
    std::string assistAnimasi;     ///< the receiver's clip
    float assistTimeOn = 7;        ///< m from him at which it starts
    float assistDistance = 0;      ///< strength of the last assist's pass
    float assistLast = 0;          ///< s of real time at its start
    bool isAssistPure = false;     ///< meant to end in a shot, not just a pass
    Vec3 targetOnAssistPenerima;   ///< where he is to meet the ball; zero once he is there

    bool isOnAssistShoot = false;            ///< its shot is on the way
    float isOnAssistShootArahBawah = 0.1f;   ///< how that is pushed down

    // ---- the user's corner
    std::vector<Ref<Player_Script>> listCornerKickSasaran;   ///< the men it can go to
    int selectedCornerKickSasaran = 0;                       ///< place in that list
    Ref<Player_Script> assistCornerKick_Pengumpan, assistCornerKick_Penerima;
};
