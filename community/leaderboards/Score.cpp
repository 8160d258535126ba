#include "community/leaderboards/Score.hpp"

#include <algorithm>

#include "engine/base/log.hpp"

Value Score::ToDictionary() const {
    return Value::Map{
        {"hash_id", hash_id},
        {"tim_kita", tim_kita},
        {"tim_lawan", tim_lawan},
        {"score_kita", score_kita},
        {"score_lawan", score_lawan},
        {"nilai", nilai},
        {"last_update", last_update},
        {"last_update_str", last_update_str},
        {"score_key", text(std::min(tim_kita, tim_lawan), "-", std::max(tim_kita, tim_lawan))},
        {"level", level},
        {"tipe", tipe},
        {"subtipe", subtipe},
        {"turnamen", 1},
        {"liga", 1},
        {"classico", 3}};
}
