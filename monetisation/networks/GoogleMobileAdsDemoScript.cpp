/*
 * Runs three banners, an interstitial and a rewarded video for AdMob. After the unit ids are
 * copied, LoadFirstAdverts loads the rewarded video and the interstitial, and then lets the timers
 * in onUpdate run. A banner is loaded when it is shown with an empty slot, and its events come
 * back through HearOfBanner. An interstitial that is asked for too early is remembered and shown
 * when it loads. The rewarded video is renewed by a timer that ShowRewardedAd sets.
 */
#include "monetisation/networks/GoogleMobileAdsDemoScript.hpp"

#include "core/GlobalClass.hpp"
#include "engine/scene/timer.hpp"
#include "monetisation/CustomApp_Script.hpp"

constexpr float kAdmobBannerCheck_s = 15;

static auto admobExposed = Exposed<GoogleMobileAdsDemoScript>("GoogleMobileAdsDemoScript");

void GoogleMobileAdsDemoScript::onStart() {
    bannerStandard = CustomApp_Script::bannerStandard;
    bannerSmart = CustomApp_Script::bannerSmart;
    bannerSquare = CustomApp_Script::bannerSquare;
    interstitialKey = CustomApp_Script::interstitialKey;
    rewardKey = CustomApp_Script::rewardKey;
    account = CustomApp_Script::ADMOB_APPID_Android;
    // Started last, since the orders read the ids copied above. The two steps are passed in
    // because the shared routine does not know how this network loads.
    start(LoadFirstAdverts([this] { CreateAndLoadRewardedAd(); }, [this] { RequestInterstitial(); }));
}

void GoogleMobileAdsDemoScript::onUpdate() {
    // Until the first loads are through, neither the banner check nor the reload time advances.
    if (!initAdsDone) return;
    if (hasPassed(bannerTimeToCheck, kAdmobBannerCheck_s)) {
        for (Banner* banner : {&square, &standard, &smart}) {
            if (banner->loadState != Banner::LOADED) continue;
            // Applies the wish to show or hide a second time, after HearOfBanner did so on
            // loading. CHECKED then keeps later rounds from repeating it until the banner loads
            // again.
            banner->Want(banner->wanted);
            banner->loadState = Banner::CHECKED;
        }
    }
    if (IsDueAfter(Clock::delta)) CreateAndLoadRewardedAd();
}

/// Without the player's consent adverts are not personalised.
AdvertOrder GoogleMobileAdsDemoScript::OrderOf(AdvertFormat format, const std::string& unit) const {
    // All formats other than the two named here share the banner test unit.
    const char* testUnit =
        format == AdvertFormat::Rewarded ? "test/rewarded"
        : format == AdvertFormat::Interstitial
            ? "test/interstitial"
            : "test/banner";
    // Only a stored consent of 1 gives npa=0; every other value gives npa=1. It is read for each
    // order, so a changed answer counts from the next load and not for adverts already in hand.
    return {format, UnitOrTest(unit, testUnit), store().getGdprConsent(0) == 1 ? "npa=0" : "npa=1"};
}

// Reaches the interstitial and the square banner; the other two banners and the rewarded video
// stay in their slots.
void GoogleMobileAdsDemoScript::DestroyAdsAll() {
    interstitial.Release();
    square.view.Release();
}

// ---- banners --------------------------------------------------------------------------------------------------------

void GoogleMobileAdsDemoScript::RequestBanner(Banner& banner) {
    // The unit is a pointer to a member, so the id is looked up at the time of the order. The
    // listener keeps a reference to the banner, which must therefore outlive its advert.
    banner.view.Load(OrderOf(banner.format, this->*banner.unit),
                     [this, &banner](AdvertEvent event) { HearOfBanner(banner, event); });
    banner.view.MoveTo(&banner == &square ? AdvertPlace::Centre : AdvertPlace::Top);
}

void GoogleMobileAdsDemoScript::ShowBanner(Banner& banner, AdvertPlace place) {
    // A banner that is loading or loaded is used again. The request must come before MoveTo, which
    // does nothing on an empty slot.
    if (banner.view.IsEmpty()) RequestBanner(banner);
    banner.view.MoveTo(place);
    banner.Want(true);
}

void GoogleMobileAdsDemoScript::HearOfBanner(Banner& banner, AdvertEvent event) {
    using enum AdvertEvent;
    // A click is reported under the name held in opened.
    Report(event,
           {{Loaded, banner.loaded}, {FailedToLoad, banner.failed}, {Clicked, banner.opened}, {Closed, banner.closed}});
    if (event == Loaded) {
        banner.loadState = Banner::LOADED;
        // The wish may have been made while the banner was still loading, so it is applied again
        // now. LOADED also marks the banner for the check in onUpdate.
        banner.Want(banner.wanted);
    }
    if (event == FailedToLoad) banner.loadState = Banner::FAILED;
    // The square and the smart banner empty their slots here, so that the next ShowBanner finds
    // nothing and requests a new one.
    if ((event == FailedToLoad || event == Closed) && &banner != &standard) banner.view.Release();
}

// ---- interstitial ---------------------------------------------------------------------------------------------------

void GoogleMobileAdsDemoScript::RequestInterstitial() {
    interstitial.Load(
        OrderOf(AdvertFormat::Interstitial, interstitialKey), [this](AdvertEvent event) { HearOfInterstitial(event); });
}

void GoogleMobileAdsDemoScript::RestartInsterstitial(bool displaySoon) {
    // An interstitial that is still loading is ordered anew; one that has loaded is kept.
    if (!interstitial.IsLoaded()) RequestInterstitial();
    insterstitialShowLater = displaySoon;
}

void GoogleMobileAdsDemoScript::ShowInterstitial() {
    // A miss becomes a wish for later: Play returns false, the flag is set, and the next Loaded
    // event shows the spot. A success clears the flag, so one wish gives one showing. No load is
    // ordered here.
    insterstitialShowLater = !interstitial.Play();
    if (insterstitialShowLater) logLine("Interstitial is not ready yet");
}

void GoogleMobileAdsDemoScript::HearOfInterstitial(AdvertEvent event) {
    using enum AdvertEvent;
    if (event == Loaded && insterstitialShowLater) ShowInterstitial();
    Report(event, {{Loaded, "ads_admob_interstitial_load_success"},
                   {Opened, "ads_admob_interstitial_open_success"},
                   {Closed, "ads_admob_interstitial_closed"}});
    // Nothing is loaded in its place here; with the slot empty, RestartInsterstitial will order a
    // new one.
    if (event == FailedToLoad || event == Closed || event == Clicked) interstitial.Release();
}

// ---- rewarded video -------------------------------------------------------------------------------------------------

void GoogleMobileAdsDemoScript::CreateAndLoadRewardedAd() {
    rewardedAd.Load(OrderOf(AdvertFormat::Rewarded, rewardKey), [](AdvertEvent event) {
        using enum AdvertEvent;
        Report(event, {{Loaded, "ads_admob_reward_load_success"},
                       {FailedToLoad, "ads_admob_reward_load_failed"},
                       {Opened, "ads_admob_reward_open"},
                       {FailedToShow, "ads_admob_reward_open_failed"}});
        // Pays when the reward is earned, independently of the reload timer, which has been
        // running since the video was started.
        PayOn(event, "ads_admob_reward_claimed_admob");
    });
}

void GoogleMobileAdsDemoScript::ShowRewardedAd() {
    // The 65 s count from the start of the showing, not from its close.
    if (rewardedAd.Play()) return AfterShow();
    logLine("Rewarded ad is not ready yet");
    // Replaces any wait already running. A miss 20 s after a showing brings the load forward to 30
    // s after it instead of 65, but each further miss starts the 10 s again.
    AfterMiss();
}
