#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/input/input.hpp"
#include "engine/ui/node.hpp"
#include "engine/ui/ui.hpp"

class Scroll;
class Popup;
class Button;

namespace ui {

/// A finger or the mouse, between press and release.
struct Grip {
    Ref<Widget> widget;   ///< that took the press; none: it was swallowed
    Ref<Scroll> scroll;   ///< around it: takes over once the pointer has gone far enough
    Vec2 start;           ///< window pixels
    bool scrolling = false;
};

/// All widgets that stand on the screen now, and who holds what.
struct Stage {
    Vec2 window{1280, 800};   ///< pixels
    float scale = 1;
    bool rightToLeft = false;
    unsigned version = 1;   ///< of all that texts are measured by: language and scale
    std::function<std::string(std::string_view)> texts, finish, wordings, capitals;

    /// Screens and open popups, back to front. Right only after settle().
    std::vector<Node*> tops;
    /// After anything was created, destroyed, switched or moved: finds the tree again. Before each look at it.
    void settle();
    void anew() { ++version, seen = 0; }   ///< all is measured again
    int shown = 0;                         ///< widgets switched on
    uint64_t popups = 0;                   ///< opened since the start
    Popup* topPopup();

    // ---- presses: pointers.cpp
    bool pointer(const PointerEvent& event);
    Node* hit(Vec2 pixels);      ///< the topmost widget that takes a press there, or hides what is behind
    void lose(Widget& widget);   ///< it is gone or switched off: what holds it ends
    /// Who gets what is done to `node`: itself or the nearest one around it that takes presses.
    static Widget* taker(Node* node);
    std::map<int, Grip> grips;
    std::map<int, Ref<Widget>> over;   ///< what each pointer is over

    // ---- whether the player uses a pointer or keys alone: hands.cpp
    void chooseHands();   ///< once a frame, so that no button moves under a finger that has just come down
    unsigned handStates() const { return byKeys ? Keys : 0; }
    Ui::Hands hands = Ui::Hands::AsSeen;
    bool byKeys = false;
    double pointed_s = 0, keyed_s = -1;   ///< real time of the last thing done with either
    Vec2 pointedAt;                       ///< the mouse, when it was last seen to move

    // ---- keys: focus.cpp
    bool key(const KeyEvent& event);
    void typed(const TextEvent& event);
    void setFocus(Widget* widget, bool byKeys = false);
    Ref<Widget> focus;
    bool focusSeen = false;                                      ///< moved by keys: then it is drawn
    std::map<std::string, Ref<Widget>, std::less<>> heldByKey;   ///< buttons that a key holds down
    /// What a tap in its middle would press. Nothing in the way: the widget itself.
    Widget* reached(Widget& widget);
    void tap(Widget& widget);   ///< as a finger would
    Button* buttonOf(const std::string& key);

    // ---- the game controller: pad_keys.cpp
    std::string keyOfPad(std::string_view button);         ///< the key that it stands for at present; empty: none
    static std::string padLabelOf(std::string_view key);   ///< which of its buttons that is in play; empty: none

private:
    void notePointer(const PointerEvent& event);
    bool press(const PointerEvent& event);
    void drag(const PointerEvent& event, Grip& grip);
    void release(const PointerEvent& event);
    bool hover(const PointerEvent& event);
    void setOver(int pointer, Widget* widget, Vec2 pixels);
    bool holdByKey(const std::string& key, Widget& widget);
    void releaseKey(const std::string& key);
    bool liesInFront(Widget& widget);
    void gatherFocusable(Node& node, const Scroll* within, std::vector<Widget*>& found);
    std::vector<Widget*> focusable();
    Widget* lastPressedOf(const std::vector<Widget*>& all) const;
    bool moveFocus(const KeyEvent& event);
    bool isSteering();
    bool dragByKey(const KeyEvent& event);
    bool turnPages(int pages);
    bool pressFocused(const std::string& key);
    bool spaceIsForFocus() const;
    bool markHarmlessAnswer();   ///< of the question in front
    void markWhatCovers();
    bool useKey(const KeyEvent& event);
    void findTops();
    void sortTops();
    int linkTops();
    std::vector<Ref<Widget>> known;   // the tops, while they live
    uint64_t seen = 0;
    std::vector<std::string> pressedByKeys;   // paths of the last few, the latest last
};
extern Stage stage;

/// Where a picture shows a point of the scene, in pixels from the top left. Nothing when it lies behind the lens.
std::optional<Vec2> seenAt(Vec3 world, float share);

}   // namespace ui
