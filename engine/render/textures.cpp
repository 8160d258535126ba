/*
 * Turns painted words, picture files and raw pixels into named Ogre textures. get() returns the
 * texture already known under a name, else asks the painter of its first word, else reads a file.
 * Both of these end in put(), which makes the texture or refills the same object, so that what
 * wears it keeps its pointer. Bitmaps and Cairo drawings pass through plain() first, because
 * halved() weighs colours by alpha itself. Names read from files are remembered in filesWorn,
 * where releaseUnused() looks for what may go.
 */
#include "engine/render/textures.hpp"

#include <OgreHardwarePixelBuffer.h>
#include <OgreTextureManager.h>
#include <cairo.h>

#include <filesystem>
#include <map>
#include <set>

#include "engine/base/bitmap.hpp"
#include "engine/base/log.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/picture_files.hpp"
#include "engine/render/renderer.hpp"

namespace {

std::map<std::string, textures::Painter>& painters() {
    static std::map<std::string, textures::Painter> all;
    return all;
}

constexpr int kSmaller = 8;   // halved copies of each texture, for far away

/// Half as large. Clear pixels count by their alpha, so that no edge gets the colour of what is not seen.
Pixels halved(const Pixels& from) {
    Pixels to(std::max(from.width / 2, 1), std::max(from.height / 2, 1));
    // At a width or height of 1 the step is 0, so the same pixel counts twice. An odd last column
    // is left out: 5 pixels become 2.
    const int right = from.width > 1, down = from.height > 1 ? from.width : 0;
    for (int y = 0; y < to.height; ++y)
        for (int x = 0; x < to.width; ++x) {
            const uint32_t* p = &from.bgra[size_t(y * (down ? 2 : 1) * from.width + x * (right ? 2 : 1))];
            const uint32_t four[] = {p[0], p[right], p[down], p[down + right]};
            uint32_t alpha = 0, parts[3]{};
            for (const uint32_t c : four) {
                const uint32_t a = c >> 24;
                alpha += a;
                for (int i = 0; i < 3; ++i) parts[i] += (c >> (8 * i) & 255) * a;
            }
            uint32_t& out = to.bgra[size_t(y * to.width + x)];
            // One opaque red pixel among three clear ones gives alpha (255 + 2) / 4 = 64 and red
            // (65025 + 127) / 255 = 255: fainter, but not darker.
            out = (alpha + 2) / 4 << 24;
            for (int i = 0; i < 3; ++i) out |= (alpha ? (parts[i] + alpha / 2) / alpha : 0) << (8 * i);
        }
    return to;
}

/// With 5, 6 and 5 bits. Skin would show steps if all pixels were rounded alike.
std::vector<uint16_t> coarse(const Pixels& from) {
    constexpr int kOrder[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    std::vector<uint16_t> to(from.bgra.size());
    size_t next = 0;
    for (int y = 0; y < from.height; ++y)
        for (int x = 0; x < from.width; ++x, ++next) {
            // Scales 0 to 255 onto 0 to most; the pixel's place in the 4 by 4 pattern decides
            // which way it rounds. With most = 31 a value of 4 is 0.49 of a step: it becomes 1
            // where kOrder is 8 or more, else 0, so half the pixels carry it.
            const auto part = [&](int shift, int most) {
                const int value = int(from.bgra[next] >> shift & 255);
                return (value * most * 16 + kOrder[y % 4][x % 4] * 255 + 127) / (255 * 16);
            };
            to[next] = uint16_t(part(16, 31) << 11 | part(8, 63) << 5 | part(0, 31));
        }
    return to;
}

void upload(Ogre::Texture& texture, Ogre::uint32 level, int left, int top, const Pixels& pixels) {
    const Ogre::Box place(
        Ogre::uint32(left), Ogre::uint32(top), Ogre::uint32(left + pixels.width), Ogre::uint32(top + pixels.height));
    const auto copy = [&](Ogre::PixelFormat format, const void* colours) {
        texture.getBuffer(0, level)->blitFromMemory(
            Ogre::PixelBox(place.getWidth(), place.getHeight(), 1, format, const_cast<void*>(colours)), place);
    };
    // The texture's own format decides: one made coarse stays coarse at later uploads, without
    // alpha. The temporary from coarse() lives until copy has returned.
    if (texture.getFormat() == Ogre::PF_R5G6B5) copy(Ogre::PF_R5G6B5, coarse(pixels).data());
    else copy(Ogre::PF_BYTE_BGRA, pixels.bgra.data());
}

/// Pictures that the asset build makes lie in its folder, drawings among the game's art.
std::string find(const std::string& name) {
    if (name.starts_with('/')) return name;
    const std::string drawing = text(Folders::assets(), "/art/", name);
    return std::filesystem::exists(drawing) ? drawing : text(Folders::shipped(), "/", name);
}

std::set<std::string> filesWorn;

/// The software driver keeps textures in the memory of the game. So there the game's own adverts and badges, which hang
/// far from the camera, are half as wide and high; the fine stripes of choreographies would run together.
Bitmap imageFor3d(const std::string& file) {
    constexpr int kLarge_px = 200'000;
    const bool isAdvertOrBadge = file.starts_with(Folders::shipped()) && file.ends_with(".png");
    // Without a size, or below the limit, the file is read whole. 800 by 400 is 320,000 pixels and
    // becomes 400 by 200; 512 by 256 stays.
    const auto size = isAdvertOrBadge && Renderer::software() ? imageSize(file) : std::nullopt;
    if (!size || size->width * size->height < kLarge_px) return readImage(file);
    return readImage(file, size->width / 2, size->height / 2);
}

Ogre::TexturePtr fromFile(const std::string& name) {
    filesWorn.insert(name);
    const Bitmap image = imageFor3d(find(name));   // a damaged or missing one is in the log
    if (image) return textures::put(name, textures::plain(image));
    // White is stored under the name too, so get() finds it next time and leaves the file alone
    // until readAgain().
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
        // Undoes the multiplication by alpha, rounded: 64 at alpha 128 becomes (16320 + 64) / 128
        // = 128. Without the limit a colour larger than its alpha would spill into the next
        // channel. Alpha 0 would divide by zero and is kept out below.
        const auto part = [&](int shift) { return std::min(255u, ((p >> shift & 255) * 255 + a / 2) / a) << shift; };
        pixels.bgra[i] = a == 0 || a == 255 ? p : a << 24 | part(16) | part(8) | part(0);
    }
    return pixels;
}

Pixels textures::drawn(int width, int height, const std::function<void(cairo_t*)>& draw) {
    Bitmap image(width, height);
    // Cairo draws straight into the memory of image, which has to outlive the surface. ARGB32
    // holds colours multiplied by alpha, hence plain() at the end, after the surface is finished.
    auto* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(image.pixels.data()), CAIRO_FORMAT_ARGB32, width, height, width * 4);
    auto* cairo = cairo_create(surface);
    draw(cairo);
    cairo_destroy(cairo);
    cairo_surface_finish(surface);
    cairo_surface_destroy(surface);
    return plain(image);
}

Ogre::TexturePtr textures::put(const std::string& name, const Pixels& pixels, Colours colours) {
    auto& all = Ogre::TextureManager::getSingleton();
    auto texture = all.getByName(name);
    // At an equal size the storage is reused. An existing texture keeps its format: colours counts
    // only at creation.
    if (texture && (int(texture->getWidth()) != pixels.width || int(texture->getHeight()) != pixels.height)) {
        texture->unload();   // materials keep the object; it gets its new size here
        texture->setWidth(Ogre::uint32(pixels.width));
        texture->setHeight(Ogre::uint32(pixels.height));
        texture->createInternalResources();
    }
    if (!texture)
        texture = all.createManual(
            name, Ogre::ResourceGroupManager::DEFAULT_RESOURCE_GROUP_NAME, Ogre::TEX_TYPE_2D, Ogre::uint(pixels.width),
            Ogre::uint(pixels.height), kSmaller, colours == Colours::Fine ? Ogre::PF_BYTE_BGRA : Ogre::PF_R5G6B5);
    // The software driver would first compile a shader for each size: 70 ms every time.
    Pixels smaller;
    // Each copy is halved from the one before. The count comes from the texture, not from
    // kSmaller, as a small one may have fewer.
    for (Ogre::uint32 level = 0; level <= texture->getNumMipmaps(); ++level) {
        if (level) smaller = halved(level > 1 ? smaller : pixels);
        upload(*texture, level, 0, 0, level ? smaller : pixels);
    }
    return texture;
}

void textures::putPart(const std::string& name, int x, int y, const Pixels& pixels) {
    constexpr Ogre::uint32 kLeastPart = 5;
    const auto texture = Ogre::TextureManager::getSingleton().getByName(name);
    Pixels part = pixels;
    // Place and size shrink together: 64 by 32 pixels at (32, 96) become 2 by 1 at (1, 3) in copy
    // 5, the last where multiples of 32 stay whole. The texture has to exist already.
    for (Ogre::uint32 level = 0; level <= std::min(texture->getNumMipmaps(), kLeastPart); ++level) {
        if (level) part = halved(part);
        upload(*texture, level, x >> level, y >> level, part);
    }
}

Ogre::TexturePtr textures::get(const std::string& name) {
    if (auto known = Ogre::TextureManager::getSingleton().getByName(name)) return known;
    const auto painter = painters().find(name.substr(0, name.find(' ')));
    return painter == painters().end() ? fromFile(name) : put(name, painter->second(name));
}

Pixels textures::painted(const std::string& name) { return painters().at(name.substr(0, name.find(' ')))(name); }

void textures::readAgain(const std::string& name) {
    if (Ogre::TextureManager::getSingleton().resourceExists(name)) fromFile(name);
}

void textures::releaseUnused() {
    auto& all = Ogre::TextureManager::getSingleton();
    std::erase_if(filesWorn, [&](const std::string& name) {
        const auto texture = all.getByName(name);
        // Ogre's own references and the local pointer make up this number; a higher count means
        // that something still holds the texture. Names already gone from the manager leave the
        // set as well.
        const bool unused =
            texture && texture.use_count() <= Ogre::ResourceGroupManager::RESOURCE_SYSTEM_NUM_REFERENCE_COUNTS + 1;
        if (unused) all.remove(texture);
        return !texture || unused;
    });
}

void pictureFileChanged(const std::string& path) {
    if (Renderer::isOpen()) textures::readAgain(path);
}

void namePicture(const std::string& name, const Bitmap& picture) {
    if (Renderer::isOpen()) textures::put(name, textures::plain(picture));
}
