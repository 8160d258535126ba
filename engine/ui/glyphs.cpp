/*
 * Draws each glyph once with Cairo, copies it into the atlas and remembers where it lies. A lookup
 * goes to the remembered cells first and draws only what is new. When the atlas starts another
 * round, all cells are forgotten, as their places belong to the earlier one.
 */
#include "engine/ui/glyphs.hpp"

#include <cmath>

const Glyphs::Cell* Glyphs::cell(cairo_scaled_font_t* font, uint32_t fontNumber, uint32_t glyph, int step,
                                 int fineness) {
    if (round_ != atlas_.round()) {
        round_ = atlas_.round();
        cells_.clear();
    }
    // Fineness 1 to 3 and step 0 to 3 give 4 to 15, which fits the lowest four bits: fineness 2,
    // step 3 is 11. Font numbers must stay below 2^24 to fit above the glyph.
    const uint64_t key = uint64_t(fontNumber) << 40 | uint64_t(glyph) << 4 | uint64_t(fineness * kSteps + step);
    if (const auto known = cells_.find(key); known != cells_.end())
        return known->second.width > 0 ? &known->second : nullptr;
    Cell fresh;
    // A failure is not remembered, so the next call tries again; a blank is kept with width 0 and
    // not measured twice.
    if (!draw(fresh, font, glyph, step, fineness)) return nullptr;
    const Cell& kept = cells_[key] = fresh;
    return kept.width > 0 ? &kept : nullptr;
}

/// False when there is no room now.
bool Glyphs::draw(Cell& cell, cairo_scaled_font_t* font, uint32_t glyph, int step, int fineness) {
    const double shift = double(step) / kSteps;
    const cairo_glyph_t atOrigin{glyph, 0, 0};
    cairo_text_extents_t box;
    cairo_scaled_font_glyph_extents(font, &atOrigin, 1, &box);
    if (box.width <= 0 || box.height <= 0) return true;
    // Rounded outwards after the shift: bearing 0.6, width 5 and step 2 reach from 1.1 to 6.1, so
    // from pixel 1 to 7.
    const int left = int(std::floor(box.x_bearing + shift)), top = int(std::floor(box.y_bearing));
    const int right = int(std::ceil(box.x_bearing + box.width + shift));
    const int bottom = int(std::ceil(box.y_bearing + box.height));
    const int width = (right - left) * fineness, height = (bottom - top) * fineness;
    const auto place = atlas_.place(width, height);
    if (!place) return false;

    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_A8, width, height);
    cairo_t* pen = cairo_create(surface);
    cairo_scale(pen, fineness, fineness);
    cairo_set_scaled_font(pen, font);
    const cairo_glyph_t placed{glyph, shift - left, double(-top)};
    cairo_glyph_path(pen, &placed, 1);   // shown as a glyph, Cairo would move it to a whole pixel
    cairo_fill(pen);
    cairo_destroy(pen);
    cairo_surface_flush(surface);

    std::vector<uint32_t> pixels(size_t(width) * size_t(height));
    const unsigned char* row = cairo_image_surface_get_data(surface);
    // Cairo may pad its rows, hence the stride. Coverage goes into all four bytes: 0x80 becomes
    // 0x80808080.
    for (int y = 0; y < height; ++y, row += cairo_image_surface_get_stride(surface))
        for (int x = 0; x < width; ++x) pixels[size_t(y) * size_t(width) + size_t(x)] = row[x] * 0x01010101u;
    cairo_surface_destroy(surface);
    atlas_.write(*place, pixels.data());
    cell = {atlas_.inTexture(*place), float(left), float(top), float(right - left), float(bottom - top)};
    return true;
}
