#pragma once
#include <string_view>

#include "engine/core.hpp"

class Text;

/// The power of both teams, and the gate that keeps a worn-out team from playing.
struct MatchTeamPower {
    bool ENABLE_POWER_MANAGEMENT = false;   ///< the gate is on; the scene says so
    float avgPowerMinimum = 20;             ///< percent below which the user's team may not play; the scene sets 0
    float avgPowerTimKita = 0, avgPowerTimLawan = 0;   ///< percent; ten men at level 5 make 100

    // ---- the refusal
    bool isOnPopupPowerTooLowWaiting = false;   ///< it has been opened, and the team has not recovered since
    Ref<Object> popupPowerTooLow;
    Ref<Text> popupPowerTooLowText;
    Ref<Object> popupPowerTooLowHelpExchangeCoin, popupPowerTooLowHelpAddToPlayer;   ///< its two hints, shown in turn
    Run powerHints;

    // ---- on the squad's page of the menu
    Ref<Text> popupPowerTooLowMenuInfoText, popupPowerTooLowMenuValueText;   ///< the least power, and the team's
    Ref<Object> popupAddStaminaHelp;                                         ///< says what to do there
    Ref<Object> AddOtomasiStaminaSource, AddOtomasiStaminaTarget;            ///< where the top-up's stars burst

    // ---- the older power meter
    int poweredFull = 0, akurasiFull = 0;   ///< 1: full power, or full accuracy, has been bought for this level
    std::string_view powerFull = "meter/full", powerYellow = "meter/yellow",
                     powerRed = "meter/red";   ///< its fillings
    static int MeterClass(int full);           ///< 3 optimal, 2 medium, 1 low: what is not full sinks late in the match
    static int MeterPercent(int meterClass);
};
