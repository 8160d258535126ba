#pragma once
#include "engine/render/drawable.hpp"

struct Mowing;
struct StadiumPlan;

/// The grass with its lines, and the ground round it up to the walls. One flat quad with a cheap shader; over it, along
/// the lines and round all that throws a shadow, the same grass with those worked out: sharp at any distance.
class Pitch : public Drawable {
public:
    Vec2 stripes{0, 5.5f};   ///< width of the mown stripes across x and along z, in m; 0: none that way
    float slant = 0;         ///< turns them, in degrees
    Vec3 dark{0.020f, 0.092f, 0.023f}, light{0.042f, 0.142f, 0.029f};   ///< of the two stripes, as light thrown back
    Vec3 surround{0.05f, 0.09f, 0.13f};                                 ///< the ground behind the boards
    float contrast = 1;       ///< how much the stripes shine when looked along
    bool inStadium = false;   ///< whose shade and lamps light it, and whose groundsman mows

    void cut(float share);   ///< the stripes become so many times as wide as given

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    void mow(const Mowing& own);
    const StadiumPlan* mownFor_ = nullptr;
    bool mown_ = false;
    float cut_ = 1;
};
