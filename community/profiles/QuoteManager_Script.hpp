#pragma once
#include "engine/core.hpp"

/// Sayings, shown before a match and in challenges.
class QuoteManager_Script : public Component {
public:
    static inline Instance<QuoteManager_Script> instance;
    void Klik_Reload() {}
    void Klik_Open() {}   ///< the popup, when there is one for the player's country
    void Klik_Close() {}
    void Klik_Open_Line() {}   ///< the bar of one line
    void Klik_Close_Line() {}
};
