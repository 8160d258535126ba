/*
 * Keeps the broadcast camera's box up to date and notes which way the ball and its carrier move
 * and which edge a point is near. RefreshBox copies the corner objects into xStart to zEnd;
 * AdjustBound and DetectMovementCollision call it first, while HampirBound relies on the last copy
 * and InsideBound reads the corners themselves.
 */
#include "match/ball/Sphere.hpp"
#include "match/presentation/Camera_Script.hpp"

namespace {

constexpr float kNearBoxEdge_m = 2;

/// What is remembered of something whose way is watched.
struct WatchedWay {
    float &since_s, &lastX, &lastZ;
    int &wayX, &wayZ;
};

void WatchWay(WatchedWay way, Vec3 place, float threshold) {
    way.since_s += Clock::delta;
    if (way.since_s <= threshold) return;
    const auto look = [&](float now, float& last, int& direction) {
        // The place is renewed at every look, the direction only by a move above the threshold:
        // with 0.2, from 3.0 to 2.7 gives -1, from 3.0 to 2.9 leaves it as it was.
        const float moved = now - std::exchange(last, now);
        if (std::fabs(moved) <= threshold) return;
        direction = moved < 0 ? -1 : 1;
        way.since_s = 0;
    };
    look(place.x, way.lastX, way.wayX);
    look(place.z, way.lastZ, way.wayZ);
}

void NoteBoxEdge(float value, float low, float high, int& edge) {
    if (value < low + kNearBoxEdge_m) edge = -1;
    // Between the edges the old value stays. In a box narrower than 4 m both tests can hold, and
    // the high edge wins.
    if (value > high - kNearBoxEdge_m) edge = 1;
}

}   // namespace

void Camera_Script::RefreshBox() {
    const Vec3 low = boxStart->position(), high = boxEnd->position();
    xStart = low.x, xEnd = high.x, zStart = low.z, zEnd = high.z;
}

bool Camera_Script::InsideBound(float x, float, float z) const {
    const Vec3 low = boxStart->position(), high = boxEnd->position();
    return Sphere::instance->visible && x >= low.x && x <= high.x && z >= low.z && z <= high.z;
}

bool Camera_Script::HampirBound(float x, float, float) const { return x + maxBound >= xStart; }

void Camera_Script::AdjustBound(float x, float, float z) {
    RefreshBox();
    // How far the point lies outside: x = 23 with a box from -20 to 20 shifts it by 3, a point
    // inside by nothing. std::clamp needs boxStart to be the lower corner on both axes.
    const Vec3 outside{x - std::clamp(x, xStart, xEnd), 0, z - std::clamp(z, zStart, zEnd)};
    targetBox->position(flat(targetBox->position() + outside));
    RefreshBox();
    targetValidatedCentered = targetBox->position();
}

void Camera_Script::DetectMovementOwner() {
    if (const auto carrier = sphere->getOwner())
        WatchWay({timeToDetectMovement, movementPlayerPosisiXLast, movementPlayerPosisiZLast, movementPlayerX,
                  movementPlayerZ},
                 carrier->position(), zxDistAmbangBatas);
}

void Camera_Script::DetectMovementBola() {
    WatchWay({timeToDetectMovementBola, movementBolaPosisiXLast, movementBolaPosisiZLast, movementBolaX, movementBolaZ},
             sphere->object().position(), zxDistAmbangBatas);
}

void Camera_Script::DetectMovementCollision(float x, float, float z) {
    RefreshBox();
    NoteBoxEdge(x, xStart, xEnd, movementCollisionX);
    NoteBoxEdge(z, zStart, zEnd, movementCollisionZ);
}
