#pragma once
#include "engine/core.hpp"

class Sphere;

/// The space beyond a touch line: gives a throw-in, ends an attempt, and sends men back who have run out.
class Banda_Script : public Component {
public:
    void onStart() override;
    void onEnter(Object& other) override;
    void onStay(Object& other) override;
    void onExit(Object& other) override;

    Ref<Sphere> sphere;
    float timeOnBallOutsideStay = 0;   ///< s of play that the ball has lain out here
};
