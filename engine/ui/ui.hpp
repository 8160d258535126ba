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
    /// `finish` gets the numbers that fill its places, and writes them as the language does.
    static void texts(std::function<std::string(std::string_view key)> lookUp,
                      std::function<std::string(std::string_view number)> finish = {});
    /// How texts that code gives as they stand are shown, but for those of widgets that are "verbatim".
    /// `capitals` makes large letters of them where a type has only those.
    static void wordings(std::function<std::string(std::string_view text)> shown,
                         std::function<std::string(std::string_view text)> capitals = {});
    /// "en", "ar": shows all texts anew; Arabic mirrors the screens.
    static void language(std::string code);
    /// translated("UI_WEEK", {"4"}) is "Week 4" in the player's language. Of a text's "{W}", and of "key" with the
    /// value "W", the letter becomes that which the player's keyboard has in the place of W.
    static std::string translated(std::string_view key, const std::vector<std::string>& values = {});

    /// Pixels a unit: widgets count as if the window had 1280 x 800.
    static float scale();
    /// Without a window: as if there were one of this size.
    static void size(Vec2 pixels);
    static Vec2 size();

    /// Widgets show their state "keys" while the player uses no pointer. Tests may say how he plays.
    enum class Hands { AsSeen, Keys, Pointer };
    static void hands(Hands hands);
    static double pointerQuiet_s();   ///< real time since he last used mouse, finger or Tab

    static void focus(Widget* widget);   ///< none: nothing has it
    static Widget* focused();
    /// What Escape does. False when no popup is open.
    static bool closeTopPopup();

    /// Where the lens that films shows a point of the scene: window pixels from the top left, or nothing when it
    /// lies behind.
    static std::optional<Vec2> onScreen(Vec3 world);

    /// Draws all that is shown; `share` is how far time has gone from the last logic frame to the next. True when
    /// nothing of the scene behind can be seen.
    static bool draw(Painter& painter, float share);
};
