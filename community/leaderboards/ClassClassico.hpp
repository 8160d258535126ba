#pragma once
#include <vector>

#include "community/leaderboards/ScoreAgregat.hpp"
#include "engine/core.hpp"

class ClassMatch;
class Widget;

/// The widgets of a row that shows the sums of a pair of teams.
struct PairSumsRow {
    Ref<Widget> no, tim_kita, tim_lawan, skor_vs, kontribusi, logo_kita, logo_lawan;
    Ref<Object> klasemenObject;
};

/// Keeps the sums of duels in the store.
class ClassClassico : public PairSumsRow {
public:
    static constexpr std::string_view TABLE = "_CLASSICO_DB_", SEPARATOR_KLASEMEN_ITEM = "xCLASSICOx";
    static std::vector<ClassClassico> listKlasemen;
    static inline std::vector<ScoreClassicoAgregat> listScoreAgregat;   ///< as last read, by `urutan`
    static inline bool isDatabaseChanged = false;

    static void SaveToDB(const std::vector<ScoreClassicoAgregat>& list);
    static void ReadFromDB();
    static std::string GetCurrentClassicoKey(int timKita, int timLawan) {
        return PairKeyed::getScoreKey(timKita, timLawan);
    }
    static std::string GetCurrentClassicoKey(const ClassMatch& match);

    ScoreClassicoAgregat scoreClassicoAgregat;
};

/// Keeps the sums of favourite matches in the store.
class ClassFavorit : public PairSumsRow {
public:
    static constexpr std::string_view TABLE = "_Favorit_DB_", SEPARATOR_KLASEMEN_ITEM = "xFavoritx";
    static std::vector<ClassFavorit> listKlasemen;
    static inline std::vector<ScoreFavoritAgregat> listScoreAgregat;   ///< as last read, by `urutan`
    static inline bool isDatabaseChanged = false;

    static void SaveToDB(const std::vector<ScoreFavoritAgregat>& list);
    static void ReadFromDB();
    static std::string GetCurrentFavoritKey(int timKita, int timLawan) {
        return PairKeyed::getScoreKey(timKita, timLawan);
    }
    static std::string GetCurrentFavoritKey(const ClassMatch& match);

    static inline ClassTeamPtr teamKita, teamLawan;
    static std::string GetCurrentLevelDescription();   ///< the caption of their match

    ScoreFavoritAgregat scoreFavoritAgregat;
};
