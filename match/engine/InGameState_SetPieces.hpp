#pragma once
#include <string>
#include <vector>

#include "engine/core.hpp"

class GoalKeeper_Script;
class Corner_Script;
class Player_Script;

/// The throw-in, corner or goal kick that is being taken.
struct MatchSetPiece {
    static constexpr float kWaitAfterBallOut_s = 2;   ///< from the whistle until the men are placed

    Ref<Object> candidateToThrowIn;   ///< who takes the throw-in or the corner
    Ref<Player_Script> candidateToThrowInScript;
    Ref<Player_Script> candidateToThrowInScript_AsPenerima;   ///< whom the corner is meant for
    Vec3 target_throw_in;                                     ///< where the taker aims
    float timeToSaqueOponent = 3;                             ///< s that he still waits
    float timeDelayToKickRunning = 0;                         ///< s of his steps back
    float setPieceClip_s = 0;                                 ///< since the clip of his throw or kick was asked for

    Vec3 positionSide;                               ///< where the ball crossed the touch line
    std::vector<Ref<Object>> posisiFormasiThrowIn;   ///< the receivers' marks on that side

    std::string whoLastTouched;                 ///< tag of the team that put the ball over the goal line
    Ref<Object> cornerTrigger;                  ///< that line
    Ref<Object> cornerSource;                   ///< its nearer corner spot
    Ref<Object> areaCorner;                     ///< its penalty area
    Ref<Object> goal_kick;                      ///< its spot for goal kicks
    Ref<GoalKeeper_Script> goalKeeperOnDuty;    ///< its keeper
    float timeToShootCorner = 0;                ///< s since the corner was laid out
    bool isLawanCorner_PartialAssist = false;   ///< the computer crosses after a run-up
    int goalKickKameraPos = 0;                  ///< goal kicks so far: the camera takes its places in turn
};

/// What the scene holds for set pieces, and the clips of a throw-in.
struct MatchSetPieceProps {
    std::vector<std::string> arrAnimasiThrowIn{"saque_banda", "throw_in_new", "3D_throw_in"};
    int animasiThrowIn = 1;                          ///< the next of them
    std::string animasiThrowInStr = "saque_banda";   ///< the present one

    Ref<Object> posisiThrowInKiriObject, posisiThrowInKananObject;    ///< moved to a throw-in on the left, on the right
    std::vector<Ref<Object>> posisiThrowInKiri, posisiThrowInKanan;   ///< the marks on them
    Ref<Corner_Script> cornerKita, cornerLawan;                       ///< the user's goal line, the computer's
};
