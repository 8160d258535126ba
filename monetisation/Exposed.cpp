// The components of adverts, rewards and shop that have no source of their own, as scene and screen files name them.
#include "monetisation/AdsCustomManager_Script.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "monetisation/CoinManager_Script.hpp"
#include "monetisation/GoogleMobileAdsDemoScript.hpp"
#include "monetisation/RewardManager_Script.hpp"

static auto advertsExposed = Exposed<AdsManager_Script>("AdsManager_Script");
static auto houseAdvertsExposed = Exposed<AdsCustomManager_Script>("AdsCustomManager_Script");
static auto interstitialsExposed = Exposed<GoogleMobileAdsDemoScript>("GoogleMobileAdsDemoScript");
static auto shopExposed = Exposed<CoinManager_Script>("CoinManager_Script");
static auto rewardsExposed =
    Exposed<RewardManager_Script>("RewardManager_Script")
        .handler("Klik_Watch_VideoAds_ForAdditionalTime", &RewardManager_Script::Klik_Watch_VideoAds_ForAdditionalTime)
        .handler("Klik_Watch_VideoAds_ForPaketBanana", &RewardManager_Script::Klik_Watch_VideoAds_ForPaketBanana)
        .handler("Klik_Watch_VideoAds_ForAutoMovement", &RewardManager_Script::Klik_Watch_VideoAds_ForAutoMovement)
        .handler("Klik_Watch_VideoAds_ForGameDuration", &RewardManager_Script::Klik_Watch_VideoAds_ForGameDuration)
        .handler("Klik_Watch_VideoAds_ForOpportunity", &RewardManager_Script::Klik_Watch_VideoAds_ForOpportunity)
        .handler("Klik_Watch_VideoAds_Challenge", &RewardManager_Script::Klik_Watch_VideoAds_Challenge);
