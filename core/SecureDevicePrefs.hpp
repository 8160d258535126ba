#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Encrypted texts among the device's preferences. Neither names nor values can be read there.
class SecureDevicePrefs {
public:
    /// The name under which a key's text lies: its MD5 sum.
    static std::string GenerateMD5(std::string_view text);

    /// Reaches the disk with the next Preferences::flush.
    static void SetString(std::string_view key, std::string_view value, std::string_view password);
    /// The default when there is no such entry; an empty text when it cannot be read.
    static std::string GetString(std::string_view key, std::string_view defaultValue, std::string_view password);
    static std::string GetString(std::string_view key, std::string_view password) {
        return GetString(key, "", password);
    }
    static void DeleteString(std::string_view key, std::string_view password = "");
    static bool HasKey(std::string_view key);

    /// The text, or nothing when it is missing or cannot be read: tells an unreadable entry from an empty one.
    static std::optional<std::string> Read(std::string_view key, std::string_view password);
    /// Keeps what lies under the key, as it is, under a second name that is free.
    static void SetAside(std::string_view key);
    /// Puts back the oldest entry that was set aside and that one of the passwords opens now. What it replaces is kept.
    static bool TakeBack(std::string_view key, const std::function<bool(std::string_view text)>& isGood,
                         const std::vector<std::string>& passwords);
};
