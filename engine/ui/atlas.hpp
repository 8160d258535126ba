#pragma once
#include <OgrePrerequisites.h>
#include <OgreSharedPtr.h>

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/ui/paint.hpp"

/// One texture for all that is small: glyphs, icons, pattern tiles. When it is full it starts anew with the next
/// picture, and everything that is still shown is drawn into it again.
class Atlas {
public:
    struct Cell {
        uint16_t x, y, w, h;
    };
    Atlas();
    ~Atlas();

    /// Before each picture.
    void begin();
    /// Nothing when it is full: what asked for it shows one picture later.
    std::optional<Cell> place(int width, int height);
    void write(const Cell& cell, const uint32_t* pixels);
    Rect inTexture(const Cell& cell) const;

    const Ogre::TexturePtr& texture() const { return texture_; }
    Vec2 whiteDot() const { return inTexture(white_).centre(); }
    bool full() const { return full_; }
    /// Cells of an earlier round are gone.
    unsigned round() const { return round_; }

private:
    struct Shelf {
        int y, height, used;
    };
    void startAnew(int width);
    int rows() const { return width_ / 2; }

    Ogre::TexturePtr texture_;
    std::vector<Shelf> shelves_;
    Cell white_{};
    int width_ = 0, bottom_ = 0;
    unsigned round_ = 0, picture_ = 0, startedAt_ = 0;
    bool full_ = false;
};
