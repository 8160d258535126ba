#pragma once
#include "monetisation/networks/AdvertNetwork.hpp"

/// Appnext: one interstitial, loaded only when it is asked for.
class AppNext_Script : public AdvertNetwork {
public:
    static inline Instance<AppNext_Script> instance;

    void ReloadInterstitial();
    bool ShowInterstitial() { return interstitial.Play(); }

    void onEnable() override;

private:
    AdvertSlot interstitial;
};
