#pragma once
#include <deque>
#include <string>
#include <string_view>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

class BubbleCollection_Script;

/// Makes pictures with a clear ground out of texts and logos, one after the other, and keeps them as PNG files.
class TransparentScreenshotRecorder : public Component {
public:
    static inline Instance<TransparentScreenshotRecorder> instance;
    enum class ScreenshotType { GOL_TEXTURE, KOREO_TEXTURE, PODIUM_TEXTURE, BANNER_TEXTURE };
    using enum ScreenshotType;

    /// The file is written in a later frame. `warna`: a colour of the palette, for a choreography only. A banner's
    /// lower line follows a line break.
    void CaptureImage(std::string_view filename, std::string_view tulisan, const PicturePtr& image, int warna,
                      ScreenshotType type, int width_px, int height_px);

    bool done = true;           ///< no capture is under way or waits
    std::string wordsLatest;    ///< of the last one that was asked for
    PicturePtr paintedLatest;   ///< while its file is being written
    PicturePtr textureLatest;   ///< none until the last capture's file has been written
    ScreenshotType typeLatest = GOL_TEXTURE;
    Ref<BubbleCollection_Script> bubbleCollection;   ///< gets every picture, when it is set

private:
    struct Order {
        std::string filename, words;
        PicturePtr image;
        int colour = -1;
        ScreenshotType type = GOL_TEXTURE;
        int widthCapture = 0, heightCapture = 0;   // px
    };
    Routine CaptureAll();
    static void Paint(const Order& order);
    void Deliver(const Order& order, const std::string& path);
    std::deque<Order> waiting;
    Run capturing;
};
