#pragma once
#include "engine/base/bitmap.hpp"

/// Pictures taken of the scene while the game runs.
namespace capture {
/// What the window shows, 15 ms at its usual size: write files in a worker.
Bitmap window();
/// What a texture holds now, by its name.
Bitmap texture(const std::string& name);
}   // namespace capture
