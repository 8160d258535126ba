/*
 * Orders and plays InMobi's adverts from three slots, with the placements and the audience copied
 * once at the start. LoadFirstAdverts is handed the first orders of the rewarded video and the
 * interstitial; later ones come from calls or, for rewarded videos, from the update. A miss leads
 * to a new video: ShowRewardBasedVideo reports it with AfterMiss, and onUpdate orders again once
 * IsDueAfter agrees.
 */
#include "monetisation/networks/InMobiAdsDemoScript.hpp"

#include "core/GlobalClass.hpp"
#include "monetisation/CustomApp_Script.hpp"

static auto inMobiExposed = Exposed<InMobiAdsDemoScript>("InMobiAdsDemoScript");

void InMobiAdsDemoScript::onStart() {
    placementIdBanner_Android = CustomApp_Script::placementIdBanner_Android;
    placementIdInterstitial_Android = CustomApp_Script::placementIdInterstitial_Android;
    placementIdRewards_Android = CustomApp_Script::placementIdRewards_Android;
    account = CustomApp_Script::inMobiAccount;
    // Any gender value but 0 goes out as GENDER_FEMALE. It is read once here, so a later change of
    // the profile does not reach the orders.
    audience = store().getProfileGender() == 0 ? "GENDER_MALE" : "GENDER_FEMALE";
    start(LoadFirstAdverts([this] { RequestRewardedVideo(); }, [this] { RequestInterstitial(); }));
}

void InMobiAdsDemoScript::onUpdate() {
    // initAdsDone is tested first, so IsDueAfter is not even asked before that.
    if (initAdsDone && IsDueAfter(Clock::delta)) RequestRewardedVideo();
}

void InMobiAdsDemoScript::RequestBanner(AdvertPlace place) {
    bannerAd.Load({AdvertFormat::Banner, placementIdBanner_Android, audience});
    bannerAd.MoveTo(place);
    bannerAd.SetVisible(true);
}

void InMobiAdsDemoScript::RequestInterstitial() {
    interstitialAd.Load(
        {AdvertFormat::Interstitial, placementIdInterstitial_Android, audience}, [this](AdvertEvent event) {
            if (event == AdvertEvent::Loaded && insterstitialShowLater) ShowInterstitial();
        });
}

void InMobiAdsDemoScript::RestartInsterstitial(bool displaySoon) {
    if (!interstitialAd.IsLoaded()) RequestInterstitial();
    insterstitialShowLater = displaySoon;
}

void InMobiAdsDemoScript::ShowInterstitial() {
    // An empty slot throws, while an advert that was ordered but cannot play yet is only logged.
    if (interstitialAd.IsEmpty()) throw std::runtime_error("none has been requested");
    if (!interstitialAd.Play()) logLine("Interstitial is not ready yet");
}

void InMobiAdsDemoScript::RequestRewardedVideo() {
    rewardedVideoAd.Load({AdvertFormat::Rewarded, placementIdRewards_Android, audience}, [](AdvertEvent event) {
        if (event == AdvertEvent::RewardEarned) logLine("InMobi - Rewards Success ");
        PayOn(event, "ads_reward_claimed_inmobi");
    });
}

bool InMobiAdsDemoScript::ShowRewardBasedVideo() {
    if (rewardedVideoAd.Play()) {
        timeToLoadRewardNext = 0;
        return true;
    }
    logLine("Rewarded video ad is not ready yet");
    AfterMiss();
    return false;
}
