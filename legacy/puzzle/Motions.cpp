/*
 * Moves or recolours an object a little in each update: the map camera by drag and coasting, the
 * others by a pulse, a slide or a turn. They share no state. The level map sets the camera's
 * limits, centres it, and polls `isMove` to learn when its icons need a refresh.
 */
#include "legacy/puzzle/Motions.hpp"

#include "engine/flat/flat_sprite.hpp"

static auto mapCameraExposed = Exposed<CameraInputMove>("CameraInputMove").FIELD(maxZ);
static auto colorFlashExposed =
    Exposed<ObjectColorFlash>("ObjectColorFlash")
        .FIELD(minValue)
        .FIELD(maxValue)
        .FIELD(flashSpeed)
        .FIELD(startRandom)
        .FIELD(spriteRender)
        .optional()   // else its own object's
        .FIELD(image)
        .optional();   // else its own object's
static auto materialOffsetExposed = Exposed<ObjectMaterialOffset>("ObjectMaterialOffset");
static auto objectRotateExposed = Exposed<ObjectRotate>("ObjectRotate").FIELD(dir).FIELD(speed);

// Stands 4 units short of the object, so for one at z 20 the camera goes to 16; its height is
// kept.
void CameraInputMove::CenterOn(const Object& obj) { object().place({0, object().position().y, obj.position().z - 4}); }

void CameraInputMove::onUpdate() {
    constexpr float kSlowing = 4, kUnitsAPixel = 0.5f, kStill = 0.01f;
    pointer.Read();
    const Vec3 here = object().position();
    // Reached when the camera was placed, or its limits set, so that it lies outside. It snaps to
    // the nearer limit and ignores the drag for this frame.
    if (here.z < minZ || here.z > maxZ) {
        object().place({0, here.y, here.z > maxZ ? maxZ : minZ});
        zMoveSpeed = 0;
        return;
    }
    // Without this the first difference would span the way from the previous drag's end, and the
    // map would leap.
    if (pointer.wentDown) mousePosition = pointer.at;
    if (pointer.held) zMoveSpeed = pointer.at.y - std::exchange(mousePosition, pointer.at).y;
    // At 60 frames a second about 93% of the speed is left after each: a drag of 10 pixels gives
    // 9.33, which moves the camera by some 0.08 units.
    zMoveSpeed -= zMoveSpeed * Clock::delta * kSlowing;
    // The decay alone would hardly reach 0, and `isMove` would stay true long after the map looks
    // still.
    if (std::fabs(zMoveSpeed) < kStill) zMoveSpeed = 0;
    const float z = here.z + zMoveSpeed * kUnitsAPixel * Clock::delta;
    // A step across a limit is dropped, not shortened.
    if (z >= minZ && z <= maxZ) object().position({here.x, here.y, z});
}

void ObjectColorFlash::onStart() {
    if (startRandom) curAlpha = looks.real(minValue, maxValue), speed = looks.odds(0.5f) ? 1 : -1;
    if (!image) image = object().get<Graphic>();
    if (!spriteRender) spriteRender = object().get<SpriteRenderer>();
}

void ObjectColorFlash::onUpdate() {
    curAlpha += flashSpeed * float(speed) * Clock::realDelta;
    // The direction is set, not flipped, so an alpha that is still outside the range a frame later
    // keeps heading back.
    if (curAlpha > maxValue) speed = -1;
    if (curAlpha < minValue) speed = 1;
    if (image) image->SetAlpha(curAlpha);
    if (spriteRender) spriteRender->color.a = curAlpha;
}

void ObjectMaterialOffset::onStart() {
    render = object().get<FlatMaterial>();
    offset = render->offset;
}

void ObjectMaterialOffset::onUpdate() {
    offset.x -= Clock::delta;
    render->offset = offset;
}

void ObjectRotate::onUpdate() {
    // Multiplied on the right, the step turns about the object's own axes. Normalising keeps
    // rounding errors from adding up over many frames.
    object().localTurn(normalised(object().local().turn * fromAngles(dir * (Clock::delta * speed))));
}
