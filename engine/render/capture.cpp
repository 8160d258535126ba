#include "engine/render/capture.hpp"

#include <OgreCamera.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreMovableObject.h>
#include <OgreRenderTexture.h>
#include <OgreRenderWindow.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreTextureManager.h>
#include <OgreViewport.h>

#include "engine/render/drawable.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/ogre.hpp"
#include "engine/scene/object.hpp"
#include "engine/scene/world.hpp"

namespace {

void addFlag(Ogre::SceneNode& node, unsigned flag, bool on) {
    for (auto* thing : node.getAttachedObjects())
        if (thing->getVisibilityFlags() & drawing::SeenScene)
            thing->setVisibilityFlags(on ? thing->getVisibilityFlags() | flag : thing->getVisibilityFlags() & ~flag);
    for (auto* child : node.getChildren()) addFlag(*static_cast<Ogre::SceneNode*>(child), flag, on);
}

Ogre::PixelBox boxOf(Bitmap& image) {
    return {Ogre::uint32(image.width), Ogre::uint32(image.height), 1, Ogre::PF_BYTE_BGRA, image.pixels.data()};
}

}   // namespace

Bitmap capture::window() {
    auto& window = drawing::window();
    Bitmap image(int(window.getWidth()), int(window.getHeight()));
    window.copyContentsToMemory(
        Ogre::Box(0, 0, window.getWidth(), window.getHeight()), boxOf(image), Ogre::RenderTarget::FB_AUTO);
    for (uint32_t& pixel : image.pixels) pixel |= 0xFF000000;
    return image;
}

Bitmap capture::texture(const std::string& name) {
    const auto texture = Ogre::TextureManager::getSingleton().getByName(name, Ogre::RGN_DEFAULT);
    if (!texture) return {};
    Bitmap image(int(texture->getWidth()), int(texture->getHeight()));
    texture->getBuffer()->blitToMemory(boxOf(image));
    return image;
}

Bitmap capture::stage(Object& stage, const Lens& lens, int width, int height) {
    auto& scene = drawing::scene();
    auto texture = Ogre::TextureManager::getSingleton().createManual(
        "capture", Ogre::ResourceGroupManager::DEFAULT_RESOURCE_GROUP_NAME, Ogre::TEX_TYPE_2D, Ogre::uint(width),
        Ogre::uint(height), 0, Ogre::PF_BYTE_BGRA, Ogre::TU_RENDERTARGET);
    auto* camera = scene.createCamera("capture");
    auto* stand =
        scene.getRootSceneNode()->createChildSceneNode(toOgre(lens.object().position()), toOgre(lens.object().turn()));
    stand->attachObject(camera);
    camera->setFOVy(Ogre::Degree(lens.view));
    camera->setAspectRatio(float(width) / float(height));
    camera->setNearClipDistance(0.05f);

    auto* target = texture->getBuffer()->getRenderTarget();
    target->setAutoUpdated(false);
    auto* view = target->addViewport(camera);
    view->setBackgroundColour(Ogre::ColourValue::ZERO);
    view->setVisibilityMask(drawing::SeenCaptures);
    view->setOverlaysEnabled(false);
    const auto drawables = findAll<Drawable>(stage);
    for (const auto& drawable : drawables) drawable->buildNow();
    for (const auto& drawable : drawables) addFlag(*drawable->node(), drawing::SeenCaptures, true);
    Mood::light(1);
    target->update();
    for (const auto& drawable : drawables) addFlag(*drawable->node(), drawing::SeenCaptures, false);

    Bitmap image(width, height);
    texture->getBuffer()->blitToMemory(boxOf(image));
    scene.destroyCamera(camera);
    scene.destroySceneNode(stand);
    Ogre::TextureManager::getSingleton().remove(texture);
    return image;
}
