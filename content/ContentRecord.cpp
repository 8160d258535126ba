/*
 * Brings records from files and from the backend into one form, an ordered map of texts. Read
 * joins the two file steps: Text chooses between the player's copy and the shipped one, and Parse
 * accepts the whole text or nothing. IsHere and Download shorten a path with the same LocalName,
 * so a downloaded file is found again under the name it was written to.
 */
#include "content/ContentRecord.hpp"

#include <filesystem>

#include "backend/files/StorageManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"

namespace {
constexpr std::string_view kSeparator = "==>";
constexpr size_t kShortest = 3;   // texts and lines of up to so many characters say nothing
}   // namespace

std::optional<std::string> ContentFile::Text(const std::string& name) {
    auto own = readFile(pathIn(Folders::files(), name));
    // A copy counts from three bytes on. A shorter own one, say "0", still serves if the shipped
    // file does not count either; an empty one does not.
    if (own && own->size() >= kShortest) return own;
    auto shipped = readFile(pathIn(Folders::shipped(), name));
    if (shipped && shipped->size() >= kShortest) return shipped;
    return own && !own->empty() ? own : std::nullopt;
}

std::optional<ContentRecord> ContentFile::Parse(std::string_view text) {
    ContentRecord record;
    for (std::string_view rest = Utiliti::trimmed(text); !rest.empty();) {
        const size_t end = std::min(rest.find('\n'), rest.size());
        const std::string_view line = rest.substr(0, end);
        rest.remove_prefix(std::min(end + 1, rest.size()));
        // Up to three bytes are skipped, so blank lines do no harm, but four without a separator
        // spoil the record.
        if (line.size() <= kShortest) continue;
        const size_t separator = line.find(kSeparator);
        if (separator == line.npos) return std::nullopt;
        const std::string key(Utiliti::trimmed(line.substr(0, separator)));
        std::string_view value = line.substr(separator + kSeparator.size());
        // Text behind a second separator is dropped: "nama ==> Bali ==> old" gives "Bali".
        value = value.substr(0, value.find(kSeparator));
        // Keys are compared after trimming, so "v" and " v " are the same.
        if (record.contains(key)) return std::nullopt;
        record[key] = Utiliti::trimmed(value);
    }
    return record;
}

std::optional<ContentRecord> ContentFile::Read(const std::string& name) {
    const auto text = Text(name);
    auto record = text ? Parse(*text) : std::nullopt;
    if (text && !record)
        logLine(name, ": a line without \"==>\" or a key that comes twice; the record counts as missing");
    return record;
}

std::optional<std::string> ContentFile::ParsePackage(std::string_view text) {
    const auto parts = Utiliti::split(Utiliti::trimmed(text), kSeparator);
    if (parts.size() < 2) return std::nullopt;
    return std::string(Utiliti::trimmed(parts[1]));
}

std::optional<ContentRecord> ContentFile::FromBackend(const Value& value) {
    if (!value.isMap()) return std::nullopt;
    ContentRecord record;
    for (const auto& [key, member] : value.map()) record[key] = member.text();
    return record;
}

bool ContentFile::IsHere(std::string_view path) {
    const std::string name = StorageManager_Script::LocalName(path);
    const auto isFile = [&](const std::string& folder) {
        // With an error code a bad path answers false instead of throwing.
        std::error_code none;
        return std::filesystem::is_regular_file(pathIn(folder, name), none);
    };
    return !path.empty() && (isFile(Folders::shipped()) || isFile(Folders::files()));
}

Request<void> ContentFile::Download(const std::string& path) {
    return backend.download(path, pathIn(Folders::files(), StorageManager_Script::LocalName(path)));
}

int ContentFile::Version(const ContentRecord& record) {
    const auto found = record.find("v");
    return found == record.end() ? -1 : Utiliti::parseInt(found->second);
}
