#pragma once
#include "engine/core.hpp"

/// A competition's standings.
class KlasemenManager_Script : public Component {
public:
    int gameId = 0;                  ///< whose rows it loads
    void UpdateUI_IfAvailable() {}   ///< shows the rows it has once more
};
