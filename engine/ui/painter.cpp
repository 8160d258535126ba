/*
 * Turns boxes, pictures, patterns and glyphs into textured quads in one batch, which a
 * render-target listener draws over a target's first viewport. A drawing call maps its place
 * through the innermost group in views_, put() builds and turns the four corners, and putClipped()
 * cuts them at the innermost clip. Drawing works between begin() and end(); while the renderer is
 * closed, begin() leaves drawing_ false and the drawing calls return at once. The atlas, batch,
 * glyphs and prints live from the first begin() with a window until the renderer closes, while
 * text layout sits outside them and needs no window.
 */
#include <Ogre.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/log.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/ui/batch.hpp"
#include "engine/ui/glyphs.hpp"
#include "engine/ui/prints.hpp"
#include "engine/ui/typesetter.hpp"

namespace {

/// What needs the window.
struct Canvas {
    // Glyphs and prints are built from the atlas, so it has to be declared before them; it then
    // also outlives them.
    Atlas atlas;
    Batch batch;
    Glyphs glyphs{atlas};
    Prints prints{atlas};
};

/// Draws the batch over whatever the target shows.
struct OnTop : Ogre::RenderTargetListener {
    Batch& batch;
    explicit OnTop(Batch& b) : batch(b) {}
    void postViewportUpdate(const Ogre::RenderTargetViewportEvent& event) override {
        // A target may have several viewports and reports each of them; the batch goes on the
        // first alone, so it is not drawn twice.
        if (event.source == event.source->getTarget()->getViewport(0)) batch.drawTo(*event.source);
    }
};

/// Colours are multiplied by alpha: so light can be added and edges stay clean.
uint32_t packed(Colour c, float alpha) {
    const float a = std::clamp(c.a * alpha, 0.0f, 1.0f);
    // Adding 0.5 rounds to the nearest step. White at alpha 0.5 gives 127.5 + 0.5 = 128 in all
    // four bytes: 0x80808080, with alpha on top and red lowest.
    const auto part = [](float value) { return uint32_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return part(a) << 24 | part(c.b * a) << 16 | part(c.g * a) << 8 | part(c.r * a);
}
// Mixes two packed colours byte by byte. The share must lie within 0 and 1, or a sum could spill
// into the byte next to it.
uint32_t mixed(uint32_t a, uint32_t b, float share) {
    if (a == b) return a;
    uint32_t sum = 0;
    for (int shift = 0; shift < 32; shift += 8)
        sum |= uint32_t(std::lround(mix(float(a >> shift & 255), float(b >> shift & 255), share))) << shift;
    return sum;
}
// The point at a share of the way from a to b, for cutting a quad's edge. Half size, radius,
// softness, ring and corner bits are the same at all corners of a quad, so the copy of a supplies
// them.
Corner between(const Corner& a, const Corner& b, float share) {
    Corner c = a;
    c.at = mix(a.at, b.at, share);
    c.texture = mix(a.texture, b.texture, share);
    c.inBox = mix(a.inBox, b.inBox, share);
    c.colour = mixed(a.colour, b.colour, share);
    return c;
}

/// On whole pixels lines are sharp, and neighbours leave no gap.
Rect onPixels(Rect r) {
    // Both edges are rounded, not the width: from 0.4 with a width of 10.3 the right edge 10.7
    // goes to 11, and a neighbour starting at 10.7 goes to 11 too. Rounding the width to 10 would
    // leave a gap.
    const float x = std::round(r.x), y = std::round(r.y);
    return {x, y, std::round(r.right()) - x, std::round(r.bottom()) - y};
}
/// The middle part of a texture of that shape which fills a place of another one.
Rect middlePart(Vec2 size, Rect place) {
    // With a side of no length there is no shape to compare and a division by zero to avoid, so
    // the whole texture is taken.
    if (size.x <= 0 || size.y <= 0 || place.w <= 0 || place.h <= 0) return {0, 0, 1, 1};
    // A texture of 200 x 100 in a square place is 2 times wider: half of its width is shown, from
    // 0.25 to 0.75, at full height. In a place of 400 x 100 the ratio is 0.5 and the height is
    // halved instead.
    const float wider = (size.x / size.y) / (place.w / place.h);
    const float w = wider > 1 ? 1 / wider : 1, h = wider < 1 ? wider : 1;
    return {(1 - w) / 2, (1 - h) / 2, w, h};
}

/// A turn of window pixels about a point.
struct Spin {
    // Cosine and sine of the turn. Down goes to (-right.y, right.x), so one unit vector describes
    // the whole turn and lengths are kept.
    Vec2 right{1, 0}, shift;   ///< where the direction to the right goes
    bool turns = false;
    Vec2 operator()(Vec2 p) const {
        return {p.x * right.x - p.y * right.y + shift.x, p.x * right.y + p.y * right.x + shift.y};
    }
};

class GamePainter : public Painter {
public:
    GamePainter() {
        // Atlas and batch have to go while the renderer is still there, so the canvas is closed
        // from its hook and not by this object's end.
        Renderer::beforeClose([this] { closeCanvas(); });
        Renderer::beforeRelease([this] {
            if (canvas_) canvas_->prints.forgetUnseen(2);
        });
    }
    TextBlockPtr layText(std::string_view text, const TextStyle& style, float room, Overflow overflow,
                         Side side) override {
        return typesetter_.set(text, style, room, overflow, side);
    }
    void language(std::string code) override { typesetter_.language(std::move(code)); }

    PicturePtr art(std::string_view name) override { return shelf_.art(name); }
    PicturePtr file(std::string path) override { return shelf_.file(path); }
    PicturePtr pixels(int width, int height, std::vector<uint8_t> rgba) override;
    PicturePtr texture(std::string name) override;
    PicturePtr painted(int width, int height, const std::function<void()>& draw) override;
    std::string textureName(const Picture& picture) const override {
        return Renderer::isOpen() ? picture.texture : std::string();
    }
    bool ready(const Picture& picture) const override { return !picture.failed; }
    bool failed(const Picture& picture) const override { return picture.failed; }
    bool solid(const Picture& picture) const override {
        // With no copies the answer is false, as it is right after forgetCopies().
        return std::ranges::any_of(picture.copies, [](const auto& copy) { return copy->own && copy->opaque; });
    }
    Vec2 size(const Picture& picture) const override { return picture.size; }

    void begin() override;
    void end() override;
    bool drewTheSame() const override { return canvas_ && canvas_->batch.repeatsTheLast(); }
    void box(Rect place, const BoxLook& look) override;
    void picture(Rect place, const Picture& picture, Colour ink, float radius, unsigned corners) override;
    void pattern(Rect place, const Picture& tile, float tileSize, Colour ink, float radius, unsigned corners) override;
    void text(Vec2 topLeft, const TextBlock& block, Colour ink) override;

    // The area is mapped by the group open at this moment; a later pushScale() does not move it.
    // Meeting it with the clip around it means that a nested clip can only shrink. Each push needs
    // its pop.
    void pushClip(Rect area) override { clips_.push_back(common(clip(), moved(area))); }
    void popClip() override { clips_.pop_back(); }
    void pushScale(Vec2 about, float scale, Vec2 shift, float alpha, float turn_deg) override;
    // The first view belongs to the painter and must stay: view() reads the last one without
    // asking whether there is any.
    void popScale() override { views_.pop_back(); }

private:
    /// How groups are scaled, moved and faded.
    struct View {
        float scale = 1;
        Vec2 shift;
        float alpha = 1;
        Spin spin;
    };
    /// The rounded box that cuts a quad.
    struct Cut {
        Rect box;
        float radius = 0, softness = 1, ring = 0;
        unsigned corners = 15;
    };
    using Colours = std::array<uint32_t, 4>;   // clockwise from the top left

    const View& view() const { return views_.back(); }
    Rect clip() const { return clips_.empty() ? Rect{-1e5f, -1e5f, 2e5f, 2e5f} : clips_.back(); }
    // Exactly 1, not nearly: places are rounded to whole pixels only then. A turn does not count
    // here, so readingOf() and box() ask for it separately.
    bool still() const { return view().scale == 1; }
    /// In a group that is shown much larger than it is laid out, letters and icons are drawn so many times finer.
    int fineness() const { return std::clamp(int(view().scale + 0.6f), 1, 3); }
    Vec2 moved(Vec2 p) const { return p * view().scale + view().shift; }
    Rect moved(Rect r) const {
        const Vec2 at = moved(Vec2{r.x, r.y});
        return {at.x, at.y, r.w * view().scale, r.h * view().scale};
    }
    /// Where something at rest lies; while its group grows or shrinks it glides.
    Rect settled(Rect place) const { return still() ? onPixels(moved(place)) : moved(place); }
    bool visible(Rect r) const {
        // The place is not turned yet, so it cannot be held against the clip; putClipped() does
        // that with the turned corners.
        if (view().spin.turns) return r.w > 0 && r.h > 0;
        return r.w > 0 && r.h > 0 && common(r, clip()).w > 0 && common(r, clip()).h > 0;
    }
    Colours plain(Colour ink) const {
        const uint32_t c = packed(ink, view().alpha);
        return {c, c, c, c};
    }
    /// Window pixels from here on.
    void put(const Print& print, Rect place, Rect part, const Cut& cut, const Colours& colours, float lean = 0);
    void putClipped(const Ogre::TexturePtr& texture, Reading reading, std::array<Corner, 4> corners);
    Reading readingOf(const Print& print, Rect place, Rect part) const;
    void openCanvas();
    void closeCanvas();

    Typesetter typesetter_;
    PictureShelf shelf_;
    // Empty until the first begin() with an open window, and again after closeCanvas(). drawing_
    // is set only once it exists, so the drawing methods need to ask for drawing_ alone.
    std::unique_ptr<Canvas> canvas_;
    // Refers to the batch inside canvas_, so it is declared after it and goes first.
    std::unique_ptr<OnTop> onTop_;
    std::vector<Rect> clips_;
    std::vector<View> views_{View{}};
    bool drawing_ = false;
    // Counts up for pixels() and painted() together, so that no two textures get the same name.
    int texturesMade_ = 0;
    Ogre::Camera* blind_ = nullptr;   // films nothing: for pictures with only an interface in them
};

void GamePainter::openCanvas() {
    canvas_ = std::make_unique<Canvas>();
    onTop_ = std::make_unique<OnTop>(canvas_->batch);
    drawing::window().addListener(onTop_.get());
    blind_ = drawing::scene().createCamera("interface/blind");
}

void GamePainter::closeCanvas() {
    if (!canvas_) return;
    // The order matters: first the window stops calling the listener, then the pictures drop their
    // copies, and only then do listener and canvas go.
    drawing::window().removeListener(onTop_.get());
    shelf_.forgetCopies();
    onTop_.reset();
    canvas_.reset();
}

void GamePainter::begin() {
    // Also catches painted() called in the middle of a frame, which would otherwise clear the
    // batch of that frame.
    check(!drawing_, "the painter is drawing already");
    if (!Renderer::isOpen()) return;
    if (!canvas_) openCanvas();
    drawing_ = true;
    canvas_->batch.clear();
    canvas_->atlas.begin();
    canvas_->prints.begin();
}

void GamePainter::end() {
    // Whatever stayed open would shift or cut the next picture as well. Clips and groups are kept
    // without a window too, so this holds there just the same.
    check(clips_.empty() && views_.size() == 1, "a clip or a scale is still open at the end of the picture");
    if (drawing_) canvas_->prints.finish();
    drawing_ = false;
}

void GamePainter::pushScale(Vec2 about, float scale, Vec2 shift, float alpha, float turn_deg) {
    const View& outer = view();
    // Folds the new group into the outer one, so that one view maps straight to window pixels.
    // With about at x = 100, scale 2 and no shift, the shift becomes -100: 100 stays at 100 and
    // 110 goes to 120.
    View inner{outer.scale * scale, moved(about * (1 - scale) + shift), outer.alpha * alpha, outer.spin};
    if (turn_deg != 0) {
        const Vec2 middle = moved(about + shift);
        Spin own{{std::cos(turn_deg * kDegree), -std::sin(turn_deg * kDegree)}, {}, true};   // pixels count downwards
        // Own has no shift yet here, so own(middle) only turns; the difference is what brings the
        // middle back to its place.
        own.shift = middle - own(middle);
        // Own turn first, then the outer one. A direction must not be moved, so the outer shift is
        // taken off again; the own shift is a place and gets the full outer turn.
        inner.spin = {outer.spin(own.right) - outer.spin.shift, outer.spin(own.shift), true};
    }
    views_.push_back(inner);
}

void GamePainter::put(const Print& print, Rect place, Rect part, const Cut& cut, const Colours& colours, float lean) {
    // A slanted box reaches beyond its place, so the test takes in a margin for the lean. Strips
    // of no size, as box() may pass, end here too.
    if (!visible(place.grown(std::fabs(lean) * place.h))) return;
    std::array<Corner, 4> corners;
    const Vec2 middle = cut.box.centre();
    for (size_t i = 0; i < 4; ++i) {
        // Corners run clockwise from the top left, as in Colours; right and down are 0 or 1 and
        // pick the edge.
        const float right = i == 1 || i == 2, down = i >= 2;
        Corner& c = corners[i];
        c.at = {place.x + right * place.w, place.y + down * place.h};
        c.texture = {part.x + right * part.w, part.y + down * part.h};
        // Measured before leaning and turning, so rounding and ring are worked out in the upright
        // box, whatever the corner's place on the window.
        c.inBox = c.at - middle;
        // Leans about the middle of the box: at height 40 and lean 0.25 the top moves 5 to the
        // right and the bottom 5 to the left, together a quarter of the height.
        c.at.x -= c.inBox.y * lean;
        if (view().spin.turns) c.at = view().spin(c.at);
        c.half = {cut.box.w / 2, cut.box.h / 2};
        // No more than half the shorter side, so a large radius makes round ends and opposite
        // corners do not overlap.
        c.radius = std::min({cut.radius, c.half.x, c.half.y});
        c.softness = cut.softness, c.ring = cut.ring, c.corners = float(cut.corners);
        c.colour = colours[i];
    }
    putClipped(print.texture, readingOf(print, place, part), corners);
}

// Picks how the texture is read. Sharp needs one texel for each pixel: half of a texture 256 wide
// fits a place 128 wide. Opaque comes only on top of that, and anything scaled, gliding or turned
// is read smoothly.
Reading GamePainter::readingOf(const Print& print, Rect place, Rect part) const {
    const auto equal = [](float share, size_t pixels, float shown) {   // no share at all: a white dot
        // The share of a mirrored picture is negative, hence its absolute value.
        return share == 0 || std::fabs(std::fabs(share) * float(pixels) - shown) < 0.01f;
    };
    const bool sharp = still() && !view().spin.turns && equal(part.w, print.texture->getWidth(), place.w) &&
                       equal(part.h, print.texture->getHeight(), place.h);
    return !sharp ? Reading::Smooth : print.opaque ? Reading::Opaque : Reading::Sharp;
}

void GamePainter::putClipped(const Ogre::TexturePtr& texture, Reading reading, std::array<Corner, 4> quad) {
    // The clip stays upright in window pixels while the corners may be turned or slanted, so a cut
    // can leave a shape of other than four corners.
    const Rect area = clip();
    std::vector<Corner> shape(quad.begin(), quad.end());
    // Cut off what lies beyond each side in turn.
    const auto cutAt = [&shape](auto inside) {   // above 0: inside
        std::vector<Corner> rest;
        for (size_t i = 0; i < shape.size(); ++i) {
            const Corner &a = shape[i], &b = shape[(i + 1) % shape.size()];
            const float da = inside(a.at), db = inside(b.at);
            if (da >= 0) rest.push_back(a);
            // A new corner where the edge crosses the side: with a 3 inside and b 1 outside it
            // lies at 3 / (3 + 1) of the way. A corner exactly on the side is kept by the line
            // above and needs no second one.
            if ((da > 0 && db < 0) || (da < 0 && db > 0)) rest.push_back(between(a, b, da / (da - db)));
        }
        shape = std::move(rest);
    };
    const bool within = std::ranges::all_of(quad, [&](const Corner& c) {
        return c.at.x >= area.x && c.at.y >= area.y && c.at.x <= area.right() && c.at.y <= area.bottom();
    });
    if (!within) {
        cutAt([&](Vec2 p) { return p.x - area.x; });
        cutAt([&](Vec2 p) { return area.right() - p.x; });
        cutAt([&](Vec2 p) { return p.y - area.y; });
        cutAt([&](Vec2 p) { return area.bottom() - p.y; });
    }
    // Splits the convex shape into quads around its first corner. Five corners give 0 1 2 3 and 0
    // 3 4 4, the last one a triangle with a doubled corner. Fewer than three corners give nothing.
    for (size_t i = 1; i + 1 < shape.size(); i += 2) {
        const Corner part[4] = {shape[0], shape[i], shape[i + 1], shape[std::min(i + 2, shape.size() - 1)]};
        canvas_->batch.quad(texture, reading, part);
    }
}

void GamePainter::box(Rect place, const BoxLook& look) {
    if (!drawing_) return;
    const bool soft = look.softness > 1.5f;
    // Rounding to pixels only helps a crisp upright edge; soft and slanted boxes keep their exact
    // place.
    const Rect box = soft || look.skew != 0 ? moved(place) : settled(place);
    const uint32_t first = packed(look.fill, view().alpha);
    // A second colour of four zeros means no gradient. To fade out, give it a colour with alpha 0
    // that is not all zeros.
    const uint32_t last = look.fill2 == Colour{0, 0, 0, 0} ? first : packed(look.fill2, view().alpha);
    if (first == 0 && last == 0) return;
    const Colours colours = look.sideways ? Colours{first, last, last, first} : Colours{first, first, last, last};
    // An ordinary edge stays one pixel soft at any scale; only shadows and glows grow with their
    // group.
    const float scale = view().scale, softness = soft ? look.softness * scale : 1;
    const Rect all = box.grown(softness / 2);
    const Cut cut{box, look.radius * scale, softness, look.ring * scale, look.corners};
    const Vec2 dot = canvas_->atlas.whiteDot();
    // Between its round corners a large opaque box needs neither blending nor a look at its edges.
    constexpr float kLarge_px2 = 20000;
    const float corner = std::ceil(std::min({cut.radius, box.w / 2, box.h / 2}));
    const Rect middle{box.x, box.y + corner, box.w, box.h - 2 * corner};
    // The top byte of the two colours joined by "and" is 255 only if both are fully opaque, so a
    // gradient with one clear end does not pass.
    const bool solid = (first & last) >> 24 == 255 && !soft && look.ring <= 0 && look.skew == 0 && still();
    if (solid && !view().spin.turns && middle.w * middle.h > kLarge_px2) {
        // Three bands: the top and the bottom with the round corners are blended, the middle is
        // marked opaque. A box of 300 x 200 with radius 10 has a middle of 300 x 180, well above
        // the limit.
        for (const Rect& part : {Rect{all.x, all.y, all.w, middle.y - all.y}, middle,
                                 Rect{all.x, middle.bottom(), all.w, all.bottom() - middle.bottom()}}) {
            clips_.push_back(common(clip(), part));   // cut, so that a gradient goes on
            put({canvas_->atlas.texture(), {}, part == middle}, part == middle ? box : all, {dot.x, dot.y, 0, 0}, cut,
                colours);
            clips_.pop_back();
        }
        return;
    }
    const auto fill = [&](Rect part) {
        // The cut remains that of the whole box, so strips of it join without rounding corners of
        // their own.
        put({canvas_->atlas.texture()}, part, {dot.x, dot.y, 0, 0}, cut, colours, look.skew);
    };
    // Empty and hidden pixels cost as much as others. Worth four quads for one when there are many.
    constexpr float kWorthIt_px = 32;
    // Of a ring the inside is empty: a box of 200 x 100 with radius 12 and ring 2 is drawn in by
    // 13 and leaves out 174 x 74. Otherwise it is the covered part, which has no size unless it
    // was given.
    const Rect hole = look.ring > 0 ? box.grown(-1 - std::max(cut.radius, cut.ring)) : moved(look.covered);
    // With two colours each strip would start the gradient anew, so such a box is filled in one
    // piece.
    if (hole.w < kWorthIt_px || hole.h < kWorthIt_px || first != last || look.skew != 0) return fill(all);
    fill({all.x, all.y, all.w, hole.y - all.y});
    fill({all.x, hole.bottom(), all.w, all.bottom() - hole.bottom()});
    fill({all.x, hole.y, hole.x - all.x, hole.h});
    fill({hole.right(), hole.y, all.right() - hole.right(), hole.h});
}

void GamePainter::picture(Rect place, const Picture& picture, Colour ink, float radius, unsigned corners) {
    if (!drawing_ || picture.failed) return;
    const bool mirrored = place.w < 0;
    // A place at x = 100 with width -40 becomes x = 60 with width 40. From here on widths are
    // positive, as visible() demands; the texture part is flipped further down instead.
    if (mirrored) place = {place.right(), place.y, -place.w, place.h};
    const Rect box = settled(place);
    if (!visible(box)) return;
    std::optional<Print> print;
    if (picture.kind == Picture::Kind::Texture) {
        if (auto texture = Ogre::TextureManager::getSingleton().getByName(picture.texture, Ogre::RGN_DEFAULT))
            print = Print{texture, middlePart({float(texture->getWidth()), float(texture->getHeight())}, box), false};
    } else {
        // The size before the group's scale, so a growing group does not ask for a new print at
        // each step; only small pictures get finer ones, in whole multiples.
        const Rect size = onPixels({0, 0, place.w, place.h});
        constexpr float kLargestIcon_px = 128;
        const int times = std::max(size.w, size.h) <= kLargestIcon_px ? fineness() : 1;
        print = canvas_->prints.print(picture, int(size.w) * times, int(size.h) * times);
    }
    if (!print) return;
    if (mirrored) print->part = {print->part.right(), print->part.y, -print->part.w, print->part.h};
    const Colours colours = plain(ink);
    // Tinting, fading or round corners let the background through, even if the picture itself has
    // no gaps.
    print->opaque = print->opaque && colours[0] == 0xFFFFFFFF && radius <= 0;
    put(*print, box, print->part, {box, radius * view().scale, 1, 0, corners}, colours);
}

void GamePainter::pattern(Rect place, const Picture& tile, float tileSize, Colour ink, float radius, unsigned corners) {
    if (!drawing_ || tile.failed) return;
    constexpr int kPrint_px = 256;   // several tiles in one quad
    // A tile size of 30 gives 8 tiles in a print of 240 pixels; 300 gives a single one. The least
    // size of 4 keeps the steps below from becoming zero.
    const int size = std::max(4, int(std::lround(tileSize))), times = std::max(1, kPrint_px / size);
    const Rect box = settled(place);
    if (!visible(box)) return;
    const auto print = canvas_->prints.pattern(tile, size, times);
    if (!print) return;
    const float step = float(size * times) * view().scale;
    const Cut cut{box, radius * view().scale, 1, 0, corners};
    const Colours colours = plain(ink);
    for (float y = box.y; y < box.bottom(); y += step)
        for (float x = box.x; x < box.right(); x += step) {
            const Rect quad = common({x, y, step, step}, box);
            // A quad cut short at the right or bottom takes the same share of the print, so the
            // tiles there are cut and not squeezed.
            put(*print, quad,
                {print->part.x, print->part.y, print->part.w * quad.w / step, print->part.h * quad.h / step}, cut,
                colours);
        }
}

void GamePainter::text(Vec2 topLeft, const TextBlock& block, Colour ink) {
    if (!drawing_) return;
    // The block has to come from layText() of this painter; the cast does not check it.
    const auto& text = static_cast<const TypesetText&>(block);
    const Colours colours = plain(ink);
    const Rect everything{-1e6f, -1e6f, 2e6f, 2e6f};
    for (const PlacedGlyph& glyph : text.glyphs()) {
        Vec2 at = moved(topLeft + Vec2{glyph.x, glyph.y});
        int step = 0;
        if (still()) {
            // Rounded to a step first and split afterwards, so that a carry reaches the next
            // pixel. If kSteps were 4, 10.3 would give 41 steps, pixel 10 and step 1, and 10.95
            // would give 44, pixel 11 and step 0.
            const float steps = std::round(at.x * Glyphs::kSteps);
            at = {std::floor(steps / Glyphs::kSteps), std::round(at.y)};
            step = int(steps - at.x * Glyphs::kSteps);
        }
        const auto* cell =
            canvas_->glyphs.cell(typesetter_.font(glyph.font), glyph.font, glyph.glyph, step, fineness());
        if (!cell) continue;
        const float scale = view().scale;
        // The cut box is far larger than any window, so glyphs get no rounded or softened edge
        // from it.
        put({canvas_->atlas.texture()},
            {at.x + cell->left * scale, at.y + cell->top * scale, cell->width * scale, cell->height * scale},
            cell->inTexture, {everything}, colours);
    }
}

// ---- pictures made while the game runs

PicturePtr GamePainter::texture(std::string name) {
    auto picture = std::make_shared<Picture>();
    picture->texture = std::move(name);
    // A name not known yet is no failure: the size is just not filled in, and picture() looks the
    // texture up again at each drawing.
    if (Renderer::isOpen())
        if (auto known = Ogre::TextureManager::getSingleton().getByName(picture->texture, Ogre::RGN_DEFAULT))
            picture->size = {float(known->getWidth()), float(known->getHeight())};
    return picture;
}

// The picture's size must be set before, as the texture is made from it. The number must be a new
// one, because the manager does not accept a name twice.
static Ogre::TexturePtr giveOwnTexture(Picture& picture, int number, int usage) {
    picture.texture = text("interface/made-", number);
    picture.ownsTexture = true;
    return Ogre::TextureManager::getSingleton().createManual(
        picture.texture, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, Ogre::uint(picture.size.x), Ogre::uint(picture.size.y),
        0, Ogre::PF_BYTE_RGBA, usage);
}

PicturePtr GamePainter::pixels(int width, int height, std::vector<uint8_t> rgba) {
    // Widened before multiplying, so that large sizes do not overflow an int.
    check(rgba.size() == size_t(width) * size_t(height) * 4, "a picture of ", width, " x ", height,
          " needs other pixels");
    auto picture = std::make_shared<Picture>();
    picture->size = {float(width), float(height)};
    if (!Renderer::isOpen()) return picture;
    // Multiplies the colours by alpha, as packed() does for inks. 200 at alpha 128 gives (25600 +
    // 127) / 255 = 100. Alpha itself stays as it is.
    for (size_t i = 0; i < rgba.size(); i += 4)
        for (size_t c = 0; c < 3; ++c) rgba[i + c] = uint8_t((rgba[i + c] * rgba[i + 3] + 127) / 255);
    auto texture = giveOwnTexture(*picture, ++texturesMade_, Ogre::TU_DEFAULT);
    texture->getBuffer()->blitFromMemory(
        Ogre::PixelBox(Ogre::uint32(width), Ogre::uint32(height), 1, Ogre::PF_BYTE_RGBA, rgba.data()));
    return picture;
}

PicturePtr GamePainter::painted(int width, int height, const std::function<void()>& draw) {
    auto picture = std::make_shared<Picture>();
    picture->size = {float(width), float(height)};
    if (!Renderer::isOpen()) return picture;
    auto texture = giveOwnTexture(*picture, ++texturesMade_, Ogre::TU_RENDERTARGET);
    bool complete = false;
    // draw() may run up to three times, so it has to paint the same each time and should change
    // nothing else. After the third try the picture is taken as it is.
    for (int tries = 0; tries < 3 && !complete;
         ++tries) {   // anew when the atlas was full: nobody paints it again later
        begin();
        canvas_->prints.waitForAll(true);
        draw();
        canvas_->prints.waitForAll(false);
        end();
        complete = !canvas_->atlas.full();
    }
    auto* target = texture->getBuffer()->getRenderTarget();
    target->setAutoUpdated(false);
    auto* whole = target->addViewport(blind_);
    whole->setBackgroundColour(Ogre::ColourValue::ZERO);
    // No object of the scene passes this mask; with overlays, skies and shadows off as well, only
    // the batch gets onto the clear background.
    whole->setVisibilityMask(0);
    whole->setOverlaysEnabled(false);
    whole->setSkiesEnabled(false);
    whole->setShadowsEnabled(false);
    target->addListener(onTop_.get());
    // Draws at once: the update calls the listener, which puts the batch on this only viewport. It
    // must come after end() and before the batch is cleared.
    target->update();
    target->removeAllListeners();
    target->removeAllViewports();
    // Otherwise the window's listener would show these quads if a frame were rendered before the
    // next begin().
    canvas_->batch.clear();
    return picture;
}

}   // namespace

Painter& painter() {
    static GamePainter painter;
    return painter;
}
