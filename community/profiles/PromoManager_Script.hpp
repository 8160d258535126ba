#pragma once
#include "engine/core.hpp"

/// Promotions, shown after a match.
class PromoManager_Script : public Component {
public:
    static inline Instance<PromoManager_Script> instance;
    void Klik_Open();    ///< an advert first, then the promotions when there are any
    void Klik_Close();   ///< back to the menus
};
