#pragma once
#include <string>

#include "engine/flat/flat_touch.hpp"
#include "sidegame/Table.hpp"

/// One side's half of the table, as far as touches count there.
class AreaBoundScript : public Component {
public:
    static constexpr int TIM_KITA = 0, TIM_LAWAN = 1;   ///< player one, player two
    void onStart() override;

    std::string nama;   ///< for the log
    int tim = -1;
    Ref<FlatSprite> areaObject, BoundDepanObject, BoundBelakangObject;   ///< the whole half, its front, its back
    FlatBounds Bounds, BoundsDepan, BoundsBelakang;
};

/// Turns the touches on a half into targets for its paddles. A paddle keeps its target when the touch ends.
class ClickDetector2D : public FlatTouch {
public:
    void UpdateMovementPosisi(Vec3 pos);

    void onEnable() override;
    void onPointerPressed(const FlatPointer& pointer) override;
    void onPointerMoved(const FlatPointer& pointer) override;
    FlatBounds reachOfKeys() const override;   ///< as far as the paddles go

    Vec3 startPosition;   ///< of the last press

private:
    FlatPointer primaryPointer;   // handled last
    Ref<AreaBoundScript> area;
};

/// Notes where the table was last pressed.
class BatTouch : public Component {
public:
    void onEnable() override;
    Vec2 posisiTouch;
};
