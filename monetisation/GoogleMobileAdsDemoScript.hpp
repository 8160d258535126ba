#pragma once
#include "engine/core.hpp"

/// Full-screen adverts between two pages.
class GoogleMobileAdsDemoScript : public Component {
public:
    static inline Instance<GoogleMobileAdsDemoScript> instance;
    void ShowInterstitial() {}
    void DestroyAdsAll() {}
};
