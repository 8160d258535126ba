#pragma once
#include <vector>

#include "sidegame/Table.hpp"

class Bat;
class LevelController;

/// The table's camera: follows a target, leans towards what is of interest, and shakes.
class CameraFollow : public Component {
public:
    static inline Ref<CameraFollow> DefaultCamera;
    static Ref<CameraFollow> GetDefaultCamera() { return DefaultCamera; }

    void StartScreenShake(float strength, float duration_s);   ///< not while one runs
    void SetTarget(Ref<Object> transform) { target = transform; }
    void SetOffset(Vec3 by) { offset = by; }
    void SetOffset(Vec2 by) { offset = atDepth(by); }
    void AddPOI(Ref<Object> transform);
    void RemovePOI(Ref<Object> transform) { std::erase(PointsOfInterest, transform); }

    void onWake() override;
    void onUpdate() override;

    bool IsDefaultCamera = false;
    Ref<Object> target;
    Vec3 offset;
    Vec3 Position;                        ///< where it wants to be
    float SMoothTransitionDelay = 0.3f;   ///< share of the way there that a frame covers

    bool bPOI = true;
    std::vector<Ref<Object>> PointsOfInterest;
    float InterestRange = 10;                    ///< from the target; farther ones do not pull
    Vec2 POIOffset;                              ///< how far they pull now
    Vec2 ClippingBottomLeft, ClippingTopRight;   ///< and at most

    bool bShaking = false;
    Quat originRotation;
    float shake_intensity = 0, shake_decay = 0;   ///< the second is what a frame takes from the first

private:
    Vec2 PullOfInterest() const;
    void Shake();
    Vec3 smoothed;
};

struct ShakeValues {
    float ShakeIntensity = 0, ShakeDuration = 0;
};

/// Shakes the camera at strikes, goals and wins.
class CameraShaker : public Component {
public:
    void onEnable() override;

    Ref<LevelController> controller;
    ShakeValues PlayerScores, PlayerWins, HitBat;
    std::vector<Ref<Bat>> Bats;

private:
    void controller_BatsSpawnedEvent();
    void controller_PlayerScoredEvent(Player) { Shake(PlayerScores); }
    void controller_PlayerWonEvent(Player) { Shake(PlayerWins); }
    void CameraShaker_BatHitPuckEvent(Component&) { Shake(HitBat); }
    void Shake(ShakeValues values);
    Ref<CameraFollow> camera;
};

/// Draws the camera towards its object.
class CameraPointOfInterest : public Component {
public:
    void SetFollowCamera(Ref<CameraFollow> camera) { Cam = camera; }
    void GetDefaultCamera() { Cam = CameraFollow::DefaultCamera; }

    void onEnable() override;
    void onStart() override { onEnable(); }
    void onDisable() override;

    Ref<CameraFollow> Cam;   ///< none: the default one
};

/// Scrolls a tiled backdrop more slowly than its target moves.
class TileParalax : public Component {
public:
    void onStart() override;
    void onStep() override;

    Ref<Object> Target;
    float Ratio = 2;    ///< units that it moves for one tile
    Vec2 FixedOffset;   ///< tiles; drawn at the start

private:
    Ref<FlatSprite> renderer;
};
