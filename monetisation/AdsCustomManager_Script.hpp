#pragma once
#include <string>

#include "engine/core.hpp"

class BundleMatch;

/// The house's own adverts.
class AdsCustomManager_Script : public Component {
public:
    static inline Instance<AdsCustomManager_Script> instance;
    bool enableIklanBundleMatch = false;   ///< one stands among the competitions
    bool isSpecificCountry = false;        ///< only for players there
    std::string specificCountry;
    Ref<BundleMatch> iklan;
    void Klik_Open_Ads() {}   ///< the full-screen one, when it is due
};
