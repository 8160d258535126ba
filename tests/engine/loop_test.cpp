#include "engine/control/loop.hpp"

#include <gtest/gtest.h>

#include "engine/control/options.hpp"

TEST(Loop, LogicKeepsItsRateWhateverThePicturesTakeAndNeverJumps) {
    Pace pace;
    int frames = 0;
    for (int picture = 0; picture < 144; ++picture) frames += pace.framesDue(1.0 / 144, 35);
    EXPECT_NEAR(frames, 35, 1);
    EXPECT_EQ(pace.framesDue(0.1, 35) + pace.framesDue(0.1, 35), 7);
    EXPECT_EQ(pace.framesDue(5, 35), 4);   // the machine was busy: the game has slowed down
    EXPECT_LE(pace.framesDue(0.001, 35), 1);
    EXPECT_GE(pace.share(), 0);
    EXPECT_LT(pace.share(), 1);
}

TEST(Loop, OptionsAreReadOrRefusedWithAReason) {
    const auto read = [](std::vector<const char*> words, Options& to) {
        return to.read({const_cast<char* const*>(words.data()), words.size()});
    };
    Options options;
    EXPECT_EQ(read({"--headless", "--seed", "7", "--for", "2.5", "--size", "1920x1080", "--control", "-", "--step"}, options), "");
    EXPECT_TRUE(options.headless && options.step);
    EXPECT_EQ(options.seed, 7u);
    EXPECT_EQ(options.for_s, 2.5f);
    EXPECT_EQ(options.height, 1080);
    for (const auto& wrong : std::vector<std::vector<const char*>>{
             {"--seed"}, {"--seed", "x"}, {"--for", "0"}, {"--size", "10"}, {"--size", "0x5"}, {"play"}, {"--step"}}) {
        Options fresh;
        EXPECT_NE(read(wrong, fresh), "") << wrong[0];
    }
}
