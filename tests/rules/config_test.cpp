/*
 * Checks where a setting's value comes from. What the server sends goes into a static map that the
 * getters read before their defaults. SaveSettinganArr copies the received values and a list of
 * their names into the store, and ReadSettinganArr brings them back for a start without the
 * server. The fixture empties the map around each test, because it would outlive the world.
 */
#include <gtest/gtest.h>

#include "backend/server/value.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"

namespace {
struct Settings : testing::Test {
    // The store is made before SetUp runs; saving and reading back settings need it.
    GlobalClass& store = world.create("store").add<GlobalClass>();
    void SetUp() override { Settingan::mapSetting.clear(); }
    void TearDown() override {
        Settingan::mapSetting.clear();
        GlobalClass::MODE_APP = GlobalClass::MODE_PRODUCTION;
        world.clear();
    }
    static void receive(const char* key, const Value& value) {
        Settingan::mapSettingFromFirebase(Value(Value::Map{{key, value}}), key);
    }
};
}   // namespace

TEST_F(Settings, AreTheirDefaultsUntilTheServerHasSentThem) {
    // A value that merely lies in the store does not count before ReadSettinganArr has taken it
    // over.
    store.setSettingan("NUM_MATCH_TOP", "50");   // of an earlier run
    EXPECT_EQ(Settingan::getNumMatchTop(), 7);
    EXPECT_EQ(Settingan::getSupportedVersion(), 2020010101);
    EXPECT_EQ(Settingan::getAdsRollingReward(), (std::vector{1, 1, 4, 1, 4, 5}));
    EXPECT_TRUE(Settingan::getModelEnableVestrano());
    receive("NUM_MATCH_TOP", 12);
    EXPECT_EQ(Settingan::getNumMatchTop(), 12);
}

TEST_F(Settings, EachKindReadsWhatTheServerSendsInItsOwnWay) {
    // Blanks around a number are accepted. Text that is no whole number gives the default 7, while
    // a sent 0 stays 0.
    for (const auto& [sent, read] : std::map<std::string, int>{{" 12 ", 12}, {"12a", 7}, {"", 7}, {"0", 0}}) {
        receive("NUM_MATCH_TOP", sent);
        EXPECT_EQ(Settingan::getNumMatchTop(), read) << sent;
    }
    for (const auto& [sent, on] : std::map<std::string, bool>{{"1", true}, {"2", false}, {"", false}, {"yes", false}}) {
        receive("ENABLE_MODEL_VESTRANO", sent);
        EXPECT_EQ(Settingan::getModelEnableVestrano(), on) << sent;
    }
    receive("VID_ADS_REWARD_DELAY_INTER_MINUTES", "x");
    EXPECT_EQ(Settingan::getVideoAdsRewardDelayInterMinutes(), 0);
    receive("INTERSTITIAL_CHALLENGE_1201", 3);
    EXPECT_EQ(Settingan::getAdsInterstitialChallenge(1201), 3);
    EXPECT_EQ(Settingan::getAdsInterstitialChallenge(1204), 1);
    // The dots are dropped, so "1.2.3" is 123. The longer one would be 202612260112, too large for
    // an int, and the default stands.
    for (const auto& [sent, read] : std::map<std::string, int>{{"1.2.3", 123}, {"2026.12.260112", 2020010101}}) {
        receive("SUPPORTED_VERSION", sent);
        EXPECT_EQ(Settingan::getSupportedVersion(), read) << sent;
    }
    receive("LINK_YOUTUBE", "");
    EXPECT_EQ(Settingan::getLinkYoutube(), "");
    receive("BANNER_GAME_ENABLE", 0);
    EXPECT_EQ(Settingan::getBannerGameEnable(), 0);
    GlobalClass::MODE_APP = GlobalClass::MODE_DEVELOPMENT;
    EXPECT_EQ(Settingan::getBannerGameEnable(), 1);
}

TEST_F(Settings, ARotationWithoutNetworksIsOff) {
    receive("ADS_ROLLING_REWARD_ENABLE", 1);
    EXPECT_TRUE(Settingan::getAdsRollingRewardEnable());
    receive("ADS_ROLLING_REWARD", "3--5");
    // The empty place between the two dashes counts as network 0.
    EXPECT_EQ(Settingan::getAdsRollingReward(), (std::vector{3, 0, 5}));
    receive("ADS_ROLLING_REWARD", "");
    EXPECT_TRUE(Settingan::getAdsRollingReward().empty());
    EXPECT_FALSE(Settingan::getAdsRollingRewardEnable());
}

TEST_F(Settings, ChallengeCoinsGrowWithTheLevel) {
    world.create("runtime").add<ClassRuntime>().level = 7;
    EXPECT_EQ(Settingan::getBonusChallengeCoin(), 170);
    receive("BONUS_CHALLENGE_COIN", 50);
    // Ten coins are added per level: 50 + 7 * 10 = 120. A touch earns a tenth of that, a penalty
    // goal a fifth.
    EXPECT_EQ(Settingan::getBonusChallengeCoin(), 120);
    EXPECT_EQ(Settingan::getBonusChallengeCoinPerTouch(), 12);
    EXPECT_EQ(Settingan::getBonusChallengeCoinPerGolPinalti(), 24);
}

TEST_F(Settings, AnOfflineStartHasWhatTheLastOneWithTheServerLeft) {
    receive("HARGA_STYLE", 800);
    receive("LINK_SOSMED", "https://a.example");
    Settingan::SaveSettinganArr();
    // Each name is preceded by a semicolon, also the first.
    EXPECT_EQ(store.getSettingan("META"), ";HARGA_STYLE;LINK_SOSMED");
    receive("HARGA_SHOOT", 1);                      // came later: not in the list
    Settingan::mapSetting["HARGA_STYLE"] = "900";   // a live change waits for the next start
    EXPECT_EQ(Settingan::getHargaStyle(), 800);

    Settingan::mapSetting.clear();
    // Its name is still in the list, but the value is gone. Reading must then give the default,
    // not an empty link.
    store.deleteData("SETTINGAN_LINK_SOSMED");
    Settingan::ReadSettinganArr();
    EXPECT_EQ(Settingan::getHargaStyle(), 800);
    EXPECT_EQ(Settingan::getHargaShoot(), 1000);
    EXPECT_EQ(Settingan::getLinkSosmed(), Settingan::LINK_SOSMED_DEFAULT);
}

TEST_F(Settings, ShowTheirValuesAndSourcesToDevelopers) {
    receive("HARGA_STYLE", 800);
    const std::string all = Settingan::Describe();
    EXPECT_NE(all.find("HARGA_STYLE = 800   server   coins for five style items\n"), all.npos) << all;
    EXPECT_NE(all.find("ENABLE_SOUND_YEL = 1   default\n"), all.npos);
}
