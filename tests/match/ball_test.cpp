/*
 * Checks who gets the ball, how long he keeps it, how it flies and what a carrier senses around
 * him. Each test has a pitch of its own, on which StandAt wakes single men while their decisions
 * stay switched off. The ball is then placed and the match runs for fractions of a second, because
 * contacts and timers take effect only as time passes. WalkIntoBall makes a fresh contact where
 * two bodies might already touch.
 */
#include <gtest/gtest.h>

#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "match/ball/BallFlight.hpp"
#include "match/ball/Detectors.hpp"
#include "match/player/LastPass.hpp"
#include "modes/InGameExtended.hpp"
#include "tests/match/EmptyPitch.hpp"

namespace {
/// He feels the ball and senses others, but decides nothing.
Player_Script& StandAt(Player_Script& man, Vec3 place, float yaw_deg = 0) {
    EmptyPitch::match().playerLogicOff = true;
    man.setEnabled(true);
    man.object().place(atHeight(place, kStandingHeight), fromAngles({0, yaw_deg, 0}));
    // Clears what earlier steps left on him; a man just robbed, for one, is marked unselectable.
    man.state = Player_State::RESTING;
    man.isOnAssistPenerima = man.temporallyUnselectable = false;
    man.EnableCollider(true);
    return man;
}
Player_Script& UsersMan(int no) { return *EmptyPitch::match().playersScript[no]; }
Player_Script& ComputersMan(int no) { return *EmptyPitch::match().oponentsScript[no]; }

/// A new contact of the man with the ball where it lies now.
void WalkIntoBall(EmptyPitch& pitch, Player_Script& man) {
    // Switching the collider off and letting StandAt switch it on again makes the touch count as
    // new, even if he was already at the ball.
    man.EnableCollider(false);
    StandAt(man, pitch.ball().position() + Vec3{0.4f, 0, 0});
    pitch.Run(0.06f);
}
}   // namespace

TEST(Ball, IsRefusedJustAfterAKickAndWhileAKeeperHoldsIt) {
    EmptyPitch pitch;
    Sphere& ball = pitch.ball();
    ball.KickAfterFlag();
    // The refusal after a kick still holds at 0.4 s and is over by 0.55 s. The goal kick is tested
    // after that, so that the keeper alone is the reason for the second refusal.
    pitch.Run(0.4f);
    ball.GiveTo(UsersMan(3));
    EXPECT_FALSE(ball.owner);
    pitch.Run(0.15f);
    pitch.keeperAt(1).state = GoalKeeper_State::GOAL_KICK;
    ball.GiveTo(UsersMan(3));
    EXPECT_FALSE(ball.owner);
    pitch.keeperAt(1).state = GoalKeeper_State::RESTING;
    ball.GiveTo(UsersMan(3));
    EXPECT_EQ(pitch.match().sphereState, 1);
    ball.Free();
    ball.GiveTo(ComputersMan(2));
    EXPECT_EQ(pitch.match().sphereState, 2);
    // Free and the next owner leave the record of the man before him intact.
    EXPECT_EQ(ball.prevOwner.get(), &UsersMan(3).object());
}

TEST(Ball, IsTakenByABodyThatItTouchesSlowlyOrByALegAsItRollsBy) {
    EmptyPitch pitch;
    Sphere& ball = pitch.ball();
    Player_Script& man = StandAt(UsersMan(4), {0, 0, 0.7f});
    pitch.PutBall({0, kStandingHeight, 0});
    pitch.Run(1);
    EXPECT_FALSE(ball.owner) << "nearness is not enough";
    pitch.PutBall({0, kStandingHeight, -3}, {0, 0, 16});
    // At 16 m/s the ball covers at most 3.68 m in this time, enough to reach the man 3.7 m away
    // with his body's width, but not to go far afterwards.
    pitch.Run(0.23f);
    EXPECT_FALSE(ball.owner) << "too fast: it drops off him";
    EXPECT_EQ(pitch.match().lastTouched.get(), &man.object());
    pitch.PutBall({0, kStandingHeight, -1}, {0, 0, 4});
    pitch.Run(1);
    EXPECT_EQ(ball.owner_script.get(), &man);
    EXPECT_GT(ball.position().z, 1.5f) << "it lies before him";
    EXPECT_FALSE(ball.isKinematicState);

    // The second and third rows each change one value of the first, so a refusal is due to the
    // distance alone or to the speed alone.
    const struct {
        float aside_m, speed;
        bool taken;
    } kRollsBy[] = {{0.6f, 4, true}, {1.1f, 4, false}, {0.6f, 16, false}};
    for (const auto& roll : kRollsBy) {
        SCOPED_TRACE(text(roll.speed, " m/s, ", roll.aside_m, " m aside"));
        ball.GiveTo(ComputersMan(5));   // it comes from an opponent, far away
        ball.Free();
        ball.ResetDelayHold(true, true);
        man.delayTangkapKembaliBySiPemain = 0;   // he has lost it a while ago
        pitch.PutBall({roll.aside_m, kStandingHeight, -1}, {0, 0, roll.speed});
        pitch.Run(1.2f);
        EXPECT_EQ(ball.owner_script.get() == &man, roll.taken);
    }
}

TEST(Ball, IsStolenWhenTheHoldIsOverButNotInATrick) {
    EmptyPitch pitch;
    Sphere& ball = pitch.ball();
    Player_Script &computers = StandAt(ComputersMan(5), {0, 0, 0}), &users = UsersMan(6);
    ball.GiveTo(computers);
    // The hold lasts 1 s. The first contact comes after 0.2 s and fails; the second comes when
    // more than a second has passed and wins the ball.
    ball.delayHold_OnOwned = 1;
    pitch.Run(0.2f);
    WalkIntoBall(pitch, users);
    EXPECT_EQ(ball.owner_script.get(), &computers);
    StandAt(users, {10, 0, 0});
    pitch.Run(1);
    WalkIntoBall(pitch, users);
    ASSERT_EQ(ball.owner_script.get(), &users);
    EXPECT_TRUE(computers.temporallyUnselectable);

    StandAt(users, {20, 0, 0});
    pitch.Run(0.3f);
    users.passingKitaPre = true;
    WalkIntoBall(pitch, computers);
    EXPECT_EQ(ball.owner_script.get(), &users);
    users.passingKitaPre = false;
    StandAt(computers, {0, 0, 0});
    pitch.Run(0.6f);
    WalkIntoBall(pitch, computers);
    EXPECT_EQ(ball.owner_script.get(), &computers) << "a carrier who stands has no hold";
    // One steal for each side is counted; the contacts that were refused leave no trace in the
    // figures.
    EXPECT_EQ(pitch.notes->figures.tacklesWon, (MatchFigures::Pair{1, 1}));
}

TEST(Ball, ChoosesTheNearestFreeManAndKeepsHimForAWhile) {
    EmptyPitch pitch;
    Sphere& ball = pitch.ball();
    // Three men are equally near. Man 2 is barred below, so the choice falls on man 3.
    for (const int no : {2, 3, 4}) UsersMan(no).distanceToBola = 3_m, UsersMan(no).distanceToBolaLinerSum = 3;
    for (const int no : {2, 3, 4, 5}) UsersMan(no).state = Player_State::RESTING;
    UsersMan(2).temporallyUnselectable = true;
    // Both timers are set to zero so that the choice is made in the next step and not after a
    // remaining wait.
    ball.timeToUpdateCandidateKita = ball.timeToUpdateInputPlayerOrOponent = 0;
    pitch.Run(0.05f);
    EXPECT_EQ(ball.inputPlayerScript.get(), &UsersMan(3));
    UsersMan(4).distanceToBola = 2_m;
    // Man 4 is nearer now, but the choice is renewed only at intervals: it still stands after 1.3
    // s and has changed after 1.6 s.
    pitch.Run(1.3f);
    EXPECT_EQ(ball.inputPlayerScript.get(), &UsersMan(3));
    pitch.Run(0.3f);
    EXPECT_EQ(ball.inputPlayerScript.get(), &UsersMan(4));
}

TEST(Ball, IsHeldForLessAsTheMatchGoesOnAndTheUserLeads) {
    EmptyPitch pitch;
    const struct {
        int minute, lead;
        float hold_s;
    } cases[] = {{3, 0, 3}, {20, 1, 1.5f}, {40, 0, 1.5f}, {45, 0, 2.5f}, {70, 2, 0.5f}, {95, 1, 1.5f}, {80, -2, 1.5f}};
    for (const auto [minute, lead, hold_s] : cases) {
        ScorerTimeHUD::instance->minutes = minute;
        // Starting from 2 goals keeps the user's score at zero or above, even with a lead of -2.
        pitch.match().score_kita = 2 + lead, pitch.match().score_lawan = 2;
        pitch.match().ActivateLevelOrRevengeLawan();
        pitch.Run(0.05f);
        EXPECT_EQ(pitch.ball().maxHoldBolaDefault, hold_s) << "minute " << minute;
    }
}

TEST(Ball, ACurledShotBendsEquallyInSlowMotionAndBurnsOnlyWhenWanted) {
    EmptyPitch pitch;
    Sphere& ball = pitch.ball();
    InGameState_Script& match = pitch.match();
    // The shot flies past z = 55 on this side, where the keeper would stop it and cut the
    // measurement short.
    pitch.keeperAt(1).setEnabled(false);
    pitch.keeperAt(1).EnableCollider(false);
    auto& bought = FireballEffectsManager_Script::instance->mapActiveData;
    bought = {12};
    bool burnt = false;
    const auto bend_m = [&] {
        // The kick has no speed along x, so the distance from x = 10 at the end is the work of the
        // curl alone.
        pitch.PutBall({10, 0.36f, 28}, {0, 7, 28});
        match.isOnKickBanana = true;
        match.isShootBananaDuration = 0;
        ball.isOnPassed = burnt = false;
        ball.SetStartBanana(ball.position(), {10, 1, 55});
        // The flag gathers over all steps, so a flame that burns only for a part of the flight
        // counts too.
        EXPECT_TRUE(pitch.RunUntil([&] { return burnt |= ball.efekSuperTiger->active(), ball.position().z > 55; }, 12));
        return ball.position().x - 10;
    };
    const float atFullSpeed_m = bend_m();
    EXPECT_GT(std::abs(atFullSpeed_m), 0.6f);
    EXPECT_TRUE(burnt);
    EXPECT_FALSE(ball.efekOrbsMerah->active());

    match.fireEffectEnable = false;
    match.fireEffectChange = true;
    // Held in a local, so the slow motion lasts through the flight below. About 27 m at 28 m/s
    // take nearly 1 s, at a fifth of the speed nearly 5 s, well under the limit of 12.
    const TimeHold slowMotion = ball.slowTo(0.2f);
    EXPECT_NEAR(bend_m(), atFullSpeed_m, 0.3f);
    EXPECT_FALSE(burnt);
    EXPECT_FALSE(ball.trail->active());
}

TEST(Ball, FliesBouncesAndRollsAsKeepersForesee) {
    EmptyPitch pitch;
    for (const Vec3 kick : {Vec3{2, 14, 20}, Vec3{0, 17, 9}, Vec3{-3, 6, 24}}) {   // steep drops too
        pitch.PutBall({0, 0.36f, 0}, kick);
        // Starts from the real ball's place, speed and drag, and is then stepped on its own for
        // the same 4 s; a change to the ball's physics alone makes the two part.
        BallFlight foreseen{pitch.ball().position(), kick, pitch.ball().rgBody->drag()};
        for (float flown_s = 0; flown_s < 4; flown_s += BallFlight::kStep_s) foreseen.Step(Physics::kGravity);
        pitch.Run(4);
        EXPECT_LT(flatDistance(pitch.ball().position(), foreseen.at), 0.6f) << kick.y;
    }
}

TEST(Detectors, SectorsTurnWithTheCarrierAndTheRingTellsTheTeamsApart) {
    EmptyPitch pitch;
    Player_Script& carrier = ComputersMan(7);
    carrier.object().place({0, kStandingHeight, 5}, fromAngles({0, 90, 0}));
    // The pitch has switched the colliders of all outfield players off, and without one a man is
    // not sensed.
    const auto put = [](Player_Script& man, float x, float z) {
        man.object().place({x, kStandingHeight, z});
        man.EnableCollider(true);
    };
    put(UsersMan(1), 4, 5), put(UsersMan(2), 0, 1), put(ComputersMan(3), -4, 5);
    carrier.EnableDetektorArah(true, true);
    carrier.EnableDetektorPemain(true);
    pitch.Run(0.1f);
    ASSERT_EQ(carrier.mapMataAngin.size(), 2u);
    // The carrier stands at (0, 5), turned by 90 degrees. The sectors are numbered from his own
    // direction, so the man 4 m away along x is in sector 1 and the one 4 m lower in z in sector
    // 3.
    EXPECT_EQ(carrier.mapMataAngin[1].get(), &UsersMan(1).object());
    EXPECT_EQ(carrier.mapMataAngin[3].get(), &UsersMan(2).object());
    EXPECT_EQ(carrier.mapTriggerLain.size(), 2u);
    EXPECT_TRUE(carrier.mapTriggerSesama.contains("3"));
    put(UsersMan(2), 0, -10);
    pitch.Run(0.1f);
    EXPECT_EQ(carrier.mapTriggerLain.size(), 1u);
    // One man stands on either side along x and one lies behind in z, so the way out is 10 m
    // towards higher z.
    EXPECT_EQ(carrier.CariLokasiAman_HindariLawan(), (Vec3{0, kStandingHeight, 15}));
}

TEST(Detectors, TheSafeSpotIsTheFirstEmptyOneInwards) {
    EmptyPitch pitch;
    Player_Script& runner = ComputersMan(7);
    runner.object().place({30, kStandingHeight, 10});
    ScorerTimeHUD::instance->minutes = 3;
    for (const float z : {0.0f, 10.0f}) {
        const Vec3 spot = runner.CariLokasiAman();
        EXPECT_NEAR(spot.x, 20, 5.11f);
        EXPECT_NEAR(spot.z, z, 5.11f);
        // Fills the spot found in the first pass, so the second pass has to go on to z = 10. No
        // time runs in between: the search reads where the men are at the call.
        UsersMan(0).object().place({20, kStandingHeight, 0});
    }
}
