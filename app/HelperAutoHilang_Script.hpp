#pragma once
#include "engine/core.hpp"

/// On a hint that goes away by itself.
class HelperAutoHilang_Script : public Component {
public:
    void Klik_Hide() { object().setActive(false); }

    void onEnable() override;
    void onUpdate() override;

    float displayMax = 2;       ///< s that it is seen; below 0: until somebody hides it
    float timeToHide = 0;       ///< s that it has been seen
    bool isAutoHidden = true;   ///< its time is running
};
