#include "engine/render/materials.hpp"

#include <OgreGpuProgramManager.h>
#include <OgreHighLevelGpuProgram.h>
#include <OgreHighLevelGpuProgramManager.h>
#include <OgreMaterialManager.h>
#include <OgrePass.h>
#include <OgreTechnique.h>
#include <OgreTextureUnitState.h>

#include "engine/base/log.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/sun_map.hpp"
#include "engine/render/textures.hpp"

namespace {

/// All of them vec4. Axes are OGRE's: z has the other sign than in the game.
constexpr const char* kSceneValues[] = {
    "toSun",        // direction towards the sun or the strongest floodlight; w: haze per metre
    "sunLight",     // its colour; w: how much of it the roof's shade leaves
    "skyLight",     // light from above; w: exposure
    "grassLight",   // light thrown back from below; w: saturation
    "rimLight",     // light from behind, which sets figures off against the grass; w: unused
    "hazeColour",   // what far things fade into
    "skyAbove",   "skyHorizon",
    "skySun",                     // colour of the glow round the sun; w: its strength
    "skyExtra",                   // clouds, stars
    "roof",                       // half size of the opening in x and z, radius of its corners, height (0: no roof)
    "maskPlace",                  // centre x, z of the ground mask, 1 / width, 1 / height
    "maskLight",                  // how dark the shadows of its three lights are; w: contact discs
    "clock",                      // s of game time; excitement of the crowd; share of the places taken; wind
    "teamFirst",  "teamSecond",   // colours of the crowd; w: size of the sheets that lie over its lowest tiers
    "grassLook",                  // tint of the grass in this stadium; w: how wet it is
    "grassRim",                   // ground between touchlines and boards; w: how much of it hides the grass
    "sunMapX",    "sunMapY",    "sunMapZ",   // from a place to the sun map's
    "standLight",                            // how much of the light reaches the stands; lights in people's hands
};

const char* const kShared = R"(#version 330
uniform vec4 toSun, sunLight, skyLight, grassLight, rimLight, hazeColour, skyAbove, skyHorizon, skySun, skyExtra;
uniform vec4 roof, maskPlace, maskLight, clock, teamFirst, teamSecond, grassLook, grassRim, sunMapX, sunMapY, sunMapZ, standLight;
uniform vec3 eye;
uniform vec4 own;
)";

const char* const kVertexHead = R"(
in vec4 vertex;
in vec3 normal;
in vec4 colour;
in vec4 uv0;
uniform mat4 worldViewProj, world;
uniform vec4 slide;
)";

const char* const kFragmentHead = R"(
uniform sampler2D map0, map1, map2, map3;
uniform vec4 paint;
out vec4 pixel;

vec3 colourOf(vec3 picture) { return picture * picture; }

// 1 where the roof has its rounded opening.
float openAt(vec2 place) {
    vec2 p = abs(place) - roof.xy + roof.z;
    float outside = length(max(p, 0.0)) + min(max(p.x, p.y), 0.0) - roof.z;
    return clamp(0.5 - outside * 0.55, 0.0, 1.0);
}

// What shines by itself is hardly seen to do so by day.
float ownLight(float strength) { return strength * mix(1.0, 3.0, rimLight.w); }

#ifdef CARD
uniform sampler2D sunMap;

// 0 in the shadow of things. By night there are too many lamps for one map.
float unhidden(vec3 place) {
    vec4 p = vec4(place, 1.0);
    vec2 at = vec2(dot(sunMapX, p), dot(sunMapY, p));
    if (rimLight.w > 0.5 || max(abs(at.x - 0.5), abs(at.y - 0.5)) > 0.495) return 1.0;
    float far = dot(sunMapZ, p) - 0.0006, sum = 0.0;
    for (int i = 0; i < 9; ++i) {
        vec2 step = vec2(float(i % 3) - 1.0, float(i / 3) - 1.0) * (1.3 / 4096.0);
        sum += textureLod(sunMap, at + step, 0.0).r < far ? 0.0 : 1.0;
    }
    return sum / 9.0;
}
#else
float unhidden(vec3 place) { return 1.0; }
#endif

#ifdef ON_GRASS
uniform sampler2D ground;
float groundLight(vec2 place) { return textureLod(ground, place * vec2(0.5 / 62.0, 0.5 / 80.0) + 0.5, 0.0).a; }

// Follows the ray of the sun down to the grass.
float sunAt(vec3 place) { return groundLight(place.xz - toSun.xz * (place.y / toSun.y)) * unhidden(place); }

float lampsAt(vec2 place) { return mix(1.0, groundLight(place) * 1.25, rimLight.w); }
#else
// Follows the ray to the sun up to the roof's height.
float sunAt(vec3 place) {
    return max(openAt(place.xz + toSun.xz * ((roof.w - place.y) / toSun.y)), step(roof.w, place.y)) * unhidden(place);
}

// Their cones meet over the middle of the pitch; its corners get what is left.
float lampsAt(vec2 place) {
    float far = dot(place * place, vec2(0.00105, 0.00052));
    return mix(1.0, 0.28 + 0.82 / (1.0 + 0.6 * far * far), rimLight.w);
}
#endif

// Floodlights leave the world outside the stadium in the dark.
float outside() { return 1.0 - 0.82 * rimLight.w; }

vec3 lightOn(vec3 place, vec3 normal) {
    float sun = mix(sunLight.w, 1.0, sunAt(place));
    float facing = dot(normal, toSun.xyz);
    vec3 light = sunLight.rgb * (sun * max(facing * 0.85 + 0.15, 0.0));
    light += mix(grassLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5);
    vec3 from = normalize(eye - place);
    float rim = 1.0 - max(dot(normal, from), 0.0);
    return (light + rimLight.rgb * (rim * rim * rim * max(0.4 - facing, 0.0))) * lampsAt(place.xz);
}

// The last step from light to the colours of a screen.
vec3 graded(vec3 light) {
    float grey = dot(light, vec3(0.2126, 0.7152, 0.0722));
    light = max(mix(vec3(grey), light, grassLight.w), 0.0);
    light *= mix(vec3(0.92, 0.99, 1.13), vec3(1.05, 1.0, 0.93), min(grey * 2.2, 1.0));   // cool shade, warm light
    return sqrt(light * (2.51 * light + 0.03) / (light * (2.43 * light + 0.59) + 0.14));
}

vec4 shown(vec3 light, vec3 place, float alpha) {
    float away = distance(eye, place);
    light = mix(hazeColour.rgb, light, exp2(-away * toSun.w)) * skyLight.w;
#ifdef CARD   // there the film holds the light itself, and how far away solid things are: finish.cpp makes the picture
#ifdef SOLID
    alpha = away;
#endif
    return vec4(min(light, 40.0), alpha);
#else
    return vec4(graded(light), alpha);
#endif
}
// The other way round: light that looks like that colour.
vec3 lightOf(vec3 colour) { return colour * colour * (0.62 + 1.1 * colour * colour * colour); }
)";

constexpr unsigned short kSunMapUnit = 4;   // after map0 to map3

std::vector<Ogre::MaterialPtr> allMade;

Ogre::GpuSharedParametersPtr& sceneValues() {
    static Ogre::GpuSharedParametersPtr values;
    if (!values) {
        values = Ogre::GpuProgramManager::getSingleton().createSharedParameters("Scene");
        for (const char* name : kSceneValues) values->addConstantDefinition(name, Ogre::GCT_FLOAT4);
        static const bool once = (Renderer::beforeClose([] { values.reset(), allMade.clear(); }), true);
        (void)once;
    }
    return values;
}

void addProgram(Ogre::Pass& pass, const std::string& name, Ogre::GpuProgramType type, const std::string& source) {
    auto& all = Ogre::HighLevelGpuProgramManager::getSingleton();
    if (!all.getByName(name)) {
        auto program = all.createProgram(name, Ogre::ResourceGroupManager::DEFAULT_RESOURCE_GROUP_NAME, "glsl", type);
        program->setSource(source);
        program->load();
        check(!program->hasCompileError(), "the shader of ", pass.getParent()->getParent()->getName(),
              " does not compile");
    }
    const bool vertex = type == Ogre::GPT_VERTEX_PROGRAM;
    if (vertex) pass.setVertexProgram(name);
    else pass.setFragmentProgram(name);
    const auto values = vertex ? pass.getVertexProgramParameters() : pass.getFragmentProgramParameters();
    values->setIgnoreMissingParams(true);
    sceneValues();
    values->addSharedParameters("Scene");
    using Source = Ogre::GpuProgramParameters;
    values->setNamedAutoConstant("eye", Source::ACT_CAMERA_POSITION);
    values->setNamedAutoConstant("own", Source::ACT_CUSTOM, 0);
    if (vertex) {
        values->setNamedAutoConstant("worldViewProj", Source::ACT_WORLDVIEWPROJ_MATRIX);
        values->setNamedAutoConstant("world", Source::ACT_WORLD_MATRIX);
        values->setNamedAutoConstant("worldView", Source::ACT_WORLDVIEW_MATRIX);   // for what turns to the camera
        values->setNamedAutoConstant("projection", Source::ACT_PROJECTION_MATRIX);
        values->setNamedConstant("slide", Ogre::Vector4(0, 0, 1, 1));
    } else {
        values->setNamedConstant("paint", Ogre::Vector4(1, 1, 1, 0));
        for (int i = 0; i < 4; ++i) values->setNamedConstant(text("map", i), i);
        values->setNamedConstant("sunMap", kSunMapUnit);
    }
}

/// A software driver fetches each uniform anew for every few pixels, which is a third of a short shader's time. What
/// the corners hand on unblended comes almost free; the driver drops whatever of it is not read.
struct HandedOn {
    std::string afterVertex, beforeFragment;

    HandedOn() {
        std::string copies;
        const auto add = [&](const char* type, const char* name) {
            afterVertex += text("flat out ", type, " given_", name, ";\n");
            beforeFragment += text("flat in ", type, " given_", name, ";\n#define ", name, " given_", name, "\n");
            copies += text("given_", name, " = ", name, ";\n");
        };
        for (const char* name : kSceneValues) add("vec4", name);
        add("vec3", "eye");
        afterVertex += text("#undef main\nvoid main() {\nownMain();\n", copies, "}\n");
    }
};

/// Many shaders of marks and effects write colours of the screen. What is faint there is fainter still as light.
constexpr const char* kIntoLight = R"(
#undef main
void main() {
    ownMain();
    pixel.rgb = lightOf(pixel.rgb);
#ifdef ADDED
    pixel.a *= pixel.a;
#endif
}
)";

void addPrograms(Ogre::Pass& pass, const materials::Look& look) {
    std::string vertex = text(kVertexHead, look.vertex.empty() ? materials::kPlainVertex : look.vertex);
    std::string fragment = text(look.onGrass ? "#define ON_GRASS\n" : "", kFragmentHead, look.fragment);
    if (look.large && Renderer::software()) {
        static const HandedOn handedOn;
        vertex = text("#define main ownMain\n", vertex, handedOn.afterVertex);
        fragment = handedOn.beforeFragment + fragment;
    }
    if (!Renderer::software() && !look.screen) {
        if (look.fragment.find("shown(") == look.fragment.npos)
            fragment = text("#define main ownMain\n", fragment, kIntoLight);
        fragment = text("#define CARD\n", look.blend == materials::Blend::Solid ? "#define SOLID\n" : "",
                        look.blend == materials::Blend::Added ? "#define ADDED\n" : "", fragment);
    }
    // Many looks share them. A software driver takes 1.5 MB for each pair.
    const std::hash<std::string> hash;
    addProgram(pass, text("vertices ", hash(vertex)), Ogre::GPT_VERTEX_PROGRAM, kShared + vertex);
    const char* kind = look.casts && !Renderer::software() ? sunMap::kCaster : "fragment";
    addProgram(pass, text(kind, " ", hash(fragment)), Ogre::GPT_FRAGMENT_PROGRAM, kShared + fragment);
    if (look.onGrass) pass.getFragmentProgramParameters()->setNamedConstant("ground", int(look.textures.size()));
}

void setBlend(Ogre::Pass& pass, const materials::Look& look) {
    using materials::Blend;
    if (look.blend == Blend::Cut) pass.setAlphaRejectSettings(Ogre::CMPF_GREATER, 127);
    if (look.blend == Blend::Mixed)   // alpha adds up, so that captures on a clear ground come out right
        pass.setSeparateSceneBlending(
            Ogre::SBF_SOURCE_ALPHA, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA, Ogre::SBF_ONE, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
    if (look.blend == Blend::Added) pass.setSceneBlending(Ogre::SBF_SOURCE_ALPHA, Ogre::SBF_ONE);
    // The film's alpha holds the distance of solid things.
    if (look.blend != Blend::Solid && !Renderer::software()) pass.setColourWriteEnabled(true, true, true, false);
    pass.setDepthWriteEnabled(look.hidesWhatIsBehind && look.blend != Blend::Mixed && look.blend != Blend::Added);
    if (look.twoSided) pass.setCullingMode(Ogre::CULL_NONE);
    if (look.nearer > 0) pass.setDepthBias(look.nearer, look.nearer);
}

}   // namespace

const char* const materials::kPlainVertex = R"(
out vec3 at, side;
out vec4 tint;
out vec2 uv;
void main() {
    gl_Position = worldViewProj * vertex;
    at = (world * vertex).xyz;
    side = mat3(world) * normal;
    tint = colour;
    uv = uv0.xy * slide.zw + slide.xy + own.xy;
}
)";

const char* const materials::kPlainFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    vec4 picture = texture(map0, uv);
    vec3 colour = colourOf(picture.rgb * tint.rgb * paint.rgb) * 0.66;   // paint swallows more light than grass
    vec3 facing = normalize(side);
    if (dot(facing, eye - at) < 0.0) facing = -facing;   // gl_FrontFacing lies in captures
    pixel = shown(colour * (lightOn(at, facing) * (1.0 - paint.w) + paint.w * 1.3 + ownLight(tint.a)), at, picture.a);
}
)";

const char* const materials::kGlowingFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    vec4 picture = texture(map0, uv);
    pixel = vec4(picture.rgb * paint.rgb, picture.a * paint.w);
}
)";

Ogre::MaterialPtr materials::make(const Look& look) {
    auto& all = Ogre::MaterialManager::getSingleton();
    if (auto known = all.getByName(look.name)) return known;
    auto material = all.create(look.name, Ogre::ResourceGroupManager::DEFAULT_RESOURCE_GROUP_NAME);
    auto& pass = *material->getTechnique(0)->getPass(0);
    setBlend(pass, look);
    for (const auto& texture : look.textures) {
        textures::get(texture);
        auto* unit = pass.createTextureUnitState(texture);
        if (look.clamped) unit->setTextureAddressingMode(Ogre::TAM_CLAMP);
    }
    if (look.onGrass) {
        textures::get(kGround);
        pass.createTextureUnitState(kGround)->setTextureAddressingMode(Ogre::TAM_CLAMP);
    }
    if (!Renderer::software() && !look.screen) {
        textures::get("white");
        while (pass.getNumTextureUnitStates() < kSunMapUnit) pass.createTextureUnitState("white");
        pass.createTextureUnitState(sunMap::kTexture)->setTextureFiltering(Ogre::TFO_NONE);
    }
    addPrograms(pass, look);
    material->load();
    allMade.push_back(material);
    return material;
}

const std::vector<Ogre::MaterialPtr>& materials::made() { return allMade; }

Ogre::MaterialPtr materials::variant(const Look& look, const std::string& name) {
    if (auto known = Ogre::MaterialManager::getSingleton().getByName(name)) return known;
    return make(look)->clone(name);
}

void materials::picture(const Ogre::MaterialPtr& material, const std::string& texture) {
    material->getTechnique(0)->getPass(0)->getTextureUnitState(0)->setTexture(textures::get(texture));
}

void materials::set(const Ogre::MaterialPtr& material, const char* value, float x, float y, float z, float w) {
    for (auto* technique : material->getTechniques())
        for (auto* pass : technique->getPasses())
            for (const auto& values : {pass->getVertexProgramParameters(), pass->getFragmentProgramParameters()})
                if (values->_findNamedConstantDefinition(value))
                    values->setNamedConstant(value, Ogre::Vector4(x, y, z, w));
}

void materials::scene(const char* name, float x, float y, float z, float w) {
    sceneValues()->setNamedConstant(name, Ogre::Vector4(x, y, z, w));
}
