#include "scenery/stadium/ground_light.hpp"

#include <cairo.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/chance.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/textures.hpp"
#include "scenery/stadium/stadium_plans.hpp"

namespace groundLight {
namespace {

/// Draws in metres as the broadcast camera sees them: x towards it, z to the right. 1 is full sun, 0 the roof's shade.
struct Pen {
    cairo_t* cairo;

    void light(double share) const { cairo_set_source_rgb(cairo, share, share, share); }
    /// The opening of the roof, moved to where the sun throws it.
    void opening(Vec2 moved) const {
        constexpr double kHalfWide = 58, kHalfLong = 75, kCorner = 30;
        constexpr double kAskew = 0.07;   // the sun never stands quite square to a stand
        const double x = kHalfWide - kCorner, z = kHalfLong - kCorner;
        cairo_save(cairo);
        cairo_translate(cairo, double(moved.x), double(moved.y));
        cairo_rotate(cairo, kAskew);
        cairo_new_path(cairo);
        for (int i = 0; i < 4; ++i) {
            const double right = i == 0 || i == 3 ? 1 : -1, down = i < 2 ? 1 : -1;
            cairo_arc(cairo, right * x, down * z, kCorner, i * M_PI / 2, (i + 1) * M_PI / 2);
        }
        cairo_close_path(cairo);
        cairo_restore(cairo);
    }
    /// A band on both sides of the path, or bars that cross it there.
    void band(double width, double share, std::vector<double> bars = {},
              cairo_line_cap_t ends = CAIRO_LINE_CAP_BUTT) const {
        light(share);
        cairo_set_line_width(cairo, width * 2);
        cairo_set_line_cap(cairo, ends);
        cairo_set_dash(cairo, bars.data(), int(bars.size()), 0);
        cairo_stroke_preserve(cairo);
    }
    void fill(double share) const {
        light(share);
        cairo_fill_preserve(cairo);
    }
    /// Two crossing sets of thin beams all over the ground.
    void lattice(double gap, double width) const {
        light(0);
        cairo_set_dash(cairo, nullptr, 0, 0);
        cairo_set_line_width(cairo, width);
        auto* path = cairo_copy_path(cairo);
        cairo_new_path(cairo);
        for (double at = -240; at < 240; at += gap)
            for (const double way : {-0.62, 0.62}) {
                cairo_move_to(cairo, -100, at - 100 * way);
                cairo_line_to(cairo, 100, at + 100 * way);
            }
        cairo_stroke(cairo);
        cairo_append_path(cairo, path);
        cairo_path_destroy(path);
    }
    /// A palm whose crown's shade lies there; its trunk comes from the sun's side. A low sun draws it out.
    void palm(Vec2 crown, Vec2 toSun, double size, double drawnOut, Chance& random) const {
        cairo_save(cairo);
        cairo_translate(cairo, double(crown.x), double(crown.y));
        cairo_rotate(cairo, std::atan2(double(toSun.y), double(toSun.x)));
        cairo_scale(cairo, drawnOut, 1);
        cairo_set_dash(cairo, nullptr, 0, 0);
        light(0.1);
        cairo_move_to(cairo, 0, 0);
        cairo_curve_to(cairo, 14, 1.6, 30, -1.4, 90, 0.5);
        cairo_set_line_width(cairo, 0.55);
        cairo_stroke(cairo);
        constexpr int kLeaves = 11;
        for (int leaf = 0; leaf < kLeaves; ++leaf) {
            const double way = (leaf + double(random.real(-0.25f, 0.25f))) * 2 * M_PI / kLeaves,
                         reach = size * double(random.real(0.8f, 1.1f)), bend = 0.5;
            const auto to = [&](double along, double turned) {
                return std::pair(std::cos(way + turned) * along * reach, std::sin(way + turned) * along * reach);
            };
            const auto [tipX, tipY] = to(1, bend);
            const auto [ax, ay] = to(0.62, 0.02);
            const auto [bx, by] = to(0.5, bend * 0.95);
            cairo_move_to(cairo, 0, 0);
            cairo_curve_to(cairo, ax * 0.5, ay * 0.5, ax, ay, tipX, tipY);
            cairo_curve_to(cairo, bx, by, bx * 0.4, by * 0.4, 0, 0);
            cairo_fill(cairo);
        }
        cairo_restore(cairo);
    }
    /// The long shade of a thing that stands far out on the sun's side, `aside` from the centre spot, with its head.
    void finger(Vec2 toSun, double aside, double width, double tip, Vec2 head) const {
        cairo_save(cairo);
        cairo_rotate(cairo, std::atan2(double(toSun.y), double(toSun.x)));
        light(0);
        cairo_new_path(cairo);
        cairo_rectangle(cairo, tip, aside - width / 2, 200, width);
        cairo_rectangle(cairo, tip, aside - double(head.x) / 2, double(head.y), double(head.x));
        cairo_fill(cairo);
        cairo_restore(cairo);
    }
};

/// The shade of the stands reaches onto the pitch from its sides, less from its ends: so all of a match is played in
/// both.
Vec2 openingMoved(Vec2 toSun, bool low) {
    return low ? Vec2{toSun.x * -36, toSun.y * -34} : Vec2{toSun.x * -57, toSun.y * -26};
}

void drawShade(const Pen& pen, Shade kind, Vec2 toSun, bool low) {
    const double longer = low ? 1.8 : 1;
    pen.light(kind == Shade::Palms ? 1 : 0);
    cairo_paint(pen.cairo);
    if (kind != Shade::Palms) pen.opening(openingMoved(toSun, low));
    Chance random(7);
    switch (kind) {
    case Shade::Glass:   // the roof ends in a strip of glass between its beams
        pen.band(6 * longer, 0.5);
        pen.band(6 * longer, 0, {0.7, 4.6});
        pen.fill(1);
        pen.band(0.45, 0);
        if (low) pen.finger(toSun, -30, 9, -20, {9, 1}), pen.finger(toSun, 17, 5, -34, {5, 1});
        break;
    case Shade::Sails:   // of canvas, each between two masts
        pen.fill(1);
        pen.band(6.6 * longer, 0.08, {0.01, 13.4 * longer}, CAIRO_LINE_CAP_ROUND);
        if (low) {
            for (const double aside : {-34., -6., 25.}) pen.finger(toSun, aside, 1.1, -30 + aside * 0.4, {7, 5});
        }
        break;
    case Shade::Ruin:   // beams without a roof, and what is left of it
        pen.fill(1);
        pen.band(13 * longer, 0, {0.7, 3.9});
        pen.band(8.5 * longer, 0, {5, 13, 9, 4.2, 3.1, 17, 14, 8});
        pen.band(0.5, 0);
        if (low) pen.finger(toSun, -15, 5, -22, {3, 6}), pen.finger(toSun, 17, 8, -2, {3, 9});
        break;
    case Shade::Lattice:   // glass between crossing beams
        pen.band(19 * longer, 0.6);
        pen.lattice(6.4, 0.8);
        pen.fill(1);
        pen.band(0.6, 0);
        if (low) pen.finger(toSun, -20, 3, -30, {14, 4}), pen.finger(toSun, 16, 3, -18, {14, 4});
        break;
    case Shade::Palms:
        for (const auto& [x, z] : {std::pair{27.f, -44.f}, {12, -27}, {30, -13}, {17, 6}, {33, 17}, {10, 33}, {26, 47}})
            pen.palm(low ? Vec2{x - 16, z} : Vec2{x, z}, toSun, double(random.real(6, 8)), longer, random);
        break;
    }
}

/// The sun is no point: edges are soft.
void soften(std::vector<float>& light, int radius) {
    std::vector<float> line(kTexels);
    const auto blur = [&](float* first, int step) {
        float sum = 0;
        const auto at = [&](int i) { return first[std::clamp(i, 0, kTexels - 1) * step]; };
        for (int i = -radius; i <= radius; ++i) sum += at(i);
        for (int i = 0; i < kTexels; ++i) {
            line[size_t(i)] = sum / float(2 * radius + 1);
            sum += at(i + radius + 1) - at(i - radius);
        }
        for (int i = 0; i < kTexels; ++i) first[i * step] = line[size_t(i)];
    };
    for (int round = 0; round < 2; ++round)
        for (int i = 0; i < kTexels; ++i) blur(&light[size_t(i) * kTexels], 1), blur(&light[size_t(i)], kTexels);
}

/// The shaders' lampsAt() is the same without pools.
float lampsAt(const StadiumPlan& plan, float x, float z) {
    const float far = x * x * 0.00105f + z * z * 0.00052f;
    float light = 0.17f + 0.38f / (1 + 0.6f * far * far);
    for (const Pool& pool : plan.pools) {
        const float dx = (x - pool.x) / pool.radius, dz = (z - pool.z) / pool.radius, d = dx * dx + dz * dz;
        light += pool.bright / (1 + d * d * d);   // flat in its middle, and with an edge
    }
    return light;
}

}   // namespace

std::vector<uint8_t> paint(const StadiumPlan& plan, const Mood& mood) {
    std::vector<float> light(size_t(kTexels) * kTexels);
    if (mood.floodlights > 0) {
        for (int i = 0; i < kTexels * kTexels; ++i) {
            const float x = ((float(i % kTexels) + 0.5f) / kTexels * 2 - 1) * kHalfWidth,
                        z = (1 - (float(i / kTexels) + 0.5f) / kTexels * 2) * kHalfLength;
            light[size_t(i)] = lampsAt(plan, x, z) / kBrightest;
        }
    } else {
        constexpr float kLow = 0.7f;
        const Vec3 toSun = mood.towardsSun();
        const Vec2 way = Vec2{toSun.x, toSun.z} / std::hypot(toSun.x, toSun.z);
        const Pixels drawn = textures::drawn(kTexels, kTexels, [&](cairo_t* cairo) {
            cairo_translate(cairo, kTexels / 2., kTexels / 2.);
            cairo_scale(cairo, kTexels / 2. / double(kHalfWidth), -kTexels / 2. / double(kHalfLength));
            drawShade({cairo}, plan.shade, way, normalised(mood.toSun).y < kLow);
        });
        for (size_t i = 0; i < light.size(); ++i) light[i] = float(drawn.bgra[i] & 255) / 255;
        soften(light, 1);
    }
    std::vector<uint8_t> bytes(light.size());
    for (size_t i = 0; i < light.size(); ++i) bytes[i] = uint8_t(std::clamp(light[i], 0.f, 1.f) * 255 + 0.5f);
    return bytes;
}

}   // namespace groundLight
