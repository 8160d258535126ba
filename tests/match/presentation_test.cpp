// How a match is shown: camera, opening, menu, settings and what strikes a goal frame.
#include <gtest/gtest.h>

#include "backend/server/backend.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/BahasaManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/lens.hpp"
#include "engine/ui/node.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "scenery/figures/figure.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {

// Tests of the opening run from the start of the bench; the others call BeginPlay first, which
// goes past the kick-off. Tests that stage a situation also switch off whatever would interfere:
// the scripted user, the match itself or the thinking of the players.
class Broadcast : public testing::Test {
protected:
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }
    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static Camera_Script& camera() { return *Camera_Script::instance; }
    // The object has to exist, shown or hidden, as the result of the search is used at once.
    static bool IsShown(std::string_view path) { return find<Object>(path)->active(); }
    static std::string Label(std::string_view path) { return Probe::text(*Probe::find(path)); }

    // A widget that cannot be pressed fails with the reason from Probe. The time afterwards lets
    // windows open or close; callers shorten or lengthen it where the moment matters.
    void Tap(std::string_view widget, float then_s = 0.4f) {
        ASSERT_TRUE(Hands::Tap(widget)) << widget << ": " << Probe::reach(widget).problem;
        bench.Run(then_s);
    }
    void BeginPlay() {
        bench.KickOff();
        bench.Run(1);
    }
    void OpenGeneralSettings() {
        Tap("hud/menu", 0.6f);
        Tap("game-menu/tab-2");
    }
    /// The ball alone, rolling along the pitch with nobody near.
    static void RollBall(Vec3 from, Vec3 velocity) {
        // Stays off until a test sets it back, which those do that need a goal or a throw-in to
        // count. The ball is freed before it is moved, so no owner carries it, and gets its speed
        // last.
        match().playerLogicOff = true;
        match().sphere->Free();
        match().sphere->SetPosition(from);
        match().sphere->rgBody->velocity(velocity);
    }

    MatchBench bench{"average"};
};

TEST_F(Broadcast, TheOpeningFliesInShowsTheEmblemAndHandsOverToTheKickOff) {
    bench.user->setEnabled(false);   // he would skip it
    ASSERT_TRUE(bench.RunUntil([] { return MatchManager_Script::instance->openingCameraState == 1; }, 90));
    EXPECT_GT(camera().object().position().y, 100);
    EXPECT_TRUE(bench.RunUntil([] { return IsShown("splash/fireball"); }, 20));
    ASSERT_TRUE(bench.RunUntil(InGameState::GAME_INTRO, 20));
    // Within 5 m of the place where the camera for the intro stands, so no visible jump is left
    // between the two.
    EXPECT_LT(distance(camera().object().position(), find<Object>("posCameraAnimate_Quick")->position()), 5);
    bench.user->setEnabled(true);
    ASSERT_TRUE(bench.RunUntil(InGameState::PREPARE_TO_KICK_OFF, 20));
    EXPECT_EQ(MatchManager_Script::instance->GetFrekuensiOpening(), 1);
}

TEST_F(Broadcast, TheOpeningNeverHangsInTheAirAndComesInClearOfTheRoofs) {
    bench.user->setEnabled(false);
    ASSERT_TRUE(bench.RunUntil([] { return MatchManager_Script::instance->openingCameraState == 1; }, 90));
    float flown_s = 0;
    // Looks every 0.2 s until the camera is down to 20 m. More than 11 s in all, or less than 1 m
    // between two looks, counts as hanging in the air.
    for (Vec3 before = camera().object().position(); before.y > 20; flown_s += 0.2f) {
        ASSERT_LT(flown_s, 11);
        bench.Run(0.2f);
        const Vec3 place = camera().object().position();
        // Compares with the place of the last look and stores the new one in the same step; the
        // loop then tests that new height.
        EXPECT_GT(distance(place, std::exchange(before, place)), 1) << flown_s;
        // Below 45 m the camera must be inside the ring of the stands, less than 38 m from the
        // middle across and 58 m along.
        EXPECT_TRUE(place.y > 45 || (std::fabs(place.x) < 38 && std::fabs(place.z) < 58)) << flown_s;
    }
}

TEST_F(Broadcast, AfterASkippedOpeningTheCameraDoesNotComeThroughARoof) {
    constexpr float kRoofs_m = 28;
    ASSERT_TRUE(bench.RunUntil(InGameState::PREPARE_TO_KICK_OFF, 90));
    EXPECT_GT(camera().object().position().y, kRoofs_m);
    ASSERT_TRUE(bench.RunUntil([] { return match().isOnPrepareKickOffCamera; }, 30));
    // A tenth of a second after the camera is prepared it must already be below the roofs. That is
    // too short for a flight, so it has to be a cut.
    bench.Run(0.1f);
    EXPECT_LT(camera().object().position().y, kRoofs_m);
}

TEST_F(Broadcast, TheLongOpeningWalksInShakesHandsAndJogsOut) {
    ASSERT_TRUE(bench.RunUntil([] { return MatchManager_Script::instance->openingCameraState == 1; }, 90));
    auto& hub = *MatchManager_Script::instance;
    // The opening has already begun in its usual form. The mode is changed and the step reset
    // before the long one is started by hand.
    hub.openingMode = hub.OPENING_MODE_LONG;
    match().openingCeremonyStep = -1;
    hub.AnimateOpeningCamera_Long();
    // Awaited in this order, so a step that is left out or comes too early runs into the time
    // limit.
    for (const int step : {1, 2, 3})
        ASSERT_TRUE(bench.RunUntil([&] { return match().openingCeremonyStep == step; }, 40)) << step;
    EXPECT_TRUE(bench.RunUntil(InGameState::GAME_INTRO, 4.5f));
}

TEST_F(Broadcast, InOpenPlayTheBallStaysInThePictureFromBothSides) {
    BeginPlay();
    bench.user->setEnabled(true);
    for (const int preset : {0, 1}) {
        match().Click_ToggleCameraNum(preset);
        bench.Run(4);
        // Counts frames of open play alone, until 1050 of them, 30 s, are gathered. Stoppages and
        // the moments after a special scene are left out, and so up to 200 s may pass. With all
        // frames gathered, more than 945 must show the ball.
        int frames = 0, seen = 0;
        (void)bench.RunUntil(
            [&] {
                if (match().state == InGameState::PLAYING && !camera().isAfterSceneKhusus)
                    ++frames, seen += match().sphere->visible;
                return frames == 35 * 30;
            },
            200);
        EXPECT_GT(seen, frames * 9 / 10) << "preset " << preset;
    }
}

TEST_F(Broadcast, AManIsUpBeforeAHighBallReachesHimAndStaysDownForALowOne) {
    BeginPlay();
    const Player_Script& man = *match().playersScript[4];
    for (const float height_m : {2.4f, 1.0f}) {
        // 8 m at 16 m a second take half a second. In that time the upward speed of 2.45 is used
        // up by gravity, so the ball arrives about as high as it started.
        RollBall(atHeight(man.position(), height_m) + Vec3{8, 0, 0}, {-16, 2.45f, 0});   // half a second away
        ASSERT_TRUE(bench.RunUntil([&] { return match().sphere->position().x < man.position().x + 0.8f; }, 1));
        // Looked at when the ball is still 0.8 m away: at 2.4 m the figure is almost wholly in its
        // other pose, at 1 m it is not.
        EXPECT_EQ(man.object().get<Figure>()->instead().share > 0.9f, height_m > 2) << height_m;
        EXPECT_TRUE(man.animator->current(Animator::kHub)) << "the rules do not know yet";
    }
}

TEST_F(Broadcast, AThrowInAtTheNearLineIsSeenAndTheMinimapMakesWay) {
    BeginPlay();
    RollBall({34, 0.3f, 10}, {15, 0, 0});
    // RollBall has switched the players off; the throw-in needs them. The last touch is set as
    // well, as it tells which side has to throw.
    match().playerLogicOff = false;
    match().SetLastTouched(match().players[9].get());
    ASSERT_TRUE(bench.RunUntil(InGameState::THROW_IN_CHASING, 6));
    bench.Run(1.5f);
    // The spot on the grass below the ball is asked for, not the ball itself.
    EXPECT_TRUE(camera().lens().sees(flat(match().sphere->object().position())));
    const auto map = find<Widget>("contentLegenda");
    const float ball_px = camera().lens().toScreen(match().sphere->position()).y;
    // Either the ball is drawn above the upper edge of the map, or the map has faded to less than
    // half.
    EXPECT_TRUE(ball_px < map->cornersOnScreen().topLeft.y || map->node().design->look.alpha < 0.5f);
}

TEST_F(Broadcast, ACornersPictureHoldsAllInTheBoxWhoCanBeAimedAt) {
    BeginPlay();
    bench.user->setEnabled(false);
    match().sphere->Free();
    match().SetLastTouched(match().oponents[1]);
    // Over the goal line beside the goal, last touched by an opponent, which gives the user's side
    // a corner.
    match().sphere->SetPosition({15, 1, 57});
    ASSERT_TRUE(bench.RunUntil(InGameState::CORNER_WAITING, 10));

    constexpr float kBox_x = 20;
    constexpr Vec3 kTall{0, 1.8f, 0};
    const auto isSeen = [](Vec3 place) {
        // A place may have no pixel at all, so this is asked before the borders of the window are.
        const auto pixel = Ui::onScreen(place);
        return pixel && Rect{0, 0, Ui::size().x, Ui::size().y}.holds(*pixel);
    };
    // Two window shapes, two camera sides and two flags make eight pictures, each with four
    // seconds for the camera to settle.
    for (const Vec2 window : {Vec2{1024, 768}, {1920, 1080}})
        for (const int side : {0, 1})
            for (const float flag_x : {-37.f, 37.f}) {
                Ui::size(window);
                camera().settingKamera = side;
                match().sphere->SetPosition({flag_x, 0.3f, 54});
                bench.Run(4);
                // Goes through every layout, not just the one in use, and tests the feet and the
                // head of a man 1.8 m tall. Places more than 20 m from the middle of the goal are
                // let off.
                for (const auto& layout : find<Object>("parentCornerKick_OnLokasiLawan")->children())
                    for (const auto& waits : layout->find<Object>("kita")->children())
                        EXPECT_TRUE(std::fabs(waits->position().x) > kBox_x ||
                                    (isSeen(waits->position()) && isSeen(waits->position() + kTall)))
                            << waits->path() << ", flag " << flag_x << ", side " << side << ", width " << window.x;
            }
}

TEST_F(Broadcast, CameraAndBallGlideAtAnyPictureRate) {
    BeginPlay();
    for (const int pictures : {30, 60, 144}) {
        RollBall({30, 0.255f, -25}, {0, 0, 22});
        bench.Run(1);
        std::vector<float> cameraZ, ballZ;
        float share = 0;
        // The game moves in 35 steps a second and pictures fall in between. What is left of share
        // goes over into the next step: at 144 pictures a step gets about four of them, at 30 some
        // steps get none.
        for (int frame = 0; frame < 20; ++frame, share -= 1) {
            bench.Run(1.f / 35);
            for (; share < 1; share += 35.f / float(pictures)) {
                cameraZ.push_back(camera().object().shown(share).position.z);
                ballZ.push_back(match().sphere->object().shown(share).position.z);
            }
        }
        // Compares each way between two pictures with the one before. Even motion gives 1; a
        // picture that stands still or jumps is far off it.
        for (const auto& z : {cameraZ, ballZ})
            for (size_t i = 2; i < z.size(); ++i)
                EXPECT_NEAR((z[i] - z[i - 1]) / (z[i - 1] - z[i - 2]), 1, 0.1f) << pictures;
    }
}

TEST_F(Broadcast, TheBallLiesInTheMiddleUnderTheStandsAndTapsFollowThePicture) {
    BeginPlay();
    for (const float x : {-20.f, 0.f, 15.f}) {
        RollBall({x, 0.255f, 0}, {});
        bench.Run(5);
        const Lens& lens = camera().lens();
        const Vec3 ball = match().sphere->position(), seen = lens.toScreen(ball),
                   boards = lens.toScreen({-42.4f, 1, 0});
        // The ball has to lie between 45 and 55 hundredths of the height, wherever it is across
        // the pitch, with the boards at the far side at least a tenth below the upper edge.
        EXPECT_NEAR(seen.y / Ui::size().y, 0.5f, 0.05f) << x;
        EXPECT_GT(boards.y / Ui::size().y, 0.1f) << x;
        // There and back: the pixel of the ball, turned into a place at the ball's height, has to
        // meet the ball again. Taps on the pitch depend on this.
        EXPECT_LT(distance(lens.onGround({seen.x, seen.y}, ball.y), ball), 0.1f) << x;
    }
}

TEST_F(Broadcast, WhoPlaysByKeysHasSmallButtonsAndNoToolsUntilTheMouseMoves) {
    BeginPlay();
    const auto strength = [](const char* part) { return find<Widget>(part)->node().design->look.alpha; };
    const auto width = [](const char* part) { return find<Widget>(part)->node().onScreen().w; };
    const char* const kShot = "controlModeKita_v2/shot";
    RollBall({0, 0.255f, 0}, {});
    bench.Run(0.2f);
    // Before the first key the tools are fully visible. The width taken next is the measure for
    // both later comparisons.
    EXPECT_EQ(strength("hud/tools-bar"), 1);
    const float large = width(kShot);

    Hands hands;
    for (int press = 0; press < 4; ++press) {
        hands.Press("Left", 0.2f);
        // Seven tenths of a second in small steps. Update has to be called on the way, or the key
        // pressed for 0.2 s would not come up again.
        for (int frame = 0; frame < 35; ++frame) hands.Update(), bench.Run(0.02f);
    }
    EXPECT_LT(strength("hud/tools-bar"), 0.01f);
    EXPECT_LT(width(kShot), large / 2);
    const auto press = [&](const char* key) { hands.Press(key), bench.Run(0.1f), hands.Update(), bench.Run(0.2f); };
    press("Tab");
    EXPECT_EQ(strength("hud/tools-bar"), 1) << "what it marks has to be seen";
    press("P");
    EXPECT_EQ(Clock::scale, 0) << "what is hidden still answers its key";
    // A tap and not a key, so it ends the pause and also brings back the full display.
    Tap("hud/pause");
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_EQ(strength("hud/tools-bar"), 1);
    EXPECT_EQ(width(kShot), large);
}

TEST_F(Broadcast, WhatThePlayerHasFoldedStaysFoldedWhenTheGameUnfoldsTheDisplay) {
    BeginPlay();
    Tap("hud/hide-tools");
    // Two hands fold the display here, first the player's and then the game's. When play goes on
    // the game's folding ends and the cameras return, while the tools wait for the player.
    match().Klik_CameraMode_Hide();   // by the game itself
    for (const int minute : {5, 6}) MatchBench::SetClock(minute), bench.Run(0.2f);
    EXPECT_FALSE(IsShown("hud/tools"));
    EXPECT_TRUE(IsShown("hud/cameras"));
    Tap("hud/show-tools");
    EXPECT_TRUE(IsShown("hud/tools"));
}

TEST_F(Broadcast, AGoalWithoutAScorerKeepsThePictureOnTheGoal) {
    BeginPlay();
    // Switched off so that the match does not leave the goal state, which is set by hand along
    // with its first camera step.
    match().setEnabled(false);
    match().state = InGameState::GOAL;
    match().goalStateCamera = 0;
    match().sphere->goaler = nullptr;
    RollBall({0, 0.255f, 50}, {});
    bench.Run(6);
    // The camera must go through its steps although there is no man to film.
    EXPECT_EQ(match().goalStateCamera, 2);
    EXPECT_TRUE(camera().lens().sees(match().gawangLawan->position()));
}

TEST_F(Broadcast, AScorersTrickIsFilmedFromBeforeHimAndFacesTellWhoseGoalItWas) {
    BeginPlay();
    Object& scorer = *match().players.at(8);
    scorer.place({4, scorer.position().y, 39});
    match().SetLastTouched(Ref<Object>(scorer));
    // Done without RollBall, which would switch off the players. From z = 53 at 25 m a second the
    // ball is over the line in a fraction of a second.
    match().sphere->Free();
    match().sphere->object().place({-3.3f, 2.2f, 53});
    match().sphere->rgBody->velocity({0, 0, 25});
    ASSERT_TRUE(bench.RunUntil(InGameState::GOAL, 2));
    camera().isPaksaShootGoalerTarget = Ref<Object>(scorer);
    camera().isPaksaShootGoaler = true;   // as when he shows a trick
    bench.Run(0.1f);
    const Vec3 toCamera = camera().object().position() - scorer.position();
    // 0.7 is the cosine of about 45 degrees, so the camera has to be within that angle of where he
    // looks.
    EXPECT_GT(dot(scorer.forward(), toCamera), 0.7f * length(toCamera));
    EXPECT_TRUE(camera().lens().sees(scorer.position()));
    EXPECT_EQ(scorer.get<Figure>()->feels, Feeling::Joy);
    EXPECT_EQ(match().oponents.at(8)->get<Figure>()->feels, Feeling::Sorrow);
    EXPECT_EQ(match().keeper->get<Figure>()->feels, Feeling::Joy);
}

TEST_F(Broadcast, AfterAGoalTheBallIsSeenInTheNetAndCallsForAPassEnd) {
    BeginPlay();
    Player_Script& caller = *match().playersScript[6];
    caller.ShowBubbleExpreso("Here Bro!", ExpressoManager::TIPE_OPERAN, BubbleExpreso::TIPE_ATAS, 9);
    // Makes sure that the call was there at all, as its absence after the goal would otherwise
    // prove nothing.
    ASSERT_TRUE(caller.bubbleTop->object().active());
    match().players.at(8)->place({4, kStandingHeight, 39});
    match().SetLastTouched(match().players.at(8));
    RollBall({-3.3f, 2.2f, 53}, {0, 0, 25});
    match().playerLogicOff = false;   // a goal counts
    ASSERT_TRUE(bench.RunUntil(InGameState::GOAL, 2));
    bench.Run(0.5f);
    EXPECT_FALSE(caller.bubbleTop->object().active());
    // The ball of the rules is sent back out at 4 m a second and is at about 51.5 after one
    // second. The shown ball must stay in the net all the same, so the two places are read
    // separately.
    RollBall({1, 0.255f, 55.5f}, {0, 0, -4});   // it bounces back
    bench.Run(1);
    EXPECT_LT(match().sphere->position().z, 54);
    EXPECT_GT(match().sphere->object().shown(1).position.z, 55.4f);
}

TEST_F(Broadcast, AChosenZoomHoldsAndAPadThatIsPutAwayStillAnswersItsKeys) {
    BeginPlay();
    for (int step = 0; step < 3; ++step) Tap("hud/zoom-step", 0.1f);
    Tap("hud/pad");
    RollBall({0, 0.3f, 0}, {});
    bench.Run(7);
    // Seven seconds with a lying ball give the camera time to go back to a zoom of its own, which
    // it must not do.
    EXPECT_NEAR(CameraManager_Script::instance->CameraMainScript->view, 33, 0.2f);
    EXPECT_FALSE(match().displayControl);
    Hands hands;
    // The pad is put away, but the key that belongs to its sprint button must still act.
    hands.Hold("Left Shift", true);
    bench.Run(0.1f);
    EXPECT_TRUE(match().isPressBtnSprint);
}

TEST_F(Broadcast, TheCardComesBackBeforeAKickOffAndLeadsOnToIt) {
    ASSERT_TRUE(bench.RunUntil([] { return match().popupKickOff->active(); }, 120));
    match().Click_GameInfo();
    // The card has to open again from the waiting kick-off, and the match must then reach play
    // from there.
    ASSERT_TRUE(bench.RunUntil([] { return match().popupOpening->active(); }, 2));
    ASSERT_TRUE(bench.RunUntil(InGameState::PLAYING, 30));
    match().Click_GameInfo();   // in play it would stop the match
    EXPECT_EQ(match().state, InGameState::PLAYING);
}

TEST_F(Broadcast, ATiredSquadIsSeenAndRefilledBeforeTheKickOff) {
    ASSERT_TRUE(bench.RunUntil([] { return match().popupKickOff->active(); }, 120));
    bench.user->setEnabled(false);   // he would kick off at once
    const std::string tired = match().scoreBig_Power->text();
    // The refill is paid from this stock, so it has to be there before the button is pressed.
    store().AddStamina(100);
    Tap("popupKickOff/power", 0.6f);
    Tap("squad/top-up", 4);
    Tap("game-menu/resume", 0.5f);
    EXPECT_TRUE(IsShown("scoreboard/board"));
    EXPECT_EQ(match().scoreBig_Power->text(), "100%") << "after " << tired;

    Tap("popupKickOff/power", 0.6f);
    // Just 0.05 s until the next press, so the kick-off is given while the board is still on its
    // way back. It must not arrive afterwards.
    Tap("game-menu/resume", 0.05f);
    Tap("popupKickOff/start", 1);
    EXPECT_FALSE(IsShown("scoreboard/board")) << "it comes back over the kick-off";
}

TEST_F(Broadcast, TheMenuStopsTimeAndResumesEvenWhenOpenedTwice) {
    BeginPlay();
    Tap("hud/menu", 0.6f);
    // A second opening finds time already stopped. If it took that for the normal pace, resuming
    // would leave the clock at 0, which the check of the scale below would show.
    match().Click_GameMenu_Open();
    const float played_s = ScorerTimeHUD::instance->timeMatch;
    bench.Run(2);
    // Compared exactly after two seconds of bench time, for the match clock must not move at all.
    EXPECT_EQ(ScorerTimeHUD::instance->timeMatch, played_s);
    EXPECT_FALSE(IsShown("hud/scorebar"));
    Tap("game-menu/resume");
    EXPECT_EQ(match().state, InGameState::PLAYING);
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_TRUE(IsShown("hud/scorebar"));
}

TEST_F(Broadcast, LeavingFromAPauseGoesHomeWithTimeRunning) {
    BeginPlay();
    Tap("hud/pause");
    EXPECT_EQ(Clock::scale, 0);
    // Opened on top of the pause, so there are now two reasons for time to stand. Closing the
    // pause window must not start it.
    Tap("hud/menu", 0.6f);
    EXPECT_FALSE(match().popupPause->active()) << "it would lie over the menu's previews";
    EXPECT_EQ(Clock::scale, 0);
    Tap("game-menu/leave");
    Tap("leaving/yes", 2);
    // Neither the pause nor the menu may leave its stopped time behind at home.
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_FALSE(IsShown("hud/toolbar"));
    Tap("home/settings");
    EXPECT_TRUE(IsShown("game-menu/general"));
    // The same page serves at home, but there is no match to leave there.
    EXPECT_FALSE(IsShown("game-menu/leave"));
}

TEST_F(Broadcast, EachSettingShowsAndStoresItsNextValue) {
    // One press per row: which button, what it then reads, under which key it is kept and as what
    // number.
    const struct {
        const char *row, *label, *key;
        int stored;
    } kRows[] = {
        {"sound", "OFF", "AUDIO_ONOFF_", 0},
        {"duration", "2 × 6 minutes", "GAME_DURASI_", 1},
        {"controls", "TYPE 2", "GAMEPAD_", 1},
        {"crowd", "Sound Mode 2", "AUDIO_THEME_", 1},
        {"slow-motion", "OFF", "SLOW_MOTION_ON_GOAL_ONOFF_", 0},
        {"lighting", "BRIGHT", "NUANSA_", 1},
        {"pitch", "Type 2", "LAPANGAN_", 1},
        {"goal-frame", "SINKS", "EFEKGAWANG_", 2},
        {"stadium", "Circular", "STADIUM_", 1},
    };
    BeginPlay();
    OpenGeneralSettings();
    const int minute = ScorerTimeHUD::instance->minutes;
    for (const auto& [row, label, key, stored] : kRows) {
        Tap(text("general/", row), 4);   // previews are over by then
        EXPECT_EQ(Label(text("general/", row, "/value")), label);
        // The default of -1 tells a key that was not written from a stored 0.
        EXPECT_EQ(store().getDataInt(key, -1), stored) << key;
    }
    // The first press goes from 50 up to the next step of 20, and after 80 comes 0, not 100.
    for (const char* label : {"60%", "80%", "0%", "20%", "40%"}) {   // from 50%
        Tap("general/volume");
        EXPECT_EQ(Label("general/volume/value"), label);
    }
    // The lighting and stadium rows must have changed the scene too, not just their labels.
    EXPECT_TRUE(IsShown("cahayaAdditional"));
    EXPECT_FALSE(IsShown("stadiumBoxy"));
    for (const auto& [row, list] : {std::pair{"scored", "Goal"}, {"conceded", "Opponent's goal"}}) {
        Tap(text("general/", row));
        EXPECT_EQ(Label("goal-texts/shown-list"), list);
        Tap("goal-texts/done");
    }
    Tap("game-menu/resume", 0.1f);
    // Another duration was chosen while the match stood. The minute on its clock must not jump
    // because of that.
    EXPECT_EQ(ScorerTimeHUD::instance->minutes, minute);
}

TEST_F(Broadcast, DurationsAreOfferedInALanguageThatIsChosenLater) {
    bench.KickOff();
    for (const auto& [language, offer] :
         {std::pair{Bahasa::BAHASA_GERMANY, "2 × 6 Minuten"},
          {Bahasa::BAHASA_ARABIC, "٢ × ٦ د"},
          {Bahasa::BAHASA_INGGRIS, "2 × 6 minutes"}}) {
        // The language changes after the match has been set up, so a text made once at the start
        // would still be in the old one. The window is opened anew for each.
        BahasaManager_Script::instance->Klik_Pilih_Bahasa(language);
        match().Klik_Game_Duration_Open();
        EXPECT_EQ(Label("duration-1/minutes"), offer);
    }
}

TEST_F(Broadcast, PreviewsRunWhileTheMatchStandsAndEndWithTheMenu) {
    BeginPlay();
    OpenGeneralSettings();
    Tap("general/goal-frame", 3);
    // The match stands still, yet the goal has sunk by more than 1 m: the preview has to run on
    // its own time.
    EXPECT_LT(match().gawangKita->position().y, -1);
    match().Click_GameMenu_Resume();
    bench.Run(5);
    EXPECT_EQ(match().gawangKita->position().y, 0);
    EXPECT_FALSE(IsShown("game-menu/page"));

    // Waits until both play and the menu button are back, as the next tap needs that button.
    ASSERT_TRUE(bench.RunUntil([] { return match().state == InGameState::PLAYING && IsShown("hud/menu"); }, 60));
    OpenGeneralSettings();
    Tap("general/stadium", 1);
    EXPECT_TRUE(IsShown("CameraStadium"));
    match().Click_GameMenu_Resume();
    // Closed while the stadium is still being shown, so the main camera and the menus have to come
    // back at once and not at the end of the preview.
    bench.Run(0.2f);
    EXPECT_TRUE(IsShown("CameraMain"));
    EXPECT_TRUE(IsShown("Shell/menus"));
}

TEST_F(Broadcast, GoalEffectsBreakOrSinkTheFrameAndBringItBack) {
    BeginPlay();
    match().state = InGameState::TESTING;
    // Switched off so that the state set above stays and nothing but the effect moves the goal.
    // The effects started on the match run nevertheless.
    match().setEnabled(false);
    const auto& props = *InGameExtended::instance;
    for (int kind = 0; kind <= 16; ++kind) {
        SCOPED_TRACE(kind);
        // Of the 17 kinds, 14 sinks the frame and 16 leaves it standing; the others burst it and
        // show the broken one in its place.
        const bool breaks = kind != 14 && kind != 16;
        match().start(match().DestroyGawang(false, kind));
        bench.Run(3);
        EXPECT_EQ(props.arrExplosion[kind]->active(), breaks);
        EXPECT_EQ(props.gawangLawanJebol->active(), breaks);
        EXPECT_EQ(match().gawangLawan->position().y < -1, kind == 14);
        // Sinking and rising again takes much longer than a burst. The frame has to be whole and
        // at height 0 before the next kind begins.
        bench.Run(kind == 14 ? 24 : 3.5f);
        EXPECT_TRUE(match().gawangLawan->active());
        EXPECT_FALSE(props.gawangLawanJebol->active());
        EXPECT_EQ(match().gawangLawan->position().y, 0);
    }
}

TEST_F(Broadcast, TheCameraBehindTheUsersManDoesNotLoseHim) {
    BeginPlay();
    CameraManager_Script& cameras = *CameraManager_Script::instance;
    cameras.Klik_ChangeMode(CameraManager_Script::MODE_PEMAIN);
    const auto* camera = cameras.CameraPemain->get<CameraItem_Script>();
    int seen = 0, looks = 0;
    // Looks 200 times at intervals of 0.2 s, which is 40 s of play. Looks without a target count
    // neither for nor against the camera.
    for (int look = 0; look < 200; ++look) {
        bench.Run(0.2f);
        const auto man = camera->target;
        if (!man) continue;   // a keeper has the ball
        ++looks;
        const auto pixel = Ui::onScreen(man->position());
        seen += pixel && pixel->x > 0 && pixel->y > 0 && pixel->x < Ui::size().x && pixel->y < Ui::size().y;
    }
    // Strictly greater, so a camera that had no target at all fails with 0 against 0.
    EXPECT_GT(seen, 0.9f * float(looks));
}

TEST_F(Broadcast, TheEmblemComesWithEverySecondRequestSixSecondsApart) {
    BeginPlay();
    match().splashInGameLatest = match().splashCounter = 0;
    match().setEnabled(false);   // it would take the requests away
    // The waits add up to requests at 0, 3, 7 and 13.5 s. The second comes too soon after the
    // first; the third is late enough, but it is not its turn, so the emblem returns with the
    // fourth.
    for (const auto& [after_s, shown] : {std::pair{0.f, true}, {3.f, false}, {4.f, false}, {6.5f, true}}) {
        bench.Run(after_s);
        match().Show_Splash();
        // Reads the flag and clears it, so that the next request is judged by itself.
        EXPECT_EQ(std::exchange(match().splashInGameOn, false), shown) << after_s;
    }
}

TEST_F(Broadcast, TheEmblemOfAKickOffIsGoneWhenPlayBegins) {
    BeginPlay();
    bench.SetClock(50);
    match().splashLogoCounter = match().splashCounter = 0;
    // Puts the last emblem far into the past. With both counters at zero the next request is then
    // sure to be shown.
    match().splashInGameLatest = -6000;
    match().state = InGameState::PREPARE_TO_KICK_OFF;
    match().Click_GameStart();
    // The emblem must really have been there, or its absence after the kick-off would say nothing.
    EXPECT_TRUE(bench.RunUntil([] { return IsShown("splash/fireball"); }, 2));
    ASSERT_TRUE(bench.RunUntil(InGameState::PLAYING, 2));
    bench.Run(0.1f);
    EXPECT_FALSE(IsShown("splash/emblem"));
}

TEST_F(Broadcast, TheFirstEmblemIsGoneWhenAGoalKickIsTaken) {
    BeginPlay();
    bench.user->setEnabled(false);
    match().splashLogoCounter = match().splashCounter = 0;
    match().splashInGameLatest = -6000;
    match().sphere->Free();
    GoalKeeper_Script::afterShoot = true;   // the emblem follows his anger about a miss
    // Touched last by the user's side and then over the line at x = 10, beside the goal, so the
    // opponents get a goal kick.
    match().SetLastTouched(match().players[9]);
    match().playersScript[8]->isOnSceneKhususPlayer = true;   // his joy about a goal was cut short
    match().sphere->SetPosition({10, 1, 54.5f});
    match().sphere->rgBody->velocity({0, 0, 9});
    // Whether any man of the user's side has a speech bubble open beside him.
    const auto speaks = [] {
        return std::ranges::any_of(
            match().playersScript, [](const auto& man) { return man->bubbleKanan->object().active(); });
    };
    EXPECT_TRUE(bench.RunUntil(speaks, 15));
    EXPECT_TRUE(bench.RunUntil([] { return IsShown("splash/emblem"); }, 15));
    // Words come first and the emblem after them. The moment when the emblem appears is the one at
    // which both could overlap.
    EXPECT_FALSE(speaks()) << "it would cover his words";
    ASSERT_TRUE(bench.RunUntil(InGameState::GOAL_KICK_KICKING, 15));
    bench.Run(0.3f);
    EXPECT_FALSE(IsShown("splash/emblem"));
}

TEST_F(Broadcast, AWeakMachineIsAskedOnceAndThenGetsThePlainStadium) {
    BeginPlay();
    match().IsOnTestLowFps = true;
    // Divided by the pace of the match clock, so that the clock stands at five minutes, when the
    // question is due.
    ScorerTimeHUD::instance->timeMatch = 5 * 60 / ScorerTimeHUD::instance->multiplier_effect;
    bench.Run(0.6f);
    // The bench draws 35 frames a second, and that is the rate the window has to report.
    EXPECT_EQ(Label("slow/rate/value"), "35");
    Tap("slow/yes");
    EXPECT_FALSE(IsShown("optimize_Eksterior"));
    EXPECT_FALSE(IsShown("device/slow"));
    // The question had stopped the match, so the answer has to set time going again.
    EXPECT_EQ(Clock::scale, 1);
}

TEST_F(Broadcast, EventsReachTheBackendUnderTheirNames) {
    // Reads what has arrived under today's date and counts the entries with that name. It runs the
    // bench while it waits, for up to five seconds, so asking takes time too.
    const auto sent = [&](std::string_view name) {
        backend.tools(true);
        auto events = backend.read(Path("analytics", Clock::localDate()));
        EXPECT_TRUE(bench.RunUntil([&] { return events.over(); }, 5));
        const Value all = *events.result();
        return std::ranges::count_if(
            all.map(), [&](const auto& entry) { return entry.second["event"] == Value(name); });
    };
    BeginPlay();
    InGameState_Script::FirebaseEventLogStatic("ads_admob_reward_open");
    // Sent twice on purpose: equal events must arrive as two entries and not be merged into one.
    InGameState_Script::FirebaseEventLogStatic("ads_admob_reward_open");
    Tap("hud/menu", 3);
    EXPECT_EQ(sent("game_menu_open"), 0) << "game time stands still";
    // Seven seconds of running game time let the events that were held back go out. The menu event
    // must then be there exactly once.
    Tap("game-menu/resume", 7);
    EXPECT_EQ(sent("match_or_training_open"), 1);
    EXPECT_EQ(sent("game_menu_open"), 1);
    EXPECT_EQ(sent("ads_admob_reward_open"), 2);
}

}   // namespace
