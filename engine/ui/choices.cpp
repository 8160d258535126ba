/// Widgets that are pressed to say something: buttons, switches, choices, sliders; and those that show a value.
#include <algorithm>
#include <cmath>

#include "engine/input/pad.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/ui/stage.hpp"
#include "engine/ui/widgets.hpp"

using ui::kSwitchGap, ui::kSwitchWidth, ui::stage;

// Sizes are in units of the layout; drawing multiplies them by the canvas's scale to get pixels.
constexpr float kSwitchHeight = 30;
constexpr float kKnob = 24, kTrack = 8;
constexpr float kSwitchTime_s = 0.12f;

// Fast at first, then slower: half of the time brings three quarters of the way.
static float easeOut(float share) { return 1 - (1 - share) * (1 - share); }

// ---- text -----------------------------------------------------------------------------------------------------------

void Text::countTo(int64_t value, float seconds, Write write) {
    write_ = write ? std::move(write) : [](int64_t number) { return ::text(number); };
    // Kept apart from shown_, so that onDisable can jump to the end of a count that is cut short.
    aim_ = value;
    if (!active() || seconds <= 0) {
        // A count still under way would write over the new value.
        counting_.end();
        text(write_(shown_ = value));
        return;
    }
    counting_.restart(Count(value, seconds));
}

Routine Text::Count(int64_t to, float seconds) {
    // Starts from the number on show, so a new aim in the middle of a count makes no jump. From
    // 100 to 200 in one second, it shows 175 after half a second.
    const int64_t from = shown_;
    for (const double start = Clock::real; Clock::real < start + seconds; co_await NextFrame()) {
        const float share = easeOut(float(Clock::real - start) / seconds);
        shown_ = from + int64_t(std::llround(double(to - from) * double(share)));
        text(write_(shown_));
    }
    // The loop ends without having shown the full share, so the exact aim is written here.
    text(write_(shown_ = to));
}

void Text::onDisable() {
    if (counting_.running()) text(write_(shown_ = aim_));   // nobody sees the rest of the way
    Widget::onDisable();
}

// ---- button, switch, choice -----------------------------------------------------------------------------------------

bool Button::ownAttribute(std::string_view name, std::string_view value) {
    if (name == "value") value_ = value;
    else if (name == "key") hotkey_ = value;
    else if (name == "escape") return exposed::parse(value, escapes_);
    else return false;
    // True means that the attribute was taken. False stands for an unknown name as well as for a
    // value that cannot be read.
    return true;
}

void Button::released(bool tapped) {
    if (!tapped) return;
    if (auto* choice = object().getAbove<Segment>()) choice->tapped(*this);
    // Only a button named "close" that has no tap handler of its own closes the nearest popup
    // above it.
    if (object().name() != "close" || node_->heard(Happens::Tap)) return;
    if (auto* panel = object().getAbove<Popup>()) panel->close();
}

bool Toggle::ownAttribute(std::string_view name, std::string_view value) {
    // Caught before Button sees it, which would keep the value as plain text.
    if (name != "value") return Button::ownAttribute(name, value);
    bool yes = false;
    if (!exposed::parse(value, yes)) return false;
    on(yes);
    return true;
}

// Does not call Button::released, so a toggle neither chooses in a Segment nor closes a Popup.
void Toggle::released(bool tapped) {
    if (!tapped) return;
    on(!on());
    changedAt_ = Clock::real;
    // Told last, so that listeners find the new state.
    happen(Happens::Changed);
}

// With parts below it, a toggle is drawn as a plain widget; only an empty one gets the track and
// knob.
bool Toggle::isSwitch() const { return node_->below.empty(); }

float Toggle::contentWidth() const {
    if (!isSwitch()) return 0;
    const float letters = node_->lettersWide();
    return kSwitchWidth + (letters > 0 ? letters + kSwitchGap : 0);
}
float Toggle::contentHeight(float width) const {
    // The letters wrap in the width left beside the switch, as in drawContent; the two must agree,
    // or the text would not fit the height.
    return isSwitch() ? std::max(kSwitchHeight, node_->lettersHigh(width - kSwitchWidth - kSwitchGap)) : 0;
}

void Toggle::drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink) {
    if (!isSwitch()) return Widget::drawContent(canvas, place, look, ink);
    static const Colour off = colour("sand"), good = colour("green"), knob = colour("cream");
    const float s = canvas.scale, gone = float(canvas.now - changedAt_) / kSwitchTime_s;
    // 0.06 s after a tap gone is 0.5 and moved 0.75, so share is 0.75 on the way to on and 0.25 on
    // the way to off. The maximum holds the knob still if the canvas's time lies before the tap.
    const float moved = gone >= 1 ? 1 : easeOut(std::max(0.0f, gone)), share = on() ? moved : 1 - moved;
    const bool right = !node_->mirrored;   // it stands at the end of the line
    const Rect track{right ? place.right() - kSwitchWidth * s : place.x,
                     std::round(place.y + (place.h - kSwitchHeight * s) / 2), kSwitchWidth * s, kSwitchHeight * s};
    const Colour fill = mix(off, good, share);
    canvas.painter.box(track, {.fill = fill, .radius = track.h / 2});
    // The knob travels the track's length less its height. In a mirrored layout on is at the left.
    const float way = track.w - track.h, gap = 3 * s, from = right ? share : 1 - share;
    const Rect dot{track.x + gap + way * from, track.y + gap, track.h - 2 * gap, track.h - 2 * gap};
    canvas.painter.box(
        {dot.x, dot.y + 2 * s, dot.w, dot.h}, {.fill = {0, 0, 0, 0.25f}, .radius = dot.h / 2, .softness = 5 * s});
    canvas.painter.box(dot, {.fill = knob, .radius = dot.h / 2});
    if (text().empty()) return;
    // The place is in pixels, but letters are laid out in units.
    const float room = place.w / s - kSwitchWidth - kSwitchGap;
    const auto block = node_->letters(room);
    const float x = right ? place.x : place.right() - room * s;
    canvas.painter.text({x, std::round(place.y + (place.h - block->size().y) / 2)}, *block, ink);
}

void Segment::onEnable() {
    Widget::onEnable();
    // The attribute was only stored; here the buttons below get their marks.
    value(value_);
}

bool Segment::ownAttribute(std::string_view name, std::string_view value) {
    if (name != "value") return false;
    value_ = value;
    return true;
}

void Segment::value(std::string_view name) {
    value_ = name;
    // Each button is set, not just the new one, so the former choice loses its mark. A name that
    // no button has leaves none chosen.
    for (const auto& button : findAll<Button>(object())) button->chosen(button->object().name() == value_);
}

void Segment::tapped(Button& button) {
    // Tapping what is already chosen tells nobody.
    if (button.object().name() == value_) return;
    value(std::string(button.object().name()));
    happen(Happens::Changed);
}

// ---- slider ---------------------------------------------------------------------------------------------------------

void Slider::range(float least, float most, float step) {
    least_ = least;
    most_ = most;
    step_ = step;
    // Fits the present value to the new bounds and step, without telling anyone.
    value(value_);
}

void Slider::value(float value) {
    // Steps count from the least value: from 10 in steps of 5, 18 becomes 20.
    if (step_ > 0) value = least_ + std::round((value - least_) / step_) * step_;
    // Clamped after rounding, which can overshoot: from 0 to 10 in steps of 4, 10 rounds to 12 and
    // comes back to 10. If most_ lies below least_, least_ wins, since std::clamp needs its bounds
    // in order.
    value_ = std::clamp(value, least_, std::max(least_, most_));
}

void Slider::change(float to) {
    const float before = value_;
    value(to);
    // Compared after rounding, so a drag within one step stays quiet.
    if (value_ != before) happen(Happens::Changed);
}

void Slider::onChanged(Component* owner, std::function<void(float)> handler) {
    listen(Happens::Changed, owner,
           [this_ = Ref<Slider>(this), handler = std::move(handler)](const Happening&) { handler(this_->value()); });
}

std::string Slider::valueText() const { return ::text(value_); }

bool Slider::ownAttribute(std::string_view name, std::string_view text) {
    float* const field =
        name == "min"     ? &least_
        : name == "max"   ? &most_
        : name == "step"  ? &step_
        : name == "value" ? &value_
                          : nullptr;
    // Stored as it is read, so the attributes may come in any order; rounding and clamping are
    // left to value().
    return field && exposed::parse(text, *field);
}

void Slider::draggedTo(Vec2 place) {
    const Rect room = node_->inner();
    // The middle of the knob stays half a knob away from either end. In a room of 224 the way is
    // 200 long, and a finger at 112 gives 0.5. The maximum avoids a division by zero where there
    // is no room.
    float share = (place.x - room.x - kKnob / 2) / std::max(1.0f, room.w - kKnob);
    if (node_->mirrored) share = 1 - share;
    change(mix(least_, most_, std::clamp(share, 0.0f, 1.0f)));
}

bool Slider::typed(const KeyEvent& key) {
    if (key.key != "Left" && key.key != "Right") return false;
    // Without a step a key moves a twentieth of the range, from 0 to 1 thus 0.05.
    const float step = step_ > 0 ? step_ : (most_ - least_) / 20;
    // In a mirrored layout the larger values lie at the left, so the keys change places.
    change(value_ + ((key.key == "Right") != node_->mirrored ? step : -step));
    return true;
}

void Slider::drawContent(ui::Canvas& canvas, Rect place, const ui::Look&, Colour) {
    static const Colour track = colour("sand/60"), from = colour("ember"), to = colour("red"), knob = colour("cream");
    // An empty range would divide by zero; its knob stands at the start.
    const float s = canvas.scale, share = most_ > least_ ? (value_ - least_) / (most_ - least_) : 0;
    const float y = std::round(place.y + (place.h - kTrack * s) / 2), size = kKnob * s;
    const float x = (place.w - size) * (node_->mirrored ? 1 - share : share);
    const Rect bar{place.x, y, place.w, kTrack * s};
    // The filled part ends under the middle of the knob, which hides its round end.
    const Rect filled = node_->mirrored ? Rect{place.x + x + size / 2, y, place.w - x - size / 2, bar.h}
                                        : Rect{place.x, y, x + size / 2, bar.h};
    canvas.painter.box(bar, {.fill = track, .radius = bar.h / 2});
    canvas.painter.box(filled, {.fill = from, .fill2 = to, .sideways = true, .radius = bar.h / 2});
    const Rect dot{place.x + x, std::round(place.y + (place.h - size) / 2), size, size};
    canvas.painter.box(
        {dot.x, dot.y + 2 * s, size, size}, {.fill = {0, 0, 0, 0.4f}, .radius = size / 2, .softness = 8 * s});
    canvas.painter.box(dot, {.fill = {1, 1, 1, 1}, .fill2 = knob, .radius = size / 2});
}

// ---- progress -------------------------------------------------------------------------------------------------------

void Progress::glideTo(float share, float seconds) {
    // Read before the other fields change, because at() reckons with them: a new glide starts
    // where the bar stands now.
    from_ = at(Clock::real);
    start_ = Clock::real;
    seconds_ = seconds;
    value_ = std::clamp(share, 0.0f, 1.0f);
}

float Progress::at(double now) const {
    const float gone = float(now - start_);
    // From 0.2 to 0.6 in one second, half a second gives 0.5. With no duration the first case
    // holds from the start on, and nothing is divided by zero.
    return gone >= seconds_ ? value_ : mix(from_, value_, easeOut(std::max(0.0f, gone) / seconds_));
}

bool Progress::ownAttribute(std::string_view name, std::string_view value) {
    if (name == "value") return exposed::parse(value, value_);
    if (name != "bar" && name != "bar2") return false;
    const auto named = Theme::colour(value);
    if (!named) return false;
    (name == "bar" ? bar_ : bar2_) = *named;
    // The first colour given serves for both ends, so one alone makes a plain bar; the second then
    // changes only its own end.
    if (!coloured_) bar2_ = bar_ = *named;
    coloured_ = true;
    return true;
}

void Progress::drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour) {
    static const Colour gold = colour("gold"), ember = colour("ember");
    const float s = canvas.scale;
    const Rect room = node_->innerPixels(place);
    const float share = at(canvas.now);
    if (share <= 0) return;
    // In a room of 200 by 10, a share of 0.01 would be 2 wide and is drawn 10 wide.
    const float w = std::max(std::min(room.h, room.w), room.w * share);   // a round end needs its height
    const Rect bar{node_->mirrored ? room.right() - w : room.x, room.y, w, room.h};
    canvas.painter.box(bar, {.fill = coloured_ ? bar_ : gold,
                             .fill2 = coloured_ ? bar2_ : ember,
                             .sideways = true,
                             .radius = std::min(look.radius * s, room.h / 2)});
}

// ---- joystick -------------------------------------------------------------------------------------------------------

constexpr float kStickWay = 0.3f;   // of its width, from the middle

// The finger goes before the keys, the keys before the pad. Opposite keys cancel out, which lets
// the pad through.
Vec2 Joystick::axes() const {
    if (held_) return pushed_;
    const auto held = [](const char* key) { return Input::held(key) ? 1.0f : 0.0f; };
    const Vec2 keys{held("Right") - held("Left"), held("Up") - held("Down")};
    const float far = length(keys);
    // Divided by its length, so that a slanting push is no stronger: Right and Up give about 0.71
    // each.
    return !active() ? Vec2{} : far > 0 ? keys / far : GamePad::stick();
}

Vec2 Joystick::pixelFor(Vec2 axes) const {
    const Rect place = node_->onScreen();
    // The reverse of draggedTo, in window pixels: y points up in the axes but down on the screen.
    return (place.centre() + Vec2{axes.x, -axes.y} * (place.w * kStickWay)) * ui::stage.scale;
}

void Joystick::reset() {
    held_ = false;
    pushed_ = {};
}

void Joystick::draggedTo(Vec2 place) {
    const Rect own = node_->place;
    // Measured from the middle: on a stick 100 wide, 30 to the right is a full push.
    Vec2 way = (place - Vec2{own.w, own.h} / 2) / (own.w * kStickWay);
    // Beyond the full way only the direction counts, so the push is never longer than 1.
    if (const float far = length(way); far > 1) way = way / far;
    pushed_ = {way.x, -way.y};
    held_ = true;
}

void Joystick::released(bool) { reset(); }

void Joystick::drawContent(ui::Canvas&, Rect, const ui::Look&, Colour) {
    if (const auto knob = find<Widget>("knob")) {   // the part of that name follows the finger
        // Taken from axes(), so the knob also moves with the keys and the pad.
        const Vec2 at = axes() * (node_->place.w * kStickWay);
        knob->node().carried = {at.x, -at.y};
    }
}
