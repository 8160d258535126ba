#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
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
/// It is a picture, and was not cut off before its end. Reads the whole file.
bool isWholeImage(const std::string& path);

/// The file's picture; empty when it is damaged, which the log says. With a size given, a photo is scaled to fill it
/// and cut at the edges where it has another shape; a drawing (SVG) is drawn at that size, as the file says it fits.
Bitmap readImage(const std::string& path, int width = 0, int height = 0);
/// The same for the text of a drawing.
Bitmap drawSvg(const std::string& svg, int width, int height);
/// Whether that worked.
bool writePng(const Bitmap& image, const std::string& path);

/// The picture in the bytes of a PNG or JPEG file; empty when they are none. One with a longer side is not even read: a
/// few bytes can claim to be thousands of pixels wide.
Bitmap imageFromBytes(std::string_view bytes, int longestSide = 16384);
/// The bytes of such a file; empty when there is nothing to write. Quality counts from 0 to 100.
std::string pngBytes(const Bitmap& image);
std::string jpegBytes(const Bitmap& image, int quality);
/// At another size: scaled to fill it, cut at the edges where it has another shape.
Bitmap resized(const Bitmap& image, int width, int height);
/// Smaller, with its shape kept, so that neither side is above `largest`. Smaller pictures stay as they are.
Bitmap shrunk(const Bitmap& image, int largest);
/// Turned a quarter to the right.
Bitmap turned(const Bitmap& image);
/// In the middle of a larger ground of one colour (0xAARRGGBB).
Bitmap bordered(const Bitmap& image, int width, int height, uint32_t ground);
