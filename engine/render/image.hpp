#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

/// A picture in memory: one number a pixel, 0xAARRGGBB, colours multiplied by alpha, rows from the top. Everything here
/// works on any thread.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;

    Bitmap() = default;
    Bitmap(int w, int h) : width(w), height(h), pixels(size_t(w) * size_t(h)) {}
    explicit operator bool() const { return !pixels.empty(); }
};

/// How large the picture in a file is, by its first bytes. Nothing when it is no PNG, JPEG or SVG, or far too large.
struct ImageSize {
    int width = 0, height = 0;
};
std::optional<ImageSize> imageSize(const std::string& path);

/// The file's picture; empty when it is damaged, which the log says. With a size given, a photo is scaled to fill it and
/// cut at the edges where it has another shape; a drawing (SVG) is drawn at that size, as the file says it fits.
Bitmap readImage(const std::string& path, int width = 0, int height = 0);
/// The same for the text of a drawing.
Bitmap drawSvg(const std::string& svg, int width, int height);
/// Whether that worked.
bool writePng(const Bitmap& image, const std::string& path);
