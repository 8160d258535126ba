#pragma once
#include <functional>

#include "engine/base/bitmap.hpp"

/// The computer's camera.
struct Webcam {
    static bool exists();
    /// Takes a photo; empty when the camera gives none within some seconds, which the log explains. For workers.
    static Bitmap photo();
    /// Another camera in its place: for tests and tools.
    static void replace(std::function<Bitmap()> photo);
};
