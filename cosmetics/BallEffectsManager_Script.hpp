#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"

class OptionalSimple_Script;
class Widget;

/// What the pucks of table soccer trail behind them. All rows are free, and any number of them can be on.
class BallEffectsManager_Script : public Component {
public:
    static inline Instance<BallEffectsManager_Script> instance;
    static constexpr const char* TABLE = "BALL_EFFECTS_";   ///< + game id: the rows that are on, "0-2-5-"
    static constexpr std::array animasiSuksesLabelArr{
        "Fire Tail Effect", "Stone Ash Effect", "Fire Ball Effect",  "Dark Smoke Effect",
        "Electric Effect",  "Fire Orbs Effect", "Frozen Orbs Effect"};

    void Klik_Open();
    void Klik_Close();
    void Toggle(int index);
    void Load(int gameId);                       ///< takes the stored rows for what is played next
    void SetActiveData(std::string_view rows);   ///< in memory only
    void SaveActiveData() const;

    std::vector<int> selectedBallEffectsAnimasi;   ///< the rows that were on at the last Load
    std::vector<int> mapActiveData;                ///< those that are on now, in the order in which they came
    int activeGameId = 1203;
    bool modeMulti = true;   ///< several at once

    Ref<Object> popupBallEffects;
    Ref<Widget> parentUI;                     ///< holds the rows
    Ref<OptionalSimple_Script> rowTemplate;   ///< has a picture "logo"
    std::vector<std::string> arrLogo;
    std::vector<Ref<OptionalSimple_Script>> listUI;

private:
    void GetActiveData();
    void UpdateGUI();
};
