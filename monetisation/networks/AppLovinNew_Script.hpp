#pragma once
#include "monetisation/networks/AdvertNetwork.hpp"

/// AppLovin MAX: always has a spot of each kind ready or on its way, and waits longer after each failed load.
class AppLovinNew_Script : public AdvertNetwork {
public:
    static inline Instance<AppLovinNew_Script> instance;

    void ShowBanner(bool top);
    void HideBanner() { banner.SetVisible(false); }
    bool ToggleMRecVisibility();   ///< the square banner; whether it is shown now
    bool ShowInterstitial() { return Show(interstitial); }
    void ReloadInterstitial();
    bool isRewardedAdAvailable() const { return rewarded.advert.IsLoaded(); }
    void ShowRewardedAd() { Show(rewarded); }
    void ShowRewardedInterstitialAd() { Show(rewardedInterstitial); }   ///< pays nothing

    void onStart() override;

    static inline std::string InterstitialAdUnitId, RewardedAdUnitId, RewardedInterstitialAdUnitId, BannerAdUnitId,
        MRecAdUnitId;
    struct Cycle {
        const char* name;
        AdvertFormat format;
        const std::string* unit;
        AdvertSlot advert = {};
        int retryAttempt = 0;   ///< loads that failed since the last good one
        Run retry = {};
    };
    Cycle interstitial{"Interstitial", AdvertFormat::Interstitial, &InterstitialAdUnitId},
        rewarded{"Rewarded", AdvertFormat::Rewarded, &RewardedAdUnitId},
        rewardedInterstitial{"Rewarded Interstitial", AdvertFormat::Rewarded, &RewardedInterstitialAdUnitId};
    bool bannerLastIsTop = true, isMRecShowing = false;

private:
    Routine Initialise();
    void InitializeBannerAds(bool top);
    void Load(Cycle& cycle);
    void Hear(Cycle& cycle, AdvertEvent event);
    Routine LoadLater(Cycle* cycle);
    bool Show(Cycle& cycle);

    AdvertSlot banner, mrec;
    bool initialised = false;
};
