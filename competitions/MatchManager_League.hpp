#pragma once
#include <array>
#include <string>
#include <vector>

#include "competitions/LigaPutaranResult.hpp"
#include "engine/core.hpp"

class MatchItem_Script;
class OptionalHelper_Script;
class Popup;
class Scroll;
class Widget;

/// Fields of the competition hub: a league season's points, the rank they lead to, and the seasons that are over.
struct LeagueBook {
    static constexpr const char* TABLE_LIGA_SCORE = "TABLE_LIGA_SCORE_";
    static std::string PointsKey(int gameId, int team);   ///< under which the store has a team's points
    float rank1Prosentase = 55, rank2Prosentase = 45, rank3Prosentase = 40;   ///< percent of 3 points a team
    static inline int rank1Score = 64, rank2Score = 54, rank3Score = 48;      ///< points; of the league opened last
    std::array<int, 3> PointsForTrophies(int teams) const;                    ///< gold, silver, bronze
    /// The best trophy that can still be won, and what it takes: "8 points to gold". Empty when there is none.
    std::string Outlook(int teams, int points, int weeksLeft) const;
    Ref<Widget> rank1ScoreText, rank2ScoreText, rank3ScoreText;
    Ref<Widget> rankScoreResultText, rankRankResultText, rankSisaResultText;   ///< points, rank, weeks left
    Ref<Widget> seasonNumber, outlookText;

    std::vector<LigaPutaranResult> listPiala;               ///< the archive that is shown
    std::vector<Ref<OptionalHelper_Script>> arrLigaPiala;   ///< a button for each of its first seasons
    static constexpr const char* arrPialaJenis[] = {"arrPialaJenis_0", "arrPialaJenis_1", "arrPialaJenis_2"};

    Ref<Popup> popupDetailPialaLiga;   ///< one season of it, week by week
    Ref<Scroll> parentMatchItem;
    Ref<MatchItem_Script> matchItemTemplate;
    std::vector<Ref<MatchItem_Script>> listLiga_MatchItem;
    Ref<Widget> pialaDetailLiga_ScoreTxt, pialaDetailLiga_RankTxt;
};
