/*
 * Scrolls a list by computing its offset from the time instead of adding up steps. glide_ says
 * where a movement began, how fast, when, and whether it has an aim; at() derives the offset for a
 * given moment from it. Wheel, keys, code and the finger that lets go merely write a new glide_,
 * and standAt() shows what comes of it. While a finger holds the list, standAt() does nothing and
 * dragged() sets the offset directly. Offsets are in units and count from the list's start, which
 * is the right side in a mirrored row.
 */
#include <algorithm>
#include <cmath>

#include "engine/ui/stage.hpp"
#include "engine/ui/widgets.hpp"

constexpr float kFade_s = 0.325f;       // speed falls as exp(-t / this)
constexpr float kRest = 8;              // units a second: slower is standing still
constexpr float kSpring = 13.416f;      // square root of 180: critically damped
constexpr float kNotch = 120;           // units of a wheel's notch
constexpr float kHeldStill_s = 0.08f;   // a finger that rests this long flicks no more
constexpr float kPage = 0.85f;          // of what is seen: the last row is seen again
// How far ahead aim() looks. By then a glide is over: a flick of 8000 units a second rests after
// 0.325 * ln(1000), about 2.2 s.
constexpr float kLongestGlide_s = 10;

Scroll::Scroll() { node_->clips = true; }

bool Scroll::sideways() const { return node_->design->place.flow == ui::Flow::Row; }

// The largest offset, 0 if all fits. Rows that end at 900 with a padding of 20 below, in a list
// 400 high, give 520.
float Scroll::longest() {
    node_->onScreen();
    node_->arrange();
    float end = 0;
    for (const ui::Node* row : node_->below) {
        const Rect place = row->place;
        end = std::max(end, !sideways() ? place.bottom() : node_->mirrored ? node_->place.w - place.x : place.right());
    }
    const auto& pad = node_->design->place.pad;
    return std::max(0.0f, sideways() ? end + pad[1] - node_->place.w : end + pad[2] - node_->place.h);
}

/// A spring that draws `gap` to nothing, with the speed it starts from.
static float sprung(float gap, float speed, float t) {
    // At t = 0 this is the gap itself; the factor kSpring * gap makes the movement start with
    // exactly the given speed.
    return (gap + (speed + kSpring * gap) * t) * std::exp(-kSpring * t);
}

float Scroll::at(double now) {
    // The end is measured anew at each call, so a running glide follows when rows come or go.
    const float t = std::max(0.0f, float(now - glide_.start)), end = longest(), from = glide_.from,
                speed = glide_.speed;
    if (glide_.aims) {
        // Clamped here too, as toEnd() and reveal() may set an aim past the end.
        const float aim = std::clamp(glide_.aim, 0.0f, end);
        return aim + sprung(from - aim, speed, t);
    }
    if (from < 0) return sprung(from, speed, t);
    if (from > end) return end + sprung(from - end, speed, t);
    // The moment when the fading speed reaches kRest; later times add nothing. At 800 units a
    // second that is 0.325 * ln(100), about 1.5 s, after some 257 units.
    const float stop_s = std::fabs(speed) > kRest ? kFade_s * std::log(std::fabs(speed) / kRest) : 0;
    const float reached = from + speed * kFade_s * (1 - std::exp(-std::min(t, stop_s) / kFade_s));
    if (reached >= 0 && reached <= end) return reached;
    // It ran into an end: from that moment the spring has it.
    const float edge = reached < 0 ? 0 : end, left = 1 - (edge - from) / (speed * kFade_s);
    // `left` is the share of speed still there at the edge. From 900 with speed 800 and an end at
    // 1000 it is 1 - 100/260 = 0.62: the edge is met after 0.16 s at about 492 units a second, and
    // the spring takes over with that.
    const float met_s = -kFade_s * std::log(left);
    return edge + sprung(0, speed * left, t - met_s);
}

void Scroll::standAt(double now) {
    if (held_) return;
    show(at(now), now);
}

Vec2 Scroll::scrolledBy(float offset) const {
    return sideways() ? Vec2{node_->mirrored ? -offset : offset, 0} : Vec2{0, offset};
}

void Scroll::show(float offset, double now) {
    const Vec2 to = scrolledBy(offset);
    // Tiny shifts do not count as movement, so the bar can fade while a spring settles.
    if (length(to - node_->scrolled) > 0.1f) movedAt_ = now;
    node_->scrolled = to;
}

// Lists that are switched off are left out. Their offset follows from the time, so they stand
// right again at the next call after they return.
void Scroll::moveAll() {
    for (Component* c : typeOf<Scroll>().living)
        if (c->active()) static_cast<Scroll*>(c)->standAt(Clock::real);
}

// ---- held -----------------------------------------------------------------------------------------------------------

float Scroll::along(Vec2 way) const { return std::fabs(sideways() ? way.x : way.y); }

void Scroll::hold() {
    // Must come before glide_ is replaced, since at() reads it: the list stops where it is at this
    // moment.
    heldAt_ = at(Clock::real);
    lastWay_ = speed_ = 0;
    lastMove_ = Clock::real;
    held_ = true;
    glide_ = {heldAt_, 0, 0, false, Clock::real};
}

// `way` is the whole way since hold(), not the last step.
void Scroll::dragged(Vec2 way) {
    const float gone = sideways() ? (node_->mirrored ? way.x : -way.x) : -way.y;
    // Two events at the same clock time would divide by zero. The second one's way is then counted
    // in the next step.
    if (const float time = float(Clock::real - lastMove_); time > 0) {
        speed_ = (gone - lastWay_) / time;
        lastWay_ = gone;
        lastMove_ = Clock::real;
    }
    const float end = longest();
    float offset = heldAt_ + gone;
    if (offset < 0) offset /= 2;   // it gives way past the ends, but unwillingly
    if (offset > end) offset = end + (offset - end) / 2;
    // letGo() starts from here, so the list springs back from the place where it was shown.
    glide_.from = offset;
    show(offset, Clock::real);
}

void Scroll::letGo(bool flicked) {
    held_ = false;
    const bool rested = Clock::real - lastMove_ > kHeldStill_s;
    glide_ = {glide_.from, flicked && !rested ? speed_ : 0, 0, false, Clock::real};
}

// ---- wheel, keys and code -------------------------------------------------------------------------------------------

void Scroll::glideBy(float way) {
    // While a glide has an aim, the new way is added to that aim rather than to the present place,
    // so two quick notches lead 240 units on.
    const float now = at(Clock::real), to = (glide_.aims ? aim() : now) + way;
    glide_ = {now, 0, std::clamp(to, 0.0f, longest()), true, Clock::real};
}

void Scroll::wheel(Vec2 notches) { glideBy((sideways() && notches.x != 0 ? notches.x : -notches.y) * kNotch); }
void Scroll::turnPages(int pages) { glideBy(float(pages) * kPage * (sideways() ? node_->place.w : node_->place.h)); }

/// At its end the arrow moves the focus on.
bool Scroll::typed(const KeyEvent& key) {
    const std::string_view back = !sideways() ? "Up" : node_->mirrored ? "Right" : "Left";
    const std::string_view on = !sideways() ? "Down" : node_->mirrored ? "Left" : "Right";
    // Judged by where the list will rest, not where it is now. Within a unit of the end the key is
    // not used and false goes back to the caller.
    if (key.key == back && aim() > 1) glideBy(-kNotch / 2);
    else if (key.key == on && aim() < longest() - 1) glideBy(kNotch / 2);
    else return false;
    return true;
}

float Scroll::aim() { return at(Clock::real + kLongestGlide_s); }

void Scroll::jumpTo(float offset) {
    // Without an aim an offset out of range is shown first and then springs back to the nearer
    // end.
    glide_ = {offset, 0, 0, false, Clock::real};
    standAt(Clock::real);
}

void Scroll::toStart() { glide_ = {}; }
// Started ten seconds ago, the spring has already settled, so the list stands at the end at once.
// The huge aim is cut to longest() each time, which keeps it there while rows are added.
void Scroll::toEnd() { glide_ = {1e9f, 0, 1e9f, true, Clock::real - 10}; }

void Scroll::reveal(const Widget& row) {
    const float rest = aim();   // the list may still be on its way
    // The way the list still has to go; taken off the row's present place it gives the place the
    // row will have at rest.
    const Vec2 left = scrolledBy(rest) - node_->scrolled;
    const Rect list = node_->onScreen(), now = row.node().onScreen(),
               place{now.x - left.x, now.y - left.y, now.w, now.h};
    const float before = sideways() ? list.x - place.x : list.y - place.y;
    const float behind = sideways() ? place.right() - list.right() : place.bottom() - list.bottom();
    // A list from 100 to 500 and a row that will rest from 520 to 560 give 60. A row that sticks
    // out at both ends is moved to show its start.
    const float by = before > 0 ? -before : behind > 0 ? behind : 0;
    if (by != 0) glide_ = {at(Clock::real), 0, rest + (sideways() && node_->mirrored ? -by : by), true, Clock::real};
}

// ---- drawing --------------------------------------------------------------------------------------------------------

void Scroll::drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink) {
    // Before the rows are drawn, so that they appear at the offset of this very frame.
    standAt(canvas.now);
    Widget::drawContent(canvas, place, look, ink);
}

/// A thin bar beside the rows tells where one is: clearly while it moves, faintly else.
void Scroll::drawAbove(ui::Canvas& canvas, Rect place) {
    const float end = longest();
    if (end <= 1 || sideways()) return;
    static const Colour bar = colour("gold2");
    const float s = canvas.scale, width = 3 * s;
    const auto& pad = node_->design->place.pad;
    // With 8 units of padding or more the bar lies within it, 3 to 6 units from the edge;
    // otherwise it goes outside the list.
    const bool inside = pad[node_->mirrored ? 3 : 1] >= 8;   // beside the rows
    const float gap = inside ? -6 * s : 2 * s;
    if (inside) place = {place.x, place.y + pad[0] * s, place.w, place.h - (pad[0] + pad[2]) * s};
    // With 400 units seen and 1200 more to scroll, the bar is a quarter of the height, but never
    // below 24 units.
    const float length = std::max(24 * s, place.h * node_->place.h / (node_->place.h + end));
    const float share = std::clamp(node_->scrolled.y / end, 0.0f, 1.0f);
    const float x = node_->mirrored ? place.x - gap - width : place.right() + gap;
    // Stays at 0.9 for half a second after the last movement, then falls to 0.35 by 1.05 s.
    const float still_s = float(canvas.now - movedAt_), strength = std::clamp(1.4f - still_s, 0.35f, 0.9f);
    canvas.painter.box(
        {x, place.y + (place.h - length) * share, width, length}, {.fill = bar.faded(strength), .radius = width / 2});
}
