#pragma once
#include <string_view>

#include "engine/core.hpp"
#include "match/engine/MatchBasics.hpp"

class InGameState_Script;
class Player_Script;
class Sphere;

/// One frame of the man whom the user controls, with the ball or without: turns what stick, buttons and taps have
/// asked for into running, tricks, tackles, passes and shots. What must outlast the frame lies in PlayerCarrier.
class UserCarrier {
public:
    UserCarrier(Player_Script& player, float frame_s);
    void Play();

private:
    enum class Steered { ByStick, ByHimself };

    // ---- upkeep, and what is under way (UserCarrier.cpp)
    void WatchOwnBall();
    void WatchBallUnderFeet();
    void PickUpBallAtFeet();
    void ForgetKicksOfOthers();
    Frame StartStyleJump();
    Frame FinishSharpTurn();
    Frame HandOver();
    void ReadStick();

    // ---- running (UserCarrier_Running.cpp)
    Frame Move();
    Frame FollowStick();
    Frame CarryUnsteered();
    bool RunsByHimself() const;
    void RunTowards(Vec3 target);
    Frame StartTrick(std::string_view clip);
    Frame PlayTrick(Steered how);
    Frame RunOnAfterTrick(Steered how);
    void RetryTrick();
    void SettleBlend();

    // ---- without the ball (UserCarrier_Defending.cpp)
    Frame GoForBall();
    Frame ChaseCarrier();
    bool ShouldGuard() const;
    void EaseFreeBall();
    void FaceComputersCarrier();
    Frame MeetBall();
    void Chase(Vec3 target);
    void TakeUpDraggedWay();
    Frame Tackle();
    void StartTackle(Vec3 aim);
    void ReadyCollider();

    // ---- kicks (UserCarrier_Kicks.cpp)
    bool IsPassButtonPressed() const;
    Frame TurnBeforePass();
    Frame StartTurnBeforePass();
    void PredictReceiver();
    Frame Pass();
    Frame Shoot();
    Frame ShootCurled();
    void TakeShotRequest();
    void AimAt(Vec3 aim);
    void BeginShot();

    Player_Script& man;
    InGameState_Script& game;
    Sphere& ball;
    const float dt_s;
    bool busy = false;   ///< a step has chosen his gait: the last one leaves it alone
};
