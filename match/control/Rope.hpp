/*
 * Lays clones of a model along a line on the grass and hides them again. Rope holds only
 * references: the pieces and the figures of the last laying belong to the caller and must outlive
 * it.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/core.hpp"

inline constexpr int kRopePieces = 20;
inline constexpr float kRopePiece_m = 1.3f;

/// A way on the grass, drawn as a row of pieces.
struct Rope {
    std::vector<Ref<Object>>& pieces;
    int& steps;
    float &stepShare, &laidShare;
    Vec3& laidUpTo;

    /// At even steps between the two ends; none lies on either.
    void Lay(const Object& model, Vec3 from, Vec3 to) const {
        while (pieces.size() < kRopePieces) pieces.push_back(clone(model, *model.parent()));
        // A way of 13 m gives 10 steps and 9 visible pieces, the last at 0.9 of the way. The lower
        // bound of 2 leaves one piece in the middle of even the shortest way.
        steps = std::clamp(int(std::nearbyint(distance(from, to) / kRopePiece_m)), 2, kRopePieces - 1);
        stepShare = 1 / float(steps);
        for (int step = 1; step <= kRopePieces; ++step) {
            Object& piece = *pieces[size_t(step - 1)];
            piece.setActive(step < steps);
            if (step >= steps) continue;
            laidShare = float(step) * stepShare;
            laidUpTo = flat(mix(from, to, laidShare));
            piece.place(laidUpTo, lookAlong(flat(to - from)));
        }
    }
};

inline void TakeRopeAway(const std::vector<Ref<Object>>& pieces, bool& shown) {
    // Clearing the flag makes a second call do nothing; the hidden pieces stay for the next
    // laying.
    if (!std::exchange(shown, false)) return;
    for (const auto& piece : pieces) piece->setActive(false);
}
