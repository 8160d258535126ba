#pragma once
#include "monetisation/networks/AdvertNetwork.hpp"

/// VidoraAds: three placements, each shown as soon as it is ready, however late. One request waits for each.
class VidoraAds : public AdvertNetwork {
public:
    static inline Instance<VidoraAds> instance;

    void ShowAd_Banner() { bannerWait.restart(ShowAdWhenReady_Banner()); }
    void ShowAd_InterstitialVideo() { videoWait.restart(ShowAdWhenReady_InterstitialVideo()); }
    void ShowAd_Rewarded() { rewardedWait.restart(WaitForAd_Rewarded()); }
    bool IsWaitingForRewarded() const { return rewardedWait.running(); }
    void CancelRewarded() { rewardedWait.end(); }

    void onStart() override;

    std::string gameId;
    bool testMode = false;
    std::string placementId_Banner = "banner", placementId_InterstitialOrVideo = "video",
                placementId_Rewarded = "rewardedVideo";

private:
    // Whether it is ready. One that is not even on its way is ordered.
    bool Stock(AdvertSlot& slot, AdvertFormat format, const std::string& placement, AdvertSlot::Listener listener = {});
    bool StockBanner(), StockVideo(), StockRewarded();
    Routine ShowAdWhenReady_Banner();
    Routine ShowAdWhenReady_InterstitialVideo();
    Routine WaitForAd_Rewarded();
    void AdFinished_Rewarded(AdvertEvent result);

    AdvertSlot banner, video, rewarded;
    Run bannerWait, videoWait, rewardedWait;
    bool finished = false;   // the last rewarded video was seen whole
};
