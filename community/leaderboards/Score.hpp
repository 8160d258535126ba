#pragma once
#include <string>

#include "backend/server/value.hpp"

/// The record of one match, as a table of its own keeps it.
class Score {
public:
    static inline const std::string TABLE = "score";

    std::string hash_id;
    int tim_kita = 0, tim_lawan = 0, score_kita = 0, score_lawan = 0, nilai = 0;
    int64_t last_update = 0;
    std::string last_update_str;
    int level = 0, tipe = 0;
    std::string subtipe;

    Value ToDictionary() const;
};
