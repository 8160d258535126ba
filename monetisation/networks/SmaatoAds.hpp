#pragma once
#include "monetisation/networks/AdvertNetwork.hpp"

/// Smaato: one banner of either shape, and interstitials that are loaded when they are to be shown.
class SmaatoAds : public AdvertNetwork {
public:
    static inline Instance<SmaatoAds> instance;

    void ShowBannerTop() { ShowBanner(AdvertFormat::Banner, spaceBannerId, AdvertPlace::Top); }
    void ShowBannerBottom() { ShowBanner(AdvertFormat::Banner, spaceBannerId, AdvertPlace::Bottom); }
    void ShowBannerSquare() { ShowBanner(AdvertFormat::SquareBanner, spaceBannerSquareId, AdvertPlace::Top); }
    void HideBanner();
    void RequestInterstitial();   ///< loads and shows

    void onStart() override { start(StartWhenReady()); }
    void onUpdate() override;

    static inline int publisherId = 0, spaceBannerId = 0, spaceBannerSquareId = 0, spaceInterstitialId = 0;

private:
    Routine StartWhenReady();
    void ShowBanner(AdvertFormat format, int space, AdvertPlace place);

    AdvertSlot banner, interstitial;
    float timeToCheck = 0;
    bool isBannerEverRequested = false;   // and not hidden since
    bool currentAdShow = false;
};

/// A test banner of Smaato that reloads itself every minute. No scene of the game carries it.
class InterfaceSoma : public Component {
public:
    void onUpdate() override;
    bool ran = false;

private:
    Routine KeepReloading();
    AdvertSlot banner;
};
