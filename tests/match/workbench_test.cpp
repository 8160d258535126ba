// The makers' tools, pressed as a developer presses them.
#include <gtest/gtest.h>

#include "backend/client/FirebaseManagement.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/input/input.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/testing/PathFollower.hpp"
#include "modes/InGameExtended.hpp"
#include "tests/matches/MatchBench.hpp"
#include "tools/admin/AsTool.hpp"
#include "tools/admin/PialaSardovanTerbaru.hpp"
#include "tools/admin/TesterManager_Script.hpp"

namespace {
// The match is kicked off and everything logged from then on is collected, because many tools show
// their result only there. Tap finds a widget of the workbench by name and sends real pointer
// events to it, and Use opens a page before pressing a tool on it. At the end no fault and no
// missing clip may have been logged.
class Workbenches : public ::testing::Test {
protected:
    static Options InDevelopment() {
        Options options;
        options.headless = options.development = true;
        options.seed = 1;
        return options;
    }
    void SetUp() override {
        bench.KickOff();
        logTo([this](std::string_view line) { log += text(line, "\n"); });
        Tap("open");
    }
    void TearDown() override {
        EXPECT_EQ(faultsLogged(), 0) << log;
        EXPECT_FALSE(Logged("there is no clip")) << log;
        // The receiver set in SetUp holds a pointer to this fixture, so it has to go before the
        // fixture does.
        logTo({});
    }

    // Time passes after the press and again after the release, so the interface meets them as two
    // separate events.
    void TapAt(Vec2 place) {
        for (const auto kind : {PointerEvent::Down, PointerEvent::Up}) {
            Input::send(PointerEvent{kind, 0, place, {}});
            bench.Run(0.06f);
        }
    }
    // A failed assertion here leaves Tap but not the test that called it, so the steps after it
    // still run.
    void Tap(std::string_view name) {
        const auto reach = Probe::reach(text("workbench/", name));
        ASSERT_EQ(reach.problem, "") << name;
        TapAt(reach.at);
    }
    void Use(std::string_view page, std::string_view tool) { Tap(text("to-", page)), Tap(text(page, "/", tool)); }
    Value Read(const Path& place) {
        // The AsTool object lives until the end of this full expression, so the read is issued
        // while it exists and the waiting below happens without it.
        const auto request = (AsTool(), backend.read(place));
        EXPECT_TRUE(bench.RunUntil([&] { return request.over(); }, 5));
        return *request.result();
    }
    bool Logged(std::string_view words) const { return log.find(words) != log.npos; }
    static InGameState_Script& match() { return *InGameState_Script::instance; }
    static Sphere& ball() { return *Sphere::instance; }

    // Declared before the bench, so it is built first and destroyed last, and lines logged while
    // the bench is taken down still have a place to go.
    std::string log;
    MatchBench bench{"idle", InDevelopment()};
};
}   // namespace

// A bench with default options stands for a player's program: without the development option
// neither the widget nor its manager may exist.
TEST(Players, NeverGetTheWorkbench) {
    MatchBench bench;
    bench.Run(1);
    EXPECT_FALSE(Probe::find("workbench"));
    EXPECT_FALSE(TesterManager_Script::instance);
}

TEST_F(Workbenches, ScriptedBallsFly) {
    Use("scenes", "passes");
    ASSERT_TRUE(bench.RunUntil([] { return match().tipeTest == 5; }, 20));
    EXPECT_NEAR(ball().rgBody->velocity().z, 22, 0.5);

    Use("scenes", "shot");
    // The speed is read straight after the press, before the flight has had time to slow the ball.
    EXPECT_LT(ball().rgBody->velocity().z, -28);
    EXPECT_GT(match().shootingLineRenderer->points.size(), 100u);
    EXPECT_TRUE(bench.RunUntil([] { return ball().position().z < -50; }, 2));
}

TEST_F(Workbenches, ASlideEndsInAShotAndACrossInAHeader) {
    Use("scenes", "crosses");
    EXPECT_TRUE(bench.RunUntil([] { return match().tipeTest == 1; }, 6)) << "no header was made";
    EXPECT_LT(ball().rgBody->velocity().z, -20);

    Use("scenes", "slide");
    ASSERT_TRUE(bench.RunUntil([] { return match().testStep == 3; }, 4));
    EXPECT_LT(ball().rgBody->velocity().z, -10);
}

TEST_F(Workbenches, MenRunTheirTestsAndThenPlayOn) {
    Use("scenes", "flip");
    EXPECT_TRUE(bench.RunUntil([] { return match().testStep == 100; }, 4));
    Use("scenes", "turn");
    EXPECT_TRUE(bench.RunUntil([] { return match().testStep == 3; }, 9));

    Use("scenes", "waypoints");
    auto& tests = *InGameExtended::instance;
    std::set<std::string> clips;
    // The clip name is the latest one only, so it is collected at each look. A check at the end
    // would miss clips that came and went on the way.
    EXPECT_TRUE(bench.RunUntil(
        [&] {
            for (const auto& man : {tests.pemain1Player, tests.pemain2Player, tests.pemain3Player})
                clips.insert(man->stateLastKnown);
            return tests.targetGerakanIndex == 2;
        },
        14));
    EXPECT_TRUE(clips.contains("mx2_run_backward") && clips.contains("mxx_run_kepiting_kiri"));

    Use("scenes", "path");
    PathFollower& path = *tests.pathFollower1;
    ASSERT_EQ(path.listKoordinat.size(), 21u);
    // Each call moves on by two entries, so three calls return the entries 2, 4 and 6 of the 21.
    for (const size_t entry : {2u, 4u, 6u}) EXPECT_EQ(path.Next({}), path.listKoordinat[entry]);

    Tap("stop");
    Use("scenes", "slow-kick");
    EXPECT_TRUE(bench.RunUntil([&] { return tests.testKick == 3; }, 6));
    Use("scenes", "gather");
    // The ball first has to lie deep at one end, or its coming back past -40 would prove nothing.
    EXPECT_LT(ball().position().z, -48);
    EXPECT_TRUE(bench.RunUntil([] { return ball().position().z > -40; }, 6));
}

TEST_F(Workbenches, PlayOnEndsEveryTestAndSparesASetPiece) {
    Use("looks", "dance");
    Use("scenes", "blend");
    Use("scenes", "keeper-clips");
    // Three tests were started one upon the other without a stop between them, so a single stop
    // has to clear all three flags.
    ASSERT_TRUE(match().isOnTestMode && match().playerTester->TestingOn && match().kiperTester->TestingOn);
    Tap("stop");
    EXPECT_FALSE(match().isOnTestMode || match().playerTester->TestingOn || match().kiperTester->TestingOn);

    Use("scenes", "crosses");
    Use("scenes", "high-ball");
    // The second scene starts while the first is still on, and must not leave the players' own
    // logic switched off.
    EXPECT_FALSE(match().playerLogicOff);

    Use("switches", "their-corner");
    ASSERT_TRUE(bench.RunUntil(InGameState::CORNER, 3));
    Tap("stop");
    // Stop ends tests, but a corner is part of the match and must not be turned into open play.
    // The scenes stay locked for as long as it lasts, which the failed reach below shows.
    EXPECT_NE(match().state, InGameState::PLAYING);
    Tap("to-scenes");
    EXPECT_NE(Probe::reach("workbench/scenes/passes").problem, "");
}

TEST_F(Workbenches, SwitchesAndOverlays) {
    // Each press moves the overlay one step on: the first shows the opponents' labels, the second
    // shows our side's without theirs.
    Use("switches", "overlay");
    EXPECT_TRUE(Probe::text(*Probe::find("roles/lawan-4/state")).starts_with("4. "));
    Use("switches", "overlay");
    EXPECT_TRUE(Probe::find("roles/kita-4")->shown());
    EXPECT_FALSE(Probe::find("roles/lawan-4")->shown());

    // The first press hides the men and the second brings them back, so the order of the values
    // matters.
    for (const bool shown : {false, true}) {
        Use("switches", "men");
        EXPECT_EQ(match().player3D->active(), shown);
    }

    Use("switches", "top-bar");
    EXPECT_EQ(Gui::shownTexts().back(), "MEDIUM");
    TapAt({Ui::size().x - 30, 25});
    EXPECT_EQ(match().state, InGameState::MENU_GAME);

    const GuiStyle style;
    const float width = InGameState_Script::GetWidthText("Extra time", style, 9);
    // The size shrinks from 12 until the text fits: in the width measured at 9 the answer is 9.
    // Where no size fits, as in a width of 1, the wanted 12 comes back.
    EXPECT_EQ(InGameState_Script::GetFontSize("Extra time", style, 12, width, 20), 9);
    EXPECT_EQ(InGameState_Script::GetFontSize("Extra time", style, 12, 1, 20), 12);
}

TEST_F(Workbenches, NoToolFaults) {
    // These end the match, or write among the shipped files.
    const std::set<std::string> spared{"shoot-out", "podium", "files"};
    int pressed = 0;
    // The buttons are gathered from the pages themselves, so a new tool is tried without being
    // listed here.
    for (const char* page : {"backend", "looks", "scenes", "switches"})
        for (const auto& tool : findAll<Button>(Probe::find(text("workbench/", page))->object())) {
            const std::string name(tool->object().name());
            if (spared.contains(name)) continue;
            Tap("stop");
            Tap(text("to-", page));
            // The state is set again at each look, since a tool pressed earlier may have brought
            // on a set piece that would lock the next one.
            const auto unlocked = [&] {
                match().state = InGameState::PLAYING;   // set pieces lock some of them
                return Probe::reach(text("workbench/", page, "/", name)).problem.empty();
            };
            ASSERT_TRUE(bench.RunUntil(unlocked, 3)) << name;
            Tap(text(page, "/", name));
            bench.Run(0.4f);
            ASSERT_EQ(faultsLogged(), 0) << name;
            ++pressed;
        }
    // Without this a page whose buttons were not found would let the test pass with hardly
    // anything pressed.
    EXPECT_GT(pressed, 80);
}

TEST_F(Workbenches, TeamsChangeAndCornersCome) {
    const int theirs = ClassRuntime::instance->teamLawan->id;
    TesterManager_Script::instance->inputTimKitaId->text("121");
    Use("looks", "teams");
    EXPECT_EQ(ClassRuntime::instance->teamKita->id, 121);
    EXPECT_EQ(ClassRuntime::instance->teamLawan->id, theirs);
    Use("switches", "their-corner");
    EXPECT_TRUE(bench.RunUntil(InGameState::CORNER, 3));
}

TEST_F(Workbenches, ATriggerStartsItsJob) {
    Use("backend", "send-liga1");
    const Path board("test_soccer_klasemen", 1001);
    bench.Run(3);
    ASSERT_TRUE(Read(board).exists());
    // The board is emptied after the sending, so finding it again at the end shows that the job
    // wrote it.
    WriteAsTool({{board, Value()}});
    Use("backend", "jobs");
    Tap("open");
    match().state = InGameState::TESTING;   // no whistle stops the time meanwhile
    bench.Run(72);
    EXPECT_EQ(Read(Path("test_soccer_trigger", "soccer_scheduler_klasemen"))["status"].text(), "DONE");
    EXPECT_TRUE(Read(board).exists());
    EXPECT_TRUE(Logged("League 1002 is not in this package"));
}

TEST_F(Workbenches, TheTableWaitsForSlowReadsAndNamesTheLostOnes) {
    const auto supporter = [](int team, int points) {
        return Value::Map{{"tim", team}, {"game_id", 1004}, {"nilai", points}, {"jumlah", 2}};
    };
    // Club 37 has two supporters with 4 and 3 points and a count of 2 each, 7 and 4 in all. Club 3
    // holds plain text where a record belongs, so it must be missing from the table and named in
    // the log.
    WriteAsTool({{Path("soccer_kontribusi", 1004, 37, "yearly", 2020, "a"), supporter(37, 4)},
                 {Path("soccer_kontribusi", 1004, 37, "yearly", 2020, "b"), supporter(37, 3)},
                 {Path("soccer_kontribusi", 1004, 3, "yearly", 2020, "a"), "no record"}});
    match().state = InGameState::TESTING;
    Use("backend", "standings");
    bench.Run(53);
    backend.delays(9000, 9000);   // the last club's answer comes long after the usual moment of saving
    bench.Run(14);
    backend.delays(0, 0);
    bench.Run(10);
    const Value table = Read(Path("soccer_klasemen", 1004, "yearly", 2020));
    EXPECT_FALSE(table["3"].exists());
    // The value agrees with 7 times 100000 plus 4 times 1000, negated, so more points sort further
    // forward. A club without supporters gets its own number, here 13, and so comes after those
    // with points.
    EXPECT_EQ(table["37"]["urutan"].whole(), -704000);
    EXPECT_EQ(table["13"]["urutan"].whole(), 13);
    EXPECT_TRUE(Logged("without the clubs 3."));
}

TEST_F(Workbenches, ProbesKeepToTheirFolder) {
    Use("backend", "upload");
    bench.Run(1);
    Use("backend", "download");
    bench.Run(1);
    EXPECT_EQ(FirebaseManagement::instance->fileContents, "Halo, Quarrix!");
    EXPECT_EQ(readFile(Folders::files() + "/probe/File.txt"), "Halo, Quarrix!");
    for (const char* folder : {"..", "/tmp", "a/../.."}) {
        // The log is emptied for each folder, so that an earlier refusal cannot answer for the
        // next one. The three try the parent folder, an absolute path and a way up through a
        // subfolder.
        log.clear();
        FirebaseManagement::instance->GetFileAsFile(folder, "File.txt");
        EXPECT_TRUE(Logged("refused")) << folder;
    }
}

TEST_F(Workbenches, AuditsReadTheRealLevels) {
    Use("backend", "keepers");
    EXPECT_TRUE(Logged("Total Level 15")) << log;
    Use("backend", "volleys");
    EXPECT_TRUE(Logged(" -> ySphere "));
}

TEST_F(Workbenches, WinnersSurviveOddNames) {
    using Winner = PialaSardovanTerbaru;
    // The fields hold runs of x and R and a line break, which must come through saving and loading
    // without splitting a record or shifting its fields. The last number picks the list: k1 and k3
    // go to the first in their order, k2 to the second.
    Winner::listPialaSardovanTerbaru = {
        {"k1", "h", 5, "d", 7, "axRRxb\nxCC", "CCx", "", 1},
        {"k2", "h", 6, "d", 8, "Budi", "RR", "", 2},
        {"k3", "h", 7, "d", 9, "xRxRRxRx", "", "", 1}};
    Winner::save();
    Winner::Load();
    const auto first = Winner::getListPialaSardovan();
    ASSERT_EQ(first.size(), 2u);
    EXPECT_EQ(first[1].firebase_key, "k3");
    EXPECT_EQ(Winner::mapListPiala[2].at(0).nama, "Budi");
}
