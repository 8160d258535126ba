/*
 * Stores encrypted texts in Preferences under hashed names, and keeps unreadable entries for a
 * later attempt. SetString and Read form the normal path and must be given the same password. When
 * an entry can't be opened, SetAside copies its encrypted form to a numbered name, and TakeBack
 * later tries those copies with a list of passwords. The copies are moved without being encrypted
 * again.
 */
#include "core/SecureDevicePrefs.hpp"

#include <nettle/md5.h>

#include <algorithm>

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
        // Writes the high half of the byte and then the low half: 0xA7 becomes A7, so 16 bytes
        // give a name of 32 characters. Upper case is part of the name; another case would miss
        // existing entries.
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
    // Both a missing entry and a failed decryption end here as an empty optional.
    if (!HasKey(key) || !DESEncryption().TryDecrypt(Preferences::get(GenerateMD5(key)), password, value)) return {};
    return value;
}

std::string SecureDevicePrefs::GetString(std::string_view key, std::string_view defaultValue,
                                         std::string_view password) {
    // The default is for a missing entry alone; an entry that exists but can't be opened gives an
    // empty text instead.
    return HasKey(key) ? Read(key, password).value_or("") : std::string(defaultValue);
}

void SecureDevicePrefs::DeleteString(std::string_view key, std::string_view /*password*/) {
    Preferences::remove(GenerateMD5(key));
}

bool SecureDevicePrefs::HasKey(std::string_view key) { return Preferences::has(GenerateMD5(key)); }

// ---- entries that could not be read ---------------------------------------------------------------------------------

/// Under the first such name that is free, or that holds the same already.
static void KeepBeside(const std::string& name, std::string_view suffix) {
    const std::string value = Preferences::get(name);
    for (int number = 1;; ++number) {
        const std::string beside = text(name, suffix, number);
        // An equal copy ends the search as well, so setting the same value aside twice makes no
        // second copy. If _1 holds another value and _2 is free, the value goes to _2.
        if (!Preferences::has(beside) || Preferences::get(beside) == value) return Preferences::set(beside, value);
    }
}

void SecureDevicePrefs::SetAside(std::string_view key) { KeepBeside(GenerateMD5(key), "_ASIDE_"); }

bool SecureDevicePrefs::TakeBack(std::string_view key, const std::function<bool(std::string_view text)>& isGood,
                                 const std::vector<std::string>& passwords) {
    constexpr int kMostAside = 20;
    const std::string name = GenerateMD5(key);
    for (int number = 1; number <= kMostAside; ++number) {
        const std::string aside = text(name, "_ASIDE_", number), value = Preferences::get(aside);
        // A password counts as fitting only if the decrypted text also passes the caller's isGood
        // test.
        const auto opens = [&](const std::string& password) {
            std::string plain;
            return DESEncryption().TryDecrypt(value, password, plain) && isGood(plain);
        };
        // Skips instead of stopping, because a copy taken back earlier leaves a gap in the
        // numbers.
        if (value.empty() || std::ranges::none_of(passwords, opens)) continue;
        if (Preferences::has(name) && Preferences::get(name) != value) KeepBeside(name, "_REPLACED_");
        // Written to its main name before the copy is removed, so the value is under at least one
        // name throughout.
        Preferences::set(name, value);
        Preferences::remove(aside);
        return true;
    }
    return false;
}
