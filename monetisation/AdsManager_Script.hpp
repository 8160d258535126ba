#pragma once
#include "engine/core.hpp"
#include "monetisation/AdvertPlayer.hpp"

/// Adverts of all networks. A placement is a game id.
class AdsManager_Script : public Component {
public:
    static inline Instance<AdsManager_Script> instance;
    static constexpr int ADS_BABAK_1 = 100000,
                         ADS_BABAK_2 = 200000;   ///< added to it for the banners of the two halves
    static constexpr int TOP = 0, BOTTOM = 1, CENTER = 2;

    void ShowBannerStandard(int /*posisi*/, int /*placement*/) {}
    void ShowBannerSquare(int /*posisi*/, int /*placement*/) {}
    void HideBannerSmart() {}
    void HideBannerSquare() {}
    void HideBannerAll() {}
    void LoadInterstitial(int /*placement*/) {}
    void ShowInterstitial(int /*placement*/) {}

    /// Plays a video; one that is seen whole is paid by the reward sink. One request at a time.
    void ShowReward(int placement);
    bool IsRewardUnderWay() const { return rewarded != nullptr; }
    void Klik_CancelReward();   ///< while the video has not come yet
    Ref<Object> popupWaiting;   ///< until it has

    // ---- networks, on or off
    void EnableAds_Inmobi(bool /*on*/) {}
    void EnableAds_Smaato(bool /*on*/) {}
    void EnableAds_Vidora(bool /*on*/) {}
    void EnableAds_AppLovin(bool /*on*/) {}
    void EnableAds_AppNext(bool /*on*/) {}
    void EnableAds_Facebook(bool /*on*/) {}

private:
    void HearOfReward(AdvertEvent event);
    Routine WaitForReward();
    void EndWait();
    void GiveUpReward();

    AdvertPtr rewarded;
    Run waiting;
    TimeHold standstill;
};
