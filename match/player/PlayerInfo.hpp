#pragma once
#include <string>
#include <utility>

#include "engine/base/math.hpp"

/// One row of a list of players that is sorted by a distance. A query fills `no` and the field it sorts by.
struct PlayerInfo {
    PlayerInfo() = default;
    PlayerInfo(int number, float key, std::string name = {}) : no(number), nama(std::move(name)), distance(key) {}

    int no = 0;
    std::string nama;
    float distance = 0;   ///< the key of whoever needs another one
    SquaredDistance distanceToBola;
    SquaredDistance distanceToGawangLawan;     ///< to the goal he attacks
    SquaredDistance distanceToGawangSendiri;   ///< to his own
    float distanceCoreToLawan = 0;             ///< from the core position to the nearest opponent
    float valueable_posisi_trigger = 0;        ///< in how many other players' zones he stands
    int num_trigger_other = 0;                 ///< other players in his own zone
    int posisi = 0;                            ///< index of his position
};
