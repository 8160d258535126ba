// The attempts of the skill challenges, played with keys and stick.
#include <gtest/gtest.h>

#include <set>

#include "config/Settingan.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/ui.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/StadiumCrowd.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "scenery/figures/figure.hpp"
#include "tests/challenges/ChallengeBench.hpp"

namespace {

// Plays single attempts of the skill challenges with held keys and checks timing, aim, charge,
// outcome and what is seen and heard meanwhile. A test opens a kind on the bench, starts a level
// and waits for a step of the attempt before it presses anything; Meets does this for passes,
// StartAiming for free kicks and banana shots. The outcome is then read from the game's public
// state, such as challengeResultDone, challengeResultList and lostBecause. Leave goes back through
// the question, so that another kind can be opened in the same test.
class Attempts : public testing::Test {
protected:
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static InGameExtended& game() { return ChallengeBench::challenge(); }
    void Await(const std::function<bool()>& test) { check(bench.RunUntil(test, 60), "it did not come"); }
    // The short run after the release lets the game notice that the key is up before the test
    // reads anything.
    void Hold(const std::string& key, float seconds) {
        bench.hands.Hold(key, true);
        bench.Run(seconds);
        bench.hands.Hold(key, false);
        bench.Run(0.05f);
    }
    void StartAiming(int level) {
        bench.Start(level);
        Await([] { return game().challengeReady; });
        bench.Run(0.1f);
    }
    /// Presses so many game seconds before the ball is with him. True: he has met it.
    bool Meets(int level, float before_s) {
        bench.Start(level);
        // Cleared so that the sum at the end shows this attempt alone: exactly one touch bonus
        // means that he met the ball.
        game().scoreCoinSementara = 0;
        Await([] { return game().challengePlayerStep == attempts::kMeetsBall; });
        Await([&] {
            const Vec3 way = flat(game().challengeExecutor->position() - game().sphere->position());
            const Vec3 flight = flat(game().sphere->rgBody->velocity());
            // The time left is dot(way, flight) / dot(flight, flight). With 10 m to go at 20 m/s
            // that is 200 / 400 = 0.5 s, so a before_s of 0.5 presses here. Multiplying out avoids
            // a division by zero; a ball at rest passes the test at once.
            return dot(way, flight) <= before_s * dot(flight, flight);
        });
        Hold("Space", 0.05f);
        Await([] { return game().challengePlayerStep != attempts::kMeetsBall; });
        return game().scoreCoinSementara == Settingan::getBonusChallengeCoinPerTouch();
    }
    void Leave() {
        bench.Tap("challenge-play/exit");
        bench.Run(0.5f);
        bench.Tap("challenge-result/leaving/yes");
        bench.Run(1);
    }

    ChallengeBench bench;
};

TEST_F(Attempts, BehindTheLevelsAreTheStandsAndNoMap) {
    // Lies behind the goal, whose line is near z = -55, at the height of the stands.
    constexpr Vec3 kStandBehindGoal{0, 6, -68};
    for (const char* kind : {"keeper", "volley", "free-kick", "golden", "golden/corner"}) {
        bench.Open(kind);
        bench.Run(1);
        // The challenge moments are exempt, as their camera need not look towards this stand.
        EXPECT_TRUE(game().isOnChallengeMoment() || Lens::filming()->sees(kStandBehindGoal)) << kind;
        EXPECT_FALSE(Probe::findShown("contentLegenda")) << kind;
        bench.Tap("skill/close");
        bench.Run(0.5f);
        bench.Tap("challenge-result/leaving/yes");
        bench.Run(1);
    }
}

TEST_F(Attempts, OnlyAPressAtTheRightMomentMeetsThePass) {
    for (const char* kind : {"volley", "header", "bicycle"}) {
        bench.Open(kind);
        EXPECT_FALSE(Meets(7, 2)) << kind;
        EXPECT_EQ(game().challengeResultDone, attempts::kNoGoal);
        EXPECT_STREQ(game().lostBecause, "UI_TOO_EARLY") << kind;
        // The right moment lies at 28 % of the animation: one of 1.5 s wants the press 0.42 s
        // before the ball. It is read after an attempt, since the animation is the one chosen for
        // that attempt.
        const float right_s = 0.28f * game().challengeExecutor->animator->length_s(game().challengeAnimasi);
        // The second try is played only if the first one misses.
        EXPECT_TRUE(Meets(7, right_s) || Meets(7, right_s))
            << kind << "; the bicycle kick's moment changes with each attempt";
        EXPECT_FALSE(Meets(7, 0.05f)) << kind;
        EXPECT_STREQ(game().lostBecause, "UI_TOO_LATE") << kind;
        Leave();
    }
}

TEST_F(Attempts, WhoSwingsBeforeTheBallIsThereIsNotCalledLate) {
    bench.Open("bicycle");
    // Started once beforehand, because right_s is read from the man and his animation before Meets
    // starts an attempt.
    bench.Start(7);
    int misses = 0;
    for (const float sooner_s : {0.1f, 0.2f, 0.3f})
        for (int attempt = 0; attempt < 4; ++attempt) {   // his two kinds of kick take turns
            // Taken from the attempt before, whose kick may be the other kind. Some of the twelve
            // early presses can therefore still meet the ball; they are skipped.
            const float right_s = 0.28f * game().challengeExecutor->animator->length_s(game().challengeAnimasi);
            if (Meets(7, right_s + sooner_s)) continue;
            ++misses;
            EXPECT_STREQ(game().lostBecause, "UI_TOO_EARLY") << sooner_s;
        }
    // Without enough misses the loop would have checked next to nothing.
    EXPECT_GT(misses, 3);
}

TEST_F(Attempts, WhoPressesBeforeThePassWasEarlyUnlessHePressesAgain) {
    for (const char* kind : {"volley", "header", "bicycle"}) {
        bench.Open(kind);
        bench.Start(0);
        // The kick button is already there before the ball is on its way to him, so this press
        // comes ahead of the step in which it could meet anything.
        Await([] { return Probe::findShown("challenge-play/kick"); });
        Hold("Space", 0.05f);
        ASSERT_NE(game().challengePlayerStep, attempts::kMeetsBall) << kind;
        Await([] { return game().challengeResultDone != 0; });
        EXPECT_STREQ(game().lostBecause, "UI_TOO_EARLY") << kind;

        bench.Start(0);   // a press of the attempt before is not held against him
        // No key is pressed at all this time, which counts as too late.
        Await([] { return game().challengeResultDone != 0; });
        EXPECT_STREQ(game().lostBecause, "UI_TOO_LATE") << kind;
        Leave();
    }
}

TEST_F(Attempts, NoPassIsTooLateBeforeItHasCome) {
    // Passes that take longer than this in game time are the ones looked for; up to 30 attempts
    // are played to find three.
    constexpr float kSlow_s = 1.9f;
    bench.Open("volley");
    int slowPasses = 0;
    for (int attempt = 0; attempt < 30 && slowPasses < 3; ++attempt) {
        bench.Start(14);
        Await([] { return game().challengePlayerStep == attempts::kMeetsBall; });
        const double passed_s = Clock::now;
        Await([] { return game().challengePlayerStep != attempts::kMeetsBall; });
        const Vec3 man = game().challengeExecutor->position();
        // Positive when the ball is beyond the man as seen from the passer. With the passer at 0,
        // the man at 10 and the ball at 11 it is 1 * 10; with the ball at 9 it would be -1 * 10, a
        // miss called too soon.
        EXPECT_GT(dot(game().sphere->position() - man, man - game().challengePengumpan->position()), 0);
        slowPasses += Clock::now - passed_s > kSlow_s;
    }
    EXPECT_EQ(slowPasses, 3);
}

TEST_F(Attempts, ThreeMissesTakeTheirTurnsAndEndTheRun) {
    bench.Open("header");
    bench.Start(0);
    for (int attempt = 0; attempt < 3; ++attempt) {
        Await([] { return game().challengeOnExecution; });
        // Passer and shooter move up by one each time: 1 to 2, 2 to 3, 3 to 4. The shooter of one
        // attempt passes in the next.
        EXPECT_EQ(game().challengePengumpan->no, attempt + 1);
        EXPECT_EQ(game().challengeExecutor->no, attempt + 2);
        Await([] { return !game().challengeOnExecution; });
        EXPECT_EQ(game().challengeExecutionDone, attempt == 2);
    }
    EXPECT_EQ(game().challengeResultList, std::vector({-1, -1, -1}));
    // Measured on the real clock, so a slowed or stopped game time cannot hide a delay.
    const double ended_s = Clock::real;
    Await([] { return Probe::findShown("go-on/result"); });
    EXPECT_LT(Clock::real - ended_s, 0.3);
}

TEST_F(Attempts, TheFreeKickStartsAimedAtTheGoalAndItsChargeDecides) {
    bench.Open("free-kick");
    StartAiming(4);
    EXPECT_LT(angleBetween(game().challengeExecutor->forward(),
                           flat(game().inGame->gawangKitaPosisi - game().sphere->position())),
              1);
    const float straight_deg = yawOf(game().challengeExecutor->forward());
    Hold("Left", 0.5f);
    // remainder brings the difference into -180 to 180, so a turn across north still counts
    // rightly: 2 - 355 = -353 becomes 7. Half a second of the key turns him by about 7 degrees.
    EXPECT_NEAR(std::remainder(straight_deg - yawOf(game().challengeExecutor->forward()), 360.0f), 7, 1);

    bench.hands.Hold("Space", true);
    bench.Run(1);
    // Game time stands still while he charges, yet the charge goes on growing.
    EXPECT_EQ(Clock::scale, 0);
    bench.hands.LetGo();
    bench.Run(0.1f);
    EXPECT_EQ(Clock::scale, 1);
    // The length of the press sets the height: a full second gives 8.5, the tap of 0.03 s below
    // gives 1.7.
    EXPECT_FLOAT_EQ(game().challengeYDist, 8.5f);
    EXPECT_EQ(bench.AwaitOutcome(), attempts::kNoGoal) << "far over the bar";

    StartAiming(4);
    Hold("Space", 0.03f);
    EXPECT_FLOAT_EQ(game().challengeYDist, 1.7f);
    EXPECT_TRUE(bench.RunUntil([] { return game().challengeResultDone == attempts::kNoGoal; }, 4))
        << "it rolls on, but will not get there";
}

TEST_F(Attempts, AGoalEndsTheRunAtOnce) {
    bench.Open("banana");
    StartAiming(0);
    // Turn and charge belong together: the ball curves, so he aims beside the goal and this
    // strength brings it in.
    Hold("Left", 1.2f);
    Hold("Space", 0.56f);
    ASSERT_EQ(bench.AwaitOutcome(), attempts::kGoal);
    Await([] { return game().challengeExecutionDone; });
    // One entry shows that the remaining attempts are not played.
    EXPECT_EQ(game().challengeResultList, std::vector({1}));
    EXPECT_EQ(game().scoreCoinSementara, Settingan::getBonusChallengeCoin());
}

TEST_F(Attempts, ADragShootsWhereTheSceneAsksForIt) {
    // In this mode the shot comes from the drag, and no shoot button is shown.
    game().FREEKICK_BANANA_CONTROL_MODE = game().FREEKICK_BANANA_CONTROL_MODE_BIASA;
    bench.Open("free-kick");
    StartAiming(0);
    EXPECT_FALSE(Probe::findShown("challenge-play/shoot"));
    InGameState_Script& match = *game().inGame;
    const Vec3 ball = game().sphere->position(), end = ball + Vec3{0.5f, 0, -4.5f};
    // The drag is set on the match directly: first as going on, then released, then handed over as
    // a path from the ball to its end.
    match.isOnDragging = true, match.isOnDraggingPosition = end;
    bench.Run(0.1f);
    match.isOnDragging = false;
    match.SetSasaranBaruDrag({ball, end});
    Await([] { return game().challenge_camera_state == attempts::kShotOfFlight; });
    // The drag points about 6.3 degrees off the straight line (0.5 across, 4.5 ahead), so a shot
    // that ignored it would fail the limit of 2.
    EXPECT_LT(angleBetween(flat(game().sphere->rgBody->velocity()), end - ball), 2);
}

TEST_F(Attempts, TheStandsRiseOnlyWhileTheBallFlies) {
    bench.Open("free-kick");
    StartAiming(0);
    const Source& shouts = *findAll<StadiumCrowd>().at(0)->shouting;
    // Eight seconds of waiting let the volume settle before it is taken for comparison.
    bench.Run(8);
    const float waiting = shouts.volume();
    Hold("Space", 0.4f);
    float loudest = 0;
    Await([&] {
        // The peak is gathered while waiting, because the shouts may have sunk again by the time
        // the outcome is known.
        loudest = std::max(loudest, shouts.volume());
        return game().challengeResultDone != 0;
    });
    EXPECT_GT(loudest, waiting * 2);
    EXPECT_LT(waiting, 0.2f) << "although the ball lies near the goal";
}

TEST_F(Attempts, NothingHidesTheGoalWhileItIsAwaited) {
    // The four corners of the goal mouth; if they are all in view and clear of the panel, so is
    // what lies between them.
    const Vec3 goal[] = {{-4, 0, -55}, {4, 0, -55}, {-4, 2.6f, -55}, {4, 2.6f, -55}};
    Object& referee = *find<Object>("Wasit");
    for (const char* kind : {"free-kick", "bicycle"}) {
        referee.position({2, 0.255f, -33});   // where a match has ended
        bench.Open(kind);
        bench.Start(0);
        bench.Run(1);   // the score stands large now
        // Opening the challenge has to move him away from where he was put, in front of the goal.
        EXPECT_GT(referee.position().z, -10) << kind;
        const Widget& panel = *Probe::findShown("challenge-play/score");
        const Corners laidOut = panel.cornersOnScreen();   // small, in its corner
        // The corners leave out the panel's own shift and scale, so both are added here. Local y
        // points up and screen y down, hence the minus: a middle of 100 with a shift of -200 at
        // scale 1 gives 300.
        const float middle =
            (laidOut.bottomLeft.y + laidOut.topRight.y) / 2 - panel.object().local().position.y * Ui::scale();
        const float height = std::abs(laidOut.bottomLeft.y - laidOut.topRight.y) * panel.object().local().scale.y;
        // Makes sure that the score is enlarged right now; measured in its small state the check
        // would prove nothing.
        ASSERT_GT(panel.object().local().scale.y, 1.5f);
        for (const Vec3 end : goal) {
            const Vec3 seen = Lens::filming()->toScreen(end);
            EXPECT_TRUE(Lens::filming()->sees(end)) << kind;
            // Screen y grows downwards, so the goal must lie below the lower edge of the score.
            EXPECT_GT(seen.y, middle + height / 2) << kind;
        }
        Leave();
    }
}

TEST_F(Attempts, AFeebleFreeKickIsPickedUp) {
    bench.Open("free-kick");
    StartAiming(0);
    Hold("Space", 0.2f);   // it would roll in
    EXPECT_TRUE(bench.RunUntil([] { return game().challengeResultDone == attempts::kNoGoal; }, 5));
    // The outcome has to come from the keeper holding the ball, not from time running out.
    EXPECT_TRUE(game().sphere->IsSecuredByKeeper());
}

TEST_F(Attempts, AShotThatCanNoLongerGoInIsOverSoon) {
    bench.Open("free-kick");
    for (const Vec3 way : {Vec3{0.5f, 0, 1}, Vec3{9, 0, -5}}) {   // back from the goal; past it
        StartAiming(0);
        Hold("Space", 0.3f);
        Await([] { return game().challengeGlobalStep == attempts::kReaction; });
        // The ball is set down 8 m before the goal line once the shot is under way, so that its
        // course is known. With {9, 0, -5} it needs 1.6 s to the line and is by then some 14 m
        // further out.
        game().sphere->SetPosition({5, 0.3f, -47});
        game().sphere->rgBody->velocity(way);
        const double began_s = Clock::real;
        Await([] { return game().challengeResultDone != 0; });
        EXPECT_LT(Clock::real - began_s, 3);
        EXPECT_EQ(game().challengeResultDone, attempts::kNoGoal);
    }
}

TEST_F(Attempts, TheWallGrowsWithTheLevelAndStandsTenMetresAway) {
    bench.Open("free-kick");
    // Pairs of level and men expected in the wall.
    for (const auto [level, men] : {std::pair{0, 1}, {3, 2}, {6, 3}, {14, 4}}) {
        StartAiming(level);
        const auto inWall = [](const Ref<Player_Script>& man) {
            // A man belongs to the wall if he stands between 9 and 11 m from the ball and in the
            // wall's pose; other blockers are not counted.
            return std::abs(distance(man->position(), game().sphere->position()) - 10) < 1 &&
                   man->IsCurrentState_Animator("iddle_wall");
        };
        EXPECT_EQ(std::ranges::count_if(game().challengeFreeKickBlocker, inWall), men) << level;
    }
}

TEST_F(Attempts, InGoalAGoalIsAFailureAndASaveEndsTheRun) {
    bench.Open("keeper");
    std::vector<int> results;
    // The first attempt is let in on purpose, the second is a dive to one side. If the shot goes
    // to the other corner, the whole run is played again, up to nine times.
    for (int run = 0; run < 9 && results != std::vector({-1, 1}); ++run) {   // until he has guessed the corner
        bench.Start(0);
        Await([] { return game().challengeResultList.size() == 1; });
        // Waits until the second attempt is really running, since the list already grows at the
        // end of the first.
        Await([] {
            return game().challengeOnExecution && game().challengeResultDone == 0 && game().challengeGlobalStep == 1;
        });
        bench.Run(0.6f);
        Hold("E", 0.05f);
        EXPECT_TRUE(game().inGame->keeper_script->isOnJumpActions());
        Await([] { return game().challengeResultList.size() == 2; });
        bench.Run(0.1f);
        results = game().challengeResultList;
        // A save ends the run at once; after another goal it goes on.
        EXPECT_EQ(game().challengeExecutionDone, results.back() == 1);
    }
    EXPECT_EQ(results, std::vector({-1, 1}));
    bench.Run(1);
    const auto& stands = *KoreoManager_Script::instance;
    EXPECT_TRUE(stands.isAnimateLogo && stands.loadLoadIsKita) << "his own supporters celebrate it";
}

TEST_F(Attempts, APauseOrTheQuestionDuringTheChargeTakesNoShot) {
    bench.Open("banana");
    StartAiming(14);
    for (const char* key : {"P", "Escape"}) {
        // The charge is begun, the pause or the question opened over it, and Space released while
        // that is open. The same key then closes it.
        bench.hands.Hold("Space", true);
        bench.Run(0.2f);
        Hold(key, 0.05f);
        bench.hands.Hold("Space", false);
        bench.Run(0.5f);
        Hold(key, 0.05f);
        bench.Run(1);
        // Neither flag may be set: the release must not have been taken for the shot.
        ASSERT_FALSE(game().challengeOnExecution || game().challengeControlExecuted) << key;
        EXPECT_EQ(Clock::scale, 1) << key;
    }
    // After both interruptions an ordinary charge still shoots.
    Hold("Space", 0.2f);
    Await([] { return game().challengeOnExecution; });
}

TEST_F(Attempts, LeavingInAPauseOrAChargeLetsTimeRunAndThePitchIsClean) {
    bench.Open("keeper");
    bench.Start(7);
    Await([] { return game().challengeOnExecution; });
    bench.Tap("challenge-play/pause");
    bench.Run(0.1f);
    EXPECT_TRUE(game().challengePause);
    EXPECT_EQ(Clock::scale, 0);
    // He leaves while the scale is 0; the way out has to set it back to 1.
    Leave();
    EXPECT_EQ(Clock::scale, 1);

    bench.Open("banana");
    StartAiming(14);
    bench.hands.Hold("Space", true);
    bench.Run(0.2f);
    // Space is still down as he leaves. It is let go later, and ten seconds follow so that
    // anything left waiting would show itself.
    Leave();
    bench.hands.LetGo();
    bench.Run(10);
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_FALSE(game().challengeOnExecution || game().challengePosisiFormasi);
    // The keeper wears his match kit again.
    EXPECT_EQ(game().challengeKiperSeragam->kit, "KitaKiper");

    // An ordinary match follows, as traces of the challenge would show there: men left switched
    // off, or no passes.
    bench.wayIn->PlayAnother();
    bench.notes->setEnabled(true);
    bench.KickOff();
    bench.user->setEnabled(true);
    bench.Run(30);
    game().inGame->ForEachMan([](Player_Script& man) {
        EXPECT_FALSE(man.isOnChallengeAksi || man.isPlayerTotalOff) << man.nama;
    });
    EXPECT_GT(bench.notes->figures.passes[0] + bench.notes->figures.passes[1], 0);
}

TEST_F(Attempts, EachKindHasItsLevelsAndNoneIsACopy) {
    for (const auto& levels : {game().parentLevelVolley, game().parentLevelBarvek, game().parentLevelHeading,
                               game().parentLevelFreekick, game().parentLevelBanana, game().parentLevelFreekickKiper}) {
        std::set<std::string> layouts;
        const auto all = findAll<ChallengeLevel_Script>(*levels);
        for (const auto& level : all) {
            // The positions of a level joined into one text. Equal texts fall together in the set,
            // so 15 levels with two alike would give 14 layouts.
            std::string layout;
            for (const auto& place : findAll<ChallengePosisi>(level->object()))
                layout += exposed::json(place->position());
            layouts.insert(layout);
        }
        EXPECT_GE(all.size(), 15u) << levels->name();
        EXPECT_EQ(layouts.size(), all.size()) << levels->name();
    }
}

}   // namespace
