/*
 * Loads an Appnext interstitial on request and reports what happens to it; no event here starts
 * another load, so ReloadInterstitial has to be called again for the next one.
 */
#include "monetisation/networks/AppNext_Script.hpp"

#include "monetisation/CustomApp_Script.hpp"

static auto appNextExposed = Exposed<AppNext_Script>("AppNext_Script");

void AppNext_Script::onEnable() {
    account = CustomApp_Script::APP_NEXT_SDK_KEY;
    // ShowInterstitial returns false from here until a new load has succeeded.
    interstitial.Release();
}

void AppNext_Script::ReloadInterstitial() {
    interstitial.Load({AdvertFormat::Interstitial, account}, [](AdvertEvent event) {
        using enum AdvertEvent;
        Report(event, {{Loaded, "ads_appnext_interstitial_load_success"},
                       {Clicked, "ads_appnext_interstitial_clicked"},
                       {FailedToLoad, "ads_appnext_interstitial_error"},
                       {FailedToShow, "ads_appnext_interstitial_error"}});
        // Both failures share one analytics name, and these log lines tell them apart.
        if (event == FailedToLoad) logLine("AppNext Error no fill");
        if (event == FailedToShow) logLine("AppNext Error not shown");
    });
}
