#pragma once
#include "engine/core.hpp"

/// The least of bodies, walkers and clips for the things of the test scenes, which are neither balls nor men.

/// Glides on at its velocity, without weight and without contacts.
struct GlidingBody : Component {
    void onStep() override;
    Vec3 velocity;   ///< units a second
};

/// Walks its object from one place to the next, round and round.
class NavigationAgent : public Component {
public:
    void onUpdate() override;
    std::vector<Ref<Object>> places;
    float speed = 4;   ///< m/s

private:
    size_t next = 0;
};

/// Plays the clips "cubeBounce" and "rootDissapear" on its object.
class PropAnimator : public Component {
public:
    void Play(std::string_view name = "cubeBounce");
    bool isPlaying() const { return clip; }
    void SetTrigger(std::string_view name);   ///< "Jump": one bounce, as soon as it stands

    void onWake() override { rest = object().local(); }
    void onEnable() override;
    void onUpdate() override;

    float speed = 1;
    float bounceTrans = 0;   ///< it bounces for as long as this is not 0

    struct Clip;

private:
    const Clip* clip = nullptr;
    float time_s = 0;
    bool jumps = false;
    Pose rest;
};
