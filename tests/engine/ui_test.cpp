/*
 * Plays a person in front of a screen: the tests load screen files, send presses, keys and text,
 * and compare where widgets stand and what their handlers say. Input is queued and reaches the
 * widgets only when a world frame runs, so the helpers send first and then step the world.
 * Handlers named in the files lead to a Shop component, which adds its words to one shared string.
 * Widgets are looked up by path through a probe, which also tells why a press would not reach
 * them. The last tests hand faulty screens to the checks for keys and for fit and look for the
 * complaint.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/core.hpp"
#include "engine/input/input.hpp"
#include "engine/render/lens.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/digits.hpp"
#include "engine/ui/fit.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

namespace {
std::string story;   // what handlers heard, in order

// Stands in every screen that show() loads, so that a handler written as "Shop.Say over" in a file
// finds its target. Each method leaves its words in the story, but for Reveal, which scrolls the
// nearest list above the named widget.
struct Shop : Component {
    void Buy(int number) { story += text("buy ", number, ", "); }
    void Say(const std::string& what) { story += what + ", "; }
    void Reveal(const std::string& row) {
        const Widget* widget = Probe::find(row);
        widget->object().getAbove<Scroll>()->reveal(*widget);
    }
    void Moved(Vec2 at) { story += text("at ", at.x, " ", at.y, ", "); }
};
auto shopExposed = Exposed<Shop>("Shop").HANDLER(Buy).HANDLER(Say).HANDLER(Reveal).HANDLER(Moved);

/// A player before a screen of 1280 x 800: presses go the way of the mouse's.
struct Screen : testing::Test {
    void SetUp() override {
        world.clear();
        // The rate enters the worked numbers below: a pointer that moves 50 units in each frame
        // moves at 50 * 27 = 1350 units a second.
        world.rate(27);
        Input::clear();
        SceneFile::assetsFolder(ASSETS);
        SceneFile::reports();
        Ui::start();
        Ui::size({1280, 800});
        Ui::language("en");
        Ui::texts({});
        // A static local, so the delivery of input joins the frame once for the whole process,
        // however many tests run. The clearing of the world between tests does not ask for it
        // again.
        [[maybe_unused]] static const bool joined = [] { return world.at(World::Part::Input, Input::deliver), true; }();
        story.clear();
    }
    // Language and size belong to the whole interface and not to the world, so clearing alone
    // would pass them on to the next test.
    void TearDown() override {
        world.clear();
        Ui::language("en");
        Ui::size({1280, 720});
    }

    // Everything is wrapped in a screen named "test", and so full paths begin with "test/". One
    // frame runs before anybody measures, and whatever the loader reports fails the test, which
    // means that a typing error in a test's own markup does not go unnoticed. Calling it again
    // adds a screen without removing the one before.
    static void show(std::string_view content) {
        SceneFile::loadText("test.xml", text("<screen name=\"test\"><Shop/>", content, "</screen>"), world.root());
        world.frame();
        for (const auto& report : SceneFile::reports()) ADD_FAILURE() << report;
    }
    static void seconds(float s) {
        // Rounds up, so at least the time asked for has passed: 0.3 seconds are 8.1 frames, and 9
        // are run.
        for (int frames = int(std::ceil(s * 27)); frames > 0; --frames) world.frame();
    }
    static void send(PointerEvent::Kind kind, Vec2 at, int pointer = 0) {
        Input::send(PointerEvent{kind, pointer, at, {}});
        world.frame();
    }
    // The point at which a press would reach the widget. If there is none the test fails here with
    // the reason, and not later for want of an effect.
    static Vec2 middle(std::string_view path) {
        const auto reach = Probe::reach(path);
        EXPECT_EQ(reach.problem, "") << path;
        return reach.at;
    }
    static void tap(std::string_view path) {
        const Vec2 at = middle(path);
        send(PointerEvent::Down, at);
        send(PointerEvent::Up, at);
    }
    // Both halves of the stroke are queued before the first frame. A test in which a key stays
    // down for a while sends the two events itself and lets time pass between them.
    static void key(std::string name, bool shift = false, bool control = false) {
        Input::send(KeyEvent{name, true, false, shift, control});
        Input::send(KeyEvent{name, false, false, shift, control});
        world.frame();
        world.frame();
    }
    static void type(std::string words) {
        Input::send(TextEvent{std::move(words)});
        world.frame();
    }
    /// Left, top, width and height in pixels, as a person would measure them.
    static std::string place(std::string_view path) {
        // Sizes are taken from differences between corners and rounded on their own, so a width is
        // not the difference of two rounded edges.
        const Widget* widget = Probe::find(path);
        if (!widget) return "none";
        const Corners c = widget->cornersOnScreen();
        return text(int(std::lround(c.topLeft.x)), " ", int(std::lround(c.topLeft.y)), " ",
                    int(std::lround(c.topRight.x - c.topLeft.x)), " ", int(std::lround(c.bottomLeft.y - c.topLeft.y)));
    }
};
}   // namespace

// ---- layout ---------------------------------------------------------------------------------------------------------

TEST_F(Screen, PartsStandWhereTheFileSaysAndAreMirroredInArabic) {
    // Worked out for the row: 600 less 20 of padding on both sides, 100 for the fixed part and two
    // gaps of 10 leaves 440. Shared 1 to 2 this is 146.7 and 293.3, so "one" starts at 130 and
    // "two" at 286.7, shown as 287. In the grid, 310 less two gaps gives three columns of 100. Its
    // rows take the height of their tallest cell, 30 and 10, so "a" is 30 high although it asks
    // for 20.
    show(R"(<row name="row" at="top-left" w="600" h="100" pad="10 20" gap="10" align="stretch">
              <stack name="fixed" w="100"/><stack name="one" grow="1"/><stack name="two" grow="2" h="40"/></row>
            <col name="col" at="bottom-right" dx="-10" dy="-5" w="200" h="300" gap="5" pack="end">
              <stack name="upper" h="50"/><stack name="lower" h="60" w="80"/></col>
            <grid name="grid" at="center" w="310" cols="3" gap="5"><stack name="a" h="20"/><stack h="30"/><stack/><stack name="d" h="10"/></grid>
            <stack ltr="1" at="top-right" w="100" h="50"><stack name="controls" at="top-left" w="20" h="20"/>
              <stack ltr="0" at="bottom-left" w="60" h="20"><stack name="words" at="top-left" w="10" h="10"/></stack></stack>)");
    const struct {
        const char *path, *english, *arabic;
    } cases[] = {
        {"fixed", "20 10 100 80", "1160 10 100 80"},  {"one", "130 10 147 80", "1003 10 147 80"},
        {"two", "287 10 293 40", "700 10 293 40"},    {"upper", "1070 680 200 50", "10 680 200 50"},
        {"lower", "1070 735 80 60", "130 735 80 60"}, {"a", "485 378 100 30", "695 378 100 30"},
        {"d", "485 413 100 10", "695 413 100 10"},    {"controls", "1180 0 20 20", "0 0 20 20"},
        {"words", "1180 30 10 10", "50 30 10 10"},
    };
    for (const auto& c : cases) EXPECT_EQ(place(c.path), c.english) << c.path;
    // Mirroring puts a part at 1280 - left - width: "fixed" goes from 20 to 1280 - 20 - 100 =
    // 1160. The box with ltr="1" changes sides itself but keeps the order within, so "controls"
    // stays at its left edge. The ltr="0" box inside it is mirrored again, and "words" ends up at
    // 60 - 10 = 50.
    Ui::language("ar");
    for (const auto& c : cases) EXPECT_EQ(place(c.path), c.arabic) << c.path;
}

TEST_F(Screen, TheLongestTextGivesWayAndWrappedOnesGrowDownwards) {
    show(
        R"(<row at="top-left" w="300"><text name="long" text="A very long name of a football club from far away in the east"/>
              <text name="short" text="Home"/><stack name="icon" w="40" h="20"/></row>
            <col at="top-left" dy="100" w="200"><text name="story" wrap="yes" text="Three lines of text at the least, since the column is so narrow."/>
              <stack name="below" h="10"/></col>
            <text at="top-left" dy="200" most="90" name="tag" text="A very long name of a football club"/>
            <text at="top-left" dy="300" w="90" wrap="yes" lines="2" name="greeting" text="Three lines of text at the least, since the column is so narrow."/>)");
    // Only the long name is shortened: the short word keeps its width and the icon still ends at
    // the row's edge of 300.
    const Corners word = Probe::find("short")->cornersOnScreen(), icon = Probe::find("icon")->cornersOnScreen();
    EXPECT_GT(word.topRight.x - word.topLeft.x, 30);
    EXPECT_NEAR(icon.topRight.x, 300, 1);
    const Corners story = Probe::find("story")->cornersOnScreen(), below = Probe::find("below")->cornersOnScreen();
    EXPECT_GT(story.bottomLeft.y - story.topLeft.y, 55);
    EXPECT_NEAR(below.topLeft.y, story.bottomLeft.y, 0.1);
    const Corners tag = Probe::find("tag")->cornersOnScreen(), greeting = Probe::find("greeting")->cornersOnScreen();
    EXPECT_NEAR(tag.topRight.x - tag.topLeft.x, 90, 1);
    // The tag has a single line, which makes its height the measure for the two lines allowed to
    // the greeting, whose text would need more.
    EXPECT_NEAR(greeting.bottomLeft.y - greeting.topLeft.y, 2 * (tag.bottomLeft.y - tag.topLeft.y), 1);
}

// ---- screen files ---------------------------------------------------------------------------------------------------

TEST_F(Screen, TemplatesFillTheirValuesAndWaitForCode) {
    // A value in braces comes from the attributes of the use, else from the template's own, as
    // mark="none" does. The part with an if is left out where its value is missing, which is why
    // the second row has no "new". Attributes like h="60" also override those of the template's
    // outermost widget. The slot receives whatever stands inside the use.
    show(R"(<template name="row" mark="none"><button name="row-{id}" layout="row" h="40" value="{id}" tap="Shop.Buy">
              <text name="title" text="{team}"/><text name="mark" text="{mark}"/><text name="extra" if="{extra}" text="{extra}"/></button></template>
            <template name="frame"><col name="{name}"><text text="{label}"/><slot/></col></template>
            <col name="list"><use t="row" id="1" team="Garuda" extra="new" h="60"/><use t="row" id="2" team="Ombak"/></col>
            <use t="frame" name="framed" label="Teams" at="bottom"><text name="inner" text="within"/></use>)");
    EXPECT_EQ(Probe::text(*Probe::find("row-1")), "Garuda none new");
    EXPECT_EQ(Probe::text(*Probe::find("row-2")), "Ombak none");
    EXPECT_EQ(place("row-1"), "0 0 1280 60");
    EXPECT_EQ(Probe::text(*Probe::find("framed")), "Teams within");

    const auto list = find<Widget>("test/list");
    // The template itself stays in the scene as an inactive widget, and code can make further rows
    // from it.
    const auto row = find<Button>("test/templates/row");
    ASSERT_TRUE(row);
    EXPECT_FALSE(row->active());
    list->clear();
    for (int id = 7; id < 10; ++id) {
        const auto copy = list->add(row, text("row-", id));
        copy->find<Text>("title")->text(text("Team ", id));
        // The tap handler in the template has no argument, so it is given the button's value:
        // tapping row-8 buys 8.
        copy->value(text(id));
    }
    world.frame();
    EXPECT_FALSE(Probe::find("row-1"));
    EXPECT_EQ(Probe::text(*Probe::find("row-8")), "Team 8 none");
    list->find<Text>("row-8/extra")->show();   // a part that the template leaves out without a value
    tap("row-8");
    EXPECT_EQ(story, "buy 8, ");
}

TEST_F(Screen, TextsFollowTheLanguageAndNamesAreNeverTranslated) {
    // The text "@UI_GOALS|3|1" names a key and its values 0 and 1. The table is asked for the key
    // with KEY_ in front, and its pattern may take the values in another order, which turns 3 and
    // 1 into "1 : 3".
    Ui::texts([](std::string_view key) { return key == "KEY_UI_GOALS" ? "{1} : {0}" : ""; });
    show(R"(<text name="goals" text="@UI_GOALS|3|1"/><text name="name"/>)");
    EXPECT_EQ(find<Text>("goals")->text(), "1 : 3");
    find<Text>("goals")->translate("UI_GOALS", 5, "{0}");   // a value that looks like a hole stays as it is
    EXPECT_EQ(find<Text>("goals")->text(), "{0} : 5");
    // A new table reaches texts that are already on the screen, which takes keeping the key and
    // the value 5 and not just the finished words.
    Ui::texts([](std::string_view) { return "Gol {0}"; });
    EXPECT_EQ(find<Text>("goals")->text(), "Gol 5");
    // Text set by code is shown as it is, even if it looks like a key, so a person's name cannot
    // turn into something else.
    find<Text>("name")->text("@UI_GOALS");
    EXPECT_EQ(find<Text>("name")->text(), "@UI_GOALS");
}

// ---- presses --------------------------------------------------------------------------------------------------------

TEST_F(Screen, APressGoesToTheTopmostWidgetAndOnlyWhatNobodyTookToThePitch) {
    int pitch = 0;
    // Asks to hear pointers as well, and counts the presses that get past the widgets.
    Input::pointers(100, [&](const PointerEvent& e) { return e.kind == PointerEvent::Down ? ++pitch : 0; });
    show(R"(<button name="under" at="top-left" w="200" h="100" tap="Shop.Say under"/>
            <button name="over" at="top-left" dx="120" w="200" h="100" fill="red" tap="Shop.Say over"><stack name="chip" at="center" w="50" h="30" fill="gold"/></button>
            <stack name="sheet" at="bottom-left" w="100" h="100" fill="cream"/>
            <stack name="glass" at="bottom-left" dx="200" w="100" h="100" fill="cream" touch="no"/>)");
    tap("chip");
    EXPECT_EQ(Probe::reach("under").problem, "");
    // In turn: both buttons overlap at x 150 and the later one wins; at 50 only the first is
    // there; the filled sheet takes its press without telling anybody; the glass has touch="no"
    // and lets it through; the middle is empty. The last two are the presses counted for the
    // pitch.
    for (const Vec2 at : {Vec2{150, 50}, Vec2{50, 50}, Vec2{50, 750}, Vec2{250, 750}, Vec2{640, 400}}) {
        send(PointerEvent::Down, at);
        send(PointerEvent::Up, at);
    }
    EXPECT_EQ(story, "over, over, under, ");
    EXPECT_EQ(pitch, 2);
}

TEST_F(Screen, AButtonTellsPressReleaseAndTapApartAndKeepsItsPointer) {
    show(
        R"(<button name="kick" at="top-left" w="100" h="100" press="Shop.Say press" release="Shop.Say release" tap="Shop.Say tap"
              drag="Shop.Moved" enter="Shop.Say in" exit="Shop.Say out"/>)");
    send(PointerEvent::Down, {50, 50}, 1);
    EXPECT_TRUE(find<Button>("kick")->pressed());
    // The pointer keeps the button it pressed, so the button hears the drag far outside its box.
    // Letting go there is a release but no tap.
    send(PointerEvent::Move, {500, 700}, 1);
    send(PointerEvent::Up, {500, 700}, 1);
    EXPECT_EQ(story, "in, press, out, at 500 700, release, ");
    story.clear();
    send(PointerEvent::Down, {50, 50}, 2);
    // Hiding releases the button at once, so that whatever the press had started is stopped. The
    // real end of that pointer comes later and must not release it a second time.
    find<Button>("kick")->hide();   // what holds it ends with it
    EXPECT_EQ(story, "in, press, release, ");
    send(PointerEvent::Up, {50, 50}, 2);
    EXPECT_EQ(story, "in, press, release, ");
    find<Button>("kick")->show();
    find<Button>("kick")->interactable(false);
    EXPECT_EQ(Probe::reach("kick").problem, "test/kick is disabled");
}

TEST_F(Screen, HandlersOfCodeWorkInCopiesAndFallSilentWithTheirOwner) {
    show(R"(<template name="row"><button h="40"><text name="title"/></button></template><col name="list"/>)");
    Object& owner = world.create("owner");
    auto& shop = owner.add<Shop>();
    const auto row = find<Button>("templates/row");
    // The handler is set on the template and captures the template's title. In each copy the
    // capture has to lead to the copy's own title, so tapping the second row leaves the first
    // untouched. The first argument is the owner: once it is destroyed the handler is no longer
    // called, though the button is still there.
    row->onTap(&shop, [title = row->find<Text>("title")] { title->text("tapped"); });
    const auto list = find<Widget>("list");
    list->add(row, "first");
    list->add(row, "second");
    world.frame();
    tap("second");
    EXPECT_EQ(Probe::text(*Probe::find("second")), "tapped");
    EXPECT_EQ(Probe::text(*Probe::find("first")), "");
    destroy(owner);
    tap("first");
    EXPECT_EQ(Probe::text(*Probe::find("first")), "");
}

TEST_F(Screen, APopupSwallowsPressesAndEscapeClosesTheTopOne) {
    show(R"(<button name="play" at="center" w="300" h="60" tap="Shop.Say play"/>
            <popup name="ask" active="no"><stack w="200" h="200" fill="cream"><button name="close" at="top-right" w="40" h="40"/></stack></popup>
            <popup name="sure" active="no" cancel="Shop.Say cancelled"><stack w="100" h="100" fill="cream"/></popup>)");
    const auto ask = find<Popup>("ask"), sure = find<Popup>("sure");
    ask->open();
    EXPECT_TRUE(ask->inTransition());
    seconds(0.3f);
    EXPECT_FALSE(ask->inTransition());
    EXPECT_NE(Probe::reach("play").problem.find("is covered by test/ask"), std::string::npos)
        << Probe::reach("play").problem;
    // This point lies on the button "play", which reaches from 490 to 790, but beside the popup's
    // box from 540 to 740. The popup covers the whole screen for presses, not only its box.
    send(PointerEvent::Down, {520, 400});
    send(PointerEvent::Up, {520, 400});
    EXPECT_EQ(story, "");

    sure->open();
    // Together with the stroke that follows, three presses arrive before one release, and the
    // handler may be heard only once.
    for (const bool again : {false, true}) Input::send(KeyEvent{"Escape", true, again});   // held, it closes no more
    key("Escape");
    EXPECT_EQ(story, "cancelled, ");
    EXPECT_TRUE(sure->active());   // its own handler decides
    sure->hide();
    key("Escape");   // presses the button "close" of the other
    // Closing takes time, during which the popup is still active. Opened again in that state it
    // must not vanish when the closing would have ended.
    EXPECT_TRUE(ask->active() && ask->inTransition());
    ask->open();   // it turns round
    seconds(0.4f);
    EXPECT_TRUE(ask->active());
    tap("close");
    seconds(0.3f);
    EXPECT_FALSE(ask->active());
    tap("play");
    EXPECT_EQ(story, "cancelled, play, ");
}

// Hiding the page breaks off the closing before it has finished. Showing the page again must not
// bring back a window that was already on its way out.
TEST_F(Screen, APopupThatIsHiddenWhileItClosesStaysClosed) {
    show(R"(<col name="page"><popup name="window" active="no"><stack w="100" h="100"/></popup></col>)");
    const auto window = find<Popup>("window");
    window->open();
    seconds(0.3f);
    window->close();
    find<Object>("page")->setActive(false);
    find<Object>("page")->setActive(true);
    EXPECT_FALSE(window->active());
}

TEST_F(Screen, WhatWasExchangedInAClosedPopupShowsWhenItOpens) {
    show(R"(<popup name="window" active="no"><col><stack w="100" h="100">
              <button name="first" at="fill" tap="Shop.Say first"/><button name="second" at="fill" tap="Shop.Say second" active="no"/></stack></col></popup>)");
    const auto window = find<Popup>("window");
    window->open();
    tap("first");
    window->hide();
    // Exchanged while neither button can be seen. The layout has to take this in at the next
    // opening, before the tap asks where "second" is.
    find<Object>("first")->setActive(false);
    find<Object>("second")->setActive(true);
    window->open();
    tap("second");
    EXPECT_EQ(story, "first, second, ");
}

// Hovering widens the button and also the mark inside it. The popup is hidden under the resting
// pointer, which then moves elsewhere. When the popup is shown again, both parts must be back at
// the widths they had at first, with no trace of the hover.
TEST_F(Screen, WhatAPointerLeftWhileItWasHiddenLooksLikeTheOthersAgain) {
    show(R"(<popup name="window" active="no"><col w="400" h="400"><col name="rows">
              <button name="row" w="100" h="40" hover.w="200"><stack name="mark" w="10" h="10" hover.w="20"/></button>
            </col></col></popup>)");
    const auto window = find<Popup>("window");
    window->show();
    const std::string row = place("row"), mark = place("mark");
    send(PointerEvent::Move, middle("row"));
    EXPECT_NE(place("row"), row);
    EXPECT_NE(place("mark"), mark);
    window->hide();
    send(PointerEvent::Move, {5, 5});
    window->show();
    world.frame();
    EXPECT_EQ(place("row"), row);
    EXPECT_EQ(place("mark"), mark);
}

TEST_F(Screen, ADragTurnsAPressIntoScrollingThatRunsOutAndSpringsBack) {
    std::string rows;
    for (int i = 0; i < 100; ++i) rows += text("<button name=\"row-", i, "\" h=\"50\" tap=\"Shop.Buy ", i, "\"/>");
    show(text(R"(<scroll name="list" at="top-left" w="300" h="400">)", rows, "</scroll>"));
    const auto top = [] { return Probe::find("row-0")->cornersOnScreen().topLeft.y; };
    // The tenth page of the list is there but not in view, and the probe says what to do about it.
    EXPECT_EQ(Probe::reach("row-50").problem, "test/list/row-50 is clipped by test/list: scroll to it");

    send(PointerEvent::Down, {100, 300});
    // Four moves of 50 bring the list to -200. The press began on a row, but once it has become a
    // drag the row hears no tap.
    for (int y = 300; y > 100; y -= 50) send(PointerEvent::Move, {100, float(y - 50)});   // 1350 units a second
    EXPECT_NEAR(top(), -200, 1);
    send(PointerEvent::Up, {100, 100});
    EXPECT_EQ(story, "");
    seconds(2);
    // Let go at 1350 units a second, the list runs on for about 1350 * 0.325 = 439 units and rests
    // near -639. Row 15 begins at 750, so it then stands about 111 below the top and can be
    // tapped.
    EXPECT_NEAR(top(), -200 - 1350 * 0.325, 60);
    const float rested = top();
    seconds(1);
    EXPECT_EQ(top(), rested);
    tap("row-15");
    EXPECT_EQ(story, "buy 15, ");

    send(PointerEvent::Down, {100, 50});
    // Nineteen moves of 60 pull by 1140 units, far more than the 639 or so there are, so the list
    // is held beyond its beginning and has to spring back to 0 afterwards.
    for (int i = 1; i < 20; ++i) send(PointerEvent::Move, {100, 50 + float(i * 60)});
    EXPECT_GT(top(), 50);   // beyond its beginning, as long as it is held
    send(PointerEvent::Up, {100, 1190});
    seconds(2);
    EXPECT_NEAR(top(), 0, 0.5);

    Input::send(PointerEvent{PointerEvent::Wheel, 0, {100, 100}, {0, -1}});
    seconds(1);
    // One notch of the wheel is 120 units.
    EXPECT_NEAR(top(), -120, 0.5);
    find<Scroll>("list")->reveal(*find<Button>("row-99"));
    seconds(1);
    tap("row-99");
    EXPECT_EQ(story, "buy 15, buy 99, ");
}

TEST_F(Screen, ARowIsRevealedWholeWhileItsListStillMoves) {
    std::string rows;
    for (int i = 0; i < 100; ++i) rows += text("<button name=\"row-", i, "\" h=\"50\"/>");
    show(text(R"(<scroll name="list" at="top-left" w="300" h="400">)", rows, R"(</scroll>
        <button name="first" at="right" w="90" h="90" tap="Shop.Reveal row-0"/>
        <button name="middle" at="bottom-right" w="90" h="90" tap="Shop.Reveal row-40"/>)"));
    // Both presses come while the list is still travelling. After the first it heads for 0, and
    // seen from there row 40, at 2000 to 2050, lies below the view. The shortest way to show it
    // whole ends at 2050 - 400 = 1650, which puts it at 350. Judged by where the list is at that
    // moment, still far down, the row would have come to the top edge instead.
    find<Scroll>("list")->jumpTo(3000);
    tap("first");
    tap("middle");
    seconds(2);
    EXPECT_EQ(place("row-40"), "0 350 300 50");
}

TEST_F(Screen, ALabelStaysOverItsPlayerAndLetsPressesThrough) {
    show(R"(<text name="label" text="R. Hakim" fill="night0"/>)");
    Object& camera = world.create("camera");
    // The camera stands 15 high and looks 20 degrees downwards along -x. Its line of sight meets
    // the ground after 15 / tan 20 = 41.21 units, at 60 - 41.21 = 18.79, which is where the player
    // is put. He must therefore appear in the middle of the window.
    camera.place({60, 15, -17}, fromAngles({20, -90, 0}));
    camera.add<Lens>().view = 25;
    Object& player = world.create("player");
    player.place({18.79f, 0, -17});
    find<Text>("label")->follow(&player, "", {0, 0, 0}, {-10, 20});
    world.frame();
    const Vec2 seen = *Ui::onScreen(player.position());
    EXPECT_NEAR(distance(seen, {640, 400}), 0, 1);   // the middle, whatever the size
    Ui::draw(painter(), 1);
    const Corners c = find<Text>("label")->cornersOnScreen();
    // The offset counts to the right and upwards, while screen heights count downwards, so 20 up
    // is taken away from the y seen.
    EXPECT_NEAR((c.bottomLeft.x + c.topRight.x) / 2, seen.x - 10, 0.1);
    EXPECT_NEAR((c.bottomLeft.y + c.topRight.y) / 2, seen.y - 20, 0.1);
    // A label that follows something takes no presses, even though this one is filled.
    EXPECT_NE(Probe::reach("label").problem, "");
}

// The words are 300 wide in a bubble of 200, so keeping just the box inside the window would still
// cut them. While the speaker is in the window the words must be whole. Once he is more than 20
// pixels outside they must go with him. The left side is left out of that second check, because
// the bubble stands 110 to his right and may still be whole there.
TEST_F(Screen, ABubbleLeavesTheWindowOnlyWithItsSpeaker) {
    show(R"(<stack name="bubble" w="200" h="60"><text name="words" at="center" w="300" text="Here!"/></stack>)");
    world.create("camera").add<Lens>();
    Object& speaker = world.create("speaker");
    find<Widget>("bubble")->follow(&speaker, "", {}, {110, 55});
    int seenAtAnEdge = 0;
    for (float x = -30; x <= 30; x += 0.25f) {
        speaker.place({x, x / 2, 10});
        world.frame();
        const Vec2 his = *Ui::onScreen(speaker.position());
        const Corners words = find<Text>("words")->cornersOnScreen();
        const Rect window{0, 0, 1280, 800};
        const bool whole = window.holds(words.topLeft) && window.holds(words.bottomRight);
        if (window.holds(his)) EXPECT_TRUE(whole) << x;
        else if (!window.grown(20).holds(his) && his.x > 0) EXPECT_FALSE(whole) << x;
        // Counts the places near the right edge where the bubble has to be held back. Without any
        // of them the loop would prove nothing about that.
        seenAtAnEdge += window.holds(his) && his.x > 1100;
    }
    EXPECT_GT(seenAtAnEdge, 0);
}

// Digits change in a text of Arabic words and in one without letters, together with the comma and
// the percent sign. Texts with Latin letters stay untouched, even where Arabic stands beside them,
// so a name like "budi99" is never altered.
TEST(Digits, ArabicScreensHaveOneKindButForLatinWordings) {
    const std::pair<std::string, std::string> cases[] = {
        {"الأسبوع 14", "الأسبوع ١٤"},
        {"الرصيد: 16,500", "الرصيد: ١٦٬٥٠٠"},
        {"budi99", "budi99"},
        {"budi99 | تشيلي", "budi99 | تشيلي"},
        {"LEVEL 3", "LEVEL 3"},
        {"–", "–"},
        {"80%", "٨٠٪"},
        {" 72%", " ٧٢٪"}};
    for (const auto& [given, shown] : cases) EXPECT_EQ(ui::withArabicDigits(given), shown);

    // Looks up where a sign is drawn and not where it stands in the string, since text that runs
    // from right to left is reordered for display. The position counts in bytes, as does the
    // length of the sign.
    const auto left = [](std::string_view given, std::string_view sign) {
        const std::string written = ui::withArabicDigits(given);
        const size_t at = written.find(sign);
        return painter().layText(written, {})->selection(at, at + sign.size()).at(0).x;
    };
    // In a score the first number stands on the right, while a plus sign stays left of its number
    // and the first part of "3 / 11" stays on the left.
    EXPECT_GT(left("2 – 0", "٢"), left("2 – 0", "٠"));   // as the teams beside it stand
    EXPECT_GT(left("13-0", "٣"), left("13-0", "١"));
    EXPECT_LT(left("+3", "+"), left("+3", "٣"));
    EXPECT_LT(left("3 / 11", "٣"), left("3 / 11", "١"));
    // The language of the painter is changed for the last two cases only and put back, since other
    // tests share the painter.
    painter().language("ar");
    EXPECT_GT(left("3 x 500 :", "٣"), left("3 x 500 :", "٥"));
    EXPECT_GT(left(" + 500", "+"), left(" + 500", "٥"));
    painter().language("en");
}

// ---- keys -----------------------------------------------------------------------------------------------------------

TEST_F(Screen, KeysMoveTheFocusAndPressButtons) {
    show(
        R"(<button name="shoot" at="bottom-right" w="60" h="60" key="Space" press="Shop.Say shoot" release="Shop.Say shot"/>
            <col at="top-left" w="200" gap="10"><button name="a" h="40" tap="Shop.Say a"/><button name="off" state="off" h="40"/><button name="b" h="40" tap="Shop.Say b"/></col>
            <button name="c" at="top-right" dy="60" w="100" h="100" tap="Shop.Say c"/>)");
    // The button has a key of its own and needs no focus: it is pressed as the key goes down and
    // released as it comes up, not both at once.
    Input::send(KeyEvent{"Space", true});
    seconds(0.2f);
    EXPECT_EQ(story, "shoot, ");
    Input::send(KeyEvent{"Space", false});
    seconds(0.2f);
    EXPECT_EQ(story, "shoot, shot, ");
    story.clear();
    // Tab follows the order of the file, first "shoot" and then "a". Down passes over the button
    // that is off and reaches "b", Right crosses to "c" and Left comes back to "b".
    for (const char* name : {"Tab", "Tab", "Return", "Down", "Return", "Right", "Return", "Left", "Return"}) key(name);
    EXPECT_EQ(story, "a, b, c, b, ");
}

TEST_F(Screen, KeysKeepToWhatLiesInFrontAndGoOnWhereTheyWere) {
    show(R"(<scroll at="top-left" w="200" h="50"><button name="row-a" h="40" tap="Shop.Say a"/>
              <button name="row-b" h="40" tap="Shop.Say b"/><button name="row-c" h="40" tap="Shop.Say c"/></scroll>
            <stack name="page" active="no" at="fill" fill="ink"><button name="d" at="center" w="60" h="60" tap="Shop.Say d"/></stack>)");
    for (const char* name : {"Tab", "Tab", "Return"}) key(name);
    find<Widget>("page")->show();
    // The page now covers row-b, which had the focus, so the first Return presses nothing. Tab
    // then finds only "d". After the page is hidden, the next Tab returns to row-b, where the keys
    // were before, and does not begin again at row-a.
    for (const char* name : {"Return", "Tab", "Tab", "Return"}) key(name);
    find<Widget>("page")->hide();
    for (const char* name : {"Tab", "Return"}) key(name);
    EXPECT_EQ(story, "b, d, b, ");
}

TEST_F(Screen, AHeldKeyPressesNothingThatAWindowHasCovered) {
    show(R"(<button name="play" at="center" w="90" h="60" key="Space" release="Shop.Say let-go" tap="Shop.Say played"/>
            <stack name="page" active="no" at="fill" fill="ink"/>)");
    Input::send(KeyEvent{"Space", true});
    seconds(0.2f);
    find<Widget>("page")->show();
    seconds(0.2f);
    // The page came up while the key was down. The button still hears that it was let go, so
    // nothing stays held, but it is not tapped.
    Input::send(KeyEvent{"Space", false});
    seconds(0.2f);
    EXPECT_EQ(story, "let-go, ");
}

TEST_F(Screen, TheFirstArrowMarksTheChosenRowElseWhatDoesNotLeadBack) {
    show(R"(<button name="close" at="top-left" w="50" h="50" tap="Shop.Say back"/>
            <scroll at="top-left" dy="60" w="200" h="200"><button name="team-a" h="40" tap="Shop.Say a"/>
              <button name="team-b" h="40" tap="Shop.Say b"/></scroll>)");
    // The button "close" comes first in the file, but the first arrow passes over it and marks the
    // first row of the list.
    for (const char* name : {"Down", "Return"}) key(name);
    EXPECT_EQ(story, "a, ");
    show(R"(<scroll at="top-left" dy="60" w="200" h="200"><button name="team-c" h="40" tap="Shop.Say c"/>
              <button name="team-d" h="40" tap="Shop.Say d"/></scroll>)");
    // The second screen has joined the first, and its list lies over the old one. A chosen row is
    // marked before the first row is, so Down goes straight to team-d.
    find<Button>("team-d")->chosen(true);
    for (const char* name : {"Down", "Return"}) key(name);
    EXPECT_EQ(story, "a, d, ");
}

TEST_F(Screen, ArrowsKeepToTheRowHoweverNearTheButtonsBelowLie) {
    // Each of these is a wide button with a smaller one inside it at its right end, so the lower
    // row of the grid has four places to stop at.
    const auto row = [](std::string_view name) {
        return text("<button w='400' h='50' layout='row' pack='end' tap='Shop.Say ", name,
                    "'><button w='90' h='40' tap='Shop.Say ", name, "-more'/></button>");
    };
    show("<grid at='top-left' cols='2' gap='10'><button w='400' h='50' tap='Shop.Say a'/>"
         "<button w='400' h='50' tap='Shop.Say b'/>" +
         row("c") + row("d") + "</grid>");
    // The first two arrows lead to "a" and "b". The third has nothing further to the right and
    // stays, although "d-more" lies close below. Down goes to the wide "d", and from there Right
    // enters the button within.
    for (const char* name : {"Right", "Right", "Return", "Right", "Return", "Down", "Return", "Right", "Return"})
        key(name);
    EXPECT_EQ(story, "b, b, d, d-more, ");
    story.clear();
    // From "d-more" the way back runs through "d" to "c-more", then "c" and up to "a", so the
    // inner buttons are stops in both directions.
    for (const char* name : {"Left", "Left", "Return", "Left", "Return", "Up", "Return"}) key(name);
    EXPECT_EQ(story, "c-more, c, a, ");
}

TEST_F(Screen, AQuestionThatAKeyAsksBeginsAtItsHarmlessAnswer) {
    show(R"(<button name="buy" at="top-left" w="60" h="60"/>
            <popup name="sure" active="no"><row w="300" h="100" fill="cream"><button name="close" w="40" h="40"/>
              <button name="no" w="60" h="40" tap="Shop.Say no"/><button name="yes" w="60" h="40" tap="Shop.Say yes"/></row></popup>)");
    const auto sure = find<Popup>("sure");
    find<Button>("buy")->onTap(sure.get(), [&] { sure->open(); });
    // Tab and Return open the question. The mark then stands on "no", neither on "close", which
    // comes first, nor on "yes". So Return and Space both answer no, and yes takes a deliberate
    // step to the right.
    for (const char* name : {"Tab", "Return", "Return", "Space", "Right", "Return"}) key(name);
    EXPECT_EQ(story, "no, no, yes, ");

    sure->hide();
    story.clear();
    tap("buy");   // a hand that points needs no mark, and Enter shows one first
    EXPECT_FALSE(Ui::focused());
    // Nothing is marked after a tap: Space does nothing, the first Return only shows the mark, and
    // the second one presses.
    for (const char* name : {"Space", "Return", "Return"}) key(name);
    EXPECT_EQ(story, "no, ");
}

TEST_F(Screen, ArrowsEnterAListAndTheFocusGoesAlongWithItsPages) {
    std::string rows;
    for (int row = 0; row < 9; ++row) rows += text("<button h='50' tap='Shop.Say ", row, "'/>");
    show("<col at='top-left' w='200'><button h='40'/><scroll h='120'>" + rows + "</scroll><button h='40'/></col>");
    // Down goes from the button above the list to row 0. Two pages then carry the focus along to
    // row 4, since one more Down reaches 5. The second of waiting lets the list come to rest
    // first.
    for (const char* name : {"Tab", "Down", "Return", "PageDown", "PageDown"}) key(name);
    seconds(1);
    for (const char* name : {"Down", "Return", "End", "Return", "Home", "Return"}) key(name);
    EXPECT_EQ(story, "0, 5, 8, 0, ");
}

TEST_F(Screen, SpacePressesWhatArrowsHaveMarkedElseItsOwnButton) {
    show(R"(<scroll at="top-left" w="200" h="200"><button name="row-a" h="40" tap="Shop.Say a"/>
              <button name="row-b" h="40" tap="Shop.Say b"/></scroll>
            <button name="lead-on" at="bottom-right" w="60" h="60" key="Space" tap="Shop.Say next"/>)");
    // With nothing marked, Space belongs to the button that claims it. The first Down marks row-a,
    // the Ups find nothing above it, and the next Down reaches row-b. From then on Space presses
    // that row, as often as it is struck.
    for (const char* name : {"Space", "Down", "Up", "Up", "Down", "Space", "Space"}) key(name);
    EXPECT_EQ(story, "next, b, b, ");
    // Once the marked row is the chosen one, pressing it again would change nothing, so Space goes
    // back to its own button and leads on.
    find<Button>("row-b")->chosen(true);   // by that press: it needs no other
    key("Space");
    EXPECT_EQ(story, "next, b, b, next, ");
}

TEST_F(Screen, ArrowsGoOnFromTheChosenOneThatSpaceWouldTake) {
    show(R"(<row at="top-left"><button name="english" w="60" h="60" tap="Shop.Say english"/>
              <button name="deutsch" w="60" h="60" key="Space" tap="Shop.Say deutsch"/>
              <button name="francais" w="60" h="60" tap="Shop.Say francais"/></row>)");
    find<Button>("deutsch")->chosen(true);
    // Right starts from the chosen "deutsch" and not from the first button. Space then belongs to
    // what the arrow has marked, although "deutsch" claims that key.
    for (const char* name : {"Right", "Space"}) key(name);
    EXPECT_EQ(story, "francais, ");
}

TEST_F(Screen, OverARunningGameOnlyTabAndEnterWorkTheTools) {
    show(R"(<row at="top-left" keys="no"><button name="shoot" w="60" h="60" key="S" tap="Shop.Say shoot"/>
              <button name="tool" w="60" h="60" tap="Shop.Say tool"/></row>)");
    // In a row with keys="no" the arrows and Space are left to the game. Of the eight strokes only
    // two are heard: one press of "tool" by way of the focus, and "shoot" by its own key S.
    for (const char* name : {"Right", "Return", "Tab", "Space", "Return", "S", "Left", "Return"}) key(name);
    EXPECT_EQ(story, "tool, shoot, ");
}

TEST_F(Screen, ArrowsScrollWhatIsOnlyReadAndPushWhatIsOnlyDragged) {
    show(R"(<scroll name="terms" at="top-left" w="200" h="100"><stack h="400"/></scroll>
            <stack name="handle" at="top-left" dx="300" w="40" h="40"/>)");
    const auto terms = find<Scroll>("terms");
    const auto handle = find<Widget>("handle");
    Vec2 draggedTo;
    handle->onDrag(handle.get(), [&](Vec2 at) { draggedTo = at; });
    for (const char* name : {"Tab", "Down", "PageDown"}) key(name);
    // An arrow scrolls by 60 and a page by 85 where 100 are in view, so a part of the old page
    // stays visible. The aim is where the list is heading, so there is no need to wait for it to
    // arrive.
    EXPECT_NEAR(terms->aim(), 60 + 85, 0.5f);
    for (const char* name : {"Tab", "Down"}) key(name);
    // The handle is 40 wide and begins at 300, so its middle is at 320, 20. One arrow down drags
    // it by 12 from there.
    EXPECT_EQ(draggedTo, (Vec2{320, 32}));
}

TEST_F(Screen, AFieldTakesTextsSelectionsTheClipboardAndInputMethods) {
    show(
        R"(<input name="name" at="top-left" w="400" limit="12" changed="Shop.Say" submit="Shop.Say"/><button name="other" at="bottom" w="100" h="40"/>)");
    const auto field = find<InputField>("name");
    type("lost");   // it has no focus yet
    tap("name");
    type("sari");
    type(" हैलो");
    // The last letter as a reader sees it consists of two code points, a consonant and its vowel
    // sign, and both go with one stroke.
    key("Backspace");   // a whole character as people see it
    EXPECT_EQ(field->text(), "sari है");
    key("A", false, true);
    key("X", false, true);
    EXPECT_EQ(field->text(), "");
    // The limit of 12 counts code points. The first paste brings 7 and leaves room for 5, which
    // "sari " fills exactly. The next letter would not fit and is left out together with its sign.
    key("V", false, true);
    key("V", false, true);
    EXPECT_EQ(field->text(), "sari हैsari ");   // 12 characters, no half ones
    key("Home");
    key("Right", true);
    key("Right", true);
    EXPECT_EQ(field->selected(), "sa");
    // The flag marks words that an input method is still working on. They take the place of the
    // selected "sa", but the field's text does not contain them until they are settled as a plain
    // text event.
    Input::send(TextEvent{"に", true, 1});
    world.frame();
    EXPECT_EQ(field->text(), "ri हैsari ");   // what is not settled yet is no text
    type("日本");
    EXPECT_EQ(field->text(), "日本ri हैsari ");
    story.clear();
    // The story was emptied just before, so what it holds now comes from submit and not from an
    // earlier change.
    key("Return");
    EXPECT_EQ(story, "日本ri हैsari , ");
    tap("other");
    type("x");
    EXPECT_EQ(field->text(), "日本ri हैsari ");

    // A press on what is not settled yet must not put the caret beyond the text.
    field->text("");
    tap(field->object().name());
    // These 200 letters are drawn but are not part of the text, which is empty. The tap falls in
    // their midst, where a place counted by drawn letters would be far beyond the end.
    Input::send(TextEvent{std::string(200, 'n'), true, 0});
    tap(field->object().name());
    type("é");
    EXPECT_EQ(field->text(), "é");
    // The tab and the line break come in as spaces, and the twelve characters allowed are then
    // used up.
    type("\tof a list\r\n");
    EXPECT_EQ(field->text(), "é of a list ");
}

TEST_F(Screen, ArrowsGoTheirWayInAnArabicField) {
    Ui::language("ar");
    show(R"(<input name="name" at="top-left" w="400"/>)");
    const auto field = find<InputField>("name");
    tap("name");
    type("سلا");
    // The end of an Arabic word is at its left, so there is nowhere further to go and the next
    // letter is added at the end.
    key("Left");   // it stands at the left end
    type("م");
    EXPECT_EQ(field->text(), "سلام");
    // Right goes back over the last letter, and with Shift it selects the one before. Left then
    // drops the selection and stands at its left end, which is between those two letters, and that
    // is where the new one goes in.
    key("Right");
    key("Right", true);
    EXPECT_EQ(field->selected(), "ا");
    key("Left");   // to the left end of what was selected
    type("ل");
    EXPECT_EQ(field->text(), "سلالم");
}

// ---- values ---------------------------------------------------------------------------------------------------------

TEST_F(Screen, SwitchesChoicesAndSlidersTellTheirValue) {
    show(R"(<col at="top-left" w="400" gap="20"><toggle name="music" text="Music" changed="Shop.Say"/>
              <segment name="kind" value="one" changed="Shop.Say"><button name="one" style="segment"/><button name="two" style="segment"/></segment>
              <slider name="volume" max="10" step="1" changed="Shop.Say"/></col>)");
    // The segment's value="one" chooses the button of that name from the start, without telling
    // the handler.
    EXPECT_TRUE(find<Button>("one")->chosen());
    tap("music");
    tap("music");
    tap("two");
    tap("two");
    tap("volume");
    // Tapping the toggle twice gives both its values, but tapping the choice that is already made
    // tells nothing new. A tap on the middle of a slider from 0 to 10 gives 5.
    EXPECT_EQ(story, "yes, no, two, 5, ");
    EXPECT_FALSE(find<Button>("one")->chosen());
    // The slider was tapped last, so the arrow goes to it and moves it by one step.
    key("Right");
    EXPECT_EQ(find<Slider>("volume")->value(), 6);
    send(PointerEvent::Down, middle("volume"));
    // Far to the right of the slider, which is 400 wide: the value stops at its maximum.
    send(PointerEvent::Move, {900, 90});
    send(PointerEvent::Up, {900, 90});
    EXPECT_EQ(find<Slider>("volume")->value(), 10);
}

TEST_F(Screen, NumbersCountInRealTimeEvenInAPause) {
    show(R"(<text name="coins"/>)");
    Object& popup = world.create("popup");
    // Game time stands still from here on, yet the number has to go on counting.
    const auto hold = popup.add<Shop>().slowTo(0);
    const auto coins = find<Text>("coins");
    coins->countTo(1000, 1);
    seconds(0.5f);
    // After half of the time it is past the half but not yet there, so it counts faster at the
    // beginning than towards the end.
    EXPECT_GT(std::stoi(coins->text()), 500);
    EXPECT_LT(std::stoi(coins->text()), 1000);
    // Hiding ends the count at its final number. A count that begins while the text is hidden
    // shows its end at once, and the function given with it writes 2000 as "2 K".
    coins->hide();
    EXPECT_EQ(coins->text(), "1000");
    coins->countTo(2000, 1, [](int64_t n) { return text(n / 1000, " K"); });
    EXPECT_EQ(coins->text(), "2 K");
}

TEST_F(Screen, WhatTheKeysCannotDoIsFound) {
    // Each pair holds a part of the complaint and a screen that must cause it: two buttons on the
    // same key, one that scrolling never brings into view, a slider whose ends are equal, and a
    // popup without a way out.
    const std::pair<const char*, const char*> cases[] = {
        {"is out of the keys' reach",
         R"(<row keys="no"><button w="60" h="60" key="S"/><button w="60" h="60" key="S"/></row>)"},
        {"has the focus unseen",
         R"(<scroll w="90" h="50"><button h="40"/><stack h="40"><button at="top-left" dx="200" w="40" h="40"/></stack></scroll>)"},
        {"does not follow the keys", R"(<slider w="200" min="1" max="1" value="1"/>)"},
        {"has no Escape", R"(<popup escape="no"><button w="60" h="60"/></popup>)"},
    };
    for (const auto& [fault, content] : cases) {
        world.clear();
        show(content);
        // Long enough for anything that moves as it appears to come to rest before the keys are
        // tried.
        seconds(0.5f);
        EXPECT_NE(Fit::keyFaults().find(fault), std::string::npos) << fault << ": " << Fit::keyFaults();
    }
}

TEST_F(Screen, WhatDoesNotFitIsFound) {
    // An empty complaint stands for a screen on which nothing may be found. The round buttons are
    // such a case: their boxes overlap by 10 at the corners, but their middles are about 70.7
    // apart and the radii add up to only 60. The same boxes without rounding are a fault. Neither
    // is it one when a popup covers a text or when a list holds more rows than it shows.
    const std::pair<const char*, const char*> cases[] = {
        {"is cut", R"(<text w="60" text="Weltmeisterschaft"/>)"},
        {"is too small", R"(<text type="small" scale="0.7" text="Einstellung"/>)"},
        {"breaks within a word", R"(<text w="60" wrap="yes" text="Die Weltmeisterschaft"/>)"},
        {"is raw", R"(<text text="@UI_NOBODY_KNOWS"/>)"},
        {"lacks a glyph", R"(<text text="ᎠᎡ"/>)"},
        {"leaves test/box",
         R"(<col name="box" w="90" h="30" fill="cream"><text wrap="yes" text="one two three four five"/></col>)"},
        {"leaves the window", R"(<button at="top-right" dx="30" w="90" h="40"/>)"},
        {"is cut by test/list", R"(<scroll name="list" w="60" h="90"><button w="90" h="40"/></scroll>)"},
        {"lies under test/b", R"(<text at="center" text="Home"/><text name="b" at="center" dx="9" text="Away"/>)"},
        {"lies under test/b", R"(<button w="60" h="60"/><button name="b" dx="50" dy="50" w="60" h="60"/>)"},
        {"lies under test/b", R"(<text at="center" text="Home"/><stack name="b" dx="30" w="60" h="60" fill="red"/>)"},
        {"lies under test/b", R"(<text at="center" text="Home"/><image name="b" src="i-star" dx="25" w="30" h="30"/>)"},
        {"is cut", R"(<stack zoom="0.8"><text w="60" text="Weltmeisterschaft"/></stack>)"},
        {"is cut", R"(<toggle w="150" text="Weltmeisterschaft"/>)"},
        {"", R"(<button w="60" h="60" radius="30"/><button dx="50" dy="50" w="60" h="60" radius="30"/>)"},
        {"", R"(<text w="60" text="Weltmeisterschaft"/><popup><text text="In front"/></popup>)"},
        {"", R"(<scroll w="90" h="50"><button h="40" text="One"/><button h="40" text="Two"/></scroll>)"},
    };
    for (const auto& [fault, content] : cases) {
        world.clear();
        show(content);
        const std::string found = Fit::misfits();
        // The complaint is searched for with its quotation marks, so "is cut" does not match the
        // longer "is cut by test/list".
        if (*fault) EXPECT_NE(found.find(exposed::quoted(fault)), found.npos) << content << found;
        else EXPECT_EQ(found, "[]") << content;
    }
}
