#pragma once
#include <vector>

#include "engine/render/drawable.hpp"

class Shape;

/// A band along points of the world, which turns its flat side to the camera. Its object's place does not count.
class LineRenderer : public Drawable {
public:
    std::vector<Vec3> points;   ///< fewer than two: nothing is seen
    float width = 0.2f;         ///< m
    Vec3 tint{1, 1, 1};
    float strength = 0.9f;

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    Vec3 pointAt(float share) const;   // 0 the first, 1 the last
    Shape band(Vec3 eye) const;
};
