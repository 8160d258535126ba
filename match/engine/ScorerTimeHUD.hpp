#pragma once
#include "engine/core.hpp"

class InGameExtended;
class InGameState_Script;

/// The match clock: turns seconds of open play into match time. What happens at a minute is its readers' affair.
class ScorerTimeHUD : public Component {
public:
    static inline Instance<ScorerTimeHUD> instance;
    static constexpr int GAME_DURASI_DEFAULT_INDEX = 0;
    static int ChosenDuration();   ///< how long a half lasts, for clock and menus: an index into arrPilihanDurasi

    void Reset();
    void SetMultiplierEffect();             ///< the speed of the chosen duration, or of the training
    void SetMultiplierEffect_Challenge();   ///< that of a golden moment

    void onStart() override;
    void onUpdate() override;

    float timeMatch = 0;            ///< s of play that have been counted
    int minutes = 0, seconds = 0;   ///< of the match
    float TRANSFORM_TIME = 1;       ///< scales each frame's time before it is counted
    float multiplier_effect = 45;   ///< match seconds in a second of play
    int pilih = 1;                  ///< the choice of duration that was applied last

private:
    Routine StartAsync();
    bool StandsStill() const;

    Ref<InGameState_Script> inGame;
    Ref<InGameExtended> inGameExtended;
};
