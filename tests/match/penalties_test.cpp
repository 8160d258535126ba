// Penalty practice, by real presses. The shoot-out of a drawn match: cups_test.cpp.
#include <gtest/gtest.h>

#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/MatchSchedule.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/render/lens.hpp"
#include "engine/render/surface.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/StadiumCrowd.hpp"
#include "modes/penalties/PenaltyRules.hpp"
#include "scenery/figures/figure.hpp"
#include "tests/matches/PenaltyHands.hpp"

// Checks the rule that ends a shoot-out, then plays penalty practice through its buttons and keys.
// The table test feeds standings straight into the rule. The tests on the fixture share one
// running game: Open picks the teams and walks through the forms, PenaltyHands aims and strikes,
// and the score, coins, saved level and keeper are then read back from the game. Open has to come
// before a kick, and a test that wants a weaker or a fixed shot changes hands.way between kicks.
TEST(PenaltyRules, AShootOutEndsOnlyAfterAPairOfKicks) {
    const struct {
        // A row holds the kicks of both sides, then the goals of both. {3, 3, 3, 0} is over
        // because two kicks cannot make up three goals, while {3, 3, 2, 0} can still be levelled.
        // {5, 4, 5, 3} is out of reach, yet it waits for the fifth kick of the other side, as {7,
        // 6, 6, 5} waits for the seventh.
        penalty::Standing now;
        bool decided;
    } cases[] = {
        {{2, 2, 2, 0}, false}, {{3, 3, 3, 0}, true},  {{3, 3, 2, 0}, false}, {{4, 4, 1, 3}, true},
        {{4, 4, 3, 2}, false}, {{5, 4, 5, 3}, false}, {{5, 5, 4, 4}, false}, {{5, 5, 3, 4}, true},
        {{7, 6, 6, 5}, false}, {{7, 7, 6, 5}, true},
    };
    for (const auto& [now, decided] : cases)
        EXPECT_EQ(penalty::IsDecided(now), decided) << now.ours << ":" << now.theirs << " after " << now.ourKicks;
}

namespace {
class Penalties : public testing::Test {
protected:
    // The id under which both the saved level and the list of played challenges are checked.
    static constexpr int kPractice = GlobalClass::GAME_ID_CHALLENGE_PINALTI;

    void SetUp() override {
        // The schedule has to be filled before the hub is hidden and the teams are waited for. A
        // fatal failure here keeps gtest from running the test body, so no test goes on with an
        // unset game.
        ASSERT_TRUE(bench.RunUntil([] { return !MatchSchedule::listSchedule.empty(); }, 90));
        bench.wayIn->object().setActive(false);   // and the scripted user with it
        MatchManager_Script::instance->HideAll();
        game = InGameState_Script::instance.get();
        ASSERT_TRUE(bench.RunUntil([&] { return game->AreTeamsReady(); }, 20));
    }
    // A fault that was logged on the way fails the test even if its own expectations hold.
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    // Lets 0.4 s pass before the press and 0.1 s after it, so that taps can follow one another
    // through windows that open in turn. The assertion leaves only Tap: after a miss the calling
    // test goes on.
    void Tap(std::string_view button) {
        bench.Run(0.4f);
        ASSERT_TRUE(Hands::Tap(button)) << button << " is not among " << testing::PrintToString(Probe::tappable());
        bench.Run(0.1f);
    }
    /// At the highest level that is open.
    void Open() {
        // Both teams are set before the click that opens the challenge. The list needs at least
        // two entries.
        const auto& teams = BundleManager_Script::instance->listTeam;
        ClassRuntime::instance->SetPropsKita(teams[0]->id);
        ClassRuntime::instance->SetPropsLawan(teams[1]->id);
        AppManager_Script::instance->_Click_Pinalti();
        Tap("challenge-form/start");
        Tap("challenge-levels/penalty/next");
        // The tips are gone through only if their window is up, so Open works with and without
        // them.
        if (game->pinaltiTips->active()) hands.GoOnAt("tips");
    }
    void Leave() {
        hands.Hold("Escape", 0.03f);
        Tap("penalty-windows/leaving/yes");
    }
    /// Of so many kicks of one side, taken one after the other.
    int Goals(bool ours, int kicks) {
        // Sets up every kick by hand. Left to itself the game would let the two sides kick in
        // turn, and the count would mix takers and keepers.
        int goals = 0;
        for (int i = 0; i < kicks; ++i) {
            game->pinaltiTimKita = ours;
            game->pinaltiStarted = false;
            game->pinaltiCounterTime = 0.5f;
            game->_Click_Pinalti_Init_Next();
            goals += hands.Kick();
        }
        return goals;
    }

    MatchBench bench;
    // Built from bench, so it has to stay declared after it.
    PenaltyHands hands{bench, PenaltyHands::kWell};
    Ref<InGameState_Script> game;
};

TEST_F(Penalties, AWonLevelPaysOnceAndOpensTheNext) {
    ClassRuntime::instance->SetLevel(9);   // of whatever was opened last
    Open();
    // Open must replace the 9 set above, or practice would begin at the level of some other
    // challenge.
    EXPECT_EQ(ClassRuntime::instance->level, 0);
    const int coins = store().GetCoin();
    hands.PlayToTheEnd();
    // Fatal, because the sums below make sense only for a won level.
    ASSERT_GT(game->pinaltiSkorKita, game->pinaltiSkorLawan);
    // A 1 in the list stands for a goal, so the ones have to add up to the score.
    EXPECT_EQ(std::ranges::count(game->pinaltiKickerKitaResultList, 1), game->pinaltiSkorKita);
    // With four goals this is four times the goal bonus plus one bonus for the level.
    const int earned =
        game->pinaltiSkorKita * Settingan::getBonusChallengeCoinPerGolPinalti() + Settingan::getBonusChallengeCoin();
    EXPECT_EQ(store().GetCoin(), coins + earned) << "as soon as they are decided: he may close the game";
    EXPECT_EQ(RankManager_Script::GetChallengeLevelLatest(kPractice), 1);
    hands.GoOnAt("to-result");
    hands.GoOnAt("result");
    EXPECT_EQ(game->popupChallengeBonusCoinText->text(), text(earned));
    // Compared a second time after the result windows: showing the bonus must not pay it again.
    EXPECT_EQ(store().GetCoin(), coins + earned);
    hands.AwaitControls();
    EXPECT_EQ(game->challengeLevelCurrent, 1) << "the next level begins at once";
    EXPECT_EQ(RankManager_Script::GetChallengeLevelLatest(kPractice), 1);
    EXPECT_TRUE(store().getData("LEVEL_SCORE_ACHIEVE_1202", "").starts_with("0xXx1-1xXx0-"));
    EXPECT_EQ(AppManager_Script::instance->cbmListChallenge.back(), kPractice);
}

TEST_F(Penalties, ALostLevelStartsAgainAtOnceAndCanBeLeft) {
    Open();
    // Changed after Open and before the first kick, so the whole level is played badly.
    hands.way = PenaltyHands::kBadly;
    hands.PlayToTheEnd();
    ASSERT_LT(game->pinaltiSkorKita, game->pinaltiSkorLawan);
    const int level = game->challengeLevelCurrent;
    hands.GoOnAt("to-result");
    hands.GoOnAt("result");
    hands.AwaitControls();
    EXPECT_EQ(game->challengeLevelCurrent, level);
    // Scores do not go below zero, so a sum of 0 means that both began anew.
    EXPECT_EQ(game->pinaltiSkorKita + game->pinaltiSkorLawan, 0);
    hands.Kick();
    Leave();
    // He left straight after a kick. Ten seconds give whatever that kick still had under way the
    // time to bring the window back, which it must not.
    bench.Run(10);
    EXPECT_FALSE(game->OnGameMode || game->popupPinalti->active());
}

TEST_F(Penalties, TheStandsHoldTheirBreathUntilTheBallIsStruck) {
    Open();
    const auto& audio = *AudioManager_Script::instance;
    const Source& shouts = *findAll<StadiumCrowd>().at(0)->shouting;
    const auto sings = [&] { return audio.audioSourceYel2->playing() || audio.audioSourceIntro->playing(); };
    for (int kick = 0; kick < 4; ++kick) {   // the user's and the computer's in turn
        // Measured anew for each kick, while the taker is not ready yet. The shouting must then
        // fall below a third of this peak: from 0.9 to under 0.3.
        float loudest = 0;
        bool sang = false;
        ASSERT_TRUE(bench.RunUntil(
            [&] {
                loudest = std::max(loudest, shouts.volume());
                sang = sang || sings();
                return game->pinaltiGameControl->active() || game->pinaltyLawanReady;
            },
            15));
        EXPECT_TRUE(sang || kick > 0) << "until he is ready";
        // On his own turn three seconds pass without a press, so the ball stays unstruck. The
        // computer strikes by itself, so there the wait ends at the moment its kick starts.
        if (game->pinaltiTimKita) bench.Run(3);
        else ASSERT_TRUE(bench.RunUntil([&] { return game->pinaltiStarted; }, 15));
        EXPECT_LT(shouts.volume(), loudest / 3) << kick;
        EXPECT_FALSE(sings()) << kick;
        // A roar is told from other sounds by its length: a clip of six seconds or more must not
        // be sounding.
        for (const auto& clip : audio.audioSourceCenter->sounding()) EXPECT_LT(length(*clip), 6) << "no roar";
        hands.Kick(), hands.AwaitNextKick();
    }
}

TEST_F(Penalties, ThePictureCutsFromTheComputersKickToTheUsers) {
    constexpr float kClearOfGoal_z = -45;
    Open();
    // One kick of each side, after which it is the user's turn again. No time runs before the
    // camera is read, so a slow flight back would be caught under way.
    for (int kick = 0; kick < 2; ++kick) hands.Kick(), hands.AwaitNextKick();
    ASSERT_TRUE(game->pinaltiTimKita);
    EXPECT_GT(Lens::filming()->object().position().z, kClearOfGoal_z) << "it flies through net and keeper";
}

TEST_F(Penalties, WhoLeavesWhileAheadHasWonNothing) {
    RankManager_Script::SaveChallengeLevel(kPractice, 40);
    Open();
    // A saved level beyond the last one opens the last: 40 becomes 14.
    EXPECT_EQ(game->challengeLevelCurrent, 14);
    const int coins = store().GetCoin();
    hands.AwaitControls();
    hands.Hold("Escape", 0.03f);
    Tap("penalty-windows/leaving/no");
    EXPECT_EQ(game->keeper->get<Figure>()->kit, "LawanKiper");

    // Aimed 0 m aside with the key held for 0.25 s, so the target has to lie in the middle of the
    // goal.
    hands.way = {0, 0.25f, false};   // he does not touch the stick
    hands.Kick();
    EXPECT_NEAR(game->goalTarget.x, 0, 0.01f);
    EXPECT_LT(game->goalTarget.z, -55);
    // Set by hand, so that he is ahead however the kick went.
    game->pinaltiSkorKita = 1;
    const auto played = AppManager_Script::instance->cbmListChallenge.size();
    const int challenges = InGameState_Script::GetChallengeBeforeMatchNum();
    Leave();
    bench.Run(10);
    EXPECT_EQ(AppManager_Script::instance->cbmListChallenge.size(), played)
        << "nor done anything for the day's mission";
    EXPECT_EQ(InGameState_Script::GetChallengeBeforeMatchNum(), challenges) << "nor for the first match";
    EXPECT_FALSE(game->OnGameMode || game->popupPinalti->active());
    EXPECT_EQ(store().GetCoin(), coins);
    EXPECT_EQ(store().getData("LEVEL_SCORE_ACHIEVE_1202", "").find("xXx1"), std::string::npos);
    // On his turn the keeper wore the opponents' kit; leaving has to give him back his own.
    EXPECT_EQ(game->keeper->get<Figure>()->kit, "KitaKiper");
}

TEST_F(Penalties, WhoLeavesRightAfterTheDecidingKickKeepsWhatItBrings) {
    Open();
    const int coins = store().GetCoin();
    while (hands.Kick(), !penalty::HasDecidingOutcome(*game)) hands.AwaitNextKick();
    // The loop above kicks first and asks afterwards, so it stops right at the deciding kick,
    // before the next one is awaited.
    ASSERT_GT(game->pinaltiSkorKita, game->pinaltiSkorLawan);
    // Two presses, so that a window opened by the first would be answered by the second. The
    // result must still come up and pay.
    for (int press = 0; press < 2; ++press) hands.Hold("Escape", 0.2f);
    hands.GoOnAt("to-result");
    hands.GoOnAt("result");
    EXPECT_GT(store().GetCoin(), coins);
}

TEST_F(Penalties, TheStadiumShowsTheCrestsOfBothTeams) {
    Open();
    const auto& hub = *MatchManager_Script::instance;
    const auto& teams = *ClassRuntime::instance;
    EXPECT_EQ(hub.matTeamKita->picture, StorageManager_Script::FindImage(false, teams.teamBundleKita->logo));
    EXPECT_EQ(hub.matTeamLawan->picture, StorageManager_Script::FindImage(false, teams.teamBundleLawan->logo));
}

TEST_F(Penalties, TheFootMeetsTheBall) {
    Open();
    hands.AwaitControls();
    hands.Hold("Space", 0.2f);
    // Starts far above the limit and keeps the smallest distance of the frames up to the outcome.
    // It is measured flat, so the height of the foot does not count.
    float nearest_m = 10;
    ASSERT_TRUE(bench.RunUntil(
        [&] {
            const Vec3 toes = game->pinaltiExecutor->foot_bone.position();
            nearest_m = std::min(nearest_m, flatDistance(toes, game->pinaltiTitikPutih->position()));
            return game->pinaltiGlobalStep == penalty::kOutcome;
        },
        3));
    EXPECT_LT(nearest_m, 0.3f);
}

TEST_F(Penalties, TheLastLevelsKeeperHoldsWhatTheFirstLetsIn) {
    Open();
    hands.way = {1.5f, 0.3f, false};
    const int atFirst = Goals(true, 10);
    game->challengeLevelCurrent = 14;
    // Of ten equal shots the last keeper must hold at least three more: if nine went in at first,
    // at most six may now.
    EXPECT_LE(Goals(true, 10) + 3, atFirst);
    hands.way = {3.2f, 0.3f, false};
    EXPECT_GE(Goals(true, 10), 4) << "but not each shot into a corner, now left, now right";
    int weakOnes = 0;
    // Two aims, three strengths and three kicks of each make the 18, still against the last
    // level's keeper.
    for (const float aside_m : {0.6f, 1.5f})
        for (const float hold_s : {0.17f, 0.2f, 0.23f}) {
            hands.way = {aside_m, hold_s, false};
            weakOnes += Goals(true, 3);
        }
    EXPECT_LE(weakOnes, 6) << "of 18 that come half high and near him";
}

TEST_F(Penalties, TheLastLevelsTakersBeatADiveThatHoldsTheFirsts) {
    Open();
    const int atFirst = Goals(false, 20);
    game->challengeLevelCurrent = 14;
    // The user's dives stay the same in both rounds and only the level differs: 8 goals at first
    // ask for at least 13 now.
    EXPECT_GE(Goals(false, 20), atFirst + 5);
}

TEST_F(Penalties, ThePauseStopsTimeUntilItIsEnded) {
    Open();
    hands.AwaitControls();
    for (const char* wayOut : {"P", "Escape"}) {
        Tap("penalties/pause");
        const double paused_s = Clock::now;
        bench.Run(1);
        // The bench runs on for a second, but game time must not move at all, hence the exact
        // comparison.
        EXPECT_EQ(Clock::now, paused_s);
        hands.Hold(wayOut, 0.03f);
        bench.Run(1);
        EXPECT_GT(Clock::now, paused_s) << wayOut;
    }
    hands.Kick();
}

TEST_F(Penalties, AWindowThatOpensDuringTheChargeTakesNoKick) {
    Open();
    hands.AwaitControls();
    // A second pair of hands keeps Space down while the first presses another key. Its Hold sets
    // the key down or up instead of timing it.
    Hands keys;
    for (const char* window : {"1", "2", "P", "Escape"}) {
        keys.Hold("Space", true);
        bench.Run(0.1f);
        hands.Hold(window, 0.03f);
        // Letting go is what would strike the ball, and here it happens while the window is open.
        // The Escape below closes the window again.
        keys.Hold("Space", false);
        bench.Run(0.5f);
        hands.Hold("Escape", 0.03f);
        bench.Run(0.5f);
        ASSERT_FALSE(game->pinaltiStarted) << window;
    }
    hands.Kick();
}
}   // namespace
