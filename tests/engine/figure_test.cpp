/*
 * Checks the human figure at three levels: the bare mesh in an extreme posture, a small software
 * picture of it in played clips, and real pixels from a hidden renderer. seen() turns a posture
 * into letters on a centimetre grid, so holes and cloth showing through can be counted without a
 * window. pixelsLike() counts colours in a screenshot instead, and needs an open renderer that has
 * already drawn.
 */
#include "scenery/figures/figure.hpp"

#include <cairo.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "engine/animation/animator.hpp"
#include "engine/animation/clip.hpp"
#include "engine/core.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/loader.hpp"

namespace {
/// How many pixels of the last picture have about this colour.
int pixelsLike(bool (*like)(int r, int g, int b)) {
    const std::string file = testing::TempDir() + "figure.png";
    EXPECT_TRUE(Renderer::shot(file));
    auto* picture = cairo_image_surface_create_from_png(file.c_str());
    int count = 0;
    for (int y = 0; y < cairo_image_surface_get_height(picture); ++y) {
        // Rows are stepped by the stride, as cairo may pad them; a pixel is one 32-bit number with
        // red in bits 16 to 23.
        const auto* row = reinterpret_cast<const uint32_t*>(
            cairo_image_surface_get_data(picture) + y * cairo_image_surface_get_stride(picture));
        for (int x = 0; x < cairo_image_surface_get_width(picture); ++x)
            count += like(int(row[x] >> 16 & 255), int(row[x] >> 8 & 255), int(row[x] & 255));
    }
    cairo_surface_destroy(picture);
    std::filesystem::remove(file);
    return count;
}
// Comparing the channels with each other lets shaded cloth count too: #d01020 is 208, 16, 32, and
// 208 beats both 62 and 94; at half the light 104 still beats 46 and 62. Greys fail.
bool red(int r, int g, int b) { return r > 2 * g + 30 && r > 2 * b + 30; }
bool blue(int r, int g, int b) { return b > 2 * r + 30 && b > g + 40; }

/// What one sees of him, a centimetre from letter to letter, column by column from above: shirt, pants, other, the
/// inside of something (!) or nothing.
std::vector<std::string> seen(const BodyMesh& body, const Posture& posture, float around_deg) {
    constexpr int kSize = 240;
    std::vector<std::string> columns(kSize, std::string(kSize, ' '));
    std::vector<float> nearest(kSize * kSize, -1e9f);
    std::vector<Vec3> places;
    for (const auto& v : posed(body, posture)) {
        // The hips stay in the middle however far a clip walks, but their height is kept, so a
        // crouch stays low. Column 120 is the middle, row 220 is height 0, and a point 1 m up
        // lands in row 120.
        const Vec3 p = turnAbout({0, 1, 0}, around_deg) * (v.at - Vec3{posture.hips.x, 0, posture.hips.z});
        places.push_back({kSize / 2 + p.x * 100, kSize - 20 - p.y * 100, p.z});
    }
    for (const auto& face : body.faces) {
        const Vec3 a = places[face[0]], b = places[face[1]] - a, c = places[face[2]] - a;
        // Rows grow downwards, which flips the sign: a face turned to the viewer has a negative
        // area here, and a positive one is seen from its back. Near zero it stands edge-on and
        // would spoil the divisions below.
        const float area = b.x * c.y - b.y * c.x;
        if (std::fabs(area) < 1e-6f) continue;
        const Vec2 cloth = body.vertices[face[0]].uv;
        // The first corner's place on the texture decides for the whole face: (0.3, 0.5) is pants,
        // (0.3, 0.2) shirt.
        const char what = area > 0 ? '!' : cloth.x > 0.6f || cloth.y > 0.72f ? 'o' : cloth.y < 0.431f ? 's' : 'p';
        const auto [left, right] = std::minmax({0.0f, b.x, c.x});
        const auto [top, bottom] = std::minmax({0.0f, b.y, c.y});
        for (int x = std::max(0, int(a.x + left)); x < std::min(kSize, int(a.x + right) + 1); ++x)
            for (int y = std::max(0, int(a.y + top)); y < std::min(kSize, int(a.y + bottom) + 1); ++y) {
                const float dx = float(x) + 0.5f - a.x, dy = float(y) + 0.5f - a.y;
                // Shares of the corners b and c at the middle of the cell; dividing by the signed
                // area makes them right for both windings. With b = (4, 0), c = (0, 4) and a cell
                // middle 1.5 from a both ways, each is 1.5 * 4 / 16 = 0.375, so the cell is
                // inside.
                const float ofB = (dx * c.y - dy * c.x) / area, ofC = (b.x * dy - b.y * dx) / area;
                const float depth = a.z + ofB * b.z + ofC * c.z;
                // Larger z is nearer to the viewer; at equal depth the earlier face stays.
                if (ofB < 0 || ofC < 0 || ofB + ofC > 1 || depth <= nearest[x * kSize + y]) continue;
                nearest[x * kSize + y] = depth;
                columns[x][y] = what;
            }
    }
    return columns;
}
}   // namespace

TEST(FigureMesh, StaysWholeInEveryPosture) {
    for (const Hair hair : {Hair::Short, Hair::Long}) {
        const BodyMesh body = makeBody(hair, hair == Hair::Long);
        EXPECT_GT(body.faces.size(), 3000u);
        EXPECT_LT(body.faces.size(), 4200u);
        for (const auto& v : body.vertices) {
            float sum = 0;
            for (float weight : v.weights) sum += weight;
            ASSERT_NEAR(sum, 1, 1e-4f);
        }
        Posture raised = bindingPosture();
        raised.turns[bone::LeftArm] = turnAbout({0, 0, 1}, 170);
        raised.turns[bone::RightUpLeg] = turnAbout({1, 0, 0}, -110);
        const auto moved = posed(body, raised);
        for (const auto& face : body.faces)   // no triangle is torn long between limbs
            for (int k = 0; k < 3; ++k) ASSERT_LT(distance(moved[face[k]].at, moved[face[(k + 1) % 3]].at), 0.32f);
    }
}

TEST(FigureMesh, HasNoHolesAndShortsStayUnderTheShirt) {
    Clips::load(ASSETS "/clips");
    const BodyMesh body = makeBody(Hair::Short, false);
    for (const char* name : {"iddle_kneel", "duduk_lemas_merenung", "nvv_crouch", "mx_dance_chicken", "victory",
                             "celeb_dance_minang", "sliding_depan_kiri", "hub.sprint"}) {
        const Clip* clip = Clips::find("player", name);
        ASSERT_TRUE(clip) << name;
        int inside = 0, through = 0;   // square centimetres
        for (const float time : {0.3f, 0.6f, 1.0f})
            for (int side = 0; side < 360; side += 45) {
                const auto columns = seen(body, clip->at(time), float(side));
                for (const std::string& column : columns) inside += int(std::ranges::count(column, '!'));
                if (side < 135 || side > 225) continue;   // in front the thighs may rise into the shirt
                // A patch of pants counts if shirt ends it in all four directions. Legs that come
                // out below the hem end in something else, so they are left alone.
                const auto endInShirt = [&columns](int x, int y, int dx, int dy) {
                    while (columns[x][y] == 'p') x += dx, y += dy;
                    return columns[x][y] == 's';
                };
                for (int x = 0; x < int(columns.size()); ++x)
                    for (int y = 0; y < int(columns.size()); ++y)
                        through += columns[x][y] == 'p' && endInShirt(x, y, 1, 0) && endInShirt(x, y, -1, 0) &&
                                   endInShirt(x, y, 0, 1) && endInShirt(x, y, 0, -1);
            }
        EXPECT_LT(inside, 40) << name;
        EXPECT_LT(through, 15) << name;
    }
}

TEST(FigureLooks, PlayersDifferAndStayThemselves) {
    std::set<std::tuple<int, int, int, int>> looks;
    for (uint64_t seed = 0; seed < 22; ++seed) {
        const Person a = Person::ofSeed(seed), b = Person::ofSeed(seed);
        EXPECT_EQ(a.height, b.height);
        EXPECT_NEAR(a.height, 1, 0.05f);
        // Height goes in as steps of 0.05: 0.97 and 1.02 differ, 1.01 and 1.02 do not. At most
        // four of the 22 seeds may repeat a look.
        looks.insert({a.skin, int(a.hair), a.beard, int(a.height * 20)});
    }
    EXPECT_GT(looks.size(), 17u);
}

TEST(Figure, IsSeenInHisKitAndChangesItWithTheTeam) {
    world.clear();
    SceneFile::assetsFolder(ASSETS);
    ASSERT_EQ(Renderer::open({.width = 320, .height = 240, .hidden = true}), "");
    SceneFile::loadText("test.xml", R"(<object name="Main">
        <Mood/>
        <object name="camera" pos="0 1.2 -4" turn="4 0 0"><Lens view="40"/></object>
        <object name="man" pos="0 0.255 0" turn="0 180 0"><Animator/><Figure kit="Kita" person="3" number="9"/></object>
    </object>)",
                        world.root());
    const auto show = [] {
        // The picture during which the figures became ready may still lack them, so one more
        // follows before anything is counted.
        do {
            world.frame();
            Renderer::draw(1);
        } while (!Figure::allReady());
        world.frame();
        Renderer::draw(1);
    };
    Figure::surface("matBajuKita", "#d01020");
    Figure::surface("matKaosKakiKita", "#d01020");
    show();
    const int seen = pixelsLike(red);
    EXPECT_GT(seen, 800);
    EXPECT_LT(pixelsLike(blue), 50);
    Figure::surface("matBajuKita", "#1030d0");
    show();
    EXPECT_GT(pixelsLike(blue), 500);
    // Not zero, because the second surface made red above is still red.
    EXPECT_LT(pixelsLike(red), seen / 2);
    // The blue must vanish with him, which shows that it came from his kit and not from the
    // backdrop.
    find<Object>("man")->setActive(false);
    show();
    EXPECT_LT(pixelsLike(blue), 50);
    world.clear();
    Renderer::close();
}
