#pragma once
#include <string>

#include "engine/render/drawable.hpp"

struct StadiumPlan;

/// A thing that stands about in or round the stadium, built from the table of shapes in prop.cpp.
class Prop : public Drawable {
public:
    std::string kind;                ///< "corner flag", "bench", "floodlight mast", "crooked tower" and so on
    Vec3 tint{0.85f, 0.1f, 0.12f};   ///< its main colour
    float size = 1;                  ///< what it means depends on the kind: height of a mast, width of a wall
    float clearance = 0;             ///< m from its top: a camera nearer than this sees through it

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    const StadiumPlan* stadium_ = nullptr;   // that it was built for
};
