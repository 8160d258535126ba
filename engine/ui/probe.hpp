#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/widget.hpp"

class Joystick;

/// What tests ask about the interface, so that they can do no more than a person before the screen.
class Probe {
public:
    /// By path; steps may be left out: "league/week-1". One that is shown goes before others of that name.
    static Widget* find(std::string_view path);
    static Widget* findShown(std::string_view path);   ///< quick: it passes by all that is switched off

    struct Reach {
        Vec2 at;               ///< its centre in window pixels from the top left, as PointerEvent has them
        std::string problem;   ///< why a press there would not reach it: "covered by menu/Popup"; empty: it would
    };
    static Reach reach(std::string_view path);

    /// All that a press in its middle would reach now, back to front, as "screen/name".
    static std::vector<std::string> tappable();
    static std::vector<Widget*> tappableWidgets();
    /// The stick that is shown, or none.
    static Joystick* stick();

    /// What a person reads on it: its own text, else the shown texts within, parted by blanks.
    static std::string text(const Widget& widget);
    /// What is shown as JSON: {"name":"hud","kind":"Widget","text":"...","state":"on","at":[x,y,w,h],"in":[...]},
    /// places in window pixels from the top left. An empty path: all screens and popups, back to front.
    static std::string tree(std::string_view path = {});
};
