/*
 * Draws the skin, kit, face and hair of a figure with cairo and returns the pixels, and also draws
 * lots for what a person looks like. paintFigure lets Paint go over the whole canvas, while
 * paintFace moves the same canvas so that only the face's place falls on a smaller surface. Both
 * work in units of 1024 and build the picture in layers, so the order of the calls decides what is
 * seen. Kit pictures are read once and shared between paintings for as long as somebody holds the
 * collection.
 */
#include "scenery/figures/figure_paint.hpp"

#include <cairo.h>
#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <numbers>

#include "engine/base/chance.hpp"
#include "engine/base/log.hpp"

namespace {
constexpr double kTurn = 2 * std::numbers::pi;

struct Tone {
    double r, g, b;
    Tone darker(double share) const { return {r * (1 - share), g * (1 - share), b * (1 - share)}; }
    // A share of 0 keeps this tone and 1 gives the other: from 0.2 towards 0.6 by 0.5 is 0.4.
    Tone with(Tone other, double share) const {
        return {r + (other.r - r) * share, g + (other.g - g) * share, b + (other.b - b) * share};
    }
};
// Runs from light to dark, and the order counts: ofSeed and eye compare the index with fixed
// limits.
constexpr Tone kSkins[] = {{0.93, 0.75, 0.62}, {0.86, 0.66, 0.50}, {0.77, 0.56, 0.40}, {0.66, 0.45, 0.31},
                           {0.54, 0.35, 0.23}, {0.41, 0.26, 0.17}, {0.30, 0.19, 0.13}};
constexpr Tone kHairs[] = {{0.125, 0.10, 0.095}, {0.23, 0.14, 0.085}, {0.42, 0.29, 0.16},
                           {0.72, 0.56, 0.32},   {0.48, 0.21, 0.09},  {0.50, 0.49, 0.48}};

// Owns one reference to the cairo surface; a copy would release it twice.
struct Surface {
    cairo_surface_t* surface;
    explicit Surface(cairo_surface_t* s) : surface(s) {}
    Surface(const Surface&) = delete;
    ~Surface() { cairo_surface_destroy(surface); }
};

// Pictures read so far, by file name. One that failed stays too, as a surface in an error state,
// so its file is tried and logged once while this collection lives.
struct KitPictures {
    std::mutex guard;
    std::map<std::string, std::shared_ptr<Surface>> known;

    static std::shared_ptr<KitPictures> kept() {
        static std::mutex guard;
        // Weak, so that the pictures go with their last holder; the next call then starts an empty
        // collection.
        static std::weak_ptr<KitPictures> now;
        const std::lock_guard lock(guard);
        auto pictures = now.lock();
        if (!pictures) now = pictures = std::make_shared<KitPictures>();
        return pictures;
    }
};

/// None when the file is no picture.
std::shared_ptr<Surface> pictureOf(const std::string& file) {
    // Declared before the lock and so released after it: the mutex cannot vanish while it is held.
    // The lock also spans the reading, so a second thread that wants the same file waits and finds
    // it loaded.
    const auto pictures = KitPictures::kept();
    const std::lock_guard lock(pictures->guard);
    auto& picture = pictures->known[file];
    if (picture) return cairo_surface_status(picture->surface) == CAIRO_STATUS_SUCCESS ? picture : nullptr;
    picture = std::make_shared<Surface>(cairo_image_surface_create_from_png(file.c_str()));
    if (cairo_surface_status(picture->surface) == CAIRO_STATUS_SUCCESS) return picture;
    logLine("Kit picture ", file, " cannot be read: a plain colour takes its place");
    return nullptr;
}

/// Works on a canvas of 1024, whatever the texture's size is.
class Paint {
public:
    // Keeps references only: person and clothes must outlive the Paint. A skin outside the table
    // is moved to its nearest end.
    Paint(cairo_t* p, const Person& who, const Clothes& what, Feeling feels = Feeling::Calm)
        : pen(p), person(who), clothes(what), skin(kSkins[std::clamp(who.skin, 0, 6)]), feeling(feels) {}

    void head() {
        ink(skin);
        cairo_paint(pen);
        face();
        hair();
    }

    // Skin lies below, cloth covers it, creases shade the cloth, and letters come above the
    // creases. hair() follows face() because shorn() paints over the scalp that face() has laid
    // down.
    void all() {
        ink(skin);
        cairo_paint(pen);
        limbs();
        // The shirt's picture is laid out as 1024 by 440: its left 614 show here, and sleeves()
        // shows what lies from 635 on.
        cloth(clothes.shirt, 0, 0, 614, 440, {0, 0, 1024, 440});
        sleeves();
        cloth(clothes.shorts, 0, 451, 614, 287, {0, 0, 614, 287});
        cloth(clothes.boots, 635, 655, 379, 143, {0, 0, 379, 143});
        socks();
        folds();
        if (!clothes.gloves.empty()) gloves();
        back();
        face();
        hair();
    }

private:
    cairo_t* pen;
    const Person& person;
    const Clothes& clothes;
    const Tone skin;
    const Feeling feeling;

    void ink(Tone t, double alpha = 1) { cairo_set_source_rgba(pen, t.r, t.g, t.b, alpha); }
    // Takes seven characters, # and rrggbb: #c81030 gives 200, 16 and 48, each divided by 255. A
    // text of another length or without the # gives `otherwise`.
    static Tone toneOf(const std::string& colour, Tone otherwise) {
        unsigned value = 0;
        if (colour.size() != 7 || colour[0] != '#' || std::sscanf(colour.c_str() + 1, "%6x", &value) != 1)
            return otherwise;
        return {double(value >> 16) / 255, double(value >> 8 & 255) / 255, double(value & 255) / 255};
    }
    void oval(double x, double y, double rx, double ry) {
        cairo_save(pen);
        cairo_translate(pen, x, y);
        cairo_scale(pen, rx, ry);
        // Without a new sub-path a line would run from the last point to the start of the arc.
        cairo_new_sub_path(pen);
        cairo_arc(pen, 0, 0, 1, 0, kTurn);
        // The path keeps its oval shape, while a later stroke is not stretched with it.
        cairo_restore(pen);
    }
    /// A spot without an edge.
    void soft(double x, double y, double rx, double ry, Tone tone, double alpha) {
        cairo_save(pen);
        cairo_translate(pen, x, y);
        cairo_scale(pen, rx, ry);
        // A unit circle that the scale above makes an ellipse. It fades to alpha 0 at radius 1, so
        // the filled square leaves no edge.
        cairo_pattern_t* fade = cairo_pattern_create_radial(0, 0, 0, 0, 0, 1);
        cairo_pattern_add_color_stop_rgba(fade, 0, tone.r, tone.g, tone.b, alpha);
        cairo_pattern_add_color_stop_rgba(fade, 0.5, tone.r, tone.g, tone.b, alpha * 0.5);
        cairo_pattern_add_color_stop_rgba(fade, 1, tone.r, tone.g, tone.b, 0);
        cairo_set_source(pen, fade);
        cairo_rectangle(pen, -1, -1, 2, 2);
        cairo_fill(pen);
        cairo_pattern_destroy(fade);
        cairo_restore(pen);
    }
    /// A soft line: strokes of falling width on top of each other.
    void fold(double x, double y, double dx1, double dy1, double dx2, double dy2, double width, Tone tone,
              double alpha) {
        cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
        // Each stroke has a quarter of the alpha, and only the middle gets all four: with alpha
        // 0.2 the rim has 0.05 and the middle 1 - 0.95^4, about 0.19.
        for (double w : {1.0, 0.7, 0.42, 0.2}) {
            cairo_move_to(pen, x, y);
            // The offsets all count from the start of the line, not from the point before; the
            // first control point lies half-way to the second.
            cairo_curve_to(pen, x + dx1 * 0.5, y + dy1 * 0.5, x + dx1, y + dy1, x + dx2, y + dy2);
            cairo_set_line_width(pen, width * w);
            ink(tone, alpha / 4);
            cairo_stroke(pen);
        }
    }

    struct Part {
        double x, y, w, h;
    };
    /// A kit picture, or its plain colour, at its place. `part` is what of the picture lies there.
    void cloth(const std::string& what, double x, double y, double w, double h, Part part) {
        cairo_save(pen);
        cairo_rectangle(pen, x - 4, y - 4, w + 8, h + 8);   // a little over the edge: else skin shows as a thin line
        cairo_clip(pen);
        // A text without # is a file name. When that file cannot be read, toneOf finds no colour
        // in its name either and the red below is used.
        const auto picture = what.starts_with('#') ? nullptr : pictureOf(what);
        if (!picture) {
            ink(toneOf(what, {0.78, 0.06, 0.18}));
        } else {
            const double wide = cairo_image_surface_get_width(picture->surface),
                         high = cairo_image_surface_get_height(picture->surface);
            cairo_translate(pen, x - part.x, y - part.y);
            // The whole picture becomes part.w by part.h units whatever its own size: one 2048
            // wide for a part of 1024 is halved. The shift before it lets the point (part.x,
            // part.y) fall on (x, y).
            cairo_scale(pen, part.w / wide, part.h / high);
            cairo_set_source_surface(pen, picture->surface, 0, 0);
            // The margin of 4 can lie outside the picture; its edge pixels are repeated there,
            // where otherwise skin would show.
            cairo_pattern_set_extend(cairo_get_source(pen), CAIRO_EXTEND_PAD);
        }
        cairo_paint(pen);
        cairo_restore(pen);
    }
    void sleeves() { cloth(clothes.shirt, 635, 0, 389, 206, {635, 0, 1024, 440}); }
    // The shift is 413 - 186 = 227 downwards, so row 186 of the sock's picture lies at the top of
    // its place.
    void socks() { cloth(clothes.socks, 636, 413, 184, 222, {0, 186, 184, 410}); }

    void limbs() {   // skin is not one colour: knees, elbows and hands
        const Tone dark = skin.darker(0.35);
        soft(728, 338, 60, 34, skin.with({1, 0.9, 0.8}, 0.5), 0.35);
        // The spot at 640 reaches left to 606, into the shirt's strip, so limbs() must run before
        // the cloth that covers it.
        for (double x : {640.0, 818.0}) soft(x, 330, 34, 44, dark, 0.35);
        soft(922, 360, 70, 26, dark, 0.22);
        fold(835, 560, 0, 30, 0, 60, 10, dark, 0.5);
    }

    void folds() {
        const Tone dark{0.02, 0.01, 0.05}, light{1, 1, 1};
        // A quarter and three quarters of the strip of 614: back and front lie side by side, and
        // `side` mirrors the creases about these two lines.
        const double back = 154, front = 461;
        const auto crease = [&](double x, double y, double dx1, double dy1, double dx2, double dy2, double width,
                                double depth) {   // the cloth below it catches the light
            // The light goes first and lower, so that the dark stroke covers its upper rim: at
            // width 20 it lies 15 lower and is 16 wide.
            fold(x, y + width * 0.75, dx1, dy1, dx2, dy2, width * 0.8, light, depth * 0.45);
            fold(x, y, dx1, dy1, dx2, dy2, width, dark, depth * 1.15);
        };
        soft(front, 260, 120, 150, dark, 0.07);
        for (double side : {-1.0, 1.0}) {
            soft(front + side * 62, 118, 66, 56, light, 0.10);   // chest
            crease(front + side * 118, 150, -side * 26, 26, -side * 84, 46, 22, 0.20);
            crease(front + side * 140, 330, -side * 40, -14, -side * 96, 12, 18, 0.16);
            crease(front + side * 132, 390, -side * 60, -20, -side * 110, 0, 14, 0.14);
            crease(front + side * 126, 214, -side * 44, 44, -side * 118, 92, 15, 0.15);   // from the armpit down
            crease(back + side * 128, 232, -side * 50, 36, -side * 112, 96, 15, 0.15);
            soft(back + side * 66, 110, 70, 70, light, 0.09);   // shoulder blades
            crease(back + side * 126, 170, -side * 30, 20, -side * 70, 60, 20, 0.18);
            crease(back + side * 130, 360, -side * 46, -20, -side * 100, 6, 16, 0.16);
        }
        crease(back, 70, 2, 140, -2, 330, 26, 0.20);   // spine
        // 0 and 614 get the same crease so that both edges of the strip match; 307 is midway
        // between back and front.
        for (double x : {0.0, 307.0, 614.0}) crease(x, 150, 4, 120, -4, 280, 18, 0.20);
        for (double x : {732.0, 926.0}) {   // sleeves
            crease(x - 60, 120, 40, 30, 100, 10, 16, 0.16);
            crease(x - 40, 170, 40, -16, 110, 6, 12, 0.14);
        }
        for (double x : {0.0, 307.0}) {   // shorts
            crease(x + 150, 560, -20, 60, -10, 150, 18, 0.16);
            crease(x + 230, 552, 10, 50, -20, 120, 22, 0.22);
            crease(x + 40, 570, 12, 60, -6, 140, 14, 0.12);
        }
        fold(0, 462, 300, 0, 614, 0, 8, dark, 0.3);     // belt
        fold(636, 417, 90, 0, 184, 0, 9, dark, 0.35);   // the sock's edge throws a little shadow
        fold(650, 520, 60, 12, 150, -4, 14, dark, 0.14);
        ink(dark, 0.35);   // laces
        cairo_set_line_width(pen, 3);
        for (double x = 790; x < 880; x += 17) {
            cairo_move_to(pen, x, 706);
            cairo_line_to(pen, x + 8, 748);
            cairo_stroke(pen);
        }
    }

    void gloves() {
        // Gloves take a colour only: another text is not read as a picture but gives near white.
        const Tone cloth = toneOf(clothes.gloves, {0.95, 0.95, 0.97});
        ink(cloth);
        cairo_rectangle(pen, 826, 494, 198, 152);
        cairo_fill(pen);
        ink({0.08, 0.08, 0.10});
        cairo_rectangle(pen, 826, 486, 198, 28);
        cairo_fill(pen);
        fold(840, 560, 80, 8, 160, 0, 10, {0.1, 0.1, 0.2}, 0.3);
    }

    // Writes `what` with its middle at (x, y), narrowed by `squeeze` and further if it would be
    // wider than `room`. The outline and the letters take their colours from the clothes.
    void words(const std::string& what, double x, double y, double size, double room, double squeeze) {
        PangoLayout* layout = pango_cairo_create_layout(pen);
        PangoFontDescription* font = pango_font_description_from_string("Noto Sans Bold");
        pango_font_description_set_absolute_size(font, size * PANGO_SCALE);
        pango_layout_set_font_description(layout, font);
        pango_layout_set_text(layout, what.c_str(), int(what.size()));
        PangoRectangle box, line;
        pango_layout_get_extents(layout, &box, &line);
        const double wide = double(box.width) / PANGO_SCALE, high = double(box.height) / PANGO_SCALE;
        // A text 300 wide at squeeze 0.8 needs 240; in a room of 190 the factor falls to 0.8 * 190
        // / 240, about 0.63, and 300 * 0.63 fits. The 1.0 inside avoids a division by zero for a
        // text without ink.
        const double narrow = squeeze * std::min(1.0, room / std::max(wide * squeeze, 1.0));
        cairo_save(pen);
        cairo_translate(pen, x, y);
        cairo_scale(pen, narrow, 1);
        // Centres the ink that is seen, not the line's box: that box has space above and below
        // which would push digits off the middle.
        cairo_move_to(pen, -double(box.x) / PANGO_SCALE - wide / 2, -double(box.y) / PANGO_SCALE - high / 2);
        pango_cairo_layout_path(pen, layout);
        // The squeeze ends before the stroke, so the outline is equally thick on upright and level
        // parts of a letter.
        cairo_restore(pen);
        cairo_set_line_join(pen, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_width(pen, std::max(size * 0.11, 3.0));
        cairo_set_source_rgb(pen, double(clothes.edge.r), double(clothes.edge.g), double(clothes.edge.b));
        // Keeps the path for the fill, which then hides the inner half of the outline.
        cairo_stroke_preserve(pen);
        cairo_set_source_rgb(pen, double(clothes.ink.r), double(clothes.ink.g), double(clothes.ink.b));
        cairo_fill(pen);
        pango_font_description_free(font);
        g_object_unref(layout);
    }
    void back() {   // the cloth is squeezed sideways: letters too, so that they look right on the body
        // Zero or less means no number. The back gets it at size 216, the front at 92.
        if (clothes.number > 0) {
            words(std::to_string(clothes.number), 154, 208, 216, 190, 0.80);
            words(std::to_string(clothes.number), 461, 186, 92, 110, 0.80);
        }
        if (clothes.name.empty()) return;
        // Works on UTF-8, so ü becomes Ü too, and returns a new string that has to be released
        // with g_free.
        char* capitals = g_utf8_strup(clothes.name.c_str(), -1);
        words(capitals, 154, 84, 46, 158, 0.80);
        g_free(capitals);
    }

    // ---- face: places in cm from the middle and above the head bone, as the mesh has them
    static double faceX(double right_cm) {
        // Undoes the rounding of the head: the asin turns a distance seen from the front into an
        // angle, and the angle into canvas units. 3.7 cm gives s = 0.47 and lands about 39 from
        // the middle, at 295; from 7.4 cm on the place stays at 381, or at 131 on the other side.
        const double s = std::pow(std::min(std::fabs(right_cm) / 7.4, 1.0), 1 / 0.92);
        return 256 + std::copysign(std::asin(s) / kTurn * 0.49 * 1024, right_cm);
    }
    // Greater heights give smaller y: 0 cm lies at about 952 and 22 cm at about 760.
    static double faceY(double up_cm) { return 1024 * (0.998 - 0.256 * (up_cm + 8) / 30); }
    // Used for the radii of spots, about 8.7 upwards and 10.8 across. The second holds near the
    // middle of the face; towards the ears faceX spreads a centimetre wider.
    static constexpr double kUp = 1024 * 0.256 / 30, kAcross = 1024 * 0.49 / (2 * std::numbers::pi * 7.4);   // px a cm

    void face() {
        const Tone dark = skin.darker(0.45), red = skin.with({0.70, 0.22, 0.20}, 0.38), white{0.93, 0.91, 0.88};
        const Tone hairs = kHairs[std::clamp(person.hairColour, 0, 5)];
        // Neck and scalp come first, then the shades of the skin, then the beard; eyes and mouth
        // lie on top, so stubble does not dull the lips.
        neck(dark);
        scalp(hairs);
        soft(256, faceY(-3.5), 190, 2.6 * kUp, dark, 0.55);   // below the chin
        for (double side : {-1.0, 1.0}) {
            soft(faceX(side * 4.6), faceY(5.6), 2.4 * kAcross, 2.2 * kUp, red, 0.46);    // cheek
            soft(faceX(side * 3.1), faceY(9.4), 2.3 * kAcross, 1.5 * kUp, dark, 0.45);   // eye socket
            soft(faceX(side * 1.5), faceY(6.6), 1.0 * kAcross, 2.0 * kUp, dark, 0.38);   // beside the nose
            soft(faceX(side * 7.0), faceY(7.5), 1.6 * kAcross, 2.4 * kUp, red, 0.35);    // ear
        }
        soft(256, faceY(6.4), 0.9 * kAcross, 2.4 * kUp, skin.with({1, 0.95, 0.88}, 0.7), 0.35);
        soft(256, faceY(5.6), 1.5 * kAcross, 1.2 * kUp, red, 0.34);   // the nose's tip
        soft(256, faceY(4.6), 1.7 * kAcross, 0.6 * kUp, dark, 0.55);
        soft(256, faceY(13.5), 3.6 * kAcross, 1.8 * kUp, skin.with({1, 0.95, 0.88}, 0.7), 0.20);
        beard(hairs);
        for (double side : {-1.0, 1.0}) eye(faceX(side * 3.05), faceY(9.15), side, white, dark, hairs);
        mouth(red, dark);
    }
    /// From behind each ear a muscle runs down to the collar's middle; the throat shows between them.
    void neck(Tone dark) {
        for (double side : {-1.0, 1.0}) {
            // The light stroke starts 10 nearer the middle than the dark one. Both end 66 below
            // faceY(0), at about 1018, just inside the canvas.
            fold(256 + side * 128, faceY(0), -side * 50, 30, -side * 112, 66, 13, dark, 0.30);
            fold(256 + side * 118, faceY(0), -side * 50, 30, -side * 108, 66, 9, skin.with({1, 0.95, 0.88}, 0.7), 0.25);
            fold(256 + side * 238, faceY(3), -side * 4, 30, 0, 80, 16, dark, 0.22);   // the nape's hollow
        }
        soft(256, faceY(-5.2), 0.9 * kAcross, 1.0 * kUp, skin.with({1, 0.95, 0.88}, 0.7), 0.4);
    }
    /// Height of the hairline where the head has turned so far: 0 in front, 1 behind.
    double hairline(double around) const {
        // Gives 0 up to `from`, 1 beyond `until` and a smooth rise between them, so the hairline
        // has no kinks.
        const auto between = [around](double from, double until) {
            const double share = std::clamp((around - from) / (until - from), 0.0, 1.0);
            return share * share * (3 - 2 * share);
        };
        const double front = person.hair == Hair::Bald ? 17.2 : 15.6, corner = person.hair == Hair::Bald ? 1.2 : 0.6;
        // For a head with hair the line starts at 15.6 cm in front, rises to 16.2 at 0.17, falls
        // to 6.8 by 0.42, stays there to 0.56 and ends at 1.2 from 0.74 on.
        const double brow = front + corner * between(0.05, 0.17) * (1 - between(0.17, 0.27));   // higher at its corners
        const double ear = brow + (6.8 - brow) * between(0.24, 0.42);
        return ear + (1.2 - ear) * between(0.56, 0.74);
    }
    /// What grows on a shaven head, and the roots at the edge of the others' hair.
    void scalp(Tone hairs) {
        const bool shaven = person.hair == Hair::Bald;
        const Tone roots = hairs.with(skin.darker(0.35), shaven ? 0.35 : 0.1);
        constexpr int kEdges = 6;   // laid over each other they melt into one soft edge
        // Each layer begins 0.32 cm higher than the last, so the edge fades over 1.6 cm. Where all
        // six lie, alpha 0.12 adds up to about 0.54, and 0.085 on a shaven head to about 0.41.
        for (int edge = 0; edge < kEdges; ++edge) {
            cairo_move_to(pen, 0, 744);
            for (int x = 0; x <= 512; x += 8)
                cairo_line_to(pen, x, faceY(hairline(std::fabs(x - 256.0) / 251) + 0.32 * edge));
            cairo_line_to(pen, 512, 744);
            ink(roots, shaven ? 0.085 : 0.12);
            cairo_fill(pen);
        }
    }
    // Paints from the white outwards to the lid, the lashes and the brow, each over the last.
    // `side` only turns the brow round: the inner end lies at x - side * w, towards the nose.
    void eye(double x, double y, double side, Tone white, Tone dark, Tone hairs) {
        const double w = 2.05 * kAcross, h = 1.35 * kUp, looksDown = feeling == Feeling::Sorrow ? 0.3 * kUp : 0;
        oval(x, y, w, h);
        ink(white);
        cairo_fill(pen);
        // Bluish eyes need both light skin, index 0 or 1, and a hair colour from index 3 on;
        // everybody else has brown ones.
        ink(person.hairColour >= 3 && person.skin < 2 ? Tone{0.12, 0.24, 0.34} : Tone{0.16, 0.09, 0.05});
        oval(x, y - 0.1 * kUp + looksDown, 1.2 * kAcross, 1.3 * kUp);
        cairo_fill(pen);
        ink({0.02, 0.01, 0.01});
        oval(x, y - 0.1 * kUp + looksDown, 0.7 * kAcross, 0.8 * kUp);
        cairo_fill(pen);
        ink({1, 1, 1});   // the light in it
        oval(x - 0.4 * kAcross, y - 0.55 * kUp + looksDown, 0.22 * kAcross, 0.25 * kUp);
        cairo_fill(pen);
        // The lower edge of the lid stands in its middle about 0.84 kUp above y, and 0.28 in
        // sorrow. Its upper edge reaches about 1.33, close to the top of the white at 1.35.
        const double open = feeling == Feeling::Sorrow ? 0.35 : 1.1;   // how far the lid is raised
        ink(skin.darker(0.12));
        cairo_move_to(pen, x - w * 1.1, y - 0.05 * kUp);
        cairo_curve_to(pen, x - w * 0.5, y - open * kUp, x + w * 0.5, y - open * kUp, x + w * 1.1, y - 0.05 * kUp);
        cairo_curve_to(pen, x + w * 0.6, y - 1.75 * kUp, x - w * 0.6, y - 1.75 * kUp, x - w * 1.1, y - 0.05 * kUp);
        cairo_fill(pen);
        ink(dark.darker(0.5));
        cairo_set_line_width(pen, 2.2);
        cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
        cairo_move_to(pen, x - w * 1.05, y);
        // Follows the lower edge of the lid with the same `open`; change one curve and the other
        // must follow.
        cairo_curve_to(pen, x - w * 0.5, y - open * kUp, x + w * 0.5, y - open * kUp, x + w * 1.1, y - 0.05 * kUp);
        cairo_stroke(pen);
        if (feeling == Feeling::Joy) {   // the cheeks push the lower lids up
            ink(skin.darker(0.04));
            cairo_move_to(pen, x - w * 1.15, y + 0.8 * kUp);
            cairo_curve_to(pen, x - w * 0.5, y + 0.4 * kUp, x + w * 0.5, y + 0.4 * kUp, x + w * 1.15, y + 0.8 * kUp);
            cairo_curve_to(pen, x + w * 0.6, y + 1.8 * kUp, x - w * 0.6, y + 1.8 * kUp, x - w * 1.15, y + 0.8 * kUp);
            cairo_fill(pen);
            fold(x - w, y + 0.8 * kUp, w, -0.5 * kUp, 2 * w, 0, 3, dark, 0.9);
        }
        // Raised in the middle: nobody frowns. `towardsNose` lifts or lowers the brow's inner end.
        const double higher = feeling == Feeling::Joy ? 0.55 * kUp : 0,
                     towardsNose = feeling == Feeling::Sorrow ? 0.75 * kUp : 0;
        ink(hairs.darker(0.2), 0.9);
        cairo_set_line_width(pen, 6.5);
        // Smaller y is higher: sorrow lifts the inner end by 0.75 kUp and lets the outer end sink
        // by 0.4 of that, while joy lifts the whole brow.
        cairo_move_to(pen, x - side * w * 1.0, y - 2.4 * kUp - higher - towardsNose);
        cairo_curve_to(pen, x, y - 2.95 * kUp - higher, x + side * w * 0.7, y - 2.8 * kUp - higher, x + side * w * 1.25,
                       y - 2.0 * kUp - higher * 0.6 + towardsNose * 0.4);
        cairo_stroke(pen);
    }
    void mouth(Tone red, Tone dark) {
        if (feeling == Feeling::Joy) return laugh(red, dark);
        const double x = 256, y = faceY(2.75), w = (feeling == Feeling::Sorrow ? 2.2 : 2.6) * kAcross;
        // The corners lie 0.45 kUp above y when calm and 0.75 below it in sorrow.
        const double corner = y - (feeling == Feeling::Sorrow ? -0.75 : 0.45) * kUp;   // with a slight smile
        ink(red.darker(0.10));
        cairo_move_to(pen, x - w, corner);
        cairo_curve_to(pen, x - w * 0.5, y - 0.75 * kUp, x - w * 0.1, y - 0.45 * kUp, x, y - 0.45 * kUp);
        cairo_curve_to(pen, x + w * 0.1, y - 0.45 * kUp, x + w * 0.5, y - 0.75 * kUp, x + w, corner);
        cairo_curve_to(pen, x + w * 0.5, y + 1.3 * kUp, x - w * 0.5, y + 1.3 * kUp, x - w, corner);
        cairo_fill(pen);
        // The line between the lips bends against its corners: below y for the smile, above it for
        // sorrow.
        const double middle = feeling == Feeling::Sorrow ? -0.25 : 0.35;
        ink(dark.darker(0.45));
        cairo_set_line_width(pen, 2.4);
        cairo_move_to(pen, x - w * 1.05, corner);
        cairo_curve_to(pen, x - w * 0.5, y + middle * kUp, x + w * 0.5, y + middle * kUp, x + w * 1.05, corner);
        cairo_stroke(pen);
        soft(x, faceY(1.1), 1.8 * kAcross, 0.5 * kUp, dark, 0.4);
    }
    /// Wide open, with the upper teeth.
    void laugh(Tone red, Tone dark) {
        const double x = 256, w = 3.9 * kAcross, top = faceY(3.5), corner = faceY(4.2), bottom = faceY(-0.2);
        // Draws the same outline for the lips and for the opening, `wider` pushing it outwards; 4
        // leaves a red rim round the dark mouth that is filled afterwards.
        const auto lips = [&](double wider) {
            const double ww = w + wider;
            cairo_move_to(pen, x - ww, corner - wider * 0.4);
            cairo_curve_to(pen, x - ww * 0.5, top - wider, x + ww * 0.5, top - wider, x + ww, corner - wider * 0.4);
            cairo_curve_to(
                pen, x + ww * 0.72, bottom + wider, x - ww * 0.72, bottom + wider, x - ww, corner - wider * 0.4);
            cairo_close_path(pen);
        };
        lips(4);
        ink(red.darker(0.15));
        cairo_fill(pen);
        cairo_save(pen);
        lips(0);
        ink({0.20, 0.05, 0.05});
        // The path must survive this fill, as the clip after it uses the same outline to hold
        // teeth and tongue inside the mouth.
        cairo_fill_preserve(pen);
        cairo_clip(pen);
        ink({0.97, 0.96, 0.93});
        // Begins above the lip and is cut by the clip: in the middle the teeth show from about 3.7
        // down to 3.15 cm.
        cairo_rectangle(pen, x - w * 0.78, corner - kUp, w * 1.56, 2.05 * kUp);
        cairo_fill(pen);
        soft(x, bottom, 1.9 * kAcross, 0.95 * kUp, {0.78, 0.30, 0.28}, 0.9);   // the tongue
        cairo_restore(pen);
        for (double side : {-1.0, 1.0}) fold(x + side * (w + 7), faceY(5.0), side * 8, 12, side * 3, 30, 6, dark, 0.6);
    }
    void beard(Tone hairs) {
        // 0 is shaven, 1 is stubble and higher values are full strength; 3 leaves only the spot
        // above the mouth, as the jaw is skipped below.
        const double strong = person.beard == 0 ? 0.07 : person.beard == 1 ? 0.24 : 0.62;   // nobody shaves that well
        soft(256, faceY(4.0), 2.6 * kAcross, 0.9 * kUp, hairs, strong);
        if (person.beard == 3) return;
        constexpr int kSpots = 9;   // so many that they melt into one, from the chin along the jaw to each ear
        for (double side : {-1.0, 1.0})
            for (int i = 0; i < kSpots; ++i) {
                // A quarter turn from the chin to the ear: spot 0 lies at 0 cm across and -0.5 up,
                // spot 4 at 5.1 and 1.8, spot 8 at 7.2 and 7.5. The spots narrow from 3.0 to 1.8
                // cm on the way.
                const double along = kTurn / 4 * i / (kSpots - 1), wide = 3.0 - 1.2 * std::sin(along);
                soft(faceX(side * 7.2 * std::sin(along)), faceY(7.5 - 8 * std::cos(along)), wide * kAcross, 2.8 * kUp,
                     hairs, strong * 0.6);
            }
    }

    void hair() {
        const Tone tone = kHairs[std::clamp(person.hairColour, 0, 5)];
        ink(tone);
        cairo_rectangle(pen, 528, 826, 496, 198);
        cairo_fill(pen);
        // The start is constant and not taken from the person, so a repeated painting does not
        // depend on any outside chance.
        Chance strands(7);
        cairo_set_line_width(pen, 2.5);
        const bool curls = person.hair == Hair::Afro;
        for (int i = 0; i < 260; ++i) {
            const double x = strands.real(532, 1020), y = strands.real(830, 990), lighter = strands.real(0, 1);
            ink(lighter > 0.5 ? tone.with({1, 0.9, 0.8}, 0.16) : tone.darker(0.4), 0.55);
            if (curls) cairo_arc(pen, x, y, strands.real(2, 6), 0, strands.real(2, 6));
            else cairo_move_to(pen, x, y), cairo_rel_line_to(pen, strands.real(-5, 5), strands.real(18, 46));
            cairo_stroke(pen);
        }
        shine(tone);
        if (person.hair == Hair::Faded) shorn(tone);
    }
    /// A lighter ring round the crown: without it hair is a helmet.
    void shine(Tone tone) {
        cairo_pattern_t* ring = cairo_pattern_create_linear(0, 850, 0, 965);
        const Tone light = tone.with({1, 0.90, 0.78}, 0.17);
        // Nothing at both ends, so the rectangle has no visible rim; the brightest line is at 850
        // + 0.42 * 115, about 898.
        for (const auto [at, alpha] : {std::pair(0.0, 0.0), {0.42, 0.4}, {1.0, 0.0}})
            cairo_pattern_add_color_stop_rgba(ring, at, light.r, light.g, light.b, alpha);
        cairo_set_source(pen, ring);
        cairo_rectangle(pen, 528, 850, 496, 115);
        cairo_fill(pen);
        cairo_pattern_destroy(ring);
    }
    /// From ear to ear behind the head, ever shorter down to the neck.
    void shorn(Tone tone) {
        // Above 11 cm the gradient keeps its first colour, so the rectangles from 14 cm down begin
        // at an even 0.85 and are gone at 1.5 cm.
        cairo_pattern_t* fade = cairo_pattern_create_linear(0, faceY(11), 0, faceY(1.5));
        cairo_pattern_add_color_stop_rgba(fade, 0, tone.r, tone.g, tone.b, 0.85);
        cairo_pattern_add_color_stop_rgba(fade, 0.5, tone.r, tone.g, tone.b, 0.6);
        cairo_pattern_add_color_stop_rgba(fade, 1, tone.r, tone.g, tone.b, 0);
        cairo_set_source(pen, fade);
        // 0 to 107 and 405 to 512 mirror each other about 256, the middle of the face.
        for (double x : {0.0, 405.0}) cairo_rectangle(pen, x, faceY(14), 107, faceY(1.5) - faceY(14));
        cairo_fill(pen);
        cairo_pattern_destroy(fade);
        // Reaches from 98 to 182 away from the middle, across the upright edge of the rectangle at
        // 149, and softens it.
        for (double side : {-1.0, 1.0}) soft(256 + side * 140, faceY(11), 42, 5 * kUp, tone, 0.85);   // temple
    }
};
}   // namespace

Person Person::ofSeed(uint64_t seed) {
    // The factor is odd, so different seeds stay different when the product wraps at 64 bits; seed
    // 0 begins at 1. The draws below share this one sequence: a draw added or moved changes the
    // ones after it for the same seed.
    Chance draw(seed * 0x9E3779B97F4A7C15u + 1);
    // Takes the weights off the drawn number until nothing is left: with {52, 26, 12, 10} a 60
    // leaves 8 after the first and falls below zero at the second, so the index is 1.
    const auto oneOf = [&draw](std::initializer_list<int> shares) {   // weights; gives the index
        int all = 0;
        for (int share : shares) all += share;
        int drawn = draw.whole(1, all), index = 0;
        for (int share : shares) {
            if ((drawn -= share) <= 0) return index;
            ++index;
        }
        return 0;
    };
    Person person;
    // One weight for each tone of kSkins; a longer table needs a longer list, or its end is not
    // drawn.
    person.skin = oneOf({6, 13, 28, 26, 14, 8, 5});
    person.hair = Hair(oneOf({30, 26, 11, 11, 10, 12}));
    // The first list has five weights, so the last colour of kHairs does not come out for skins
    // above 2.
    person.hairColour = person.skin > 2 ? oneOf({70, 14, 5, 8, 3}) : oneOf({58, 18, 9, 9, 4, 2});   // some dye it
    person.beard = oneOf({52, 26, 12, 10});
    person.height = draw.real(0.955f, 1.045f);
    person.build = draw.real(0.955f, 1.05f);
    // Two numbers drive several measures, so that the parts suit each other: with both at 1 the
    // shoulders gain 2 cm each, the chest is 1.10, the belly 1.12 and the arms 1.13.
    const float strong = draw.real(-1, 1), heavy = draw.real(-1, 1);   // lean to broad, slim to stout
    person.shape = {
        .shoulders_cm = 2 * strong,
        .chest = 1 + 0.07f * strong + 0.03f * heavy,
        .belly = 1 + 0.02f * strong + 0.10f * heavy,
        .arms = 1 + 0.13f * strong,
        .legs = 1 + 0.06f * strong + 0.06f * heavy,
        .neck = 1 + 0.07f * strong,
        .head = {draw.real(0.94f, 1.04f), draw.real(0.96f, 1.04f), draw.real(0.96f, 1.04f)}};
    return person;
}

// While the caller holds the result, pictures stay between paintings; without a holder they are
// read anew. The type is hidden, yet the last release still destroys the collection properly.
std::shared_ptr<void> keepKitPictures() { return KitPictures::kept(); }

std::vector<uint32_t> paintFigure(const Person& person, const Clothes& clothes, int size) {
    // The surface draws straight into this vector and does not own it, so it is destroyed before
    // the vector is handed out. Each pixel is one number, 0xAARRGGBB.
    std::vector<uint32_t> pixels(size_t(size) * size_t(size));
    auto* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(pixels.data()), CAIRO_FORMAT_ARGB32, size, size, size * 4);
    cairo_t* pen = cairo_create(surface);
    // Paint's coordinates stay those of 1024: for a size of 2048 they are doubled.
    cairo_scale(pen, size / 1024.0, size / 1024.0);
    Paint(pen, person, clothes).all();
    cairo_destroy(pen);
    cairo_surface_destroy(surface);
    return pixels;
}

// `size` is that of the whole figure's texture, not of the result, so the face matches the one
// painted by paintFigure at the same size.
std::vector<uint32_t> paintFace(const Person& person, Feeling feels, int size) {
    const double scale = size / 1024.0;
    // Fractions are cut off, so whoever lays the pixels on a texture has to reckon the width and
    // height the same way.
    const int width = int(FacePlace::width * scale), height = int(FacePlace::height * scale);
    std::vector<uint32_t> pixels(size_t(width) * size_t(height));
    auto* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(pixels.data()), CAIRO_FORMAT_ARGB32, width, height, width * 4);
    cairo_t* pen = cairo_create(surface);
    cairo_scale(pen, scale, scale);
    // Comes after the scale and so counts in canvas units: the corner of FacePlace falls on pixel
    // 0, 0, and what lies outside the surface is cut off.
    cairo_translate(pen, -FacePlace::x, -FacePlace::y);
    // The empty Clothes lives to the end of this statement, long enough for head(), which does not
    // read it.
    Paint(pen, person, {}, feels).head();
    cairo_destroy(pen);
    cairo_surface_destroy(surface);
    return pixels;
}
