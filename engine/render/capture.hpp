#pragma once
#include "engine/base/bitmap.hpp"

class Lens;
class Object;

/// Pictures taken of the scene while the game runs.
namespace capture {
/// What the window shows, 15 ms at its usual size: write files in a worker.
Bitmap window();
/// Only what is below `stage`, as the lens sees it, on a clear ground.
Bitmap stage(Object& stage, const Lens& lens, int width, int height);
/// What a texture holds now, by its name.
Bitmap texture(const std::string& name);
}   // namespace capture
