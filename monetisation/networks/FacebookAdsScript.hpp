#pragma once
#include "monetisation/networks/AdvertNetwork.hpp"

/// The Audience Network: a new banner for each request; an interstitial and a rewarded video in hand.
class FacebookAdsScript : public AdvertNetwork, public RewardReload {
public:
    static inline Instance<FacebookAdsScript> instance;

    void ShowBannerTop() { LoadBannerAndShowDirectly(AdvertPlace::Top); }
    void ShowBannerBottom() { LoadBannerAndShowDirectly(AdvertPlace::Bottom); }
    void LoadBannerAndShowDirectly(AdvertPlace position);
    void HideBanner() { adViewBanner.Release(); }   ///< also one that is still loading
    void LoadInterstitial(), LoadInterstitialAndShowDirectly();
    bool ShowInterstitial() { return interstitialAd.Play(); }
    void LoadRewardedVideo();
    bool ShowRewardedVideo() { return rewardedVideoAd.Play(); }

    void onStart() override { start(StartWhenReady()); }
    void onUpdate() override;

    std::string FB_BANNER_ID, FB_INTERSTITIAL_ID, FB_REWARD_ID;   ///< placements, from the server's settings
    AdvertSlot adViewBanner, interstitialAd, rewardedVideoAd;
    bool isShowBannerAfterLoaded = false, isShowInsterstitialAfterLoaded = false;

private:
    Routine StartWhenReady();
    void LoadBanner(AdvertPlace position);
    static void ReportToTable(AdvertEvent event, Reports reports);
};
