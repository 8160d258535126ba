// The components of adverts that have no source of their own, as scene and screen files name them.
#include "monetisation/AdsCustomManager_Script.hpp"
#include "monetisation/GoogleMobileAdsDemoScript.hpp"
#include "monetisation/VideoCustomManager_Script.hpp"

static auto houseAdvertsExposed = Exposed<AdsCustomManager_Script>("AdsCustomManager_Script");
static auto interstitialsExposed = Exposed<GoogleMobileAdsDemoScript>("GoogleMobileAdsDemoScript");
static auto motivationalVideoExposed = Exposed<VideoCustomManager_Script>("VideoCustomManager_Script");
