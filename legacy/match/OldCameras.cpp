/*
 * Keeps one lens of a set switched on and the others off. SwitchCamera is driven by key presses,
 * CameraController by the ball's z coordinate.
 */
#include "legacy/match/OldCameras.hpp"

#include "engine/input/input.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"

static auto switchCameraExposed = Exposed<SwitchCamera>("SwitchCamera").FIELD(camera1).FIELD(camera2).FIELD(MyCanvas);
static auto cameraControllerExposed =
    Exposed<CameraController>("CameraController").FIELD(kameraUtama).FIELD(kameraKita).FIELD(kameraLawan);

constexpr float kEndCamerasFrom_m = 30;

void SwitchCamera::onUpdate() {
    // Key 1 is asked last, so camera1 wins if both keys go down in the same frame.
    if (two.Began(Input::held("2"))) Use(*camera2);
    if (one.Began(Input::held("1"))) Use(*camera1);
}

void SwitchCamera::Use(const Lens& camera) {
    for (const auto& lens : {camera1, camera2}) lens->setEnabled(lens.get() == &camera);
    MyCanvas->setActive(&camera == camera1.get());
}

void CameraController::xUpdate() {
    const InGameState_Script& match = *InGameState_Script::instance;
    if (match.state != InGameState::PLAYING) return;
    const float z = match.sphere->position().z;
    // For example, z = 31 gives kameraLawan, z = -30 gives kameraKita and z = 29 gives
    // kameraUtama.
    const Ref<Lens> chosen = z >= kEndCamerasFrom_m ? kameraLawan : z <= -kEndCamerasFrom_m ? kameraKita : kameraUtama;
    for (const auto& lens : {kameraUtama, kameraKita, kameraLawan}) lens->setEnabled(lens == chosen);
}
