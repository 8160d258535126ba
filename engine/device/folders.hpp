#pragma once
#include <string>

/// Where the game's files lie. No path ends in "/".
struct Folders {
    /// The player's own: saved games and settings.
    static const std::string& data();
    /// Files by name that the game keeps for the player: downloads, pictures, records. Flat.
    static const std::string& files();
    /// What came with the game and is read only: languages, records, sounds, pictures, as the build has made them.
    /// Flat.
    static const std::string& shipped();
    /// What people write: screens, scenes, drawings.
    static const std::string& assets();

    /// What can be made or fetched again: unpacked fonts, drawings in the size of the window, the driver's shaders.
    static const std::string& cache();

    /// Another place for the player's files (--data). Returns why it cannot be used, or nothing.
    static std::string data(const std::string& folder);
};

/// The player's folder in the hands of one running game: two would overwrite each other's saved data.
class DataFolder {
public:
    /// Developers: beside the usual one, so that made-up results reach no player's boards. Fresh: a new one that goes
    /// when the game ends.
    enum Unnamed { Usual, Developers, Fresh };
    /// The chosen folder, or when none is named what `otherwise` says. Throws what the player should read.
    DataFolder(const std::string& chosen, Unnamed otherwise);
    ~DataFolder();
    DataFolder(const DataFolder&) = delete;
    DataFolder& operator=(const DataFolder&) = delete;

private:
    std::string fresh_;
    int lock_ = -1;
};
