#pragma once
#include <OgreQuaternion.h>
#include <OgreVector.h>

#include "engine/base/math.hpp"

/// Where the scene meets OGRE. Only files of engine/render and engine/ui that draw include this.

namespace Ogre {
class Camera;
class RenderWindow;
class SceneManager;
class Viewport;
}   // namespace Ogre

/// The game's space is left-handed, OGRE's is right-handed: z changes its sign. Forward +z becomes OGRE's own forward
/// -z, so cameras need no extra turn and models are built facing -z with the right hand at +x.
inline Ogre::Vector3 toOgre(Vec3 p) { return {p.x, p.y, -p.z}; }
inline Ogre::Quaternion toOgre(Quat q) { return {q.w, -q.x, -q.y, q.z}; }   // OGRE's order: w first

/// Valid while Renderer::isOpen().
namespace drawing {
Ogre::SceneManager& scene();
Ogre::RenderWindow& window();
/// The whole window. Whoever films gives it a camera of its own; until then it shows the empty night.
Ogre::Viewport& viewport();

/// What a camera sees: bits of visibility flags. The window sees scene and interface.
enum Seen : unsigned { SeenScene = 1, SeenCaptures = 8, SeenInterface = 16 };
}   // namespace drawing
