#pragma once
#include <array>
#include <vector>

#include "engine/animation/skeleton.hpp"

/// The surface of a footballer, lofted along his bones: so hems, fingers, face, texture places and weights come with
/// it. Stands in the binding posture, in the figure's space.
struct BodyMesh {
    struct Vertex {
        Vec3 at, normal;
        Vec2 uv;   ///< places on the kit texture stand in figure_paint.hpp
        std::array<int, 4> bones{};
        std::array<float, 4> weights{};   ///< sum 1
        float shade = 1;                  ///< light that reaches it between arms, folds and chin
    };
    std::vector<Vertex> vertices;
    std::vector<std::array<int, 3>> faces;
};

/// Their shapes stand in figure_head.cpp, how often each is born in figure_paint.cpp, both in this order.
enum class Hair { Short, Faded, Afro, Long, Bun, Bald, count };

/// Bones that only the mesh has, two where each arm begins. They go with the arm, one of them half as far, but do not
/// twist with it: so the cloth stays round when it is raised.
struct SleeveBone {
    const char* name;
    int number, arm;
    float share;
    Quat turn(const Posture& posture) const;   ///< against the shoulder, as the arm's
};
constexpr SleeveBone kSleeveBones[] = {
    {"LeftArmhole", bone::count, bone::LeftArm, 0.5f},
    {"LeftSleeve", bone::count + 1, bone::LeftArm, 1},
    {"RightArmhole", bone::count + 2, bone::RightArm, 0.5f},
    {"RightSleeve", bone::count + 3, bone::RightArm, 1}};

/// Arms a little out, so that nothing touches: what the mesh is built in.
const Posture& bindingPosture();
/// About 3,700 triangles; some 50 ms for the first, with its shading.
BodyMesh makeBody(Hair hair, bool gloves);
/// The surface in another posture: for pictures made without a graphics card.
std::vector<BodyMesh::Vertex> posed(const BodyMesh& body, const Posture& posture);
