// One outfield player in a real match: his turns, his clips, his ways of moving and the order of his frame.
#include <gtest/gtest.h>

#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Gait.hpp"
#include "match/player/Player_Script.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
constexpr Vec3 OnGrass(float x, float z) { return {x, kStandingHeight, z}; }

/// Open play in which only one man thinks, and the ball lies still.
class OnePlayer : public testing::Test {
protected:
    void SetUp() override {
        bench.KickOff();
        bench.Run(3);
        // Switches off everybody, the tested man too, and lines them up 45 m from the middle with
        // their numbers as x. Put switches him alone on again.
        for (const auto* team : {&match().playersScript, &match().oponentsScript})
            for (const auto& other : *team) {
                other->ForgetLastMatch();
                other->isPlayerTotalOff = true;
                other->object().place(OnGrass(float(other->no), other->isPlayerKita ? -45 : 45));
            }
        // Done before the ball is laid down, so that no former owner still counts as having it.
        ball().ClearSphereOwnershipDkk();
        ball().setEnabled(false);   // it chooses no active men
        PutBall(0, 0);
    }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }
    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static Sphere& ball() { return *match().sphere; }
    static Player_Script& man() { return *match().playersScript[5]; }
    static void PutBall(float x, float z) {
        ball().SetPosition(OnGrass(x, z));
        // Moving the ball does not say that it rests, so its speed is taken away as well.
        ball().Stop();
    }
    /// In a state without a step of its own: he does only what the test asks.
    static void Put(float x, float z, float yaw_deg) {
        man().object().place(OnGrass(x, z), turnAbout({0, 1, 0}, yaw_deg));
        // Squared: a ball 5 m away gives 25. It is set here because some tests call his methods
        // before a frame has run. The ball has to be in place first.
        man().distanceToBola = squaredDistance(man().position(), ball().position());
        man().state = Player_State::OTHER;
        man().isPlayerTotalOff = false;
    }
    static float Yaw() { return yawOf(man().forward()); }
    // The action comes before the frame it belongs to and is left out while one clip blends into
    // another. Such frames still count, so it may run fewer times than count says.
    void Frames(int count, const std::function<void()>& each = [] {}) {
        for (; count > 0; --count) {
            if (!man().animator->inTransition()) each();
            bench.Run(1 / 35.0f);
        }
    }
    MatchBench bench;
};
}   // namespace

TEST_F(OnePlayer, HisAngleToATargetIsTheSameAnywhereOnThePitch) {
    // Angles to the right are positive. Seen by a man who looks toward falling z, 10 m toward
    // falling x is 90, and 10 m ahead with 10 m the other way is -45.
    for (const Vec3 place : {OnGrass(35, 50), OnGrass(0, 0), OnGrass(-30, -40)}) {
        Put(place.x, place.z, 180);
        EXPECT_NEAR(man().GetAngle(place + Vec3{0, 0, -10}), 0, 0.01f);
        EXPECT_NEAR(man().GetAngle(place + Vec3{-10, 3, 0}), 90, 0.01f) << "to his right, whatever its height";
        EXPECT_NEAR(man().GetAngle(place + Vec3{10, 0, -10}), -45, 0.01f);
    }
}

TEST_F(OnePlayer, WhomTheUserSteersTurnsByHowFarTheBallIsAndOthersInAnArc) {
    // One call, so one frame of turning. At 2 m and at 14 m he turns the whole way at once; at 5 m
    // he makes 10/35 of it, 25.7 of 90 degrees; at 10 m he stops at 40, to either side. A target
    // almost under him turns him not at all, however high it is.
    const struct {
        float ball_m;
        Vec3 target;
        float turned_deg;
    } cases[] = {
        {2, {20, 0, 0}, 90},  {5, {20, 0, 0}, 90 * 10 / 35.0f}, {10, {20, 0, 0}, 40}, {10, {-0.5f, 0, -20}, -40},
        {14, {20, 0, 0}, 90}, {14, {0.09f, 5, -0.09f}, 0},
    };
    for (const auto& [ball_m, target, turned_deg] : cases) {
        Put(0, -ball_m, 0);
        // Set after Put, which would overwrite the state.
        man().state = Player_State::CONTROLLING;
        match().controDirectionTarget = {1, 0, 0};
        man().LookAtCustom(man().position() + target);
        EXPECT_NEAR(Yaw(), turned_deg, 0.1f) << "with the ball at " << ball_m;
    }
    match().controDirectionTarget = {};
    man().state = Player_State::GO_ORIGIN;
    Put(0, -14, 0);
    int frames = 0;
    // Ends at 85 degrees or after 70 frames. A man who does not get there leaves 70 behind and
    // fails the upper limit below.
    for (; Yaw() < 85 && frames < 70; ++frames)
        Frames(1, [] { man().LookAtCustom(man().position() + Vec3{20, 0, 0}); });
    EXPECT_GT(frames, 8) << "nobody turns about in one picture";
    EXPECT_LT(frames, 35);
}

TEST_F(OnePlayer, OneClipFollowsAnotherThroughTheHubAndTheFirstRequestWins) {
    Put(0, -20, 0);
    man().PlayAnimator_Rest();
    man().PlayAnimator_Custom("pemanasan_0");
    Frames(5);
    ASSERT_TRUE(man().IsPlaying_Animator("pemanasan_0"));
    const float time = man().GetNormalizedTime_Animator("pemanasan_0");
    // Asked for again in each frame, as a state that holds a clip does.
    Frames(3, [] { man().PlayAnimator_Custom("pemanasan_0"); });
    EXPECT_GT(man().GetNormalizedTime_Animator("pemanasan_0"), time) << "asking again does not restart it";

    man().PlayAnimator_Custom("walking_sad");
    // Requested while the first is still on its way through the hub, so it is dropped and not
    // queued.
    man().PlayAnimator_Custom("victory");
    EXPECT_TRUE(man().isOnPeralihanStateAnimator);
    Frames(6);
    EXPECT_EQ(man().animator->stateName(), "walking_sad");

    man().PlayAnimator_Custom("walking");
    EXPECT_FALSE(man().isOnPeralihanStateAnimator) << "a gait needs no hold";
    Frames(3);
    EXPECT_EQ(man().animator->stateName(), Animator::kHub);
    EXPECT_EQ(man().position(), OnGrass(0, -20)) << "walking moves only his legs";
}

TEST_F(OnePlayer, HeGathersSpeedOverSomeStepsAndBrakesToAStand) {
    Put(-20, -40, 0);
    // Runs with the given blend for that time, then measures a single further frame and multiplies
    // by 35 to get metres a second. His speed carries over from one call to the next, so the order
    // of the calls below is part of the test.
    const auto pace = [&](float seconds, RUNNING_STATE blend) {
        man().distanceToRunningBlend = man().kNoSlowingDown;
        Frames(int(seconds * 35), [&] { man().AnimateRunningBlend(blend); });
        const Vec3 before = man().position();
        Frames(1, [&] { man().AnimateRunningBlend(blend); });
        return distance(before, man().position()) * 35;
    };
    EXPECT_EQ(pace(0.2f, RUNNING_STATE::IDDLE), 0);
    const float soon = pace(0.3f, RUNNING_STATE::RUNNING), later = pace(2, RUNNING_STATE::RUNNING);
    EXPECT_GT(soon, 0.5f);
    EXPECT_LT(soon, 3.5f);
    EXPECT_GT(later, soon + 1);
    EXPECT_LT(pace(0.1f, RUNNING_STATE::IDDLE_GUARD), later);
    // After 1.2 s he must stand exactly still, and the speed of -1 below marks that he is at rest.
    EXPECT_EQ(pace(1.2f, RUNNING_STATE::IDDLE_GUARD), 0);
    EXPECT_EQ(man().RunningSpeedCurrent, -1);
}

TEST_F(OnePlayer, HeStepsBackAFewMetresAndTurnsForMore) {
    // He starts at z = -10 and looks toward rising z. A target at -14 is 4 m behind him, so he
    // backs; -2 lies ahead; -30 is 20 m behind, and for that he turns about.
    const struct {
        float targetZ, facing_deg;
        bool backwards;
    } cases[] = {{-14, 0, true}, {-2, 0, false}, {-30, 180, false}};
    for (const auto& [targetZ, facing_deg, backwards] : cases) {
        Put(0, -10, 0);
        man().ChangeStateAnimationGoOrigin(StateAnimation::GO_ORIGIN, OnGrass(0, targetZ));
        // Fifty frames are enough to see which way he chose; the 350 after them, ten seconds,
        // bring him there.
        Frames(50, [] { man().ExecuteAnimation(); });
        EXPECT_LT(std::fabs(wrapAngle(Yaw() - facing_deg)), 5) << targetZ;
        EXPECT_EQ(man().animator->stateName() == "3D_back_run_ori", backwards) << targetZ;
        Frames(350, [] { man().ExecuteAnimation(); });
        EXPECT_LT(distance(man().position(), OnGrass(0, targetZ)), 2);
    }
}

TEST_F(OnePlayer, ALeapOverATackleCarriesHimAndTheBallAndLeavesNothingSwitchedOn) {
    Put(0, -1, 0);
    ball().kickFlagTime = 0;
    ball().GiveTo(man());
    man().BeginTrick("3D_trick_02_scissors_kiri");
    // A trick is begun and then broken off by the leap, whose flag and step are set by hand. What
    // the trick had switched on must be gone at the end.
    man().isHindariTackle = true;
    man().hindariTackleStep = 0;
    ASSERT_TRUE(bench.RunUntil([] { return !man().isHindariTackle; }, 5));
    EXPECT_FALSE(man().isOnRunningPre) << "he would wait for the clip of the trick that he broke off";
    // He set out from z = -1, so he has passed the spot where the ball lay.
    EXPECT_GT(man().position().z, 0);
    EXPECT_LT(flatDistance(man().position(), ball().position()), 1.5f);
    EXPECT_FALSE(ball().isKinematicState);

    Put(0, -20, 0);
    man().PlayAnimator_Custom("nub_jump_harimau");
    Frames(40);
    EXPECT_EQ(man().position(), OnGrass(0, -20)) << "the same clip as a celebration plays on the spot";
}

TEST_F(OnePlayer, APassOnTheRunWaitsUntilHeNearlyFacesItsTarget) {
    Put(0, -5, 0);
    // Behind him to the left, about 112 degrees from where he looks. Three frames of turning are
    // too few for the pass, which must start once he is within 40 degrees.
    const Vec3 target = OnGrass(-25, -15);
    man().SetOnLookAtAnimated(true, target);
    man().isOnLookAtAnimated_RunAndPass = true;
    Frames(3);
    EXPECT_NE(man().stateLastKnown, "3D_short_pass");
    ASSERT_TRUE(bench.RunUntil([] { return man().stateLastKnown == "3D_short_pass"; }, 1));
    EXPECT_LT(std::fabs(man().GetAngle(target)), 40) << "he turns on while he swings";
    EXPECT_TRUE(man().isSedangShootAtauPassing());
}

TEST_F(OnePlayer, WavingComesBeforeHisStateAndEndsWhenTheBallIsNear) {
    Put(0, -20, 0);
    man().state = Player_State::MOVE_BACK;
    man().backPosition = OnGrass(20, -20);
    // The state would send him 20 m sideways, but as long as he waves he must not leave his place.
    man().isOnWavingAnimasi = true;
    Frames(30);
    EXPECT_EQ(man().animator->stateName(), "waving_single");
    EXPECT_EQ(man().position(), OnGrass(0, -20));
    // The ball is now 7 m from him. That ends the waving, and his state takes over and moves him
    // toward backPosition.
    PutBall(0, -13);
    Frames(20);
    EXPECT_FALSE(man().isOnWavingAnimasi);
    EXPECT_GT(man().position().x, 0.5f);
}

TEST_F(OnePlayer, ADragThatBeginsAtHimSendsHimSliding) {
    ball().isLagiDiKickPassOrShoot = false;
    match().SetSphereState(match().SPHERE_STATE_FREE);
    // The limit lies at 1.2 m, so one drag begins just outside and one just inside. The one that
    // is used is also emptied, or it would send him off again.
    for (const float start_m : {1.21f, 1.19f}) {
        Put(0, -20, 0);
        match().listDragging = {OnGrass(start_m, -20), OnGrass(3, -20), OnGrass(5, -20), OnGrass(8, -20)};
        man().UpdatePlayerState();
        // Two empty names would be equal as well, hence the question whether a slide was chosen at
        // all.
        EXPECT_EQ(man().stateLastKnown == man().tackleAnimasi && !man().tackleAnimasi.empty(), start_m < 1.2f);
        EXPECT_EQ(match().listDragging.empty(), start_m < 1.2f);
    }
}

TEST_F(OnePlayer, ASlideIsPlayedToItsEndAlsoByWhoIsSentToBlock) {
    PutBall(0, -20);
    Put(0, -24, 0);
    man().state = Player_State::TACKLE;
    // State, chosen clip and playing clip have to agree for him to count as sliding.
    man().tackleAnimasi = man().tackleAnimasiArr_v2[0];
    man().PlayAnimator_Custom(man().tackleAnimasi);
    Frames(5);
    // Sent to block in the middle of the slide. The clip must stay the same and the state must
    // still end in time.
    man().StartBlocking(0);
    Frames(5);
    EXPECT_EQ(man().animator->stateName(), man().tackleAnimasi);
    EXPECT_TRUE(bench.RunUntil([] { return man().state != Player_State::TACKLE; }, 2));
}

TEST_F(OnePlayer, WhoseSlideIsCutShortByAnotherClipRunsOnWithTheBallThatHeHasWon) {
    Put(0, -20, 0);
    man().state = Player_State::TACKLE;
    man().tackleAnimasi = man().tackleAnimasiArr_v2[0];
    // The flags as they stand once a slide has won the ball. The next line cuts the clip short, so
    // its end cannot clear them.
    man().isOnTackleCollidedBola = man().isOnTackleFinishing = man().keepsWonBall = true;
    man().PlayAnimator_Rest();
    Frames(10);
    EXPECT_NE(man().state, Player_State::TACKLE);
    EXPECT_FALSE(ball().isKinematicState) << "else he would hold it there for the rest of the half";
}

TEST_F(OnePlayer, ATackleMeetsABallAtHisFeetAndPullsNoneOutOfTheAir) {
    for (const float height_m : {0.3f, 1.2f, 1.6f}) {
        SCOPED_TRACE(height_m);
        // Each height starts clean, as a ball won in the round before would count again.
        man().ForgetLastMatch();
        ball().ClearSphereOwnershipDkk();
        ball().setKinematic(false);
        PutBall(0, -15);
        Put(0, -20, 0);
        man().isOnTackleCollidedBola = man().isOnTackleFinishing = false;
        man().state = Player_State::TACKLE;
        man().tackleAnimasi = man().tackleAnimasiArr_v2[0];
        man().PlayAnimator_Custom(man().tackleAnimasi);
        Frames(6);
        // Six frames into the slide the ball is put 1 m ahead of him, coming at 6 m a second. Only
        // the one at 0.3 m is low enough to be won.
        ball().SetPosition({0, height_m, -19});
        ball().rgBody->velocity({0, 1, -6});
        float before_m = height_m, deepestFall_m = 0;
        bool wins = false;
        Frames(12, [&] {
            wins |= man().isOnTackleCollidedBola;
            // Compares the height with that of the call before. A free fall from 1.6 m reaches
            // under 6 m a second, less than 0.2 m in a frame, so 0.4 m would mean that the ball
            // was dragged down.
            deepestFall_m = std::max(deepestFall_m, before_m - ball().position().y);
            before_m = ball().position().y;
        });
        EXPECT_EQ(wins, height_m < 1);
        EXPECT_LT(deepestFall_m, 0.4f) << "in a frame";
    }
}

TEST_F(OnePlayer, WhoKeepsTheBallOverASlideLosesHisStrideUnlessItCameFromBehind) {
    Player_Script& carrier = *match().oponentsScript[5];
    // The same slide twice, with slidesFromBehind as the only difference, so the distance run
    // afterwards shows what that flag does.
    const auto runsWithin1s_m = [&](bool fromBehind) {
        carrier.ForgetLastMatch();
        man().ForgetLastMatch();
        carrier.object().place(OnGrass(0, -18), turnAbout({0, 1, 0}, 180 * kDegree));
        ball().GiveTo(carrier);
        // Called straight away without frames, to bring the carrier to his running speed before
        // the slide reaches him.
        for (int i = 0; i < 60; ++i) carrier.AnimateRunningBlend(RUNNING_STATE::RUNNING);
        const float at_z = carrier.position().z;
        PutBall(-0.8f, at_z + 0.5f);   // beyond his reach
        Put(0.5f, at_z - 1.2f, 0);
        man().tackleAnimasi = man().tackleAnimasiArr_v2[0];
        man().slidesFromBehind = fromBehind;
        man().PlayAnimator_Custom(man().tackleAnimasi);
        Frames(4);
        man().StepTackle();
        const Vec3 from = carrier.position();
        for (int i = 0; i < 60; ++i) carrier.AnimateRunningBlend(RUNNING_STATE::RUNNING);
        return flatDistance(from, carrier.position());
    };
    // If he covers 5 m after a slide from behind, he must stay under 3 m after the other.
    EXPECT_LT(runsWithin1s_m(false), runsWithin1s_m(true) * 0.6f);
}

TEST_F(OnePlayer, TheComputerHuntsALeaderWhoseMenKeepTheBallNotOneWhoseKeeperHasCaughtIt) {
    // Score, time since the ball was won and holding side are the same for both measurements. What
    // differs is who had the ball before: one of the leader's own men, or one of the computer's,
    // from whom the keeper then caught it.
    match().score_kita = match().score_lawan + 1;
    match().ballWon_s = Clock::now - 60;
    match().SetSphereState(MatchFlow::SPHERE_STATE_HOLD_KITA);
    const auto paceOnceHadBy = [](std::string_view tag) {
        ball().owner_script_prev_tag = tag;
        return gait::PaceByLevel(*match().oponentsScript[5]);
    };
    EXPECT_GT(paceOnceHadBy(tags::kPlayerKita), paceOnceHadBy(tags::kPlayerLawan) + 0.3f);
}

TEST(MovementModel, SidewaysOnlyAbreastOfTheBallAndAlongItsWay) {
    using namespace movement_model;
    // The ball goes along x. At 10 m to its side and 2 m along he still counts as abreast; at 5 m
    // and 2.5 m he does not. In the third case he is abreast but steps away from the ball, which
    // is no sideways step.
    const Vec3 ball{0, 0, 0}, ballGoes{100, 0, 0};
    EXPECT_EQ(GetGerakanModel(ball, ballGoes, {2, 0, -10}, {2.1f, 0, -10}).arahGerakan, GERAK_MIRING_KEPITING);
    EXPECT_EQ(GetGerakanModel(ball, ballGoes, {2.5f, 0, -5}, {2.6f, 0, -5}).arahGerakan, GERAK_MAJU_MUNDUR);
    EXPECT_EQ(GetGerakanModel(ball, ballGoes, {0, 0, -5}, {0, 0, -5.1f}).arahGerakan, GERAK_MAJU_MUNDUR);
    // Whichever side of the ball he is on, 1 is a step to the right of the man who faces it.
    for (const Vec3 from : {Vec3{0, 0, -5}, Vec3{0, 0, 5}, Vec3{-5, 0, 0}, Vec3{5, 0, 0}})
        for (const int side : {-1, 1}) {
            // The right hand of a man who looks at the ball, worked out anew for each place, so a
            // sign that flips on one side of the ball would show.
            const Vec3 right = lookAlong(ball - from) * Vec3{1, 0, 0};
            EXPECT_EQ(getArahDanGerakanKepiting(from, from + right * (0.1f * float(side)), ball).arahGerakan, side);
        }
}

TEST_F(OnePlayer, APoseInTheOtherPlaneIsReachedBeforeHeThinksAgain) {
    Put(10, 10, 0);
    man().PlayAnimator_RestGuard();
    Frames(4);
    man().paramPGuard = 1;
    man().paramLokasiTarget = 1;
    man().paramIddleXTarget = -2;
    // Holds him in MOVE_AUTOMATIC until the pose is reached. Once the flag is cleared, the next
    // frame lets him choose a new state.
    man().paramAdjust = true;
    man().state = Player_State::MOVE_AUTOMATIC;
    Frames(2);
    EXPECT_EQ(man().state, Player_State::MOVE_AUTOMATIC);
    ASSERT_TRUE(bench.RunUntil([] { return !man().paramAdjust; }, 1));
    EXPECT_EQ(man().paramIddleX, -2);
    EXPECT_EQ(man().paramPRunning, -1.75f);
    Frames(1);
    EXPECT_NE(man().state, Player_State::MOVE_AUTOMATIC);
}

TEST_F(OnePlayer, AReactionIsShownAlsoByAManWhoWasInAnotherClip) {
    Put(10, 10, 0);
    man().PlayAnimator_Custom("waving_single");
    Frames(10);
    // The event is given before the scene is switched on, while he still waves. The reaction has
    // to replace the waving.
    man().SetSceneKhususEvent(man().kEventMissed);
    match().setOnSceneKhusus(true);
    bench.Run(0.8f);
    EXPECT_EQ(man().sceneKhususPlayerState, 1);
    EXPECT_TRUE(man().IsPlaying_Animator(man().sceneKhususAnimasi));
}
