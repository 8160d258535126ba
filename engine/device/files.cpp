/*
 * Reads and writes whole files through POSIX calls and remembers the folder for the player's data.
 * Writing goes to a temporary neighbour that takes the real name only after its bytes are synced;
 * then the folder is synced too. The data folder is set by a caller or worked out at the first
 * question, and both ways end in the one string that chosenFolder holds.
 */
#include "engine/device/files.hpp"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <fcntl.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <utility>

#include "engine/scene/log.hpp"

namespace {
/// Closes what it holds, whatever happens between.
class Handle {
public:
    explicit Handle(int number) : number_(number) {}
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;
    ~Handle() { close(); }
    // The number is swapped for -1 before closing, so the destructor cannot close it a second
    // time. With nothing held it counts as success.
    bool close() { return number_ < 0 || ::close(std::exchange(number_, -1)) == 0; }
    operator int() const { return number_; }

private:
    int number_;
};

bool writeAll(int file, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        bytes.remove_prefix(size_t(written));
    }
    return true;
}

std::string folderOf(const std::string& path) {
    const auto end = path.rfind('/');
    // "a/b" gives "a", "/b" gives "/", and "b" gives ".", the folder the process works in.
    return end == path.npos ? "." : end == 0 ? "/" : path.substr(0, end);
}

/// A rename lasts through a power cut only once its folder is on the disk too.
void syncFolder(const std::string& folder) {
    const Handle handle(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    if (handle >= 0) fsync(handle);
}

std::string defaultDataFolder() {
    // Without HOME the system still knows where the user lives.
    if (const passwd* user = getenv("HOME") ? nullptr : getpwuid(getuid())) setenv("HOME", user->pw_dir, 0);
    char* found = SDL_GetPrefPath(nullptr, "quarrix");
    std::string folder = found ? found : "quarrix-data";
    SDL_free(found);
    return folder;
}

std::string& chosenFolder() {
    static std::string folder;
    return folder;
}
}   // namespace

std::optional<std::string> readFile(const std::string& path) {
    const Handle file(open(path.c_str(), O_RDONLY | O_CLOEXEC));
    struct stat about {};
    if (file < 0 || fstat(file, &about) != 0 || !S_ISREG(about.st_mode)) return {};
    std::string bytes(size_t(about.st_size), '\0');
    size_t length = 0;
    // One read may bring less than asked. If the file has shrunk since fstat, read returns 0 early
    // and the string is cut to what came.
    while (length < bytes.size()) {
        const ssize_t got = read(file, bytes.data() + length, bytes.size() - length);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) return {};
        if (got == 0) break;
        length += size_t(got);
    }
    bytes.resize(length);
    return bytes;
}

std::string writeFile(const std::string& path, std::string_view bytes) {
    static std::atomic<unsigned> number = 0;   // two threads may write the same file: the last rename wins
    // For "a", process 812 and its first write this is "a.812-1.half". It lies in the same folder,
    // since rename cannot cross file systems.
    const std::string half = text(path, ".", getpid(), "-", ++number, ".half");
    Handle file(open(half.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600));
    // Each step runs only if the one before succeeded, so a file cut short by a failed write never
    // takes the real name.
    const bool whole = file >= 0 && writeAll(file, bytes) && fsync(file) == 0 && file.close() &&
                       rename(half.c_str(), path.c_str()) == 0;
    if (!whole) {
        // Taken before unlink, which may change errno.
        const std::string reason = std::strerror(errno);
        unlink(half.c_str());
        return text(path, " could not be written: ", reason);
    }
    syncFolder(folderOf(path));
    return {};
}

bool isFileName(std::string_view name) {
    if (name.empty() || name.size() > 255 || name.front() == '.') return false;
    // Bytes of UTF-8 letters beyond ASCII pass, as they are 128 or more. In a signed char they
    // would be negative and count as below 32.
    for (const unsigned char c : name)
        if (c < 32 || c == 127 || c == '/' || c == '\\') return false;
    return true;
}

void dataFolder(std::string folder) {
    if (!folder.ends_with('/')) folder += '/';
    std::error_code problem;
    std::filesystem::create_directories(folder, problem);
    if (problem) logLine("the folder ", folder, " cannot be used: ", problem.message());
    chosenFolder() = std::move(folder);
}

const std::string& dataFolder() {
    // Empty means not chosen yet. The setter stores at least "/", so later calls skip the default.
    if (chosenFolder().empty()) dataFolder(defaultDataFolder());
    return chosenFolder();
}
