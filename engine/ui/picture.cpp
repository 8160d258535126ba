/*
 * Finds pictures by name or path and keeps them, so that asking again gives the same object.
 * Drawings are held by the shelf for good, while files are remembered only as long as someone else
 * holds them. Both go through pictureOf(), which reads no more than size and time.
 */
#include "engine/ui/picture.hpp"

#include <Ogre.h>

#include <filesystem>

#include "engine/base/bitmap.hpp"
#include "engine/base/log.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/renderer.hpp"

namespace fs = std::filesystem;

Picture::~Picture() {
    // Once the renderer is closed there is no texture manager to ask, so a picture that outlives
    // it removes nothing.
    if (ownsTexture && Renderer::isOpen()) Ogre::TextureManager::getSingleton().remove(texture, Ogre::RGN_DEFAULT);
}

// Gives 0 for a file that cannot be read. A missing file thus compares as unchanged until it
// appears.
static int64_t writtenAt(const std::string& path) {
    std::error_code problem;
    const auto time = fs::last_write_time(path, problem);
    return problem ? 0 : time.time_since_epoch().count();
}

static PicturePtr pictureOf(const std::string& path) {
    auto picture = std::make_shared<Picture>();
    picture->kind = path.ends_with(".svg") ? Picture::Kind::Drawing : Picture::Kind::Photo;
    picture->path = path;
    picture->changed = writtenAt(path);
    const auto size = imageSize(path);
    picture->failed = !size;
    if (size) picture->size = {float(size->width), float(size->height)};
    return picture;
}

void PictureShelf::findDrawings() {
    const fs::path folder = Folders::assets() + "/art";
    std::error_code problem;
    // The map sorts by depth, and emplace keeps the first entry. With play.svg and old/play.svg,
    // "play" is the upper one and the other is still found as "old/play".
    std::map<std::pair<int, std::string>, std::string> found;   // by depth: of two with one name, the upper one has it
    for (auto at = fs::recursive_directory_iterator(folder, problem); at != fs::end(at); ++at)
        if (at->path().extension() == ".svg") found[{at.depth(), at->path()}] = at->path().stem();
    for (const auto& [place, name] : found) {
        drawings_.emplace(name, place.second);
        drawings_.emplace(fs::path(place.second).lexically_relative(folder).replace_extension(), place.second);
    }
    if (drawings_.empty()) logLine(folder.string(), ": no drawings here, so icons stay empty");
}

PicturePtr PictureShelf::art(std::string_view name) {
    if (const auto known = art_.find(name); known != art_.end()) return known->second;
    if (drawings_.empty()) findDrawings();
    const auto drawing = drawings_.find(name);
    const std::string path = drawing != drawings_.end() ? drawing->second : text(Folders::shipped(), "/", name, ".png");
    const PicturePtr picture = pictureOf(path);
    if (picture->failed) logLine("there is no drawing \"", name, "\"");
    // Failures are kept too, so a missing name is logged once.
    return art_[std::string(name)] = picture;
}

PicturePtr PictureShelf::file(const std::string& path) {
    auto& known = files_[path];
    // A rewritten file gets a new Picture; whoever holds the old one keeps it.
    if (const PicturePtr picture = known.lock(); picture && picture->changed == writtenAt(path)) return picture;
    const PicturePtr picture = pictureOf(path);
    known = picture;
    return picture;
}

void PictureShelf::forgetCopies() {
    for (auto& [name, picture] : art_) picture->copies.clear();
    for (auto& [path, picture] : files_)
        if (const PicturePtr living = picture.lock()) living->copies.clear();
}
