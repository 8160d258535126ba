#pragma once
#include "community/leaderboards/BoardRows.hpp"
#include "engine/base/log.hpp"

/// What one supporter's results for one team add up to.
class SupporterSums : public DatedRow, public PairKeyed {
public:
    int tipe = 0;
    std::string game_id, hash_id, nama, asal;
    int tim = 0;
    int jumlah = 0, win = 0, draw = 0;   ///< results, and how many of them were won and drawn
    int nilai = 0;                       ///< points
    int gm = 0, gk = 0;                  ///< goals scored and conceded
    std::string score_key;

    void Apply() { score_key = getScoreKey(tim, win), ApplyTime(); }
    std::string GetString() const { return text("[tim][", tim, "][nama][", nama, "][poin][", nilai, "]"); }
    RowFields Fields() {
        return {{"game_id", &game_id},
                {"hash_id", &hash_id},
                {"tipe", &tipe},
                {"tim", &tim},
                {"nama", &nama},
                {"asal", &asal},
                {"win", &win},
                {"draw", &draw},
                {"jumlah", &jumlah},
                {"nilai", &nilai},
                {"gm", &gm},
                {"gk", &gk},
                {"last_update", &last_update},
                {"last_update_str", &last_update_str}};
    }
};
