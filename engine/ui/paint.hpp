#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/colour.hpp"
#include "engine/base/math.hpp"

/// What widgets draw with. All of it goes through one batch: a picture of the interface is one or two draw calls.
/// Places are window pixels, origin at the top left, y down.

struct Rect {
    float x = 0, y = 0, w = 0, h = 0;
    constexpr float right() const { return x + w; }
    constexpr float bottom() const { return y + h; }
    constexpr Vec2 centre() const { return {x + w / 2, y + h / 2}; }
    constexpr bool holds(Vec2 p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < bottom(); }
    constexpr Rect grown(float by) const { return {x - by, y - by, w + 2 * by, h + 2 * by}; }
    constexpr bool operator==(const Rect&) const = default;
};

inline constexpr float kLineHeight = 1.32f;   ///< of a text's size, in every script

/// What both cover; without a size where they do not meet.
constexpr Rect common(Rect a, Rect b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    const float right = std::min(a.right(), b.right()), bottom = std::min(a.bottom(), b.bottom());
    return {x, y, std::max(right - x, 0.0f), std::max(bottom - y, 0.0f)};
}
constexpr bool meet(Rect a, Rect b) {
    const Rect both = common(a, b);
    return both.w > 0 && both.h > 0;
}

/// A filled, rounded, perhaps slanted box.
struct BoxLook {
    Colour fill{0, 0, 0, 0}, fill2{0, 0, 0, 0};   ///< a gradient from fill to fill2
    bool sideways = false;                        ///< gradient from left to right, not downwards
    float radius = 0;
    unsigned corners = 15;   ///< rounded ones: 1 top left, 2 top right, 4 bottom right, 8 bottom left
    float ring = 0;          ///< above 0: only a ring of this width inside the edge
    float softness = 1;      ///< of the edge; large for shadows and glows
    float skew = 0;          ///< how far the top leans to the right, as a share of the height
    Rect covered{};          ///< what something solid will hide: of a shadow only the rim is drawn
};

/// A picture that can be drawn at any size: an icon, a crest, a photo, a texture of the 3D side.
class Picture;
using PicturePtr = std::shared_ptr<const Picture>;

/// How a text is set. Equal styles share their glyphs.
struct TextStyle {
    float size = 15.5f;     ///< in pixels
    int weight = 500;       ///< 100 to 900
    int width = 100;        ///< 62 extra-condensed, 75 condensed, 87 semi-condensed, 100 normal
    bool slanted = false;   ///< Latin and Cyrillic only
    bool capitals = false;
    float spacing = 0;    ///< between letters, as a share of the size
    bool marks = false;   ///< what stands between <b> and </b> is set bold
    int lines = 0;        ///< a wrapped text ends in "…" after so many; 0: never
    bool operator==(const TextStyle&) const = default;
};

/// A text laid out for drawing: lines broken, glyphs chosen in all scripts, reading order settled.
/// Cached: asking for the same text again costs a look-up.
class TextBlock {
public:
    virtual ~TextBlock() = default;
    virtual Vec2 size() const = 0;   ///< of all lines: 1.32 x text size each
    virtual int lines() const = 0;
    virtual bool rightToLeft() const = 0;
    virtual bool shortened() const = 0;   ///< it ends in "…" for lack of room
    // For input fields. Places are counted in bytes of the UTF-8 text.
    virtual Rect caret(size_t place) const = 0;   ///< within the block, no width
    virtual size_t placeAt(Vec2 point) const = 0;
    virtual size_t step(size_t place, int steps) const = 0;   ///< by characters as people see them
    virtual size_t beside(size_t place, int way) const = 0;   ///< the next one on the screen: left -1, right 1
    virtual std::vector<Rect> selection(size_t from, size_t to) const = 0;
};
using TextBlockPtr = std::shared_ptr<const TextBlock>;

enum class Overflow { Cut, Wrap, Free };   ///< end in "…", go on in the next line, run on
enum class Side { Start, Centre, End };    ///< start is the reading side: right in Arabic

class Painter {
public:
    virtual ~Painter() = default;

    /// `room` is the width in pixels; what Wrap and Cut keep to. Lines stand within it by `side`, without a room within
    /// the longest of them.
    virtual TextBlockPtr layText(std::string_view text, const TextStyle& style, float room = 1e6f,
                                 Overflow overflow = Overflow::Cut, Side side = Side::Start) = 0;
    /// The language decides letter forms, capitals and the reading side: "en", "ar", "ja".
    virtual void language(std::string code) = 0;

    /// A drawing of assets/art by its name ("i-play", "crest-3", "emblems/star"), drawn at the size it is shown at;
    /// else a picture of that name that the build has made.
    virtual PicturePtr art(std::string_view name) = 0;
    /// A picture file (PNG, JPEG, SVG) by its path, read by a worker: it shows once it has arrived.
    virtual PicturePtr file(std::string path) = 0;
    /// A picture made while the game runs: 4 bytes a pixel, red first, rows from the top.
    virtual PicturePtr pixels(int width, int height, std::vector<uint8_t> rgba) = 0;
    /// A texture of the 3D side by its name there. It may change at any time.
    virtual PicturePtr texture(std::string name) = 0;
    /// What `draw` paints with this painter, origin at the picture's top left: boards, names on shirts, a group that
    /// fades as one. Not between begin() and end().
    virtual PicturePtr painted(int width, int height, const std::function<void()>& draw) = 0;
    /// The name under which the 3D side finds what painted(), pixels() or texture() gave. Empty without a window.
    virtual std::string textureName(const Picture& picture) const = 0;
    virtual bool ready(const Picture& picture) const = 0;
    virtual bool failed(const Picture& picture) const = 0;   ///< the file is no picture, or not there
    virtual bool solid(const Picture& picture) const = 0;    ///< it has been drawn and hides all that is behind
    virtual Vec2 size(const Picture& picture) const = 0;     ///< its own, in pixels; 0 until it is ready

    // ---- drawing, between begin() and end() of the frame, back to front
    virtual void begin() = 0;
    virtual void end() = 0;
    virtual bool drewTheSame() const { return false; }   ///< as between the begin() and end() before
    virtual void box(Rect place, const BoxLook& look) = 0;
    /// Its colours are multiplied by `ink`: icons are drawn white. Drawings fit into the place as their file says;
    /// all others fill it, cut at the edges where it has another shape. A place of negative width shows it mirrored.
    virtual void picture(Rect place, const Picture& picture, Colour ink = {}, float radius = 0,
                         unsigned corners = 15) = 0;
    /// A pattern repeated in tiles of the given size, within a rounded box.
    virtual void pattern(Rect place, const Picture& tile, float tileSize, Colour ink, float radius,
                         unsigned corners = 15) = 0;
    virtual void text(Vec2 topLeft, const TextBlock& block, Colour ink) = 0;

    virtual void pushClip(Rect area) = 0;   ///< cut to this and all clips around it
    virtual void popClip() = 0;
    /// Everything drawn until pop is scaled and turned about a point, and faded. Positive turns go to the left.
    virtual void pushScale(Vec2 about, float scale, Vec2 shift, float alpha, float turn_deg = 0) = 0;
    virtual void popScale() = 0;
};

/// The game's painter. Without a window it lays out the same texts and draws nothing.
Painter& painter();
