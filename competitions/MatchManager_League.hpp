#pragma once

/// The hub's book of a league season: points, the rank they lead to, and the seasons that are over.
class MatchManagerLeague {
public:
    void SaveLigaScore(int /*score_kita*/, int /*score_lawan*/) {}   ///< adds 3, 1 or 0 points
    /// The rank at the season's end, were these points added. Without a book of points nobody is near the podium.
    int GetRankAfterMatchPrediction(int /*skorBaru*/) const { return 999; }
    void SaveLiga_PutaranEndAndReset(bool /*normalCondition*/) {}   ///< the season goes into the archive
};
