/*
 * Steers the paddles of table soccer by touch. A half's three sprites are turned into rectangles
 * once at the start; each press or move on that half is brought inside the whole rectangle and
 * becomes the target point of paddles that LevelController lists for the side. The game mode
 * decides which halves react, and the front and back rectangles decide which of two paddles is
 * meant. A separate component records the place of presses anywhere.
 */
#include "sidegame/ClickDetector2D.hpp"

#include "core/MyLogger.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/LevelController.hpp"

static auto areaBoundExposed =
    Exposed<AreaBoundScript>("AreaBoundScript")
        .FIELD(nama)
        .FIELD(tim)
        .FIELD(areaObject)
        .FIELD(BoundDepanObject)
        .FIELD(BoundBelakangObject);
static auto clickDetectorExposed = Exposed<ClickDetector2D>("ClickDetector2D");
static auto batTouchExposed = Exposed<BatTouch>("BatTouch").FIELD(posisiTouch);

// The three bounds are taken once, so sprites moved or resized later do not change where touches
// count.
void AreaBoundScript::onStart() {
    Bounds = RoomWithin(*areaObject, *areaObject);
    BoundsDepan = RoomWithin(*BoundDepanObject, *BoundDepanObject);
    BoundsBelakang = RoomWithin(*BoundBelakangObject, *BoundBelakangObject);
}

// The search goes up the hierarchy, so the detector has to sit below an AreaBoundScript; the log
// line already reads its name.
void ClickDetector2D::onEnable() {
    FlatTouch::onEnable();
    area = object().getAbove<AreaBoundScript>();
    MyLogger::Log("ClickDetector2D", area->nama);
}

void ClickDetector2D::onPointerPressed(const FlatPointer& pointer) {
    // Stored before the move is handled, because UpdateMovementPosisi compares the start of the
    // press with the back area.
    startPosition = atDepth(pointer.place);
    onPointerMoved(pointer);
}

void ClickDetector2D::onPointerMoved(const FlatPointer& pointer) {
    primaryPointer = pointer;
    UpdateMovementPosisi(atDepth(pointer.place));
}

void ClickDetector2D::UpdateMovementPosisi(Vec3 pos) {
    // A position equal to the default one counts as none and leaves the targets as they are.
    if (pos == Vec3{}) return;
    const LevelController& level = *LevelController::instance;
    const bool ours = area->tim == AreaBoundScript::TIM_KITA;
    const bool twoPeople = level.getMode() == LevelController::MODE_HUMAN_VS_HUMAN;
    // With two people both halves react; against the computer only the half of TIM_KITA does. In
    // other modes touches move nothing.
    if (!twoPeople && !(ours && level.getMode() == LevelController::MODE_HUMAN_VS_COMPUTER)) return;

    // The paddles of this game count: another choice of their number comes only with the next one.
    const auto& bats = ours ? level.ListBatsKita : level.ListBatsLawan;
    // A finger beyond the half still steers: the paddle is sent to the nearest point inside the
    // bounds.
    const Vec2 place = area->Bounds.nearest(xy(pos));
    const auto send = [&](size_t bat) { bats[bat]->TargetPointTouch = atDepth(place); };
    if (bats.size() == 1) return send(0);
    if (area->BoundsDepan.holds(place)) send(0);
    // The second paddle follows only a press that also began in the back area. A finger that
    // starts in front and slides back therefore does not pull it along. The start is compared as
    // it was, not moved into the bounds. Where front and back overlap, both paddles can get the
    // same target.
    if (area->BoundsBelakang.holds(place) && area->BoundsBelakang.holds(xy(startPosition))) send(1);
}

FlatBounds ClickDetector2D::reachOfKeys() const { return area->Bounds; }

void BatTouch::onEnable() {
    FlatTouch::pressedAnywhere.listen(this, [this](const FlatPointer& pointer) {
        posisiTouch = LevelController::instance->CameraMain->toWorld(pointer.pixel);
        MyLogger::Log(text("BatTouch ", posisiTouch.x, " ", posisiTouch.y));
    });
}
