#include "engine/render/textures.hpp"

#include <OgreHardwarePixelBuffer.h>
#include <OgreTextureManager.h>
#include <cairo.h>

#include <filesystem>
#include <map>

#include "engine/device/folders.hpp"
#include "engine/render/image.hpp"
#include "engine/scene/log.hpp"

namespace {

std::map<std::string, textures::Painter>& painters() {
    static std::map<std::string, textures::Painter> all;
    return all;
}

/// Pictures that the asset build makes lie in its folder, drawings among the game's art.
std::string find(const std::string& name) {
    if (name.starts_with('/')) return name;
    const std::string drawing = text(Folders::assets(), "/art/", name);
    return std::filesystem::exists(drawing) ? drawing : text(Folders::shipped(), "/", name);
}

Ogre::TexturePtr fromFile(const std::string& name) {
    const Bitmap image = readImage(find(name));   // a damaged or missing one is in the log
    if (image) return textures::put(name, textures::plain(image));
    Pixels white(4, 4);
    std::fill(white.bgra.begin(), white.bgra.end(), 0xFFFFFFFF);
    return textures::put(name, white);
}

}   // namespace

textures::Painting::Painting(std::string word, Painter painter) { painters()[std::move(word)] = std::move(painter); }

Pixels textures::plain(const Bitmap& image) {
    Pixels pixels(image.width, image.height);
    for (size_t i = 0; i < pixels.bgra.size(); ++i) {
        const uint32_t p = image.pixels[i], a = p >> 24;
        const auto part = [&](int shift) { return std::min(255u, ((p >> shift & 255) * 255 + a / 2) / a) << shift; };
        pixels.bgra[i] = a == 0 || a == 255 ? p : a << 24 | part(16) | part(8) | part(0);
    }
    return pixels;
}

Pixels textures::drawn(int width, int height, const std::function<void(cairo_t*)>& draw) {
    Bitmap image(width, height);
    auto* surface = cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(image.pixels.data()),
                                                        CAIRO_FORMAT_ARGB32, width, height, width * 4);
    auto* cairo = cairo_create(surface);
    draw(cairo);
    cairo_destroy(cairo);
    cairo_surface_finish(surface);
    cairo_surface_destroy(surface);
    return plain(image);
}

Ogre::TexturePtr textures::put(const std::string& name, const Pixels& pixels) {
    auto& all = Ogre::TextureManager::getSingleton();
    auto texture = all.getByName(name);
    if (texture && (int(texture->getWidth()) != pixels.width || int(texture->getHeight()) != pixels.height)) {
        texture->unload();   // materials keep the object; it gets its new size here
        texture->setWidth(Ogre::uint32(pixels.width));
        texture->setHeight(Ogre::uint32(pixels.height));
        texture->createInternalResources();
    }
    if (!texture)
        texture = all.createManual(name, Ogre::ResourceGroupManager::DEFAULT_RESOURCE_GROUP_NAME, Ogre::TEX_TYPE_2D,
                                   Ogre::uint(pixels.width), Ogre::uint(pixels.height), 8, Ogre::PF_BYTE_BGRA, Ogre::TU_DEFAULT | Ogre::TU_AUTOMIPMAP);
    const Ogre::PixelBox box(Ogre::uint32(pixels.width), Ogre::uint32(pixels.height), 1, Ogre::PF_BYTE_BGRA,
                             const_cast<uint32_t*>(pixels.bgra.data()));
    texture->getBuffer()->blitFromMemory(box);
    return texture;
}

Ogre::TexturePtr textures::get(const std::string& name) {
    if (auto known = Ogre::TextureManager::getSingleton().getByName(name)) return known;
    const auto painter = painters().find(name.substr(0, name.find(' ')));
    return painter == painters().end() ? fromFile(name) : put(name, painter->second(name));
}

void textures::readAgain(const std::string& name) {
    if (Ogre::TextureManager::getSingleton().resourceExists(name)) fromFile(name);
}
