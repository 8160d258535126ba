#pragma once
#include <array>
#include <string_view>

#include "engine/core.hpp"
#include "engine/sound/sound.hpp"

/// Anthems and chants of the first clubs, by place; the team records name them today.
class AudioLoaderMenu_Script : public Component {
public:
    /// The slots are called INTRO_BANDUNG and YEL_YEL_BANDUNG, and so on; those of COMMON stay outside the lists.
    static constexpr std::array<std::string_view, 24> kPlaces = {
        "BANDUNG",    "LAMONGAN", "MALANG",      "BALI",  "SURABAYA", "JAKARTA", "GRESIK",    "JAYAPURA",
        "KUKAR",      "SERUI",    "BORNEO",      "PST",   "MAKASAR",  "BARITO",  "SRIWIJAYA", "MADURA",
        "BALIKPAPAN", "PADANG",   "BHAYANGKARA", "MEDAN", "SEMARANG", "SLEMAN",  "SOLO",      "RIAU"};
    std::array<SoundPtr, 24> introArr, yel2Arr;
    std::array<int, 24> counterArr{};
    SoundPtr INTRO_COMMON, YEL_YEL_COMMON;
};
