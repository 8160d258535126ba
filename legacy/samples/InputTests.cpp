/*
 * Turns pointer and key input into log lines, bounces, pushes and a sliding camera. PlaneDetector
 * carries a press through moves to its release and keeps the points of the drag. The cubes share
 * VerticalAxis and differ in what they do with it: play a clip, set a parameter, fire a trigger or
 * push a body. Their onStart looks up the animator or body that the later calls use, so it must
 * run first.
 */
#include "legacy/samples/InputTests.hpp"

#include "engine/input/input.hpp"
#include "engine/physics/physics.hpp"
#include "legacy/samples/Props.hpp"

static auto planeDetectorExposed = Exposed<PlaneDetector>("PlaneDetector").FIELD(state);
// Scene files know components by their capital letter.
static auto animCubeExposed = Exposed<animCube>("AnimCube");
static auto blendCubeExposed = Exposed<cubeTestBounce_blend>("CubeTestBounce_blend");
static auto triggerCubeExposed = Exposed<cubeTestBounce_trigger>("CubeTestBounce_trigger");
static auto pushedCubeExposed = Exposed<cubeTestPush>("CubeTestPush");
static auto cameraMovementExposed = Exposed<CameraMovement>("CameraMovement");

constexpr float kDragFrom_px = 8, kBounceSpeed = 2.5f;
constexpr Vec3 kCubePush_N{0, 100, 0};
constexpr float kSlideTopSpeed = 10, kSlideGain = 10, kSlideDecay = 1.5f, kSlideLeftEnd = -34, kSlideRightEnd = 33;

// Gives 1 for up, -1 for down and 0 for neither or both, as opposite keys cancel out.
static float VerticalAxis() {
    return float(Input::held("Up") || Input::held("W")) - float(Input::held("Down") || Input::held("S"));
}

static Ref<PropAnimator> QuickAnimatorOf(const Object& cube) {
    const Ref<PropAnimator> animator = cube.get<PropAnimator>();
    animator->speed = kBounceSpeed;
    return animator;
}

// ---- pointer

std::string PlaneDetector::Hit(const FlatPointer& pointer) const {
    return text(object().name(), " @ (", pointer.place.x, ", ", pointer.place.y, ", 0) ATO (0, 0, -1)");
}

void PlaneDetector::onPointerPressed(const FlatPointer& pointer) {
    onPointerMoved(pointer);   // a finger enters as it lands
    logLine("Mouse Down: ", object().name());
    // Set after the call to onPointerMoved, so that the landing is not measured against the place
    // of an earlier press.
    isPressed = true;
    pressedAt = pointer.pixel;
}

void PlaneDetector::onPointerMoved(const FlatPointer& pointer) {
    const bool wasOver = std::exchange(isOver, surface().holds(pointer.place));
    if (isOver != wasOver) logLine(isOver ? "Mouse Enter" + Hit(pointer) : "Mouse Exit");
    if (isDragged) {
        listDragging.push_back(atDepth(pointer.place));
        state = 1;
    } else if (isPressed && distance(pointer.pixel, pressedAt) >= kDragFrom_px) {
        // The distance is in screen pixels from the press: a move by (5, 5) is about 7.1 and still
        // a click, one by (6, 6) is about 8.5 and starts a drag. The new list replaces the last
        // drag's and begins here, not where the pointer was pressed.
        isDragged = true;
        listDragging = {atDepth(pointer.place)};
        state = 0;
    }
}

void PlaneDetector::onPointerReleased(const FlatPointer& pointer) {
    isPressed = false;
    logLine("Mouse Up");
    if (surface().holds(pointer.place)) logLine("Clicked: ", Hit(pointer));
    // A release without a drag leaves list and state as the last drag left them.
    if (!std::exchange(isDragged, false)) return;
    listDragging.push_back(atDepth(pointer.place));
    state = 2;
}

// ---- cubes

void animCube::onStart() { anim = QuickAnimatorOf(object()); }

void animCube::onUpdate() {
    inputy = VerticalAxis();
    if (!anim->isPlaying() && inputy != 0) anim->Play();
}

void cubeTestBounce_blend::onStart() { animator = QuickAnimatorOf(object()); }
// Written in each step, so what doCubeBounce or stopCubeBounce sets holds only until the next
// step.
void cubeTestBounce_blend::onStep() { animator->bounceTrans = inputy = VerticalAxis(); }
void cubeTestBounce_blend::stopCubeBounce() { animator->bounceTrans = 0; }

void cubeTestBounce_blend::doCubeBounce() {
    if (animator->bounceTrans == 0) animator->bounceTrans = 1;
}

void cubeTestBounce_trigger::onStart() { animator = QuickAnimatorOf(object()); }

void cubeTestBounce_trigger::onStep() {
    // Only "held or not" is passed on, so up and down both jump, and a change from one to the
    // other without a gap is no new press.
    if (vertical.Began(VerticalAxis() != 0)) animator->SetTrigger("Jump");
}

void cubeTestPush::onStart() { rbody = object().get<BallBody>(); }

void cubeTestPush::onStep() {
    inputy = VerticalAxis();
    if (inputy != 0) doCubePush();
}

void cubeTestPush::doCubePush() {
    // Without this the pushes of successive steps would add up while the key is held.
    rbody->velocity({});
    rbody->pushOnce(kCubePush_N);
}

// ---- camera

void CameraMovement::onUpdate() {
    const float dt_s = Clock::delta;
    // The decay works against the keys too. With one held, speed settles where 1.5 * speed equals
    // the gain of 10, near 6.7 and so below the limit of 10.
    m_CameraSpeed -= m_CameraSpeed * kSlideDecay * dt_s;
    if (Input::held("Left")) m_CameraSpeed = std::max(m_CameraSpeed - kSlideGain * dt_s, -kSlideTopSpeed);
    else if (Input::held("Right")) m_CameraSpeed = std::min(m_CameraSpeed + kSlideGain * dt_s, kSlideTopSpeed);
    // Only the place is clamped. At either end the speed remains and fades by the decay.
    m_CameraPosition.x = std::clamp(m_CameraPosition.x + m_CameraSpeed * dt_s, kSlideLeftEnd, kSlideRightEnd);
    object().position(m_CameraPosition);
    LabelFromTop({0, 0, float(ScreenWidth()), 100}, "Use LEFT and RIGHT arrow to move with the camera.", m_Style);
}
