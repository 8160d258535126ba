/*
 * Runs the whole game without a window and checks what the app manager does over time. Shell loads
 * the start scene into the global world and keeps the app manager that appears there; a test then
 * changes flags or fields by hand, lets frames pass with run or until, and reads the result.
 * World, backend, team list and the static flags are shared by the tests, so SetUp and TearDown
 * clear or reset them.
 */
#include <gtest/gtest.h>

#include "app/AppManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "community/leaderboards/ScoreKontribusi.hpp"
#include "config/BahasaManager_Script.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"

namespace {
/// The whole game without a window, from its first frame on.
struct Shell : testing::Test {
    // A member, so it is made before SetUp and goes after TearDown, when world and backend are
    // already closed.
    DataFolder folder{"", DataFolder::Fresh};
    AppManager_Script* app = nullptr;

    void SetUp() override {
        world.clear();
        Preferences::reload();
        world.rate(27);
        Clock::startAt(1767582000000, 420);   // ten in the morning
        SceneFile::assetsFolder(ASSETS);
        Ui::start();
        // Statics outlive a test, so a true left by the last one would look like a finished start.
        GlobalClass::ready = AppManager_Script::isIpAddressExist = false;
        SceneFile::load("scenes/start.xml", world.root());
        app = AppManager_Script::instance.get();
    }
    void TearDown() override {
        world.clear();
        backend.close();
        ClassTeam::arrTeam.clear();
    }
    static void run(float seconds) {
        // Rounds down to whole frames: at rate 27, 0.2 seconds are 5 frames.
        for (int i = int(seconds * float(world.rate())); i > 0; --i) world.frame();
    }
    template <class Test>
    static bool until(Test test, float limit_s) {
        // Asks before each frame and once more after the last, so the condition may come true in
        // the very last frame. It is asked again on success and must have no side effects.
        for (int i = int(limit_s * float(world.rate())); i > 0 && !test(); --i) world.frame();
        return test();
    }
};
}   // namespace

TEST_F(Shell, ARestartEndsTheStartThatStillWaits) {
    run(1);   // the first start waits for the country
    app->Klik_Restart();
    ASSERT_TRUE(until([this] { return app->openingStep == 0; }, 60));
    BahasaManager_Script::instance->Close();
    app->openingStep = -1;   // whoever came second would set it again
    run(10);
    EXPECT_EQ(app->openingStep, -1);
}

TEST_F(Shell, ACountryThatWasGuessedIsAskedForAgainAtTheNextStart) {
    // Failing requests must not hold up the start: the flag comes true even without an answer.
    backend.failNext(100);
    ASSERT_TRUE(until([] { return AppManager_Script::isIpAddressExist; }, 20));
    store().setCountry("BR");   // the guess of a computer that is set to it
    backend.failNext(0);
    app->Klik_Restart();
    run(4);
    EXPECT_EQ(store().getCountry(), "ID") << "the backend knows better";
    store().setCountry("BR");
    app->Klik_Restart();
    run(4);
    EXPECT_EQ(store().getCountry(), "BR") << "what it has told once stays";
}

TEST_F(Shell, SuperPointsComeOnceADay) {
    ASSERT_TRUE(until([this] { return app->isLoadingDone; }, 60));
    auto& bonus = *BonusManager_Script::instance;
    bonus.tanggal = "";
    app->ValidateSuperPoin();
    EXPECT_EQ(app->SaveSuperPoin(true), 0) << "offline nobody knows the day";
    bonus.tanggal = "2026-12-26";
    app->ValidateSuperPoin();
    // A reference, so the later checks see the text of their own moment.
    const auto& toast = SplashManager_Script::instance->message;
    InGameState_Script::instance->state = InGameState::PODIUM_SELEBRASI;
    EXPECT_EQ(app->SaveSuperPoin(false), 3);
    run(1);
    EXPECT_EQ(toast.find("super"), toast.npos) << "it would cover the champions' name";
    InGameState_Script::instance->state = InGameState::ISTIRAHAT_BABAK;
    run(0.2);
    EXPECT_NE(toast.find("super"), toast.npos) << toast;
    // The day is used up: neither another call nor another ValidateSuperPoin pays twice.
    EXPECT_EQ(app->SaveSuperPoin(true), 0);
    app->ValidateSuperPoin();
    EXPECT_EQ(app->SaveSuperPoin(true), 0);
    app->RestoreSuperPoinFromRemote("2026-12-27");
    EXPECT_EQ(app->SaveSuperPoinToRemote(), "2026-12-26") << "a backup never replaces what is here";
    bonus.tanggal = "2026-12-27";
    app->ValidateSuperPoin();
    EXPECT_EQ(app->SaveSuperPoin(true), 7);
}

TEST_F(Shell, TheSupportersRankIsShownAsFarAsItIsKnown) {
    ASSERT_TRUE(until([this] { return app->isLoadingDone; }, 60));
    app->ShowRankIfAvailable();
    EXPECT_EQ(app->rankValueText->text(), "Points: 0");
    ScoreKontribusi score;
    score.tim = 100, score.rank = 12, score.nilai = 340;
    app->SaveInfoPoinLeague(score);
    app->ShowRankIfAvailable();
    EXPECT_EQ(app->rankValueText->text(), "Points: 340");
    app->SaveInfoRankLeague(score);
    app->ShowRankIfAvailable();
    EXPECT_EQ(app->rankValueText->text(), "12 [Points: 340]");
    EXPECT_EQ(app->rankLabelText->text(), ": : Supporter Rank [@ INDONESIA]");
    // A stored text of this shape is not taken for a rank.
    GlobalClass::instance->saveData(AppManager_Script::TABLE_RANK_LEAGUE, "7-12");
    EXPECT_FALSE(app->GetInfoRankLeague());
}

TEST_F(Shell, TheBatteryWarnsOnlyInPlay) {
    ASSERT_TRUE(until([this] { return app->openingStep == 0; }, 60));
    app->openingStep = -1;
    app->isOnBatteryTest = true;
    app->isOnBatteryTestVal = 0.15f;
    run(16);
    EXPECT_FALSE(app->popupBattery->shown());
    // Same charge and same wait as before; only the state has changed, so it alone decides about
    // the popup.
    InGameState_Script::instance->state = InGameState_Script::PLAYING;
    run(16);
    EXPECT_TRUE(app->popupBattery->shown());
    app->Klik_PopupBattery_Close();
    app->isOnBatteryTestVal = -1;   // a machine without one
    run(16);
    EXPECT_FALSE(app->EnablePopupBatteryVal);
}

TEST_F(Shell, CompetitionsAskedForEarlyAreRemembered) {
    ASSERT_TRUE(until([] { return GlobalClass::ready; }, 10));
    // Three calls leave two entries: a repeated number is kept once, and 1001 stands first though
    // it was asked for second.
    app->SaveStateMustReloading(1101);
    app->SaveStateMustReloading(1001);
    app->SaveStateMustReloading(1101);
    EXPECT_EQ(GlobalClass::instance->getData(AppManager_Script::TABLE_MUST_RELOADING, ""), "1001;1101");
}
