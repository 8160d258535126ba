#pragma once
#include "engine/core.hpp"

/// The latest results of all players.
class TerbaruManager_Script : public Component {
public:
    int gameId = 0;   ///< whose rows it loads
};
