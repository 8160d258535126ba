#pragma once

namespace Ogre {
class SceneNode;
}
struct StadiumPlan;

/// What stands and crowd have in common.
namespace seating {
/// GLSL: stairsAt(along) and isTunnel(along, row, rows): nobody sits there.
extern const char* const kShader;
/// Where a tier begins to count its metres along the wall: whole blocks, so that stairs meet, but nobody sits twice.
inline float start(int sector, int tier) { return float(sector * 15 + tier * 4) * 26.88f; }
/// Of the eight children of `node`, one a sector, hides the one in which the camera stands.
void hideAroundLens(Ogre::SceneNode& node, const StadiumPlan& plan, float share);
}   // namespace seating
