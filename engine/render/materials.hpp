#pragma once
#include <OgreMaterial.h>

#include <string>
#include <string_view>
#include <vector>

/// The shaders of the 3D picture. All share one light: it stands in the shared parameters "Scene", which mood and
/// camera write once a picture, and in the functions below. A figure, a post and a spectator are lit by the same lines.
///
/// A look's shaders are plain GLSL; this stands before them.
///   both:      the "Scene" values of materials.cpp (toSun, sunLight, skyLight, ..., clock), all in OGRE's axes
///   vertex:    in vertex, normal, colour, uv0 (vec4); worldViewProj, world, eye; slide: offset and scale of pictures
///   fragment:  sampler2D map0 to map3, eye, paint (tint of the whole; w: share of own light),
///              own (four numbers of the object: Ogre::Renderable::setCustomParameter 0),
///              vec3 colourOf(vec3 picture)             picture colours into light
///              float sunAt(vec3 place)                 1 in the sun, 0 in the shade of the roof
///              vec3 lightOn(vec3 place, vec3 normal)   all light that falls there
///              float outside()                         how much light is left outside the stadium
///              vec4 shown(vec3 light, vec3 place, float alpha)   haze, exposure, curve: the last line of every shader
namespace materials {

enum class Blend { Solid, Cut, Mixed, Added };   ///< Cut: solid where alpha is above a half

struct Look {
    std::string name;
    std::string vertex;   ///< empty: passes place, side, tint and uv on (kPlainVertex)
    std::string fragment;
    std::vector<std::string> textures{};   ///< of map0, map1, ...
    Blend blend = Blend::Solid;
    bool twoSided = false;
    bool hidesWhatIsBehind = true;   ///< writes depth
    float nearer = 0;                ///< lifts it off the surface it lies on, against flicker
    bool clamped = false;            ///< pictures end at their edge; else they repeat
    bool casts = false;              ///< throws a shadow on everything (sun_map.hpp)
    bool screen = false;             ///< writes what it likes: it is no part of the scene
    bool onGrass = false;            ///< lit as the grass where it stands: kGround tells
    bool large = false;              ///< few faces over many pixels: its corners hand the "Scene" values on
};

/// The ground of the pitch and round it. Its alpha is the share of the sun, by night of the lamps, that falls there.
inline constexpr const char* kGround = "turf";

/// Passes `at`, `side` (the normal), `tint` (vertex colour) and `uv` to the fragment shader.
extern const char* const kPlainVertex;
/// Picture map0 times vertex colour times paint, lit. Alpha of the vertex colour is the share of own light.
extern const char* const kPlainFragment;
/// Picture map0 times paint, as bright by night as by day.
extern const char* const kGlowingFragment;

/// The material of that name, made at the first call.
Ogre::MaterialPtr make(const Look& look);
/// All that make() has made.
const std::vector<Ogre::MaterialPtr>& made();
/// Another material with the same shaders and values of its own (nothing is compiled again).
Ogre::MaterialPtr variant(const Look& look, const std::string& name);
/// Changes its map0.
void picture(const Ogre::MaterialPtr& material, const std::string& texture);
/// Sets one of a shader's own values, where it has it.
void set(const Ogre::MaterialPtr& material, const char* value, float x, float y = 0, float z = 0, float w = 0);

/// Writes one of the "Scene" values for all shaders.
void scene(const char* name, float x, float y, float z, float w = 0);

}   // namespace materials
