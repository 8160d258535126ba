#pragma once
#include "engine/core.hpp"

/// One of the eight zones of the pitch: tells the controller when the ball comes in.
class Area_Script : public Component {
public:
    void onEnter(Object& other) override;
    int no = 0;   ///< 1 to 4 in the user's half, 5 to 8 in the computer's
};
