#pragma once
#include "engine/core.hpp"

/// Those who have won a competition.
class SangJuaraManager_Script : public Component {
public:
    int gameId = 0;   ///< whose rows it loads
};
