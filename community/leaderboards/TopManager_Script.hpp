#pragma once
#include "engine/core.hpp"

/// The best results in a challenge.
class TopManager_Script : public Component {
public:
    int gameId = 0;                                   ///< whose rows it loads
    void Klik_KlasemenRealtime_SuccessActivate() {}   ///< its video has been seen: the rows are live
    void SetGameId(int id) { gameId = id; }
};
