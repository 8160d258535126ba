#pragma once
#include <string>
#include <string_view>

/// Small values by name that outlive the game. They lie in one file of the player's folder.
struct Preferences {
    static bool has(std::string_view name);
    static std::string get(std::string_view name, std::string_view missing = {});
    static int getInt(std::string_view name, int missing = 0);
    static float getFloat(std::string_view name, float missing = 0);

    static void set(std::string_view name, std::string_view value);
    static void set(std::string_view name, int value);
    static void set(std::string_view name, float value);
    static void remove(std::string_view name);
    static void clear();

    /// Writes what has changed, on a worker so that the picture never stops. Headless it is written on return.
    static void save();
    /// Saves and waits until all is on disk: before the game ends.
    static void finish();
    /// Forgets what is in memory and reads the file again: for tests, after another folder has been chosen.
    static void reload();
};
