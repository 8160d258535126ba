#pragma once
#include <OgreTexture.h>

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

typedef struct _cairo cairo_t;

/// Pictures of the 3D side. Most are drawn by our own code when they are first needed.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint32_t> bgra;   ///< premultiplied only where `cairo` drew it and did not say otherwise
    Pixels() = default;
    Pixels(int w, int h) : width(w), height(h), bgra(size_t(w) * size_t(h)) {}
};

namespace textures {

/// Drawn with Cairo; colours come back not multiplied by alpha.
Pixels drawn(int width, int height, const std::function<void(cairo_t*)>& draw);

/// Who draws the textures whose names begin with this word: "board 3" is drawn by the painter of "board".
using Painter = std::function<Pixels(const std::string& name)>;
struct Painting {
    Painting(std::string word, Painter painter);
};

/// The texture of that name: a painted one, else a PNG or JPEG file (its path, or one in the folder of the game's
/// pictures). A file that is missing gives plain white, and the log says so.
Ogre::TexturePtr get(const std::string& name);
/// Gives the texture of that name new pixels; made when there is none.
Ogre::TexturePtr put(const std::string& name, const Pixels& pixels);
/// Where pictures without a full path lie.
void folder(std::string path);

}   // namespace textures
