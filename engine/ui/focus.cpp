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
            if (button && button->answersTo(key) && reached(*button) == button) found = button;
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
    const bool tapped = liesInFront(*widget);   // a window that has come over it meanwhile keeps it from being pressed
    widget->node().state(Press, false);
    widget->released(tapped);
    if (widget) widget->happen(Happens::Release, at);
    if (tapped && widget) widget->happen(Happens::Tap, at);
}

void Stage::tap(Widget& widget) {
    const std::string key = "(tap)";
    holdByKey(key, widget);
    releaseKey(key);
}

// ---- what can have the focus ----------------------------------------------------------------------------------------

/// It lies over a running game, whose arrows and Space it leaves alone.
static bool liesOverPlay(const Widget& widget) {
    const Node& node = widget.node();
    return node.keysPass || (!node.popup && node.above && liesOverPlay(*node.above));
}

static Scroll* listAround(const Widget& widget) {
    Widget* around = widget.node().popup ? nullptr : widget.node().above.get();
    if (!around) return nullptr;
    auto* list = dynamic_cast<Scroll*>(around);
    return list ? list : listAround(*around);
}

/// A finger would find it, if need be after scrolling. Not only its middle counts: something small may lie there.
bool Stage::liesInFront(Widget& widget) {
    const Rect place = widget.node().onScreen();
    Scroll* list = listAround(widget);
    if (list && !list->node().onScreen().holds(place.centre())) return liesInFront(*list);
    constexpr Vec2 kShares[] = {{0.5f, 0.5f}, {0.2f, 0.2f}, {0.8f, 0.2f}, {0.2f, 0.8f}, {0.8f, 0.8f}};
    return std::ranges::any_of(kShares, [&](Vec2 share) {
        const Vec2 point = Vec2{place.x + place.w * share.x, place.y + place.h * share.y} * scale;
        const Node* top = Rect{0, 0, window.x, window.y}.holds(point) ? hit(point) : nullptr;
        return top && (top == &widget.node() || top->widget.object().isBelow(widget.object()));
    });
}

/// The stick and the buttons of a running game have keys of their own.
static bool hasOwnKeys(Widget& widget) {
    const auto* button = dynamic_cast<Button*>(&widget);
    return button ? !button->hotkey().empty() && liesOverPlay(widget) : dynamic_cast<Joystick*>(&widget) != nullptr;
}

/// In a list that lies in front, all rows count.
void Stage::gatherFocusable(Node& node, const Scroll* within, std::vector<Widget*>& found) {
    Widget& widget = node.widget;
    auto* list = dynamic_cast<Scroll*>(&widget);
    if (node.letsThrough || (list && !liesInFront(*list))) return;
    const size_t before = found.size();
    if (widget.takesPresses() && !(node.own & Off) && !hasOwnKeys(widget) && !Popup::isLeavingWith(widget) &&
        (within || liesInFront(widget)))
        found.push_back(&widget);
    for (Node* inside : node.below) gatherFocusable(*inside, list ? list : within, found);
    // One that is only read takes the focus itself, to be scrolled.
    if (list && found.size() == before && list->overflows()) found.push_back(list);
}

/// All that Tab goes to, in reading order.
std::vector<Widget*> Stage::focusable() {
    settle();
    std::vector<Widget*> found;
    for (Node* top : tops) {
        if (top->popup) found.clear();
        gatherFocusable(*top, nullptr, found);
    }
    return found;
}

// ---- moving the focus -----------------------------------------------------------------------------------------------

static std::optional<Vec2> wayOfArrow(std::string_view key) {
    if (key == "Left" || key == "Right") return Vec2{key == "Left" ? -1.0f : 1.0f, 0};
    if (key == "Up" || key == "Down") return Vec2{0, key == "Up" ? -1.0f : 1.0f};
    return {};
}

/// How far apart two places are along an axis, from edge to edge; 0 where they overlap.
static float gapAlong(Vec2 axis, Rect one, Rect other) {
    if (axis.x == 0) return std::max({other.y - one.bottom(), one.y - other.bottom(), 0.0f});
    return std::max({other.x - one.right(), one.x - other.right(), 0.0f});
}

/// How far it reaches that way.
static float reachOf(Vec2 way, Rect place) {
    const Vec2 middle = place.centre();
    return middle.x * way.x + middle.y * way.y + (way.x == 0 ? place.h : place.w) / 2;
}

/// What the eye finds first costs least; nothing: it does not lie that way. What stands in line is as near as its edge,
/// anything else as its middle. Left and right leave the row only when nothing is left in it; up and down go far aside
/// only when nothing else lies that way.
static std::optional<float> costOfWay(Vec2 way, Rect from, Rect to) {
    constexpr float kLeavesRow = 2000, kMiddles = 0.1f;   // they decide between edges that are equally near
    const Vec2 gap = to.centre() - from.centre();
    const float ahead = gap.x * way.x + gap.y * way.y;
    const float aside = std::fabs(gap.x * way.y) + std::fabs(gap.y * way.x);
    if (ahead < 1) return {};
    if (gapAlong({way.y, way.x}, from, to) == 0) return gapAlong(way, from, to) + kMiddles * (ahead + aside);
    const float breadth = (way.x == 0 ? to.w : to.h) / 2;
    const bool farAside = aside - breadth > ahead * 3;
    if ((farAside && way.x != 0) || reachOf(way, to) <= reachOf(way, from)) return {};
    return ahead + 2 * aside + (farAside || way.x != 0 ? kLeavesRow : 0);
}

static Widget* nearestTowards(Vec2 way, Widget& from, const std::vector<Widget*>& all) {
    const Rect start = from.node().onScreen();
    Widget* nearest = &from;   // at the edge it stays
    float least = 1e9f;
    for (Widget* widget : all) {
        const Rect place = widget->node().onScreen();
        const auto there = costOfWay(way, start, place);
        if (!there) continue;
        const Scroll* list = listAround(*widget);
        const bool entersList = list && list != listAround(from);
        const bool leavesList = listAround(from) && list != listAround(from);   // only when no row is left that way
        if (entersList && !list->node().onScreen().holds(place.centre())) continue;   // enters at a row in sight
        if (const float cost = *there + (leavesList ? 1e4f : 0); cost < least) least = cost, nearest = widget;
    }
    return nearest;
}

/// Back from a window, or after a list was filled anew, the keys go on where they were.
Widget* Stage::lastPressedOf(const std::vector<Widget*>& all) const {
    for (auto path = pressedByKeys.rbegin(); path != pressedByKeys.rend(); ++path)
        for (Widget* widget : all)
            if (widget->object().path() == *path) return widget;
    return nullptr;
}

static bool leadsBack(Widget& widget) {
    const auto* button = dynamic_cast<Button*>(&widget);
    return widget.object().name() == "close" || (button && button->hotkey() == "Escape");
}

/// Arrows begin at the chosen row of a list, else at the first button that does not lead back.
static Widget* firstForArrows(const std::vector<Widget*>& all) {
    const auto chosen =
        std::ranges::find_if(all, [](Widget* widget) { return widget->node().own & On && listAround(*widget); });
    if (chosen != all.end()) return *chosen;
    const auto onward = std::ranges::find_if_not(all, [](Widget* widget) { return leadsBack(*widget); });
    return onward != all.end() ? *onward : all.front();
}

/// A chosen one that Space takes is marked before any key is pressed, such as a language: arrows go on from it.
static Widget* takenBySpace(const std::vector<Widget*>& all) {
    const auto taken = std::ranges::find_if(all, [](Widget* widget) {
        const auto* button = dynamic_cast<Button*>(widget);
        return button && button->chosen() && button->hotkey() == "Space";
    });
    return taken == all.end() ? nullptr : *taken;
}

bool Stage::moveFocus(const KeyEvent& event) {
    auto all = focusable();
    const auto way = wayOfArrow(event.key);
    if (way) std::erase_if(all, [steers = isSteering()](Widget* widget) { return steers || liesOverPlay(*widget); });
    if (all.empty()) {
        setFocus(nullptr);
        return false;
    }
    const auto now = std::ranges::find(all, focus.get());
    Widget* next = nullptr;
    if (now == all.end()) next = lastPressedOf(all);
    else if (way) next = nearestTowards(*way, **now, all);
    else next = all[(size_t(now - all.begin()) + (event.shift ? all.size() - 1 : 1)) % all.size()];
    if (Widget* from = next || !way ? nullptr : takenBySpace(all)) next = nearestTowards(*way, *from, all);
    if (!next) next = way ? firstForArrows(all) : event.shift ? all.back() : all.front();
    setFocus(next, true);
    for (Scroll* list = listAround(*next); list; list = listAround(*list)) list->reveal(*next);
    return true;
}

/// A stick is at hand: the arrows are its own.
bool Stage::isSteering() {
    return std::ranges::any_of(::typeOf<Joystick>().living, [this](Component* stick) {
        return !stick->gone() && stick->active() && liesInFront(static_cast<Joystick&>(*stick));
    });
}

// ---- what keys do with it -------------------------------------------------------------------------------------------

/// Arrows push what can only be dragged.
bool Stage::dragByKey(const KeyEvent& event) {
    constexpr float kStep = 12;   // units
    const auto way = wayOfArrow(event.key);
    if (!way || !focus || !focus->node().heard(Happens::Drag)) return false;
    if (!event.repeat) holdByKey(event.key, *focus);
    if (focus) focus->happen(Happens::Drag, (focus->node().onScreen().centre() + *way * kStep) * scale);
    return true;
}

/// The focus goes along with a turned page, else the next arrow would turn it back.
static Widget* rowAfterTurn(Widget& row, Scroll& list, float turned, const std::vector<Widget*>& all) {
    const Vec2 way = Vec2{list.along({1, 0}) * (list.node().mirrored ? -1 : 1), list.along({0, 1})} * turned;
    const Vec2 place = row.node().onScreen().centre() + way;
    return *std::ranges::min_element(all, {}, [&](Widget* other) {
        return listAround(*other) == &list ? distance(other->node().onScreen().centre(), place) : 1e9f;
    });
}

constexpr int kToTheEnd = 1'000'000;   // more pages than any list has

static int pagesTurnedBy(std::string_view key) {
    return key == "PageDown" ? 1 : key == "PageUp" ? -1 : key == "End" ? kToTheEnd : key == "Home" ? -kToTheEnd : 0;
}

/// Of the list that the focus is in, else of the first one that keys can reach.
bool Stage::turnPages(int pages) {
    auto all = focusable();
    if (focus) all.insert(all.begin(), focus.get());
    for (Widget* widget : all) {
        auto* itself = dynamic_cast<Scroll*>(widget);
        if (Scroll* list = itself ? itself : listAround(*widget)) {
            const float before = list->aim();
            list->turnPages(pages);
            const float turned = std::abs(pages) == kToTheEnd ? float(pages) : list->aim() - before;
            if (!itself && widget == focus.get()) setFocus(rowAfterTurn(*widget, *list, turned, all), true);
            return true;
        }
    }
    return false;
}

bool Stage::pressFocused(const std::string& key) {
    constexpr size_t kRemembered = 8;
    if (!focus || !focus->takesPresses() || focus->wantsFocus()) return false;
    if (key == "Space" && liesOverPlay(*focus)) return false;
    pressedByKeys.push_back(focus->object().path());
    if (pressedByKeys.size() > kRemembered) pressedByKeys.erase(pressedByKeys.begin());
    return holdByKey(key, *focus);
}

/// What the player has marked by keys comes before the button that Space belongs to. A row that he has just chosen so
/// needs no second press: there Space leads on.
bool Stage::spaceIsForFocus() const {
    if (!focusSeen || !focus) return false;
    return !focus->chosen() || pressedByKeys.empty() || pressedByKeys.back() != focus->object().path();
}

/// Enter shows what it will press, and one press too many buys nothing and leaves no game.
bool Stage::markHarmlessAnswer() {
    const auto all = focusable();
    const auto no = std::ranges::find_if(all, [](Widget* widget) { return widget->object().name() == "no"; });
    if (no == all.end() || buttonOf("Space")) return false;
    setFocus(*no, true);
    return true;
}

/// What the marked one has opened over itself, such as the choices of a field, gets the mark.
void Stage::markWhatCovers() {
    if (!focusSeen || !focus || !focus->active() || !focus->object().parent() || liesInFront(*focus)) return;
    const auto all = focusable();
    const auto choice = std::ranges::find_if(
        all, [around = focus->object().parent()](Widget* widget) { return widget->object().isBelow(*around); });
    if (choice != all.end()) setFocus(*choice, true);
}

bool Stage::key(const KeyEvent& event) {
    const uint64_t before = popups;
    const bool taken = useKey(event);
    if (popups != before) markHarmlessAnswer();
    else markWhatCovers();
    return taken;
}

bool Stage::useKey(const KeyEvent& event) {
    const std::string& key = event.key;
    if (!event.down) {
        releaseKey(key);
        return true;
    }
    const bool reachesForTools = key == "Tab" || (focusSeen && key == "Return");
    (reachesForTools ? pointed_s : keyed_s) = Clock::real;   // what Tab goes to has to be seen
    if (focusSeen && focus && !(focus->interactable() && liesInFront(*focus)))
        setFocus(nullptr);   // another screen has come over it
    if (focus && (focus->typed(event) || dragByKey(event))) return true;
    const bool typing = focus && dynamic_cast<InputField*>(focus.get());
    if (event.repeat && heldByKey.contains(key)) return true;
    if (!typing && !event.repeat) {   // a key that stays down must not press the button that takes its own one's place
        const bool enter = key == "Return" || key == "Keypad Enter";
        if ((enter || (key == "Space" && spaceIsForFocus())) && pressFocused(key)) return true;
        if (Button* button = buttonOf(enter ? "Return" : key)) return holdByKey(key, *button);
        if (key == "Space" && pressFocused(key)) return true;
        // Where nothing is marked, Enter leads on, too.
        if (Button* onward = enter ? buttonOf("Space") : nullptr; onward && !liesOverPlay(*onward))
            return holdByKey(key, *onward);
        if (enter && !focus && markHarmlessAnswer()) return true;   // of a question that came by itself
    }
    if (key == "Escape") {
        if (event.repeat) return true;                            // held, it closes one window
        const bool hasWords = typing && !focus->text().empty();   // then the first press only leaves the field
        if (typing) setFocus(nullptr);
        return hasWords || Ui::closeTopPopup() || typing;
    }
    if (key == "Tab" || wayOfArrow(key)) return moveFocus(event);
    if (const int pages = pagesTurnedBy(key)) return turnPages(pages);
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
