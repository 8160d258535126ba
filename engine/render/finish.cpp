/*
 * Renders the game's scene into an off-screen film, then draws that film to the window through
 * full-screen sheets that add glow, air light, sharpening and, on a graphics card, shaded corners
 * and focus blur. `open` builds the film first and then the glow targets and sheets, which refer
 * to the textures by name. `expose` runs once per picture: it resizes the film if needed, sends
 * the camera's values to the shaders, and renders film and glows. The window's own viewport then
 * draws one sheet, picked by visibility mask. Strength, size and focus live outside the shared
 * `the`, so they may be set before there is a window and outlast `close`.
 */
#include "engine/render/finish.hpp"

#include <OgreCamera.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreMaterial.h>
#include <OgrePass.h>
#include <OgreRectangle2D.h>
#include <OgreRenderTexture.h>
#include <OgreRenderWindow.h>
#include <OgreRoot.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreTechnique.h>
#include <OgreTextureManager.h>
#include <OgreTextureUnitState.h>
#include <OgreViewport.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/log.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/sun_map.hpp"

namespace {

// The corners are already in clip space, so the camera that draws a sheet has no influence on it.
// The y axis is flipped: the top, y = 1, gives v = 0, and the bottom, y = -1, gives v = 1.
const char* const kSheetVertex = R"(
out vec2 uv;
void main() {
    gl_Position = vec4(vertex.xy, 0.0, 1.0);
    uv = vertex.xy * vec2(0.5, -0.5) + 0.5;
}
)";

// What lies above `paint.w` is bright; seven samples along `paint.xy` blur it.
const char* const kGlow = R"(
in vec2 uv;
void main() {
    vec3 sum = vec3(0.0);
    for (int i = -3; i <= 3; ++i) {
        vec3 here = texture(map0, uv + paint.xy * float(i)).rgb;
        sum += clamp(here - paint.w, 0.0, 1.0) * exp(-0.2 * float(i * i));   // a single pixel makes no beam
    }
    pixel = vec4(sum * paint.z, 1.0);
}
)";

// The last touch of every picture: the air shines where the sun or the lamps are, and the rims are darker.
const char* const kDevelop = R"(
in vec2 uv;
uniform vec4 air, airFrom;   // its colour; from where it shines, the picture's width and how fast it ends
vec3 developed(vec3 m) {
    vec2 away = (uv - airFrom.xy) * vec2(airFrom.z, 1.0), rim = uv - vec2(0.5, 0.49);
    m += air.rgb * exp(-dot(away, away) * airFrom.w) * (1.0 - m);
    return m * (1.06 - 0.44 * dot(rim, rim));
}
)";

// Steps in an edge are blended along it; across it nothing is lost, so that shirts and lines stay sharp. Where there is
// no edge, what is fine becomes crisper: blades of grass, faces, people.
const char* const kFinish = R"(
void main() {
    ivec2 last = textureSize(map0, 0) - 1;
    ivec2 here = ivec2(int(gl_FragCoord.x), last.y - int(gl_FragCoord.y));
    vec3 m = texelFetch(map0, here, 0).rgb;
    vec3 n = texelFetch(map0, ivec2(here.x, max(here.y - 1, 0)), 0).rgb;
    vec3 s = texelFetch(map0, ivec2(here.x, min(here.y + 1, last.y)), 0).rgb;
    vec3 w = texelFetch(map0, ivec2(max(here.x - 1, 0), here.y), 0).rgb;
    vec3 e = texelFetch(map0, ivec2(min(here.x + 1, last.x), here.y), 0).rgb;
    const vec3 kSeen = vec3(0.35, 0.5, 0.15);
    float down = abs(dot(n - s, kSeen)), across = abs(dot(w - e, kSeen)), both = down + across;
    vec3 along = ((w + e) * down + (n + s) * across) / (2.0 * both + 0.0001);
    vec3 crisp = m + (m - (n + s + w + e) * 0.25) * 0.45;
    m = mix(crisp, along, clamp(both * 3.0 - 0.15, 0.0, 0.62));
    m = developed(m);
    pixel = vec4(m + texture(map1, uv).rgb * paint.z * max(1.0 - m, 0.0), 1.0);   // white cloth keeps its folds
}
)";

// A graphics card's film holds light, and in its alpha how far away things are. Where a place lies deeper than what is
// on both sides of it, less light comes: in corners, between people, below feet.
const char* const kFinishOfCard = R"(
uniform vec4 lens;    // x: pixels that a metre takes at a distance of one
uniform vec4 focus;   // its distance; how many pixels the farthest places are wide beyond it
float awayAt(vec2 pixels, ivec2 last) {
    float away = texelFetch(map0, clamp(ivec2(pixels), ivec2(0), last), 0).a;
    return away > 0.0 ? away : 999.0;
}
// Beyond the focus each place is a disc of light. What is sharp throws none.
vec3 outOfFocus(vec3 light, float away, vec2 here, ivec2 last) {
    float from = focus.x * 1.15, radius = focus.y * clamp(1.0 - from / (away > 0.0 ? away : 999.0), 0.0, 1.0);
    if (radius < 0.5) return light;
    vec3 sum = light;
    float all = 1.0;
    for (int i = 0; i < 44; ++i) {   // alike in all pixels: drawn by lot, they would be grain
        float turn = float(i) * 2.4;
        vec2 at = here + vec2(cos(turn), sin(turn)) * (radius * sqrt((float(i) + 0.5) / 44.0));
        float weight = smoothstep(from, from * 1.2, awayAt(at, last));
        sum += min(texture(map0, at / vec2(last + 1)).rgb, 6.0) * weight, all += weight;
    }
    return mix(light, sum / all, clamp(radius - 0.5, 0.0, 1.0));
}
vec3 seenAt(ivec2 pixels, ivec2 last) { return graded(texelFetch(map0, clamp(pixels, ivec2(0), last), 0).rgb); }
void main() {
    ivec2 last = textureSize(map0, 0) - 1;
    vec2 here = vec2(gl_FragCoord.x, float(last.y) + 1.0 - gl_FragCoord.y);
    vec4 film = texelFetch(map0, ivec2(here), 0);
    // The four pixels of a block look different ways and share what they found: so there is no grain.
    vec2 inBlock = mod(floor(gl_FragCoord.xy), 2.0);
    float part = inBlock.x * 0.5 + inBlock.y * 0.25, hidden = 0.0;
    if (film.a > 0.0 && film.a < 160.0) {
        for (int i = 0; i < 10; ++i) {
            float turn = (float(i) + part) * 2.4;
            vec2 off = vec2(cos(turn), sin(turn)) * (lens.x / film.a * (0.10 + 0.055 * (float(i) + part)) + 1.0);
            float a = film.a - awayAt(here + off, last), b = film.a - awayAt(here - off, last);
            float deeper = min(a, 0.7) + min(b, 0.7);
            hidden += smoothstep(0.04, 0.40, deeper) * (1.0 - smoothstep(1.2, 2.4, max(a, b)));
        }
    }
    hidden -= dFdx(hidden) * (inBlock.x - 0.5);
    hidden -= dFdy(hidden) * (inBlock.y - 0.5);

    // Light is many times brighter than what the edge of a thing was blended with, so its edge needs smoothing again.
    ivec2 at = ivec2(here);
    vec3 n = seenAt(at - ivec2(0, 1), last), s = seenAt(at + ivec2(0, 1), last);
    vec3 w = seenAt(at - ivec2(1, 0), last), e = seenAt(at + ivec2(1, 0), last);
    const vec3 kSeen = vec3(0.35, 0.5, 0.15);
    float down = abs(dot(n - s, kSeen)), across = abs(dot(w - e, kSeen)), both = down + across;
    vec3 along = ((w + e) * down + (n + s) * across) / (2.0 * both + 0.0001);
    vec3 light = film.rgb * (1.0 - 0.075 * hidden);
    float edge = clamp(both * 2.5 - 0.2, 0.0, 0.5);
    if (focus.y > 0.0) {
        vec3 soft = outOfFocus(light, film.a, here, last);
        if (soft != light) edge = 0.0;
        light = soft;
    }
    vec3 seen = mix(graded(light + texture(map1, uv).rgb * paint.z), along, edge);

    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    pixel = vec4(developed(seen) + (grain - 0.5) / 255.0, 1.0);
}
)";

/// A smaller film is smoothed by being stretched.
const char* const kStretch = R"(
void main() {
    vec3 film = texture(map0, uv).rgb;
#ifdef CARD
    film = graded(film);
#endif
    pixel = vec4(developed(film), 1.0);
}
)";

// Fixed, whatever the window's size, so the blur covers the same part of the picture everywhere
// and its cost does not grow with the window.
constexpr int kGlowWidth = 192, kGlowHeight = 108;
// One bit each, because all sheets hang in the same scene: a viewport whose mask holds a single
// bit draws just that rectangle.
enum Sheet : unsigned { Across = 1, Down = 2, Finished = 4, Stretched = 8 };

// `share` is the film's part of the window's width and height. Exactly 1 selects the finished
// sheet with its glow, less than 1 the stretched one.
float wanted = finish::kUsualGlow, share = 1;   // also without a window
// The blur is a part of the film's height, so it looks alike at every film size; at 0 the shader
// skips it.
Vec2 focused;                                   // distance and blur

struct Finish {
    Ogre::SceneManager* sheets = nullptr;   // a scene with nothing but the sheets: nothing else is looked through
    Ogre::RenderWindow* window = nullptr;
    Ogre::Viewport* shown = nullptr;
    Ogre::Camera *camera = nullptr, *nobody = nullptr;   // `nobody` films until somebody else does
    Ogre::TexturePtr film;
    // Kept because all three read the film in texture unit 0 and must be given the new one when it
    // is replaced. The downward glow reads only the first glow, which stays.
    Ogre::MaterialPtr finished, stretched, across;
    // The first blurs the film sideways, the second blurs the first downwards, so they must be
    // updated in this order.
    std::array<Ogre::RenderTarget*, 2> glows{};
    // Scene nodes hold only plain pointers to these. Each has its own allocation, so its address
    // stays the same when the vector grows.
    std::vector<std::unique_ptr<Ogre::Rectangle2D>> rectangles;

    // With half floats, light can exceed 1 and alpha can hold a distance in metres; bytes stop at
    // 1. Only the film on a card asks for four samples per pixel.
    Ogre::TexturePtr texture(const char* name, unsigned width, unsigned height, bool filmed) {
        return Ogre::TextureManager::getSingleton().createManual(
            name, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, width, height, 0,
            Renderer::software() ? Ogre::PF_BYTE_RGBA : Ogre::PF_FLOAT16_RGBA, Ogre::TU_RENDERTARGET, nullptr, false,
            filmed && !Renderer::software() ? 4 : 0);
    }

    std::pair<unsigned, unsigned> filmSize() const {
        // Rounded down: half of 1365 pixels is 682. At least 1, so that a window without any
        // height or width still gives a texture that can be created.
        const auto part = [](unsigned pixels) { return std::max(unsigned(float(pixels) * share), 1u); };
        return {part(window->getWidth()), part(window->getHeight())};
    }

    // The name "film" must be free, so an older film has to be removed from the texture manager
    // first. The new viewport has default mask and background; the caller carries these over.
    Ogre::Viewport& makeFilm(Ogre::Camera* lens) {
        const auto [width, height] = filmSize();
        film = texture("film", width, height, true);
        // `expose` updates it by hand. Otherwise Ogre would render the whole scene again with each
        // frame.
        film->getBuffer()->getRenderTarget()->setAutoUpdated(false);
        auto* view = film->getBuffer()->getRenderTarget()->addViewport(lens);
        // Depth and stencil share their memory. To keep the stencil, a software driver would read and write each pixel.
        view->setClearEveryFrame(true, Ogre::FBT_COLOUR | Ogre::FBT_DEPTH | Ogre::FBT_STENCIL);
        // In the film, overlays would be shrunk, blurred and coloured along with the scene.
        view->setOverlaysEnabled(false);
        return *view;
    }

    // The order of `pictures` decides which is `map0` and which `map1` in the shader. `seen` is
    // the one bit of `Sheet` under which the rectangle is drawn.
    Ogre::MaterialPtr sheet(const char* name, const std::string& fragment, std::vector<std::string> pictures,
                            unsigned seen) {
        auto material = materials::make(
            {.name = name,
             .vertex = kSheetVertex,
             .fragment = fragment,
             .textures = std::move(pictures),
             .twoSided = true,
             .hidesWhatIsBehind = false,
             .clamped = true,
             .screen = true,
             .large = true});
        auto& pass = *material->getTechnique(0)->getPass(0);
        // The glow targets are not cleared between pictures, so a depth test could reject the
        // sheet against what an earlier one left.
        pass.setDepthCheckEnabled(false);
        for (auto* unit : pass.getTextureUnitStates()) unit->setTextureFiltering(Ogre::TFO_BILINEAR);
        auto& all = rectangles.emplace_back(std::make_unique<Ogre::Rectangle2D>(true));
        all->setCorners(-1, 1, 1, -1);
        // An infinite box is not culled, wherever the sheets' camera looks.
        all->setBoundingBox(Ogre::AxisAlignedBox::BOX_INFINITE);
        all->setMaterial(material);
        all->setVisibilityFlags(seen);
        sheets->getRootSceneNode()->attachObject(all.get());
        return material;
    }

    // Needs the film to exist already, and makes the glow textures before the sheets that name
    // them.
    void openSheets() {
        for (size_t i = 0; i < glows.size(); ++i) {
            glows[i] = texture(i ? "glow down" : "glow across", kGlowWidth, kGlowHeight, false)
                           ->getBuffer()
                           ->getRenderTarget();
            glows[i]->setAutoUpdated(false);
            auto* view = glows[i]->addViewport(camera);
            view->setVisibilityMask(i ? Down : Across);
            view->setOverlaysEnabled(false);
            // The sheet covers every pixel, so clearing would be wasted work.
            view->setClearEveryFrame(false);
        }
        across = sheet("glow across", kGlow, {"film"}, Across);
        const bool card = !Renderer::software();
        // `paint` holds the step, the gain and the threshold. The seven weights add up to about
        // 3.87, so a gain of 0.25 passes on 0.97 of an evenly bright area. On a card light goes
        // beyond 1 and the threshold can be 1.9; in bytes it has to lie below 1.
        materials::set(across, "paint", 1.5f / kGlowWidth, 0, 0.25f, card ? 1.9f : 0.74f);
        // The threshold is 0, since the first pass has already cut away what is dark. Steps of 1.5
        // texels reach 4.5 to either side, and bilinear filtering averages the texels between
        // which they fall.
        materials::set(sheet("glow down", kGlow, {"glow across"}, Down), "paint", 0, 1.5f / kGlowHeight, 0.25f, 0);
        const std::string define = card ? "#define CARD\n" : "";
        // The define must precede the code that tests it, and `kDevelop` the body, which uses its
        // `uv` and `developed`.
        stretched = sheet("stretched picture", text(define, kDevelop, kStretch), {"film"}, Stretched);
        finished =
            sheet("finished picture", text(kDevelop, card ? kFinishOfCard : kFinish), {"film", "glow down"}, Finished);
        // Sends a strength that was chosen before this material existed, so it must follow the
        // assignment of `finished`.
        finish::glow(wanted);
    }
};
Finish the;

/// The picture looks into the sun, or it shines in from beyond the rim, ever less the further it is behind the camera.
void shineThroughAir(const Ogre::Camera& lens) {
    const Mood* mood = Mood::now();
    if (!mood) return;
    constexpr float kBeyondRim = 0.95f, kEnds = 2.2f;
    // In the camera's space, which looks along negative z: a negative `sun.z` means that the sun
    // is ahead.
    const Ogre::Vector3 sun = lens.getDerivedOrientation().Inverse() * toOgre(mood->towardsSun());
    // The lower bound prevents a division by zero when the sun is straight ahead or behind. `zoom`
    // turns a slope into picture heights: with a view of 90 degrees it is 0.5.
    const float aside = std::max(std::hypot(sun.x, sun.y), 0.001f),
                zoom = 0.5f / std::tan(lens.getFOVy().valueRadians() / 2);
    // Distance from the picture's middle, in picture heights. With that view, a sun 45 degrees
    // aside gives 1 * 0.5 = 0.5, the middle of the upper rim if it stands above. Behind the camera
    // the projection would be mirrored, so the bound is used instead.
    const float far = sun.z < 0 ? std::min(-aside / sun.z * zoom, kBeyondRim) : kBeyondRim,
                wide = lens.getAspectRatio();
    // Full strength while the sun is ahead or exactly beside the camera, half at `sun.z` = 0.5,
    // none at 1.
    const Vec3 air = mood->air * std::clamp(1 - sun.z, 0.f, 1.f);
    for (const auto& material : {the.finished, the.stretched}) {
        materials::set(material, "air", air.x, air.y, air.z);
        // `far` counts in heights but u runs across the width, hence the division by `wide`; y is
        // subtracted because v grows downwards.
        materials::set(material, "airFrom", 0.5f + sun.x / aside * far / wide, 0.5f - sun.y / aside * far, wide, kEnds);
    }
}

}   // namespace

Ogre::Viewport& finish::open(Ogre::SceneManager& scene, Ogre::RenderWindow& window) {
    the.window = &window;
    // All that is filmed belongs to this window's OpenGL context. By another one, the driver would compile every shader
    // twice: when the film first becomes smaller, in the middle of a match.
    Ogre::Root::getSingleton().getRenderSystem()->_setRenderTarget(&window);
    if (!Renderer::software()) sunMap::open();
    the.sheets = Ogre::Root::getSingleton().createSceneManager();
    the.camera = the.sheets->createCamera("finish");
    the.sheets->getRootSceneNode()->attachObject(the.camera);
    the.shown = window.addViewport(the.camera);
    // Before `openSheets`, whose materials look for the film.
    auto& view = the.makeFilm(the.nobody = scene.createCamera("empty night"));
    the.openSheets();
    return view;
}

// Use the viewport this returns: when the film changes its size, the one from `open` or an earlier
// call is replaced.
Ogre::Viewport& finish::expose() {
    auto* view = the.film->getBuffer()->getRenderTarget()->getViewport(0);
    // Compared at every call, so both a resized window and a new `share` take effect here.
    if (std::pair(the.film->getWidth(), the.film->getHeight()) != the.filmSize()) {
        // Camera, mask and background belong to the old viewport, which goes away with its film,
        // so they are read first.
        auto* lens = view->getCamera();
        const auto mask = view->getVisibilityMask();
        const auto night = view->getBackgroundColour();
        // Frees the name for `makeFilm`.
        Ogre::TextureManager::getSingleton().remove(the.film);
        view = &the.makeFilm(lens);
        view->setVisibilityMask(mask);
        view->setBackgroundColour(night);
        for (const auto& material : {the.finished, the.stretched, the.across})
            material->getTechnique(0)->getPass(0)->getTextureUnitState(0)->setTexture(the.film);
    }
    // Taken from the film's height, not the window's, because the shader counts film pixels. At
    // 1080 pixels and 90 degrees it is 540, so a metre seen from 5 metres away takes 108.
    const float perMetre =
        float(view->getActualHeight()) / 2 / std::tan(view->getCamera()->getFOVy().valueRadians() / 2);
    materials::set(the.finished, "lens", perMetre);
    materials::set(the.finished, "focus", focused.x, focused.y * float(view->getActualHeight()));
    shineThroughAir(*view->getCamera());
    const bool seen = view->getVisibilityMask() != 0 && view->getCamera() != the.nobody;
    // With mask 0 no sheet is drawn and the window shows just the background colour.
    the.shown->setVisibilityMask(!seen ? 0 : share < 1 ? Stretched : Finished);
    the.shown->setBackgroundColour(view->getBackgroundColour());
    if (!seen) return *view;
    if (!Renderer::software()) view->getCamera()->setLodBias(8);   // men with all their corners
    view->getTarget()->update();   // not with the window: a smoothed film is only whole once its buffers are swapped
    // After the film, which the first glow reads. The stretched sheet has no glow, so a smaller
    // film saves both passes.
    if (share == 1)
        for (auto* glow : the.glows) glow->update();
    return *view;
}

// Also empties `finished`, so that `glow` merely remembers its value until the next `open`.
void finish::close() { the = {}; }

// The film itself is remade in the next `expose`.
void finish::size(float of) { share = of; }
void finish::focus(float distance_m, float blur) { focused = {distance_m, blur}; }

void finish::glow(float strength) {
    wanted = strength;
    // The finishing shaders read only the z of `paint`, as the factor for the glow texture.
    if (the.finished) materials::set(the.finished, "paint", 0, 0, strength);
}
