/*
 * Makes pictures into pixels at the sizes asked for and puts them into textures. show() returns a
 * print if there is one and otherwise orders the copy: urgent orders get their room in a texture
 * at once and are drawn in finish(), others go to a worker and are collected by a later begin().
 * So begin() comes before the prints of a picture of the window, and finish() after them but
 * before the textures are shown. Workers touch just bitmaps and the desk; textures and the atlas
 * are handled by the thread that calls Prints.
 */
#include "engine/ui/prints.hpp"

#include <Ogre.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <mutex>

#include "engine/base/log.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/workers.hpp"
#include "engine/ui/picture.hpp"

namespace fs = std::filesystem;

struct Prints::Order {
    // Held here so that the copy outlives its removal from the picture's list while a worker draws
    // it.
    CopyPtr copy;
    std::string path;
};

struct Prints::Desk {
    // Guards the fields below. The desk itself is shared, so a worker that ends late still finds
    // it.
    std::mutex lock;
    std::condition_variable done;
    std::deque<Order> urgent;
    int drawing = 0;                // urgent ones that somebody is at
    std::vector<CopyPtr> arrived;   // those that were not urgent
};

namespace {

/// When anything in the file's folder was changed last: drawings can show others beside them.
fs::file_time_type newestBeside(const std::string& path) {
    // Stays the result when the folder cannot be read or holds no .svg file.
    auto newest = fs::file_time_type::min();
    std::error_code problem;
    for (const auto& entry : fs::directory_iterator(fs::path(path).parent_path(), problem))
        if (entry.path().extension() == ".svg") newest = std::max(newest, entry.last_write_time(problem));
    return newest;
}

/// Large drawings take up to a third of a second. What took long is kept for the next start, with the time of
/// its drawing: another version of the game may have been here meanwhile. The build has drawn the first one already.
Bitmap largeDrawing(const std::string& path, int width, int height) {
    constexpr auto kWorthKeeping = std::chrono::milliseconds(40);
    const std::string shipped = text(Folders::shipped(), "/", fs::path(path).stem().string(), ".png");
    // The shipped image is used when it is at least as large both ways, so it is scaled down but
    // not up: 1024 by 1024 serves 800 by 600, but not 1100 by 600.
    if (const auto size = imageSize(shipped); size && size->width >= width && size->height >= height)
        return readImage(shipped, width, height);

    const fs::path folder = fs::path(Folders::cache()) / "art";
    const std::string kept = text((folder / fs::path(path).stem()).string(), "-", width, "x", height, ".png");
    std::error_code problem;
    const auto version = newestBeside(path);
    // The kept file carries the drawings' time as its own, and must match it exactly. A missing
    // file also yields a time, the smallest one, hence the look at problem.
    if (fs::last_write_time(kept, problem) == version && !problem)
        if (Bitmap image = readImage(kept); image.width == width && image.height == height) return image;

    const auto start = std::chrono::steady_clock::now();
    Bitmap image = readImage(path, width, height);
    // What was drawn within 40 ms is cheaper to draw again than to keep.
    if (!image || std::chrono::steady_clock::now() - start < kWorthKeeping) return image;
    giveToWorker([image, kept, folder, version] {
        std::error_code ignored;   // without a cache the drawing is made again, nothing else is lost
        fs::create_directories(folder, ignored);
        // Written under another name, dated, and then renamed, so that a half written file is not
        // found under the final name.
        if (!writePng(image, kept + ".new")) return;
        fs::last_write_time(kept + ".new", version, ignored);
        fs::rename(kept + ".new", kept, ignored);
    });
    return image;
}

/// With a border of one pixel that repeats the other side: tiles drawn beside each other show no seam.
Bitmap repeated(const Bitmap& tile, int times) {
    // A tile 10 wide, 3 times, makes 32 columns: column 0 takes (0 + 9) % 10 = 9, the tile's last,
    // column 1 its first, and column 31 again its first.
    Bitmap all(tile.width * times + 2, tile.height * times + 2);
    for (int y = 0; y < all.height; ++y)
        for (int x = 0; x < all.width; ++x)
            all.pixels[size_t(y) * size_t(all.width) + size_t(x)] =
                tile.pixels[size_t((y + tile.height - 1) % tile.height) * size_t(tile.width) +
                            size_t((x + tile.width - 1) % tile.width)];
    return all;
}

void draw(PictureCopy& copy, const std::string& path) {
    // Patterns are read at the size of one tile and repeated here; they keep opaque at false.
    if (copy.tiles) {
        const Bitmap tile = readImage(path, copy.width, copy.height);
        if (tile) copy.image = repeated(tile, copy.tiles);
        return;
    }
    const bool slow = !copy.small() && path.ends_with(".svg");
    copy.image = slow ? largeDrawing(path, copy.width, copy.height) : readImage(path, copy.width, copy.height);
    // The top byte is the alpha; one pixel below 255 makes the copy need blending.
    copy.opaque = std::ranges::all_of(copy.image.pixels, [](uint32_t pixel) { return pixel >> 24 == 255; });
}

Ogre::TexturePtr emptyTexture(int width, int height) {
    // Ogre wants a different name for each texture, so they are numbered.
    static int number = 0;
    return Ogre::TextureManager::getSingleton().createManual(
        text("interface/picture-", ++number), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, Ogre::uint(width),
        Ogre::uint(height), 0, Ogre::PF_A8R8G8B8);
}

void fill(Ogre::Texture& texture, const Bitmap& image) {
    const Ogre::PixelBox from(Ogre::uint32(image.width), Ogre::uint32(image.height), 1, Ogre::PF_A8R8G8B8,
                              const_cast<uint32_t*>(image.pixels.data()));
    texture.getBuffer()->blitFromMemory(from);
}

}   // namespace

void PictureCopy::giveUpTexture() {
    // The manager holds a reference of its own, so dropping ours would not free the texture. At
    // shutdown the manager may be gone before the last copy.
    if (own && Ogre::TextureManager::getSingletonPtr()) Ogre::TextureManager::getSingleton().remove(own);
    own = nullptr;
}

Prints::Prints(Atlas& atlas) : atlas_(atlas), desk_(std::make_shared<Desk>()) {}

/// A menu's large drawings take 4 MB each, and a match is long. They are drawn again as quickly as for the first time.
void Prints::forgetUnseen(unsigned pictures) {
    std::erase_if(large_, [&](const std::weak_ptr<PictureCopy>& known) {
        const auto copy = known.lock();
        // Copies that ended or lost their texture just leave the list.
        if (!copy || !copy->own) return true;
        // With askedFor 500 and pictures 1000 the texture stays through picture 1499 and goes at
        // 1500. Going back to Wanted lets show() order it again.
        if (copy->state != PictureCopy::Drawn || copy->askedFor + pictures > now_) return false;
        copy->giveUpTexture();
        copy->state = PictureCopy::Wanted;
        return true;
    });
}

void Prints::begin() {
    ++now_;
    constexpr unsigned kAWhile = 1000;
    forgetUnseen(kAWhile);
    std::vector<CopyPtr> arrived;
    {
        std::lock_guard guard(desk_->lock);
        // Swapped out so that workers wait for the lock no longer than that.
        arrived.swap(desk_->arrived);
    }
    for (const CopyPtr& copy : arrived) {
        copy->state = PictureCopy::Drawn;
        // Small ones get their cell in printOf(), when they are asked for next. A failed one stays
        // Drawn without an image and is not ordered again.
        if (copy->small() || !copy->image) continue;
        copy->own = emptyTexture(copy->width, copy->height);
        fill(*copy->own, copy->image);
        copy->image = {};
    }
}

/// Takes drawings from the desk until none is left.
static void drawUrgent(auto& desk) {
    std::unique_lock guard(desk.lock);
    while (!desk.urgent.empty()) {
        const auto order = std::move(desk.urgent.front());
        desk.urgent.pop_front();
        // Counted under the same lock as the removal, so finish() sees an order either in the
        // queue or in this number.
        ++desk.drawing;
        // Drawing takes long and must not keep the other threads from the queue.
        guard.unlock();
        draw(*order.copy, order.path);
        guard.lock();
        --desk.drawing;
    }
    desk.done.notify_all();
}

void Prints::finish() {
    if (urgent_.empty()) return;
    // One fewer than the orders, as this thread draws too: 3 orders get 2 helpers, 20 get 7.
    const size_t helpers = std::min<size_t>(urgent_.size() - 1, 7);
    for (size_t i = 0; i < helpers; ++i) giveToWorker([desk = desk_] { drawUrgent(*desk); });
    drawUrgent(*desk_);
    {
        std::unique_lock guard(desk_->lock);
        // An empty queue is not enough: a helper may still be at its last drawing.
        desk_->done.wait(guard, [&] { return desk_->urgent.empty() && desk_->drawing == 0; });
    }
    for (const CopyPtr& copy : urgent_) {
        copy->state = PictureCopy::Drawn;
        if (!copy->image) continue;
        // Small ones keep their image for a new round of the atlas; large ones free it once it is
        // in the texture.
        if (copy->small()) atlas_.write(*copy->cell, copy->image.pixels.data());
        else fill(*copy->own, copy->image), copy->image = {};
    }
    urgent_.clear();
}

Prints::CopyPtr Prints::copyOf(const Picture& picture, int width, int height, int tiles) {
    auto& copies = picture.copies;
    for (const CopyPtr& copy : copies)
        if (copy->width == width && copy->height == height && copy->tiles == tiles) return copy;
    constexpr unsigned kLong = 200;   // pictures of the window
    // Tidied just when a sixth size or more is to be added. Copies asked for within the last 200
    // pictures stay.
    if (copies.size() > 4) std::erase_if(copies, [&](const CopyPtr& copy) { return copy->askedFor + kLong < now_; });
    auto fresh = std::make_shared<PictureCopy>();
    fresh->width = width, fresh->height = height, fresh->tiles = tiles;
    return copies.emplace_back(std::move(fresh));
}

std::optional<Print> Prints::show(const Picture& picture, int width, int height, int tiles) {
    if (picture.failed || width <= 0 || height <= 0) return {};
    const CopyPtr copy = copyOf(picture, width, height, tiles);
    // Asked for in this picture or the one before. A fresh copy has 0 and now_ starts at 2, so it
    // is not steady the first time.
    const bool steady = copy->askedFor + 1 >= now_;
    copy->askedFor = now_;
    if (auto print = printOf(copy)) return print;

    // While a size changes from picture to picture, the last copy is stretched.
    std::optional<Print> other;
    for (const CopyPtr& known : picture.copies)
        if (!other && known != copy && known->tiles == tiles && known->state == PictureCopy::Drawn)
            other = printOf(known);
    // When a size goes from 300 to 301, the copy at 300 is shown stretched; 301 is ordered if the
    // next picture asks for it again.
    if (copy->state == PictureCopy::Wanted && (steady || !other || waits_)) {
        const bool quick = picture.kind == Picture::Kind::Drawing && (copy->small() || !other);
        Order order{copy, picture.path};
        if (!quick && !waits_) {
            copy->state = PictureCopy::Drawing;
            giveToWorker([desk = desk_, order = std::move(order)]() mutable {
                draw(*order.copy, order.path);
                std::lock_guard guard(desk->lock);
                desk->arrived.push_back(std::move(order.copy));   // textures must never end on a worker
            });
        } else if (reserve(copy)) {
            copy->state = PictureCopy::Drawing;
            urgent_.push_back(copy);
            std::lock_guard guard(desk_->lock);
            desk_->urgent.push_back(std::move(order));
            // The print is valid before its pixels are: finish() fills that place.
            return printOf(copy);
        }
    }
    return other;
}

/// Room for what finish() will draw.
bool Prints::reserve(const CopyPtr& copy) {
    if (!copy->small()) {
        copy->own = emptyTexture(copy->width, copy->height);
        large_.push_back(copy);
        return true;
    }
    // Matches the border that repeated() adds: a tile of 32, 4 times, needs 130 each way.
    const int border = copy->tiles ? 2 : 0, times = std::max(copy->tiles, 1);
    copy->cell = atlas_.place(copy->width * times + border, copy->height * times + border);
    copy->round = atlas_.round();
    return copy->cell.has_value();
}

std::optional<Print> Prints::printOf(const CopyPtr& copy) {
    if (copy->own) return Print{copy->own, {0, 0, 1, 1}, copy->opaque};
    // Reached by small copies that came from a worker, and by those whose cell belongs to an
    // earlier round of the atlas.
    if (copy->state == PictureCopy::Drawn && copy->image && (!copy->cell || copy->round != atlas_.round())) {
        if (reserve(copy)) atlas_.write(*copy->cell, copy->image.pixels.data());
    }
    if (!copy->cell || copy->round != atlas_.round()) return {};
    Atlas::Cell cell = *copy->cell;
    // Leaves the border out, so 130 becomes 128; it is there for the filter to read beyond the
    // edge.
    if (copy->tiles) cell = {uint16_t(cell.x + 1), uint16_t(cell.y + 1), uint16_t(cell.w - 2), uint16_t(cell.h - 2)};
    return Print{atlas_.texture(), atlas_.inTexture(cell), false};
}
