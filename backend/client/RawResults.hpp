#pragma once
#include <optional>
#include <string>

#include "backend/server/value.hpp"

// What the jobs make the boards of. The game and the testers' panel send the same records: names, types and values are
// fixed, and a value that is missing leaves its field out.

/// The result of a match, in the name of this player.
struct RawMatchScore {
    int game_id, jagoan, tim_kita, tim_lawan, score_kita, score_lawan, score, level, level_max;

    /// `key` is its own in the table. An empty `hash_id` stands for this install's.
    Value::Map Record(const std::string& key, std::string_view hash_id) const;
};

/// A level of a challenge that somebody has won.
struct RawTopScore {
    std::string hash_id;
    std::optional<std::string> nama, asal, avatar;
    bool useAvatar;
    int game_id, tim_kita, tim_lawan, score_kita, score_lawan, level;

    Value::Map Record() const;
};
