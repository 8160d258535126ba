#pragma once
#include <string>

/// The computer, the player's desktop, and what this program is there.
struct Machine {
    static constexpr const char* packageId = "com.korvelo.quarrix";
    static constexpr const char* version = "2026.12.2601";   ///< year, month, day and the build's number of that day

    /// Some rules hold only on "Android" or "iOS". The game counts as the first, unless the preference PLATFORM names
    /// another.
    static std::string platform();
    static int memory_MB();   ///< headless always the same, so that runs are equal everywhere
    static float battery();   ///< 0 to 1; below 0 when there is none

    /// Opens a page in the player's browser: http and https only. False when the link is none or no browser can be
    /// asked.
    static bool openLink(const std::string& link);

    /// In a window of its own, until he has read it, for a game that has none. Who has started it in a terminal is told
    /// there.
    static void tellPlayer(const std::string& message);
};
