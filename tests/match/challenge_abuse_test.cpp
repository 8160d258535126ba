// Challenges in careless hands: left at the worst moment, played in any order.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "content/ClassRuntime.hpp"
#include "content/ClassTeam.hpp"
#include "engine/physics/physics.hpp"
#include "engine/ui/probe.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "tests/challenges/Players.hpp"

namespace {

// Plays challenges as an impatient user would and checks that his leaving, his taps during a kick
// or a match in between change nothing that should last: the speed of time, the screens on show,
// the size of the ball. A test opens and starts a challenge on the bench, presses or taps, and
// returns through GetsHome, which has to succeed before the next challenge can be opened. Screens
// are compared by name, kicks by where the ball is under repeated luck. No test may leave a logged
// fault behind.
class CarelessChallenger : public testing::Test {
protected:
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static InGameExtended& game() { return ChallengeBench::challenge(); }
    static InGameState_Script& match() { return *game().inGame; }
    // The condition can't be met: the comma operator updates the hands and then yields false. So
    // the bench runs for the whole time with the hands updated at each check, and the result tells
    // nothing.
    void Wait(float seconds) {
        (void)bench.RunUntil([this] { return bench.hands.Update(), false; }, seconds);
    }
    void Key(const std::string& key) {
        bench.hands.Press(key, 0.05f);
        Wait(0.4f);
    }
    bool GetsHome() {
        // The order of the branches matters: the question about leaving is answered first, then a
        // cross is tapped, and only then is a key pressed. With none of the three buttons there,
        // presses 0 to 5 of every eight are Escape and 6 and 7 are Space, for screens that Escape
        // does not move on. After 200 rounds it gives up.
        for (int press = 0; press < 200 && match().OnGameMode; ++press) {
            if (Hands::CanTap("challenge-result/leaving/yes")) bench.Tap("challenge-result/leaving/yes");
            else if (Hands::CanTap("corner-cross")) bench.Tap("corner-cross");
            else if (Hands::CanTap("challenge-play/exit") || press % 8 < 6) Key("Escape");
            else Key("Space");
            Wait(0.2f);
        }
        Wait(1);
        return !match().OnGameMode;
    }

    // A widget without a text is still walked through, because its parts may have one.
    static void Collect(const nlohmann::json& widget, const std::string& above, std::set<std::string>& paths) {
        const std::string path = text(above, "/", widget.value("name", ""));
        if (widget.contains("text")) paths.insert(path);
        for (const auto& part : widget.value("in", nlohmann::json::array())) Collect(part, path, paths);
    }
    /// The screens of which a text is shown.
    static std::set<std::string> Screens() {
        std::set<std::string> paths, screens;
        for (const auto& screen : nlohmann::json::parse(Probe::tree())) Collect(screen, "", paths);
        // A path begins with a slash, so the screen's name runs from index 1 to the next slash: in
        // "/skill/chosen" that slash is at 6, and five characters from 1 give "skill". With no
        // second slash the count stays huge and substr takes all that is left.
        for (const auto& path : paths) screens.insert(path.substr(1, path.find('/', 1) - 1));
        screens.erase("match-banner");   // one network's runs out by itself, behind the menus
        return screens;
    }

    /// Where the ball is, a second after his press, in a first attempt that always has the same luck.
    Vec3 PlaceOfBall(const ChallengePlayer& player, Plan plan) {
        bench.Open(player.button);
        chance.restart(5);
        game().scissorTypeInc = 0;
        bench.Start(0);
        // Restarted a second time because opening and starting may have drawn from it. The attempt
        // then begins at the same point of the sequence, however many draws went before.
        chance.restart(5);
        player.play(bench, plan, Scatter(dice, 0));
        bench.Run(1);
        const Vec3 place = game().sphere->position();
        check(GetsHome(), "no way home");
        return place;
    }

    ChallengeBench bench;
    Chance dice{2};
};

TEST_F(CarelessChallenger, WheneverHeLeavesTimeRunsAndNothingStaysOnTheScreen) {
    bench.Run(8);
    // The whole set is kept, so the comparison after each return finds a screen too many as well
    // as one that is missing.
    const auto atHome = Screens();
    for (const ChallengePlayer& player : ChallengePlayers())
        for (const float after_s : {0.2f, 3.5f, 6.0f, 9.0f, 14.0f, 17.0f}) {
            SCOPED_TRACE(text(player.kind, " after ", after_s));
            bench.Open(player.button);
            bench.Start(0);
            // The time is split around the press: for 3.5 there are 2.1 seconds before Space and
            // 1.4 after it, besides what the key itself takes. The six times thus break off the
            // challenge at different stages.
            Wait(after_s * 0.6f);
            Key("Space");
            Wait(after_s * 0.4f);
            if (dice.odds(0.5f)) Key("P");
            ASSERT_TRUE(GetsHome()) << exposed::json(Probe::tappable());
            Wait(3);
            EXPECT_EQ(Clock::scale, 1);
            EXPECT_EQ(Screens(), atHome);
        }
}

TEST_F(CarelessChallenger, EscapeAtTheTipsAsksWhetherHeLeaves) {
    bench.Open("volley");
    Wait(1);
    for (int press = 0; press < 30 && !Hands::CanTap("challenge-levels/tips/next"); ++press)
        Key("Space");   // past an advert
    Key("Escape");
    EXPECT_TRUE(Hands::CanTap("challenge-result/leaving/yes"));
    Key("Escape");
    EXPECT_TRUE(Hands::CanTap("challenge-levels/tips/next")) << exposed::json(Probe::tappable());
}

TEST_F(CarelessChallenger, AskingForTheFiguresDuringAKickDoesNotLoseIt) {
    for (const char* kind : {"header", "free-kick"}) {
        bench.Open(kind);
        bench.Start(0);
        EXPECT_EQ(Probe::find("match-loading/ours/team")->text(), ClassRuntime::instance->teamKita->getNamaTim());
        ASSERT_TRUE(bench.RunUntil([] { return game().challengeReady; }, 10));
        bench.hands.Press("Space", 0.3f);
        // The hands have to be updated during this wait too, or the press of 0.3 begun above would
        // not be carried on.
        ASSERT_TRUE(bench.RunUntil([&] { return bench.hands.Update(), game().challengeOnExecution; }, 10));
        bench.Tap("challenge-play/model");
        Wait(5);
        Hands::Tap("models/close");
        // Won or lost makes no difference here, as long as the outcome is not 0.
        EXPECT_NE(bench.AwaitOutcome(), 0) << kind;
        ASSERT_TRUE(GetsHome());
    }
}

TEST_F(CarelessChallenger, AFirstLevelPlaysTheSameBeforeAndAfterAMatch) {
    constexpr float kTwoPhysicsSteps_m = 1.3f;   // they do not fall into the frames alike each time
    // Kept in a variable because tries holds pointers to its elements. It must outlive tries and
    // must not grow meanwhile.
    const auto players = ChallengePlayers();
    std::vector<std::pair<const ChallengePlayer*, Plan>> tries;
    for (const ChallengePlayer& player : players) {
        if (player.button.starts_with("golden")) continue;
        bench.Open(player.button);
        bench.Start(0);
        const auto plans = player.watch(bench);
        // The middle one of the plans, for example index 2 of five.
        tries.emplace_back(&player, plans[plans.size() / 2]);
        ASSERT_TRUE(GetsHome());
    }
    const float radius_m = game().sphere->rgBody->radius();
    std::vector<Vec3> before;
    for (const auto& [player, plan] : tries) before.push_back(PlaceOfBall(*player, plan));

    bench.wayIn->PlayAnother();
    bench.KickOff();
    EXPECT_EQ(game().sphere->rgBody->radius(), radius_m);
    bench.user->setEnabled(true);
    bench.Run(15);
    // Changes the ball during the match, so that the radius compared afterwards would show a size
    // carried over into the challenges.
    match().Klik_Toggle_BallSize();
    for (const int minute : {45, 90}) {
        ASSERT_TRUE(bench.RunUntil(InGameState::PLAYING, 120));
        // Moves the clock to the end of a half instead of playing it out. The wait after it may
        // run out without harm, since the end of the match is asserted separately below.
        MatchBench::SetClock(minute);
        (void)bench.RunUntil(InGameState::ISTIRAHAT_BABAK, 120);
    }
    ASSERT_TRUE(bench.RunUntil([&] { return bench.IsOver(); }, 300));
    bench.user->setEnabled(false);
    for (int press = 0; press < 20 && !Hands::CanTap("tabs/challenge"); ++press) Key("Escape");

    for (size_t i = 0; i < tries.size(); ++i) {
        const Vec3 after = PlaceOfBall(*tries[i].first, tries[i].second);
        EXPECT_EQ(game().sphere->rgBody->radius(), radius_m);
        EXPECT_LT(distance(after, before[i]), kTwoPhysicsSteps_m) << tries[i].first->kind;
    }
}

}   // namespace
