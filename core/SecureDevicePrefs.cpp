#include "core/SecureDevicePrefs.hpp"

#include <nettle/md5.h>

#include "core/DESEncryption.hpp"
#include "engine/base/log.hpp"
#include "engine/device/preferences.hpp"

std::string SecureDevicePrefs::GenerateMD5(std::string_view text) {
    md5_ctx sum;
    uint8_t bytes[MD5_DIGEST_SIZE];
    md5_init(&sum);
    md5_update(&sum, text.size(), reinterpret_cast<const uint8_t*>(text.data()));
    md5_digest(&sum, sizeof bytes, bytes);
    std::string name;
    for (const uint8_t byte : bytes) {
        name += "0123456789ABCDEF"[byte >> 4];
        name += "0123456789ABCDEF"[byte & 15];
    }
    return name;
}

void SecureDevicePrefs::SetString(std::string_view key, std::string_view value, std::string_view password) {
    Preferences::set(GenerateMD5(key), DESEncryption().Encrypt(value, password));
}

std::optional<std::string> SecureDevicePrefs::Read(std::string_view key, std::string_view password) {
    std::string value;
    if (!HasKey(key) || !DESEncryption().TryDecrypt(Preferences::get(GenerateMD5(key)), password, value)) return {};
    return value;
}

std::string SecureDevicePrefs::GetString(std::string_view key, std::string_view defaultValue,
                                         std::string_view password) {
    return HasKey(key) ? Read(key, password).value_or("") : std::string(defaultValue);
}

void SecureDevicePrefs::DeleteString(std::string_view key, std::string_view /*password*/) {
    Preferences::remove(GenerateMD5(key));
}

bool SecureDevicePrefs::HasKey(std::string_view key) { return Preferences::has(GenerateMD5(key)); }

void SecureDevicePrefs::SetAside(std::string_view key) {
    const std::string name = GenerateMD5(key), value = Preferences::get(name);
    for (int number = 1;; ++number) {
        const std::string aside = ::text(name, "_ASIDE_", number);
        if (Preferences::has(aside) && Preferences::get(aside) != value) continue;
        Preferences::set(aside, value);
        return;
    }
}
