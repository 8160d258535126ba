/*
 * Collects the interface's quads and draws them in the order in which they came. quad() appends
 * corners and extends or opens a run; drawTo() uploads all corners at once and draws run by run
 * with the pass of its reading. clear() keeps the finished picture as the last one, so that
 * repeatsTheLast() can compare the next with it. The shapes come from the fragment program, which
 * measures each pixel's distance to the edge of a rounded box.
 */
#include "engine/ui/batch.hpp"

#include <Ogre.h>

#include "engine/render/ogre.hpp"

namespace {

// The inputs have Ogre's names for the elements declared in the constructor of Batch: uv0 is the
// texture place, uv1 the place in the box, uv2 its half size, uv3 the four numbers from radius on.
// The last two are flat, as all corners of a quad share them.
constexpr const char* kVertexProgram = R"(#version 330
in vec2 vertex; in vec2 uv0; in vec2 uv1; in vec2 uv2; in vec4 uv3; in vec4 colour;
out vec2 place; out vec2 inBox; out vec4 tint;
flat out vec2 halfSize; flat out vec4 shape;
uniform vec4 toScreen;   // scale, shift
void main() {
    gl_Position = vec4(vertex * toScreen.xy + toScreen.zw, 0.0, 1.0);
    place = uv0; inBox = uv1; halfSize = uv2; shape = uv3; tint = colour;
})";

/// Everything is a texture cut by a rounded box: plain boxes read a white dot, glyphs have a box without end.
constexpr const char* kBlendedProgram = R"(#version 330
in vec2 place; in vec2 inBox; in vec4 tint;
flat in vec2 halfSize; flat in vec4 shape;   // radius, softness, ring, rounded corners
uniform sampler2D picture;
out vec4 colour;
void main() {
    int corner = inBox.y < 0.0 ? (inBox.x < 0.0 ? 1 : 2) : (inBox.x < 0.0 ? 8 : 4);
    float radius = (int(shape.w) & corner) != 0 ? shape.x : 0.0;
    vec2 beyond = abs(inBox) - halfSize + radius;
    float edge = length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
    float cover = clamp(0.5 - edge / shape.y, 0.0, 1.0);
    if (shape.y > 2.0) cover = cover * cover * (3.0 - 2.0 * cover);   // shadows fade like light, not like a ramp
    if (shape.z > 0.0) cover = min(cover, clamp(0.5 + (edge + shape.z) / shape.y, 0.0, 1.0));
    colour = texture(picture, place) * tint * cover;
})";

// Leaves out the box and its distance altogether, which saves work in every pixel.
constexpr const char* kOpaqueProgram = R"(#version 330
in vec2 place; in vec4 tint;
uniform sampler2D picture;
out vec4 colour;
void main() { colour = vec4(texture(picture, place).rgb * tint.rgb, 1.0); })";

Ogre::String program(const char* name, Ogre::GpuProgramType type, const char* source) {
    auto& programs = Ogre::HighLevelGpuProgramManager::getSingleton();
    // Made once and then found by name: the sharp and smooth materials share both programs.
    if (!programs.getByName(name, Ogre::RGN_DEFAULT))
        programs.createProgram(name, Ogre::RGN_DEFAULT, "glsl", type)->setSource(source);
    return name;
}

// The order must be that of the enum, whose value is the index here and in passes_.
constexpr const char* kMaterials[] = {"interface/sharp", "interface/smooth", "interface/opaque"};   // by Reading

Ogre::Pass* makePass(Reading reading) {
    const bool opaque = reading == Reading::Opaque;
    const auto filter = reading == Reading::Smooth ? Ogre::FO_LINEAR : Ogre::FO_POINT;
    auto material = Ogre::MaterialManager::getSingleton().create(kMaterials[int(reading)], Ogre::RGN_DEFAULT);
    auto* pass = material->getTechnique(0)->getPass(0);
    pass->setLightingEnabled(false);
    // What is drawn later lies on top, whatever the depth buffer holds.
    pass->setDepthCheckEnabled(false);
    pass->setDepthWriteEnabled(false);
    pass->setCullingMode(Ogre::CULL_NONE);
    // Colours are already multiplied by alpha, and the program multiplies all four channels by the
    // cover. White at half cover arrives as 0.5 throughout and is added to half of what lies
    // beneath.
    if (!opaque) pass->setSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
    auto* unit = pass->createTextureUnitState();
    unit->setTextureAddressingMode(Ogre::TextureUnitState::TAM_CLAMP);
    unit->setTextureFiltering(filter, filter, Ogre::FO_NONE);
    pass->setVertexProgram(program("interface/corners", Ogre::GPT_VERTEX_PROGRAM, kVertexProgram));
    // In the blended program the cover is 0.5 right on the edge. With softness 1 it falls from 1
    // to 0 between half a pixel inside and half a pixel outside; a ring of 3 keeps only a band 3
    // pixels wide within the edge.
    pass->setFragmentProgram(opaque ? program("interface/opaque", Ogre::GPT_FRAGMENT_PROGRAM, kOpaqueProgram)
                                    : program("interface/blended", Ogre::GPT_FRAGMENT_PROGRAM, kBlendedProgram));
    material->load();
    // Which technique is best is known only once the material is loaded.
    return material->getBestTechnique()->getPass(0);
}

}   // namespace

// Describes Corner to the card. A change to that struct must be followed here and in the vertex
// program.
Batch::Batch() : vertices_(new Ogre::VertexData), indices_(new Ogre::IndexData) {
    auto& d = *vertices_->vertexDeclaration;
    const auto add = [&](size_t offset, Ogre::VertexElementType type, Ogre::VertexElementSemantic use,
                         unsigned short n = 0) { d.addElement(0, offset, type, use, n); };
    add(offsetof(Corner, at), Ogre::VET_FLOAT2, Ogre::VES_POSITION);
    add(offsetof(Corner, texture), Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 0);
    add(offsetof(Corner, inBox), Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 1);
    add(offsetof(Corner, half), Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 2);
    // Reads radius, softness, ring and corners as one, so these four must stay next to each other
    // in this order.
    add(offsetof(Corner, radius), Ogre::VET_FLOAT4, Ogre::VES_TEXTURE_COORDINATES, 3);
    // Taken byte by byte from memory, where 0xAABBGGRR lies as red, green, blue, alpha on a
    // little-endian machine.
    add(offsetof(Corner, colour), Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    for (const Reading reading : {Reading::Sharp, Reading::Smooth, Reading::Opaque})
        passes_[int(reading)] = makePass(reading);
}

Batch::~Batch() {
    // The names are global in Ogre, and another Batch could not create its materials while these
    // exist.
    for (const char* name : kMaterials) Ogre::MaterialManager::getSingleton().remove(name, Ogre::RGN_DEFAULT);
}

bool Batch::repeatsTheLast() const { return corners_ == lastCorners_ && runs_ == lastRuns_; }

void Batch::clear() {
    // Swapped, not copied, so both lists keep their memory from picture to picture.
    corners_.swap(lastCorners_);
    runs_.swap(lastRuns_);
    corners_.clear();
    runs_.clear();
}

void Batch::quad(const Ogre::TexturePtr& texture, Reading reading, const Corner (&corners)[4]) {
    // Only the last run can grow. Textures A, B, A make three runs, as joining the two of A would
    // change what covers what. The run is opened before the corners are added, while quads() is
    // still the index of its first.
    if (runs_.empty() || runs_.back().reading != reading || runs_.back().texture != texture)
        runs_.push_back({texture, reading, quads(), 0});
    corners_.insert(corners_.end(), corners, corners + 4);
    ++runs_.back().count;
}

void Batch::makeRoom() {
    if (quads() <= room_) return;
    // Twice the need, so that a growing interface does not make new buffers at each picture: 600
    // quads make room for 1200, 100 for 1024.
    room_ = std::max<size_t>(2 * quads(), 1024);
    auto& buffers = Ogre::HardwareBufferManager::getSingleton();
    vertices_->vertexBufferBinding->setBinding(
        0, buffers.createVertexBuffer(sizeof(Corner), room_ * 4, Ogre::HBU_CPU_TO_GPU));
    std::vector<uint32_t> order;
    // Two triangles for each quad, 0 1 2 and 0 2 3, then 4 5 6 and 4 6 7. This never depends on
    // the corners, so it is written only when the buffers grow.
    for (uint32_t at = 0; at < room_ * 4; at += 4) order.insert(order.end(), {at, at + 1, at + 2, at, at + 2, at + 3});
    indices_->indexBuffer =
        buffers.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_32BIT, order.size(), Ogre::HBU_GPU_ONLY);
    indices_->indexBuffer->writeData(0, order.size() * sizeof order[0], order.data());
}

void Batch::drawTo(Ogre::Viewport& target) {
    if (corners_.empty()) return;
    makeRoom();
    // The true discards the old contents, so that the driver need not wait until the card has
    // finished with them.
    vertices_->vertexBufferBinding->getBuffer(0)->writeData(0, corners_.size() * sizeof(Corner), corners_.data(), true);
    vertices_->vertexCount = corners_.size();

    // Pixels from the top left become OpenGL's -1 to 1 from the bottom; textures are filled the other way round.
    const float flip = target.getTarget()->requiresTextureFlipping() ? -1 : 1;
    // In a window of 800 by 600, pixel 0, 0 goes to -1, 1 and pixel 800, 600 to 1, -1. With the
    // flip the top goes to -1 instead.
    const Ogre::Vector4 toScreen(
        2.0f / float(target.getActualWidth()), -2.0f / float(target.getActualHeight()) * flip, -1, flip);
    for (auto* pass : passes_) pass->getVertexProgramParameters()->setNamedConstant("toScreen", toScreen);

    Ogre::RenderOperation operation;
    operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    operation.vertexData = vertices_.get();
    operation.indexData = indices_.get();
    operation.useIndexes = true;
    for (const Run& run : runs_) {
        auto* pass = passes_[int(run.reading)];
        pass->getTextureUnitState(0)->setTexture(run.texture);
        // Six indices for each quad: a run of 3 quads from the tenth on starts at index 60 and
        // takes 18.
        indices_->indexStart = run.first * 6;
        indices_->indexCount = run.count * 6;
        drawing::scene().manualRender(
            &operation, pass, &target, Ogre::Affine3::IDENTITY, Ogre::Affine3::IDENTITY, Ogre::Matrix4::IDENTITY);
    }
}
