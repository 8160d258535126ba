#pragma once
#include <string>

/// The computer and the player's desktop.
struct Machine {
    static int memory_MB();       ///< headless always the same, so that runs are equal everywhere
    static float battery();       ///< 0 to 1; below 0 when there is none

    /// Opens a page in the player's browser: http and https only. False when the link is none or no browser can be asked.
    static bool openLink(const std::string& link);
};
