#pragma once
#include "engine/core.hpp"

/// A tap on this button bursts and swells it for a moment.
class CustomButtonAnimate_Script : public Component {
public:
    void Klik_Animate();
    void onUpdate() override;

    Vec3 scaleOrigin{1, 1, 1};
    Vec3 scaleMelar{1.15f, 1.15f, 1.15f};   ///< it grows towards this and turns back before

private:
    enum Step { Growing = 0, Shrinking = 1 };
    bool zoomInOut = false;   // swelling now
    Step zoomInOutStep = Growing;
};
