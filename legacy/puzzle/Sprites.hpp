#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "engine/flat/flat_view.hpp"

/// The puzzle's things lie in space and are drawings that face the viewer. This camera tells where and how large they
/// appear.
class SpriteCamera : public Component {
public:
    static inline Instance<SpriteCamera> instance;

    struct Seen {
        Vec2 pixel;
        float unit_px;   ///< 0 behind the camera
        float clear;     ///< 1 before the fog, 0 behind it
    };
    Seen See(Vec3 place, float share = 1) const;
    /// Where the ray through a pixel meets the level plane of that height.
    std::optional<Vec3> OnPlane(Vec2 pixel, float height) const;

    float fieldOfView = 40;   ///< degrees from top to bottom
    bool orthographic = false;
    float orthographicSize = 5;   ///< units from the middle to the top
    bool fog = false;
    float fogStart = 0, fogEnd = 0;

private:
    float UnitPx(float depth) const;
};

/// A drawing at its object, or a word. It grows with the object, and turns with its roll.
class SpriteRenderer : public FlatDrawable {
public:
    void draw(FlatCanvas& canvas) override;
    bool Covers(Vec2 pixel) const;

    std::string sprite, words;
    Vec2 size{1, 1};   ///< units; of words only the height counts
    Vec2 shift;        ///< units to the right and upwards on the screen
    Colour color;

private:
    Rect PlaceOnScreen(const SpriteCamera::Seen& seen, float scale) const;
};

/// A stroke with round joints through points of its object's space.
class StrokeRenderer : public FlatDrawable {
public:
    void draw(FlatCanvas& canvas) override;

    std::vector<Vec3> points;
    float width = 0.3f;
    Colour color, emissionColor{0, 0, 0, 0};   ///< of its core; of the glow round it
};

/// The colour of a text or picture of the interface, for those who read and change it.
class Graphic : public Component {
public:
    void SetColor(Colour colour);
    void SetAlpha(float alpha) { SetColor({color.r, color.g, color.b, alpha}); }
    void onEnable() override { SetColor(color); }

    Colour color;
};

/// The mouse or the first finger, looked at once a frame.
struct PrimaryPointer {
    void Read();
    bool held = false, wentDown = false, wentUp = false;
    Vec2 at;   ///< window pixels; where it was last held
};
