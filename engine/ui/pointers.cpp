/*
 * Finds which widget lies under a pointer and turns raw pointer events into presses, drags,
 * scrolling, hovering and taps. Stage::pointer() hands a press to hit() and taker(), and the
 * outcome is stored as a grip under that pointer's number; later moves and the release go by this
 * grip, not by what then lies under the pointer. A drag can hand the grip over from the widget to
 * the scroll around it. Handlers run through Node::call() may destroy widgets, so the code holds
 * them by Ref and looks again after calling out.
 */
#include <algorithm>

#include "engine/ui/stage.hpp"
#include "engine/ui/widgets.hpp"

namespace ui {

constexpr float kDragStarts = 8;   // units that turn a press into scrolling

/// Outside a rounded corner is outside: the round match buttons stand close together.
static bool within(Vec2 p, Rect place, const Look& look) {
    if (!place.holds(p)) return false;
    // The radius is limited to half the shorter side. For a 60 by 60 button with radius 30, the
    // point 3 units in from both edges gives dx = dy = 27, and 1458 is more than 900: outside. At
    // the middle of the top edge, 1 unit in, dx is 0 and dy 29: inside.
    const float r = std::min({look.radius, place.w / 2, place.h / 2});
    if (r < 12) return true;   // small corners are no holes
    const float dx = std::max({place.x + r - p.x, p.x - place.right() + r, 0.0f});
    const float dy = std::max({place.y + r - p.y, p.y - place.bottom() + r, 0.0f});
    return dx * dx + dy * dy <= r * r;
}

bool Node::solid() const {
    const Look& now = design->look;
    const bool seen = now.fill.a > 0 || now.fill2.a > 0 || !now.picture.empty() || givenPicture;
    // A popup or a clipping node stops presses even when it paints nothing itself, so they do not
    // fall through to what lies behind.
    return seen || popup || clips || widget.takesPresses();
}

/// What follows something of the scene lets presses through, but for a part that asks for them.
static Node* listeningPart(Node& follower, Vec2 at) {
    for (Node* part : follower.below) {
        if (!part->heard(Happens::Tap)) continue;
        // The point comes in units within the node above, while onScreen() counts from the window,
        // so that node's corner is added before the two are compared.
        const Rect around = follower.above->node().onScreen();
        if (part->onScreen().holds(at + Vec2{around.x, around.y})) return part;
    }
    return nullptr;
}

Node* Node::hit(Vec2 at) {   // units within the one above
    if (letsThrough || design->look.alpha <= 0) return nullptr;
    // A follower is not tested against its own place, nor are deeper levels searched: just its
    // direct parts that have a Tap handler.
    if (follow) return listeningPart(*this, at);
    at = at - carried;
    const bool inside = within(at, place, design->look);
    // Without clipping the search goes on, since parts may stick out beyond the place of the node
    // they lie in.
    if (clips && !inside) return nullptr;
    arrange();
    // Parts are placed within the scrolled content. With the place at 10, 20 and 100 units
    // scrolled down, the point 50, 70 becomes 40, 150.
    const Vec2 own = at - Vec2{place.x, place.y} + scrolled;
    // Backwards, so that of two overlapping parts the later one gets the press; the node itself
    // comes after its parts.
    for (auto node = below.rbegin(); node != below.rend(); ++node)
        if (Node* found = (*node)->hit(own)) return found;
    return inside && solid() ? this : nullptr;
}

Node* Stage::hit(Vec2 pixels) {
    // Layout must be up to date before places are compared, and the tops are in pixels divided by
    // scale from here on.
    settle();
    for (auto top = tops.rbegin(); top != tops.rend(); ++top)
        if (Node* node = (*top)->hit(pixels / scale)) return node;
    return nullptr;
}

Widget* Stage::taker(Node* node) {
    if (node && Popup::isLeavingWith(node->widget)) return nullptr;
    for (; node; node = node->above ? &node->above->node() : nullptr)
        if (node->widget.takesPresses()) return node->own & Off ? nullptr : &node->widget;
    return nullptr;
}

static Scroll* scrollAround(Node* node) {
    for (; node; node = node->above ? &node->above->node() : nullptr)
        if (auto* scroll = dynamic_cast<Scroll*>(&node->widget)) return scroll;
    return nullptr;
}

static Vec2 unitsWithin(Node& node, Vec2 pixels) {
    const Rect place = node.onScreen();
    return pixels / stage.scale - Vec2{place.x, place.y};
}

bool Stage::pointer(const PointerEvent& event) {
    notePointer(event);
    switch (event.kind) {
    case PointerEvent::Down: return press(event);
    case PointerEvent::Move:
        // A held pointer stays with its grip wherever it moves, even off the interface.
        if (const auto grip = grips.find(event.pointer); grip != grips.end()) {
            drag(event, grip->second);
            return true;
        }
        return hover(event);
    case PointerEvent::Up:
    case PointerEvent::Cancel: {
        // Must be asked before release(), which takes the grip away.
        const bool ours = grips.contains(event.pointer);
        release(event);
        return ours;
    }
    case PointerEvent::Wheel:
        if (Scroll* scroll = scrollAround(hit(event.at))) {
            scroll->wheel(event.wheel);
            return true;
        }
        return hit(event.at) != nullptr;
    }
    return false;
}

bool Stage::press(const PointerEvent& event) {
    Node* under = hit(event.at);
    if (!under) {
        setFocus(nullptr);
        return false;
    }
    Widget* widget = taker(under);
    Scroll* scroll = scrollAround(under);
    // The grip is made even without a widget, so that scrolling can start on plain ground and the
    // pointer counts as taken until it is lifted.
    Grip& grip = grips[event.pointer] = {widget, scroll, event.at};
    setOver(event.pointer, widget, event.at);
    if (scroll) scroll->hold();
    setFocus(widget && widget->wantsFocus() ? widget : nullptr);
    // The handlers run by setOver() and setFocus() may have taken the widget away; the grip's Ref
    // shows that, the plain pointer does not.
    if (!grip.widget) return true;
    widget->node().state(Press, true);
    widget->pressedAt(unitsWithin(widget->node(), event.at));
    widget->happen(Happens::Press, event.at);
    return true;
}

void Stage::drag(const PointerEvent& event, Grip& grip) {
    const Vec2 way = (event.at - grip.start) / scale;
    // Compared in units: at scale 2, 16 pixels along the scroll's way are exactly 8 and still a
    // press, 20 pixels are 10 and scroll. A widget that keeps its drags prevents this.
    if (!grip.scrolling && grip.scroll && grip.scroll->along(way) > kDragStarts &&
        (!grip.widget || !grip.widget->keepsDrags())) {
        grip.scrolling = true;
        if (Widget* widget = grip.widget.get()) {   // it was no tap
            // Cleared before calling out, so that the release is not told a second time if the
            // handler leads to lose().
            grip.widget = nullptr;
            widget->node().state(Press, false);
            widget->released(false);
            widget->happen(Happens::Release, event.at);
        }
    }
    // The whole way since the press, not the step since the last event.
    if (grip.scrolling && grip.scroll) grip.scroll->dragged(way);
    Widget* widget = grip.widget.get();
    if (!widget) return;
    // Leaving the widget lifts its pressed look and coming back restores it; one that keeps its
    // drags stays pressed.
    const bool inside = taker(hit(event.at)) == widget;
    setOver(event.pointer, inside ? widget : nullptr, event.at);
    widget->node().state(Press, inside || widget->keepsDrags());
    widget->draggedTo(unitsWithin(widget->node(), event.at));
    widget->happen(Happens::Drag, event.at);
}

void Stage::release(const PointerEvent& event) {
    // The grip leaves the map first, so handlers called below no longer find this pointer held.
    const auto held = grips.extract(event.pointer);
    if (held.empty()) return;
    const Grip& grip = held.mapped();
    if (grip.scroll) grip.scroll->letGo(grip.scrolling);
    const Ref<Widget> widget = grip.widget;
    if (widget) {
        // Decided before released() and the Release handlers, which may move or hide what is
        // there.
        const bool tapped = event.kind == PointerEvent::Up && taker(hit(event.at)) == widget.get();
        widget->node().state(Press, false);
        widget->released(tapped);
        widget->happen(Happens::Release, event.at);
        // Release comes before Tap, and its handler may have destroyed the widget.
        if (tapped && widget) widget->happen(Happens::Tap, event.at);
    }
    if (event.pointer) setOver(event.pointer, nullptr, event.at);   // a lifted finger is nowhere
    else hover(event);
}

bool Stage::hover(const PointerEvent& event) {
    Node* under = hit(event.at);
    setOver(event.pointer, taker(under), event.at);
    return under != nullptr;
}

void Stage::setOver(int pointer, Widget* widget, Vec2 pixels) {
    Ref<Widget>& now = over[pointer];
    if (now == Ref<Widget>(widget)) return;
    const Ref<Widget> before = now;
    // The new widget is stored before Exit is told, so a handler that asks or comes back here sees
    // the new state.
    now = widget;
    if (before) {
        before->node().state(Hover, false);
        before->happen(Happens::Exit, pixels);
    }
    if (!widget || widget->gone()) return;
    // Just pointer 0 gives the hovered look; the others still cause Enter and Exit.
    if (pointer == 0) widget->node().state(Hover, true);
    widget->happen(Happens::Enter, pixels);
}

void Stage::lose(Widget& widget) {
    const Ref<Widget> lost = widget;
    const auto letGo = [&](Vec2 at) {
        widget.node().state(Press, false);
        widget.released(false);
        widget.happen(Happens::Release, at);
    };
    for (auto& [pointer, grip] : grips)
        if (grip.widget == lost) {
            grip.widget = nullptr;   // the pointer stays taken until it is lifted
            letGo(grip.start);
        }
    for (auto held = heldByKey.begin(); held != heldByKey.end();) {
        if (held->second != lost) {
            ++held;
            continue;
        }
        // Erased before the handlers run, and the iterator moves on with it.
        held = heldByKey.erase(held);
        letGo({});
    }
    for (auto& [pointer, widgetThere] : over)
        if (widgetThere == lost) widgetThere = nullptr;
    widget.node().state(Hover, false);
    if (focus == lost) setFocus(nullptr);
}

bool Node::heard(Happens what) const {
    const auto isIt = [what](const auto& handler) { return handler->what == what; };
    const auto named = [what](const auto& handler) { return handler.first == what; };
    return std::ranges::any_of(handlers, isIt) || (fileHandlers && std::ranges::any_of(*fileHandlers, named));
}

void Node::call(Happens what, const Happening& happening) {
    // Becomes empty when a handler destroys the widget, which ends both loops.
    const Ref<Widget> self = widget;
    const auto guarded = [&](auto call) {
        try {
            // One handler's exception is logged and the others still run.
            call();
        } catch (const std::exception& problem) {
            logFault(self ? text("what ", self->object().path(), " does") : std::string("a handler"), problem.what());
        }
    };
    if (const auto file = fileHandlers)
        for (const auto& [when, action] : *file)
            if (when == what && self) guarded([&] { action.call(widget.object(), happening.value); });
    for (size_t i = 0; self && i < handlers.size(); ++i) {   // a handler may add others, or destroy the widget
        // A copy, since the vector may move its elements when a handler adds another.
        const auto handler = handlers[i];
        if (handler->what == what && handler->owner) guarded([&] { handler->call(happening); });
    }
}

}   // namespace ui
