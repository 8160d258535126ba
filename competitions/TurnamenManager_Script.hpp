#pragma once
#include "engine/core.hpp"

class ClassMatch;

/// Cups: the group, the bracket and the way through them.
class TurnamenManager_Script : public Component {
public:
    static inline Instance<TurnamenManager_Script> instance;
    void Load() {}   ///< the current cup, into its screen
    void SaveStrukturAfterMatch(const ClassMatch& /*match*/) {}

    void Klik_Play_Test() {}   ///< for developers
    void Test_Reload() {}
};
