#pragma once
#include "sidegame/Listeners.hpp"
#include "sidegame/Table.hpp"

class FlatBody;
class LevelController;
class Puck;

/// What every paddle has: a body, a half of the table, and what it does when it hits something.
class BatBase : public Component {
public:
    void onEnable() override;

    Listeners<Component&> BatHitPuckEvent;   ///< tells the paddle
    Ref<FlatSprite> Area;                    ///< its half
    FlatBounds Bounds;                       ///< where it plays there
    Vec3 TargetPoint;                        ///< where it drives; zero: nowhere
    int HitEffectSpeed = 0;                  ///< harder hits show the effect
    Ref<Object> HitEffect;
    SoundPtr HitEffectSound;

protected:
    /// True when it was the puck, and somebody has heard of it.
    bool Hit(const Object& other, Vec3 point, Vec3 relativeVelocity);

    Ref<FlatBody> body;
    Ref<Source> audio;
};

/// A paddle. It never sets its place: it takes a speed towards its target, and the physics do the rest.
class Bat : public BatBase {
public:
    enum Model { SlowsNearTarget, StopsNearTarget, CreepsNearTarget, FollowsSmoothly };

    void CalculateBounding();
    void ResetPosisi();

    void onStart() override;
    void onUpdate() override;
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;

    Player OwnedBy = Player::None;
    Ref<LevelController> Controller;
    Vec3 TargetPointTouch;   ///< a touch that it has not taken yet; zero: none
    Vec3 initialPosition;

    // ---- steering, in units a second
    int modelMovement = SlowsNearTarget;   ///< of a person's paddle
    float dragMovement = 14.9f;
    int speed = 120, MaxSpeed = 190, MinSpeed = 150;   ///< it gains the square of the first each second
    float minimumSpeed = 30, maximumSpeed = 100;       ///< of following smoothly: its time in s, its top speed

    // ---- the computer's
    bool IsAI = false;
    float timeToRest = 0;        ///< s since it last went for a puck
    bool aiSentuhPuck = false;   ///< it has touched one

private:
    void Steer(int model, float dt_s);
    void FollowSmoothly(float dt_s);
    void ChooseComputerTarget(float dt_s);
    bool CanStrike(const Puck& puck) const;
    void Strike(const Puck& puck);

    Ref<LevelController> level;   // fetched in its first frame
    Vec3 vv;                      // speed of following smoothly
};

/// A paddle that only hits move.
class BatCustom : public BatBase {
public:
    void onStart() override;
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override {
        Hit(other, point, relativeVelocity);
    }
};

/// Keeps a paddle turned to the puck, except between a goal and the next serve.
class FacePuck : public Component {
public:
    void onStart() override;
    void onUpdate() override;

private:
    Ref<Puck> puck;
};
