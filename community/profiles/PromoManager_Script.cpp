#include "community/profiles/PromoManager_Script.hpp"

#include "app/AppManager_Script.hpp"
#include "monetisation/AdsManager_Script.hpp"

void PromoManager_Script::Klik_Open() {
    AdsManager_Script::instance->ShowInterstitial(1);
    Klik_Close();
}

void PromoManager_Script::Klik_Close() { AppManager_Script::instance->LoadAppMenu(true); }
