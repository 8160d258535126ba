#pragma once
#include <string>

#include "config/Bahasa.hpp"

/// The rounds of a cup.
class ClassTurnamen {
public:
    static std::string GetLevelName(int level) {
        switch (level) {
        case 5:  return Bahasa::Translate("BABAK_FINAL");
        case 4:  return Bahasa::Translate("BABAK_SEMI_FINAL");
        case 3:  return Bahasa::Translate("BABAK_PEREMPAT_FINAL");
        default: return Bahasa::Translate("BABAK_PENYISIHAN_GRUP");
        }
    }
};
