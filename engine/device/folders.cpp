#include "engine/device/folders.hpp"

#include <SDL_error.h>
#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>

#include "engine/base/log.hpp"
#include "engine/device/machine.hpp"

namespace fs = std::filesystem;

constexpr size_t kLongestPath = 476;   // SQLite opens nothing over 504 bytes, the names of its files included

static std::string dataFolder, filesFolder;

/// Some ways of starting leave HOME out, and without it SDL knows no folder. A place below wherever the game was
/// started is none either: saved games would seem lost from elsewhere.
static void findHome() {
    if (const char* home = std::getenv("XDG_DATA_HOME"); home && *home != '/') unsetenv("XDG_DATA_HOME");
    if (std::getenv("HOME")) return;
    if (const passwd* user = getpwuid(getuid())) setenv("HOME", user->pw_dir, 0);
}

static std::string usualFolder() {
    findHome();
    char* found = SDL_GetPrefPath(nullptr, Machine::packageId);
    check(found, "There is no folder for saved games: ", SDL_GetError(), ". Choose one with --data.");
    const std::string folder = found;
    SDL_free(found);
    return folder;
}

std::string Folders::data(const std::string& folder) {
    std::error_code problem;
    const fs::path place = fs::absolute(folder, problem).lexically_normal();
    if (place.native().size() > kLongestPath)
        return text("The path of the folder ", folder, " is too long for saved games. Choose another with --data.");
    if (!problem) fs::create_directories(place / "files", problem);
    if (problem) return text("The folder ", folder, " cannot be used: ", problem.message(), ".");
    if (::access(place.c_str(), W_OK) != 0) return text("The folder ", folder, " cannot be written to.");
    dataFolder = (place / "").parent_path().string();
    filesFolder = dataFolder + "/files";
    return {};
}

const std::string& Folders::data() {
    if (dataFolder.empty()) {
        const std::string problem = data(usualFolder());
        check(problem.empty(), problem);
    }
    return dataFolder;
}
const std::string& Folders::files() { return data(), filesFolder; }

/// Named as writeFile names a file until it is whole: "preferences.812-3.new".
static bool isHalfWritten(std::string_view name) {
    if (!name.ends_with(".new")) return false;
    name.remove_suffix(4);
    for (const char before : {'-', '.'}) {   // the write's number, the process's
        const size_t at = name.find_last_not_of("0123456789");
        if (at == name.npos || at + 1 == name.size() || name[at] != before) return false;
        name = name.substr(0, at);
    }
    return true;
}

/// What a game that was killed in the middle of writing has left. The player may have chosen a folder with other files.
static void removeHalfWritten(const std::string& folder) {
    std::error_code ignored;
    for (fs::directory_iterator at(folder, ignored), end; at != end; at.increment(ignored))
        if (isHalfWritten(at->path().filename().string())) fs::remove(at->path(), ignored);
}

DataFolder::DataFolder(const std::string& chosen, Unnamed otherwise) {
    if (chosen.empty() && otherwise == Fresh) {
        fresh_ = (fs::temp_directory_path() / "quarrix-XXXXXX").string();
        check(mkdtemp(fresh_.data()), "No folder for saved games can be made in ", fs::temp_directory_path().string(),
              ".");
    }
    const auto unnamed = [&] {
        if (otherwise == Fresh) return fresh_;
        return otherwise == Developers ? fs::path(usualFolder()).parent_path().string() + "-dev" : usualFolder();
    };
    const std::string problem = Folders::data(chosen.empty() ? unnamed() : chosen);
    check(problem.empty(), problem);
    const std::string sign = Folders::data() + "/in-use";
    lock_ = ::open(sign.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (lock_ < 0) lock_ = ::open(sign.c_str(), O_RDONLY | O_CLOEXEC);   // somebody else's can be locked, too
    check(lock_ >= 0 || errno != EACCES,
          "It cannot be told whether Quarrix is running already with the saved games in ", Folders::data(), ": ", sign,
          " belongs to somebody else. Remove that file, or choose a folder with --data.");
    check(lock_ < 0 || ::flock(lock_, LOCK_EX | LOCK_NB) == 0, "Quarrix is running already, with the saved games in ",
          Folders::data(), ".");   // where a file system knows no locks, the game goes without
    for (const std::string& folder : {Folders::data(), Folders::files()}) removeHalfWritten(folder);
}

DataFolder::~DataFolder() {
    if (lock_ >= 0) ::close(lock_);
    std::error_code ignored;   // what is left in the folder for temporary files does no harm
    if (!fresh_.empty()) fs::remove_all(fresh_, ignored);
}

/// The nearest folder of that name beside the program or above it: programs lie in the build folder, which lies in the
/// repository. An installed one lies in /usr/games, its files in /usr/share/games/quarrix.
static std::string nearProgram(const char* name) {
    std::error_code problem;
    for (fs::path at = fs::read_symlink("/proc/self/exe", problem); at.has_relative_path(); at = at.parent_path())
        for (const fs::path& place : {at.parent_path() / name, at.parent_path() / "share/games/quarrix" / name})
            if (fs::is_directory(place, problem)) return place.string();
    return name;
}
const std::string& Folders::shipped() {
    static const std::string found = nearProgram("shipped");
    return found;
}
const std::string& Folders::assets() {
    static const std::string found = nearProgram("assets");
    return found;
}
/// In the usual folder, whichever the player has chosen: it serves them all.
const std::string& Folders::cache() {
    static const std::string found = [] {
        findHome();
        const char* shared = std::getenv("XDG_DATA_HOME");
        const char* home = std::getenv("HOME");
        const std::string above = shared ? shared : text(home ? home : "", "/.local/share");
        return text(above, "/", Machine::packageId, "/cache");
    }();
    return found;
}
