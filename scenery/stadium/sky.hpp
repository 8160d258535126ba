#pragma once
#include "engine/render/drawable.hpp"
#include "engine/render/mood.hpp"
#include "engine/scene/world.hpp"

/// Sky with clouds, stars and the glow of the sun, in the colours of its look; hills and palms stand on the horizon.
class Sky : public Drawable {
public:
    static inline Instance<Sky> instance;
    Ref<SkyLook> look;   ///< another one shows at the next picture

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;
};

/// What lies outside the stadium: ground, roads, houses and trees. Weak machines leave it out.
class Surroundings : public Drawable {
public:
    static inline Instance<Surroundings> instance;

protected:
    void build(Ogre::SceneNode& node) override;
};
