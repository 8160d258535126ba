#pragma once
#include "engine/core.hpp"

/// The best supporters of a team.
class KontribusiTerbaikManager_Script : public Component {
public:
    int gameId = 0;    ///< whose rows it loads
    void Reload() {}   ///< in its next frame
};
