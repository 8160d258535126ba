#pragma once

/// The record of a campaign level.
class GameScore {
public:
    // How often a round may be lost before the campaign begins anew.
    static inline int PEREMPAT_FINAL_GAGAL_MAKS = 0, SEMI_FINAL_GAGAL_MAKS = 0, FINAL_GAGAL_MAKS = 0;
};
