/*
 * Keeps three kinds of spot supplied, with a Cycle for each that holds its slot, its count of
 * failures and its pending retry. Load orders a spot and names Hear as its listener; Hear loads
 * the next one after a close or a failed showing, and leaves a failed load to LoadLater, which
 * waits first. Banners stand outside these cycles: they are loaded in Initialise and then shown or
 * hidden. The unit ids must be copied in onStart before Initialise places the first orders.
 */
#include "monetisation/networks/AppLovinNew_Script.hpp"

#include "monetisation/CustomApp_Script.hpp"

// The longest wait is therefore 2 to the power of 6, or 64 s.
constexpr int kMostDoublingsOfRetry = 6;

static auto appLovinExposed = Exposed<AppLovinNew_Script>("AppLovinNew_Script");

void AppLovinNew_Script::onStart() {
    InterstitialAdUnitId = CustomApp_Script::InterstitialAdUnitId;
    RewardedAdUnitId = CustomApp_Script::RewardedAdUnitId;
    RewardedInterstitialAdUnitId = CustomApp_Script::RewardedInterstitialAdUnitId;
    BannerAdUnitId = CustomApp_Script::BannerAdUnitId;
    MRecAdUnitId = CustomApp_Script::MRecAdUnitId;
    account = CustomApp_Script::MaxSdkKey;
    start(Initialise());
}

Routine AppLovinNew_Script::Initialise() {
    co_await NextFrame();
    initialised = true;
    logLine("MAX SDK Initialized");
    for (Cycle* cycle : {&interstitial, &rewarded, &rewardedInterstitial}) Load(*cycle);
    InitializeBannerAds(true);
    mrec.Load({AdvertFormat::SquareBanner, MRecAdUnitId});
    mrec.MoveTo(AdvertPlace::Bottom);
}

// ---- spots ----------------------------------------------------------------------------------------------------------

void AppLovinNew_Script::ReloadInterstitial() {
    // A spot that is still loading does not count as loaded, so it is replaced by a new order.
    if (initialised && !interstitial.advert.IsLoaded()) Load(interstitial);
}

void AppLovinNew_Script::Load(Cycle& cycle) {
    logLine(cycle.name, " : Loading...");
    // The listener keeps a reference to the cycle, so cycles must outlive their adverts; here they
    // are members of the component. The unit is read through its pointer at each load.
    cycle.advert.Load({cycle.format, *cycle.unit}, [this, &cycle](AdvertEvent event) { Hear(cycle, event); });
}

void AppLovinNew_Script::Hear(Cycle& cycle, AdvertEvent event) {
    switch (event) {
    case AdvertEvent::Loaded:
        cycle.retryAttempt = 0;
        // A retry still waiting would replace the spot that has just loaded. With the count at 0,
        // the next failure starts again from the shortest wait.
        cycle.retry.end();
        return logLine(cycle.name, " : Loaded");
    // Restarted on the cycle's own Run, so the wait of one kind does not disturb the others.
    case AdvertEvent::FailedToLoad: return cycle.retry.restart(LoadLater(&cycle));
    case AdvertEvent::FailedToShow: logLine(cycle.name, " : Failed to display"); return Load(cycle);
    case AdvertEvent::Closed:       return Load(cycle);
    case AdvertEvent::Opened:       return logLine(cycle.name, " : Displayed");
    case AdvertEvent::Clicked:      return logLine(cycle.name, " : Clicked");
    case AdvertEvent::RewardEarned:
        logLine(cycle.name, " : Received reward");
        // Told apart by address, not by format: the rewarded interstitial has the format Rewarded
        // too, but must not pay. The next load waits for Closed.
        if (&cycle == &rewarded) PayOn(event, "ads_applovin_reward_claimed_applovin");
        return;
    }
}

Routine AppLovinNew_Script::LoadLater(Cycle* cycle) {
    // The count rises before the shift: the first failure waits 2 s, the second 4 s, the sixth 64
    // s. Later ones stay at 64 because the exponent is capped.
    const int delay_s = 1 << std::min(kMostDoublingsOfRetry, ++cycle->retryAttempt);
    logLine(cycle->name, " : Load failed: no fill\nRetrying in ", delay_s, "s...");
    co_await GameSeconds(float(delay_s));
    Load(*cycle);
}

bool AppLovinNew_Script::Show(Cycle& cycle) {
    logLine(cycle.name, cycle.advert.IsLoaded() ? " : Showing" : " : Ad not ready");
    // When nothing is loaded this returns false and orders nothing; the next spot is left to Hear
    // and its retries.
    return cycle.advert.Play();
}

// ---- banners --------------------------------------------------------------------------------------------------------

void AppLovinNew_Script::InitializeBannerAds(bool top) {
    banner.Load({AdvertFormat::Banner, BannerAdUnitId});
    banner.MoveTo(top ? AdvertPlace::Top : AdvertPlace::Bottom);
    bannerLastIsTop = top;
}

void AppLovinNew_Script::ShowBanner(bool top) {
    if (!initialised) return;
    // A change of edge loads a new banner instead of moving the old one. This must come before
    // SetVisible, which acts on the advert that is in the slot at that moment.
    if (top != bannerLastIsTop) InitializeBannerAds(top);
    banner.SetVisible(true);
}

bool AppLovinNew_Script::ToggleMRecVisibility() {
    isMRecShowing = !isMRecShowing;
    mrec.SetVisible(isMRecShowing);
    return isMRecShowing;
}
