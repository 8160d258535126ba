/*
 * Paints a picture with cairo into plain memory, hands it to the X server as a pixmap and makes
 * that the background of the window. From then on the server repaints it by itself. show() does
 * all this once, and end() puts a plain background in its place; both find the X11 window behind
 * SDL's through placeOf() and do nothing when there is none.
 */
#include "engine/render/splash.hpp"

#include <SDL.h>
#define Drawable X11Drawable   // ours is another
#include <SDL_syswm.h>
#undef Drawable
#include <cairo.h>

#include <algorithm>
#include <memory>

#include "engine/base/bitmap.hpp"
#include "engine/device/folders.hpp"

namespace {

// Lets std::unique_ptr give cairo's surfaces and pens back.
struct Free {
    void operator()(cairo_surface_t* s) const { cairo_surface_destroy(s); }
    void operator()(cairo_t* p) const { cairo_destroy(p); }
};
using Sheet = std::unique_ptr<cairo_surface_t, Free>;

// The sheet borrows the pixels, so the image must outlive it and keep its size.
Sheet sheetOf(Bitmap& image) {
    return Sheet(cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(image.pixels.data()),
                                                     CAIRO_FORMAT_ARGB32, image.width, image.height, image.width * 4));
}

/// The places are those of assets/screens/loading.xml.
void paint(cairo_t* pen, double width, double height) {
    constexpr double kNameWidth = 560, kNameHeight = 150, kNameRise = 256;
    // A file that cannot be read gives a surface of size 0, and the ground then stays as it is.
    const Sheet stadium(cairo_image_surface_create_from_png((Folders::shipped() + "/stadium.png").c_str()));
    const double w = cairo_image_surface_get_width(stadium.get()), h = cairo_image_surface_get_height(stadium.get());
    if (w > 0 && h > 0) {
        // The larger factor covers the whole window and lets the rest hang over evenly: for a
        // picture of 1920 x 1080 in 1280 x 800 it is 0.741, which makes it 1422 wide, 71 too many
        // on either side.
        const double fill = std::max(width / w, height / h);
        cairo_save(pen);
        cairo_translate(pen, (width - w * fill) / 2, (height - h * fill) / 2);
        cairo_scale(pen, fill, fill);
        cairo_set_source_surface(pen, stadium.get(), 0, 0);
        cairo_paint(pen);
        cairo_restore(pen);
    }
    // The name, unlike the picture, must fit, hence the smaller factor: in 1920 x 1080 it is 1.35,
    // so the name is drawn 756 x 202 and about 346 above the middle.
    const double unit = std::min(width / 1280, height / 800);
    Bitmap name = readImage(Folders::assets() + "/art/quarrix.svg", int(kNameWidth * unit), int(kNameHeight * unit));
    if (!name) return;
    const Sheet letters = sheetOf(name);
    cairo_set_source_surface(
        pen, letters.get(), (width - name.width) / 2, (height - name.height) / 2 - kNameRise * unit);
    cairo_paint(pen);
}

// Without a display there is no X11 window to work on; the callers test for that first.
struct Place {
    Display* display = nullptr;
    Window window = 0;
    XWindowAttributes now{};
};

Place placeOf(SDL_Window& window) {
    SDL_SysWMinfo info;
    // SDL reads the version before it fills in the rest, so it has to be set first.
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(&window, &info)) return {};
    Place place{info.info.x11.display, info.info.x11.window, {}};
    XGetWindowAttributes(place.display, place.window, &place.now);
    return place;
}

}   // namespace

void splash::show(SDL_Window& window) {
    constexpr int kDepth = 24;   // bits of colour; where a desktop has others, the window stays dark until OpenGL draws
    const auto [display, shown, now] = placeOf(window);
    if (!display || now.depth != kDepth || now.width <= 0 || now.height <= 0) return;
    Bitmap picture(now.width, now.height);
    // Sheet and pen both end with this statement, so cairo has finished before the pixels are read
    // below.
    paint(std::unique_ptr<cairo_t, Free>(cairo_create(sheetOf(picture).get())).get(), now.width, now.height);
    auto* pixels = reinterpret_cast<char*>(picture.pixels.data());
    XImage* image = XCreateImage(
        display, now.visual, kDepth, ZPixmap, 0, pixels, unsigned(now.width), unsigned(now.height), 32, now.width * 4);
    if (!image) return;
    const Pixmap ground = XCreatePixmap(display, shown, unsigned(now.width), unsigned(now.height), kDepth);
    const GC pen = XCreateGC(display, ground, 0, nullptr);
    XPutImage(display, ground, pen, image, 0, 0, 0, 0, unsigned(now.width), unsigned(now.height));
    XSetWindowBackgroundPixmap(display, shown, ground);
    // A new background shows where the window is cleared or exposed; without this the old content
    // would stay.
    XClearWindow(display, shown);
    XFreeGC(display, pen);
    XFreePixmap(display, ground);   // the window keeps it
    // Waits until the server has done it all, since nothing else may send the requests for a
    // while.
    XSync(display, False);
    XFree(image);   // the pixels are the bitmap's
}

// What is on the screen stays; pixel 0 fills what is exposed from now on.
void splash::end(SDL_Window& window) {
    if (const auto [display, shown, now] = placeOf(window); display) XSetWindowBackground(display, shown, 0);
}
