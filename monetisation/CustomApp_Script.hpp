#pragma once
#include <string>

/// What ties a build to its accounts with the advert networks. Each entry is a preference of the same name; none is
/// ever logged. The built-in ones have the networks' forms and belong to nobody.
struct CustomApp_Script {
    static constexpr int APP_ID = 401;
    static constexpr const char* APP_NAME = "ZQV_ANDROID_V2_";

    static inline std::string ADMOB_APPID_Android, bannerStandard, bannerSmart, bannerSquare, interstitialKey,
        rewardKey;
    static inline std::string VIDORA_APPID_Android;
    static inline std::string inMobiAccount, placementIdBanner_Android, placementIdInterstitial_Android,
        placementIdRewards_Android;
    static inline int publisherId = 0, spaceBannerId = 0, spaceBannerSquareId = 0,
                      spaceInterstitialId = 0;   ///< Smaato
    static inline std::string APP_NEXT_SDK_KEY;
    static inline std::string MaxSdkKey, InterstitialAdUnitId, RewardedAdUnitId, RewardedInterstitialAdUnitId,
        BannerAdUnitId, MRecAdUnitId;

    static constexpr int kOwnUnits = 99;   ///< what CUSTOM_ADMOB says when the operator has units of his own
    static void Read();                    ///< before the first network starts
    /// Five AdMob units, joined by "3RR3", take the place of the build's. Another number of them changes nothing.
    static void ReplaceAdmobUnits(const std::string& content);
};
