#pragma once
#include <string>

#include "engine/flat/flat_view.hpp"

/// A rectangle of the plane. Its lower and left edges belong to it, the others do not.
struct FlatBounds {
    Vec2 min, max;
    constexpr bool holds(Vec2 p) const { return p.x >= min.x && p.x < max.x && p.y >= min.y && p.y < max.y; }
    constexpr Vec2 size() const { return max - min; }
    constexpr FlatBounds shrunk(float by) const { return {min + Vec2{by, by}, max - Vec2{by, by}}; }
    Vec2 nearest(Vec2 p) const;
};

/// A look that several sprites share: changing it changes them all.
class FlatMaterial : public Component {
public:
    std::string art;   ///< a drawing of assets/art
    Vec2 offset;       ///< of a repeating one, in tiles
};

/// A drawing or a plain box, centred on its object, turned and scaled with it. With neither art nor fill it only marks
/// a rectangle.
class FlatSprite : public FlatDrawable {
public:
    std::string art;
    Ref<FlatMaterial> material;   ///< in place of its own art
    Vec2 size{1, 1};              ///< units, before the object's scale
    Colour ink;                   ///< multiplies the drawing's colours
    Colour fill{0, 0, 0, 0};      ///< behind the drawing
    Colour glow{0, 0, 0, 0};      ///< round it, while a FlatBloom is on
    float radius = 0;             ///< of its corners, in units
    float height = 0;             ///< over the ground, in units: it drops a shadow
    int repeat = 1;               ///< the drawing stands so often side by side
    float tile = 0;               ///< above 0: the drawing fills it in squares of this side
    bool light = false;           ///< it shines more than it covers
    bool spins = false;
    float spin = 240;   ///< degrees a second, while it spins

    FlatBounds bounds() const;   ///< in the world, as if it were not turned
    void draw(FlatCanvas& canvas) override;

private:
    void drawAround(FlatCanvas& canvas, Rect place, float radius_px, float turn_deg) const;
    void drawArt(FlatCanvas& canvas, Rect place, float radius_px);
    PicturePtr picture_;
    std::string pictureOf_;
};
