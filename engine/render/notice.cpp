/*
 * Lays out a message and an OK button with Pango, paints them into a bitmap with Cairo and shows
 * that in an SDL window until a key, a click or a quit event closes it. The bitmap is finished
 * before the window exists, because the text decides its height. The calling thread stays in the
 * loop until then; if video does not start, the call returns without showing anything.
 */
#include "engine/render/notice.hpp"

#include <SDL.h>
#include <pango/pangocairo.h>

#include <memory>

#include "engine/base/bitmap.hpp"

namespace notice {
namespace {

constexpr int kWidth = 560, kMargin = 28, kButtonWidth = 130, kButtonHeight = 44;
constexpr int kLooksEvery_ms = 20;

template <auto free>
struct FreedBy {
    void operator()(auto* object) const { free(object); }
};
using Pen = std::unique_ptr<cairo_t, FreedBy<cairo_destroy>>;
using Sheet = std::unique_ptr<cairo_surface_t, FreedBy<cairo_surface_destroy>>;
using Words = std::unique_ptr<PangoLayout, FreedBy<g_object_unref>>;

Words wordsOf(const std::string& text, const char* font, PangoAlignment alignment, int width) {
    const std::unique_ptr<PangoContext, FreedBy<g_object_unref>> context(
        pango_font_map_create_context(pango_cairo_font_map_get_default()));
    const std::unique_ptr<PangoFontDescription, FreedBy<pango_font_description_free>> description(
        pango_font_description_from_string(font));
    Words words(pango_layout_new(context.get()));
    pango_layout_set_font_description(words.get(), description.get());
    pango_layout_set_alignment(words.get(), alignment);
    // Pango counts in units of 1/1024 pixel. A word wider than the line is broken inside, so a
    // long path stays within the margins.
    pango_layout_set_width(words.get(), width * PANGO_SCALE);
    pango_layout_set_wrap(words.get(), PANGO_WRAP_WORD_CHAR);
    pango_layout_set_text(words.get(), text.c_str(), int(text.size()));
    return words;
}

int heightOf(const Words& words) {
    int height = 0;
    pango_layout_get_pixel_size(words.get(), nullptr, &height);
    return height;
}

Bitmap drawn(const std::string& message) {
    const Words words = wordsOf(message, "Noto Sans 13", PANGO_ALIGN_LEFT, kWidth - 2 * kMargin),
                button = wordsOf("OK", "Noto Sans Bold 13", PANGO_ALIGN_CENTER, kButtonWidth);
    // The text's height sets everything below it: at 40 pixels the button begins at y = 28 + 40 +
    // 28 = 96, and the picture is 96 + 44 + 28 = 168 high.
    const int x = (kWidth - kButtonWidth) / 2, y = kMargin + heightOf(words) + kMargin;
    Bitmap picture(kWidth, y + kButtonHeight + kMargin);
    // Cairo writes straight into the bitmap's own memory. RGB24 takes four bytes a pixel with the
    // top one unused, the same layout as SDL_PIXELFORMAT_RGB888 in show.
    const Sheet sheet(cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(picture.pixels.data()), CAIRO_FORMAT_RGB24, picture.width, picture.height,
        picture.width * 4));
    const Pen pen(cairo_create(sheet.get()));
    const auto ink = [&pen](double red, double green, double blue) {
        cairo_set_source_rgb(pen.get(), red, green, blue);
    };
    ink(0.14, 0.07, 0.12);
    cairo_paint(pen.get());
    ink(1, 0.96, 0.89);
    cairo_move_to(pen.get(), kMargin, kMargin);
    pango_cairo_show_layout(pen.get(), words.get());
    ink(1, 0.72, 0.2);
    cairo_rectangle(pen.get(), x, y, kButtonWidth, kButtonHeight);
    cairo_fill(pen.get());
    ink(0.14, 0.07, 0.12);
    cairo_move_to(pen.get(), x, y + (kButtonHeight - heightOf(button)) / 2.0);
    pango_cairo_show_layout(pen.get(), button.get());
    return picture;
}

/// A click anywhere does, as do the keys that press a button.
bool closes(const SDL_Event& event) {
    // A key still held down from before repeats, and must not close the window unread.
    if (event.type == SDL_KEYDOWN && !event.key.repeat) {
        const SDL_Keycode key = event.key.keysym.sym;
        return key == SDLK_RETURN || key == SDLK_KP_ENTER || key == SDLK_SPACE || key == SDLK_ESCAPE;
    }
    return event.type == SDL_MOUSEBUTTONUP || event.type == SDL_QUIT;
}

}   // namespace
}   // namespace notice

void notice::show(const std::string& message) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11");   // as the game's own window
    // Set before video starts, like the other hints. This one keeps SDL from putting the window's
    // surface on the screen through a 3D renderer.
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");   // they end the program
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return;
    Bitmap picture = drawn(message);
    SDL_Window* window =
        SDL_CreateWindow("Quarrix", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, picture.width, picture.height, 0);
    // Borrows the bitmap's pixels without copying them, so `picture` must live until the surface
    // is freed.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        picture.pixels.data(), picture.width, picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGB888);
    // Type 0 closes nothing, so an open window is drawn at least once.
    SDL_Event event{};
    while (window && !closes(event)) {
        SDL_BlitSurface(surface, nullptr, SDL_GetWindowSurface(window), nullptr);   // also after it was covered
        SDL_UpdateWindowSurface(window);
        // SDL_WaitEvent wakes itself by a message to the window, which may arrive after the window has gone.
        while (SDL_PollEvent(&event) == 0) SDL_Delay(kLooksEvery_ms);
    }
    SDL_FreeSurface(surface);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
