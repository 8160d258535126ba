#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"

class Animator;
class InGameState_Script;
class Sphere;

/// The referee: he runs to a point beside the play and watches the ball from there. He decides nothing.
class Wasit_Script : public Component {
public:
    enum class StateAnimation { RUNNING = 0, RUNNING_SLOW = 1, WALKING = 2, BACKWARD = 3, REST = 4 };
    /// Ways to drive the blend of standing and running.
    enum class RUNNING_STATE {
        IDDLE_GUARD = 0,
        IDDLE = 1,
        RUNNING = 2,
        RUNNING_ONLY_ANIM = 3,
        END_RUNNING = 4,
        NONE = 5
    };

    /// Where he wants to stand while the play is at that place: he changes sides at minute 20 of each half.
    static Vec3 WatchingPoint(Vec3 play, int minute);
    Vec3 GetLokasiWasit(), WayRoundThePlay(Vec3 target) const;
    void ExecuteAnimation();
    void ChangeStateAnimation(StateAnimation stateVal) { stateCalon = stateVal; }
    void LookAtCustom(Object& source, Vec3 target);
    static float GetArah(const Object& obj, Vec3 arah);
    void StabilizePosisiPemain();

    // ---- clips (Wasit_Clips.cpp)
    void PlayAnimator_Rest();
    void PlayAnimator_Walking();
    void PlayAnimator_Backward();
    void PlayAnimator_RunningSlow();
    void PlayAnimator_Running();
    void PlayAnimator_Custom(std::string_view anim);
    void AnimateRunningBlend(RUNNING_STATE val);
    void AnimateRunningBlend_RunningWithDistance(SquaredDistance way);
    void SetStateAnimateRunningBlend(RUNNING_STATE val);
    void SetStateAnimateRunningBlend_ForceUrgent(RUNNING_STATE val);
    void ResetRunningBlend();
    void SetParamAnimator(std::string_view key, bool val);
    void NormalizeTransisiAll();
    void SetPeralihanStateAnimator(std::string_view next);   ///< to that clip by way of standing still
    bool IsCurrentState_Animator(std::string_view namaVal) const;
    float GetNormalizedTime_Animator(std::string_view animasi) const;   ///< 0 in a transition, -1 while another plays
    void LogWrite(std::string_view message) const;

    void onStart() override;
    void onUpdate() override;
    void onPose() override;
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;

    Vec3 lokasiBola;    ///< the carrier's place, or the free ball's
    Vec3 lokasiWasit;   ///< his watching point
    SquaredDistance distanceToLokasiWasit = 100_m, distanceToBola = 100_m;
    StateAnimation state = StateAnimation::RUNNING;
    StateAnimation stateCalon = StateAnimation::RUNNING;   ///< what he wants to do next
    float timeStateElapsed = 0;                            ///< s since he last changed
    bool isOnRest = false;                                 ///< he has arrived
    float isOnRestTime = 0;
    float m_Speed = 5;                   ///< m/s at most while the blend itself moves him
    Ref<Object> lookObj, rightHandObj;   ///< what head and right hand aim at; none: nothing
    bool debug = false;

private:
    void AdoptMatch();
    void WaitBetweenClips(float dt_s);
    StateAnimation ChooseState();
    void MakeWay(float dt_s);
    void Go(Vec3 facing, float speed);
    void EnterBlend();
    void DriveBlend(RUNNING_STATE val, float dt_s);
    void RunByBlend(float dt_s);
    bool IsAtTheEdge() const;
    void Feed(float blend);

    Ref<Animator> animator;
    Ref<InGameState_Script> inGame;
    Ref<Sphere> sphere;

    std::string stateLastKnown;                ///< the clip or blend that was asked for last
    bool isOnPeralihanStateAnimator = false;   ///< he stands for a moment between two clips
    float isOnPeralihanStateAnimator_Elapsed = 0;
    std::string isOnPeralihanStateAnimator_NextState;
    std::vector<std::string> mapStateParamsActively;   ///< every parameter that has been set
    bool RunningBlendOn = false;
    RUNNING_STATE RunningState = RUNNING_STATE::IDDLE, RunningStateCalon = RUNNING_STATE::IDDLE;
    RUNNING_STATE RunningBlendLastState = RUNNING_STATE::NONE;
    float RunningSpeedCurrent = 0;   ///< place in the blend: -1 on guard, 0 standing, 2 to 4 running
    SquaredDistance distanceToRunningBlend;
    Vec3 lookAtCustomLastRejected;   ///< the last point too near to turn to
};
