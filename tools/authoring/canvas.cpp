/*
 * Draws SVG texts and parts of other pictures into cairo image surfaces and writes them as PNG or
 * JPEG. Each drawing call makes its own short-lived context, so clips, scales and sources do not
 * carry over to the next. The spreading methods bypass cairo and write pixels through row(), which
 * is why they flush before and mark the surface dirty after. Failures reported by the libraries
 * end in check() with their message.
 */
#include "tools/authoring/canvas.hpp"

#include <gdk-pixbuf/gdk-pixbuf.h>
#include <librsvg/rsvg.h>

#include <algorithm>

#include "engine/base/log.hpp"

namespace authoring {

namespace {
struct Context {
    explicit Context(cairo_surface_t* s) : cairo(cairo_create(s)) {}
    ~Context() { cairo_destroy(cairo); }
    cairo_t* cairo;
};

// Gives up its one reference at the end of the scope, also when check() throws. A copy would give
// it up twice, so pass the raw pointer on instead.
template <class T>
struct Held {   // an object of the glib libraries
    explicit Held(T* object) : object(object) {}
    ~Held() {
        if (object) g_object_unref(object);
    }
    T* object;
};

// Frees the error, so call it once for each; the message is copied out first.
std::string Take(GError* error) {
    std::string message = error ? error->message : "unknown error";
    if (error) g_error_free(error);
    return message;
}

/// Without alpha: these pictures cover their whole ground.
GdkPixbuf* ToPixbuf(const Canvas& bitmap) {
    // The caller owns the result and has to release it, as save() does through Held.
    GdkPixbuf* pixels = gdk_pixbuf_new(GDK_COLORSPACE_RGB, false, 8, bitmap.width(), bitmap.height());
    check(pixels, "no memory for a picture");
    cairo_surface_flush(bitmap.surface());
    for (int y = 0; y < bitmap.height(); ++y) {
        const auto* from = cairo_image_surface_get_data(bitmap.surface()) +
                           size_t(y) * size_t(cairo_image_surface_get_stride(bitmap.surface()));
        guchar* to = gdk_pixbuf_get_pixels(pixels) + size_t(y) * size_t(gdk_pixbuf_get_rowstride(pixels));
        // Cairo keeps a pixel as one native 32-bit number, so on a little-endian machine its bytes
        // are blue, green, red, alpha: 0xFF102030 lies as 30 20 10 FF and becomes 10 20 30. Rows
        // are found by stride, since either library may pad them.
        for (int x = 0; x < bitmap.width(); ++x, from += 4, to += 3) to[0] = from[2], to[1] = from[1], to[2] = from[0];
    }
    return pixels;
}
}   // namespace

// Cairo reports a missing file or an impossible size through the surface's status, not by a null
// pointer. The member already owns the surface, so it is freed when the check throws.
Canvas::Canvas(cairo_surface_t* surface) : surface_(surface) {
    check(cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS,
          "no picture: ", cairo_status_to_string(cairo_surface_status(surface)));
}

Canvas::Canvas(int width, int height) : Canvas(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)) {}

Canvas Canvas::read(const std::filesystem::path& png) {
    return Canvas(cairo_image_surface_create_from_png(png.c_str()));
}

void Canvas::draw(std::string_view svg, double x, double y, double width, double height) {
    GError* error = nullptr;
    Held handle(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
    check(handle.object, "not drawn: ", handle.object ? "" : Take(error));
    Context to(surface());
    const RsvgRectangle place{x, y, width, height};
    const bool drawn = rsvg_handle_render_document(handle.object, to.cairo, &place, &error);
    check(drawn, "not drawn: ", drawn ? "" : Take(error));
}

void Canvas::paste(const Canvas& other, const Area& from, const Area& to) {
    Context c(surface());
    // The clip is set in target pixels before the axes change; without it the rest of the other
    // picture would be painted too. Taking x from 10, width 20, to 100, width 40, scales by 2:
    // source 10 lands on 100 and source 30 on 140. The source area must not have a zero side.
    cairo_rectangle(c.cairo, to.x, to.y, to.w, to.h);
    cairo_clip(c.cairo);
    cairo_translate(c.cairo, to.x, to.y);
    cairo_scale(c.cairo, to.w / from.w, to.h / from.h);
    cairo_set_source_surface(c.cairo, other.surface(), -from.x, -from.y);
    cairo_pattern_set_filter(cairo_get_source(c.cairo), CAIRO_FILTER_GOOD);
    cairo_paint(c.cairo);
}

void Canvas::fill(double red, double green, double blue) {
    Context c(surface());
    cairo_set_source_rgb(c.cairo, red, green, blue);
    cairo_paint(c.cairo);
}

uint32_t* Canvas::row(int y) const {
    return reinterpret_cast<uint32_t*>(
        cairo_image_surface_get_data(surface()) + size_t(y) * size_t(cairo_image_surface_get_stride(surface())));
}

// Ends are exclusive: from 10, first 0 and last 10 fill columns 0 to 9 with the colour of column
// 10, row by row.
void Canvas::spreadColumn(int from, int first, int last, int top, int bottom) {
    cairo_surface_flush(surface());
    for (int y = top; y < bottom; ++y) std::fill(row(y) + first, row(y) + last, row(y)[from]);
    cairo_surface_mark_dirty(surface());
}

// The row copied from must lie outside first to last - 1, since std::copy may not copy a range
// onto itself.
void Canvas::spreadRow(int from, int first, int last, int left, int right) {
    cairo_surface_flush(surface());
    for (int y = first; y < last; ++y) std::copy(row(from) + left, row(from) + right, row(y) + left);
    cairo_surface_mark_dirty(surface());
}

void Canvas::save(const std::filesystem::path& file) const {
    // The picture is written beside its target and renamed when complete, so a failure leaves an
    // older file as it was. The format is chosen by the final name, because the temporary one ends
    // in ".half"; whatever is not ".png" becomes a JPEG.
    auto half = file;
    half += ".half";
    if (file.extension() == ".png") {
        const auto status = cairo_surface_write_to_png(surface(), half.c_str());
        check(status == CAIRO_STATUS_SUCCESS, "cannot write ", half.string(), ": ", cairo_status_to_string(status));
    } else {
        Held pixels(ToPixbuf(*this));
        GError* error = nullptr;
        const bool saved = gdk_pixbuf_save(pixels.object, half.c_str(), "jpeg", &error, "quality", "90", nullptr);
        check(saved, "cannot write ", half.string(), ": ", saved ? "" : Take(error));
    }
    std::filesystem::rename(half, file);
}

}   // namespace authoring
