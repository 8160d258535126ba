/*
 * Plays two scenes at a fixed 35 frames a second and checks which clip or blend the figures show
 * at chosen moments. The fixture empties the shared world before and after a test, and fails a
 * test whose scene left loader reports. Checks build on the time run before them, so changing one
 * wait shifts those that follow.
 */
#include <gtest/gtest.h>

#include "engine/scene/loader.hpp"
#include "legacy/match/AnimationTestActors.hpp"
#include "match/player/MovementTester.hpp"

namespace {
struct ClipScenes : testing::Test {
    void SetUp() override {
        world.clear();
        world.rate(35);
        SceneFile::assetsFolder(ASSETS);
        // Discards reports left from before, so that the check in TearDown speaks of this test's
        // scene alone.
        SceneFile::reports();
    }
    void TearDown() override {
        EXPECT_EQ(SceneFile::reports(), std::vector<std::string>());
        world.clear();
    }
    static void run(float seconds) {
        // Rounds to the nearest whole frame: 0.2 s gives 7 frames, 1.2 s gives 42.
        for (int frames = int(seconds * 35 + 0.5f); frames > 0; --frames) world.frame();
    }
};
}   // namespace

TEST_F(ClipScenes, TheMovementTestGoesRoundThroughBlendAndClips) {
    SceneFile::load("scenes/movement-test.xml", world.root());
    const auto tester = find<MovementTester>("playerTester");
    Animator& body = *tester->object().get<Animator>();
    run(1);
    EXPECT_EQ(tester->object().position(), (Vec3{0, 0.255f, -30}));
    EXPECT_NEAR(tester->object().forward().z, 1, 1e-4f);
    EXPECT_LT(body.posture().hips.y, 0.93f) << "he stands on guard";
    run(3.5f);
    EXPECT_EQ(tester->TestingStep, 1);
    const Vec3 foot = body.bone("RightToeBase").position();
    run(0.2f);
    EXPECT_GT(distance(foot, body.bone("RightToeBase").position()), 0.2f) << "he runs on the spot";
    run(1.6f);
    EXPECT_EQ(tester->TestingStep, 2);
    EXPECT_TRUE(body.current("waving_double"));
    run(1.2f);
    EXPECT_EQ(tester->TestingStep, 3);
    run(1.6f);
    EXPECT_EQ(tester->TestingStep, 4);
    EXPECT_TRUE(body.current("3D_back_run_ori"));
    run(5);
    // The waits add up to 14.1 s by now, and the step after 4 is 1 again.
    EXPECT_EQ(tester->TestingStep, 1);
    EXPECT_TRUE(body.current(Animator::kHub)) << "no clip starts there: the blend takes over";
}

TEST_F(ClipScenes, ActorsRepeatTheirClipsAndSwitchThemEveryFiveSeconds) {
    SceneFile::load("scenes/clip-actors.xml", world.root());
    run(0.5f);
    const auto state = [](const char* name) { return find<Animator>(name)->stateName(); };
    EXPECT_EQ(state("one"), "boxing");
    EXPECT_EQ(state("two"), "samba_dancing");
    EXPECT_EQ(state("three"), "dance_silly");
    EXPECT_EQ(state("four"), "animasi_victory_gangnam");
    EXPECT_EQ(state("five"), "kick");
    // The checks fall at 0.5, 5.5 and 10.5 s, half a second clear of the switches.
    run(5);
    EXPECT_EQ(state("five"), "boxing");
    EXPECT_TRUE(find<Animator>("one")->playing("boxing")) << "begun again after its 3 s";
    run(5);
    EXPECT_EQ(state("five"), "celeb_dada2");

    const auto kicker = find<Player_Script_Custom>("six");
    EXPECT_FALSE(kicker->AnimatorIsPlaying());
    // The log goes to a receiver that drops it during the loop; the former one is put back
    // afterwards.
    const auto before = logTo([](std::string_view) {});
    for (int i = 0; i < 6 * 35; ++i) {
        world.frame();
        kicker->xUpdate();
    }
    logTo(before);
    EXPECT_EQ(kicker->animCounter, 1);
    EXPECT_EQ(kicker->animatorMaxLen, 2.07f);
    EXPECT_EQ(state("six"), "kick");
}
