/*
 * Holds one supporter's sums together with his place and picture, and moves them between record
 * and cache line. Fetched records and decoded lines go through the same reader, so the keys in the
 * line have to be those of the record. Writing has a list of its own that names the inherited sums
 * one by one.
 */
#pragma once
#include "community/leaderboards/SupporterSums.hpp"

/// One of the best supporters of a team.
class ScoreKontribusiTerbaik : public SupporterSums, public CacheLine {
public:
    int jagoan = 0;
    int urutan = 0;       ///< the lowest leads
    int use_avatar = 0;   ///< 1: the built-in picture `avatar_img`, else the player's photo
    std::string avatar_img;

    static ScoreKontribusiTerbaik FromRecord(const Value& record) {
        return RowFromRecord<ScoreKontribusiTerbaik>(record);
    }
    static ScoreKontribusiTerbaik fromStringCache(std::string_view line) {
        return RowFromRecord<ScoreKontribusiTerbaik>(Decode(line));
    }
    std::string toStringCache() const { return Encode(ScoreKontribusiTerbaik(*this).LineFields()); }
    // Adds to the inherited list, so a field that SupporterSums gains is part of this one too.
    RowFields Fields() {
        return SupporterSums::Fields() +
               RowFields{{"urutan", &urutan}, {"use_avatar", &use_avatar}, {"avatar_img", &avatar_img}};
    }

private:
    // Does not build on the inherited list: a field added to SupporterSums reaches the cache only
    // once it is entered here as well.
    RowFields LineFields() {
        return {
            {"tipe", &tipe},
            {"jumlah", &jumlah},
            {"game_id", &game_id},
            {"hash_id", &hash_id},
            {"nama", &nama},
            {"asal", &asal},
            {"jagoan", &jagoan},
            {"tim", &tim},
            {"win", &win},
            {"draw", &draw},
            {"gm", &gm},
            {"last_update", &last_update},
            {"last_update_str", &last_update_str},
            {"nilai", &nilai},
            {"gk", &gk},
            {"urutan", &urutan},
            {"score_key", &score_key},
            {"use_avatar", &use_avatar},
            {"avatar_img", &avatar_img}};
    }
};
