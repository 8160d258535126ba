#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/ui/paint.hpp"

/// "gold", "gold/40" (at 40 %), "#FFD05C". An unknown name is our own mistake and throws.
Colour colour(std::string_view name);
/// From the numbers 0 to 255 that tables use.
constexpr Colour rgb(int red, int green, int blue, int alpha = 255) {
    return {float(red) / 255, float(green) / 255, float(blue) / 255, float(alpha) / 255};
}

/// A kind of letters: "h1", "body"...
struct TextType {
    std::string name;
    TextStyle style;      ///< its size in units
    float smallest = 1;   ///< long texts shrink to this share of the size before they end in "…"
};

/// The shadow under a widget, in units.
struct Shade {
    float blur = 0, drop = 0, strength = 0;
    bool operator==(const Shade&) const = default;
};

/// A burst of sprites: see Spark.
struct SparkKind {
    std::string name;
    std::vector<std::string> art;   ///< drawings taken in turn
    std::vector<Colour> inks;
    int count = 12;
    float life_s = 0.8f, over_s = 0;   ///< how long one lives; time over which they come
    float size = 18, spread = 0;       ///< units; how far from the centre they begin
    float speed = 220, gravity = 0;    ///< units a second
    bool inwards = false;              ///< they fly to the widget, not away from it
    bool loops = false;
};

/// Colours, sizes, letters and ready-made looks: assets/theme.xml. No screen has a colour, size or font of its own.
class Theme {
public:
    using Attributes = std::vector<std::pair<std::string, std::string>>;

    static std::optional<Colour> colour(std::string_view name);
    /// "s4", "r-l" or a plain number of units.
    static std::optional<float> size(std::string_view name);
    static std::optional<Shade> shadow(std::string_view level);
    static const TextType* type(std::string_view name);
    static const Attributes* style(std::string_view name);
    static const SparkKind* spark(std::string_view name);
};
