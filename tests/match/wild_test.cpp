// Random presses in every state. For a longer hunt: matches --seeds 1-20 --fits 150 --log
#include <gtest/gtest.h>

#include "tests/matches/WildUser.hpp"

class RandomPresses : public testing::TestWithParam<uint64_t> {};

TEST_P(RandomPresses, LogNoFaultAndLeaveNothingStanding) {
    MatchBench match("average", GetParam());
    WildUser user(match, GetParam());
    constexpr size_t kEnoughWidgets = 30;
    ASSERT_EQ(user.Play(30), "");
    // Where chance leads him changes with every new screen: an unlucky way gets more time.
    for (int more = 0; more < 12 && user.pressed.size() < kEnoughWidgets; ++more) ASSERT_EQ(user.Play(5), "");
    EXPECT_GE(user.pressed.size(), kEnoughWidgets) << "he has hardly found anything to press";
}
INSTANTIATE_TEST_SUITE_P(Seeds, RandomPresses, testing::Values(1, 2, 3));
