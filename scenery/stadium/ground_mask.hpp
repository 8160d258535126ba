#pragma once
#include <span>

#include "engine/render/drawable.hpp"

/// Shadows on the pitch. One texture lies under the camera; whatever throws a shadow is drawn into it flattened along
/// the light, all in one go: red, green and blue for up to three floodlights, alpha for the soft disc where a body
/// touches the grass.
struct GroundMask {
    /// A rod with round ends.
    struct Limb {
        Vec3 from, to;
        float radiusFrom = 0, radiusTo = 0;
    };

    /// How many lights throw shadows (0 to 3): fewer on weak machines, where the discs stay.
    static void lights(int count);
    static void start();   ///< before the first picture that shows the grass
    /// Throws its shadows in the next picture, with a soft disc below `middle`.
    static void body(std::span<const Limb> limbs, Vec3 middle, float discRadius);
    /// Name of a mesh with a rectangle round the shadows of each body. Elsewhere the texture need not be read.
    static constexpr const char* kShadedPlaces = "shaded places";
};

/// Shadow and contact disc of a round body: the ball, a flag, a post.
class Shadow : public Drawable {
public:
    float radius = 0.25f;
    float height = 0;    ///< upright from its object's place; 0: a ball round that place
    float disc = 0.5f;   ///< radius of the soft disc; 0: none

protected:
    void build(Ogre::SceneNode&) override { GroundMask::start(); }
    void prepare(float share) override;
};

/// A block on the grass, from its object's place upwards: it throws a shadow, and who stands on it throws his onto it.
class ShadowBlock : public Drawable {
public:
    Vec3 size{1, 1, 1};
    void onEnable() override;
    void onDisable() override;

protected:
    void build(Ogre::SceneNode&) override { GroundMask::start(); }
    void prepare(float share) override;
};

/// On the object of a Surface: its picture is the soft disc under all bodies, "shade deep" or "shade light".
class ShadeLook : public Component {
public:
    void onEnable() override;
};
