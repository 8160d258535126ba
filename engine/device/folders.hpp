#pragma once
#include <string>

/// Where the game's files lie. No path ends in "/".
struct Folders {
    /// The player's own: saved games and settings.
    static const std::string& data();
    /// Files by name that the game keeps for the player: downloads, pictures, records. Flat.
    static const std::string& files();
    /// What came with the game and is read only: languages, records, sounds, pictures, as the build has made them. Flat.
    static const std::string& shipped();
    /// What people write: screens, scenes, drawings.
    static const std::string& assets();

    /// What can be made or fetched again: unpacked fonts, drawings in the size of the window.
    static const std::string& cache();

    /// Another place for the player's files (--data). Returns why it cannot be used, or nothing.
    static std::string data(const std::string& folder);
};
