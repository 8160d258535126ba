#pragma once
#include <vector>

#include "engine/render/drawable.hpp"

class Shape;
namespace materials {
struct Look;
}

/// A band of light that turns its flat side to the camera. It is shaped anew for every picture, in the world's places.
class Band : public Drawable {
public:
    Vec3 tint{1, 1, 1};
    float strength = 0.9f;

protected:
    void showBand(Ogre::SceneNode& node, const materials::Look& look, const std::string& name);
    void prepare(float share) override;
    virtual Shape band(Vec3 eye) const = 0;
};

/// A band along points of the world. Its object's place does not count.
class LineRenderer : public Band {
public:
    std::vector<Vec3> points;   ///< fewer than two: nothing is seen
    float width = 0.2f;         ///< m

private:
    void build(Ogre::SceneNode& node) override;
    Shape band(Vec3 eye) const override;
    Vec3 pointAt(float share) const;   // 0 the first, 1 the last
};
