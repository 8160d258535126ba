/*
 * Turns a BodyMesh into an OGRE mesh that a skeleton moves, and fits one entity's bones to one
 * man's shape. makeMesh first looks for the name among the meshes made before; otherwise it fills
 * the buffers, hangs the vertices on the bones and only then lets the generator derive the simpler
 * levels. These meshes share one skeleton, built at the first need from the same bone table that
 * shape reads, so bone numbers must agree between table, skeleton and weights.
 */
#include "scenery/figures/figure_mesh.hpp"

#include <MeshLodGenerator/OgreLodConfig.h>
#include <MeshLodGenerator/OgreMeshLodGenerator.h>
#include <OgreBone.h>
#include <OgreHardwareBufferManager.h>
#include <OgreMeshManager.h>
#include <OgrePixelCountLodStrategy.h>
#include <OgreSkeleton.h>
#include <OgreSkeletonInstance.h>
#include <OgreSkeletonManager.h>
#include <OgreSubMesh.h>

#include <algorithm>
#include <memory>

namespace {
constexpr const char* kSkeleton = "figure skeleton";
constexpr const char* kGroup = "General";

// The figure's space is right-handed like OGRE's: nothing is mirrored here, its node only turns round.
Ogre::Vector3 plain(Vec3 v) { return {v.x, v.y, v.z}; }
Ogre::Quaternion plain(Quat q) { return {q.w, q.x, q.y, q.z}; }

// Each bone's number is its index in bone::all, and a parent is looked up while its child is made,
// so parents must stand before their children in the table. A sleeve bone starts with the place
// and turn of its arm and hangs on the bone numbered one below that arm.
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
    for (const auto& sleeve : kSleeveBones) {
        auto* made = skeleton->createBone(sleeve.name, static_cast<unsigned short>(sleeve.number));
        made->setPosition(plain(bone::all[sleeve.arm].offset));
        made->setOrientation(plain(binding.turns[sleeve.arm]));
        skeleton->getBone(static_cast<unsigned short>(sleeve.arm - 1))->addChild(made);
    }
    // What the bones hold now becomes the rest pose that clips and skinning are measured from, so
    // all of them must be placed before.
    skeleton->setBindingPose();
    skeleton->load();
}

/// Place and side in a buffer of their own: the processor writes them anew for each posture.
struct Moving {
    float at[3], side[3];
};
// Twelve bytes, shade at 0 and uv at 4: the declaration in meshOf repeats these offsets by hand,
// so change both together.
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
    // The second number is the share of vertices that goes: of 1000 about 530 stay below 240000
    // pixels, then 250, then 120.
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
    mesh->setAutoBuildEdgeLists(false);   // for a kind of shadows that we have not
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
        // Rounds to the nearest step: 0.5 gives 128, packed as 0x00808080, the same in three
        // bytes; the fourth stays 0.
        const auto shade = uint32_t(std::clamp(v.shade, 0.0f, 1.0f) * 255 + 0.5f);
        fixed.push_back({shade | shade << 8 | shade << 16, {v.uv.x, v.uv.y}});
    }
    std::vector<uint16_t> corners;
    // Sixteen bits hold corner numbers up to 65535, which limits a body to 65536 vertices.
    for (const auto& face : body.faces)
        for (int corner : face) corners.push_back(uint16_t(corner));

    auto& buffers = Ogre::HardwareBufferManager::getSingleton();
    const auto bind = [&](unsigned short source, size_t size, const void* from) {
        // The last argument keeps a copy in main memory: the buffer is write-only, and the
        // generator of levels has to read it.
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
    // The levels' pixel counts come from this radius: change it and they switch at other
    // distances.
    mesh->_setBoundingSphereRadius(2.4f);
    mesh->load();
    return mesh;
}
}   // namespace

void figures::shape(Ogre::SkeletonInstance& skeleton, const Person::Shape& his) {
    std::array<Vec3, bone::count> sizes;
    const auto thick = [](float size) { return Vec3{size, 1, size}; };   // as long as before
    sizes.fill({1, 1, 1});
    sizes[bone::Hips] = sizes[bone::Spine] = thick(his.belly);
    sizes[bone::Spine1] = thick(his.chest);
    sizes[bone::Neck] = thick(his.neck);
    sizes[bone::Head] = his.head;
    for (const int arm : {bone::LeftArm, bone::RightArm}) sizes[arm] = sizes[arm + 1] = thick(his.arms);
    for (const int leg : {bone::LeftUpLeg, bone::RightUpLeg}) sizes[leg] = sizes[leg + 1] = thick(his.legs);
    // Gives bone `number` the size and place of the table's bone `as`, so a sleeve follows its
    // arm. OGRE multiplies a bone's place by its parent's size; dividing first cancels that: 0.21
    // under a parent of 1.05 is set as 0.2 and ends at 0.21 again.
    const auto put = [&](int number, int as) {
        const auto& [name, parent, place] = bone::all[as];
        Vec3 offset = place;
        if (as == bone::LeftArm) offset.x += his.shoulders_cm / 100;
        if (as == bone::RightArm) offset.x -= his.shoulders_cm / 100;
        auto* each = skeleton.getBone(static_cast<unsigned short>(number));
        // OGRE's reset to the binding pose passes over bones under manual control, so place and
        // size stay.
        each->setManuallyControlled(true);
        // Otherwise the thickness of a parent would be multiplied into its children once more.
        each->setInheritScale(false);
        each->setScale(plain(sizes[as]));
        // A place on a bone grows with it; joints stay where the clips have them.
        each->setPosition(plain(offset) / (as > 0 ? plain(sizes[parent]) : Ogre::Vector3::UNIT_SCALE));
    };
    for (int i = 0; i < bone::count; ++i) put(i, i);
    for (const auto& sleeve : kSleeveBones) put(sleeve.number, sleeve.arm);
}

Ogre::MeshPtr figures::makeMesh(const std::string& name, const BodyMesh& body) {
    // A known name returns the mesh made first and `body` is not looked at, so one name must stand
    // for one body.
    if (auto known = Ogre::MeshManager::getSingleton().getByName(name)) return known;
    auto mesh = meshOf(name, body);
    addLevels(mesh);
    return mesh;
}
