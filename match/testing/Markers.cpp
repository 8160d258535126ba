/*
 * Draws wire shapes where marker objects stand, so that positions can be seen. Men's markers
 * become balls coloured by team, and cube markers become boxes of the size in v3.
 */
#include "match/testing/Markers.hpp"

#include "engine/render/wires.hpp"

static auto manMarkerExposed = Exposed<PosisiPemainScript>("PosisiPemainScript").FIELD(posisi).FIELD(tipePosisi);
static auto cubeMarkerExposed = Exposed<DummyPosisi>("DummyPosisi").FIELD(v3);

void PosisiPemainScript::DrawMarker(Wires& wires) const {
    constexpr float kRadius_m = 0.3f;
    constexpr Colour kCyan{0, 1, 1}, kWhite{1, 1, 1}, kGrey{0.5f, 0.5f, 0.5f};
    const Colour colour = tipePosisi == TIPE_KITA ? kCyan : tipePosisi == TIPE_LAWAN ? kWhite : kGrey;
    constexpr Vec3 x{kRadius_m, 0, 0}, y{0, kRadius_m, 0}, z{0, 0, kRadius_m};
    // Three circles in the xy, yz and zx planes, which together look like a ball from every side.
    for (const auto& [across, along] : {std::pair{x, y}, {y, z}, {z, x}})
        wires.circle(object().position(), across, along, colour);
}

/// Rings so close above each other that it looks solid.
void DummyPosisi::DrawMarker(Wires& wires) const {
    // Counted inclusively, so 25 rings run from the bottom to the top face. With a v3 height of 2
    // they lie from -1 to +1 around the centre, about 0.083 apart.
    constexpr int kRings = 24;
    // The first corner is repeated at the end, so that four lines from corner to corner close the
    // square.
    constexpr Vec2 kCorners[] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}, {-1, -1}};
    for (int ring = 0; ring <= kRings; ++ring) {
        const auto at = [&](Vec2 corner) {
            return object().position() + Vec3{corner.x, 2.f * float(ring) / kRings - 1, corner.y} * v3 / 2;
        };
        for (int side = 0; side < 4; ++side) wires.line(at(kCorners[side]), at(kCorners[side + 1]), {1, 0.92f, 0});
    }
}
