#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/bitmap.hpp"
#include "engine/ui/atlas.hpp"
#include "engine/ui/picture.hpp"

/// A picture at one size of the screen.
struct PictureCopy {
    int width = 0, height = 0;
    int tiles = 0;   // above 0: a pattern, repeated that often each way
    enum { Wanted, Drawing, Drawn } state = Wanted;
    unsigned askedFor = 0;   // the last picture of the window that had it
    Bitmap image;            // small ones keep it, for when the atlas starts anew
    std::optional<Atlas::Cell> cell;
    unsigned round = 0;     // of the atlas, in which the cell is valid
    Ogre::TexturePtr own;   // of large ones
    bool opaque = false;

    PictureCopy() = default;
    PictureCopy(const PictureCopy&) = delete;
    ~PictureCopy() { giveUpTexture(); }
    void giveUpTexture();
    bool small() const { return width <= 420 && height <= 420; }
};

/// Where a picture's pixels lie, ready to be drawn.
struct Print {
    Ogre::TexturePtr texture;
    Rect part{0, 0, 1, 1};   ///< of the texture
    bool opaque = false;
};

/// Makes the pixels of pictures in the sizes in which they are shown: drawings within the same picture of the window,
/// on all processors at once; photos on workers, some pictures later.
class Prints {
public:
    explicit Prints(Atlas& atlas);

    void begin();
    void finish();
    /// Large ones that the last so many pictures of the window have not had.
    void forgetUnseen(unsigned pictures);
    /// For what is painted only once: also photos, and each picture in its own size.
    void waitForAll(bool wait) { waits_ = wait; }
    /// Nothing while it is being read.
    std::optional<Print> print(const Picture& picture, int width, int height) {
        return show(picture, width, height, 0);
    }
    /// A drawing that continues on its other side, several times in a row and in a column.
    std::optional<Print> pattern(const Picture& tile, int size, int times) { return show(tile, size, size, times); }

private:
    using CopyPtr = std::shared_ptr<PictureCopy>;
    struct Order;
    struct Desk;   // what workers and this share

    std::optional<Print> show(const Picture& picture, int width, int height, int tiles);
    CopyPtr copyOf(const Picture& picture, int width, int height, int tiles);
    std::optional<Print> printOf(const CopyPtr& copy);
    bool reserve(const CopyPtr& copy);

    Atlas& atlas_;
    std::shared_ptr<Desk> desk_;
    std::vector<CopyPtr> urgent_;                     // of this picture of the window
    std::vector<std::weak_ptr<PictureCopy>> large_;   // drawings with textures of their own
    unsigned now_ = 2;
    bool waits_ = false;
};
