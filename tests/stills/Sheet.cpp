/*
 * Renders one view of the world, cuts the middle out of the window and pastes such cut-outs into a
 * larger bitmap that ends up in a PNG file. A border is drawn into the picture itself, so it has
 * to come before the picture is put on the sheet, which copies the pixels.
 */
#include "tests/stills/Sheet.hpp"

#include <algorithm>
#include <cmath>

#include "engine/core.hpp"
#include "engine/render/capture.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/renderer.hpp"
#include "scenery/stadium/quality.hpp"

Bitmap Sheet::Picture(int wide, int high, Vec3 middle, Vec3 from, float shown_m) {
    Object& eye = world.create("eye");
    // The lens fills the whole window, but only `high` of its rows are kept: with 800 rows and a
    // picture of 200, showing 2 m takes 8 m over the window.
    const float window_m = shown_m * Renderer::size().y / float(high);
    eye.add<Lens>().cut(middle + from, lookAlong(-from), 2 * std::atan(window_m / 2 / length(from)) / kDegree);
    Quality::level(0);   // the game lowers it when pictures take long
    Renderer::draw(1);
    destroy(eye);
    const Bitmap window = capture::window();
    Bitmap picture(wide, high);
    // The picture must fit into the window, or these become negative.
    const int left = (window.width - wide) / 2, top = (window.height - high) / 2;
    for (int y = 0; y < high; ++y)
        std::copy_n(&window.pixels[size_t((top + y) * window.width + left)], wide, &picture.pixels[size_t(y * wide)]);
    return picture;
}

void Sheet::Border(Bitmap& picture) {
    constexpr int kThick = 3;
    constexpr uint32_t kYellow = 0xFFFFE000;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            if (std::min({x, y, picture.width - 1 - x, picture.height - 1 - y}) < kThick)
                picture.pixels[size_t(y * picture.width + x)] = kYellow;
}

void Sheet::Put(const Bitmap& picture, int left, int top) {
    for (int y = 0; y < picture.height; ++y)
        std::copy_n(&picture.pixels[size_t(y * picture.width)], picture.width,
                    &all_.pixels[size_t((top + y) * all_.width + left)]);
}

void Sheet::Write(const std::string& file) const { check(writePng(all_, file), file, " cannot be written"); }
