// Some minutes of the random player. For a longer hunt: random-player --seeds 1-20 --minutes 30
#include <gtest/gtest.h>

#include "tests/random/Sittings.hpp"

// Lets a random player with a fixed seed loose on the chosen places and expects no finds. An idle
// run must not pass either, so he has to spend more than 20 seconds there, summed over all the
// places asked for, and press more than 15 things.
static void ExpectNoFinds(const Sittings& sittings) {
    Experience experience = sittings.Play();
    EXPECT_EQ(experience.finds, std::vector<std::string>());
    double there_s = 0;
    for (const std::string& place : sittings.places) there_s += experience.spent_s[place];
    EXPECT_GT(there_s, 20) << experience.Summary();
    EXPECT_GT(experience.pressed.size(), 15) << "he has hardly found anything to press";
}

TEST(RandomPlay, ANewPlayerInTheMenus) { ExpectNoFinds({.seed = 3, .minutes = 3, .places = {"menus"}}); }
TEST(RandomPlay, AVeteranInMatches) { ExpectNoFinds({.seed = 8, .minutes = 2.5f, .places = {"match"}}); }
TEST(RandomPlay, AVeteranAtTableSoccer) { ExpectNoFinds({.seed = 2, .minutes = 2, .places = {"table-soccer"}}); }
TEST(RandomPlay, AVeteranInChallenges) {
    ExpectNoFinds({.seed = 6, .minutes = 2.5f, .places = {"penalty", "bicycle", "free-kick", "keeper", "golden"}});
}
