#pragma once

#include "engine/scene/component.hpp"

/// Bodies of the table-soccer board: seen from above, in its x-y plane, without gravity. The board's units are not
/// metres; a puck may go 1,600 of them a second. Events come after each step of 0.02 s, as in the match: touching
/// bodies tell onContactBegin, sensors onEnter and onExit, both onStay where `stay` asks for it.
class FlatBody : public Component {
public:
    enum class Motion { Fixed, Led, Free };   ///< never moves; moved only by code; moved by impacts too
    Motion motion = Motion::Fixed;
    float radius = 0;   ///< a disc; 0: a box of `size`. Both grow with the object's scale
    Vec2 size{1, 1};
    float bounce = 0;               ///< the larger one of a pair counts: 0 for pucks, the wanted one for walls
    float bounceAmongFree = 0.9f;   ///< between two free bodies
    float density = 1;
    float drag = 0;        ///< a second
    bool sensor = false;   ///< notices others without stopping them
    bool stay = false;
    int kind = 1, ignores = 0;   ///< bits: it passes through the bodies whose kind it ignores

    Vec2 velocity() const;
    void velocity(Vec2 unitsPerSecond);
    void stop();   ///< no speed, no spin, upright
    void solid(bool on) { setEnabled(on); }

private:
    friend struct FlatWorld;
    void onEnable() override;
    void onDisable() override;
    struct Body {   // of the simulation; a copy of the component gets its own
        void* at = nullptr;
        Body() = default;
        Body(const Body&) {}
    } body_;
    void shape();
    Vec3 written_, before_, scale_;   // where the last step left it and found it; of its shape
    float turnWritten_ = 0;
};
