#pragma once
#include "monetisation/networks/AdvertNetwork.hpp"

/// InMobi: banners that show when they have loaded; a new rewarded video only after one was missed.
class InMobiAdsDemoScript : public AdvertNetwork, public RewardReload {
public:
    static inline Instance<InMobiAdsDemoScript> instance;

    void LoadBannerStandardTop() { RequestBanner(AdvertPlace::Top); }
    void LoadBannerStandardBottom() { RequestBanner(AdvertPlace::Bottom); }
    void HideBannerStandard() { bannerAd.Release(); }
    void RestartInsterstitial(bool displaySoon);   ///< loads one unless one is loaded
    void ShowInterstitial();                       ///< throws before the first has been asked for
    bool ShowRewardBasedVideo();

    void onStart() override;
    void onUpdate() override;

    std::string placementIdBanner_Android, placementIdInterstitial_Android, placementIdRewards_Android;
    AdvertSlot bannerAd, interstitialAd, rewardedVideoAd;
    bool insterstitialShowLater = false;

private:
    void RequestBanner(AdvertPlace place);
    void RequestInterstitial();
    void RequestRewardedVideo();

    std::string audience;   // goes with each order
};
