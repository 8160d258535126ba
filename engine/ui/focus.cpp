#include <algorithm>
#include <cmath>

#include "engine/ui/stage.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

/// Keys: they press the buttons that name them, move the focus from widget to widget and go to the one that has it.
namespace ui {

void Stage::setFocus(Widget* widget, bool byKeys) {
    focusSeen = byKeys && widget;
    const Ref<Widget> before = focus;
    if (before == Ref<Widget>(widget)) return;
    focus = widget;
    if (before) {
        before->node().state(Focus, false);
        before->focused(false);
    }
    if (!widget) return;
    widget->node().state(Focus, true);
    widget->focused(true);
}

Widget* Stage::reached(Widget& widget) {
    const Rect place = widget.node().onScreen();
    return taker(hit(place.centre() * scale));
}

static void walk(Node& node, const std::function<void(Node&)>& visit) {
    visit(node);
    for (Node* inside : node.below) walk(*inside, visit);
}

Popup* Stage::topPopup() {
    settle();
    for (auto top = tops.rbegin(); top != tops.rend(); ++top)
        if ((*top)->popup) return static_cast<Popup*>(&(*top)->widget);
    return nullptr;
}

/// The button that a finger could press instead of the key.
Button* Stage::buttonOf(const std::string& key) {
    settle();
    Button* found = nullptr;
    for (Node* top : tops)
        walk(*top, [&](Node& node) {
            auto* button = dynamic_cast<Button*>(&node.widget);
            if (button && button->hotkey() == key && reached(*button) == button) found = button;
        });
    return found;
}

bool Stage::holdByKey(const std::string& key, Widget& widget) {
    if (Popup::isLeavingWith(widget)) return true;
    heldByKey[key] = widget;
    widget.node().state(Press, true);
    const Rect place = widget.node().onScreen();
    widget.pressedAt({place.w / 2, place.h / 2});
    widget.happen(Happens::Press, place.centre() * scale);
    return true;
}

void Stage::releaseKey(const std::string& key) {
    const auto held = heldByKey.extract(key);
    if (held.empty() || !held.mapped()) return;
    const Ref<Widget> widget = held.mapped();
    const Vec2 at = widget->node().onScreen().centre() * scale;
    widget->node().state(Press, false);
    widget->released(true);
    if (widget) widget->happen(Happens::Release, at);
    if (widget) widget->happen(Happens::Tap, at);
}

void Stage::tap(Widget& widget) {
    const std::string key = "(tap)";
    holdByKey(key, widget);
    releaseKey(key);
}

/// All that keys can reach, in reading order: the top popup's, else those of all screens that share their keys.
std::vector<Widget*> Stage::focusable() {
    std::vector<Widget*> found;
    Popup* popup = topPopup();
    for (Node* top : tops) {
        if (popup ? &top->widget != popup : top->keysPass) continue;
        walk(*top, [&](Node& node) {
            if (!node.widget.takesPresses() || node.own & Off) return;
            if (reached(node.widget) == &node.widget) return found.push_back(&node.widget);
            for (Widget* w = node.above.get(); w; w = w->node().above.get())   // a row further down its list
                if (w->node().clips && hit(w->node().onScreen().centre() * scale)) return found.push_back(&node.widget);
        });
    }
    return found;
}

bool Stage::moveFocus(const KeyEvent& event) {
    const auto all = focusable();
    if (all.empty()) return false;
    Widget* now = focus.get();
    const auto place = std::find(all.begin(), all.end(), now);
    Widget* next = nullptr;
    if (place == all.end()) {
        next = event.shift ? all.back() : all.front();
    } else if (event.key == "Tab") {
        const size_t step = event.shift ? all.size() - 1 : 1;
        next = all[(size_t(place - all.begin()) + step) % all.size()];
    } else {
        const Vec2 way = event.key == "Left"    ? Vec2{-1, 0}
                         : event.key == "Right" ? Vec2{1, 0}
                         : event.key == "Up"    ? Vec2{0, -1}
                                                : Vec2{0, 1};
        const Vec2 from = now->node().onScreen().centre();
        float nearest = 1e9f;
        for (Widget* widget : all) {
            const Vec2 gap = widget->node().onScreen().centre() - from;
            const float ahead = gap.x * way.x + gap.y * way.y;
            const float aside = std::fabs(gap.x * way.y) + std::fabs(gap.y * way.x);
            if (ahead < 1 || aside > ahead * 3) continue;
            if (const float cost = ahead + 2 * aside; cost < nearest) nearest = cost, next = widget;
        }
        if (!next) return true;   // at the edge
    }
    setFocus(next, true);
    for (Widget* w = next; w; w = w->node().above.get())
        if (auto* scroll = dynamic_cast<Scroll*>(w)) scroll->reveal(*next);
    return true;
}

bool Stage::key(const KeyEvent& event) {
    if (!event.down) {
        releaseKey(event.key);
        return true;
    }
    if (focus && focus->typed(event)) return true;
    const bool typing = focus && dynamic_cast<InputField*>(focus.get());
    if (event.repeat && heldByKey.contains(event.key)) return true;
    if (!typing && !event.repeat)   // a key that stays down must not press the button that takes its own one's place
        if (Button* button = buttonOf(event.key)) return holdByKey(event.key, *button);
    if (event.key == "Escape") {
        const bool hasWords = typing && !focus->text().empty();   // then the first press only leaves the field
        if (typing) setFocus(nullptr);
        return hasWords || Ui::closeTopPopup() || typing;
    }
    if (event.key == "Tab" || event.key == "Left" || event.key == "Right" || event.key == "Up" || event.key == "Down")
        return moveFocus(event);
    if ((event.key == "Return" || event.key == "Space") && focus && !typing) return holdByKey(event.key, *focus);
    return typing;   // letters come as texts
}

void Stage::typed(const TextEvent& event) {
    if (auto* field = dynamic_cast<InputField*>(focus.get()))
        field->typedText(event.text, event.composing, event.caret);
}

}   // namespace ui

void Ui::focus(Widget* widget) { ui::stage.setFocus(widget); }
Widget* Ui::focused() { return ui::stage.focus.get(); }

bool Ui::closeTopPopup() {
    Popup* popup = ui::stage.topPopup();
    if (!popup) return false;
    popup->cancel();
    return true;
}
