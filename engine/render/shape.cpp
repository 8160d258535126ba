/*
 * Gathers corners and the triangles between them, then turns them into an OGRE mesh and hangs it
 * on a scene node. The ready-made forms all go through corner() and quad(), so triangle() alone
 * decides which way a face turns. Positions and normals stay in the game's space until Packed
 * converts them, for finish() as well as for rewrite(). A mesh that changes its form is made once
 * with finish() and then gets new corners through rewrite(), which leaves its faces and bounds as
 * they were.
 */
#include "engine/render/shape.hpp"

#include <OgreEntity.h>
#include <OgreHardwareBufferManager.h>
#include <OgreMeshManager.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreSubMesh.h>

#include <algorithm>
#include <cmath>

#include "engine/render/ogre.hpp"

// The index returned is what triangle() and quad() take; it holds until clear().
int Shape::corner(const Corner& corner) {
    corners_.push_back(corner);
    return int(corners_.size()) - 1;
}

// The three normals decide the winding, so callers may give the corners in either order. With p at
// 0, q at x = 1, r at y = 1 and normals along +z, the cross product is +z, the dot product
// positive, and the order becomes a, c, b. Normals that add up to nothing leave the order as
// given.
void Shape::triangle(int a, int b, int c) {
    const Corner &p = corners_[a], &q = corners_[b], &r = corners_[c];
    const bool outside = dot(cross(q.at - p.at, r.at - p.at), p.side + q.side + r.side) > 0;
    // Counter-clockwise is the front in OGRE's space; the mirror turns that round.
    for (const int i : outside ? std::initializer_list<int>{a, c, b} : std::initializer_list<int>{a, b, c})
        faces_.push_back(uint32_t(i));
}

// The corners must follow each other round the edge, since both triangles share the diagonal from
// a to c.
void Shape::quad(int a, int b, int c, int d) {
    triangle(a, b, c);
    triangle(a, c, d);
}

// The normal comes from the order of the corners: with b to the right of a (+x) and d above it
// (+y) it is -z, towards someone who looks along +z. In the default picture coordinates v is 1 at
// the bottom and 0 at the top.
void Shape::face(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Colour tint, Vec2 uvFrom, Vec2 uvTo) {
    const Vec3 side = normalised(cross(d - a, b - a));
    quad(corner({a, side, tint, uvFrom.x, uvFrom.y}), corner({b, side, tint, uvTo.x, uvFrom.y}),
         corner({c, side, tint, uvTo.x, uvTo.y}), corner({d, side, tint, uvFrom.x, uvTo.y}));
}

// Each side gets four corners of its own, 24 in all, because a shared corner could carry just one
// normal. `from` must be the lower end on every axis: with one axis swapped, h turns negative
// there and the faces look inwards.
void Shape::box(Vec3 from, Vec3 to, Colour tint) {
    const Vec3 m = (from + to) / 2, h = (to - from) / 2;
    for (int axis = 0; axis < 3; ++axis)
        for (const float sign : {-1.f, 1.f}) {
            const Vec3 out = axis == 0 ? Vec3{sign, 0, 0} : axis == 1 ? Vec3{0, sign, 0} : Vec3{0, 0, sign};
            const Vec3 up = axis == 1 ? Vec3{0, 0, 1} : Vec3{0, 1, 0}, across = cross(up, out);
            // Products by component: `out` picks the half size of its own axis, which moves o from
            // the middle onto that side.
            const Vec3 o = m + out * h, u = up * h, a = across * h;
            face(o + a - u, o - a - u, o - a + u, o + a + u, tint);
        }
}

void Shape::beam(Vec3 from, Vec3 to, float width, float height, Colour tint) {
    const Vec3 along = normalised(to - from);
    // The upright axis serves as helper for the sideways direction, but its cross product with a
    // nearly upright line comes close to zero; from 0.95 on, the x axis takes its place.
    const Vec3 a = normalised(cross(std::fabs(along.y) > 0.95f ? Vec3{1, 0, 0} : Vec3{0, 1, 0}, along)) * (width / 2);
    const Vec3 u = cross(along, normalised(a)) * (height / 2);
    const Vec3 corners[4] = {a + u, a - u, -a - u, u - a};
    for (int i = 0; i < 4; ++i) {
        // The sum of two neighbouring corners points straight out of the side between them: (a +
        // u) + (a - u) = 2a. The two ends of the beam stay open.
        const Vec3 p = corners[i], q = corners[(i + 1) % 4], side = normalised(p + q);
        quad(corner({from + p, side, tint}), corner({from + q, side, tint}), corner({to + q, side, tint, 1}),
             corner({to + p, side, tint, 1}));
    }
}

// Neighbouring sides share corners with radial normals, so the light runs smoothly round; the ends
// stay open.
void Shape::tube(Vec3 from, Vec3 to, float radius, int sides, Colour tint) {
    const Vec3 along = normalised(to - from);
    const Vec3 a = normalised(cross(std::fabs(along.y) > 0.95f ? Vec3{1, 0, 0} : Vec3{0, 1, 0}, along)),
               b = cross(along, a);
    int last[2] = {0, 0};
    // One step more than there are sides: the last pair lies on the first but has u = 1, else the
    // picture would run backwards over the last side. Eight sides make 18 corners.
    for (int i = 0; i <= sides; ++i) {
        const float angle = float(i) / float(sides) * 360 * kDegree;
        const Vec3 side = a * std::cos(angle) + b * std::sin(angle);
        const int now[2] = {corner({from + side * radius, side, tint, float(i) / float(sides), 0}),
                            corner({to + side * radius, side, tint, float(i) / float(sides), 1})};
        if (i) quad(last[0], now[0], now[1], last[1]);
        last[0] = now[0], last[1] = now[1];
    }
}

void Shape::ball(Vec3 middle, float radius, int rings, Colour tint) {
    // Corners may be there already, so the faces below count from `first`.
    const int around = rings * 2, first = corners();
    for (int r = 0; r <= rings; ++r)
        for (int i = 0; i <= around; ++i) {
            // From -90 degrees at the lower pole to +90 at the upper one.
            const float up = (float(r) / float(rings) - 0.5f) * 180 * kDegree,
                        turn = float(i) / float(around) * 360 * kDegree;
            const Vec3 side{std::cos(up) * std::sin(turn), std::sin(up), std::cos(up) * std::cos(turn)};
            corner({middle + side * radius, side, tint, float(i) / float(around), 1 - float(r) / float(rings)});
        }
    for (int r = 0; r < rings; ++r)
        for (int i = 0; i < around; ++i) {
            // A ring has around + 1 corners, so b lies straight above a. At the poles one triangle
            // of each quad has no area.
            const int a = first + r * (around + 1) + i, b = a + around + 1;
            quad(a, a + 1, b + 1, b);
        }
}

namespace {
uint32_t packed(Colour c) {
    // Clamped first, as a brighter part would spill into the neighbouring byte; 0.5 becomes 128.
    const auto byte = [](float part) { return uint32_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
    return byte(c.r) | byte(c.g) << 8 | byte(c.b) << 16 | byte(c.a) << 24;
}
// One vertex as the graphics card gets it: 12 + 12 + 4 + 16 = 44 bytes without gaps. Order and
// types must match the elements that finish() declares.
struct Packed {
    float at[3], side[3];
    uint32_t tint;
    float uv[4];
    explicit Packed(const Shape::Corner& c) : tint(packed(c.tint)), uv{c.u, c.v, c.s, c.t} {
        const auto p = toOgre(c.at), n = toOgre(c.side);
        std::copy_n(p.ptr(), 3, at);
        std::copy_n(n.ptr(), 3, side);
    }
};
}   // namespace

// The mesh must come from finish(), whose layout and buffer 0 this relies on. Its bounds stay too,
// so corners that move further out need `room` from the start.
void Shape::rewrite(const Ogre::Mesh& mesh) const {
    static std::vector<Packed> points;   // kept: a large one would come fresh from the system for each picture
    points.clear();
    for (const Corner& corner : corners_) points.emplace_back(corner);
    // Not told to discard the rest: after that the software driver would go on drawing the old corners.
    mesh.sharedVertexData->vertexBufferBinding->getBuffer(0)->writeData(
        0, points.size() * sizeof(Packed), points.data());
}

// Needs a shape with faces; show() turns an empty one away before it gets here. Entities that use
// a replaced mesh hold on to the old one.
Ogre::MeshPtr Shape::finish(const std::string& name, float room) const {
    auto& meshes = Ogre::MeshManager::getSingleton();
    if (auto old = meshes.getByName(name)) meshes.remove(old);
    auto mesh = meshes.createManual(name, Ogre::ResourceGroupManager::DEFAULT_RESOURCE_GROUP_NAME);
    mesh->setAutoBuildEdgeLists(false);   // for a kind of shadows that we have not
    Ogre::AxisAlignedBox bounds;
    const std::vector<Packed> points(corners_.begin(), corners_.end());
    for (const Corner& c : corners_) bounds.merge(toOgre(c.at));

    mesh->sharedVertexData = new Ogre::VertexData;
    auto& data = *mesh->sharedVertexData;
    data.vertexCount = points.size();
    // The offsets become 0, 12, 24 and 28, as in Packed.
    size_t offset = 0;
    for (const auto& [type, meaning] :
         {std::pair{Ogre::VET_FLOAT3, Ogre::VES_POSITION},
          {Ogre::VET_FLOAT3, Ogre::VES_NORMAL},
          {Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE},
          {Ogre::VET_FLOAT4, Ogre::VES_TEXTURE_COORDINATES}})
        offset += data.vertexDeclaration->addElement(0, offset, type, meaning).getSize();
    auto& buffers = Ogre::HardwareBufferManager::getSingleton();
    auto vertices =
        buffers.createVertexBuffer(sizeof(Packed), points.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    vertices->writeData(0, points.size() * sizeof(Packed), points.data(), true);
    data.vertexBufferBinding->setBinding(0, vertices);

    auto* part = mesh->createSubMesh();
    part->useSharedVertices = true;
    part->indexData->indexCount = faces_.size();
    part->indexData->indexBuffer = buffers.createIndexBuffer(
        Ogre::HardwareIndexBuffer::IT_32BIT, faces_.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    part->indexData->indexBuffer->writeData(0, faces_.size() * sizeof(uint32_t), faces_.data(), true);

    // OGRE culls by these bounds and knows nothing of what a shader moves, so without `room` a
    // shape could vanish while part of it is still in view.
    const Ogre::Vector3 more(room, room, room);
    mesh->_setBounds({bounds.getMinimum() - more, bounds.getMaximum() + more});
    mesh->load();
    return mesh;
}

// Callers must expect null: an empty shape makes neither mesh nor entity.
Ogre::Entity* show(Ogre::SceneNode& node, const Shape& shape, const std::string& name,
                   const Ogre::MaterialPtr& material, int queue, float room) {
    return shape.empty() ? nullptr : show(node, shape.finish(name, room), material, queue);
}

// The scene owns the entity. The SeenScene flag also lets the sun map's viewport see it.
Ogre::Entity* show(Ogre::SceneNode& node, const Ogre::MeshPtr& mesh, const Ogre::MaterialPtr& material, int queue) {
    auto* entity = drawing::scene().createEntity(mesh);
    entity->setMaterial(material);
    entity->setVisibilityFlags(drawing::SeenScene);
    entity->setRenderQueueGroup(Ogre::uint8(queue));
    node.attachObject(entity);
    return entity;
}
