#include "scenery/figures/figure.hpp"

#include <cairo.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <filesystem>
#include <set>

#include "engine/animation/animator.hpp"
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
        const auto* row = reinterpret_cast<const uint32_t*>(
            cairo_image_surface_get_data(picture) + y * cairo_image_surface_get_stride(picture));
        for (int x = 0; x < cairo_image_surface_get_width(picture); ++x)
            count += like(int(row[x] >> 16 & 255), int(row[x] >> 8 & 255), int(row[x] & 255));
    }
    cairo_surface_destroy(picture);
    std::filesystem::remove(file);
    return count;
}
bool red(int r, int g, int b) { return r > 2 * g + 30 && r > 2 * b + 30; }
bool blue(int r, int g, int b) { return b > 2 * r + 30 && b > g + 40; }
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

TEST(FigureLooks, PlayersDifferAndStayThemselves) {
    std::set<std::tuple<int, int, int, int>> looks;
    for (uint64_t seed = 0; seed < 22; ++seed) {
        const Person a = Person::ofSeed(seed), b = Person::ofSeed(seed);
        EXPECT_EQ(a.height, b.height);
        EXPECT_NEAR(a.height, 1, 0.05f);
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
    EXPECT_LT(pixelsLike(red), seen / 2);
    find<Object>("man")->setActive(false);
    show();
    EXPECT_LT(pixelsLike(blue), 50);
    world.clear();
    Renderer::close();
}
