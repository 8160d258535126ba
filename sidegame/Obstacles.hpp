#pragma once
#include <string>

#include "sidegame/Table.hpp"

class FlatBody;

/// A keeper who paces before his goal by himself while a game is on.
class BatKiper_Script : public Component {
public:
    void onStart() override;
    void onUpdate() override;

    Ref<Object> start, end;   ///< of his way
    int model = 0;            ///< 0: he walks from one to the other; else he sways up and down between their heights
    float movementSpeed = 2;
    bool movementAtas = true;   ///< he heads for `start`, or upwards
    Vec3 pos;                   ///< what he follows while he sways
    float max = -2.5f, min = -7.9f, yPos = -5;

private:
    void Walk(float dt_s);
    void Sway(float dt_s);
};

/// An obstacle that slides on for a moment when a puck hits it, and keeps to its area.
class SliceScript : public Component {
public:
    void onStart() override;
    void onUpdate() override;
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;

    int speed = 8, MaxSpeed = 120, MinSpeed = 60;   ///< as a paddle's
    Ref<FlatSprite> Area;
    FlatBounds Bounds;
    Vec3 posisiTerakhir;   ///< where the last check found it

private:
    void KeepToArea();

    Ref<FlatBody> body;
    float sinceCheck_s = 0, sincePush_s = 0;
    bool pushed = false;
};

/// A wall that lights up while something touches it, and for half a second more.
class WallScript : public Component {
public:
    void onUpdate() override;
    void onContactBegin(Object&, Vec3, Vec3) override { LightUp(); }
    void onEnter(Object&) override { LightUp(); }
    void onStay(Object&) override { LightUp(); }

    Ref<FlatMaterial> material;
    std::string textureNormal, textureActive;

private:
    void LightUp();
    float timer_s = 0;
};

/// Sounds at each hit, but not twice within a moment.
class SoundOnHit : public Component {
public:
    void onEnable() override { cooling = false; }
    void onStart() override;
    void onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) override;

    float Cooldown = 0.03f;   ///< s
    SoundPtr Clip;

private:
    Routine CoolDown();
    Ref<Source> audio;
    bool cooling = false;
};

/// Flashes a sprite at each hit: up to a colour, held, back; then again, shorter each time.
class FlashOnHit : public Component {
public:
    void onEnable() override;
    void onContactBegin(Object&, Vec3, Vec3) override { start(Flash()); }

    Ref<FlatSprite> mRenderer;
    Colour FlashColour;
    float Attack = 0, Sustain = 0, Drop = 0;   ///< s
    float Echo = 0;                            ///< how often

private:
    Routine Flash();
    Colour baseColour;
    bool cached = false;
};
