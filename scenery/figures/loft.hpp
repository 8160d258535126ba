#pragma once
#include <algorithm>
#include <array>
#include <map>
#include <numbers>
#include <vector>

#include "scenery/figures/figure_body.hpp"

/// A surface in the making: rings of points joined to tubes. Only the files that build bodies use it.
namespace lofting {
constexpr float kTurn = 2 * std::numbers::pi_v<float>;
constexpr float cm = 0.01f;

/// Half width, front and back of a cross-section, in cm, at a height or a distance along the limb.
struct Section {
    float at, side, front, back;
};
using Weights = std::map<int, float>;   // of bones

/// Points with weights; faces name a point and its place on the texture, so seams cost no crease.
class Loft {
public:
    struct Corner {
        int point;
        Vec2 uv;
    };
    struct Ring {
        std::vector<int> points;
        std::vector<Vec2> uvs;   // one more than points: the seam has two
    };
    std::vector<Vec3> points;
    std::vector<Weights> weights;
    std::vector<std::array<Corner, 3>> faces;

    int add(Vec3 point, Weights weight);
    void quad(Corner a, Corner b, Corner c, Corner d);
    void join(const Ring& a, const Ring& b);
    enum class Cap { Begins, Ends };   // before the rings that were joined to it, or after them
    void close(const Ring& ring, Weights weight, Vec3 out, Vec2 uv, Cap cap = Cap::Ends);
    /// Faces since `first` look outwards: the whole part turns when its volume is negative.
    void faceOut(size_t first);
    /// Moves points towards the middle of their neighbours, as far as `share` lets them.
    void relax(int rounds, const std::vector<float>& share);
    /// With normals, and shaded where little light comes.
    BodyMesh finish() const;
};

/// Head with face and neck, and the hair on it. `trunk` gives the weights of a point of the trunk, where the neck
/// begins.
void addHead(Loft& loft, const Joints& joints, Weights (*trunk)(Vec3 point));
void addHair(Loft& loft, const Joints& joints, Hair style);
}   // namespace lofting
