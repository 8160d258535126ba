#pragma once
#include "engine/core.hpp"

/// A competition's standings.
class KlasemenManager_Script : public Component {
public:
    void UpdateUI_IfAvailable() {}   ///< shows the rows it has once more
};
