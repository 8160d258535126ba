#pragma once
#include <string>

/// What players have sent for the boards, in the hands of a backend's operator. Each tells what came of it, and whether
/// it went well.
class Results {
public:
    static bool List(const std::string& who);   ///< a name as boards show it, or an install id
    /// All of a player by his install id, or one by its place, and what they have brought to the boards. Not by a name:
    /// others may have borne it, too.
    static bool Delete(const std::string& which);
};
