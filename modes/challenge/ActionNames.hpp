#pragma once
#include <string_view>

/// As files of levels write them, in the order of ChallengePosisi::Aksi.
inline constexpr std::string_view kActionNames[] = {
    "RUNNING",
    "TACKLE",
    "REST",
    "RUN_AND_TACKLE",
    "RUN_AND_HEADING",
    "RUN_BOLAK_BALIK",
    "HEADING",
    "JUMP",
    "RUNNING_SLOW",
    "RUNNING_KEPITING_KIRI",
    "RUNNING_KEPITING_KANAN",
    "REST_DYNAMIC",
    "RUN_AND_KICK",
    "DRIBBLING_AND_KICK",
    "KICK",
    "KICK_BANANA",
    "RUN_BOLAK_BALIK_AND_KICK"};
