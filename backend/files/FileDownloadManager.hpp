#pragma once
#include <string>
#include <string_view>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

/// Pictures known by a web address. The local copy has the name that stands behind the address's last "/".
class FileDownloadManager {
public:
    static FileDownloadManager& getInstance();

    /// The local copy, or none. Downloads nothing.
    PicturePtr getImageLocal(std::string_view imageUrl) const;
    /// Fetches the picture; `runner` is the component whose routine it becomes.
    static Routine getImageServer2(Component& runner, std::string imageUrl);
    void DownloadFileCompleted(std::string_view problem) const;   ///< for whoever downloads in another way

    /// The name of the local copy; empty when the address has none that may be written: a download must never replace a
    /// file of the game or a picture of the player's own.
    static std::string NameForDownload(std::string_view imageUrl);
};
