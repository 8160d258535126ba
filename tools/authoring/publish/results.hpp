#pragma once
#include <string>

/// What players have sent for the boards, in the hands of a backend's operator. `who` is a name as boards show it or an
/// install id. Each tells what came of it, and whether it went well.
class Results {
public:
    static bool List(const std::string& who);
    /// One of them by its key, or all of a player, and what they have brought to the boards.
    static bool Delete(const std::string& which);
};
