#pragma once
#include <string_view>

#include "engine/core.hpp"
#include "match/player/Player_State.hpp"

/// The movement test of a player: shows the running blend and a few clips one after the other, to be judged by eye.
/// Nothing ends it; it goes round until the scene ends. Who plays the steps is left to the player that inherits it.
class Player_Testing {
public:
    bool TestingOn = false;
    int TestingStep = 0;
    Vec3 TestingSource;              ///< he stands here at the start
    Vec3 TestingDirection;           ///< and looks there throughout
    float TestingElapsed = 0;        ///< s in the current step
    bool isPassingOnGoing = false;   ///< the pass clip is playing

    void Testing_SetUp(Vec3 from, Vec3 arah);
    void Testing_OnGoing();          ///< once a frame, in place of the player's own checks
    void Testing_OnGoing_Normal();   ///< the same with a pass and a warm-up
    void Testing_OnGoingx();         ///< the same with a warm-up and a tiger leap

protected:
    virtual void AnimateRunningBlend(RUNNING_STATE val) = 0;
    virtual void PlayAnimator_Custom(std::string_view stateVal) = 0;
    virtual float GetNormalizedTime_Animator(std::string_view animasi) const = 0;
    virtual void LookAtCustom(Vec3 target) = 0;
    virtual void PlaceAt(Vec3 point) = 0;
    virtual void WriteLog(std::string_view line) = 0;
    ~Player_Testing() = default;

private:
    void BeginFrame();
    void Leave(int step);   ///< the next step, its clock at 0
    void Stand(RUNNING_STATE blend);
    void RunRound(std::string_view first, std::string_view second);   ///< he stands, runs, then shows these clips
    bool StepOver(float after_s) const { return TestingElapsed > after_s; }
};
