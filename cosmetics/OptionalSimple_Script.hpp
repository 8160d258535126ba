#pragma once
#include "engine/core.hpp"

class Widget;

/// A row in a list of options.
class OptionalSimple_Script : public Component {
public:
    /// The list that it belongs to; screen files give the number.
    enum Sumber {
        CELEBRATION_MANAGER,
        DANCE_MANAGER,
        GOAL_EFFECTS_MANAGER,
        BALL_EFFECTS_MANAGER,
        FIREBALL_EFFECTS_MANAGER,
        DURATION_MANAGER,
        STADIUM_MANAGER
    };
    int sumber = DURATION_MANAGER;
    int index_ = 0;   ///< its place in that list
    Ref<Widget> label;

    void SetEnable(bool chosen);
    void Klik();
};
