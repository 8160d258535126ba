#pragma once
#include "community/leaderboards/BoardRows.hpp"

/// One result of one player, as all boards of results have it.
class ScoreGeneral : public DatedRow, public PairKeyed {
public:
    int tipe = 0;    ///< the kind of competition: second digit of its id
    int level = 0;   ///< week, round or level reached
    std::string game_id;
    std::string hash_id, nama, asal, token_fcm;   ///< the player's install id, nickname, home town and push token
    int jagoan = 0;                               ///< the player's favourite team
    int tim_kita = 0, tim_lawan = 0, score_kita = 0, score_lawan = 0;
    int nilai = 0;   ///< points
    int avatar = 0;
    std::string score_key;

    void Apply() { score_key = getScoreKey(tim_kita, tim_lawan), ApplyTime(); }
};
