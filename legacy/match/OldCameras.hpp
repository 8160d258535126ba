#pragma once
#include "engine/render/lens.hpp"
#include "legacy/OldTools.hpp"

/// The keys 1 and 2 choose a camera; the second one shows no interface.
class SwitchCamera : public Component {
public:
    void onStart() override { Use(*camera1); }
    void onUpdate() override;

    Ref<Lens> camera1, camera2;
    Ref<Object> MyCanvas;

private:
    void Use(const Lens& camera);
    FreshPress one, two;
};

/// Chooses a camera by where the ball is, whenever somebody calls xUpdate in open play.
class CameraController : public Component {
public:
    void xUpdate();
    Ref<Lens> kameraUtama, kameraKita, kameraLawan;   ///< for midfield, the user's end, the computer's end
};
