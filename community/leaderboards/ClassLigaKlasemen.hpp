#pragma once
#include <map>
#include <vector>

#include "community/leaderboards/ScoreAgregat.hpp"
#include "engine/core.hpp"

class Widget;

/// Keeps the sums of a league's teams in the store; as a component, the row of one of them.
class ClassLigaKlasemen : public Component {
public:
    static constexpr std::string_view TABLE = "_KLASEMEN_DB_", SEPARATOR_KLASEMEN_ITEM = "xKLASx";
    static inline std::vector<Ref<ClassLigaKlasemen>> listKlasemen;
    static inline std::vector<ScoreLigaAgregat> listScoreLigaAgregatData;        ///< as last read
    static inline std::map<int, ScoreLigaAgregat> listScoreLigaAgregatDataMap;   ///< the same by team
    static inline bool isDatabaseChanged = false;

    static void SaveToDB(const std::vector<ScoreLigaAgregat>& list);
    static void ReadFromDB();
    void Klik_Liga_Klasemen_Info();

    ScoreLigaAgregat scoreLigaAgregat;
    int timId = 0;
    Ref<Widget> no, tim, asal, skorMatch, skorWin, skorDraw, skorLose, skorGM, skorGK, skorS, skorPoints, logo, bg;
    Ref<Object> klasemenObject;
};
