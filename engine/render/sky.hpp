#pragma once
#include "engine/render/drawable.hpp"

/// Sky with clouds, stars and the glow of the sun, in the colours of the mood; hills and palms stand on the horizon.
class Sky : public Drawable {
protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;
};

/// What lies outside the stadium: ground, roads, houses and trees. Weak machines leave it out.
class Surroundings : public Drawable {
protected:
    void build(Ogre::SceneNode& node) override;
};
