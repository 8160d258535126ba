#pragma once
#include <string_view>

#include "engine/ui/widget.hpp"

/// Flat scenes: ordinary objects in the x-y plane, y up, drawn by the interface's painter where a screen has a <flat>.
///
///     <object name="camera" pos="0 0 -10"><FlatCamera shows="16 10"/></object>
///     <object name="ball" pos="2 1 0"><FlatSprite art="puck_00_red" size="1 1" layer="5"/></object>
///     <screen name="board"><image src="stadium-dark"/><flat at="fill"/></screen>

/// Looks at the plane without perspective; the one that was switched on last films. Its roll turns the picture, and a
/// tilt moves it to where its forward meets the plane.
class FlatCamera : public Component {
public:
    Vec2 shows{16, 10};   ///< units of the scene that fit into every window; other shapes show more

    static FlatCamera* filming();
    float pixelsPerUnit() const;
    /// Between window pixels from the top left and the plane, as if the camera stood straight.
    Vec2 toScreen(Vec2 place) const;
    Vec2 toWorld(Vec2 pixel) const;

    void onEnable() override;
    void onDisable() override;
};

/// While one is switched on, sprites that have a glow show it.
class FlatBloom : public Component {
public:
    static inline Instance<FlatBloom> instance;
};

/// What one picture of a flat scene is drawn on.
struct FlatCanvas {
    Painter& painter;
    float share;     ///< of the way from the last logic frame to this one
    double now_s;    ///< game time of the picture
    float unit_px;   ///< pixels a unit
    Vec2 origin;     ///< the pixel of the scene's origin
    bool blooms;

    Vec2 pixelOf(Vec2 place) const { return {origin.x + place.x * unit_px, origin.y - place.y * unit_px}; }
};

/// Anything seen in a flat scene. Higher layers lie on top; within a layer, what woke later.
class FlatDrawable : public Component {
public:
    int layer = 0;
    virtual void draw(FlatCanvas& canvas) = 0;

    void onWake() override;
    void onEnable() override;
    void onDisable() override;

private:
    friend class FlatView;
    uint64_t woke_ = 0;
};

/// The widget <flat>: shows what the flat camera films, and hands presses on it to the scene (flat_touch.hpp).
class FlatView : public Widget {
public:
    FlatView();
    static bool liesUnder(Vec2 pixel);   ///< with no other widget in between

protected:
    void drawContent(ui::Canvas& canvas, Rect place, const ui::Look& look, Colour ink) override;
};

constexpr Vec2 xy(Vec3 v) { return {v.x, v.y}; }
constexpr Vec3 atDepth(Vec2 v, float z = 0) { return {v.x, v.y, z}; }
/// How far a turn has carried the direction to the right, against the clock.
float rollOf(Quat turn);
/// The ink under which a picture adds light to what is behind it more than it covers that.
Colour asLight(Colour ink);
/// A name of the theme or "#FF8020", with a share of cover behind it: "gold/40".
bool parse(std::string_view name, Colour& colour);
/// For Exposed::text: reads a colour into that field.
template <class T>
auto colourField(Colour T::* field) {
    return [field](T& owner, std::string_view value) { return parse(value, owner.*field); };
}
