/*
 * Shows things that lie in space as flat drawings. SpriteCamera::See turns a place into a pixel,
 * the pixels per unit there and a share of clearness; sprites and strokes draw by these three, and
 * OnPlane goes the other way, from pixel to place. A sprite's drawing and its hit test share
 * PlaceOnScreen, so a click meets what is seen. Graphic passes a colour on to its widget, and
 * PrimaryPointer turns the list of touches into press and release.
 */
#include "legacy/puzzle/Sprites.hpp"

#include <cmath>

#include "engine/input/input.hpp"
#include "engine/ui/ui.hpp"

static auto spriteCameraExposed = Exposed<SpriteCamera>("SpriteCamera").FIELD(fieldOfView);
static auto spriteRendererExposed =
    Exposed<SpriteRenderer>("SpriteRenderer")
        .FIELD(sprite)
        .FIELD(words)
        .FIELD(size)
        .FIELD(shift)
        .FIELD(layer)
        .text("color", colourField(&SpriteRenderer::color));
static auto strokeRendererExposed =
    Exposed<StrokeRenderer>("StrokeRenderer")
        .FIELD(width)
        .FIELD(layer)
        .text("color", colourField(&StrokeRenderer::color))
        .text("points", [](StrokeRenderer& stroke, std::string_view numbers) {
            // The whole text is checked before a point is added: six numbers give two points,
            // seven are refused and leave the stroke as it was.
            std::vector<float> all;
            if (!exposed::assign(all, numbers).empty() || all.size() % 3) return false;
            for (size_t i = 0; i < all.size(); i += 3) stroke.points.push_back({all[i], all[i + 1], all[i + 2]});
            return true;
        });
static auto graphicExposed = Exposed<Graphic>("Graphic").text("color", colourField(&Graphic::color));

float SpriteCamera::UnitPx(float depth) const {
    constexpr float kNarrowest = 1.15f;   // width by height: a narrower window would cut the corners off a large board
    // In a window 920 wide and 1600 high this counts 920 / 1.15 = 800 as the height. At 40 degrees
    // and depth 10 a unit is then 400 / (10 * 0.364), about 110 pixels.
    const float height_px = std::min(Ui::size().y, Ui::size().x / kNarrowest);
    return height_px / 2 / (orthographic ? orthographicSize : depth * std::tan(fieldOfView / 2 * kDegree));
}

SpriteCamera::Seen SpriteCamera::See(Vec3 place, float share) const {
    constexpr float kNearest = 0.5f;
    const Pose pose = object().shown(share);
    const Vec3 own = pose.turn.inverse() * (place - pose.position);
    // Too near or behind, the size is 0, which the drawing code takes as a sign to skip. It also
    // keeps the division by depth away from 0.
    if (own.z < kNearest) return {{}, 0, 0};
    const float unit_px = UnitPx(own.z);
    // Y is negated because pixels count downwards. Fog thins the picture evenly: between 10 and
    // 20, a place at depth 15 is 0.5 clear.
    return {Ui::size() / 2 + Vec2{own.x, -own.y} * unit_px, unit_px,
            fog ? std::clamp((fogEnd - own.z) / (fogEnd - fogStart), 0.f, 1.f) : 1};
}

std::optional<Vec3> SpriteCamera::OnPlane(Vec2 pixel, float height) const {
    const Vec2 aside = (pixel - Ui::size() / 2) / UnitPx(1);
    const Vec3 across = object().turn() * Vec3{aside.x, -aside.y, 0};
    // In perspective the rays leave one point and spread, so the offset bends the direction.
    // Orthographic rays are parallel, so it moves the start instead.
    const Vec3 from = object().position() + (orthographic ? across : Vec3{});
    const Vec3 way = object().forward() + (orthographic ? Vec3{} : across);
    // A level or rising ray gets no answer; this also keeps the divisor below from being 0.
    if (way.y >= 0) return {};
    return from + way * ((height - from.y) / way.y);
}

Rect SpriteRenderer::PlaceOnScreen(const SpriteCamera::Seen& seen, float scale) const {
    // The object's scale enlarges the drawing but not its shift.
    const Vec2 whole = size * (seen.unit_px * scale), middle = seen.pixel + Vec2{shift.x, -shift.y} * seen.unit_px;
    return {middle.x - whole.x / 2, middle.y - whole.y / 2, whole.x, whole.y};
}

bool SpriteRenderer::Covers(Vec2 pixel) const {
    return active() &&
           PlaceOnScreen(SpriteCamera::instance->See(object().position()), object().pose().scale.x).holds(pixel);
}

void SpriteRenderer::draw(FlatCanvas& canvas) {
    constexpr float kDrawnUnit_px = 128;   // one size for all, so that a moving sprite is not painted anew
    const Pose pose = object().shown(canvas.share);
    const auto seen = SpriteCamera::instance->See(pose.position, canvas.share);
    const Rect place = PlaceOnScreen(seen, pose.scale.x);
    if (place.w <= 0 || color.a * seen.clear <= 0 || place.bottom() < 0 || place.y > Ui::size().y) return;
    const Vec2 middle = place.centre(), drawn = size * kDrawnUnit_px;
    Painter& painter = canvas.painter;
    // Painted at 128 pixels a unit and scaled to fit: a sprite 2 units wide is drawn at 256, and
    // 64 pixels on the screen make a scale of 0.25. The early return above has ruled out a width
    // of 0.
    painter.pushScale(middle, place.w / drawn.x, {}, seen.clear, rollOf(pose.turn));
    if (words.empty()) {
        painter.picture(
            {middle.x - drawn.x / 2, middle.y - drawn.y / 2, drawn.x, drawn.y}, *painter.art(sprite), color);
    } else {
        // The height sets the type size, and the text is centred by its own measured width.
        const auto block = painter.layText(words, {.size = drawn.y, .weight = 800});
        painter.text(middle - block->size() / 2, *block, color);
    }
    painter.popScale();
}

void StrokeRenderer::draw(FlatCanvas& canvas) {
    constexpr float kGlowWidth = 1.9f, kGlowCover = 0.3f;
    const Pose pose = object().shown(canvas.share);
    const auto stroke = [&](float wide, Colour colour, float soft) {
        for (size_t i = 1; i < points.size(); ++i) {
            const auto from = SpriteCamera::instance->See(pose * points[i - 1], canvas.share),
                       to = SpriteCamera::instance->See(pose * points[i], canvas.share);
            // A piece with one end behind the camera is left out whole.
            if (from.unit_px <= 0 || to.unit_px <= 0) continue;
            const Vec2 way = to.pixel - from.pixel;
            // Half the width at the mean of both ends: 0.3 units at 90 and 110 pixels a unit give
            // 0.3 * 200 / 4 = 15.
            const float half_px = wide * (from.unit_px + to.unit_px) / 4;
            canvas.painter.pushScale(from.pixel, 1, {}, 1, std::atan2(-way.y, way.x) / kDegree);
            // A line without height, grown by its radius, becomes a bar with round ends. These
            // overlap at shared points and form the joints.
            canvas.painter.box(Rect{from.pixel.x, from.pixel.y, length(way), 0}.grown(half_px),
                               {.fill = colour, .fill2 = colour, .radius = half_px, .softness = 1 + soft * half_px});
            canvas.painter.popScale();
        }
    };
    // The glow goes first, so that the core covers its middle.
    if (emissionColor.a > 0) stroke(width * kGlowWidth, emissionColor.faded(kGlowCover), 1);
    stroke(width, color, 0);
}

void Graphic::SetColor(Colour colour) {
    color = colour;
    auto& widget = *object().get<Widget>();
    // The ink is opaque and the alpha goes in separately, so it isn't applied twice. `color` keeps
    // the unclamped value. The object must have a Widget.
    widget.ink({colour.r, colour.g, colour.b, 1});
    widget.alpha(std::clamp(colour.a, 0.f, 1.f));
}

void PrimaryPointer::Read() {
    const auto down = Input::touches();
    // `held` still tells of the previous read here, so it's updated after both edges. A second
    // read in the same frame would wipe them out, which is why the icons and the camera each keep
    // a pointer of their own.
    wentDown = !held && !down.empty();
    wentUp = held && down.empty();
    held = !down.empty();
    if (held) at = down.front();
}
