#pragma once
#include <cairo.h>

#include <unordered_map>
#include <vector>

#include "engine/ui/atlas.hpp"

/// The letters in the atlas, white, each at up to four places between two pixels: so words keep their rhythm.
class Glyphs {
public:
    static constexpr int kSteps = 4;
    struct Cell {
        Rect inTexture;
        float left = 0, top = 0, width = 0, height = 0;   ///< pixels, from the point where the glyph stands
    };

    explicit Glyphs(Atlas& atlas) : atlas_(atlas) {}
    /// Nothing for blanks, and for one picture when the atlas is full. `fineness`, 1 to 3: so many pixels for one.
    const Cell* cell(cairo_scaled_font_t* font, uint32_t fontNumber, uint32_t glyph, int step, int fineness);

private:
    bool draw(Cell& cell, cairo_scaled_font_t* font, uint32_t glyph, int step, int fineness);
    Atlas& atlas_;
    std::unordered_map<uint64_t, Cell> cells_;
    unsigned round_ = 0;
};
