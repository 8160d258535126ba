/*
 * Sends each request for a banner, an interstitial or a rewarded video to one advert network. A
 * show method takes the provider from the settings of the placement or from a rolling list,
 * OrAdmob replaces one that is switched off, and the helpers in mediation call the network; where
 * they give false, AdMob is called instead. Banner calls leave the network that served in
 * providerServing, which the hide methods read later. A rewarded video that does not start at once
 * leads to WaitForReward, which halts the game behind a popup until a video comes, the wait fails
 * or the player cancels.
 */
#include "monetisation/AdsManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "engine/device/machine.hpp"
#include "monetisation/AdvertPlayer.hpp"
#include "monetisation/CustomApp_Script.hpp"
#include "monetisation/networks/AppLovinNew_Script.hpp"
#include "monetisation/networks/AppNext_Script.hpp"
#include "monetisation/networks/FacebookAdsScript.hpp"
#include "monetisation/networks/GoogleMobileAdsDemoScript.hpp"
#include "monetisation/networks/InMobiAdsDemoScript.hpp"
#include "monetisation/networks/SmaatoAds.hpp"
#include "monetisation/networks/VidoraAds.hpp"

// clang-format off
static auto advertsExposed = Exposed<AdsManager_Script>("AdsManager_Script")
    .FIELD(ads_Google).FIELD(ads_Vidora).FIELD(ads_AppLovin).FIELD(ads_Inmobi).FIELD(ads_Smaato)
    .FIELD(ads_Facebook).FIELD(ads_AppNext).FIELD(enableAds_Vidora_Val_v2).FIELD(providerCurrent)
    .FIELD(popupWaiting)
    .HANDLER(Klik_CancelReward);
// clang-format on

namespace {
namespace mediation {

constexpr float kLongestWaitForVideo_s = 10;
constexpr int kMemoryForVidora_MB = 1500;

using Position = AdsManager_Script::BannerPosition;

GoogleMobileAdsDemoScript& Admob() { return *GoogleMobileAdsDemoScript::instance; }

/// The placement's own network, or the next of a list while networks take turns.
int Choose(int ofPlacement, bool rolling, const std::vector<int>& list, int& position) {
    // The position moves on only when the list is really used. A list of 1, 4, 6 with the position
    // starting at 0 gives 1, 4, 6 and then 1 again; with rolling off or an empty list the position
    // stays where it is.
    return rolling && !list.empty() ? list[size_t(position++) % list.size()] : ofPlacement;
}

/// Most networks have no banner for the centre.
template <class Network>
void AtEdge(Position posisi, void (Network::*top)(), void (Network::*bottom)()) {
    // The caller is not told that nothing was shown: for Smaato, ShowBannerBy still gives true, so
    // a centre banner does not move on to AdMob.
    if (posisi == AdsManager_Script::CENTER) return;
    (*Network::instance.*(posisi == AdsManager_Script::TOP ? top : bottom))();
}

// Each gives false when AdMob has to step in.

bool ShowBannerBy(int provider, Position posisi) {
    const bool top = posisi == AdsManager_Script::TOP;
    switch (provider) {
    case AdsProvider::SMAATO: AtEdge(posisi, &SmaatoAds::ShowBannerTop, &SmaatoAds::ShowBannerBottom); return true;
    case AdsProvider::FACEBOOK:
        // There is no check for the centre here, so CENTER is shown at the bottom.
        if (top) FacebookAdsScript::instance->ShowBannerTop();
        else FacebookAdsScript::instance->ShowBannerBottom();
        return true;
    // The position is not passed on, and the result of the attempt is dropped: AdMob does not step
    // in for Vidora.
    case AdsProvider::VIDORA: AdvertNetwork::Attempt("", [] { VidoraAds::instance->ShowAd_Banner(); }); return true;
    case AdsProvider::INMOBI:
        // Here the result of the attempt decides whether AdMob takes over.
        return AdvertNetwork::Attempt("Display Inmobi Banner Error ", [posisi] {
            AtEdge(posisi, &InMobiAdsDemoScript::LoadBannerStandardTop, &InMobiAdsDemoScript::LoadBannerStandardBottom);
        });
    case AdsProvider::APPLOVIN:
        if (posisi != AdsManager_Script::CENTER) AppLovinNew_Script::instance->ShowBanner(top);
        return true;
    default: return false;
    }
}

bool ShowInterstitialBy(int provider) {
    switch (provider) {
    case AdsProvider::SMAATO:   SmaatoAds::instance->RequestInterstitial(); return true;
    case AdsProvider::FACEBOOK: FacebookAdsScript::instance->ShowInterstitial(); return true;
    case AdsProvider::VIDORA:
        AdvertNetwork::Attempt("", [] { VidoraAds::instance->ShowAd_InterstitialVideo(); });
        return true;
    case AdsProvider::INMOBI:
        return AdvertNetwork::Attempt(
            "InMobi Interstitial Error ", [] { InMobiAdsDemoScript::instance->ShowInterstitial(); });
    case AdsProvider::APPLOVIN: return AppLovinNew_Script::instance->ShowInterstitial();
    case AdsProvider::APPNEXT:  return AppNext_Script::instance->ShowInterstitial();
    default:                    return false;
    }
}

bool ShowRewardBy(int provider) {
    switch (provider) {
    case AdsProvider::FACEBOOK: return FacebookAdsScript::instance->ShowRewardedVideo();
    case AdsProvider::VIDORA:   AdvertNetwork::Attempt("", [] { VidoraAds::instance->ShowAd_Rewarded(); }); return true;
    case AdsProvider::INMOBI:   return InMobiAdsDemoScript::instance->ShowRewardBasedVideo();
    case AdsProvider::APPLOVIN:
        // Asked first, so that without a video at hand the request goes to AdMob.
        if (!AppLovinNew_Script::instance->isRewardedAdAvailable()) return false;
        AppLovinNew_Script::instance->ShowRewardedAd();
        return true;
    // Smaato and AppNext have no case above, so a reward placed with them is served by AdMob.
    default: return false;
    }
}

}   // namespace mediation
}   // namespace

// ---- networks -------------------------------------------------------------------------------------------------------

void AdsManager_Script::onWake() { CustomApp_Script::Read(); }

void AdsManager_Script::onStart() {
    EnableAds_Google(true);
    if (Machine::memory_MB() > mediation::kMemoryForVidora_MB) EnableAds_Vidora(true);
    if (Settingan::getAdsProviderEnable_AppNext() == 1) EnableAds_AppNext(true);
    if (Settingan::getAdsProviderEnable_Facebook() == 1) EnableAds_Facebook(true);
    start(StartAsync());
}

// The waits build on each other: IsReady has to hold before the instance is asked for its
// connection, and the AdMob units are read from the settings only after that connection stands.
// They are replaced only if the setting equals kOwnUnits.
Routine AdsManager_Script::StartAsync() {
    co_await Until([] { return GlobalClass::ready; });
    co_await GameSeconds(1);
    co_await Until(FirebaseManagement::IsReady);
    co_await GameSeconds(1);
    co_await Until([] { return FirebaseManagement::instance->isConnected; });
    co_await GameSeconds(1);
    if (Settingan::getCustomAdmob() == CustomApp_Script::kOwnUnits)
        CustomApp_Script::ReplaceAdmobUnits(Settingan::getCustomAdmobContent());
}

// exchange stores the new state and returns the old one, so the network's object is touched only
// on a change. Switching on twice is therefore harmless, as with AppNext and Facebook, which both
// onStart and EnableNetworksOfSettings ask for.
void AdsManager_Script::Switch(bool& state, const Ref<Object>& network, bool val) {
    if (std::exchange(state, val) != val) network->setActive(val);
}

// Looks for the provider paired with true. With InMobi (5) off, the table holds (5, false),
// nothing matches and the answer is ADMOB (1). MOPUB has no entry, so it becomes AdMob too.
int AdsManager_Script::OrAdmob(int provider) const {
    const std::pair<int, bool> switches[] = {
        {AdsProvider::SMAATO, enableAds_Smaato_Val},     {AdsProvider::FACEBOOK, enableAds_Facebook_Val},
        {AdsProvider::VIDORA, enableAds_Vidora_Val_v2},  {AdsProvider::INMOBI, enableAds_Inmobi_Val},
        {AdsProvider::APPLOVIN, enableAds_AppLovin_Val}, {AdsProvider::APPNEXT, enableAds_AppNext_Val}};
    return std::ranges::count(switches, std::pair(provider, true)) ? provider : AdsProvider::ADMOB;
}

// ---- banners --------------------------------------------------------------------------------------------------------

void AdsManager_Script::ShowBannerStandard(BannerPosition posisi, int gameId) {
    if (!AdvertPlayer::Has(AdvertFormat::Banner)) return;
    providerCurrent =
        mediation::Choose(Settingan::getAdsBannerStandardChallengeProvider(gameId), Settingan::getAdsRollingEnable(),
                          Settingan::getAdsRollingBanner(), rollingBannerStandard);
    logLine("ShowBannerStandard [gameId][", gameId, "]::[provider][", providerCurrent, "]");
    // providerCurrent keeps the choice, providerServing the network that is really called. If 6 is
    // chosen while AppLovin is off, they are 6 and 1.
    providerServing = OrAdmob(providerCurrent);
    if (mediation::ShowBannerBy(providerServing, posisi)) return;
    // Has to be corrected before the fallback, or HideLastBanner would turn to the network that
    // failed.
    providerServing = AdsProvider::ADMOB;
    mediation::AtEdge(posisi, &GoogleMobileAdsDemoScript::ShowBannerStandardTop,
                      &GoogleMobileAdsDemoScript::ShowBannerStandardBottom);
}

void AdsManager_Script::ShowBannerSmart(BannerPosition posisi, int gameId) {
    if (!AdvertPlayer::Has(AdvertFormat::SmartBanner)) return;
    providerCurrent = Settingan::getAdsBannerSmartChallengeProvider(gameId);
    // Smart banners come from AdMob alone: a placement given to another network shows nothing.
    // providerServing is left as it was, so the hide methods still reach the banner before this
    // one.
    if (providerCurrent != AdsProvider::ADMOB || !enableAds_Admob_Val) return;
    providerServing = AdsProvider::ADMOB;
    mediation::AtEdge(
        posisi, &GoogleMobileAdsDemoScript::ShowBannerSmartTop, &GoogleMobileAdsDemoScript::ShowBannerSmartBottom);
}

void AdsManager_Script::ShowBannerSquare(BannerPosition posisi, int gameId) {
    if (!AdvertPlayer::Has(AdvertFormat::SquareBanner)) return;
    providerCurrent = Settingan::getAdsBannerSquareChallengeProvider(gameId);
    // Only Smaato and AdMob serve squares, so another network that is switched on also ends at
    // AdMob. Smaato gets no position.
    providerServing = OrAdmob(providerCurrent) == AdsProvider::SMAATO ? AdsProvider::SMAATO : AdsProvider::ADMOB;
    if (providerServing == AdsProvider::SMAATO) SmaatoAds::instance->ShowBannerSquare();
    else if (posisi == CENTER) mediation::Admob().ShowBannerSquareCenter();
    else
        mediation::AtEdge(posisi, &GoogleMobileAdsDemoScript::ShowBannerSquareTop,
                          &GoogleMobileAdsDemoScript::ShowBannerSquareBottom);
}

void AdsManager_Script::HideBannerSmart() { HideLastBanner(&GoogleMobileAdsDemoScript::HideBannerSmart); }
void AdsManager_Script::HideBannerSquare() { HideLastBanner(&GoogleMobileAdsDemoScript::HideBannerSquare); }

// The caller picks the format only for AdMob, as Facebook and Smaato each have a single
// HideBanner. With another network serving, or 0 before the first banner, nothing happens here.
void AdsManager_Script::HideLastBanner(void (GoogleMobileAdsDemoScript::*hideAtAdmob)()) {
    if (providerServing == AdsProvider::FACEBOOK && enableAds_Facebook_Val) FacebookAdsScript::instance->HideBanner();
    if (providerServing == AdsProvider::SMAATO && enableAds_Smaato_Val) SmaatoAds::instance->HideBanner();
    if (providerServing == AdsProvider::ADMOB && enableAds_Admob_Val) (mediation::Admob().*hideAtAdmob)();
}

// Goes by neither the switches nor providerServing, so it also reaches banners older than the last
// one. An instance may be absent, hence the checks.
void AdsManager_Script::HideBannerAll() {
    if (auto* network = GoogleMobileAdsDemoScript::instance.get()) {
        network->HideBannerStandard();
        network->HideBannerSmart();
        network->HideBannerSquare();
    }
    if (auto* network = SmaatoAds::instance.get()) network->HideBanner();
    if (auto* network = FacebookAdsScript::instance.get()) network->HideBanner();
    if (auto* network = InMobiAdsDemoScript::instance.get()) network->HideBannerStandard();
    if (auto* network = AppLovinNew_Script::instance.get()) network->HideBanner();
}

// ---- interstitials --------------------------------------------------------------------------------------------------

void AdsManager_Script::ShowInterstitial(int gameId) {
    if (!AdvertPlayer::Has(AdvertFormat::Interstitial)) return;
    // Kept local: writing it to providerServing would misdirect the next hiding of a banner.
    const int provider =
        mediation::Choose(Settingan::getAdsInterstitialChallenge(gameId), Settingan::getAdsRollingInterstitialEnable(),
                          Settingan::getAdsRollingInterstitial(), rollingInterstitial);
    if (!mediation::ShowInterstitialBy(OrAdmob(provider))) mediation::Admob().ShowInterstitial();
}

void AdsManager_Script::LoadInterstitial(int gameId) {
    // Goes by the placement's own network even while networks take turns, so loading does not use
    // up a turn of rollingInterstitial. Facebook and Smaato have no case and load AdMob's.
    switch (OrAdmob(Settingan::getAdsInterstitialChallenge(gameId))) {
    case AdsProvider::VIDORA:   return;   // loads by itself
    case AdsProvider::INMOBI:   return InMobiAdsDemoScript::instance->RestartInsterstitial(false);
    case AdsProvider::APPLOVIN: return AppLovinNew_Script::instance->ReloadInterstitial();
    case AdsProvider::APPNEXT:  return AppNext_Script::instance->ReloadInterstitial();
    default:                    return mediation::Admob().RestartInsterstitial(false);
    }
}

// ---- rewarded videos ------------------------------------------------------------------------------------------------

bool AdsManager_Script::IsRewardUnderWay() const { return waiting.running() || AdvertPlayer::instance->IsPlaying(); }

void AdsManager_Script::ShowReward(int gameId) {
    // Comes before Choose, so a refused request does not use up a turn.
    if (IsRewardUnderWay()) return;
    const int provider =
        OrAdmob(mediation::Choose(Settingan::getAdsRewardChallenge(gameId), Settingan::getAdsRollingRewardEnable(),
                                  Settingan::getAdsRollingReward(), rollingReward));
    if (!mediation::ShowRewardBy(provider)) mediation::Admob().ShowRewardedAd();
    // A video that is already playing needs no wait. The flag tells the routine whether to wait
    // for Vidora's own request or to load one from AdMob.
    if (!AdvertPlayer::instance->IsPlaying()) waiting.restart(WaitForReward(provider == AdsProvider::VIDORA));
}

/// The game waits with the player: a video never bursts in on a match that has gone on, and an offer that he has taken
/// is not lost because the last video was only a moment ago.
Routine AdsManager_Script::WaitForReward(bool byVidora) {
    standstill = slowTo(0);
    popupWaiting->setActive(true);
    if (byVidora) {
        // No time limit is given here, unlike for AdMob below; the player can still leave through
        // Klik_CancelReward.
        co_await Until([] { return !VidoraAds::instance->IsWaitingForRewarded(); });
    } else {
        mediation::Admob().CreateAndLoadRewardedAd();
        // Loading that ends early, with or without a video, ends the wait early; after 10 s it is
        // given up. IsLoaded then tells success from failure.
        co_await Until([] { return !mediation::Admob().rewardedAd.IsLoading(); }, mediation::kLongestWaitForVideo_s);
        if (mediation::Admob().rewardedAd.IsLoaded()) mediation::Admob().ShowRewardedAd();
    }
    // The hold on time and the popup go before the check, so the message does not appear over a
    // halted game.
    EndWait();
    if (!AdvertPlayer::instance->IsPlaying()) toast("UI_NO_VIDEO");
}

void AdsManager_Script::EndWait() {
    standstill.release();
    popupWaiting->setActive(false);
}

void AdsManager_Script::Klik_CancelReward() {
    // Ended first, so the routine cannot go on to show a video. It will not reach its own EndWait
    // either, which is why that is called here; without it the game would stay halted behind the
    // popup.
    waiting.end();
    EndWait();
    // Ending the routine does not touch the request that Vidora itself holds, so that is cancelled
    // separately.
    if (auto* network = VidoraAds::instance.get()) network->CancelRewarded();
}

// Only switches on: a setting other than 1 leaves a network as it is and does not stop one that
// already runs.
void AdsManager_Script::EnableNetworksOfSettings() {
    if (Settingan::getAdsProviderEnable_Inmobi() == 1) EnableAds_Inmobi(true);
    if (Settingan::getAdsProviderEnable_Smaato() == 1) EnableAds_Smaato(true);
    if (Settingan::getAdsProviderEnable_VidoraAds() == 1) EnableAds_Vidora(true);
    if (Settingan::getAdsProviderEnable_AppLovin() == 1) EnableAds_AppLovin(true);
    if (Settingan::getAdsProviderEnable_AppNext() == 1) EnableAds_AppNext(true);
    if (Settingan::getAdsProviderEnable_Facebook() == 1) EnableAds_Facebook(true);
}
