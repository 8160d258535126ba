#pragma once
#include <string_view>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

/// Makes a picture with a clear ground out of a text and a logo.
class TransparentScreenshotRecorder : public Component {
public:
    static inline Instance<TransparentScreenshotRecorder> instance;
    enum class Type { GoalText, Choreography, Podium };
    /// The file is written in a later frame. `warna`: a colour of the palette, -1 for none. So far only for the podium.
    void CaptureImage(std::string_view filename, std::string_view tulisan, const PicturePtr& image, int warna,
                      Type type, int width_px, int height_px);
    bool done = true;           ///< no capture is under way
    PicturePtr textureLatest;   ///< none until the last capture's file has been written

private:
    Routine Save(PicturePtr picture, std::string filename);
    Run capturing;
};
