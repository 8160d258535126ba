#pragma once
#include "engine/core.hpp"

class GoogleMobileAdsDemoScript;

/// The networks, as the server's settings number them.
struct AdsProvider {
    static constexpr int ADMOB = 1, SMAATO = 2, FACEBOOK = 3, VIDORA = 4, INMOBI = 5, APPLOVIN = 6, MOPUB = 7,
                         APPNEXT = 8;
};

/// Chooses the network for each advert that the game asks for. What a network cannot serve goes to AdMob.
/// A placement is a game id.
class AdsManager_Script : public Component {
public:
    static inline Instance<AdsManager_Script> instance;
    static constexpr int ADS_BABAK_1 = 100000,
                         ADS_BABAK_2 = 200000;   ///< added to it for the banners of the two halves
    enum BannerPosition { TOP = 0, BOTTOM = 1, CENTER = 2 };

    void ShowBannerStandard(BannerPosition posisi, int gameId);
    void ShowBannerSmart(BannerPosition posisi, int gameId);
    void ShowBannerSquare(BannerPosition posisi, int gameId);
    void HideBannerSmart(), HideBannerSquare();   ///< of the network that served the last banner
    void HideBannerAll();
    void LoadInterstitial(int gameId);
    void ShowInterstitial(int gameId);

    /// Plays a video; one that is seen whole is paid by the reward sink. One request at a time.
    void ShowReward(int gameId);
    bool IsRewardUnderWay() const;
    void Klik_CancelReward();   ///< while the video has not come yet
    void Klik_Test_Mediation() {}

    // ---- networks, on or off. A network starts when its object is switched on.
    void EnableAds_Google(bool val) { Switch(enableAds_Admob_Val, ads_Google, val); }
    void EnableAds_Vidora(bool val) { Switch(enableAds_Vidora_Val_v2, ads_Vidora, val); }
    void EnableAds_AppLovin(bool val) { Switch(enableAds_AppLovin_Val, ads_AppLovin, val); }
    void EnableAds_Smaato(bool val) { Switch(enableAds_Smaato_Val, ads_Smaato, val); }
    void EnableAds_Inmobi(bool val) { Switch(enableAds_Inmobi_Val, ads_Inmobi, val); }
    void EnableAds_AppNext(bool val) { Switch(enableAds_AppNext_Val, ads_AppNext, val); }
    void EnableAds_Facebook(bool val) { Switch(enableAds_Facebook_Val, ads_Facebook, val); }
    void EnableNetworksOfSettings();   ///< all that the server has switched on: once something has been played

    void onWake() override;
    void onStart() override;

    bool enableAds_Admob_Val = true, enableAds_Vidora_Val_v2 = true, enableAds_AppLovin_Val = false,
         enableAds_Smaato_Val = false, enableAds_Inmobi_Val = false, enableAds_AppNext_Val = false,
         enableAds_Facebook_Val = false;
    int rollingBannerStandard = 0, rollingInterstitial = 0, rollingReward = 0;   ///< requests that were taken in turn
    int providerCurrent = 0;                                                     ///< chosen for the last banner

    // ---- of the scene
    Ref<Object> ads_Google, ads_Vidora, ads_AppLovin, ads_Inmobi, ads_Smaato, ads_Facebook, ads_AppNext;
    Ref<Object> popupWaiting;   ///< until a video has come

private:
    static void Switch(bool& state, const Ref<Object>& network, bool val);
    Routine StartAsync();
    int OrAdmob(int provider) const;   // itself while it is switched on
    void HideLastBanner(void (GoogleMobileAdsDemoScript::*hideAtAdmob)());
    Routine WaitForReward(bool byVidora);
    void EndWait();

    int providerServing = 0;   // of the last banner
    Run waiting;
    TimeHold standstill;
};
