#include "backend/server/cloud_files.hpp"

#include <algorithm>
#include <filesystem>

#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"

namespace fs = std::filesystem;

constexpr size_t kLargestUpload = 1 << 20;   // bytes
constexpr int kSmallCopies[] = {50, 100};    // pixels a side; boards and profiles show them

/// The names of a location; throws when it leads anywhere else.
static fs::path placeOf(const std::string& location) {
    fs::path place;
    for (const fs::path& part : fs::path(location)) {
        if (!isFileName(part.string()) || part.string().starts_with('.'))
            throw Refused(text(location, " is no place for a file"));
        place /= part;
    }
    if (place.empty()) throw Refused("a file needs a name");
    return place;
}

static void checkOwner(const Caller& caller, const std::string& location) {
    const std::string own = text("profile/", caller.id, "/");
    if (!caller.tool && (caller.id.empty() || !location.starts_with(own)))
        throw Refused(text("players may not change ", location));
}

std::string CloudFiles::find(const std::string& location) const {
    const fs::path uploaded = fs::path(folder_) / placeOf(location);
    if (fs::is_regular_file(uploaded)) return uploaded;
    std::string flat =
        location;   // what came with the game lies in one folder, some of it as if it had been downloaded
    std::ranges::replace(flat, '/', '_');
    for (const std::string& name : {flat, "cache_" + flat})
        if (const std::string shipped = pathIn(shipped_, name); !shipped_.empty() && fs::is_regular_file(shipped))
            return shipped;
    throw NoSuchFile(text("there is no file ", location));
}

std::string CloudFiles::read(const std::string& location, int64_t largest) const {
    const std::string file = find(location);
    if (int64_t(fs::file_size(file)) > largest)
        throw std::runtime_error(text(location, " has more than ", largest, " bytes"));
    auto bytes = readFile(file);
    if (!bytes) throw std::runtime_error(text(location, " cannot be read"));
    return std::move(*bytes);
}

void CloudFiles::download(const std::string& location, const std::string& toFile) const {
    if (!writeFile(toFile, read(location, INT64_MAX))) throw std::runtime_error(text(toFile, " cannot be written"));
}

void CloudFiles::upload(const Caller& caller, const std::string& location, const std::string& bytes) {
    const fs::path place = fs::path(folder_) / placeOf(location);
    checkOwner(caller, location);
    const auto store = [](const fs::path& file, const std::string& content) {
        if (!writeFile(file, content, 0600)) throw std::runtime_error(text(file.string(), " cannot be written"));
    };
    if (!caller.tool && bytes.size() > kLargestUpload) throw Refused(text(location, " is too large"));
    fs::create_directories(place.parent_path());
    if (location.starts_with("profile/")) {
        const Bitmap picture = imageFromBytes(bytes);
        if (!picture) throw Refused(text(location, " is no picture"));
        // Before the upload is over: the game removes the large one soon afterwards.
        for (const int side : kSmallCopies) {
            const std::string name = text("thumb", side, "_", place.filename().string());
            store(place.parent_path() / name, jpegBytes(resized(picture, side, side), 85));
        }
    }
    store(place, bytes);
}

void CloudFiles::remove(const Caller& caller, const std::string& location) {
    const fs::path place = fs::path(folder_) / placeOf(location);
    checkOwner(caller, location);
    if (!fs::remove(place)) throw NoSuchFile(text("there is no file ", location));
}
