#pragma once
#include "engine/core.hpp"

/// The coin shop.
class CoinManager_Script : public Component {
public:
    static inline Instance<CoinManager_Script> instance;
    void UpdateHargaFromServer() {}   ///< takes the six prices from the settings
    void UpdateUINow() {}             ///< coins and items are shown anew in the next frame
};
