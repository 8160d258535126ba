#pragma once
#include <map>
#include <string>

#include "engine/animation/animator.hpp"
#include "engine/core.hpp"

/// Figures that play clips by themselves, for looking at them: scenes/clip-actors.xml. No match has them.

/// Plays its clip again whenever it is over.
class LoopingActor : public Component {
public:
    void onStart() override;
    void onUpdate() override;

protected:
    explicit LoopingActor(const char* clip) : clip_(clip) {}

private:
    const char* clip_;
    Ref<Animator> anim;
};
struct CustomPlayer : LoopingActor {
    CustomPlayer() : LoopingActor("boxing") {}
};
struct CustomPlayerTwo : LoopingActor {
    CustomPlayerTwo() : LoopingActor("samba_dancing") {}
};
struct CustomPlayerThree : LoopingActor {
    CustomPlayerThree() : LoopingActor("dance_silly") {}
};
struct CustomPlayerFour : LoopingActor {
    CustomPlayerFour() : LoopingActor("animasi_victory_gangnam") {}
};

/// Kicks, then boxes and greets in turn, 5 s each.
class PlayerCustom_Script : public Component {
public:
    float timeToUpdate = 0;   ///< s since the last switch
    int index = 0;            ///< switches made

    void onStart() override;
    void onUpdate() override;

private:
    Ref<Animator> anim;
};

/// Kicks every 5 s through the animator's parameter "kick", as long as somebody calls xUpdate.
class Player_Script_Custom : public Component {
public:
    static inline std::map<std::string, float> mapClipLength;   ///< s by clip
    float timeToUpdateAnim = 0;                                 ///< s since the last kick
    int animCounter = 0;                                        ///< kicks started
    float animatorMaxLen = -1;             ///< he plays until the state's normalised time has come there
    std::string firstClip = "3D_volley";   ///< of the animator's clips

    void onStart() override;
    void xUpdate();
    bool AnimatorIsPlaying() const;
    void PlayKickScissor() {}
    void Klik_Test_1() {}
    void Klik_Test_2() {}

private:
    Ref<Animator> animator;
};
