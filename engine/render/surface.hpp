#pragma once
#include <string>

#include "engine/render/drawable.hpp"

/// A surface that several things in the scene wear: a new picture or offset shows on all of them. Rules change its
/// fields at any time; without a window they are only remembered.
class Surface : public Component {
public:
    std::string picture = "white";   ///< a painted texture or a file (engine/render/textures.hpp)
    Vec2 offset;                     ///< of the picture, in pictures; y upwards
    Vec2 repeat{1, 1};
    Vec3 tint{1, 1, 1};
    float glow = 0;               ///< 0 lit by the scene, 1 shines by itself
    std::string look = "paint";   ///< "paint", "cloth" (waves), "cut" (clear parts are holes), "light" (adds up)

    void readAgain() { stale_ = true; }   ///< the file has another picture now

    /// For what wears it, at each picture: the name of its material, with all changes made.
    const std::string& worn();

private:
    struct Worn {
        std::string picture;
        Vec2 offset, repeat;
        Vec3 tint;
        float glow = -1;
        bool operator==(const Worn&) const = default;
    };
    Worn shown_;
    std::string material_;
    bool stale_ = false;
};

/// A flat upright picture that faces its object's forward: a board, a logo, a sheet over the stands.
class Placard : public Drawable {
public:
    Vec2 size{1, 1};        ///< width, height in m; the object is its middle
    Vec2 pictures{1, 1};    ///< how often the picture fits on it
    Ref<Surface> surface;   ///< what it wears, at any time; one on its own object when none is given
    float wave = 0;         ///< m by which cloth moves
    float depth = 0;        ///< of the box behind the picture
    Vec2 offset;            ///< slides the picture on this panel alone; in pictures, y upwards

protected:
    void build(Ogre::SceneNode& node) override;
    void prepare(float share) override;

private:
    Ref<Surface> worn_;
    Vec2 slid_;   // as shown: it glides to where rules put it in steps
    double shownAt_ = 0;
};
