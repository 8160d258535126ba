#pragma once
#include "community/leaderboards/BoardRows.hpp"
#include "engine/base/log.hpp"

/// A player's best result in a challenge.
class ScoreTop : public DatedRow, public PairKeyed, public CacheLine {
public:
    std::string game_id, hash_id, nama, asal, firebase_key;
    int level = 0;
    int tim_kita = 0, tim_lawan = 0, score_kita = 0, score_lawan = 0;
    int urutan = 0;   ///< on this board the highest leads
    int avatar = 0;
    int use_avatar = 0;   ///< 1: the built-in picture `avatar_img`, else the player's photo
    std::string avatar_img;

    static ScoreTop FromRecord(const Value& record);   ///< with its time in the form of the player's country
    static ScoreTop fromStringCache(std::string_view line) { return RowFromRecord<ScoreTop>(Decode(line)); }
    std::string toStringCache() const { return Encode(ScoreTop(*this).Fields()); }
    void Apply() { ApplyTime(); }
    std::string GetString() const { return text("[tim_kita][", tim_kita, "][firebase_key][", firebase_key, "]"); }
    RowFields Fields() {
        return {{"firebase_key", &firebase_key},
                {"g", &game_id},
                {"h", &hash_id},
                {"n", &nama},
                {"a", &asal},
                {"l_u", &last_update},
                {"last_update_str", &last_update_str},
                {"t_k", &tim_kita},
                {"t_l", &tim_lawan},
                {"s_k", &score_kita},
                {"s_l", &score_lawan},
                {"u_a", &use_avatar},
                {"a_i", &avatar_img},
                {"urutan", &urutan},
                {"lv", &level}};
    }
};
