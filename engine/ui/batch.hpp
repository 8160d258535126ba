#pragma once
#include <OgrePrerequisites.h>
#include <OgreSharedPtr.h>

#include <memory>
#include <vector>

#include "engine/ui/paint.hpp"

/// A corner of a quad as the shader gets it.
struct Corner {
    Vec2 at;        ///< window pixels
    Vec2 texture;   ///< 0 to 1
    Vec2 inBox;     ///< from the middle of the rounded box
    // The box that cuts the quad: equal at all four corners.
    Vec2 half{1e6f, 1e6f};   ///< its half size
    float radius = 0, softness = 1, ring = 0, corners = 15;
    uint32_t colour = 0;   ///< 0xAABBGGRR, multiplied by alpha
    bool operator==(const Corner&) const = default;
};

/// How a quad's texture is read. Drivers without a graphics card feel the difference in every pixel.
enum class Reading {
    Sharp,    ///< each pixel of the texture falls on one of the window
    Smooth,   ///< stretched, turned or between two pixels
    Opaque    ///< sharp, without transparent parts or rounded corners: a menu's background
};

/// The interface's quads of one picture: one vertex buffer, and one draw call for each run of equal texture and
/// reading.
class Batch {
public:
    Batch();
    ~Batch();

    void clear();
    /// Corners clockwise from the top left.
    void quad(const Ogre::TexturePtr& texture, Reading reading, const Corner (&corners)[4]);
    void drawTo(Ogre::Viewport& target);

    bool repeatsTheLast() const;   ///< it holds what it held before the last clear()
    size_t quads() const { return corners_.size() / 4; }

private:
    struct Run {
        Ogre::TexturePtr texture;
        Reading reading;
        size_t first, count;   // quads
        bool operator==(const Run&) const = default;
    };
    void makeRoom();

    std::vector<Corner> corners_, lastCorners_;
    std::vector<Run> runs_, lastRuns_;
    size_t room_ = 0;   // quads that the buffers hold
    std::unique_ptr<Ogre::VertexData> vertices_;
    std::unique_ptr<Ogre::IndexData> indices_;
    Ogre::Pass* passes_[3];   // by Reading
};
