#pragma once
#include "engine/core.hpp"

/// The two panels of the pad, and the men's parent.
struct ExtendedControls {
    Ref<Object> gameControlKita, gameControlLawan;   ///< buttons while the user's team has the ball; while it has not
    bool gameControlKitaEnabled = false, gameControlLawanEnabled = false;   ///< they are shown
    bool gameControlDirectionEnabled = false;                               ///< so is the stick
    Ref<Object> parentPemain;                                               ///< holds both teams' outfield players
};
