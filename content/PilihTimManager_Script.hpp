#pragma once
#include "engine/core.hpp"

/// The favourite-team chooser: of a competition, or of the home screen.
class PilihTimManager_Script : public Component {
public:
    static inline Instance<PilihTimManager_Script> instance;
    void Show() {}           ///< for the current competition
    void ShowFromHome() {}
    void Klik_PickForChallenge(int /*side*/) {}   ///< 0 ours, 1 theirs
};
