#pragma once
#include <vector>

/// The sums of a duel over many matches.
class ClassClassico {
public:
    static void SaveToDB(const std::vector<ClassClassico>& /*list*/) {}
};
