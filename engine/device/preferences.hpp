#pragma once
#include <string>
#include <string_view>

/// Small values of this device under names of their own: volumes, the language, the game's encrypted store.
/// They lie in one file of the data folder. Safe on every thread.
class Preferences {
public:
    static bool has(std::string_view name);
    static std::string getText(std::string_view name, std::string_view otherwise = "");
    static int getInt(std::string_view name, int otherwise = 0);
    static float getFloat(std::string_view name, float otherwise = 0);

    static void set(std::string_view name, std::string value);
    static void set(std::string_view name, const char* value) { set(name, std::string(value)); }
    static void set(std::string_view name, int value);
    static void set(std::string_view name, float value);
    static void remove(std::string_view name);

    /// Something has changed since the last flush that worked.
    static bool changed();
    /// Brings all changes to the disk before it returns: for workers and for the end of the program. The file before
    /// stays beside it as the last good one. Returns why it failed, or nothing; the changes then wait for the next.
    [[nodiscard]] static std::string flush();

    /// The file was damaged when it was read: it was set aside and the last good one taken, if there was any.
    static bool wasDamaged();
    /// Forgets what is in memory and reads the file of the data folder again.
    static void reload();
};
