#include <unicode/locid.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <cmath>

#include "engine/animation/animator.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/digits.hpp"
#include "engine/ui/node.hpp"
#include "engine/ui/stage.hpp"

namespace ui {
namespace {

constexpr float kSlack_px = 1;   // sums of widths end a little beside what the letters were measured with

/// Lighter or darker than it is, also where it has no colour yet.
Colour lit(Colour c, float light) {
    if (light == 0) return c;
    const float share = std::fabs(light), tone = light > 0 ? 1.0f : 0.0f, rest = c.a * (1 - share), all = share + rest;
    const auto over = [&](float part) { return (tone * share + part * rest) / all; };
    return {over(c.r), over(c.g), over(c.b), all};
}

Colour shadowColour(float strength) {
    static const Colour shade = colour("shade");
    return shade.faded(strength);
}

float radiusOf(const Look& look, Rect place, float scale) {
    return std::min({look.radius * scale, place.w / 2, place.h / 2});
}

unsigned leftAndRightSwapped(unsigned corners) { return (corners & 5) << 1 | (corners & 10) >> 1; }

void drawBox(Canvas& canvas, Rect place, const Look& look) {
    const float scale = canvas.scale;
    BoxLook box{.radius = radiusOf(look, place, scale), .corners = look.corners, .skew = look.skew};
    if (look.shadow.strength > 0) {
        BoxLook shadow = box;
        shadow.fill = shadow.fill2 = shadowColour(look.shadow.strength);
        shadow.softness = look.shadow.blur * 2 * scale;
        Rect below = place;
        below.y += look.shadow.drop * scale;
        // Most of a shadow is hidden: the box over it is opaque, or, when it has no colour, what fills it is.
        const bool glass = (look.fill.a > 0 && look.fill.a < 1) || (look.fill2.a > 0 && look.fill2.a < 1);
        if (!glass) shadow.covered = place.grown(-1 - 0.3f * box.radius);   // 0.3: what round corners leave open
        canvas.painter.box(below, shadow);
    }
    if (look.glow.a > 0) {
        BoxLook glow = box;
        glow.fill = glow.fill2 = look.glow;
        glow.softness = std::min(place.w, place.h);
        canvas.painter.box(place.grown(glow.softness / 2), glow);
    }
    box.fill = lit(look.fill, look.light);
    box.fill2 = lit(look.fill2, look.light);
    box.sideways = look.sideways;
    if (box.fill.a > 0 || box.fill2.a > 0) canvas.painter.box(place, box);
    if (!look.pattern.empty()) {
        const auto tile = canvas.painter.art(look.pattern);
        const float size = Theme::size("tile-" + look.pattern).value_or(44) * scale;
        if (tile) canvas.painter.pattern(place, *tile, size, look.patternInk, box.radius, look.corners);
    }
}

/// Over the widget's own picture, so that photos can have a frame.
void drawLine(Canvas& canvas, Rect place, const Look& look) {
    if (look.line.a <= 0 || look.lineWidth <= 0) return;
    canvas.painter.box(place, {.fill = look.line,
                               .radius = radiusOf(look, place, canvas.scale),
                               .corners = look.corners,
                               .ring = std::max(1.0f, look.lineWidth * canvas.scale),
                               .skew = look.skew});
}

/// Gold between dark edges, to be seen on night, cream and gold alike. Where a list leaves no room, it moves inwards.
void drawFocus(Canvas& canvas, Rect place, const Look& look) {
    static const Colour edge = colour("night0"), gold = colour("gold1");
    const float s = canvas.scale, gap = 5 * s;
    const Rect outer = common(place.grown(gap), canvas.clip);
    if (outer.w <= 2 * gap || outer.h <= 2 * gap) return;
    const float radius = radiusOf(look, place, s) + gap;
    const auto ring = [&](Colour ink, float inwards, float width) {
        canvas.painter.box(
            outer.grown(-inwards),
            {.fill = ink, .radius = radius - inwards, .corners = look.corners, .ring = width, .skew = look.skew});
    };
    ring(edge, 0, gap);
    ring(gold, 1.25f * s, 2.5f * s);
}

bool touches(Rect a, Rect b) { return a.x < b.right() && b.x < a.right() && a.y < b.bottom() && b.y < a.bottom(); }

/// Keeps the widget over what it follows. False while that cannot be seen.
bool carry(Node& node, const Canvas& canvas) {
    const auto centre = node.centreOverTarget(canvas.share);
    if (!centre) return false;
    node.carried = *centre - canvas.origin - node.place.centre();
    return true;
}

/// Texts that follow something never lie on each other: the first one keeps the place.
bool findsRoom(Node& node, Canvas& canvas) {
    if (node.words().empty()) return true;
    const Rect place = node.onScreen();
    if (std::ranges::any_of(canvas.labels, [&](Rect other) { return touches(place.grown(-2), other); })) return false;
    canvas.labels.push_back(place);
    return true;
}

}   // namespace

std::optional<Vec2> seenAt(Vec3 world, float share) {
    const Lens* lens = Lens::filming();
    if (!lens) return {};
    const Vec3 seen = lens->toScreen(world, share);
    return seen.z > 0 ? std::optional(Vec2{seen.x, seen.y}) : std::nullopt;
}

Vec3 Follow::place(float share) const {
    auto* figure = bone.empty() ? nullptr : target->get<Animator>();
    const Bone held = figure ? figure->bone(bone) : Bone();
    return (held ? held.shown(share) : target->shown(share).position) + metres;
}

Rect Canvas::pixels(Rect r) const {
    const float x = std::round((origin.x + r.x) * scale), y = std::round((origin.y + r.y) * scale);
    return {x, y, std::round((origin.x + r.right()) * scale) - x, std::round((origin.y + r.bottom()) * scale) - y};
}

Rect Node::innerPixels(Rect at) const {
    const Rect room = inner();
    const float scale = stage.scale;
    return {at.x + room.x * scale, at.y + room.y * scale, at.w - (place.w - room.w) * scale,
            at.h - (place.h - room.h) * scale};
}

Look Node::look(double now) {
    if (!blend) return design->look;
    const float share = float(now - blend->start) / blend->seconds;
    if (share >= 1) {
        blend = nullptr;
        return design->look;
    }
    return mix(blend->from, design->look, std::clamp(share, 0.0f, 1.0f));
}

bool Node::rests(double now) {
    const Motion motion = widget.motion(now);
    const Pose& pose = widget.object().local();
    const Look look = this->look(now);
    return look.alpha == 1 && look.zoom == 1 && motion.alpha == 1 && motion.zoom == 1 && motion.shift == Vec2{} &&
           !follow && pose.position == Vec3{} && pose.turn == Quat{} && pose.scale == Vec3{1, 1, 1};
}

bool Node::hidesWindow(double now) {
    if (!rests(now)) return false;
    arrange();
    return std::ranges::any_of(below, [&](Node* node) {
        const Picture* own = node->picture();
        return own && node->place == Rect{0, 0, place.w, place.h} && node->design->look.radius == 0 &&
               !node->design->look.hasInk && painter().solid(*own) && node->rests(now);
    });
}

void Node::draw(Canvas& canvas, Colour ink) {
    Look now = look(canvas.now);
    if (now.alpha <= 0 || (follow && !(carry(*this, canvas) && findsRoom(*this, canvas)))) return;
    if (mirrored) now.corners = leftAndRightSwapped(now.corners);
    widget.drawBehind(canvas);
    const Motion motion = widget.motion(canvas.now);
    // What code does to the object: scale and place, as it would with one of the scene.
    const Pose pose = widget.object().shownLocal(canvas.share);
    const Vec2 shift = carried + Vec2{pose.position.x, -pose.position.y} + motion.shift;
    const float zoom = now.zoom * pose.scale.x * motion.zoom, alpha = now.alpha * motion.alpha;
    const float turn = pose.turn == Quat{} ? 0 : toAngles(pose.turn).z;
    const bool changed = zoom != 1 || alpha != 1 || shift.x != 0 || shift.y != 0 || turn != 0;

    const Rect pixels = canvas.pixels(place);
    const float around = (now.shadow.blur + now.shadow.drop) * canvas.scale;
    if (!changed && below.empty() && !touches(pixels.grown(around), canvas.clip)) return;
    if (clips && !touches(pixels, canvas.clip)) return;
    if (changed) canvas.painter.pushScale(pixels.centre(), zoom, shift * canvas.scale, alpha, turn);
    drawBox(canvas, pixels, now);
    if (now.hasInk) ink = now.ink;
    widget.drawContent(canvas, pixels, now, ink);
    drawLine(canvas, pixels, now);

    arrange();
    const Vec2 origin = canvas.origin;
    const Rect clip = canvas.clip;
    canvas.origin = origin + Vec2{place.x, place.y} - scrolled;
    if (clips) {
        canvas.clip = common(clip, pixels);
        canvas.painter.pushClip(pixels);
    }
    if (changed) canvas.clip = {-1e6f, -1e6f, 2e6f, 2e6f};   // it is drawn elsewhere than it stands
    for (Node* node : below)
        if (!clips || touches(canvas.pixels(node->place).grown(20), canvas.clip)) node->draw(canvas, ink);
    if (clips) canvas.painter.popClip();
    canvas.origin = origin;
    canvas.clip = clip;
    widget.drawAbove(canvas, pixels);
    if (stage.focusSeen && stage.focus.get() == &widget) drawFocus(canvas, pixels, now);
    if (changed) canvas.painter.popScale();
}

// ---- texts and pictures ---------------------------------------------------------------------------------------------

static const TextType& typeOf(const Node& node) {
    static const TextType plain;
    static const TextType* body = Theme::type("body");
    const TextType* own = node.design->place.type;
    return own ? *own : body ? *body : plain;
}

static TextStyle styleAt(const Node& node, float size_px) {
    TextStyle style = typeOf(node).style;
    style.size = size_px;
    style.marks = node.design->place.marks;
    style.lines = node.design->place.lines;
    return style;
}
static float size_px(const Node& node) { return typeOf(node).style.size * node.design->place.scale * stage.scale; }

/// As it is set. Not for what is being typed: the caret counts its bytes.
static std::string spelled(Node& node) {
    std::string words = stage.rightToLeft ? withArabicDigits(node.words()) : node.words();
    if (!typeOf(node).style.capitals) return words;
    if (!node.verbatim) return stage.capitals ? stage.capitals(words) : words;
    // Names keep their letters: a Turkish screen would make "BONGİOVANNİ" of one.
    std::string capitals;
    return icu::UnicodeString::fromUTF8(words).toUpper(icu::Locale::getRoot()).toUTF8String(capitals);
}

float Node::lettersWide() {
    if (words().empty()) return 0;
    return painter().layText(spelled(*this), styleAt(*this, size_px(*this)), 1e6f, Overflow::Free)->size().x /
           stage.scale;
}

float Node::lettersHigh(float room) {
    if (words().empty()) return 0;
    return design->place.wrap ? float(letters(room)->lines()) * lineHigh() : lineHigh();
}

float Node::lineHigh() const { return typeOf(*this).style.size * design->place.scale * kLineHeight; }

/// Stands on the reading side of the part of the screen it is in: match controls keep theirs in Arabic too.
static Side sideOf(const Node& node) {
    const Side side = node.design->place.side;
    if (side == Side::Centre || node.mirrored == stage.rightToLeft) return side;
    return side == Side::Start ? Side::End : Side::Start;
}

TextBlockPtr Node::letters(float room) {
    const SetFor now{room, size_px(*this), &typeOf(*this), stage.version, sideOf(*this)};
    if (block && blockFor == now) return block;
    const float room_px = room * stage.scale + kSlack_px;
    float size = now.size;
    const bool wrap = design->place.wrap;
    const std::string set = spelled(*this);
    if (!wrap && now.type->smallest < 1) {
        const float needed = painter().layText(set, styleAt(*this, size), 1e6f, Overflow::Free)->size().x;
        if (needed > room_px) size *= std::max(now.type->smallest, room_px / needed * 0.99f);
    }
    block = painter().layText(set, styleAt(*this, size), room_px, wrap ? Overflow::Wrap : Overflow::Cut, now.side);
    blockFor = now;
    return block;
}

TextBlockPtr Node::freeLetters(std::string_view other, float room) {
    return painter().layText(other, styleAt(*this, size_px(*this)), room * stage.scale,
                             design->place.wrap ? Overflow::Wrap : Overflow::Free, sideOf(*this));
}

const Picture* Node::picture() {
    if (givenPicture) return givenPicture.get();
    const std::string& name = design->look.picture;
    if (name.empty()) return nullptr;
    if (!art || artName != name) {
        art = painter().art(name);
        artName = name;
        arrived = false;
    }
    return art.get();
}

Vec2 Node::pictureSize() {
    const Picture* own = picture();
    if (!own || !painter().ready(*own)) return {};
    arrived = true;
    return painter().size(*own);   // drawings count in units, others have as many pixels
}

}   // namespace ui
