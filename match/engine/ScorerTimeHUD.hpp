#pragma once
#include "engine/core.hpp"

/// The match clock.
class ScorerTimeHUD : public Component {
public:
    static inline Instance<ScorerTimeHUD> instance;
    void Reset() { minutes = 0; }
    int minutes = 0;   ///< of the match; below 0 before it begins
};
