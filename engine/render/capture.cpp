/*
 * Copies the pixels of the window or of a named texture into a Bitmap, as 32-bit BGRA.
 */
#include "engine/render/capture.hpp"

#include <OgreHardwarePixelBuffer.h>
#include <OgreRenderWindow.h>
#include <OgreTextureManager.h>

#include "engine/render/ogre.hpp"

namespace {

Ogre::PixelBox boxOf(Bitmap& image) {
    // Only points at the image's pixels: the image must outlive the box.
    return {Ogre::uint32(image.width), Ogre::uint32(image.height), 1, Ogre::PF_BYTE_BGRA, image.pixels.data()};
}

}   // namespace

Bitmap capture::window() {
    auto& window = drawing::window();
    Bitmap image(int(window.getWidth()), int(window.getHeight()));
    window.copyContentsToMemory(
        Ogre::Box(0, 0, window.getWidth(), window.getHeight()), boxOf(image), Ogre::RenderTarget::FB_AUTO);
    // Alpha is the top byte; filling it makes the picture opaque, whatever the window held there.
    for (uint32_t& pixel : image.pixels) pixel |= 0xFF000000;
    return image;
}

Bitmap capture::texture(const std::string& name) {
    const auto texture = Ogre::TextureManager::getSingleton().getByName(name, Ogre::RGN_DEFAULT);
    // An unknown name gives a default Bitmap.
    if (!texture) return {};
    Bitmap image(int(texture->getWidth()), int(texture->getHeight()));
    texture->getBuffer()->blitToMemory(boxOf(image));
    return image;
}
