#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/paint.hpp"

struct PictureCopy;

/// What the widgets' pictures are, with or without a window. Prints makes their pixels.
class Picture {
public:
    enum class Kind {
        Drawing,   ///< an SVG file: drawn at each size it is shown at
        Photo,     ///< a PNG or JPEG file
        Texture    ///< of the 3D side, or made while the game runs
    };
    Kind kind = Kind::Texture;
    std::string path, texture;   // of the file, of the texture
    Vec2 size;
    bool failed = false;
    int64_t changed = 0;   // when the file was written
    bool ownsTexture = false;

    Picture() = default;
    Picture(const Picture&) = delete;
    ~Picture();

    mutable std::vector<std::shared_ptr<PictureCopy>> copies;   // kept by Prints
};

/// Finds pictures by name and by path; equal ones exist once.
class PictureShelf {
public:
    PicturePtr art(std::string_view name);
    PicturePtr file(const std::string& path);
    /// Once the window is closed no copy can be shown any more.
    void forgetCopies();

private:
    void findDrawings();
    std::map<std::string, std::string, std::less<>> drawings_;   // name to path
    std::map<std::string, PicturePtr, std::less<>> art_;
    std::map<std::string, std::weak_ptr<const Picture>, std::less<>> files_;
};
