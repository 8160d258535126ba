#pragma once
#include <map>

#include "engine/core.hpp"

/// The duels that many have played.
class DuelFavoritManager_Script : public Component {
public:
    int gameId = 0;                        ///< whose rows it loads
    std::map<int, int> mapFriendlyBasic;   ///< the competition's own pairs of teams
};
