#pragma once
#include <map>

#include "engine/core.hpp"

class BundleTeam;

/// Loads the content: every competition that the game offers and every team in them.
class BundleManager_Script : public Component {
public:
    static inline Instance<BundleManager_Script> instance;
    std::map<int, Ref<BundleTeam>> mapTeam;   ///< the loaded teams by their ids
    bool isLoadedCompletely = false;          ///< every competition and all its teams
};
