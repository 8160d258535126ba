#pragma once

namespace Ogre {
class SceneNode;
}
struct StadiumPlan;

/// What stands and crowd have in common.
namespace seating {
/// From the front to the back, after men and walls: what is hidden is not shaded.
constexpr int kCrowdQueue = 51, kSeatQueue = 52;
/// GLSL: stairsAt(along) and isTunnel(along, row, rows): nobody sits there.
extern const char* const kShader;
/// Vertex shader of both: `place` is where along the wall, how high, and in which row.
extern const char* const kVertex;
/// Where a tier begins to count its metres along the wall: whole blocks, so that stairs meet, but nobody sits twice.
inline float start(int sector, int tier) { return float(sector * 15 + tier * 4) * 26.88f; }
/// `node` has two children a sector: the lowest tier, and all above it. Hides what the camera would stand in or behind.
void hideAroundLens(Ogre::SceneNode& node, const StadiumPlan& plan, float share);
}   // namespace seating
