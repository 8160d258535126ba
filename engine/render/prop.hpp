#pragma once
#include <string>

#include "engine/render/drawable.hpp"

/// A small thing that stands about in the stadium, built from a table of shapes: "corner flag", "bench", "podium".
class Prop : public Drawable {
public:
    std::string kind;
    Vec3 tint{0.85f, 0.1f, 0.12f};

protected:
    void build(Ogre::SceneNode& node) override;
};
