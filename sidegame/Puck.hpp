#pragma once
#include <vector>

#include "sidegame/Listeners.hpp"
#include "sidegame/Table.hpp"

class FlatBody;
class FlatParticles;
class LevelController;

/// The ball of table soccer.
class Puck : public Component {
public:
    void ApplyEffects();   ///< shows the ball effects that were loaded last
    void ResetPosition() { object().place(InitialPosition), liesStill_s = 0; }
    void EnableEmission(bool on);
    float Speed() const;

    void onEnable() override;
    void onStart() override { InitialPosition = object().position(); }
    void onStep() override;
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;

    std::vector<Ref<Object>> arrEffectObject;   ///< by the number of the ball effect
    std::vector<SoundPtr> effectSounds;         ///< likewise: heard by turns when it is struck hard
    Ref<Object> HitEffect;
    SoundPtr HitSound;
    Ref<FlatParticles> Trail;
    float TrailSpeed = 4, HitEffectSpeed = 5;   ///< units a second above which they show
    Ref<FlatBody> rb2d;
    Vec3 InitialPosition;
    float liesStill_s = 0;   ///< an extra one, for so long

private:
    void PlayNextEffectSound();

    Ref<Source> audio;
    bool emitting = false;
    size_t lastEffectHeard = 0;
    double quietUntil_s = 0;
};

/// Hands the controller another template of a puck after each goal.
class PuckChanger : public Component {
public:
    void ChangePuck(Player player);
    void onEnable() override;

    Ref<LevelController> controller;
    std::vector<Ref<Puck>> Pucks;
    int CurrentPuck = 0;
};

/// Notices a puck behind a goal line.
class Goal : public Component {
public:
    void onEnable() override;
    void onEnter(Object& other) override;

    Player BelongsTo = Player::None;     ///< who defends it
    Listeners<Player> GoalScoredEvent;   ///< tells him

private:
    bool initialised = false;
};
