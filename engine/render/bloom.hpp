#pragma once
#include "engine/render/drawable.hpp"

/// A soft glow over the bright parts of the picture, for as long as it is switched on. The interface stays sharp.
class Bloom : public Drawable {
public:
    float strength = 0.55f;
    void onEnable() override;
    void onDisable() override;

protected:
    void build(Ogre::SceneNode& node) override;
};
