#pragma once
#include "engine/scene/component.hpp"

namespace Ogre {
class SceneNode;
}

/// Something that is seen in the 3D picture, where its object is. Without a window nothing of it exists.
class Drawable : public Component {
public:
    void onEnable() override;
    void onDisable() override;
    ~Drawable() override;
    /// Builds and places it without waiting for the next picture, also while it is switched off.
    void buildNow();
    /// Few matches show it: while others are built ahead, this one waits until it is seen, or asked for.
    virtual bool isSeldom() const { return false; }
    /// Gives back the memory of meshes that nothing shows any more.
    static void releaseUnused();
    /// None until it has been built.
    Ogre::SceneNode* node() const { return node_; }

protected:
    Drawable() = default;
    Drawable(const Drawable& original) : Component(original) {}   // a copy is drawn anew

    /// Hangs on the node what is seen. Called before the first picture that shows it.
    virtual void build(Ogre::SceneNode& node) = 0;
    /// Before each picture while it is active; `share` as in Object::shown.
    virtual void prepare(float /*share*/) {}
    /// Drops what build() made: it is built again before the next picture.
    void rebuild();

private:
    friend struct Stage;
    Ogre::SceneNode* node_ = nullptr;
    Pose placed_;   // where the node is
};
