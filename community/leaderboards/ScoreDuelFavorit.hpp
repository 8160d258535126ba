/*
 * Carries one row of the duel list between the server's record, the local cache line and the
 * board. It needs two lists of fields because the keys differ: a record says `tim_satu` and
 * `skor_satu` where the line says `tim_kita` and `score_kita`. A new member has to be entered in
 * both lists to survive the cache.
 */
#pragma once
#include "community/leaderboards/BoardRows.hpp"
#include "engine/base/log.hpp"

/// A duel that many have played.
class ScoreDuelFavorit : public CacheLine {
public:
    std::string game_id, tipe;
    int tim_kita = 0, tim_lawan = 0;       ///< the first and the second team of the pair
    int score_kita = 0, score_lawan = 0;   ///< all their goals
    int jumlah = 0;                        ///< matches
    int urutan = 0;                        ///< the lowest leads
    int64_t last_update = 0;

    static ScoreDuelFavorit FromRecord(const Value& record) { return RowFromRecord<ScoreDuelFavorit>(record); }
    static ScoreDuelFavorit fromStringCache(std::string_view line) {
        ScoreDuelFavorit row;
        // Reads by the line's own keys; those of Fields() would not match the teams and goals.
        ReadFields(row.LineFields(), Decode(line));
        return row;
    }
    // Works on a copy, because the list needs pointers to members that can be changed.
    std::string toStringCache() const { return Encode(ScoreDuelFavorit(*this).LineFields()); }
    std::string GetString() const { return text("[tim][", tim_kita, "][nilai][", jumlah, "]"); }
    RowFields Fields() {
        return {{"game_id", &game_id},        {"tipe", &tipe},
                {"tim_satu", &tim_kita},      {"tim_dua", &tim_lawan},
                {"skor_satu", &score_kita},   {"skor_dua", &score_lawan},
                {"jumlah", &jumlah},          {"urutan", &urutan},
                {"last_update", &last_update}};
    }

private:
    // `tipe` is not part of the line, so it is empty in a row that comes from the cache.
    RowFields LineFields() {
        return {{"game_id", &game_id},       {"tim_kita", &tim_kita},       {"tim_lawan", &tim_lawan},
                {"score_kita", &score_kita}, {"score_lawan", &score_lawan}, {"jumlah", &jumlah},
                {"urutan", &urutan},         {"last_update", &last_update}};
    }
};
