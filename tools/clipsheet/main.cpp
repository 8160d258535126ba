/*
 * Renders moments of animation clips with a small software rasteriser and lays them out on PNG
 * sheets with cairo. Main loads the clips, paints a player and a keeper, and hands the chosen
 * clips in groups to drawSheet. There eight threads share the cells: each poses a body, projects
 * it, fills its shadow and faces, and copies the halved picture into the sheet. They only read the
 * bodies and clips and write to separate cells, so they need no lock. The cell size and layout are
 * globals that must be settled before the first sheet.
 */
#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <thread>
#include <vector>

#include "engine/animation/clip.hpp"
#include "engine/base/log.hpp"
#include "scenery/figures/figure_paint.hpp"

/// clipsheet ASSETS OUT [PIXELS] [NAME...]: draws eight moments of every clip whose name holds one of the words, six
/// clips a picture, with the game's own bodies. Needs neither window nor graphics card.
namespace {
constexpr int kMoments = 8, kFine = 2;   // drawn twice as large, then halved
// Size of a finished cell in pixels, cells a line, clips a sheet. Camera and Picture read `cell`
// when they are made.
int cell = 200, perLine = 8, clipsPerSheet = 6;

struct Picture {
    int width, height;
    std::vector<Vec3> colours;
    std::vector<float> depths;
    // The depths start at 1e9, farther than anything drawn, so the first face at a pixel wins over
    // the ground.
    Picture(int w, int h)
        : width(w), height(h), colours(size_t(w) * h, {0.25f, 0.50f, 0.21f}), depths(size_t(w) * h, 1e9f) {}
};

struct Camera {
    Quat turn = turnAbout({1, 0, 0}, 10) * turnAbout({0, 1, 0}, -52);
    Vec3 middle{0, 0.92f, 0};
    // With cells of 200 this is 0.46 * 400 = 184, so a cell shows about 2.17 m.
    float pixelsPerMetre = 0.46f * float(cell * kFine);
    Vec3 operator()(Vec3 p, const Picture& picture) const {
        const Vec3 v = turn * (p - middle);
        // Rows count downwards, hence the minus at y. The negated z makes smaller depths nearer,
        // as fill and drawBall expect.
        return {float(picture.width) / 2 + v.x * pixelsPerMetre, float(picture.height) * 0.54f - v.y * pixelsPerMetre,
                -v.z};
    }
};

/// The texture of a man, as the game paints it.
struct Skin {
    int size;
    std::vector<uint32_t> pixels;
    Vec3 at(Vec2 uv) const {
        // The clamp matters at the edge: a coordinate of 1 gives 1024 in a texture of 1024 and
        // must become 1023.
        const int x = std::clamp(int(uv.x * float(size)), 0, size - 1),
                  y = std::clamp(int(uv.y * float(size)), 0, size - 1);
        const uint32_t pixel = pixels[size_t(y) * size_t(size) + size_t(x)];
        return Vec3{float(pixel >> 16 & 255), float(pixel >> 8 & 255), float(pixel & 255)} / 255;
    }
};

void fill(Picture& to, const std::array<Vec3, 3>& at, const std::array<Vec2, 3>& uv, const std::array<float, 3>& light,
          const Skin* skin) {
    // Without a skin the triangle is shadow: it is filled from either side, leaves the depths
    // alone, and `uv` and `light` are not read.
    const bool shadow = !skin;
    const Vec3 a = at[0], b = at[1], c = at[2];
    // Twice the signed area; its sign tells which way round the corners run on the picture, and so
    // which side is seen.
    const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (!shadow && area >= 0) return;   // seen from behind
    // A triangle seen edge-on covers nothing, and the weights below divide by the area.
    if (std::fabs(area) < 1e-6f) return;
    const int left = std::max(0, int(std::min({a.x, b.x, c.x}))),
              right = std::min(to.width - 1, int(std::max({a.x, b.x, c.x})) + 1);
    const int top = std::max(0, int(std::min({a.y, b.y, c.y}))),
              bottom = std::min(to.height - 1, int(std::max({a.y, b.y, c.y})) + 1);
    for (int y = top; y <= bottom; ++y)
        for (int x = left; x <= right; ++x) {
            const float px = float(x) + 0.5f, py = float(y) + 0.5f;
            // The weights of b and c at the pixel's centre. Dividing by the signed area makes them
            // positive inside for both directions of turning, so shadows need no case of their
            // own.
            const float wb = ((px - a.x) * (c.y - a.y) - (py - a.y) * (c.x - a.x)) / area;
            const float wc = ((b.x - a.x) * (py - a.y) - (b.y - a.y) * (px - a.x)) / area;
            const float wa = 1 - wb - wc;
            // A centre exactly on an edge counts as inside, so neighbouring faces leave no gap
            // between them.
            if (wa < 0 || wb < 0 || wc < 0) continue;
            const size_t i = size_t(y) * to.width + x;
            if (shadow) {
                // One fixed colour instead of darkening, so that overlapping faces do not make the
                // shadow deeper in places.
                to.colours[i] = {0.15f, 0.33f, 0.13f};
                continue;
            }
            const float depth = wa * a.z + wb * b.z + wc * c.z;
            if (depth >= to.depths[i]) continue;
            to.depths[i] = depth;
            to.colours[i] =
                skin->at(uv[0] * wa + uv[1] * wb + uv[2] * wc) * (light[0] * wa + light[1] * wb + light[2] * wc);
        }
}

// A flat disc of 0.11 m radius, about 20 fine pixels at the usual size. Its middle's depth stands
// for the whole disc, so nearer parts of the man hide it.
void drawBall(Picture& to, const Camera& camera, Vec3 place) {
    const Vec3 middle = camera(place, to);
    const float radius = 0.11f * camera.pixelsPerMetre;
    for (int y = std::max(0, int(middle.y - radius)); y < std::min(to.height, int(middle.y + radius)); ++y)
        for (int x = std::max(0, int(middle.x - radius)); x < std::min(to.width, int(middle.x + radius)); ++x)
            if (std::hypot(float(x) - middle.x, float(y) - middle.y) < radius &&
                middle.z < to.depths[size_t(y) * to.width + x])
                to.colours[size_t(y) * to.width + x] = {1, 0.9f, 0.3f};
}

struct Man {
    BodyMesh body;
    Skin skin;
};

Picture drawFigure(const Man& man, const Clip& clip, float time, bool contact) {
    Picture picture(cell * kFine, cell * kFine);
    Camera camera;
    const Posture posture = clip.at(time);
    camera.middle.x = posture.hips.x * 0.85f;   // follows, but lets one see that he moves
    camera.middle.z = posture.hips.z * 0.85f;
    // Rises only with hips above 1 m, as in a jump: hips at 1.5 m lift the view by 0.35 m, less
    // than the man himself rises.
    camera.middle.y += std::max(posture.hips.y - 1, 0.0f) * 0.7f;
    const auto vertices = posed(man.body, posture);
    const Vec3 sun = normalised(Vec3{0.35f, 0.8f, 0.5f});
    std::vector<Vec3> flat, seen;
    std::vector<float> lights;
    for (const auto& v : vertices) {
        seen.push_back(camera(v.at, picture));
        // Slides the vertex along the sunlight down to height 0, which gives its place in the
        // shadow; a vertex already on the ground stays.
        flat.push_back(camera(v.at - sun * (v.at.y / sun.y), picture));
        // 0.45 reaches even the sides turned away, and full sun adds 0.75. The sum may pass 1;
        // copyCell cuts it off.
        lights.push_back((0.45f + 0.75f * std::max(dot(v.normal, sun), 0.0f)) * v.shade);
    }
    // All shadow faces come before the body, for they ignore depth and would paint over it.
    for (const auto& [a, b, c] : man.body.faces) fill(picture, {flat[a], flat[b], flat[c]}, {}, {}, nullptr);
    for (const auto& [a, b, c] : man.body.faces)
        fill(picture, {seen[a], seen[b], seen[c]}, {vertices[a].uv, vertices[b].uv, vertices[c].uv},
             {lights[a], lights[b], lights[c]}, &man.skin);
    if (contact)
        for (const Contact& to : clip.contacts()) drawBall(picture, camera, to.place);
    return picture;
}

void copyCell(const Picture& from, cairo_surface_t* sheet, int column, int row) {
    unsigned char* data = cairo_image_surface_get_data(sheet);
    const int stride = cairo_image_surface_get_stride(sheet);
    for (int y = 0; y < cell; ++y)
        for (int x = 0; x < cell; ++x) {
            Vec3 sum;
            // Runs over the block of fine pixels belonging to one pixel: for i = 0 to 3 the
            // offsets (row, column) are (0,0), (0,1), (1,0), (1,1).
            for (int i = 0; i < kFine * kFine; ++i)
                sum += from.colours[size_t(y * kFine + i / kFine) * from.width + x * kFine + i % kFine];
            sum = sum / (kFine * kFine);
            unsigned char* pixel = data + (row * cell + y) * stride + (column * cell + x) * 4;
            // The bytes lie as blue, green, red on a little-endian machine, so the channels are
            // taken from z to x.
            for (int channel = 0; channel < 3; ++channel)
                pixel[channel] =
                    (unsigned char)(std::clamp(channel == 0   ? sum.z
                                               : channel == 1 ? sum.y
                                                              : sum.x,
                                               0.0f, 1.0f) *
                                    255);
            pixel[3] = 255;
        }
}

void drawSheet(const std::vector<Clips::Entry>& entries, const std::string& file, const Man& player,
               const Man& keeper) {
    const int rows = int(entries.size());
    // Eight moments at eight a line need one line for each clip; at four a line they need two.
    cairo_surface_t* sheet =
        cairo_image_surface_create(CAIRO_FORMAT_RGB24, perLine * cell, rows * kMoments / perLine * cell);
    std::vector<std::jthread> threads;
    for (int worker = 0; worker < 8; ++worker)
        threads.emplace_back([&, worker] {
            // Each worker takes every eighth cell from its own number on, so no cell is drawn
            // twice.
            for (int i = worker; i < rows * kMoments; i += 8) {
                const auto& [figure, clip] = entries[i / kMoments];
                // A loop ends where it begins, so its moments are eighths and stop at 0.875. Other
                // clips are divided by seven, which puts the last moment at the very end, 1.
                const int steps = clip->loops() ? kMoments : kMoments - 1;
                float time = float(i % kMoments) / float(steps);
                bool contact = false;   // the moment nearest to a contact is moved onto it
                for (const Contact& to : clip->contacts())
                    if (std::fabs(to.time - time) <= 0.5f / float(steps)) time = to.time, contact = true;
                copyCell(drawFigure(figure == "keeper" ? keeper : player, *clip, time, contact), sheet, i % perLine,
                         i / perLine);
            }
        });
    // Destroying the threads joins them; only then is the sheet complete and free for the pen.
    threads.clear();
    // Cairo must be told that the pixels were changed behind its back before it draws on them.
    cairo_surface_mark_dirty(sheet);
    cairo_t* pen = cairo_create(sheet);
    cairo_set_source_rgb(pen, 1, 1, 1);
    cairo_set_font_size(pen, 14);
    for (int row = 0; row < rows; ++row) {
        const auto& [figure, clip] = entries[row];
        cairo_move_to(pen, 6, row * kMoments / perLine * cell + 16);
        char title[200];
        std::snprintf(title, sizeof title, "%s/%s  %.2f s%s", figure.c_str(), clip->name().c_str(),
                      double(clip->length_s()), clip->loops() ? " loop" : "");
        cairo_show_text(pen, title);
    }
    cairo_destroy(pen);
    cairo_surface_write_to_png(sheet, file.c_str());
    cairo_surface_destroy(sheet);
}
}   // namespace

int main(int count, char** words) {
    if (count < 3) {
        std::fprintf(stderr, "clipsheet ASSETS OUT [NAME...]\n");
        return 2;
    }
    Clips::load(std::string(words[1]) + "/clips");
    int firstName = 3;
    // A third word counts as the cell size only if it is a number from 100 up. A name gives 0 in
    // atoi and stays the first name.
    if (count > 3 && std::atoi(words[3]) >= 100) cell = std::atoi(words[firstName++]);
    // Large cells get a sheet for each clip: at 400 it measures 1600 x 800 pixels.
    if (cell > 300) perLine = 4, clipsPerSheet = 1;
    const Person tall{.skin = 2}, dark{.skin = 4, .hair = Hair::Faded, .beard = 1};
    const Man player{makeBody(tall.hair, false), {1024, paintFigure(tall, {.name = "OSTEN", .number = 22}, 1024)}};
    const Clothes yellow{.shirt = "#f2c31b", .shorts = "#202024", .socks = "#f2c31b", .gloves = "#f4f4f8", .number = 1};
    const Man keeper{makeBody(dark.hair, true), {1024, paintFigure(dark, yellow, 1024)}};
    std::printf("body: %zu triangles, %zu vertices\n", player.body.faces.size(), player.body.vertices.size());
    std::vector<Clips::Entry> chosen;
    int sheets = 0;
    // Draws what has gathered and empties the list. With nothing gathered it does nothing, so the
    // last call after a full sheet makes no empty picture.
    const auto finish = [&] {
        if (chosen.empty()) return;
        const std::string file = text(words[2], "/clips-", ++sheets, ".png");
        drawSheet(chosen, file, player, keeper);
        std::printf("%s\n", file.c_str());
        chosen.clear();
    };
    for (const auto& entry : Clips::all()) {
        // Without names every clip is wanted. The words are sought in "figure/clip", so "keeper"
        // brings all clips of that figure.
        const bool wanted = firstName == count || std::any_of(words + firstName, words + count, [&](const char* word) {
                                return text(entry.figure, "/", entry.clip->name()).find(word) != std::string::npos;
                            });
        if (!wanted) continue;
        chosen.push_back(entry);
        if (int(chosen.size()) == clipsPerSheet) finish();
    }
    finish();
}
