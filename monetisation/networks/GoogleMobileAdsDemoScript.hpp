/*
 * Gives each of the three AdMob banners a record of its own and sends every request to show or
 * load one through the same private functions, so the shapes differ in their data and not in code.
 * Hiding goes straight to the record: it withdraws the wish and the visibility together and keeps
 * the slot. The records reach their ad units through member pointers, so the unit strings can be
 * filled in after construction. The interstitial and the rewarded advert have bare slots instead
 * of such a record.
 */
#pragma once
#include "monetisation/networks/AdvertNetwork.hpp"

/// AdMob: the network of every placement, and the one that steps in for all others.
class GoogleMobileAdsDemoScript : public AdvertNetwork, public RewardReload {
public:
    static inline Instance<GoogleMobileAdsDemoScript> instance;

    void ShowBannerStandardTop() { ShowBanner(standard, AdvertPlace::Top); }
    void ShowBannerStandardBottom() { ShowBanner(standard, AdvertPlace::Bottom); }
    void ShowBannerSmartTop() { ShowBanner(smart, AdvertPlace::Top); }
    void ShowBannerSmartBottom() { ShowBanner(smart, AdvertPlace::Bottom); }
    void ShowBannerSquareTop() { ShowBanner(square, AdvertPlace::Top); }
    void ShowBannerSquareBottom() { ShowBanner(square, AdvertPlace::Bottom); }
    void ShowBannerSquareCenter() { ShowBanner(square, AdvertPlace::Centre); }
    void HideBannerStandard() { standard.Want(false); }
    void HideBannerSmart() { smart.Want(false); }
    void HideBannerSquare() { square.Want(false); }
    void LoadBannerStandard() { RequestBanner(standard); }
    void LoadBannerSmart() { RequestBanner(smart); }
    void LoadBannerSquare() { RequestBanner(square); }

    void RequestInterstitial();
    void RestartInsterstitial(bool displaySoon);   ///< loads one unless one is loaded
    void ShowInterstitial();                       ///< now, or as soon as one has loaded
    void CreateAndLoadRewardedAd();
    void ShowRewardedAd();
    void DestroyAdsAll();   ///< the interstitial and the square banner

    void onStart() override;
    void onUpdate() override;

    std::string bannerStandard, bannerSmart, bannerSquare, interstitialKey, rewardKey;   ///< units, as at the start
    AdvertSlot interstitial, rewardedAd;
    bool insterstitialShowLater = false;

private:
    struct Banner {
        enum LoadState { NEVER_ASKED = -2, FAILED = -1, CHECKED = 0, LOADED = 1 };
        AdvertFormat format;
        // Points to the member and holds no copy of its text. It has to be applied to the owner,
        // which then yields the unit as it is at that moment, although the banners are built while
        // the strings are still empty.
        std::string GoogleMobileAdsDemoScript::* unit;
        const char *loaded, *failed, *opened, *closed;   // analytics events
        LoadState loadState = NEVER_ASKED;
        AdvertSlot view = {};
        bool wanted = false;
        // One assignment feeds both: `wanted` keeps the wish and the view gets the same value, so
        // they agree as long as changes go through here.
        void Want(bool yes) { view.SetVisible(wanted = yes); }
    };
    AdvertOrder OrderOf(AdvertFormat format, const std::string& unit) const;
    void RequestBanner(Banner& banner);
    void ShowBanner(Banner& banner, AdvertPlace place);
    void HearOfBanner(Banner& banner, AdvertEvent event);
    void HearOfInterstitial(AdvertEvent event);

    // `closed` is a null pointer here, so code that reports a closing has to allow for it.
    Banner standard{AdvertFormat::Banner,
                    &GoogleMobileAdsDemoScript::bannerStandard,
                    "ads_admob_banner_standard_load_success",
                    "ads_admob_banner_standard_load_failed",
                    "ads_admob_banner_standard_open",
                    nullptr};
    Banner smart{AdvertFormat::SmartBanner,
                 &GoogleMobileAdsDemoScript::bannerSmart,
                 "ads_admob_banner_smart_load_success",
                 "ads_admob_banner_smart_load_failed",
                 "ads_admob_banner_smart_open",
                 "ads_admob_banner_smart_closed"};
    // The seventh value sets loadState, so this banner starts as CHECKED (0) where the other two
    // start as NEVER_ASKED (-2). Values are matched by position: a field inserted before loadState
    // shifts them in all three lists.
    Banner square{AdvertFormat::SquareBanner,
                  &GoogleMobileAdsDemoScript::bannerSquare,
                  "ads_admob_banner_square_load_success",
                  "ads_admob_banner_square_load_failed",
                  "ads_admob_banner_square_open",
                  "ads_admob_banner_square_closed",
                  Banner::CHECKED};
    float bannerTimeToCheck = 0;
};
