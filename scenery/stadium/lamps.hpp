#pragma once
#include <string>

#include "engine/render/shape.hpp"

namespace Ogre {
class SceneNode;
}

/// Panels of floodlights with the glow round them; how bright they are says the mood.
class Lamps {
public:
    /// Looks from `middle` against `out`, tilted down. `columns` and `rows` of lamps.
    void add(Vec3 middle, Vec3 out, Vec2 halfSize, int columns, int rows);
    void hang(Ogre::SceneNode& node, const std::string& name) const;

private:
    Shape panels_, halos_;
};
