/*
 * Drives the shared world frame by frame and checks what its objects and components do. Most tests
 * build a few objects, run a known number of frames at 35 a second, and compare a string to which
 * callbacks and routines have added words in the order they ran. Others load scene text and look
 * at the objects, fields and reports that come of it. The tests at the end on chance, angles,
 * distances, dates and damping need no world and check plain functions against worked values.
 * Because world and string are shared, the fixture empties both before each scene test.
 */
#include <gtest/gtest.h>

#include "engine/core.hpp"
#include "engine/scene/loader.hpp"

namespace {
std::string story;   // what the parts of a test did, in order

// At 35 frames a second, frames(35) is one second of unslowed game time, and the counts in the
// tests below are worked out from that. The world is cleared afterwards as well, so no component
// outlives the test whose locals its callbacks may refer to.
struct Scene : testing::Test {
    void SetUp() override {
        world.clear();
        world.rate(35);
        story.clear();
    }
    void TearDown() override { world.clear(); }
    static void frames(int count) {
        while (count--) world.frame();
    }
};

// Writes its object's name with each change of state, so that the order of callbacks among several
// objects can be read from one string. Updates are only counted, as they would flood it.
struct Teller : Component {
    std::string word;
    Ref<Teller> friendly;
    std::vector<Ref<Teller>> all;
    std::function<void()> handler;
    int number = 0;
    void say(const char* what) { story += object().name() + what; }
    void onWake() override { say(" wakes, "); }
    void onEnable() override { say(" on, "); }
    void onStart() override { say(" starts, "); }
    void onUpdate() override { ++number; }
    void onDisable() override { say(" off, "); }
    void Shout(const std::string& what) { word = what; }
};
// The names given here are those that scene files use as attributes and that Action looks up. The
// member handler is not among them, and yet a clone must carry it over, as a test below shows.
auto tellerExposed = Exposed<Teller>("Teller").FIELD(word).FIELD(number).FIELD(friendly).FIELD(all).HANDLER(Shout);

struct Early : Component {
    static constexpr int order = 1;
    void onUpdate() override { story += "early "; }
};
struct Late : Component {
    static constexpr int order = 2;
    void onUpdate() override { story += "late "; }
};
}   // namespace

// Nothing is heard while the parent is inactive, not even waking. Switching it on wakes the whole
// tree before anything is enabled. Starting waits for the first frame and happens once: the second
// switching on brings "on" but no "starts". The count goes 0, 2 after two frames, stays 2 in the
// frame spent switched off, and ends at 3.
TEST_F(Scene, ParentsWakeFirstThenAllAreSwitchedOnAndStartBeforeTheFirstUpdate) {
    Object& team = world.create("team");
    team.setActive(false);
    team.add<Teller>();
    Teller& player = world.create("player", &team).add<Teller>();
    EXPECT_EQ(story, "");
    team.setActive(true);
    EXPECT_EQ(story, "team wakes, player wakes, team on, player on, ");
    EXPECT_EQ(player.number, 0);
    story.clear();
    frames(2);
    EXPECT_EQ(story, "team starts, player starts, ");
    EXPECT_EQ(player.number, 2);
    story.clear();
    team.setActive(false);
    frames(1);
    team.setActive(true);
    frames(1);
    EXPECT_EQ(story, "team off, player off, team on, player on, ");
    EXPECT_EQ(player.number, 3);
}

TEST_F(Scene, UpdatesFollowTheOrderOfTheirClassesNotOfTheirCreation) {
    Object& o = world.create("o");
    o.add<Late>();
    o.add<Early>();
    o.add<Late>();
    frames(1);
    o.add<Early>();
    frames(1);
    // The first frame gives "early late late" although a Late was added first. The Early added
    // afterwards joins its own class in the second frame, which gives "early early late late".
    EXPECT_EQ(story, "early late late early early late late ");
}

// The update goes on after destroying its own object and still reads the member other, so the
// component's memory has to last until the callback returns. Lookups and references must
// nevertheless find it gone at once, and using such a reference throws a Fault. Over three frames
// the text appears once.
TEST_F(Scene, ADestroyedObjectIsGoneAtOnceEvenInItsOwnUpdate) {
    struct Suicidal : Component {
        Ref<Object> other;
        void onUpdate() override {
            destroy(object());
            EXPECT_FALSE(other->findObject("x"));
            story += "still here";
        }
    };
    Object& other = world.create("other");
    Ref<Object> victim = world.create("x", &other);
    victim->add<Suicidal>().other = &other;
    const Ref<Suicidal> ref = victim->get<Suicidal>();
    frames(3);
    EXPECT_EQ(story, "still here");
    EXPECT_FALSE(victim);
    EXPECT_FALSE(ref);
    EXPECT_THROW(victim->name(), Fault);
    EXPECT_FALSE(find<Object>("other/x"));
}

TEST_F(Scene, AFaultInOneCallbackStopsNobodyElse) {
    struct Broken : Component {
        void onUpdate() override { fail("a broken part"); }
    };
    world.create("a").add<Broken>();
    Teller& healthy = world.create("b").add<Teller>();
    std::string logged;
    auto before = logTo([&](std::string_view line) { logged += line; });
    frames(2);
    // The sink writes to a local string, so the one before it is put back as soon as the frames
    // are done.
    logTo(before);
    EXPECT_EQ(healthy.number, 2);
    EXPECT_NE(logged.find("of a, onUpdate: a broken part"), logged.npos) << logged;
}

TEST_F(Scene, ACloneRefersToItselfAlsoInVectorsAndHandlers) {
    Object& list = world.create("list");
    Object& outside = world.create("outside");
    Object& row = world.create("row", &list);
    row.setActive(false);
    Teller& title = row.add<Teller>();
    Teller& button = world.create("button", &row).add<Teller>();
    title.friendly = &button;
    // One reference to the row itself, one to its child and one to an object outside: in the clone
    // the first must point into the copy, while the last must still name the same outside object.
    title.all = {&title, &button, &outside.add<Teller>()};
    button.handler = [self = Ref<Teller>(&title)] { self->word = "pressed"; };

    Ref<Object> copy = clone(row, list);
    EXPECT_FALSE(copy->active());
    copy->setActive(true);
    Teller* copied = copy->get<Teller>();
    Ref<Teller> copiedButton = copy->find<Teller>("button");
    EXPECT_EQ(copied->friendly, copiedButton);
    EXPECT_EQ(copied->all[0], Ref<Teller>(copied));
    EXPECT_EQ(copied->all[2], Ref<Teller>(outside.get<Teller>()));
    copiedButton->handler();
    EXPECT_EQ(copied->word, "pressed");
    EXPECT_EQ(title.word, "");
    // Called again after title.word was checked; then the original row is destroyed. The copy's
    // friendly must survive that, which it could not if it still pointed into the original.
    copiedButton->handler();
    destroy(row);
    frames(1);
    EXPECT_TRUE(copied->friendly);
}

namespace {
struct Manager : Component {
    static inline Instance<Manager> instance;
};
struct Walker : Component {
    Run run;
    TimeHold hold;
    // The steps come by value because a coroutine keeps its parameters in its own frame. A
    // reference to the caller's temporary string would dangle after the first wait.
    Routine Walk(std::string steps) {
        for (char step : steps) {
            story += step;
            co_await NextFrame();
        }
        story += '.';
    }
    Routine Wait(float game_s, float real_s) {
        co_await GameSeconds(game_s);
        story += "game ";
        co_await RealSeconds(real_s);
        story += "real ";
    }
    Routine Limit() {
        // The condition is never met, so only the limit of half a second can end the wait, and it
        // then yields false.
        const bool met = co_await Until([] { return false; }, 0.5f);
        story += met ? "met " : "time is up ";
    }
    // Switches off its own object while it is running. It cannot be ended in the middle of a
    // statement, so it goes on to its next wait and is destroyed there: the local's destructor
    // writes "cleaned ", and "never" is not reached.
    Routine StopMyself() {
        struct Local {
            ~Local() { story += "cleaned "; }
        } local;
        object().setActive(false);
        story += "goes on to its wait ";
        co_await NextFrame();
        story += "never";
    }
    Routine After() {
        co_await start(Walk("a"));
        Run named = start(Walk("bc"));
        co_await named;
        story += "after";
    }
    Routine Steps() {
        for (int i = 0; i < 50; ++i) co_await PhysicsStep();
        story += text("frame ", Clock::frame);
    }
};
}   // namespace

// An object that was never active does not count, and asking through the empty instance throws.
// One that has been active still counts after it is switched off, but gives way as soon as another
// is active.
TEST_F(Scene, TheInstanceIsAnActiveOneElseOneThatHasBeenActive) {
    EXPECT_FALSE(Manager::instance);
    Object& never = world.create("never");
    never.setActive(false);
    never.add<Manager>();
    EXPECT_FALSE(Manager::instance);
    EXPECT_THROW(Manager::instance->object(), Fault);
    Object& menu = world.create("menu");
    Manager& first = menu.add<Manager>();
    menu.setActive(false);
    EXPECT_EQ(Manager::instance.get(), &first);
    never.setActive(true);
    EXPECT_EQ(&Manager::instance->object(), &never);
}

TEST_F(Scene, ARoutineRunsToItsFirstWaitAtOnceAndEndsWithItsObject) {
    Object& o = world.create("o");
    Walker& walker = o.add<Walker>();
    // Starting writes "a" at once and two frames add "bc". The restart drops the rest of that run
    // and writes "x" within the call, and the next frame adds "y".
    walker.run.restart(walker.Walk("abcdef"));
    EXPECT_EQ(story, "a");
    frames(2);
    EXPECT_EQ(story, "abc");
    walker.run.restart(walker.Walk("xyz"));   // the run before ends
    frames(1);
    EXPECT_EQ(story, "abcxy");
    o.setActive(false);
    EXPECT_FALSE(walker.run.running());
    frames(2);
    EXPECT_EQ(story, "abcxy");
    EXPECT_THROW(walker.start(walker.Walk("x")), Fault);
    o.setActive(true);
    story.clear();
    walker.start(walker.After());
    // The three letters need a frame each; eight frames leave room for handing over between the
    // nested routines.
    frames(8);
    EXPECT_EQ(story, "a.bc.after");
    story.clear();
    walker.start(walker.StopMyself());
    EXPECT_EQ(story, "goes on to its wait cleaned ");
}

// Two holds ask for speeds of 0.5 and 0, and the smaller wins. In 70 frames, two real seconds, the
// limit of Until runs out although game time stands still. With the popup off, half speed remains:
// one game second takes 70 frames, so 69 are too few and 71 enough. The real second after that
// takes about 35 frames at whatever speed.
TEST_F(Scene, GameTimeStandsInAPauseAndTheSmallestHoldCounts) {
    Object &o = world.create("o"), &popup = world.create("popup");
    Walker &walker = o.add<Walker>(), &window = popup.add<Walker>();
    walker.start(walker.Wait(1, 1));
    walker.start(walker.Limit());
    walker.hold = walker.slowTo(0.5f);
    window.hold = window.slowTo(0);
    frames(70);
    EXPECT_EQ(story, "time is up ");
    EXPECT_EQ(Clock::delta, 0);
    popup.setActive(false);   // a closed window leaves nothing frozen
    EXPECT_FALSE(window.hold.held());
    frames(69);
    EXPECT_EQ(story, "time is up ");
    frames(2);
    EXPECT_EQ(story, "time is up game ");
    walker.hold.release();
    frames(36);
    EXPECT_EQ(Clock::scale, 1);
    EXPECT_EQ(story, "time is up game real ");
}

// That is 1.43 steps a frame on average, so the part of a step left over in one frame must be
// carried to the next for the sum to come out at 50.
TEST_F(Scene, FiftyPhysicsStepsInThirtyFiveFrames) {
    struct Counter : Component {
        int count = 0;
        void onStep() override { ++count; }
    };
    Counter& counter = world.create("o").add<Counter>();
    frames(35);
    EXPECT_EQ(counter.count, 50);
}

TEST_F(Scene, PicturesBlendBetweenFramesUnlessTheObjectWasPlaced) {
    Object& parent = world.create("parent");
    parent.place({10, 0, 0}, fromAngles({0, 90, 0}));
    Object& ball = world.create("ball", &parent);
    frames(1);
    ball.position({10, 0, 0});
    frames(1);
    ball.position({14, 0, 0});
    // A quarter of the way from 10 to 14 is 11. The parent at x 10 is turned by 90 degrees, so the
    // ball's 4 units along the world's x are 4 along its local z. Placing it moves both ends of
    // the blend, and 20 is shown as 20.
    EXPECT_NEAR(ball.shown(0.25f).position.x, 11, 1e-4);
    EXPECT_NEAR(ball.local().position.z, 4, 1e-4);
    ball.place({20, 0, 0});
    EXPECT_NEAR(ball.shown(0.25f).position.x, 20, 1e-4);
}

TEST_F(Scene, FilesBuildObjectsWithFieldsAndReportWhatIsWrong) {
    // The result is dropped on purpose: reports of earlier loading must not be counted among those
    // of this text.
    SceneFile::reports();
    auto before = logTo([](std::string_view) {});
    SceneFile::loadText("test.xml", R"(
        <object name="Main">
          <object name="First" pos="1 2 3" turn="0 90 0" tag="ball">
            <Teller word="hello" number="7" friendly="Main/Second" all="Main/Post_*"/>
          </object>
          <object name="Second" active="no"><Teller/></object>
          <object name="Post_1"><Teller/></object>
          <object name="Post_2"><Teller number="x"/><Nobody/></object>
          <object name="Third"><Teller colour="red" friendly="Main/Missing"/></object>
        </object>)",
                        world.root());
    logTo(before);
    const auto reports = SceneFile::reports();
    // The four are the number "x", the unknown component Nobody, the unknown field colour and the
    // reference to Main/Missing. None of them keeps the other objects from being built.
    ASSERT_EQ(reports.size(), 4u);
    EXPECT_EQ(reports[0].find("test.xml, "), 0u);

    const auto first = find<Teller>("Main/First");
    ASSERT_TRUE(first);
    EXPECT_EQ(first->word, "hello");
    EXPECT_EQ(first->number, 7);
    EXPECT_EQ(first->friendly, find<Teller>("Second"));
    EXPECT_EQ(first->all.size(), 2u);
    EXPECT_EQ(findTag("ball"), Ref<Object>(&first->object()));
    EXPECT_NEAR(first->object().forward().x, 1, 1e-5);
    EXPECT_FALSE(find<Object>("Second")->active());

    // The argument written into the action, "goal", wins over the one passed with the call.
    Action("Teller.Shout goal").call(*find<Object>("Third"), "unused");
    EXPECT_EQ(find<Teller>("Third")->word, "goal");
    EXPECT_NE(Action("Teller.Whisper").problem(), "");
}

TEST_F(Scene, WorkersGiveValuesAndLateAnswersForGoneObjectsAreDropped) {
    struct Reader : Component {
        Routine Read() {
            const int value = co_await onWorker([] { return 42; });
            story += text("read ", value);
        }
    };
    Reader& reader = world.create("o").add<Reader>();
    reader.start(reader.Read());
    Ref<Object> gone = world.create("gone");
    // Joining the thread makes sure that both posts are waiting before one of their objects is
    // destroyed. Each names its object by a reference, so the call for the gone one is dropped
    // when the frame gets to it.
    std::thread([gone, here = Ref<Object>(&reader.object())] {
        post(gone, [](Object&) { story += "too late "; });
        post(here, [](Object& o) { story += o.name() + " "; });
    }).join();
    destroy(gone);
    frames(1);
    EXPECT_EQ(story, "o read 42");
}

TEST(Chance, IsTheSameForASeedAndKeepsItsEnds) {
    Chance a(7), b(7);
    std::vector<int> seen(3);
    for (int i = 0; i < 3000; ++i) {
        const int n = a.whole(-1, 1);
        EXPECT_EQ(n, b.whole(-1, 1));
        // Both ends belong to the range, so n + 1 runs from 0 to 2, and at() throws for anything
        // else. Of 3000 draws each value should get 1000 with a standard deviation of about 26, so
        // 120 is a wide margin.
        ++seen.at(n + 1);
    }
    for (int count : seen) EXPECT_NEAR(count, 1000, 120);
}

TEST(Places, AnglesAndTurnsAgree) {
    for (Vec3 angles : {Vec3{20, -90, 0}, Vec3{-35, 170, 15}, Vec3{0, 90, -80}}) {
        const Vec3 back = toAngles(fromAngles(angles));
        EXPECT_NEAR(distance(angles, back), 0, 1e-2) << back.x << " " << back.y << " " << back.z;
    }
    // A positive first angle looks downwards: at 20 degrees the forward direction has a height of
    // about -0.34. Below, 170 and -170 degrees lie 20 apart across the back, so halfway is 180 and
    // not 0.
    EXPECT_NEAR((fromAngles({20, 0, 0}) * Vec3{0, 0, 1}).y, -std::sin(20 * kDegree), 1e-6);
    EXPECT_NEAR(
        angleBetween(slerp(fromAngles({0, 170, 0}), fromAngles({0, -170, 0}), 0.5f), fromAngles({0, 180, 0})), 0, 0.1);
}

template <class Other>
concept ComparesWithADistance = requires(SquaredDistance gap, Other other) { gap < other; };

TEST(Places, DistancesCompareWithMetresAndWithNoBareNumber) {
    static_assert(ComparesWithADistance<SquaredDistance>);
    static_assert(!ComparesWithADistance<int> && !ComparesWithADistance<float>);
    // The points lie 3 and 4 apart, which makes 5 metres, kept as 25. A factor scales the distance
    // and not its square: half of it equals 2.5 metres, or 6.25 when squared.
    const SquaredDistance gap = squaredDistance({1, 0, 1}, {4, 0, 5});
    EXPECT_TRUE(gap == 5_m && gap < 5.1_m && gap > 4.9_m && gap == metres(5) && gap * 0.5f == 2.5_m);
    EXPECT_EQ((2.1_m).m2(), 4.41f) << "rounded once, as the square written out is";
}

TEST(WallClock, GivesThePlayersDate) {
    Clock::startAt(1767225600000 - 1, 0);   // the last millisecond of 2025 in UTC
    EXPECT_EQ(Clock::localDate(), "2025-12-31");
    // The second argument is an offset in minutes: 420 are seven hours, which carry the same
    // moment into the next day and year.
    Clock::startAt(1767225600000 - 1, 420);
    EXPECT_EQ(Clock::localDate(), "2026-01-01");
    Clock::startAt(1709164800000, 0);
    EXPECT_EQ(Clock::localDate(), "2024-02-29");
}

// The path "./child" starts at the Teller's own object, so the child of decoy, which comes earlier
// in the file, is not taken. A fields element needs exactly one component of its class: with two
// Tellers it is reported, with one it sets the number to 3.
TEST_F(Scene, FieldsComeFromOtherPlacesOfAFileAndFromBelowTheOwnObject) {
    SceneFile::reports();
    SceneFile::loadText("test", R"(<object name="top">
        <object name="decoy"><object name="child"/></object>
        <object name="own"><Teller friendly="./child"/><object name="child"><Teller word="mine"/></object></object>
        <fields of="Teller" number="3"/></object>)",
                        world.root());
    EXPECT_EQ(find<Teller>("own")->friendly->word, "mine");
    EXPECT_EQ(SceneFile::reports().size(), 1u) << "of two, neither is the one";
    world.clear();
    SceneFile::loadText(
        "test", R"(<object name="top"><fields of="Teller" number="3"/><Teller/></object>)", world.root());
    EXPECT_EQ(find<Teller>("top")->number, 3);
}

TEST(Places, AnglesAreSignedAndSpringsNeverSwingPast) {
    // Only the directions on the ground count, so the height of 5 changes nothing.
    EXPECT_FLOAT_EQ(signedAngle({0, 0, 1}, {1, 5, 0}), 90);
    EXPECT_FLOAT_EQ(signedAngle({0, 0, -2}, {1, 0, -1}), -45);
    // The position lies 2 along z from the pivot. A quarter turn makes that 2 along x, which gives
    // 1 + 2 = 3 at z 1.
    const Pose turned = turnedAbout({{1, 0, 3}, {}}, {1, 0, 1}, {0, 1, 0}, 90);
    EXPECT_LT(distance(turned.position, {3, 0, 1}), 1e-5f);
    EXPECT_NEAR(yawOf(turned.turn * Vec3{0, 0, 1}), 90, 1e-3);

    const auto afterHalfASecond = [](int steps) {
        float value = 0, speed = 0;
        for (int i = 0; i < steps; ++i) value = smoothDamp(value, 10, speed, 0.3f, 0.5f / float(steps));
        return value;
    };
    // The same half second cut into 3 or 72 steps must end at the same value, so motion does not
    // depend on the frame rate. A speed of 1000 would cover 100 units in the tenth of a second
    // below; the value stops at its target of 10 instead.
    EXPECT_NEAR(afterHalfASecond(3), afterHalfASecond(72), 1e-3);
    EXPECT_GT(afterHalfASecond(18), 8);
    float speed = 1000;
    EXPECT_EQ(smoothDamp(0, 10, speed, 0.3f, 0.1f), 10);
}
