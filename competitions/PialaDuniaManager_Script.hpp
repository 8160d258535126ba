#pragma once
#include <string>

#include "engine/core.hpp"

/// World-cup campaigns.
class PialaDuniaManager_Script : public Component {
public:
    static inline Instance<PialaDuniaManager_Script> instance;
    static std::string GetInfoCapaian(int gameId);   ///< "team | round | Match 1"
};
