/*
 * Stores, serves and deletes files by location, with uploads laid over a folder of shipped files
 * that is only read. CloudFiles first brings a location into a plain relative form; a change then
 * also checks the caller before the store is touched. A read asks the store first and falls back
 * to the shipped folder, so an upload hides the shipped file of that location, and removing it
 * brings the shipped one back. Pictures below "profile/" are decoded, and their small copies
 * written, before the picture itself is stored.
 */
#include "backend/server/cloud_files.hpp"

#include <algorithm>
#include <filesystem>

#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"

namespace fs = std::filesystem;

constexpr size_t kLargestUpload = 1 << 20;   // bytes
constexpr int kLongestSide = 1024;           // pixels, of a player's photo
constexpr int kSmallCopies[] = {50, 100};    // pixels a side; boards and profiles show them

// Throws instead of returning an empty string, so a file that cannot be read is not taken for an
// empty one.
static std::string contentOf(const fs::path& file) {
    auto bytes = readFile(file);
    if (!bytes) throw std::runtime_error(text(file.string(), " cannot be read"));
    return std::move(*bytes);
}

class FolderOfFiles final : public FileStore {
public:
    explicit FolderOfFiles(const std::string& folder) : folder_(folder) {}

    std::optional<int64_t> size(const std::string& location) override {
        // A folder counts as nothing here, though remove() below accepts one.
        if (!fs::is_regular_file(folder_ / location)) return {};
        return int64_t(fs::file_size(folder_ / location));
    }
    std::string read(const std::string& location) override { return contentOf(folder_ / location); }
    void write(const std::string& location, const std::string& bytes) override {
        const fs::path file = folder_ / location;
        // The first file below a new location finds no folder yet; folders that exist already are
        // no error.
        fs::create_directories(file.parent_path());
        if (!writeFile(file, bytes, 0600)) throw std::runtime_error(text(file.string(), " cannot be written"));
    }
    bool remove(const std::string& location) override { return fs::remove_all(folder_ / location) > 0; }

private:
    fs::path folder_;
};
std::unique_ptr<FileStore> filesInFolder(const std::string& folder) { return std::make_unique<FolderOfFiles>(folder); }

/// The location in its plain form; throws when it leads anywhere else.
static std::string placeOf(const std::string& location) {
    // The place is built up again part by part. Refusing a leading dot covers ".." as well as
    // hidden names: "profile/7/../8/PP.jpg" fails at its third part.
    fs::path place;
    for (const fs::path& part : fs::path(location)) {
        if (!isFileName(part.string()) || part.string().starts_with('.'))
            throw Refused(text(location, " is no place for a file"));
        place /= part;
    }
    // An empty location has no parts and passes the loop. Joined to the store's folder it would
    // name that folder itself, and remove() would delete everything in it.
    if (place.empty()) throw Refused("a file needs a name");
    return place;
}

// Compares the start of the text, which is enough only after placeOf() has refused "..". The slash
// at the end of the prefix keeps player 12 out of "profile/123/", and it also means that a player
// cannot name the folder "profile/12" as a whole.
static void checkOwner(const Caller& caller, const std::string& location) {
    const std::string own = text("profile/", caller.id, "/");
    if (!caller.tool && (caller.id.empty() || !location.starts_with(own)))
        throw Refused(text("players may not change ", location));
}

/// The file that came with the game; empty when there is none.
static std::string shippedFile(const std::string& shipped, const std::string& location) {
    // "profile/7/PP.jpg" is looked for as "profile_7_PP.jpg", then as "cache_profile_7_PP.jpg".
    std::string flat = location;   // they lie in one folder, some of them as if they had been downloaded
    std::ranges::replace(flat, '/', '_');
    for (const std::string& name : {flat, "cache_" + flat})
        if (const std::string file = pathIn(shipped, name); !shipped.empty() && fs::is_regular_file(file)) return file;
    return {};
}

std::string CloudFiles::read(const std::string& location, int64_t largest) const {
    const std::string place = placeOf(location);
    const auto uploaded = uploaded_->size(place);
    const std::string shipped = uploaded ? "" : shippedFile(shipped_, location);
    if (!uploaded && shipped.empty()) throw NoSuchFile(text("there is no file ", location));
    // The size is asked for before any content is loaded, so a file over the limit costs no
    // memory.
    if ((uploaded ? *uploaded : int64_t(fs::file_size(shipped))) > largest)
        throw std::runtime_error(text(location, " has more than ", largest, " bytes"));
    return uploaded ? uploaded_->read(place) : contentOf(shipped);
}

void CloudFiles::download(const std::string& location, const std::string& toFile) const {
    if (!writeFile(toFile, read(location, INT64_MAX))) throw std::runtime_error(text(toFile, " cannot be written"));
}

void CloudFiles::upload(const Caller& caller, const std::string& location, const std::string& bytes) {
    const fs::path place = placeOf(location);
    checkOwner(caller, location);
    if (!caller.tool && bytes.size() > kLargestUpload) throw Refused(text(location, " is too large"));
    if (location.starts_with("profile/")) {
        // Everybody who sees a board loads the small copies: none is a large picture.
        if (place.filename().string().starts_with("thumb")) throw Refused(text(location, " is made here"));
        // Decoding comes before the first write: bytes that are no picture leave nothing behind.
        // This holds for tools too, which are spared only the limit on bytes.
        const Bitmap picture = imageFromBytes(bytes, kLongestSide);
        if (!picture) throw Refused(text(location, " is no picture"));
        // Before the upload is over: the game removes the large one soon afterwards.
        for (const int side : kSmallCopies) {
            // "profile/7/PP.jpg" gets "thumb50_PP.jpg" and "thumb100_PP.jpg" beside it.
            const std::string name = text("thumb", side, "_", place.filename().string());
            uploaded_->write(place.parent_path() / name, jpegBytes(resized(picture, side, side), 85));
        }
    }
    uploaded_->write(place, bytes);
}

// Reaches uploads only; where just a shipped file exists, this throws NoSuchFile. Removing a
// single picture leaves its small copies in place.
void CloudFiles::remove(const Caller& caller, const std::string& location) {
    const std::string place = placeOf(location);
    checkOwner(caller, location);
    if (!uploaded_->remove(place)) throw NoSuchFile(text("there is no file ", location));
}
