/*
 * Checks the old match controls and player routines on a running scene and on an empty pitch. The
 * first test sends pointer and key events through OldScene and reads what the sticks, buttons and
 * cameras make of them. The others set the fields of ball and players by hand and call the
 * routines directly, so their steps build on each other: who owns the ball after one check decides
 * the next.
 */
#include "legacy/match/Joysticks.hpp"
#include "legacy/match/OldButtons.hpp"
#include "legacy/match/OldCameras.hpp"
#include "legacy/match/OldPlayerRoutines.hpp"
#include "tests/legacy/OldScene.hpp"
#include "tests/match/EmptyPitch.hpp"

TEST(OldControls, SticksAndButtonsFollowThePointer) {
    OldScene scene("old-controls");
    scene.Run(0.2f);
    // The finger stays down after a drag, so that a stick can be read while held. The release at
    // the start of the next drag ends it.
    const auto drag = [&](Vec2 from, Vec2 way) {
        scene.Point(PointerEvent::Up, {}), scene.Point(PointerEvent::Down, from),
            scene.Point(PointerEvent::Move, from + way);
    };
    drag({200, 650}, {120, 0});
    EXPECT_EQ(VirtualJoystickRegion::VJRnormals, (Vec2{1, 0}));
    drag({500, 300}, {120, 0});
    EXPECT_EQ(VirtualJoystickRegion::VJRnormals, Vec2{});

    // Beyond the dead zone the rest is stretched to the full range: (0.6 - 0.2) / (1 - 0.2) = 0.5.
    // The 0.1 lies inside the zone and gives 0.
    drag({631, 665}, {33, -5.5f});   // 0.6 and 0.1 of its way, with a dead zone of 0.2
    EXPECT_NEAR(find<Joystick_Script>("thumb")->position.x, 0.5f, 1e-3);
    EXPECT_EQ(find<Joystick_Script>("thumb")->position.y, 0);
    // The stick stops at 1 however far the finger goes, and 50 pixels up the screen count as +0.5.
    drag({1000, 250}, {200, -50});
    EXPECT_EQ(find<Joystick_Script>("pad")->position, (Vec2{1, 0.5f}));
    EXPECT_FALSE(find<Joystick_Script>("thumb")->isFingerDown());

    const BallRequests& ball = *find<BallRequests>("Ball");
    // A drag of no length is a press that is held until the Up below.
    drag({900, 720}, {}), scene.Run(0.1f);
    EXPECT_TRUE(ball.pressiPhoneShootButton && !ball.pressiPhoneShootButtonEnded);
    scene.Point(PointerEvent::Up, {900, 720});
    EXPECT_TRUE(!ball.pressiPhoneShootButton && ball.pressiPhoneShootButtonEnded && !ball.pressiPhonePassButton);
    scene.Tap(Vec2{1200, 720});
    EXPECT_TRUE(ball.pressiPhonePassButton);

    Input::send(KeyEvent{"2", true}), scene.Run(0.1f);
    EXPECT_EQ(Lens::filming()->object().name(), "high");
    EXPECT_FALSE(find<Object>("canvas")->active());
}

TEST(OldMatchPieces, ChooseCamerasAndTakeTheBall) {
    EmptyPitch pitch;
    auto& cameras = world.create("cameras").add<CameraController>();
    for (auto* lens : {&cameras.kameraUtama, &cameras.kameraKita, &cameras.kameraLawan})
        *lens = world.create("lens").add<Lens>();
    // The far cameras take over at exactly 30 from the middle, on either side; at 29.9 the main
    // one still films.
    for (const auto& [z, lens] :
         {std::pair{30.f, cameras.kameraLawan}, {-30.f, cameras.kameraKita}, {29.9f, cameras.kameraUtama}}) {
        pitch.PutBall({0, 1, z});
        cameras.xUpdate();
        EXPECT_EQ(Lens::filming(), lens.get()) << z;
    }

    Sphere& ball = pitch.ball();
    // Clears what else could keep a man from the ball, so that distance and the time since the
    // last taking decide. It leaves delayHold_OnOwned alone, which the checks below rely on.
    const auto touch = [&](Player_Script& man, SquaredDistance distance) {
        man.temporallyUnselectable = ball.isLagiDiKickPassOrShoot = false;
        man.distanceToBola = distance, man.timeToAmbilBolaAgain = 1;
        ball.delayHold_OnFree = ball.kickFlagTime = 0;
        man.object().add<OldPlayerRoutines>().CollisionStayTakeBall(ball.object());
        return ball.getOwnerScript().get() == &man;
    };
    Player_Script &ours = *pitch.match().playersScript[3], &theirs = *pitch.match().oponentsScript[3];
    pitch.PutBall({0, 1.3f, 0});
    // The opponents' reach is shorter: 0.84 m is too far for them but enough for ours, while 0.8 m
    // is enough for both.
    EXPECT_FALSE(touch(theirs, 0.84_m));
    EXPECT_TRUE(touch(ours, 0.84_m));
    EXPECT_FLOAT_EQ(ball.position().y, 1.57f);
    EXPECT_FALSE(touch(theirs, 0.8_m)) << "he has only just taken it";
    // Ends by hand the wait that protects a new owner, so the same touch at 0.8 m now succeeds.
    ball.delayHold_OnOwned = ball.delayTangkapOnFly = 0;
    EXPECT_TRUE(touch(theirs, 0.8_m));
    EXPECT_EQ(ours.state, Player_State::ONE_STEP_BACK);
    EXPECT_EQ(theirs.state, Player_State::OPONENT_ATTACK);
    EXPECT_EQ(faultsLogged(), 0);
}

TEST(OldMatchPieces, TurnStepApartAndAskForTheBall) {
    EmptyPitch pitch;
    Sphere& ball = pitch.ball();
    Player_Script &man = *pitch.match().playersScript[3], &mate = *pitch.match().playersScript[4];
    auto& routines = man.object().add<OldPlayerRoutines>();
    // Gives the turn of one frame as a share of a quarter turn per second. The target lies 90
    // degrees to the side, so 10 at a frame of 1/60 s means 15 degrees.
    const auto turnedBy = [&](auto lookAt) {
        man.object().place({0, kStandingHeight, 0}, {});
        (routines.*lookAt)(man.object(), {10, 5, 0});
        return yawOf(man.forward()) / 90 / Clock::delta;
    };
    EXPECT_NEAR(turnedBy(&OldPlayerRoutines::LookAtCustomAsOwnerUnused), 11, 0.2);
    EXPECT_NEAR(turnedBy(&OldPlayerRoutines::LookAtCustomSlowerNotUsed), 10, 0.2);

    man.state = Player_State::CONTROLLING;
    man.isDisableTrigger = man.isDisableCollision = false;
    ball.kickFlagTime = 0;
    // The limit itself is too far. It has to come first, while the ball has no owner yet.
    for (const SquaredDistance distance : {1_m, 0.9_m}) {
        man.distanceToBola = distance;
        routines.TriggerStayTakeBall(ball.object());
        EXPECT_EQ(ball.getOwnerScript().get() == &man, distance < 1_m);
    }
    // The same routine gave 10 above; now that he controls the ball he turns half as fast.
    EXPECT_NEAR(turnedBy(&OldPlayerRoutines::LookAtCustomSlowerNotUsed), 5, 0.2);

    pitch.match().isEnableSmoothLookAt = true;
    mate.isOnLookAtValidation = false;
    mate.object().place({-6, kStandingHeight, 3});
    mate.object().add<OldPlayerRoutines>().TouchSelectPlayer();
    EXPECT_TRUE(mate.isOnLookAtValidation) << "the turn is judged from the carrier, who stands elsewhere";
    EXPECT_TRUE(BallRequests::Of(ball.object()).pressiPhonePassButton);

    // The man stands at the origin, where the last turnedBy put him. Touching a mate moves both,
    // each by a step of hypot(2, 4), about 4.47 m a second.
    mate.object().place({0.5f, kStandingHeight, 0}, {});
    routines.CollisionStayTakeBall(mate.object());
    EXPECT_LT(distance(mate.position(), Vec3{0.5f, kStandingHeight, 0} + Vec3{2, 0, -4} * Clock::delta), 1e-4f);
    EXPECT_NEAR(flatDistance(man.position(), {}), std::hypot(2, 4) * Clock::delta, 1e-4f);
    EXPECT_EQ(faultsLogged(), 0);
}
