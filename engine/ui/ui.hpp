#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/ui/widget.hpp"

/// The interface as a whole: the window it fills, the player's language, what has the focus.
class Ui {
public:
    /// Joins the widgets with frame, input and window. Once, before the first screen is loaded.
    static void start();

    /// Looks up "KEY_UI_PLAY" in the player's language. Empty: there is no such text.
    /// `finish` gets each text once its places are filled, in the form the language writes it.
    static void texts(std::function<std::string(std::string_view key)> lookUp,
                      std::function<std::string(std::string_view text)> finish = {});
    /// "en", "ar": shows all texts anew; Arabic mirrors the screens.
    static void language(std::string code);
    /// translated("UI_WEEK", {"4"}) is "Week 4" in the player's language.
    static std::string translated(std::string_view key, const std::vector<std::string>& values = {});

    /// Pixels a unit: widgets count as if the window had 1280 x 800.
    static float scale();
    /// Without a window: as if there were one of this size.
    static void size(Vec2 pixels);
    static Vec2 size();

    static void focus(Widget* widget);     ///< none: nothing has it
    static Widget* focused();
    /// What Escape does. False when no popup is open.
    static bool closeTopPopup();

    // What the 3D side gives, for widgets that follow something there.
    /// Where the main camera shows a point: window pixels from the top left, or nothing when it lies behind.
    static void camera(std::function<std::optional<Vec2>(Vec3 world, float share)> project);
    /// What it gives now, from the bottom left as code counts; nothing without a camera.
    static std::optional<Vec2> onScreen(Vec3 world);
    /// Where a bone stands in the picture now drawn; nothing when the object has none of that name.
    static void bones(std::function<std::optional<Vec3>(const Object&, std::string_view bone, float share)> place);

    /// Draws all that is shown; `share` is how far time has gone from the last logic frame to the next.
    static void draw(Painter& painter, float share);
};
