#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/exposed.hpp"
#include "engine/ui/look.hpp"
#include "engine/ui/widget.hpp"

/// The inside of widgets: the tree that is laid out, drawn and pressed. Sizes are units, places count from the top
/// left.
namespace ui {

/// What widgets are drawn on, on the way down the tree.
struct Canvas {
    Painter& painter;
    float scale = 1;              ///< pixels a unit
    double now = 0;               ///< real time of this picture
    float share = 1;              ///< of the way from the last logic frame to the next
    Rect clip;                    ///< what can be seen, in pixels
    Vec2 origin;                  ///< of the widget around, in units
    std::vector<Rect> labels{};   ///< where the texts stand that follow something, as far as they are drawn

    /// Edges on whole pixels, so that boxes and lines are crisp.
    Rect pixels(Rect units) const;
};

/// How far a widget is from where and how it stands.
struct Motion {
    Vec2 shift;   ///< units
    float zoom = 1, alpha = 1;
};

/// Who hears of what happens to a widget.
struct Handler {
    Happens what;
    Ref<Component> owner;
    std::function<void(const Happening&)> call;
};
using FileHandlers = std::vector<std::pair<Happens, Action>>;

/// What a widget stays over.
struct Follow {
    Ref<Object> target;
    std::string bone;
    Vec3 metres;
    Vec2 units;
    Vec3 place(float share) const;   ///< in the scene
};

/// A change of state on its way.
struct Blend {
    Look from;
    double start = 0;
    float seconds = 0.09f;
};

/// What a laid out text depends on beside its words.
struct SetFor {
    float room = 0, size = 0;
    const TextType* type = nullptr;
    unsigned version = 0;
    Side side = Side::Start;
    bool operator==(const SetFor&) const = default;
};

constexpr float kSwitchWidth = 52, kSwitchGap = 12;   ///< units at the end of its line, beside its text

struct Node {
    explicit Node(Widget& widget);
    Node(Widget& widget, const Node& original);

    // ---- tree and states: node.cpp, screen_file.cpp
    void link();                                           ///< finds what is below, in the order in which it is drawn
    void linkWithin(bool mirror, unsigned statesAround);   ///< what has changed since the last time
    void change(std::string_view attribute, std::function<void(Design&)> apply);
    std::string set(std::string_view attribute, std::string_view value);   ///< returns what is wrong with it
    std::string read(std::string_view name, std::string_view value);       ///< from a file: also texts and handlers
    void readTranslated(std::string_view value);
    void state(unsigned state, bool on);   ///< of its own
    void inherit(unsigned from);           ///< what is no button shows the states of the button around it
    void spread(unsigned from);            ///< the same for all that is in it
    void redesign();                       ///< after a change of its states
    const std::string& words();            ///< the text in the player's language
    void newWords();

    // ---- layout: layout.cpp
    float wide();   ///< as much as it needs
    float high(float width);
    void arrange();           ///< places what is directly below
    void stand(Rect where);   ///< where the one above puts it
    void resized();           ///< its content needs another size
    void moved();             ///< it wants another place itself
    void arrangeAround();     ///< places all that it lies in, and itself
    Rect onScreen();          ///< from the window's top left
    /// Where a widget that follows has its middle, from the window's top left. Nothing while that cannot be seen.
    std::optional<Vec2> centreOverTarget(float share);
    Rect inner() const;                   ///< of its own, within the padding
    Rect innerPixels(Rect place) const;   ///< the same in pixels, where it is drawn: drawing.cpp

    // ---- drawing: drawing.cpp
    void draw(Canvas& canvas, Colour ink);
    bool rests(double now);                                         ///< neither moved nor faded
    bool hidesWindow(double now);                                   ///< a picture in it covers everything behind
    Look look(double now);                                          ///< on the way from one state to the next
    TextBlockPtr letters(float room);                               ///< room in units
    TextBlockPtr freeLetters(std::string_view words, float room);   ///< of other words; they run on
    float lineHigh() const;
    float lettersWide();
    float lettersHigh(float room);
    const Picture* picture();
    Vec2 pictureSize();   ///< in units; nothing until it has arrived

    // ---- presses: pointers.cpp
    /// The topmost one here that takes a press or hides what is behind it.
    Node* hit(Vec2 place);
    bool solid() const;
    void call(Happens what, const Happening& happening);
    bool heard(Happens what) const;   ///< somebody listens

    Widget& widget;
    // what is said of it; copies take it along
    std::shared_ptr<Skin> skin;
    std::string given;                 ///< the text as code or file gave it, or the key of a translated one
    std::vector<std::string> values;   ///< that fill the translated one
    bool translated = false;
    bool verbatim = false;   ///< what people wrote: nothing in it is translated
    PicturePtr givenPicture;
    std::vector<std::shared_ptr<const Handler>> handlers;
    std::shared_ptr<const FileHandlers> fileHandlers;
    std::shared_ptr<Follow> follow;
    unsigned own = 0;           ///< its own states
    unsigned preview = 0;       ///< states that a file shows: state="hover"
    bool letsThrough = false;   ///< presses go to what is behind: touch="no"
    bool popup = false;         ///< covers the window while it is open
    bool clips = false;         ///< shows no more of its content than fits
    bool keysPass = false;      ///< arrows and Space belong to the match below: keys="no"
    // what was worked out
    const Design* design = nullptr;
    Ref<Widget> above;
    std::vector<Node*> below;
    Rect place;      ///< within the one above
    Vec2 scrolled;   ///< how far its content is moved
    Vec2 carried;    ///< how far it is from its place: it follows something, or code moved it
    float neededWidth = -1, neededHeight = -1, heightFor = -1;
    uint64_t linkedAt = 0;   ///< World::changes when the tree below was looked through; 0: never
    unsigned linkedIn = 0;   ///< Stage::version
    int count = 0;           ///< widgets shown here, itself too
    bool arranged = false, wraps = false, mirrored = false;
    unsigned states = 0;   ///< what it shows
    uint64_t opened = 0;   ///< order in which popups came
    std::string shown;
    unsigned shownIn = 0;   ///< Stage::version
    std::unique_ptr<Blend> blend;
    TextBlockPtr block;
    SetFor blockFor;
    PicturePtr art;
    std::string artName;
    bool arrived = false;   ///< the picture's size is known
};

}   // namespace ui
