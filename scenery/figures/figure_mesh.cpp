#include "scenery/figures/figure_mesh.hpp"

#include <MeshLodGenerator/OgreLodConfig.h>
#include <MeshLodGenerator/OgreMeshLodGenerator.h>
#include <OgreBone.h>
#include <OgreHardwareBufferManager.h>
#include <OgreMeshManager.h>
#include <OgrePixelCountLodStrategy.h>
#include <OgreSkeleton.h>
#include <OgreSkeletonManager.h>
#include <OgreSubMesh.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>

namespace {
constexpr const char* kSkeleton = "figure skeleton";
constexpr const char* kGroup = "General";

// The figure's space is right-handed like OGRE's: nothing is mirrored here, its node only turns round.
Ogre::Vector3 plain(Vec3 v) { return {v.x, v.y, v.z}; }
Ogre::Quaternion plain(Quat q) { return {q.w, q.x, q.y, q.z}; }

void makeSkeleton() {
    auto& all = Ogre::SkeletonManager::getSingleton();
    if (all.getByName(kSkeleton)) return;
    auto skeleton = all.create(kSkeleton, kGroup, true);
    const Posture& binding = bindingPosture();
    for (int i = 0; i < bone::count; ++i) {
        const auto& info = bone::all[i];
        auto* made = skeleton->createBone(info.name, static_cast<unsigned short>(i));
        made->setPosition(plain(info.offset));
        made->setOrientation(plain(binding.turns[i]));
        if (info.parent >= 0) skeleton->getBone(static_cast<unsigned short>(info.parent))->addChild(made);
    }
    skeleton->setBindingPose();
    skeleton->load();
}

/// Place and side in a buffer of their own: the processor writes them anew for each posture.
struct Moving {
    float at[3], side[3];
};
struct Fixed {
    uint32_t shade;
    float uv[2];
};

/// Levels take away vertices, which are what a figure costs. Pixels count the sphere of bounds, not the man.
void addLevels(Ogre::MeshPtr mesh) {
    // Only one generator exists at a time; it is made for the first mesh and goes with the library.
    static std::unique_ptr<Ogre::MeshLodGenerator> generator;
    if (!Ogre::MeshLodGenerator::getSingletonPtr()) generator = std::make_unique<Ogre::MeshLodGenerator>();
    Ogre::LodConfig config(mesh, Ogre::PixelCountLodStrategy::getSingletonPtr());
    config.createGeneratedLodLevel(240000, 0.47f);
    config.createGeneratedLodLevel(60000, 0.75f);
    config.createGeneratedLodLevel(25000, 0.88f);
    config.advanced.useBackgroundQueue = false;
    config.advanced.useVertexNormals = true;
    Ogre::MeshLodGenerator::getSingleton().generateLodLevels(config);
}

Ogre::MeshPtr meshOf(const std::string& name, const BodyMesh& body) {
    makeSkeleton();
    auto mesh = Ogre::MeshManager::getSingleton().createManual(name, kGroup);
    auto* part = mesh->createSubMesh();
    part->useSharedVertices = false;
    part->vertexData = new Ogre::VertexData;
    auto& data = *part->vertexData;
    data.vertexCount = body.vertices.size();
    data.vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    data.vertexDeclaration->addElement(0, 12, Ogre::VET_FLOAT3, Ogre::VES_NORMAL);
    data.vertexDeclaration->addElement(1, 0, Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    data.vertexDeclaration->addElement(1, 4, Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES);

    std::vector<Moving> moving;
    std::vector<Fixed> fixed;
    for (const auto& v : body.vertices) {
        moving.push_back({{v.at.x, v.at.y, v.at.z}, {v.normal.x, v.normal.y, v.normal.z}});
        const auto shade = uint32_t(std::clamp(v.shade, 0.0f, 1.0f) * 255 + 0.5f);
        fixed.push_back({shade | shade << 8 | shade << 16, {v.uv.x, v.uv.y}});
    }
    std::vector<uint16_t> corners;
    for (const auto& face : body.faces)
        for (int corner : face) corners.push_back(uint16_t(corner));

    auto& buffers = Ogre::HardwareBufferManager::getSingleton();
    const auto bind = [&](unsigned short source, size_t size, const void* from) {
        auto buffer =
            buffers.createVertexBuffer(size, data.vertexCount, Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY, true);
        buffer->writeData(0, size * data.vertexCount, from, true);
        data.vertexBufferBinding->setBinding(source, buffer);
    };
    bind(0, sizeof(Moving), moving.data());
    bind(1, sizeof(Fixed), fixed.data());
    part->indexData->indexCount = corners.size();
    part->indexData->indexBuffer = buffers.createIndexBuffer(
        Ogre::HardwareIndexBuffer::IT_16BIT, corners.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY, true);
    part->indexData->indexBuffer->writeData(0, corners.size() * sizeof(uint16_t), corners.data(), true);

    mesh->setSkeletonName(kSkeleton);
    for (size_t i = 0; i < body.vertices.size(); ++i)
        for (int k = 0; k < 4; ++k)
            if (const auto& v = body.vertices[i]; v.weights[k] > 0)
                part->addBoneAssignment({unsigned(i), static_cast<unsigned short>(v.bones[k]), v.weights[k]});
    mesh->_setBounds({-2.4f, -1.4f, -2.4f, 2.4f, 3.4f, 2.4f});   // a diving keeper is still seen
    mesh->_setBoundingSphereRadius(2.4f);
    mesh->load();
    return mesh;
}

/// A rod between two places on bones.
struct Rod {
    int bone;
    Vec3 from, to;
    float thickFrom, thickTo, flat = 1;   // flat: depth against width
};
constexpr Rod kRods[] = {
    {bone::Hips, {0, -0.10f, 0}, {0, 0.12f, 0}, 0.17f, 0.16f, 0.7f},
    {bone::Spine1, {0, -0.13f, 0}, {0, 0.24f, 0}, 0.16f, 0.15f, 0.65f},
    {bone::Head, {0, -0.06f, 0}, {0, 0.23f, 0}, 0.07f, 0.08f, 1.1f},
    {bone::LeftArm, {0, 0.02f, 0}, {0, -0.29f, 0}, 0.065f, 0.045f},
    {bone::RightArm, {0, 0.02f, 0}, {0, -0.29f, 0}, 0.065f, 0.045f},
    {bone::LeftForeArm, {0, 0, 0}, {0, -0.40f, 0}, 0.042f, 0.035f},
    {bone::RightForeArm, {0, 0, 0}, {0, -0.40f, 0}, 0.042f, 0.035f},
    {bone::LeftUpLeg, {0, 0.03f, 0}, {0, -0.44f, 0}, 0.10f, 0.062f},
    {bone::RightUpLeg, {0, 0.03f, 0}, {0, -0.44f, 0}, 0.10f, 0.062f},
    {bone::LeftLeg, {0, 0, 0}, {0, -0.44f, 0}, 0.06f, 0.04f},
    {bone::RightLeg, {0, 0, 0}, {0, -0.44f, 0}, 0.06f, 0.04f},
    {bone::LeftFoot, {0, -0.04f, -0.06f}, {0, -0.06f, 0.20f}, 0.04f, 0.04f},
    {bone::RightFoot, {0, -0.04f, -0.06f}, {0, -0.06f, 0.20f}, 0.04f, 0.04f},
};
}   // namespace

Ogre::MeshPtr figures::makeMesh(const std::string& name, const BodyMesh& body) {
    if (auto known = Ogre::MeshManager::getSingleton().getByName(name)) return known;
    auto mesh = meshOf(name, body);
    addLevels(mesh);
    return mesh;
}

Ogre::MeshPtr figures::shadowMesh() {
    const std::string name = "figure shadow";
    if (auto known = Ogre::MeshManager::getSingleton().getByName(name)) return known;
    constexpr int kSides = 6;
    const Joints joints = jointsOf(bindingPosture());
    BodyMesh body;
    for (const Rod& rod : kRods) {
        const int first = int(body.vertices.size());
        const Vec3 along = normalised(rod.to - rod.from);
        const Vec3 across = std::fabs(along.y) > 0.7f ? Vec3{1, 0, 0} : Vec3{1, 0, 0}, deep = cross(along, across);
        for (int i = 0; i < kSides; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * float(i) / kSides;
            const Vec3 out = across * std::cos(angle) + deep * (std::sin(angle) * rod.flat);
            for (const auto& [place, thick] : {std::pair{rod.from, rod.thickFrom}, std::pair{rod.to, rod.thickTo}}) {
                BodyMesh::Vertex v;
                v.at = joints.point(rod.bone, place + out * thick);
                v.normal = joints.turns[rod.bone] * out;
                v.bones[0] = rod.bone;
                v.weights[0] = 1;
                body.vertices.push_back(v);
            }
        }
        for (int i = 0; i < kSides; ++i) {
            const int a = first + 2 * i, b = first + 2 * ((i + 1) % kSides);
            body.faces.push_back({a, b, b + 1});
            body.faces.push_back({a, b + 1, a + 1});
            if (i > 0 && i + 1 < kSides) {   // ends: a limb seen along its length still throws a shadow
                body.faces.push_back({first, a, b});
                body.faces.push_back({first + 1, a + 1, b + 1});
            }
        }
    }
    return meshOf(name, body);
}
