// Throw-ins, corners and goal kicks, from the ball going out until play goes on.
#include <gtest/gtest.h>

#include "engine/physics/physics.hpp"
#include "engine/render/lens.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/Banda_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/PitchReport.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/ChallengeLevel_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
using enum InGameState;

// Puts the ball near or over a line of a running match and follows the restart through its states
// until play goes on, each step within a time limit. Most tests start with Send, which waits for a
// quiet moment first, so one test can try several balls in a row. Send leaves the user switched
// off, and a test that needs his input switches him on again. The user's side attacks towards
// positive z, so the end decides who gets a corner and who a goal kick.
class Restarts : public testing::Test {
protected:
    void SetUp() override {
        match.KickOff();
        match.Run(3);
        // Fetched only after the kick-off has run for three seconds; the tests rely on both
        // references from here on.
        game = InGameState_Script::instance.get();
        ball = game->sphere;
    }
    // Fails even a test whose own checks all held, if a fault was logged or a give-up counted on
    // the way.
    void TearDown() override {
        EXPECT_EQ(faultsLogged(), 0);
        EXPECT_EQ(match.notes->figures.giveUps, 0);
    }

    /// Far from everybody, so that nobody else touches it on its way.
    void Send(Ref<Object> lastTouch, Vec3 from, Vec3 velocity) {
        match.user->setEnabled(true);   // what came of the last restart, a goal too, is played out first
        const auto quiet = [&] {
            const bool crossing =
                game->assistPengumpan && game->assistPengumpan->isOnAssistPengumpan;   // he would keep it
            return game->state == PLAYING && !ball->IsHeldByKeeper() && Clock::scale == 1 && !crossing;
        };
        // A fatal failure here returns from Send only, so the calling test goes on with the ball
        // left where it was.
        ASSERT_TRUE(match.RunUntil(quiet, 60)) << "state " << int(game->state);
        match.user->setEnabled(false);
        ScorerTimeHUD::instance->timeMatch = 60;
        // Whoever is nearer than 8 metres is moved towards the centre spot. For a ball at (37.5,
        // 20) that is (26.25, 14), and 0.3 of 42.5 leaves him 12.75 metres away.
        for (const auto& team : {game->players, game->oponents})
            for (const auto& man : team)
                if (flatDistance(man->position(), from) < 8) man->place(atHeight(from * 0.7f, kStandingHeight));
        game->ForEachMan([](Player_Script& man) {   // a corner that has just been taken would fetch the ball back
            man.StopAssistPengumpan();
            man.StopAssistPenerima();
        });
        // The ball must be let go and made dynamic first, because a kinematic body would not fly
        // on with the velocity given below.
        ball->Free();
        ball->setKinematic(false);
        ball->SetPosition(from);
        ball->rgBody->velocity(velocity);
        // This decides which side gets the restart. It may be null: then the throw-in goes to the
        // opponents, as the last throw-in case expects.
        game->SetLastTouched(lastTouch.get());
    }

    int MenWithin(InGameState_Script::Outfield team, float metres, Vec3 of) const {
        return int(
            std::ranges::count_if(team, [&](const auto& man) { return flatDistance(man->position(), of) < metres; }));
    }

    MatchBench match;
    // Both are set in SetUp. Declared after the match, they are released before it is destroyed.
    Ref<InGameState_Script> game;
    Ref<Sphere> ball;
};

// Each ball starts inside at x 37.5 and rolls out sideways at 9 metres a second, so it crosses the
// line close to the z it was given. That z is then where the taker has to stand.
TEST_F(Restarts, TheTeamThatDidNotTouchLastThrowsInWhereTheBallWentOut) {
    const struct {
        Ref<Object> lastTouch;
        float side, z;
        bool userThrows;
    } cases[] = {
        {game->players[4], 1, 20, false}, {game->oponents[4], -1, -35, true},
        {game->keeper, -1, 45, false},    {game->keeper_oponent, 1, -10, true},
        {nullptr, 1, 0, false},
    };
    for (const auto& [lastTouch, side, z, userThrows] : cases) {
        SCOPED_TRACE(text("side ", side, " at ", z));
        Send(lastTouch, {side * 37.5f, 1, z}, {side * 9, 0, 0});
        ASSERT_TRUE(match.RunUntil(THROW_IN, 1));
        ASSERT_TRUE(match.RunUntil(THROW_IN_CHASING, 2.1f));
        const Ref<Player_Script> taker = game->candidateToThrowInScript;
        EXPECT_EQ(taker->isPlayerKita, userThrows);
        EXPECT_LT(flatDistance(taker->position(), {side * 42, 0, z}), 0.5f);
        // Every mark of the throw-in formation needs a man of the throwing side within half a
        // metre.
        for (const auto& mark : game->posisiFormasiThrowIn)
            EXPECT_GE(MenWithin(userThrows ? game->playersScript : game->oponentsScript, 0.5f, mark->position()), 1);

        match.Run(0.4f);   // he lifts it
        float widestGap_m = 0, lowest_m = 9;
        // The predicate also measures: whenever it is asked while the ball is still kinematic, it
        // notes the widest gap to either palm and the lowest height. It returns before measuring
        // once the ball is released, so the flight does not count.
        const auto hasThrown = [&] {
            if (!ball->isKinematicState) return true;
            for (const Bone& palm : {taker->hand_bone, taker->hand_bone_kiri})
                widestGap_m = std::max(widestGap_m, distance(palm.position(), ball->position()));
            lowest_m = std::min(lowest_m, ball->position().y);
            return false;
        };
        ASSERT_TRUE(match.RunUntil(hasThrown, 4.2f));
        EXPECT_LT(widestGap_m, 0.5f) << "in both hands";
        EXPECT_GT(lowest_m, 1) << "before his chest or higher";
        EXPECT_NE(game->animasiThrowInStr, "3D_throw_in");
        EXPECT_GT(ball->position().y, 1.7f) << "from over his head";
        ASSERT_TRUE(match.RunUntil(PLAYING, 1));
        // The taker now counts as the last to touch it, so a throw that goes straight out again
        // would go to the other side.
        EXPECT_EQ(game->lastTouched, Ref(taker->object()));
        match.Run(3);
        EXPECT_LT(std::fabs(taker->position().x), 39) << "he comes back onto the pitch";
    }
}

TEST_F(Restarts, ADefendersTouchGivesACornerAtTheNearerFlag) {
    for (const float end : {-1.0f, 1.0f})
        for (const float side : {-1.0f, 1.0f, 1.0f}) {
            SCOPED_TRACE(text("end ", end, " side ", side));
            const bool userTakes = end > 0;
            Send(userTakes ? game->keeper_oponent : game->players[2], {side * 20, 1, end * 54.5f}, {0, 0, end * 9});
            ASSERT_TRUE(match.RunUntil(CORNER, 1)) << PitchReport();
            ASSERT_TRUE(match.RunUntil([&] { return game->state != CORNER; }, 2.1f));
            EXPECT_EQ(game->candidateToThrowInScript->isPlayerKita, userTakes);
            // The ball went out at x 20 or -20 but has to lie at the flag on that side, 37.4 from
            // the middle.
            EXPECT_LT(distance(ball->position(), {side * 37.4f, kStandingHeight, end * 54.4f}), 0.01f);
            EXPECT_GE(MenWithin(game->playersScript, 25, {0, 0, end * 55}), 4);
            EXPECT_GE(MenWithin(game->oponentsScript, 25, {0, 0, end * 55}), 4);
            for (const auto& keeper : {game->keeper, game->keeper_oponent})
                EXPECT_TRUE(keeper->get<Collider>()->enabled()) << "no ball passes through a keeper who stands";
            // With the user switched off his corner must still be waiting after ten seconds. A
            // corner of the opponents gets no such help and has to be taken within the 12 seconds
            // below.
            if (userTakes) {
                match.Run(10);
                ASSERT_EQ(game->state, CORNER_WAITING) << "it waits for his aim";
                match.user->setEnabled(true);
            }
            ASSERT_TRUE(match.RunUntil(PLAYING, 12));
            match.user->setEnabled(false);
            // Also stops when play does, so a ball that runs straight out again ends the wait
            // early and fails on the state check.
            const auto farFromFlag = [&] { return std::fabs(ball->position().x) < 30 || game->state != PLAYING; };
            EXPECT_TRUE(match.RunUntil(farFromFlag, 3) && game->state == PLAYING) << "the ball comes in";
            match.Run(8);
        }
}

TEST_F(Restarts, AnAttackersTouchGivesAGoalKickThatReachesMidfield) {
    for (const float end : {-1.0f, 1.0f}) {
        SCOPED_TRACE(text("end ", end));
        const Ref<GoalKeeper_Script> keeper = end < 0 ? game->keeper_script : game->keeper_oponent_script;
        // High and fast, 4.5 metres up at 20 metres a second, so that it leaves over the goal line
        // without being a goal.
        Send(end < 0 ? game->oponents[9] : game->players[9], {1, 4.5f, end * 54}, {0, 0, end * 20});
        ASSERT_TRUE(match.RunUntil(GOAL_KICK_RUNNING, 2.5f));
        EXPECT_EQ(game->goalKeeperOnDuty, keeper);
        EXPECT_NEAR(ball->position().z, end * 49.5f, 0.01f);
        ASSERT_TRUE(match.RunUntil([&] { return !ball->isKinematicState; }, 3.5f));
        EXPECT_LT(flatDistance(keeper->position(), ball->position()), 2.5f);
        ASSERT_TRUE(match.RunUntil(PLAYING, 1));
        // The kick starts at 49.5 from the centre and has to come below 10, so nearly 40 metres
        // upfield, within two seconds of play going on.
        EXPECT_TRUE(match.RunUntil([&] { return ball->position().z * end < 10; }, 2));
        EXPECT_NE(keeper->state, GoalKeeper_State::GOAL_KICK);
    }
}

TEST_F(Restarts, WhoChasedTheBallOutDoesNotStayBeforeTheGoalKick) {
    Send(game->players[9], {10, 1, 54.5f}, {0, 0, 9});
    // A ball over the goal line passes through CORNER first, even when an attacker touched it last
    // and a goal kick follows.
    ASSERT_TRUE(match.RunUntil(CORNER, 1));
    const Ref<Player_Script> chaser = ball->inputPlayerOponentScript;
    ASSERT_TRUE(chaser);
    ASSERT_TRUE(match.RunUntil(GOAL_KICK_RUNNING, 2.5f));
    // He is put about 0.6 metres from the ball, on the side towards midfield, and must be more
    // than 3 metres away when it is kicked.
    chaser->object().place(ball->position() + Vec3{0.3f, 0, -0.5f});
    chaser->isOnSceneKhususPlayer = false;
    ASSERT_TRUE(match.RunUntil([&] { return !ball->isKinematicState; }, 8));
    EXPECT_GT(flatDistance(chaser->position(), ball->position()), 3);
}

// Both balls are put down outside without any velocity, so being out has to be seen from where the
// ball is, not from its crossing a line.
TEST_F(Restarts, ABallFarBehindTheBoardsIsOut) {
    Send(game->players[9], {20, 0.3f, 75}, {});
    EXPECT_TRUE(match.RunUntil(CORNER, 0.5f));
    Send(game->players[9], {55, 0.3f, 10}, {});
    EXPECT_TRUE(match.RunUntil(THROW_IN, 0.5f));
}

TEST_F(Restarts, ATrainingGoesOnFromTheCentreSpotInsteadOfACorner) {
    Send(game->keeper_oponent, {20, 1, 54.5f}, {0, 0, 9});
    game->onTrainingMode = true;
    ASSERT_TRUE(match.RunUntil(CORNER, 1));
    // CORNER is still entered in a training, but it leads straight back to PLAYING with the ball
    // within a metre of the centre spot.
    ASSERT_TRUE(match.RunUntil(PLAYING, 2.2f));
    EXPECT_LT(length(flat(ball->position())), 1);
    match.Run(0.05f);
    EXPECT_TRUE(Lens::filming()->sees(ball->position())) << "the camera does not race there";
    EXPECT_FALSE(game->candidateToThrowInScript) << "nobody has been at the flag, not even for one picture";
}

// The first goal kick, at the positive end, leaves the opponents' keeper on duty. The second ball
// lies at z -70, so the keeper must be chosen anew from the ball's end instead of being kept.
TEST_F(Restarts, ARescuedBallIsKickedOutAtItsOwnEnd) {
    Send(game->players[9], {10, 1, 54.5f}, {0, 0, 9});
    ASSERT_TRUE(match.RunUntil(GOAL_KICK_KICKING, 6));
    Send(game->players[9], {0, 1, -70}, {});
    game->state = GOAL_KICK;
    ASSERT_TRUE(match.RunUntil(GOAL_KICK_RUNNING, 1));
    EXPECT_EQ(game->goalKeeperOnDuty, game->keeper_script);
    EXPECT_LT(ball->position().z, 0);
}

TEST_F(Restarts, WhereverTheBallGoesPlayGoesOn) {
    const struct {
        const char* where;
        Vec3 from, velocity;
    } cases[] = {
        {"over the boards", {36, 6, 10}, {40, 8, 0}},
        {"onto the net", {0, 5, -55.9f}, {}},
        {"beside the post", {kPost_x + 1, kStandingHeight, 54.5f}, {0, 0, 10}},
        {"into the side netting", {6, 0.5f, 54}, {-6, 0, 8}},
        {"through the corner", {37, 0.3f, -54}, {12, 0, -12}},
        {"still on the touch line", {38.1f, kStandingHeight, 5}, {}},
        {"still on the goal line", {20, kStandingHeight, -55.1f}, {}},
    };
    for (const auto& [where, from, velocity] : cases) {
        SCOPED_TRACE(where);
        // The last touch goes to a forward attacking the end where the ball lies, so a ball over
        // the goal line there gives a goal kick and not a corner.
        Send(from.z < 0 ? game->oponents[9] : game->players[9], from, velocity);
        const int goals = game->score_kita + game->score_lawan;
        // The state alone would not do, as it is still PLAYING just after Send: the ball resting
        // at x 38.1 only counts as back once it lies within 37.
        const auto backInPlay = [&] {
            const Vec3 at = ball->position();
            return game->state == PLAYING && std::fabs(at.x) < 37 && std::fabs(at.z) < 54;
        };
        // Some of these restarts may be the user's own, and his corner would wait for his aim.
        match.user->setEnabled(true);
        EXPECT_TRUE(match.RunUntil(backInPlay, 20)) << "state " << int(game->state);
        EXPECT_EQ(game->score_kita + game->score_lawan, goals);
    }
}

TEST_F(Restarts, MenTurnBackForABallThatTheKeeperHoldsButNotForOneThatTouchesHim) {
    GoalKeeper_Script& keeper = *game->keeper_oponent_script;
    const auto turnBack = [&] {
        return std::ranges::any_of(game->playersScript, &Player_Script::isUpdateOnKiperEvent);
    };
    // The ball lies just in front of the keeper, at 0.98 of his distance from the centre.
    Send(game->players[9], atHeight(keeper.position() * 0.98f, kStandingHeight), {});
    // A fresh touch alone must not turn anyone back; only the catch flag set further down does.
    keeper.isOnCollisionNow = true;
    keeper.isOnCollisionNowTime = Clock::sinceStart_ms();
    EXPECT_FALSE(match.RunUntil(turnBack, 0.1f));
    keeper.isCatchBallSuccessTaken = true;
    EXPECT_TRUE(match.RunUntil(turnBack, 0.1f));
    keeper.isCatchBallSuccessTaken = false;
    match.Run(0.1f);
    EXPECT_FALSE(turnBack());
    // Holding the ball in this state has to turn them back as well, though the catch flag has been
    // cleared.
    keeper.SetState(GoalKeeper_State::UP_WITH_BALL);
    EXPECT_TRUE(match.RunUntil(turnBack, 0.1f));
    ASSERT_TRUE(match.RunUntil([&] { return keeper.bolaTerlempar; }, 10));
    match.Run(0.1f);
    EXPECT_FALSE(turnBack());
}

// The ball's centre is one radius inside the post, so its edge just reaches the post's x. Send is
// not used: the state is set back to PLAYING by hand, so the second round does not wait for the
// first goal to be celebrated.
TEST_F(Restarts, ABallJustInsideThePostIsAGoal) {
    for (const float end : {-1.0f, 1.0f}) {
        SCOPED_TRACE(end);
        game->state = PLAYING;
        ball->Free();
        ball->setKinematic(false);
        ball->SetPosition({kPost_x - ball->rgBody->radius(), kStandingHeight, 55.3f * end});
        ball->rgBody->velocity({0, 0, 10 * end});
        EXPECT_TRUE(match.RunUntil(GOAL, 0.2f));
    }
}

TEST_F(Restarts, ABallCarriedIntoTheGoalIsCelebratedToo) {
    Player_Script& carrier = *game->oponentsScript[9];
    ScorerTimeHUD::instance->timeMatch = 60;
    carrier.object().place({0, kStandingHeight, -54});
    ball->Free();
    // He is given the ball first and it is then moved over the line, so the goal has to count
    // while a man has the ball.
    ball->GiveTo(carrier);
    ball->SetPosition({0, kStandingHeight, -55.4f});
    ASSERT_TRUE(match.RunUntil(GOAL, 5));
    ball->GiveTo(carrier);   // he runs on with it, and two more run past where all meet
    for (const int no : {5, 8}) game->oponentsScript[no]->object().turn(lookAlong({0, 0, 1}));
    EXPECT_TRUE(match.RunUntil([&] { return game->GolCelebrationStepGlobal > 0; }, 40));
}

TEST_F(Restarts, WhoIsBusyAtTheKickOffDoesNotWaitForItEverAfter) {
    ball->SetPosition({0, kStandingHeight, 55.4f});
    ASSERT_TRUE(match.RunUntil(GOAL, 5));
    match.user->setEnabled(true);   // he ends the celebration
    // A reference to the field itself, so the wait below sees the receiver as soon as he is
    // chosen; until then it may be null.
    Ref<Player_Script>& receiver = game->inGameExtended->passedScript;
    ASSERT_TRUE(match.RunUntil([&] { return receiver && receiver->isOnKickOffPosition; }, 60));
    // He is switched off while he holds his kick-off place. The kick-off must still happen, and a
    // second later no man may be left with that flag.
    receiver->setEnabled(false);
    ASSERT_TRUE(match.RunUntil(PLAYING, 30));
    match.Run(1);
    game->ForEachMan([](const Player_Script& man) { EXPECT_FALSE(man.isOnKickOffPosition) << man.no; });
}

// A ball lying outside gives a throw-in after one long stay, between 1.5 and 2.5 seconds. Two
// stays of 1.5 make 3 seconds, so if they were added up the second would already give one.
TEST_F(Restarts, ShortStaysBeyondTheLineDoNotAddUp) {
    const Ref<Banda_Script> line = find<Banda_Script>("Garis/BandaKanan");
    const auto lieOutside = [&](float seconds) {
        game->state = MENU_IN_APP;   // it gets there while play is stopped
        ball->Free();
        ball->SetPosition({41.5f, kStandingHeight, 50});
        ball->Stop();
        match.Run(0.2f);
        game->state = PLAYING;
        return match.RunUntil(THROW_IN, seconds);
    };
    EXPECT_FALSE(lieOutside(1.5f));
    // Shows that the timer did run during the first stay, so the next wait does not pass merely
    // because nothing was counted.
    EXPECT_GT(line->timeOnBallOutsideStay, 1);
    EXPECT_FALSE(lieOutside(1.5f));
    EXPECT_TRUE(lieOutside(2.5f));
}

TEST_F(Restarts, AManWhoRunsOutIsSentBackToHisOwnSide) {
    Player_Script& man = *game->playersScript[2];
    man.object().place({39.5f, kStandingHeight, -40});
    ASSERT_TRUE(match.RunUntil([&] { return man.state == Player_State::MOVE_BACK; }, 0.2f));
    EXPECT_EQ(man.backPosition.x, 30);
    EXPECT_TRUE(man.temporallyUnselectable);
}

TEST_F(Restarts, APenaltyOverTheLineIsMissedOnce) {
    Send(game->players[9], {15, 1, -54.5f}, {0, 0, -9});
    // The state is set only after Send, which waits for PLAYING. The ball then crosses the goal
    // line as a penalty, and the result must become -1.
    game->state = PINALTI;
    game->pinaltiGlobalStep = 1;
    match.Run(0.5f);
    EXPECT_EQ(game->pinaltiResultDone, -1);
    // The ball is still beyond the line, so a second verdict would overwrite this 1 with -1. The
    // state must stay PINALTI too, with no corner or goal kick.
    game->pinaltiResultDone = 1;
    match.Run(0.5f);
    EXPECT_EQ(game->pinaltiResultDone, 1);
    EXPECT_EQ(game->state, PINALTI);
}

TEST_F(Restarts, ALevelPlacesEachManByHisNumberAndLeavesThePasserAlone) {
    InGameExtended& challenge = *game->inGameExtended;
    const Ref<ChallengeLevel_Script> level =
        findAll<ChallengeLevel_Script>(*challenge.parentCornerKick_OnLokasiKita)[0];
    // The level is loaded before its places are used. Place 3 is then given a jump, to be found
    // again on the man with the same number.
    level->Load();
    level->posisiKitaArr[3]->aksiPemain = ChallengePosisi::JUMP;
    challenge.challengePosisiFormasi = level;
    challenge.challengePengumpan = game->playersScript[1];
    // Copied before the men are placed; the passer must not move at all, though his number 1 has a
    // place in the level.
    const Vec3 passersPlace = game->players[1]->position();

    challenge.PlaceChallengePlayerKitaAndLawan();
    EXPECT_EQ(game->players[1]->position(), passersPlace);
    EXPECT_FALSE(game->playersScript[1]->isOnChallengeAksi);
    EXPECT_LT(distance(game->players[3]->position(), level->posisiKitaArr[3]->position()), 0.001f);
    EXPECT_EQ(game->playersScript[3]->isOnChallengeAksiTipe, ChallengePosisi::JUMP);
    EXPECT_FALSE(game->playersScript[8]->isOnChallengeAksi) << "there are six places";
    // A man without a place is kept near the halfway line, no more than 10 metres from it.
    EXPECT_LE(std::fabs(game->players[8]->position().z), 10);
    EXPECT_TRUE(game->oponentsScript[9]->isOnChallengeAksi);
}
}   // namespace
