// Whole runs through a level, played with keys and stick as far as the result and what follows from it.
#include <gtest/gtest.h>

#include "community/leaderboards/TopManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "engine/ui/probe.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "monetisation/RewardManager_Script.hpp"
#include "tests/challenges/Players.hpp"

namespace {

// Plays whole challenge levels through the bench and checks what the result changes: coins, stars,
// top scores, the level that follows and the offers made. MakeTheWinningTry repeats a level with
// changing plans until one gives the winning outcome; OpenResult then waits for the button that
// leads on and opens the result screen. Win joins the two, while Lose lets the attempts pass
// without input. Tests that tap buttons of the result screen need one of these first. The game
// itself is reached through globals, so each test ends with a check that no fault was logged.
class ChallengeRuns : public testing::Test {
protected:
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static InGameExtended& game() { return ChallengeBench::challenge(); }
    static bool IsShown(std::string_view widget) { return Probe::findShown(widget); }
    void Await(std::string_view widget) {
        check(bench.RunUntil([&] { return IsShown(widget); }, 120), widget, " did not come");
        bench.Run(0.5f);
    }
    void Tap(std::string_view button) {
        bench.Tap(button);
        bench.Run(0.5f);
    }
    void OpenResult() {
        game().iklanDisplayPatternStateCurrent = false;
        // Asked anew at each poll, because neither button need be there yet; as long as
        // go-on/result is not shown, over/continue is the one waited for.
        const auto wayOn = [] { return IsShown("go-on/result") ? "go-on/result" : "over/continue"; };
        check(bench.RunUntil([&] { return IsShown(wayOn()); }, 120), "the run does not end");
        Tap(wayOn());
        Await("result/next");
    }
    void Win(std::string_view kind, int level) {
        MakeTheWinningTry(kind, level);
        OpenResult();
    }
    /// At that level, from 0.
    void MakeTheWinningTry(std::string_view kind, int level) {
        // The kind must be one that ChallengePlayers() lists, since the search result is
        // dereferenced unchecked.
        const ChallengePlayer& player = *std::ranges::find(ChallengePlayers(), kind, &ChallengePlayer::kind);
        bench.Start(level);
        const std::vector<Plan> plans = player.watch(bench);
        // Each plan gets up to four tries, beginning in the middle of the list: with 10 plans the
        // first is number 5, after 9 comes 0, and 40 failures end the test.
        for (size_t attempt = 0; attempt < 4 * plans.size(); ++attempt) {
            bench.Start(level);
            player.play(bench, plans[(attempt + plans.size() / 2) % plans.size()], Scatter(dice, 0));
            // Returns at the outcome itself, before the result screen. Win goes on from here with
            // OpenResult; a test can also step in at this moment.
            if (bench.AwaitOutcome() == player.winningOutcome) return;
        }
        check(false, "no plan wins");
    }
    // Nothing is pressed after the start, so each attempt of the first level fails by itself.
    void Lose() {
        bench.Start(0);
        OpenResult();
    }
    // Levels and attempts both count from 0, so a counter of 0 means that no attempt is behind him
    // yet.
    void AwaitFirstTryOf(int level) {
        EXPECT_TRUE(bench.RunUntil([] { return game().challengeOnExecution; }, 10));
        EXPECT_EQ(game().challengeLevelCurrent, level);
        EXPECT_EQ(game().challengeExecutionCounter, 0);
    }
    void Leave() {
        Tap("challenge-play/exit");
        Tap("challenge-result/leaving/yes");
    }

    ChallengeBench bench;
    Chance dice{1};
};

TEST_F(ChallengeRuns, AWonLevelMovesTheTopScoresOfEveryPeriod) {
    bench.Open("volley");
    // Picks the rows with this installation's hash, so rows of other players do not disturb the
    // comparison.
    const auto ownRows = [] {
        std::vector<std::pair<int, int>> found;   // level, coins
        for (const ScoreTop& row : game().topGlobalStatChallenge->rows)
            if (row.hash_id == store().getHashAplikasi()) found.emplace_back(row.level, row.score_kita);
        return found;
    };
    Tap("skill/next");
    bench.Run(3);
    EXPECT_TRUE(ownRows().empty());

    for (const int level : {0, 1}) {
        Win("volley", level);
        // The board counts levels from 1 and keeps a single own row: after level 0 it is {1,
        // coins}, after level 1 {2, coins}. The coins are those of one win, not a sum.
        const std::vector best{std::pair{level + 1, Settingan::getBonusChallengeCoin()}};
        Tap("result/levels");
        Tap("skill/next");
        bench.Run(3);
        EXPECT_EQ(ownRows(), best) << "as the board opens";
        for (const char* period : {"week", "month", "year", "day"}) {
            Tap(text("tips/top/period-", period));
            bench.Run(2);
            EXPECT_EQ(ownRows(), best) << period;
        }
    }
}

TEST_F(ChallengeRuns, TheKeeperWinsByASaveAndLosesByThreeGoals) {
    bench.Open("keeper");
    const int coins = store().GetCoin();
    Lose();
    // Each goal let in is entered as -1, and the third ends the run.
    EXPECT_EQ(game().challengeResultList, std::vector({-1, -1, -1}));
    EXPECT_TRUE(IsShown("challenge-result/lost"));
    EXPECT_FALSE(game().inGame->playersScript[0]->bahagiaMassal);
    EXPECT_EQ(store().GetCoin(), coins);
    EXPECT_EQ(RankManager_Script::GetChallengeLevelLatest(attempts::kKeeping), 0);
    Tap("second-chance/no");
    AwaitFirstTryOf(0);

    Win("keeper", 0);
    EXPECT_TRUE(IsShown("challenge-result/won") && !IsShown("second-chance"));
    EXPECT_TRUE(game().inGame->playersScript[0]->bahagiaMassal);
    EXPECT_EQ(store().GetCoin(), coins + Settingan::getBonusChallengeCoin());
    EXPECT_TRUE(InGameExtended::GetLevelStarAchieve(attempts::kKeeping).starts_with("0xXx1-"));
    Tap("result/next");
    AwaitFirstTryOf(1);
}

TEST_F(ChallengeRuns, WhoLeavesRightAfterTheWinningShotKeepsWhatItBrings) {
    bench.Open("free-kick");
    const int coins = store().GetCoin();
    // Not Win, which would already open the result: here he pauses and leaves between the goal and
    // the result screen.
    MakeTheWinningTry("free-kick", 0);
    Tap("challenge-play/pause");
    Tap("challenge-play/exit");
    // Leaving now leads to the result without a question, and the coins must be there.
    Await("result/next");
    EXPECT_GT(store().GetCoin(), coins);
}

TEST_F(ChallengeRuns, TheLevelsAfterAWinCanBeLeft) {
    // The button and the player's kind can differ: what "golden" opens is played by the "moment"
    // player.
    for (const auto& [button, kind] : {std::pair{"free-kick", "free-kick"}, {"golden", "moment"}}) {
        SCOPED_TRACE(kind);
        bench.Open(button);
        Win(kind, 0);
        Tap("result/levels");
        ASSERT_TRUE(IsShown("skill/next"));
        Tap("skill/close");
        Tap("challenge-result/leaving/yes");
    }
}

TEST_F(ChallengeRuns, AVideoDoublesTheAttemptsOfOneChallengeOnce) {
    bench.Open("header");
    Lose();
    const int coins = store().GetCoin();
    Tap("second-chance/watch");
    Tap("reward/ok");
    // The second report must neither bring the reward window back nor pay coins.
    RewardManager_Script::instance->Klik_Finished_Video_Ads();   // a network that tells it twice
    EXPECT_FALSE(IsShown("reward/ok"));
    EXPECT_EQ(store().GetCoin(), coins);
    Tap("result/next");
    AwaitFirstTryOf(0);
    // The usual three attempts have become six.
    EXPECT_EQ(game().challengeScoreDotsArr.size(), 6u);

    bench.Start(0);
    ASSERT_TRUE(bench.RunUntil([] { return game().challengeExecutionDone; }, 200));
    EXPECT_EQ(game().challengeResultList.size(), 6u);
    OpenResult();
    EXPECT_FALSE(IsShown("second-chance")) << "he has it already";
    Tap("result/leave");   // there is nothing to lose, and no question

    // The doubling belongs to the challenge it was given for; another kind starts with three
    // again.
    bench.Open("volley");
    EXPECT_EQ(game().challengeExecutionCounterMax, 3);
}

TEST_F(ChallengeRuns, FromTheThirdLevelOnAWinAsksForARatingUntilHeHasGivenOne) {
    Settingan::mapSettingFromFirebase(std::map<std::string, std::string>{{"ENABLE_RATING", "1"}}, "ENABLE_RATING");
    bench.Open("header");
    // Level 1 is the second level, as they count from 0, so no question comes yet; level 2 is the
    // first to ask.
    Win("header", 1);
    Tap("result/next");
    EXPECT_FALSE(IsShown("rating/star-2"));

    Win("header", 2);
    Tap("result/next");
    Tap("rating/star-2");
    Tap("rating/send");
    EXPECT_EQ(InGameState_Script::RatingChallengeGet(), 1);
    // An empty problem means that the button can be reached, so the rating window no longer covers
    // it.
    EXPECT_EQ(Probe::reach("skill/next").problem, "");

    Win("header", 2);
    Tap("result/next");
    EXPECT_FALSE(IsShown("rating/star-2"));
}

TEST_F(ChallengeRuns, ARunThatIsBrokenOffLeavesNothingToTheNext) {
    bench.Open("volley");
    bench.Start(0);
    // Breaks off as soon as the counter has run below 2.9, while the start of the level is still
    // under way.
    ASSERT_TRUE(bench.RunUntil([] { return game().challengeCounterTime < 2.9f; }, 10));
    Leave();

    bench.Open("volley");
    bench.Start(0);
    ASSERT_TRUE(bench.RunUntil([] { return game().challengeCounterTime < 2.9f; }, 10));
    EXPECT_FALSE(game().challengePengumpan->enableColliderStatus) << "his body would be in the way of his own pass";

    // Called directly to leave in the middle of loading: 0.4 s later the bar is up, and after the
    // exit the loading must not carry on over the menu.
    game().Klik_Challenge_Open();
    game().Klik_Challenge_Tips_Close();
    bench.Run(0.4f);
    ASSERT_TRUE(IsShown("match-loading/bar"));
    game().Klik_Challenge_Exit_Confirm_Yes();
    bench.Run(2);
    EXPECT_FALSE(IsShown("match-loading/bar"));
    EXPECT_EQ(Probe::reach("tabs/challenge").problem, "");
}

}   // namespace
