#pragma once
#include "legacy/match/Touches.hpp"

/// What the old buttons ask of the ball, on its object. The match does not listen.
struct BallRequests : Component {
    static BallRequests& Of(Object& ball);
    bool pressiPhoneShootButton = false, pressiPhoneShootButtonEnded = false, pressiPhonePassButton = false;
};

/// The screen image of its object is the shoot button. The last touch of the list decides.
class Shoot_Script : public Component {
public:
    void onUpdate() override;
    Ref<Object> sphere;
};

/// The same for a pass, and one more button in the lower right corner.
class Pass_Script : public Component {
public:
    void onUpdate() override;
    Ref<Object> sphere;
    PicturePtr labelTexture;
};

/// Writes down what the old sticks and buttons of its scene put out.
class OldControlsReadout : public Component {
public:
    void onUpdate() override;
    Ref<Object> sphere;
};
