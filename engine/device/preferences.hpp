#pragma once
#include <string>
#include <string_view>

/// Small values by name that outlive the game. They lie in one file of the player's folder. Safe on every thread.
struct Preferences {
    static bool has(std::string_view name);
    static std::string get(std::string_view name, std::string_view missing = {});
    static int getInt(std::string_view name, int missing = 0);
    static float getFloat(std::string_view name, float missing = 0);

    static void set(std::string_view name, std::string value);
    static void set(std::string_view name, const char* value) { set(name, std::string(value)); }
    static void set(std::string_view name, int value);
    static void set(std::string_view name, float value);
    static void remove(std::string_view name);
    static void clear();

    /// Something waits to be written.
    static bool changed();
    /// Writes what has changed, on a worker so that the picture never stops. Headless it is written on return.
    static void save();
    /// Writes what has changed before it returns: for workers. The file before stays beside it as the last good one.
    /// False when that failed: the log says why, and the changes wait for the next time.
    [[nodiscard]] static bool flush();
    /// Saves and waits until all is on disk: before the game ends.
    static void finish();

    /// The file was damaged when the game read it: it was set aside, and the last good one taken if there was any.
    static bool wereDamaged();
    /// The file is there but could not be read: nothing is written, so that it stays as it is.
    static bool areUnreadable();
    /// Forgets what is in memory and reads the file again: for tests, after another folder has been chosen.
    static void reload();
};
