#pragma once
#include <vector>

/// The sums of a team over a league.
class ClassLigaKlasemen {
public:
    static void SaveToDB(const std::vector<ClassLigaKlasemen>& /*list*/) {}
};
