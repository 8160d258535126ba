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

void AreaBoundScript::onStart() {
    Bounds = RoomWithin(*areaObject, *areaObject);
    BoundsDepan = RoomWithin(*BoundDepanObject, *BoundDepanObject);
    BoundsBelakang = RoomWithin(*BoundBelakangObject, *BoundBelakangObject);
}

void ClickDetector2D::onEnable() {
    FlatTouch::onEnable();
    area = object().getAbove<AreaBoundScript>();
    MyLogger::Log("ClickDetector2D", area->nama);
}

void ClickDetector2D::onPointerPressed(const FlatPointer& pointer) {
    onPointerMoved(pointer);
    startPosition = atDepth(pointer.place);
}

void ClickDetector2D::onPointerMoved(const FlatPointer& pointer) {
    primaryPointer = pointer;
    UpdateMovementPosisi(atDepth(pointer.place));
}

void ClickDetector2D::UpdateMovementPosisi(Vec3 pos) {
    if (pos == Vec3{}) return;
    const LevelController& level = *LevelController::instance;
    const bool ours = area->tim == AreaBoundScript::TIM_KITA;
    const bool twoPeople = level.getMode() == LevelController::MODE_HUMAN_VS_HUMAN;
    if (!twoPeople && !(ours && level.getMode() == LevelController::MODE_HUMAN_VS_COMPUTER)) return;

    const auto& bats = ours ? level.ListBatsKita : level.ListBatsLawan;
    const auto send = [&](size_t bat, Vec2 target) {   // a second paddle comes only with the next game
        if (bat < bats.size()) bats[bat]->TargetPointTouch = atDepth(target);
    };
    const Vec2 place = xy(pos);
    if (!twoPeople || level.pair == LevelController::PAIR_SINGLE) return send(0, area->Bounds.nearest(place));
    if (area->BoundsDepan.holds(place)) send(0, place);
    if (area->BoundsBelakang.holds(place) && area->BoundsBelakang.holds(xy(startPosition))) send(1, place);
}

void BatTouch::onEnable() {
    FlatTouch::pressedAnywhere.listen(this, [this](const FlatPointer& pointer) {
        posisiTouch = LevelController::instance->CameraMain->toWorld(pointer.pixel);
        MyLogger::Log(text("BatTouch ", posisiTouch.x, " ", posisiTouch.y));
    });
}
