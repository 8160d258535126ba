#pragma once
#include <string>
#include <vector>

/// What the draws of cups and of the world cup do alike.
class CupDraw {
public:
    using Teams = std::vector<int>;   ///< team ids
    static constexpr const char *TURNAMEN_STRUKTUR = "TURNAMEN_STRUKTUR_", *DELIMITER_STRUKTUR = "xCDx";

    /// The size of the first group that has more than one team.
    static int GetNumOfGroupsMemberKualifikasi(const std::vector<Teams>& list, int def);
    /// Up to `num` opponents: the team's own group when it has one, else any of the candidates.
    static Teams GetKandidatKualifikasi(Teams arrTeamCalon, std::vector<Teams> arrGroupPredefined, int timKita,
                                        int num);
    static bool ValidateTeam(const Teams& arr);            ///< the game knows them all
    static std::string DrawKey(int gameId, int timKita);   ///< under which the store has a team's draw

    Teams arrTeam, arrFinal, arrSemiFinal, arrQuarterFinal;   ///< the pools of the last draw

protected:
    void FillPools();                          ///< from the current competition
    Teams PoolOf(const Teams& listed) const;   ///< those that the game knows; all teams if there are none
    /// The opponents in a round; a group of `usualSize` when the competition sets no groups.
    Teams DrawGroup(const Teams& candidates, const std::vector<Teams>& groups, int timKita, int usualSize) const;
    /// By chance, but never the pool's last team, unless it is the only one.
    static int Pick(const Teams& pool);
    static int LastFree(const Teams& pool, const Teams& taken, int otherwise);
    /// Should the picked team be taken, the last free one of the reserve stands in.
    static int PickFree(const Teams& pool, const Teams& taken, const Teams& reserve);
    /// A pool without a free team may give the user's own: then the competition's last other team stands in.
    int AnyBut(int timKita, int drawn) const;

    static void StoreDraw(int timKita, std::string_view structure);
    static std::string StoredDraw(int timKita);   ///< empty when there is none
    static int TeamIn(std::string_view field);    ///< -1, which no team has, when it is no number
};
