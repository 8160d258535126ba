/*
 * Reads, writes and lists files so that failures come back as empty results or false. A file is
 * written under a fresh name beside its target and renamed over it when complete, so readers find
 * either the old content or the new. Links are followed first, so that the file behind a link is
 * replaced and not the link. requireFile() is the exception: it hands a failed read to check().
 */
#include "engine/base/files.hpp"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <utility>

#include "engine/base/log.hpp"

constexpr off_t kLargestFile = 256 << 20;

namespace {
/// An open file, closed at the end of its scope.
struct Handle {
    int number;
    explicit Handle(int number) : number(number) {}
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;
    ~Handle() { close(); }
    // The number is given up before closing, so the destructor does not close it twice. The result
    // matters to writeFile(), because some write errors only show up here.
    bool close() { return number < 0 || ::close(std::exchange(number, -1)) == 0; }
};

// One call may write just a part, or be interrupted by a signal before it writes anything; both
// simply go on with the rest.
bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) return false;
        content.remove_prefix(size_t(written));
    }
    return true;
}

/// Renaming over a device or a pipe would take it away from the whole system.
bool mayReplace(const std::string& path) {
    struct stat about{};
    if (::stat(path.c_str(), &about) != 0 || S_ISREG(about.st_mode)) return true;
    // stat() succeeded and left no reason, so one is set here for the log line in writeFile().
    errno = S_ISDIR(about.st_mode) ? EISDIR : EPERM;
    return false;
}

// The slash is kept, so that "/a" gives "/" and not an empty path.
std::string folderOf(const std::string& path) {
    const auto slash = path.rfind('/');
    return slash == path.npos ? "." : path.substr(0, slash + 1);
}

// Changes ASCII letters alone; the bytes of UTF-8 names stay as they are, whatever the locale.
std::string lowered(std::string_view name) {
    std::string out(name);
    for (char& c : out)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return out;
}
}   // namespace

std::optional<std::string> readFile(const std::string& path) {
    Handle file(::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK));   // a pipe would wait for its writer
    struct stat about{};
    // Asks the open file, not the path, so what is checked is what is read, even if the name is
    // given to another file meanwhile.
    if (file.number < 0 || ::fstat(file.number, &about) != 0 || !S_ISREG(about.st_mode)) return {};
    if (about.st_size > kLargestFile)
        return logLine(path, " is too large to be one of the game's files."), std::nullopt;
    std::string content(size_t(about.st_size), '\0');
    size_t have = 0;
    while (have < content.size()) {
        const ssize_t got = ::read(file.number, content.data() + have, content.size() - have);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) return {};
        // The file has become shorter since it was measured; the content is cut to what was there.
        // What is added after measuring is not read.
        if (got == 0) break;
        have += size_t(got);
    }
    content.resize(have);
    return content;
}

std::string followed(const std::string& path) {
    constexpr int kMostLinks = 8;
    std::filesystem::path place = path;
    std::error_code none;
    // The limit ends circles of links. A relative target counts from the link's folder, while an
    // absolute one replaces the whole path, as operator/ does by itself.
    for (int links = 0; links < kMostLinks && std::filesystem::is_symlink(place, none); ++links)
        place =
            place.parent_path() / std::filesystem::read_symlink(place, none);   // where it leads, nothing may lie yet
    return place.string();
}

bool writeFile(const std::string& name, std::string_view content, unsigned rights) {
    const std::string path = followed(name);
    static std::atomic<int> count = 0;   // two threads may write the same file
    // In the same folder, because a rename works only within one file system. Process number and
    // counter keep writers apart.
    const std::string fresh = text(path, ".", ::getpid(), "-", ++count, ".new");
    const auto failed = [&] {
        // Saved first, since unlink() may overwrite errno.
        const int reason = errno;
        ::unlink(fresh.c_str());
        logLine(path, " could not be written: ", std::strerror(reason), ". What was there stays.");
        return false;
    };
    if (path.empty()) return logLine("a file without a name was not written"), false;
    if (!mayReplace(path)) return failed();
    Handle file(::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, rights));
    // The order matters: the content must be on the disk before the rename. Otherwise a power cut
    // could leave the name on an empty file.
    if (file.number < 0 || !writeAll(file.number, content) || ::fsync(file.number) != 0 || !file.close())
        return failed();
    if (::rename(fresh.c_str(), path.c_str()) != 0) return failed();
    const Handle folder(::open(folderOf(path).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    if (folder.number >= 0) ::fsync(folder.number);   // the new name itself; some file systems cannot, and need not
    return true;
}

// The length is given for the string of forbidden characters because it holds a zero byte, which
// would otherwise end it.
bool isFileName(std::string_view name) {
    return !name.empty() && name.size() <= 255 && name != "." && name != ".." &&
           name.find_first_of(std::string_view("/\0", 2)) == name.npos;
}

std::string pathIn(const std::string& folder, std::string_view name) {
    return isFileName(name) ? text(folder, "/", name) : std::string();
}

std::optional<std::vector<FolderEntry>> listFolder(const std::string& path, const std::vector<std::string>& endings) {
    namespace fs = std::filesystem;
    // Only the name is lowered, so the endings must be given in lower case. Folders pass whatever
    // the endings are.
    const auto wanted = [&endings](const FolderEntry& entry) {
        const auto fits = [name = lowered(entry.name)](const std::string& ending) { return name.ends_with(ending); };
        return entry.folder || endings.empty() || std::ranges::any_of(endings, fits);
    };
    std::error_code problem;
    std::vector<FolderEntry> entries;
    for (fs::directory_iterator at(path, problem), end; !problem && at != end; at.increment(problem)) {
        FolderEntry entry{at->path().filename().string()};
        // stat() follows links, so a link to a folder is listed as a folder.
        struct stat about{};
        if (entry.name.starts_with('.') || ::stat(at->path().c_str(), &about) != 0) continue;   // or a dead link
        entry.folder = S_ISDIR(about.st_mode);
        if (!entry.folder && !S_ISREG(about.st_mode)) continue;   // pipes and devices
        entry.size = uint64_t(about.st_size);
        if (wanted(entry)) entries.push_back(std::move(entry));
    }
    // A folder that cannot be read to its end gives nothing, unlike an empty one, which gives an
    // empty list.
    if (problem) return {};
    // Folders come first, as false sorts before true. The unchanged name settles the order of "a"
    // and "A".
    std::ranges::sort(entries, {}, [](const FolderEntry& e) { return std::tuple(!e.folder, lowered(e.name), e.name); });
    return entries;
}

std::string requireFile(const std::string& path) {
    auto content = readFile(path);
    check(content.has_value(), "cannot read ", path);
    return std::move(*content);
}
