#pragma once
#include <memory>
#include <string>
#include <vector>

class ClassTeam;

/// The rounds of a cup; and the game's first tournament, with keys of its own, which no screen starts.
class ClassTurnamen {
public:
    static constexpr int LEVEL_PENYISIHAN_1 = 0, LEVEL_PENYISIHAN_2 = 1, LEVEL_PENYISIHAN_3 = 2;   ///< the group
    static constexpr int LEVEL_PEREMPAT_FINAL = 3, LEVEL_SEMI_FINAL = 4, LEVEL_FINAL = 5;
    static constexpr int MINIMUM_POIN_LOLOS_GROUP = 5;   ///< points that leave the group
    static std::string GetLevelName(int level);

    // ---- the first tournament: its draw
    static inline std::vector<int> arrFinal, arrSemiFinal, arrQuarterFinal;   ///< pools of teams
    static inline int turnamenTimKita = 0;
    static inline int turnamenFinalTim = 0, turnamenSemiFinalTim = 0, turnamenQuarterFinalTim = 0;   ///< opponents
    static inline std::vector<int> turnamenPenyisihanTimArr;                                         ///< in the group
    static void initHashtable();
    static void GenerateStrukturTurnamen(int timKita);
    static void SaveTurnamenTimKita(int timVal);
    static int ReadTurnamenTimKita();   ///< 0 when none is stored
    static void SaveStrukturTurnamen(), ReadStrukturTurnamen(), ResetStrukturTurnamen();

    // ---- where it stands
    static constexpr int STATE_INIT = 0, STATE_DONE = 1;
    static inline int CURRENT_LEVEL = 0, CURRENT_STATE = STATE_INIT;
    static void SaveState(), ResetTurnamen();
    static void GetCurrentState();   ///< takes the level from the current competition
    static std::shared_ptr<ClassTeam> GetCurrentTimKita(), GetCurrentTimLawan();   ///< none when it is not loaded
    static std::string GetCurrentLevelName();
    static std::string GetCurrentLevelNamePlus();      ///< "Level 6  (final) : "
    static std::string GetCurrentLevelVersus();        ///< "BANDUNG VS MALANG !!"
    static std::string GetCurrentLevelDescription();   ///< both of them
    static std::string getStadion(int timKita, int timLawan, int level);

    // ---- in the store; each key ends in the tournament's mode
    static constexpr const char *TURNAMEN_TEAM_KITA = "TURNAMEN_TEAM_KITA_", *TURNAMEN_STRUKTUR = "TURNAMEN_STRUKTUR_",
                                *TURNAMEN_STATE = "TURNAMEN_STATE_";
    static constexpr const char *DELIMITER_STRUKTUR = "xCDx", *DELIMITER_TIM = "xCTx",
                                *TURNAMEN_STATE_DELIMITER = "xSDSx";
};
