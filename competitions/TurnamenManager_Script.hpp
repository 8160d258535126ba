#pragma once
#include <string>

#include "competitions/ClassTurnamen.hpp"
#include "competitions/CupScreen.hpp"

/// Cups: three group matches, quarter-final, semi-final and final. Their draw and their screen; the end of a match
/// moves the team on.
class TurnamenManager_Script : public CupScreen {
public:
    static inline Instance<TurnamenManager_Script> instance;
    static constexpr int LEVEL_PENYISIHAN_1 = ClassTurnamen::LEVEL_PENYISIHAN_1,
                         LEVEL_PENYISIHAN_2 = ClassTurnamen::LEVEL_PENYISIHAN_2,
                         LEVEL_PENYISIHAN_3 = ClassTurnamen::LEVEL_PENYISIHAN_3,
                         LEVEL_PEREMPAT_FINAL = ClassTurnamen::LEVEL_PEREMPAT_FINAL,
                         LEVEL_SEMI_FINAL = ClassTurnamen::LEVEL_SEMI_FINAL, LEVEL_FINAL = ClassTurnamen::LEVEL_FINAL;
    static constexpr int MINIMUM_POIN_LOLOS_GROUP = ClassTurnamen::MINIMUM_POIN_LOLOS_GROUP;
    static std::string GetLevelName(int level) { return ClassTurnamen::GetLevelName(level); }

    // ---- the screen
    void Load();   ///< the current cup, half a second later
    void Klik_Play();
    void Klik_Restart_Confirm_Yes();
    void Klik_Piala(const ClassPiala& piala);
    using CupScreen::LoadPialaUI;
    void LoadPialaUI(const ClassPiala& piala);   ///< the way to it, into the popup
    void SelectMatchTurnamen(TurnamenItem_Script&) {}
    void Klik_Play_Test();   ///< for developers: the teams of the next match, but no match
    void Test_Reload() { Load(); }

    // ---- where the team stands
    void GetCurrentState();
    std::string GetCurrentLevelName();
    void ResetTurnamen();

    // ---- the draw. It is stored with the first result; until then each load draws anew.
    std::string GenerateStrukturTurnamen(int timKita);   ///< gives it as it would be stored
    void ReadStrukturTurnamen();
    static void SaveStrukturTurnamen(), ResetStrukturTurnamen();
    static void SaveStrukturAfterMatch(const ClassMatch& /*match*/) { SaveStrukturTurnamen(); }

    static constexpr const char* DELIMITER_TIM = "xCTx";
    static inline int turnamenTimKita = 0;
    static inline int turnamenFinalTim = 0, turnamenSemiFinalTim = 0, turnamenQuarterFinalTim = 0;   ///< opponents
    static inline Teams turnamenPenyisihanTimArr;   ///< those in the group, which is played from the last to the first

    // ---- from the scene
    Ref<Widget> txtGroupScore, txtGroupMinimumScore;
    std::vector<Ref<TurnamenItem_Script>> arrTurnamenItem;
    Ref<Widget> outOfGroup;   ///< the line from the group to the quarter-final

private:
    Routine LoadTurnamen();
    bool ReadPlayableDraw();
    void ShowCup();
    Results ResultsOfThisTime() const;
    void ShowGroupPoints(const Results& results);
    void ShowOthers(const Results& results);
    Teams CompleteGroup(Teams group) const;
    static std::string StructureText();

    Run loading;
};
