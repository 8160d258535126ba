#pragma once
#include <string>

#include "config/Bahasa.hpp"

/// The rounds of a cup.
class ClassTurnamen {
public:
    static constexpr int LEVEL_PENYISIHAN_1 = 0, LEVEL_PENYISIHAN_2 = 1, LEVEL_PENYISIHAN_3 = 2;   ///< the group
    static constexpr int LEVEL_PEREMPAT_FINAL = 3, LEVEL_SEMI_FINAL = 4, LEVEL_FINAL = 5;

    static std::string GetLevelName(int level) {
        switch (level) {
        case LEVEL_FINAL:          return Bahasa::Translate("BABAK_FINAL");
        case LEVEL_SEMI_FINAL:     return Bahasa::Translate("BABAK_SEMI_FINAL");
        case LEVEL_PEREMPAT_FINAL: return Bahasa::Translate("BABAK_PEREMPAT_FINAL");
        default:                   return Bahasa::Translate("BABAK_PENYISIHAN_GRUP");
        }
    }
};
