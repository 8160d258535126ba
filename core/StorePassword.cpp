#include "core/StorePassword.hpp"

#include <sys/random.h>

#include <algorithm>
#include <filesystem>
#include <mutex>

#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/folders.hpp"

constexpr size_t kLength = 28;

static std::string MakePassword() {
    constexpr std::string_view signs = "abcdefghijklmnopqrstuvwxyz012345";   // 32 of them: each equally likely
    unsigned char bytes[kLength];
    check(getrandom(bytes, sizeof bytes, 0) == ssize_t(sizeof bytes), "the system gives no random numbers");
    std::string password;
    for (const unsigned char byte : bytes) password += signs[byte % signs.size()];
    return password;
}

static std::string PasswordFile() { return Folders::data() + "/store-password"; }
static std::string PasswordsCopy() { return PasswordFile() + ".copy"; }

/// A file that is there may hold the only password: nothing is written over it.
static bool IsUnreadable(const std::string& file) {
    std::error_code unknown;
    return (std::filesystem::exists(file, unknown) || unknown) && !readFile(file);
}

static bool WritePasswords(const std::string& file, const std::string& content) {
    return readFile(file) == content || (!IsUnreadable(file) && writeFile(file, content, 0600));
}

/// The copy first: what the other file holds is in it before that is replaced.
static bool PutFirst(const std::string& password) {
    std::string all = password + "\n";
    for (const std::string& other : KnownStorePasswords())
        if (other != password) all += other + "\n";
    if (!WritePasswords(PasswordsCopy(), all)) return false;
    WritePasswords(PasswordFile(), password);
    return true;
}

std::vector<std::string> KnownStorePasswords() {
    constexpr size_t kMostRead = 4096;   // damage can leave any length, and each word takes its time to be tried
    std::vector<std::string> known;
    for (const std::string& file : {PasswordsCopy(), PasswordFile()})
        for (const std::string& line : splitAt(readFile(file).value_or("").substr(0, kMostRead), "\n"))
            if (std::string word(Utiliti::trimmed(line)); !word.empty() && !std::ranges::count(known, word))
                known.push_back(std::move(word));
    return known;
}

static std::mutex passwordFiles;   // the store's writer asks, too

void KeepStorePassword(const std::string& password) {
    const std::lock_guard one(passwordFiles);
    PutFirst(password);   // when that fails, it still lies where it was found
}

void KeepDamagedStorePasswords() {
    std::error_code none;   // there may be no such file, and the first damaged one stays
    for (const std::string& file : {PasswordsCopy(), PasswordFile()})
        std::filesystem::copy_file(file, file + ".damaged", none);
}

std::string StorePassword() {
    const std::lock_guard one(passwordFiles);
    if (const auto known = KnownStorePasswords(); !known.empty()) {
        PutFirst(known.front());
        return known.front();
    }
    check(!IsUnreadable(PasswordFile()), PasswordFile(), " cannot be read");
    const std::string password = MakePassword();
    check(PutFirst(password), PasswordsCopy(), " cannot be written");
    return password;
}
