/*
 * Gives a widget its common behaviour, with nearly all its state kept in its node: setters change
 * the node's text, design or state bits, and drawing and measuring read them back. Events go the
 * other way, from happen() through the node to the handlers that listen() stored there. The shared
 * stage counts the enabled widgets, is told to let go of one that is disabled or turned off, and
 * holds the scale between units and window pixels.
 */
#include "engine/ui/widget.hpp"

#include <cmath>

#include "engine/ui/node.hpp"
#include "engine/ui/stage.hpp"
#include "engine/ui/widgets.hpp"

using ui::stage;

Widget::Widget() : node_(std::make_unique<ui::Node>(*this)) {}
Widget::Widget(const Widget& original)
    : Component(original), node_(std::make_unique<ui::Node>(*this, *original.node_)) {}
// Stands here because the header only declares ui::Node, and unique_ptr needs the whole type to
// delete it.
Widget::~Widget() = default;

void Widget::onEnable() { ++stage.shown; }
void Widget::onDisable() {
    --stage.shown;
    stage.lose(*this);
}

// ---- what it shows --------------------------------------------------------------------------------------------------

void Widget::text(std::string_view text) {
    // A translated key that happens to equal the new text must not return early, as the words on
    // screen may differ.
    if (!node_->translated && node_->given == text) return;
    node_->given = text;
    node_->translated = false;
    node_->values.clear();
    node_->newWords();
}

void Widget::translate(std::string_view key, std::vector<std::string> values) {
    node_->given = key;
    node_->translated = true;
    node_->values = std::move(values);
    node_->newWords();
}

const std::string& Widget::text() const { return node_->words(); }

void Widget::art(std::string_view name) {
    node_->givenPicture = nullptr;
    node_->change("src", [name = std::string(name)](ui::Design& d) { d.look.picture = name; });
}
void Widget::picture(std::string file) { picture(painter().file(std::move(file))); }
void Widget::picture(PicturePtr picture) {
    node_->givenPicture = std::move(picture);
    // Makes drawContent() report the new picture's size once it is ready.
    node_->arrived = false;
}

void Widget::ink(Colour colour) {
    node_->change("ink", [colour](ui::Design& d) {
        d.look.ink = colour;
        d.look.hasInk = true;
    });
}
void Widget::fill(Colour colour) {
    node_->change("fill", [colour](ui::Design& d) { d.look.fill = d.look.fill2 = colour; });
}
void Widget::alpha(float share) {
    node_->change("alpha", [share](ui::Design& d) { d.look.alpha = share; });
}
void Widget::set(std::string_view attribute, std::string_view value) {
    const auto problem = node_->set(attribute, value);
    // The widget's own kind is asked only when the node reports a problem, so a name the node
    // accepts never gets to ownAttribute().
    check(problem.empty() || ownAttribute(attribute, value), object().path(), ": ", problem);
}

void Widget::interactable(bool yes) {
    node_->state(ui::Off, !yes);
    if (!yes) stage.lose(*this);
}
bool Widget::interactable() const { return !(node_->own & ui::Off); }
void Widget::chosen(bool yes) { node_->state(ui::On, yes); }
bool Widget::chosen() const { return node_->own & ui::On; }
bool Widget::pressed() const { return node_->own & ui::Press; }

// Relies on destroy() taking the child out of the list at once; otherwise the loop would not end.
void Widget::clear() {
    while (!object().children().empty()) destroy(object().children().back());
}

// ---- what happens ---------------------------------------------------------------------------------------------------

void Widget::listen(Happens what, Component* owner, std::function<void(const Happening&)> handler) {
    node_->handlers.push_back(std::make_shared<ui::Handler>(ui::Handler{what, owner, std::move(handler)}));
}

void Widget::happen(Happens what, Vec2 at) {
    // Handlers get a view of this local string, so one that keeps the value must copy it.
    std::string value = valueText();
    if (value.empty()) value = ::text(at.x, " ", at.y);   // for handlers that take a place
    node_->call(what, {at, value});
}

bool Widget::takesPresses() const {
    for (const auto what :
         {Happens::Tap, Happens::Press, Happens::Release, Happens::Enter, Happens::Exit, Happens::Drag})
        if (node_->heard(what)) return true;
    return false;
}

// ---- where it is ----------------------------------------------------------------------------------------------------

Corners Widget::cornersOnScreen() const {
    const Rect place = placeOnScreen();
    // Y grows downwards: a place at 10, 20 of 100 x 50 gives 10,70, then 10,20, 110,20 and 110,70.
    return {{place.x, place.bottom()}, {place.x, place.y}, {place.right(), place.y}, {place.right(), place.bottom()}};
}
Rect Widget::placeOnScreen() const {
    const Rect place = node_->onScreen();
    return {place.x * stage.scale, place.y * stage.scale, place.w * stage.scale, place.h * stage.scale};
}
Vec2 Widget::sizeOnScreen() const {
    // Layout is brought up to date before the size is read.
    stage.settle();
    node_->arrangeAround();
    return Vec2{node_->place.w, node_->place.h} * stage.scale;
}

void Widget::follow(Ref<Object> target, std::string bone, Vec3 metres, Vec2 units) {
    // The count is 0 when it follows nothing and above 1 when the record is shared; writing into a
    // shared one would move the other holder too.
    if (node_->follow.use_count() != 1) node_->follow = std::make_shared<ui::Follow>();   // else once a frame is cheap
    *node_->follow = {target, std::move(bone), metres, units};
}
void Widget::stay() {
    node_->follow = nullptr;
    node_->carried = {};
}

// ---- content of its own ---------------------------------------------------------------------------------------------

float Widget::contentWidth() const {
    const float letters = node_->lettersWide();
    if (letters > 0) return letters;
    const Vec2 picture = node_->pictureSize();
    // With a height of 40, a picture of 200 x 100 is 80 wide; a negative height leaves it its own
    // 200.
    const float h = node_->design->place.h;   // keeps the picture's shape
    return h >= 0 && picture.y > 0 ? h * picture.x / picture.y : picture.x;
}

float Widget::contentHeight(float width) const {
    const float letters = node_->lettersHigh(width);
    if (letters > 0) return letters;
    const Vec2 picture = node_->pictureSize();
    return node_->design->place.w >= 0 && picture.x > 0 ? width * picture.y / picture.x : picture.y;
}

ui::Motion Widget::motion(double) const { return {}; }

void Widget::drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink) {
    const float scale = canvas.scale;
    const Rect room = node_->innerPixels(place);
    if (const Picture* picture = node_->picture(); picture && canvas.painter.ready(*picture)) {
        if (!node_->arrived) {   // it may need a place of its size
            node_->arrived = true;
            // Once for each picture set, not in every frame.
            node_->moved();
        }
        const bool icon = look.picture.starts_with("i-") && !node_->givenPicture;
        const Colour tint = look.hasInk || icon ? ink : Colour{};
        const bool mirror = look.flip && node_->mirrored;
        // A negative width flips it: x 10 and width 40 become x 50 and width -40.
        const Rect at = mirror ? Rect{room.right(), room.y, -room.w, room.h} : room;
        canvas.painter.picture(at, *picture, tint, look.radius * scale, look.corners);
    }
    if (node_->words().empty()) return;
    // The room is in pixels but letters are laid out in units, hence the division.
    const auto block = node_->letters(room.w / scale);
    // Centred in height and rounded to a whole pixel: 20 high in a room of 41 at y 10 gives 20.5,
    // so 21.
    canvas.painter.text({room.x, std::round(room.y + (room.h - block->size().y) / 2)}, *block, ink);
}
