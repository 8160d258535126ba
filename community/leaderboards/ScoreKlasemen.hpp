#pragma once
#include "community/leaderboards/BoardRows.hpp"
#include "engine/base/log.hpp"

/// A team in the standings: the sums of all its supporters.
class ScoreKlasemen : public DatedRow, public CacheLine {
public:
    std::string game_id, tipe;
    int tim = 0;
    int win = 0, draw = 0, jumlah = 0;   ///< results won, drawn and in all
    int nilai = 0;                       ///< points
    int gm = 0, gk = 0;                  ///< goals scored and conceded
    int urutan = 0;                      ///< the lowest leads; the same for all above 21,474 points

    static ScoreKlasemen FromRecord(const Value& record) { return RowFromRecord<ScoreKlasemen>(record); }
    static ScoreKlasemen fromStringCache(std::string_view line) { return RowFromRecord<ScoreKlasemen>(Decode(line)); }
    std::string toStringCache() const { return Encode(ScoreKlasemen(*this).Fields()); }
    std::string GetString() const { return text("[tim][", tim, "][nilai][", nilai, "]"); }
    RowFields Fields() {
        return {{"game_id", &game_id},
                {"tipe", &tipe},
                {"tim", &tim},
                {"win", &win},
                {"draw", &draw},
                {"jumlah", &jumlah},
                {"nilai", &nilai},
                {"gm", &gm},
                {"gk", &gk},
                {"urutan", &urutan},
                {"last_update", &last_update},
                {"last_update_str", &last_update_str}};
    }
};
