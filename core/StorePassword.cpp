#include "core/StorePassword.hpp"

#include <sys/random.h>

#include <filesystem>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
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

std::string StorePassword() {
    const std::string file = Folders::data() + "/store-password";
    if (const auto password = readFile(file); password && !password->empty()) return *password;
    check(!std::filesystem::exists(file) || std::filesystem::file_size(file) == 0, file, " cannot be read");
    const std::string password = MakePassword();
    check(writeFile(file, password, 0600), file, " cannot be written");
    return password;
}
