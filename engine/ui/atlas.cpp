/*
 * Packs small pictures into one texture, on shelves that each hold pictures of similar height from
 * left to right. place() reserves a cell and write() fills it. A failed place() only marks the
 * atlas full; the next begin() empties the shelves and raises the round, which makes all cells
 * handed out before invalid.
 */
#include "engine/ui/atlas.hpp"

#include <Ogre.h>

#include <algorithm>

constexpr int kWidth = 2048, kLargestWidth = 8192;
constexpr const char* kName = "interface/atlas";
constexpr int kGap = 1;   // without it neighbours shine through where a picture is drawn between two pixels

Atlas::Atlas() { startAnew(kWidth); }
Atlas::~Atlas() { Ogre::TextureManager::getSingleton().remove(texture_); }

void Atlas::startAnew(int width) {
    if (width != width_) {
        // The old texture goes first, because the new one takes the same name.
        if (texture_) Ogre::TextureManager::getSingleton().remove(texture_);
        width_ = width;
        texture_ = Ogre::TextureManager::getSingleton().createManual(
            kName, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, Ogre::uint(width_), Ogre::uint(rows()), 0, Ogre::PF_A8R8G8B8);
    }
    shelves_.clear();
    bottom_ = 0;
    full_ = false;
    startedAt_ = picture_;
    ++round_;
    // Cannot fail on empty shelves. It is 3 by 3 so that a smoothed read at its middle meets only
    // white.
    white_ = *place(3, 3);
    const std::vector<uint32_t> white(9, 0xFFFFFFFF);
    write(white_, white.data());
}

void Atlas::begin() {
    ++picture_;
    if (!full_) return;
    // Full again at once: a single picture needs more than there is.
    const bool tooSmall = picture_ - startedAt_ < 3 && width_ < kLargestWidth;
    // Begun at picture 10 and full during 10 or 11, it doubles, from 2048 to 4096. Full later, or
    // at the largest width, it keeps its texture.
    startAnew(tooSmall ? width_ * 2 : width_);
}

std::optional<Atlas::Cell> Atlas::place(int width, int height) {
    // A height of 17 becomes 20 with its gap, and goes on shelves from 20 to 25 high; on a higher
    // one too much would be wasted.
    const int w = width + kGap, h = (height + kGap + 3) / 4 * 4;
    for (Shelf& shelf : shelves_) {
        if (shelf.height < h || shelf.height > h + h / 4 || shelf.used + w > width_) continue;
        const Cell cell{uint16_t(shelf.used), uint16_t(shelf.y), uint16_t(width), uint16_t(height)};
        shelf.used += w;
        return cell;
    }
    if (bottom_ + h > rows() || w > width_) {
        full_ = true;
        return {};
    }
    shelves_.push_back({bottom_, h, w});
    bottom_ += h;
    return Cell{0, uint16_t(shelves_.back().y), uint16_t(width), uint16_t(height)};
}

void Atlas::write(const Cell& cell, const uint32_t* pixels) {
    // The gap is written too: an earlier round has left its pictures there.
    const int w = cell.w + kGap, h = cell.h + kGap;
    // Starts as zeros, so the column and row of the gap become transparent.
    std::vector<uint32_t> padded(size_t(w) * size_t(h));
    for (int y = 0; y < cell.h; ++y)
        std::copy_n(pixels + ptrdiff_t(y) * cell.w, cell.w, padded.begin() + ptrdiff_t(y) * w);
    const Ogre::PixelBox from(Ogre::uint32(w), Ogre::uint32(h), 1, Ogre::PF_A8R8G8B8, padded.data());
    texture_->getBuffer()->blitFromMemory(
        from, Ogre::Box(cell.x, cell.y, Ogre::uint32(cell.x + w), Ogre::uint32(cell.y + h)));
}

Rect Atlas::inTexture(const Cell& cell) const {
    const float across = 1.0f / float(width_), down = 1.0f / float(rows());
    return {float(cell.x) * across, float(cell.y) * down, float(cell.w) * across, float(cell.h) * down};
}
