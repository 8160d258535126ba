/*
 * Turns touches on the pitch into orders to the match: a tap sends a new target, a drag a slide or
 * the way of a shot. What a drag means is asked again at its beginning, at each move and at its
 * end, from the match's state at that moment. Points are gathered on the way, and the shot's whole
 * list is handed over when the finger lifts. EndDrag closes finished and lost drags alike.
 */
#include "match/control/ClickDetector.hpp"

#include <cmath>

#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto clickDetectorExposed = Exposed<ClickDetector>("ClickDetector");

static constexpr SquaredDistance kShotWayReach = 10_m;   // from the ball

void ClickDetector::onEnable() {
    GroundTouch::onEnable();
    start(FindController());
}

// Until this is through `inGame` is none, and the touch handlers must pass IsInMatch or test it
// themselves.
Routine ClickDetector::FindController() {
    co_await RealSeconds(0.5f);
    co_await Until([] { return InGameState_Script::instance.get() != nullptr; });
    inGame = InGameState_Script::instance.get();
}

bool ClickDetector::IsInMatch() const { return inGame && inGame->OnGameMode; }

bool ClickDetector::DragsSlide() const {
    return IsInMatch() && inGame->state == InGameState::PLAYING && inGame->DragControlEnabled;
}

bool ClickDetector::DragsShot() const {
    if (!IsInMatch()) return false;
    const InGameExtended& modes = *inGame->inGameExtended;
    return inGame->state == InGameState::PINALTI || (modes.isOnChallenge() && !modes.isOnChallengeMoment());
}

// Needs `inGame`; onDrag asks DragsShot first, which makes sure of it.
bool ClickDetector::ValidateKeBola(float x, float y, float z) const {
    return squaredDistance(inGame->sphere->position(), {x, y, z}) <= kShotWayReach;
}

void ClickDetector::onTap(Vec3 point) {
    // A drag that has moved is not also taken for a tap.
    if (IsInMatch() && state != Drag::Moved) inGame->SetSasaranBaru(point);
}

void ClickDetector::onDragBegin(Vec3 start) {
    // Both lists start from the first touch, so nothing of an earlier drag gets into this one.
    listDragging = {start};
    state = Drag::Begun;
    if (!DragsSlide()) return;
    listDraggingMovement = {start};
    inGame->setSlidingTouchStart(start);
}

void ClickDetector::onDrag(Vec3 point) {
    if (DragsSlide()) {
        listDraggingMovement.push_back(point);
        state = Drag::Moved;
    } else if (DragsShot() && ValidateKeBola(point.x, point.y, point.z)) {
        // Points more than 10 m from the ball are left out of the way and do not count as
        // movement.
        ExtendShot(point);
        state = Drag::Moved;
    }
}

void ClickDetector::ExtendShot(Vec3 point) {
    listDragging.push_back(point);
    inGame->isOnDragging = true;
    inGame->isOnDraggingPosition = point;
    inGame->dragDistance = squaredDistance(inGame->sphere->position(), point);
    // Square metres, not metres: a finger 5 m from the ball shows 25.
    const std::string figure = text(std::lround(inGame->dragDistance.m2()));
    for (const auto& label : {inGame->dragDistanceText, inGame->test_distance_drag})
        if (label) label->text(figure);
}

void ClickDetector::onDragEnd(Vec3 point) {
    if (DragsSlide()) {
        if (inGame->slidingDragHold.held()) inGame->setSlidingTouchEnd(point);   // else it did not begin in open play
    } else if (DragsShot()) {
        // The last point goes in without the test of distance, so the way has at least the first
        // and the last touch.
        listDragging.push_back(point);
        inGame->DestroySimulasiDrag();
        inGame->SetSasaranBaruDrag(listDragging);
    }
    EndDrag();
}

void ClickDetector::onDragLost() { EndDrag(); }

/// However it ended: neither slow motion nor a deaf pitch may stay behind.
void ClickDetector::EndDrag() {
    // Set before the check, so the drag is over even when there is no match.
    state = Drag::Ended;
    if (!inGame) return;
    inGame->slidingDragHold.release();
    inGame->isOnDragging = false;
    inGame->isOnDraggingPosition = {};
}
