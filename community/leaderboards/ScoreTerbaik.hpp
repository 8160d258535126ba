/*
 * Holds one result row for the boards and ties its members to the record keys they are read from;
 * ScoreTerbaru takes all of this over unchanged.
 */
#pragma once
#include "community/leaderboards/ScoreGeneral.hpp"
#include "engine/base/log.hpp"

/// One of the best results of a period.
class ScoreTerbaik : public ScoreGeneral {
public:
    std::string firebase_key;   ///< of the raw result
    int use_avatar = 0;         ///< 1: the built-in picture `avatar_img`, else the player's photo
    std::string avatar_img;

    static ScoreTerbaik FromRecord(const Value& record) { return RowFromRecord<ScoreTerbaik>(record); }
    std::string GetString() const { return text("[tim_kita][", tim_kita, "][firebase_key][", firebase_key, "]"); }
    RowFields Fields() {
        // The list names inherited members as well and calls no list of a base class, so a member
        // added to ScoreGeneral is filled in here once it gets its own entry. ScoreSangJuara
        // appends to this list.
        return {
            {"firebase_key", &firebase_key},
            {"game_id", &game_id},
            {"hash_id", &hash_id},
            {"tipe", &tipe},
            {"tim_kita", &tim_kita},
            {"tim_lawan", &tim_lawan},
            {"nama", &nama},
            {"asal", &asal},
            {"nilai", &nilai},
            {"score_kita", &score_kita},
            {"score_lawan", &score_lawan},
            {"avatar", &avatar},
            {"level", &level},
            {"token_fcm", &token_fcm},
            {"last_update", &last_update},
            {"last_update_str", &last_update_str},
            {"use_avatar", &use_avatar},
            {"avatar_img", &avatar_img}};
    }
};
