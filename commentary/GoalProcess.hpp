#pragma once
#include <string>
#include <utility>
#include <vector>

/// What the newspaper knows of a match, and what it writes.
class GoalProcess {
public:
    using Names = std::vector<std::string>;
    GoalProcess(std::string goalerKitaVal, std::string goalerLawanVal, std::string teamKita, std::string teamLawan,
                std::string pertandinganVal, Names arrPemainKita, Names arrPemainLawan)
        : goalerKita(std::move(goalerKitaVal)),
          goalerLawan(std::move(goalerLawanVal)),
          allTeam{std::move(teamKita), std::move(teamLawan)},
          pertandingan(std::move(pertandinganVal)),
          playerKita(std::move(arrPemainKita)),
          playerLawan(std::move(arrPemainLawan)) {}

    void setSoccerProp(int /*level*/) {}   ///< sample names of teams and stadiums

    int level = 0, poin = 0;
    bool reset = false;                    ///< the campaign has just been lost for good
    std::string goalerKita, goalerLawan;   ///< "Slamet : 12;Heru : 80"
    Names allTeam;                         ///< ours, theirs
    std::string pertandingan;              ///< the match's title
    Names playerKita, playerLawan;         ///< the keeper first
    Names arrStadion;

    std::string judul, narasi;   ///< headline and story
};
