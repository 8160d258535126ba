/*
 * Draws a line of text with Pango and cairo and hangs it in the scene as a stack of sheets before
 * a board. The text is the sign's own or its caption's; build() remembers what it drew, and
 * prepare() rebuilds when something else is wanted. Picture and material are named after the
 * object's path, which keeps signs apart. The fragment shader tells board, front sheet and sides
 * by the vertex colour.
 */
#include "scenery/stadium/sign.hpp"

#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <OgreTexture.h>
#include <pango/pangocairo.h>

#include <algorithm>

#include "engine/render/lens.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/shape.hpp"
#include "engine/render/textures.hpp"
#include "engine/scene/exposed.hpp"

static auto captionExposed = Exposed<Caption>("Caption").FIELD(text);
static auto signExposed =
    Exposed<Sign>("Sign").FIELD(text).FIELD(caption).FIELD(height).FIELD(widest).FIELD(tint).FIELD(glow);

namespace {

constexpr int kLayers = 5;   // sheets of letters behind each other make them look solid
constexpr float kThickness = 0.35f;

// The factors 1.016 and 1.13 leave a frame of 0.8% of the width and 5.75% of the height at each
// edge: on a board of 22 by 2.48 m, about 17 and 14 cm.
const char* const kSignFragment = R"(
in vec3 at, side;
in vec4 tint;   // r: front sheet, else the sides; g: the board behind them
in vec2 uv;
void main() {
    if (tint.g > 0.5) {
        float frame = step(0.5, max(abs(uv.x - 0.5) * 1.016, abs(uv.y - 0.5) * 1.13));
        pixel = shown(mix(vec3(0.010, 0.012, 0.020), vec3(0.20), frame) * lightOn(at, side), at, 1.0);
        return;
    }
    // From behind the letters would only stand mirrored before a camera outside the stand.
    if (texture(map0, uv).a < 0.5 || dot(side, eye - at) < 0.0) discard;
    vec3 colour = colourOf(paint.rgb) * mix(0.35, 1.0, tint.r);
    pixel = shown(colour * (lightOn(at, side) + paint.w * tint.r * 1.6), at, 1.0);
}
)";

Pixels write(std::string text) {
    // A roof has room for one line only.
    std::ranges::replace(text, '\n', ' ');
    // Keeps the first of each run of spaces, so a line break with spaces round it ends up as one
    // space.
    text.erase(std::ranges::unique(text, [](char a, char b) { return a == ' ' && b == ' '; }).begin(), text.end());
    PangoLayout* layout = nullptr;
    const auto lay = [&](cairo_t* cairo) {
        layout = pango_cairo_create_layout(cairo);
        auto* font = pango_font_description_from_string("Noto Sans Bold");
        pango_font_description_set_absolute_size(font, Sign::kLetterPixels * 0.76 * PANGO_SCALE);
        pango_layout_set_font_description(layout, font);
        pango_font_description_free(font);
        pango_layout_set_text(layout, text.c_str(), int(text.size()));
    };
    int width = 0, height = 0;
    // The width is known only after the layout, and a layout needs a context: this picture of one
    // pixel serves to measure.
    textures::drawn(1, 1, [&](cairo_t* cairo) {
        lay(cairo);
        pango_layout_get_pixel_size(layout, &width, &height);
        g_object_unref(layout);
    });
    // 4 pixels stay free on either side, which leaves room for the stroke. What goes beyond 4096
    // pixels is cut off.
    return textures::drawn(std::clamp(width + 8, 8, 4096), Sign::kLetterPixels, [&](cairo_t* cairo) {
        lay(cairo);
        cairo_set_source_rgb(cairo, 1, 1, 1);
        cairo_move_to(cairo, 4, (Sign::kLetterPixels - height) / 2.);
        pango_cairo_layout_path(cairo, layout);
        cairo_set_line_width(cairo, 3);   // heavier than the boldest font at hand
        cairo_stroke_preserve(cairo);
        cairo_fill(cairo);
        g_object_unref(layout);
    });
}

}   // namespace

std::string Sign::wanted() const {
    if (!caption) return text;
    return caption->object().active() ? caption->text : std::string();
}

void Sign::build(Ogre::SceneNode& node) {
    // Set before the early return, so that an empty text also counts as drawn and prepare() does
    // not ask for a rebuild at each picture.
    shown_ = wanted();
    if (shown_.empty()) return;
    const std::string name = ::text("sign ", object().path());
    const auto letters = textures::put(name, write(shown_));
    float high = height, wide = height * float(letters->getWidth()) / float(letters->getHeight());
    // A picture of 2880 by 96 pixels would be 60 m wide at a height of 2 m; with widest at 40 the
    // letters shrink to 1.33 m.
    if (wide > widest) high *= widest / wide, wide = widest;
    Shape shape;
    // Nothing hangs in the air: they are mounted on a board, which also sets them off against sky and cloud.
    const float x = wide / 2 + 0.5f * high, y = 0.62f * high, behind = -kThickness / 2 - 0.05f;
    shape.face({x, -y, behind}, {-x, -y, behind}, {-x, y, behind}, {x, y, behind}, {0, 1, 0, 0});
    for (int i = kLayers - 1; i >= 0; --i) {
        // Runs from -0.175 m for the last sheet to 0.175 m for sheet 0, the only one with red at
        // 1, which the shader draws bright and glowing.
        const float z = kThickness * (0.5f - float(i) / (kLayers - 1));
        shape.face({wide / 2, -high / 2, z}, {-wide / 2, -high / 2, z}, {-wide / 2, high / 2, z},
                   {wide / 2, high / 2, z}, {i ? 0.f : 1.f, 0, 0, 0});
    }
    auto material = materials::variant(
        {.name = "sign",
         .vertex = {},
         .fragment = kSignFragment,
         .textures = {"white"},
         .twoSided = true,
         .clamped = true},
        name);
    materials::picture(material, name);
    materials::set(material, "paint", tint.x, tint.y, tint.z, glow);
    show(node, shape, name, material);
}

/// From behind, its board would be a black wall before the pitch.
void Sign::prepare(float) {
    if (wanted() != shown_) rebuild();
    const Lens* lens = Lens::filming();
    if (lens && node())
        node()->setVisible(dot(object().forward(), lens->object().position() - object().position()) > 0);
}
