#pragma once

namespace Ogre {
class RenderWindow;
class SceneManager;
class Viewport;
}   // namespace Ogre

/// The scene is drawn into a picture of its own, the film. The window shows that with smooth edges, a glow round what
/// is bright and slightly darker rims, and so does every picture that is read from the window. The interface lies on
/// top.
namespace finish {

/// The film, as large as the window: scenes are drawn there.
Ogre::Viewport& open(Ogre::SceneManager& scene, Ogre::RenderWindow& window);
/// Draws the scene, if one is seen, on a film of the window's size. Returns its viewport.
Ogre::Viewport& expose();
void close();
/// For weak machines: the film is smaller than the window by that factor, and stretched. 1 has smooth edges, too.
void size(float share);
/// How much of the glow is added.
constexpr float kUsualGlow = 0.5f;
void glow(float strength);
/// What lies beyond that distance is out of focus, by up to a share of the picture's height. On a graphics card only.
void focus(float distance_m, float blur);

}   // namespace finish
