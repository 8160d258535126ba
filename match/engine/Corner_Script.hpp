#pragma once
#include "engine/core.hpp"

class Sphere;

/// The space behind a goal line, beside and above the goal: stops play for a corner or a goal kick, ends an attempt,
/// and sends men back who have run out.
class Corner_Script : public Component {
public:
    /// Stops play as if the ball had gone out near one of the two flags.
    void SetManualGoalKeeperEvent(bool posisiBottom);
    /// Tells the controller what it needs for a restart from this line, with the flag that is nearer to the ball.
    void HandOverRestart();

    void onEnable() override;
    void onEnter(Object& other) override;
    void onStay(Object& other) override;
    void onExit(Object& other) override;

    Ref<Object> downPosition, upPosition;   ///< its two corner spots
    Ref<Object> area;                       ///< the penalty area
    Ref<Object> point_goalkick;
    Ref<Object> goalKeeper;
    Ref<Sphere> sphere;
    float timeOnBallOutsideStay = 0;   ///< s of play that the ball has lain out here

private:
    void StopPlay();
    void CommentOnShot() const;
};
