/// Tries the screen with real key presses, and compares with what a pointer could do there.
#include <algorithm>

#include "engine/scene/exposed.hpp"
#include "engine/ui/fit.hpp"
#include "engine/ui/stage.hpp"
#include "engine/ui/widgets.hpp"

using ui::Node;
using ui::stage;

namespace {

constexpr float kFingerStep = 20;   // units between the points at which the window is felt: no control is smaller

bool isAmong(const std::vector<Widget*>& all, const Widget* widget) { return std::ranges::count(all, widget) > 0; }

std::vector<Scroll*> shownLists() {
    std::vector<Scroll*> lists;
    for (Component* list : typeOf<Scroll>().living)
        if (!list->gone() && list->active()) lists.push_back(static_cast<Scroll*>(list));
    return lists;
}

/// Lists arrive at once where the key sends them.
void strikeKey(const std::string& key) {
    for (const bool down : {true, false}) {
        Input::send(KeyEvent{key, down});
        Input::deliver();
    }
    for (Scroll* list : shownLists()) list->jumpTo(list->aim());
}

/// Calls `felt` with what lies on top at each point of a place.
void feel(Rect place, const std::function<void(Node&)>& felt) {
    place = common(place, {0, 0, stage.window.x / stage.scale, stage.window.y / stage.scale});
    const int across = int(place.w / kFingerStep) + 1, down = int(place.h / kFingerStep) + 1;
    for (int y = 0; y < down; ++y)
        for (int x = 0; x < across; ++x) {
            const Vec2 share{(float(x) + 0.5f) / float(across), (float(y) + 0.5f) / float(down)};
            if (Node* top = stage.hit(Vec2{place.x + place.w * share.x, place.y + place.h * share.y} * stage.scale))
                felt(*top);
        }
}

class KeyTrial {
public:
    std::string run();

private:
    void findControls();
    void addControlsIn(Node& node);
    void tabRound();
    void tryFocused(Widget& widget);
    void findUnreached();
    void findWayOut();
    void note(const Widget& widget, std::string_view fault);

    std::vector<Widget*> controls_;   // that a pointer can tap, if need be after scrolling
    std::vector<Widget*> lists_;      // that a wheel can turn
    std::vector<Widget*> reached_;    // by Tab
    std::string faults_;
};

void KeyTrial::note(const Widget& widget, std::string_view fault) {
    faults_ += text(faults_.empty() ? "" : ",", "{\"path\":", exposed::quoted(Fit::pathOf(widget.object())),
                    ",\"text\":", exposed::quoted(widget.text()), ",\"fault\":", exposed::quoted(fault), "}");
}

void KeyTrial::addControlsIn(Node& node) {
    if (node.letsThrough) return;
    if (Widget* control = ui::Stage::taker(&node); control && !isAmong(controls_, control))
        controls_.push_back(control);
    for (Node* inside : node.below) addControlsIn(*inside);
}

void KeyTrial::findControls() {
    feel({0, 0, 1e6f, 1e6f}, [&](Node& top) {
        if (Widget* control = ui::Stage::taker(&top); control && !isAmong(controls_, control))
            controls_.push_back(control);
        for (Widget* around = &top.widget; around; around = around->node().above.get())
            if (dynamic_cast<Scroll*>(around) && !isAmong(lists_, around)) lists_.push_back(around);
    });
    for (Widget* list : lists_) addControlsIn(list->node());
}

bool canBeSeen(Widget& widget) {
    const Rect place = widget.node().onScreen();
    for (Widget* around = widget.node().above.get(); around; around = around->node().above.get())
        if (around->node().clips && !around->node().onScreen().holds(place.centre())) return false;
    bool seen = false;
    feel(place, [&](Node& top) { seen |= &top.widget == &widget || top.widget.object().isBelow(widget.object()); });
    return seen && stage.focusSeen;
}

/// There and back again, whichever end it stands at.
template <class Value>
bool followsKeys(const std::string& one, const std::string& other, Value value) {
    const auto moves = [&](const std::string& there, const std::string& back) {
        const Ref<Widget> focus = stage.focus;
        const float before = value();
        strikeKey(there);
        stage.setFocus(focus.get(), true);
        if (value() == before) return false;
        strikeKey(back);
        return true;
    };
    return moves(one, other) || moves(other, one);
}

void KeyTrial::tryFocused(Widget& widget) {
    if (!canBeSeen(widget)) note(widget, "has the focus unseen");
    bool works = true;
    if (auto* slider = dynamic_cast<Slider*>(&widget))
        works = followsKeys("Right", "Left", [=] { return slider->value(); });
    else if (auto* list = dynamic_cast<Scroll*>(&widget))
        works = followsKeys("PageDown", "PageUp", [=] { return list->aim(); });
    else if (dynamic_cast<InputField*>(&widget)) works = Input::isTyping();
    if (!works) note(widget, "does not follow the keys");
}

void KeyTrial::tabRound() {
    stage.setFocus(nullptr);
    for (strikeKey("Tab"); stage.focus && !isAmong(reached_, stage.focus.get()); strikeKey("Tab")) {
        reached_.push_back(stage.focus.get());
        tryFocused(*reached_.back());
    }
}

void KeyTrial::findUnreached() {
    for (Widget* control : controls_) {
        const auto* button = dynamic_cast<Button*>(control);
        const bool hasKey = button && !button->hotkey().empty() && stage.buttonOf(button->hotkey()) == button;
        if (!hasKey && !dynamic_cast<Joystick*>(control) && !isAmong(reached_, control))
            note(*control, "is out of the keys' reach");
    }
    for (Widget* list : lists_) {
        const auto isInIt = [&](Widget* stop) { return stop == list || stop->object().isBelow(list->object()); };
        if (static_cast<Scroll*>(list)->overflows() && std::ranges::none_of(reached_, isInIt))
            note(*list, "cannot be scrolled by keys");
    }
}

/// Escape is not pressed: the screen is to stay.
void KeyTrial::findWayOut() {
    const Popup* popup = stage.topPopup();
    if (stage.buttonOf("Escape") || (popup && popup->answersEscape())) return;
    if (popup) note(*popup, "has no Escape");
    else if (!controls_.empty()) note(*controls_.back(), "has no Escape");
}

std::string KeyTrial::run() {
    const Ref<Widget> focus = stage.focus;
    const bool focusSeen = stage.focusSeen;
    std::vector<std::pair<Scroll*, float>> offsets;
    for (Scroll* list : shownLists()) offsets.emplace_back(list, list->aim());
    findControls();
    tabRound();
    for (const auto& [list, offset] : offsets) list->jumpTo(offset);
    stage.setFocus(focus.get(), focusSeen);
    findUnreached();
    findWayOut();
    return "[" + faults_ + "]";
}

}   // namespace

std::string Fit::keyFaults() { return KeyTrial().run(); }
