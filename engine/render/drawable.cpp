/*
 * Keeps what is drawn in step with the game's objects. Enabling a drawable only lists it as
 * active; before the next picture the Stage builds its node if it has none, places it and lets it
 * prepare. Switching it off takes the node out of the tree but keeps it, so coming back needs no
 * building. drop() destroys the node: on rebuild(), on destruction, or before the renderer closes.
 */
#include "engine/render/drawable.hpp"

#include <OgreMeshManager.h>
#include <OgreMovableObject.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>

#include <vector>

#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/object.hpp"

/// All drawables that are active, and the ones that have been built.
struct Stage {
    std::vector<Drawable*> active;
    std::vector<Drawable*> built;

    static Stage& all() {
        static Stage stage;
        return stage;
    }
    Stage() {
        Renderer::beforePicture(0, [this](float share) { showAll(share); });
        Renderer::beforeClose([this] {
            while (!built.empty()) drop(*built.back());
        });
    }

    void showAll(float share) {
        // By index, since showing may change the list: a drawable that fails leaves it.
        for (size_t i = 0; i < active.size(); ++i) show(*active[i], share);
    }

    void show(Drawable& drawable, float share) {
        try {
            if (!drawable.node_) {
                // Listed before build() runs, so that a node left half made by an exception is
                // still destroyed later. placed_ starts afresh with the node, as place() skips a
                // pose equal to it.
                built.push_back(&drawable);
                drawable.placed_ = {};
                drawable.node_ = drawing::scene().getRootSceneNode()->createChildSceneNode();
                drawable.build(*drawable.node_);
            }
            place(drawable, drawable.object().shown(share));
            drawable.prepare(share);
        } catch (const std::exception& problem) {
            logFault(text(drawable.object().path(), " cannot be drawn"), problem.what());
            // Out of the active list, so that it does not fail again at every picture; enabling it
            // puts it back.
            std::erase(active, &drawable);
        }
    }

    /// Most things never move: what OGRE is not told, it need not work out again at each picture.
    static void place(Drawable& drawable, const Pose& pose) {
        const Pose& last = drawable.placed_;
        if (pose.position == last.position && pose.turn == last.turn && pose.scale == last.scale) return;
        drawable.placed_ = pose;
        drawable.node_->setPosition(toOgre(pose.position));
        drawable.node_->setOrientation(toOgre(pose.turn));
        drawable.node_->setScale(pose.scale.x, pose.scale.y, pose.scale.z);
    }

    void drop(Drawable& drawable) {
        if (!drawable.node_) return;
        // What hangs on the node goes first, while the node can still be asked for it.
        destroyBelow(*drawable.node_);
        drawing::scene().destroySceneNode(drawable.node_);
        drawable.node_ = nullptr;
        std::erase(built, &drawable);
    }

    static void destroyBelow(Ogre::SceneNode& node) {
        // Always the first one, as detaching shortens the list.
        while (node.numAttachedObjects()) {
            auto* thing = node.detachObject(static_cast<unsigned short>(0));
            if (thing->_getCreator()) drawing::scene().destroyMovableObject(thing);
            else delete thing;   // sheets over the whole picture belong to nobody
        }
        while (node.numChildren()) {
            auto* child = static_cast<Ogre::SceneNode*>(node.getChild(0));
            destroyBelow(*child);
            drawing::scene().destroySceneNode(child);
        }
    }
};

/// What is off leaves the tree: OGRE looks at everything in it for each picture, seen or not.
static void showNode(Ogre::SceneNode& node, bool shown) {
    node.setVisible(shown);
    if (shown == node.isInSceneGraph()) return;
    if (shown) drawing::scene().getRootSceneNode()->addChild(&node);
    else node.getParent()->removeChild(&node);
}

void Drawable::onEnable() {
    Stage::all().active.push_back(this);
    if (node_) showNode(*node_, true);
}

void Drawable::onDisable() {
    std::erase(Stage::all().active, this);
    if (node_) showNode(*node_, false);
}

void Drawable::buildNow() {
    Stage::all().show(*this, 1);
    // show() has put a new node into the tree; what is switched off must leave it again.
    if (node_ && !active()) showNode(*node_, false);
}

void Drawable::releaseUnused() {
    if (!Renderer::isOpen()) return;
    Ogre::MeshManager::getSingleton().unloadUnreferencedResources(false);
}

void Drawable::rebuild() { Stage::all().drop(*this); }

Drawable::~Drawable() {
    std::erase(Stage::all().active, this);
    if (node_) rebuild();
}
