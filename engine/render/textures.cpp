#include "engine/render/textures.hpp"

#include <OgreDataStream.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreImage.h>
#include <OgreTextureManager.h>
#include <cairo.h>
#include <librsvg/rsvg.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <memory>

#include "engine/scene/loader.hpp"
#include "engine/scene/log.hpp"

namespace {

std::string pictureFolder = "shipped";

std::map<std::string, textures::Painter>& painters() {
    static std::map<std::string, textures::Painter> all;
    return all;
}

/// Pictures that the asset build makes lie in its folder, drawings among the game's art.
std::string find(const std::string& name) {
    if (name.starts_with('/')) return name;
    const std::string drawing = text(SceneFile::assetsFolder(), "/art/", name);
    return std::filesystem::exists(drawing) ? drawing : text(pictureFolder, "/", name);
}

/// A drawing keeps the size it names for itself.
Pixels fromSvg(const std::string& path) {
    GError* problem = nullptr;
    const std::unique_ptr<RsvgHandle, void (*)(void*)> handle(rsvg_handle_new_from_file(path.c_str(), &problem), g_object_unref);
    if (!handle) {
        const std::string why = problem->message;
        g_error_free(problem);
        fail(why);
    }
    double width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(handle.get(), &width, &height)) width = height = 512;
    return textures::drawn(int(width), int(height), [&](cairo_t* cairo) {
        const RsvgRectangle whole{0, 0, width, height};
        rsvg_handle_render_document(handle.get(), cairo, &whole, nullptr);
    });
}

Ogre::TexturePtr fromFile(const std::string& name) {
    const std::string path = find(name);
    Ogre::Image image;
    std::ifstream file(path, std::ios::binary);
    try {
        if (!file) fail("there is no such file");
        if (path.ends_with(".svg")) return textures::put(name, fromSvg(path));
        Ogre::DataStreamPtr stream(new Ogre::FileStreamDataStream(&file, false));
        image.load(stream, std::filesystem::path(path).extension().string().erase(0, 1));
    } catch (const std::exception& problem) {
        logLine(path, ": the picture stays white: ", problem.what());
        Pixels white(4, 4);
        std::fill(white.bgra.begin(), white.bgra.end(), 0xFFFFFFFF);
        return textures::put(name, white);
    }
    return Ogre::TextureManager::getSingleton().loadImage(name, Ogre::ResourceGroupManager::DEFAULT_RESOURCE_GROUP_NAME, image);
}

}   // namespace

textures::Painting::Painting(std::string word, Painter painter) { painters()[std::move(word)] = std::move(painter); }

void textures::folder(std::string path) { pictureFolder = std::move(path); }

Pixels textures::drawn(int width, int height, const std::function<void(cairo_t*)>& draw) {
    Pixels pixels(width, height);
    auto* surface = cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels.bgra.data()),
                                                        CAIRO_FORMAT_ARGB32, width, height, width * 4);
    auto* cairo = cairo_create(surface);
    draw(cairo);
    cairo_destroy(cairo);
    cairo_surface_finish(surface);
    cairo_surface_destroy(surface);
    for (uint32_t& p : pixels.bgra) {
        const uint32_t a = p >> 24;
        if (a == 0 || a == 255) continue;
        const auto part = [&](int shift) { return std::min(255u, ((p >> shift & 255) * 255 + a / 2) / a) << shift; };
        p = a << 24 | part(16) | part(8) | part(0);
    }
    return pixels;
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
