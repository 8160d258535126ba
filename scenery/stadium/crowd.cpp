/*
 * Draws the spectators, their flags and their flares. Cairo paints 32 small figures into one
 * texture; build() lays strips over the tiers, and the shader picks a figure, a shirt and a pose
 * for each seat. The stands are split into sixteen parts: eight walls, each with its lowest tier
 * and the tiers above it. Every part has strips along the rows and strips across them, and
 * prepare() shows whichever suits the place of the camera. Excitement, colours and sheets come
 * from crowdMood through the shader values clock, teamFirst and teamSecond; in return, onEnable()
 * and onDisable() tell crowdMood whether a crowd is shown.
 */
#include <OgreEntity.h>
#include <OgreSceneManager.h>
#include <OgreSceneNode.h>
#include <cairo.h>

#include <cmath>

#include "engine/base/chance.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/materials.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/ogre.hpp"
#include "engine/render/shape.hpp"
#include "engine/render/textures.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/object.hpp"
#include "scenery/stadium/crowd_mood.hpp"
#include "scenery/stadium/seating.hpp"
#include "scenery/stadium/stadium_plans.hpp"
#include "scenery/stadium/stands.hpp"

static auto crowdExposed = Exposed<Crowd>("Crowd").FIELD(plan);

// A card for each of 27,000 people would cost 8 ms. So a row is one long strip, which the shader cuts into seats.
namespace {

// In metres. The height is that of the 136 cm box in drawFigure(), and the shader's seat of 0.56 m
// is its width, so changing one of them stretches the people.
constexpr float kStripBottom = 0.22f, kStripHeight = 1.36f;

// Both variants number a seat by the same formula and hash that number, so a person needs no data
// of their own. chance.x decides whether the seat is taken, chance.y how readily its owner rises,
// and chance.w which of the eight figures it is. With an excitement of 0.12, `restless` is above
// zero where chance.y is below 0.17, about one person in six; with 1 it is at least 0.4, so
// everybody is up. teamFirst.w is the size of the sheets: at 0 `covered` is false everywhere.
const char* const kFragment = R"(
in vec3 at, side;
in vec4 place;   // m along, height 0 to 1, row within the tier, rows of the tier

vec4 chanceOf(vec2 seat) {   // four numbers of this person
    vec4 p = fract(seat.xyxy * vec4(0.1031, 0.1030, 0.0973, 0.1099));
    p += dot(p, p.wzxy + 33.33);
    return fract((p.xxyz + p.yzzw) * p.zywx);
}

vec3 shirtOf(vec4 chance, float block) {
    bool inTurn = standLight.z > 0.5 && fract(block * 0.5) > 0.25;   // each other block wears the second colour
    if (chance.z < 0.78)
        return (chance.z < 0.62) != inTurn ? teamFirst.rgb * (0.50 + 0.72 * chance.w) + 0.012
                                           : teamSecond.rgb * (0.8 + 0.3 * chance.w);
    vec3 other = chance.w < 0.3 ? vec3(0.05, 0.05, 0.07) : chance.w < 0.6 ? vec3(0.75, 0.73, 0.7)
               : chance.w < 0.8 ? vec3(0.06, 0.12, 0.4) : vec3(0.75, 0.42, 0.05);
    return other;
}

void main() {
#ifdef ACROSS
    // A strip that goes up the stand through one seat of each row: people are as wide as in the rows.
    float row = floor(place.z), seats = (fract(place.z) - 0.5) * 1.43 + 0.5;
    if (seats < 0.0 || seats > 1.0) discard;
    vec2 seat = vec2(floor(place.x / 0.56), row + 37.0);
#else
    float row = floor(place.z + 0.5), seats = place.x / 0.56;   // unrounded, the numbers turn people into noise
    vec2 seat = vec2(floor(seats), row + 37.0);
#endif
    vec4 chance = chanceOf(seat);
    // Nobody's head pokes through a sheet: who holds one sits below it.
    vec2 back = abs(at.xz) - vec2(46.0, 63.0), sheet = vec2(24.9, 37.4) * teamFirst.w;
    float begins = 0.9 + 3.1 * teamFirst.w;
    vec2 drawnIn = max(back.yx - begins, 0.0) * (sheet / 53.0);   // its upper corners
    bool covered = (back.x > begins && back.x < 12.6 && abs(at.z) < sheet.y - drawnIn.y)
                || (back.y > begins && back.y < 12.6 && abs(at.x) < sheet.x - drawnIn.x);
    vec2 stairs = stairsAt(place.x);
    if (covered || chance.x > clock.z || stairs.x > 0.5 || isTunnel(place.x, row, place.w)) discard;

    float restless = clock.y * 1.3 - chance.y * 0.9;
    bool up = restless > 0.0;
    float beat = clock.x * (5.0 + 2.5 * chance.w) + chance.z * 6.28;
    float jump = up ? abs(sin(beat)) * 0.13 * min(restless * 2.0, 1.0) : 0.012 * sin(beat * 0.3);
    vec2 cell = vec2(mix(0.03, 0.97, fract(seats)), clamp(1.0 - place.y + jump, 0.01, 0.99));
    float level = clamp(log2(max(fwidth(seats) * 64.0, fwidth(place.y) * 128.0)), 0.0, 3.0);
    bool behind = dot(side.xz, eye.xz - at.xz) < 0.0;   // their backs are drawn below
    vec2 uv = (vec2(floor(chance.w * 7.99), (up ? 1.0 : 0.0) + (behind ? 2.0 : 0.0)) + cell) * vec2(0.125, 0.25);
    vec4 figure = textureLod(map0, uv, level);
    if (figure.a < 0.42) discard;

    vec3 skin = mix(vec3(0.16, 0.07, 0.035), vec3(0.55, 0.30, 0.17), chance.y);
    vec3 dark = chance.x < 0.12 ? teamSecond.rgb * 0.8 : vec3(0.020, 0.014, 0.014);   // hair, or a bright cap
    vec3 colour = figure.r * shirtOf(chance, stairs.y) + figure.g * skin + figure.b * dark;
    // Who sits behind others gets less light below.
    // Those in the front rows get more of the light from the pitch.
    vec3 light = colour * lightOn(at, side) * ((0.34 + 0.70 * place.y) * (1.15 - 0.45 * row / place.w) * standLight.x);
    // Some film the match: a light that is seen now and then.
    float shine = step(0.86, chance.y) * standLight.y * step(0.55, fract(chance.x * 7.0 + clock.x * 0.11));
    if (behind) shine = 0.0;
    vec2 phone = abs(cell - vec2(0.5, 0.40)) * vec2(0.56, 1.36) - vec2(0.035, 0.055);   // m; before the face
    float away = length(max(phone, 0.0)), lamp = 1.0 - smoothstep(0.0, 0.01 + 0.022 * level, away);
    light += colour * vec3(0.9, 1.25, 1.7) * (shine * exp(-away * 7.0));   // it shines on who holds it
    light = mix(light, vec3(0.72, 0.86, 1.0) * (0.9 + 1.6 * level), shine * lamp);
    pixel = shown(light, at, 1.0);
}
)";

// uv0.x runs from 0 at the pole to 1 at the free edge and scales each wave, so the cloth stays
// fast at the pole. uv0.z and uv0.w hold the flag's own random number, which keeps neighbours out
// of step. Within 16 m of the eye a flag sinks by the full 5 m, beyond 24 m not at all.
const char* const kFlagVertex = R"(
out vec3 at, side;
out vec2 uv;
flat out vec4 colours;
void main() {
    float phase = uv0.x * 7.0 - clock.x * (4.0 + uv0.z) + uv0.w * 6.28;
    float swing = sin(clock.x * 1.6 + uv0.w * 6.28);
    vec4 place = vertex;
    place.xyz += normal * (uv0.x * 0.32 * sin(phase));
    place.y += uv0.x * (0.28 * swing - 0.1 * uv0.x);
    place.y -= 5.0 * (1.0 - smoothstep(16.0, 24.0, distance((world * vertex).xyz, eye.xyz)));   // lowered before a camera
    gl_Position = worldViewProj * place;
    at = (world * place).xyz;
    side = normalize(normal + vec3(0.0, 0.5 * cos(phase), 0.0));
    uv = uv0.xy;
    colours = colour;
}
)";
// The patterns, in order: two halves, stripes, quarters, and a disc in the middle. The side that
// faces the eye is lit, whichever it is, as the cloth is seen from both.
const char* const kFlagFragment = R"(
in vec3 at, side;
in vec2 uv;
flat in vec4 colours;   // r: which pattern; g: it is the pole
void main() {
    float pattern = colours.r * 4.0;
    float second = pattern < 1.0 ? step(0.5, uv.y) : pattern < 2.0 ? step(0.5, abs(fract(uv.y * 1.5) - 0.5) * 2.0)
                 : pattern < 3.0 ? abs(step(0.5, uv.x) - step(0.5, uv.y))
                 : step(length((uv - 0.5) * vec2(1.5, 1.0)), 0.28);
    vec3 cloth = mix(mix(teamFirst.rgb, teamSecond.rgb, second), vec3(0.80, 0.74, 0.60), colours.g);
    vec3 facing = dot(side, eye - at) < 0.0 ? -side : side;
    pixel = shown(cloth * (lightOn(at, facing) * 0.8 + 0.12), at, 1.0);
}
)";

// Flares burn on the stands by night, each for a while, and all of them after a goal.
const char* const kFlareFragment = R"(
in vec3 at, side;
in vec4 tint;
in vec2 uv;
void main() {
    float burning = smoothstep(0.1, 0.3, sin(clock.x * 0.09 + tint.r * 40.0) + 1.5 * smoothstep(0.6, 0.9, clock.y)) * rimLight.w;
    float near = max(1.0 - length(uv), 0.0), flicker = 0.82 + 0.18 * sin(clock.x * 29.0 + tint.r * 90.0);
    vec3 light = vec3(1.0, 0.20, 0.07) * (near * near * near * 0.9) + vec3(1.0, 0.75, 0.55) * smoothstep(0.92, 0.97, near);
    pixel = vec4(light * (burning * flicker), 1.0);
}
)";
// Blending adds the light to the picture, so black leaves it as it is, and the glow reaches zero
// before the edge of its square. tint.r shifts the sine of each flare, whose period is about 70 s.
// From an excitement of 0.9 on, the sum is at least 0.5, past the upper threshold of 0.3, so each
// one burns.
const materials::Look kFlares{
    .name = "flares", .vertex = {}, .fragment = kFlareFragment, .blend = materials::Blend::Added, .twoSided = true};

// In the units of the figure's box, so about centimetres.
constexpr double kRim = 2.4;   // dark, round everything: it separates neighbours

// Borrows the cairo context. Its colours are weights, not paint: the shader multiplies them by
// shirt, skin and hair and adds up the products, so black stays black on everybody.
struct Pen {
    cairo_t* cairo;
    void colour(float shirt, float skin, float dark) const { cairo_set_source_rgb(cairo, shirt, skin, dark); }
    // Only adds to the path; the caller fills it. The scale is undone before anything is stroked,
    // otherwise the rim would be as distorted as the ellipse.
    void ellipse(double x, double y, double rx, double ry) const {
        cairo_save(cairo);
        cairo_translate(cairo, x, y);
        cairo_scale(cairo, rx, ry);
        // Without this, cairo would draw a line from the last point to the start of the arc.
        cairo_new_sub_path(cairo);
        cairo_arc(cairo, 0, 0, 1, 0, 2 * M_PI);
        cairo_restore(cairo);
    }
    /// Fills the path, with a dark rim that separates neighbours.
    void fill(float shirt, float skin, float dark) const {
        // The stroke lies half inside the path and the fill then covers that half, so 1.2 units of
        // rim remain outside. The first call must preserve the path for the second, which uses it
        // up.
        colour(0, 0, 0);
        cairo_set_line_width(cairo, kRim);
        cairo_stroke_preserve(cairo);
        colour(shirt, skin, dark);
        cairo_fill(cairo);
    }
    // An arm from shoulder over elbow to hand. It is drawn twice, first wider in black and then in
    // its colour, because an open line has no area that fill() could rim.
    void limb(double x0, double y0, double x1, double y1, double x2, double y2, double width, float shirt, float skin,
              float dark) const {
        cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        for (const bool rim : {true, false}) {
            cairo_move_to(cairo, x0, y0);
            cairo_line_to(cairo, x1, y1);
            cairo_line_to(cairo, x2, y2);
            cairo_set_line_width(cairo, rim ? width + kRim : width);
            if (rim) colour(0, 0, 0);
            else colour(shirt, skin, dark);
            cairo_stroke(cairo);
        }
    }
};

// The order counts: drawFigure() casts the number of a figure to this type, and the number is also
// its column in the texture. The shader chooses among exactly eight columns.
enum Hair { Short, Long, Veil, Cap, Bald, Bun, Afro, Headband };

/// With a scarf held up between the hands of some.
void drawRaisedArms(const Pen& pen, int number) {
    // The middle of the box, which is 56 wide.
    const double x = 28;
    auto* c = pen.cairo;
    // Figures 0, 3 and 6. Their hands are at one height and 44 apart, so that the scarf of 50
    // reaches just past both.
    const bool scarf = number % 3 == 0;
    const double up = scarf ? 16 : 12 + number % 4 * 4, wide = scarf ? 22 : 18 + number % 3 * 2;
    pen.limb(x - 16, 80, x - 22, 54, x - wide, up + 6, 7.5, 0, 0.92f, 0);
    // Figure 4 raises one arm only: this hand stays at 46 while the other is at 18.
    pen.limb(x + 16, 80, x + 22, 54, x + wide, (number == 4 ? 40 : up) + 6, 7.5, 0, 0.92f, 0);
    // Drawn over the upper arms and wider than they are, in the shirt's weight, so bare skin
    // begins near the elbow.
    pen.limb(x - 16, 80, x - 19, 68, x - 20.5, 61, 9.5, 0.95f, 0, 0);   // sleeves
    pen.limb(x + 16, 80, x + 19, 68, x + 20.5, 61, 9.5, 0.95f, 0, 0);
    if (!scarf) return;
    cairo_rectangle(c, x - 25, up - 5, 50, 12);
    pen.fill(1, 0, 0);
    pen.colour(1, 0.7f, 0.7f);
    for (const double stripe : {-16., -2., 12.}) cairo_rectangle(c, x + stripe, up - 4, 5, 10), cairo_fill(c);
}

/// The back of a head. A cap can be bright, so what hangs below it is painted as the darkest skin.
void drawBackOfHead(const Pen& pen, Hair hair, double x, double head) {
    constexpr float kDarkHair = 0.10f;
    pen.ellipse(x, head + 14, 5, 9);
    pen.fill(0, 0.8f, 0);
    if (hair == Veil) {
        pen.ellipse(x, head + 4, 12.5, 19);
        pen.fill(0.85f, 0, 0);
        return;
    }
    // Long hair reaches down to head + 28 and hides the neck that was drawn before it.
    if (hair == Long) pen.ellipse(x, head + 9, 11.5, 19);
    else pen.ellipse(x, head, hair == Afro ? 14 : 10.4, hair == Afro ? 15 : 12.4);
    if (hair == Bald) pen.fill(0, 0.95f, 0);
    else pen.fill(0, kDarkHair, 0);
    // A bald head has no crown to paint, and an afro keeps its dark hair all over.
    if (hair == Bald || hair == Afro) return;
    cairo_new_path(pen.cairo);   // the crown, down to the ears
    cairo_save(pen.cairo);
    cairo_translate(pen.cairo, x, head - 1);
    cairo_scale(pen.cairo, 10.8, 13.5);
    // With y down, the angles from 0.96 to 2.04 pi pass over the top of the head. This part alone
    // has the blue weight, so a bright cap ends here and the hair below stays dark.
    cairo_arc(pen.cairo, 0, 0, 1, M_PI * 0.96, M_PI * 2.04);
    cairo_restore(pen.cairo);
    cairo_close_path(pen.cairo);
    pen.colour(0, 0, 1);
    cairo_fill(pen.cairo);
    if (hair != Bun) return;
    pen.ellipse(x, head - 8, 5, 5);
    pen.fill(0, kDarkHair, 0);
}

/// One spectator in a box of 56 x 136 cm, y down; red stands for the shirt, green for skin, blue for hair.
void drawFigure(const Pen& pen, int number, bool cheering, bool behind) {
    // Everything is painted from back to front, and later shapes cover earlier ones: hair behind
    // the shoulders, trunk, neck, face, hair, features, arms. Moving a step changes what hides
    // what.
    const auto hair = Hair(number);
    // Figures lean by -1, 0 or 1 in turn, so that neighbours differ. Who cheers has the head 4
    // higher, besides the jump that the shader adds.
    const double x = 28, head = cheering ? 46 : 50, lean = number % 3 - 1;
    auto* c = pen.cairo;
    if (!behind && (hair == Long || hair == Veil)) {   // falls behind the shoulders
        pen.ellipse(x + lean, head + 8, 13, 18);
        pen.fill(0, 0, hair == Veil ? 0 : 1);
    }
    cairo_new_path(c);   // trunk with shoulders
    // The trunk goes on to 140, below the box of 136, so no rim shows along the lower edge of the
    // strip.
    cairo_move_to(c, x - 19, 140);
    cairo_curve_to(c, x - 22, 100, x - 21, 74, x - 8 + lean, 70);
    cairo_line_to(c, x + 8 + lean, 70);
    cairo_curve_to(c, x + 21, 74, x + 22, 100, x + 19, 140);
    cairo_close_path(c);
    pen.fill(0.92f, 0, 0);
    pen.ellipse(x, 128, 13, 20);   // folds in the shade
    // Coloured and filled without Pen::fill(), as a rim would cut the shirt in two.
    pen.colour(0.72f, 0, 0);
    cairo_fill(c);

    if (behind) {
        drawBackOfHead(pen, hair, x + lean, head);
        if (cheering) drawRaisedArms(pen, number);
        else   // the hands are before the body
            for (const double way : {-1., 1.})
                pen.limb(x + way * 17, 82, x + way * 19, 100, x + way * 18, 120, 8, 0.8f, 0, 0);
        return;
    }
    pen.ellipse(x + lean, head + 16, 4.6, 9);
    pen.fill(0, 0.8f, 0);
    pen.ellipse(x + lean, head, 9.6, 12);
    pen.fill(0, 1, 0);
    if (hair != Bald) {
        cairo_new_path(c);
        // Only the sign of `deep` counts. Above zero, as for the veil, the arc begins and ends
        // about 5.7 below its centre and frames the face; for the others it is less than 1.
        const double deep = hair == Veil ? 9 : hair == Headband ? -3 : -1;
        const double wide = hair == Afro ? 14 : hair == Veil ? 12.5 : 10.8, tall = hair == Afro ? 16 : 13.5;
        cairo_save(c);
        cairo_translate(c, x + lean, head - 1);
        cairo_scale(c, wide, tall);
        cairo_arc(c, 0, 0, 1, M_PI * (deep > 0 ? 0.86 : 0.98), M_PI * (deep > 0 ? 2.14 : 2.02));
        cairo_restore(c);
        // Leads from the right end of the arc back to the left one, bulging upwards, which leaves
        // the forehead free.
        cairo_curve_to(c, x + 6, head - 6, x - 6, head - 6, x - wide + lean, head - 1);
        if (hair == Veil) pen.fill(0.85f, 0, 0);
        else pen.fill(0, 0, 1);
        if (hair == Cap) {
            pen.ellipse(x + lean, head - 4, 12, 3);
            pen.fill(0, 0, 0.8f);
        }
        if (hair == Bun) {
            pen.ellipse(x + lean, head - 14, 5, 5);
            pen.fill(0, 0, 1);
        }
    }
    // Low weights of skin and hair give a dark tone on each person, never the colour of the shirt.
    pen.colour(0, 0.12f, 0.2f);   // eyes, and a mouth that shouts
    for (const double eye : {-3.6, 3.6}) pen.ellipse(x + lean + eye, head + 1, 1.3, 1.8), cairo_fill(c);
    pen.ellipse(x + lean, head + 7, cheering ? 3.4 : 2.4, cheering ? 3.2 : 0.8);
    cairo_fill(c);

    if (cheering) drawRaisedArms(pen, number);
    else {   // hands in the lap, clapping, or one at the chin
        // Figures 1 and 5 hold both hands at 92, as if clapping. Figures 2 and 6 keep one in the
        // lap at 112 and lift the other to 74, below the chin. The rest have both in the lap.
        const double hands = number % 4 == 1 ? 92 : 112;
        pen.limb(x - 17, 82, x - 20, 104, x - 5, hands, 8, 0.8f, 0, 0);
        pen.limb(x + 17, 82, x + 20, 104, x + 5, number % 4 == 2 ? 76 : hands, 8, 0.8f, 0, 0);
        pen.ellipse(x - 4, hands, 5, 5), pen.fill(0, 1, 0);
        pen.ellipse(x + 5, number % 4 == 2 ? 74 : hands, 5, 5), pen.fill(0, 1, 0);
    }
}

// The shader finds a figure by this same layout: column chance.w * 7.99 rounded down, row 1 if up,
// plus 2 if seen from behind. So i = 27 is figure 3, with the cap, cheering and from behind. A
// change here needs the same change in kFragment.
Pixels paintCrowd(const std::string&) {
    constexpr int kWidth = 64, kHeight = 128;   // rows: sitting and cheering, then both from behind
    return textures::drawn(8 * kWidth, 4 * kHeight, [](cairo_t* cairo) {
        for (int i = 0; i < 32; ++i) {
            cairo_save(cairo);
            // Clipped in pixels, before the scale, so that hands and trunks can't spill into the
            // next figure's cell, where they would show up on another person.
            cairo_rectangle(cairo, i % 8 * kWidth, i / 8 * kHeight, kWidth, kHeight);
            cairo_clip(cairo);
            cairo_translate(cairo, i % 8 * kWidth, i / 8 * kHeight);
            // Unequal scales, 1.14 across and 0.94 down, squeeze the box into a cell of 64 x 128.
            // The strip stretches it back to 0.56 x 1.36 m.
            cairo_scale(cairo, kWidth / 56., kHeight / 136.);
            drawFigure({cairo}, i % 8, i / 8 % 2, i >= 16);
            cairo_restore(cairo);
        }
    });
}
// Registers the painter under the name by which the looks in build() ask for it.
const textures::Painting crowd("crowd", paintCrowd);

// Lays one upright strip along the whole wall. Its corners carry what the shader needs to cut it:
// metres along, height from 0 to 1, the row, and the rows of the tier. `number` is the tier, which
// chooses where its seats begin.
void addRow(Shape& shape, const std::vector<WallPoint>& wall, const Tier& tier, int row, int number) {
    const float distance = tier.from + (float(row) + 0.55f) * tier.depth,
                floor = tier.height + float(row) * tier.rise + kStripBottom;
    const Colour white{1, 1, 1, 0};
    for (size_t i = 0; i < wall.size(); ++i) {
        const WallPoint& p = wall[i];
        // Not the true normal of the strip: it leans up and towards the pitch, so that people
        // catch light from above as well as from the front.
        const Vec3 side = normalised(Vec3{0, 0.8f, 0} - p.out * 0.6f);
        const float along = p.alongAt(distance) + seating::start(p.sector, number);
        const int low =
            shape.corner({p.outwards(distance, floor), side, white, along, 0, float(row), float(tier.rows)});
        const int high = shape.corner(
            {p.outwards(distance, floor + kStripHeight), side, white, along, 1, float(row), float(tier.rows)});
        // Each point of the wall adds two corners, so those of the point before are two numbers
        // lower. The first point has none to join.
        if (i) shape.quad(low - 2, low, high, high - 2);
    }
}

/// Between two points of the wall.
WallPoint pointAt(const std::vector<WallPoint>& wall, float along) {
    // Needs at least two points. Beyond the ends it goes on in the direction of the first or last
    // piece.
    size_t next = 1;
    while (next + 1 < wall.size() && wall[next].along < along) ++next;
    const WallPoint &a = wall[next - 1], &b = wall[next];
    // The lower bound avoids a division by zero where two points of the wall coincide.
    const float share = (along - a.along) / std::max(b.along - a.along, 0.01f);
    return {
        mix(a.at, b.at, share), normalised(mix(a.out, b.out, share)), along, mix(a.turned, b.turned, share), a.sector};
}

/// A strip up the stand for each seat of a row: who looks along the rows would see their people edge-on.
void addColumns(Shape& shape, const std::vector<WallPoint>& wall, const Tier& tier, int number) {
    // As wide as a seat in the shader; with another step, some seats would get two strips or none.
    constexpr float kSeat = 0.56f;
    const float start = seating::start(wall.front().sector, number), rows = float(tier.rows);
    for (float along = kSeat / 2; along < wall.back().along; along += kSeat) {
        const WallPoint p = pointAt(wall, along);
        const Vec3 side = normalised(Vec3{p.out.z, 0.8f, -p.out.x});
        const auto corner = [&](float row, float up) {
            // The strip leans with the tier, one quad for all its rows, and the shader reads the
            // row from the whole part of place.z. Halfway through row 3, at 3.5, this gives 3.55
            // depths and a height of 3 rises: just where addRow() puts that row. So people don't
            // shift when prepare() swaps the strips.
            const float from = tier.from + (row + 0.05f) * tier.depth;
            return shape.corner(
                {p.outwards(from, tier.height + (row - 0.5f) * tier.rise + kStripBottom + up * kStripHeight),
                 side,
                 {1, 1, 1, 0},
                 p.alongAt(tier.from) + start,
                 up,
                 row,
                 rows});
        };
        const int a = corner(0, 0), b = corner(rows, 0), c = corner(rows, 1), d = corner(0, 1);
        shape.quad(a, b, c, d);
    }
}

/// Flags on poles, held up among the people.
void addFlags(Shape& shape, const std::vector<WallPoint>& wall, const Tier& tier, Chance& random) {
    // The vertex shader moves corners only, so the cloth needs several columns to show a wave.
    constexpr int kColumns = 8;
    const float length = wall.back().along;
    // At least 6 m at one end and 4 m at the other stay free, more than the widest cloth of 3.1 m,
    // so no flag sticks out past the wall.
    for (float along = random.real(6, 14); along < length - 4; along += random.real(11, 26)) {
        const WallPoint at = pointAt(wall, along);
        const Vec3 out = at.out, right{out.z, 0, -out.x};
        // The last rows are left out. On a low tier, rows - 6 could fall below 1, so the range
        // always reaches to row 2.
        const int row = random.whole(1, std::max(tier.rows - 6, 2));
        // The lower corner of the cloth at the pole: 1.9 m above the row, while the strips of
        // people end at 1.58 m.
        const Vec3 foot =
            at.outwards(tier.from + float(row) * tier.depth + 0.3f, tier.height + float(row) * tier.rise + 1.9f);
        // The added 0.05 keeps the pattern off the borders that the shader tests: number 2 is
        // stored as 0.55 and read as 2.2, well between 2 and 3.
        const float wide = random.real(1.6f, 3.1f), tall = wide * 0.66f,
                    pattern = float(random.whole(0, 3)) / 4 + 0.05f, own = random.real(0, 1);
        constexpr float kHeld_m = -1.2f, kPoleHalf_m = 0.07f;   // from the cloth down into his hands
        // With 0 as its place across the cloth, the pole doesn't wave; the green of 1 gives it the
        // colour of wood instead of the team's.
        const auto pole = [&](float side, float y) {
            return shape.corner(
                {foot + right * (side * kPoleHalf_m) + Vec3{0, y, 0}, -out, {0, 1, 0, 0}, 0, 0, own, own});
        };
        const int a = pole(-1, kHeld_m), b = pole(1, kHeld_m), c = pole(1, tall + 0.1f), d = pole(-1, tall + 0.1f);
        shape.quad(a, b, c, d);
        for (int i = 0; i <= kColumns; ++i)
            for (const float y : {0.f, 1.f}) {
                const float s = float(i) / kColumns;
                shape.corner(
                    {foot + right * (s * wide) + Vec3{0, y * tall, 0}, -out, {pattern, 0, 0, 0}, s, 1 - y, own, own});
                const int n = shape.corners() - 1;
                // For each column the lower corner comes first, then the upper one. So n - 3 and n
                // - 2 belong to the column before, and this order goes round the quad.
                if (i && y > 0) shape.quad(n - 3, n - 1, n, n - 2);
            }
    }
}

// For straight walls only: places are mixed between the first and last point, which on a curve
// would cut across it.
void addFlares(Shape& shape, const std::vector<WallPoint>& wall, const Tier& tier, int lastRow, Chance& random) {
    const WallPoint &a = wall.front(), &b = wall.back();
    const Vec3 right{a.out.z, 0, -a.out.x}, wide = right * 3.2f, high{0, 3.2f, 0};
    // Ends 8 m before the wall does; a glow reaches 3.2 m to either side of the hand.
    for (float along = random.real(8, 20); along < b.along - 8; along += random.real(14, 30)) {
        const int row = random.whole(1, lastRow);
        const Vec3 hand = mix(a.at, b.at, along / b.along) + a.out * (tier.from + float(row) * tier.depth) +
                          Vec3{0, tier.height + float(row) * tier.rise + 1.9f, 0};
        // Only red is used: it sets when this flare burns and how it flickers.
        const Colour own{random.real(0, 1), 0, 0, 0};
        shape.face(
            hand + wide - high, hand - wide - high, hand - wide + high, hand + wide + high, own, {-1, 1}, {1, -1});
    }
}

const materials::Look kFlags{.name = "flags", .vertex = kFlagVertex, .fragment = kFlagFragment, .twoSided = true};

// Counts the enabled crowds. When a new stadium comes before the old one goes, it falls from 2 to
// 1 and crowdMood.shown stays true.
int crowdsShown = 0;
// One switch for all crowds; prepare() reads it, so a change shows with the next picture.
bool flagsShown = true;

}   // namespace

void Crowd::onEnable() {
    Drawable::onEnable();
    ++crowdsShown;
    crowdMood.shown = true;
}

void Crowd::onDisable() {
    Drawable::onDisable();
    crowdMood.shown = --crowdsShown > 0;
}

// Part i belongs to wall i / 2, where odd walls are corners, and holds the lowest tier if i is
// even, the tiers above if it is odd. Part 5, for instance, is the upper tiers of wall 2, a
// straight side. prepare() relies on this numbering.
void Crowd::build(Ogre::SceneNode& node) {
    const StadiumPlan& p = stadiumPlan(plan);
    const materials::Look look{
        .name = "crowd",
        .vertex = seating::kVertex,
        .fragment = text(seating::kShader, kFragment),
        .textures = {"crowd"},
        .twoSided = true,
        .large = true};
    materials::Look across = look;
    // The define must stand before the code that tests it, so it goes in front of the whole text.
    across.name = "crowd across", across.fragment = "#define ACROSS\n" + look.fragment;
    // A fixed seed, and one generator for all parts: an extra draw anywhere moves the flags and
    // flares that come after it.
    Chance random(19);
    // Parts that are skipped below keep their null pointers, which prepare() tests for.
    flags_.assign(16, nullptr), rows_ = columns_ = flags_, middles_.assign(16, {});
    for (int i = 0; i < 16; ++i) {
        // Made before the skip, so that a missing corner still has its node among the children.
        auto& part = *node.createChildSceneNode();
        if (!p.corners && i / 2 % 2) continue;
        const auto wall = wallOf(p, i / 2);
        middles_[size_t(i)] = pointAt(wall, wall.back().along / 2);
        Shape people, columns, flags;
        // An even part stops after tier 0. An odd one starts at tier 1 and, in a stadium with a
        // single tier, adds nothing.
        for (size_t tier = i % 2; tier < (i % 2 ? p.tiers.size() : 1); ++tier) {
            for (int row = 0; row < p.tiers[tier].rows; ++row) addRow(people, wall, p.tiers[tier], row, int(tier));
            addColumns(columns, wall, p.tiers[tier], int(tier));
            addFlags(flags, wall, p.tiers[tier], random);
        }
        // 0 if there is just one tier, so the odd part then gets no flares.
        const size_t upper = std::min<size_t>(1, p.tiers.size() - 1);
        if (i / 2 % 2 == 0 && size_t(i % 2) <= upper) {   // on the straight sides, above and before the sheets
            constexpr int kBeforeSheets = 3;
            const Tier& tier = p.tiers[size_t(i % 2)];
            Shape flares;
            // On the lowest tier flares keep to rows 1 to 3; above, they spread over nearly the
            // whole tier.
            addFlares(flares, wall, tier, i % 2 ? tier.rows - 2 : kBeforeSheets, random);
            show(part, flares, text("flares ", plan, " ", i), materials::make(kFlares), 70);
        }
        rows_[size_t(i)] =
            show(part, people, text("people ", plan, " ", i), materials::make(look), seating::kCrowdQueue, 1);
        columns_[size_t(i)] =
            show(part, columns, text("people across ", plan, " ", i), materials::make(across), seating::kCrowdQueue, 1);
        flags_[size_t(i)] = show(part, flags, text("flags ", plan, " ", i), materials::make(kFlags), 50, 1);
    }
}

void Crowd::prepare(float share) {
    seating::hideAroundLens(*node(), stadiumPlan(plan), share);
    const Lens* lens = Lens::filming();
    // While no lens films, the view is taken from the origin.
    const Vec3 eye = lens ? lens->object().shown(share).position : Vec3{};
    for (size_t part = 0; part < flags_.size(); ++part) {
        if (!rows_[part]) continue;
        const Vec3 way = flat(middles_[part].at - eye);
        // A strip seen edge-on has no width. Below 0.4 the direction of view is more than about 66
        // degrees away from straight into the stand, so it runs along the rows and the strips
        // across them take over.
        const bool sideways = std::fabs(dot(normalised(way), middles_[part].out)) < 0.4f;
        const bool both = part / 2 % 2 && length(way) < 45;   // a near corner is seen along some rows and across others
        // No flags at all hides the strip; it stays built, so changing over costs nothing but this
        // call.
        rows_[part]->setVisibilityFlags(sideways && !both ? 0 : drawing::SeenScene);
        columns_[part]->setVisibilityFlags(sideways || both ? drawing::SeenScene : 0);
        // Parts 0, 4, 8 and 12. Their flags would poke through the sheets.
        const bool covered = crowdMood.holdsSheets && part % 4 == 0;   // the lowest tier of a straight side
        if (flags_[part]) flags_[part]->setVisibilityFlags(flagsShown && !covered ? drawing::SeenScene : 0);
    }
}

void Crowd::flags(bool shown) { flagsShown = shown; }
