/*
 * Shows each placement by waiting for it: a routine asks Stock again and again until the slot is
 * loaded, and then shows it. Stock both answers and orders, so a slot that is neither loaded nor
 * loading gets a new order at the next question, with no separate handling of failures. Rewarded
 * videos also report to AdFinished_Rewarded, which tells a whole viewing from a skipped one.
 */
#include "monetisation/networks/VidoraAds.hpp"

#include "monetisation/CustomApp_Script.hpp"

constexpr float kVidoraAsksEvery_s = 0.25f, kVidoraBannerStays_s = 15;

static auto vidoraExposed =
    Exposed<VidoraAds>("VidoraAds")
        .FIELD(testMode)
        .FIELD(placementId_Banner)
        .FIELD(placementId_InterstitialOrVideo)
        .FIELD(placementId_Rewarded);

void VidoraAds::onStart() {
    account = gameId = CustomApp_Script::VIDORA_APPID_Android;
    StockBanner();
    StockVideo();
    StockRewarded();
}

bool VidoraAds::Stock(AdvertSlot& slot, AdvertFormat format, const std::string& placement,
                      AdvertSlot::Listener listener) {
    // An order on its way is left alone; otherwise each question, four a second for the banner,
    // would start the load anew.
    if (!slot.IsLoaded() && !slot.IsLoading())
        slot.Load({format, placement, testMode ? "test" : ""}, std::move(listener));
    return slot.IsLoaded();
}
bool VidoraAds::StockBanner() { return Stock(banner, AdvertFormat::Banner, placementId_Banner); }
bool VidoraAds::StockVideo() { return Stock(video, AdvertFormat::Interstitial, placementId_InterstitialOrVideo); }
bool VidoraAds::StockRewarded() {
    return Stock(rewarded, AdvertFormat::Rewarded, placementId_Rewarded,
                 [this](AdvertEvent event) { AdFinished_Rewarded(event); });
}

/// Nobody hides this banner, so it runs out as a spot does.
Routine VidoraAds::ShowAdWhenReady_Banner() {
    while (!StockBanner()) co_await GameSeconds(kVidoraAsksEvery_s);
    banner.SetVisible(true);
    co_await RealSeconds(kVidoraBannerStays_s);
    banner.Release();
}

Routine VidoraAds::ShowAdWhenReady_InterstitialVideo() {
    while (!StockVideo()) co_await GameSeconds(kVidoraAsksEvery_s);
    video.Play();
}

Routine VidoraAds::WaitForAd_Rewarded() {
    while (!StockRewarded()) co_await NextFrame();
    // Cleared before Play: a reward from the previous video would otherwise still count and
    // silence the line about skipping.
    finished = false;
    rewarded.Play();
}

void VidoraAds::AdFinished_Rewarded(AdvertEvent result) {
    // Stays true once set: RewardEarned followed by Closed leaves it so, and only a closing
    // without a reward before it is logged as skipped.
    finished = finished || result == AdvertEvent::RewardEarned;
    if (result == AdvertEvent::FailedToShow) logLine("Video failed to show");
    if (result == AdvertEvent::Closed && !finished) logLine("The player skipped the video - DO NOT REWARD!");
    PayOn(result, "ads_reward_claimed_vidora");
}
