#pragma once
#include <string>

#include "content/ClassTeam.hpp"
#include "engine/core.hpp"

class BundleMatch;

/// What the next or current match is about: competition, both teams, who plays at home, level, round and names.
/// Nothing of it is stored; what a call does not name keeps its last value.
class ClassRuntime : public Component {
public:
    static inline Instance<ClassRuntime> instance;

    Ref<BundleMatch> currentMatch;
    int gameId = 0;   ///< of the competition or mode
    int tipe = 0;     ///< its second digit: 0 league, 1 cup, 2 challenge, 3 duel, 4 world cup
    int teamKitaId = -1, teamLawanId = -1;
    ClassTeamPtr teamKita, teamLawan;
    Ref<BundleTeam> teamBundleKita, teamBundleLawan;
    int kandang = 0;   ///< 0: the user's team plays at home, 1: the opponent
    int level = 0,
        levelMax = 0;   ///< the match within the competition, or the level of the challenge, and the last one
    int putaran = -1;   ///< round
    std::string namaStadion;
    std::string namaStadionKhusus;   ///< longer than one character: in place of both teams' stadiums
    std::string namaPertandingan;    ///< of the competition
    std::string namaLevel;           ///< round, competition or stadium, by type

    void SetCurrentMatch(BundleMatch& currentMatchVal);
    void SetGameId(int gameIdVal);
    void SetPropsKita(int teamKitaVal);
    void SetPropsLawan(int teamLawanVal);
    void SetProps(int teamKitaVal, int teamLawanVal, int levelVal, int levelMaxVal, int putaranVal);
    void ResetTimKita();
    void ResetTimLawan();
    void RefreshTeamContent();   ///< after the player has renamed somebody
    void SetLevel(int levelVal) { level = levelVal; }
    const std::string& getNamaLevel() const { return namaLevel; }
    std::string GetInfo() const;   ///< for the log

    // ---- choices of mode, in a numbering of their own
    static constexpr int TIPE_TURNAMEN = 0, TIPE_LIGA = 2, TIPE_CLASICO = 3;
    static constexpr int MODE_LIGA_1 = 1, MODE_LIGA_2 = 2;
    static constexpr int TURNAMEN_PIALA_SARDOVAN = 1, TURNAMEN_PIALA_GUBERNUR_KALTIM = 2;
    static constexpr int MODE_CLASSICO_TURNAMEN = 1, MODE_CLASSICO_LIGA = 2, MODE_CLASSICO_PERSAHABATAN = 3;
    static constexpr int LEVEL_PERSAHABATAN_SANTAI = 1, LEVEL_PERSAHABATAN_MIDDLE = 2, LEVEL_PERSAHABATAN_KERAS = 3;
    static inline int gameSubId = -1;
    static inline int modePilihanLiga = 1, modePilihanTurnamen = 1, modePilihanClassico = 2;
    static inline int classicoSpecialOnLigaOrTurnamen = 0;
    static std::string getSubTipe(int isClassico = 0);
    static std::string getMatchTitle();   ///< of the home screen's mode; empty when none is chosen

private:
    struct Side {
        int& id;
        ClassTeamPtr& team;
        Ref<BundleTeam>& record;
    };
    void SetSide(Side side, int id, bool atHome);
    void ChooseStadium(const Ref<BundleTeam>& home);
    std::string LevelName() const;
};
