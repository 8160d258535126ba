#pragma once
#include "engine/core.hpp"

/// The best results in a challenge.
class TopManager_Script : public Component {
public:
    int gameId = 0;   ///< whose rows it loads
    void SetGameId(int id) { gameId = id; }
};
