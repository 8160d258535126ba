// Shop and videos: the ways out where a match cannot go on without coins or items.
#include <gtest/gtest.h>

#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "monetisation/AdvertPlayer.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "monetisation/CoinManager_Script.hpp"
#include "monetisation/RewardManager_Script.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {

// Plays matches on a bench and works the shop, the videos and the bonuses mostly through their
// buttons, then compares coins, items, added time and the speed of the clock with what was bought
// or watched. The tests first bring the bench into a match and only then use the managers, which
// are shared instances reached through their classes. A test fixes the wallet first, so that the
// balance it expects is exact. Rewards come in two steps: the spot has to run out, and the player
// has to confirm it with ok.
class Rewards : public testing::Test {
protected:
    // Runs after each test, so a fault that was merely logged on the way fails a test whose own
    // expectations all held.
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static InGameState_Script& game() { return *InGameState_Script::instance; }
    static RewardManager_Script& rewards() { return *RewardManager_Script::instance; }
    // The wallet is moved by the difference, which is negative when it holds too much: from 500 to
    // 100 coins it adds -400.
    static void SetCoins(int coins) { store().AddCoin(coins - store().GetCoin()); }
    void Tap(std::string_view button, float within_s = 7) { bench.Tap(button, within_s, 0.6f); }
    // Sets the clock close to the end instead of playing up to it. The offer is not opened here:
    // the callers tap its watch button next.
    void ReachOfferOfMoreTime() {
        bench.KickOff();
        Settingan::mapSettingFromFirebase(std::map<std::string, std::string>{{"CUSTOM_ADMOB", "99"}}, "CUSTOM_ADMOB");
        game().bFirstHalf = 1;
        ScorerTimeHUD& clock = *ScorerTimeHUD::instance;
        clock.minutes = 88;
        // The shown time is timeMatch times multiplier_effect, so the wanted 5281 match seconds
        // are divided by it. That is one second into minute 88 and agrees with the minutes set
        // above.
        clock.timeMatch = (88 * 60 + 1) / clock.multiplier_effect;
    }

    MatchBench bench;
};

TEST_F(Rewards, ATiredSquadBuysStaminaAndKicksOff) {
    // The bench's user stays off while the test sets the scene and taps for itself. It is switched
    // on again at the two places where the match has to move on.
    bench.user->setEnabled(false);
    ASSERT_TRUE(bench.RunUntil(
        [] {
            return !PerformanceClass::instance->performanceKitaArr_Old.empty() &&
                   InGameState_Script::instance->OnGameMode;
        },
        120));
    for (int entry = 0; entry < int(PerformanceClass::kEntries); ++entry)
        PerformanceClass::instance->PerformancePlayerSubstract(ClassRuntime::instance->teamKitaId, entry, 5);
    game().avgPowerMinimum = 20;   // the scene refuses nobody
    game().CekStamina();
    // The stock is emptied, so that the 20 counted later can come from the purchases alone.
    store().SubStamina(store().GetStamina());
    // Four packs of five at 750 coins make 3000. The coin left over is needed, because a purchase
    // takes place only if the wallet holds more than the price.
    SetCoins(3001);
    bench.user->setEnabled(true);
    ASSERT_TRUE(bench.RunUntil([] { return game().popupPowerTooLow->active(); }, 60));
    bench.user->setEnabled(false);

    Tap("power-too-low/recharge");
    Tap("squad/buy");
    for (int pack = 0; pack < 4; ++pack) Tap("small/stamina");
    Tap("small/close");
    EXPECT_EQ(store().GetCoin(), 1);
    EXPECT_EQ(find<Text>("squad/stamina/count")->text(), "20");
    Tap("squad/top-up");
    Tap("game-menu/close");
    bench.user->setEnabled(true);
    // Two minutes on the clock prove that the topped-up squad was let through to the kick-off.
    EXPECT_TRUE(bench.RunUntil([] { return ScorerTimeHUD::instance->minutes >= 2; }, 60));
    EXPECT_FALSE(game().popupPowerTooLow->active());
}

TEST_F(Rewards, TheShopSellsFiveOrOneOrNothing) {
    bench.KickOff();
    CoinManager_Script& shop = *CoinManager_Script::instance;
    // Five units are sold if the coins exceed the price, else one unit if they exceed a fifth of
    // it, else none. With 750 coins at a price of 750 the five are refused and one costs 150,
    // which leaves 600. The fifth is a whole number: 1502 / 5 gives 300, so 400 coins leave 100.
    const struct {
        int price, coins, units, left;
    } cases[] = {{750, 751, 5, 1}, {750, 750, 1, 600}, {750, 151, 1, 1}, {750, 150, 0, 150}, {1502, 400, 1, 100}};
    for (const auto& [price, coins, units, left] : cases) {
        CoinManager_Script::HARGA_STYLE = price;
        SetCoins(coins);
        const int before = store().GetStyle();
        shop.Klik_TukarStyle();
        shop.Klik_TukarStyle();   // a double click buys once
        EXPECT_EQ(store().GetStyle() - before, units) << coins;
        EXPECT_EQ(store().GetCoin(), left) << coins;
        // Lets the lock against double clicks lapse, or the next case would buy nothing.
        bench.Run(0.4f);
    }
    // The price is static, so the 1502 of the last case would otherwise stay in force after the
    // loop.
    CoinManager_Script::HARGA_STYLE = 750;
    SetCoins(100'000);
    const int before = store().GetStyle();
    // Ten presses 0.2 s apart make five purchases of five units: every second press falls into the
    // lock of the one before.
    for (int press = 0; press < 10; ++press) shop.Klik_TukarStyle(), bench.Run(0.2f);
    EXPECT_EQ(store().GetStyle() - before, 25) << "who presses quickly buys on";

    shop.Klik_Open_ForSeconds(7);
    // The runs of 6.8 s and 0.4 s enclose the seven seconds at which the shop has to close by
    // itself.
    bench.Run(6.8f);
    EXPECT_TRUE(shop.popupCoinUtama->active());
    bench.Run(0.4f);
    EXPECT_FALSE(shop.popupCoinUtama->active());

    shop.Klik_Open_ForSeconds(7);
    shop.Klik_Close();
    shop.Klik_Open();
    // This goes beyond the seven seconds of the timed opening. A timer that outlived Klik_Close
    // would shut the shop that was opened by hand.
    bench.Run(7.5f);
    EXPECT_TRUE(shop.popupCoinUtama->active()) << "who opens it himself is not timed";
}

TEST_F(Rewards, EachItemOfTheTableIsSoldStoredAndShown) {
    bench.KickOff();
    bench.user->setEnabled(false);
    CoinManager_Script::instance->Klik_Open();
    for (const WalletItem& item : kWalletItems) {
        // An item without a price is not for sale and has no buy button to tap.
        if (!item.price) continue;
        SetCoins(CoinManager_Script::prices[item] + 1);
        const int owned = store().getDataInt(item.key, 0) + 5;
        Tap(text("big/", item.name, "/buy"));
        EXPECT_EQ(store().getDataInt(item.key, 0), owned) << item.name;
        EXPECT_EQ(find<Text>(text("big/", item.name, "/stock"))->text(), text(owned)) << item.name;
        const std::string price = find<Text>(text("small/", item.name, "/price"))->text();
        EXPECT_TRUE(price.starts_with("5 ") && price.find(Utiliti::ToThousandDelimited(item.price)) != price.npos)
            << item.name << ": " << price;
        // The squad panel has counters just for the items that can be used during a match.
        if (item.inMatch) EXPECT_EQ(find<Text>(text("squad/kit/", item.name, "/count"))->text(), text(owned));
    }
}

TEST_F(Rewards, AWholeSpotBringsMoreTimeOnce) {
    ReachOfferOfMoreTime();
    const float before = game().additionalTime;
    const int coins = store().GetCoin();
    Tap("popupAdditionalTime/watch");
    rewards().Klik_Watch_VideoAds_Training();   // asked for meanwhile: it changes nothing
    bench.Run(3.5f);
    // The spot is over, but nothing is granted and the clock stands still until ok is tapped.
    EXPECT_EQ(game().additionalTime, before);
    EXPECT_EQ(Clock::scale, 0);
    Tap("reward/ok");
    EXPECT_EQ(game().additionalTime, 20);
    EXPECT_EQ(Clock::scale, 1);

    // Puts the old value back, so that a second grant would show as 20 again.
    game().additionalTime = before;
    rewards().Klik_Finished_Video_Ads();   // a network that tells it twice
    EXPECT_EQ(game().additionalTime, before);
    EXPECT_EQ(store().GetCoin(), coins);
}

TEST_F(Rewards, ASkippedSpotBringsNothing) {
    ReachOfferOfMoreTime();
    const float before = game().additionalTime;
    Tap("popupAdditionalTime/watch");
    Tap("spot/skip");
    // Waits for the full length of a spot: one that ran on after the skip would open the reward by
    // now.
    bench.Run(AdvertPlayer::kSpot_s);
    EXPECT_FALSE(rewards().popupBonusOrRewardGet->active());
    Tap("popupAdditionalTimeBackup/continue");
    EXPECT_EQ(game().additionalTime, before);
    EXPECT_EQ(Clock::scale, 1);
}

TEST_F(Rewards, VideosRefillTheItemsAndSwitchOnSemiAuto) {
    bench.KickOff();
    game().ShowPerformanceControlUnderMessage();
    Tap("item-empty/pack");
    Tap("reward/ok");
    EXPECT_EQ(game().onePackCounter, 1);
    EXPECT_EQ(Clock::scale, 1);

    game().Klik_Control_Autonomous_Activate();
    Tap("semi-auto-offer/yes");
    // Saying yes merely starts the video; the mode is switched on by the ok that follows it.
    EXPECT_FALSE(game().ControlAutonomouslyActivated);
    Tap("reward/ok");
    EXPECT_TRUE(game().ControlAutonomouslyActivated && game().ControlAutonomouslyState);
    EXPECT_EQ(Clock::scale, 1);
}

TEST_F(Rewards, DurationsTrainingAndBonusOfferTheirVideos) {
    bench.KickOff();
    game().Klik_Game_Duration_Open();
    Tap("durations/longer");
    Tap("reward/ok");
    EXPECT_TRUE(game().GameDurationActivated);
    // Hands::Tap reports whether the button could be tapped, so false means that the offer is gone
    // once it was used.
    EXPECT_FALSE(Hands::Tap("durations/longer"));

    SetCoins(0);
    game().popupGameDuration->setActive(false);
    game().Klik_TrainingReward_Open();
    Tap("training/reward/more-coins");
    Tap("reward-popups/reward/ok");
    EXPECT_FALSE(Hands::Tap("training/reward/more-coins"));
    game().popupEndBonus->setActive(true);
    game().Klik_AfterMatchReward_Show();
    Tap("popupEndBonus/more-coins");
    Tap("reward-popups/reward/ok");
    EXPECT_FALSE(Hands::Tap("popupEndBonus/more-coins"));
    EXPECT_EQ(store().GetCoin(), Settingan::getRewardAdsCoin_Training() + Settingan::getRewardAdsCoin_AfterMatch());
}

TEST_F(Rewards, HourlyVideosKeepTheirWaitsAndTheirCap) {
    bench.KickOff();
    rewards().UpdateRewardOptionsStatus();
    // After two videos the wait is 2 minutes, after three it is 120. So 30 minutes after the
    // third, 90 remain, and after the full 120 the count starts afresh, with this video as number
    // 1.
    const struct {
        int seen, minutesAgo;
        std::string_view refusal;
        int seenAfter;
    } cases[] = {{2, 1, "in 1 min", 2}, {2, 2, "", 3}, {3, 30, "in 90 min", 3}, {3, 120, "", 1}};
    for (const auto& [seen, minutesAgo, refusal, seenAfter] : cases) {
        store().saveDataInt(RewardManager_Script::TABLE_FREKUENSI_ADS_DAILY, seen);
        rewards().watchVideoAdsLast = Clock::millis() - minutesAgo * 60000;
        SetCoins(0);
        rewards().Klik_Watch_VideoAds();
        if (refusal.empty()) Tap("reward/ok");
        else EXPECT_NE(SplashManager_Script::instance->message.find(refusal), std::string::npos) << refusal;
        EXPECT_EQ(store().GetCoin(), refusal.empty() ? Settingan::getRewardAdsCoin_Hourly() : 0);
        EXPECT_EQ(rewards().GetFrekuensiAdsDaily(), seenAfter);
    }
}

TEST_F(Rewards, ABonusIsPaidOnceHoweverOftenItIsClaimed) {
    bench.KickOff();
    BonusManager_Script& bonus = *BonusManager_Script::instance;
    SetCoins(0);
    for (int claim = 0; claim < 2; ++claim) {
        bonus.Klaim_Bonus_Welcome();
        bonus.Klaim_Bonus_Daily();
    }
    // The second round of claims must add nothing, so each bonus is in the sum once.
    EXPECT_EQ(store().GetCoin(), Settingan::getRewardAdsCoin_Welcome() + Settingan::getRewardAdsCoin_Daily());
}

TEST(ServerDate, IsAShortLineThatAltersNoPath) {
    EXPECT_TRUE(BonusManager_Script::IsDate("2026-01-05"));
    // Refused are an empty answer, steps out of a folder, slashes, markup, a line break, letters
    // in the middle and a text of 33 characters.
    for (const char* answer :
         {"", "../akun", "2026/01/05", "<html>", "2026\n01", "1xBDDBx2", "123456789012345678901234567890123"})
        EXPECT_FALSE(BonusManager_Script::IsDate(answer)) << answer;
}

}   // namespace
