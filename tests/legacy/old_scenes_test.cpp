/*
 * Plays the old scenes as a player would see them. One test, repeated for each scene file, runs
 * the scene for some seconds and looks for complaints in the log. The intro tests follow the chain
 * from splash to match by time and taps, and then check sound levels, the sponsor's picture and
 * the choice of a shield. Which screen is up is told by whether an object of its class exists.
 */
#include <filesystem>

#include "core/GlobalClass.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/preferences.hpp"
#include "engine/scene/loader.hpp"
#include "legacy/intro/Choosers.hpp"
#include "legacy/intro/Cover.hpp"
#include "legacy/intro/Splashes.hpp"
#include "legacy/intro/TypingManager.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "tests/engine/LoopbackServer.hpp"
#include "tests/legacy/OldScene.hpp"

namespace {
std::vector<std::string> OldSceneNames() {
    std::vector<std::string> names;
    // A folder that cannot be read gives an empty list here, not an error.
    for (const FolderEntry& entry : listFolder(ASSETS "/scenes/legacy", {".xml"}).value_or(std::vector<FolderEntry>()))
        if (!entry.folder) names.push_back(std::filesystem::path(entry.name).stem());
    std::erase(names, "puzzle-maker");   // it writes into the assets
    return names;
}

template <class Screen>
bool IsShown() {
    return !findAll<Screen>().empty();
}

// Measures in game time, while the limit of 15 s inside RunUntil is real time. Counting starts at
// the call, so consecutive calls measure one screen after the other.
template <class Screen>
double SecondsUntil() {
    const double from_s = Clock::now;
    EXPECT_TRUE(OldScene::RunUntil(IsShown<Screen>, 15));
    return Clock::now - from_s;
}

constexpr Vec2 kMiddle{640, 400};
}   // namespace

class EveryOldScene : public testing::TestWithParam<std::string> {};

TEST_P(EveryOldScene, RunsWithoutAnError) {
    std::vector<std::string> missing;
    // The lines are kept in a local list, so the former log must be back before the test returns.
    const auto before = logTo([&](std::string_view line) {
        if (line.find("there is no") != line.npos || line.find(GetParam() + ".xml") != line.npos)
            missing.emplace_back(line);
        std::cerr << line << '\n';
    });
    {
        // The inner block ends the program while this log is still in place, so complaints made on
        // closing are caught too.
        OldScene scene(GetParam());
        scene.Run(4);
        EXPECT_EQ(SceneFile::reports(), std::vector<std::string>());
    }
    logTo(before);
    EXPECT_EQ(missing, std::vector<std::string>());
}

INSTANTIATE_TEST_SUITE_P(Legacy, EveryOldScene, testing::ValuesIn(OldSceneNames()), [](const auto& scene) {
    std::string name = scene.param;
    // GoogleTest takes only letters, digits and underscores in these names: "Pilih Sound" becomes
    // "Pilih_Sound". Two scenes must not become the same name by this.
    std::ranges::replace_if(name, [](char letter) { return !std::isalnum(letter); }, '_');
    return name;
});

TEST(IntroChain, LeadsFromTheFirstSplashThroughTheMenuIntoTheGame) {
    OldScene scene("intro");
    EXPECT_NEAR(SecondsUntil<SplashSponsorManager>(), 6.4 + 0.8, 0.15);
    EXPECT_FALSE(IsSoundOffUnlocked());
    EXPECT_NEAR(SecondsUntil<TypingManager>(), 8.4 + 0.8, 0.15);
    EXPECT_TRUE(IsSoundOffUnlocked());

    const auto typing = findAll<TypingManager>().front();
    // The wait of 1.5 s is longer than the 0.8 s that an accepted tap takes below, so a skip would
    // have removed the screen by then.
    scene.Run(1), scene.Tap(kMiddle), scene.Run(1.5f);
    ASSERT_TRUE(typing) << "the first reading cannot be skipped";
    ASSERT_TRUE(scene.RunUntil([&] { return typing->selesai; }, 10));
    EXPECT_EQ(typing->stringToDisplay, text(TypingManager::kChant, "\n"));
    EXPECT_EQ(store().getSpeech(), TypingManager::kChant);
    scene.Run(0.1f), scene.Tap(kMiddle);
    EXPECT_NEAR(SecondsUntil<CoverManager>(), 0.8, 0.15);

    // The first tap on the cover does not leave it: the title is at its place and the cover still
    // shown. Only the second tap leads to the menu.
    scene.Run(11.5f), scene.Tap(kMiddle);
    ASSERT_TRUE(IsShown<CoverManager>());
    EXPECT_EQ(findAll<CoverManager>().front()->displayTitleOffset, 0);
    scene.Run(0.6f), scene.Tap(kMiddle), scene.Run(0.5f);
    ASSERT_TRUE(IsShown<Menu2DManager>());
    EXPECT_TRUE(findAll<Menu2DManager>().front()->garudaPlayer->playing());

    scene.Tap("old-menu/play");
    EXPECT_TRUE(scene.RunUntil([] { return InGameState_Script::initDone; }, 30));
    EXPECT_EQ(findAll<GlobalClass>().size(), 1u);
    EXPECT_EQ(store().getSpeech(), TypingManager::kChant);
}

TEST(IntroChain, TheChantFitsItsSheet) {
    std::vector<int> lengths;
    // Counts characters, not bytes. The zeros are empty lines, the first because the chant begins
    // with a line break.
    for (const std::string& line : splitAt(TypingManager::kChant, "\n")) lengths.push_back(utf8::characters(line));
    EXPECT_EQ(lengths, (std::vector{0, 47, 32, 0, 39, 33, 0, 25, 31, 21, 0, 41, 35, 0, 20}));
}

TEST(IntroChain, LowIsQuieterThanNormalAndOffComesTheSecondTime) {
    OldScene scene("Pilih Sound");
    const Vec2 normal{640, 377}, low{640, 481}, off{640, 585};
    // Off is not offered on this first visit, so a tap on its place must not count as a choice.
    scene.Run(0.2f), scene.Tap(off);
    EXPECT_EQ(Gui::shownTexts(), (std::vector<std::string>{"Choose your sound level", "NORMAL", "LOW"}));
    EXPECT_FALSE(findAll<PilihSoundManager>().front()->isKlik);
    scene.Tap(normal);
    EXPECT_FLOAT_EQ(GlobalClass::GetMenuVolume(), 0.6f);
    scene.Run(1), scene.Tap(low);
    EXPECT_FLOAT_EQ(GlobalClass::GetMenuVolume(), 0.3f);
    // The wait runs from the first choice, and choosing again does not restart it: of 3.2 s one
    // has passed, so 2.2 s are left.
    EXPECT_NEAR(SecondsUntil<TypingManager>(), 2.4 + 0.8 - 1, 0.3);
    world.loadScene("scenes/legacy/Pilih Sound.xml");
    scene.Run(0.2f), scene.Tap(off);
    EXPECT_EQ(GlobalClass::GetMenuVolume(), 0);
}

TEST(IntroChain, OnlyAPictureReplacesTheSponsor) {
    OldScene scene("Sponsor");
    auto& sponsor = *find<SplashSponsorManager>("sponsor");
    // The old date is set before each try, so a changed date shows that this try succeeded. The
    // server lives only until the return, so the answer must arrive within the 0.3 s.
    const auto refreshWith = [&](const std::string& body) {
        const LoopbackServer site([&](const std::string&) { return page(body); });
        Preferences::set("SPONSOR_SITE", site.link);
        store().setSponsorUpdateTime("2020-01-01");
        sponsor.updateSponsorServer();
        scene.Run(0.3f);
        return sponsor.updateSponsorSukses;
    };
    EXPECT_TRUE(refreshWith(pngBytes(Bitmap(64, 48))));
    EXPECT_EQ(store().getSponsorUpdateTime(), Clock::localDate());
    EXPECT_FALSE(refreshWith("<html>Sign in first</html>"));
    EXPECT_EQ(store().getSponsorUpdateTime(), "2020-01-01");
    // The picture of the first try, 64 by 48, is still there after the refused page.
    EXPECT_EQ(sponsor.CekPromoIklan()->size, (Vec2{64, 48}));
}

TEST(IntroChain, TheTouchedShieldIsKept) {
    OldScene scene("shields");
    // The first tap picks the shield, the second goes on to the match.
    scene.Tap(Vec2{928, 352}), scene.Tap(Vec2{640, 640});
    EXPECT_EQ(Preferences::get("Local"), "Red");
    EXPECT_TRUE(IsShown<InGameState_Script>());
}
