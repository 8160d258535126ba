#pragma once
#include "engine/render/drawable.hpp"

/// Shadows on the pitch. One texture lies under the camera; whatever throws a shadow is drawn into it flattened along
/// the light: red, green and blue for up to three floodlights, alpha for the soft disc where a body touches the grass.
///
/// To throw a shadow, hang a stand-in mesh with materials::shadowCaster() and the visibility flag SeenShadowCasters on
/// your node. Things without a skeleton take a Shadow component instead.
struct GroundMask {
    /// How many lights throw shadows (0 to 3): fewer on weak machines, where the discs stay.
    static void lights(int count);
    static void start();   ///< before the first picture that shows the grass
    /// A soft disc where a body touches the grass; to be asked for before each picture.
    static void disc(Vec3 place, float radius);
};

/// Shadow and contact disc of a round body: the ball, a flag, a post.
class Shadow : public Drawable {
public:
    float radius = 0.25f, height = 0.5f;   ///< of the body, from its object's place upwards
    float disc = 0.5f;                     ///< radius of the soft disc; 0: none

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;
};

/// On the object of a Surface: its picture is the soft disc under all bodies, "shade deep" or "shade light".
class ShadeLook : public Component {
public:
    void onEnable() override;
};
