// Which network serves what, the house's own advert, films, sponsors and the two missions.
#include <gtest/gtest.h>

#include "app/AppManager_Script.hpp"
#include "community/profiles/GameLain.hpp"
#include "competitions/OnFromHere.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/base/files.hpp"
#include "engine/ui/probe.hpp"
#include "engine/ui/widgets.hpp"
#include "engine/video/reel.hpp"
#include "engine/video/video.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/AdsCustomManager_Script.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "monetisation/CustomApp_Script.hpp"
#include "monetisation/Iklan.hpp"
#include "monetisation/RewardManager_Script.hpp"
#include "monetisation/VideoCustomManager_Script.hpp"
#include "monetisation/networks/AppLovinNew_Script.hpp"
#include "monetisation/networks/GoogleMobileAdsDemoScript.hpp"
#include "tests/engine/LoopbackServer.hpp"
#include "tests/matches/Hands.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {

/// The game in its menus, with every network's first adverts loaded.
class Adverts : public testing::Test {
protected:
    // The order counts: the scripted user is stopped before he can tap, the menus must be loaded
    // before the way into a match is ended, and the operator's setting has to stand before AdMob
    // is asked for an interstitial. The last 20 s let the first loads finish.
    void SetUp() override {
        bench.user->setEnabled(false);
        ASSERT_TRUE(bench.RunUntil([] { return shell().isAlreadyLoadGUI; }, 60));
        bench.Run(0.2f);
        bench.wayIn->endRoutines();
        Set("CUSTOM_ADMOB", "99");   // the operator has units of his own
        admob().RequestInterstitial();
        bench.Run(20);
    }
    void TearDown() override { EXPECT_EQ(faultsLogged(), 0); }

    static AdsManager_Script& adverts() { return *AdsManager_Script::instance; }
    static AdvertPlayer& player() { return *AdvertPlayer::instance; }
    static GoogleMobileAdsDemoScript& admob() { return *GoogleMobileAdsDemoScript::instance; }
    static AdsCustomManager_Script& house() { return *AdsCustomManager_Script::instance; }
    static AppManager_Script& shell() { return *AppManager_Script::instance; }
    static InGameState_Script& game() { return *InGameState_Script::instance; }
    static bool IsShown(std::string_view widget) { return Probe::find(widget) && Probe::find(widget)->shown(); }
    // Goes through the mapping that settings take from a received map, so a test exercises the
    // parsing of the text too and not just the field behind it.
    static void Set(const std::string& key, const std::string& value) {
        Settingan::mapSettingFromFirebase(std::map<std::string, std::string>{{key, value}}, key);
    }
    void Tap(std::string_view button, float within_s = 7) { bench.Tap(button, within_s, 0.6f); }
    // The 18 s give the networks just enabled time to load; a test that shows an advert sooner
    // could meet an empty network.
    void SwitchAllOn() {
        adverts().EnableAds_Smaato(true), adverts().EnableAds_Facebook(true), adverts().EnableAds_Inmobi(true);
        adverts().EnableAds_AppLovin(true);
        bench.Run(18);
    }
    // Gives "none" when no banner stands, so that both outcomes compare as plain text and a
    // failure names the unit. The short run lets a show or hide that was just asked for take
    // effect.
    std::string UnitOnShow(AdvertFormat format) {
        bench.Run(0.3f);
        const AdvertPtr banner = player().BannerOnShow(format);
        return banner ? banner->order.unit : "none";
    }

    MatchBench bench;
};

TEST_F(Adverts, BannersGoRoundTheNetworksThatAreOn) {
    SwitchAllOn();
    adverts().EnableAds_Vidora(false);
    Set("ADS_ROLLING_ENABLE", "1");
    // Eight entries, but nine units below, so the last show runs past the end of the list and
    // begins it again. Read from the start, 2, 6, 3 and 5 bring a banner of their own, while 1, 4,
    // 7 and the unreadable x end at the standard one.
    Set("ADS_ROLLING", "1-4-2-6-3-5-7-x");
    const std::string fallback = CustomApp_Script::bannerStandard;
    const std::string units[] = {
        fallback,
        fallback,
        text(CustomApp_Script::spaceBannerId),
        CustomApp_Script::BannerAdUnitId,
        Settingan::getFbBannerId(),
        CustomApp_Script::placementIdBanner_Android,
        fallback,
        fallback,
        fallback};
    for (const std::string& unit : units) {
        adverts().ShowBannerStandard(AdsManager_Script::TOP, 1001);
        EXPECT_EQ(UnitOnShow(AdvertFormat::Banner), unit) << adverts().providerCurrent;
        EXPECT_TRUE(IsShown("match-banner/standard"));
        // Hiding after each show proves that the banner of whichever network served is the one
        // taken away, since a leftover would still be found by UnitOnShow.
        adverts().HideBannerAll();
        EXPECT_EQ(UnitOnShow(AdvertFormat::Banner), "none") << adverts().providerCurrent;
    }
    // Rolling stays enabled here, so an empty list must lead to the standard banner and not to an
    // entry that does not exist.
    Set("ADS_ROLLING", "");
    adverts().ShowBannerStandard(AdsManager_Script::TOP, 1001);
    EXPECT_EQ(UnitOnShow(AdvertFormat::Banner), fallback) << "an empty list";
}

TEST_F(Adverts, TheBannerThatServedIsHiddenAndALateOneStaysAway) {
    // The number at the end of the key is the challenge that ShowBannerSquare gets below; a
    // setting for another challenge would not be consulted.
    Set("BANNER_SQUARE_CHALLENGE_0", "2");   // which is off
    adverts().ShowBannerSquare(AdsManager_Script::CENTER, 0);
    EXPECT_EQ(UnitOnShow(AdvertFormat::SquareBanner), CustomApp_Script::bannerSquare);
    // AdMob's npa flag asks for adverts that are not personalised, so it is the reverse of the
    // consent: a stored 1 gives npa=0, and every other value gives npa=1.
    EXPECT_EQ(player().BannerOnShow(AdvertFormat::SquareBanner)->order.extra,
              store().getGdprConsent(0) == 1 ? "npa=0" : "npa=1");
    adverts().HideBannerSquare();
    EXPECT_EQ(UnitOnShow(AdvertFormat::SquareBanner), "none");

    player().SetSupply(AdvertPlayer::Supply::Ready, 3);
    adverts().ShowBannerSmart(AdsManager_Script::BOTTOM, 1208);
    // Hidden in the same step in which it was asked for, so the banner has not arrived yet. The 20
    // s that follow leave it ample time to turn up, and it must remain hidden then.
    adverts().HideBannerSmart();
    bench.Run(20);
    EXPECT_FALSE(IsShown("banners/smart"));
}

TEST_F(Adverts, WithoutUnitsOfTheOperatorOnlyVideosCome) {
    SwitchAllOn();
    Set("CUSTOM_ADMOB", "0");
    // All eight provider numbers are tried because each could have its own way to a unit; with
    // CUSTOM_ADMOB at 0 none of them may put an interstitial or a banner on the screen.
    for (int provider = 1; provider <= 8; ++provider) {
        Set("INTERSTITIAL_CHALLENGE_0", text(provider));
        Set("BANNER_STANDARD_CHALLENGE_0", text(provider));
        adverts().ShowInterstitial(0);
        adverts().ShowBannerStandard(AdsManager_Script::TOP, 0);
        adverts().ShowBannerSquare(AdsManager_Script::CENTER, 0);
        bench.Run(1);
        EXPECT_FALSE(player().IsPlaying() || player().BannerOnShow(AdvertFormat::Banner) ||
                     player().BannerOnShow(AdvertFormat::SquareBanner))
            << provider;
    }
    const int before = store().GetCoin();
    // The setting stops interstitials and banners, but a video that the player asks for himself
    // still plays and pays.
    RewardManager_Script::instance->Klik_Watch_VideoAds_Training();
    Tap("reward/ok");
    EXPECT_GT(store().GetCoin(), before);
}

TEST_F(Adverts, EachNetworkPaysItsVideoOnceAndNoneASkippedOne) {
    SwitchAllOn();
    for (int provider = 1; provider <= 8; ++provider) {
        // The key ends in the id of the game in the context, so the provider under test serves the
        // reward video that is asked for next.
        Set(text("REWARD_CHALLENGE_", ClassRuntime::instance->gameId), text(provider));
        const int before = store().GetCoin();
        RewardManager_Script::instance->Klik_Watch_VideoAds_Training();
        Tap("reward/ok");
        RewardManager_Script::instance->Klik_Watch_VideoAds_Training();
        Tap("spot/skip");
        // Waits for the full length of a spot after the skip. A payment that is tied to the end of
        // the film and not to its being watched would arrive in this time and spoil the difference
        // below.
        bench.Run(AdvertPlayer::kSpot_s);
        EXPECT_EQ(store().GetCoin() - before, Settingan::getRewardAdsCoin_Training()) << provider;
    }
    // The loop has paid eight videos on this day, which is past the limit, so the button is gone
    // when the window opens.
    game().Klik_TrainingReward_Open();
    EXPECT_FALSE(game().BtnMoreCoinsOnTraining->activeSelf()) << "five a day";
    // The count belongs to the stored day; with a different text there, the next opening begins a
    // new count and the button returns.
    BonusManager_Script::instance->tanggal = "another-day";
    game().Klik_TrainingReward_Open();
    EXPECT_TRUE(game().BtnMoreCoinsOnTraining->activeSelf());
}

TEST_F(Adverts, AnInterstitialClosesAtOnceAndComesOnlyWhileItIsWanted) {
    adverts().ShowInterstitial(0);
    EXPECT_TRUE(player().IsPlaying());
    Tap("spot/close", 0.2f);
    // An advert may halt or slow the game's clock while it plays; after closing, time must run at
    // its normal rate again.
    EXPECT_EQ(Clock::scale, 1);

    adverts().ShowInterstitial(0);   // none is loaded now
    // This load succeeds after the moment for which the advert was wanted has passed, so it is
    // kept and does not break into what the player does now.
    adverts().LoadInterstitial(0);
    bench.Run(1);
    EXPECT_FALSE(player().IsPlaying());

    Set("INTERSTITIAL_CHALLENGE_0", "8");   // it has none before its first load: AdMob steps in
    adverts().ShowInterstitial(0);
    // AdMob's interstitial is no longer loaded, which shows that it was the one used in place of
    // provider 8.
    EXPECT_FALSE(admob().interstitial.IsLoaded());
    Tap("spot/close", 0.2f);

    // Asked directly and right after its request, AdMob's script holds on to the wish: nothing
    // plays in the same step, but the advert starts as soon as the load is done, here within 0.2
    // s.
    admob().RequestInterstitial();
    admob().ShowInterstitial();
    EXPECT_FALSE(player().IsPlaying());
    EXPECT_TRUE(bench.RunUntil([] { return player().IsPlaying(); }, 0.2f));
}

TEST_F(Adverts, AppLovinWaitsLongerAfterEachFailedLoad) {
    player().SetSupply(AdvertPlayer::Supply::Empty);
    adverts().EnableAds_AppLovin(true);
    // A reference, so that each wait below reads the live counter and not the value at this line.
    const int& failures = AppLovinNew_Script::instance->interstitial.retryAttempt;
    ASSERT_TRUE(bench.RunUntil([&] { return failures == 1; }, 1));
    // The wait doubles with each failure, 2 to the power of the count, and stops growing at the
    // sixth: 2, 4, 8, 16, 32, 64 and again 64 s. The limit of 70 s below has to exceed the longest
    // of them.
    for (const float wait_s : {2, 4, 8, 16, 32, 64, 64}) {
        const double since = Clock::now;
        // The capture copies the counter as it is when the wait begins; comparing the reference
        // with itself would never end the wait.
        ASSERT_TRUE(bench.RunUntil([&, before = failures] { return failures > before; }, 70));
        EXPECT_NEAR(Clock::now - since, wait_s, 0.15);
    }
    player().SetSupply(AdvertPlayer::Supply::Ready);
    // A wait of 64 s may still be running when supply returns, hence 65 s. The successful load
    // then sets the counter back to 0, so later failures begin with short waits again.
    EXPECT_TRUE(bench.RunUntil([&] { return failures == 0; }, 65));
}

TEST_F(Adverts, TheHouseAdvertComesThreeTimesAndPaysItsDownloadOnce) {
    // The country is compared with its case: "id" is refused and "ID" is accepted.
    store().setCountry("id");
    EXPECT_FALSE(house().Klik_Open_Ads());
    store().setCountry("ID");
    house().modeIklan = AdsCustomManager_Script::MODE_IKLAN_VIDEO;
    house().video.clear();
    EXPECT_FALSE(house().Klik_Open_Ads()) << "no film";
    // An advert that could not be shown leaves no time of play, so it uses up neither the pause
    // nor one of the three showings.
    EXPECT_EQ(house().GetLastPlay(), 0);

    house().modeIklan = AdsCustomManager_Script::MODE_IKLAN_RAW;
    // Moves the last showing into the past instead of running the clock for minutes. No step runs
    // before the call that follows, so the border is exact: after 300 s it is refused, after 301 s
    // it comes.
    const auto lastSeen = [](int ago_s) {
        store().saveData(AdsCustomManager_Script::ADS_CUSTOM_LAST_PLAY, text(Clock::millis() - ago_s * 1000));
    };
    for (int time = 0; time < 3; ++time) {
        lastSeen(300);
        EXPECT_FALSE(house().Klik_Open_Ads());
        lastSeen(301);
        EXPECT_TRUE(house().Klik_Open_Ads());
        Tap("house/leave", 15);
    }
    // The pause is over again, so only the count of three can refuse this one.
    lastSeen(301);
    EXPECT_FALSE(house().Klik_Open_Ads());

    house().url = "file:///nothing";   // no browser is asked
    const int before = store().GetCoin();
    // The button is used twice, yet the sum below contains the 1500 coins once.
    for (int time = 0; time < 2; ++time) {
        house().isOnTesting = true;
        Tap("house/download", 10);
    }
    EXPECT_EQ(store().GetCoin() - before, 1500);
    for (const auto& [country, code] : {std::pair("IR", "fa"), {"SA", "ar"}, {"ID", "ID"}, {"BR", "pt-BR"}})
        EXPECT_EQ(AdsCustomManager_Script::LanguageOfCountry(country), code);
}

// A film that cannot be read becomes an empty text, which Reel::open refuses, so the tests fail at
// a check and not at an empty optional.
std::string ShippedFilm() { return readFile(SHIPPED "/house-advert.mp4").value_or(""); }

TEST(Film, HasPicturesThatMoveAndSound) {
    const auto reel = Reel::open(ShippedFilm());
    ASSERT_TRUE(reel);
    EXPECT_NEAR(reel->length(), 15, 0.2);
    const auto sound = reel->takeSound();
    // The sound is one run of samples with the channels interleaved, so the count is divided by
    // both. At 48,000 per second and two channels, 15 s would be 1,440,000 samples.
    EXPECT_NEAR(float(sound.size()) / Reel::kRate / Reel::kChannels, 15, 0.2);
    EXPECT_GT(std::ranges::max(sound), 0.1);
    const auto first = reel->pictureAt(0);
    // Each pixel takes four bytes.
    EXPECT_EQ(first.size(), size_t(4 * Reel::kWidth * Reel::kHeight));
    // At 0.01 s the first picture still stands. An empty answer tells the caller that there is
    // nothing new to draw, which spares a copy per frame.
    EXPECT_TRUE(reel->pictureAt(0.01f).empty());
    EXPECT_TRUE(reel->pictureAt(1) != first);
}

TEST(Film, NeverLeadsToOtherFiles) {
    // The playlist names the very film that opens in the test above, so the refusal comes from its
    // being a playlist and not from a missing file.
    EXPECT_FALSE(Reel::open("#EXTM3U\n#EXT-X-TARGETDURATION:15\n#EXT-X-MEDIA-SEQUENCE:0\n#EXTINF:15,\nfile://" SHIPPED
                            "/house-advert.mp4\n#EXT-X-ENDLIST\n"));
    EXPECT_FALSE(Reel::open("ffconcat version 1.0\nfile house-advert.mp4\n"));
    // A film cut off after 100 bytes and an empty one must yield no reel, as can happen when a
    // download breaks off.
    EXPECT_FALSE(Reel::open(ShippedFilm().substr(0, 100)));
    EXPECT_FALSE(Reel::open(""));
}

TEST_F(Adverts, TheMotivationalVideoPaysWhenItWasSeenWhole) {
    LoopbackServer server([](const std::string& request) {
        // The blank after /film makes the match exact; every other path gets a web page, as a
        // wrong link would.
        return page(request.starts_with("GET /film ") ? ShippedFilm() : "<html>");
    });
    VideoCustomManager_Script& video = *VideoCustomManager_Script::instance;
    Set("VID_MOTIVATIONAL_CUSTOM_ENABLE", "1");
    video.enabled = true;
    RewardManager_Script::instance->Klik_Open();
    const int before = store().GetCoin();
    // Two links that must fail: one brings something that is no film, the other brings a real
    // film, but from the device and not over the network.
    for (const std::string& wrong : {server.link + "page", std::string("file://" SHIPPED "/house-advert.mp4")}) {
        video.url = wrong;
        Tap("earn/motivational");
        bench.Run(4);
        EXPECT_EQ(video.videoController->state(), VideoPlayer::State::Failed) << wrong;
        Tap("motivation/cancel");
    }
    video.url = server.link + "film";
    Tap("earn/motivational");
    bench.Run(4);
    EXPECT_GT(video.videoController->picturesShown(), 20);
    // Left after a few seconds; the 20 s that follow are longer than the film of 15 s, so a
    // payment made at its planned end would be noticed.
    Tap("motivation/cancel");
    bench.Run(20);
    EXPECT_EQ(store().GetCoin(), before);

    Tap("earn/motivational");
    // The limit must exceed the length of the film, because the reward window comes only after the
    // last picture.
    Tap("reward/ok", 20);
    EXPECT_EQ(store().GetCoin() - before, Settingan::getRewardMotivationalCoin());
    Tap("earn/motivational");
    EXPECT_FALSE(video.videoWindow->active()) << "not again so soon";
}

TEST_F(Adverts, ThreeChallengesOpenTheMatchesAndPayOnce) {
    Set("CBM_ENABLED", "1");
    // Clears the list of done challenges and both marks of the bonus, so the outcome does not
    // depend on an earlier run.
    shell().CmbListReset(), shell().CbmListGet(), shell().CbmSetLastBonusGive(""), shell().CbmSetTodayBonus("");
    Tap("home/play");
    EXPECT_FALSE(OnFromHere::HasOpened()) << "the competition that is opened next has nothing to do with PLAY";
    EXPECT_EQ(
        SplashManager_Script::instance->message, "Warm up with Super Challenge before you jump into Super Match!");
    EXPECT_TRUE(IsShown("warm-up/next-1"));
    const int before = store().GetCoin();
    for (const int challenge : {1206, 1, 1201}) {
        // The mission must still be open before each of the three is added; it would fail here if
        // fewer were enough.
        EXPECT_TRUE(shell().OnMisiLengkapiCbm);
        shell().CbmAddChallengeDone(challenge);
        shell().ChallengeBeforeMatchShow();
        shell().RevalidateCbm();
    }
    EXPECT_EQ(Probe::find("warm-up/label-3")->text(), "Volley Kick Ch.");
    Tap("warm-up/play-1204");
    EXPECT_FALSE(shell().formTimChallenge->active()) << "a fourth, beside the coins for three";
    EXPECT_FALSE(IsShown("warm-up/played-2"));
    Tap("warm-up/ok");
    // The bonus was collected by the tap before. This second look must find it given, so the
    // difference remains 1000.
    shell().RevalidateCbm();
    bench.Run(2);
    EXPECT_EQ(store().GetCoin() - before, 1000);
    Tap("competitions/open");
    EXPECT_FALSE(IsShown("missions/warm-up"));
}

TEST_F(Adverts, FiveChallengesPayOnceADay) {
    // Four are stored, so the first claim is refused and its message ends with the one that is
    // still wanting.
    store().saveData("CRW_LIST", "1201;1202;1203;1204");   // of an earlier run
    const int before = store().GetCoin();
    Tap("tabs/rank");
    Tap("claim-challenges");
    EXPECT_TRUE(SplashManager_Script::instance->message.ends_with(": 1."));
    shell().CrwAddChallengeDone(1205);
    Tap("claim-challenges");
    Tap("reward/ok");
    // Claims again past the button, which may be gone by now, to show that the method itself pays
    // no second time.
    shell().Klik_ClaimRewardOnChallenge();
    bench.Run(1);
    EXPECT_EQ(store().GetCoin() - before, Settingan::getRewardAdsCoin_ChallengeDaily());
    EXPECT_FALSE(IsShown("claim-challenges") || shell().CrwBelumAdaBonusToday());

    // Reading also trims a list that has grown too long: of these seventeen the store keeps the
    // first thirteen. Of the eight stored afterwards, the list in memory keeps the last six, 1203
    // to 1208.
    store().saveData("CRW_LIST", "1;2;3;4;5;6;7;8;9;10;1201;1202;1203;1204;1205;1206;1207");
    shell().CrwListGet();
    EXPECT_EQ(store().getData("CRW_LIST", ""), "1;2;3;4;5;6;7;8;9;10;1201;1202;1203");
    store().saveData("CRW_LIST", "1201;1202;1203;1204;1205;1206;1207;1208");
    shell().CrwListGet();
    EXPECT_EQ(shell().crwListChallenge, std::vector({1203, 1204, 1205, 1206, 1207, 1208}));
}

TEST_F(Adverts, OtherGamesGetTheirRowsOnce) {
    GameLain::listGameLain.clear();
    // With no other games there is nothing to offer, so the window does not open at all.
    game().Click_Game_Lain();
    EXPECT_FALSE(game().popupGameLain->active());
    GameLain::listGameLain = {{"a", "Drums", "", "", 1}, {"b", "Kites", "", "", 2}};
    game().Click_Game_Lain();
    Tap("other-games/close");
    // A game put in front after the rows were built neither adds a row nor shifts the texts: there
    // are still two, and the first still says Drums.
    GameLain::listGameLain.insert(GameLain::listGameLain.begin(), {"c", "Marbles", "", "", 0});
    game().Click_Game_Lain();
    EXPECT_EQ(game().listGameLainRow.size(), 2u);
    EXPECT_EQ(Probe::find("game-1/words")->text(), "Drums");
    Tap("other-games/continue");
    EXPECT_FALSE(game().popupGameLain->active());
}

TEST(Sponsors, TakeTurnsInAMatchPastADamagedRowAndARemoval) {
    MatchBench bench;
    ASSERT_TRUE(bench.RunUntil([] { return GlobalClass::ready; }, 10));
    // Builds a row as it is stored: xCCx parts the fields and xRRx ends the row. Counted from 0,
    // the mode is field 5 and the period is field 10, the 7 that is checked below.
    const auto row = [](const char* message, const char* mode) {
        return text(
            message, "xCCx", message, "xCCxxCCxxCCxxCCx", mode, "xCCxxCCxxCCx0xCCx23xCCx7xCCx1xCCx5xCCxxCCxxRRx");
    };
    // Five rows go in and three come out. The one whose mode is no number and the one cut after
    // two fields are skipped, without a logged fault and without harm to the rows behind them.
    // They are stored before the kick-off so that the match finds them.
    store().saveData("iklan", row("First sponsor", "3") + row("Damaged", "x") + "cutxCCxoffxRRx" +
                                  row("At breaks", "0") + row("Second sponsor", "3"));
    bench.KickOff();
    ASSERT_EQ(Iklan::listIklan.size(), 3u);
    EXPECT_EQ(Iklan::listIklan[0].periodic, 7);
    const auto shows = [&](std::string_view message) {
        // The widget is looked up once, when the wait begins, and is used without a check, so the
        // strip must exist by then.
        return bench.RunUntil(
            [&, strip = Probe::find("sponsor/only-words")] { return strip->shown() && strip->text() == message; }, 30);
    };
    EXPECT_TRUE(shows("First sponsor"));
    EXPECT_TRUE(shows("Second sponsor"));
    Iklan::listIklan.pop_back();
    // Follows the removal at once, so that the turns are no longer counted over the longer list;
    // the next to come is the first sponsor again.
    Iklan::Reindex();
    EXPECT_TRUE(shows("First sponsor"));
    EXPECT_EQ(faultsLogged(), 0);
}

}   // namespace
