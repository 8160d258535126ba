#pragma once
#include <functional>

#include "engine/base/bitmap.hpp"
#include "engine/core.hpp"

/// What a phone's gallery does for the samples, with this computer's folders. Nothing here needs a permission.
class DeviceGallery : public Component {
public:
    static inline Instance<DeviceGallery> instance;
    static constexpr const char* kPermission = "Granted";
    using Picked = std::function<void(const std::string& path)>;   ///< empty: cancelled

    void PickImage(Picked picked);
    void PickImage(std::string_view title, Picked picked);
    void PickVideo(std::string title, Picked picked);   ///< of the player's videos and the game's own
    /// Into a folder among the saved games. `pattern` gets the first free number from 1 in place of {0}.
    static bool Save(const Bitmap& picture, std::string_view album, std::string_view pattern);
    /// Folders of pictures: the player's, then the game's.
    static std::vector<std::string> PictureFolders();
    static Bitmap CaptureScreen();   ///< empty without a window

    void onUpdate() override;

private:
    std::string videoTitle;
    std::vector<std::string> videos;
    Picked videoPicked;
};
