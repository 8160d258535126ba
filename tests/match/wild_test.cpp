// Random presses in every state. For a longer hunt: matches --seeds 1-20 --fits 150 --log
#include <gtest/gtest.h>

#include "tests/matches/WildUser.hpp"

class RandomPresses : public testing::TestWithParam<uint64_t> {};

TEST_P(RandomPresses, LogNoFaultAndLeaveNothingStanding) {
    MatchBench match("average", GetParam());
    WildUser user(match, GetParam());
    EXPECT_EQ(user.Play(30), "");
    EXPECT_GT(user.pressed.size(), 30u) << "he has hardly found anything to press";
}
INSTANTIATE_TEST_SUITE_P(Seeds, RandomPresses, testing::Values(1, 2, 3));
