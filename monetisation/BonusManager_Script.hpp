#pragma once
#include <string>

#include "engine/core.hpp"

/// The server's date and the bonuses that depend on it.
class BonusManager_Script : public Component {
public:
    static inline Instance<BonusManager_Script> instance;
    std::string tanggal;      ///< the server's date of today; empty until it has come
    int GetDayNumOfBonus();   ///< on how many days the game has run

    void onStart() override { start(AskDate()); }

private:
    Routine AskDate();
    void CountDay();
};
