// Golden moments: what decides them, what the men of a level do, and their corner.
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "engine/render/effect.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/node.hpp"
#include "engine/ui/probe.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/presentation/StadiumCrowd.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "tests/challenges/ChallengeBench.hpp"

namespace {
// Plays golden moments through a ChallengeBench and checks how they are won, lost, repeated and
// left. A test opens a kind of challenge, begins one of its levels, then forces the situation by
// setting the clock or sending the ball, and lets the bench run until the outcome shows. The
// static helpers reach the challenge and match that the bench has opened, so Open has to come
// first. The outcome is read from challengeResultDone: 1 is won, -1 lost, 0 still open.
class GoldenMoment : public testing::Test {
protected:
    // Runs after each test, so a logged fault fails even one whose own expectations all held.
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }
    static InGameExtended& moment() { return ChallengeBench::challenge(); }
    static InGameState_Script& match() { return *moment().inGame; }

    /// Of the opened challenge. Levels change their places whenever their order is measured anew.
    static int LevelAbout(std::string_view about) {
        const auto& levels = moment().listLevelChallenge;
        // Searches by the level's text and returns its position in the list, which is the number
        // that Start takes. A text that no level has stops at the check, before the end iterator
        // could be used as a level.
        const auto found = std::ranges::find(levels, about, [](const auto& level) { return level->about; });
        check(found != levels.end(), "no level is about: ", about);
        return int(found - levels.begin());
    }
    // Needs an opened challenge. It may be called again without another Open, which starts a new
    // try in the same challenge.
    void Begin(int level) {
        bench.Start(level);
        bench.Tap("challenge-play/begin");
        bench.Run(0.1f);
    }
    // The ball is freed before its body is moved, so that no carrier still holds it. Positive z
    // leads to the goal that wins the moment: from z 54.5 at 20 along z it is won, and the
    // mirrored shot loses it.
    static void SendBall(Vec3 from, Vec3 velocity) {
        Sphere& ball = *match().sphere;
        ball.Free();
        ball.KickAfterFlag();
        ball.rgBody->place(from);
        ball.rgBody->velocity(velocity);
    }
    // Writes the shared clock instead of running frames, so the men stay where they are while the
    // time jumps.
    static void LetSecondsBeGone(float seconds) { ScorerTimeHUD::instance->timeMatch = seconds; }

    ChallengeBench bench;
};

TEST_F(GoldenMoment, APadThatWasPutAwayInAMatchIsShown) {
    bench.Open("golden");
    // The pad is put away in both ways, by the flag and by its alpha; beginning the level has to
    // bring it back to full strength.
    match().displayControl = false;
    match().parentGameControlMain->get<Widget>()->alpha(0);
    Begin(2);
    EXPECT_EQ(match().parentGameControlMain->get<Widget>()->node().design->look.alpha, 1);
}

TEST_F(GoldenMoment, ScoreLinesAndClockDecideIt) {
    // The last two rows send the same ball wide. With 1 s gone the moment stays open, with 6 s
    // gone it is lost, so the clock decides and not the place.
    const struct {
        const char* what;
        float after_s;
        Vec3 from, velocity;
        int outcome;
    } balls[] = {
        {"his goal", 1, {3, 2, 54.5f}, {0, 0, 20}, 1},          {"theirs", 1, {3, 2, -54.5f}, {0, 0, -20}, -1},
        {"over the touch line", 1, {36, 1, 0}, {20, 0, 0}, -1}, {"wide, early", 1, {20, 1, 54}, {0, 0, 10}, 0},
        {"wide, late", 6, {20, 1, 54}, {0, 0, 10}, -1},
    };
    bench.Open("golden");
    for (const auto& ball : balls) {
        Begin(2);
        LetSecondsBeGone(ball.after_s);
        SendBall(ball.from, ball.velocity);
        bench.Run(1);
        EXPECT_EQ(moment().challengeResultDone, ball.outcome) << ball.what;
        EXPECT_EQ(moment().challengeExecutionDone, ball.outcome != 0) << ball.what;
        EXPECT_FALSE(moment().isChallengeMomentFailedOfTimeout) << ball.what;
        // Coins are compared only once the moment is decided: there must be some after a win and
        // none after a loss.
        if (ball.outcome != 0) EXPECT_EQ(moment().scoreCoinSementara > 0, ball.outcome == 1) << ball.what;
    }

    Begin(0);
    EXPECT_EQ(Probe::findShown("golden-moment/minutes")->text(), "5");
    // The display already reads 0 here while the moment is still open. It is lost only within the
    // second that follows.
    LetSecondsBeGone(15.5f);
    bench.Run(0.2f);
    EXPECT_EQ(Probe::findShown("golden-moment/minutes")->text(), "0");
    EXPECT_EQ(moment().challengeResultDone, 0);
    bench.Run(1);
    EXPECT_EQ(moment().challengeResultDone, -1);
    EXPECT_TRUE(Probe::findShown("challenge-play/time-up"));
    EXPECT_FALSE(Probe::findShown("golden-moment/timer"));
}

TEST_F(GoldenMoment, TheNextTryBeginsWithoutTheWordOfTheLastGoal) {
    bench.Open("golden");
    Begin(0);
    SendBall({3, 2, -54.5f}, {0, 0, -20});
    bench.Run(1);
    // Makes sure that the goal's word was there at all; otherwise its absence after the next Begin
    // would prove nothing.
    ASSERT_TRUE(match().particle && match().particle->object().active());
    Begin(0);
    EXPECT_FALSE(match().particle->object().active());
}

TEST_F(GoldenMoment, OnlyWhoHasLostOneBeforeIsThankedForNotGivingUp) {
    // Each round opens the challenge afresh, so the loss in the second round is the only
    // difference between the two messages.
    for (const bool hasLost : {false, true}) {
        bench.Open("golden");
        Begin(0);
        if (hasLost) {
            SendBall({3, 2, -54.5f}, {0, 0, -20});
            bench.Run(4);
            // Goes on with the buttons that a player has after a loss, not with Begin, which would
            // start the level through the bench.
            bench.Tap("challenge-play/next");
            bench.Tap("challenge-play/begin");
            bench.Run(0.1f);
        }
        SendBall({3, 2, 54.5f}, {0, 0, 20});
        bench.Tap("over/continue");
        ASSERT_TRUE(bench.RunUntil([] { return Probe::findShown("result/message"); }, 10));
        EXPECT_EQ(Probe::findShown("result/message")->text(),
                  hasLost ? "Oh, finally! Congratulations bench, thanks for keeping up the fight!"
                          : "Very Good! Congratulations bench!");
        bench.Tap("result/leave");
    }
}

TEST_F(GoldenMoment, EscapeLeadsToTheResultOfAWonOneAndOutOfIt) {
    // The key is let go at the end, so that the second call is a new press and not the old one
    // still held.
    const auto escape = [&] {
        bench.hands.Press("Escape");
        bench.Run(0.1f);
        bench.hands.LetGo();
    };
    bench.Open("golden");
    Begin(0);
    SendBall({3, 2, 54.5f}, {0, 0, 20});
    ASSERT_TRUE(bench.RunUntil([] { return Probe::findShown("over/continue"); }, 20));
    escape();
    ASSERT_TRUE(bench.RunUntil([] { return Probe::findShown("result/message"); }, 10));
    escape();
    // An empty problem means that the tab can be reached again, so both the result and the
    // challenge are gone.
    EXPECT_TRUE(bench.RunUntil([] { return Probe::reach("tabs/challenge").problem.empty(); }, 5));
}

TEST_F(GoldenMoment, AnotherTryIsSeenFromItsFirstPicture) {
    for (const char* kind : {"golden", "golden/corner"}) {
        bench.Open(kind);
        Begin(0);
        // A corner waits until it is taken, so the cross has to come before the ball is sent
        // elsewhere.
        if (moment().isOnChallengeMoment_CornerKick()) bench.Tap("corner-cross");
        bench.Run(1.5f);
        SendBall({3, 2, -54.5f}, {0, 0, -20});
        bench.Run(4);
        ASSERT_EQ(moment().challengeResultDone, -1) << kind;
        EXPECT_FALSE(Probe::findShown("challenge-play/time-up")) << "their goal is no ball out of play";
        // Leaves a pass target behind, whose ring must be gone in the next try.
        match().setTargetPassingKita(3);
        bench.Tap("challenge-play/next");
        // From here to the camera's position no further time is run after the tap, so these checks
        // see the new try as it first appears.
        const Player_Script& man = *match().playersScript[8];
        EXPECT_TRUE(man.object().active());
        EXPECT_TRUE(Lens::filming()->sees(match().sphere->position())) << kind;
        EXPECT_FALSE(match().particle->object().active()) << "the last goal's word";
        EXPECT_FALSE(match().sasaranPassingKita->active()) << "the last pass's ring";
        // Taken at once and compared a second later: a camera that still had to travel to its
        // place would be more than 1 away.
        const Vec3 camera = Lens::filming()->object().position();
        bench.Run(1);
        EXPECT_LT(distance(Lens::filming()->object().position(), camera), 1) << "it glides there, " << kind;
        bench.Tap("challenge-play/exit");
        bench.Tap("challenge-result/leaving/yes");
    }
}

TEST_F(GoldenMoment, TheKeeperKeepsTheBallThatHeHasCaught) {
    bench.Open("golden");
    Begin(0);
    // With this much time gone a ball that ends the play counts as a loss, which the loop below
    // expects from its first second on.
    LetSecondsBeGone(6);
    GoalKeeper_Script& keeper = *match().keeper_oponent_script;
    // The ball lies still, 0.6 from the keeper along z, and his state is set by hand, so the catch
    // does not depend on how he would have decided.
    SendBall(keeper.position() - Vec3{0, 0, 0.6f}, {});
    keeper.SetState(GoalKeeper_State::GET_BALL_DOWN);
    for (int second = 0; second < 5; ++second) {
        bench.Run(1);
        EXPECT_EQ(moment().challengeResultDone, -1);
        EXPECT_LT(flatDistance(match().sphere->position(), keeper.position()), 1) << second;
    }
    // The distance in the loop is measured flat and would also accept a ball at his feet. The
    // height shows that he has it in his hands.
    EXPECT_GT(match().sphere->position().y, 0.8f);
}

TEST_F(GoldenMoment, ItsMovesCostNothingFromTheWalletAndAreNeverRefused) {
    bench.Open("golden");
    Begin(0);
    Player_Script& carrier = *match().playersScript[9];
    // Gives the carrier the ball and clears his counter before the controls are updated, so that
    // the button is available when it is clicked.
    const auto jump = [&] {
        match().sphere->GiveTo(carrier);
        bench.Run(0.3f);
        carrier.hindariTackleCounter = 0;
        match().UpdateControlStatusAvailability();
        match().Click_Control_Style();
        // Reads the flag and clears it in one step, so the second jump cannot pass on the press of
        // the first.
        EXPECT_TRUE(std::exchange(match().isPressBtnStyle, false));
        EXPECT_FALSE(match().isPerformanceUnderShow);
    };
    store().AddStyle(2);
    const int owned = GlobalClass::TOTAL_STYLE;
    jump();
    EXPECT_EQ(GlobalClass::TOTAL_STYLE, owned);

    // Empties the wallet completely. The first jump shows that nothing is taken, this one that
    // nothing is needed.
    store().SubStyle(owned);
    match().modalStyle = 0;
    jump();
}

TEST_F(GoldenMoment, TheStandsAreCalmUntilItBegins) {
    bench.Open("golden");
    bench.Start(LevelAbout("Two backs close the gate"));
    bench.Run(8);
    const Source& shouts = *findAll<StadiumCrowd>().at(0)->shouting;
    // Measured before the beginning and used as the yardstick afterwards: the shouting has to grow
    // to more than one and a half times this volume.
    const float waiting = shouts.volume();
    EXPECT_LT(waiting, 0.2f) << "although the ball lies near the goal";
    bench.Tap("challenge-play/begin");
    EXPECT_TRUE(bench.RunUntil([&] { return shouts.volume() > waiting * 1.5f; }, 6));
}

TEST_F(GoldenMoment, TheMenWaitOnTheirPlacesAndThenDoWhatTheLevelSays) {
    bench.Open("golden");
    bench.Start(LevelAbout("Two backs close the gate"));
    bench.Run(3);
    const ChallengeLevel_Script& level = *moment().challengePosisiFormasi;
    const Player_Script &carrier = *match().playersScript[8], &runner = *match().playersScript[7];
    // The level's own markers say where the men belong: owner for the carrier, the first of
    // posisiKitaArr for the runner.
    EXPECT_LT(flatDistance(carrier.position(), level.owner->position()), 0.1f);
    EXPECT_LT(flatDistance(runner.position(), level.posisiKitaArr[0]->position()), 0.1f);

    bench.Tap("challenge-play/begin");
    bench.Run(1.7f);
    EXPECT_TRUE(carrier.HoldsBall());
    EXPECT_GT(runner.position().z, level.posisiKitaArr[0]->position().z + 3);
    // Closing the gate means moving towards the middle, so only the size of x counts. A back whose
    // marker is at x = -6, for example, must by now be nearer to the middle than 4.8.
    for (const size_t back : {0, 1})
        EXPECT_LT(std::abs(match().oponentsScript[back]->position().x),
                  std::abs(level.posisiLawanArr[back]->position().x) - 1.2f);
}

TEST_F(GoldenMoment, NobodyGoesForTheBallBeforeItBegins) {
    bench.Open("golden");
    bench.Start(0);
    // The level is started but its begin button is not tapped, so twelve seconds must leave the
    // opponents far from the ball.
    bench.Run(12);
    EXPECT_LT(flatDistance(match().playersScript[8]->position(), match().sphere->position()), 2);
    for (const auto& man : match().oponentsScript)
        EXPECT_GT(flatDistance(man->position(), match().sphere->position()), 15) << man->no;
}

TEST_F(GoldenMoment, TheCornerWaitsWithItsClockUntilItIsTaken) {
    bench.Open("golden/corner");
    Begin(1);
    // Longer than an open moment lasts: in ScoreLinesAndClockDecideIt one is lost about a second
    // after 15.5 s. Here the clock must not even have begun.
    bench.Run(20);
    EXPECT_EQ(match().state, InGameState::CORNER_WAITING);
    EXPECT_EQ(ScorerTimeHUD::instance->minutes, 0);
    EXPECT_LT(flatDistance(match().sphere->position(), match().cornerSource->position()), 0.1f);
    EXPECT_EQ(match().listCornerKickSasaran.size(), 2);
    // Of the men who could get the corner, exactly one is marked as its receiver.
    EXPECT_EQ(std::ranges::count_if(match().playersScript, [](const auto& man) { return man->isOnAssistPenerima; }), 1);
    bench.Tap("corner-cross");
    // Won or lost are both fine; what matters is that the corner, once taken, comes to an end.
    EXPECT_NE(bench.AwaitOutcome(), 0);
}

TEST_F(GoldenMoment, DefendersKeepTheirPlacesUntilACornerComesDown) {
    bench.Open("golden/corner");
    const int level = LevelAbout("Both posts are guarded");
    // The second round begins the same level again, so places that survive only the first try are
    // found out.
    for (int attempt = 0; attempt < 2; ++attempt) {
        Begin(level);
        std::map<int, Vec3> places;
        for (const auto& man : match().oponentsScript)
            if (man->isOnChallengeAksi) places[man->no] = man->position();
        // The loop at the end goes over this map and would check nothing if it were empty. The
        // men's numbers are also their indices in oponentsScript.
        EXPECT_EQ(places.size(), 5);
        bench.Run(0.1f);
        bench.hands.Hold("Space", true);   // curled in at once
        bench.Run(0.05f);
        bench.hands.LetGo();
        // About 1.75 s after the key went down the marked defenders may have strayed by less than
        // 1.5.
        bench.Run(1.7f);
        for (const auto& [no, place] : places)
            EXPECT_LT(flatDistance(match().oponentsScript[no]->position(), place), 1.5f) << no;
    }
}

TEST_F(GoldenMoment, ItCanBeLeftAtAnyTimeAndStandsStillBehindTheQuestion) {
    // Opens the question with Escape, compares the clock over a second in which it must stand
    // still, then confirms. Afterwards the time scale must be 1 again, whatever it was before, and
    // nothing of the moment may stay on the screen.
    const auto leave = [&] {
        bench.hands.Press("Escape");
        bench.Run(0.1f);
        bench.hands.LetGo();
        bench.Run(0.2f);
        const float clock_s = ScorerTimeHUD::instance->timeMatch;
        bench.Run(1);
        EXPECT_EQ(ScorerTimeHUD::instance->timeMatch, clock_s);
        bench.Tap("challenge-result/leaving/yes");
        bench.Run(2);
        EXPECT_EQ(Clock::scale, 1);
        EXPECT_EQ(Probe::reach("tabs/challenge").problem, "");
        for (const char* part : {"golden-moment/timer", "corner-cross", "challenge-play/all"})
            EXPECT_FALSE(Probe::findShown(part)) << part;
    };
    bench.Open("golden");
    // The first leaving happens before the level has begun, the two in the loop while it is being
    // played.
    bench.Start(0);
    leave();
    for (const char* kind : {"golden", "golden/corner"}) {
        bench.Open(kind);
        Begin(0);
        bench.Run(1);
        match().SetTimeScale(0.75f);   // as some reactions to a goal do
        leave();
    }

    // After three departures a new moment must still start properly, with the ball at its carrier.
    bench.Open("golden");
    Begin(0);
    bench.Run(1);
    EXPECT_TRUE(match().playersScript[8]->HoldsBall());
}

TEST_F(GoldenMoment, OnlyAGoalInTheFirstHalfOfItsTimeShowsStamina) {
    bench.Open("golden");
    const std::string setting = Settingan::BONUS_CHALLENGE_STAMINA;
    // Sets the bonus to 2 for this setting alone, so the text expected below does not depend on a
    // configured value.
    Settingan::mapSettingFromFirebase(std::map<std::string, std::string>{{setting, "2"}}, setting);
    // A goal after 1 s earns the set bonus of 2, one after 12 s shows 0.
    for (const auto& [after_s, stamina] : {std::pair{1.f, "2"}, {12.f, "0"}}) {
        Begin(0);
        moment().iklanDisplayPatternStateCurrent = false;
        LetSecondsBeGone(after_s);
        bench.Run(0.1f);
        SendBall({3, 2, 54.5f}, {0, 0, 20});
        bench.Tap("challenge-play/over/continue");
        ASSERT_TRUE(bench.RunUntil([] { return bool(Probe::findShown("result/next")); }, 20));
        EXPECT_EQ(moment().popupChallengeBonusStaminaText->text(), stamina);
        bench.Tap("result/next");
    }
}

TEST_F(GoldenMoment, TheLevelsOfAllChallengesUseEveryAction) {
    std::set<int> used;
    // The set keeps each action once, so its size counts the different ones, however many places
    // share them.
    for (const auto& place : findAll<ChallengePosisi>(*find<Object>("ChallengeProps"))) used.insert(place->aksiPemain);
    EXPECT_EQ(used.size(), 17);
}
}   // namespace
