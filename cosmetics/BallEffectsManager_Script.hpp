#pragma once
#include "cosmetics/OptionFamily.hpp"

/// What the pucks of table soccer trail behind them. All rows are free, and any number of them can be on.
class BallEffectsManager_Script : public OptionFamily {
public:
    static inline Instance<BallEffectsManager_Script> instance;
    BallEffectsManager_Script();

    void Klik_Open() override;
    void Klik_Close() override { popup->setActive(false); }
    void SetActiveData(std::string_view rows) { ReadActiveSet(rows); }   ///< in memory only

    std::vector<int> selectedBallEffectsAnimasi;   ///< the rows chosen at the last Load

private:
    void ApplyToGame() override;
};
