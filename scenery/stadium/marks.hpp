#pragma once
#include <string>
#include <vector>

#include "engine/render/drawable.hpp"
#include "engine/render/line_renderer.hpp"

class Shape;

/// A flat sign on the grass: the ring under the controlled player, the place of a pass. It lies on the ground under its
/// object and looks along the object's forward.
class GroundMark : public Drawable {
public:
    /// "mark ring", "mark target", "mark oval", "mark arrow", "mark bar" or a file.
    std::string picture = "mark ring";
    Vec2 size{1.5f, 1.5f};   ///< across, along; m
    Vec3 tint{1, 0.8f, 0.2f};
    float strength = 1;
    float spin = 0;   ///< degrees a second
    Vec2 offset;      ///< of a bar's stripes, which go round: 1 is its whole length

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;
};

/// The match ball as it is seen. Its object's turn is the ball's.
class BallLook : public Drawable {
public:
    float radius = 0.25f;   ///< as the rules count it: larger than life, so that it can be followed

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;
};

/// A band of light that its object leaves behind while it moves.
class Trail : public Band {
public:
    Trail() { tint = {1, 0.55f, 0.2f}; }
    float width = 0.4f, seconds = 0.5f;   ///< width at the object; how long it is seen

    void onEnable() override;

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    struct Place {
        Vec3 at;
        double when;
    };
    Shape band(Vec3 eye) const override;
    std::vector<Place> way_;   // newest first
};
