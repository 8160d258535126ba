/*
 * Looks at the interface from outside: finds widgets by path, tells whether a tap would get to
 * them, and describes what is shown as text or JSON. A path's steps may lie at different depths,
 * and what is shown is preferred to what is hidden. reach() uses the same Stage::hit() and
 * Stage::taker() as real presses, so its answer follows their rules. Listings settle the stage
 * first, since they read its nodes directly.
 */
#include "engine/ui/probe.hpp"

#include <cmath>
#include <filesystem>

#include "engine/scene/exposed.hpp"
#include "engine/ui/picture.hpp"
#include "engine/ui/stage.hpp"
#include "engine/ui/widgets.hpp"

using ui::Node;
using ui::stage;

// With Shown, hidden objects are skipped together with what lies in them.
enum class Among { Shown, All };

/// The first widget that the path names; exposed::named would stop at the first object of each step.
static Widget* firstNamed(const Object& under, std::string_view path, Among among) {
    // For "shop/close" the step is "shop" and the rest is looked for below it. Without a slash the
    // step is the last one and must have a widget itself.
    const auto end = path.find('/');
    const std::string_view step = path.substr(0, end);
    if (!under.findObject(step)) return nullptr;   // it knows at once that most objects have no such name below them
    for (Object* child : under.children()) {
        if (among == Among::Shown && !child->active()) continue;
        if (child->name() == step) {
            Widget* found = end == path.npos ? child->get<Widget>() : firstNamed(*child, path.substr(end + 1), among);
            // An object with the right name but without a fitting rest does not end the search: it
            // goes on below it and then beside it.
            if (found && (among == Among::All || found->active())) return found;
        }
        // The whole path again, one level deeper, so objects between two steps need not be named.
        if (Widget* found = firstNamed(*child, path, among)) return found;
    }
    return nullptr;
}

Widget* Probe::findShown(std::string_view path) { return firstNamed(world.root(), path, Among::Shown); }

Widget* Probe::find(std::string_view path) {
    Widget* shown = findShown(path);
    // Hidden ones come second, so that reach() can tell "is not shown" from "there is no widget".
    return shown ? shown : firstNamed(world.root(), path, Among::All);
}

static bool isWithin(const Widget& widget, const Widget& outer) {
    return &widget == &outer || widget.object().isBelow(outer.object());
}

// An empty text in the result means that a tap at the returned pixel gets there. The checks go
// from the plain causes to the hit test, so the message names the cause rather than whatever
// happens to lie in front.
Probe::Reach Probe::reach(std::string_view path) {
    Widget* widget = find(path);
    if (!widget) return {{}, ::text("there is no widget \"", path, "\"")};
    const std::string name = widget->object().path();
    if (!widget->active()) return {{}, name + " is not shown"};
    const Rect place = widget->node().onScreen();
    const Vec2 at = place.centre() * stage.scale;
    const auto no = [&](const auto&... why) { return Reach{at, ::text(name, why...)}; };
    if (place.w <= 0 || place.h <= 0) return no(" has no size");
    if (Popup::isLeavingWith(*widget)) return no(" is closing");
    if (!widget->interactable()) return no(" is disabled");
    // Looks at the centre alone, as that is where the tap would go; a widget half scrolled away
    // can still be reached.
    for (const Widget* around = widget->node().above.get(); around; around = around->node().above.get())
        if (around->node().clips && !around->node().onScreen().holds(place.centre()))
            return no(" is clipped by ", around->object().path(), ": scroll to it");
    if (at.x < 0 || at.y < 0 || at.x >= stage.window.x || at.y >= stage.window.y) return no(" is outside the window");
    Node* top = stage.hit(at);
    if (!top) return no(" takes no presses");
    // A part of the widget in front of it is no obstacle.
    if (isWithin(top->widget, *widget)) return {at, {}};
    // A text on a button is tapped through to that button.
    Widget* taker = ui::Stage::taker(top);
    if (taker && isWithin(*widget, *taker)) return {at, {}};
    // The press came out at something around the widget, so nothing covers it: it just lets
    // presses through.
    if (isWithin(*widget, top->widget)) return no(" takes no presses");
    return no(" is covered by ", top->widget.object().path());
}

static void collectTappable(Node& node, std::vector<Widget*>& found) {
    // Those around come before those within, in the order of the tree.
    if (stage.reached(node.widget) == &node.widget) found.push_back(&node.widget);
    for (Node* inside : node.below) collectTappable(*inside, found);
}

std::vector<Widget*> Probe::tappableWidgets() {
    stage.settle();
    std::vector<Widget*> found;
    for (Node* top : stage.tops) collectTappable(*top, found);
    return found;
}

std::vector<std::string> Probe::tappable() {
    stage.settle();
    std::vector<std::string> names;
    // Goes by top, because the name of the top is the first step of each path. Levels between are
    // left out, which find() allows.
    for (Node* top : stage.tops) {
        std::vector<Widget*> found;
        collectTappable(*top, found);
        for (const Widget* widget : found) names.push_back(top->widget.object().name() + "/" + widget->object().name());
    }
    return names;
}

Joystick* Probe::stick() {
    // The first active one in the list of living ones, or null.
    for (Component* stick : typeOf<Joystick>().living)
        if (!stick->gone() && stick->active()) return static_cast<Joystick*>(stick);
    return nullptr;
}

std::string Probe::text(const Widget& widget) {
    // A widget's own words win; otherwise its parts are joined in order, so "Buy", an empty one
    // and "50" give "Buy 50".
    if (!widget.text().empty()) return widget.text();
    stage.settle();
    std::string all;
    for (const Node* inside : widget.node().below) {
        const std::string part = text(inside->widget);
        if (!part.empty()) all += (all.empty() ? "" : " ") + part;
    }
    return all;
}

static std::string statesOf(const Node& node) {
    std::string all;
    // Hover is not among them, so a resting mouse does not change the description.
    for (const auto& [state, name] :
         {std::pair{ui::On, "on"}, {ui::Off, "off"}, {ui::Press, "press"}, {ui::Focus, "focus"}})
        if (node.own & state) all += (all.empty() ? "" : " ") + std::string(name);
    return all;
}

static std::string kindOf(const Widget& widget) {
    const std::string& name = widget.type().name;
    // Types without a registered name are described as plain widgets.
    return name.empty() ? "Widget" : name;
}

static void describe(Node& node, std::string& out) {
    const Rect at = node.onScreen();
    const float s = stage.scale;
    // Position and size are rounded one by one: at scale 1.5, 10.3 units are 15.45 and become 15.
    const auto pixel = [s](float units) { return int(std::lround(units * s)); };
    out +=
        ::text("{\"name\":", exposed::quoted(node.widget.object().name()), ",\"kind\":\"", kindOf(node.widget), "\"");
    // Text, state, picture and parts are left out when empty, so a reader must expect them to be
    // missing.
    if (!node.words().empty()) out += ",\"text\":" + exposed::quoted(node.words());
    if (const auto states = statesOf(node); !states.empty()) out += ",\"state\":\"" + states + "\"";
    // The file's name without its folder, which keeps the description the same wherever the game
    // lies.
    if (node.givenPicture)
        out += ",\"picture\":" + exposed::quoted(std::filesystem::path(node.givenPicture->path).filename().string());
    out += ::text(",\"at\":[", pixel(at.x), ",", pixel(at.y), ",", pixel(at.w), ",", pixel(at.h), "]");
    if (!node.below.empty()) {
        out += ",\"in\":[";
        for (size_t i = 0; i < node.below.size(); ++i) {
            if (i) out += ',';
            describe(*node.below[i], out);
        }
        out += ']';
    }
    out += '}';
}

std::string Probe::tree(std::string_view path) {
    stage.settle();
    std::string out;
    if (!path.empty()) {
        Widget* widget = find(path);
        // With a path the answer is one object, or null when it is missing or hidden; without one
        // it is a list of the tops.
        if (!widget || !widget->active()) return "null";
        describe(widget->node(), out);
        return out;
    }
    for (Node* top : stage.tops) {
        // The first top opens the list and the later ones put a comma before themselves; with no
        // tops, out stays empty and becomes "[]".
        out += out.empty() ? '[' : ',';
        describe(*top, out);
    }
    return out.empty() ? "[]" : out + ']';
}

/// Names of the kinds, for messages and tests.
static const bool named = [] {
    // Runs while static variables are set up; kindOf() reads these names from the types. A new
    // kind of widget needs its line here to be told apart.
    Exposed<Widget>("Widget");
    Exposed<Text>("Text");
    Exposed<Image>("Image");
    Exposed<Button>("Button");
    Exposed<Toggle>("Toggle");
    Exposed<Segment>("Segment");
    Exposed<Slider>("Slider");
    Exposed<Progress>("Progress");
    Exposed<Scroll>("Scroll");
    Exposed<InputField>("InputField");
    Exposed<Popup>("Popup");
    Exposed<Spark>("Spark");
    Exposed<Joystick>("Joystick");
    return true;
}();
