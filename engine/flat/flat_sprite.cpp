#include "engine/flat/flat_sprite.hpp"

#include <algorithm>

#include "engine/scene/exposed.hpp"

static auto flatMaterialExposed = Exposed<FlatMaterial>("FlatMaterial").FIELD(art);
static auto flatSpriteExposed =
    Exposed<FlatSprite>("FlatSprite")
        .FIELD(layer)
        .FIELD(art)
        .FIELD(material)
        .optional()   // else a plain picture
        .FIELD(size)
        .FIELD(radius)
        .FIELD(height)
        .FIELD(repeat)
        .FIELD(tile)
        .FIELD(light)
        .FIELD(spins)
        .FIELD(spin)
        .text("ink", colourField(&FlatSprite::ink))
        .text("fill", colourField(&FlatSprite::fill))
        .text("glow", colourField(&FlatSprite::glow));

Vec2 FlatBounds::nearest(Vec2 p) const {
    return {std::max(min.x, std::min(p.x, max.x)), std::max(min.y, std::min(p.y, max.y))};
}

FlatBounds FlatSprite::bounds() const {
    const Pose pose = object().pose();
    const Vec2 half{size.x * pose.scale.x / 2, size.y * pose.scale.y / 2};
    return {xy(pose.position) - half, xy(pose.position) + half};
}

void FlatSprite::draw(FlatCanvas& canvas) {
    const Pose pose = object().shown(canvas.share);
    const Vec2 middle = canvas.pixelOf(xy(pose.position));
    const float w = std::round(size.x * pose.scale.x * canvas.unit_px);
    const float h = std::round(size.y * pose.scale.y * canvas.unit_px);
    const Rect place{middle.x - w / 2, middle.y - h / 2, w, h};
    const float radius_px = std::min({radius * canvas.unit_px, w / 2, h / 2});
    const float turn_deg = rollOf(pose.turn) + (spins ? float(std::fmod(canvas.now_s * double(spin), 360)) : 0);
    drawAround(canvas, place, radius_px, turn_deg);
    canvas.painter.pushScale(middle, 1, {}, 1, turn_deg);
    if (fill.a > 0) canvas.painter.box(place, {.fill = fill, .radius = radius_px});
    drawArt(canvas, place, radius_px);
    canvas.painter.popScale();
}

void FlatSprite::drawAround(FlatCanvas& canvas, Rect place, float radius_px, float turn_deg) const {
    constexpr Colour kShadow{0.02f, 0, 0.02f, 0.5f};
    constexpr Vec2 kShadowFalls{0.35f, 0.8f};
    constexpr float kGlowReach = 0.55f;   // units
    const auto blur = [&](Colour colour, Vec2 shift, float grown_px, float softness_px) {
        canvas.painter.pushScale(place.centre(), 1, shift, 1, turn_deg);
        canvas.painter.box(
            place.grown(grown_px), {.fill = colour, .radius = radius_px + grown_px, .softness = softness_px});
        canvas.painter.popScale();
    };
    const float height_px = height * canvas.unit_px, reach_px = kGlowReach * canvas.unit_px;
    if (height > 0) blur(kShadow, kShadowFalls * height_px, 0, 2.5f * height_px);
    if (canvas.blooms && glow.a > 0) blur(asLight(glow), {}, reach_px / 2, 3 * reach_px);
}

void FlatSprite::drawArt(FlatCanvas& canvas, Rect place, float radius_px) {
    const std::string& name = material ? material->art : art;
    if (name.empty() || ink.a <= 0) return;
    if (name != pictureOf_) picture_ = canvas.painter.art(pictureOf_ = name);
    const Colour shown = light ? asLight(ink) : ink;
    if (tile > 0) {
        const float tile_px = std::round(tile * canvas.unit_px);
        const Vec2 offset = material ? material->offset : Vec2{};
        const Vec2 back = Vec2{offset.x - std::floor(offset.x), std::ceil(offset.y) - offset.y} * tile_px;
        canvas.painter.pushClip(place);
        canvas.painter.pattern(
            {place.x - back.x, place.y - back.y, place.w + back.x, place.h + back.y}, *picture_, tile_px, shown, 0);
        return canvas.painter.popClip();
    }
    const float step = place.w / float(repeat), overlap = repeat > 1 ? 1 : 0;   // no seam shows
    for (int i = 0; i < repeat; ++i)
        canvas.painter.picture(
            {place.x + float(i) * step, place.y, std::ceil(step) + overlap, place.h}, *picture_, shown, radius_px);
}
