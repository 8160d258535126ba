#pragma once
#include "community/leaderboards/ScoreTerbaik.hpp"

/// One of the latest results.
class ScoreTerbaru : public ScoreTerbaik {
public:
    int use_avatar = 0;   ///< 1: the built-in picture `avatar_img`, else the player's photo
    std::string avatar_img;

    static ScoreTerbaru FromRecord(const Value& record) { return RowFromRecord<ScoreTerbaru>(record); }
    RowFields Fields() {
        return ScoreTerbaik::Fields() + RowFields{{"use_avatar", &use_avatar}, {"avatar_img", &avatar_img}};
    }
};
