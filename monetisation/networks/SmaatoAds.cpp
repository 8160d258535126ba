/*
 * Keeps one banner slot that every banner call loads anew, and an interstitial slot that plays as
 * soon as its order has loaded. The space numbers start as 0 and are copied only after both
 * Firebase and the storage report that they are ready. InterfaceSoma runs apart from this, with a
 * slot and an endless routine of its own.
 */
#include "monetisation/networks/SmaatoAds.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "engine/scene/timer.hpp"
#include "monetisation/CustomApp_Script.hpp"

constexpr float kSmaatoRefresh_s = 15, kSomaReload_s = 60;

static auto smaatoExposed = Exposed<SmaatoAds>("SmaatoAds");
static auto somaExposed = Exposed<InterfaceSoma>("InterfaceSoma");

Routine SmaatoAds::StartWhenReady() {
    co_await Until([] { return FirebaseManagement::IsReady() && StorageManager_Script::instance->isInitDone; });
    publisherId = CustomApp_Script::publisherId;
    spaceBannerId = CustomApp_Script::spaceBannerId;
    spaceBannerSquareId = CustomApp_Script::spaceBannerSquareId;
    spaceInterstitialId = CustomApp_Script::spaceInterstitialId;
    account = text(publisherId);
}

void SmaatoAds::onUpdate() {
    // The flag comes first, so the timer is not consulted while the banner is hidden. After that
    // its visibility is applied again every 15 seconds.
    if (isBannerEverRequested && hasPassed(timeToCheck, kSmaatoRefresh_s)) banner.SetVisible(currentAdShow);
}

void SmaatoAds::ShowBanner(AdvertFormat format, int space, AdvertPlace place) {
    currentAdShow = isBannerEverRequested = true;
    banner.Load({format, text(space), "coppa=0"});
    banner.MoveTo(place);
    banner.SetVisible(true);
}

void SmaatoAds::HideBanner() {
    currentAdShow = isBannerEverRequested = false;
    banner.SetVisible(false);
}

void SmaatoAds::RequestInterstitial() {
    interstitial.Load({AdvertFormat::Interstitial, text(spaceInterstitialId), "coppa=0"}, [this](AdvertEvent event) {
        // Other events do nothing here: after a failed load the next request is up to the caller.
        if (event == AdvertEvent::Loaded) interstitial.Play();
    });
}

void InterfaceSoma::onUpdate() {
    // exchange returns the old value while setting the new one, so the endless loop starts in the
    // first update and not again.
    if (!std::exchange(ran, true)) start(KeepReloading());
}

Routine InterfaceSoma::KeepReloading() {
    while (true) {
        banner.Load({AdvertFormat::Banner, "0"});
        banner.SetVisible(true);
        co_await RealSeconds(kSomaReload_s);
    }
}
