/*
 * Runs small screens frame by frame and checks what a player would see: toasts and notices, button
 * effects, panels, the visibility of widgets and the speed of game time. The fixture starts the
 * user interface at 20 frames a second and holds game time at 0, so whatever still moves must not
 * depend on it. After each test the fixture also expects that loading the screens has reported
 * nothing. The toast tests build on it and read the window's text between frames.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "config/BahasaManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/CustomButtonAnimate_Script.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/PanelManager.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

namespace {
/// Screens of the game, 20 frames a second, while game time stands still.
struct Interface : testing::Test {
    TimeHold pause;
    void SetUp() override {
        world.clear();
        Ui::start();
        world.rate(20);
        SceneFile::assetsFolder(ASSETS);
        // The result is dropped on purpose: reports from before must not count against the test
        // that starts now.
        SceneFile::reports();
        // The hold lasts until it is released, so it is kept in a member that TearDown and single
        // tests can reach.
        pause = world.create("pause").add<CustomButtonAnimate_Script>().slowTo(0);
    }
    void TearDown() override {
        EXPECT_EQ(SceneFile::reports(), std::vector<std::string>());
        pause.release();
        world.clear();
    }
    static void play(double seconds) {
        // One frame is 0.05 seconds. Rounding matters because a product such as 0.15 * 20 may fall
        // just short of 3, and plain truncation would then lose a frame.
        for (int frames = int(std::lround(seconds * 20)); frames > 0; --frames) world.frame();
    }
};

struct Toast : Interface {
    Ref<SplashManager_Script> toast;
    void SetUp() override {
        Interface::SetUp();
        SceneFile::load("screens/toast.xml", world.root());
        toast = SplashManager_Script::instance.get();
        play(0.05);
    }
    std::string shown() const { return toast->window->active() ? toast->textMessage->text() : ""; }
    double closesAfter() const {
        double seconds = 0;
        // Gives up after 20 seconds, so a toast that never closes fails the comparison and does
        // not hang the run.
        for (; toast->window->active() && seconds < 20; seconds += 0.05) play(0.05);
        return seconds;
    }
};
}   // namespace

TEST_F(Toast, IsSeenForItsTimeAlsoInAPause) {
    struct Case {
        float asked, seen;
    };
    // 0 asks for the usual 3 seconds and -1 for 2.5; a positive time is taken as it is.
    for (const auto& [asked, seen] : {Case{0, 3}, Case{1, 1}, Case{-1, 2.5f}}) {
        toast->Show("Saved", asked);
        // Show only asks for the toast. It is not up until frames have run.
        EXPECT_EQ(shown(), "");
        play(0.2);
        EXPECT_EQ(shown(), "Saved");
        // 0.11 allows for two frames of 0.05 each.
        EXPECT_NEAR(closesAfter(), seen, 0.11) << asked;
    }
}

TEST_F(Toast, NoticesAreSeenOneAfterTheOtherAndNoToastSwallowsThem) {
    auto& languages = world.create("languages").add<BahasaManager_Script>();
    // Switched off so that it does not begin to load texts by itself; the flag below is then set
    // by hand.
    languages.setEnabled(false);
    languages.isLoadedCompletely = true;   // without texts: a key stands for itself
    SplashManager_Script::Notify("first");
    SplashManager_Script::Notify("second");
    std::vector<std::string> seen;
    for (int frame = 0; frame < 800; ++frame) {
        // Frame 30 is 1.5 seconds in, while the first notice is up. The toast pushes it aside, and
        // since it has not had its time it comes again afterwards, which is why "first" is
        // expected twice.
        if (frame == 30) toast->Show("Saved", 1);
        const std::string before = shown();
        world.frame();
        if (shown() != before && !shown().empty()) seen.push_back(shown());
    }
    EXPECT_EQ(seen, (std::vector<std::string>{"first", "Saved", "first", "second"}));
}

TEST_F(Toast, ANewOneTakesThePlaceOfTheOneBefore) {
    toast->Show("Please wait", 2);
    play(1.5);
    toast->Show("Saved", 2);
    EXPECT_EQ(shown(), "Please wait");
    play(0.2);
    EXPECT_EQ(shown(), "Saved");
    // The new toast has its own 2 seconds, of which 0.2 have passed; nothing of the old one's time
    // carries over.
    EXPECT_NEAR(closesAfter(), 1.8, 0.11);
    toast->Show("never seen", 2);
    // Hiding also takes back a toast that was asked for but has not appeared yet.
    toast->Hide();
    play(0.5);
    EXPECT_EQ(shown(), "");
}

TEST_F(Interface, OnlyTheLatestEffectIsSeenWhereItBelongs) {
    SceneFile::load("screens/effects.xml", world.root());
    auto& effects = *EffectsManager_Script::instance;
    auto& playing = world.create("runtime").add<ClassRuntime>();
    const char* const screen = R"(<screen name="s"><button name="b" w="90" h="40"/></screen>)";
    const Ref<Object> button = SceneFile::loadText("t", screen, world.root());
    // Lists the effects that are playing with their parents, so one comparison shows both that
    // nothing else plays and that the place is right.
    const auto seen = [&] {
        std::string kinds;
        for (const auto& effect : effects.effectsPlayerArr)
            if (effect->playing()) kinds += effect->object().name() + " in " + effect->object().parent()->name() + " ";
        return kinds;
    };
    effects.PlayEffects(*button, 3);
    effects.PlayEffects(*button, EffectsManager_Script::TIPE_STAR_COIN_IN);
    play(0.15);
    EXPECT_EQ(seen(), "effect-5 in matches ");
    // The game that is running decides the place: for this id effects appear in table-soccer,
    // before it in matches.
    playing.gameId = GlobalClass::GAME_ID_CHALLENGE_2D;
    effects.PlayEffects(*button, 0);
    play(5);
    EXPECT_EQ(seen(), "effect-0 in table-soccer ");   // goes on until it is stopped
    effects.StopEffects(0);
    play(3);
    EXPECT_EQ(seen(), "");
    effects.PlayEffects(*button, 0);
    play(5);
    EXPECT_EQ(seen(), "effect-0 in table-soccer ");
    effects.PlayEffects(*button, 3);
    // The button goes while its effect has just been asked for. The frames that follow must cope
    // with that without logging a fault.
    destroy(button);
    const int faults = faultsLogged();
    play(0.2);
    EXPECT_EQ(faultsLogged(), faults);
}

TEST_F(Interface, AButtonSwellsForAMomentAndComesBackToRest) {
    SceneFile::load("screens/effects.xml", world.root());
    auto& button = world.create("button").add<CustomButtonAnimate_Script>();
    button.Klik_Animate();
    float largest = 1;
    for (int frame = 0; frame < 40; ++frame) {
        play(0.05);
        largest = std::max(largest, button.object().local().scale.x);
    }
    EXPECT_GE(largest, 1.07f);
    EXPECT_LE(largest, 1.15f);
    // Compared exactly, since a remainder left after each click would add up.
    EXPECT_EQ(button.object().local().scale.x, 1);
}

TEST_F(Interface, OnePanelAtATimeAndTheOneBeforeClosesWithItsMotion) {
    SceneFile::loadText("t", R"(<screen name="s"><PanelManager initiallyOpen="s/a"/>
        <panel name="a" active="no"/><panel name="b" active="no"/></screen>)",
                        world.root());
    const auto a = find<Popup>("s/a"), b = find<Popup>("s/b");
    auto& panels = *find<PanelManager>("s");
    play(0.5);
    EXPECT_TRUE(a->active());
    panels.OpenPanel(b);
    play(0.05);
    // One frame after the change both are up: the old panel stays active until its closing motion
    // is over.
    EXPECT_TRUE(a->active() && b->active());
    // The opened panel becomes the last child of its screen.
    EXPECT_EQ(find<Object>("s")->children().back(), &b->object());
    play(0.5);
    EXPECT_FALSE(a->active());
    panels.OpenPanel(a);
    // Panel b is asked for again during its own closing. The end of that earlier motion must not
    // switch it off.
    panels.OpenPanel(b);   // while it closes
    play(0.5);
    EXPECT_TRUE(b->active());
    EXPECT_FALSE(a->active());
}

TEST_F(Interface, CornersWithinTheWindowAreCounted) {
    Ui::size({1280, 800});
    SceneFile::loadText("t", R"(<screen name="s"><stack name="in" at="center" w="90" h="40"/>
        <stack name="half" at="top-left" dx="-50" dy="90" w="90" h="40"/>
        <stack name="out" at="top-left" dx="-500" w="90" h="40"/></screen>)",
                        world.root());
    EXPECT_TRUE(Utiliti::IsFullyVisibleFrom(*find<Widget>("s/in")));
    // It reaches from -50 to 40 across, so only its two right corners lie inside. The one at -500
    // ends at -410 and has none.
    EXPECT_EQ(Utiliti::CountCornersVisibleFrom(*find<Widget>("s/half")), 2);
    EXPECT_FALSE(Utiliti::IsVisibleFrom(*find<Widget>("s/out")));
}

TEST_F(Interface, TheSlowestHolderOfGameTimeCounts) {
    world.create("store").add<GlobalClass>();
    Utiliti::SetTimeScale(0.5f);
    play(0.1);
    // The 0.5 is noted but the hold at 0 is lower and wins; it takes effect once that hold is
    // released.
    EXPECT_EQ(Clock::scale, 0);   // the pause of this test
    pause.release();
    play(0.1);
    EXPECT_EQ(Clock::scale, 0.5f);
    Utiliti::SetTimeScale(1);
    play(0.1);
    EXPECT_EQ(Clock::scale, 1);
}
