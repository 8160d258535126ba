#pragma once
#include <cstdint>

#include "engine/core.hpp"

class OptionFamily;
class Widget;

/// A row in a list of options: label, icon, price, on or off, and three locks. Its template may leave out any part.
class OptionalSimple_Script : public Component {
public:
    /// The list that it belongs to; screen files give the number.
    enum Sumber {
        CELEBRATION_MANAGER,
        DANCE_MANAGER,
        GOAL_EFFECTS_MANAGER,
        BALL_EFFECTS_MANAGER,
        FIREBALL_EFFECTS_MANAGER,
        DURATION_MANAGER,
        STADIUM_MANAGER
    };
    static OptionFamily* FamilyOf(Sumber source);   ///< none for durations and stadiums

    void SetHarga(int price);
    void SetEnable(bool on);
    void SetLockedByPremium(bool locked);   ///< what is free never locks
    void SetLockedByDays(int dayNeeded, int dayNow);
    void UnlockedByDaysOnPurchase();
    void SetLockedByRank(bool locked);
    void Klik();

    // ---- of the scene
    Sumber sumber = DURATION_MANAGER;
    Ref<Widget> label, logo;
    Ref<Widget> info;              ///< "ON" or "OFF"
    Ref<Widget> hargaTxt;          ///< the price
    Ref<Object> aktif, nonAktif;   ///< marks: on, off
    Ref<Object> lockObject;

    int index = 0;                                                              ///< its place in the list
    int harga = 5000;                                                           ///< coins
    bool lockedByPremium = false, lockedByRank = false, lockedByDays = false;   ///< premium: not yet bought
    int lockedByRankValue = 0;                                                  ///< the rank that opens it
    int lockedByDaysValueCondition = 0, lockedByDaysValueCurrent = 0;           ///< the day that opens it; today
    int64_t lastClick = 0;                                                      ///< ms since 1970

private:
    void ShowLock(bool locked);
    void Choose();
    void ChooseStadium();
};
