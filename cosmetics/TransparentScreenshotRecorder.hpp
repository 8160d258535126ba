#pragma once
#include <string_view>

#include "engine/core.hpp"
#include "engine/ui/paint.hpp"

/// Makes a picture with a clear ground out of a text and a logo.
class TransparentScreenshotRecorder : public Component {
public:
    enum class Type { GoalText, Choreography, Podium };
    /// The picture comes in a later frame. `warna`: a colour of the palette, -1 for none.
    void CaptureImage(std::string_view /*filename*/, std::string_view /*tulisan*/, const PicturePtr& /*image*/,
                      int /*warna*/, Type /*type*/, int /*width_px*/, int /*height_px*/) {}
    PicturePtr textureLatest;   ///< none before the first capture
};
