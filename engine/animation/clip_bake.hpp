#pragma once
#include <vector>

#include "engine/animation/clip.hpp"

struct ClipTable;

/// A clip worked out: what stands where in each sixtieth of a second.
struct BakedClip {
    std::vector<Posture> postures;   // loops: the last is the first again
    std::vector<Vec3> travelled;     // root motion since the start; empty when there is none
    std::vector<Contact> contacts;
    float turned_deg = 0;
};
BakedClip bake(const ClipTable& table);

/// What `touch` can name.
bool isPlaceOfBody(std::string_view name);

/// Lowest point of the body over the grass; below 0 it has sunk in.
float lowestPoint(const Joints& joints);
