#pragma once
#include <string>

#include "competitions/CupScreen.hpp"

class PialaDuniaItem_Script;

/// World-cup campaigns: three group rounds, each with its points to reach, then a knock-out of four matches. Their
/// draw and their screen; the end of a match moves the team on.
class PialaDuniaManager_Script : public CupScreen {
public:
    static inline Instance<PialaDuniaManager_Script> instance;
    /// Two qualifying rounds, the group of the best 32, the knock-out.
    static constexpr int PUTARAN_1 = 0, PUTARAN_2 = 1, PUTARAN_32 = 2, PUTARAN_16 = 3;
    static constexpr int LEVEL_PERDELAPAN_FINAL = 0, LEVEL_PEREMPAT_FINAL = 1, LEVEL_SEMI_FINAL = 2, LEVEL_FINAL = 3;
    static constexpr int putaranMinimumPointsNew[] = {7, 9, 5};   ///< points that pass each group round
    /// Keys of texts, by round: its name, and the title of its matches.
    static constexpr const char* arrPutaran[] = {
        "UI_ROUND_QUALIFY_1", "UI_ROUND_QUALIFY_2", "UI_ROUND_32", "UI_ROUND_16"};
    static constexpr const char* arrPutaranSchedule[] = {
        "LABEL_MATCH_SCHEDULE", "LABEL_MATCH_SCHEDULE", "UI_ROAD_TO_16", "UI_WORLD_CHAMPION"};
    using Fixtures = std::vector<std::string>;   ///< "31x0": the opponent, and 0 for at home or 1 for away

    // ---- where the team stands (PialaDuniaManager_Script.cpp)
    static std::string GetNamaPutaran(int putaran);
    static std::string GetLevelName(int level);      ///< in the knock-out; its first is told as the group stage
    static std::string KnockOutName(int level);      ///< the same, but its first is the round of 16
    static std::string GetInfoCapaian(int gameId);   ///< "team | round | Match 1"
    void GetCurrentState();
    std::string GetCurrentLevelName();
    int GetCurrentLawan() const;
    int GetMaximumMatchScheduleKualifikasi(int putaran) const;   ///< matches of a group round; -1 for the knock-out
    int HitungKualifikasiPoint() const;                          ///< won so far in the round being played
    int HitungKualifikasiMatchNum() const;                       ///< played so far in it
    int RepeatedFrom(int putaran, int level) const;              ///< by who loses that round in that match
    void ResetTurnamen(int putaran);                             ///< that round begins anew, and the whole draw goes
    void Klik_Play(), Klik_Restart_Confirm_Yes(), Klik_ResetAll();
    void Klik_Play_Test();   ///< for developers: the teams of the next match, but no match

    // ---- the draw. It is stored with the first result; until then each load draws anew.
    std::string GenerateStrukturTurnamen(int timKita);   ///< gives it as it would be stored
    void ReadStrukturTurnamen(), SaveStrukturTurnamen(), ResetStrukturTurnamen();
    void SaveStrukturAfterMatch(const ClassMatch& /*match*/) { SaveStrukturTurnamen(); }
    static Fixtures GetKandang(const Teams& arr);          ///< all at home
    static Fixtures GetKandangTandang(const Teams& arr);   ///< at home and away against each

    // ---- the screen (PialaDuniaManager_Screen.cpp)
    void Load() { LoadTurnamen(); }
    void Test_Reload() { LoadTurnamen(); }
    void LoadTurnamen();
    void UpdatePutaranStepView();
    void SelectMatchTurnamen(PialaDuniaItem_Script&) {}
    void Klik_Piala(const ClassPiala& piala);
    void Klik_Piala_Putaran(int posisi);   ///< the tab of a round
    void LoadPialaDetailUI(const ClassPiala& piala);

    int CURRENT_PUTARAN = PUTARAN_1;   ///< the round being played
    int MINIMUM_POIN = 7;              ///< points that pass it
    int ACHIEVEMENT_POIN = 0;          ///< points in it at the last load
    Fixtures turnamenKualifikasi_1_TimArr, turnamenKualifikasi_2_TimArr, turnamenKualifikasi_32_TimArr;
    static inline int turnamenTimKita = 0;
    static inline int turnamenPerdelapanFinalTim = 0, turnamenQuarterFinalTim = 0, turnamenSemiFinalTim = 0,
                      turnamenFinalTim = 0;   ///< opponents
    int putaranPiala = PUTARAN_1;             ///< the tab last shown of a trophy
    ClassPiala pialaCurrent;
    std::vector<Ref<PialaDuniaItem_Script>> fixtureRows;

    // ---- from the scene
    Ref<Widget> judulPutaranTxt, judulPutaranScheduleTxt;          ///< the round's name and title
    std::vector<Ref<Widget>> putaranPointer, arrPutaranStepMenu;   ///< by round: its mark, its step
    /// Each a pair: for a group round, for the knock-out.
    std::vector<Ref<Widget>> putaranTreeView, putaranTreeViewInfo, putaranTable;
    Ref<Widget> poinMinimumTxt, poinAchievementTxt;
    Ref<Widget> groupMembers, memberTemplate, fixtureList;
    Ref<Widget> groupTable;   ///< how the group has ended, until the knock-out begins
    Ref<PialaDuniaItem_Script> fixtureTemplate;
    std::vector<Ref<TurnamenItem_Script>> arrTurnamen16Item;
    std::vector<Ref<Widget>> arrPutaranPiala, trophyTabs;   ///< by round: the mark of its tab, the tab
    Ref<Widget> pialaContentKualifikasi, judulPutaranKualifikasiPiala, trophyFixtureList, pialaContentEnd;

private:
    struct Fixture {
        int team, away;
    };
    // ---- PialaDuniaManager_Script.cpp
    static int FirstRound();
    bool InKnockOut() const { return CURRENT_PUTARAN > PUTARAN_32; }
    std::vector<Fixture> FixturesOf(int round) const;
    std::string SpecialStadium() const;
    void SetUpNextMatch() const;
    void DrawKnockOut(const Teams& lastSixteen);
    std::string StructureText() const;
    bool IsDrawPlayable() const;
    bool ReadPlayableDraw();

    // ---- PialaDuniaManager_Screen.cpp
    void ShowRoundHead();
    void ShowKnockOut(Results results), ShowOthersOfKnockOut(const Results& results);
    void ShowGroupRound(const Results& results);
    void ShowGroupMembers(const std::vector<others::Place>& table);
    void ShowGroupPoints();
};
