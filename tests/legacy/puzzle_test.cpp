/*
 * Plays the puzzle's own scenes with pointer events and checks the state they leave behind. Open
 * hands a level over through the static assetGameLevel, which has to be set before the scene
 * "Game" is loaded, and waits until the game is in play. Draw and Solve find the cells through the
 * running controller, so they come after Open. Levels are either the shipped ones or small ones
 * that CatalogueOf reads from a few lines of text. The last tests leave the board aside for
 * tweens, small helpers and the sound switches.
 */
#include "engine/device/preferences.hpp"
#include "engine/scene/loader.hpp"
#include "legacy/OldScenes.hpp"
#include "legacy/puzzle/AudionManger.hpp"
#include "legacy/puzzle/GameGUI.hpp"
#include "legacy/puzzle/LevelUI.hpp"
#include "legacy/puzzle/Pex_Tweens.hpp"
#include "tests/legacy/OldScene.hpp"

namespace {
using Cells = std::vector<LatticeCoord>;

struct Puzzle : testing::Test, OldScene {
    // Run needs its class name here: testing::Test has a Run of its own, so the bare name would be
    // ambiguous.
    Puzzle() : OldScene("puzzle") { OldScene::Run(1); }

    // Dereferences without a check, so the scene "Game" has to be loaded first.
    static GameController& board() { return *GameController::Instance(); }
    static void Open(Ref<GameLevel> level) {
        GameController::assetGameLevel = level;
        LoadOldScene("Game");
        Loop::frame();
        // A failed ASSERT returns from Open alone; the test that called it goes on.
        ASSERT_TRUE(RunUntil([] { return board().gameStatus == GameController::Gaming; }, 3));
    }
    static GameLevelManger& CatalogueOf(std::string_view levels) {
        auto& catalogue = *SceneFile::load("puzzle/catalogue.xml", world.root())->get<GameLevelManger>();
        catalogue.Read(levels);
        return catalogue;
    }
    static Vec2 PixelOf(const Component& thing) { return SpriteCamera::instance->See(thing.object().position()).pixel; }
    // The first cell gets a press and then a move in place, so a way of one cell is a mere press.
    // An empty way is not allowed, as front() needs a cell.
    static void Draw(const Cells& way) {
        const auto at = [](LatticeCoord cell) { return PixelOf(*board().GetLatticeGUI(cell.x, cell.y)); };
        Point(PointerEvent::Down, at(way.front()));
        for (const LatticeCoord cell : way) Point(PointerEvent::Move, at(cell));
        Point(PointerEvent::Up, at(way.back()));
    }
    // Follows the solution stored in the level, whereas Line reads what has been drawn so far.
    static void Solve() {
        for (const TargetPointInfo& line : board().gameLevel->targetPoints) Draw(line.lineLatticeCoords);
    }
    static const Cells& Line(size_t number) { return board().gamingData.targetPoints[number].lineLatticeCoords; }
    static Ref<GameLevel> Shipped(int group, int level) {
        return GameLevelManger::Shipped()->GetGroup(group)->GetLevel(level);
    }
};
}   // namespace

TEST_F(Puzzle, EveryLevelIsSolvedByDragging) {
    int solved = 0;
    for (const GameLevelGroup& group : GameLevelManger::Shipped()->groups)
        for (const auto& level : group.levels) {
            Open(level);
            Solve();
            EXPECT_GE(board().gameStatus, GameController::GameOver) << "level " << level->levelID + 1;
            ++solved;
        }
    // Keeps the test from passing on an empty or shortened catalogue.
    EXPECT_GE(solved, 60);
}

TEST_F(Puzzle, LinesGrowAreCutAndCross) {
    Open(CatalogueOf("group A\nlevel 4 4\nline 0 (0,0) (2,0)\nline 1 (1,1) (1,3)").groups[0].levels[0]);
    const struct {
        const char* what;
        Cells drag, first, second;
    } kSteps[] = {
        {"a whole line grows no further", {{0, 0}, {1, 0}, {2, 0}, {3, 0}}, {{0, 0}, {1, 0}, {2, 0}}, {}},
        {"a press in its middle cuts it", {{1, 0}}, {{0, 0}, {1, 0}}, {}},
        {"it does not enter another's end", {{1, 0}, {1, 1}}, {{0, 0}, {1, 0}}, {}},
        {"its other end begins it anew", {{2, 0}}, {{2, 0}}, {}},
        {"a free cell begins nothing", {{3, 3}, {3, 2}}, {{2, 0}}, {}},
        {"the second line", {{1, 1}, {1, 2}}, {{2, 0}}, {{1, 1}, {1, 2}}},
        {"crossing cuts the other", {{0, 0}, {0, 1}, {0, 2}, {1, 2}}, {{0, 0}, {0, 1}, {0, 2}, {1, 2}}, {{1, 1}}},
        {"a quick hand skips no cell", {{2, 0}, {2, 3}}, {{2, 0}, {2, 1}, {2, 2}, {2, 3}}, {{1, 1}}},
    };
    for (const auto& step : kSteps) {
        Draw(step.drag);
        EXPECT_EQ(Line(0), step.first) << step.what;
        EXPECT_EQ(Line(1), step.second) << step.what;
    }
    // Both lines now join their ends but cover only 3 + 3 of the 16 cells, so the level is not
    // over.
    Draw({{0, 0}, {2, 0}}), Draw({{1, 1}, {1, 3}});
    EXPECT_EQ(board().gameStatus, GameController::Gaming) << "crystals are left";
    EXPECT_TRUE(board().GetLatticeGUI(3, 3)->exclamationIcon->active());
}

TEST_F(Puzzle, StarsGoByTheTimePlayedAndNeverGetFewer) {
    Preferences::set("StarCount:GroupID1LevelID11", 3);   // of a level that the map has not shown
    Open(Shipped(1, 11));
    Tap("playing/pause");
    // These 70 pass while the game is paused. Were they counted, the time would be over 100
    // instead of a little over 31.
    OldScene::Run(70);
    Tap("paused/resume");
    OldScene::Run(31);
    Solve();
    ASSERT_TRUE(RunUntil([] { return board().gameStatus == GameController::LevelCompletions; }, 3));
    OldScene::Run(2);
    const auto& stars = GameGUI_LevelComplete::Instance()->stars;
    // The second star has the plain colour and the third has not: two stars this time, while the
    // stored 3 stays.
    EXPECT_EQ(stars[1]->color, Colour());
    EXPECT_NE(stars[2]->color, Colour());
    EXPECT_EQ(Preferences::getInt("StarCount:GroupID1LevelID11"), 3);
    EXPECT_EQ(Preferences::get("LevelUnlock:GroupID2LevelID0"), "True");
}

TEST_F(Puzzle, TheMapOpensOnlyWhatIsUnlocked) {
    auto map = findAll<LevelUI_Main>().at(0);
    EXPECT_EQ(map->levelIcons.size(), 17u);
    Tap(PixelOf(*map->levelIcons[1]));
    OldScene::Run(1);
    // The reference would be empty if the tap on the second icon had left the map.
    ASSERT_TRUE(map);
    Tap(PixelOf(*map->levelIcons[0]));
    EXPECT_TRUE(RunUntil([] { return bool(GameController::Instance()); }, 1));

    GameLevelManger::Shipped()->groups.clear();
    LoadOldScene("Levels");
    OldScene::Run(1);
    EXPECT_TRUE(Probe::find("map/none")->shown());
}

TEST_F(Puzzle, TheGeneratorGoesRoundHolesAndGivesUpOnTheImpossible) {
    auto& catalogue = CatalogueOf("group A\nlevel 3 3\nholes (1,1)\nlevel 3 1\nholes (1,0)");
    const auto items = catalogue.itemManger->GetRandomItems(1);
    GameLevel &ring = *catalogue.groups[0].levels[0], &split = *catalogue.groups[0].levels[1];
    ASSERT_TRUE(ring.AutoSetTargetPoint(items));
    EXPECT_EQ(ring.targetPoints.at(0).lineLatticeCoords.size(), 8u);
    // The hole leaves (0,0) and (2,0), which do not touch, so no line can join them. The point
    // added by hand must outlast the failed attempt.
    split.AddTargetPoint().item = items[0];
    EXPECT_FALSE(split.AutoSetTargetPoint(items));
    EXPECT_EQ(split.targetPointCount(), 1);
}

TEST_F(Puzzle, TweensAndTools) {
    auto& tween = world.create("thing").add<Pex_PositionTween>();
    tween.toVector = {0, 10, 0};
    tween.Play();
    OldScene::Run(0.25f);
    // An eased start, 3t² - 2t³, is 0.156 at t = 0.25, which makes 1.56 of 10. A steady pace would
    // give 2.5, outside the tolerance.
    EXPECT_NEAR(tween.value().y, 1.56, 0.25);
    tween.animationTime = 0;
    tween.Play();
    Loop::frame();
    EXPECT_EQ(tween.value().y, 10);
    EXPECT_FALSE(tween.isPlaying());

    EXPECT_EQ(Pex_FrameTools::inter().GetValueFromFrameRate(1, 1, 5), 0);
    EXPECT_EQ(Pex_GameTool::TimeString(12345), "02:03:45");
    EXPECT_EQ(Pex_GameTool::TimeString(7, 1), "07");
    // The longer side is brought down to 1920, a factor of 0.8, and 1080 * 0.8 = 864.
    EXPECT_EQ(InitController::CappedResolution({2400, 1080}), Vec2(1920, 864));
}

TEST_F(Puzzle, TheSwitchesSilenceSoundsAndMusic) {
    auto& audio = AudionManger::inter();
    ASSERT_TRUE(audio.musiceObj->audionSource->playing());
    EXPECT_NE(audio.Play("Star"), audio.Play("Win"));
    Tap("map/open-settings");
    OldScene::Run(0.5f);
    Tap("settings/music"), Tap("settings/sound");
    EXPECT_FALSE(audio.musiceObj->audionSource->playing());
    EXPECT_FALSE(audio.Play("Star"));
    // The key stores silence: "True" means that sounds are off.
    EXPECT_EQ(Preferences::get(AudionManger::soundSaveID), "True");
}
