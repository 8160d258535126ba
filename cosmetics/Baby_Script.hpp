#pragma once
#include <string_view>

#include "engine/core.hpp"

class Animator;
class Collider;
class InGameState_Script;
class Sphere;

/// A spook of the haunted stadium: it dances, lies about, runs to and fro or follows the play, and flees from a goal.
class Baby_Script : public Component {
public:
    enum class ModelType { SMALL, NORMAL, GIANT, TINY };   ///< a tiny one never flees
    enum class AnimationType { IDDLE_STANDING, IDDLE_LAYING, DANCING, RUNNING };
    enum class AnimationState { ON_ACTION, ON_LEAVE, DONE };
    using enum ModelType;
    using enum AnimationType;
    using enum AnimationState;

    void Enable(bool val);
    void StartAction(AnimationType type);
    void StopAction();   ///< it flees
    void SetBolakBalikPosition(Vec3 source, Vec3 target);
    void SetCollider(bool val);   ///< the ball bounces off it

    void onUpdate() override;
    void onPose() override;

    // ---- of the scene
    ModelType model = SMALL;
    bool isKiriOwner = false, isDepanOwner = false;   ///< it follows the play: beside the ball, before it
    Ref<Object> rightHandObj;                         ///< what its right hand holds on to, if anything
    Ref<Animator> animator;
    Ref<Collider> collider;

    bool enabled_state = false, collideState = false;
    AnimationType tipeCurrent = IDDLE_STANDING;
    std::string_view animasi = "baby_iddle", animasiRunning = "baby_running_buka_tangan";   ///< its clips
    std::string_view animationStatePrev;                                                    ///< the one started last
    AnimationState state = ON_ACTION, stateCalon = ON_ACTION;                               ///< in force; asked for
    float timeStateElapsed = 0;                                                             ///< s in `state`
    Vec3 actionLookAtTarget, posisiOnAction;
    bool isOnPlaceStay = false;   ///< a follower has reached its spot

    bool bolakBalik = false;                     ///< it runs to and fro
    Vec3 bolakBalik_Sumber, bolakBalik_Tujuan;   ///< from, to
    int bolakBalik_State = 0;                    ///< 0 there, 1 back

    int leaveStep = 0;                 ///< of its flight: 1 fright, 2 running, 3 gone
    Vec3 leaveTarget, leaveTarget_2;   ///< what frightens it; where it runs
    float timeOnLeaveProcess = 0;      ///< s

private:
    bool IsFrightened(const InGameState_Script& match) const;
    void Act(const Sphere& ball, float dt_s);
    void RunToAndFro(float dt_s);
    void FollowAcross(const Sphere& ball, float dt_s);
    void Approach(Vec3 spot, float dt_s);
    void Flee(float dt_s);
    void RunTowards(Vec3 point, float way_m);
    void Face(Vec3 point);
    void KeepOnGround();
    void Play(std::string_view clip);
    bool IsAtOurEnd() const { return object().position().z < 0; }
};
