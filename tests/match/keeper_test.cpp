/*
 * Sends balls at the goals, whose lines lie at z -55 and 55, and checks how the keeper there
 * saves, holds, throws, recovers and remembers. A test usually lets Shoot or PutBall start the
 * ball, then overrides the keeper's place, state or memory, and steps the game with RunUntil until
 * the ball is in the net, in his hands or out, or the time is up. Single situations are checked
 * directly. Where chance plays a part, many shots are counted in SaveShare and the percentages are
 * compared, with printed figures to help when limits need tuning.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstdio>

#include "match/control/PerformanceClass.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "tests/match/EmptyPitch.hpp"

namespace {

/// No save slows the game down there.
class ShootingRange : public EmptyPitch {
public:
    ShootingRange() {
        match().slowMotionOnGoal_OnOff = false;
        // Shots count as plain ones while this is true. The test of instant shots turns it off for
        // those and on again for its comparison.
        match().isShootFree = true;
    }
    // The delegated constructor builds the pitch first, so PerformanceClass::instance is read
    // after that. For one side the level goes into entry 0 alone, for the other into the whole
    // array, which is resized to one entry more than there are outfield players.
    explicit ShootingRange(int keepersLevel) : ShootingRange() {
        PerformanceClass& levels = *PerformanceClass::instance;
        levels.performanceKitaArr_Old[0] = keepersLevel;
        levels.performanceLawanArr_Old.assign(kOutfieldPlayers + 1, keepersLevel);
    }
};

// Counts any yes-or-no outcome, not just saves: other tests use it for balls held, tipped over or
// gone through the body.
struct SaveShare {
    int shots = 0, saves = 0;
    void Count(bool saved) { ++shots, saves += saved; }
    // Three of four give 75. With no shots the result is not a number, which fails each comparison
    // made with it, so an empty share cannot pass a test unnoticed.
    float percent() const { return 100.0f * float(saves) / float(shots); }
};

// The right palm stands for both gloves, so a ball held more to the left shows a wider gap.
float GapToGloves(const GoalKeeper_Script& keeper) {
    return distance(keeper.sphere->position(), keeper.animator->bone("RightPalm").position());
}

/// The ball's middle is in there.
bool IsInHisTrunk(const GoalKeeper_Script& keeper) {
    constexpr float kDeep_m = 0.2f;
    const Vec3 hips = keeper.animator->bone("Hips").position(), neck = keeper.animator->bone("Neck").position();
    // The trunk is taken as five balls of 0.2 m radius, set at quarters of the way from hips to
    // neck. With those 0.5 m apart the centres lie 0.125 m from each other, so the balls overlap
    // and leave no gap along the spine.
    return std::ranges::any_of(std::array{0.0f, 0.25f, 0.5f, 0.75f, 1.0f}, [&](float share) {
        return distance(keeper.sphere->position(), mix(hips, neck, share)) < kDeep_m;
    });
}
}   // namespace

// Limits on both sides keep the keeper beatable as well as useful. The corners must be harder than
// the middle, and the two ends must agree within 8 points, which catches a sign mixed up for one
// goal.
TEST(Keeper, StopsAFairShareOfAThousandShots) {
    ShootingRange pitch(4);
    Chance aim(5);
    SaveShare near, far, middle, corners, byEnd[2];
    for (int shot = 0; shot < 1200; ++shot) {
        // The end changes with each shot and the range with each pair: shots 0 and 1 are near, 2
        // and 3 far. So each of the four combinations gets 300 shots, and neither comparison is
        // skewed by the other.
        const float end = shot % 2 ? 1 : -1;
        const float range_m = shot % 4 < 2 ? aim.real(6, 15) : aim.real(15, 33), angle = aim.real(-40, 40) * kDegree;
        // The spot lies range_m from the goal's middle, turned by the angle. For 20 m and 30
        // degrees x is 10 and z is 55 - 17.3 = 37.7, mirrored for the other end.
        const Vec3 from{range_m * std::sin(angle), 0.36f, (55 - range_m * std::cos(angle)) * end};
        const Vec3 target{aim.real(-3.6f, 3.6f), aim.real(0.3f, 2.3f), 55 * end};
        pitch.Shoot(from, target, range_m < 15 ? aim.real(16, 28) : aim.real(25, 33));
        const GoalKeeper_Script& keeper = pitch.keeperAt(end);
        (void)pitch.RunUntil([&] { return pitch.IsInTheNet() || keeper.isBallInHands; }, 4);
        // Whatever is not in the net when the wait ends counts as saved, so a ball turned aside
        // counts like one he holds.
        const bool saved = !pitch.IsInTheNet();
        (range_m < 15 ? near : far).Count(saved);
        byEnd[end > 0].Count(saved);
        // Targets between 1.2 and 2.4 m from the middle go into neither share, which keeps the two
        // groups clearly apart.
        if (std::abs(target.x) < 1.2f) middle.Count(saved);
        if (std::abs(target.x) > 2.4f) corners.Count(saved);
    }
    std::printf(
        "saves: near %.0f %%, far %.0f %%, middle %.0f %%, corners %.0f %%, ends %.0f and %.0f %%\n", near.percent(),
        far.percent(), middle.percent(), corners.percent(), byEnd[0].percent(), byEnd[1].percent());
    EXPECT_GE(near.percent(), 50);
    EXPECT_LE(near.percent(), 85);
    EXPECT_GE(far.percent(), 85);
    EXPECT_LE(far.percent(), 99);
    EXPECT_LT(corners.percent(), middle.percent());
    EXPECT_NEAR(byEnd[0].percent(), byEnd[1].percent(), 8);
    EXPECT_EQ(faultsLogged(), 0);
}

TEST(Keeper, ExpectsAShotAtOnceWhenTheBallIsPulledBackFromBesideTheGoal) {
    ShootingRange pitch(4);
    SaveShare expected, sudden;
    Chance aim(7);
    for (int shot = 0; shot < 240; ++shot) {
        const bool pulledBack = shot % 2;
        const Vec3 target{aim.real(1.2f, 2.6f) * (shot % 4 < 2 ? 1 : -1), aim.real(0.4f, 1.4f), 55};
        // The shot starts at z 43. A pass from z 50 came from nearer the goal line and well to the
        // side, so it was pulled back; one from z 20 came from behind the shooter. Nothing else
        // differs between the two groups on purpose.
        pitch.ball().passedFrom = pulledBack ? Vec3{20, 0, 50} : Vec3{5, 0, 20};
        pitch.Shoot({aim.real(-2, 2), 0.36f, 43}, target, aim.real(30, 36));
        pitch.keeperAt(1).object().position(pitch.keeperAt(1).position() - Vec3{0, 0, 3});   // he narrows the angle
        (void)pitch.RunUntil([&] { return pitch.IsInTheNet() || pitch.keeperAt(1).isBallInHands; }, 2);
        (pulledBack ? expected : sudden).Count(!pitch.IsInTheNet());
    }
    std::printf("saves: pulled back %.0f %%, else %.0f %%\n", expected.percent(), sudden.percent());
    EXPECT_GT(expected.percent(), sudden.percent() + 15);
}

// Each round is three shots: a new one, nearly the same again, and one from the first spot to the
// other side. The repeat must be saved more often than both others, so what he learns is the shot
// and not just the shooter's place.
TEST(Keeper, IsBeatenByAnIdeaOnceButNotByTheSameShotAgain) {
    ShootingRange pitch;
    GoalKeeper_Script& keeper = pitch.keeperAt(1);
    SaveShare anew, again, anotherIdea;
    const auto shoot = [&](Vec3 from, Vec3 target, SaveShare& share) {
        // His memory is copied before Shoot and put back after it, so he faces the shot with what
        // he knew before, whatever Shoot does to the list.
        const std::vector<Vec3> met = keeper.shotsMet;
        pitch.Shoot(from, target, 22);
        keeper.shotsMet = met;
        keeper.object().position(keeper.position() - Vec3{0, 0, 3});   // he narrows the angle
        (void)pitch.RunUntil([&] { return pitch.IsInTheNet() || keeper.isBallInHands; }, 2);
        share.Count(!pitch.IsInTheNet());
    };
    for (int shot = 0; shot < 30; ++shot) {
        // Seven spots and two sides share no divisor, so within 14 rounds each spot is used with
        // both sides.
        const float from_x = float(shot % 7) - 3, side = shot % 2 ? 1 : -1;
        // Cleared once a round and not for each shot: the second and third shots need the memory
        // of those before them.
        keeper.shotsMet.clear();
        shoot({from_x, 0.36f, 42}, {2.4f * side, 1.6f, 55}, anew);
        // Moved by half a metre at the start and 0.1 m at the target, so the memory has to accept
        // a similar shot, not merely an identical one.
        shoot({from_x + 0.5f, 0.36f, 42.5f}, {2.3f * side, 1.7f, 55}, again);
        shoot({from_x, 0.36f, 42}, {-2.4f * side, 2.1f, 55}, anotherIdea);
    }
    std::printf("saves: at first %.0f %%, the same again %.0f %%, another %.0f %%\n", anew.percent(), again.percent(),
                anotherIdea.percent());
    EXPECT_GT(again.percent(), anew.percent() + 20);
    EXPECT_GT(again.percent(), anotherIdea.percent() + 20);
}

TEST(Keeper, ReachesAKnownShotAtAnyHeight) {
    ShootingRange pitch(4);
    const GoalKeeper_Script& keeper = pitch.keeperAt(1);
    Chance aim(11);
    // Goes through eight heights, from 0.5 to 1.9 m, each judged by its own share, so that a gap
    // in his reach at one height is not hidden by good results at the others.
    for (float height_m = 0.5f; height_m < 2; height_m += 0.2f) {
        SaveShare again;
        for (int shot = 0; shot < 40; ++shot) {
            const Vec3 from{aim.real(-3, 3), 0.36f, 42};
            const Vec3 target{aim.real(1.6f, 2.4f) * (shot % 2 ? 1 : -1), height_m, 55};
            // The same shot is made twice. The first makes it known and is left out of the count.
            for (const bool known : {false, true}) {
                pitch.Shoot(from, target, 34);
                (void)pitch.RunUntil([&] { return pitch.IsInTheNet() || keeper.isBallInHands; }, 2);
                if (known) again.Count(!pitch.IsInTheNet());
            }
        }
        std::printf("%.1f m: %.0f %%\n", height_m, again.percent());
        EXPECT_GT(again.percent(), 75) << height_m;
    }
}

TEST(Keeper, GetsUsedToInstantShotsWhereverTheyGo) {
    ShootingRange pitch(2);
    GoalKeeper_Script& keeper = pitch.keeperAt(1);
    Chance aim(3);
    const auto shoot = [&](Vec3 from, Vec3 target, int before, SaveShare& share) {
        pitch.Shoot(from, target, 32);
        // Written after Shoot, just before play runs on, so that this shot meets exactly the
        // chosen number of earlier ones: 0 for the first, 3 for the fourth.
        keeper.instantShotsMet = before;
        keeper.object().position(keeper.position() - Vec3{0, 0, 3});   // he narrows the angle
        (void)pitch.RunUntil([&] { return pitch.IsInTheNet() || keeper.isBallInHands; }, 2);
        share.Count(!pitch.IsInTheNet());
    };
    SaveShare first, fourth, plain;
    for (int shot = 0; shot < 80; ++shot) {
        // One spot and target serve all three shots of a round, so the shares are not set apart by
        // luckier aims.
        const Vec3 from{aim.real(-4, 4), 0.36f, 42}, target{aim.real(1.2f, 2.6f) * (shot % 2 ? 1 : -1), 1.6f, 55};
        pitch.match().isShootFree = false;
        shoot(from, target, 0, first);
        shoot(from, target, 3, fourth);
        pitch.match().isShootFree = true;
        // Has the same three instant shots behind it as the fourth. Its lower share shows that
        // being used to them helps against instant shots and not in general.
        shoot(from, target, 3, plain);
    }
    std::printf(
        "saves: first %.0f %%, fourth %.0f %%, plain %.0f %%\n", first.percent(), fourth.percent(), plain.percent());
    EXPECT_GT(fourth.percent(), first.percent() + 15);
    EXPECT_GT(fourth.percent(), plain.percent() + 15);
}

TEST(Keeper, HoldsWhatHeHasSeenComeFromAfar) {
    ShootingRange pitch(4);
    SaveShare held[2];   // from near, and from afar
    for (int shot = 0; shot < 120; ++shot) {
        const bool fromAfar = shot % 2;
        const float side = shot % 4 < 2 ? 1 : -1;
        const GoalKeeper_Script& keeper = pitch.keeperAt(1);
        // The start is 25 m from the goal line for a shot from afar and 15 m for one from near. At
        // 30 m/s that gives him roughly 0.8 s against 0.5 s to see it coming.
        pitch.Shoot({float(shot % 7) - 3, 0.36f, fromAfar ? 30.0f : 40.0f}, {1.8f * side, 1, 55}, 30);
        // Shots he doesn't touch say nothing about holding and are left out. That is why at least
        // ten touches are asked for in both groups below.
        if (pitch.RunUntil([&] { return keeper.isCatchBallSuccessCollided; }, 2))
            held[fromAfar].Count(!keeper.turnsShotAside);
    }
    EXPECT_GE(held[0].shots, 10);
    EXPECT_GE(held[1].shots, 10);
    EXPECT_LE(held[0].percent(), 20);
    EXPECT_GE(held[1].percent(), 95);
}

TEST(Keeper, WhatHeTipsUpGoesOverTheBar) {
    ShootingRange pitch;
    SaveShare tipped[2];   // from his line, and from far out
    for (int shot = 0; shot < 240; ++shot) {
        const float end = shot % 2 ? 1 : -1;
        const bool standsFarOut = shot % 4 < 2;
        GoalKeeper_Script& keeper = pitch.keeperAt(end);
        pitch.Shoot(
            {float(shot % 9) - 4, 0.36f, (standsFarOut ? 40 : 37) * end}, {float(shot % 5) - 2, 2.1f, 55 * end}, 27);
        if (standsFarOut) keeper.object().position(keeper.position() - Vec3{0, 0, 4 * end});
        // The ball's upward speed is part of the condition, so the wait ends when the ball has
        // really been sent up and not at the mere decision to tip it.
        const auto tips = [&] {
            return keeper.isCatchBallSuccessCollided && keeper.turnsShotAside && keeper.kiperOnActionBolaBawah == 2 &&
                   pitch.ball().rgBody->velocity().y > 3;
        };
        if (!pitch.RunUntil(tips, 2)) continue;
        const auto isOut = [&] { return std::abs(pitch.ball().position().z) > 55.2f; };
        // RunUntil comes first in the condition, so the height is read just as the ball has passed
        // the goal line. A ball that isn't out within a second counts as a failed tip.
        tipped[standsFarOut].Count(pitch.RunUntil(isOut, 1) && pitch.ball().position().y > 2.5f);
    }
    for (const SaveShare& share : tipped) {
        EXPECT_GE(share.shots, 10);
        EXPECT_GE(share.percent(), 95);
    }
}

TEST(Keeper, WhatHeTurnsAsideGoesOutButNotThroughHisBody) {
    ShootingRange pitch;
    SaveShare out, through;
    Chance aim(5);
    for (int shot = 0; shot < 600; ++shot) {
        const float end = shot % 2 ? 1 : -1;
        const Vec3 from{aim.real(-8, 8), 0.36f, aim.real(33, 44) * end};
        pitch.Shoot(from, {aim.real(-3.7f, 3.7f), aim.real(0.3f, 1.3f), 55 * end}, aim.real(20, 33));
        const GoalKeeper_Script& keeper = pitch.keeperAt(end);
        const auto turnsAside = [&] { return keeper.turnsShotAside && keeper.isCatchBallSuccessCollided; };
        if (!pitch.RunUntil(turnsAside, 2)) continue;
        bool crossesHim = false;
        // Has a side effect on purpose: at each look it also notes whether the ball is inside him,
        // so the whole way from his touch until it is out is watched.
        const auto isOut = [&] {
            crossesHim |= IsInHisTrunk(keeper);
            return std::abs(pitch.ball().position().z) > 55.3f;
        };
        // Must come before the next count, because crossesHim is filled in during this wait.
        out.Count(pitch.RunUntil(isOut, 3) && !pitch.IsInTheNet());
        through.Count(crossesHim);
    }
    std::printf("turned aside: %d, out %.1f %%, through him %.1f %%\n", out.shots, out.percent(), through.percent());
    EXPECT_GE(out.shots, 200);
    EXPECT_GE(out.percent(), 99);
    EXPECT_LE(through.percent(), 1);
}

TEST(Keeper, PicksUpWhatRollsSlowlyAtHisGoal) {
    ShootingRange pitch;
    struct Kick {
        float from_z, mps, lift_mps;
    };
    // Tries 180 kicks: both ends, as shot and as pass, three strengths, five starting places and
    // three targets. None may end in the net.
    for (const float end : {-1.0f, 1.0f})
        for (const bool isShot : {true, false})
            for (const Kick& kick : {Kick{33, 20, 1.5f}, Kick{0, 26, 6}, Kick{0, 30, 8}})
                for (const float from_x : {-21.0f, -8.0f, 0.0f, 14.0f, 23.0f})
                    for (const float to_x : {-3.0f, 0.5f, 3.2f}) {
                        SCOPED_TRACE(text(isShot ? "shot" : "pass", " from ", from_x, " ", kick.from_z, " at ",
                                          kick.mps, " m/s to ", to_x, " at ", end));
                        const Vec3 from{from_x, 0.36f, kick.from_z * end}, to{to_x, 0.36f, 55 * end};
                        pitch.Shoot(from, to, kick.mps);
                        // Replaces the speed that Shoot gave. Start and target are equally high,
                        // so the direction is level: kick.mps is the speed along the ground and
                        // lift_mps is added upwards.
                        pitch.PutBall(from, atHeight(normalised(to - from) * kick.mps, kick.lift_mps));
                        // Belongs to the class and not to one keeper, so it is set anew for each
                        // kick, after Shoot has run.
                        GoalKeeper_Script::afterShoot = isShot;
                        EXPECT_FALSE(pitch.RunUntil([] { return EmptyPitch::IsInTheNet(); }, kick.from_z > 0 ? 4 : 14));
                    }
}

TEST(Keeper, DivesToTheBallAtBothEndsThenGetsUpAndReturns) {
    ShootingRange pitch;
    for (const float end : {-1.0f, 1.0f})
        for (const float x : {-3.0f, 3.0f})
            for (const float height : {0.4f, 1.3f, 2.2f}) {
                SCOPED_TRACE(text("end ", end, " x ", x, " height ", height));
                const GoalKeeper_Script& keeper = pitch.keeperAt(end);
                pitch.Shoot({0, 0.36f, 43 * end}, {x, height, 55 * end}, 24);
                ASSERT_TRUE(pitch.RunUntil([&] { return keeper.isOnJumpActions(); }, 2));
                // Waits until the dive is past 40 % of its clip, as the arm isn't stretched out at
                // its start.
                ASSERT_TRUE(
                    pitch.RunUntil([&] { return keeper.GetNormalizedTime_Animator(keeper.stateLastKnown) > 0.4f; }, 4));
                // Dividing by 3 leaves just the side's sign. For x = -3 a hand 2 m to the left
                // gives -2 * -1 = 2, so a reach to the wrong side comes out negative and fails.
                EXPECT_GT((keeper.hand_bone.position().x - keeper.position().x) * x / 3, 1.5f);
                const auto isBack = [&] {
                    return keeper.state == GoalKeeper_State::RESTING && keeper.RunningBlendOn &&
                           keeper.distanceToOrigin < 1.5_m;
                };
                EXPECT_TRUE(pitch.RunUntil(isBack, 14));
            }
    EXPECT_EQ(pitch.notes->figures.giveUps, 0);
}

TEST(Keeper, HoldsACatchInHisHandsWalksOutAndThrowsToATeamMate) {
    EmptyPitch pitch;
    for (const float end : {-1.0f, 1.0f})
        for (const Vec3 aim : {Vec3{0, 0.4f, 55}, {0, 1.2f, 55}, {0.5f, 0.5f, 55}, {-0.5f, 1.2f, 55}}) {
            SCOPED_TRACE(text("end ", end, " x ", aim.x, " height ", aim.y));
            const GoalKeeper_Script& keeper = pitch.keeperAt(end);
            // Multiplying by {1, 1, end} mirrors the target's z alone, so the same four aims serve
            // both goals.
            pitch.Shoot({0, 0.36f, 33 * end}, aim * Vec3{1, 1, end}, 28);
            ASSERT_TRUE(pitch.RunUntil([&] { return keeper.isBallInHands; }, 4));
            pitch.Run(0.05f);   // he draws it in
            float widestGap_m = 0;
            ASSERT_TRUE(pitch.RunUntil(
                [&] {
                    // Measured at each look while he carries the ball and left out once it is
                    // thrown, as it then flies away from his hands.
                    if (!keeper.bolaTerlempar) widestGap_m = std::max(widestGap_m, GapToGloves(keeper));
                    return keeper.bolaTerlempar;
                },
                8));
            EXPECT_LT(widestGap_m, 0.45f);
            // The goal line is at 55, so he must have walked more than 5 m out before he throws.
            EXPECT_LT(std::abs(keeper.position().z), 50);
            const auto passesTeamMate = [&] {
                // The men of the keeper's own side: players at the negative end, oponents at the
                // other.
                return std::ranges::any_of(
                    end < 0 ? pitch.match().players : pitch.match().oponents,
                    [&](const auto& man) { return flatDistance(man->position(), pitch.ball().position()) < 1; });
            };
            EXPECT_TRUE(pitch.RunUntil(passesTeamMate, 5));
            EXPECT_TRUE(pitch.RunUntil([&] { return keeper.state == GoalKeeper_State::RESTING; }, 4));
        }
    EXPECT_EQ(pitch.notes->figures.giveUps, 0);
}

TEST(Keeper, PushesHardShotsRoundThePostOrOverTheBarAndHoldsThoseAtTheMiddle) {
    ShootingRange pitch;
    for (const float end : {-1.0f, 1.0f})
        for (const Vec3 aim : {Vec3{0, 2.3f, 55}, {1.9f, 0.5f, 55}, {-1.9f, 0.5f, 55}, {0.2f, 0.5f, 55}}) {
            SCOPED_TRACE(text("end ", end, " x ", aim.x, " height ", aim.y));
            const GoalKeeper_Script& keeper = pitch.keeperAt(end);
            pitch.Shoot({0, 0.36f, 38 * end}, aim * Vec3{1, 1, end}, 28);
            float highest_m = 0;
            const auto isOut = [&] {
                highest_m = std::max(highest_m, pitch.ball().position().y);
                return std::abs(pitch.ball().position().z) > 55.3f;
            };
            // Of the four aims just the last, 0.2 m from the middle and 0.5 m high, is to be held.
            // The others must leave the pitch.
            const bool held = std::abs(aim.x) < 1 && aim.y < 1;
            ASSERT_TRUE(pitch.RunUntil([&] { return held ? keeper.isBallInHands : isOut(); }, 4));
            EXPECT_FALSE(pitch.IsInTheNet());
            // Checks both directions: the high aim must rise over 2.5 m and the low ones must not.
            // For the held shot isOut is never called, so highest_m stays 0 and agrees with its
            // low aim.
            EXPECT_EQ(highest_m > 2.5f, aim.y > 1);
        }
}

TEST(Keeper, WhoHasComeOutStopsAShotAtHisBody) {
    ShootingRange pitch(2);
    for (const float end : {-1.0f, 1.0f})
        for (const float aside_m : {-0.6f, 0.1f, 0.6f}) {
            SCOPED_TRACE(text("end ", end, " aside ", aside_m));
            GoalKeeper_Script& keeper = pitch.keeperAt(end);
            pitch.SetUpShot({0, 0.36f, 39 * end});
            keeper.object().position({0, kStandingHeight, 48 * end});
            keeper.SetState(GoalKeeper_State::STOLE_BALL);
            // The ball needs 9 m / 20 m/s = 0.45 s to reach him and drifts sideways meanwhile.
            // With 0.6 that is 1.5 m/s * 0.45 s, about 0.7 m beside his middle.
            pitch.PutBall({0, 0.6f, 39 * end}, {aside_m * 2.5f, 3.5f, 20 * end});
            // PutBall is no shot, so the signal is raised by hand, with the tag of the side that
            // attacks this goal.
            GoalKeeper_Script::RaiseShotSignal(
                end < 0 ? tags::kPlayerLawan : tags::kPlayerKita, {0, 0.36f, 39 * end}, 1);
            EXPECT_TRUE(pitch.RunUntil([&] { return keeper.kiperOnAction; }, 0.5f));
            // When he begins to act the ball must still be over 1 m in front of him: he has to
            // react to the shot, not to being hit.
            EXPECT_LT(std::abs(pitch.ball().position().z), std::abs(keeper.position().z) - 1);
            EXPECT_FALSE(pitch.RunUntil(pitch.IsInTheNet, 1));
        }
}

TEST(Keeper, RunsOutOnlyForABallAtWhichHeIsFirst) {
    EmptyPitch pitch;
    Player_Script& rival = *pitch.match().oponentsScript[9];
    rival.IS_LAWAN_IDDLE = true;   // he only stands there
    for (const bool rivalIsNear : {false, true}) {
        pitch.SetUpShot({0, kStandingHeight, -43});
        rival.object().place({1.5f, kStandingHeight, rivalIsNear ? -40.0f : 20.0f});
        rival.setEnabled(rivalIsNear);
        pitch.PutBall({0, kStandingHeight, -41.5f});
        const auto isFarOut = [&] { return pitch.keeperAt(-1).position().z > -46; };
        // With the rival away he must come more than 9 m off his line within two seconds. With the
        // rival about 2 m from the ball he must stay back for as long.
        EXPECT_EQ(pitch.RunUntil(isFarOut, 2), !rivalIsNear);
    }
    rival.IS_LAWAN_IDDLE = false;
}

TEST(Keeper, FetchesALooseBallWithTheFootWhenAloneAndWithTheHandsWhenNot) {
    EmptyPitch pitch;
    const GoalKeeper_Script& keeper = pitch.keeperAt(-1);
    for (const bool alone : {true, false}) {
        // The distance is written by hand so that he judges himself alone or not without a rival
        // having to run up.
        pitch.match().oponentsScript[9]->distanceToBola = alone ? 20_m : 4.5_m;
        pitch.PutBall({4, kStandingHeight, -46});
        ASSERT_TRUE(pitch.RunUntil([&] { return pitch.ball().isKinematicState; }, 3));
        EXPECT_EQ(keeper.state, alone ? GoalKeeper_State::KICK_SLOW : GoalKeeper_State::GET_BALL_DOWN);
        EXPECT_TRUE(pitch.RunUntil([&] { return pitch.ball().position().z > -35; }, 8));
        EXPECT_TRUE(pitch.RunUntil([&] { return keeper.state == GoalKeeper_State::RESTING; }, 7));
    }
    EXPECT_EQ(pitch.notes->figures.giveUps, 0);
}

TEST(Keeper, TakesTheBallFromWhoRunsIntoHimWithIt) {
    EmptyPitch pitch;
    const auto& match = pitch.match();
    for (const auto& carrier : {match.playersScript[9], match.oponentsScript[9]})   // his own man, too
        for (const GoalKeeper_State busy : {GoalKeeper_State::RESTING, GoalKeeper_State::GO_ORIGIN}) {
            SCOPED_TRACE(text(carrier->object().name(), ", keeper's state ", int(busy)));
            GoalKeeper_Script& keeper = pitch.keeperAt(1);
            pitch.SetUpShot({17, kStandingHeight, 48});
            keeper.object().position({17, kStandingHeight, 49.5f});
            keeper.SetState(busy);
            carrier->object().place({17, kStandingHeight, 48.3f});
            carrier->distanceToBola = 0.7_m;
            pitch.PutBall({17, kStandingHeight, 49});
            pitch.ball().GiveTo(*carrier);
            ASSERT_EQ(pitch.ball().owner_script, carrier);
            // The touch is written by hand, flag and time together, so that he takes it for one
            // happening right now.
            keeper.isOnCollisionNow = true;
            keeper.isOnCollisionNowTime = Clock::sinceStart_ms();
            // Holding the ball isn't enough: the carrier must also have lost it, or two men would
            // own it at once.
            EXPECT_TRUE(pitch.RunUntil([&] { return keeper.HasSecuredBall() && !pitch.ball().owner; }, 0.25f));
        }
}

TEST(Keeper, RunsToAHighBallThatHeHasMissedInsteadOfDrawingItIn) {
    EmptyPitch pitch;
    constexpr Vec3 kFallen{1.8f, kStandingHeight, 50};
    GoalKeeper_Script& keeper = pitch.keeperAt(1);
    pitch.SetUpShot(kFallen);
    keeper.object().position({0, kStandingHeight, 50});
    pitch.PutBall(kFallen);
    keeper.SetState(GoalKeeper_State::STOLE_BALL);
    keeper.isOnJumpInplaceAtas = keeper.isOnCollisionNow = true;   // it brushed his gloves
    keeper.isOnCollisionNowTime = Clock::sinceStart_ms();
    keeper.PlayAnimator_Custom("3D_GK_punch_up");
    ASSERT_TRUE(pitch.RunUntil([&] { return keeper.state != GoalKeeper_State::STOLE_BALL; }, 2)) << "he plays it";
    // He starts 1.8 m from the ball, so he must have covered at least 1 m himself by the time he
    // plays it. Pulling the ball over to him would fail here.
    EXPECT_LT(flatDistance(keeper.position(), kFallen), 0.8f);
}

TEST(Keeper, LandsAndGetsUpWhenBeatenAndLeavesNoSaveForTheRestart) {
    EmptyPitch pitch;
    const GoalKeeper_Script& keeper = pitch.keeperAt(1);
    // From about 7 m at 36 m/s the ball arrives in some 0.2 s, too soon for him to stop it.
    pitch.Shoot({0, 0.36f, 49}, {3.4f, 1.5f, 55}, 36);
    ASSERT_TRUE(pitch.RunUntil(pitch.IsInTheNet, 3));
    pitch.match().state = InGameState::GOAL;
    pitch.Run(0.2f);
    // This pitch doesn't switch the slow motion off as ShootingRange does, so a save noted for a
    // beaten keeper would show in the clock.
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_TRUE(pitch.RunUntil([&] { return keeper.IsCurrentState_Animator("3D_GK_wakeup_noball_kiri"); }, 2));
    EXPECT_TRUE(pitch.RunUntil([&] { return !keeper.kiperOnAction && keeper.RunningBlendOn; }, 2));
}

TEST(Keeper, FinishesHisDiveWhenTheGoalIsGiven) {
    MatchBench bench;
    bench.KickOff();
    bench.Run(3);
    InGameState_Script& match = *InGameState_Script::instance;
    const GoalKeeper_Script& keeper = *match.keeper_oponent_script;
    match.sphere->Free();
    match.sphere->SetPosition({1, 0.36f, 46});
    // From z 46 the line is 0.3 s away, and by then x has grown from 1 to about 3.6, so the ball
    // goes in wide of him while he is still diving.
    match.sphere->rgBody->velocity({8.5f, 1, 30});
    GoalKeeper_Script::RaiseShotSignal(tags::kPlayerKita, match.sphere->position());
    ASSERT_TRUE(bench.RunUntil(InGameState::GOAL, 3));
    ASSERT_TRUE(keeper.kiperOnAction);
    bench.Run(0.3f);
    // The goal changes his state at once, yet the clip of the dive must play on. It is over three
    // seconds later.
    EXPECT_EQ(keeper.state, GoalKeeper_State::KEGOALAN);
    EXPECT_TRUE(keeper.IsCurrentState_Animator("3D_GK_sidecatch_down_kiri")) << keeper.animator->stateName();
    bench.Run(3);
    EXPECT_FALSE(keeper.kiperOnAction);
    EXPECT_TRUE(keeper.RunningBlendOn);
    EXPECT_EQ(faultsLogged(), 0);
}

TEST(Keeper, InAShootOutTheUserMovesHimAndNoZoneDivesForHim) {
    EmptyPitch pitch;
    InGameState_Script& match = pitch.match();
    const GoalKeeper_Script& keeper = pitch.keeperAt(-1);
    match.state = InGameState::PINALTI;
    match.pinaltiTimKita = false;
    pitch.Shoot({0, 0.36f, -44}, {3, 0.5f, -55}, 20);
    match.isKiperGeserKiri = true;
    // The wait is expected to run out, so the place below is where he stands after a full second
    // of moving left. The ball goes to the right, so no move of his own could bring him there.
    EXPECT_FALSE(pitch.RunUntil([&] { return keeper.kiperOnAction; }, 1));
    EXPECT_NEAR(keeper.position().x, -2.4f, 0.3f);
    EXPECT_TRUE(keeper.IsPlaying_Animator("3D_kepiting_kanan"));
}

TEST(Keeper, RestsWhenAClipNeverComes) {
    EmptyPitch pitch;
    GoalKeeper_Script& keeper = pitch.keeperAt(-1);
    keeper.PlayAnimator_Custom_DirectFast("3D_GK_front_catch");
    // Asked for while another clip has just been started. A change that can't be completed must
    // not leave him waiting for it, so he is given a ball afterwards to show that he still acts.
    keeper.PlayAnimator_Custom("no such clip");
    pitch.Run(1);
    EXPECT_FALSE(keeper.isOnPeralihanStateAnimator);
    pitch.PutBall({0, kStandingHeight, -47});
    EXPECT_TRUE(pitch.RunUntil([&] { return keeper.state == GoalKeeper_State::STOLE_BALL; }, 1));
}

TEST(Keeper, TheNewestBubbleStaysForItsOwnTime) {
    EmptyPitch pitch;
    GoalKeeper_Script& keeper = pitch.keeperAt(1);
    keeper.ShowBubbleExpreso("Ayo", BubbleExpreso::TIPE_ATAS, 2);
    pitch.Run(1);
    keeper.ShowBubbleExpreso("Sini", BubbleExpreso::TIPE_KIRI, 3);
    EXPECT_FALSE(keeper.bubbleTop->object().activeSelf());
    // Three seconds after the first bubble came, its own two are over, but the second one, shown
    // at 1 s for 3 s, has a second left. The first one's end must not hide it; at 4.2 s it is
    // gone.
    pitch.Run(2);
    EXPECT_TRUE(keeper.bubbleKanan->object().activeSelf());
    pitch.Run(1.2f);
    EXPECT_FALSE(keeper.bubbleKanan->object().activeSelf());
}

TEST(Keeper, ANewMatchTakesHisBubbleAwayAndArmsTheLongZones) {
    EmptyPitch pitch;
    GoalKeeper_Script& keeper = pitch.keeperAt(-1);
    keeper.ShowBubbleExpreso("Ayo", BubbleExpreso::TIPE_ATAS, 12.3f);
    pitch.Run(1);
    // Makes sure that the short zones are on beforehand, or the switch to the long ones would
    // prove nothing.
    ASSERT_TRUE(keeper.triggerShort->activeSelf());
    keeper.ResetForMatch();
    EXPECT_TRUE(keeper.triggerLong->activeSelf());
    EXPECT_FALSE(keeper.triggerShort->activeSelf());
    EXPECT_FALSE(keeper.bubbleTop->object().activeSelf());
    // The bubble had been asked for 12.3 s, so its time is still running after the reset and could
    // otherwise bring something back.
    pitch.Run(2.5f);
    EXPECT_FALSE(pitch.match().kerlapKerlipAtasKepala->activeSelf());
}

TEST(Keeper, TheDevelopersRoundGoesThroughAllItsClipsAndBeginsAgain) {
    EmptyPitch pitch;
    GoalKeeper_Script& keeper = pitch.keeperAt(-1);
    keeper.Testing_SetUp({0, kStandingHeight, -30}, {0, kStandingHeight, 30});
    for (const char* clip : {"mx_celebrate_semangat2", "backwards", "saque_esquina"})
        EXPECT_TRUE(pitch.RunUntil([&] { return keeper.IsCurrentState_Animator(clip); }, 10)) << clip;
    // He was set up at z -30, so he must really have covered over 10 m and not just played the
    // clips on the spot.
    EXPECT_GT(keeper.position().z, -20);
    EXPECT_TRUE(pitch.RunUntil([&] { return keeper.RunningBlendOn; }, 6));
}
