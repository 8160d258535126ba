/*
 * Runs the adverts of the Audience Network with placements read from the server's settings. Once
 * these are there, a rewarded video and an interstitial are loaded to be in hand, while banners
 * are loaded when asked for. A request to show at once sets a flag before the load, and the
 * listener uses it up when the advert has loaded. A closed interstitial is replaced immediately, a
 * rewarded video after the wait of RewardReload.
 */
#include "monetisation/networks/FacebookAdsScript.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "config/Settingan.hpp"
#include "content/ClassTeam.hpp"
#include "sidegame/LevelController.hpp"

static auto audienceNetworkExposed = Exposed<FacebookAdsScript>("FacebookAdsScript");

Routine FacebookAdsScript::StartWhenReady() {
    co_await GameSeconds(0.1f);
    // The placements must be filled before the first loads below, which use them in their orders.
    co_await Until([] { return FirebaseManagement::IsReady() && ClassTeam::isInitTimDone; });
    FB_BANNER_ID = Settingan::getFbBannerId();
    FB_INTERSTITIAL_ID = Settingan::getFbInterstitialId();
    FB_REWARD_ID = Settingan::getFbRewardsId();
    LoadRewardedVideo();
    LoadInterstitial();
}

void FacebookAdsScript::onUpdate() {
    // Stays false until AfterShow has planned a reload, so the first video comes from
    // StartWhenReady and not from this timer.
    if (IsDueAfter(Clock::delta)) LoadRewardedVideo();
}

/// The events of banners and interstitials go to the list of table soccer.
void FacebookAdsScript::ReportToTable(AdvertEvent event, Reports reports) {
    if (const char* name = NameOf(event, reports)) LevelController::FirebaseEventLogStatic(name);
}

void FacebookAdsScript::LoadBannerAndShowDirectly(AdvertPlace position) {
    // Set before the load, because the listener looks at it when Loaded arrives.
    isShowBannerAfterLoaded = true;
    LoadBanner(position);
}

void FacebookAdsScript::LoadBanner(AdvertPlace position) {
    adViewBanner.Load({AdvertFormat::Banner, UnitOrTest(FB_BANNER_ID, "test-image#0_1")}, [this](AdvertEvent event) {
        using enum AdvertEvent;
        ReportToTable(event, {{Loaded, "fb_ads_banner_load_success"},
                              {FailedToLoad, "fb_ads_banner_load_failed"},
                              {Opened, "fb_ads_banner_opened"},
                              {Clicked, "fb_ads_banner_click"}});
        // The flag is touched only on Loaded, and cleared there so that it serves one banner.
        if (event == Loaded && std::exchange(isShowBannerAfterLoaded, false)) adViewBanner.SetVisible(true);
    });
    // Has to follow Load: the place is set on the advert in the slot, which before the load would
    // be the old one.
    adViewBanner.MoveTo(position);
}

void FacebookAdsScript::LoadInterstitialAndShowDirectly() {
    isShowInsterstitialAfterLoaded = true;
    LoadInterstitial();
}

void FacebookAdsScript::LoadInterstitial() {
    const std::string placement = UnitOrTest(FB_INTERSTITIAL_ID, "test-video#0_2");
    interstitialAd.Load({AdvertFormat::Interstitial, placement}, [this](AdvertEvent event) {
        using enum AdvertEvent;
        ReportToTable(event, {{Loaded, "fb_ads_interstitial_load_success"},
                              {FailedToLoad, "fb_ads_interstitial_load_failed"},
                              {Opened, "fb_ads_interstitial_opened"},
                              {Clicked, "fb_ads_interstitial_click"}});
        // After a failed load the flag still stands, so the next interstitial that loads is shown
        // at once.
        if (event == Loaded && std::exchange(isShowInsterstitialAfterLoaded, false)) ShowInterstitial();
        // This load sets no flag, so the new interstitial normally waits in hand for
        // ShowInterstitial.
        if (event == Closed) LoadInterstitial();
    });
}

void FacebookAdsScript::LoadRewardedVideo() {
    rewardedVideoAd.Load({AdvertFormat::Rewarded, FB_REWARD_ID}, [this](AdvertEvent event) {
        if (event == AdvertEvent::Loaded) logLine("RewardedVideo ad loaded.");
        // Payment hangs on RewardEarned, not on Closed, so closing a video without having earned
        // the reward pays nothing.
        PayOn(event, "ads_reward_claimed_facebook");
        if (event != AdvertEvent::Closed && event != AdvertEvent::FailedToLoad) return;
        rewardedVideoAd.Release();
        // A failed load takes the same path as a closed video, so the next attempt also comes
        // after 65 s and not after the short wait.
        AfterShow();
    });
}
