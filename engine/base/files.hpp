#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Nothing when the file is not there, cannot be read or is larger than any of the game's.
[[nodiscard]] std::optional<std::string> readFile(const std::string& path);
/// For files that have to be there: throws.
std::string requireFile(const std::string& path);

/// The file holds its old content or all of the new one, whenever the power fails. Says in the log why it returns
/// false. A link stays one: the file that it leads to is written. `rights` as the system counts them: 0600 for what
/// only the player may read.
[[nodiscard]] bool writeFile(const std::string& path, std::string_view content, unsigned rights = 0666);

/// Where a link leads; any other path as it is.
std::string followed(const std::string& path);

/// Whether a name from outside stands for a file within a folder: it has no "/" and is not "..".
bool isFileName(std::string_view name);
/// The file of that name in the folder; empty for names that lead out of it. An empty path is never read or written.
std::string pathIn(const std::string& folder, std::string_view name);

/// What a file dialog shows: folders first, each kind by name, hidden ones left out.
struct FolderEntry {
    std::string name;
    bool folder = false;
    uint64_t size = 0;   ///< bytes
};
/// `endings` chooses files: {".png", ".jpg"}; none: all. Nothing when the folder cannot be read.
std::optional<std::vector<FolderEntry>> listFolder(const std::string& path,
                                                   const std::vector<std::string>& endings = {});
