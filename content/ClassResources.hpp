/*
 * Compile-time tables of clip names and a run-time counter array, three parallel arrays in which
 * the position is the club id, so an entry can be replaced but not moved, inserted or dropped.
 */
#pragma once
#include <array>

/// Names of clips for clubs 0 to 24. Nothing plays them: team records name their own.
struct ClassResources {
    // Position 3 holds the Bali clip, as TEAM_BALI_UNITED is 3; 11 and 24 share one clip.
    static constexpr std::array<const char*, 25> introArrAsync = {
        "intro-sorvak",
        "intro-lamongan",
        "intro-malang",
        "intro-bali",
        "intro-surabaya",
        "intro-jakarta",
        "intro-gresik",
        "intro-persipura",
        "intro-kukar",
        "intro-common-serui",
        "intro-borneo",
        "intro-common",
        "intro-makasar",
        "intro-barito",
        "intro-sriwijaya",
        "intro-madura",
        "intro-balikpapan",
        "intro-padang",
        "intro-common-bhayangkara",
        "intro-medan",
        "intro-semarang",
        "intro-sleman",
        "intro-solo",
        "intro-riau",
        "intro-common"};
    // Same positions as above; 7, 9 and 24 share one clip.
    static constexpr std::array<const char*, 25> yelArrAsync = {
        "yel-yel-bandung",  "yel-yel-lamongan",   "yel-yel-malang",     "yel-yel-bali",        "yel-yel-surabaya",
        "yel-yel-persija",  "yel-yel-gresik\t",   "yel-yel-common-tni", "yel-yel-kukar",       "yel-yel-common-tni",
        "yel-yel-borneo",   "yel-yel-tni",        "yel-yel-makasar",    "yel-yel-barito",      "yel-yel-sriwijaya",
        "yel-yel-madura",   "yel-yel-balikpapan", "yel-yel-padang",     "yel-yel-bhayangkara", "yel-yel-medan",
        "yel-yel-semarang", "yel-yel-sleman2",    "yel-yel-solo",       "yel-yel-riau",        "yel-yel-common-tni"};
    // Starts with 25 zeros and, being inline, is one array for the whole program.
    static inline std::array<int, 25> counterArr{};
};
