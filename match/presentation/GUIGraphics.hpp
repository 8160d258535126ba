#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/immediate.hpp"

/// A text that is painted straight over the match. Each team has fifteen slots for them.
class GUIGraphics {
public:
    GUIGraphics() = default;
    GUIGraphics(Rect rectVal, std::string txtVal, GuiStyle styleVal)
        : rect(rectVal), txt(std::move(txtVal)), style(styleVal) {}

    static void init();
    /// `tipe` is the team's tag. A number that is no slot is our own mistake.
    static void AddGraphic(std::string_view tipe, int nomor, GUIGraphics content);
    static void RemoveGraphic(std::string_view tipe, int nomor);

    using Slots = std::vector<std::optional<GUIGraphics>>;
    static Slots listGraphicsKita, listGraphicsLawan;

    Rect rect;
    std::string txt;
    GuiStyle style;
    std::string pihak;   ///< whose it is
};
