/*
 * Joins the widgets to the frames, the input and the language of the game. Before each picture the
 * window's size is taken over, the stage settles which widgets stand at the top, and these are
 * drawn from back to front. The functions that change texts, language or size store their values
 * in the one shared stage and then call its anew, as what was made before no longer fits. Names
 * are turned into shown words here too, with their values filled in.
 */
#include "engine/ui/ui.hpp"

#include <algorithm>
#include <tuple>

#include "engine/flat/flat_touch.hpp"
#include "engine/input/pad.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/renderer.hpp"
#include "engine/ui/digits.hpp"
#include "engine/ui/ground_touch.hpp"
#include "engine/ui/immediate.hpp"
#include "engine/ui/stage.hpp"
#include "engine/ui/widgets.hpp"

namespace ui {

Stage stage;

/// Where an object stands among all: places of its parents and itself among their siblings.
static std::vector<size_t> placeInTree(const Object& object) {
    // The steps run from the root down, so that vectors compare like the tree: {1} comes before
    // its child {1, 2}, which comes before {2}.
    std::vector<size_t> steps;
    for (const Object* o = &object; o->parent(); o = o->parent()) {
        const auto siblings = o->parent()->children();
        steps.push_back(size_t(std::find(siblings.begin(), siblings.end(), o) - siblings.begin()));
    }
    std::reverse(steps.begin(), steps.end());
    return steps;
}

// A popup is a top even inside another widget. For the others the parent is asked, so they need to
// have one.
static bool standsAlone(const Widget& widget) {
    return widget.node().popup || !widget.object().parent()->getAbove<Widget>();
}

void Stage::findTops() {
    known.clear();
    for (const ComponentType* type : types::all()) {
        // The first living one speaks for its whole type, so the slow cast is done once for each
        // type.
        if (type->living.empty() || !dynamic_cast<Widget*>(type->living.front())) continue;
        for (Component* c : type->living)
            if (!c->gone() && c->active())
                if (auto& widget = static_cast<Widget&>(*c); standsAlone(widget)) known.emplace_back(widget);
    }
}

void Stage::sortTops() {
    // Compared from left to right: first the layer, then the greater opened, then the place in the
    // tree. What comes later is drawn on top. The pointer is last, so addresses do not decide
    // between different places.
    std::vector<std::tuple<int, uint64_t, std::vector<size_t>, Node*>> order;
    for (const auto& widget : known) {
        Node& top = widget->node();
        order.emplace_back(top.design->place.layer, top.opened, placeInTree(widget->object()), &top);
    }
    std::sort(order.begin(), order.end());
    tops.clear();
    for (const auto& entry : order) tops.push_back(std::get<Node*>(entry));
}

// Lays out every top in units of the window and returns how many widgets were reached, by which
// settle notices a change.
int Stage::linkTops() {
    int found = 0;
    for (const auto& top : known) {
        top->node().stand({0, 0, window.x / scale, window.y / scale});
        top->node().linkWithin(rightToLeft, handStates());
        found += top->node().count;
    }
    return found;
}

void Stage::settle() {
    if (seen == world.changes) return;
    // Noted before the work, so that a change made meanwhile brings another pass at the next call.
    seen = world.changes;
    // Usually the screens are those of the last time. When widgets are missing or too many, they are looked for anew.
    const bool same = std::ranges::all_of(known, [](const auto& top) { return top && top->active(); });
    // The order of the two tests matters: linkTops uses every top, so it must not run when one is
    // gone. When the count fits, its layout is already the finished one.
    if (!same || linkTops() != shown) {
        findTops();
        linkTops();
    }
    // Needed even when the tops are the same, as a layer or opened may have changed.
    sortTops();
}

static void resize(Vec2 window) {
    // A size of 0 would give a scale of 0, by which linkTops divides.
    if (stage.window == window || window.x <= 0 || window.y <= 0) return;
    stage.window = window;
    // The smaller ratio, so that 1280 by 800 units fit both ways: 1920 by 1080 pixels give 1.35,
    // and the window is then about 1422 by 800 units.
    stage.scale = std::min(window.x / 1280, window.y / 800);
    stage.anew();
}

}   // namespace ui

using ui::stage;

static bool joinFrames() {
    world.at(World::Part::Pose, [] {
        stage.chooseHands();
        Popup::endMotions();
        Scroll::moveAll();
    });
    Renderer::beforePicture(100, [](float share) {
        // Comes first, so that this very picture is laid out for the size it is drawn at.
        ui::resize(Renderer::size());
        painter().begin();
        const bool full = Ui::draw(painter(), share);
        // Drawn after the widgets and so above them.
        Gui::draw(painter());
        painter().end();
        Renderer::sceneHidden(full);
        Renderer::interfaceRests(painter().drewTheSame());
    });
    return true;
}

void Ui::start() {
    // A local static is set only once, so the frames are joined a single time however often this
    // is called. That is why joinFrames returns a value.
    [[maybe_unused]] static const bool joined = joinFrames();
    if (Renderer::isOpen()) ui::resize(Renderer::size());
    Input::pointers(-20, Gui::take);
    Input::pointers(-10, FlatTouch::take);   // it asks the widgets itself what lies on top
    Input::pointers(0, [](const PointerEvent& event) { return stage.pointer(event); });
    Input::pointers(100, GroundTouch::take);
    Input::keys(0, [](const KeyEvent& event) { return stage.key(event); });
    Input::texts([](const TextEvent& event) { stage.typed(event); });
    // Texts can contain what is printed on a key, so they are made anew.
    Input::keyboardChanged([] { stage.anew(); });
    GamePad::keys([](std::string_view button) { return stage.keyOfPad(button); });
}

void Ui::texts(std::function<std::string(std::string_view)> lookUp,
               std::function<std::string(std::string_view)> finish) {
    stage.texts = std::move(lookUp);
    stage.finish = std::move(finish);
    stage.anew();
}

void Ui::wordings(std::function<std::string(std::string_view)> shown,
                  std::function<std::string(std::string_view)> capitals) {
    stage.wordings = std::move(shown);
    stage.capitals = std::move(capitals);
    stage.anew();
}

void Ui::language(std::string code) {
    // Must come before the code is moved away in the next line.
    stage.rightToLeft = code == "ar";
    painter().language(std::move(code));
    stage.anew();
}

/// Capitals here: in a Turkish "SHİFT" the type's would get a dot.
static std::string capOf(const std::string& key) {
    if (GamePad::isUsed())
        if (const std::string label = ui::Stage::padLabelOf(key); !label.empty()) return label;
    if (key == "Space") return Ui::translated("UI_K_SPACE");
    if (key == "Enter") return Ui::translated("UI_K_ENTER");
    if (key == "Backspace") return Ui::translated("UI_K_BACKSPACE");
    if (key == "Left") return "←";
    if (key == "Right") return "→";
    std::string shown = key == "Left Shift" ? "Shift" : Input::printedOn(key);
    // Only a to z: the bytes of other letters in UTF-8 lie outside this range and stay whole.
    for (char& c : shown)
        if (c >= 'a' && c <= 'z') c = char(c - 'a' + 'A');
    return shown;
}

/// Numbers follow the language in texts, too; names are the caller's.
static std::string inText(const std::string& value) {
    // Only signs, commas and digits make a number. "3.5" has a point and is treated as a name,
    // which is set apart so that its direction does not disturb the words around it.
    if (value.find_first_not_of("+-,0123456789") != value.npos)
        return stage.rightToLeft ? ui::withinArabic(value) : ui::withinLeftToRight(value);
    const std::string number = stage.wordings ? stage.wordings(value) : value;
    return stage.finish ? stage.finish(number) : number;
}

std::string Ui::translated(std::string_view name, const std::vector<std::string>& values) {
    // Takes the name of the key as its first value and throws when there is none.
    if (name == "key") return capOf(values.at(0));
    const std::string key = text("KEY_", name);
    std::string_view words = key;
    const std::string found = stage.texts ? stage.texts(key) : std::string();
    // The view points into found, which therefore has to live until the end. A text that is not
    // found shows its key.
    if (!found.empty()) words = found;
    std::string filled;
    for (size_t i = 0; i < words.size(); ++i) {
        // A place is exactly one sign in braces. "{0} of {1}" with 3 and 8 has two, while "{10}"
        // is none and stays as it is.
        const bool isPlace = words[i] == '{' && i + 2 < words.size() && words[i + 2] == '}';
        const auto sign = words.substr(isPlace ? i + 1 : i, 1);
        // A sign below "0" wraps round to a huge number and so fails the test against the values.
        const size_t number = size_t(sign[0] - '0');
        if (isPlace && number < values.size()) filled += inText(values[number]);
        else if (isPlace && sign >= "A" && sign <= "Z") filled += Input::printedOn(sign);
        else {
            // A place without a value is copied too, sign by sign, so it stays visible.
            filled += words[i];
            continue;
        }
        // Together with the loop's own step this passes all three signs of the place.
        i += 2;
    }
    return filled;
}

float Ui::scale() { return stage.scale; }
void Ui::size(Vec2 pixels) {
    Renderer::sizeWithoutWindow(pixels);
    ui::resize(pixels);
}
Vec2 Ui::size() { return stage.window; }

std::optional<Vec2> Ui::onScreen(Vec3 world) {
    const Lens* lens = Lens::filming();
    // Without a lens all stays 0, so the one test of z below covers that case too.
    const Vec3 seen = lens ? lens->toScreen(world) : Vec3{};
    return seen.z > 0 ? std::optional(Vec2{seen.x, seen.y}) : std::nullopt;
}

bool Ui::draw(Painter& painter, float share) {
    // Must come before tops is read, as it may fill it anew.
    stage.settle();
    ui::Canvas canvas{
        painter,
        stage.scale,
        Clock::real + double(share * Clock::realDelta),
        share,
        {0, 0, stage.window.x, stage.window.y},
        {}};
    // What lies behind a screen with a background of its own is not drawn.
    size_t first = stage.tops.size();
    while (first > 0 && !stage.tops[first - 1]->hidesWindow(canvas.now)) --first;
    const bool full = first > 0;
    if (!full) Popup::drawShadeLeft(canvas);
    for (size_t i = full ? first - 1 : 0; i < stage.tops.size(); ++i) {
        // Each top starts from the corner of the window, wherever the one before left the origin.
        canvas.origin = {};
        stage.tops[i]->draw(canvas, {});
    }
    return full;
}
