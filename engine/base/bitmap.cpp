/*
 * Reads PNG, JPEG and SVG into premultiplied pixels, writes such pixels as PNG or JPEG, and
 * scales, turns and frames them. A photo file is measured from its head before it is unpacked;
 * then it is set upright, cut to shape and converted by imageOf(). The way out goes through
 * photoOf(), which divides alpha out again or lays the picture on white. Where a library fails to
 * read, draw or write, the reason is logged and the caller gets an empty result or false. The one
 * thing threads share is the lock for large photos.
 */
#include "engine/base/bitmap.hpp"

#include <cairo.h>
#include <gdk-pixbuf/gdk-pixbuf.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <memory>
#include <mutex>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"

namespace {

// A few bytes can claim a picture that fills the memory.
constexpr int kLargestSide = 16384;
// At four bytes a pixel this is 256 MB. The limit on the sides alone would let 16384 x 16384
// through, which is four times as many pixels.
constexpr int64_t kMostPixels = 64'000'000;
constexpr int64_t kManyPixels = 8'000'000;   // such pictures are unpacked one at a time
// Held by readImage() while it unpacks, scales and converts a large photo, so that several threads
// do not need that much memory at once.
std::mutex unpackingLargeOne;

constexpr std::string_view kPngHead = "\x89PNG", kJpegHead = "\xFF\xD8\xFF";

/// By its first bytes. The library would take anything else, too: a drawing that never ends, under a photo's name.
bool isPhoto(std::string_view bytes) { return bytes.starts_with(kPngHead) || bytes.starts_with(kJpegHead); }
// Up to 512 bytes, fewer when the file is shorter, and nothing when it is missing or no regular
// file. That is asked before opening, since opening a pipe could wait for ever.
std::string headOf(const std::string& path) {
    std::error_code problem;
    if (!std::filesystem::is_regular_file(path, problem)) return {};
    std::string head(512, '\0');
    head.resize(size_t(std::ifstream(path).read(head.data(), std::ssize(head)).gcount()));
    return head;
}
// The product is worked out in 64 bits, as two sides of 65536 would overflow an int. Zero and
// negative sides are refused, so a size of {} means a failed measurement.
bool fitsInMemory(int width, int height) {
    return width > 0 && height > 0 && std::max(width, height) <= kLargestSide && int64_t(width) * height <= kMostPixels;
}

// One deleter for all handles, chosen by pointer type: the GObject ones drop a reference, cairo
// has its own calls.
struct Free {
    void operator()(GdkPixbuf* p) const { g_object_unref(p); }
    void operator()(GdkPixbufLoader* p) const { g_object_unref(p); }
    void operator()(RsvgHandle* p) const { g_object_unref(p); }
    void operator()(cairo_t* p) const { cairo_destroy(p); }
    void operator()(cairo_surface_t* p) const { cairo_surface_destroy(p); }
};
using Photo = std::unique_ptr<GdkPixbuf, Free>;
using Drawing = std::unique_ptr<RsvgHandle, Free>;
using Surface = std::unique_ptr<cairo_surface_t, Free>;
using Pen = std::unique_ptr<cairo_t, Free>;

// Takes over the error and frees it; the caller's pointer must not be used afterwards. Null is
// allowed, for refusals that come from our own checks and not from a library.
std::string take(GError* problem) {
    std::string message = problem ? problem->message : "no reason given";
    g_clear_error(&problem);
    return message;
}

// Goes by the name, in lower case. A drawing named .SVG is treated as a photo and refused by its
// first bytes.
bool isSvg(const std::string& path) { return path.ends_with(".svg"); }

// The surface borrows the pixels and copies nothing: the bitmap must outlive it and its vector
// must not grow meanwhile. ARGB32 is cairo's premultiplied 32-bit format, the same layout as
// Bitmap has.
Surface surfaceOf(Bitmap& image) {
    return Surface(cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(image.pixels.data()), CAIRO_FORMAT_ARGB32, image.width, image.height,
        image.width * 4));
}

// Width and height in pixels come first, then the size of the view box, then 100 x 100 for a
// drawing that states neither. Fractions are cut off.
ImageSize sizeOf(RsvgHandle* drawing) {
    double width = 0, height = 0;
    if (rsvg_handle_get_intrinsic_size_in_pixels(drawing, &width, &height)) return {int(width), int(height)};
    gboolean has = false;
    RsvgRectangle box{};
    rsvg_handle_get_intrinsic_dimensions(drawing, nullptr, nullptr, nullptr, nullptr, &has, &box);
    return has ? ImageSize{int(box.width), int(box.height)} : ImageSize{100, 100};
}

/// Its opening tag tells it. Hundreds of drawings are measured at the start, and few of them drawn.
std::optional<ImageSize> sizeOfDrawing(const std::string& path, const std::string& head) {
    // The opening tag, cut before its first '>' and closed at once, is a complete drawing without
    // content, and cheap to parse. Where the head starts with something else, such as an XML
    // declaration, or the tag is longer than the head, the whole file is read below.
    const auto end = head.find('>');
    const std::string empty = head.starts_with("<svg") && end != head.npos ? head.substr(0, end) + "/>" : "";
    Drawing drawing(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(empty.c_str()), empty.size(), nullptr));
    if (!drawing) drawing.reset(rsvg_handle_new_from_file(path.c_str(), nullptr));
    return drawing ? std::optional(sizeOf(drawing.get())) : std::nullopt;
}

/// From its first chunk: the library would unpack the picture for it.
ImageSize sizeOfPng(std::string_view head) {
    // A PNG starts with 8 bytes of signature and 4 of chunk length; then come the chunk's name,
    // width and height, four bytes each, so 24 bytes are needed.
    constexpr size_t kChunkName = 12, kWidth = 16, kHeight = 20;
    if (head.size() < kHeight + 4 || head.substr(kChunkName, 4) != "IHDR") return {};
    const auto number = [head](size_t at) {
        uint32_t value = 0;
        // The highest byte comes first: 0, 0, 4, 0 gives 1024. Without the cast a byte above 127
        // could be negative and spoil the bits above it. A number too large for int turns negative
        // and is refused by fitsInMemory().
        for (const char byte : head.substr(at, 4)) value = value << 8 | uint8_t(byte);
        return int(value);
    };
    return {number(kWidth), number(kHeight)};
}

// Unless both sides are given, the drawing's own size is used. The new bitmap is all zero, which
// is transparent, so what the drawing leaves out stays see-through.
Bitmap draw(RsvgHandle* drawing, int width, int height) {
    if (width <= 0 || height <= 0) {
        const ImageSize own = sizeOf(drawing);
        width = own.width, height = own.height;
    }
    Bitmap image(width, height);
    const Surface surface = surfaceOf(image);
    const Pen pen(cairo_create(surface.get()));
    const RsvgRectangle place{0, 0, double(width), double(height)};
    GError* problem = nullptr;
    if (!rsvg_handle_render_document(drawing, pen.get(), &place, &problem)) {
        logLine("a drawing cannot be drawn: ", take(problem));
        return {};
    }
    // Cairo may hold drawing back; it has to be in the pixels before the bitmap is handed out.
    cairo_surface_flush(surface.get());
    return image;
}

// Adding 127 rounds to the nearest: 200 at alpha 128 gives (25600 + 127) / 255 = 100.
uint32_t premultiplied(const guchar* p, bool hasAlpha) {
    const uint32_t a = hasAlpha ? p[3] : 255;
    const auto part = [a](uint32_t c) { return (c * a + 127) / 255; };
    return a << 24 | part(p[0]) << 16 | part(p[1]) << 8 | part(p[2]);
}

Bitmap imageOf(const GdkPixbuf* photo) {
    Bitmap image(gdk_pixbuf_get_width(photo), gdk_pixbuf_get_height(photo));
    const bool hasAlpha = gdk_pixbuf_get_has_alpha(photo);
    const int step = gdk_pixbuf_get_n_channels(photo);
    for (int y = 0; y < image.height; ++y) {
        // Rows are found by the rowstride, not by width times channels, as the library may pad
        // them.
        const guchar* from = gdk_pixbuf_read_pixels(photo) + ptrdiff_t(y) * gdk_pixbuf_get_rowstride(photo);
        uint32_t* to = image.pixels.data() + size_t(y) * size_t(image.width);
        for (int x = 0; x < image.width; ++x, from += step) to[x] = premultiplied(from, hasAlpha);
    }
    return image;
}

// The reverse of imageOf(), for libraries that want colours not multiplied by alpha. Rounding
// costs a little: 200 at alpha 128 is stored as 100 and comes back as (25500 + 64) / 128 = 199.
// Without alpha the picture is laid on white, so half-transparent black, 0 at alpha 128, becomes
// 127.
Photo photoOf(const Bitmap& image, bool hasAlpha) {
    Photo photo(gdk_pixbuf_new(GDK_COLORSPACE_RGB, hasAlpha, 8, image.width, image.height));
    if (!photo) return photo;
    for (int y = 0; y < image.height; ++y) {
        const uint32_t* from = image.pixels.data() + size_t(y) * size_t(image.width);
        guchar* to = gdk_pixbuf_get_pixels(photo.get()) + ptrdiff_t(y) * gdk_pixbuf_get_rowstride(photo.get());
        for (int x = 0; x < image.width; ++x) {
            const uint32_t a = from[x] >> 24;
            for (const int shift : {16, 8, 0}) {
                const uint32_t part = from[x] >> shift & 255;
                if (!hasAlpha) *to++ = guchar(std::min(255u, part + 255 - a));   // white shows through
                else *to++ = guchar(a ? std::min(255u, (part * 255 + a / 2) / a) : part);
            }
            if (hasAlpha) *to++ = guchar(a);
        }
    }
    return photo;
}

// Takes a null photo too, so callers can pass on the result of photoOf() unchecked. The library's
// buffer is copied and then freed with its own g_free().
std::string bytesOf(const GdkPixbuf* photo, const char* kind, const char* option, const std::string& value) {
    gchar* bytes = nullptr;
    gsize size = 0;
    GError* problem = nullptr;
    if (!photo || !gdk_pixbuf_save_to_buffer(
                      const_cast<GdkPixbuf*>(photo), &bytes, &size, kind, &problem, option, value.c_str(), nullptr)) {
        logLine("a picture cannot be written: ", take(problem));
        return {};
    }
    std::string out(bytes, size);
    g_free(bytes);
    return out;
}

/// The middle part of the photo that has the wanted shape, at the wanted size.
Photo filling(const GdkPixbuf* photo, int width, int height) {
    const double w = gdk_pixbuf_get_width(photo), h = gdk_pixbuf_get_height(photo);
    // The larger ratio covers both sides, and the negative offsets centre what sticks out. 400 x
    // 300 into 100 x 100 scales by 1/3 to 133 x 100, so about 17 are cut off left and right.
    const double scale = std::max(width / w, height / h);
    Photo cut(gdk_pixbuf_new(GDK_COLORSPACE_RGB, gdk_pixbuf_get_has_alpha(photo), 8, width, height));
    if (cut)
        gdk_pixbuf_scale(photo, cut.get(), 0, 0, width, height, (width - w * scale) / 2, (height - h * scale) / 2,
                         scale, scale, GDK_INTERP_BILINEAR);   // means over all pixels when it makes smaller
    return cut;
}

}   // namespace

std::optional<ImageSize> imageSize(const std::string& path) {
    const std::string head = headOf(path);
    if (isSvg(path)) return sizeOfDrawing(path, head);
    ImageSize size;
    if (head.starts_with(kPngHead)) size = sizeOfPng(head);
    else if (!isPhoto(head) || !gdk_pixbuf_get_file_info(path.c_str(), &size.width, &size.height)) return {};
    return fitsInMemory(size.width, size.height) ? std::optional(size) : std::nullopt;
}

// Looks for end marks and unpacks nothing. For a JPEG, adding 1 turns "not found" into 0: with
// neither mark it is 0 > 0, not whole, and an end mark inside an embedded preview does not count
// when a later scan follows. A drawing needs no more than a size.
bool isWholeImage(const std::string& path) {
    if (!imageSize(path)) return false;
    const std::string bytes = readFile(path).value_or("");
    if (bytes.starts_with(kPngHead)) return bytes.rfind("IEND") != bytes.npos;
    return !bytes.starts_with(kJpegHead) ||
           bytes.rfind("\xFF\xD9") + 1 > bytes.rfind("\xFF\xDA") + 1;   // an end behind the last scan
}

Bitmap readImage(const std::string& path, int width, int height) {
    GError* problem = nullptr;
    if (isSvg(path)) {
        const Drawing drawing(rsvg_handle_new_from_file(path.c_str(), &problem));
        if (drawing) return draw(drawing.get(), width, height);
    } else if (const auto size = imageSize(path)) {
        // Locked only for large photos, and kept to the end of this branch, so that conversion to
        // a bitmap is covered as well.
        std::unique_lock alone(unpackingLargeOne, std::defer_lock);
        if (int64_t(size->width) * size->height > kManyPixels) alone.lock();
        Photo photo(gdk_pixbuf_new_from_file(path.c_str(), &problem));
        // Has to come before the cutting: a quarter turn swaps width and height, and with them the
        // shape to be cut.
        if (photo) photo.reset(gdk_pixbuf_apply_embedded_orientation(photo.get()));   // cameras store turned pictures
        if (photo && width > 0 && height > 0) photo = filling(photo.get(), width, height);
        if (photo) return imageOf(photo.get());
    }
    logLine(path, ": no picture that can be shown: ", take(problem));
    return {};
}

Bitmap drawSvg(const std::string& svg, int width, int height) {
    GError* problem = nullptr;
    const Drawing drawing(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &problem));
    if (drawing) return draw(drawing.get(), width, height);
    logLine("a drawing cannot be read: ", take(problem));
    return {};
}

bool writePng(const Bitmap& image, const std::string& path) {
    const Photo photo = image ? photoOf(image, true) : nullptr;
    GError* problem = nullptr;   // the quickest compression: half the time, files a sixth larger
    if (photo && gdk_pixbuf_save(photo.get(), path.c_str(), "png", &problem, "compression", "1", nullptr)) return true;
    logLine(path, ": the picture is not written: ", take(problem));
    return false;
}

// Feeds the bytes to a loader that reports the size before it unpacks. Asking for a size of 0 x 0
// at that moment makes it give up.
Bitmap imageFromBytes(std::string_view bytes, int longestSide) {
    if (!isPhoto(bytes)) return logLine("no picture that can be shown: neither PNG nor JPEG"), Bitmap();
    const std::unique_ptr<GdkPixbufLoader, Free> loader(gdk_pixbuf_loader_new());
    // The plus makes a plain function pointer of the lambda, which the C signal needs. The last
    // parameter is the address given at connecting; `longestSide` lives until the function ends,
    // as long as the loader is used.
    const auto refuseHuge = +[](GdkPixbufLoader* l, int width, int height, const int* longest) {
        if (!fitsInMemory(width, height) || std::max(width, height) > *longest) gdk_pixbuf_loader_set_size(l, 0, 0);
    };
    g_signal_connect(loader.get(), "size-prepared", G_CALLBACK(refuseHuge), &longestSide);
    GError* problem = nullptr;
    bool read =
        gdk_pixbuf_loader_write(loader.get(), reinterpret_cast<const guchar*>(bytes.data()), bytes.size(), &problem);
    // A loader has to be closed even after a failed write, hence the call stands before `&& read`.
    // After such a failure it gets no place for an error, because the first one is still in
    // `problem`.
    read = gdk_pixbuf_loader_close(loader.get(), read ? &problem : nullptr) && read;
    // This belongs to the loader, so it is not put into a Photo. The upright one below is a
    // reference of our own.
    const GdkPixbuf* photo = read ? gdk_pixbuf_loader_get_pixbuf(loader.get()) : nullptr;
    if (!photo) {
        logLine("no picture that can be shown: ", take(problem));
        return {};
    }
    const Photo upright(gdk_pixbuf_apply_embedded_orientation(const_cast<GdkPixbuf*>(photo)));
    return imageOf(upright.get());
}

std::string pngBytes(const Bitmap& image) {
    if (!image) return {};
    return bytesOf(photoOf(image, true).get(), "png", "compression", "6");
}

std::string jpegBytes(const Bitmap& image, int quality) {
    if (!image) return {};
    return bytesOf(photoOf(image, false).get(), "jpeg", "quality", text(quality));
}

Bitmap resized(const Bitmap& image, int width, int height) {
    const Photo photo = image ? photoOf(image, true) : nullptr;
    const Photo other = photo ? filling(photo.get(), width, height) : nullptr;
    return other ? imageOf(other.get()) : Bitmap();
}

Bitmap shrunk(const Bitmap& image, int largest) {
    const int longer = std::max(image.width, image.height);
    if (longer <= largest) return image;
    // A very thin picture keeps at least one pixel: 3000 x 2 with a largest side of 100 would
    // round to a height of 0.
    const auto side = [&](int own) { return std::max(1, int(std::lround(double(own) * largest / longer))); };
    return resized(image, side(image.width), side(image.height));
}

// Columns become rows, read from the bottom up. The top left pixel of a picture 3 high lands at x
// = 2, y = 0, the top right.
Bitmap turned(const Bitmap& image) {
    Bitmap out(image.height, image.width);
    for (int y = 0; y < out.height; ++y)
        for (int x = 0; x < out.width; ++x)
            out.pixels[size_t(y) * size_t(out.width) + size_t(x)] =
                image.pixels[size_t(image.height - 1 - x) * size_t(image.width) + size_t(y)];
    return out;
}

// The ground is never smaller than the picture, so the copy stays inside. An odd rest goes right
// and below: 2 in 5 leaves 1 left and 2 right. Pixels are copied, not blended, so transparent ones
// replace the ground.
Bitmap bordered(const Bitmap& image, int width, int height, uint32_t ground) {
    Bitmap out(std::max(width, image.width), std::max(height, image.height));
    std::ranges::fill(out.pixels, ground);
    const ptrdiff_t left = (out.width - image.width) / 2, top = (out.height - image.height) / 2;
    for (ptrdiff_t y = 0; y < image.height; ++y)
        std::copy_n(
            image.pixels.begin() + y * image.width, image.width, out.pixels.begin() + (top + y) * out.width + left);
    return out;
}
