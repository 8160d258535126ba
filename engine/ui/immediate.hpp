#pragma once
#include <string_view>

#include "engine/ui/paint.hpp"

struct PointerEvent;

struct GuiStyle {
    TextStyle font;
    Colour ink;
    Colour fill{0, 0, 0, 0};   ///< of a button
    Side side = Side::Start;
};

/// Labels, pictures and buttons that are asked for anew in each logic frame, and are gone when nobody asks. They lie
/// over all screens; places are window pixels from the top left, or from the corner of the group around.
///
///     void Tool::onUpdate() { if (Gui::button({10, 10, 120, 40}, "Again", style)) Restart(); }
class Gui {
public:
    static void label(Rect place, std::string_view text, const GuiStyle& style);
    static void picture(Rect place, PicturePtr picture, Colour ink = {});
    static void box(Rect place, Colour fill);
    /// True in the one frame in which a pointer that went down on it is let go there.
    static bool button(Rect place, std::string_view text, const GuiStyle& style);
    static bool button(Rect place, PicturePtr picture, const GuiStyle& style);
    /// What follows is cut to that place.
    static void beginGroup(Rect place);
    static void endGroup();
    static Vec2 measure(std::string_view text, const TextStyle& font);   ///< on one line

    // ---- the engine's own steps
    static void draw(Painter& painter);
    static bool take(const PointerEvent& event);
    static std::vector<std::string> shownTexts();   ///< for tests
};
