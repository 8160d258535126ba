#pragma once
#include "engine/core.hpp"

/// Adverts of all networks.
class AdsManager_Script : public Component {
public:
    static inline Instance<AdsManager_Script> instance;
    void HideBannerAll() {}
};
