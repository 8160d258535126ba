// The guide through the controls in a new player's first training.
#include <gtest/gtest.h>

#include "core/GlobalClass.hpp"
#include "engine/ui/probe.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
// SetUp leaves each test inside the training with the bench's user switched off. PlayUntil
// switches him on for as long as it waits, so between two lessons' checks the test's own hands
// give the input.
class ControlGuide : public testing::Test {
protected:
    void SetUp() override {
        bench.user->setEnabled(false);
        check(bench.RunUntil([] { return IsShown("opening/card"); }, 120), "no card came");
        store().saveDataInt(MatchTraining::TABLE_TRAINING_BEFORE_MATCH, 0);
        for (const char* button : {"opening/card/start", "help/pages/close", "training/train"}) Press(button);
    }
    // Checked after each test, so a logged fault fails it even when its own expectations held.
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }
    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static bool IsShown(std::string_view widget) { return Probe::findShown(widget); }

    void Press(std::string_view button) {
        bool pressed = false;
        // The condition taps again at each look until one tap succeeds. The remembered result
        // stops it there: a second tap could hit whatever the first one opened.
        check(
            bench.RunUntil([&] { return pressed = pressed || Hands::Tap(button); }, 15), button, " cannot be pressed");
        bench.Run(0.5f);
    }
    void PressKey(const std::string& key) {
        hands.Hold(key, true);
        bench.Run(0.15f);
        hands.LetGo();
        bench.Run(0.2f);
    }
    /// He plays on until that lesson comes, and reads it.
    bool PlayUntil(std::string_view lesson, float limit_s = 200) {
        bench.user->setEnabled(true);
        bench.user->skipsGuide = false;
        // The wait also ends when the training does, instead of using up the limit. The return
        // value then tells the two endings apart.
        const bool came = bench.RunUntil([&] { return IsShown(lesson) || !match().onTrainingMode; }, limit_s);
        bench.user->setEnabled(false);
        return came && IsShown(lesson);
    }
    static float RingFrom(std::string_view widget) {
        // A missing widget fails the test and yields 1000, far above the limit of 1 that callers
        // compare with, and its place is never asked for.
        for (const std::string_view needed : {std::string_view("guide/ring"), widget})
            if (!IsShown(needed)) return ADD_FAILURE() << needed << " is not shown", 1000.0f;
        const auto middle = [](std::string_view path) { return Probe::findShown(path)->placeOnScreen().centre(); };
        return length(middle("guide/ring") - middle(widget));
    }

    /// Play goes on meanwhile: soon somebody else may have the ball.
    bool ComesRoundButton(std::string_view widget) {
        // Both widgets are looked for before RingFrom is called, because that logs a failure for a
        // missing one, and here a missing one just means waiting on.
        return bench.RunUntil([&] { return IsShown("guide/ring") && IsShown(widget) && RingFrom(widget) < 1; }, 1);
    }

    MatchBench bench{"average", 4};
    Hands hands;
};

TEST_F(ControlGuide, EachOfFiveLessonsWaitsForItsMomentAndIsAnsweredByItsKey) {
    ASSERT_TRUE(PlayUntil("pass-lesson"));
    // The bench runs on while the game's clock stands at 0, so three seconds here bring the lesson
    // to rest without moving play.
    bench.Run(3);
    EXPECT_EQ(Clock::scale, 0);
    EXPECT_EQ(Probe::find("pass-lesson/heading")->text(), "Pass the ball!");
    EXPECT_LT(RingFrom("controlModeKita_v2/pass"), 1);
    EXPECT_FALSE(IsShown("controlModeKita_v2/curl"));
    PressKey("S");
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_FALSE(IsShown("guide/ring"));

    ASSERT_TRUE(PlayUntil("spot-lesson"));
    bench.Run(1);
    EXPECT_EQ(Clock::scale, 0);
    PressKey("Return");
    EXPECT_EQ(Clock::scale, 1);

    ASSERT_TRUE(PlayUntil("steal-lesson"));
    EXPECT_EQ(Clock::scale, 1);
    // The clock runs during this lesson, so the ring's place is polled for a second rather than
    // measured once.
    EXPECT_TRUE(ComesRoundButton("controlModeLawan_v2/steal"));

    ASSERT_TRUE(PlayUntil("curl-lesson"));
    EXPECT_GT(match().sphere->position().z, 18);
    EXPECT_TRUE(ComesRoundButton("controlModeKita_v2/curl"));
    PressKey("W");
    EXPECT_FALSE(IsShown("curl-lesson"));

    // The emblem after a missed shot would cover the next one, and stand still there.
    match().popupSplashInGame->setActive(true);
    // An ended training would give false as well. The same lesson coming after the emblem is gone
    // shows that it was merely held back.
    EXPECT_FALSE(PlayUntil("bubble-lesson", 20));
    match().popupSplashInGame->setActive(false);
    ASSERT_TRUE(PlayUntil("bubble-lesson"));
    bench.Run(3);
    EXPECT_FALSE(IsShown("bubble-lesson"));
    EXPECT_TRUE(IsShown("guide/ring"));
    EXPECT_EQ(Clock::scale, 0);
    PressKey("Return");
    EXPECT_FALSE(match().isOnTrainingGuideBeforeMatch_Started);
    EXPECT_FALSE(IsShown("training/guide"));
    PressKey("Return");   // the phrase stays as it is
    bench.Run(1);
    EXPECT_EQ(Clock::scale, 1);
}

TEST_F(ControlGuide, TheFirstLessonsPassArrivesThoughNobodySteersTheReceiver) {
    ASSERT_TRUE(PlayUntil("pass-lesson"));
    bench.Run(3);
    const Sphere& ball = *match().sphere;
    // Kept before the key is pressed, since the ball's owner changes with the pass. While the ball
    // has no owner, the wait below goes on.
    const Ref<Object> passer = ball.owner;
    PressKey("S");
    ASSERT_TRUE(bench.RunUntil([&] { return ball.owner && ball.owner != passer; }, 6));
    EXPECT_EQ(ball.owner->tag, passer->tag);
}

TEST_F(ControlGuide, ALeftGuideDoesNotEndTheNextOneAndASkippedOneIsGone) {
    ASSERT_TRUE(PlayUntil("pass-lesson"));
    Press("hud/main-bar/stop");
    Press("training/stopping/yes");
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_FALSE(IsShown("pass-lesson"));

    // The second training starts in the same match object, so a pause left over from the first
    // guide could still close this lesson or restart the clock.
    Press("training/train");
    Press("training/opponents/start");
    ASSERT_TRUE(PlayUntil("pass-lesson"));
    bench.Run(20);   // longer than all pauses of the first one
    EXPECT_TRUE(IsShown("pass-lesson"));
    EXPECT_EQ(Clock::scale, 0);

    PressKey("Backspace");
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_TRUE(match().EnableButtonExtra_Val);
    EXPECT_FALSE(bench.RunUntil([] { return IsShown("training/guide"); }, 20));
}
}   // namespace
