#pragma once
#include <vector>

#include "engine/base/colour.hpp"
#include "engine/render/drawable.hpp"

namespace Ogre {
class ManualObject;
}

/// Plain lines in the scene, seen through everything: for looking at what is invisible. Drawn anew for each picture.
class Wires : public Drawable {
public:
    void line(Vec3 from, Vec3 to, Colour colour) { lines_.push_back({from, to, colour}); }
    void circle(Vec3 middle, Vec3 across, Vec3 along, Colour colour, float from_deg = 0, float to_deg = 360);
    void clear() { lines_.clear(); }

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    struct Line {
        Vec3 from, to;
        Colour colour;
    };
    std::vector<Line> lines_;
    Ogre::ManualObject* drawn_ = nullptr;
};
