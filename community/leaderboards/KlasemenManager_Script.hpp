#pragma once
#include "engine/core.hpp"

/// A competition's standings.
class KlasemenManager_Script : public Component {
public:
    int gameId = 0;                                   ///< whose rows it loads
    void Klik_KlasemenRealtime_SuccessActivate() {}   ///< its video has been seen: the rows are live
    void UpdateUI_IfAvailable() {}                    ///< shows the rows it has once more
};
