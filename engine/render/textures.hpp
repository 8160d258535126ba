#pragma once
#include <OgreTexture.h>

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

typedef struct _cairo cairo_t;

struct Bitmap;

/// What textures of the 3D side are made of: as a Bitmap (engine/base/bitmap.hpp), but colours are not multiplied by
/// alpha.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint32_t> bgra;
    Pixels() = default;
    Pixels(int w, int h) : width(w), height(h), bgra(size_t(w) * size_t(h)) {}
};

namespace textures {

Pixels plain(const Bitmap& image);
Pixels drawn(int width, int height, const std::function<void(cairo_t*)>& draw);

/// Who draws the textures whose names begin with this word: "board 3" is drawn by the painter of "board".
using Painter = std::function<Pixels(const std::string& name)>;
struct Painting {
    Painting(std::string word, Painter painter);
};

/// The texture of that name: a painted one, else a picture file: its path, or one among the game's drawings and
/// pictures. A file that is missing gives plain white, and the log says so.
Ogre::TexturePtr get(const std::string& name);
/// What the painter of that name paints, for pictures that are made of others.
Pixels painted(const std::string& name);
/// The file has changed: all who wear the texture see it.
void readAgain(const std::string& name);
/// Picture files that nothing wears any more are forgotten: badges and choreographies of earlier opponents.
void releaseUnused();
enum class Colours { Fine, Coarse };   ///< coarse ones take half the memory
/// Gives the texture of that name new pixels; made when there is none, in such colours.
Ogre::TexturePtr put(const std::string& name, const Pixels& pixels, Colours colours = Colours::Fine);
/// New pixels for a part of it. Place and size are multiples of 32: smaller copies than a 32nd keep what they show.
void putPart(const std::string& name, int x, int y, const Pixels& pixels);

}   // namespace textures
