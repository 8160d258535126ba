#pragma once
#include "engine/core.hpp"

/// The screen with the weeks of a league season.
class MatchScheduleManager_Script : public Component {
public:
    static inline Instance<MatchScheduleManager_Script> instance;
    void Klik_Play_Test() {}   ///< for developers
    void Test_Reload() {}
};
