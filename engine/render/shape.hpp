#pragma once
#include <OgreMesh.h>

#include <string>
#include <vector>

#include "engine/base/colour.hpp"
#include "engine/base/math.hpp"

/// A mesh in the making, in the game's own space (z forward, x right). Faces turn to the side of their normals by
/// themselves, and finish() mirrors everything into OGRE's space.
class Shape {
public:
    struct Corner {
        Vec3 at, side;
        Colour tint;   ///< alpha: share of own light
        float u = 0, v = 0, s = 0, t = 0;
    };
    int corner(const Corner& corner);
    void triangle(int a, int b, int c);
    void quad(int a, int b, int c, int d);

    /// A flat four-sided face; the picture lies upright on it when a is its lower left corner, b the lower right one.
    void face(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Colour tint, Vec2 uvFrom = {0, 1}, Vec2 uvTo = {1, 0});
    void box(Vec3 from, Vec3 to, Colour tint);
    /// A box lying along a line.
    void beam(Vec3 from, Vec3 to, float width, float height, Colour tint);
    void tube(Vec3 from, Vec3 to, float radius, int sides, Colour tint);
    void ball(Vec3 middle, float radius, int rings, Colour tint);

    void clear() { corners_.clear(), faces_.clear(); }
    bool empty() const { return faces_.empty(); }
    int corners() const { return int(corners_.size()); }
    /// The mesh of that name is replaced. `room` widens its bounds, for shapes that a shader moves.
    Ogre::MeshPtr finish(const std::string& name, float room = 0) const;
    /// Writes these corners over those of a mesh that has as many or more: for what changes its form at each picture.
    void rewrite(const Ogre::Mesh& mesh) const;

private:
    std::vector<Corner> corners_;
    std::vector<uint32_t> faces_;
};

namespace Ogre {
class Entity;
class SceneNode;
}   // namespace Ogre
/// Hangs the shape on a node, to be seen by the window. Queues: opaque 50, sky 60, marks on the grass 62, nets 65,
/// effects 70. None for an empty shape.
Ogre::Entity* show(Ogre::SceneNode& node, const Shape& shape, const std::string& name,
                   const Ogre::MaterialPtr& material, int queue = 50, float room = 0);
Ogre::Entity* show(Ogre::SceneNode& node, const Ogre::MeshPtr& mesh, const Ogre::MaterialPtr& material, int queue);
