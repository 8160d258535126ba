#include "engine/ui/immediate.hpp"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/input/input.hpp"
#include "engine/scene/clock.hpp"

namespace {
constexpr Rect kEverywhere{0, 0, 1e5f, 1e5f};
constexpr float kButtonRadius_px = 8, kPressedInk = 0.7f;

struct Stroke {
    Rect place, clip;
    GuiStyle style;
    std::string text;
    PicturePtr picture;
    bool isButton = false;

    bool holds(Vec2 point) const { return place.holds(point) && clip.holds(point); }
};
struct Group {
    Vec2 corner;
    Rect clip = kEverywhere;
};
struct Press {
    int pointer;
    Vec2 began, ended;
    uint64_t endedIn = 0;   // frame; 0 while it lasts
};

std::vector<Stroke> strokes;
std::vector<Group> groups;
uint64_t askedIn = 0;   // the frame that `strokes` are of
std::optional<Press> press;

Group groupNow() {
    if (std::exchange(askedIn, Clock::frame) != Clock::frame) strokes.clear(), groups.clear();
    return groups.empty() ? Group{} : groups.back();
}

Rect within(const Group& group, Rect place) {
    return {place.x + group.corner.x, place.y + group.corner.y, place.w, place.h};
}

Stroke& add(Rect place, const GuiStyle& style, std::string_view text = {}, PicturePtr picture = {}) {
    const Group group = groupNow();
    return strokes.emplace_back(within(group, place), group.clip, style, std::string(text), std::move(picture));
}

bool isTapped(Stroke& button) {
    button.isButton = true;
    if (!press || !button.holds(press->began)) return false;
    if (!press->endedIn) button.style.ink = button.style.ink.faded(kPressedInk);
    if (press->endedIn != Clock::frame || !button.holds(press->ended)) return false;
    press.reset();
    return true;
}

void paint(Painter& painter, const Stroke& stroke) {
    const GuiStyle& style = stroke.style;
    if (style.fill.a > 0)
        painter.box(
            stroke.place, {.fill = style.fill, .fill2 = style.fill, .radius = stroke.isButton ? kButtonRadius_px : 0});
    if (stroke.picture) painter.picture(stroke.place, *stroke.picture, style.ink);
    if (stroke.text.empty()) return;
    const auto block = painter.layText(stroke.text, style.font, stroke.place.w, Overflow::Wrap, style.side);
    const float above = style.side == Side::Centre ? (stroke.place.h - block->size().y) / 2 : 0;
    painter.text({stroke.place.x, stroke.place.y + above}, *block, style.ink);
}
}   // namespace

void Gui::label(Rect place, std::string_view text, const GuiStyle& style) { add(place, style, text).style.fill.a = 0; }
void Gui::picture(Rect place, PicturePtr picture, Colour ink) {
    add(place, {.font = {}, .ink = ink}, {}, std::move(picture));
}
void Gui::box(Rect place, Colour fill) { add(place, {.font = {}, .ink = {}, .fill = fill}); }

bool Gui::button(Rect place, std::string_view text, const GuiStyle& style) { return isTapped(add(place, style, text)); }
bool Gui::button(Rect place, PicturePtr picture, const GuiStyle& style) {
    return isTapped(add(place, style, {}, std::move(picture)));
}

void Gui::beginGroup(Rect place) {
    const Group around = groupNow();
    place = within(around, place);
    groups.push_back({{place.x, place.y}, common(place, around.clip)});
}

void Gui::endGroup() {
    if (!groups.empty()) groups.pop_back();
}

Vec2 Gui::measure(std::string_view text, const TextStyle& font) { return painter().layText(text, font)->size(); }

void Gui::draw(Painter& painter) {
    if (askedIn != Clock::frame) return;
    for (const Stroke& stroke : strokes) {
        painter.pushClip(stroke.clip);
        paint(painter, stroke);
        painter.popClip();
    }
}

bool Gui::take(const PointerEvent& event) {
    if (event.kind == PointerEvent::Down) {
        const auto isHit = [&](const Stroke& stroke) { return stroke.isButton && stroke.holds(event.at); };
        if (askedIn + 1 < Clock::frame || std::ranges::none_of(strokes, isHit)) return false;
        press = {event.pointer, event.at, {}};
        return true;
    }
    if (!press || press->endedIn || press->pointer != event.pointer) return false;
    if (event.kind == PointerEvent::Up) press->ended = event.at, press->endedIn = Clock::frame;
    if (event.kind == PointerEvent::Cancel) press.reset();
    return true;
}

std::vector<std::string> Gui::shownTexts() {
    std::vector<std::string> texts;
    for (const Stroke& stroke : strokes)
        if (askedIn == Clock::frame && !stroke.text.empty()) texts.push_back(stroke.text);
    return texts;
}
