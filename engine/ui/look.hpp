#pragma once
#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/theme.hpp"

/// What the attributes of screen files say about a widget. Only engine/ui reads this. All sizes are units.
namespace ui {

enum class Flow : uint8_t { Stack, Row, Column, Grid };
enum class Stand : uint8_t { Auto, Start, Centre, End, Stretch, Between };

/// Where a widget stands and how it arranges what is in it.
struct Place {
    float w = -1, h = -1;   ///< below 0: as much as the content needs
    float most = 1e6f;      ///< no wider than this
    float grow = 0, basis = -1;
    std::array<float, 4> pad{};   ///< top, right, bottom, left
    float gap = 0;
    float dx = 0, dy = 0;
    int cols = 1, layer = 0;
    Flow flow = Flow::Stack;
    Stand align = Stand::Auto, pack = Stand::Start;
    Stand atX = Stand::Auto, atY = Stand::Auto;   ///< within a stack
    std::optional<bool> leftToRight;              ///< not mirrored for Arabic; false: mirrored again within such
    // letters change what a text needs
    const TextType* type = nullptr;
    float scale = 1;
    bool wrap = false, marks = false;   ///< lines go on below; <b> is bold
    int lines = 0;                      ///< the last of a wrapped text may end in "…"; 0: as many as it needs
    Side side = Side::Start;
    bool operator==(const Place&) const = default;
};

/// What is drawn of it, and blended when its state changes.
struct Look {
    Colour fill{0, 0, 0, 0}, fill2{0, 0, 0, 0}, line{0, 0, 0, 0}, glow{0, 0, 0, 0}, patternInk{1, 1, 1, 0.05f}, ink;
    bool sideways = false, hasInk = false;
    float lineWidth = 1, radius = 0, skew = 0, alpha = 1, zoom = 1;
    float light = 0;   ///< -1 to 1: darker or lighter than its fill, so states show on any colour
    unsigned corners = 15;
    Shade shadow;
    std::string pattern, picture;
    bool flip = false;   ///< an arrow: mirrored in Arabic
    bool operator==(const Look&) const = default;
};
Look mix(const Look& from, const Look& to, float share);

struct Design {
    Place place;
    Look look;
};

/// Later ones win, but for Keys, the weakest: the player uses no pointer. All widgets are in that state together.
enum State : unsigned { Hover = 1, Focus = 2, On = 4, Press = 8, Off = 16, Keys = 32 };
/// "hover" is State::Hover; other words are 0.
unsigned stateNamed(std::string_view name);
/// Attributes in the order in which they can be set: the style first, then what holds always, then states.
int attributeRank(std::string_view name);

/// All that is said about one widget, for each of its states. Copies of a row share it until one is changed.
class Skin {
public:
    Skin() = default;
    Skin(const Skin& other) : changes_(other.changes_) {}
    Skin& operator=(const Skin&) = delete;

    /// "fill", "hover.fill" or "style". Returns what is wrong with it, or nothing.
    /// Without a state it holds in all of them, whatever a style said before.
    std::string set(std::string_view attribute, std::string_view value);
    void change(std::string_view attribute, std::function<void(Design&)> apply, unsigned state = 0);
    const Design& design(unsigned states) const;
    unsigned statesThatMatter() const;   ///< the others change nothing

private:
    struct Change {
        unsigned state;
        std::string attribute;   // a later one of the same name takes its place
        std::function<void(Design&)> apply;
    };
    struct Made {
        unsigned states;
        Design design;
    };
    std::vector<Change> changes_;
    mutable std::vector<std::unique_ptr<Made>> made_;
};

}   // namespace ui
