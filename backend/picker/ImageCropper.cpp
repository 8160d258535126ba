/*
 * Lets the player choose a part of a picture and hands it to a callback. Show stores the picture
 * and the callback; a filled original marks the cropper as busy until Close empties it. Pointer
 * handlers change chosen, which is kept in pixels of the picture, and Lay converts it into widget
 * positions through view and unitsPerPixel. Look changes what is seen, and Cut takes the result
 * from the full picture, not from the reduced one on the screen.
 */
#include "backend/picker/ImageCropper.hpp"

#include <algorithm>
#include <cmath>

#include "core/Utiliti.hpp"
#include "engine/core.hpp"
#include "engine/ui/ui.hpp"

static auto cropperExposed =
    Exposed<ImageCropper>("ImageCropper")
        .FIELD(form)
        .FIELD(area)
        .FIELD(shown)
        .FIELD(frame)
        .FIELD(corners)
        .FIELD(shades)
        .HANDLER(Apply)
        .HANDLER(Cancel);

constexpr float kSmallest = 16;    // pixels of the picture
constexpr Vec2 kArea{784, 440};    // units; as in the screen file
constexpr float kMargin = 0.12f;   // round the frame after zooming, as a share of its size
constexpr float kCorner = 34;      // units

PicturePtr pictureOf(const Bitmap& bitmap) {
    std::vector<uint8_t> rgba;
    rgba.reserve(bitmap.pixels.size() * 4);
    for (const uint32_t pixel : bitmap.pixels) {
        const uint32_t alpha = pixel >> 24;
        for (const int shift : {16, 8, 0})   // painters take colours that are not multiplied by alpha
            rgba.push_back(uint8_t(alpha ? std::min(255u, (pixel >> shift & 255) * 255 / alpha) : 0));
        rgba.push_back(uint8_t(alpha));
    }
    return painter().pixels(bitmap.width, bitmap.height, std::move(rgba));
}

ImageCropper::Settings ImageCropper::Settings::From(const Toggle& oval, const Toggle& autoZoom, const Widget& minAspect,
                                                    const Widget& maxAspect) {
    return {oval.on(), autoZoom.on(), Utiliti::parseFloat(minAspect.text()), Utiliti::parseFloat(maxAspect.text())};
}

void ImageCropper::onStart() {
    frame->onPress(this, [this](Vec2 pointer) { Grab(pointer); });
    frame->onDrag(this, [this](Vec2 pointer) { Move(pointer); });
    frame->onRelease(this, [this] { Release(); });
    for (int corner = 0; corner < int(corners.size()); ++corner) {
        // The index is captured by value, and Pull derives the sides to move from it, so the order
        // of corners matters.
        corners[corner]->onDrag(this, [this, corner](Vec2 pointer) { Pull(corner, pointer); });
        corners[corner]->onRelease(this, [this] { Release(); });
    }
    form->find<Button>("close")->onTap(this, [this] { Cancel(); });   // Escape taps it, too
}

void ImageCropper::Show(Bitmap picture, const Settings& how, Done whenDone) {
    // While a picture is open, or when the new one is empty, the call is ignored and its callback
    // is not called.
    if (original || !picture) return;
    original = std::move(picture);
    settings = how;
    done = std::move(whenDone);
    chosen = {0, 0, float(original.width), float(original.height)};
    // Corner 3 is the bottom right, so the frame stays at the top left and shrinks from the other
    // side: 800 by 600 with maxAspect 1 starts as 600 by 600 at 0, 0.
    KeepShape(3);
    form->open();
    Look({0, 0, float(original.width), float(original.height)});
}

// ---- the frame ------------------------------------------------------------------------------------------------------

Vec2 ImageCropper::PointInPicture(Vec2 pointer) const {
    const Vec2 corner = shown->cornersOnScreen().topLeft;
    // Screen pixels for one pixel of the picture. At a scale of 2 and 0.5 units per pixel this is
    // 1, so a pointer 30 to the right of the corner with view.x at 100 means 130. The result may
    // lie outside the picture; Move and Pull limit it.
    const float pixels = Ui::scale() * unitsPerPixel;
    return {view.x + (pointer.x - corner.x) / pixels, view.y + (pointer.y - corner.y) / pixels};
}

// Without this offset the frame's corner would jump to the pointer at the first move.
void ImageCropper::Grab(Vec2 pointer) { held = PointInPicture(pointer) - Vec2{chosen.x, chosen.y}; }

void ImageCropper::Move(Vec2 pointer) {
    if (!original) return;   // closed under the finger
    const Vec2 to = PointInPicture(pointer) - held;
    // The size stays as it is, so just the position is limited: a frame 300 wide in a picture of
    // 800 can go from 0 to 500.
    chosen.x = std::clamp(to.x, 0.0f, float(original.width) - chosen.w);
    chosen.y = std::clamp(to.y, 0.0f, float(original.height) - chosen.h);
    Lay();
}

void ImageCropper::Pull(int corner, Vec2 pointer) {
    if (!original) return;
    const Vec2 to = PointInPicture(pointer);
    float left = chosen.x, right = chosen.right(), top = chosen.y, bottom = chosen.bottom();
    // Odd corners are on the right, and 2 and 3 at the bottom. Only the two sides at the pulled
    // corner move, and stopping kSmallest before the opposite side keeps the frame from turning
    // over.
    if (corner % 2) right = std::clamp(to.x, left + kSmallest, float(original.width));
    else left = std::clamp(to.x, 0.0f, right - kSmallest);
    if (corner / 2) bottom = std::clamp(to.y, top + kSmallest, float(original.height));
    else top = std::clamp(to.y, 0.0f, bottom - kSmallest);
    chosen = {left, top, right - left, bottom - top};
    KeepShape(corner);
    Lay();
}

/// The side that is too long gives way, at the corner that is pulled.
void ImageCropper::KeepShape(int corner) {
    // Sides only get shorter, so the frame cannot leave the picture here. The old edges are needed
    // to keep the opposite corner still: 300 by 100 at x 50 with maxAspect 1.5 becomes 150 wide,
    // and pulled at the left its x becomes 350 - 150 = 200.
    const Rect before = chosen;
    if (settings.maxAspect > 0) chosen.w = std::min(chosen.w, chosen.h * settings.maxAspect);
    if (settings.minAspect > 0) chosen.h = std::min(chosen.h, chosen.w / settings.minAspect);
    if (corner % 2 == 0) chosen.x = before.right() - chosen.w;
    if (corner / 2 == 0) chosen.y = before.bottom() - chosen.h;
}

void ImageCropper::Release() {
    if (!settings.autoZoom || !original) return;
    // A frame of 200 by 100 at 50, 50 gets 24 on each side, so the view becomes 248 by 148 at 26,
    // 26. At the picture's edge the margin is cut off. Without autoZoom the view stays the whole
    // picture.
    const float aside = std::max(chosen.w, chosen.h) * kMargin;
    const Rect around = chosen.grown(aside);
    const float left = std::max(0.0f, around.x), top = std::max(0.0f, around.y);
    Look({left, top, std::min(float(original.width), around.right()) - left,
          std::min(float(original.height), around.bottom()) - top});
}

// ---- what is seen ---------------------------------------------------------------------------------------------------

static Bitmap part(const Bitmap& from, const Rect& place) {
    // Edges are rounded, not the size: 10.4 to 20.6 becomes 10 to 21, which is 11 pixels. The far
    // edges lie at least one pixel further, so the part is not empty; the source must not be empty
    // either.
    const int left = std::clamp(int(std::lround(place.x)), 0, from.width - 1),
              top = std::clamp(int(std::lround(place.y)), 0, from.height - 1),
              right = std::clamp(int(std::lround(place.right())), left + 1, from.width),
              bottom = std::clamp(int(std::lround(place.bottom())), top + 1, from.height);
    Bitmap out(right - left, bottom - top);
    for (int y = top; y < bottom; ++y)
        std::copy_n(from.pixels.begin() + ptrdiff_t(y) * from.width + left, out.width,
                    out.pixels.begin() + ptrdiff_t(y - top) * out.width);
    return out;
}

void ImageCropper::Look(Rect seen) {
    view = seen;
    // The tighter direction decides: a view of 1568 by 440 gives min(0.5, 1) = 0.5 and is shown as
    // 784 by 220. A small view is enlarged in the same way.
    unitsPerPixel = std::min(kArea.x / view.w, kArea.y / view.h);
    // The reduction serves the display alone, with twice the area's longer side, 1568, as its
    // limit.
    shown->picture(pictureOf(shrunk(part(original, view), int(std::max(kArea.x, kArea.y) * 2))));
    Lay();
}

static void place(Widget& widget, float x, float y, float w, float h) {
    widget.set("dx", text(x));
    widget.set("dy", text(y));
    // A shade can come out negative when the frame reaches beyond the view; it then gets no size.
    widget.set("w", text(std::max(0.0f, w)));
    widget.set("h", text(std::max(0.0f, h)));
}

void ImageCropper::Lay() {
    const float width = view.w * unitsPerPixel, height = view.h * unitsPerPixel;
    // Centres the view in the area: at a height of 220, y0 is (440 - 220) / 2 = 110.
    const float x0 = (kArea.x - width) / 2, y0 = (kArea.y - height) / 2;
    const float x = x0 + (chosen.x - view.x) * unitsPerPixel, y = y0 + (chosen.y - view.y) * unitsPerPixel;
    const float w = chosen.w * unitsPerPixel, h = chosen.h * unitsPerPixel;
    place(*shown, x0, y0, width, height);
    place(*frame, x, y, w, h);
    frame->set("radius", settings.oval ? text(std::min(w, h) / 2) : "0");
    // Half of kCorner is taken off so that the middle of each handle lies on the frame's corner.
    for (int i = 0; i < int(corners.size()); ++i)
        place(*corners[i], x + (i % 2 ? w : 0) - kCorner / 2, y + (i / 2 ? h : 0) - kCorner / 2, kCorner, kCorner);
    // The shades above and below take the full width, those at the sides just the frame's height,
    // so they meet without overlapping. The order must match shades, which may hold at most these
    // four.
    const Rect shade[] = {{x0, y0, width, y - y0},
                          {x0, y + h, width, y0 + height - y - h},
                          {x0, y, x - x0, h},
                          {x + w, y, x0 + width - x - w, h}};
    for (size_t i = 0; i < shades.size(); ++i) place(*shades[i], shade[i].x, shade[i].y, shade[i].w, shade[i].h);
}

// ---- the result -----------------------------------------------------------------------------------------------------

Bitmap ImageCropper::Cut() const {
    Bitmap cut = part(original, chosen);
    if (!settings.oval) return cut;
    for (int y = 0; y < cut.height; ++y)
        for (int x = 0; x < cut.width; ++x) {
            // Measures from pixel centres on a scale from -1 to 1. In a cut of 4 by 4 the first
            // pixel lies at -0.75, -0.75; the squares add up to 1.125, so it is cleared, while its
            // neighbour at -0.25, -0.75 with 0.625 stays.
            const float dx = (float(x) + 0.5f) * 2 / float(cut.width) - 1,
                        dy = (float(y) + 0.5f) * 2 / float(cut.height) - 1;
            if (dx * dx + dy * dy > 1) cut.pixels[size_t(y) * size_t(cut.width) + size_t(x)] = 0;
        }
    return cut;
}

void ImageCropper::Apply() {
    if (original) Close(Cut());
}
void ImageCropper::Cancel() {
    if (original) Close({});
}

void ImageCropper::Close(const Bitmap& cut) {
    form->close();
    // Picture and callback are taken out of the members before the call, so the callback runs once
    // and may call Show again at once; the local copy keeps its reference valid meanwhile.
    const Bitmap whole = std::exchange(original, {});
    if (const Done tell = std::exchange(done, nullptr)) tell(whole, cut);
}
