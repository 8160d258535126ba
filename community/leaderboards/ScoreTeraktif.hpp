#pragma once
#include "community/leaderboards/SupporterSums.hpp"

/// One of the most active supporters of a competition.
class ScoreTeraktif : public SupporterSums {
public:
    int urutan = 0;       ///< the lowest leads
    int use_avatar = 0;   ///< 1: the built-in picture `avatar_img`, else the player's photo
    std::string avatar_img;

    static ScoreTeraktif FromRecord(const Value& record) { return RowFromRecord<ScoreTeraktif>(record); }
    RowFields Fields() {
        return SupporterSums::Fields() +
               RowFields{{"urutan", &urutan}, {"use_avatar", &use_avatar}, {"avatar_img", &avatar_img}};
    }
};
