#pragma once
#include "engine/core.hpp"

/// The best supporters of a team.
class KontribusiTerbaikManager_Script : public Component {
public:
    void Reload() {}   ///< in its next frame
};
