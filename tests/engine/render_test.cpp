/*
 * Checks drawing by reading pixels back from a small hidden window, and checks the arithmetic
 * around it, such as lens projection, stand shapes and the choice of quality level, without one. A
 * typical Picture3D test sets up a scene, runs and draws a frame, and looks at the colour of the
 * pixel where Lens::toScreen puts a point, so projection and drawing must agree. The window is
 * shared by the whole suite, while the world and its lens are built anew for each test. Quality
 * and crowdMood keep their state outside the world, so the tests set them themselves.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/core.hpp"
#include "engine/render/capture.hpp"
#include "engine/render/effect.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/render/mood.hpp"
#include "engine/render/renderer.hpp"
#include "engine/render/surface.hpp"
#include "engine/scene/loader.hpp"
#include "scenery/stadium/crowd_mood.hpp"
#include "scenery/stadium/goal.hpp"
#include "scenery/stadium/quality.hpp"
#include "scenery/stadium/stadium_plans.hpp"
#include "scenery/stadium/stature.hpp"

namespace {

constexpr int kWidth = 640, kHeight = 360;

/// A scene of few things, really drawn.
struct Picture3D : testing::Test {
    Lens* lens = nullptr;

    static void SetUpTestSuite() {
        ASSERT_EQ(Renderer::open({.width = kWidth, .height = kHeight, .hidden = true}), "");
    }
    // The world goes before the renderer closes, so no drawn object outlives the window.
    static void TearDownTestSuite() {
        world.clear();
        Renderer::close();
    }
    void SetUp() override {
        world.clear();
        SceneFile::assetsFolder(ASSETS);
        SceneFile::reports();
        load(R"(<object name="light"><Mood exposure="1" hazeReach="100000"/></object>)");
        lens = &world.create("CameraMain").add<Lens>();
        lens->cut({60, 15, -17}, fromAngles({20, -90, 0}), 25);
    }
    // Each test of the suite also fails if SceneFile has something to report at its end, so a
    // complaint about a scene text cannot pass unnoticed.
    void TearDown() override { EXPECT_EQ(SceneFile::reports(), std::vector<std::string>()); }

    static Ref<Object> load(std::string_view xml) { return SceneFile::loadText("test", xml, world.root()); }
    // Taking a picture also moves the world on by one frame, so two shots in a row differ if
    // anything in the scene moves.
    static Bitmap shot() {
        world.frame();
        Renderer::draw(1);
        return capture::window();
    }
};

struct Rgb {
    int r, g, b;
    // Pixels are packed with red in bits 16 to 23, green in 8 to 15 and blue in the lowest eight.
    // The point must lie inside the picture: only the whole index is checked, and an x beyond the
    // row would read another row.
    Rgb(const Bitmap& image, Vec2 at) {
        const uint32_t p = image.pixels.at(size_t(int(at.y) * image.width + int(at.x)));
        r = int(p >> 16 & 255), g = int(p >> 8 & 255), b = int(p & 255);
    }
    // The wide limits leave room for light and smoothing at edges, yet no colour can pass as both
    // red and blue.
    bool red() const { return r > 150 && g < 90 && b < 90; }
    bool blue() const { return b > 150 && r < 90 && g < 90; }
};
// Takes x and y as they are, so toScreen has to count in pixels of the picture that was drawn; z,
// the side of the camera, is dropped.
Vec2 pixelOf(Vec3 p) { return {p.x, p.y}; }

const char* const kRed = R"(<Surface tint="1 0 0" glow="1"/>)";

}   // namespace

TEST(Lens, SeesThePitchAsTheRulesCountIt) {
    world.clear();
    auto& lens = world.create("camera").add<Lens>();
    lens.cut({60, 15, -17}, fromAngles({20, -90, 0}), 25);
    // From 15 m up and looking down by 20 degrees, the middle of the view meets the ground 15 /
    // tan 20° = 41.21 m ahead: 60 - 41.21 = 18.79. The picture counts 1280 by 720 here, so its
    // middle is 640, 360.
    const Vec3 middle = lens.toScreen({18.79f, 0, -17});
    EXPECT_NEAR(middle.x, 640, 1);
    EXPECT_NEAR(middle.y, 360, 1);
    EXPECT_GT(lens.toScreen({18.79f, 0, -10}).x, middle.x) << "a greater z lies further right";
    EXPECT_LT(lens.toScreen({10, 0, -17}).y, middle.y) << "a smaller x lies further up";
    EXPECT_LT(lens.toScreen({90, 15, -17}).z, 0) << "behind the camera";

    // Both parts of the shift are shares of the picture's height: 0.1 of 720 is 72, and 0.2 of 720
    // is 144.
    lens.shift = {0.2f, 0.1f};
    EXPECT_NEAR(lens.toScreen({18.79f, 0, -17}).y, 360 + 72, 1) << "all moves down by a tenth of the picture";
    EXPECT_NEAR(lens.toScreen({18.79f, 0, -17}).x, 640 + 144, 1) << "and right by a fifth of its height";
    // Goes from the screen to the ground and back with the shift still set, so both directions
    // must take it into account.
    const Vec3 ground = lens.onGround({200, 500});
    EXPECT_NEAR(ground.y, 0, 1e-3f);
    const Vec3 back = lens.toScreen(ground);
    EXPECT_NEAR(back.x, 200, 0.1f);
    EXPECT_NEAR(back.y, 500, 0.1f);
    world.clear();
}

TEST(Stands, LeaveRoomForPitchBoardsAndTheBroadcastCamera) {
    for (const char* name : {"standard", "big", "haunted", "mini", "cool"}) {
        const StadiumPlan& plan = stadiumPlan(name);
        // A negative distance means the place lies on the pitch side of the wall.
        for (const Vec3 place : {Vec3{38, 0, 55}, {-42.4f, 0, 54.6f}, {37.1f, 0, -60.2f}})
            EXPECT_LT(wallPlace(plan, place).distance, 0) << name << " stands on " << place.x << " " << place.z;
        for (const Tier& tier : plan.tiers) {   // up to x = 61, people included
            // Tiers are measured from the wall, so x = 61 is turned into a distance by taking off
            // the wall's half width. The height there is the tier's own plus its slope up to that
            // point, with 1.6 for a person; a tier that begins further back is not tested.
            const float behind = std::min(tier.end(), 61 - kWallHalfWidth);
            if (tier.from < behind)
                EXPECT_LT(tier.height + (behind - tier.from) / tier.depth * tier.rise + 1.6f, 12.5f) << name;
        }
    }
}

TEST(Lens, TheOneSwitchedOnLastFilms) {
    world.clear();
    auto &main = world.create("main").add<Lens>(), &keeper = world.create("keeper").add<Lens>();
    EXPECT_EQ(Lens::filming(), &keeper);
    // Switching off the newest lens hands the picture back to the one switched on before it, and
    // with no lens left there is none.
    keeper.object().setActive(false);
    EXPECT_EQ(Lens::filming(), &main);
    world.clear();
    EXPECT_EQ(Lens::filming(), nullptr);
}

TEST_F(Picture3D, ThingsAreDrawnWhereTheLensSaysTheyAre) {
    for (const Vec3 place : {Vec3{18.79f, 0, -17}, {0, 2, -25}, {30, 1, -12}}) {
        // Another shift for each place, so the drawing must follow the shift as toScreen does, not
        // only the lens's place and turn.
        lens->shift = Vec2{place.z / 100, place.y / 10};
        lens->cut(lens->object().position(), lens->object().turn(), lens->view);
        auto mark = load(text(R"(<object name="mark">)", kRed, R"(<Placard size="0.6 0.6"/></object>)"));
        mark->place(place, fromAngles({0, 90, 0}));
        const Bitmap picture = shot();
        EXPECT_TRUE(Rgb(picture, pixelOf(lens->toScreen(place))).red()) << place.x << " " << place.z;
        // The placard reaches 0.3 m to each side, so a metre further along z must show something
        // else.
        EXPECT_FALSE(Rgb(picture, pixelOf(lens->toScreen(place + Vec3{0, 0, 1}))).red());
        destroy(mark);
    }
}

TEST_F(Picture3D, ALineGoesThroughItsPointsAndFollowsThem) {
    const auto object = load(R"(<object name="way"><LineRenderer width="0.4" tint="1 0 0" strength="1"/></object>)");
    const auto isRedAt = [&](Vec3 place) { return Rgb(shot(), pixelOf(lens->toScreen(place))).red(); };
    EXPECT_FALSE(isRedAt({18, 1, -19}));
    // The points are set after the first picture, so the line must take them up while it lives.
    // The second check is the middle of the slanted stretch; the third lies below it, where the
    // line has already climbed to y 3.
    object->get<LineRenderer>()->points = {{18, 1, -22}, {18, 1, -17}, {18, 4, -14}};
    EXPECT_TRUE(isRedAt({18, 1, -19}));
    EXPECT_TRUE(isRedAt({18, 2.5f, -15.5f}));
    EXPECT_FALSE(isRedAt({18, 1, -15}));
}

TEST_F(Picture3D, BoardsReadTheRightWayRoundFromThePitch) {
    // Left half red, right half blue: so it must look on all four sides, to whoever stands before the board.
    Bitmap halves(16, 4);
    for (size_t i = 0; i < halves.pixels.size(); ++i) halves.pixels[i] = i % 16 < 8 ? 0xFFFF0000 : 0xFF0000FF;
    const std::string file = testing::TempDir() + "halves.png";
    ASSERT_TRUE(writePng(halves, file));
    struct Side {
        Vec3 board;
        float yaw;
    };
    // Each yaw turns the board's front to the pitch: at x -42.4 it is 90, which looks along +x.
    // The lens then stands 20 m before that front and looks back with yaw + 180.
    for (const Side side :
         {Side{{-42.4f, 0.5f, 0}, 90}, {{42.4f, 0.5f, 0}, -90}, {{0, 0.5f, 60.2f}, 180}, {{0, 0.5f, -60.2f}, 0}}) {
        auto board = load(R"(<object name="board"><Surface glow="1"/><Placard size="10 1" depth="0.1"/></object>)");
        board->get<Surface>()->picture = file;
        board->place(side.board, fromAngles({0, side.yaw, 0}));
        lens->cut(side.board + board->forward() * 20, fromAngles({0, side.yaw + 180, 0}), 40);
        const Bitmap picture = shot();
        EXPECT_TRUE(Rgb(picture, {kWidth / 2 - 40, kHeight / 2}).red()) << side.yaw;
        EXPECT_TRUE(Rgb(picture, {kWidth / 2 + 40, kHeight / 2}).blue()) << side.yaw;
        destroy(board);
    }
}

TEST_F(Picture3D, ASurfaceChangesAllThatWearItAndAPanelSlidesAlone) {
    load(R"(<object name="scene"><object name="shared"><Surface tint="1 0 0" glow="1"/></object>
        <object name="a" pos="0 2 -20" turn="0 90 0"><Placard size="2 2" surface="shared"/></object>
        <object name="b" pos="0 2 -14" turn="0 90 0"><Placard size="2 2" surface="shared"/></object></object>)");
    const Vec2 a = pixelOf(lens->toScreen({0, 2, -20})), b = pixelOf(lens->toScreen({0, 2, -14}));
    Bitmap picture = shot();
    EXPECT_TRUE(Rgb(picture, a).red() && Rgb(picture, b).red());
    // Only the shared surface is touched, not the placards; both must show the change in the next
    // picture.
    find<Surface>("shared")->tint = {0, 0, 1};
    picture = shot();
    EXPECT_TRUE(Rgb(picture, a).blue() && Rgb(picture, b).blue());

    Bitmap halves(2, 1);
    halves.pixels = {0xFFFF0000, 0xFF0000FF};
    const std::string file = testing::TempDir() + "two.png";
    ASSERT_TRUE(writePng(halves, file));
    // The tint goes back to white first, since the blue one would swallow the red half of the
    // picture.
    find<Surface>("shared")->tint = {1, 1, 1};
    find<Surface>("shared")->picture = file;
    // Half a picture of offset brings the blue half to the left on this panel alone. The two
    // colours meet in the middle of a panel, so the checks look 8 pixels to the left of it.
    find<Placard>("a")->offset = {0.5f, 0};
    picture = shot();
    const auto left = [](Vec2 p) { return Vec2{p.x - 8, p.y}; };
    EXPECT_TRUE(Rgb(picture, left(a)).blue()) << "slid by half a picture";
    EXPECT_TRUE(Rgb(picture, left(b)).red());
}

TEST_F(Picture3D, ANetBulgesWhereItIsStruckAndComesToRest) {
    auto goal = load(R"(<object name="gawang" pos="0 0 -17"><GoalModel/></object>)");
    lens->cut({0, 8, -19.2f}, fromAngles({90, 0, 0}), 40);   // from above, on the upper edge of the net's back
    const auto differs = [](const Bitmap& a, const Bitmap& b) {
        int count = 0;
        for (size_t i = 0; i < a.pixels.size(); ++i)
            count += std::abs(int(a.pixels[i] >> 8 & 255) - int(b.pixels[i] >> 8 & 255)) > 24;
        return count;
    };
    // Without wind the net hangs still, so any difference from the calm picture comes from the
    // strike. The setting is shared, and is put back to 1 at the end for the tests that follow.
    crowdMood.wind = 0;
    shot();
    const Bitmap calm = shot();
    goal->get<GoalModel>()->strike({0.5f, 1, -18.8f}, 20);
    for (int i = 0; i < 3; ++i) world.frame();
    EXPECT_GT(differs(calm, shot()), 300);
    // The clock moves only with world.frame(), so this is 4 s of the world's time, however quickly
    // it is computed.
    for (double end = Clock::now + 4; Clock::now < end;) world.frame();
    EXPECT_LT(differs(calm, shot()), 60);
    crowdMood.wind = 1;
}

TEST_F(Picture3D, EveryEffectBeginsIsSeenAndEnds) {
    lens->cut({0, 2, -12}, fromAngles({0, 0, 0}), 60);
    const Bitmap empty = shot();
    for (const auto& name : effectNames()) {
        auto& object = world.create("effect");
        object.turn(fromAngles({0, 180, 0}));   // some shine forwards only
        // The name is set while the object is inactive, so the effect starts with it when switched
        // on.
        object.setActive(false);
        object.add<Effect>().name = name;
        object.setActive(true);
        bool seen = false;
        // An effect that never ends leaves this loop after 30 s and fails below. Until it is first
        // seen, a picture is taken after every seven frames and any pixel unlike the empty scene
        // counts; afterwards drawing is spared.
        for (double end = Clock::now + 30; Clock::now < end && object.get<Effect>()->playing();) {
            for (int i = 0; i < 7; ++i) world.frame();
            if (!seen) seen = shot().pixels != empty.pixels;
        }
        EXPECT_TRUE(seen) << name;
        EXPECT_FALSE(object.get<Effect>()->playing()) << name;
        destroy(object);
    }
}

TEST_F(Picture3D, TheBallStaysAtTheHandOfAManWhoIsDrawnLarger) {
    const Vec3 foot{5, 0, -3}, hand{0.3f, 1.3f, 0.4f};
    stature::stands(foot);
    // A frame passes between telling where the man stands and asking for the place beside him.
    shot();
    // Measured from the foot, the hand's place must grow by kLarger, as the drawn man does. A ball
    // on the grass keeps its height, and one 3 m away is not moved at all.
    const Vec3 held = stature::besideMen(foot + hand) - foot;
    EXPECT_LT(distance(held, hand * stature::kLarger), 0.05f);
    const Vec3 resting{5.5f, 0.25f, -3}, away{8, 0.25f, -3};
    EXPECT_EQ(stature::besideMen(resting).y, 0.25f) << "it lies on the grass";
    EXPECT_EQ(distance(stature::besideMen(away), away), 0);
}

TEST(Quality, FollowsThePaceOfThePictures) {
    const auto draw = [](double seconds, double each) {
        for (double passed = 0; passed < seconds; passed += each) Quality::picture(each);
    };
    // The level is shared state and each step below starts from where the last one left it, so
    // their order matters. Level 0 is the one for quick pictures; slow ones raise the level.
    Quality::level(0);
    for (int i = 0; i < 400; ++i) Quality::picture(1 / 60.0);
    EXPECT_EQ(Quality::level(), 0);
    for (int i = 0; i < 60; ++i) Quality::picture(0.05);
    EXPECT_EQ(Quality::level(), 1);
    // Single pictures of 2 s between quick ones are taken for loading and leave the level alone,
    // while twenty of 0.8 s in a row, as below, count as real slowness.
    for (int i = 0; i < 100; ++i) Quality::picture(2), Quality::picture(0.025);
    EXPECT_EQ(Quality::level(), 1) << "it was loading";
    for (int i = 0; i < 20; ++i) Quality::picture(0.8);
    EXPECT_EQ(Quality::level(), Quality::kLevels - 1) << "it draws as slowly as that";
    draw(60, 0.022);
    EXPECT_EQ(Quality::level(), Quality::kLevels - 1) << "neither too slow nor with room for more";
    draw(60, 0.012);
    EXPECT_EQ(Quality::level(), 0) << "the machine was busy for a moment only";

    int changes = 0;   // where one level is too much and the next leaves room, it does not swing for ever
    // Below level 2 each picture takes 0.04 s, too slow, and from there on 0.015 s, which invites
    // a step back. Over 600 rounds of one second, exchange keeps the last level so that each
    // change is counted once.
    for (int i = 0, before = 0; i < 60 * 10;
         ++i, changes += Quality::level() != std::exchange(before, Quality::level()))
        draw(1, Quality::level() < 2 ? 0.04 : 0.015);
    EXPECT_LT(changes, 24);
    Quality::beginAnew();
    EXPECT_EQ(Quality::level(), 0);
}
